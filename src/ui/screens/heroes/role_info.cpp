// The Heroes tab: the list of heroes, and above it the selected one with what can be done with him. Its
// three tabs show all heroes, choose who fights, and choose who is left out of the cards of a run.
#include "data/heroes/hero_actions.h"
#include "data/heroes/hero_values.h"
#include "data/player/wallet.h"
#include "data/walls/wall_lords.h"
#include "framework/sound/logic_sound.h"
#include "framework/tips.h"
#include "inventory.pb.h"
#include "platform/analytics.h"
#include "tables/hero_tables.h"
#include "tables/skill_tables.h"
#include "tables/weapon_tables.h"
#include "ui/framework/ui_logic_button.h"
#include "ui/screens/heroes/hero_cell.h"
#include "ui/screens/heroes/hero_order.h"
#include "ui/screens/heroes/role_proficiency_info.h"
#include "ui/screens/heroes/role_skill_tips.h"
#include "ui/screens/heroes/role_skin.h"
#include "ui/screens/heroes/role_story_info.h"
#include "ui/screens/heroes/role_upgrade_info.h"
#include "ui/screens/heroes/skill_video.h"
#include "ui/screens/heroes/unlock_new_role.h"
#include "ui/screens/main/base_main_page.h"
#include "ui/widgets/fill.h"
#include "ui/widgets/tabs.h"
#include "util/text.h"

using namespace proto::inventory;
using Utils::Table::Load;
using Utils::UI::OpenUI;

// Holds the list and the selected hero. A change of tab goes through SortList, which builds
// rolelist anew and finds the hero again by id; a tap goes through SelectRole, which just moves
// the index. Both end in UpdateAllRoleList, which redraws the cells, sets curtable and refreshes
// details and buttons. Actions on a hero go to the server through Send and relist when they
// succeed.
class RoleInfoPanel : public ComponentBase {
 public:
  void SetData();  // the tab is shown
  void OnToggleCheck(int32_t mode);
  void SelectRole(int32_t index);

  void OnClickChangeBtn();
  void OnClickUnBattle();
  void OnClickStop();
  void OnClickUnStop();
  void OnUpBtn() { OpenLevelPanel(); }
  void OpenProficiency();
  void CheckRoleStory() { roleStory->SetData(curtable); }
  void OnClickDressBtn();
  void CheckSkillEff();
  void CheckPassiveSkillEff();
  void ClickSkillTips() { OpenUI("UISkillHandbook", curtable->Id); }

  Ref<OSAGridAdapter> allroleList;
  Ref<Tabs> tabs;
  Ref<RoleName> roleNameCtrl;
  Ref<RoleRarityInfo> rartityInfo;
  Ref<ModelHolder> root;
  Ref<Label> roleLV, roleAtk, roleHp, profTxt, skillName, passSkillName, PassiveSkillDesc, whyNoButton;
  Ref<Image> skillIcon, passSkillIcon, PassiveSkillIcon;
  Ref<CostMaterialCommon> materialCommonTab;
  Ref<Object> upReddot, proReddot, dressBtn, showDefault;
  std::vector<Ref<Object>> rankBg;
  std::vector<Ref<Object>> showBattle, showStop;  // each: the button that does it, and the one that undoes it
  Ref<UnLockNewRole> unlockRole;
  Ref<RoleUpgradeInfo> upgradeInfo;
  Ref<RoleProficiencyInfo> profInfo;
  Ref<RoleStoryInfo> roleStory;
  DESCRIBE(allroleList, tabs, roleNameCtrl, rartityInfo, root, roleLV, roleAtk, roleHp, profTxt, skillName,
           passSkillName, PassiveSkillDesc, whyNoButton, skillIcon, passSkillIcon, PassiveSkillIcon,
           materialCommonTab, upReddot, proReddot, dressBtn, showDefault, rankBg, showBattle, showStop,
           unlockRole, upgradeInfo, profInfo, roleStory)
  ACTIONS(OnClickChangeBtn, OnClickUnBattle, OnClickStop, OnClickUnStop, OnUpBtn, OpenProficiency,
          CheckRoleStory, OnClickDressBtn, CheckSkillEff, CheckPassiveSkillEff, ClickSkillTips)

 private:
  void SetUp();
  void SortList();
  void UpdateAllRoleList();
  void InitInfo();
  void ShowSkills();
  void RefreshButton();
  void OpenLevelPanel();
  // Fixes the id now, so the message is for the hero selected at the tap even if the selection
  // changes while it is under way.
  void Send(InventoryAction action) { Spawn(SendRoleMessage(action, {std::to_string(curtable->Id)})); }
  Task<> SendRoleMessage(InventoryAction action, StringList idList);
  // Null while the player does not have the selected hero, so callers must check before using it.
  Heroes::RolePtr curRole() const { return Global<Heroes>().GetRole(curtable->Id); }
  void SelectById(int32_t roleId);

