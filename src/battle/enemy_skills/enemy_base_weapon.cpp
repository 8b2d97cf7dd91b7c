/*
 * Carries a skill from its asset to its action and cleans up after it. GetData() loads the asset,
 * CanLaunch() tests the range, and Emitter() leads through ProcessEmitter() to the Shoot() of the
 * kind. Actions that take time run as tasks on the skill's own clock and ask again after a wait
 * whether they may go on. What the skill shows is listed in kept_, and its grip on the owner is
 * noted in holds_; Interrupt() undoes both when the owner dies or the skill is destroyed.
 */
#include "battle/enemy_skills/enemy_base_weapon.h"

#include "battle/core/factors.h"
#include "battle/effects/play_through.h"
#include "battle/effects/warnings.h"
#include "battle/enemies/enemy.h"
#include "battle/enemy_skills/enemy_weapon_controler.h"
#include "battle/modes/guild_fight.h"
#include "battle/projectiles/hits.h"
#include "battle/scene/happenings.h"
#include "battle/scene/summons.h"
#include "battle/scene/targets.h"
#include "battle/units/wall.h"
#include "engine/assets/resources.h"
#include "framework/enumerations/battle.h"
#include "framework/paths.h"
#include "tables/guild_tables.h"
#include "util/geometry.h"
#include "util/random.h"

namespace {

constexpr int32_t kBossBuffEffect = 4;  // GuildBossEffect.type

void PlaceWarning(CircleWarning& warning, float radius, Vec2 position) {
  warning.SimpleSetPos(position, false);
  // The scale is the diameter: a radius of 1.5 gives 3.
  warning.object().SetLocalScale(2 * radius);
}

}  // namespace

// ---- Set-up

Enemy* EnemyBaseWeapon::enemy() const { return owner() ? owner()->AsEnemy() : nullptr; }

// The asset is read at once, so that a skill that is loaded for a trigger can fire when it arrives.
void EnemyBaseWeapon::GetData() {
  if (!tableData->EnemyWeaponData.empty()) {
    auto& resources = App::State<engine::Resources>();
    const std::string folder(Const::Path::PrefabEntity::EnemyWeaponDataPath);
    const std::string path = Const::Path::TemplateAt(folder + "/" + tableData->EnemyWeaponData);
    // A named asset that does not exist is passed on as an empty prefab; the template's asset is
    // not used in its place. A row without a name leaves the template's asset alone.
    SetData(resources.Has(path) ? resources.Get(path) : engine::Prefab());
  }
  // These two run even without an asset, so they must cope with a null BaseData(). The boss
  // effects have to come before OnData(), which reads them.
  InitBaseData(BaseData());
  GuildBossEffect();
  if (BaseData())
    OnData();
  else
    OnWrongData();
}

void EnemyBaseWeapon::ReportWrongData(std::string_view dataClass) const {
  LogError("Weaon数据表没有" + std::string(dataClass) + " ID:" + std::to_string(ID()));
}

void EnemyBaseWeapon::GuildBossEffect() {
  if (!TheBattle().IsGuildMode() || !enemy() || enemy()->GetType() != ActorType::EnemyBoss) return;
  bossEffects.clear();
  for (const Row<DRGuildBossEffect>& row : InBattle<GuildFight>().CurGuildBossEffect) {
    // Buff rows are listed too. The pointers are borrowed from the fight's rows and must not be
    // used after those are gone.
    bossEffects.push_back(&*row);
    if (row->type == kBossBuffEffect) enemy()->AddBuffCustom(Trunc(row->param1), this);
  }
}

void EnemyBaseWeapon::SyncDamage() {
  // Outside a guild fight the damage stays as it was. Kinds call this just before they fire, so
  // that the owner's attack of that moment counts.
  if (Battle::Instance() && TheBattle().IsGuildMode()) _damage = OfAttack(weaponDmgParam, dmgParam);
}

