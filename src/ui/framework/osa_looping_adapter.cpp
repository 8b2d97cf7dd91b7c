/*
 * Once the base class has updated its cells, the middle one counts as the selection: its
 * background fades towards selectedColor, the others towards nonSelectedColor, and a new number in
 * the middle raises OnSelectedValueChanged.
 */
#include "ui/framework/osa_looping_adapter.h"

#include "engine/ui/graphic.h"

REGISTER(OSALoopingAdapter);

namespace {
constexpr float kFadeSeconds = 0.1f;
}

OSALoopingAdapter::OSALoopingAdapter() {
  endless = true;
  snaps = true;
}

void OSALoopingAdapter::Update() {
  OSAListAdapter::Update();
  if (Cells().empty()) return;
  const Cell middle = Cells()[Cells().size() / 2];
  // A step of 0.05 s moves each colour half of the way that is left; the cap keeps a long frame
  // from overshooting.
  const float blend = std::min(1.0f, Now().step / kFadeSeconds);
  for (const Cell& shown : Cells()) {
    Object* child = shown.object->Child("BackgroundImage");
    if (auto* background = child ? child->Find<engine::Image>() : nullptr)
      background->color =
          Lerp(background->color, shown.object == middle.object ? selectedColor : nonSelectedColor, blend);
  }
  const int32_t value = GetItemValueAtIndex(middle.index);
  // SelectedValue is stored before the handlers run. It begins at 0, so a wheel that opens on 0
  // raises nothing.
  if (std::exchange(SelectedValue, value) != value) OnSelectedValueChanged.Raise(value);
}
