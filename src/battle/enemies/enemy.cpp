// An enemy's way through the pool, and the set-up that turns rows into its numbers and weapons.
#include "battle/enemies/enemy.h"

#include "battle/actors/actor_sequence.h"
#include "battle/actors/range_detect.h"
#include "battle/core/battle_entity_pool.h"
#include "battle/core/factors.h"
#include "battle/enemies/enemy_strength.h"
#include "battle/enemies/first_sighting.h"
#include "battle/enemy_skills/enemy_logic_root.h"
#include "battle/enemy_skills/enemy_weapon_controler.h"
#include "battle/modes/enemy_effects.h"
#include "battle/modes/guild_fight.h"
#include "battle/modes/tower_run.h"
#include "battle/scene/handbook_bonuses.h"
#include "battle/scene/level_buffs.h"
#include "battle/scene/level_effects.h"
#include "battle/scene/targets.h"
#include "battle/units/hero.h"
#include "battle/units/wall.h"
#include "battle/waves/enemies_spawn.h"
#include "engine/render/animator.h"
#include "engine/render/skeleton.h"
#include "framework/enumerations/battle.h"
#include "framework/enumerations/constants.h"
#include "tables/enemy_tables.h"
#include "tables/guild_tables.h"
#include "tables/tower_tables.h"
#include "tables/wave_tables.h"
#include "util/contains.h"

REGISTER(Enemy);

namespace {

constexpr int32_t kGrowingCrisesEvery = 20;       // every so many normal enemies, one is tougher
constexpr float kVeteranFactor = 2;               // on hit points and attack of elites
constexpr std::string_view kOnArrival = "6";      // EnemyTriggerSkillType::Emerge
constexpr int32_t kGuildThresholdEffect = 10103;  // sets the threshold of a triggered skill

bool Lists(const IntList& peculiarities, EnemyPeculiarity one) {
  return Contains(peculiarities, int32_t(one));
}

}  // namespace

// ---- The pool

void Enemy::OnShow(const std::any& userData) {
  ActorBase::OnShow(userData);
  const Object* logic = object().Child("Logic");
  logicRoot = logic ? logic->Find<EnemyLogicRoot>() : nullptr;
  if (logicRoot)
    weaponControl = logicRoot->weaponControler();
  else
    LogError("怪物没有挂载通用的逻辑节点");
  // A skeleton that is already set wins over the search.
  if (!SpineAnim) SpineAnim = object().FindBelow<engine::Skeleton>();
  if (actorSequence) icon_ = actorSequence->ActorIcon();
  // Mass and scale are noted as they are here, because a fight changes both: ChangeRigidbodyMass
  // goes back to this mass, SetData and Powerful start from this scale.
  if (rgdb2d) originalMass = rgdb2d->mass;
  originScale = object().LocalScale();
}

void Enemy::OnInitPool() {
  ActorBase::OnInitPool();
  // Paired with the decrement in OnReleasePool.
  ++BattleEntityPool::Instance()->nEnemyActiveNums;
  ResetLife();
  // Assigns only the EnemyLife part of the object, which puts all its fields back to their
  // defaults at once. State that must not outlive one life belongs there; the members around this
  // line are outside it and have to be cleared one by one.
  static_cast<EnemyLife&>(*this) = {};
  DeadDrops.clear();
  FuryBuffs.clear();
  triggers_.Clear();
  moveLayer = Const::TableDefine::MoveLayer::FloorAndInAir;
  if (actorCollider) Radius = actorCollider->radius;
  atkTime = IntervalTime(Const::GetTableFloatConst(Const::TableDefine::ConstType::HeroHurtInterval) / 1000);
  atkPetTime = atkTime;
  object().SetAngle(0);  // it may have died while it was whirled through the air
  SetSimulated(true);
  TakeQuad();
}

// The counterpart of OnInitPool. The weapon control, the detector and the battle may each be
// missing, so they are checked first. The base class is released last, after the enemy's own
// parts, just as it is initialised first.
void Enemy::OnReleasePool() {
  --BattleEntityPool::Instance()->nEnemyActiveNums;
  IsDead = true;
  buff.Clear();
  BossStopAudio();
  if (weaponControl) weaponControl->ClearEquipWeapon();
  if (auto* detector = object().Find<RangeDetect>()) detector->ClearCircle();
  LeaveField();
  EndFlash();
  renderHandle.Delete();
  cloneImage.Delete();
  SetSimulated(false);
  ActorBase::OnReleasePool();
}