  std::vector<Row<DRRole>> rolelist;
  // Stays null until UpdateAllRoleList has run with a list that is not empty; most handlers use it
  // without a check.
  Row<DRRole> curtable;
  // A position in rolelist, valid just until the list is rebuilt; SelectById then finds it again.
  int32_t curindex = 0;
  int32_t lastSelectId = 0;  // who spoke last
  HeroListMode curToggleType = HeroListMode::Default;
};
REGISTER(RoleInfoPanel);

class RolePage : public BaseMainPage {
 public:
  void ShowPage() override {
    BaseMainPage::ShowPage();
    roleinfo->SetData();
  }

  Ref<RoleInfoPanel> roleinfo;
  DESCRIBE(roleinfo)
};
REGISTER(RolePage);

struct DataUIRoleInfo {};
using ControllerUIRoleInfo = EmptyController<DataUIRoleInfo>;

class UIRoleInfo : public UIDisplay<DataUIRoleInfo> {
 public:
  void OnRefreshView(const std::any&) override { roleinfo->SetData(); }

  Ref<RoleInfoPanel> roleinfo;
  DESCRIBE(roleinfo)
};
SCREEN(UIRoleInfo);

namespace {

// Passed to ShowOnly to show neither button of a pair.
constexpr int kNoButton = -1;

// The numbers of places depend on the skill values of the wall lords, so they are computed afresh
// on each call.
HeroPlaces Places() { return HeroPlacesWith(Global<WallLords>().WallLordSkillValue()); }
int32_t Fielded() { return Global<Heroes>().RoleInfo->battle_roles_size(); }
// A single place is taken over by the new hero.
bool MayField() { return Fielded() < Places().battle || Places().battle == 1; }
int32_t SetAside() { return int32_t(Global<Heroes>().GetBattleAndStopRoles().stopList.size()); }

// The result is a position in showBattle: 0 for the button that fields him, 1 for the one that
// takes him back. A hero set aside gets none, nor does the last fighter, since one must stay.
int BattleButtonFor(const Role& hero) {
  return hero.disable() || (hero.battle() && Fielded() == 1) ? kNoButton : hero.battle();
}

// Works like BattleButtonFor, for showStop. With 3 places and 3 heroes set aside, an idle hero
// gets no button, but those set aside still get 1 to return.
int StopButtonFor(const Role& hero) {
  return hero.battle() || (!hero.disable() && SetAside() >= Places().stop) ? kNoButton : hero.disable();
}

// The text key of why the tab has no button for the hero; empty when it has one.
std::string WhyNoButton(const Role& hero, HeroListMode tab) {
  // Relies on BattleButtonFor having just two reasons to refuse: if he is not set aside, he must
  // be the last fighter.
  if (tab == HeroListMode::Battle && BattleButtonFor(hero) == kNoButton)
    return hero.disable() ? "Hero_IsAside" : "Hero_OneStays";
  // Likewise, a hero without a button who does not fight can lack it only because the places are
  // full.
  if (tab == HeroListMode::Stop && StopButtonFor(hero) == kNoButton)
    return hero.battle() ? "Hero_AsideHint" : "Hero_AsideFull";
  return "";
}

std::string CountedTitle(const std::string& key, int32_t count, int32_t places) {
  return Utils::Text::GetLanguageText("Hero_TabCount", Utils::Text::GetLanguageText(key),
                                      Utils::String::Fraction(count, places));
}

// Hides the icon's whole button when there is no row.
template <class R>
void ShowSkill(Image& icon, const Ref<Label>& name, Row<R> row) {
  icon.object().parent()->SetActive(bool(row));
  if (!row) return;
  SetPicture(icon, *row, "Icon");
  SetText(name, row->Name);
}

}  // namespace

void RoleInfoPanel::SetUp() {
  tabs->SetTabs({{int32_t(HeroListMode::Default), "Hero_All", {RedDotType::Role}},
                 {int32_t(HeroListMode::Battle), "RoleTable_2", {RedDotType::TeamPlace}},
                 {int32_t(HeroListMode::Stop), "RoleTable_3"}},
                {this, &RoleInfoPanel::OnToggleCheck}, int32_t(HeroListMode::Default));
  // A change of items can alter costs and red dots. While the panel is hidden the redraw is
  // skipped, as SetData draws everything when it is shown again.
  Global<Wallet>().ItemChangeUpdate.Add(*this, [this](const auto&) {
    if (object().ActiveInTree()) UpdateAllRoleList();
  });
  Global<Heroes>().RoleInfo.Changed.Add(*this, [this](const auto&) {
    if (object().ActiveInTree()) UpdateAllRoleList();
    // Checked apart from the list, because the proficiency panel has an object of its own.
    if (profInfo->object().ActiveInTree()) profInfo->Redraw();
  });
}

