/*
 * A claw runs as one coroutine: Work() lowers it, sets off the blast of the grab, has CatchFunc()
 * hurt and seize enemies, waits while MoveBack() hauls them up, then lets go. During the haul
 * Carry() drags the catch along step by step, and at intervals DropSome() passes unlucky enemies
 * to Drop(), which moves them from then on. catch_list decides who moves an enemy, and through the
 * weapon the other claws respect it. The bomb is a delayed blast with damage fixed beforehand.
 */
#include "battle/weapons/machinery/claw_machine_bullet.h"

#include "battle/battle.h"
#include "battle/enemies/enemy.h"
#include "battle/projectiles/motion.h"
#include "battle/weapons/machinery/claw_machine_weapon.h"
#include "tables/enemy_tables.h"
#include "util/random.h"

REGISTER(ClawMachineBullet);
REGISTER(ClawMachineBomb);

namespace {

constexpr float kStartY = 15, kHighestY = 20;
constexpr std::string_view kMoves = "animation2", kOpens = "animation3", kCloses = "animation4";

float WithinField(float x) { return std::clamp(x, TheBattle().enemy_x_range.x, TheBattle().enemy_x_range.y); }

// The first branch also keeps a duration of 0 from becoming a divisor.
Vec2 Between(Vec2 from, Vec2 to, float time, float seconds) {
  return time >= seconds ? to : from + (to - from) * (time / seconds);
}

}  // namespace

void ClawMachineBullet::InitData(ClawMachineWeapon& sent_by) {
  weapon = sent_by;
  Begin(sent_by, false);
  SetScale(sent_by.CatchRange);
  object().PointRight(Dir);
  catch_list.clear();
  // Position() is still the point of the grab here. Work() gets it by value, before its first step
  // lifts the claw to kStartY.
  Spawn(Work(Position()));
}

Task<> ClawMachineBullet::Work(Vec2 target) {
  const Vec2 start{target.x, kStartY};
  PlaySpineAnim(kMoves);
  for (float time = 0; time < to_target_time; time += Now().step) {
    object().SetPosition(Between(start, target, time, to_target_time));
    co_await NextStep();
  }
  object().SetPosition(target);
  // The weapon can go away during a wait, so it is tested again before its next use here.
  if (!weapon) co_return;
  if (weapon->ClawMachineCatchAOEDmgFactor > 0) {
    const int32_t dmg =
        weapon->Part(weapon->ClawMachineCatchAOEDmgFactor, weapon->ClawMachineCatchAOEDmgParam);
    Blast(target, weapon->CatchAOERange, dmg, {.effect = &weapon->CatchAOERangeRes});
  }
  co_await Wait(PlaySpineAnim(kCloses));
  if (!weapon) co_return;
  CatchFunc();
  PlaySpineAnim(kMoves);
  co_await MoveBack();
  ReleaseCatch();
  co_await Wait(PlaySpineAnim(kOpens));
  Finish();
}

bool ClawMachineBullet::Carries(const Enemy& enemy) const {
  return std::ranges::any_of(catch_list, [&](const auto& caught) { return caught.Get() == &enemy; });
}

void ClawMachineBullet::CatchFunc() {
  const int32_t room = weapon->CatchNum + weapon->ExtCatchNum;
  for (IAtkable* victim : Around(Position(), weapon->CatchRange)) {
    Strike(*victim, weapon->damage());
    Enemy* enemy = victim->AsEnemy();
    // This precedes the test for death, so an enemy that is still held when the strike kills it
    // gets its bomb from its holder's Carry() and not a second one here.
    if (!enemy || weapon->Carries(*enemy)) continue;  // another claw keeps what it holds
    if (enemy->IsDead) {
      weapon->SpawnBomb(enemy->ActorPosCache);
      continue;
    }
    const bool light = enemy->tableData->Weight < 1;
    // The chance is rolled last, for a light enemy while there is room. With room for 3 and three
    // caught, a fourth goes to the slowing branch, as do the heavy and the lucky.
    if (int32_t(catch_list.size()) < room && light && Utils::Fight().Chance(weapon->CatchChance)) {
      catch_list.push_back(enemy);
      weapon->hitBuffs.Apply(*enemy, weapon.Get());
    } else if (weapon->ClawMachineNoCatchSlow) {
      Afflict(*enemy, weapon->ClawMachineDropSlowBuffId, weapon.Get());
    }
  }
}