// Whatever made it leave, no list of the battle keeps it.
void Enemy::LeaveField() {
  // Without a battle there are no lists to leave, and InBattle has nothing to look in.
  if (!Battle::Instance()) return;
  Targets& targets = InBattle<Targets>();
  targets.RemoveVisibleEnemy(this);
  // Boss and elite lists are chosen by the same actorType with which SetData entered it, so the
  // type must not change in between.
  if (actorType == ActorType::EnemyBoss) targets.DeleteBoss(this);
  if (actorType == ActorType::EnemyEliteEx) targets.DeleteElite(this);
}

// A parked enemy costs nothing in physics and animation.
void Enemy::SetSimulated(bool on) {
  if (rgdb2d) rgdb2d->simulated = on;
  if (SpineAnim) SpineAnim->SetEnabled(on);
  if (animator) animator->SetEnabled(on);
  if (actorSequence) actorSequence->SetEnabled(on);
}

// ---- Set-up

void Enemy::SetStationData(bool useFixedPos, Vec2 direction) {
  UseFixedPos = useFixedPos;
  moveDir = direction;
}

// Fills the enemy for one life, and the order matters: InitNumbers sets the plain values, the
// level's rules multiply them, Weaken cuts the result, and only then are the base values taken. It
// joins the lists of bosses and elites near the end, when its numbers stand. False means that it
// has gone back to the pool and the caller must not use it.
bool Enemy::SetData(Row<DREnemy> row, Row<DRWaves> wave, ActorType type, const IntList& drops,
                    const SpawnInfo& info) {
  if (!row || !wave || !Battle::Instance() || !TheBattle().controlHero) {
    ReleasePool();
    return false;
  }
  Battle& battle = TheBattle();
  ActorId = battle.GetActorId();
  spawninfo = info;
  tableData = row;
  wavesTable = wave;
  actorType = type;
  ai = AI(row->AI);
  moveType = EnemyMoveType(row->MoveType);
  moveLayer = row->MoveLayer;
  shellproof = Lists(row->Peculiarity, EnemyPeculiarity::Bulletproof);
  cannotSearch = Lists(row->Peculiarity, EnemyPeculiarity::CannotSearch);
  TargetHero = battle.controlHero;
  TargetWall = battle.wall;
  bookDmgUp = InBattle<HandbookBonuses>().HandbookEnemyDmgUp(row->GuideListId);
  // originalDrops keeps what the spawn gave; DeadDrops adds the row's own. With {1} from the spawn
  // and {2, 3} in the row, it drops from {1, 2, 3}.
  originalDrops = drops;
  DeadDrops = drops;
  DeadDrops.insert(DeadDrops.end(), row->Drop.begin(), row->Drop.end());
  // {0, 205} means a change into 205 at its death, {15, 205} a change after a time of 15. A
  // shorter list or a negative first entry means no change.
  if (row->ChangingTime.size() >= 2 && row->ChangingTime[0] >= 0) {
    changeType = row->ChangingTime[0] == 0 ? Henshin::Dead : Henshin::Time;
    changeIDTime = float(row->ChangingTime[0]);
    changeID = row->ChangingTime[1];
  }

  InitNumbers();
  SetShildValue(row->Shield);
  InitLevelBuffData();
  Weaken();
  // Powerful takes its shares from these two, so they must already contain the level's rules and
  // the weakening.
  baseMaxHp = _maxHp;
  baseAtk = _atk;
  ExpectHp = Hp;
  InitEnemyTriggerSkillData();
  InitWeapons();

  // Takes back the growth that Powerful gave it in an earlier life.
  object().SetLocalScale(originScale);
  if (ArtScaleRoot) ArtScaleRoot->SetLocalScale(1);
  if (logicRoot) logicRoot->InitRoot(*this);
  BeginDebut();
  BossPlayAudio(BossAudioType::Enter);
  IsInitData = true;

  if (type == ActorType::EnemyEliteEx) InBattle<Targets>().AddElite(this);
  if (type == ActorType::EnemyBoss) {
    InBattle<Targets>().AddBoss(this);
    InBattle<Targets>().RemoveCreateBoss(row->Id);
  }
  CheckNewEnemy(row);
  return true;
}

