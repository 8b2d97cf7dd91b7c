#include "battle/scene/level_art.h"

#include <set>

#include "battle/scene/party.h"
#include "engine/assets/resources.h"
#include "engine/render/prepare_art.h"
#include "framework/paths.h"
#include "tables/enemy_tables.h"
#include "tables/hero_tables.h"
#include "tables/level_tables.h"
#include "tables/wave_tables.h"
#include "tables/weapon_tables.h"

namespace Folder = Const::Path::PrefabEntity;
using Utils::Table::Load;

namespace {

class TemplateList {
 public:
  std::vector<engine::Prefab> all;

  void Add(std::string_view folder, const std::string& name) {
    auto& resources = App::State<engine::Resources>();
    const std::string path = Const::Path::TemplateAt(std::string(folder) + "/" + name);
    if (!name.empty() && seen_.insert(path).second && resources.Has(path)) all.push_back(resources.Get(path));
  }
  void AddWeapon(int32_t id) {
    const auto weapon = Load<DRWeapon>(id);
    if (!weapon) return;
    Add(Folder::WeaponEffectEntityPath, weapon->WeaponRes);
    Add(Folder::WeaponEffectEntityPath, weapon->WeaponResOther);
  }
  template <class Entry>
  void AddEnemies(const DRWaves& wave, StringList DRWaves::* column) {
    for (const Entry& entry : ReadParts<Entry>(wave, column)) {
      const auto enemy = Load<DREnemy>(entry.Enemy);
      if (!enemy) continue;
      Add(Folder::EnemyEntityPath, enemy->Model);
      for (int32_t skill : enemy->Skill) AddWeapon(skill);
    }
  }

 private:
  std::set<std::string> seen_;
};

}  // namespace

Task<> PrepareLevelArt(Battle& battle) {
  TemplateList templates;
  for (int32_t id : battle.Level->EnemyWaves) {
    const auto wave = Load<DRWaves>(id);
    if (!wave) continue;
    templates.AddEnemies<SpawnEntry>(*wave, &DRWaves::NormalEnemyGroup);
    templates.AddEnemies<EliteEntry>(*wave, &DRWaves::EliteEnemyGroup);
    templates.AddEnemies<BossEntry>(*wave, &DRWaves::BOSSGroup);
    templates.AddEnemies<BossEntry>(*wave, &DRWaves::BOSSGroup2);
  }
  for (int32_t id : InBattle<Party>().roster)
    if (const auto role = Load<DRRole>(id))
      for (const auto& [weapon, level] : role->SkillStar) templates.AddWeapon(weapon);
  engine::PrepareArtNow(battle, battle.object());
  return engine::PrepareArt(battle, std::move(templates.all));
}
