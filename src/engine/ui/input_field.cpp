/*
 * Edits the text of the one field that has the focus, which is kept in the shared Focus state.
 * Each frame Update() ends the edit if a touch begins elsewhere, and otherwise lets Keys() turn
 * input into Insert() and Erase(). These work on decoded characters, and Apply() encodes the
 * result, shows it and raises onChange. The caret therefore counts characters and not bytes.
 */
#include "engine/ui/input_field.h"

#include <algorithm>

#include "engine/core/text.h"
#include "engine/host/device.h"

namespace engine {
REGISTER(InputField);

namespace {
struct Focus {  // who gets the keys
  Ref<InputField> field;
};
}  // namespace

void InputField::OnCreate() {
  if (!label) label = object().FindBelow<Label>();
  if (label) label->tags = false;
}
void InputField::Show() {
  if (label) label->text = text;
  if (hint) hint->SetActive(text.empty());
}
void InputField::SetSilently(std::string to) {
  text = std::move(to);
  caret_ = Decode(text).size();
  Show();
}
void InputField::SetText(std::string to) {
  if (to == text) return;
  SetSilently(std::move(to));
  onChange.Raise(object(), text);
}

InputField* InputField::Current() { return App::State<Focus>().field.Get(); }
void InputField::Edit() {
  if (Editing() || !enabled) return;
  // The other field must end first, because End() clears the two states that are set next.
  if (Current()) Current()->End();
  App::State<Focus>().field = this;
  App::State<Input>().field = object().WorldRect();
  caret_ = Decode(text).size();
}
void InputField::End() {
  if (!Editing()) return;
  // The focus goes before the handlers run, so a handler that calls End() again returns at once,
  // and one may begin another edit.
  App::State<Focus>().field = nullptr;
  App::State<Input>().field.reset();
  onEnd.Raise(object(), text);
}
bool InputField::OnClick(const Pointer&) {
  Edit();
  return enabled;
}

void InputField::Apply(const std::u32string& all) {
  text = Encode(all);
  Show();
  onChange.Raise(object(), text);
}
void InputField::Insert(std::string_view more) {
  std::u32string all = Decode(text), added = Decode(more);
  // Control characters are dropped, a tab for instance; a new line stays only in a field with
  // several lines.
  std::erase_if(added, [this](char32_t c) { return (c < 32 && !(c == '\n' && lines)) || c == 127; });
  // With a limit of 10 and 8 characters present, 5 new ones are cut to 2. The inner minimum keeps
  // the unsigned subtraction from wrapping when the text is already over the limit.
  if (limit > 0) added.resize(std::min(added.size(), size_t(limit) - std::min(all.size(), size_t(limit))));
  if (added.empty()) return;
  // Inserting behind the end of the string would throw.
  caret_ = std::min(caret_, all.size());
  all.insert(caret_, added);
  caret_ += added.size();
  Apply(all);
}
void InputField::Erase(size_t from, size_t to) {
  std::u32string all = Decode(text);
  // Delete at the end of the text gives an empty range here, and onChange is not raised.
  to = std::min(to, all.size());
  if (from >= to) return;
  all.erase(from, to - from);
  caret_ = from;
  Apply(all);
}

void InputField::Keys() {
  auto& input = App::State<Input>();
  Ref<InputField> self(this);  // handlers may end it
  if (!input.typed.empty()) Insert(input.typed);
  if (self && input.PressedOrRepeated(Key::Paste)) Insert(App::State<Device>().Clipboard());
  if (!self || !Editing()) return;
  if (input.PressedOrRepeated(Key::Erase) && caret_ > 0) Erase(caret_ - 1, caret_);
  if (self && input.PressedOrRepeated(Key::Delete)) Erase(caret_, caret_ + 1);
  if (!self || !Editing()) return;
  size_t size = Decode(text).size();
  if (input.PressedOrRepeated(Key::Left) && caret_ > 0) --caret_;
  if (input.PressedOrRepeated(Key::Right)) caret_ = std::min(caret_ + 1, size);
  if (input.Pressed(Key::Home)) caret_ = 0;
  if (input.Pressed(Key::End)) caret_ = size;
  if (input.Pressed(Key::Enter)) lines ? Insert("\n") : End();
}
void InputField::Update() {
  if (!Editing()) return;
  App::State<Input>().field = object().WorldRect();  // it may move
  for (auto& t : App::State<Input>().touches)
    if (t.phase == Touch::kBegan && TakerOf(ObjectAt(t.at), kClick) != &object()) return End();
  Keys();
}

void InputField::Draw(Painter& painter) {
  // The caret blinks: it is drawn in the first half of each second.
  if (!Editing() || !label || std::fmod(Now().real, 1) > 0.5) return;
  Object& o = label->object();
  // The caret stands behind the text that comes before it; new lines have nothing in them yet.
  const float edge = float(int(label->align)) * o.Size().x / 2;
  float height = label->size, x = edge;
  float y = float(int(label->vertical)) * (o.Size().y - height * TextLayout::kLine) / 2 -
            height * TextLayout::kBase;
  std::u32string before = Decode(text).substr(0, caret_);
  // Lays out the whole text but shows only what precedes the caret, so that lines break as they do
  // on the screen and the last run ends at the caret.
  TextLayout shown = LayOut(text, *label, o.Size(), int(before.size()));
  if (!shown.runs.empty()) {
    auto& last = shown.runs.back();
    x = last.at.x + last.width;
    y = last.at.y;
    height = last.size;
  } else if (TextLayout all = LayOut(text, *label, o.Size()); !all.runs.empty()) {
    // Nothing visible comes before the caret, so it goes to the start of the first run.
    x = all.runs[0].at.x;
    y = all.runs[0].at.y;
    height = all.runs[0].size;
  }
  // Counts the new lines just before the caret: "ab" and two of them give 4 - (1 + 1) = 2. If
  // there is nothing else, npos + 1 wraps to 0 and all are counted.
  const size_t new_lines = before.size() - (before.find_last_not_of(U'\n') + 1);
  if (new_lines > 0) {
    x = edge;
    y -= height * TextLayout::kLine * float(new_lines);
  }
  // From the label's space through the world into that of this object.
  Vec2 mid = object().World().Inverse() *
             (o.World() * (o.LocalRect().mid + Vec2{x, y + height * TextLayout::kBase}));
  std::vector<Vertex> box;
  for (Vec2 corner : {Vec2{-1.5f, -0.5f}, {1.5f, -0.5f}, {1.5f, 0.5f}, {-1.5f, 0.5f}})
    box.push_back({mid + corner * Vec2{1, height}, {}, label->color});
  painter.Mesh({}, box, {0, 1, 2, 0, 2, 3});
}

}  // namespace engine