void Enemy::InitNumbers() {
  const EnemyStrength strength = StrengthInBattle(*tableData, *wavesTable);
  Hp = _maxHp = strength.hp;
  _atk = strength.atk;
  _speed = tableData->Speed * wavesTable->SpeedGrow;
  Weight = tableData->Weight;
  // A MoveDef of 25 adds 0.25, and the sum stops at 1: a weight of 0.9 becomes 1, not 1.15.
  if (const auto floor = InBattle<TowerRun>().curTowerTable)
    Weight = std::min(Weight + float(floor->MoveDef) / 100, 1.0f);
}

void Enemy::InitLevelBuffData() {
  // Each call works on the result of the one before, so factors multiply: 1.5 and then 2 make 3.
  // Hit points are cut and attack is rounded: at a factor of 1.6, 11 hit points become 17 and an
  // attack of 11 becomes 18. Hp is refilled to the new maximum, which never falls below 1.
  const auto strengthen = [this](float hpFactor, float atkFactor) {
    Hp = _maxHp = std::max<int64_t>(1, MulTrunc(hpFactor, _maxHp));
    _atk = MulRound(atkFactor, _atk);
  };
  // These two also depend on the kind of enemy, so the loop only notes them and they are applied
  // once after it. If GrowingCrises is listed twice, the later value counts.
  float growingCrises = 0;
  bool veteran = false;
  for (const LevelBuffData& rule : InBattle<LevelBuffs>().Datas) {
    // A Param1 of 30 is a share of 0.3. Some rules below take Param1 as it stands instead.
    const float share = rule.Param1 / 100;
    switch (rule.type) {
      case LevelBuffType::GunHardHide:
        ActorBase::SetData(ActorAttribute::BulletShapeRate, Origin::LevelCopy, rule.Param1);
        break;
      case LevelBuffType::CrossFire:
        EnemyBulletDmgUp = share;
        break;
      case LevelBuffType::DangerEverywhere:
        atkUpRate30S = share;  // few live so long: who comes later has gained already
        // The gain grows by the same step for each period: a share of 0.1 and a period of 30 give
        // a factor of 1.3 at a fight time of 90.
        strengthen(1, 1 + share * float(TheBattle().FightTime() / int32_t(atkUpTime.period)));
        break;
      case LevelBuffType::GrowingCrises:
        growingCrises = rule.Param1;
        break;
      case LevelBuffType::VeteranSoldiers:
        veteran = true;
        break;
      case LevelBuffType::Rage:
        _speed *= 1 + share;
        break;
      case LevelBuffType::Evolution:
        strengthen(share + 1, share + 1);
        break;
      case LevelBuffType::SuperDefense:
        SetShildValue(Trunc(rule.Param1));
        break;
      case LevelBuffType::GiveDyingKicks:
        // Only noted here; InitWeapons equips it, so it has to run after this method.
        levelBuffDeadSkill = Trunc(rule.Param1);
        break;
      case LevelBuffType::SuperImpact:
        CollisionAtkUp = share;
        break;
      case LevelBuffType::NeverRetreat:
        neverRetreat = true;
        break;
      default:
        break;
    }
  }
  const int32_t created = TheBattle().enemiesSpawn->TotleNormalEnemyCount;
  // The counts 20, 40, 60 and so on bring a tougher one. Zero has to be excluded, as it is
  // divisible by 20 too.
  if (actorType == ActorType::EnemyNormal && growingCrises > 0 && created > 0 &&
      created % kGrowingCrisesEvery == 0)
    strengthen(growingCrises, 1);
  if (veteran && (actorType == ActorType::EnemyElite || actorType == ActorType::EnemyEliteEx))
    strengthen(kVeteranFactor, kVeteranFactor);
  // EntityMoveSpeedRate stays 0: a buff that changes it by a share adds the value that is here.
  ActorBase::SetData(ActorAttribute::EntityMoveSpeed, Origin::Base, _speed);
}

