// How a hero is hurt and protected, how he dies and comes back.
#include "battle/core/factors.h"
#include "battle/effects/effect.h"
#include "battle/equipment/equipmeng_eff.h"
#include "battle/scene/battle_cheats.h"
#include "battle/scene/battle_tips.h"
#include "battle/scene/fight_save.h"
#include "battle/scene/revival.h"
#include "battle/scene/run_counters.h"
#include "battle/scene/targets.h"
#include "battle/units/hero.h"
#include "battle/units/hero_animation.h"
#include "data/levels/battle_allowances.h"
#include "data/player/device_settings.h"
#include "engine/render/animator.h"
#include "tables/enemy_tables.h"

namespace {

constexpr float kDyingProtectionSeconds = 2;
constexpr float kAdrenalineFlickerSeconds = 3;  // before its end
constexpr int32_t kCertainCrit = 1000;
constexpr float kAdrenalineSpeed = 2;
constexpr const char* kHurtEffect = "Hero_liuxue";

void Dismiss(LifeRef<Effect>& effect) { BattleEntityPool::Release(std::exchange(effect, nullptr).Get()); }

}  // namespace

// ---- Hits

bool Hero::Untouchable() const {
  // The battle is tested first because a hero can also exist outside one, where only his own
  // protections count.
  return God() || (Battle::Instance() && (TheBattle().GameOver || InBattle<BattleCheats>().GM_God));
}

bool Hero::AdmitHit() {
  // A refused hit leaves no trace: TakeDamage returns 0, no effect plays and OnHurt stays silent.
  if (Untouchable() || buff.IsInvincible()) return false;
  buff.BeHurt();
  PlayHurtEffect();
  return true;
}

void Hero::AfterHit(int32_t damage) {
  UpdateHeadBar();
  // Listeners get the damage that ActorBase reported as dealt, not the figure the attacker passed
  // in.
  OnHurt.Raise(damage);
}

int32_t Hero::TakeDamage(ActorBase& atker, int32_t dmg, const HurtAttriData& data, BaseWeapon* weapon) {
  if (!AdmitHit()) return 0;
  const int32_t dealt = ActorBase::TakeDamage(atker, dmg, data, weapon);
  AfterHit(dealt);
  return dealt;
}

int32_t Hero::TakeDamage(ActorBase& atker, int32_t dmg, BaseWeapon* weapon, PopTextType type) {
  if (!AdmitHit()) return 0;
  const int32_t dealt = ActorBase::TakeDamage(atker, dmg, weapon, type);
  AfterHit(dealt);
  DeviceSettings::Shake();
  return dealt;
}

void Hero::Hurt(int32_t dmg) {
  // An invincibility buff does not stop this path, as AdmitHit is not asked, and OnHurt is not
  // raised. God does stop it, even for KillSelf.
  if (Untouchable()) return;
  ActorBase::Hurt(dmg);
  UpdateHeadBar();
  PlayHurtEffect();
}

void Hero::PlayHurtEffect() {
  if (!HurtEffectTime.Invalid()) PlayEffect(kHurtEffect, {.parent = this});
}

// A resistance that he holds wards the buff off and loses a stack.
bool Hero::CheckBuffAdd(int32_t buffID) {
  const auto row = Utils::Table::Load<DRBuff>(buffID);
  // False refuses the buff. A hero without a role, or an id without a row, gets none.
  if (!roleTable || !row) return false;
  // Resistances are let through before the search, so one never uses up another.
  if (BuffType(row->BuffType) == BuffType::Risist) return true;
  const ActorAttribute attribute = BuffData::getBuffAttribute(*row);
  const auto& held = buff.GetBuffs();
  const auto found = std::ranges::find_if(held, [&](const BuffData* data) {
    if (data->buffType != BuffType::Risist) return false;
    // A buff without PowerChange is matched by its type, any other by the attribute it changes.
    // Count stands for no attribute and matches nothing.
    if (row->PowerChange.empty()) return data->ResistBuffType == BuffType(row->BuffType);
    return attribute != ActorAttribute::Count && data->ResistAttribute == attribute;
  });
  if (found == held.end()) return true;
  // Three stacks become two, while the last one removes the resistance altogether.
  if (BuffData* resistance = *found; resistance->CurOverlayTimes > 1)
    resistance->SubOverlayTimes();
  else
    DeleteBuff(resistance);
  BuffData::PlayResistEffect(*this, row->ResistEffect);
  return false;
}

// ---- Death and revival