Task<> ClawMachineBullet::MoveBack() {
  const float aside = Utils::Fight().Range(weapon->MoveOffset.x, weapon->MoveOffset.y);
  const float rise = weapon->MoveDis + Utils::Fight().Range(weapon->MoveYOffset.x, weapon->MoveYOffset.y);
  // From y 14 a rise of 8 would lead to 22 and is cut to 20.
  const Vec2 goal{WithinField(Position().x + aside), std::min(Position().y + rise, kHighestY)};
  const float pace = speed() * weapon->MoveSpeed;
  Ticker slip{weapon->DropChanceInterval, {.strictly_after = true}};
  // Without pace the goal would stay out of reach, so the claw skips the haul and opens where it
  // is.
  for (Vec2 at = Position(); at != goal && pace > 0;) {
    co_await NextStep();
    if (!weapon) co_return;
    at = MoveTowards(at, goal, pace * Now().step);
    object().SetPosition(at);
    Carry();
    if (Now().step > 0 && slip.Tick(Now().step)) DropSome();
  }
}

void ClawMachineBullet::Carry() {
  // An enemy whose reference has lapsed counts as dead, too, and calls for a bomb at the claw.
  size_t dead = std::erase_if(catch_list, [](const auto& enemy) { return !enemy || enemy->IsDead; });
  for (; dead > 0; --dead) weapon->SpawnBomb(Position());
  for (const auto& enemy : catch_list) enemy->SetPosition(Position());
}

void ClawMachineBullet::DropSome() {
  // Going backwards keeps the indices still to be visited valid after an erase.
  for (size_t i = catch_list.size(); i-- > 0;) {
    if (!Utils::Fight().Chance(weapon->DropChance)) continue;
    Spawn(Drop(catch_list[i]));
    catch_list.erase(catch_list.begin() + ptrdiff_t(i));
  }
}

Task<> ClawMachineBullet::Drop(LifeRef<Enemy> enemy) {
  const Vec2 start = Position();
  const Vec2 spot = Utils::RandomRectPos(enemy_drop_r, enemy_drop_r, start - Vec2{0, enemy_drop_y});
  const Vec2 landing{WithinField(spot.x), std::max(spot.y, TheBattle().enemy_min_y)};
  Vec2 at = start;
  for (float time = 0; time < enemy_drop_time;) {
    // The wait must precede the test of Carries(): DropSome() takes the enemy off the list only
    // after spawning this task.
    co_await NextStep();
    if (!enemy || enemy->IsDead || weapon->Carries(*enemy)) break;
    time += Now().step;
    at = Between(start, landing, time, enemy_drop_time);
    enemy->SetPosition(at);
  }
  if (!weapon || weapon->ClawMachineDropAOEDmgFactor <= 0) co_return;
  // If the fall was cut short by death or another claw, the blast is at the last point reached.
  Blast(at, weapon->ClawMachineDropAOERange, weapon->Part(weapon->ClawMachineDropAOEDmgFactor),
        {.effect = &weapon->DropAOERes});
}

void ClawMachineBullet::ReleaseCatch() {
  // The list is emptied first, so the enemies are free even if no slow follows.
  const auto released = std::exchange(catch_list, {});
  if (!weapon || !weapon->ClawMachineDropSlow) return;
  for (const auto& enemy : released)
    if (enemy && enemy->Alive()) Afflict(*enemy, weapon->ClawMachineDropSlowBuffId, weapon.Get());
}

void ClawMachineBomb::InitData(BaseWeapon& weapon, int32_t dmg) {
  Begin(weapon);
  damage = dmg;
  Spawn(Explode());
}

Task<> ClawMachineBomb::Explode() {
  co_await Wait(explode_delay);
  Blast(Position(), ExplodeRange, damage);
  Finish();
}
