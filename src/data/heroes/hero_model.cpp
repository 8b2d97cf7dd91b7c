/*
 * Keeps the leading hero's attributes by writing what each source gives under an origin of its
 * own, so one source can be redone without touching the others. UpdateNewHero picks the hero's row
 * and runs Init, which goes through the sources in turn; Heroes calls the same steps singly when
 * worn pieces or pets change. Atk and Hp are worked out from the origins on every call, so no
 * total has to be kept in step. The steps for pieces and pets end by telling the screens and
 * analytics about the new numbers.
 */
#include "data/heroes/hero_model.h"

#include "activity.pb.h"
#include "data/equipment/equip_slots.h"
#include "data/equipment/equipment.h"
#include "data/equipment/hero_chips.h"
#include "data/heroes/hero_values.h"
#include "data/heroes/heroes.h"
#include "data/machines/pets.h"
#include "data/machines/war_machines.h"
#include "data/offers/ad_totals.h"
#include "data/talents/talents.h"
#include "engine/core/text.h"
#include "framework/constants.h"
#include "framework/enumerations/constants.h"
#include "framework/skill_ids.h"
#include "inventory.pb.h"
#include "platform/analytics.h"
#include "tables/accessory_tables.h"
#include "tables/equipment_tables.h"
#include "tables/function_unlock_tables.h"
#include "tables/hero_tables.h"
#include "tables/item_tables.h"
#include "tables/pet_tables.h"
#include "tables/saturate.h"
#include "tables/skill_tables.h"
#include "user.pb.h"
#include "util/contains.h"

using Const::GetTableFloatConst;
using Const::TableDefine::ConstType;
using Utils::Table::Load;

namespace {

constexpr int32_t kPrivilegeUnlocked = 2;

void RefreshScreens() { Global<Heroes>().UIRefreshEvent.Raise(); }

void ReportProperty(const std::string& name, int32_t value) {
  ChannelLogic::SetStaticShuShuSuperProperties(name, std::to_string(value));
  ChannelLogic::SetShuShuUserProperties(name, std::to_string(value), "user_set");
}

}  // namespace

// The three terms after RatedAtk are read from other features on each call and stored under no
// origin. A change there shows without a rebuild here, and the copy that AtkWith makes gets the
// same terms.
int32_t HeroModel::Atk() const {
  return Saturate(RatedAtk() + float(Global<EquipSlots>().GetTotalIntensifyValue()) + GetUnlockSkinAttack() +
                  Global<WarMachines>().GetAllPetAttack());
}

// The candidate goes in first, then each worn piece of another part, so it replaces the piece on
// its own part or fills an empty one.
int32_t HeroModel::AtkWith(const EquipModel& piece) const {
  PieceTotals worn;
  worn.Add(piece);
  for (const EquipPtr& other : Global<Equipment>().GetWearAllEquipData())
    if (other->Table->Part != piece.Table->Part) worn.Add(*other);
  // The trial runs on a copy and calls SetPieces directly instead of Wear. The live model keeps
  // its numbers, and no refresh or analytics report goes out for a piece that is not worn.
  HeroModel after = *this;
  after.SetPieces(Origin::Equip, worn);
  return after.Atk();
}

int32_t HeroModel::Hp() const { return Saturate(RatedHp()); }

// An entry gives its values once for each of its targets that the player owns. With two owned
// targets and one value of 5, the value is listed twice and GetUnlockSkinAttack adds 10.
std::vector<const DRSkillValue*> HeroModel::GetAllUnlockSkinSkillValues() {
  std::vector<const DRSkillValue*> values;
  const auto& skins = Global<Heroes>().RoleInfo->unlockedskins();
  for (const auto& entry : Utils::Table::LoadAll<DRGuideListEx>())
    for (int32_t target : entry.UITarget) {
      if (!Contains(skins, target)) continue;
      for (int32_t id : entry.SkillValueId)
        if (const auto value = Load<DRSkillValue>(id)) values.push_back(value.Get());
    }
  return values;
}

float HeroModel::GetUnlockSkinAttack() {
  float attack = 0;
  for (const auto* value : GetAllUnlockSkinSkillValues())
    if (value->Type == Const::SkillType::GemAtkUp) attack += value->Param1;
  return attack;
}

// A null role writes only base attack and hit points and leaves RoleTable as it was. A role whose
// id has no row changes nothing at all.
void HeroModel::UpdateNewHero(const proto::inventory::Role* role) {
  if (!role) {
    SetAtkAndHp(Origin::Base, GetTableFloatConst(ConstType::HeroAtk), GetTableFloatConst(ConstType::HeroHp));
    LogWarning("Role Data Is Null!");
    return;
  }
  const auto row = Load<DRRole>(engine::ParseOr0(role->role_id()));
  if (!row) return;
  // Must be set before Init, because SkinUpdate looks up the worn skin through RoleTable.
  RoleTable = row;
  UnlockEquEffect = UnlockedAt(row->StudyId, role->level());
  Init();
}

// The steps raise UIRefreshEvent themselves, so one rebuild raises it five times, or six when the
// skin has an attribute. Handlers should be cheap and must not count on one call per rebuild.
void HeroModel::Init() {
  InitBaseData();
  EquipUpdate();
  AccessoryUpdate();
  InitEvolvedDta();
  InitSupporData();
  PetUpdate(true);
  ChipUpdate();
  SkinUpdate();
}

