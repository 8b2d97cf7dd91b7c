#pragma once
// Every hostile unit: common enemies, elites, bosses and summons. Whoever creates one takes it from the pool
// by its row's Model, calls SetStationData and SetData, places it and adds it to the battle's visible set. It
// then marches on the wall until it dies, transforms or escapes. The sources are split like the sections
// below: enemy.cpp, enemy_movement.cpp, enemy_damage.cpp, enemy_death.cpp, enemy_art.cpp.
#include "battle/actors/actor_base.h"
#include "battle/core/batch_render.h"
#include "battle/enemies/enemy_triggers.h"
#include "battle/waves/spawn_info.h"
#include "framework/sound/logic_sound.h"

class Battle;
class EnemyBaseWeapon;
class EnemyLogicRoot;
class EnemyWeaponControler;
class Hero;
class Wall;
struct DREnemy;
struct DRWaves;
enum class WeaponType;

enum class AI {
  Normal = 0,       // walks as its move type says
  CommandMove = 1,  // walks to random points and fires a command weapon at each
  SkillMove = 10    // walks until its first weapon has a target in range
};
enum class EnemyMoveType { Normal = 0, Vertical = 1, Horizontal = 2, Zigzag = 10, Intermediate = 11 };
enum class BossAudioType { Enter = 1, Move = 2 };
enum class EnemyPeculiarity { Fly = 1, Bulletproof = 2, CannotSearch = 3 };

// What an enemy knows in one life. The pool's hand-out resets all of it.
struct EnemyLife {
  enum class Henshin { None = -1, Dead = 0, Time = 1 };  // when it transforms

  Row<DREnemy> tableData;
  Row<DRWaves> wavesTable;
  SpawnInfo spawninfo;
  bool IsInitData = false;  // SetData has finished; it takes no damage before
  float exp = 0;            // for the hero at its death; written by the spawner
  int32_t turn_table = 0;   // 1: its death opens a turntable; written by the spawner
  float HpPercentage = 100;
  float Height = 0;  // above its place on the field, during a leap

  // Set by effects of the game mode.
  int32_t EnemyReviveCount = 0;
  float EnemyRecoverHpParam = 0;  // share of its hit points after a revival
  int32_t EnemyMissPro = 0;       // percent of weapon hits that it evades

  Vec2 moveDir;  // a direction, or with UseFixedPos a destination; zero: towards the hero
  bool UseFixedPos = false;
  bool shellproof = false;
  bool cannotSearch = false;

 protected:
  Ref<Hero> TargetHero;
  Ref<Wall> TargetWall;
  AI ai = AI::Normal;
  EnemyMoveType moveType = EnemyMoveType::Normal;
  Vec2 CommandPos;
  double lastMoveSkillTime = 0;
  bool driftsRight = true;  // phase of the zigzag
  bool IsEnmeyPlayAttackAni = false;
  bool isToWallNear = false;
  bool IsCanPlayMoveSound = true;
  bool movingSoundPlays = false;
  int32_t secondsWrittenOff = 0;  // for which its expected hit points have been used up
  float ManualModifyColliderTime = 0;
  IntervalTime atkTime{0};
  IntervalTime atkPetTime{0};
  double hurtAnimStart = -1;  // game time; negative: it does not bounce

  int64_t baseMaxHp = 0;  // from which it grows by devouring
  int32_t baseAtk = 0;
  float bookDmgUp = 0;  // extra damage taken, from the player's handbook
  float atkUpRate30S = 0;
  Ticker atkUpTime{30, {.keep_rest = false}};
  float CollisionAtkUp = 0;
  int32_t levelBuffDeadSkill = 0;

  Henshin changeType = Henshin::None;
  int32_t changeID = 0;
  float changeIDTime = 0;
  bool isHenshing = false;
};

class Enemy : public ActorBase, public EnemyLife {
 public:
  // ---- Settings of the template

