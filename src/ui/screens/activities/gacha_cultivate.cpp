/*
 * Shows the training rewards of a featured hero as a list of levels and lets the player claim
 * them. A refresh draws the hero and the list, a renewal only the list. Each row carries an action
 * that leads its tap to Claim, which asks the server and then rebuilds the rows from
 * ActivityClaims. The activity row in DisplayData may be null, in which case nothing is drawn.
 */
#include "ui/screens/activities/gacha_cultivate.h"

#include "data/activities/activities.h"
#include "data/activities/activity_claims.h"
#include "data/heroes/heroes.h"
#include "framework/tips.h"
#include "platform/analytics.h"
#include "tables/activity_tables.h"
#include "tables/hero_tables.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/screen.h"
#include "ui/framework/small_controls.h"
#include "ui/widgets/reward_row.h"

struct RoleCultivateModel {
  Milestone step;
  bool isShow = false;  // the last level reached, with more to come
  Action<Milestone> OnReceive;
};

class RoleCultivatePrefab : public OSAItem<RoleCultivateModel> {
 public:
  void UpdateViews() override;
  void OnReceive() { data->OnReceive(data->step); }

  Ref<Label> title, level, condition;
  Ref<Image> button;
  Ref<Object> claimed, line;
  std::vector<Ref<UIImageEx>> greyable;
  Ref<RewardRow> rewards;
  DESCRIBE(title, level, condition, button, claimed, line, greyable, rewards)
  ACTIONS(OnReceive)
};
CELL(RoleCultivateModel, RoleCultivatePrefab);

struct DataUIGachaCultivate : Utils::UIParameter::UIGachaCultivate {};
using ControllerUIGachaCultivate = CopyController<DataUIGachaCultivate, Utils::UIParameter::UIGachaCultivate>;

class UIGachaCultivate : public UIDisplay<DataUIGachaCultivate> {
 public:
  void OnInitDisplay() override { ChannelLogic::SendShuShuPageEvent("13-5"); }
  void OnRenewed() override {
    if (DisplayData->table) UpdateItemList();
  }
  void OnRefreshView(const std::any&) override;
  void OnClickBackGround() override { CloseSelf(); }
  void OnClickTips() { tipsWindom->SetActive(!tipsWindom->Active()); }

  Ref<OSAListAdapter> itemlist;
  Ref<Image> banner;
  Ref<ItemCommonPrefab> item;
  Ref<Object> tipsWindom;
  DESCRIBE(itemlist, banner, item, tipsWindom)
  ACTIONS(OnClickTips)

 private:
  void ShowHero(Row<DRRole> hero);
  void UpdateItemList();
  Task<> Claim(Milestone step);
};
// This default parameter takes the first activity row of the RoleCultivate type; it has no
// UpdatePage of its own.
SCREEN(UIGachaCultivate, [] {
  constexpr auto kKind = int32_t(Const::TableDefine::FestivalActivityType::RoleCultivate);
  return Utils::UIParameter::UIGachaCultivate{Utils::Table::First(&DRActivityList::Type, kKind)};
});

void RoleCultivatePrefab::UpdateViews() {
  const Milestone& step = data->step;
  const auto needed = int32_t(step.target);
  // A claimed step counts as earned too, since only Open means that the level is not reached. An
  // unearned step keeps its button visible but grey, and a tap on it ends in the tip that Claim
  // shows.
  const bool earned = step.State() != ClaimState::Open;
  SetText(title, "UIGachaCultivate_title", needed);
  SetText(level, "UIGachaCultivate_level", needed);
  SetText(condition, "UIGachaCultivate_unlock", needed);
  SetObjActive(condition, !earned);
  SetObjActive(line, data->isShow);
  SetObjActive(claimed, step.claimed);
  SetObjActive(button, !step.claimed);
  button->grey = !earned;
  for (auto& image : greyable) image->SetStatue(!earned);
  rewards->Show(step.rewards, step.claimed);
}

void UIGachaCultivate::OnRefreshView(const std::any&) {
  if (!DisplayData->table) return;
  // RelatId names the group of steps, and the first step of that group decides which hero is
  // pictured.
  if (const auto step = Utils::Table::First(&DRRoleCultivate::Group, DisplayData->table->RelatId))
    ShowHero(Utils::Table::Load<DRRole>(step->Roleid));
  UpdateItemList();
}

void UIGachaCultivate::ShowHero(Row<DRRole> hero) {
  item->RefreshData(hero->Id);
  // The skin that Heroes reports comes first; without one the hero's own row supplies the
  // portrait.
  if (const auto skin = Global<Heroes>().GetRoleSkin(hero))
    SetPicture(*banner, *skin, "StaticPortrait");
  else
    SetPicture(*banner, *hero, "StaticPortrait");
}

void UIGachaCultivate::UpdateItemList() {
  std::vector<RoleCultivateModel> models;
  for (const Milestone& step : Global<ActivityClaims>().CultivationLadder(*DisplayData->table)) {
    // The flag of a row can be set only once its successor is known. With targets 10, 20 and 30
    // and a progress of 15, handling step 20 marks row 10, as 15 >= 10 and 15 < 20. The last row
    // has no successor and stays unmarked.
    if (!models.empty())
      models.back().isShow = step.progress >= models.back().step.target && step.progress < step.target;
    models.push_back({step, false, {this, &UIGachaCultivate::Claim}});
  }
  itemlist->SetItems(std::move(models));
}

// The step is taken by value because this coroutine waits for the server and then replaces the
// list models, so it must not depend on the row that was tapped.
Task<> UIGachaCultivate::Claim(Milestone step) {
  if (step.State() == ClaimState::Open) co_return Utils::UI::OpenUITips("Tips_NoFinished", true);
  if (step.claimed) co_return;
  const bool paid =
      co_await Global<ActivityClaims>().ReqReceiveRoleCultivateAward(DisplayData->table->Id, step.id);
  // After a refusal the list, the red dot and the host page stay as they were.
  if (!paid) co_return;
  UpdateItemList();
  UpdateActivityRedDot(DisplayData->table->ActivityType);
  DisplayData->UpdatePage();
}
