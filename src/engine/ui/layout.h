#pragma once
// Automatic layout: components that position their children or size their object. A layout runs only when its
// inputs have changed or it is enabled again, so a child that code moves stays there.
#include "engine/core/describe.h"
#include "engine/core/object.h"
#include "engine/render/text_layout.h"

namespace engine {

// Runs all layouts of a tree now, innermost first: for code that reads positions right after filling it.
void LayOutNow(Object& root);
// Sets the width or the height, keeping the anchored side in place.
void SetLength(Object& o, bool along_x, float to);

class AutoLayout : public Component {
 public:
  virtual void LayOut() = 0;

  void OnEnable() override { seen_ = 0; }
  void LateUpdate() override;
  void Check();  // lays out if something has changed, and then what contains it

 protected:
  virtual uint64_t Signature() const = 0;  // hash of its inputs

 private:
  friend void LayOutNow(Object& root);
  uint64_t seen_ = 0;
};

// Padding. "12" or "left,bottom,right,top".
struct Sides {
  float left = 0, bottom = 0, right = 0, top = 0;
  bool operator==(const Sides&) const = default;
  void FromText(std::string_view s);
  std::string ToText() const;
};

// Base of the row, column and grid layouts. They ignore inactive children, and backgrounds that stretch along
// the layout's axis.
class GroupLayout : public AutoLayout {
 public:
  Sides padding;
  Align align = Align::Middle;
  VerticalAlign vertical = VerticalAlign::Middle;
  bool fit = false;     // resizes its object to the content
  bool scaled = false;  // counts children with their scale
  DESCRIBE(padding, align, vertical, fit, scaled)

 protected:
  uint64_t Signature() const override;
  std::vector<Object*> Counted(bool along_x, bool along_y) const;
  Vec2 SizeOf(const Object& child) const;
  void Put(Object& child, Vec2 corner) const;  // top-left corner, relative to this object's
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
  int columns = 0;       // 0: as many as fit
  bool centred = false;  // a last row that is not full stands in the middle, as for rewards
  GridLayout() { vertical = VerticalAlign::Top; }
  void LayOut() override;
  DESCRIBE_MORE(GroupLayout, spacing, columns, centred)

 protected:
  uint64_t Signature() const override;
};

// Keeps its object at an aspect ratio (width / height).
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