// After the level's rules, which set its hit points anew. It comes unhurt: some bonuses ask for that, and
// healers would give back what is missing.
void Enemy::Weaken() {
  const float share = InBattle<LevelEffects>().LevEff_EnemyWeaken / 100;
  // The loss is cut to a whole number: at 30 percent, 1001 hit points lose 300 and keep 701, and
  // an attack of 15 loses 4 and keeps 11.
  Hp = _maxHp -= Trunc<int64_t>(share * float(_maxHp));
  _atk -= Trunc(share * float(_atk));
}

// Summons do not, or an enemy that splits would never stop splitting.
bool Enemy::CarriesModeEffects() const {
  const Battle& battle = TheBattle();
  const bool hasEffects = battle.IsTowerMode() || battle.IsRuinsMode() || battle.IsGoldMode();
  return hasEffects && actorType != ActorType::EnemySummon;
}

void Enemy::InitEnemyTriggerSkillData() {
  triggers_.Add(tableData->TriggerSkill, tableData->TriggerSkillValue);
  // A guild boss gets the random effects as well, but not the fury weapons on arrival, which are
  // for CarriesModeEffects alone.
  if (CarriesModeEffects() || IsGuildModelBoss())
    for (const auto& effect : InBattle<EnemyEffects>().RandomEnemyEffects)
      triggers_.Add(effect->TriggerSkill, effect->TriggerSkillValue);
  if (CarriesModeEffects()) triggers_.Add(InBattle<EnemyEffects>().FuryWeapons(), kOnArrival);
  if (!IsGuildModelBoss()) return;
  // Comes after the additions, since it changes the value of a skill: param1 names the skill and
  // param2 is its new value.
  for (const auto& effect : InBattle<GuildFight>().CurGuildBossEffect)
    if (effect->Id == kGuildThresholdEffect) triggers_.SetValue(Trunc(effect->param1), effect->param2);
}

// Who is still out of sight joins in when it arrives, after all other effects: once it rages, it takes no
// more buffs.
void Enemy::EnemyFuryTrigger(const IntList& weaponIds) {
  if (!weaponControl) return;
  // An enemy that has already arrived, or that does not carry the mode's effects, fires the
  // weapons at once.
  if (CarriesModeEffects() && triggers_.Emerging()) return triggers_.Add(weaponIds, kOnArrival);
  for (int32_t id : weaponIds) weaponControl->ManualTriggerWeapon(id);
}

// Equips weapons before they are needed. Fury weapons are fired here only for enemies without the
// mode's effects; for the others InitEnemyTriggerSkillData has already put them among the
// triggers, and firing them here would bring them twice.
void Enemy::InitWeapons() {
  if (!weaponControl) return;
  EnemyWeaponControler& weapons = *weaponControl;
  weapons.InitCommandWeapon(tableData->ComboSkill);
  for (int32_t id : tableData->Skill) weapons.EquipWeaponASync(id);
  for (int32_t id : tableData->TriggerSkill) weapons.EquipWeaponASync(id, {}, true);
  const EnemyEffects& effects = InBattle<EnemyEffects>();
  if (CarriesModeEffects())
    for (int32_t id : effects.GetTowerEffectWeapons()) weapons.EquipWeaponASync(id, {}, true);
  else
    for (int32_t id : effects.FuryWeapons()) weapons.ManualTriggerWeapon(id);
  // Loaded at its death, this one would come too late.
  if (levelBuffDeadSkill > 0) weapons.EquipWeaponASync(levelBuffDeadSkill, {}, true);
}

void Enemy::BeginDebut() {
  PlaySeqAnimation(kMoveAnimation);
  // Without a debut action it walks at once and `god` is left alone.
  if (tableData->DebutAction.empty()) {
    if (!animator) return;
    animator->Play(kMoveAnimation);
    animator->Set(AnimatorSurviveParam, true);
    return;
  }
  // Stays on until the timer below ends it, in the same step that starts the walk.
  god = true;
  PlayUseAnimation(tableData->DebutAction, true);
  CallAfter(DebutActionTime, [this] {
    god = false;
    PlayUseAnimation(AnimatorWalkState, false);
  });
}

