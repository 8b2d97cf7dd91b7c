#include "ui/screens/common/attack_type.h"

#include "tables/task_tables.h"
#include "tables/weapon_tables.h"
#include "ui/framework/screen.h"

using Parameter = Utils::UIParameter::UIAttackType;

struct DataUIAttackType : Parameter {};
using ControllerUIAttackType = CopyController<DataUIAttackType, Parameter>;

class UIAttackType : public UIDisplay<DataUIAttackType> {
 public:
  void OnRefreshView(const std::any&) override;
  void OnClickBackGround() override { CloseSelf(); }

  Ref<Label> Desc1, Desc2, Desc3;
  DESCRIBE(Desc1, Desc2, Desc3)
};
SCREEN(UIAttackType, [] { return Parameter{Utils::Table::Load<DRWeapon>(10600)}; });

namespace {

std::string TargetKey(const DRWeapon& weapon) {
  constexpr int32_t kLastAimedType = 6;
  const auto target =
      weapon.Target.size() == 1 ? Utils::Table::Load<DRTarget>(weapon.Target[0]) : Row<DRTarget>();
  if (!target || target->TargetType > kLastAimedType) return "AttackTarget_Random";
  return "AttackTarget_" + std::to_string(target->TargetType);
}

}  // namespace

void UIAttackType::OnRefreshView(const std::any&) {
  const DRWeapon& weapon = *DisplayData->weapon;
  SetText(Desc1, "AttackType_Desc" + std::to_string(weapon.AttackType));
  SetText(Desc2, TargetKey(weapon));
  SetText(Desc3, "LockdownAttack");
  SetObjActive(Desc3, weapon.LockdownAttack > 0);
}
