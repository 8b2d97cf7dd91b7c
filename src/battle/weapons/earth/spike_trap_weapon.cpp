#include "battle/weapons/earth/spike_trap_weapon.h"

#include "battle/battle.h"
#include "battle/units/wall.h"
#include "battle/weapons/earth/spike_trap.h"
#include "framework/art/spine_animation.h"

REGISTER(SpikeTrapData);
REGISTER(SpikeTrapWeapon);

namespace {

namespace Skill = Const::SkillType;

constexpr float kSizeInField = 0.8f;
constexpr float kExtraTrapSeconds = 0.5f;
constexpr float kPauseAfterGesture = 0.1f;

}  // namespace

void SpikeTrapWeapon::OnPick(int32_t type, const Pick& p) {
  switch (type) {
    case Skill::SpikeTrapDmgUp:
      dmgParam += p[1];
      break;
    case Skill::SpikeTrapExtraShoot:
      _SpikeTrapExShootAmount += p.n(1);
      dmgParam += p[2];
      break;
    case Skill::SpikeTrapRangeDmgUp:
      RangDmgParam += p[1];
      break;
    case Skill::SpikeTrapRangeUp:
      Effect_rangeModify += p[1];
      break;
    case Skill::SpikeTraStrong:
      Effect_rangeModify += p[1];
      [[fallthrough]];
    case Skill::SpikeTrapHitRangeDmgUp:
      RangDmgParam += p[5];
      superSpikeTrap = true;
      break;
    case Skill::SpikeTrapAtkRangeUp:
      TriggerRangeRate += p[1];
      break;
    case Skill::SpikeTraPalsy:
      _buffID = data->palsyBuffID;
      break;
    case Skill::SpikeTraRepel:
      RepelDistance = p[1];
      break;
    case Skill::SpikeTraRepelSpeedDown:
      SlowDownBuffID = data->SpeedDownBuffID;
      break;
    case Skill::SpikeTraRepelDmg:
      RepleEndDmgRange = p[1];
      RepleEndRangeDmgParam = p[5];
      break;
    default:
      if (GrowsUp(type, p) == Attr::CD) SetCoolDown(p[1]);
  }
}

// Only the hero's figure leaps. All of it runs on game time, so that one who dies out there still comes home.
Task<> SpikeTrapWeapon::Cast() {
  _curCooldown = 0;
  Launch();
  const LifeRef<IAtkable> target = NearestEnemy(damage());
  if (!target) co_return;
  Vec2 at = target->ActorPosCache;
  co_await Gesture("atk1");
  if (const IAtkable* next = !target || target->IsDead ? NearestEnemy(damage()) : nullptr)
    at = next->ActorPosCache;

  const Ref<Object> figure = SendFigureOut();
  figure->SetLocalScale(figure_home_->scale * kSizeInField);
  PlayOnce("atk2");
  const Vec2 landing = LandingPoint(at);
  const float HeroFlyDuration = (landing - owner()->HeadPos()).Length() / data->HeroFlySpeed;
  figure_tween_ = engine::TweenMoveWorld(*figure, landing, HeroFlyDuration);
  co_await Delay(HeroFlyDuration);

  co_await Gesture("atk3-1");
  co_await Gesture("atk3-2");
  CreateSpikeTrap(ResName(), at, SpikeTrapType::Normal);
  Spawn(ExtraShoot(at));
  co_await Delay(duration() * float((_SpikeTrapExShootAmount + 1) * (superSpikeTrap ? 2 : 1)));

  co_await Gesture("atk3-3");
  figure_tween_ = engine::TweenMove(*figure, figure_home_->position, HeroFlyDuration);
  co_await Delay(HeroFlyDuration);
  BringFigureHome();
  co_await Gesture("atk4");
}

Task<> SpikeTrapWeapon::Gesture(std::string animation) {
  PlayOnce(animation);
  const float length = Figure()->Length(animation);
  co_await Delay(length > 0 ? length + kPauseAfterGesture : 0);
}

Vec2 SpikeTrapWeapon::LandingPoint(Vec2 target) const {
  const Wall* wall = TheBattle().wall.Get();
  const bool room = target.y - (wall ? wall->HeadPos().y : 0) > data->distance;
  return {target.x, room ? target.y - data->OffsetY : data->MinY};
}

Task<> SpikeTrapWeapon::ExtraShoot(Vec2 at) {
  for (int32_t left = _SpikeTrapExShootAmount; left > 0; --left) {
    co_await Delay(kExtraTrapSeconds);
    PlayOnce("atk3-2");
    CreateSpikeTrap(ResName(), at, SpikeTrapType::Normal);
  }
}

void SpikeTrapWeapon::CreateSpikeTrap(const std::string& res, Vec2 at, SpikeTrapType type) {
  Emit<SpikeTrap>(res, at, [=, this](SpikeTrap& trap) { trap.InitData(*this, at, type); });
}

void SpikeTrapWeapon::CreateSuperSpikeTrap(Vec2 at) {
  CreateSpikeTrap(superSpikeTrap ? data->TrapName : ResName(), at, SpikeTrapType::Super);
}

void SpikeTrapWeapon::CreateSpikeTrapBomb(const ActorBase& landed) {
  CreateSpikeTrap(data->BombName, landed.WPosition(), SpikeTrapType::Bomb);
}
