/*
 * Launches mechas and supplies what they do to the field. Cast starts the volley and stays until
 * no mecha of it is left; Fire brings each in on a random side. The bodies then drive the rest:
 * they call back for bullets, missiles, mines and saws, and for ChangeMecha when a phase is over.
 * mechas_ holds life references to the bodies of the launch, successors included, and tells Cast
 * when to end. Gems and cards set the numbers these calls read, and some give or spend hearts at
 * once.
 */
#include "battle/weapons/machinery/mecha_weapon.h"

#include "battle/actors/actor_base.h"
#include "battle/core/factors.h"
#include "battle/effects/effect.h"
#include "battle/scene/fight_save.h"
#include "battle/scene/targets.h"
#include "battle/units/wall.h"
#include "battle/weapons/machinery/mecha_body.h"
#include "util/geometry.h"
#include "util/random.h"

REGISTER(MechaData);
REGISTER(MechaWeapon);

namespace Skill = Const::SkillType;

namespace {

constexpr float kOpeningDelay = 0.5f;
constexpr float kLowestMechaY = 2;
constexpr Vec2 kMuzzle{0.9f, 0.5f};  // of a mecha that faces right
constexpr float kStrafeStep = 9;     // degrees
constexpr Vec2 kDefaultTarget{0, 1};
// Mines lie within this distance of the first hit on each axis, and within the field.
constexpr float kPartScatter = 1, kPartMaxX = 3, kPartMinY = 1;

}  // namespace

void MechaWeapon::OnEquip() {
  _knockBack = data->Knockback;
  ElectricSawDistance = data->ElectricSawDistance;
  dmgParam += Gem(Skill::MechaDmgUp_Gem);
  _explodeDmgParam += Gem(Skill::MechaExplodeDmgUp_Gem);
  MechaHeartMaxAmount += Trunc(Gem(Skill::MechaHeartAmountUp_Gem));
  WallDmgDowmValue += Trunc(Gem(Skill::MechaWallDmgDown_Gem));
  _NeedKillEnemyAmount += Trunc(Gem(Skill::MechaKillEnemy_Gem));
  // Held back until the MechaHeart card adds it to the probability, so this gem alone earns no
  // hearts from hits.
  hearts._AddHeartProb += Gem(Skill::MechaHeart_Gem);
  // A continued fight gets its saved hearts back through Restored, and the opening gift would come
  // on top of them.
  if (!InBattle<FightSave>().Restoring()) Spawn(OpeningHearts(Trunc(Gem(Skill::MechaGetHeart_Gem))));
}

Task<> MechaWeapon::OpeningHearts(int32_t amount) {
  co_await Delay(kOpeningDelay);
  for (int32_t i = 0; i < amount && MechaHeartMaxAmount >= 1; ++i) hearts.ShootMechaHeart();
}

