#pragma once
// The chips that war machines wear, two in each of three parts. A chip has up to five skills, which unlock as
// it levels up, and chips of one kind on one machine form a set. Chips or machines that are not loaded read
// as none. The level arithmetic is in machine_rules.h.
#include "data/core/held_pieces.h"
#include "data/machines/war_machines.h"

namespace proto::inventory {
class ChipPart;
}

class MechaChips : public Feature {
 public:
  using Mecha = proto::inventory::Mecha;
  using MechaChip = proto::inventory::MechaChip;
  using MechaChipPtr = Shared<const MechaChip>;

  std::vector<MechaChipPtr> MechaChipList() const;                                  // in display order
  MechaChipPtr FindChip(const std::string& uid) const { return chips_.Find(uid); }  // may be null
  Event<> Changed;
  void OrderMechaChipList();  // new chips first, then by level, kind and part

  // The "new" marks, kept on the device.
  static bool GetMechaChipState(const std::string& uid);
  void SetMechaChipState(const std::string& uid, bool isNew);
  static void AddMechaChip(const std::string& uid);
  static void DeleteMechaChip(const std::string& uid);

  // The machine's part that the chip fits, and slots within it; null or -1 when there is none.
  Shared<const proto::inventory::ChipPart> GetChipPart(int32_t group, const std::string& uid) const;
  int32_t GetEmptySlot(int32_t group, const std::string& uid) const;
  int32_t GetChipEquipSlot(int32_t group, const std::string& uid) const;

  // What worn chips give (mecha_chip_skills.cpp). "All" and the set skills are over the lineup.
  std::vector<MechaChipPtr> GetWornChips(const Mecha& machine) const;
  IntFloatMap GetMechaEquipChipSkillValue(const Mecha& machine) const;  // DRSkillValue id → value
  IntFloatMap GetAllMechaEquipChipSkillValue() const;
  IntMap GetMechaEquipChipSetSkillValue(const Mecha& machine) const;  // DRWarChip::Type → chips worn
  IntMap GetAllMechaEquipChipSetSkillValue() const;                   // the most on any one machine
  IntList GetMechaEquipChipSetSkill() const;                          // DRSkillValue ids of the active sets
  int32_t GetSuitCount(int32_t group, const std::string& uid) const;  // worn chips of that chip's kind

  // These return false or null after a failure. Either uid of an installation may be empty.
  Task<WarMachines::MechaPtr> ReqInstallChip(int32_t group, std::string useChipUid, std::string unuseChipUid,
                                             int32_t slotIndex);
  Task<bool> ReqLockMechaChip(std::string uid, bool lock);
  Task<MechaChipPtr> ReqUpMachaChip(std::string uid, StringList consumeUids);

  Task<int32_t> RpcAllMechaChip();  // reads the stored chips and returns their number; throws on failure
  void UodateMechaChipData(const std::string& content);  // the server's push
  void UpdateChipData(const MechaChip& chip);            // replaces or appends one chip

 private:
  int32_t FindSlot(int32_t group, const std::string& uid, const std::string& content) const;
  void TakePushed(const std::string& uid, const MechaChip& chip);
  void SetWorn(const std::string& uid, bool worn);

  HeldPieces<const MechaChip> chips_;
};
