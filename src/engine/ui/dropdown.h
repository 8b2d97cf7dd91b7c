#pragma once
// A drop-down list: a tap opens the list, a tap on a line chooses it, a tap elsewhere closes it.
#include "engine/core/handlers.h"
#include "engine/ui/graphic.h"
#include "engine/ui/pointer.h"

namespace engine {

class Dropdown : public Component, public PointerTarget {
 public:
  Ref<Label> caption;  // the chosen text
  Ref<Object> list;    // hidden; a copy of it opens above everything
  Ref<Object> line;    // in it, with a label; copied for each option, the first on top
  bool enabled = true;
  Handlers onChange;  // gets the index

  int Value() const { return value; }
  void Set(int to);
  void SetSilently(int to);
  const std::vector<std::string>& Options() const { return options; }
  void SetOptions(std::vector<std::string> to, bool keep_value = false);  // does not raise onChange
  void Open();
  void Close();
  Object* Opened() const { return opened_.Get(); }  // the list that is open; or null

  int Wants() const override { return kClick; }
  bool OnClick(const Pointer& p) override;
  void OnEnable() override;
  void OnDisable() override { Close(); }

 private:
  void Show();
  std::vector<std::string> options;
  int value = 0;
  Ref<Object> opened_;
  DESCRIBE(options, value, caption, list, line, enabled, onChange)
};

}  // namespace engine
