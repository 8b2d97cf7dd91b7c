// An enemy's frame: how each kind of AI walks, and what it does to the wall that it touches.
#include "battle/core/factors.h"
#include "battle/enemies/enemy.h"
#include "battle/enemies/enemy_bounds.h"
#include "battle/enemy_skills/enemy_base_weapon.h"
#include "battle/enemy_skills/enemy_logic_root.h"
#include "battle/enemy_skills/enemy_weapon_controler.h"
#include "battle/scene/boss_fence.h"
#include "battle/scene/kills.h"
#include "battle/scene/targets.h"
#include "battle/units/hero.h"
#include "battle/units/wall.h"
#include "battle/waves/enemies_spawn.h"
#include "framework/enumerations/battle.h"

namespace {

constexpr int64_t kNearestEnemyFrames = 30;  // so often it offers itself to the hero
constexpr float kManualColliderSeconds = 2;
constexpr int32_t kWrittenOffSeconds = 5;  // after so long, an enemy that did not die is a target again
constexpr float minMoveSkillTime = 0.5f;   // seconds between two command weapons
constexpr float kArrivalDistance = 0.25f;
constexpr float kEscapeCeiling = 99;  // anything higher has not been placed yet
constexpr int32_t kCrushingDamage = 9'999'999;

}  // namespace

// ---- The update cycle

void Enemy::CustomUpdate(float elapsed) {
  const Battle* battle = Battle::Instance().Get();
  if (!battle || !IsInitData || !spawninfo.Lasting.empty()) return;  // a saved one waits for the others
  if (!TargetHero) TargetHero = battle->controlHero;
  if (!TargetWall) TargetWall = battle->wall;

  if (weaponControl && !IsDead && !HeldUp()) weaponControl->CustomUpdate();
  UpdateMove(*battle);
  if (poolState) return;
  UpdateHpPercentage();
  if (IsDead || isHenshing || battle->GameOver) return;

  if (changeType == Henshin::Time) {
    changeIDTime -= elapsed;
    if (changeIDTime < 0) {
      changeType = Henshin::None;
      HenshinEvent(WPosition(), changeID);
      return;
    }
  }
  if (Now().frame % kNearestEnemyFrames == 0 && TargetHero) TargetHero->UpdateNearstEnemy(this);
  if (ManualModifyCollider) ManualModifyColliderTime += elapsed;
  if (ManualModifyColliderTime > kManualColliderSeconds) {
    ManualModifyCollider = false;
    ManualModifyColliderTime = 0;
  }
  triggers_.Update();
}

// The bar follows here and not at each hit, so that burning and healing show, too.
void Enemy::UpdateHpPercentage() {
  const float percent = float(Hp) / float(MaxHp()) * 100;
  if (std::exchange(HpPercentage, percent) != percent && logicRoot) logicRoot->ChangeHpBar(Hp, MaxHp());
}

void Enemy::Update1S(float elapsed) {
  if (atkUpRate30S > 0 && atkUpTime.Tick(elapsed)) _atk = MulCeil(1 + atkUpRate30S, _atk);
  if (!cannotSearch) UpdateExpectHp();
}

void Enemy::UpdateExpectHp() {
  secondsWrittenOff = ExpectHp < 1 ? secondsWrittenOff + 1 : 0;
  if (secondsWrittenOff < kWrittenOffSeconds) return;
  secondsWrittenOff = 0;
  ExpectHp = Hp;
}

// Enemies pile up at the wall's line instead of passing it.
void Enemy::PhysicsStep() {
  if (!Battle::Instance()) return;
  const Vec2 at = WPosition();
  const Vec2 inside = InsideEnemyBounds(at, size);
  if (inside != at) SetWPosition(inside);
}

bool Enemy::HeadInView() const {
  const Rect& view = InBattle<Targets>().cameraWorldRect;
  const float y = HeadPos().y;
  return y > view.Min().y && y < view.Max().y;
}

float Enemy::DistanceToWall() const { return TargetWall ? HeadPos().y - TargetWall->HeadPos().y : INFINITY; }

// ---- Walking

void Enemy::UpdateMove(const Battle& battle) {
  if (poolState) return;
  if (IsDead && is_hitback) return;  // the blow that killed it still carries it
  if (IsDead || IsEnmeyPlayAttackAni || battle.IsBattleTimeStop || battle.Settlement) return StopMove();
  if (battle.GameOver || is_hitback || !TargetHero || !TargetWall) return;
  switch (ai) {
    case AI::Normal:
      return NormalAI(battle);
    case AI::CommandMove:
      return CommandMove();
    case AI::SkillMove:
      return SkillMove(battle);
  }
}

void Enemy::StopMove() {
  ActorBase::StopMove();
  if (movingSoundPlays) BossStopAudio();
}

