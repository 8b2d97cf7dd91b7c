/*
 * Turns the stick's direction or a random path node into the velocity that ActorMove receives.
 * HeroMove reads the stick in its two update methods, while its physics step stops an unsteered
 * hero unless a HeroAutoMove shares his object. HeroAutoMove needs InitPath first and then cycles
 * from Think through Idle to Move and back.
 */
#include "battle/units/hero_move.h"

#include "battle/battle.h"
#include "battle/steering/joystick_instance.h"
#include "battle/units/hero.h"
#include "battle/waves/field_events.h"
#include "util/random.h"

REGISTER(HeroMove);
REGISTER(HeroAutoMove);

namespace {
constexpr float kArrivalDistance = 0.25f;
}  // namespace

// A strolling hero gets his velocity once a frame; zeroing it here would keep him from ever moving.
void HeroMove::PhysicsStep() {
  if (steered) return UpdateGuildModel();
  if (!object().Find<HeroAutoMove>()) Get<Hero>().ActorMove({});
}

void HeroMove::UpdateGuildModel() {
  if (!JoystickInstance::Instance()) return;
  Hero& hero = Get<Hero>();
  if (hero.IsDead) return hero.StopMove();
  hero.ActorMove(JoystickInstance::Direction().Normalized() * hero.Speed());
}

void HeroMove::UpdateBattleModel() {
  Hero& hero = Get<Hero>();
  if (!Battle::Instance() || TheBattle().GameOver) return hero.StopMove();
  if (hero.IsDead || !JoystickInstance::Instance()) return;
  Vec2 direction = JoystickInstance::Direction().Normalized();
  // Replaces y after normalizing, so in a parkour the stick steers only sideways; the hero's speed
  // still scales both axes.
  if (TheBattle().Parkouring()) direction.y = InBattle<FieldEvents>().ParkourSpd;
  hero.ActorMove(direction * hero.Speed());
}

void HeroAutoMove::InitPath(Hero& walker, std::vector<Ref<Object>> nodes) {
  hero = walker;
  PathNode = std::move(nodes);
  Stop = false;
  if (const auto start = GetRandomNode()) hero->SetPosition(start->Position());
}

Ref<Object> HeroAutoMove::GetRandomNode() {
  return NextNode = Utils::RandomList(PathNode, App::Current().show);
}

void HeroAutoMove::Update() {
  if (!hero) return;
  // Returns before the switch, so a wait in progress is frozen too.
  if (Stop) return hero->ActorMove({});
  switch (action) {
    case ActionType::Move:
      WalkToNode();
      break;
    case ActionType::Idle:
      wTime -= Now().step;
      if (wTime > 0) break;
      GetRandomNode();
      action = ActionType::Move;
      break;
    case ActionType::Think:
      wTime = App::Current().show.Range(waitTime.x, waitTime.y);
      action = ActionType::Idle;
      break;
  }
  hero->ActorMove(moveDir * hero->Speed());
}

void HeroAutoMove::WalkToNode() {
  const Vec2 to_node = NextNode ? NextNode->Position() - object().Position() : Vec2{};
  // One frame's travel widens the tolerance, which keeps a fast hero from stepping past the node:
  // speed 4 with a step of 0.05 arrives within 0.45. Without a node the distance is zero and
  // counts as arrival.
  const bool arrived = to_node.Length() <= hero->Speed() * Now().step + kArrivalDistance;
  moveDir = arrived ? Vec2{} : to_node.Normalized();
  if (arrived) action = ActionType::Think;
}
