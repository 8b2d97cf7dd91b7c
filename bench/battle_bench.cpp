// A frame of a real battle: the real scene, content and battle screen, with drawing up to the graphics card.
// The load is held steady while enemies are hit, die and spawn. Times are processor time of this thread.
//
//   ratio         the full load against Box2D alone, moving as many bodies in the same crowd; at most 3
//   p99_to_median frames that save the fight apart; at most 2
//   growth        300 enemies against 100, under the same fire; at most 3.5
//   allocations   per frame; fewer than 22        draw_calls   of the worst frame; at most 40
//   checksum      of the fight. An optimisation must leave it and the amounts of work unchanged.
#include <benchmark/benchmark.h>
#include <box2d/box2d.h>

#include <numeric>
#include <span>

#include "allocations.h"
#include "battle/battle_run.h"
#include "battle/drops/drop_item_manager.h"
#include "battle/effects/damage_text.h"
#include "battle/enemies/enemy.h"
#include "battle/projectiles/base_weapon_entity.h"
#include "battle/scene/battle_cheats.h"
#include "battle/scene/kills.h"
#include "battle/scene/targets.h"
#include "battle/units/hero.h"
#include "battle/waves/enemies_spawn.h"
#include "battle/weapons/ice/ice_dragon_weapon.h"
#include "data/player/local_save.h"
#include "measure.h"
#include "nowhere.h"
#include "tables/enemy_tables.h"
#include "tables/item_tables.h"
#include "tables/level_tables.h"
#include "tables/wave_tables.h"

namespace {

constexpr int32_t kCrowd[] = {1001, 1002, 1001, 1003, 1004, 1001,
                              1005, 1001, 1002, 1001, 1005, 1006};  // in turns
constexpr int32_t kLastLands[] = {1029, 1027, 1022, 1025, 1028, 1029, 1024, 1025, 1027, 1022, 1029, 1030};

struct Load {
  int enemies, projectiles, drops;
  std::span<const int32_t> kinds = kCrowd;
};
constexpr Load kFull{300, 200, 400};
constexpr Load kFewerEnemies{100, 200, 400};
constexpr Load kOrdinary{72, 30, 20, kLastLands};  // the fullest moments of the main levels
constexpr int kWarmFrames = 1200, kFrames = 1800;
constexpr int32_t kBosses[] = {2001, 2002};
constexpr int32_t kDebuffs[] = {2453, 2454};                                         // burning, slowed
const IntList kFiveFamilies{kFireBird, kIceDragon, kThunderStrike, 501010, 501026};  // with wind and a blade
constexpr float kToughness = 165;  // factor on Enemy.Hp: a few enemies die every second

// Box2D alone, with a body for each enemy, projectile and drop of the battle. Only its step is timed.
class PlainWorld {
 public:
  enum Kind : uint16_t { kEnemy = 1, kProjectile = 2, kDrop = 4 };
  PlainWorld() {
    world_.SetAllowSleeping(false);
    world_.SetContinuousPhysics(false);
  }

  // Enemies walk and push as their originals do; the others fly to where their originals are.
  void Follow(const Object& original, Kind kind, float radius) {
    const Vec2 at = original.Position();
    Twin& twin = twins_[&original];
    if (!twin.body) twin.body = Create(at, kind, radius);
    twin.seen = Now().frame;
    const Vec2 way = at - Vec2{twin.body->GetPosition().x, twin.body->GetPosition().y};
    Vec2 velocity =
        kind == kEnemy ? original.Get<engine::Body>().velocity : way / engine::Clock::kPhysicsStep;
    if (way.Length() > (kind == kEnemy ? 0.05f : 1)) {
      twin.body->SetTransform({at.x, at.y}, 0);
      if (kind != kEnemy) velocity = {};
    }
    twin.body->SetLinearVelocity({velocity.x, velocity.y});
  }
  double Step() {
    std::erase_if(twins_, [this](auto& entry) {
      if (entry.second.seen == Now().frame) return false;
      world_.DestroyBody(entry.second.body);
      return true;
    });
    return Milliseconds([this] { world_.Step(engine::Clock::kPhysicsStep, 8, 3); });
  }
  int Contacts() const { return world_.GetContactCount(); }

 private:
  struct Twin {
    b2Body* body = nullptr;
    int64_t seen = 0;
  };
  b2Body* Create(Vec2 at, Kind kind, float radius) {
    b2BodyDef def;
    def.type = b2_dynamicBody;
    def.position = {at.x, at.y};
    def.fixedRotation = true;
    b2CircleShape circle;
    circle.m_radius = radius;
    b2FixtureDef fixture;
    fixture.shape = &circle;
    fixture.density = 1;
    fixture.friction = 0;
    fixture.isSensor = kind != kEnemy;
    fixture.filter.categoryBits = kind;
    fixture.filter.maskBits = kind == kEnemy ? kEnemy | kProjectile : kind == kProjectile ? kEnemy : 0;
    b2Body* body = world_.CreateBody(&def);
    body->CreateFixture(&fixture);
    return body;
  }