void MechaWeapon::OnPick(int32_t type, const Pick& p) {
  switch (type) {
    case Skill::MechaDmgUp:
      dmgParam += p[1];
      break;
    case Skill::MechaExtraShoot:
      EffectAmount += p.n(1);
      dmgParam += p[2];
      break;
    case Skill::MechaPartFallDown:
      PartAmount += p.n(1);
      _explodeDmgParam += p[5];
      _explodeRange = data->PartExplodeRange;
      break;
    case Skill::MechaElectricSaw:
      BleedBuffID = data->bleedBuffID;
      break;
    case Skill::MechaMaulHeavily:
      DizzyProbability += p[1];
      break;
    case Skill::MechaStrong:
      dmgParam += p[1];
      knockBackBaseParam += p[2];
      _knockBack = (1 + knockBackBaseParam) * tableData->Knockback;
      break;
    case Skill::MechaExplodeDmgUp:
      _explodeDmgParam += p[1];
      break;
    case Skill::MechaElectricSawUp:
      ElectricSawDistance = float(p.n(1));
      ElectricSawDmgParam = p[5];
      break;
    case Skill::MechaPartFallUp:
      PartAmount += p.n(1);
      break;
    case Skill::MechaRepair:
      // Raised first, so a second card mends at the sum: two cards of 0.1 give 0.2 for each heart.
      hearts.WallHpRecoverParam += p[1];
      hearts.ConsumeAllHeart(hearts.WallHpRecoverParam);
      break;
    case Skill::MechaExplodeRangeUp:
      eff_explodeRange += p[1];
      break;
    case Skill::MechaStrongAtk:
      MechaBulletDmgParam = p[5];
      missiles_ = p[1] > 0;
      break;
    case Skill::MechaHeartFire:
      hearts.ShootMechaFireBall(p[5]);
      break;
    case Skill::MechaHeart:
      hearts.MechaHeartAtkEnemyAmount = p.n(1);
      hearts.MechaHeartProbability += p[2] + hearts._AddHeartProb;
      MechaHeartMaxAmount += p.n(4);
      break;
    case Skill::MechaWallDmgDown:
      WallDmgDowmValue += p.n(1);
      break;
    case Skill::MechaFreezeEnemyDmgUp:
      MechaDownDmgParam += p[5];
      break;
    case Skill::MechaHeartAmountUp:
      MechaHeartMaxAmount += p.n(1);
      break;
    case Skill::MechaHeartWallHp:
      hearts.recoverWallHpProb += p[1];
      hearts.recoverWallHpRate += p[2];
      break;
    case Skill::MechaAtkRangeUp:
      TriggerRangeRate += p[1];
      break;
    case Skill::MechaCoolDown:
      SetCoolDown(p[1]);
      break;
  }
}

// Two cards spend the hearts at once.
bool MechaWeapon::CardHelps(int32_t type) const {
  if (type != Skill::MechaRepair && type != Skill::MechaHeartFire) return true;
  const Wall* wall = TheBattle().wall.Get();
  // Without a wall nothing counts as damaged, so the repair card is then refused; the fire card
  // needs only a heart.
  const bool damaged = wall && wall->Hp < wall->_maxHp;
  return hearts.HeartCount() > 0 && (damaged || type == Skill::MechaHeartFire);
}

// ---- Mechas

Task<> MechaWeapon::Cast() {
  co_await Act("atk1");
  mechas_.clear();
  Launch();
  // mechas_ may still be empty just after the launch, so Firing() is asked as well. Finished
  // mechas stay in the list as dead references until the next clear.
  co_await Until([this] { return !Firing() && !MechasLeft(); });
  co_await Act("atk2");
}

bool MechaWeapon::MechasLeft() const {
  return std::ranges::any_of(mechas_, [](const auto& mecha) { return bool(mecha); });
}

Task<> MechaWeapon::Fire() {
  return Volley([this](int32_t i) {
    const float x = Utils::Fight().Chance(0.5f) ? -MechaBody::kEdgeX : MechaBody::kEdgeX;
    // With the defaults the mechas of a launch fly in at heights 2, 3.5, 5 and so on.
    Emit<MechaBody>(ResName(), Vec2{x, kLowestMechaY + data->OffSetY * float(i)}, [this](MechaBody& mecha) {
      mechas_.push_back(mecha);
      mecha.InitMecha(*this, MechaState::show);
    });
  });
}

// The old figure stays until the new one has arrived, so the launch never seems to be over in between.
void MechaWeapon::ChangeMecha(MechaBody& mecha, MechaState next) {
  const std::string& res = next == MechaState::down ? data->MechaDownResName : data->MechaGoResName;
  Emit<MechaBody>(res, mecha.Position(), [this, next, old = LifeRef<MechaBody>(mecha)](MechaBody& successor) {
    // The body may have gone before its successor arrived; then its chain of phases ends here.
    if (!old) return successor.Finish();
    old->Finish();
    mechas_.push_back(successor);
    successor.InitMecha(*this, next);
  });
}

// Hover keeps the gun out for the longer of the two products; with the defaults both are 5 × 0.1 =
// 0.5 seconds.
float MechaWeapon::MechaDuration() const {
  return std::max(data->BulletInterval * float(data->OnceBulletAmount),
                  data->MissileInterval * float(data->OnceMissileAmount));
}

// ---- What they fire and drop

void MechaWeapon::StrafeBullet(Vec2 from) {
  // A mecha left of the middle faces right, the same rule as in InitMecha: from x = -3 the muzzle
  // is at -2.1, from 3 at 2.1.
  Spawn(Strafe(from + Vec2{from.x < 0 ? kMuzzle.x : -kMuzzle.x, kMuzzle.y}));
}

