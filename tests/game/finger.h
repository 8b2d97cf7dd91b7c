#pragma once
// What a player sees of the interface, and what his finger can do to it.
#include <vector>

#include "engine/core/math.h"
#include "framework/base.h"

namespace engine {
class Snapshot;
}

// Something on the screen that takes taps.
class Widget {
 public:
  explicit Widget(Object& object) : object_(object) {}

  std::string Screen() const;               // the screen it lies on; empty outside of screens
  std::string Handler() const;              // the first that it calls, with its constant: "OnClickView(Gem)"
  std::string Name() const;                 // screen, object and handler; the cells of a list share one
  const std::string& Path() const;          // all objects from the screen down, and the handler
  std::string Words() const;                // the texts on it
  bool Is(std::string_view pattern) const;  // its path holds these pieces, in order: "UIMail*OnClickRead"
  bool HasRedDot() const;
  bool Shows(std::string_view object) const;  // an active object of that name lies on it
  bool IsGrey() const;
  bool TakesBackKey() const;
  bool IsTab() const;
  bool IsInList() const;

  bool CanReach() const;  // nothing covers it, and it is in view
  bool Tap() const;       // false when it cannot be reached
  Object* object() const { return object_ ? &*object_ : nullptr; }

 private:
  Ref<Object> object_;
  mutable std::string path_;
};

std::vector<Widget> VisibleWidgets();  // active ones; some may be covered
std::vector<Widget> VisibleWidgets(const Object& root);
std::vector<Widget> ReachableWidgets();
bool IsGrey(std::string_view pattern);  // the first visible widget that fits

// What spoils the look of the open screens: a text that shows its key or has no room, a picture that is
// missing.
std::vector<std::string> Blemishes();
// Words that hardly differ from what lies behind them.
std::vector<std::string> UnreadableWords(engine::Snapshot& camera);

void Swipe(Vec2 from, Vec2 to);
void PressBackKey();
void TypeText(const std::string& text);  // into the field that has the focus
