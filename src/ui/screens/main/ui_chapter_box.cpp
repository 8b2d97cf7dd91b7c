// The chests of all levels in a row, with the next one to claim: as it is, or doubled for a video.
#include "data/levels/levels.h"
#include "data/main/chapter_chests.h"
#include "data/player/ad_chances.h"
#include "platform/analytics.h"
#include "platform/channel_logic.h"
#include "tables/level_tables.h"
#include "ui/framework/ad_watch_limit.h"
#include "ui/framework/screen.h"
#include "ui/screens/main/chest_goal.h"
#include "ui/widgets/reward_row.h"
#include "user.pb.h"
#include "util/busy_scope.h"

struct ChapterBoxPrefabModel {
  ChapterBoxData data;
  bool current = false;
};

class ChapterBoxPrefabItem : public OSAItem<ChapterBoxPrefabModel> {
 public:
  void UpdateViews() override;

  Ref<Label> chaptername, condition;
  Ref<Image> Icon;
  Ref<Object> Lock, Received, Current;
  DESCRIBE(chaptername, condition, Icon, Lock, Received, Current)
};
CELL(ChapterBoxPrefabModel, ChapterBoxPrefabItem);

struct DataUIChapterBox {};
using ControllerUIChapterBox = EmptyController<DataUIChapterBox>;

class UIChapterBox : public UIDisplay<DataUIChapterBox> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }
  Task<> OnClickReceiveBtn() { return RequestBox(false); }
  Task<> OnClickDoubleReceiveBtn();

  Ref<OSAListAdapter> itemlist;
  Ref<RewardRow> awardlist;
  Ref<Label> desc, condition;
  Ref<Object> receiveBtn;
  Ref<AdWatchLimit> adLimit;
  DESCRIBE(itemlist, awardlist, desc, condition, receiveBtn, adLimit)
  ACTIONS(OnClickReceiveBtn, OnClickDoubleReceiveBtn)

 private:
  void UpdateItemList();
  void UpdateData();
  Task<> RequestBox(bool doubled);

  int current_ = -1;
  ChapterBoxData shown_;
  bool claiming_ = false;
};
SCREEN(UIChapterBox);

namespace {

constexpr const char* kVideo = "AdType_LevelBoxDouble";

}  // namespace

void ChapterBoxPrefabItem::UpdateViews() {
  const ChapterBoxData& chest = data->data;
  SetText(chaptername, "MissionBox_Item_Mission", chest.LevelTable->Id);
  SetTextEx(condition, GoalText(chest));
  Icon->grey = chest.state == ChapterBoxData::State::Received;
  SetObjActive(Lock, chest.state == ChapterBoxData::State::Lock);
  SetObjActive(Received, chest.state == ChapterBoxData::State::Received);
  SetObjActive(Current, data->current);
}

void UIChapterBox::OnInitDisplay() {
  ChannelLogic::SendShuShuPageEvent("1-6");
  Global<Levels>().LevelInfo.Changed.Add(this, &UIChapterBox::UpdateItemList);
  UpdateItemList();
}

void UIChapterBox::UpdateItemList() {
  std::vector<ChapterBoxPrefabModel> models;
  for (auto& chest : AllChests()) models.push_back({chest});
  if (models.empty()) return;
  const int current = std::clamp(Global<Levels>().RealBoxIndex(), 0, int(models.size()) - 1);
  models[size_t(current)].current = true;
  shown_ = models[size_t(current)].data;
  itemlist->SetItems(std::move(models));
  if (std::exchange(current_, current) != current)
    itemlist->WhenReady(*this, [this, current] { itemlist->ScrollTo(std::max(current - 1, 0)); });
  UpdateData();
}

void UIChapterBox::UpdateData() {
  const bool received = shown_.state == ChapterBoxData::State::Received;
  const bool claimable = IsFinish(shown_) && !received;
  awardlist->Show(shown_.Reward, received);
  SetText(desc, "MissionBox_Item_Mission", shown_.LevelTable->Id);
  SetObjActive(receiveBtn, claimable);
  SetObjActive(condition, !claimable);
  if (received)
    SetText(condition, "MissionBox_Got");
  else
    SetText(condition, "MissionBox_Condition_Get", GoalText(shown_));
  if (claimable) ChannelLogic::GoogleEvent("adReward_show", {{"ad_name", kVideo}});
}

Task<> UIChapterBox::RequestBox(bool doubled) {
  if (claiming_) co_return;
  const BusyScope busy(claiming_);
  co_await Global<Levels>().RpcLevelBox(doubled, shown_.LevelTable->Id, shown_.Index);
}

Task<> UIChapterBox::OnClickDoubleReceiveBtn() {
  auto& chances = Global<AdChances>();
  if (!chances.Of(AdChances::Kind::ChapterBox).open) co_return;
  const bool watched = co_await ChannelLogic::PlayVedio(kVideo);
  if (!watched) co_return;
  chances.Use(AdChances::Kind::ChapterBox);
  adLimit->InitInfo();
  co_await RequestBox(true);
}
