#include "ui/screens/main/func_ui_is_unlock.h"

#include "data/equipment/equipment.h"
#include "data/equipment/hero_chips.h"
#include "data/machines/pets.h"
#include "data/player/functions.h"
#include "inventory.pb.h"
#include "user.pb.h"
#include "util/scene_objects.h"

REGISTER(FuncUIIsUnlock);

namespace {

using Const::TableDefine::Function;

bool IsUnlocked(Function function) { return Global<Functions>().FuncUnLock(function); }

bool OwnsAnyOf(Function function) {
  return function == Function::Chip ? !Global<HeroChips>().Chips.All().empty()
                                    : !Global<Pets>().PetInfo->pets().empty();
}

}  // namespace

void FuncUIIsUnlock::UpdatePage() {
  if (!isMask || !maskObj) return object().SetActive(std::ranges::any_of(funclist, IsUnlocked));
  const Function function = funclist.empty() ? Function::None : funclist.front();
  const bool unlocked = function != Function::None && IsUnlocked(function);
  if (unlocked || function == Function::Chip || function == Function::Pet) {
    maskObj->SetActive(!unlocked);
    object().SetActive(unlocked || OwnsAnyOf(function));
  }
  Utils::SetObjActive(funcName, unlocked);
}
