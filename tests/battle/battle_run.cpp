#include "battle/battle_run.h"

#include "app/player_helpers.h"
#include "battle/choices/choose_skill_mgr.h"
#include "battle/enemies/enemy.h"
#include "battle/scene/battle_cheats.h"
#include "battle/scene/fight_save.h"
#include "battle/scene/party.h"
#include "battle/scene/targets.h"
#include "battle/units/hero.h"
#include "battle/waves/enemies_spawn.h"
#include "battle/waves/field_events.h"
#include "data/challenges/trial_tower.h"
#include "data/heroes/heroes.h"
#include "data/levels/level_entry.h"
#include "data/levels/level_rules.h"
#include "data/player/game_session.h"
#include "data/player/local_save.h"
#include "engine/render/screen.h"
#include "engine/render/snapshot.h"
#include "framework/constants.h"
#include "framework/loading/scene_change.h"
#include "inventory.pb.h"
#include "shots.h"
#include "tables/enemy_tables.h"
#include "tables/hero_tables.h"
#include "tables/level_tables.h"
#include "tables/trial_level_tables.h"
#include "user.pb.h"

namespace {

constexpr double kLongestLoad = 10;

void Field(const IntList& heroes) {
  Global<Heroes>().RoleInfo.Change([&](proto::inventory::RoleList& roster) {
    for (auto& [id, role] : *roster.mutable_list()) role.set_battle(false);
    roster.clear_battle_roles();
    for (int32_t id : heroes) {
      auto& role = (*roster.mutable_list())[std::to_string(id)];
      role.set_role_id(std::to_string(id));
      role.set_level(std::max(role.level(), 1));
      role.set_active(true);
      role.set_battle(true);
      *roster.add_battle_roles() = role;
    }
  });
}

}  // namespace

BattleRun::BattleRun(const std::string& data) : PlayerRun(data) {
  LoadContent();
  App::State<SceneChange>().Requested.Add(ears, [this](SceneChange::Kind kind, const std::string& scenery) {
    namespace Path = Const::Path;
    if (kind == SceneChange::Kind::Battle)
      return ChangeScene(std::string(Path::ArtSceneRoot) + scenery, std::string(Path::LogicScene::Battle),
                         true);
    return ChangeScene(std::string(Path::ArtScene::SceneMain), std::string(Path::LogicScene::SceneMain),
                       false);
  });
  Login();
}

BattleRun::~BattleRun() {
  if (errors_expected) return;
  EXPECT_EQ(log.errors, 0);
}

// What the app's procedures do, without the loading view.
Task<> BattleRun::ChangeScene(std::string art, std::string logic, bool battle) {
  co_await NextStep();
  Utils::UI::CloseAll();
  App::State<engine::Entities>().HideLoading();
  App::State<engine::Entities>().HideAll();
  const auto scene = co_await ClientEntry::FrameworkLoader()->LoadSceneComplete(art, logic);
  if (!scene || !battle) co_return;
  InBattle<BattleCheats>().GM_SpawnStop(!setup_.waves);
  InBattle<BattleCheats>().GM_FixedLv = !setup_.waves;
  TheBattle().OnHeroLvUpEvent.Add(ears, [this] { ++level_ups_; });
  while (!scene->ChildEntityIsLoaded()) co_await NextStep();
  if (setup_.screen)
    Utils::UI::OpenUI("UIBattle");
  else if (setup_.waves)
    TheBattle().InitDataAfterUI();
}

void BattleRun::EqualHeroes() {
  for (const DRRole& role : Utils::Table::LoadAll<DRRole>()) Edit<DRRole>(role.Id).Coefficient = 1;
}

void BattleRun::Start(const BattleSetup& setup) {
  setup_ = setup;
  Change([&](localserver::CallContext& call) {
    auto& levels = call.player.Change<proto::user::LevelInfo>();
    if (setup.level < 1000) levels.set_level_now(std::max(levels.level_now(), setup.level));
    localserver::Grant(call, {{Const::EnergyID, Utils::Table::Load<DRLevel>(setup.level)->CostEnergy}},
                       "Test");
  });
  if (!setup.heroes.empty()) Field(setup.heroes);
  engine::Spawn(Utils::Game::RequestEnterDailyFight(setup.level, setup.terms));
  AwaitHeroes();
}