// These are table constants, the same for every leading hero; neither his row nor his level enters
// here.
void HeroModel::InitBaseData() {
  SetData(ActorAttribute::ApReduce, Origin::Base, GetTableFloatConst(ConstType::HeroDef));
  SetData(ActorAttribute::EntityMoveSpeed, Origin::Base, GetTableFloatConst(ConstType::HeroSpeed));
  SetData(ActorAttribute::Ap, Origin::Base, GetTableFloatConst(ConstType::HeroAtk));
}

// Totals are built from nothing on each call, so a piece that was taken off leaves no trace in the
// origin or in `effects`. An empty list is valid and clears both.
template <class Piece>
void HeroModel::Wear(const std::vector<Piece>& worn, Origin origin, IntList& effects) {
  PieceTotals totals;
  for (const auto& piece : worn) totals.Add(*piece);
  SetPieces(origin, totals);
  // Moved only after SetPieces has received the complete totals; the move empties them.
  effects = std::move(totals.effects);
  RefreshScreens();
  SendMaidian();
}

void HeroModel::EquipUpdate() {
  Wear(Global<Equipment>().GetWearAllEquipData(), Origin::Equip, equipmentEffs);
}
void HeroModel::AccessoryUpdate() {
  Wear(Global<Equipment>().GetAllAccessoryEquipList(), Origin::Accssory, accessoryEffs);
}
void HeroModel::ChipUpdate() {
  Wear(Global<HeroChips>().Chips.Where(&ChipModel::IsEquip), Origin::Chip, ChipEffs);
}

// Adds up the level stats of the heroes marked as support; entries without a row are skipped. With
// no supporters it writes zeros, which takes away what earlier ones gave.
void HeroModel::InitSupporData() {
  float atk = 0;
  float hp = 0;
  for (const auto& [key, role] : InOrder(Global<Heroes>().RoleInfo->support_list())) {
    const auto row = Load<DRRole>(engine::ParseOr0(role.role_id()));
    if (!role.support() || !row) continue;
    const LevelStats stats = Utils::Game::GetActorLevelData(*row, role.level());
    atk += float(stats.atk);
    hp += float(stats.hp);
  }
  SetAtkAndHp(Origin::HeroSupport, atk, hp);
  RefreshScreens();
}

// An inactive update returns at once and keeps the pet bonuses as they stand.
void HeroModel::PetUpdate(bool active) {
  if (!active) return;
  UpdatePetEffAttri(Global<Pets>().petModel->UnlockEffect, Origin::PetEffect);
  SendMaidian();
  RefreshScreens();
}

void HeroModel::UpdatePetEffAttri(const IntList& effects, Origin origin) {
  // Cleared first, so that effects from an earlier call do not linger when the new list lacks
  // them.
  ClearEffects(origin);
  for (const auto* effect : PetModel::PermanentEffects(effects, PetEffectType::HeroAttribute))
    if (PetEffectCounts(effect->Param1))
      UpdateData(ActorAttribute(int32_t(effect->Param1)), origin, effect->Param2);
}

// A skin without a positive attribute id empties SkinEffect, so the effect of the skin worn before
// does not stay.
void HeroModel::SkinUpdate() {
  const auto skin = Global<Heroes>().GetRoleSkin(RoleTable);
  if (!skin || skin->SkinAttribute <= 0) return SkinEffect.clear();
  SetSkinEff(skin->SkinAttribute);
  SendMaidian();
}

void HeroModel::InitEvolvedDta() {
  EvolvedData.clear();
  const auto& progress = *Global<Talents>().EvolveInfo;
  for (const auto& step : Utils::Table::LoadAll<DREvolved>()) {
    if (step.Id > progress.commons()) break;
    for (const auto& gain : ReadParts<TalentGain>(step, &DREvolved::Strength))
      EvolvedData.Add(gain.Id, float(gain.Amount));
    if (step.Id <= progress.special() && step.KeyEVO >= 1) AddKeyEvolved(step.KeyEVO);
  }
  for (const auto& [id, state] : InOrder(Global<AdTotals>().AdTotalInfo->privilege()))
    if (state == kPrivilegeUnlocked) AddKeyEvolved(id);
}

void HeroModel::AddKeyEvolved(int32_t id) {
  if (const auto talent = Load<DRKeyEvolved>(id)) UpdateEvolvedData(talent->Attribute);
}

void HeroModel::UpdateEvolvedData(const IntFloatMap& newAtt) {
  for (const auto& [attribute, amount] : newAtt) EvolvedData.Add(attribute, amount);
}

void HeroModel::TalentUpdate() {
  for (const auto& [attribute, amount] : EvolvedData)
    SetData(ActorAttribute(attribute), Origin::Talent, amount);
  RefreshScreens();
  SendMaidian();
}

// `value` is the whole talent attack, not an increase, since it is set and not added.
void HeroModel::UpdateTalentAtk(float value) {
  SetData(ActorAttribute::Ap, Origin::Talent, value);
  RefreshScreens();
  SendMaidian();
}

void HeroModel::UpdateGemData(ActorAttribute type, Origin origin, float value, bool IsSetData) {
  if (IsSetData)
    SetData(type, origin, value);
  else
    UpdateData(type, origin, value);
  RefreshScreens();
}

void HeroModel::SetSkinEff(int32_t id) {
  SkinEffect = {id};
  RefreshScreens();
}

void HeroModel::SendMaidian() const {
  ReportProperty("current_HP", Hp());
  ReportProperty("current_power", Atk());
}