void Enemy::NormalAI(const Battle& battle) {
  if (battle.IsGoldMode() && Escapes()) return;
  if (moveType == EnemyMoveType::Intermediate) EnemyCenterMove();
  if (moveType == EnemyMoveType::Zigzag && HeadInView()) return ZigzagMove();

  Vec2 direction = moveDir;
  if (moveDir.LengthSquared() < 1e-10f) {
    if (TargetHero->IsDead) return StopMove();
    direction = (TargetHero->WPosition() - WPosition()).Normalized();
    if (moveType == EnemyMoveType::Horizontal) direction.y = 0;
    if (moveType == EnemyMoveType::Vertical) direction.x = 0;
  } else if (UseFixedPos) {
    direction = (moveDir - WPosition()).Normalized();
  }
  ActorMove(direction * Speed());
}

void Enemy::ZigzagMove() {
  const float x = HeadPos().x;
  const float edge = InsideEnemyBounds({MaxX, 0}, size).x;  // a large one may not go as far as MaxX
  if (x >= edge) driftsRight = false;
  if (x <= -edge) driftsRight = true;
  const float speed = amplitude * Speed();
  ActorMove({driftsRight ? speed : -speed, -speed});
}

void Enemy::EnemyCenterMove() { SetPosition({0, WPosition().y}); }

void Enemy::CommandMove() {
  if (InBattle<BossFence>().OnItsWay()) return StopMove();  // it has the places between which he paces
  if (CommandPos == Vec2{}) CommandPos = InBattle<BossFence>().GetCommnadMovePos(MovePointRange);
  const Vec2 to_goal = CommandPos - WPosition();
  ActorMove(to_goal.Normalized() * Speed());
  if (Now().game - lastMoveSkillTime < minMoveSkillTime || to_goal.Length() > kArrivalDistance) return;
  MoveCommandEvent();
  CommandPos = {};
  lastMoveSkillTime = Now().game;
}

void Enemy::SkillMove(const Battle& battle) {
  const bool armed = weaponControl && !weaponControl->EquipWeapons.empty();
  const auto* first = armed ? dynamic_cast<EnemyBaseWeapon*>(weaponControl->EquipWeapons[0].Get()) : nullptr;
  if (first && first->IsSkillRangeEnter) {
    StopMove();
    return MoveCommandEvent();
  }
  NormalAI(battle);
  if (poolState) return;
  if (IsCanPlayMoveSound) BossPlayAudio(BossAudioType::Move);
  if (cannotSearch) ExpectHp = 0;
}

void Enemy::MoveCommandEvent() {
  if (weaponControl) weaponControl->EmitterCommandWeapon();
}

// In the gold mode enemies run for the top of the screen.
bool Enemy::Escapes() {
  const float y = HeadPos().y;
  if (y <= MaxY || y >= kEscapeCeiling || y <= InBattle<Targets>().cameraWorldRect.Max().y) return false;
  const bool isBoss = actorType == ActorType::EnemyBoss;
  TheBattle().enemiesSpawn->EnemyDead();
  ImmediatelyDead();
  InBattle<Kills>().AddEscapeEnemy(isBoss);
  return true;
}

// ---- Attacking

bool Enemy::HeldUp() const { return TheBattle().IsBattleTimeStop || buff.IsParalysed(); }

int32_t Enemy::ContactDamage() const {
  return CollisionAtkUp > 0 ? MulRound(1 + CollisionAtkUp, Atk()) : Atk();
}

void Enemy::Attack() {
  if (TheBattle().IsGoldMode()) return;  // they are born touching the wall, and only run from it
  if (HeldUp()) return;
  Wall* wall = TargetWall.Get();
  if (IsDead || !wall || !TheBattle().CheckHeroVaild() || atkTime.Invalid() || !wall->collisionInjury) return;
  ShowContactAttack();
  wall->TakeDamage(*this, wall->collisionDeath ? kCrushingDamage : ContactDamage(), nullptr,
                   PopTextType::None);
}

void Enemy::AttackPet() {
  if (ActorBase* pet = TheBattle().pet.Get()) AttackAlly(*pet);
}

void Enemy::AttackAlly(ActorBase& ally) {
  if (!IsDead && !HeldUp() && !atkPetTime.Invalid())
    ally.TakeDamage(*this, ContactDamage(), nullptr, PopTextType::None);
}

// One that cannot be searched is a target only while it attacks.
void Enemy::PlayEnemyAttackAni() {
  if (IsDead) return;
  IsEnmeyPlayAttackAni = true;
  if (cannotSearch) ExpectHp = Hp;
  PlaySeqAnimation(kAttackAnimation, [this] {
    if (cannotSearch) ExpectHp = 0;
    IsEnmeyPlayAttackAni = false;
    if (!IsDead) PlaySeqAnimation(kMoveAnimation);
  });
}
