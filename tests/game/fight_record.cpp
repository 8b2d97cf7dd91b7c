#include "game/fight_record.h"

#include <algorithm>
#include <cstdio>
#include <ranges>

#include "battle/battle.h"
#include "battle/choices/choose_skill_mgr.h"
#include "battle/enemies/enemy.h"
#include "battle/equipment/equipmeng_eff.h"
#include "battle/scene/happenings.h"
#include "battle/scene/level_buffs.h"
#include "battle/scene/targets.h"
#include "battle/units/hero.h"
#include "battle/units/wall.h"
#include "battle/waves/enemies_spawn.h"
#include "battle/weapons/base_weapon.h"
#include "framework/enumerations/items.h"
#include "framework/enumerations/levels.h"
#include "tables/enemy_tables.h"
#include "tables/equipment_tables.h"
#include "tables/hero_tables.h"
#include "tables/item_tables.h"
#include "tables/level_tables.h"
#include "tables/skill_tables.h"
#include "tables/wall_tables.h"
#include "tables/weapon_tables.h"
#include "util/contains.h"
#include "util/text.h"

namespace {

constexpr float kUnderBars = 11.3f, kNear = 8, kAtWall = 3.5f;  // heights; above the first are the bars
constexpr int kHardlyAny = 6;                                   // enemies
constexpr size_t kLastMinute = 60;
constexpr float kWhole = 0.999f;  // of the wall, which heals

double Share(int part, int whole) { return whole > 0 ? 100.0 * part / whole : 0; }

int Total(const std::map<int32_t, int>& counts) {
  int sum = 0;
  for (const int count : counts | std::views::values) sum += count;
  return sum;
}

template <class Row>
std::string NameOf(int32_t id, std::string Row::* name) {
  const auto row = Utils::Table::Load<Row>(id);
  return row ? Utils::Text::GetLanguageText((*row).*name) : "?";
}

// Prints the rows that nobody has met.
template <class Row>
void PrintMissing(const char* what, const std::map<int32_t, int>& met, std::string Row::* name,
                  const std::function<bool(const Row&)>& counts) {
  std::string missing;
  int rows = 0;
  for (const Row& row : Utils::Table::LoadAll<Row>()) {
    if (!counts(row)) continue;
    ++rows;
    if (!met.contains(row.Id)) missing += " · " + std::to_string(row.Id) + " " + NameOf<Row>(row.Id, name);
  }
  std::printf("%s: %d rows, never met:%s\n", what, rows, missing.empty() ? " none" : missing.c_str());
}

bool LiesOnTheField(const DRItem& item) {
  using enum Const::TableDefine::ItemType;
  constexpr Const::TableDefine::ItemType kTypes[] = {
      GemExp,     HpBottle,     Magnet,           Bomb,           BoxWeapon, BoxGold, BoxDiamond,
      Adrenaline, PetBox_Fight, WeaponbBox_Fight, ItemSkill_Fight};
  return Contains(kTypes, Const::TableDefine::ItemType(item.Type));
}

}  // namespace

// ---- Watching

FightWatch::FightWatch(FightRecord& record) : record_(record) {
  ++record_.fights;
  InBattle<Happenings>().OnHappening.Add(*this, [this](Happening what, int32_t row, const ActorBase* actor) {
    if (what != Happening::EnemySkill) {
      ++record_.happened[what][row];
    } else if (actor && used_.emplace(actor->ActorId, row).second) {
      Meet(*actor);
      ++record_.skills[row].users;
    }
  });
  TheBattle().OnEnemyDead.Add(*this, [this](ActorBase* actor) {
    const Enemy* enemy = actor ? actor->AsEnemy() : nullptr;
    if (!enemy || !enemy->tableData) return;
    Meet(*enemy);
    ++record_.kills[enemy->tableData->Id];
    record_.kill_height += enemy->WPosition().y;
    last_fell_ = Now().game;
    if (enemy->tableData->BigBoss) boss_fell_ = last_fell_;
  });
  // The first hero's fall stops the fight, so nobody looks at it any more.
  TheBattle().OnOpenResurrectionEvent.Add(*this, [this] { ++record_.heroes_fallen; });
  ChooseSkillMgr::Instance().OnChooseSkill.Add(*this, [this](int32_t card, int32_t) {
    ++record_.cards[card];
    has_card_ = true;
  });
  for (const LevelBuffData& rule : InBattle<LevelBuffs>().Datas) ++record_.rules[rule.ID];
}

