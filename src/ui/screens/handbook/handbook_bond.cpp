/*
 * Fills the bond panels and their small cells from table rows and sends the requests for their
 * rewards. A panel gives its row to a cell for each target and builds a line for the visible steps
 * of the row's group that have effects. Cells and lines both judge a target through HasTarget,
 * though with different hero levels. On a change of the bond data a cell refreshes just its reward
 * box, while a panel moves to the row that its chain shows next and fills itself again.
 */
#include "ui/screens/handbook/handbook_bond.h"

#include <ranges>

#include "data/handbook/bonds.h"
#include "data/heroes/heroes.h"
#include "data/heroes/skill_texts.h"
#include "engine/ui/layout.h"
#include "inventory.pb.h"
#include "tables/function_unlock_tables.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/widgets/fill.h"
#include "util/contains.h"
#include "util/quality.h"
#include "util/short_text.h"
#include "util/text.h"

REGISTER(HandBookItemExPrefab);
REGISTER(ExHandbookAttInfo);
REGISTER(HandBookBondPrefab);

using Const::TableDefine::HandbookExType;

namespace {

// A bond without a requirement gives 0, which HasTarget raises to 1 for heroes.
int32_t Required(const DRGuideListEx& bond) { return bond.Require.empty() ? 0 : bond.Require.front(); }
auto Targets(const DRGuideListEx& bond) { return std::views::iota(0, int32_t(bond.UITarget.size())); }

// 0 for a hero whom the player lacks.
int32_t HeroLevel(int32_t id) {
  const auto hero = Global<Heroes>().GetRole(id);
  return hero ? hero->level() : 0;
}

// A hero counts from `heroLevel` on.
bool HasTarget(const DRGuideListEx& bond, int32_t index, int32_t heroLevel) {
  const int32_t id = bond.UITarget.at(size_t(index));
  switch (HandbookExType(bond.SubType)) {
    case HandbookExType::Skin:
      return Contains(Global<Heroes>().RoleInfo->unlockedskins(), id);
    case HandbookExType::HeroBond:
      // HeroLevel gives 0 for a hero whom the player lacks, so a required level of 0 would count
      // that hero as well. With the floor of 1 the hero must at least be owned.
      return HeroLevel(id) >= std::max(heroLevel, 1);
    case HandbookExType::EquipBond:
    case HandbookExType::AccBond:
    case HandbookExType::PetBond:
    case HandbookExType::ChipBond:
      // These kinds take their answer from Bonds by the target's position, not by its id, and
      // heroLevel plays no part.
      break;
  }
  return Global<Bonds>().GetBondTargetComplete(bond.Id, index);
}

}  // namespace

void HandBookItemExPrefab::CpnAwake() {
  Global<Bonds>().bondDatas.Changed.Add(this, &HandBookItemExPrefab::ShowBox);
}

void HandBookItemExPrefab::ShowBox() {
  boxObj->SetActive(HandbookExType(tableData->SubType) == HandbookExType::Skin &&
                    Global<Bonds>().CanClaim(tableData->Id));
}

void HandBookItemExPrefab::SetData(Row<DRGuideListEx> bond, int32_t index) {
  tableData = bond;
  const int32_t id = bond->UITarget.at(size_t(index));
  // The test for grey below compares kinds by value, so it depends on the order of HandbookExType.
  const auto kind = HandbookExType(bond->SubType);
  // Level 1 asks just whether a hero is owned. With a required level of 10, a hero at level 3 is
  // unlocked in this cell but not yet counted in the progress of ExHandbookAttInfo.
  const bool owned = HasTarget(*bond, index, 1);
  ItemPrefab->RefreshData(id, 0);
  // A piece that is missing keeps the colour of the quality that it must have.
  if (!owned && kind <= HandbookExType::HeroBond) ItemPrefab->ToGray();
  lock->SetActive(!owned);
  SetTextEx(HerolLv, kind == HandbookExType::HeroBond && owned ? Utils::Text::LevelText(HeroLevel(id)) : "");
  ShowBox();
}

