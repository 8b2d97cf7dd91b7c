#pragma once
// The running battle: the logic scene that sets a level up, runs its frame loop and ends it.
//
// Battle itself holds only what everybody reads: the mode, the level, the player's side and the events. The
// rest is split into features, which are created on first use and destroyed with the battle:
//
//   IAtkable* target = InBattle<Targets>().GetNearestEnemy(layer, damage);
//   if (TheBattle().GameOver) return;
//
// Both throw when there is no battle. Code that can run without one (OnDestroy, screens) tests
// Battle::Instance() first.
#include <functional>

#include "battle/core/lasting.h"
#include "battle/core/ticker.h"
#include "battle/game_mode.h"
#include "framework/enumerations/battle.h"
#include "framework/objects/scene_base.h"
#include "util/table.h"

class ActorBase;
class BaseWeapon;
class BombWhiteLight;
class DamageTextGenerate;
class DropItemManager;
class EnemiesSpawn;
class GameViewBlock;
class Hero;
class SceneCamera;
class Wall;
class WarMachine;
struct DREnemy;
struct DRLevel;
struct DRWeapon;
enum class PopTextType;
enum class WeaponGroupType;
namespace Const::TableDefine::Level {
enum class LevelType;
}

// Base of features that own timers, tasks or subscriptions. The constructor uses no other feature; Start()
// may.
class BattleFeature : public Living {
 public:
  virtual void Start() {}
};

// The icon of an arrow that points at something outside the screen.
enum class ArrowIconType { Normal, Pet };

class Battle : public LogicSceneBase<Battle> {
 public:
  using LevelType = Const::TableDefine::Level::LevelType;

  // Settings of the scene's template.
  Ref<EnemiesSpawn> enemiesSpawn;
  Ref<DropItemManager> dropItemMng;
  Ref<DamageTextGenerate> damageTextGenerate;
  Ref<SceneCamera> camera;
  Ref<GameViewBlock> viewBlock;
  Ref<BombWhiteLight> bombLight;
  float NormalOrthographicSize = 7.4f;
  int32_t camera_shake_frequency = 30;
  Vec2 enemy_x_range{-3.6f, 3.6f};  // left and right edge of the field
  float enemy_min_y = 1.4f;         // its lower edge
  float attack_boss_y = 1.5f;       // weapons prefer bosses and elites that are below this line,
  int32_t attack_boss_weight = 70;  // with this weight
  int32_t attack_normal_weight = 30;

  // What is being played.
  Row<DRLevel> Level;
  LevelType levelType{};  // Normal
  GameMode gameMode = GameMode::Normal;
  FightLevUpType fightLvUpType = FightLevUpType::Exp;
  MapType mapType = MapType::Unkonw;
  bool ContinueFight = false;    // it was restored from the save
  int32_t SelectSkillTimes = 0;  // choices that the pick-two pages offer
  bool IsGuildMode() const { return gameMode == GameMode::Guild; }
  bool IsGoldMode() const { return gameMode == GameMode::Gold; }
  bool IsTowerMode() const { return gameMode == GameMode::Tower; }
  bool IsRuinsMode() const { return gameMode == GameMode::Ruins; }
  bool IsFourToTwoSkillMode() const {
    return IsGuildMode() || IsGoldMode() || IsTowerMode() || IsRuinsMode();
  }

  // The player's side. Party creates it.
  std::vector<Ref<Hero>> heroes;  // in the order of creation
  Ref<Hero> controlHero;          // the first: it gains the levels and collects the drops
  Ref<Wall> wall;
  std::vector<Ref<WarMachine>> war_machine;
  Ref<ActorBase> pet;
  int32_t equip_atk = 0;        // attack that equipment and talents add to every hero
  int32_t HeroAmount = 0;       // heroes fielded at the start
  bool CheckHeroVaild() const;  // the controlled hero exists and is alive
  bool CheckWallVaild() const;

  // The state of the run.
  bool ReadyOK = false;     // the set-up has run
  bool UIReadyOK = false;   // the battle screen is there
  bool GameOver = false;    // after the end, and while the revive page is open
  bool Settlement = false;  // after the end
  bool IsVictory = false;
  bool initiativeLeave = false;  // the player gave up
  bool IsBattleTimeStop = false;
  IntList NotTimeStopHeros;  // role ids that a time stop spares
  int32_t GoldLevelStar = 0;
  float BossHpRate = 0;            // written by the boss bar, sent with the settlement
  bool openDoubleTime = false;     // the game runs at double speed or more
  int32_t FightTime() const;       // whole seconds on the fight clock
  int32_t fightTimeSpeed() const;  // factor of the fight clock
  bool Parkouring() const;
  float BulletSpeedScal = 1;  // of ballistic projectiles; the battle screen slows them
  int32_t GetActorId() { return ++id_seq_; }
  void InitDataAfterUI() { UIReadyOK = true; }
  void ChangeFightTimeSpeed(float speed);

