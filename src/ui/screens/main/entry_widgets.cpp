#include "ui/screens/main/entry_widgets.h"

#include "data/core/server_connection.h"
#include "engine/host/device.h"
#include "engine/services/forms.h"
#include "framework/constants.h"
#include "ui/framework/text_extend.h"
#include "ui/reddot/red_dot_item.h"
#include "util/contains.h"
#include "util/scene_objects.h"

REGISTER(MainEntry);
REGISTER(UIMainWindom);
REGISTER(EntryGroup);

using Utils::SetObjActive;

namespace {

constexpr double kDotsSettle = 2.5;  // seconds: some records come when the screen is there

// Asks the rules, since the dots of entries in the window may never have been drawn.
bool HasRedDot(const Object& entry) {
  for (auto* dot : entry.AllBelow<RedDotItem>(false))
    if (Global<RedDotManage>().Check(dot->curType, dot->specialPara)) return true;
  const Object* season = entry.Child("reddot");  // its entry lights the dot itself
  return season && season->Active();
}

}  // namespace

void MainEntry::CpnAwake() {
  Icon->sprite = picture;
  TextExtend::SetText(Name, title);
}

void MainEntry::OnClickEntry() {
  OpenEntry(entry, Loading);
  if (auto* menu = object().FindAbove<UIMainWindom>()) menu->Hide();
}

// ---- Groups

void EntryGroup::CpnAwake() {
  for (auto& child : object().children())
    if (child.get() != more.Get()) all_.push_back(*child);
  has_own_ = !window->entries->children().empty();
  // Above the screen's bars.
  window->object().SetParent(&object().FindAbove<engine::Form>()->object(), false);
  const auto choose = [this] { choose_until_ = Now().real + kDotsSettle; };
  choose();
  Global<ServerConnection>().Renewed.Add(*this, choose);
}

std::vector<Ref<Object>> EntryGroup::Open() const {
  std::vector<Ref<Object>> open = all_;
  std::erase_if(open, [](const auto& entry) { return !entry || !entry->Active(); });
  return open;
}

// Functions open and offers end at any time.
void EntryGroup::LateUpdate() {
  if (Open().size() != open_count_) Arrange();
}

void EntryGroup::OnUpdate1S(float) {
  if (!window->object().Active()) Arrange();
}

void EntryGroup::Arrange() {
  const auto open = Open();
  open_count_ = open.size();
  if (Now().real < choose_until_) in_view_.clear();
  // The button's own place is free while nothing stands behind it.
  const bool all_fit = open.size() <= size_t(room) + (has_own_ ? 0 : 1);
  std::erase_if(in_view_, [&](const auto& entry) { return !Contains(open, entry); });
  if (!all_fit && in_view_.size() > size_t(room)) in_view_.resize(size_t(room));
  for (const auto& entry : open) {
    const bool wanted =
        all_fit || (in_view_.size() < size_t(room) && (entry == open.front() || HasRedDot(*entry)));
    if (wanted && !Contains(in_view_, entry)) in_view_.push_back(entry);
    Object* place = Contains(in_view_, entry) ? &object() : window->entries.Get();
    if (entry->parent() != place) entry->SetParent(place, false);
  }
  more->SetSiblingIndex(SIZE_MAX);
  SetObjActive(more, !all_fit || has_own_);
  SetObjActive(moreRed, std::ranges::any_of(window->entries->children(), [](auto& entry) {
                 return entry->Active() && HasRedDot(*entry);
               }));
}

void EntryGroup::OnClickMore() { window->Show(); }

void UIMainWindom::OnClickOfficialWebsite() {
  const auto language = engine::NameOf(App::State<engine::Localization>().Current());
  App::State<engine::Device>().OpenUrl(std::string(Const::LinksFor(language).OfficialWebsite));
  Hide();
}
