// A weapon's frame: cooldown, range check, launch and target search.
#include "battle/choices/choose_skill_mgr.h"
#include "battle/enemies/enemy.h"
#include "battle/modes/ruins_run.h"
#include "battle/scene/battle_cheats.h"
#include "battle/scene/targets.h"
#include "battle/units/hero.h"
#include "battle/units/wall.h"
#include "battle/weapons/base_weapon.h"
#include "engine/assets/resources.h"
#include "engine/render/line.h"
#include "framework/skill_ids.h"
#include "tables/task_tables.h"
#include "util/contains.h"
#include "util/random.h"

namespace {

// The column Target.TargetType.
enum class TargetType {
  NearestToWall = 1,
  FarthestFromWall = 2,
  MostHp = 3,
  LeastHp = 4,
  NearestToOwner = 5,
  FarthestFromOwner = 6,
  Random = 9
};

constexpr float kStartCooldownLeft = 0.5f;
constexpr int32_t kLightningBurstStacks = 10;

// A line range becomes a level segment 100 units wide at the height CanLaunch() compares with.
// Otherwise 72 points go round the origin, and the caller's `closed` flag joins the last to the
// first.
std::vector<Vec2> RangeOutline(AttackRangeType type, float range) {
  constexpr float kHalfLine = 50;
  constexpr int kDegreesPerPoint = 5;
  if (type == AttackRangeType::Line) return {{-kHalfLine, range}, {kHalfLine, range}};
  std::vector<Vec2> points;
  for (int degrees = 0; degrees < 360; degrees += kDegreesPerPoint)
    points.push_back(engine::Direction(float(degrees)) * range);
  return points;
}

TargetList ListOf(IAtkable* target) { return target ? TargetList{target} : TargetList(); }

}  // namespace

// ---- The frame

void BaseWeapon::Update() {
  if (Disable || !tableData || !Battle::Instance()) return;
  UpdateAlways();
  // Until its first CustomEmitter() call a trigger weapon counts nothing. Only UpdateAlways() runs
  // for it before then.
  if (!MainWeapon() || (isTriggerWeapon && !isWeaponTriggered)) return;
  const bool owner_dead = owner() && owner()->IsDead;
  // Set before the return below, so that the indicator vanishes when the owner dies and comes back
  // if he lives again.
  if (direction) direction->object().SetActive(!owner_dead);
  if (owner_dead || TheBattle().GameOver) return;
  Loop();
  // UpdateWeapon() moves the clock itself, but a time stop ends the frame before that call, so the
  // step is added here, once per frame at most. A stunned hero gets it in neither place, which
  // puts off his scheduled times by the length of the stun.
  if (IsTimeStop() && !OwnerStunned()) clock_ += Now().step;  // cooldowns run on
  if (stopEmitter || IsTimeStop() || InBattle<BattleCheats>().SkillsDisabled()) return;
  RunFrame();
}

void BaseWeapon::RunFrame() {
  UpdateWeapon();
  CustomUpdate();
}

void BaseWeapon::UpdateWeapon() {
  if (weaponActor == WeaponActorType::Enemy) return;  // its weapon set fires it
  const float full = RealCoolDown();
  UpdateCurCooldown(CurCooldownType::Up);
  ReportCooldown(full);
  if (OwnerStunned()) return;
  const double now = clock_ += Now().step;
  // With nobody in range the time stays in the past, and the attack begins on the first frame that
  // finds an enemy.
  if (now >= next_atk_anim_time && CanLaunch()) {
    // With a full cooldown of 2 seconds, AttackAnimAhead 0.3 and atk_anim_duration 0, an attack
    // that begins at 10 launches at 10.3, and the next may begin at 12. `full` was read before
    // Launch() clears tempCooldownRate, so that discount still counts in this wait.
    next_atk_anim_time = now + full + atk_anim_duration;
    next_launch_time = now + AttackAnimAhead;
    reset_cooldown_time = now + atk_anim_duration;
    if (owner() && weaponActor != WeaponActorType::Tower) owner()->PlayHeroAttackAnim({});
    PlayAttackAnim();
  }
  if (now >= reset_cooldown_time) {
    // kNever marks the step as done until the next attack. With the old time left in place the
    // count would return to 0 on every frame.
    reset_cooldown_time = kNever;
    _curCooldown = 0;
  }
  if (now >= next_launch_time) {
    next_launch_time = kNever;
    Launch();
  }
  if (!IsAttacking()) AttackFinished();
}

bool BaseWeapon::IsTimeStop() const {
  const Battle& battle = TheBattle();
  return battle.IsBattleTimeStop && !Contains(battle.NotTimeStopHeros, tableData->Role);
}

// Frames in a time stop take nothing off the wait, and it cannot end during one even when no time
// is left. The tolerance keeps a rounding remainder from costing one more frame.
Task<> BaseWeapon::OwnTime(float seconds) {
  do {
    co_await NextStep();
    if (!IsTimeStop()) seconds -= Now().step;
  } while (seconds > kFrameRounding || IsTimeStop());
}