float EnemyBaseWeapon::useDurationTime() const {
  // The warning is part of the use: a UseTime of 2 and a warningTime of 0.5 make 2.5 seconds.
  const EnemyWeaponData* data = BaseData();
  return data ? data->UseTime[0] + data->warningTime : 0;
}

// ---- Launching

bool EnemyBaseWeapon::IsTimeStop() const { return enemy() ? enemy()->HeldUp() : BaseWeapon::IsTimeStop(); }

bool EnemyBaseWeapon::CanLaunch() {
  // InReach() and ReachesWall() use the wall, the row and the owner without asking, so these tests
  // must stay in front of them.
  if (!Battle::Instance() || TheBattle().IsGoldMode() || !TheBattle().wall || !tableData || !owner())
    return false;
  return IsSkillRangeEnter = InReach();
}

bool EnemyBaseWeapon::InReach() const {
  return ReachesWall() || InBattle<Summons>().Within(owner()->HeadPos(), tableData->AttackRange);
}

bool EnemyBaseWeapon::ReachesWall() const {
  // Only the height counts, not the sideways distance: a head at 5 and a wall at 1.5 are 3.5
  // apart. An enemy below the wall's position gives a negative number and is in reach whenever the
  // range is not negative.
  return owner()->HeadPos().y - TheBattle().wall->WallPos().y <= tableData->AttackRange;
}

void EnemyBaseWeapon::CustomUpdate() {
  // The cooldown of a trigger weapon stands still until it has been triggered.
  if (isTriggerWeapon && isWeaponTriggered) _curCooldown += Now().step;
}

void EnemyBaseWeapon::Emitter() {
  // WantsToCast() comes last because it may roll a chance, which should not be spent on a cast
  // that cannot happen.
  if (BaseData() && CanEmitter() && WantsToCast()) ProcessEmitter(*BaseData());
}

void EnemyBaseWeapon::ReportUse() const {
  Report(Happening::EnemySkill, ID(), owner());
  PlayEmitSound();
}

void EnemyBaseWeapon::ProcessEmitter(const EnemyWeaponData& data) {
  ReportUse();
  // A hold needs an animation, the Hold flag and a positive duration. HoldFor() ends it after that
  // time, while Shoot() follows at once and does not wait for it.
  if (!data.AnimName.empty() && owner()) {
    PlayAnimation(data.AnimName, data.ForcePlayAnim);
    if (data.Hold && data.skillTime > 0) Spawn(HoldFor(data.skillTime));
  }
  Shoot(data.skillTime);
}

void EnemyBaseWeapon::HoldOwner(bool hold) {
  // SetHold() is called only when holds_ changes, so repeated calls count once and a skill cannot
  // end a hold that another one began. Without an owner holds_ keeps its value.
  if (owner() && std::exchange(holds_, hold) != hold) owner()->SetHold(hold);
}

Task<> EnemyBaseWeapon::HoldFor(float seconds) {
  HoldOwner(true);
  co_await OwnTime(seconds);
  // Does nothing if Interrupt() or FreeOwner() has ended the hold in the meantime.
  HoldOwner(false);
  ResetAnimation();
}

void EnemyBaseWeapon::Shoot(float skillTime) {
  if (skillTime <= 0) HoldOwner(false);
}

bool EnemyBaseWeapon::Rolls(int32_t percent) { return percent > 0 && Utils::Probability(percent, 100); }

Hits EnemyBaseWeapon::Neighbours(int32_t count, float radius) const {
  constexpr int32_t kGround = Const::TableDefine::MoveLayer::Floor;
  return Hits::From(InBattle<Targets>().GetPosAroundTargets(owner(), count, radius, kGround));
}

void EnemyBaseWeapon::FireFollowUp(const BallisticPattern& pattern, Vec2 from) const {
  if (pattern && enemy() && enemy()->Weapon()) enemy()->Weapon()->ManualEmitterBallistic(from, pattern);
}

