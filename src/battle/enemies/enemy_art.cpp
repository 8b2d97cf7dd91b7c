// How an enemy is drawn. Common ones are a quad of the BatchRender that mirrors their sprite sequence; bosses
// are skeletons. Both are sorted by the height of their feet.
#include "battle/actors/actor_sequence.h"
#include "battle/enemies/enemy.h"
#include "battle/units/wall.h"
#include "engine/render/skeleton.h"

namespace {

constexpr Color kSeeThrough{255, 255, 255, 102};
constexpr int kSeeThroughOrder = 5;  // in the wall's layer
constexpr float kFlyingLift = 3;     // flyers are sorted as if they were so much nearer

}  // namespace

void Enemy::AnimationUpdate() {
  ActorBase::AnimationUpdate();
  UpdateHurtBounce();
  UpdateQuad();
  UpdateTransparentInWall();
}

// ---- The quad

void Enemy::TakeQuad() {
  if (!icon_) return;
  renderHandle = BatchRender::MonsterAdd(icon_->sprite, {object().Position(), {}});
  icon_->SetEnabled(!renderHandle);
}

void Enemy::UpdateQuad() {
  const Object* art = AnimatorTransfrom.Get();
  if (!art) return;
  const engine::Transform2D& place = art->World();
  const bool flies = moveLayer == Const::TableDefine::MoveLayer::InAir;
  const int32_t order = BatchRender::DepthOrder(place.origin.y - (flies ? kFlyingLift : 0));
  if (SpineAnim) SpineAnim->order = order;
  engine::SpriteRenderer* icon = icon_.Get();
  if (!icon) return;
  icon->order = order;
  renderHandle.SetSprite(icon->sprite);
  const Vec2 picture = art->ActiveInTree() ? renderHandle.SpriteSize() : Vec2{};
  const Vec2 middle = (Vec2{0.5f, 0.5f} - art->anchoring().pivot) * picture;
  renderHandle.SetArea({place * middle, picture * Vec2{place.right.x, place.up.y}}, order);
}

void Enemy::SetFill(Color fill) {
  ActorBase::SetFill(fill);
  renderHandle.SetColor(fill);
}

// ---- Hits and attacks

void Enemy::HurtAnimation() {
  if (!ArtScaleRoot || hurtAnimStart >= 0) return;
  hurtAnimStart = Now().game;
  ArtScaleRoot->SetLocalScale(HurtScale);
}

void Enemy::UpdateHurtBounce() {
  if (hurtAnimStart < 0) return;
  const float share = std::min(1.0f, float(Now().game - hurtAnimStart) / HurtScaleTime);
  ArtScaleRoot->SetLocalScale(engine::Lerp(HurtScale, {1, 1}, engine::Eased(engine::Ease::OutBounce, share)));
  if (share >= 1) hurtAnimStart = -1;
}

// Only for show: unlike a skill's animation, it does not hold the enemy.
void Enemy::ShowContactAttack() {
  if (IsEnmeyPlayAttackAni || !actorSequence || !actorSequence->Has(kAttackAnimation)) return;
  actorSequence->Play(kAttackAnimation, [this] { actorSequence->Play(kMoveAnimation); });
}

// ---- Behind the wall

// Once the wall hides its lower half, a faint copy in front of the wall shows where it stands.
void Enemy::UpdateTransparentInWall() {
  if (!icon_) return;
  if (!isToWallNear) {
    const float lowerEdge = ActorPosCache.y - object().LocalScale().y / 2;
    if (!TargetWall || TargetWall->originalPositionInEnemySpaceY <= lowerEdge) return;
    isToWallNear = true;
    if (!cloneImage) {
      Object& copy = Object::New("SeeThrough", &icon_->object());
      copy.SetAnchoring({.anchor = {}, .at = {}, .size = {}, .pivot = icon_->object().anchoring().pivot});
      cloneImage = copy.Add<engine::SpriteRenderer>();
      cloneImage->color = kSeeThrough;
      cloneImage->sorting.FromText("Wall");
      cloneImage->order = kSeeThroughOrder;
    }
    cloneImage->object().SetActive(true);
  }
  if (cloneImage->sprite != icon_->sprite) cloneImage->sprite = icon_->sprite;
  cloneImage->fill = icon_->fill;
}