  // The field.
  Ref<Object> bornPoint;  // its children are the heroes' slots
  Ref<Object> worldPoint;
  static Ref<SceneCamera> LogicCamera() { return Instance()->camera; }
  Vec2 bornPosition() const;
  Vec2 GetEnemyMoveDir() const { return {0, IsGoldMode() ? 1.0f : -1.0f}; }

  // True when the level has been passed or is about to be. The battle screen calls it once a second.
  bool CheckPassState();
  void PassLevel();
  void PassFail();
  void ReturnMainScene(bool settled);
  void ChangeNullScene();
  void TrialInvalid();  // tells the player that the trial is over, then leaves
  void SendFinishMaidian() const;

  // Shows a floating number. Throttled ones are thinned out when many are on the screen.
  void PopText(PopTextType type, int32_t content, float x, float y, bool throttled = false);
  void CameraShake(float amplitude);
  void ResetSlotTickTime() { slow_.Reset(); }  // the next slow update comes a full period from now

  Event<int32_t> OnEnemyAmountUpdateEvent;  // living enemies
  Event<ActorBase*> OnEnemyHurt;
  Event<ActorBase*> OnEnemyDead;  // every death
  Event<bool> OnEnemyDeadEvent;   // every kill, after the counters have changed
  Event<> OnEnemyEscaped;
  Event<Row<DREnemy>> OnNewEnemy;  // the player meets this kind for the first time
  Event<Const::TableDefine::EventAlerts> OnAlertsEvent;
  Event<> OnNextWaveTime;  // a wave has begun: the countdown to the next one starts over
  Event<> OnNextFloor;     // the tower's next floor has been set up
  Event<int32_t> OnGoldUpdateEvent;
  Event<> OnHeroExpUpdateEvent;
  Event<> OnHeroLvUpEvent;  // once for each level
  Event<Hero*> OnHeroInitEvent;
  Event<> WarMachineLoadFinish;
  Event<> OnOpenResurrectionEvent;
  Event<> OnRefreshUI;
  Event<Object*, ArrowIconType> OnDropItemArrowAddEvent;
  Event<Row<DRWeapon>> OnHeroGetWeaponEvent;
  Event<int32_t, int32_t> OnMainWeaponLevUpEvent;
  Event<BaseWeapon*> OnPassiveWeaponLevUpEvent;
  Event<Row<DRWeapon>, int32_t, bool> OnWeaponLevUpEvent;
  Event<int32_t> OnAddCutterExpEvent;
  Event<int32_t, int32_t, int32_t> OnUpdateUICutterExpEvent;
  Event<float, float> UpdateWallSkinSkillCD;  // the charge of the wall's skill: now, and when it is full
  Event<int64_t> OnGuildBossDmgEvent;
  Event<int64_t> OnGuildBossTimeEvent;
  // Set by the battle screen: chooses the weapon that a weapon chest holds.
  std::function<Row<DRWeapon>(WeaponGroupType)> OnPickWeaponEvent;

  template <class T>
  T& Feature() {
    static_assert(
        !std::is_base_of_v<BattleFeature, T> || requires(T& t) { t.Start(); }, "Start() must be public");
    return features_.Get<T>();
  }

  void OnShow(const std::any& userData) override;
  void OnHide(bool shutdown) override;
  void OnRecycle() override;
  bool IsEnableUpdateEveryFrame() override { return true; }
  bool IsEnableUpdate1S() override { return false; }
  void OnUpdateEveryFrame(float seconds) override;
  void InitDataInfo();  // sets the current level up; runs again for each tower floor

  DESCRIBE(enemiesSpawn, dropItemMng, damageTextGenerate, camera, viewBlock, bombLight,
           NormalOrthographicSize, camera_shake_frequency, enemy_x_range, enemy_min_y, attack_boss_y,
           attack_boss_weight, attack_normal_weight)

 private:
  void LateUpdate() override;
  void SetGameModel();
  void CheckCameraView();
  void Finish(bool victory);

  engine::Singletons features_{"Battle"};
  Vec2 view_size_;
  Ticker slow_{1.67f, {.strictly_after = true}};
  int32_t id_seq_ = 0;
};

inline Battle& TheBattle() { return *Battle::Instance(); }

// The current battle's one T: any class with a default constructor.
template <class T>
T& InBattle() {
  return TheBattle().Feature<T>();
}

using LastingFeatureList = std::vector<Lasting& (*)()>;
inline LastingFeatureList& LastingFeatures() {  // filled at start-up
  static LastingFeatureList all;
  return all;
}

// Base of the features that keep something when the game is closed: class Turntables : public
// LastingFeature<Turntables>. They name it with LASTS.
template <class T>
class LastingFeature : public BattleFeature, public Lasting {
 protected:
  LastingFeature() { (void)&listed_; }

 private:
  static inline const bool listed_ =
      (LastingFeatures().push_back([]() -> Lasting& { return InBattle<T>(); }), true);
};
