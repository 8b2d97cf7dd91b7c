/*
 * Keeps the snakes of a hero, wakes them for each cast and puts them to sleep after it. The first
 * cast spawns a head; later ones wake the heads that are left, so a snake keeps its living
 * segments from cast to cast. Nodes report their kills and hits back here: kills lengthen or
 * divide a snake, and hits count towards the next mask. All nodes come from node_pool, which has
 * to be full once before the first launch. Cards mostly switch on an effect by giving it a damage
 * factor above 0.
 */
#include "battle/weapons/machinery/machine_snake_weapon.h"

#include "battle/core/factors.h"
#include "battle/scene/party.h"
#include "battle/scene/targets.h"
#include "battle/units/hero.h"
#include "battle/weapons/machinery/machine_snake_effects.h"
#include "framework/enumerations/battle.h"
#include "tables/hero_tables.h"
#include "util/debugger.h"
#include "util/random.h"

REGISTER(MachineSnakeWeapon);

namespace Skill = Const::SkillType;

namespace {

constexpr int32_t kGemPassthrough = 3;
constexpr float kBulletSearchRadius = 12;

}  // namespace

void MachineSnakeWeapon::OnEquip() {
  dmgParam += Gem(Skill::GemMachineSnakeDmgUp);
  MachineSnakeTailExtTimeFactor += Gem(Skill::GemMachineSnakeTailAliveTimeUp);
  GemMachineSnakeDefualtTailCount = Trunc(Gem(Skill::GemMachineSnakeDefualtTailCount));
  SnakeHeadMaskMax += Trunc(Gem(Skill::GemMachineSnakeMaskMaxUp));
  // The extra piercing belongs to the gem and must not be given without it, so it hangs on the
  // bonus being above 0.
  if (const float bonus = Gem(Skill::GemMachineSnakeTailBulletDmgUp); bonus > 0) {
    MachineSnakeTailBulletDmgParam += bonus;
    TailBulletPassthough += kGemPassthrough;
  }
  GemMachineSnakeDurationUpTime += Gem(Skill::GemMachineSnakeDurationUp);
  GemMachineSnakeMaskWhenHitCount += Trunc(Gem(Skill::GemMachineSnakeMaskWhenHit));
  node_pool.Fill(*this, ResName(), max_node_pool);
}

void MachineSnakeWeapon::OnPick(int32_t type, const Pick& p) {
  switch (type) {
    case Skill::MachineSnakeDmgUp:
      dmgParam += p[1];
      break;
    case Skill::MachineSnakeTailCount:
      tail_ext_count += p.n(1);
      break;
    case Skill::MachineSnakeEnergyWave:
      // Factors taken from p[5] are set, not added up. While this one is 0 the wave has no damage
      // and SendWave() drops it.
      MachineSnakeEnergyWaveDmgFactor = p[5];
      break;
    case Skill::MachineSnakeHeadMask:
      MachineSnakeHeadMaskGenNeed += p.n(1);
      break;
    case Skill::MachineSnakeHeadHitBack:
      dmgParam += p[1];
      beatBackPower += p[2];
      break;
    case Skill::MachineSnakeTailDmgUp:
      MachineSnakeTailDmgParam += p[1];
      break;
    case Skill::MachineSnakeTailBullet:
      MachineSnakeTailBulletDmgFactor = p[5];
      break;
    case Skill::MachineSnakeSlowMask:
      MachineSnakeSlowMaskDmgFactor = p[5];
      break;
    case Skill::MachineSnakeTailBulletPassthrogh:
      MachineSnakeTailBulletDmgParam += p[1];
      TailBulletPassthough += p.n(2);
      break;
    case Skill::MachineSnakeEnergyDmgUp:
      InBattle<Party>().AddTempAttackTypeBuff(Skill::EnergyDmgUp, p[1]);
      break;
    case Skill::MachineSnakeTailEnergyWaveDmgUp:
      MachineSnakeEnergyWaveDmgParam += p[1];
      break;
    case Skill::MachineSnakeTailExplode:
      MachineSnakeTailExplodeDmgFactor = p[5];
      break;
    case Skill::MachineSnakeTailExt:
      MachineSnakeTailExt = true;
      MachineSnakeTailExtTimeFactor += p[1];
      break;
    case Skill::MachineSnakeHeadLaser:
      HeadLightningDmgFactor = p[5];
      break;
    case Skill::MachineSnakeDivision:
      MachineSnakeDivision = true;
      break;
    case Skill::MachineSnakeWhenCDHeadTailStillDmg:
      MachineSnakeWhenCDHeadTailStillDmg = true;
      // Heads that sleep right now have their colliders off, and without this call the card would
      // not reach them before their next sleep.
      for (const auto& head : head_list) head->ApplySleep();
      break;
    case Skill::MachineSnakeWhenCDTailExplode:
      MachineSnakeWhenCDTailEnergyWaveDmgFactor = p[5];
      break;
    case Skill::MachineSnakeTriggerRange:
      TriggerRangeRate += p[1];
      break;
    case Skill::MachineSnakeCD:
      SetCoolDown(p[1]);
      break;
  }
}