// Its skills count as carried once, by whatever it becomes known.
void FightWatch::Meet(const ActorBase& actor) {
  const Enemy* enemy = const_cast<ActorBase&>(actor).AsEnemy();
  if (!enemy || !enemy->tableData || !met_.insert(enemy->ActorId).second) return;
  const DREnemy& row = *enemy->tableData;
  ++record_.enemies[row.Id];
  if (row.BigBoss && !boss_came_) boss_came_ = Now().game;
  for (const IntList* skills : {&row.Skill, &row.ComboSkill, &row.TriggerSkill})
    for (const int32_t skill : *skills) ++record_.skills[skill].carriers;
}

void FightWatch::Look() {
  const Battle& battle = TheBattle();
  if (battle.GameOver || !battle.wall || !battle.enemiesSpawn || battle.FightTime() == second_) return;
  const int passed = battle.FightTime() - std::exchange(second_, battle.FightTime());
  int in_view = 0, near = 0, alive = 0;
  for (const Enemy* enemy : InBattle<Targets>().LivingEnemies()) {
    Meet(*enemy);
    ++alive;
    in_view += enemy->WPosition().y < kUnderBars;
    near += enemy->WPosition().y < kNear;
    if (at_wall_ < 0 && enemy->WPosition().y < kAtWall) at_wall_ = second_;
  }
  lull_ = has_card_ && alive < kHardlyAny ? lull_ + passed : 0;
  longest_lull_ = std::max(longest_lull_, {lull_, second_});
  ++record_.view.samples;
  record_.view.in_view += in_view;
  record_.view.near += near;
  record_.most_alive = std::max(record_.most_alive, alive);
  views_.emplace_back(in_view, near);
  if (views_.size() > kLastMinute) views_.erase(views_.begin());
  const bool last_wave = battle.enemiesSpawn->CurWave + 1 >= std::ssize(battle.Level->EnemyWaves);
  if (!last_wave_) record_.wall_before_last_wave = battle.wall->WallHpRate();
  if (last_wave && !std::exchange(last_wave_, true))
    record_.hit_before_last_wave += record_.wall_before_last_wave < kWhole;
  if (battle.controlHero)
    for (const EquipmengEffData& effect : battle.controlHero->EquEff->Listed())
      if (effect.Confition() != EquipmentEffCondition::Always) record_.worn.insert(effect.Table->Id);
  for (const Ref<Hero>& hero : battle.heroes) {
    if (!hero || !hero->roleTable) continue;
    if (const BaseWeapon* weapon = hero->FirstWeapon())
      damage_[hero->roleTable->Id] = double(weapon->TotalDamage);
    if (hero->IsDead && fallen_.insert(hero->roleTable->Id).second) ++record_.heroes_fallen;
  }
}

FightWatch::~FightWatch() {
  End();
  // A wall that fell earlier was hit, too.
  record_.hit_before_last_wave += !last_wave_ && record_.wall_before_last_wave < kWhole;
  if (boss_fell_) {
    record_.bosses_stood.push_back(*boss_fell_ - *boss_came_);
    record_.after_bosses.push_back(*last_fell_ - *boss_fell_);
  }
  record_.lulls.push_back(longest_lull_);
  record_.at_wall.push_back(at_wall_);
  record_.last_minute.samples += int(views_.size());
  for (const auto& [in_view, near] : views_) {
    record_.last_minute.in_view += in_view;
    record_.last_minute.near += near;
  }
  double sum = 0;
  for (const double damage : damage_ | std::views::values) sum += damage;
  if (sum > 0)
    for (const auto& [hero, damage] : damage_) record_.shares[hero].push_back(damage / sum);
}

// ---- The report

