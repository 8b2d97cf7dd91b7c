#pragma once
// One model per owned equipment piece, accessory or hero chip: its table row, what the server's record adds
// (uid, level, slot), its attack and hit points, and the effects that its quality unlocks. A model made from
// a row alone serves as a preview. The constructors throw when the row is missing.
#include <memory>
#include <string>

#include "engine/core/ordered_map.h"
#include "util/shared.h"
#include "util/table.h"

class BaseModel;
struct DRAccessory;
struct DRChip;
struct DREquipment;
struct DREquipmentEff;
namespace Const::TableDefine {
enum class Quality;
}
namespace proto::inventory {
class InventoryEquip;
}

struct EquipEffState {
  Const::TableDefine::Quality quality;  // that unlocks the effect
  int32_t EquipEffID;
  bool Vaild;  // unlocked for this piece
};

class PieceModel {
 public:
  std::string uid;
  IntList equipEffs;  // the unlocked effects
  std::vector<EquipEffState> allEquipEffs;

  static std::string GetUID();  // a temporary uid, for a piece that the server does not know

 protected:
  template <class R>
  PieceModel(std::string id, const R& row);
};

class EquipModel : public PieceModel {
 public:
  explicit EquipModel(const DREquipment& cfg, int32_t level = 1);
  explicit EquipModel(const proto::inventory::InventoryEquip& save);

  Row<DREquipment> Table;
  int32_t initEquipTableId = 0;  // its row before the first quality step; 0: never raised
  int32_t Level = 1;

  int32_t GetValue() const;                    // attack at its level
  int32_t Atk() const;                         // the same with the hero's bonus on equipment
  int32_t Atk(const BaseModel& wearer) const;  // with that of another player's hero
  int32_t Hp() const { return 0; }
  bool IsEquip() const { return worn_; }
  bool CanLevelUp() const;                   // it is below its top level, and the player can pay
  bool Beats(const EquipModel* worn) const;  // gives more attack than what is worn there now, if anything

  void UpdateLevel() { ++Level; }
  void UpdateLevel(int32_t level) { Level = level; }
  void ChangeType(bool worn) { worn_ = worn; }  // unused: nothing in the game calls this

 private:
  bool worn_ = false;
};

// Accessories and chips are worn in numbered slots and have fixed values.
class SlottedModel : public PieceModel {
 public:
  static constexpr int32_t kNoSlot = -1;
  int32_t EquipIndex = kNoSlot;  // slots count from 1
  bool IsNew = false;

  int32_t GetValue() const { return atk_; }
  int32_t Atk() const { return atk_; }
  int32_t Hp() const { return hp_; }
  bool IsEquip() const { return EquipIndex >= 0; }

 protected:
  using PieceModel::PieceModel;
  void TakeRecord(const proto::inventory::InventoryEquip& save);

  int32_t atk_ = 0, hp_ = 0;
};

class AccessoryModel : public SlottedModel {
 public:
  explicit AccessoryModel(const DRAccessory& cfg);
  explicit AccessoryModel(const proto::inventory::InventoryEquip& save);

  Row<DRAccessory> Table;
};

class ChipModel : public SlottedModel {
 public:
  explicit ChipModel(const DRChip& cfg);
  explicit ChipModel(const proto::inventory::InventoryEquip& save);

  Row<DRChip> Table;
};

using EquipPtr = Shared<EquipModel>;
using AccessoryPtr = Shared<AccessoryModel>;
using ChipPtr = Shared<ChipModel>;

// What a set of worn pieces gives together, without the hero's bonus on equipment.
struct PieceTotals {
  int64_t atk = 0, hp = 0;
  IntList effects;

  template <class Piece>
  void Add(const Piece& piece) {
    atk += piece.GetValue();
    hp += piece.Hp();
    effects.insert(effects.end(), piece.equipEffs.begin(), piece.equipEffs.end());
  }
};

// True for an unconditional effect that changes the attribute Param1 by Param2.
bool IsAttributeEffect(const DREquipmentEff& effect);