// ---- Waking and sleeping

bool MachineSnakeWeapon::CanLaunch() {
  // Remembered once true, because nodes in play are missing from Free(): a single living head
  // would otherwise block every later launch.
  pool_filled_ = pool_filled_ || int32_t(node_pool.Free()) >= max_node_pool;
  return pool_filled_ && CastingWeapon::CanLaunch();
}

Task<> MachineSnakeWeapon::Cast() {
  co_await Play("atk1");
  PlayLoop("atk2");
  Launch();
  // The gem lengthens the waking time by a share: 10 seconds with 0.2 become 12. Afterwards the
  // heads are only put to sleep, which leaves them in head_list for the next Emitter().
  co_await Hold((1 + GemMachineSnakeDurationUpTime) * float(head_duration));
  SleepAll(true);
  co_await Close("atk3");
}

void MachineSnakeWeapon::Emitter() {
  if (!head_list.empty()) return SleepAll(false);
  SpawnHead(Toward(Position(), aim.Remembered()));  // others may have felled everybody in reach meanwhile
}

void MachineSnakeWeapon::SleepAll(bool asleep) {
  for (const auto& head : head_list) head->Sleep(asleep);
}

// ---- Growing

void MachineSnakeWeapon::SpawnHead(Vec2 direction) {
  MachineSnakeNode* head = node_pool.Take(Position());
  if (!head) return;
  // Passing the node as its own leader is what makes it a head and enters it in head_list.
  head->Init(*this, *head, direction);
  for (int32_t i = 0; i < GemMachineSnakeDefualtTailCount; ++i) SpawnNode(*head);
}

void MachineSnakeWeapon::SpawnNode(MachineSnakeNode& head) {
  // child_nodes includes the head, so a limit of 10 allows nine segments. A snake at its limit
  // divides if the card is there and head_max leaves room; otherwise the kill adds nothing.
  if (int32_t(head.child_nodes.size()) < tail_max + tail_ext_count)
    SpawnTail(head);
  else if (MachineSnakeDivision && int32_t(head_list.size()) < head_max)
    Divide(head);
}

void MachineSnakeWeapon::SpawnTail(MachineSnakeNode& head) {
  const MachineSnakeNode& last = *head.child_nodes.back();
  // One unit behind the last node is only a provisional spot. UpdateNodePos() moves the new
  // segment onto the path as soon as that is long enough.
  MachineSnakeNode* tail = node_pool.Take(last.Position() - last.Dir);
  if (!tail) return;
  tail->Init(*this, head, last.Dir);
  head.UpdateNodePos();
  // Init() has switched the collider on and played the waking animation, so the state of the head
  // is applied after it.
  head.ApplySleep();
}

// The rear half leaves as a snake of its own.
void MachineSnakeWeapon::Divide(MachineSnakeNode& head) {
  auto& nodes = head.child_nodes;
  // With a single node the middle would be the head itself, and it would be cut out of its own
  // snake.
  if (nodes.size() < 2) return;
  // Five nodes split into two that stay and three that leave.
  const auto middle = nodes.begin() + ptrdiff_t(nodes.size() / 2);
  // Copied before the erase, since Init() enters the nodes into the new head's list one by one.
  // The front node has to come first: its Init() clears that list and makes it the head that the
  // others join, in their old order.
  const std::vector<LifeRef<MachineSnakeNode>> rear(middle, nodes.end());
  nodes.erase(middle, nodes.end());
  MachineSnakeNode& second = *rear.front();
  for (const auto& node : rear)
    node->Init(*this, second, node.Get() == &second ? RandomDirection() : node->Dir);
}

// ---- What segments release

