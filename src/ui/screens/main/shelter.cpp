// The shelter: a panel of buildings that lead to the wall, the handbook, patrol, energy, the guild and the
// pets.
#include "data/player/functions.h"
#include "framework/tips.h"
#include "ui/framework/screen.h"
#include "ui/framework/visit.h"

using Const::TableDefine::Function;

ENUM(ShelterBuilding, Wall, Handbook, Patrol, Energy, Guild, Pet);

namespace {

struct Building {
  const char* screen;
  Function gate;
  const char* locked_tip;  // null: the gate's own
};
// By ShelterBuilding.
constexpr Building kBuildings[] = {
    {"UIWall", Function::Wall, "Function_Locked_Wall_1"},
    {"UIHandbook", Function::HandBook, "Tips_NotOpen"},
    {"UIPatrol", Function::Patrol, "Function_Locked_Patrol"},
    {"UIEnergy", Function::None, nullptr},
    {"UIGuild", Function::Guild, nullptr},
    {"UIPetInfo", Function::Pet, nullptr},
};

bool IsOpen(const Building& building, bool tell) {
  return building.gate == Function::None || Global<Functions>().FuncUnLock(building.gate, 0, tell);
}

}  // namespace

// One building, with its locked or unlocked look.
class ShelterFunction : public GameComponent {
 public:
  void OnClickBuilding();
  ShelterBuilding building = ShelterBuilding::Wall;
  Ref<Image> icon;
  Ref<Object> lock, dot;
  DESCRIBE(building, icon, lock, dot)
  ACTIONS(OnClickBuilding)

 private:
  void CpnStart() override;
};
REGISTER(ShelterFunction);

void ShelterFunction::CpnStart() {
  const bool open = IsOpen(kBuildings[size_t(building)], false);
  icon->grey = !open;
  lock->SetActive(!open);
  SetObjActive(dot, open);
}

void ShelterFunction::OnClickBuilding() {
  const Building& target = kBuildings[size_t(building)];
  if (IsOpen(target, !target.locked_tip))
    Utils::UI::Visit(target.screen);
  else if (target.locked_tip)
    Utils::UI::OpenUITips(target.locked_tip, true);
}

struct DataUIShelter {};
using ControllerUIShelter = EmptyController<DataUIShelter>;

class UIShelter : public UIDisplay<DataUIShelter> {
 public:
  void OnClickBackGround() override { CloseSelf(); }
  DESCRIBE()
};
SCREEN(UIShelter);