// ---- What ends with the owner

void EnemyBaseWeapon::UpdateAlways() {
  // The death is noticed by asking on each update, so this test is met again and again;
  // interrupted_ makes the clean-up happen once. DeadCanUse exempts a skill that works after
  // death.
  if (!DeadCanUse && owner() && owner()->IsDead) Interrupt();
  // Warnings run on their own, so the time stop has to be passed on to them. Other kept entities
  // are left out by the cast.
  for (const LifeRef<ActorEntity>& entity : kept_)
    if (auto* warning = dynamic_cast<Warning*>(entity.Get())) warning->Hold(IsTimeStop());
}

void EnemyBaseWeapon::Interrupt() {
  // The flag is set before anything is released, so that whatever arrives later is turned away by
  // Keep(). FreeOwner() needs the owner, hence the early return without one.
  if (std::exchange(interrupted_, true) || !owner()) return;
  ReleaseKept();
  FreeOwner();
  OnInterrupted();
}

void EnemyBaseWeapon::After(float seconds, std::function<void()> action) {
  Spawn(RunAfter(seconds, std::move(action)));
}

Task<> EnemyBaseWeapon::RunAfter(float seconds, std::function<void()> action) {
  co_await OwnTime(seconds);
  // The owner may have died during the wait, so the right to act is asked for again.
  if (CanEmitter()) action();
}

void EnemyBaseWeapon::ActWithEffect(std::function<void()> action) {
  if (tableData->WeaponRes.empty()) {
    FreeOwner();
    return action();
  }
  // The effect may reach its hit event after the skill is gone, hence the Ref. After(0) sends the
  // action through the test in RunAfter() instead of running it inside the event.
  const auto act = [self = Ref<EnemyBaseWeapon>(this), action] {
    if (self) self->After(0, action);
  };
  BattleEntityPool::Get<Effect>(tableData->WeaponRes, EntityType::Effect, *this, [this, act](Effect& effect) {
    // A skill with a duration gets its speed back here, but stays held until HoldFor() is done.
    FreeOwner(BaseData()->skillTime <= 0);
    effect.SimpleSetPos(owner()->WPosition(), false);
    PlayThrough(effect, act);
    Keep(effect);
  });
}

void EnemyBaseWeapon::SlowOwner() {
  // A SlowRatio of 0.3 leaves 0.7 of the speed. Ratios above 1 stop the owner instead of turning
  // him round, and 0 leaves the speed as it is.
  if (const float share = BaseData()->SlowRatio; share > 0) owner()->speedHold = std::max(1 - share, 0.0f);
}

void EnemyBaseWeapon::FreeOwner(bool endHold) {
  owner()->speedHold = 1;
  if (endHold) HoldOwner(false);
}

void EnemyBaseWeapon::Keep(ActorEntity& shown) {
  // Interrupt() does its clean-up once, so something that finishes loading after it would
  // otherwise stay on the field.
  if (interrupted_) return BattleEntityPool::Release(shown);
  // Entities that have ended by themselves are dropped here, which keeps the list short in a long
  // fight.
  std::erase_if(kept_, [](const LifeRef<ActorEntity>& entity) { return !entity; });
  kept_.emplace_back(shown);
}

std::function<void(ActorEntity&)> EnemyBaseWeapon::Keeper() {
  return [self = Ref<EnemyBaseWeapon>(this)](ActorEntity& shown) {
    if (self)
      self->Keep(shown);
    else
      BattleEntityPool::Release(shown);
  };
}

void EnemyBaseWeapon::ReleaseKept() {
  for (const LifeRef<ActorEntity>& entity : kept_) BattleEntityPool::Release(entity.Get());
  kept_.clear();
}

// ---- Fans