void BattleRun::StartUnasked(int32_t level, const BattleSetup& setup) {
  setup_ = setup;
  if (!setup.heroes.empty()) Field(setup.heroes);
  const auto row = Utils::Table::Load<DRLevel>(level);
  BattleData& data = *Global<GameSession>().battleData;
  if (Utils::Game::IsFightGoldLevel(row)) data.SetGoldModeSpecialTable(Utils::Game::VariantOf(*row));
  GoToBattle(data.SetLevelTable(row, 0, setup.terms));
  if (Const::TableDefine::Level::LevelType(row->Type) == Const::TableDefine::Level::LevelType::Trial) {
    *Global<TrialTower>().curTowerFightHeroID = kFireBird;
    data.SetTrialTable(&Utils::Table::LoadAll<DRTrialLevel>().front(), kFireBird);
  }
  AwaitHeroes();
}

void BattleRun::StartBy(const std::function<void()>& enter, const BattleSetup& setup) {
  setup_ = setup;
  enter();
  AwaitHeroes();
}

void BattleRun::Continue(const BattleSetup& setup) {
  setup_ = setup;
  Utils::Game::ContinueFight(Global<LocalSave>()->fightData.LevelID);
  AwaitHeroes();
}

void BattleRun::AwaitHeroes() {
  const Ref<Battle> before = Battle::Instance();
  const auto armed = [&] {
    const auto battle = Battle::Instance();
    if (before || !battle || !battle->controlHero || !battle->ChildEntityIsLoaded()) return false;
    return !InBattle<FightSave>().Restoring() && battle->heroes.size() == InBattle<Party>().roster.size() &&
           std::ranges::all_of(battle->heroes, [](auto& hero) { return hero->FirstWeapon(); });
  };
  if (!Until(armed, kLongestLoad))
    throw std::runtime_error("the battle did not begin; the log ends with: " + log.lines.back().text);
  Frame();
}

void BattleRun::Leave() {
  TheBattle().ReturnMainScene(true);
  Play(1);
}

void BattleRun::Frame() {
  app.StepFrame();
  if (!Battle::Instance() || setup_.screen || !setup_.waves) return;
  // These pause the fight until somebody answers them.
  for (const char* offer : {"UIMarquee", "UIIntensifierDraw", "UIWeaponDrawing"}) Utils::UI::DeleteUI(offer);
  if (const auto now = int64_t(Now().real); std::exchange(second_, now) != now) TheBattle().CheckPassState();
  for (; level_ups_ > 0 && takes_cards; --level_ups_)
    if (const int32_t card = ChooseSkillMgr::Instance().RandomSkills(3, false).at(0); card != kNoCard)
      Take(card);
}

void BattleRun::Play(double seconds) {
  Until([] { return false; }, seconds);
}

bool BattleRun::Until(const std::function<bool()>& done, double seconds) {
  for (const double end = Now().real + seconds - 1e-4; !done(); Frame())
    if (Now().real >= end) return false;
  return true;
}

Enemy& BattleRun::Spawn(int32_t id, Vec2 at) {
  const int32_t last_id = TheBattle().GetActorId();
  TheBattle().enemiesSpawn->SpawnEnemy(
      {.type = ActorType(Utils::Table::Load<DREnemy>(id)->EnemyCategory),
       .ID = id,
       .queueModel = QueueMode::Vertical,  // any formation: it has a position
       .QueuePosition = at});
  Frame();
  Frame();
  for (Enemy* enemy : InBattle<Targets>().LivingEnemies())
    if (enemy->tableData->Id == id && enemy->ActorId > last_id) return *enemy;
  throw std::runtime_error("the enemy did not appear; run with LOUD=1");
}

Enemy& BattleRun::Dummy(Vec2 at, int64_t hp, int32_t id) {
  Enemy& dummy = Spawn(id, at);
  dummy.Hp = hp;
  dummy._maxHp = hp;
  dummy.ExpectHp = hp;
  dummy._speed = 0;
  dummy.StopMove();
  dummy.SetPosition(at);
  return dummy;
}

void BattleRun::Take(int32_t card) { ChooseSkillMgr::Instance().ChooseSkill(card); }

void BattleRun::Picture(const std::string& name) {
  if (!WantsShots()) return;
  const Vec2 size = App::State<engine::Screen>().Pixels();
  if (std::exchange(pictured_, size) != size)
    snapshot_ = std::make_unique<engine::Snapshot>(int(size.x), int(size.y));
  snapshot_->Save(ShotFile(name));
}
