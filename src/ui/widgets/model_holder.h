#pragma once
// A place for one animated figure: `figure 300x300` in the template, then
//
//   Spawn(figure->LoadRolePortraitASync(role));
//
// The figure stands on the holder's lower edge, scaled to its height. Asking for another replaces it; asking
// for the same one changes nothing. All loads return the figure, or null when there is nothing to show.
// Heroes appear in their current skin.
#include "framework/objects/component_base.h"
#include "util/table.h"

struct DRRole;
struct DRWarMachine;
struct DRWeapon;

class ModelHolder : public ComponentBase {
 public:
  using Load = Task<Ref<Object>>;

  Load Show(std::string name, float offset = 0);  // a template in Entity/UISpine; `offset` raises it
  void Clear();
  Ref<Object> Figure() const { return figure_; }

  Load LoadRolePortraitASync(Row<DRRole> role);
  Load LoadRoleUIModelASync(Row<DRRole> role);
  Load LoadRoleUIModelASync(int32_t roleId, int32_t skinId);  // for other players' heroes
  Load LoadWeaponRolePortraitSync(Row<DRWeapon> weapon);      // of the weapon's hero
  Load LoadWeaponRoleBackASync(Row<DRWeapon> weapon);
  Load LoadPetPortraitASync(Row<DRWarMachine> machine);
  Load LoadPetUIModelASync(Row<DRWarMachine> machine);

  bool fit = true;  // off: the figure keeps its own size
  DESCRIBE(fit)

 private:
  Ref<Object> figure_;
  std::string name_;  // its template
};

// The same for a pet, by its id.
class CreateUIPet : public ModelHolder {
 public:
  Load CreatePet(int32_t petId);
  DESCRIBE_MORE(ModelHolder)
};