bool BaseWeapon::OwnerStunned() const { return HeroOwned() && owner()->buff.IsVertigoBuff(); }

bool BaseWeapon::CanEmitter() const {
  return Owner(*this) && object().ActiveInTree() && owner() && (DeadCanUse || owner()->Alive());
}

// A circle is measured from the origin of the field, not from the weapon. Otherwise only the
// height of the enemy nearest to the wall counts: with a trigger range of 8, one at y 7.5 allows
// the launch wherever it stands sideways. The 0 reserves no damage, since nothing is fired yet.
bool BaseWeapon::CanLaunch() {
  Targets& targets = InBattle<Targets>();
  if (AttackRangeType(tableData->AttackRangeType) == AttackRangeType::Circle)
    return targets.GetNearestEnemy(Vec2(), AttackType(), triggerRange());
  const IAtkable* lowest = NearestEnemy(0);
  return lowest && lowest->ActorPosCache.y < triggerRange();
}

// ---- Cooldown

void BaseWeapon::UpdateCurCooldown(CurCooldownType type, float seconds) {
  // An amount of 0 or less means this frame's step. A stun holds up only the counting up; Down
  // still takes effect.
  if (seconds <= 0) seconds = Now().step;
  if (type == CurCooldownType::Down)
    _curCooldown -= seconds;
  else if (!OwnerStunned())
    _curCooldown += seconds;
}

void BaseWeapon::ReportCooldown(float full) const {
  if (mainWeapon && CoolDownCallback) CoolDownCallback(_curCooldown, full);
}

void BaseWeapon::SetCurCooldown(float elapsed) {
  // The base cycle fires by next_atk_anim_time and not by the count, so both must move together.
  // With a full cooldown of 2 and 1.5 elapsed, the next attack may begin 0.5 seconds later on the
  // weapon's clock.
  _curCooldown = elapsed;
  next_atk_anim_time = clock_ + RealCoolDown() - elapsed;
}

bool BaseWeapon::IsAttacking() const {
  const auto pending = [](double time) { return time > 0 && time < kNever; };
  return pending(next_launch_time) || pending(reset_cooldown_time);
}

void BaseWeapon::ReadyIn(float seconds) {
  ready_in_ = seconds;
  if (!IsAttacking()) AttackFinished();
}

void BaseWeapon::AttackFinished() {
  // The full cooldown is read when the request is applied, not when it was made. ReadyIn(5) at a
  // full cooldown of 2 gives an elapsed time of -3, which puts the next attack 5 seconds ahead.
  if (ready_in_) SetCurCooldown(RealCoolDown() - *ready_in_);
  ready_in_.reset();
}

void BaseWeapon::StartCooldown() { ReadyIn(kStartCooldownLeft); }

// ---- Launching

void BaseWeapon::Launch() {
  if (weaponActor != WeaponActorType::Enemy) PlayEmitSound();  // an enemy's skill sounds when it acts
  // The order matters: the statistics take the cooldown with its temporary discount, and the
  // discount is gone before Emitter(), so one granted there lasts until the next launch.
  TotalCD += cooldown();
  tempCooldownRate = 0;
  ++launches_;
  Emitter();
  CheckRuinsBuff();
}

// In the ruins every launch of a lightning weapon charges its hero. A full charge readies all heroes.
void BaseWeapon::CheckRuinsBuff() {
  if (!TheBattle().IsRuinsMode() || !HeroOwned() || !HasDamageType(WeaponAttributeType::Lighting)) return;
  const ChooseSkillMgr& run = ChooseSkillMgr::Instance();
  if (!run.HasBonus(Const::SkillType::Ruins_120019)) return;
  const int32_t buff_id = InBattle<RuinsRun>().FastLightningBuffId;
  owner()->AddBuffCustom(buff_id, this);
  BuffData* charge = owner()->buff.GetTargetBuff(buff_id);
  if (!charge || charge->CurOverlayTimes < kLightningBurstStacks) return;
  // The charge is used up even when the bonus that readies the heroes is missing.
  owner()->DeleteBuff(charge);
  if (!run.HasBonus(Const::SkillType::Ruins_120020)) return;
  for (BaseWeapon* weapon : HeroWeapons()) weapon->ReadyIn(0);
}

std::vector<BaseWeapon*> BaseWeapon::HeroWeapons() {
  std::vector<BaseWeapon*> weapons;
  for (const Ref<Hero>& hero : TheBattle().heroes)
    if (BaseWeapon* weapon = hero ? hero->FirstWeapon() : nullptr) weapons.push_back(weapon);
  return weapons;
}

void BaseWeapon::CustomEmitter(bool deadUse, std::function<void()> shootComplete) {
  DeadCanUse = deadUse;
  // The first call passes whatever the count. A refused call drops shootComplete without running
  // it.
  if (isTriggerWeapon && isWeaponTriggered && _curCooldown < RealCoolDown()) return;
  _curCooldown = 0;
  isWeaponTriggered = true;
  // Use on death skips the animation and launches within this call; the animated way waits at
  // least a frame.
  if (isWeaponPlayAtkAni && !deadUse) return Spawn(PlaySkillAction(std::move(shootComplete)));
  Launch();
  if (shootComplete) shootComplete();
}

