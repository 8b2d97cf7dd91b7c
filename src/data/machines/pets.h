#pragma once
// The player's pets: one is fielded, others support it, and duplicates are merged. These are not the war
// machines, which the screens also call pets.
#include "data/core/held.h"
#include "data/machines/pet_model.h"
#include "framework/enumerations/items.h"

namespace proto::inventory {
class Pet;
class ReqPetAction;
class RspPetAction;
}  // namespace proto::inventory
namespace proto::user {
class LimitGift;
}

class Pets : public Feature {
 public:
  using PetPtr = Shared<const proto::inventory::Pet>;

  static constexpr int32_t kSupportSlots = 2;

  Held<proto::inventory::RspPetAction> PetInfo;
  PerLogin<PetModel> petModel;

  Event<bool> PetDataUpdate;      // true: the pet model has been rebuilt too
  Event<bool> UpdatePetInfoPage;  // true: another pet was fielded

  bool HasBattlePet() const { return bool(petModel->PetTable); }
  static int64_t PetFood();

  // Merge checks for the red dots (pet_merging.cpp).
  bool IsSynPet() const;                    // whether a one-key merge is possible
  std::vector<PetPtr> InspectPet1() const;  // each pet that can be merged now

  // Every action on pets. Returns false after a failure.
  Task<bool> ReqGetPetInfo(proto::inventory::ReqPetAction request, bool refreshPage = false);
  void TakeLoginAnswer(const std::string& json);
  void UpdatePetInfo(const std::string& content);  // the server's push; leaves the pet model alone
  void UpdatePetModel();

  // ---- Unused: nothing in the game calls these
  // One of the limited gifts on offer for the first special pet, at random; may be null.
  Shared<const proto::user::LimitGift> GetSPetLimitGift() const;
  struct Rates {
    float atk = 0, hp = 0;
  };
  static Rates GetPetEquipEffect(int32_t effectId, bool isOwnEffect);  // what a DREquipmentEff gives a pet
  static int32_t PetAttr(Const::TableDefine::PetAttAdd kind, int32_t oldValue, Rates rates);
  std::vector<PetPtr> InspectPet() const;  // the members of every group that can be merged now
  const std::vector<PetPtr>& GetCanCombine(bool recompute);  // InspectPet1, cached

 private:
  void AfterAction(const proto::inventory::ReqPetAction& request, bool refreshPage);

  PerLogin<std::vector<PetPtr>> CanCombine;
};
