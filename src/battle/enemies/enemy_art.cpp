// How an enemy is drawn. Common ones are a quad of the BatchRender that mirrors their sprite sequence; bosses
// are skeletons. Both are sorted by the height of their feet; the crowd must not hide a boss.
#include "battle/actors/actor_sequence.h"
#include "battle/enemies/enemy.h"
#include "battle/units/wall.h"
#include "engine/render/skeleton.h"
#include "framework/enumerations/battle.h"

namespace {

constexpr int kSeeThroughOrder = 5;  // in the wall's layer
constexpr float kForward = 3;        // flyers and bosses are sorted as if they were so much nearer

}  // namespace

void Enemy::AnimationUpdate() {
  ActorBase::AnimationUpdate();
  UpdateHurtBounce();
  UpdateTransparentInWall();
}

// ---- The quad

Rect Enemy::RestingArea() const { return {object().Position(), icon_->Area().size * size}; }

void Enemy::TakeQuad() {
  if (!icon_) return;
  renderHandle = BatchRender::MonsterAdd(icon_->sprite, RestingArea());
  icon_->SetEnabled(!renderHandle);
}

void Enemy::UpdateQuad() {
  const Object* art = AnimatorTransfrom.Get();
  if (!art) return;
  const engine::Transform2D& place = art->World();
  const bool in_front =
      actorType == ActorType::EnemyBoss || moveLayer == Const::TableDefine::MoveLayer::InAir;
  const int32_t order = BatchRender::DepthOrder(place.origin.y - (in_front ? kForward : 0));
  if (SpineAnim) SpineAnim->order = order;
  engine::SpriteRenderer* icon = icon_.Get();
  if (!icon) return;
  icon->order = order;
  const auto show = [&](BatchRender::SpriteHandle& quad, int32_t quadOrder) {
    quad.SetSprite(icon->sprite);
    const Vec2 picture = art->ActiveInTree() ? quad.SpriteSize() : Vec2{};
    const Vec2 middle = (Vec2{0.5f, 0.5f} - art->anchoring().pivot) * picture;
    quad.SetArea({place * middle, picture * Vec2{place.right.x, place.up.y}}, quadOrder);
  };
  if (renderHandle) show(renderHandle, order);
  if (cloneImage) show(cloneImage, kSeeThroughOrder);
}

void Enemy::SetFill(Color fill) {
  ActorBase::SetFill(fill);
  renderHandle.SetColor(fill);
  cloneImage.SetColor(fill);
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
  if (!icon_ || isToWallNear) return;
  const float lowerEdge = ActorPosCache.y - object().LocalScale().y / 2;
  isToWallNear = TargetWall && TargetWall->originalPositionInEnemySpaceY > lowerEdge;
  if (isToWallNear) cloneImage = BatchRender::SeeThroughAdd(icon_->sprite, RestingArea());
}
