/*
 * Keeps crowds in arrays of quads whose size is fixed at construction. Create takes a free index
 * and returns a SpriteHandle that writes straight into its quad, and Draw walks the array and
 * prints the quads in use. The component owns three such layers and registers itself in
 * CurrentBatch when it awakes, which is how the static functions find it. They return an empty
 * handle when there is no component or no free quad.
 */
#include "battle/core/batch_render.h"

#include <numeric>

#include "framework/build_settings.h"

REGISTER(BatchRender);

namespace {

constexpr float kUnitsPerPixel = 0.01f;

struct CurrentBatch {
  Ref<BatchRender> batch;
};

}  // namespace

// ---- Handles

using SpriteHandle = BatchRenderLayer::SpriteHandle;

SpriteHandle& SpriteHandle::operator=(SpriteHandle&& other) noexcept {
  if (this == &other) return *this;
  // Frees the quad held so far. The exchange below then empties the other handle, so that a quad
  // never has two owners.
  Delete();
  layer_ = std::exchange(other.layer_, nullptr);
  owner_ = other.owner_;
  id_ = other.id_;
  scale_ = other.scale_;
  return *this;
}
void SpriteHandle::SetSprite(const engine::Sprite& sprite) {
  // Comparing first saves the lookup by name when the picture stays the same.
  if (*this && layer_->pictures_[size_t(quad().picture)].sprite != sprite)
    quad().picture = layer_->PictureOf(sprite, scale_);
}
Vec2 SpriteHandle::SpriteSize() const {
  return *this ? layer_->pictures_[size_t(quad().picture)].size : Vec2{};
}
void SpriteHandle::SetArea(const Rect& area, int32_t order) {
  if (!*this) return;
  quad().area = area;
  quad().order = order;
}
void SpriteHandle::SetPosition(Vec2 middle) {
  if (*this) quad().area.mid = middle;
}
void SpriteHandle::SetColor(Color fill) {
  if (*this) quad().fill = fill;
}
void SpriteHandle::Delete() {
  if (*this) {
    // The reset sets the picture to -1, which makes Draw skip the quad. If the layer has died, the
    // handle tests false and its memory is not touched.
    quad() = {};
    layer_->unused_.push_back(id_);
  }
  layer_ = nullptr;
}

// ---- A layer

BatchRenderLayer::BatchRenderLayer(const Living& owner, size_t capacity, Color tint)
    : owner_(owner), tint_(tint), quads_(capacity), unused_(capacity) {
  // Filled from the back, because Create takes from the back: a capacity of 4 gives 3, 2, 1, 0,
  // and quad 0 goes out first.
  std::iota(unused_.rbegin(), unused_.rend(), size_t(0));
}

SpriteHandle BatchRenderLayer::Create(const engine::Sprite& sprite, const Rect& area) {
  SpriteHandle handle;
  if (unused_.empty()) return handle;
  handle.layer_ = this;
  handle.owner_ = owner_;
  handle.id_ = unused_.back();
  unused_.pop_back();
  const float height = engine::Painter::SizeOf(sprite).y * kUnitsPerPixel;
  // A picture 200 pixels high measures 2 units, so an area 3 units high gives a scale of 1.5. A
  // picture without height gets 1 instead of a division by zero.
  handle.scale_ = height > 0 ? std::abs(area.size.y) / height : 1;
  handle.quad() = {.area = area, .picture = PictureOf(sprite, handle.scale_)};
  return handle;
}

int32_t BatchRenderLayer::PictureOf(const engine::Sprite& sprite, float scale) {
  // Sprites of the same name share one entry. Entries are not removed, so the indices stored in
  // quads stay valid.
  const auto [entry, isNew] = byName_.try_emplace(sprite.name, int32_t(pictures_.size()));
  if (isNew) pictures_.push_back({sprite, engine::Painter::SizeOf(sprite) * kUnitsPerPixel, scale, {}});
  float& largest = pictures_[size_t(entry->second)].scale;
  // The scale only grows: after 1.5, a request for 1.2 leaves it at 1.5.
  largest = std::max(largest, scale);
  return entry->second;
}

void BatchRenderLayer::Draw(engine::Painter& painter, int sortingLayer) {
  for (Picture& picture : pictures_) picture.stamp = {};
  for (const Quad& quad : quads_) {
    if (quad.picture < 0) continue;
    Picture& picture = pictures_[size_t(quad.picture)];
    // The first quad that shows a picture fetches its stamp, and the later ones reuse it. A
    // picture that no quad shows costs nothing.
    if (!picture.stamp.sprite) picture.stamp = painter.StampOf(picture.sprite, picture.size * picture.scale);
    painter.Sort(sortingLayer, quad.order);
    painter.Print(picture.stamp, quad.area, tint_, quad.fill);
  }
}

// ---- The component

BatchRender* BatchRender::Instance() {
  return App::Has<CurrentBatch>() ? App::State<CurrentBatch>().batch.Get() : nullptr;
}

void BatchRender::CpnAwake() {
  App::State<CurrentBatch>().batch = this;
  enemyLayer_.FromText("Enemy");
  wallLayer_.FromText("Wall");
  itemLayer_.FromText("Item");
}

SpriteHandle BatchRender::MonsterAdd(const engine::Sprite& sprite, const Rect& area) {
  BatchRender* batch = Instance();
  if (!batch || App::State<BuildSettings>().OffBatchRender) return {};
  SpriteHandle handle = batch->enemies_.Create(sprite, area);
  // The flag turns on with the first failure, so a full layer is logged once and not for each
  // figure.
  if (!handle && !std::exchange(batch->warned_, true))
    LogWarning("批渲染顶点数量不足,超出的顶点使用原始方式渲染可能导致部分怪物层级错误");
  return handle;
}

SpriteHandle BatchRender::Add(const engine::Sprite& sprite, const Rect& area) {
  BatchRender* batch = Instance();
  return batch ? batch->items_.Create(sprite, area) : SpriteHandle();
}

SpriteHandle BatchRender::SeeThroughAdd(const engine::Sprite& sprite, const Rect& area) {
  BatchRender* batch = Instance();
  return batch ? batch->seeThrough_.Create(sprite, area) : SpriteHandle();
}

int32_t BatchRender::DepthOrder(float y) {
  constexpr float kStepsPerUnit = 100;
  constexpr float kFarthest = 1000;  // parked figures stand beyond it
  // A height of 2.5 gives -250 and one of -1 gives 100. The clamp keeps the result within 100000
  // either way, even for parked figures.
  return -int32_t(std::clamp(y, -kFarthest, kFarthest) * kStepsPerUnit);
}

void BatchRender::Draw(engine::Painter& painter) {
  items_.Draw(painter, itemLayer_.index);
  enemies_.Draw(painter, enemyLayer_.index);
  seeThrough_.Draw(painter, wallLayer_.index);
}