Task<> BaseWeapon::PlaySkillAction(std::function<void()> shootComplete) {
  if (Enemy* enemy = owner() ? owner()->AsEnemy() : nullptr) enemy->PlayEnemyAttackAni();
  co_await OwnTime(AttackAnimAhead);
  // The count may have gone on during the wait, and the cooldown has to run from the launch.
  _curCooldown = 0;
  Launch();
  if (shootComplete) shootComplete();
}

bool BaseWeapon::UpdateEnemyUseTime() {
  if (TheBattle().GameOver) return false;
  _curCooldown += Now().step;
  // While no enemy is in range the count is kept, so the skill is due on the first frame that
  // finds one. When this returns true, the cooldown is already spent.
  if (_curCooldown < RealCoolDown() || !CanLaunch()) return false;
  _curCooldown = 0;
  return true;
}

// ---- Targets

IAtkable* BaseWeapon::NearestEnemy(int32_t reserve) const {
  return InBattle<Targets>().GetNearestEnemy(AttackType(), reserve);
}

IAtkable* BaseWeapon::RandomEnemy(int32_t reserve) const {
  return InBattle<Targets>().GetRandomEnemy(AttackType(), reserve);
}

TargetList BaseWeapon::GetSearchTargetEnemys(int32_t targetID, int32_t dmg) const {
  if (targetID == 0 && !tableData->Target.empty()) targetID = tableData->Target.front();
  const auto row = Utils::Table::Load<DRTarget>(targetID);
  if (!row) return {};
  Targets& targets = InBattle<Targets>();
  const Vec2 wall = TheBattle().wall ? TheBattle().wall->WPosition() : Vec2();
  const Vec2 shooter = owner() ? owner()->WPosition() : Position();
  TargetList found;
  switch (TargetType(row->TargetType)) {
    case TargetType::NearestToWall:
      found = targets.GetNearestEnemys(wall, row->TargetData, AttackType());
      break;
    case TargetType::FarthestFromWall:
      found = targets.GetFarthestEnemys(wall, row->TargetData, AttackType());
      break;
    case TargetType::MostHp:
      found = ListOf(targets.GetHpHighestEnemy());
      break;
    case TargetType::LeastHp:
      found = ListOf(targets.GetHpLowestEnemy());
      break;
    case TargetType::NearestToOwner:
      found = targets.GetNearestEnemys(shooter, row->TargetData, AttackType());
      break;
    case TargetType::FarthestFromOwner:
      found = targets.GetFarthestEnemys(shooter, row->TargetData, AttackType());
      break;
    case TargetType::Random:
      found = ListOf(RandomEnemy(0));
      break;
  }
  // Only a single target gets its damage reserved. The Random case passes 0 above, so that nothing
  // is reserved twice.
  if (found.size() == 1) Targets::ComputeEnemyExpectHp(found.front(), dmg < 1 ? damage() : dmg);
  return found;
}

Vec2 BaseWeapon::GetSearchTargetEnemyPos(int32_t targetID, int32_t dmg) const {
  const TargetList found = GetSearchTargetEnemys(targetID, dmg);
  return found.empty() ? GetRandomPos() : Targets::GetEnemysCenterPos(found);
}

Vec2 BaseWeapon::GetRandomPos() {
  constexpr Vec2 kMiddle{0, 7.5f}, kHalfSize{3, 4.5f};
  return Utils::RandomRectPos(kHalfSize.x, kHalfSize.y, kMiddle);
}

float BaseWeapon::GetEmitterAngle(float totalAngle, float count) {
  if (count < 2) return 0;
  // On a full circle the last line would fall on the first, so there are as many gaps as lines: 4
  // lines stand 90 degrees apart at 360, but 20 at 60.
  return totalAngle / (totalAngle >= 360 ? count : count - 1);
}

Vec2 BaseWeapon::Dir() const {
  if (direction) return direction->Dir().Normalized();
  LogError("DirectionInstruct is null");
  return {};
}

uint32_t BaseWeapon::TargetMask() const {
  return HeroOwned() ? Const::Layer::EnemyLayerMask : Const::Layer::HeroLayerMask;
}

void BaseWeapon::RenderRangeLine(bool show) {
  if (show && !attack_range_line)
    attack_range_line =
        App::State<engine::Resources>().Get("Weapon/CheckRange").New(&object()).Get<engine::Line>();
  if (!attack_range_line) return;
  attack_range_line->SetEnabled(show);
  if (!show) return;
  // The range is measured on the field, whatever the owner's position and size.
  const auto type = AttackRangeType(tableData->AttackRangeType);
  if (type != AttackRangeType::Circle && type != AttackRangeType::Line) return;
  const engine::Transform2D to_local = attack_range_line->object().World().Inverse();
  const Vec2 centre = HeroOwned() ? Vec2() : Position();
  attack_range_line->closed = type == AttackRangeType::Circle;
  attack_range_line->points = RangeOutline(type, triggerRange());
  for (Vec2& point : attack_range_line->points) point = to_local * (centre + point);
}
