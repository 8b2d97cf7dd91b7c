// Toasts. framework/tips.h declares them for the layers below, which know no screen.
#include "framework/tips.h"

#include <algorithm>

#include "engine/async/tween.h"
#include "engine/ui/graphic.h"
#include "framework/enumerations/sounds.h"
#include "framework/objects/component_base.h"
#include "framework/objects/game_object_pool.h"
#include "framework/open_ui.h"
#include "framework/sound/logic_sound.h"
#include "ui/framework/logic_ui.h"
#include "ui/framework/ui_display.h"
#include "util/text.h"

using Pool = GameObjectPoolComponent::Pool;

// One toast. All that it does follows from its age, in real time: a paused battle has toasts, too.
class TipsPrefab : public ComponentBase {
 public:
  void CpnAwake() override { object().SetLocalScale(0); }
  void InitInfo(const std::string& text, Pool& pool, Vec2 start, Vec2 end);

  Ref<engine::Label> content;
  Ref<engine::Image> bg;
  float Inter = 1;  // seconds between rise and fade
  Vec2 margin{44, 18};
  float width = 560;  // of the text; all are equally wide, so that a new one covers the one before
  DESCRIBE(content, bg, Inter, margin, width)

 private:
  void Update() override;
  Ref<Pool> pool_;
  Vec2 start_, end_;
  float age_ = 0;
};
REGISTER(TipsPrefab);

namespace {

constexpr float kRise = 0.8f, kFade = 1;  // seconds

}  // namespace

void TipsPrefab::InitInfo(const std::string& text, Pool& pool, Vec2 start, Vec2 end) {
  content->text = text;
  object().SetSize(Vec2{width, engine::LayOut(text, *content, {width, 0}).size.y} + margin * 2);
  object().alpha = 1;
  pool_ = pool;
  start_ = start;
  end_ = end;
  age_ = 0;
  object().SetPosition(start);
}
void TipsPrefab::Update() {
  age_ += Now().real_step;
  const float risen = engine::Eased(engine::Ease::OutQuad, std::min(1.0f, age_ / kRise));
  object().SetPosition(Lerp(start_, end_, risen));
  if (risen > object().LocalScale().x) object().SetLocalScale(risen);
  object().alpha = std::clamp(1 - (age_ - kRise - Inter) / kFade, 0.0f, 1.0f);
  if (object().alpha == 0) pool_->Push(object());
}

namespace Utils::UIParameter {
struct UITips {
  std::string content;
  bool language = false;  // the content is a key
};
}  // namespace Utils::UIParameter

struct DataUITips {
  std::vector<Utils::UIParameter::UITips> fresh;  // not shown yet
};
class ControllerUITips : public IUIDisplayDataController<DataUITips, Utils::UIParameter::UITips> {
  Task<> OnInitDisplayData(Utils::UIParameter::UITips tip) override {
    DisplayData->fresh.push_back(std::move(tip));
    co_return;
  }
};

// Stays open once there was a toast.
class UITips : public UIDisplay<DataUITips> {
 public:
  bool IsPersist() override { return true; }
  void OnInitDisplay() override { pool_ = ClientEntry::GameObjectPool()->CreatePool(*prefab); }
  void OnRefreshView(const std::any&) override {
    for (auto& tip : std::exchange(DisplayData->fresh, {})) InitData(tip.content, tip.language);
  }
  void InitData(const std::string& text, bool language);
  bool IsEnableUpdateEveryFrame() override { return true; }
  void OnUpdateEveryFrame(float) override;

  Ref<Object> prefab, root;        // a toast; where the shown ones are
  Ref<Object> startroot, endroot;  // where a toast starts and ends its way
  DESCRIBE(prefab, root, startroot, endroot)

 private:
  Own<Pool> pool_;
};
SCREEN(UITips, [] { return Utils::UIParameter::UITips{"A toast"}; });

void UITips::InitData(const std::string& text, bool language) {
  Raise();  // above what has opened since the last one
  auto& tip = pool_->Get(*root).Get<TipsPrefab>();
  tip.InitInfo(language ? Utils::Text::GetLanguageText(text) : text, *pool_, startroot->Position(),
               endroot->Position());
  Utils::Sound::PlaySound(AudioIDType::PopText);
}

void UITips::OnUpdateEveryFrame(float) {
  if (root->FindBelow<TipsPrefab>(false) && LogicUIComponent::IsCovered(*this)) Raise();
}

void Utils::UI::OpenUITips(std::string content, bool language, std::source_location by) {
  LogInfo("toast " + content + " (" + by.file_name() + ":" + std::to_string(by.line()) + ")");
  OpenUI("UITips", UIParameter::UITips{std::move(content), language}, "Top");
}