// The middle of the fan is the enemy nearest to the wall, whom the charge may miss.
Task<> MechaWeapon::Strafe(Vec2 muzzle) {
  const int32_t dmg = Share(data->BulletDmgParam);
  // Aimed once, so the fan does not follow the enemy while it is being fired.
  const Vec2 middle = Toward(muzzle, NearestEnemy(0));
  const float step = muzzle.x < 0 ? kStrafeStep : -kStrafeStep;
  for (int32_t k = 0; k < data->OnceBulletAmount; ++k) {
    // Centred on the middle: five bullets turn by -18, -9, 0, 9 and 18 degrees, four by -13.5 to
    // 13.5. On the right side the signs flip, so the sweep is mirrored.
    const float turn = step * (float(k) - float(data->OnceBulletAmount - 1) / 2);
    const Vec2 direction = Utils::Math::VecRotateRoundDir(middle, turn);
    Emit<MechaEffect>(data->BulletResName, muzzle, [=, this](MechaEffect& bullet) {
      bullet.InitShot(*this, direction, dmg, Pierce::Once());
    });
    co_await Delay(data->BulletInterval);
  }
}

void MechaWeapon::ShootMechaBullet(Vec2 from) {
  if (!missiles_) return;
  const IAtkable* target = InBattle<Targets>().GetNearRandomTarget(from, tableData->AttackRange,
                                                                   Const::TableDefine::MoveLayer::Floor);
  // The position is handed over, not the enemy, so the whole volley comes down around where he
  // stood at its start.
  Spawn(FireMissiles(from, target ? target->ActorPosCache : kDefaultTarget));
}

Task<> MechaWeapon::FireMissiles(Vec2 from, Vec2 target) {
  const int32_t dmg = Share(MechaBulletDmgParam);
  const float size = data->BulletExplodeRange;
  for (int32_t i = 0; i < data->OnceBulletAmount; ++i) {
    const Vec2 spot = Utils::RandomCirclePos(data->BulletRandomRange / 2, target);
    // The warning marks the very spot the missile is given, and scales with the blast range.
    PlayEffect(data->earlyWarningResName, {.at = spot, .scale = Vec2{size, size}});
    Emit<MechaMissile>(data->MissileBallResName, from,
                       [=, this](MechaMissile& missile) { missile.InitMissile(*this, spot, dmg); });
    co_await Delay(data->MissileInterval);
  }
}

void MechaWeapon::ShootMechaPart(Vec2 around) {
  const int32_t dmg = Share(_explodeDmgParam);
  // Clamped first so that the range below stays in order: a hit at x = 5 gives 2 to 3, while
  // unclamped it would run from 4 down to 3. For the height, a hit at y = 0.5 gives 1 to 1.5.
  const float middle = std::clamp(around.x, -kPartMaxX, kPartMaxX);
  for (int32_t i = 0; i < PartAmount; ++i) {
    const float x = Utils::Fight().Range(std::max(middle - kPartScatter, -kPartMaxX),
                                         std::min(middle + kPartScatter, kPartMaxX));
    const float y =
        Utils::Fight().Range(std::max(around.y - kPartScatter, kPartMinY), around.y + kPartScatter);
    Emit<MechaPart>(data->MechaPartResName, Vec2{x, y},
                    [=, this](MechaPart& mine) { mine.InitPart(*this, dmg); });
  }
}

void MechaWeapon::ShootMechaSaw(Vec2 from) {
  if (ElectricSawDmgParam <= 0) return;
  const int32_t dmg = Share(ElectricSawDmgParam);
  // Leans towards the middle of the field, between straight up and 45 degrees.
  const float lean = Utils::Fight().Range(0.0f, 1.0f);
  const Vec2 direction = Vec2{from.x < 0 ? lean : -lean, 1}.Normalized();
  Emit<MechaEffect>(data->ElectricSawResName, from, [=, this](MechaEffect& saw) {
    saw.InitShot(*this, direction, dmg, Pierce::All(), MechaEffect::kNoPush);
  });
}
