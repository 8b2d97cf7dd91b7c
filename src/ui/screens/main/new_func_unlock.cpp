// The pop-up that announces a new function. Its icon flies to the function's button if that is in sight,
// which closes the pop-up; else it waits for a tap.
#include "data/machines/war_machines.h"
#include "data/main/main_screen.h"
#include "data/player/functions.h"
#include "engine/async/tween.h"
#include "framework/enumerations/sounds.h"
#include "framework/sound/logic_sound.h"
#include "tables/function_unlock_tables.h"
#include "ui/framework/screen.h"
#include "ui/widgets/effects.h"

using Const::TableDefine::Function;

using DataUINewFuncUnlock = Utils::UIParameter::UINewFuncUnlock;
using ControllerUINewFuncUnlock = CopyController<DataUINewFuncUnlock, DataUINewFuncUnlock>;

class UINewFuncUnlock : public UIDisplay<DataUINewFuncUnlock> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override;

  Ref<Object> IconRoot, CloseTips, BackImg, title;
  Ref<engine::Animated> EffectObj;
  Ref<Image> ScaleIcon;
  Ref<Label> funcText, placeText;
  float animTime = 0.8f, flyTime = 0.5f;
  DESCRIBE(IconRoot, CloseTips, BackImg, title, EffectObj, ScaleIcon, funcText, placeText, animTime, flyTime)

 private:
  Task<> Present();
  Task<> FlyToFuncAnim(Vec2 to);
  void Finish();
};
SCREEN(UINewFuncUnlock, [] {
  return Utils::UIParameter::UINewFuncUnlock{Utils::Table::Load<DRFunctionCfg>(int32_t(Function::Patrol))};
});

namespace {

constexpr float kShrinkDelay = 0.2f, kArrivalSeconds = 0.4f;
constexpr float kArrivalScale = 0.1f;

}  // namespace

void UINewFuncUnlock::OnInitDisplay() {
  const DRFunctionCfg& function = *DisplayData->function;
  Utils::Sound::PlaySound(AudioIDType::TalentUnlock);
  SetPicture(*ScaleIcon, function, "Icon");
  SetText(funcText, function.Name);
  // The request for the machines' data runs beside the animation, which doesn't wait for it.
  if (Function(function.Id) == Function::Pet) Spawn(Global<WarMachines>().RpcAllMechaData(false));
  Spawn(Present());
}

// The entry is looked up only after animTime, so its state is the one at the moment of departure.
// The flight needs FlyAnim in the row, an entry, and that entry active in the tree. If one of them
// is missing, CloseTips becomes active and the end is left to a tap.
Task<> UINewFuncUnlock::Present() {
  co_await Delay(animTime);
  const auto entry = Global<Functions>().EntryOf(Function(DisplayData->function->Id));
  if (DisplayData->function->FlyAnim && entry && entry->ActiveInTree()) {
    co_await FlyToFuncAnim(entry->Position());
    Finish();
  } else {
    if (!DisplayData->function->OpenTips.empty()) SetText(placeText, DisplayData->function->OpenTips);
    CloseTips->SetActive(true);
  }
}

// The shrinking ends together with the move: it starts after 0.2 s and takes 0.5 - 0.2 = 0.3 s, so
// the icon has a tenth of its size on arrival. flyTime must therefore stay above kShrinkDelay.
Task<> UINewFuncUnlock::FlyToFuncAnim(Vec2 to) {
  engine::TweenFade(*BackImg, 0, flyTime);
  engine::TweenScale(funcText->object(), {0, 0}, flyTime);
  engine::TweenScale(*title, {0, 0}, flyTime);
  engine::TweenScale(ScaleIcon->object(), {kArrivalScale, kArrivalScale}, flyTime - kShrinkDelay,
                     {.delay = kShrinkDelay});
  // Only the move is awaited; the fading and scaling run beside it.
  co_await engine::TweenMoveWorld(*IconRoot, to, flyTime, {.ease = engine::Ease::InBack}).Wait();
  // The effect takes the icon's place, and the wait after it keeps the pop-up open while it plays.
  SetObjActive(ScaleIcon, false);
  Spawn(PlayOnce(EffectObj));
  co_await Delay(kArrivalSeconds);
}

void UINewFuncUnlock::OnClickBackGround() {
  if (CloseTips->Active()) Finish();
}

// The flight and the tap both end here, so the listeners of FunctionAnnounced hear of the function
// either way.
void UINewFuncUnlock::Finish() {
  Global<MainScreen>().FunctionAnnounced.Raise(DisplayData->function->Id);
  CloseSelf();
}
