// How an enemy leaves the field: by dying, by transforming, or by being removed.
#include "battle/choices/choose_skill_mgr.h"
#include "battle/core/factors.h"
#include "battle/drops/pickups.h"
#include "battle/drops/turntables.h"
#include "battle/effects/play_through.h"
#include "battle/enemies/enemy.h"
#include "battle/enemy_skills/enemy_weapon_controler.h"
#include "battle/scene/happenings.h"
#include "battle/scene/kills.h"
#include "battle/scene/targets.h"
#include "battle/units/wall.h"
#include "battle/waves/enemies_spawn.h"
#include "battle/weapons/base_weapon.h"
#include "engine/render/animator.h"
#include "framework/skill_ids.h"
#include "tables/enemy_tables.h"
#include "tables/wave_tables.h"

namespace {

// Counted from OpenTurnTableBox, which for a boss runs only after its death animation.
constexpr float kCorpseSeconds = 0.1f;  // from its death to its return to the pool
constexpr float kEnterSoundSeconds = 1;
constexpr std::string_view kBoxEffect = "活动道具_破魔箭拾取";

}  // namespace

// ---- Death

void Enemy::OnDead(KillType killtype, BaseWeapon* weapon) {
  if (IsDead || isHenshing) return;  // its new form is on the way
  // Cleared first, so it transforms at most once. If HenshinEvent refuses, it dies normally below.
  if (changeType == Henshin::Dead) {
    changeType = Henshin::None;
    if (HenshinEvent(WPosition(), changeID)) return;
  }
  triggers_.Fire(EnemyTriggerSkillType::Dead);
  if (IsDead) return;  // one of those skills has consumed it
  // The death skills above have fired by now, so they fire at each revival, too. A share of 0.5 of
  // 1000 hit points brings it back with 500, and even a share of 0 leaves 1. ExpectHp rises along
  // with Hp, so that it becomes a target again.
  if (EnemyReviveCount >= 1) {
    --EnemyReviveCount;
    ExpectHp = Hp = std::max<int64_t>(1, MulTrunc(EnemyRecoverHpParam, MaxHp()));
    return;
  }

  // Listeners of the kill may hit it again, so it is dead before they hear of it. They still see its buffs.
  IsDead = true;
  InBattle<Kills>().EnemyDead(this, DeadDrops, killtype, WPosition(), weapon && weapon->doubleExp);
  Die(weapon);
  InBattle<Pickups>().PickExpGem(exp);
  // Must follow the report to Kills, because it empties DeadDrops.
  StopActing();
  if (!tableData) return;

  // A kill by bomb does not set off this skill; 0 means that there is none.
  if (killtype != KillType::Bomb && levelBuffDeadSkill >= 1 && weaponControl)
    weaponControl->ManualTriggerWeapon(levelBuffDeadSkill, true);
  // UpdateMove lets a dead enemy finish its knockback, so the corpse still flies.
  if (weapon && actorType == ActorType::EnemyNormal)
    ActorRepel(weapon->DeadKnockback(), weapon->Position(), false);
  // A boss plays its animation to the end before the turntable and its return to the pool; the
  // others leave an effect behind and go at once.
  if (actorType == ActorType::EnemyBoss) {
    PlaySeqAnimation(kDeadAnimation, [this] { OpenTurnTableBox(); });
  } else {
    PlayDeathEffect();
    OpenTurnTableBox();
  }
  WallRecoverHp();
  BossStopAudio();
  InBattle<Targets>().RemoveVisibleEnemy(this);
}

void Enemy::StopActing() {
  if (animator) animator->Set(AnimatorSurviveParam, false);
  DeadDrops.clear();
  EnableCollider(false);
  TempModifySpeed = 1;
}

void Enemy::PlayDeathEffect() {
  const Vec2 facing{OrientationRight == faceRight ? 1.0f : -1.0f, 1};
  const EffectOptions options{.at = HeadPos(), .scale = object().LocalScale() * facing, .autoReturn = false};
  // The lifetime is captured by value, so the callback does not need the enemy, which may be back
  // in the pool by then. The effect's return starts only once destroyTime is set, hence autoReturn
  // = false above.
  PlayEffect(DeadEffectName, options, [seconds = destoryTime](Effect& effect) {
    effect.destroyTime = seconds;
    effect.AutoReturnPool();
  });
}

void Enemy::OpenTurnTableBox() {
  // Scheduled before the early return below, since every enemy must go back to the pool, with or
  // without a turntable.
  CallAfter(kCorpseSeconds, [this] { ReleasePool(); });
  Battle& battle = TheBattle();
  if (turn_table != 1 || battle.IsFourToTwoSkillMode()) return;
  InBattle<Turntables>().PickTurnTableBox(Const::TableDefine::MarqueeType::Skill, BattleDropType::Boss);
  battle.ResetSlotTickTime();
  PlayEffect(kBoxEffect, {.at = WPosition()});
}