void Hero::HpClear(BaseWeapon* weapon) {
  auto& counters = InBattle<RunCounters>();
  // With DyingInvincible at 2, a GodCount of 0 or 1 saves him with one point of health and a short
  // protection, and at 2 he dies in the usual way.
  if (counters.GodCount >= Trunc(GetData(ActorAttribute::DyingInvincible))) return ActorBase::HpClear(weapon);
  Hp = 1;
  counters.AddGodCount();
  SetTimeGod(kDyingProtectionSeconds);
}

void Hero::OnDead(KillType killtype, BaseWeapon* weapon) {
  // Further calls are ignored while he is dead, so one death cannot use up two revives.
  if (IsDead) return;
  StopMove();
  heroAnim->Play(HeroAction::Dead);
  ActorBase::OnDead(killtype, weapon);
  OnDeadEvent.Raise();

  auto& revival = InBattle<Revival>();
  const EquipmengEff::Revives revives = EquEff->GetRevives();
  // With one revive from equipment, the first death passes this test and the second opens the page
  // instead.
  if (revival.EquipResurrectionCount >= revives.count) return revival.OpenResurrectionPage();
  // The count rises before the save, so that the battle is saved with this revive already spent.
  ++revival.EquipResurrectionCount;
  InBattle<FightSave>().SaveBattle();
  revival.Resurrection(ResurrectionType::Equip, revives.hpRate);
  InBattle<BattleTips>().ShowEquipEffectTips(revives.effect);
}

void Hero::Resurrection(float hpRate) {
  IsDead = false;
  buff.InitBuff();
  // This is the one action that HeroAnimation lets through after Dead. Without it he would stay
  // down and ignore every later action.
  heroAnim->Play(HeroAction::Resurrection);
  if (animator) animator->Trigger("Resurrection");
  // A rate of 30 with a maximum of 500 gives 150. Rounding up leaves him at least one point for
  // any rate above 0.
  Hp = Ceil<int64_t>(float(MaxHp()) * hpRate / 100);
  UpdateHeadBar();
  EquEff->Resurrected();

  for (IAtkable* near : InBattle<Targets>().OverlapCircleAll(WPosition(), resurrectionRepelRadius))
    if (ActorBase* enemy = near->AsActor())
      enemy->ActorRepel(resurrectionRepelDis, object().Position(), true);

  const float seconds = ResurrectionInvincibleTime();
  if (seconds <= 0) return;
  // The protection must start before the aura is requested, because an aura that arrives while god
  // is false is dismissed at once.
  SetTimeGod(seconds);
  ShowAura(&Hero::GodEffect, [this] { return god; });
}

// ---- Protection

void Hero::SetGod(bool on, float spdUp) {
  // The pet's protection has its own flag, so the end of a timed one in UpdateProtection does not
  // cancel it.
  petGod = on;
  petModifySpd = spdUp;
}

void Hero::PickAdrenaline(float seconds) {
  TempCritProb = kCertainCrit;
  tempChangeSpd = kAdrenalineSpeed;
  SetTimeGod(seconds);
  // A second pick-up replaces the end time instead of adding to it. Picked at 100 for 8 seconds,
  // it ends at 108 and flickers from 105.
  adrenalineEnd_ = Now().game + seconds;
  adrenalineFlickers_ = false;
  ShowAura(&Hero::adrenalineEffect, [this] { return adrenalineEnd_ > 0; });
}

// Replaces the effect in a slot. One that arrives when it is no longer wanted goes straight back.
void Hero::ShowAura(LifeRef<Effect> Hero::* slot, std::function<bool()> stillWanted) {
  PlayEffect(InvincibleRes, {.parent = this, .autoReturn = false}, [=, this](Effect& aura) {
    Dismiss(this->*slot);
    this->*slot = aura;
    if (!stillWanted()) Dismiss(this->*slot);
  });
}

void Hero::UpdateProtection() {
  const double now = Now().game;
  if (god && now > GodTime) {
    god = false;
    Dismiss(GodEffect);
  }
  if (adrenalineEnd_ == 0) return;
  const bool ending = now >= adrenalineEnd_ - kAdrenalineFlickerSeconds;
  // The flag is exchanged last, so an aura that is still loading does not use up the flicker and
  // starts it once it is there.
  if (ending && adrenalineEffect && !std::exchange(adrenalineFlickers_, true)) adrenalineEffect->Flicker();
  if (now < adrenalineEnd_) return;
  // Zero also tells ShowAura that an aura arriving from now on is unwanted.
  adrenalineEnd_ = 0;
  TempCritProb = 0;
  tempChangeSpd = 1;
  Dismiss(adrenalineEffect);
}
