// Arrows at the edge of the screen that point to chests, level events and pets that are out of sight.
#include "battle/units/hero.h"
#include "engine/render/screen.h"
#include "framework/objects/game_object_pool.h"
#include "ui/screens/battle/hud/hud_part.h"
#include "util/geometry.h"

// One arrow. It hides while its target is in view, and returns to its pool when the target has gone.
class ArrowItem : public GameComponent {
 public:
  void InitArrow(Object& target, GameObjectPoolComponent::Pool& pool, ArrowIconType type);

  std::vector<Ref<Image>> Icons;  // by ArrowIconType
  float targetOffset = 0;         // the arrow aims this far in front of the target, in world units
  float BoundaryOffset = 0;       // its distance from the edge of the screen
  Ref<Object> Root, ArrowRoot;    // all that shows, and the part that turns
  DESCRIBE(Icons, targetOffset, BoundaryOffset, Root, ArrowRoot)

 private:
  void LateUpdate() override;
  std::optional<Vec2> EdgeCrossing(Vec2 from, Vec2 to) const;

  LifeRef<Object> target_;
  Ref<GameObjectPoolComponent::Pool> pool_;
  bool IsReachPos = false;
};
REGISTER(ArrowItem);

void ArrowItem::InitArrow(Object& target, GameObjectPoolComponent::Pool& pool, ArrowIconType type) {
  target_ = target;
  pool_ = pool;
  IsReachPos = false;
  Root->SetActive(false);
  for (size_t i = 0; i < Icons.size(); ++i) SetObjActive(Icons[i], i == size_t(type));
}

std::optional<Vec2> ArrowItem::EdgeCrossing(Vec2 from, Vec2 to) const {
  const Vec2 half = App::State<engine::Screen>().Canvas() / 2 - Vec2{BoundaryOffset, BoundaryOffset};
  const Vec2 corners[] = {-half, {half.x, -half.y}, half, {-half.x, half.y}, -half};
  for (size_t i = 1; i < std::size(corners); ++i)
    if (const auto crossing = Utils::Math::SegmentsInterPoint(from, to, corners[i], corners[i - 1]))
      return crossing;
  return std::nullopt;
}

void ArrowItem::LateUpdate() {
  constexpr float kEasing = 0.5f;  // of the remaining way, in each frame
  if (!target_ || !target_->ActiveInTree()) return pool_ ? pool_->Push(object()) : object().Destroy();
  const Ref<Battle> battle = Battle::Instance();
  if (!battle || !battle->controlHero) return;

  const auto& screen = App::State<engine::Screen>();
  const Vec2 hero = battle->controlHero->object().Position();
  const Vec2 target = target_->Position();
  const Vec2 from = screen.WorldToCanvas(hero);
  const Vec2 aim = screen.WorldToCanvas(target - (target - hero).Normalized() * targetOffset);
  const std::optional<Vec2> crossing = EdgeCrossing(aim, from);
  Root->SetActive(crossing.has_value());
  if (!crossing) return;

  const float share = std::exchange(IsReachPos, true) ? kEasing : 1;
  object().SetPosition(Lerp(object().Position(), *crossing, share));
  const float turn = std::remainder(engine::AngleOf(aim - from) - 90 - ArrowRoot->LocalAngle(), 360.0f);
  ArrowRoot->SetLocalAngle(ArrowRoot->LocalAngle() + turn * share);
}

class UIBattleArrow : public HudPart {
 public:
  void InitData() override {
    pool_ = ClientEntry::GameObjectPool()->CreatePool(arrowPrefab.New(&object(), false), &object());
    TheBattle().OnDropItemArrowAddEvent.Add(this, &UIBattleArrow::OnDropItemArrowAddEvent);
  }

  Prefab arrowPrefab;
  DESCRIBE(arrowPrefab)

 private:
  void OnDropItemArrowAddEvent(Object* target, ArrowIconType type) {
    if (target && target->ActiveInTree())
      pool_->Get(object()).Get<ArrowItem>().InitArrow(*target, *pool_, type);
  }

  Own<GameObjectPoolComponent::Pool> pool_;
};
REGISTER(UIBattleArrow);