void Enemy::SetGMHP(float factor) { App::State<EnemyHpCheat>().factor = factor; }

SpawnInfo Enemy::ComesBackAs() const {
  // Starts from the original spawn data, so whatever is not replaced below comes back unchanged.
  SpawnInfo info = spawninfo;
  info.respawn = true;
  // ActorPosCache lies Height above the position that a spawn expects.
  info.pos = ActorPosCache - Vec2{0, Height};
  // Zero is kept for a transformation; otherwise at least 1 is passed on, so that an enemy with no
  // hit points left is not mistaken for one.
  info.hp = isHenshing ? 0 : std::max<int64_t>(Hp, 1);
  info.shield = ShieldAmount;
  return info;
}

// ---- Properties

int32_t Enemy::waveID() const { return wavesTable->Id; }
// TypeID and EnemyName also answer before SetData has given it a row; waveID and ActorKnifeType
// need the rows.
int32_t Enemy::TypeID() const { return tableData ? tableData->GuideListId : -1; }
int32_t Enemy::ActorKnifeType() const { return tableData->KnifeType; }
Object* Enemy::AtkTarget() const { return TargetHero ? &TargetHero->object() : nullptr; }

const std::string& Enemy::EnemyName() const {
  // Static, because the method returns a reference that has to outlive the call.
  static const std::string none;
  return tableData ? tableData->name : none;
}

float Enemy::getBuffAdditionValue(ActorAttribute type) const {
  // A value of 50 with a buff share of 0.2 gives 60.
  return GetData(type) * (1 + buff.GetBuffData(type));
}

// Flat bonuses are added before the share, and slowing comes after both: an own speed of 2, a
// bonus of 0.5 and a share of 0.2 make 1.2 * 2.5 = 3, and a slowdown of 0.5 leaves 1.5. MaxSpeed
// is applied last, so no buff gets past it. Any factor of 0 in the first line stops an enemy
// without flat bonuses.
float Enemy::Speed() const {
  const float own = _speed * ModifySpeed * speedHold * tempChangeSpd * ExternalitySpeed();
  if (buff.GetBuffs().empty()) return std::min(MaxSpeed, own);
  const float factor = 1 + buff.GetBuffData(ActorAttribute::EntityMoveSpeedRate);
  const float buffed = factor * (buff.GetBuffData(ActorAttribute::EntityMoveSpeed) + own);
  return std::min(MaxSpeed, buffed * buff.SpeedSlowDown());
}

int32_t Enemy::Atk() const {
  // The sum stops at the limit of the type instead of wrapping round. The share then rounds up:
  // 100 + 10 with a rate of 0.25 gives 137.5, so 138.
  const int32_t sum = AddSaturated(Trunc(GetData(ActorAttribute::Ap)), ActorBase::Atk());
  return MulCeil(1 + buff.GetBuffData(ActorAttribute::ApRate), sum);
}

void Enemy::ChangeRigidbodyMass(float mass) {
  // A mass of -1 asks for the one noted in OnShow.
  if (rgdb2d) rgdb2d->mass = mass == -1 ? originalMass : mass;
}

void Enemy::Powerful(float hpUp, float atkUp, float shapeUp, int32_t growCount) {
  // Shares are taken from the base, so repeated calls add up evenly: two calls with 0.1 on a base
  // of 1000 give 1200, not 1210. The product is formed in double because a float cannot hold large
  // hit points exactly. Only the maximum rises here, not Hp.
  _maxHp += Trunc<int64_t>(double(hpUp) * double(baseMaxHp));
  _atk += MulTrunc(atkUp, baseAtk);
  // Unlike the numbers above, the size is set anew from the whole count: a growCount of 3 with
  // 0.05 gives 1.15 times the original scale.
  object().SetLocalScale(originScale * (float(growCount) * shapeUp + 1));
}

void Enemy::ChangeWeapon(int32_t weaponId) {
  if (weaponControl) weaponControl->EquipWeaponASync(weaponId);
}