void Enemy::WallRecoverHp() {
  if (actorType != ActorType::EnemyEliteEx && actorType != ActorType::EnemyBoss) return;
  const float share = ChooseSkillMgr::Instance().Bonus(Const::SkillType::KillBossRecoverHp);
  Wall* wall = TheBattle().wall.Get();
  // A share of 0.25 gives a wall of 2000 hit points 500 back.
  if (wall && share > 0) wall->WallRecoveryHp(Trunc(share * float(wall->MaxHp())));
}

// ---- Removal

void Enemy::ImmediatelyDead() {
  // A dead one already has its return scheduled by OnDead; going on would release it twice.
  // Nothing is reported to the spawner here, so a caller that removes an enemy for good does that
  // itself, as Escapes does.
  if (IsDead) return;
  Die(nullptr);
  StopActing();
  ReleasePool();
}

void Enemy::ReleasePool() { BattleEntityPool::Release(this); }

// ---- Transformation

// What the new form takes over. It is noted at the start: the old form may die and be reused meanwhile.
struct Enemy::Successor {
  LifeRef<Enemy> old;
  Row<DREnemy> row;
  Row<DRWaves> wave;
  Vec2 pos;
  SpawnInfo info;
};

bool Enemy::HenshinEvent(Vec2 pos, int32_t enemyId) {
  const auto row = Utils::Table::Load<DREnemy>(enemyId);
  // Nothing has been changed up to here, so after a refusal the enemy simply goes on.
  if (!row || isHenshing) return false;  // a second transformation would make two enemies of one
  Report(Happening::Transformation, enemyId, this);
  if (weaponControl) weaponControl->ClearEquipWeapon();
  SetHold(true);
  // From now on OnDead ignores kills, until the new form replaces this one or Replace fails.
  isHenshing = true;
  // The experience, turntable and original drops move on to the new form, as the old one leaves
  // without paying them out.
  const Successor successor{this,
                            row,
                            wavesTable,
                            pos,
                            {.waveId = waveID(),
                             .type = actorType,
                             .ID = enemyId,
                             .Drops = originalDrops,
                             .exp = exp,
                             .turn_table = turn_table}};
  spawninfo = successor.info;
  buff.ClearAllBuff();  // or it would go on burning
  const auto replace = [successor] { Replace(successor); };
  if (HenshinEffect.empty()) {
    LogWarning("没有配置变身特效!");
    replace();
    return true;
  }
  const auto play = [replace, pos](Effect& effect) {
    effect.SimpleSetPos(pos, false);
    PlayThrough(effect, replace);
  };
  // `replace` is also passed for the case that there is no effect to be had: the transformation
  // must not hang on its picture.
  BattleEntityPool::Get<Effect>(HenshinEffect, EntityType::Effect, TheBattle(), play, replace);
  return true;
}

void Enemy::Replace(const Successor& successor) {
  // Without a new form the old one counts as killed, or the level could never be cleared.
  const auto failed = [old = successor.old] {
    if (!old || old->IsDead) return TheBattle().enemiesSpawn->EnemyDead();
    // Kill would return at once with isHenshing still set, and with a revival left it would only
    // bring the enemy back.
    old->isHenshing = false;
    old->EnemyReviveCount = 0;
    old->Kill();
  };
  const auto arrived = [successor, failed](Enemy& form) {
    const SpawnInfo& info = successor.info;
    form.object().SetParent(&TheBattle().enemiesSpawn->object(), false);
    form.SetPosition(successor.pos);
    form.exp = info.exp;
    form.turn_table = info.turn_table;
    form.SetStationData(false, TheBattle().GetEnemyMoveDir());
    // SetData has already returned the form to the pool when it fails, so only the old one remains
    // to be dealt with.
    if (!form.SetData(successor.row, successor.wave, info.type, info.Drops, info)) return failed();
    InBattle<Targets>().AddVisibleEnemy(&form);
    // Removed only now that its successor stands in the field. No kill is reported, as one enemy
    // has taken the place of another.
    if (successor.old) successor.old->ImmediatelyDead();
  };
  BattleEntityPool::Get<Enemy>(successor.row->Model, EntityType::Enemy, TheBattle(), arrived, failed);
}

// ---- Sounds of bosses

void Enemy::BossPlayAudio(BossAudioType type) {
  const int32_t* audio = actorType == ActorType::EnemyBoss ? tableData->Sound.Find(int32_t(type)) : nullptr;
  if (!audio) return;
  movingSoundPlays = type == BossAudioType::Move;
  EnemySound = Utils::Sound::PlaySound(*audio, movingSoundPlays);
  // SkillMove asks for the moving sound every frame; this keeps it from starting again. After the
  // entrance it is allowed after a second, after a moving sound only once BossStopAudio has run.
  IsCanPlayMoveSound = false;
  if (type == BossAudioType::Enter) CallAfter(kEnterSoundSeconds, [this] { IsCanPlayMoveSound = true; });
}

void Enemy::BossStopAudio() {
  if (EnemySound) Utils::Sound::StopSound(EnemySound);
  EnemySound = {};
  movingSoundPlays = false;
  IsCanPlayMoveSound = true;
}