  b2World world_{{0, 0}};
  std::unordered_map<const Object*, Twin> twins_;
};

// Sums over the measured frames, unless a comment says otherwise.
struct Result {
  std::vector<double> frames;  // without those that save, sorted
  double save_ms = 0;          // the worst
  double plain_ms = 0, allocations = 0;
  double enemies = 0, projectiles = 0, drops = 0, numbers = 0, contacts = 0, hits = 0, kills = 0;
  int draw_calls = 0;  // the most
  uint32_t checksum = 0;
  double Mean() const { return std::accumulate(frames.begin(), frames.end(), 0.0) / double(frames.size()); }
  double Percentile(size_t percent) const { return frames[(frames.size() - 1) * percent / 100]; }
};

class SteadyBattle {
 public:
  explicit SteadyBattle(Load load) : load_(load) {
    run_.Start({.heroes = kFiveFamilies, .waves = false, .screen = true});
    TheBattle().OnNewEnemy.Clear();  // its tip would pause the fight
    TheBattle().OnEnemyHurt.Add(run_.ears, [this](ActorBase*) { ++result_.hits; });
    InBattle<BattleCheats>().GM_God = true;
    // The turntable of a chest would pause the fight, and a bomb empty the field.
    InBattle<BattleCheats>().GM_ModifyDrop(0);
    dragons_ = TheBattle().object().FindBelow<IceDragonWeapon>();
    dragons_->beatBackPower = 0.1f;  // so many would keep the crowd away from the wall
    // Independent of how the heroes are balanced at present.
    for (BaseWeapon* weapon : BaseWeapon::HeroWeapons()) weapon->weaponDmgParam = 1;
    Enemy::SetGMHP(kToughness / (TheBattle().enemiesSpawn->WavesTable->HpGrow * TheBattle().Level->Hp));
    App::State<engine::Screen>().painter = &painter_;
    for (int32_t boss : kBosses) Order(boss, {dice_.Range(-2.0f, 2.0f), 11});
    for (int i = int(std::size(kBosses)); i < load.enemies; ++i) Order(NextKind(), Anywhere());
  }
  ~SteadyBattle() { App::State<engine::Screen>().painter = nullptr; }

  Result Measure() {
    for (int i = 0; i < kWarmFrames; ++i) Frame();
    result_ = {};
    const int32_t killed = InBattle<Kills>().KillAmount;
    for (int i = 0; i < kFrames; ++i) Frame();
    result_.kills = InBattle<Kills>().KillAmount - killed;
    std::ranges::sort(result_.frames);
    run_.Picture("battle_frame_" + std::to_string(load_.enemies));
    return result_;
  }

 private:
  Vec2 Anywhere() { return {dice_.Range(-3.5f, 3.5f), dice_.Range(2.0f, 12.0f)}; }
  int32_t NextKind() { return load_.kinds[ordered_++ % load_.kinds.size()]; }
  static void Order(int32_t id, Vec2 at) {
    const auto type = ActorType(Utils::Table::Load<DREnemy>(id)->EnemyCategory);
    TheBattle().enemiesSpawn->SpawnEnemy(
        {.type = type, .ID = id, .queueModel = QueueMode::Vertical, .QueuePosition = at});
  }

  // Replaces what has died, hit or been collected, and adds a little more, since some of it ends in this
  // frame.
  void TopUp() {
    Battle& battle = TheBattle();
    while (battle.enemiesSpawn->EnemyCount < load_.enemies) Order(NextKind(), Anywhere());
    IceDragonWeapon& dragons = *dragons_;
    for (auto flying = int(dragons.EntitiesOut()); flying < load_.projectiles * 9 / 8; ++flying)
      dragons.Shoot(engine::Direction(dice_.Range(0.0f, 360.0f)), Anywhere(), nullptr);
    const auto coin = Utils::Table::Load<DRItem>(Const::DropGold1ID);
    DropItemManager& drops = *battle.dropItemMng;
    for (int i = 0; i < 8 && int(drops.Count()) < load_.drops + 5; ++i)
      drops.Create(drops.goldPrefab, coin, {coin->Id, Anywhere(), BattleDropType::Enemy});
    DamageTextGenerate& numbers = *battle.damageTextGenerate;
    while (numbers.UseCount < DamageTextGenerate::kTexts)  // hits alone are throttled below that
      numbers.PopText(PopTextType::CritDmg, dice_.Below(9999), Anywhere());
    const auto& enemies = InBattle<Targets>().visibleEnemyList;
    if (!enemies.empty() && dice_.Below(kFull.enemies * 3) < load_.enemies)
      enemies[size_t(dice_.Below(int32_t(enemies.size())))]->AddBuffCustom(kDebuffs[dice_.Below(2)],
                                                                           &dragons);
  }

