#include "ui/screens/tutorial/ui_guide.h"

#include "data/tutorial/guide_component.h"
#include "framework/client_entry.h"
#include "framework/loading/data_loader.h"
#include "framework/paths.h"
#include "ui/screens/tutorial/guide_prefab.h"

using DataUIGuide = Utils::UIParameter::UIGuide;
using ControllerUIGuide = CopyController<DataUIGuide, DataUIGuide>;

class UIGuide : public UIDisplay<DataUIGuide> {
 public:
  void OnRefreshView(const std::any&) override;
  void OnDestoryDisplay() override;
  bool IsEnableUpdateEveryFrame() override { return true; }
  void OnUpdateEveryFrame(float seconds) override;

  Ref<GuidePrefab> curGuidePerfab;
  Ref<Object> root;
  DESCRIBE(root)

 private:
  Task<> UpdateGuide(int32_t id, Ref<Object> target);
  void SetGuideView(const Prefab& view, Row<DRGuide> row, Ref<Object> target);

  int requests_ = 0;
  float awardAge_ = 0;
};
SCREEN(UIGuide, [] { return Utils::UIParameter::UIGuide{.id = 101}; });

namespace {

constexpr float kSettleSeconds = 0.25f;  // for the target's screen to come to rest
constexpr float kAwardSeconds = 2;

bool IsCovered(const Object& target) {
  const auto* screen = target.FindAbove<LogicUIBase>();
  return screen && App::State<engine::Forms>().Top(screen->group()) != screen;
}

}  // namespace

Ref<Object> GuidePointsAt() {
  const auto* screen = Utils::UI::FindUI<UIGuide>("UIGuide");
  const Ref<GuidePrefab> view = screen ? screen->curGuidePerfab : nullptr;
  return view && view->TakesTaps() ? view->Target() : nullptr;
}

void UIGuide::OnRefreshView(const std::any&) {
  Spawn(UpdateGuide(DisplayData->id, DisplayData->target));
  DisplayData->OpenCompleteEvent();
}

void UIGuide::OnDestoryDisplay() {
  auto& guide = Global<GuideComponent>();
  if (guide.CurGuide() == DisplayData->id) guide.StepOver();
}

// A step that cannot be shown ends unrecorded, which closes the screen.
Task<> UIGuide::UpdateGuide(int32_t id, Ref<Object> target) {
  const int request = ++requests_;
  const std::string name = target ? target->name : "null";
  if (!target) engine::LogInfo("Guide _target=null");
  co_await RealDelay(kSettleSeconds);
  const auto row = Utils::Table::Load<DRGuide>(id);
  Prefab view;
  if (!target) engine::LogInfo("Guide target=null" + name);
  if (row && target) {
    const std::string path =
        std::string(Const::Path::PrefabEntity::UIGuidePrefabPath) + "/" + row->GuidePrefab;
    view = co_await ClientEntry::DataLoader()->LoadData(*this, path + ".prefab");
  }
  if (request != requests_) co_return;
  // A player can be faster than his lesson, and has opened something else.
  if (target && IsCovered(*target) && Global<GuideComponent>().Postpone(target)) co_return;
  if (view && target && view.root->Find<GuidePrefab>())
    SetGuideView(view, row, target);
  else
    Global<GuideComponent>().StepOver();
}

void UIGuide::SetGuideView(const Prefab& view, Row<DRGuide> row, Ref<Object> target) {
  if (curGuidePerfab) curGuidePerfab->object().Destroy();
  curGuidePerfab = view.New(root.Get()).Get<GuidePrefab>();
  curGuidePerfab->SetGuideInfo(row, target);
  Raise();  // above what has opened since the last step
}

// A reward pop-up cannot be tapped under the cover, so it closes by itself.
void UIGuide::OnUpdateEveryFrame(float seconds) {
  awardAge_ = Utils::UI::IsOpen("UIAward") ? awardAge_ + seconds : 0;
  if (awardAge_ > kAwardSeconds) Utils::UI::DeleteUI("UIAward");
}
