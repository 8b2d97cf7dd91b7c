/*
 * Keeps the wall's hit points and decides what a hit costs. A hit enters through TakeDamage,
 * passes the wall's skills in WallTakeDmg, and only what remains reaches the base class, the loss
 * counters and the display. InitData must run first: it takes the figures from the wall model,
 * then applies skills, carried hit points and look in that order. The frame update drives the last
 * stand, the roaring buff and the hurt effect, while the picture and the ruins buff are checked
 * once a second.
 */
#include "battle/units/wall.h"

#include "battle/choices/choose_skill_mgr.h"
#include "battle/core/chance.h"
#include "battle/core/factors.h"
#include "battle/enemies/enemy.h"
#include "battle/modes/ruins_run.h"
#include "battle/scene/battle_cheats.h"
#include "battle/scene/fight_save.h"
#include "battle/scene/happenings.h"
#include "battle/units/equip_weapons_controler.h"
#include "battle/units/slider_2d.h"
#include "battle/weapons/wall/wall_base_weapon.h"
#include "data/challenges/ruins.h"
#include "data/player/save_data.h"
#include "data/walls/walls.h"
#include "engine/ui/graphic.h"
#include "framework/enumerations/sounds.h"
#include "framework/skill_ids.h"
#include "tables/wall_tables.h"
#include "util/random.h"

REGISTER(Wall);

namespace {

constexpr float kLastStandRate = 0.25f;
constexpr float kHealNumberOffset = -0.8f;

}  // namespace

void Wall::InitData() {
  WallModel& model = *Global<Walls>().wallModel;
  model.InitDmg();
  _atk = model.Dmg;
  dRWall = model.WallTable;
  if (!dRWall) LogError("wallmodel.WallTable=null");
  Hp = _maxHp = Global<Walls>().FullHp(ChooseSkillMgr::Instance().Bonus(Const::SkillType::WallHpUp));
  InitWallSkill();
  // Values carried through the ruins replace the computed ones. This must precede InitLook, which
  // chooses picture and collision line by the hit points.
  if (const int64_t carried = InBattle<RuinsRun>().RuinsWallCurHp; TheBattle().IsRuinsMode() && carried > 0) {
    Hp = carried;
    if (const int64_t carriedMax = Global<Ruins>().WallHpMax(); carriedMax > 0) _maxHp = carriedMax;
  }
  InitLook();
  InitRuinsSkills();
}

void Wall::SetSaveData(const SaveFightData& data) {
  Hp = data.heroHp;
  RefreshWallHp();
  CheckWallChange();
}

void Wall::Restored() {
  ActorBase::Restored();
  RefreshWallHp();
  CheckWallChange();
}

float Wall::WallHpRate() const { return _maxHp > 0 ? float(std::min(Hp, _maxHp)) / float(_maxHp) : 0; }

WallHurtStaus Wall::GetWallHurtStaus() const {
  if (!dRWall) return WallHurtStaus::Intact;
  // Multiplies instead of dividing, so a maximum of zero does no harm. The comparison is strict:
  // with State1HP at 75, a wall with 750 of 1000 is already Worn.
  const auto above = [this](int32_t percent) { return double(Hp) * 100 > double(_maxHp) * percent; };
  if (above(dRWall->State1HP)) return WallHurtStaus::Intact;
  if (above(dRWall->State2HP)) return WallHurtStaus::Worn;
  if (above(dRWall->State3HP)) return WallHurtStaus::Damage;
  return Hp > 0 ? WallHurtStaus::SevereDamage : WallHurtStaus::Death;
}

// ---- Hits

// Enemies limit their own rate of attack.
void Wall::OnTriggerStay(engine::Collider& other) {
  if (auto* enemy = other.object().Find<Enemy>()) enemy->Attack();
}

// A hit's own critical chances and knock-back do not apply to the wall.
int32_t Wall::TakeDamage(ActorBase& atker, int32_t dmg, const HurtAttriData&, BaseWeapon* weapon) {
  return TakeDamage(atker, dmg, weapon, PopTextType::None);
}

int32_t Wall::TakeDamage(ActorBase& atker, int32_t dmg, BaseWeapon* weapon, PopTextType type) {
  ++WallUnderAttackCount;
  dmg = WallTakeDmg(atker, dmg);
  if (dmg < 1) return 0;
  Utils::Sound::PlaySound(AudioIDType::WallHit);
  const int32_t lost = ActorBase::TakeDamage(atker, dmg, weapon, type);
  ActorLossHp += lost;
  lostSinceRoar_ += lost;
  PopText(lost);
  return lost;
}

