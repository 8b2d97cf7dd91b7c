/*
 * Opening builds a cover over the whole interface, with a copy of the hidden list in it and one
 * line per option. The cover and each line carry a DropdownTap that leads back to the Dropdown: a
 * line passes its index to Set(), the cover only closes. The copy hangs below the cover, so
 * destroying the cover in Close() takes everything along, and the original list stays as it was.
 */
#include "engine/ui/dropdown.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "engine/ui/button.h"
#include "engine/ui/layout.h"

namespace engine {
REGISTER(Dropdown);

namespace {

// Covers the screen below the open list, and marks a line of it.
class DropdownTap : public Component, public PointerTarget {
 public:
  Ref<Dropdown> owner;
  int index = -1;  // none: only closes
  int Wants() const override { return kClick; }
  bool OnClick(const Pointer&) override {
    if (!owner) return false;
    Ref<Dropdown> dropdown = owner;  // closing ends this one
    int chosen = index;
    dropdown->Close();
    // Handlers of onChange thus run when the list is already closed.
    if (chosen >= 0) dropdown->Set(chosen);
    return true;
  }
};

// The object in a copy that stands where `original` stands in `from`.
Object* SamePlace(const Object& original, const Object& from, Object& copy) {
  // Climbs to `from` first, then descends in the copy by the same sibling indices; null if
  // `original` is not below `from` or the copy has fewer children.
  if (&original == &from) return &copy;
  Object* above = original.parent() ? SamePlace(*original.parent(), from, copy) : nullptr;
  size_t i = original.SiblingIndex();
  return above && i < above->children().size() ? above->children()[i].get() : nullptr;
}

}  // namespace

void Dropdown::OnEnable() {
  if (list) list->SetActive(false);
  Show();
}
void Dropdown::Show() {
  bool known = value >= 0 && size_t(value) < options.size();
  if (caption) caption->text = known ? options[size_t(value)] : "";
}
void Dropdown::SetSilently(int to) {
  // Without options the upper bound is max(0, -1) = 0, so the value becomes 0 and the caption is
  // blank.
  value = std::clamp(to, 0, std::max(0, int(options.size()) - 1));
  Show();
}
void Dropdown::Set(int to) {
  int before = value;
  SetSilently(to);
  if (value != before) onChange.Raise(object(), std::to_string(value));
}
void Dropdown::SetOptions(std::vector<std::string> to, bool keep_value) {
  // The lines of an open list hold indices into the old options.
  Close();
  options = std::move(to);
  SetSilently(keep_value ? value : 0);
}
bool Dropdown::OnClick(const Pointer&) {
  if (!enabled) return false;
  Open();
  return true;
}

void Dropdown::Open() {
  if (opened_ || !list || !line || options.empty()) return;
  Object& top = App::State<Scene>().interface();
  Object& cover = Object::New(object().name + " list", &top);
  cover.Fill();
  cover.Add<DropdownTap>().owner = this;
  cover.Add<BackKey>();
  opened_ = cover;
  Object& open = Object::Copy(*list, &cover);
  Object* first = SamePlace(*line, *list, open);
  Vec2 scale = list->Scale();
  open.SetSize(list->Size());
  open.SetLocalScale(scale);
  open.SetPosition(list->Position());
  if (!first || first == &open) throw Missing("a line below the list of '" + object().name + "'");
  // As high as its lines need, with the first one's distance from the edge; a layout there may know better.
  Vec2 step{0, first->Size().y}, at = first->LocalPosition(), size = open.Size();
  if (first->parent() == &open) {
    // The gap between the top of the list and the top of its first line.
    float edge = open.LocalRect().Max().y - first->LocalRect().Max().y - at.y;
    float more = std::max(0.0f, edge * 2 + step.y * float(options.size()) - size.y);
    open.SetSize({size.x, size.y + more});
    open.SetLocalPosition(open.LocalPosition() - Vec2{0, more / 2});
    // The growth has moved the top of the local rectangle, so the first line's place is worked out
    // anew.
    at.y = open.LocalRect().Max().y - edge - first->LocalRect().Max().y;
  }
  std::vector<Object*> lines{first};
  while (lines.size() < options.size()) lines.push_back(&Object::Copy(*first, first->parent()));
  for (size_t i = 0; i < lines.size(); ++i) lines[i]->SetLocalPosition(at - step * float(i));
  for (size_t i = 0; i < options.size(); ++i) {
    if (auto* label = lines[i]->FindBelow<Label>()) label->text = options[i];
    auto& tap = lines[i]->Add<DropdownTap>();
    tap.owner = this;
    tap.index = int(i);
    lines[i]->SetActive(true);
  }
  open.SetActive(true);
  LayOutNow(open);
  // Measured after the layouts, which may have changed the height. A list that ends 60 below the
  // interface moves up by 60.
  float below = top.WorldRect().Min().y - open.WorldRect().Min().y;
  if (below > 0) open.SetPosition(open.Position() + Vec2{0, below});
}
void Dropdown::Close() {
  if (opened_) opened_->DestroyNow();
}

}  // namespace engine
