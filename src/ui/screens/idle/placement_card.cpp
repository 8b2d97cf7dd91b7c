// The card of one post. It has three faces: locked, without a hero, and working.
#include "ui/screens/idle/placement_card.h"

#include "data/heroes/heroes.h"
#include "data/idle/placements.h"
#include "data/player/price.h"
#include "framework/enumerations/items.h"
#include "inventory.pb.h"
#include "platform/store_products.h"
#include "tables/hero_tables.h"
#include "tables/idle_reward_tables.h"
#include "tables/shop_tables.h"
#include "ui/framework/countdown_common.h"
#include "ui/framework/screen.h"
#include "ui/framework/ui_logic_button.h"
#include "ui/screens/idle/post_state.h"
#include "ui/widgets/cost_material.h"
#include "ui/widgets/fill.h"
#include "ui/widgets/item_look.h"
#include "ui/widgets/model_holder.h"
#include "ui/widgets/reward_row.h"
#include "util/quality.h"
#include "util/text.h"

// The list cell for one post. UpdateViews takes a new PostState, picks the face and leaves the
// details to ShowLocked or ShowWork. Between those calls OnUpdate1S only moves the working time
// on, from the stored state. Taps go out through the actions in the model, so the cell itself
// sends no request.
class IdleItemPrefab : public OSAItem<IdleItemModel> {
 public:
  void UpdateViews() override;
  bool IsEnableUpdate1S() override { return true; }
  void OnUpdate1S(float) override;
  void SetRole() { data->SetRole(data->table); }
  void UnlockPlacement() { data->UnlockPlacement(data->table); }

  Ref<Label> Name, maxIncomeTips;
  Ref<Image> room;
  Ref<Object> lockObj, selectRoleObj, normalObj;
  // Locked
  Ref<Label> lastTime, price;
  Ref<UILogicButton> unlockBtn;  // grey while he cannot pay
  Ref<CostMaterialCommon> costMat;
  Ref<RewardRow> itemAward;
  // Without a hero
  Ref<Object> setRoleReddot;
  // Working
  Ref<ModelHolder> root;
  Ref<Label> income, timeTxt, btnTxt, countTxt;
  Ref<Image> itemicon;
  Sprite defaultSprite;  // of proficiency
  Ref<RewardRow> itemlist;
  Ref<Object> proObj, reddotObj;
  Ref<CountdownCommon> countdown, outputCountdown;
  DESCRIBE(Name, maxIncomeTips, room, lockObj, selectRoleObj, normalObj, lastTime, price, unlockBtn, costMat,
           itemAward, setRoleReddot, root, income, timeTxt, btnTxt, countTxt, itemicon, defaultSprite,
           itemlist, proObj, reddotObj, countdown, outputCountdown)
  ACTIONS(SetRole, UnlockPlacement)

 private:
  void ShowLocked(const DRIdlePlacement& row);
  void ShowWork(const DRIdlePlacement& row);
  void UpdateIncome(const DRIdlePlacement& row);
  void ShowExpiry();

  // The state as of the last UpdateViews. The helpers and the tick read this copy, so a change in
  // the record shows only after UpdateViews has run again.
  PostState post_;
  int32_t figure_of_ = 0;  // the hero whose figure is loaded
};
CELL(IdleItemModel, IdleItemPrefab);

namespace {

using namespace Utils::TimeHelp;
using Utils::Table::Load;
using Utils::Text::GetLanguageText;

// The value is the position of the face's object in the array given to ShowOnly, so both must keep
// the same order.
enum Face { kLocked, kNoHero, kWorking };

}  // namespace

void IdleItemPrefab::UpdateViews() {
  const DRIdlePlacement& row = *data->table;
  post_ = PostStateOf(row);
  SetTextEx(Name, Utils::GetQualityName(row.Quality, 0, Utils::kColoredText, GetLanguageText(row.Name)));
  SetTextEx(maxIncomeTips, PlacementCapText(row));
  room->sprite = {row.TitleIcon};

  // A closed post counts as locked even if its record still names a hero, as happens when it has
  // expired and been emptied.
  const Face face = !post_.open ? kLocked : post_.hero == 0 ? kNoHero : kWorking;
  ShowOnly(std::array{lockObj, selectRoleObj, normalObj}, face);
  if (face == kLocked) ShowLocked(row);
  if (face == kNoHero)
    SetObjActive(setRoleReddot, std::ssize(WorkingHeroes()) < Global<Heroes>().GetRoleCount());
  if (face == kWorking) ShowWork(row);
}

