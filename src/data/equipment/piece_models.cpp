/*
 * Builds the piece models from table rows and server records and computes their attack. A
 * constructor that takes a record first runs the one for the row, which sets up effects and a
 * temporary uid, and then overwrites the uid and the worn state. Equipment works out its attack
 * from its level on each call and can add the hero's bonus, while accessories and chips fix theirs
 * on construction.
 */
#include "data/equipment/piece_models.h"

#include "data/equipment/equip_rules.h"
#include "data/equipment/equipment_eff_types.h"
#include "data/heroes/heroes.h"
#include "data/player/price.h"
#include "engine/core/text.h"
#include "framework/enumerations/items.h"
#include "inventory.pb.h"
#include "tables/accessory_tables.h"
#include "tables/equipment_tables.h"
#include "tables/saturate.h"
#include "util/time_help.h"

using Const::TableDefine::AccessoryType;
using proto::inventory::InventoryEquip;
using Utils::Table::Load;

namespace {

struct TemporaryUids {
  int32_t issued = 0;
};

}  // namespace

std::string PieceModel::GetUID() {
  // The running number keeps uids apart that are issued at the same time.
  return std::to_string(Utils::TimeHelp::CurTime()) + std::to_string(++App::State<TemporaryUids>().issued);
}

template <class R>
PieceModel::PieceModel(std::string id, const R& row) : uid(std::move(id)) {
  const size_t thresholds = row.QualitySkill.size();
  const size_t effects = row.EquipmentEff.size();
  if (thresholds != effects)
    LogWarning(engine::Format("装备特效类型和数据 数量不符合 .QualitySkill{0} EquipmentEff {1} ",
                              {std::to_string(thresholds), std::to_string(effects)}));
  // The two lists are paired by index, and entries without a partner are dropped. With the
  // thresholds 2 and 4, a piece of quality 3 unlocks the first effect; allEquipEffs lists both,
  // the second as locked.
  for (size_t i = 0; i < std::min(thresholds, effects); ++i) {
    const bool unlocked = row.Quality >= row.QualitySkill[i];
    if (unlocked) equipEffs.push_back(row.EquipmentEff[i]);
    allEquipEffs.push_back({Const::TableDefine::Quality(row.QualitySkill[i]), row.EquipmentEff[i], unlocked});
  }
}

EquipModel::EquipModel(const DREquipment& cfg, int32_t level)
    : PieceModel(GetUID(), cfg), Table(&cfg), Level(level) {}

EquipModel::EquipModel(const InventoryEquip& save) : EquipModel(*Load<DREquipment>(save.cid()), save.lvl()) {
  uid = save.uid();
  initEquipTableId = save.iid();
  worn_ = save.use() != 0;
}

int32_t EquipModel::GetValue() const {
  // Level 1 gives the plain AddValue: with 100 and a step of 10, level 5 gives 140. The 64-bit sum
  // keeps high levels from overflowing before Saturate brings it back to 32 bits.
  const int64_t attack = Table->AddValue + Table->StepValue * (int64_t(Level) - 1);
  return Saturate(attack);
}

int32_t EquipModel::Atk() const { return Atk(*Global<Heroes>().heroModel); }

int32_t EquipModel::Atk(const BaseModel& wearer) const {
  const float bonus = wearer.GetData(ActorAttribute::EquipmentPercent_BaseValue);
  // The bonus is a fraction: 0.5 turns 200 into 300. Zero or less leaves the value as it is,
  // without the detour through float.
  return bonus > 0 ? Saturate(float(GetValue()) * (1 + bonus)) : GetValue();
}

bool EquipModel::CanLevelUp() const {
  // No price means that there is no further level to buy.
  const auto price = EquipLevelUpPrice(*Table, Level);
  return price && CanPay(*price);
}

bool EquipModel::Beats(const EquipModel* worn) const {
  if (!worn) return true;
  if (equipEffs.empty() && GetValue() < worn->GetValue()) return false;  // quick, for most pieces in the bag
  const HeroModel& hero = *Global<Heroes>().heroModel;
  auto rank = [&](const EquipModel& piece) { return std::pair(hero.AtkWith(piece), piece.Table->Quality); };
  // Quality decides only when the hero's attack is equal. If both are equal the piece does not
  // beat the worn one, so two like pieces never keep replacing each other.
  return rank(*worn) < rank(*this);
}

void SlottedModel::TakeRecord(const InventoryEquip& save) {
  uid = save.uid();
  // A record's 0 must become kNoSlot, because IsEquip takes any index from 0 up as worn.
  EquipIndex = save.use() > 0 ? save.use() : kNoSlot;
}

// An accessory adds to attack or to hit points, depending on its type; with another type both stay
// 0.
AccessoryModel::AccessoryModel(const DRAccessory& cfg) : SlottedModel(GetUID(), cfg), Table(&cfg) {
  if (AccessoryType(cfg.Type) == AccessoryType::Attack) atk_ = cfg.Add;
  if (AccessoryType(cfg.Type) == AccessoryType::Hp) hp_ = cfg.Add;
}

AccessoryModel::AccessoryModel(const InventoryEquip& save) : AccessoryModel(*Load<DRAccessory>(save.cid())) {
  TakeRecord(save);
}

// Unlike an accessory, a chip can give both attack and hit points, read from Attr by attribute
// number.
ChipModel::ChipModel(const DRChip& cfg) : SlottedModel(GetUID(), cfg), Table(&cfg) {
  atk_ = cfg.Attr.Get(int32_t(ActorAttribute::Ap));
  hp_ = cfg.Attr.Get(int32_t(ActorAttribute::MaxHp));
}

ChipModel::ChipModel(const InventoryEquip& save) : ChipModel(*Load<DRChip>(save.cid())) { TakeRecord(save); }

bool IsAttributeEffect(const DREquipmentEff& effect) {
  return EquipmentEffCondition(effect.Condition) == EquipmentEffCondition::Always &&
         EquipmentEffType(effect.Type) == EquipmentEffType::Attribute;
}
