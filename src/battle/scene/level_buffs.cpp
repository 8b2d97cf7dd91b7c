#include "battle/scene/level_buffs.h"

#include "battle/scene/level_traps.h"
#include "battle/units/hero.h"
#include "battle/waves/enemies_spawn.h"
#include "tables/level_tables.h"
#include "tables/wave_tables.h"
#include "util/contains.h"
#include "util/random.h"

namespace {
constexpr float kDefaultTrapRadius = 5;  // around the hero

bool HasEffect(LevelBuffType type) {
  using enum LevelBuffType;
  constexpr LevelBuffType kWithout[] = {Teeter,     PainIsUnavoidable, HandsTiedAndFeetTied, KeepWalking,
                                        DullnessIQ, Osteoporosis,      DifficultyChoosing};
  return type >= GunHardHide && !Contains(kWithout, type);
}
}  // namespace

void LevelBuffs::SetTerms(const IntList& terms, const IntList& more) {
  Datas.clear();
  for (int32_t id : terms) AddLevelBuff(id);
  for (int32_t id : more) AddLevelBuff(id);
}

void LevelBuffs::AddLevelBuff(int32_t id) {
  const auto row = Utils::Table::Load<DRLeveBuff>(id);
  if (!row) return LogWarning("there is no level buff " + std::to_string(id));
  if (!HasEffect(LevelBuffType(row->Type))) LogWarning("level buff " + std::to_string(id) + " has no effect");
  Datas.push_back({id, LevelBuffType(row->Type), row->Param1, row->Param2, row});
}

void LevelBuffs::InitLevelBuffData() {
  static_cast<LevelRules&>(*this) = {};
  for (const LevelBuffData& buff : Datas) {
    const auto trap = [&](std::string_view name) {
      return Trap{name, buff.Param1, buff.Param2, Now().game + buff.Param2};
    };
    switch (buff.type) {
      case LevelBuffType::TheFlightOfTime:
        TimeSpeed = int32_t(buff.Param1);
        break;
      case LevelBuffType::DisasterComes:
        meteorite_ = trap("Trap_Meteorite");
        break;
      case LevelBuffType::VenomDrench:
        venom_ = trap("Trap_Venom");
        break;
      case LevelBuffType::CrisisEffect:
        BrokenBoxDropProbability = 100 - int32_t(buff.Param1);
        break;
      case LevelBuffType::EternalNight:
        TheBattle().controlHero->SetDarkView();
        break;
      case LevelBuffType::Gemini:
        DoubleBoss = true;
        break;
      case LevelBuffType::ChasingMark:
        randomCreateElite_ = true;
        break;
      case LevelBuffType::DifficultyChoosing:
        DifficultyChoosing = true;
        break;
      case LevelBuffType::UnfamiliarTechnology:
        EquipSlotReduce = true;
        break;
      default:  // for the heroes and the enemies
        break;
    }
  }
}

void LevelBuffs::LevelBuffUpdate(float seconds) {
  if (meteorite_) UpdateTrap(*meteorite_);
  if (venom_) UpdateTrap(*venom_);
  if (randomCreateElite_ && random_enemy_.Tick(seconds)) CreateRandomEnemy();
}

void LevelBuffs::UpdateTrap(Trap& trap) {
  if (Now().game < trap.NextTime) return;
  trap.NextTime = Now().game + trap.IntervalTime;
  if (!TheBattle().CheckHeroVaild() || !TheBattle().enemiesSpawn->WavesTable) return;
  BattleEntityPool::Get<LevelTrap>(trap.ResName, EntityType::Effect, *this,
                                   [rate = trap.DmgRate](LevelTrap& it) {
                                     it.object().SetPosition(GetLevTrapPosition());
                                     it.InitData(rate);
                                   });
}

void LevelBuffs::CreateRandomEnemy() {
  const IntList& enemies = TheBattle().Level->RandomEnemys;
  if (enemies.empty()) return LogWarning("关卡没有配置随机怪物");
  TheBattle().enemiesSpawn->SpawnEnemy(Utils::RandomList(enemies));
}

Vec2 LevelBuffs::GetLevTrapPosition() {
  const Battle& battle = TheBattle();
  if (!battle.CheckHeroVaild()) return {};
  const Vec2 hero = battle.controlHero->object().Position();
  const Vec2 born = battle.bornPosition();
  const auto wave = battle.enemiesSpawn->WavesTable;
  if (!wave || wave->TrapRefresh.size() < 2) return Utils::RandomCirclePos(kDefaultTrapRadius, hero);
  const float first = wave->TrapRefresh[0];
  const float second = wave->TrapRefresh[1];
  switch (battle.mapType) {
    case MapType::Normal:
      return hero + Utils::RandomPosInRange(second, first);
    case MapType::Vertical:
      return Utils::RandomRectPos(second, first, {born.x, hero.y});
    case MapType::Rect:
      return Utils::RandomRectPos(second, first, born);
    default:
      return {};
  }
}
