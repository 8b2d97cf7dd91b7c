#pragma once
// Objects that place their children, or size themselves, by a rule. A layout acts only when something that it
// depends on has changed, so code may move a placed child and it stays there; switched off it does nothing,
// switched on it lays out again.
#include "engine/core/describe.h"
#include "engine/core/object.h"
#include "engine/render/text_layout.h"

namespace engine {

// At once, the inner ones first: for code that reads or moves what it has just filled.
void LayOutNow(Object& root);
// Its width or height; its place in the parent keeps to the side that it touches.
void SetLength(Object& o, bool along_x, float to);

class AutoLayout : public Component {
 public:
  virtual void LayOut() = 0;

  void OnEnable() override { seen_ = 0; }
  void LateUpdate() override;
  void Check();  // lays out if something has changed, and then what contains it

 protected:
  virtual uint64_t Signature() const = 0;  // of all that it depends on

 private:
  friend void LayOutNow(Object& root);
  uint64_t seen_ = 0;
};

// Space at the four sides. "12" or "left,bottom,right,top".
struct Sides {
  float left = 0, bottom = 0, right = 0, top = 0;
  bool operator==(const Sides&) const = default;
  void FromText(std::string_view s);
  std::string ToText() const;
};

// What the three groups share. Hidden children do not count, nor do backgrounds, which stretch the way it
// goes.
class GroupLayout : public AutoLayout {
 public:
  Sides padding;
  Align align = Align::Middle;
  VerticalAlign vertical = VerticalAlign::Middle;
  bool fit = false;     // becomes as long as its content
  bool scaled = false;  // counts children with their scale
  DESCRIBE(padding, align, vertical, fit, scaled)

 protected:
  uint64_t Signature() const override;
  std::vector<Object*> Counted(bool along_x, bool along_y) const;
  Vec2 SizeOf(const Object& child) const;
  void Put(Object& child, Vec2 corner) const;  // its upper left one, from that of this object
  void Fit(bool along_x, float length);
};

class RowLayout : public GroupLayout {
 public:
  float spacing = 0;
  void LayOut() override;
  DESCRIBE_MORE(GroupLayout, spacing)

 protected:
  uint64_t Signature() const override;
};
class ColumnLayout : public GroupLayout {
 public:
  float spacing = 0;
  ColumnLayout() { vertical = VerticalAlign::Top; }
  void LayOut() override;
  DESCRIBE_MORE(GroupLayout, spacing)

 protected:
  uint64_t Signature() const override;
};
// Rows of equal cells, as large as the first child.
class GridLayout : public GroupLayout {
 public:
  Vec2 spacing;
  int columns = 0;  // 0: as many as fit
  GridLayout() { vertical = VerticalAlign::Top; }
  void LayOut() override;
  DESCRIBE_MORE(GroupLayout, spacing, columns)

 protected:
  uint64_t Signature() const override;
};

// Keeps its object in a shape (width / height).
ENUM(AspectMode, HeightFromWidth, WidthFromHeight, CoverParent);
class AspectFitter : public AutoLayout {
 public:
  AspectMode mode = AspectMode::HeightFromWidth;
  float ratio = 1;
  void LayOut() override;
  DESCRIBE(mode, ratio)

 protected:
  uint64_t Signature() const override;
};

// Makes its object as large as the label on it.
class TextFitter : public AutoLayout {
 public:
  bool width = false, height = true;
  Vec2 margin;  // added to the text's size
  void LayOut() override;
  DESCRIBE(width, height, margin)

 protected:
  uint64_t Signature() const override;
};

}  // namespace engine
