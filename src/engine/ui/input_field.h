#pragma once
// A single-line or multi-line text input.
#include "engine/core/handlers.h"
#include "engine/ui/graphic.h"
#include "engine/ui/pointer.h"

namespace engine {

class InputField : public Component, public PointerTarget {
 public:
  Ref<Label> label;    // shows the text as it is, without reading tags
  Ref<Object> hint;    // placeholder, shown while the text is empty
  bool lines = false;  // Enter begins a new line instead of ending the edit
  int limit = 0;       // characters; 0: any number
  bool enabled = true;
  Handlers onChange, onEnd;  // get the text

  const std::string& Text() const { return text; }
  void SetText(std::string to);  // raises onChange if the text changes
  void SetSilently(std::string to);

  void Edit();  // takes the keyboard focus
  void End();   // as when the player taps elsewhere
  bool Editing() const { return Current() == this; }
  static InputField* Current();  // the field with the focus, or null

  int Wants() const override { return kClick; }
  bool OnClick(const Pointer& p) override;
  void OnCreate() override;
  void OnEnable() override { Show(); }
  void OnDisable() override { End(); }
  void Update() override;
  void Draw(Painter& painter) override;

 private:
  void Insert(std::string_view more);
  void Erase(size_t from, size_t to);
  void Apply(const std::u32string& all);
  void Keys();
  void Show();
  std::string text;
  size_t caret_ = 0;  // characters before it
  DESCRIBE(text, label, hint, lines, limit, enabled, onChange, onEnd)
};

}  // namespace engine