  float EnemyHeight = 0.5f;    // of its hit-point bar
  float MovePointRange = 3;    // of the CommandMove AI
  float destoryTime = 0.5f;    // of its death effect
  Vec2 HurtScale{0.4f, 0.6f};  // of the art at the moment of a hit
  float HurtScaleTime = 0.34f;
  float DebutActionTime = 1;
  std::string HenshinEffect;
  std::string DeadEffectName = "Explorer_Canon_召唤";
  float amplitude = 0.8f;  // speed factor of the zigzag
  float MaxX = 3.5f;       // where the zigzag turns
  float MaxY = 15;         // above this it escapes in the gold mode

  // ---- Set-up

  IntList DeadDrops;  // handed to the battle at its death

  void SetStationData(bool useFixedPos, Vec2 direction);
  // False when there is no row, battle or hero: the enemy has gone back to the pool then.
  bool SetData(Row<DREnemy> row, Row<DRWaves> wave, ActorType type, const IntList& drops,
               const SpawnInfo& info);
  static void SetGMHP(float factor);  // developer switch: multiplies the hit points of new enemies

  int32_t waveID() const;
  int32_t TypeID() const;  // its entry in the handbook; -1 without a row
  const std::string& EnemyName() const;
  EnemyLogicRoot* LogicRoot() const { return logicRoot.Get(); }
  EnemyWeaponControler* Weapon() const { return weaponControl.Get(); }
  EnemyTriggers& Triggers() { return triggers_; }
  SpawnInfo ComesBackAs() const;  // into a continued fight; one that transforms, as its new form
  float getBuffAdditionValue(ActorAttribute type) const;
  void InterceptBallistic() { shellproof = true; }
  bool HeldUp() const;  // frozen, stunned, or the time stands still: it does not attack
  // It has devoured others and grows once more. What else has strengthened it meanwhile stays.
  void Powerful(float hpUp, float atkUp, float shapeUp, int32_t growCount);
  void ChangeWeapon(int32_t weaponId);

  Enemy* AsEnemy() override { return this; }
  float Speed() const override;
  int32_t Atk() const override;
  int32_t SeckillProb() const override { return 0; }
  // On an enemy, a buff of this attribute raises what he takes, not what he deals.
  float ApFinalPercent() const override { return GetData(ActorAttribute::ApFinalPercent); }
  int32_t ActorKnifeType() const override;
  Object* AtkTarget() const override;
  bool Bulletproof() const override { return shellproof; }
  bool CannotSearech() const override { return cannotSearch; }
  void ChangeRigidbodyMass(float mass) override;
  void OnShow(const std::any& userData) override;
  void OnInitPool() override;
  void OnReleasePool() override;

  // ---- Movement and contact

  void CustomUpdate(float elapsed) override;
  void Update1S(float elapsed) override;
  void StopMove() override;
  void Attack();                     // contact damage to the wall; throttled, so call it at every contact
  void AttackPet();                  // the same for the pet
  void AttackAlly(ActorBase& ally);  // and for a summon
  void PlayEnemyAttackAni();         // it stands still meanwhile
  void MoveCommandEvent();           // fires its next command weapon
  void EnemyCenterMove();
  void UpdateExpectHp();
  bool HeadInView() const;  // vertically
  float DistanceToWall() const;

  // ---- Damage and triggered skills

  int32_t TakeDamage(ActorBase& atker, int32_t dmg, BaseWeapon* weapon, PopTextType type) override;
  int32_t TakeDamage(ActorBase& atker, int32_t dmg, const HurtAttriData& data, BaseWeapon* weapon) override;
  void Hurt(int32_t dmg) override;
  int32_t BuffDamage(BuffData& data) override;
  void RecordGuildBossDmg(int64_t dmg) override;
  bool CheckBuffAdd(int32_t buffID) override;
  float GetWeaponAttributeValue(int32_t damageType, float value) const;  // a resistance, with buffs
  bool EnemyCanInterceptBallistic();
  EnemyBaseWeapon* getEnemyTargetWeapon(WeaponType type) const;  // its first of that type; may be null
  void EnemyFuryTrigger(const IntList& weaponIds);
  void RefreshFuryBuffs(const IntList& buffIds) { FuryBuffs = buffIds; }  // it rages, and accepts no others

