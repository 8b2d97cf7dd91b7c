#include "framework/world_layers.h"

#include "engine/physics/physics.h"
#include "engine/render/screen.h"
#include "framework/constants.h"

using namespace Const::Layer;

namespace {

// From back to front.
constexpr const char* kSortingLayers[] = {
    "Default",  // scenery
    "Ground",   // areas, warnings, shadows
    "Yard",     // the ground behind the wall, which hides areas that reach across, and what lies on it
    "Item",    "Enemy", "Wall", "Hero",
    "Effect",  // projectiles and hits
    "Front",   // numbers and bars
};

// No other two of the named layers meet. On UI lie the colliders of screens, in canvas units, to be picked.
// The wall is on the layer Hero. On Boss lie only the circles that keep bosses apart; they are hit on Enemy.
constexpr std::pair<int, int> kContacts[] = {
    {EnemyLayer, EnemyLayer},         {EnemyLayer, HeroLayer},        {EnemyLayer, WeaponLayer},
    {EnemyLayer, TriggerWeaponLayer}, {EnemyLayer, EffectAreaLayer},  {EnemyLayer, BlockLayer},
    {EnemyLayer, FenceLayer},         {EnemyLayer, SceneLayer},       {HeroLayer, EnemyWeaponLayer},
    {HeroLayer, EffectAreaLayer},     {HeroLayer, BlockLayer},        {HeroLayer, FenceLayer},
    {HeroLayer, SceneLayer},          {WeaponLayer, BlockLayer},      {WeaponLayer, FenceLayer},
    {EnemyWeaponLayer, BlockLayer},   {EnemyWeaponLayer, FenceLayer}, {EnemyWeaponLayer, TriggerWeaponLayer},
    {PickLayer, ItemLayer},           {BossLayer, BossLayer},
};

}  // namespace

void SetUpWorldLayers() {
  engine::App::State<engine::SortingLayers>().names.assign(std::begin(kSortingLayers),
                                                           std::end(kSortingLayers));
  auto& physics = engine::App::State<engine::Physics>();
  for (const Named& one : Names) {
    physics.NameLayer(one.layer, one.name);
    for (const Named& other : Names) physics.SetCollides(one.layer, other.layer, false);
  }
  for (int layer : {PoolsLayer, UILayer}) physics.SetCollides(layer, 0, false);
  for (const auto& [one, other] : kContacts) physics.SetCollides(one, other, true);
}
