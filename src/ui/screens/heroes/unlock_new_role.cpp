#include "ui/screens/heroes/unlock_new_role.h"

#include "data/heroes/hero_actions.h"
#include "data/heroes/heroes.h"
#include "inventory.pb.h"
#include "tables/hero_tables.h"

REGISTER(UnLockNewRole);

void UnLockNewRole::SetData(Row<DRRole> table, Action<> UpdatePage, Action<> noItemCallback) {
  curtable = table;
  on_unlocked_ = std::move(UpdatePage);
  on_short_ = std::move(noItemCallback);
  for (const auto& [item, count] : HeroUnlockPrice(*table)) materialCommon->SetData(item, count);
  SetObjActive(reddot, RoleUnlockRedDot(table));
}

Task<> UnLockNewRole::OnClickUnLockBtn() {
  const auto role = curtable;
  if (!CanPay(HeroUnlockPrice(*role))) co_return on_short_();
  const bool unlocked = co_await SendHeroAction(proto::inventory::ROLE_ACTIVE, role->Id);
  if (!unlocked) co_return;
  on_unlocked_();
  Hide();
  Utils::UI::OpenUI("UICheckRole", Utils::UIParameter::UICheckRole{.roleTable = role, .isUnlcok = true});
}
