// A new player's sign-in calendar: a card for each day. It closes itself when the last gift is claimed.
#include "data/player/functions.h"
#include "data/player/red_dots.h"
#include "data/tasks/novice_gifts.h"
#include "platform/analytics.h"
#include "tables/gift_pack_tables.h"
#include "ui/framework/countdown_common.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/screen.h"
#include "user.pb.h"

struct NewbieAwardPrefabModel {
  int32_t id = 0, count = 0;
  int32_t day = 0;
  bool isreceive = false;
};

class NewbieAwardPrefab : public OSAItem<NewbieAwardPrefabModel> {
 public:
  void UpdateViews() override;

  Ref<Image> bg;
  Ref<ItemCommonPrefab> item;
  std::vector<Sprite> sprites;  // ordinary days, special days
  DESCRIBE(bg, item, sprites)
};
CELL(NewbieAwardPrefabModel, NewbieAwardPrefab);

struct NewbiePrefabModel {
  Row<DRNewbieReward> table;
  Action<Row<DRNewbieReward>> receiveReward;
};

class NewbiePrefabItem : public OSAItem<NewbiePrefabModel> {
 public:
  void UpdateViews() override;
  void OnClickReceiveBtn() { data->receiveReward(data->table); }

  Ref<OSAGridAdapter> itemlist;
  Ref<Label> Name, tips;
  Ref<Image> bg;
  Ref<Object> receiveBtn, mask;
  Ref<Object> countdown;        // on tomorrow's card
  std::vector<Sprite> sprites;  // ordinary days, special days
  DESCRIBE(itemlist, Name, tips, bg, receiveBtn, mask, countdown, sprites)
  ACTIONS(OnClickReceiveBtn)
};
CELL(NewbiePrefabModel, NewbiePrefabItem);

struct DataUINewbie {};
using ControllerUINewbie = EmptyController<DataUINewbie>;

class UINewbie : public UIDisplay<DataUINewbie> {
 public:
  void OnInitDisplay() override;
  void OnRefreshView(const std::any&) override { UpdateNewbieList(); }
  void OnRenewed() override { RefreshView(); }
  void OnClickBackGround() override { CloseSelf(); }

  Ref<CountdownCommon> countdown;
  Ref<OSAGridAdapter> newbiwlist;
  DESCRIBE(countdown, newbiwlist)

 private:
  void UpdateNewbieList();
  Task<> ReceiveAward(Row<DRNewbieReward> table);
};
SCREEN(UINewbie);

namespace {

constexpr int32_t kSpecialDays[] = {4, 7};
constexpr Color kClaimedColor{0, 255, 0, 255}, kLockedColor{255, 255, 255, 255};

int32_t BackgroundOf(int32_t day) { return int32_t(std::ranges::count(kSpecialDays, day)); }

}  // namespace

void NewbieAwardPrefab::UpdateViews() {
  SetPicture(*bg, sprites, BackgroundOf(data->day));
  SetObjActive(item, data->id >= 1);
  if (data->id >= 1) item->RefreshData(data->id, data->count, 0, data->isreceive);
}

void NewbiePrefabItem::UpdateViews() {
  const DRNewbieReward& row = *data->table;
  const int64_t today = Global<NoviceGifts>().Today();
  const bool claimed = today > 0 && Global<NoviceGifts>().IsClaimed(row);
  const bool due = !claimed && row.Day <= today;
  const bool tomorrow = !claimed && today > 0 && row.Day == today + 1;
  SetText(Name, "Social_DayNumber", row.Day);
  SetPicture(*bg, sprites, BackgroundOf(row.Day));
  mask->SetActive(claimed);
  receiveBtn->SetActive(due);
  countdown->SetActive(tomorrow);
  SetObjActive(tips, !due && !tomorrow);
  SetText(tips, claimed ? "Challenge_Reward_Got" : "SevenDayTaskBtn_Lock");
  tips->color = claimed ? kClaimedColor : kLockedColor;

  std::vector<NewbieAwardPrefabModel> models;
  for (const auto& [id, count] : row.Award) models.push_back({id, count, row.Day, claimed});
  itemlist->SetItems(std::move(models));
}

void UINewbie::OnInitDisplay() {
  ChannelLogic::SendShuShuPageEvent("1-22");
  Global<NoviceGifts>().NewbieInfo.Changed.Add(this, &UINewbie::UpdateNewbieList);
}

void UINewbie::UpdateNewbieList() {
  const int64_t end = NoviceSignEnd(Global<NoviceGifts>().NewbieInfo->begin_time());
  SetObjActive(countdown, Utils::TimeHelp::CurTime() < end);
  countdown->SetCountDown(end);
  std::vector<NewbiePrefabModel> models;
  for (const DRNewbieReward& row : Utils::Table::LoadAll<DRNewbieReward>())
    models.push_back({Utils::Table::Load<DRNewbieReward>(row.Id), {this, &UINewbie::ReceiveAward}});
  newbiwlist->SetItems(std::move(models));
}

Task<> UINewbie::ReceiveAward(Row<DRNewbieReward> table) {
  const bool claimed = co_await Global<NoviceGifts>().RpcReceiveNewbieSignInAward(table->Id);
  if (!claimed) co_return;
  ChannelLogic::SendShuShuEvent("signin",
                                {{"signin_type", "新手签到"}, {"signin_day", std::to_string(table->Day)}});
  UpdateRedHot(RedDotType::NewbieSignIn);
  if (!Global<NoviceGifts>().AllClaimed()) co_return;
  Global<Functions>().RefreshFuncUnlock.Raise(Const::TableDefine::Function::NoviceSignIn, 1);
  CloseSelf();
}
