// The three chests of the selected level on the Battle tab. A tap claims a chest or shows what it holds.
#include "data/heroes/hero_values.h"
#include "data/heroes/heroes.h"
#include "data/levels/levels.h"
#include "data/main/chapter_chests.h"
#include "data/player/red_dots.h"
#include "data/player/rewards.h"
#include "framework/enumerations/items.h"
#include "inventory.pb.h"
#include "platform/analytics.h"
#include "tables/hero_tables.h"
#include "tables/level_tables.h"
#include "ui/framework/item_info.h"
#include "ui/framework/screen.h"
#include "ui/screens/main/chest_goal.h"
#include "ui/widgets/fill.h"
#include "user.pb.h"
#include "util/busy_scope.h"
#include "util/debugger.h"
#include "util/item_kind.h"

class ChapterBoxItem : public GameComponent {
 public:
  void UpdateData(const ChapterBoxData& chest);
  Task<> OnClickItem();

  Ref<Object> LockObj, UnLockObj, ReceivedObj;
  Ref<Image> hero;  // who waits in the chest
  Ref<Label> rewardLabel;
  DESCRIBE(LockObj, UnLockObj, ReceivedObj, hero, rewardLabel)
  ACTIONS(OnClickItem)

 private:
  ChapterBoxData data;
  // True while a claim is under way, so a second tap cannot send the request again.
  bool claiming_ = false;
};
REGISTER(ChapterBoxItem);

class ChapterBox : public GameComponent {
 public:
  Task<> OnOneKey();

  std::vector<Ref<ChapterBoxItem>> boxs;
  Ref<Object> onekeyButton;  // claims the chests of all levels
  DESCRIBE(boxs, onekeyButton)
  ACTIONS(OnOneKey)

 private:
  void CpnStart() override;
  void Update() override;
  void RefreshCurLevel();
  // 0 until the first refresh, so Update fills the boxes as soon as a level is selected.
  int32_t lastLevel = 0;
};
REGISTER(ChapterBox);

namespace {

constexpr Color kClaimableColor{0xff, 0xe1, 0x73, 255}, kQuietColor{0xb7, 0xb7, 0xb9, 255};

}  // namespace

void ChapterBoxItem::UpdateData(const ChapterBoxData& chest) {
  data = chest;
  // The state serves as an index here, so the order of the three objects must match the values of
  // ChapterBoxData::State.
  ShowOnly(std::array{LockObj, UnLockObj, ReceivedObj}, int(chest.state));
  rewardLabel->color = chest.state == ChapterBoxData::State::Unlock ? kClaimableColor : kQuietColor;
  SetTextEx(rewardLabel, ShortGoalText(chest));
  SetObjActive(hero, false);
  // The hero was hidden just above because the box may last have shown another chest; an emptied
  // one stays without.
  if (chest.state == ChapterBoxData::State::Received) return;
  // If the chest brings several heroes, each replaces the picture before it and the last one
  // stays.
  for (const auto& [id, count] : ArrivingGoods(chest.Reward)) {
    if (Utils::Game::GetItemType(id) != Const::TableDefine::TableType::Role) continue;
    SetPicture(*hero, *Utils::Table::Load<DRRole>(id), "Head");
    SetObjActive(hero, true);
  }
}

Task<> ChapterBoxItem::OnClickItem() {
  if (data.state != ChapterBoxData::State::Unlock)
    co_return Utils::UI::ShowContents(data.Reward, object(), data.state == ChapterBoxData::State::Received);
  if (claiming_) co_return;
  Utils::Debugger::Log("RequestBox");
  // Copied before the wait: a claim can change LevelInfo, whose listener ends in UpdateData and
  // replaces data while this coroutine is suspended. The award and the report must still name the
  // chest that was tapped.
  const int32_t level = data.LevelTable->Id, index = data.Index;
  const IntMap contents = data.Reward;
  auto rewards = Global<Rewards>().Hold();
  {
    // The scope ends with the reply, on failure too, so that the chest can be tapped again.
    const BusyScope busy(claiming_);
    const bool claimed = co_await Global<Levels>().RpcLevelBox(false, level, index);
    if (!claimed) co_return;
  }
  const auto report = [level, index] {
    ChannelLogic::SendShuShuEvent("Chapterchests", {{"reason", "领取奖励"},
                                                    {"Chapterchests_name", std::to_string(level)},
                                                    {"Chapterchests_id", std::to_string(index)}});
  };
  Global<Rewards>().ShowUIAward(rewards.Take(contents), {*this, report});
}

void ChapterBox::CpnStart() {
  Global<Levels>().LevelInfo.Changed.Add(Owner(*this), [this](auto&) { RefreshCurLevel(); });
  Global<Heroes>().RoleInfo.Changed.Add(Owner(*this), [this](auto&) { RefreshCurLevel(); });
}

void ChapterBox::Update() {
  // The carousel selects through SetLevelid, so the id is compared here instead of relying on a
  // LevelInfo or RoleInfo event.
  if (lastLevel != Global<Levels>().Levelid()) RefreshCurLevel();
}

void ChapterBox::RefreshCurLevel() {
  lastLevel = Global<Levels>().Levelid();
  SetObjActive(onekeyButton, HasUnclaimedChest());
  const auto chests = ChestsOf(Utils::Table::Load<DRLevel>(lastLevel));
  // Boxes without a chest are hidden: with three boxes and two chests, the box at index 2 goes and
  // the others are filled.
  for (size_t i = 0; i < boxs.size(); ++i) {
    SetObjActive(boxs[i], i < chests.size());
    if (i < chests.size()) boxs[i]->UpdateData(chests[i]);
  }
  UpdateRedHot(RedDotType::ChapterBox);
}

// The result is dropped; the boxes are redrawn when LevelInfo reports a change.
Task<> ChapterBox::OnOneKey() { co_await Global<Levels>().RpcLevelBox(false, kAllLevels, 0); }
