/*
 * Creates a figure from a prefab name and stands it in the holder. The Load methods and CreatePet
 * only work out a name, and in some cases an offset, from table rows; Show does the rest. A
 * missing row turns into an empty name, which clears the holder and returns null.
 */
#include "ui/widgets/model_holder.h"

#include "engine/assets/resources.h"
#include "framework/paths.h"
#include "framework/store_review.h"
#include "tables/hero_tables.h"
#include "tables/pet_tables.h"
#include "tables/war_machine_tables.h"
#include "tables/weapon_tables.h"
#include "ui/widgets/portraits.h"

REGISTER(ModelHolder);
REGISTER(CreateUIPet);

namespace {

Row<DRRole> HeroOf(Row<DRWeapon> weapon) {
  return weapon ? Utils::Table::Load<DRRole>(weapon->Role) : Row<DRRole>();
}

}  // namespace

void ModelHolder::Clear() {
  if (figure_) figure_->DestroyNow();
}

ModelHolder::Load ModelHolder::Show(std::string name, float offset) {
  // The exchange stores the new name and compares the old one. The same name returns early only
  // while figure_ is set, so after a failed or cleared figure it loads again. A call that differs
  // only in its offset does not move the figure.
  if (std::exchange(name_, name) == name && figure_) co_return figure_;
  Clear();
  if (name.empty()) co_return nullptr;
  const std::string path = Const::Path::TemplateAt(Utils::Game::FigurePath(name));
  const engine::Prefab prefab = App::State<engine::Resources>().Visible(path, object().Size());
  Object& figure = prefab.New(&object());
  // Both heights must be positive, which also rules out a division by zero; otherwise the figure
  // keeps its size. A holder 300 high with a figure 600 high gives a scale of 0.5.
  if (fit && figure.Size().y > 0 && object().Size().y > 0)
    figure.SetLocalScale(object().Size().y / figure.Size().y);
  // The offset is in the holder's units and does not shrink with the figure: with a lower edge at
  // -150, an offset of 20 puts it at -130.
  figure.SetLocalPosition({object().LocalRect().mid.x, object().LocalRect().Min().y + offset});
  figure_ = figure;
  co_return figure_;
}

ModelHolder::Load ModelHolder::LoadRolePortraitASync(Row<DRRole> role) {
  return role ? Show(HeroLookOf(role).Portrait, role->Offset) : Show("");
}

ModelHolder::Load ModelHolder::LoadRoleUIModelASync(Row<DRRole> role) { return Show(HeroLookOf(role).Model); }

ModelHolder::Load ModelHolder::LoadRoleUIModelASync(int32_t roleId, int32_t skinId) {
  return Show(Utils::Game::GetRoleSkinModel(roleId, skinId));
}

ModelHolder::Load ModelHolder::LoadWeaponRolePortraitSync(Row<DRWeapon> weapon) {
  const HeroLook look = HeroLookOf(HeroOf(weapon));
  // The model, when it is chosen here, still gets the look's offset; the backdrop method below
  // passes none in either case.
  return Show(Utils::SDK::IsArraignStateCurrentVersion() ? look.Model : look.Portrait, look.Offset);
}

ModelHolder::Load ModelHolder::LoadWeaponRoleBackASync(Row<DRWeapon> weapon) {
  const HeroLook look = HeroLookOf(HeroOf(weapon));
  return Show(Utils::SDK::IsArraignStateCurrentVersion() ? look.Model : look.PortraitBackdrop);
}

ModelHolder::Load ModelHolder::LoadPetPortraitASync(Row<DRWarMachine> machine) {
  return machine ? Show(machine->Portrait, machine->Offset) : Show("");
}

ModelHolder::Load ModelHolder::LoadPetUIModelASync(Row<DRWarMachine> machine) {
  return Show(machine ? machine->Model : "");
}

ModelHolder::Load CreateUIPet::CreatePet(int32_t petId) {
  const auto pet = Utils::Table::Load<DRPet>(petId);
  return Show(pet ? pet->Model : "");
}
