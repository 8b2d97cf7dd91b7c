/*
 * Applies what was picked up to the hero, the enemies, the wall and the loot. Gold and items only
 * add up during the battle; Loot turns them into the final sum. Experience and levels change the
 * hero first and then raise events for the listeners. Methods that act on the hero check for him
 * first and do nothing without him.
 */
#include "battle/drops/pickups.h"

#include "battle/allies/pet.h"
#include "battle/core/factors.h"
#include "battle/drops/drop_item_manager.h"
#include "battle/effects/bomb_effect.h"
#include "battle/enemies/enemy.h"
#include "battle/enemy_skills/enemy_ballistic.h"
#include "battle/result/battle_result.h"
#include "battle/scene/battle_cheats.h"
#include "battle/scene/scene_parts.h"
#include "battle/scene/targets.h"
#include "battle/units/equip_weapons_controler.h"
#include "battle/units/hero.h"
#include "battle/units/wall.h"
#include "battle/waves/enemies_spawn.h"
#include "data/levels/battle_allowances.h"
#include "data/player/device_settings.h"
#include "framework/constants.h"
#include "framework/enumerations/constants.h"
#include "tables/item_tables.h"
#include "tables/weapon_tables.h"
#include "util/random.h"

namespace {

constexpr int32_t kKillingBombDamage = 99'999'999;

// The chance is 100% below `from` enemies, and falls to `least` over the next 150.
struct CrowdRule {
  int32_t from;
  int32_t least;
};
constexpr CrowdRule kHighQualityCrowd{200, 30};
constexpr CrowdRule kLowQualityCrowd{100, 15};
constexpr int32_t kCrowdRamp = 150;
constexpr int32_t kFullField = 300;

Hero* LivingHero() { return TheBattle().CheckHeroVaild() ? TheBattle().controlHero.Get() : nullptr; }

void BombAllEnemies(int32_t damage) {
  for (Enemy* enemy : InBattle<Targets>().LivingEnemies()) enemy->BombActor(damage);
}

// The experience event comes first, then one level event for each level gained: a gem worth three
// levels raises that event three times.
void RaiseLevelUps(int32_t count) {
  TheBattle().OnHeroExpUpdateEvent.Raise();
  for (int32_t i = 0; i < count; ++i) TheBattle().OnHeroLvUpEvent.Raise();
}

}  // namespace

// Adds the gold to a copy of getItems, so asking twice does not pay it twice. Gold that truncates
// to 0 gets no entry.
IntMap Pickups::Loot() const {
  IntMap loot = getItems;
  const float factor = 1 + GetAdPrivilegeAdd(ActorAttribute::AddBattleSetttleGold);
  if (const int32_t gold = MulTrunc(factor, Gold); gold > 0) loot.Add(Const::GoldID, gold);
  return loot;
}

void Pickups::AddGold(int32_t gold) {
  if (InBattle<BattleSettlement>().noticeFightSettle) return;
  float amount = float(gold);
  if (const Hero* hero = TheBattle().controlHero.Get())
    amount += hero->GetAdditionRatioAdd(amount, PassiveType::GoldUp);
  // The pet's share is taken from the amount that already has the hero's bonus: 100 gold with 20
  // more from the hero and a pet value of 0.1 make 132.
  if (const auto* pet = dynamic_cast<const Pet*>(TheBattle().pet.Get()); pet && pet->HeroPickGoldValUp > 0)
    amount += amount * pet->HeroPickGoldValUp;
  Gold = AddSaturated(Gold, Trunc(amount));
  TheBattle().OnGoldUpdateEvent.Raise(Gold);
}

void Pickups::AddItem(const DRItem& item) {
  // An item may point to another one, whose id is then counted in its place; the number added is
  // still its own Value.
  getItems.Add(item.ItemPointing >= 1 ? item.ItemPointing : item.Id, item.Value);
}

void Pickups::PickExpGem(int32_t exp) {
  Battle& battle = TheBattle();
  if (battle.Settlement || !battle.controlHero || InBattle<BattleCheats>().GM_FixedLv) return;
  RaiseLevelUps(battle.controlHero->AddExp(float(exp)));
}