void PrintMet(const std::map<int32_t, FightRecord>& levels) {
  std::printf(
      "\nlevel | in view, near | last minute | most | killed at | most frequent kind | hit before the end | "
      "at the wall from | few enemies for | bosses stood | then until the end\n");
  FightRecord all;
  std::map<int32_t, int> main_kills;
  for (const auto& [level, record] : levels) {
    const int kills = Total(record.kills);
    const auto often = std::ranges::max_element(record.kills, {}, &std::pair<const int32_t, int>::second);
    std::printf("%5d | %4.1f %4.1f | %4.1f %4.1f | %3d | %4.1f | %3.0f%% %-16s | %d of %d, wall %3.0f%% |",
                level, record.view.InView(), record.view.Near(), record.last_minute.InView(),
                record.last_minute.Near(), record.most_alive, kills ? record.kill_height / kills : 0,
                often == record.kills.end() ? 0 : Share(often->second, kills),
                often == record.kills.end() ? "" : NameOf(often->first, &DREnemy::name).c_str(),
                record.hit_before_last_wave, record.fights, 100 * record.wall_before_last_wave);
    for (const int seconds : record.at_wall) std::printf(" %d", seconds);
    std::printf(" s |");
    for (const auto& [seconds, end] : record.lulls) std::printf(" %d (at %d)", seconds, end);
    std::printf(" s |");
    for (const double seconds : record.bosses_stood) std::printf(" %.0f", seconds);
    std::printf(" s |");
    for (const double seconds : record.after_bosses) std::printf(" %.0f", seconds);
    std::printf(" s\n");
    if (Utils::Table::Load<DRLevel>(level)->Type == int32_t(Battle::LevelType::Normal))
      for (const auto& [id, count] : record.kills) main_kills[id] += count;
    for (const auto& [id, count] : record.enemies) all.enemies[id] += count;
    for (const auto& [id, skill] : record.skills) {
      all.skills[id].carriers += skill.carriers;
      all.skills[id].users += skill.users;
    }
    for (const auto& [what, rows] : record.happened)
      for (const auto& [id, count] : rows) all.happened[what][id] += count;
    for (const auto& [id, count] : record.rules) all.rules[id] += count;
    for (const auto& [id, count] : record.cards) all.cards[id] += count;
    for (const auto& [id, shares] : record.shares)
      all.shares[id].insert(all.shares[id].end(), shares.begin(), shares.end());
    all.worn.insert(record.worn.begin(), record.worn.end());
    all.fights += record.fights;
    all.heroes_fallen += record.heroes_fallen;
  }

  std::printf("\nkills in the main levels:");
  for (const auto& [id, count] : main_kills)
    std::printf(" %s %.1f%%", NameOf(id, &DREnemy::name).c_str(), Share(count, Total(main_kills)));
  std::printf("\nskills, by the share of those who carry them and used them:");
  for (const auto& [id, skill] : all.skills)
    if (skill.carriers > 0)
      std::printf(" %d %s %.0f%% of %d;", id, NameOf(id, &DRWeapon::Name).c_str(),
                  Share(skill.users, skill.carriers), skill.carriers);
  std::printf("\ndrops a fight:");
  for (const auto& [id, count] : all.happened[Happening::Drop])
    std::printf(" %s %.1f", NameOf(id, &DRItem::Name).c_str(), double(count) / all.fights);
  std::printf("\nshare of the damage:");
  for (const auto& [id, shares] : all.shares) {
    double sum = 0;
    for (const double share : shares) sum += share;
    std::printf(" %s %.0f%% of %zu;", NameOf(id, &DRRole::Name).c_str(), 100 * sum / double(shares.size()),
                shares.size());
  }
  std::printf("\nheroes fallen: %d in %d fights\n\n", all.heroes_fallen, all.fights);

  PrintMissing<DREnemy>("enemies", all.enemies, &DREnemy::name, [](const DREnemy&) { return true; });
  std::map<int32_t, int> used;
  for (const auto& [id, skill] : all.skills)
    if (skill.users > 0) used[id] = skill.users;
  PrintMissing<DRWeapon>("skills of enemies", used, &DRWeapon::Name, [](const DRWeapon& weapon) {
    return std::ranges::any_of(Utils::Table::LoadAll<DREnemy>(), [&](const DREnemy& enemy) {
      return Contains(enemy.Skill, weapon.Id) || Contains(enemy.ComboSkill, weapon.Id) ||
             Contains(enemy.TriggerSkill, weapon.Id);
    });
  });
  PrintMissing<DRItem>("drops", all.happened[Happening::Drop], &DRItem::Name, LiesOnTheField);
  PrintMissing<DRLeveBuff>("rules", all.rules, &DRLeveBuff::Name, [](const DRLeveBuff&) { return true; });
  PrintMissing<DRLevelEvent>("events on the field", all.happened[Happening::FieldEvent], &DRLevelEvent::Name,
                             [](const DRLevelEvent&) { return true; });
  PrintMissing<DRWeapon>("weapons of the wall", all.happened[Happening::WallWeapon], &DRWeapon::Name,
                         [](const DRWeapon& weapon) {
                           return Contains(Utils::Table::LoadAll<DRWallSkill>(), weapon.Id,
                                           &DRWallSkill::WeaponId);
                         });
  PrintMissing<DREquipmentEff>("effects that were worn", all.happened[Happening::WornEffect],
                               &DREquipmentEff::Name,
                               [&](const DREquipmentEff& effect) { return all.worn.contains(effect.Id); });
  for (const bool fought : {true, false})
    PrintMissing<DRSkill>(
        fought ? "cards of the heroes who fought" : "cards of all others", all.cards, &DRSkill::Name,
        [&](const DRSkill& card) { return card.active != 0 && all.shares.contains(card.roleid) == fought; });
}
