#pragma once
// Draws crowds (enemies, gems) as plain quads in world space. A picture is looked up once per frame, not once
// per object, and all pictures share the engine's atlas, so a crowd is one draw call. It is a component of
// the battle scene, on an object at the origin.
#include <unordered_map>

#include "engine/render/painter.h"
#include "engine/render/screen.h"
#include "framework/objects/component_base.h"

class BatchRenderLayer {
 public:
  struct Quad {
    Rect area;               // a negative width mirrors the picture
    Color fill{0, 0, 0, 0};  // mixed over the picture by its alpha
    int32_t order = 0;       // within the sorting layer
    int32_t picture = -1;    // from PictureOf; -1: the quad is free
  };

  // Owns a quad and frees it when it is reset or destroyed. An empty one ignores everything.
  class SpriteHandle {
   public:
    SpriteHandle() = default;
    SpriteHandle(SpriteHandle&& other) noexcept { *this = std::move(other); }
    SpriteHandle& operator=(SpriteHandle&& other) noexcept;
    ~SpriteHandle() { Delete(); }
    explicit operator bool() const { return layer_ && owner_; }

    void SetSprite(const engine::Sprite& sprite);
    Vec2 SpriteSize() const;  // of its picture, in world units
    void SetArea(const Rect& area, int32_t order = 0);
    void SetPosition(Vec2 middle);
    void SetColor(Color fill);
    void Delete();

   private:
    friend class BatchRenderLayer;
    Quad& quad() const { return layer_->quads_[id_]; }
    BatchRenderLayer* layer_ = nullptr;
    Owner owner_;  // of the layer
    size_t id_ = 0;
    float scale_ = 1;  // of its first area to its first picture
  };

  BatchRenderLayer(const Living& owner, size_t capacity, Color tint = {});
  SpriteHandle Create(const engine::Sprite& sprite, const Rect& area);  // empty when the layer is full
  int32_t Count() const { return int32_t(quads_.size() - unused_.size()); }
  void Draw(engine::Painter& painter, int sortingLayer);

 private:
  struct Picture {
    engine::Sprite sprite;
    Vec2 size;
    float scale;                   // the largest at which a quad shows it; it is rasterised for that
    engine::Painter::Stamp stamp;  // of this frame
  };
  int32_t PictureOf(const engine::Sprite& sprite, float scale);

  const Living& owner_;
  const Color tint_;
  std::vector<Quad> quads_;
  std::vector<size_t> unused_;
  std::vector<Picture> pictures_;
  std::unordered_map<std::string, int32_t> byName_;  // into pictures_
};

class BatchRender : public ComponentBase {
 public:
  using SpriteHandle = BatchRenderLayer::SpriteHandle;
  static constexpr size_t kEnemyQuads = 400;
  static constexpr size_t kItemQuads = 1000;

  static BatchRender* Instance();  // null outside a battle
  // A quad in the sorting layer "Enemy" or "Item". Empty when there is none to be had: the caller then uses a
  // sprite renderer of its own.
  static SpriteHandle MonsterAdd(const engine::Sprite& sprite, const Rect& area);
  static SpriteHandle Add(const engine::Sprite& sprite, const Rect& area);
  // Faint, in the layer "Wall".
  static SpriteHandle SeeThroughAdd(const engine::Sprite& sprite, const Rect& area);
  int32_t RealMonsterRenderCount() const { return enemies_.Count(); }

  // The order in the layer "Enemy" of a figure whose feet are at this height: lower ones cover higher ones.
  static int32_t DepthOrder(float y);
  DESCRIBE()

 private:
  void CpnAwake() override;
  void Draw(engine::Painter& painter) override;
  BatchRenderLayer enemies_{*this, kEnemyQuads};
  BatchRenderLayer items_{*this, kItemQuads};
  BatchRenderLayer seeThrough_{*this, kEnemyQuads, {255, 255, 255, 102}};
  engine::SortingLayer wallLayer_;
  engine::SortingLayer enemyLayer_;
  engine::SortingLayer itemLayer_;
  bool warned_ = false;
};