void Pickups::PickGemLvUp() {
  Battle& battle = TheBattle();
  if (battle.GameOver || !battle.controlHero) return;
  battle.controlHero->LevelUp();
  RaiseLevelUps(1);
}

void Pickups::PickMagnet() {
  Hero* hero = LivingHero();
  if (!hero) return;
  // All() returns a list of its own, so the loop does not depend on the manager's bookkeeping
  // while drops are being picked.
  for (DropBase* drop : TheBattle().dropItemMng->All()) drop->Pick(hero->object());
}

void Pickups::PickBomb(bool kill, bool light) {
  const Hero* hero = LivingHero();
  if (!hero) return;
  if (light) TheBattle().bombLight->Bomb();
  for (EnemyBallistic* shot : TheBattle().object().AllBelow<EnemyBallistic>(false))
    if (!shot->poolState) shot->Finish();
  const float factor = Const::GetTableFloatConst(Const::TableDefine::ConstType::Bomb);
  BombAllEnemies(kill ? kKillingBombDamage : MulTrunc(factor, hero->Atk()));
}

void Pickups::GMBomb() {
  if (!LivingHero()) return;
  TheBattle().bombLight->Bomb();
  BombAllEnemies(INT32_MAX);
}

void Pickups::PickBombNew(Vec2 pos) {
  if (!LivingHero()) return;
  BattleEntityPool::Get<BombEffect>(Const::ResName::BombEffect, EntityType::Effect, *this,
                                    [pos](BombEffect& bomb) { bomb.InitBomb(pos); });
}

void Pickups::PickBottleHp(int32_t percent) {
  Hero* hero = LivingHero();
  if (!hero) return;
  // The flat value and the share of the maximum are summed before the percentage bonus. With a
  // flat 5, 30 percent of 200 and a bonus of 0.1, this is (5 + 60) * 1.1 = 71.5, rounded up to 72.
  const float base = hero->HpRecoverValue() + float(percent) / 100 * float(hero->MaxHp());
  hero->RecoveryHp(Ceil(base * (1 + hero->HpRecoverPercent())));
  // The wall gets the plain share, without the hero's recovery bonuses.
  MendWall(float(percent) / 100);
  hero->OnPickFood.Raise();
}

void Pickups::PickWeapon(Row<DRWeapon> weapon, bool tip) {
  Hero* hero = TheBattle().controlHero.Get();
  if (!hero || !hero->PickWeapon(weapon) || !tip) return;
  EquipWeaponsControler& carried = *hero->weaponControl;
  const auto announce = [weapon, &carried](BaseWeapon*) {
    const int32_t level = carried.GetAfterLvWeapon(weapon);
    if (level != -1) TheBattle().OnWeaponLevUpEvent.Raise(weapon, level, true);
  };
  // While the weapon is still loading, the announcement waits for the callback; otherwise it is
  // made at once. A level of -1 raises no event.
  if (carried.IsLoading(weapon->Id)) return carried.EquipWeaponASync(weapon->Id, announce);  // a new one
  announce(nullptr);
}

void Pickups::PickBuff(int32_t buffId) {
  if (Hero* hero = TheBattle().controlHero.Get()) hero->AddBuffCustom(hero, buffId);
}

void Pickups::PickAdrenaline(float seconds) {
  if (Hero* hero = LivingHero()) hero->PickAdrenaline(seconds);
}

bool Pickups::PopEnemyDamageProbability() {
  const int32_t enemies = TheBattle().enemiesSpawn->EnemyCount;
  const bool high = DeviceSettings::GraphicsQuality() == Const::GraphicsQuality::High;
  const CrowdRule rule = high ? kHighQualityCrowd : kLowQualityCrowd;
  if (enemies < rule.from) return true;
  // With high quality, 275 enemies are 75 over, which gives 100 - 70 * 75 / 150 = 65%. Above 300
  // enemies the whole ramp counts at once: 300 still give 54%, 301 give 30%. With low quality the
  // ramp has already ended at 250.
  const int32_t over = enemies > kFullField ? kCrowdRamp : std::min(enemies - rule.from, kCrowdRamp);
  return Utils::Probability(100 - (100 - rule.least) * over / kCrowdRamp, 100, App::Current().show);
}