void HandBookItemExPrefab::OnClickReward() {
  Spawn(Global<Bonds>().RpcBondReward(tableData->Id, proto::inventory::Bond));
}

void ExHandbookAttInfo::SetData(const DRGuideListEx& bond) {
  std::string effects;
  for (int32_t id : bond.SkillValueId) effects += Utils::Game::GetSkillValueDescString(id) + "  ";
  SetTextEx(effLabel, effects);

  // Progress uses the step's own requirement: with five targets of which three meet it, the label
  // gets 3 of 5 and the lock stays. A step without targets compares 0 with 0 and counts as
  // reached.
  const auto reached =
      std::ranges::count_if(Targets(bond), [&](int32_t i) { return HasTarget(bond, i, Required(bond)); });
  const auto all = std::ssize(bond.UITarget);
  SetTextEx(process, Utils::String::Fraction(reached, all));
  LockTag->SetActive(reached < all);
  UnLockTag->SetActive(reached >= all);

  // The same number is a hero level for hero bonds and a quality for the other kinds, so it is put
  // into words differently.
  if (HandbookExType(bond.SubType) == HandbookExType::HeroBond)
    SetText(condition, bond.ReqTypeDesc, Required(bond));
  else
    SetText(condition, bond.ReqTypeDesc,
            Utils::GetQualityName(bond.Quality, Required(bond), Utils::kQualityName));
}

void HandBookBondPrefab::SetData(Row<DRGuideListEx> bond) {
  SetText(titleLabel, bond->Desc);
  UpdateTargetData(bond);
}

void HandBookBondPrefab::UpdateTargetData(Row<DRGuideListEx> bond) {
  tableData = bond;
  FillFrom<HandBookItemExPrefab>(
      *ItemRoot, itemExPrefab, Targets(*bond),
      [&](HandBookItemExPrefab& cell, int32_t index) { cell.SetData(bond, index); });
  bool any_complete = false;
  // New adds to what is there, so without this a refresh would repeat the lines.
  AttriRoot->DestroyChildren();
  for (const DRGuideListEx* step : Utils::Table::Group(&DRGuideListEx::Group, bond->Group)) {
    // A hidden step gives no line and does not count as complete. A visible step without effects
    // gives no line either, but can still take the lock label away.
    if (!step->IsShow) continue;
    any_complete |= Global<Bonds>().GetBondComplete(step->Id);
    if (!step->EffList.empty()) attriPrefab.New(AttriRoot.Get()).Get<ExHandbookAttInfo>().SetData(*step);
  }
  ReceiveBtn->SetActive(!bond->Reward.empty() && Global<Bonds>().CanClaim(bond->Id));
  unLockLabel->SetActive(!any_complete);
}

void HandBookBondPrefab::OnClickReward() {
  Spawn(Global<Bonds>().RpcBondReward(tableData->Id, proto::inventory::Bond));
}

void HandBookBondPrefab::CpnAwake() {
  Global<Bonds>().bondDatas.Changed.Add(this, &HandBookBondPrefab::ShowNext);
}

// This skips SetData, so the title stays as it was first set while cells, lines and button follow
// the new row.
void HandBookBondPrefab::ShowNext() { UpdateTargetData(Global<Bonds>().GetNextShowData(tableData)); }

void HandBookBondPrefab::OnClickShowEff() {
  // The listener is told before this panel opens, so that it can fold the panel that was open.
  // Folding is not announced.
  if (!show) OnExpand(this);
  Unfold(!show);
}

void HandBookBondPrefab::Unfold(bool open) {
  show = open;
  // The lines may have just been created, so the layout must be brought up to date before their
  // height is read as the target of the tween.
  engine::LayOutNow(*AttriRoot);
  // Starting from the present height lets a click in the middle of the movement turn it round
  // without a jump.
  engine::Tween(*this, contentEffRoot->Size().y, open ? AttriRoot->Size().y : 0, animTime,
                [this](float height) { engine::SetLength(*contentEffRoot, false, height); }, {.key = "fold"});
}