void RoleInfoPanel::SetData() {
  // The tabs and handlers are set up once, on the first showing; doing it again would add the
  // handlers twice.
  if (tabs->Current() == Tabs::kNone) SetUp();
  ChannelLogic::SendShuShuPageEvent("8-1");
  // Not waited for: the list below is drawn without the result, and a change in the player's
  // heroes redraws it through the handler from SetUp.
  Spawn(Global<WallLords>().ReleaseSurplusHeroes());
  upgradeInfo->Hide();
  profInfo->Hide();
  roleStory->Hide();
  rolelist = ListedHeroes(curToggleType);
  // Another screen can ask for a hero by leaving his id there. Taking it resets it to -1, so the
  // request works once, and without one the first hero is selected.
  SelectById(std::exchange(Global<MainScreen>().tempSelectRoleId, -1));
  allroleList->ScrollTo(curindex);
}

// Selects the first hero when that one is not listed.
void RoleInfoPanel::SelectById(int32_t roleId) {
  const auto found = std::ranges::find(rolelist, Load<DRRole>(roleId));
  curindex = found == rolelist.end() ? 0 : int32_t(found - rolelist.begin());
  UpdateAllRoleList();
}

void RoleInfoPanel::OnToggleCheck(int32_t mode) {
  curToggleType = HeroListMode(mode);
  SortList();
}

// The selection follows its hero, so that a second tap on a button does not hit another one, and stays in
// view.
void RoleInfoPanel::SortList() {
  rolelist = ListedHeroes(curToggleType);
  // Uses the hero's id and not the old index, which may point at someone else after sorting.
  // Before any hero was selected, 0 leads to the first.
  SelectById(curtable ? curtable->Id : 0);
  // Scrolls just when the selected hero has no cell on show, so the list does not jump under the
  // player's finger.
  if (!allroleList->CellOf(curindex)) allroleList->ScrollTo(curindex);
}

void RoleInfoPanel::SelectRole(int32_t index) {
  curindex = index;
  UpdateAllRoleList();
  // The exchange stores the new id and returns the former one, so a hero speaks when he is
  // selected after another, and stays silent when the same one is tapped again.
  if (std::exchange(lastSelectId, curtable->Id) != curtable->Id)
    ClientEntry::LogicSound()->PlayRemote(LogicSoundComponent::eRemoteType::UISelect, *curtable);
}

void RoleInfoPanel::UpdateAllRoleList() {
  std::vector<AllRolePrefabModel> cells;
  // The size before the push is the cell's own position, so index matches rolelist and can be
  // handed straight to SelectRole.
  for (const auto row : rolelist)
    cells.push_back({.table = row,
                     .SelectRole = {this, &RoleInfoPanel::SelectRole},
                     .index = int32_t(cells.size()),
                     .curindex = curindex});
  allroleList->SetItems(std::move(cells));
  // With an empty list there is no hero to take, so curtable and the details stay as they were.
  if (curindex >= std::ssize(rolelist)) return;
  // Must come before the two calls below, since both read curtable.
  curtable = rolelist[size_t(curindex)];
  InitInfo();
  RefreshButton();
}

// Draws a hero whom the player lacks as well: he appears at level 1 with the stats of that level,
// a proficiency tier of -1, and the panel for unlocking him.
void RoleInfoPanel::InitInfo() {
  const auto hero = curRole();
  roleNameCtrl->Setup(curtable);
  rartityInfo->SetData(curtable->Rank, curtable->IsSpecial);
  ShowOnly(rankBg, curtable->Rank - 1);
  materialCommonTab->SetAmount(curtable->LvCost, Global<Wallet>().GetItemCount(curtable->LvCost), "");
  // Runs on its own, so the texts and buttons appear without waiting for the portrait.
  Spawn(root->LoadRolePortraitASync(curtable));
  ShowSkills();

  const int32_t level = hero ? hero->level() : 1;
  const LevelStats stats = Utils::Game::GetActorLevelData(*curtable, level);
  SetTextEx(roleLV, std::to_string(level));
  SetTextEx(roleAtk, std::to_string(stats.atk));
  SetTextEx(roleHp, std::to_string(stats.hp));
  SetTextEx(profTxt, Heroes::GetRoleProficencyName(hero ? ProficiencyTierOf(*hero) : -1));
  SetObjActive(upReddot, RoleUpRedDot(hero.get()));
  SetObjActive(proReddot, RoleProAwardRedDot(hero.get()));
  SetObjActive(dressBtn, hero && !curtable->Skin.empty());
  SetObjActive(unlockRole, !hero);
  // Unlocking redraws this panel, which hides the unlock panel again as the hero is then found.
  if (!hero)
    unlockRole->SetData(curtable, {this, &RoleInfoPanel::UpdateAllRoleList},
                        {this, &RoleInfoPanel::OpenLevelPanel});
}

