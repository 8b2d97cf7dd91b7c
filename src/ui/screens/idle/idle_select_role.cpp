/*
 * Fills the panel that lists active heroes for one post and sends the player's choice to the
 * server. SetData stores the post and its present hero, and has to come first because ShowChosen
 * dereferences curtable. A tap on a cell runs the action in its model, which leads back to
 * IdleSelectRole::SelectRole; this changes chosen_ and rebuilds both the list and the details. The
 * choice stays local until OnClickOKBtn.
 */
#include "ui/screens/idle/idle_select_role.h"

#include "data/heroes/heroes.h"
#include "data/idle/lab.h"
#include "data/idle/placements.h"
#include "inventory.pb.h"
#include "platform/analytics.h"
#include "tables/hero_tables.h"
#include "tables/idle_reward_tables.h"
#include "ui/framework/screen.h"
#include "ui/screens/idle/post_state.h"
#include "ui/widgets/item_look.h"
#include "ui/widgets/portraits.h"
#include "util/contains.h"
#include "util/short_text.h"

REGISTER(IdleSelectRole);

struct PlacementSelectRoleModel {
  int32_t id = 0;
  Heroes::RolePtr curRole;
  bool isLab = false, chosen = false;
  Action<int32_t> SelectRole;
};

class PlacementSelectRolePrefab : public OSAItem<PlacementSelectRoleModel> {
 public:
  void UpdateViews() override;
  void OnClickSelectBtn() { data->SelectRole(data->id); }

  Ref<Label> levelTxt, tipsTxt;
  Ref<Image> Frame, icon, SpeIconFrame;
  Ref<Object> select, tips, specialImage;
  DESCRIBE(levelTxt, tipsTxt, Frame, icon, SpeIconFrame, select, tips, specialImage)
  ACTIONS(OnClickSelectBtn)
};
CELL(PlacementSelectRoleModel, PlacementSelectRolePrefab);

namespace {

using Utils::Table::Load;
using Utils::Text::LevelText;

// A text key; empty for a hero who has no other job.
const char* StatusOf(const PlacementSelectRoleModel& hero) {
  // The first match wins: a hero who is in the lab and also in the battle team shows only the lab
  // text.
  if (hero.isLab) return "实验室中";
  if (hero.curRole->battle()) return "RoleStatue_StandBy";
  return hero.curRole->support() ? "RoleStatue_Support" : "";
}

}  // namespace

void PlacementSelectRolePrefab::UpdateViews() {
  SetTextEx(levelTxt, LevelText(data->curRole->level()));
  SetObjActive(select, data->chosen);
  const std::string status = StatusOf(*data);
  SetObjActive(tips, !status.empty());
  SetText(tipsTxt, status);

  const auto row = Load<DRRole>(data->id);
  if (!row) return;
  Utils::Game::SetRoleIcon(icon, row);
  SetQualityFrame(Frame, row->Quality);
  // A hero with a frame picture of his own gets that instead of the general mark for special
  // heroes, so the two are not shown together.
  const bool ownFrame = !row->IconFrame.empty();
  SetObjActive(specialImage, row->IsSpecial && !ownFrame);
  SetObjActive(SpeIconFrame, ownFrame);
  if (ownFrame) SetPicture(*SpeIconFrame, *row, "IconFrame");
}

void IdleSelectRole::SetData(Row<DRIdlePlacement> post) {
  if (!post) return Hide();
  Show();
  ChannelLogic::SendShuShuPageEvent("11-3");
  curtable = post;
  initRoleId = PostStateOf(*post).hero;
  chosen_ = initRoleId;
  SetText(placememtName, post->Name);
  SetTextEx(maxTime, PlacementCapText(*post));
  SetText(tipsTxt, IsTraining(*post) ? "Training_tips" : "Research_tips");
  SetObjActive(windomObj, false);
  ShowChosen();
  itemlist->ScrollTo(0);
}

void IdleSelectRole::SelectRole(int32_t heroId) {
  // 0 stands for nobody. With 7 chosen, a tap on 7 gives 0 and a tap on 9 gives 9.
  chosen_ = heroId == chosen_ ? 0 : heroId;
  ShowChosen();
}

void IdleSelectRole::UpdateRoleList() {
  const auto& heroes = Global<Heroes>();
  const IntList working = WorkingHeroes();
  const IntMap lab = Global<Lab>().GetLabRoleInfo();
  std::vector<PlacementSelectRoleModel> models;
  for (const auto& [key, hero] : heroes.RoleInfo->list()) {
    const int32_t id = engine::ParseOr0(hero.role_id());
    // Heroes at other posts are left out. The one who works here is in the working list too, so he
    // needs the exception; it tests initRoleId and not chosen_, which keeps him in view after he
    // has been tapped out.
    if (!hero.active() || (id != initRoleId && Contains(working, id))) continue;
    models.push_back({.id = id,
                      .curRole = heroes.RoleInfo.Part(&hero),
                      .isLab = Contains(lab, id, &IntMap::Entry::second),
                      .chosen = id == chosen_,
                      .SelectRole = {this, &IdleSelectRole::SelectRole}});
  }
  const auto leader = heroes.GetBattleFirstRole();
  // Descending order puts true before false: the leader, then supporters, then lab heroes, and
  // within a group the higher id. Leader 3, supporter 5 and the idle heroes 7 and 9 come out as 3,
  // 5, 9, 7.
  std::ranges::sort(models, std::greater(), [&](const PlacementSelectRoleModel& hero) {
    const std::string& id = hero.curRole->role_id();
    return std::tuple(leader && leader->role_id() == id, heroes.RoleInfo->support_list().contains(id),
                      hero.isLab, hero.id);
  });
  itemlist->SetItems(std::move(models));
}

void IdleSelectRole::ShowChosen() {
  UpdateRoleList();
  const auto hero = Global<Heroes>().GetRole(chosen_);
  const auto row = Load<DRRole>(chosen_);
  const bool researches = hero && row && !IsTraining(*curtable);
  Spawn(root->LoadRoleUIModelASync(row));
  // SetRolePro hides itself for 0, so a research post shows no proficiency bar.
  setPro->SetData(IsTraining(*curtable) ? chosen_ : 0);
  SetObjActive(instituteObj, researches);
  if (!researches) return;
  item->RefreshData(chosen_);
  SetTextEx(roleLevel, LevelText(hero->level()));
  const HourlyIncome hourly = PlacementIncome(*curtable, *row, hero->level());
  SetTextEx(income, HourlyText(hourly) + "/h");
  SetItemIcon(icon, hourly.item);
}

Task<> IdleSelectRole::OnClickOKBtn() {
  // An unchanged choice closes the panel without a request. After a failed request the panel stays
  // open with the choice intact.
  if (chosen_ != initRoleId) {
    proto::inventory::PlacementReq request;
    request.set_action(proto::inventory::PLACEMENT_SET_ROLE);
    request.set_id(curtable->Id);
    // An empty id takes the hero out; PostStateOf reads it back as 0.
    request.set_roleid(chosen_ > 0 ? std::to_string(chosen_) : "");
    const bool changed = co_await Global<Placements>().ReqPlacementInfo(request);
    if (!changed) co_return;
  }
  Hide();
}