FanPattern::FanPattern(const EnemyFanData& data, Vec2 aim)
    : lines(data.LineCount),
      shots(data.OneCount),
      lineByLine(data.LineInterval > 0),
      shotWait(data.Interval) {
  const float sense = data.clockwise ? 1 : -1;
  first = Utils::Math::VecRotateRoundDir(aim, -sense * data.Angle / 2);
  step = sense * BaseWeapon::GetEmitterAngle(data.Angle, data.LineCount);
  // Volleys get no wait between their lines, so these leave together.
  if (lineByLine) lineWait = data.LineInterval;
}

Vec2 FanPattern::Line(int32_t index) const {
  return Utils::Math::VecRotateRoundDir(first, float(index) * step).Normalized();
}

std::optional<Vec2> EnemyBaseWeapon::Goal() const {
  if (!owner()) return std::nullopt;
  // A summon goes before the wall or hero that the owner is after, but only within the skill's
  // attack range.
  if (const ActorBase* summon = InBattle<Summons>().Within(owner()->WPosition(), tableData->AttackRange))
    return summon->WPosition();
  const Object* target = owner()->AtkTarget();
  return target ? std::optional(target->Position()) : std::nullopt;
}

std::optional<Vec2> EnemyBaseWeapon::AimFrom(Vec2 from) const {
  // A fixed direction needs neither owner nor target. Otherwise the result has unit length: from
  // (1, 1) to a goal at (4, 5) it is (0.6, 0.8).
  if (FixedDir()) return SkillDirection;
  const std::optional<Vec2> goal = Goal();
  if (!goal) return std::nullopt;
  return (*goal - from).Normalized();
}

Task<> EnemyBaseWeapon::FireFan(FanPattern fan, std::function<void(Vec2)> shot) {
  // Line by line, FireLine() counts the shots, so one round is enough. Three lines of 4 shots are
  // 12 calls either way: 4 rounds of 3, or 3 tasks of 4.
  const float rounds = fan.lineByLine ? 1 : fan.shots;
  for (int32_t round = 0; float(round) < rounds; ++round) {
    for (int32_t line = 0; float(line) < fan.lines; ++line) {
      if (!Active()) co_return;
      if (fan.lineByLine)
        Spawn(FireLine(fan, fan.Line(line), shot));
      else
        shot(fan.Line(line));
      // Both waits also follow the last line, so they add up: 3 lines with 0.1 between them and a
      // shotWait of 0.5 repeat every 0.8 seconds.
      if (fan.lineWait) co_await OwnTime(*fan.lineWait);
    }
    if (fan.shotWait) co_await OwnTime(*fan.shotWait);
  }
}

Task<> EnemyBaseWeapon::FireLine(FanPattern fan, Vec2 direction, std::function<void(Vec2)> shot) {
  for (int32_t i = 0; float(i) < fan.shots && Active(); ++i) {
    shot(direction);
    // Without a shotWait the shots still come a frame apart, not all at once.
    co_await OwnTime(fan.shotWait.value_or(0));
  }
}

// ---- Warnings

void EnemyBaseWeapon::LoadWarning(float radius, float time, Vec2 position) {
  // The values are copied, since the circle may arrive after the caller has returned. It stays at
  // the position given, even if the owner walks on.
  const auto show = [=, this](CircleWarning* warning) {
    if (!warning) return;
    PlaceWarning(*warning, radius, position);
    warning->StartWarningAnim(time, {}, true);
    Keep(*warning);
  };
  CircleWarning::LoadWarning(*this, show, true);
}

void EnemyBaseWeapon::LoadStaticWarning(float radius, Vec2 position,
                                        std::function<void(CircleWarning&)> callback) {
  // Unlike the circle above, this one is not put into kept_; the callback takes charge of it and
  // has to see to its release.
  const auto show = [=](CircleWarning* warning) {
    if (!warning) return;
    PlaceWarning(*warning, radius, position);
    warning->StartWarning(0, false);
    callback(*warning);
  };
  CircleWarning::LoadWarning(*this, show, true);
}