void IdleItemPrefab::ShowLocked(const DRIdlePlacement& row) {
  const bool forMoney =
      Const::TableDefine::IdleUnlockType(row.UnlockType) == Const::TableDefine::IdleUnlockType::Money;
  // The row stays null for a post that is unlocked with items; the award and the price text below
  // both allow for that.
  const auto offer = forMoney ? Load<DRShop>(row.ShopID) : Row<DRShop>();
  SetObjActive(costMat, !forMoney);
  // The button is not greyed for a money purchase, because CostItem says nothing about whether the
  // player can pay the shop price.
  unlockBtn->SetButtonState(forMoney || CanPay(row.CostItem));
  for (const auto& [item, count] : row.CostItem) costMat->SetData(item, count);
  itemAward->Show(offer ? offer->Content2 : IntMap());
  if (offer)
    SetText(price, "MonthCard_price", Utils::Game::GetGoodsPrice(*offer));
  else
    SetText(price, "Idle_Unlock");
  // A duration below 1 means that the post does not expire, so the text names no length of time.
  if (row.Duration < 1)
    SetText(lastTime, "UnlockRoom_Forever", GetLanguageText(row.Name));
  else
    SetText(lastTime, "UnlockRoom_Time", row.Duration, GetLanguageText(row.Name));
}

void IdleItemPrefab::ShowWork(const DRIdlePlacement& row) {
  // The exchange stores the new hero and compares the old one, so a refresh for the same hero does
  // not load his figure again. From 7 to 9 it loads; from 7 to 7 it does not, even if the post
  // stood empty in between, since the other faces leave figure_of_ alone.
  if (std::exchange(figure_of_, post_.hero) != post_.hero) {
    for (const bool shown : {false, true}) root->object().SetActive(shown);  // he begins with a rest
    Spawn(root->LoadRoleUIModelASync(Load<DRRole>(post_.hero)));
  }
  itemlist->Show(post_.items);
  SetObjActive(proObj, post_.proficiency > 0);
  SetTextEx(countTxt, std::to_string(post_.proficiency));
  SetObjActive(reddotObj, post_.HasReward());
  SetText(btnTxt, post_.HasReward() ? "Btn_Task_Take" : "ChangeRole_Tips");
  UpdateIncome(row);
  ShowExpiry();
  // Fills in the working time now; otherwise the label would keep its old text until the next
  // tick.
  OnUpdate1S(0);
}

void IdleItemPrefab::UpdateIncome(const DRIdlePlacement& row) {
  const auto hero = Global<Heroes>().GetRole(post_.hero);
  const auto award = hero ? PlacementAward(row, hero->level()) : Row<DRIdleAward>();
  // While something waits to be collected no next output is announced. NextOutput itself gives 0
  // once the post has reached its maximum time.
  const int64_t nextOutput = post_.HasReward() ? 0 : NextOutput(row);
  SetObjActive(outputCountdown, nextOutput > 0);
  outputCountdown->SetCountDown(nextOutput);

  SetObjActive(itemicon, bool(award));
  // Without an award row there is no income to work out. This return also protects the use of hero
  // below, because award is null whenever hero is.
  if (!award) return SetTextEx(income, "");
  const HourlyIncome hourly = PlacementIncome(row, *Load<DRRole>(post_.hero), hero->level());
  SetTextEx(income, Utils::String::GetColorString(HourlyText(hourly), "#69F606") + "/h");
  if (IsTraining(row))
    itemicon->sprite = defaultSprite;
  else
    SetItemIcon(itemicon, hourly.item);
}

// Three cases: an expireTime of 0 hides the countdown; a time to come is counted down, with
// UpdateViews as callback so that the face is chosen anew; a time that has passed shows the
// expired text. The last is seen while a reward still keeps the post open.
void IdleItemPrefab::ShowExpiry() {
  SetObjActive(countdown, post_.expireTime > 0);
  if (post_.expireTime > CurTime())
    return countdown->SetCountDown(post_.expireTime, {this, &IdleItemPrefab::UpdateViews});
  countdown->Stop();
  SetText(countdown->Text(), "Tips_OutDate");
}

void IdleItemPrefab::OnUpdate1S(float) {
  // A tick can find the cell without a model, or with a post where nobody works; then there is no
  // time to show.
  if (!data || post_.hero == 0) return;
  // If the local clock is behind the start time, the difference would be negative; it counts as 0.
  const int64_t worked = std::max<int64_t>(CurTime() - post_.beginTime, 0);
  // The warning never comes before a full hour, even if the table sets a shorter maximum.
  if (worked >= std::max<int64_t>(hour, data->table->MaxTime))
    SetText(timeTxt, "MaxTime_Warning");
  else
    SetTextEx(timeTxt, CountDownTimeToString(worked, true));
}