void MachineSnakeWeapon::SpawnEnergyWave(Vec2 at) {
  SendWave(EnergyWaveRes, at, Part(MachineSnakeEnergyWaveDmgFactor, MachineSnakeEnergyWaveDmgParam));
}

void MachineSnakeWeapon::SpawnTailEnergyWave(Vec2 at) {
  SendWave(TailEnergyWaveRes, at, Part(MachineSnakeWhenCDTailEnergyWaveDmgFactor));
}

void MachineSnakeWeapon::SendWave(const std::string& res, Vec2 at, int32_t dmg) {
  if (dmg > 0) Emit<MachineSnakeEnergyWave>(res, at, [=, this](auto& wave) { wave.Init(*this, dmg); });
}

void MachineSnakeWeapon::SpawnTailBullet(Vec2 from) {
  const IAtkable* target = InBattle<Targets>().GetNearestEnemy(
      from, Const::TableDefine::MoveLayer::FloorAndInAir, kBulletSearchRadius, nullptr, damage());
  // Without an enemy in reach the shot is lost; the segment's timer has already moved on.
  if (!target) return;
  const int32_t dmg = Part(MachineSnakeTailBulletDmgFactor, MachineSnakeTailBulletDmgParam);
  const Vec2 direction = Toward(from, target);
  Emit<MachineSnakeTailBullet>(TailBulletRes, from, [=, this](auto& bullet) {
    bullet.InitData(*this, direction, dmg, TailBulletPassthough);
  });
}

// ---- Masks

void MachineSnakeWeapon::CountHit() {
  if (MachineSnakeHeadMaskGenNeed < 1) return;
  // Counts hits of all the weapon's nodes, whether they kill or not. With a need of 10 and a gem
  // of 2, the eighth hit releases a mask.
  if (++currKillCount < MachineSnakeHeadMaskGenNeed - GemMachineSnakeMaskWhenHitCount) return;
  currKillCount = 0;
  ShootSnakeMask();
}

// Goes to a hero who has room for it; if nobody has, it may be thrown at an enemy.
void MachineSnakeWeapon::ShootSnakeMask() {
  const auto& heroes = TheBattle().heroes;
  // Starts at a random hero and goes round, so each is tried once at most: of three heroes, a
  // start at 2 tries 2, 0 and 1.
  const auto first = size_t(Utils::Fight().Below(int32_t(heroes.size())));
  for (size_t i = 0; i < heroes.size(); ++i) {
    Hero* hero = heroes[(first + i) % heroes.size()].Get();
    if (!hero) continue;
    const BuffData* masks = hero->buff.GetTargetBuff(MachineSnakeHeadMaskResistBuffId);
    if (masks) Utils::Debugger::Log("buffData.CurOverlayTimes:" + std::to_string(masks->CurOverlayTimes));
    // A hero without the buff has no entry and always has room; one at the maximum is passed over.
    if (masks && masks->CurOverlayTimes >= SnakeHeadMaskMax) continue;
    Afflict(*hero, MachineSnakeHeadMaskResistBuffId, this);
    return;
  }
  // Only reached when no hero could take the mask. Without the card's factor no enemy is sought
  // and the mask is lost, though the count has started again from 0.
  const IAtkable* target = MachineSnakeSlowMaskDmgFactor > 0 ? RandomEnemy(0) : nullptr;
  if (!target) return;
  const Vec2 direction = Toward(Position(), target);
  Emit<MachineSnakeMask>(SnakeMaskRes, Position(), [=, this](auto& mask) {
    mask.InitData(*this, direction, Part(MachineSnakeSlowMaskDmgFactor), MachineSnakeHeadMaskBuffId);
  });
}

// A mask stays until it has warded something off, so it outlasts a closed game.
void MachineSnakeWeapon::Gather() {
  // Cleared first, so that a hero who has lost his masks since the last time is not saved with the
  // old number.
  masks_.clear();
  for (const auto& hero : TheBattle().heroes)
    if (const BuffData* masks = hero->buff.GetTargetBuff(MachineSnakeHeadMaskResistBuffId))
      masks_.Set(hero->roleTable->Id, masks->CurOverlayTimes);
}

void MachineSnakeWeapon::Restored() {
  for (const auto& hero : TheBattle().heroes)
    for (int32_t mask = masks_.Get(hero->roleTable->Id); mask > 0; --mask)
      Afflict(*hero, MachineSnakeHeadMaskResistBuffId, this);
}