int32_t Wall::WallTakeDmg(ActorBase& atker, int32_t dmg) {
  if (TheBattle().GameOver || InBattle<BattleCheats>().GM_God) return 0;
  if (InBattle<FightSave>().Restoring()) return 0;  // all who stand before it would strike at once
  // Runs before the invincibility check, so the wall strikes back even at a hit that costs it
  // nothing.
  WallAttackedTrigger(atker);
  if (buff.IsInvincible() || IsDmgZero) return 0;
  if (dmg > 0) {
    dmg = WallHurtTrigger(dmg);
    // TakeDamage returns early for a hit below 1, so the zero has to be shown here.
    if (dmg < 1) PopText(dmg);
  }
  if (TheBattle().IsRuinsMode() && ChooseSkillMgr::Instance().HasBonus(Const::SkillType::Ruins_120008)) {
    const auto& ruins = InBattle<RuinsRun>();
    // A WallDmgDownParam of 0.05 at total level 4 leaves 0.8 of the hit.
    dmg = MulCeil(1 - ruins.WallDmgDownParam * float(ruins.curSkillTotalLevel), dmg);
  }
  return dmg;
}

void Wall::WallAttackedTrigger(ActorBase& enemy) {
  if (RollsPercent(EnemyunderAttackPro))
    enemy.TakeDamage(*this, MulCeil(EnemyDmgParam, enemy.Atk()), nullptr, PopTextType::None);
  if (EnemyDmgAddBuffID > 0) enemy.AddBuffCustom(this, EnemyDmgAddBuffID);
  // The strike back may have killed the enemy. The push starts from a point with the enemy's own
  // x, so it acts along y alone.
  if (enemy.Alive() && RollsPercent(EnemyRepelPro))
    enemy.UnifyRepel({enemy.WPosition().x, wallPos_.y}, EnemyRepelDistance, 1);
  for (const Ref<WallBaseWeapon>& weapon : WallWeapons[size_t(WallSkillTriggerType::Attacked)]) {
    weapon->IsCanLaunch = true;
    // A weapon with an entity is only cleared to launch; the others act on the attacker at once.
    if (weapon->IsHaveWeaponEntity) continue;
    Report(Happening::WallWeapon, weapon->ID());
    weapon->TakeEnmeyDmg(enemy);
  }
}

int32_t Wall::WallHurtTrigger(int32_t dmg) {
  // TakeDamage has already counted this hit, so a count of 3 ignores hits 1 to 3. Hits that were
  // stopped earlier, for instance by invincibility, use up the count as well.
  if (EscapeInjuryCount > 0 && EscapeInjuryCount >= float(WallUnderAttackCount)) return 0;
  // Rolled in whole percent: 0.255 becomes 25 of 100.
  if (DmgZeroProbability > 0 && Utils::Probability(Trunc(100 * DmgZeroProbability), 100)) return 0;
  dmg -= DmgDownAmount_Total();
  if (dmg <= 0) return 0;
  // Reached only by a hit that still hurts after the reduction; 12 against a reduction of 15 arms
  // nothing.
  for (const Ref<WallBaseWeapon>& weapon : WallWeapons[size_t(WallSkillTriggerType::Hurt)])
    weapon->IsCanLaunch = true;
  return dmg;
}

void Wall::OnDead(KillType killtype, BaseWeapon* weapon) {
  if (IsDead) return;
  ActorBase::OnDead(killtype, weapon);
  // Shows the fallen wall now, since Update1S does nothing for a dead one.
  CheckWallChange();
  TheBattle().PassFail();
}

// ---- Healing and limits

void Wall::WallRecoveryHp(int32_t addHp) {
  if (IsDead || addHp < 1) return;
  Hp = std::min(Hp + addHp, _maxHp);
  RefreshWallHp();
  // Shows the full amount even if the cap let less through.
  PopAtBar(PopTextType::Treatment, addHp, kHealNumberOffset);
}

void MendWall(float share) {
  if (Wall* wall = TheBattle().wall.Get()) wall->WallRecoveryHp(MulCeil(share, wall->MaxHp()));
}

void Wall::SetWallMaxHp(int64_t value) {
  // Must read the old maximum before it is overwritten. Going from 1000 to 900 adds 100, so
  // UnspoiltMaxHp stays at 1000; raising the maximum again gives it back.
  taken_ += _maxHp - value;
  _maxHp = value;
  Hp = std::min(Hp, value);
  RefreshWallHp();
}

void Wall::UpdateDmgDownAmount(int32_t amount) {
  DmgDownAmount_Extra = std::max(0, DmgDownAmount_Extra + amount);
}

// ---- The frame

void Wall::CustomUpdate(float elapsed) {
  UpdateLastStand(elapsed);
  CheckRoaringBuff();
  UpdateHurtEffect(elapsed);
}

// Waits until the wall is down to a quarter, then lets DmgZeroDuration run out. Once begun it goes
// on even if the wall is healed, and since the time is spent it cannot begin again. The flag is
// cleared in the same frame in which the time ends, because later frames return at the first line.
void Wall::UpdateLastStand(float elapsed) {
  if (DmgZeroDuration <= 0) return;
  if (!IsDmgZero) {
    IsDmgZero = WallHpRate() <= kLastStandRate;
    return;
  }
  DmgZeroDuration -= elapsed;
  IsDmgZero = DmgZeroDuration > 0;
}

void Wall::Update1S(float /*elapsed*/) {
  if (IsDead || TheBattle().GameOver) return;
  CheckWallChange();
  if (IsCanChooseRuinsBuff && ruinsInterval_.Tick(1)) SetRuinsBuff(!IsRuinsFirstBuff);
}