  static Vec2 SavedPosition() {
    const auto& saved = Global<LocalSave>()->fightData.enemies;
    return saved.empty() ? Vec2{} : Vec2{saved.back().pos.x, saved.back().pos.y};
  }

  void Frame() {
    TopUp();
    const double physics = Now().physics;
    const Vec2 saved = SavedPosition();
    const size_t allocations = Allocations();
    const double time = Milliseconds([this] { run_.app.StepFrame(); });
    if (SavedPosition() != saved) {
      result_.save_ms = std::max(result_.save_ms, time);
    } else {
      result_.allocations += double(Allocations() - allocations);
      result_.frames.push_back(time);
    }
    result_.draw_calls = std::max(result_.draw_calls, painter_.Calls());
    result_.numbers += TheBattle().damageTextGenerate->UseCount;
    MirrorBodies();
    if (Now().physics > physics) result_.plain_ms += plain_.Step();
    result_.contacts += plain_.Contacts();
  }

  void MirrorBodies() {
    for (Enemy* enemy : InBattle<Targets>().LivingEnemies()) {
      plain_.Follow(enemy->object(), PlainWorld::kEnemy, enemy->Radius);
      ++result_.enemies;
      result_.checksum =
          result_.checksum * 31 + std::bit_cast<uint32_t>(enemy->WPosition().y) + uint32_t(enemy->Hp);
    }
    for (const auto& child : TheBattle().object().children())
      if (const auto* shot = child->Find<BaseWeaponEntity>(); shot && shot->IsInit) {
        plain_.Follow(*child, PlainWorld::kProjectile, shot->range / 2);
        ++result_.projectiles;
      }
    for (DropBase* drop : TheBattle().dropItemMng->All()) {
      plain_.Follow(drop->object(), PlainWorld::kDrop, 0.2f);
      ++result_.drops;
    }
  }

  const Load load_;
  BattleRun run_;
  engine::Nowhere nowhere_;
  engine::Painter painter_{nowhere_};
  Ref<IceDragonWeapon> dragons_;
  PlainWorld plain_;
  engine::Random dice_{7};
  size_t ordered_ = 0;
  Result result_;
};

void BattleFrame(benchmark::State& state) {
  Result ordinary, fewer, full;
  for (auto _ : state) {
    ordinary = SteadyBattle(kOrdinary).Measure();
    fewer = SteadyBattle(kFewerEnemies).Measure();
    full = SteadyBattle(kFull).Measure();
    state.SetIterationTime(full.Mean() / 1000);
  }
  auto& counters = state.counters;
  counters["box2d_ms"] = full.plain_ms / kFrames;
  counters["ordinary_ms"] = ordinary.Mean();
  counters["ordinary_ratio"] = ordinary.Mean() / (ordinary.plain_ms / kFrames);
  counters["ordinary_p99_ms"] = ordinary.Percentile(99);
  counters["ordinary_allocations"] = ordinary.allocations / double(ordinary.frames.size());
  counters["ordinary_draw_calls"] = ordinary.draw_calls;
  counters["median_ms"] = full.Percentile(50);
  counters["worst_ms"] = full.Percentile(100);
  counters["save_ms"] = full.save_ms;
  counters["checksum"] = full.checksum % 1000;
  const std::pair<const char*, double> perFrame[] = {
      {"enemies", full.enemies}, {"projectiles", full.projectiles}, {"drops", full.drops},
      {"numbers", full.numbers}, {"contacts", full.contacts},       {"hits", full.hits},
      {"kills", full.kills}};
  for (auto [name, sum] : perFrame) counters[name] = sum / kFrames;

  struct Limit {
    const char* name;
    double value, most;
    bool timed = false;
  };
  const Limit limits[] = {{"ratio", full.Mean() / (full.plain_ms / kFrames), 3, true},
                          {"p99_to_median", full.Percentile(99) / full.Percentile(50), 2, true},
                          {"growth", full.Mean() / fewer.Mean(), 3.5, true},
                          {"allocations", full.allocations / double(full.frames.size()), 21.99},
                          {"draw_calls", double(full.draw_calls), 40}};
  std::string missed, all;
  for (const Limit& limit : limits) {
    counters[limit.name] = limit.value;
    if (limit.value > limit.most && (TimesCount() || !limit.timed)) missed += std::string(limit.name) + " ";
  }
  if (full.kills == 0 || full.hits == 0) missed += "work ";
  if (missed.empty()) return;
  for (auto& [name, counter] : counters) all += " " + name + "=" + engine::ToText(counter.value, 2);
  state.SkipWithError(("missed: " + missed + "|" + all).c_str());  // an error hides the counters
}
BENCHMARK(BattleFrame)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
