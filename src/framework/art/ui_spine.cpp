/*
 * Controls one skeleton: what it plays, what follows, and its colour and alpha. The methods reach
 * it through GetSpineSkeletonGraphic, which finds it and connects to its completions on first use.
 * Begin then keeps the current name, the callback and the started flag in step with what plays.
 * Until that flag is set, PlayAnimation only chooses what CpnStart will play.
 */
#include "framework/art/ui_spine.h"

REGISTER(UISpine);

namespace {

constexpr float kShownScale = 1.1f, kDimmedScale = 0.9f;
constexpr engine::Color kDimmed{128, 128, 128, 255};

UISpine::Completion IgnoringName(std::function<void()> done) {
  // An empty function stays empty, so the check of done_ still works. A wrapper around it would
  // throw when called.
  if (!done) return {};
  return [done = std::move(done)](const std::string&) { done(); };
}

}  // namespace

engine::Skeleton* UISpine::GetSpineSkeletonGraphic() {
  if (!spine) spine = object().FindBelow<engine::Skeleton>();
  // Connects once for each skeleton. Otherwise every call would add a listener, and one completion
  // would run the callback several times.
  if (!spine || heard_ == spine) return spine.Get();
  heard_ = spine;
  // A name that PlayAnimation has already chosen is kept.
  if (starting_.empty()) starting_ = spine->animation;
  spine->Completed.Add(Owner(*this), [this](const std::string& name) {
    if (const Completion done = done_) done(name);  // a copy: the callback may start another animation
  });
  return spine.Get();
}

void UISpine::CpnAwake() { GetSpineSkeletonGraphic(); }

void UISpine::CpnStart() {
  if (std::exchange(started_, true)) return;
  // This bypasses Begin, so current_ stays empty unless PlayAnimation has set it.
  if (StartPlay && GetSpineSkeletonGraphic()) spine->Play(starting_, StartLoop);
}

bool UISpine::Begin(const std::string& name, bool loop, Completion done) {
  // On failure the current name and callback stay as they were.
  if (!GetSpineSkeletonGraphic() || !spine->Play(name, loop)) return false;
  started_ = true;  // the starting animation must not replace this one
  current_ = name;
  done_ = std::move(done);
  return true;
}

void UISpine::PlayOnce(const std::string& name, Completion done) { Begin(name, false, std::move(done)); }

void UISpine::PlayOnce(std::function<void()> done) {
  object().SetActive(true);
  if (!GetSpineSkeletonGraphic()) return;
  Begin(starting_, false, IgnoringName(std::move(done)));
  current_.clear();  // so that PlayLoop() can follow with any animation
}

void UISpine::PlayLoop(const std::string& name) {
  if (name != current_) Begin(name, true, {});
}

bool UISpine::PlayAnimation(const std::string& name, bool loop, bool keepTime, std::function<void()> done) {
  // CpnStart plays the name with StartLoop; the other arguments have no effect here.
  if (!started_) {
    starting_ = current_ = name;
    return false;
  }
  if (!GetSpineSkeletonGraphic() || !spine->Has(name)) return false;
  // A loop that is already current goes on undisturbed, and its callback is not replaced.
  if (name == current_ && loop) return true;
  // Read before Begin changes the animation: 0.4 s into the old one, the new one goes on at 0.4 s.
  const float time = spine->Time();
  Begin(name, loop, IgnoringName(std::move(done)));
  if (keepTime) spine->SetTime(time);
  return true;
}

void UISpine::PlayForTime(const std::string& name, float seconds, std::string next, bool loop,
                          bool keepTime) {
  // An earlier timer would otherwise switch to the new follow-up too soon.
  UnschedulerTrigger(follow_up_);
  if (PlayAnimation(name, loop, keepTime)) next_ = std::move(next);
  follow_up_ = CallAfter(seconds, [this] { PlayToTimeAnimation(); });
}

void UISpine::PlayToTimeAnimation() {
  // Taking the name out makes the switch happen once, even if this is called by hand before the
  // timer ends.
  if (!next_.empty()) PlayAnimation(std::exchange(next_, {}), true, true);
}

float UISpine::GetActionTime(const std::string& name) {
  if (GetSpineSkeletonGraphic() && spine->Has(name)) return spine->Length(name);
  LogError("no find action:" + name + " go:" + object().name);
  return 0;
}

std::string UISpine::GetCurAction() {
  GetSpineSkeletonGraphic();
  if (current_.empty()) current_ = spine->animation;
  if (current_.empty()) LogError("在Spine(" + spine->object().name + ") 中,没有找到动画");
  return current_;
}

void UISpine::SetShow(bool show) {
  object().SetLocalScale(show ? kShownScale : kDimmedScale);
  SetColor(show ? engine::Color{} : kDimmed);
}

void UISpine::SetColor(engine::Color color) {
  if (!GetSpineSkeletonGraphic()) return;
  // A tint must not undo SetAlpha or a running fade.
  color.a = spine->color.a;
  spine->color = color;
}

void UISpine::SetAlpha(float alpha) {
  // The clamp keeps the result within a byte: 0.5 becomes 128, and 1.5 becomes 255.
  if (GetSpineSkeletonGraphic()) spine->color.a = uint8_t(std::lround(std::clamp(alpha, 0.0f, 1.0f) * 255));
}

void UISpine::SetGray(bool gray) {
  if (GetSpineSkeletonGraphic()) spine->grey = gray;
}

void UISpine::FadeTo(float alpha, float seconds, std::function<void()> done) {
  if (!GetSpineSkeletonGraphic()) return;
  // Two fades at once would both write the alpha.
  fade_.Kill();
  fade_ = engine::Tween(*this, spine->color.a / 255.0f, alpha, seconds, [this](float now) { SetAlpha(now); });
  if (done) fade_.Done(std::move(done));
}

void UISpine::SetAttachment(const std::string& slot, const std::string& part) {
  if (GetSpineSkeletonGraphic()) spine->SetAttachment(slot, part);
}

void UISpine::BuildSpine() {
  if (!GetSpineSkeletonGraphic() || !copyParent) return;
  Object& copy = Object::Copy(spine->object(), copyParent.Get(), false);
  // Otherwise the copy's own start could replace the animation played below.
  if (auto* player = copy.Find<UISpine>()) player->StartPlay = false;
  copy.SetLocalPosition({});
  copy.SetActive(true);
  auto& figure = copy.Get<engine::Skeleton>();
  figure.Completed.Add(Owner(copy), [&copy](const std::string&) { copy.Destroy(); });
  // An animation that does not start never completes, so the copy is removed here.
  if (!figure.Play(ResName, false)) copy.Destroy();
}
