/*
 * Carries the chain that ties puppets into a triangle, and the lesser effects: babies, debris and
 * hits that weaken. The chain notes its corners at the start, catches the enemies inside once its
 * opening animation is over, and drags them to the centre frame by frame. At the end it stops
 * those still alive and kills the puppets that held it.
 */
#include "battle/weapons/summons/puppet_effects.h"

#include "battle/enemies/enemy.h"
#include "battle/projectiles/motion.h"
#include "battle/projectiles/phases.h"
#include "battle/scene/targets.h"
#include "battle/weapons/summons/puppet_summon_weapon.h"
#include "tables/enemy_tables.h"

REGISTER(PuppetChain);
REGISTER(PuppetEffect);

namespace {

constexpr float kPullSpeed = 10;
constexpr float kShortestPull = 1;  // seconds, if the animations leave no time

// A point on an edge is outside.
bool InTriangle(Vec2 point, Vec2 a, Vec2 b, Vec2 c) {
  // Each product tells on which side of an edge the point lies. Equal signs mean inside, whichever
  // way round the corners run. For (0,0), (4,0), (0,4) and the point (1,1) they are 4, 8 and 4, so
  // it is inside.
  const float ab = engine::Cross(b - a, point - a);
  const float bc = engine::Cross(c - b, point - b);
  const float ca = engine::Cross(a - c, point - c);
  return (ab > 0 && bc > 0 && ca > 0) || (ab < 0 && bc < 0 && ca < 0);
}

}  // namespace

void PuppetChain::InitData(PuppetSummonWeapon& pulled_by, int32_t dmg,
                           std::vector<LifeRef<SummonItem>> puppets) {
  weapon = pulled_by;
  _dmg = dmg;
  Begin(pulled_by, false);
  // Must come before the sort, which reads the position of each puppet.
  std::erase_if(puppets, [](const auto& puppet) { return !puppet; });
  std::ranges::sort(puppets, {}, [](const auto& puppet) { return puppet->HeadPos().x; });
  // Keeps the leftmost puppets: of five with ChainSummonAmount at 3, the two furthest right drop
  // out. The minimum keeps resize from adding empty entries when there are fewer.
  puppets.resize(std::min(puppets.size(), size_t(pulled_by.ChainSummonAmount)));
  SummonList = std::move(puppets);
  PosList.clear();
  for (const auto& puppet : SummonList) PosList.push_back(puppet->WPosition());
  Enmeys.clear();
  for (size_t i = 0; i < Strings.size(); ++i) {
    Strings[i]->SetActive(i < PosList.size());
    // The remainder closes the loop: with three corners the strings run 0 to 1, 1 to 2 and 2 to 0.
    // Strings without a corner are hidden.
    if (i < PosList.size()) Stretch(*Strings[i], PosList[i], PosList[(i + 1) % PosList.size()]);
  }
  Spawn(Process());
}

Task<> PuppetChain::Process() {
  const float closing = SpineAnim() ? SpineAnim()->Length("end") : 0;
  const float opening = PlaySpineAnim("start");
  // PuppetChainDuration covers all three phases: with 3 seconds and animations of 0.5 each, 2
  // remain for the pull.
  const float pull = weapon->data->PuppetChainDuration - opening - closing;
  co_await Wait(opening);
  Catch();
  PlaySpineAnim("loop", true);
  co_await Wait(pull < 0 ? kShortestPull : pull);
  co_await Wait(PlaySpineAnim("end"));
  if (weapon) StopMove();
  Finish();
}

void PuppetChain::Catch() {
  // Fewer than three corners enclose nothing, so nobody is caught. The chain still plays to its
  // end and kills its puppets.
  if (PosList.size() < 3) return;
  CenterPos = {};
  for (Vec2 corner : PosList) CenterPos = CenterPos + corner * (1 / float(PosList.size()));
  for (IAtkable* enemy : Hits::From(InBattle<Targets>().visibleEnemyList)) {
    if (!InTriangle(enemy->ActorPosCache, PosList[0], PosList[1], PosList[2])) continue;
    Enmeys.push_back(enemy);
    DamageEvent(*enemy, _dmg);
  }
}

void PuppetChain::CustomUpdate(float seconds) {
  for (const auto& enemy : Enmeys) {
    // Caught enemies may die or vanish during the pull, so each is checked again every frame.
    // Before Catch the list is empty and nothing moves.
    if (!enemy || enemy->IsDead) continue;
    Object& body = enemy->GetTF();
    body.SetLocalPosition(MoveTowards(body.LocalPosition(), CenterPos, kPullSpeed * seconds));
  }
}

void PuppetChain::StopMove() {
  for (const auto& enemy : Enmeys) {
    if (!enemy || enemy->IsDead) continue;
    // The longer duration is granted before the buff that should profit from it.
    if (weapon->StopMoveBuffDuration > 0)
      Prolong(*enemy, ActorAttribute::FreezeDurationUp, weapon->StopMoveBuffDuration);
    Afflict(*enemy, weapon->data->EnemyStopMoveBuffID, weapon.Get());
  }
  for (const auto& puppet : SummonList)
    if (puppet) puppet->SummonKill();
}

void PuppetEffect::Start(PuppetSummonWeapon& source, float seconds) {
  weapon = source;
  Begin(source, false);
  duration = seconds;
}

void PuppetEffect::InitBaby(PuppetSummonWeapon& sent_by, ActorBase* hero) {
  Start(sent_by, sent_by.data->PuppetBabyDuration);
  // Without a hero the buff is left out, but the baby still sits its time and sends its wind at
  // the end.
  if (hero) Afflict(*hero, sent_by.data->PuppetBabyBuffID, &sent_by);
  Spawn(Sit());
}

Task<> PuppetEffect::Sit() {
  co_await Wait(duration);
  if (weapon) weapon->PuppetbabyDeadShootWind();
  Finish();
}

void PuppetEffect::InitDebris(PuppetSummonWeapon& left_by) {
  Start(left_by, left_by.data->PuppetDebrisDuration);
  Spawn(Crumble());
}

Task<> PuppetEffect::Crumble() {
  co_await Phases::Play(*this, SpineAnim(), {.start = "star"}, duration);
  Finish();
}

void PuppetEffect::HitEvent(IAtkable& victim) {
  Enemy* enemy = victim.AsEnemy();
  if (!enemy || !weapon) return;
  // A share of the attack in the enemy's table, not of its current value: 0.3 of 100 gives -30. It
  // is stored on the enemy before the debuff is laid.
  const float weaker = weapon->AtkDownParam * float(enemy->tableData->Atk);
  enemy->ActorBase::SetData(ActorAttribute::Ap, ActorBase::Origin::Base, -weaker);
  Afflict(victim, weapon->data->EnemyAtkDownBuffID, weapon.Get());
}