  // ---- Death and transformation

  void OnDead(KillType killtype, BaseWeapon* weapon) override;
  void Kill() { OnDead(KillType::Default, nullptr); }
  void ImmediatelyDead();  // leaves the field without a kill, drops or experience
  void ReleasePool();
  bool HenshinEvent(Vec2 pos, int32_t enemyId);  // false without such a row, or during another
  void BossPlayAudio(BossAudioType type);
  void BossStopAudio();

  // ---- Art

  void HurtAnimation() override;
  void AnimationUpdate() override;

  DESCRIBE_MORE(ActorBase, EnemyHeight, MovePointRange, destoryTime, HurtScale, HurtScaleTime,
                DebutActionTime, HenshinEffect, DeadEffectName, amplitude, MaxX, MaxY)
  LASTS_MORE(ActorBase, _maxHp, _atk, EnemyReviveCount, changeIDTime, shellproof)

 private:
  static constexpr std::string_view kMoveAnimation = "Move";
  static constexpr std::string_view kAttackAnimation = "Attack";
  static constexpr std::string_view kDeadAnimation = "Dead";
  static constexpr std::string_view AnimatorSurviveParam = "Survive";

  struct Successor;
  struct Resisted {
    int32_t damage;
    PopTextType type;
  };
  struct Intake {
    int32_t damage = 0;
    int32_t extra = 0;  // dealt first, as a hit of its own
  };

  void LeaveField();
  void SetSimulated(bool on);
  void InitNumbers();
  void InitWeapons();
  void InitLevelBuffData();
  void Weaken();  // as earned in the level before
  bool CarriesModeEffects() const;
  void InitEnemyTriggerSkillData();
  void BeginDebut();

  void PhysicsStep() override;
  void UpdateHpPercentage();
  void UpdateMove(const Battle& battle);
  void NormalAI(const Battle& battle);
  void ZigzagMove();
  void CommandMove();
  void SkillMove(const Battle& battle);
  bool Escapes();
  int32_t ContactDamage() const;

  Resisted Resist(int32_t dmg, const BaseWeapon* weapon, PopTextType type) const;
  // Returns the damage dealt, or nothing when the hit did not reach the pipeline.
  std::optional<int32_t> TakeResisted(ActorBase& atker, int32_t dmg, BaseWeapon* weapon,
                                      const HurtAttriData& data, PopTextType type);
  Intake EnemyTakeDamage(ActorBase& atker, int32_t dmg, BaseWeapon* weapon);
  bool WardsOff(BaseWeapon* weapon);

  void StopActing();
  void PlayDeathEffect();
  void OpenTurnTableBox();
  void WallRecoverHp();
  static void Replace(const Successor& successor);

  void LateUpdate() override { UpdateQuad(); }  // once all that may have moved it has run
  Rect RestingArea() const;
  void TakeQuad();
  void UpdateQuad();
  void UpdateHurtBounce();
  void UpdateTransparentInWall();
  void ShowContactAttack();
  void SetFill(Color fill) override;

  Ref<EnemyLogicRoot> logicRoot;
  Ref<EnemyWeaponControler> weaponControl;
  EnemyTriggers triggers_{*this};
  IntList originalDrops;  // those that its creator gave it
  IntList FuryBuffs;
  Vec2 originScale{1, 1};
  float originalMass = 1;
  SoundHandle EnemySound;
  BatchRender::SpriteHandle renderHandle;
  Ref<engine::SpriteRenderer> icon_;     // of its sequence
  BatchRender::SpriteHandle cloneImage;  // see-through copy in front of the wall
};
