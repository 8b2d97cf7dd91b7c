#pragma once
// Covers scene and screens while the game loads: a picture and a bar, and once the main scene has been
// entered a picture of the content server with a tip. Questions and notices lie over it.
#include <vector>

#include "engine/render/painter.h"
#include "framework/singletons.h"

namespace engine {
class Image;
class Label;
class Slider;
}  // namespace engine

class ProcedureLoadingView : public ISingletonMono<ProcedureLoadingView> {
 public:
  // Shows it. The bar begins anew when the last load had come to its end, else it goes on from where it is.
  void Reset();
  void HideLoadingUI();  // a moment later, when what lies behind has been drawn
  // For the next hide only.
  void SetAction(std::function<void()> onHidden) { on_hidden_ = std::move(onHidden); }
  bool IsVisible() const { return object().Active(); }
  void VisibleDesc(bool visible);  // the game's name

  // Where the bar goes to, in percent. It follows by itself, and creeps on while it waits.
  int32_t GetProgress() const { return int32_t(target_); }
  void SetProgress(int32_t percent) { target_ = float(percent); }
  bool IsFinal() const { return int32_t(shown_) == 100; }

 private:
  void OnCreate() override;
  void Update() override;
  void LateUpdate() override;
  void Show(float value);
  Task<> FetchBackgrounds();

  Ref<engine::Slider> _progressSlider;
  Ref<engine::Label> _progressText, tips;
  Ref<Object> tipGround, Desc, LoadingMainNode, LoadingRandomNode;
  Ref<engine::Image> randomImage;
  DESCRIBE(_progressSlider, _progressText, tips, tipGround, Desc, LoadingMainNode, LoadingRandomNode,
           randomImage)

  std::vector<engine::Sprite> backgrounds_;  // of the content server, two in a run
  std::function<void()> on_hidden_;
  float shown_ = 0, target_ = 0;  // percent
  float hide_in_ = 0;             // real seconds; 0: it stays
};