// A missing weapon or passive becomes id 0, and the button is hidden when no row is found for it.
// For the passive weapon, the last entry of PassiveStar is taken and its key is the id.
void RoleInfoPanel::ShowSkills() {
  const IntMap& passives = curtable->PassiveStar;
  const IntList& effects = curtable->PassiveEffect;
  ShowSkill(*skillIcon, skillName, Load<DRWeapon>(MainWeaponOf(*curtable)));
  ShowSkill(*passSkillIcon, passSkillName, Load<DRWeapon>(passives.empty() ? 0 : passives.Last().first));
  ShowSkill(*PassiveSkillIcon, PassiveSkillDesc, Load<DRSkillValue>(effects.empty() ? 0 : effects.front()));
}

// Each pair of buttons shows in its own tab and for owned heroes alone; the position within the
// pair comes from the helpers above. The counts in the tab titles are redrawn here too, as they
// change with the same actions.
void RoleInfoPanel::RefreshButton() {
  const auto hero = curRole();
  SetObjActive(showDefault, hero && curToggleType == HeroListMode::Default);
  ShowOnly(showBattle, hero && curToggleType == HeroListMode::Battle ? BattleButtonFor(*hero) : kNoButton);
  auto& join = showBattle.at(0)->Get<UILogicButton>();
  // The join button stays visible when the team is full, but changes its state and text. With 3
  // places and 3 fighters it reads as full; with a single place it stays open, because the new
  // hero replaces the old one.
  join.SetButtonState(MayField());
  join.SetText(MayField() ? "Hero_Field" : "Hero_TeamFull", true);
  ShowOnly(showStop, hero && curToggleType == HeroListMode::Stop ? StopButtonFor(*hero) : kNoButton);
  const std::string why = hero ? WhyNoButton(*hero, curToggleType) : "";
  SetObjActive(whyNoButton, !why.empty());
  SetText(whyNoButton, why);
  SetTextEx(tabs->Item(int32_t(HeroListMode::Battle))->title,
            CountedTitle("RoleTable_2", Fielded(), Places().battle));
  SetTextEx(tabs->Item(int32_t(HeroListMode::Stop))->title,
            CountedTitle("RoleTable_3", SetAside(), Places().stop));
}

void RoleInfoPanel::OnClickChangeBtn() {
  // Tested again at the tap, with the same rule that sets the button's state, as the numbers may
  // have changed since it was drawn.
  if (MayField()) Send(ROLE_BATTLE);
}

void RoleInfoPanel::OnClickUnBattle() {
  // Keeps the last fighter in the team, in line with BattleButtonFor.
  if (Fielded() != 1) Send(ROLE_BATTLE_DOWN);
}

void RoleInfoPanel::OnClickStop() {
  if (SetAside() < Places().stop) Send(ROLE_DISABLE);
}

void RoleInfoPanel::OnClickUnStop() {
  if (SetAside() > 0) Send(ROLE_ENABLED);
}

// The ids are taken by value, because the coroutine outlives the temporary list that Send passes
// in.
Task<> RoleInfoPanel::SendRoleMessage(InventoryAction action, StringList idList) {
  const bool done = co_await SendHeroesAction(action, idList);
  // On failure the list and selection are left untouched.
  if (!done) co_return;
  if (action == ROLE_DISABLE) Utils::UI::OpenUITips("Hero_AsideDone", true);
  // Lists and sorts anew, since the action may have moved the hero; the selection stays with the
  // one selected now.
  SortList();
}

void RoleInfoPanel::OpenLevelPanel() {
  // Passes the redraw along, so that a raised level shows in the list and the details.
  upgradeInfo->SetData(curtable, {this, &RoleInfoPanel::UpdateAllRoleList});
}

void RoleInfoPanel::OpenProficiency() {
  // Ignored for a hero whom the player does not have, as he has no proficiency to show.
  if (curRole()) profInfo->SetData(curtable);
}

void RoleInfoPanel::OnClickDressBtn() {
  OpenUI("UIRoleSkin", Utils::UIParameter::UIRoleSkin{curtable, {this, &RoleInfoPanel::UpdateAllRoleList}});
}

void RoleInfoPanel::CheckSkillEff() { OpenSkillVideo(curtable, Global<Heroes>().GetRoleSkin(curtable)); }

void RoleInfoPanel::CheckPassiveSkillEff() {
  // at(0) throws on an empty list; ShowSkills hides the passive's button in that case, so a tap
  // finds at least one effect.
  OpenUI("UIRoleSkillTips",
         Utils::UIParameter::UIRoleSkillTips{.skill = Load<DRSkillValue>(curtable->PassiveEffect.at(0))});
}
