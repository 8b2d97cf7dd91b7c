#pragma once
// Unused: no template of the game has it, and no code calls it.
// An endless wheel for picking a number: the cell in the middle is the selection. Each cell's child
// "BackgroundImage" is tinted to show it.
#include "ui/framework/osa_list_adapter.h"

class OSALoopingAdapter : public OSAListAdapter {
 public:
  static constexpr size_t MIN_ITEMS = 4;
  OSALoopingAdapter();

  // Refuses fewer than MIN_ITEMS models with a warning.
  template <class Model>
  void SetItems(std::vector<Model> models) {
    if (models.size() < MIN_ITEMS) return LogWarning("循环列表长度必须大于" + std::to_string(MIN_ITEMS));
    OSAListAdapter::SetItems(std::move(models));
  }
  int32_t GetItemValueAtIndex(int index) const { return startItemNumber + index * increment; }

  int32_t SelectedValue = 0;
  Event<int32_t> OnSelectedValueChanged;

  int32_t startItemNumber = 0, increment = 1;
  Color selectedColor, nonSelectedColor;
  DESCRIBE_MORE(OSAListAdapter, startItemNumber, increment, selectedColor, nonSelectedColor)

 private:
  void Update() override;
};
