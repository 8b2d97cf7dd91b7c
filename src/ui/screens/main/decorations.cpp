// Components that templates add to liven up the main screen. No code calls them.
#include "data/activities/festival.h"
#include "data/player/functions.h"
#include "engine/async/tween.h"
#include "engine/render/animated.h"
#include "tables/trial_level_tables.h"
#include "ui/framework/screen.h"
#include "ui/screens/main/entries.h"
#include "util/time_help.h"

using engine::Ease;

// A banner that wanders between the children of `root` and leads to the recharge event.
class CoiledBannerMove : public ComponentBase {
 public:
  void OnClickBtn() { OpenEntry(Entry::CoiledRecharge); }

  Ref<Object> targetObj, root;
  float waitTime = 1, speed = 2;
  DESCRIBE(targetObj, root, waitTime, speed)
  ACTIONS(OnClickBtn)

 private:
  void CpnAwake() override {
    if (!Global<Functions>().HasOpened(Functions::Function::LimitGift)) return object().SetActive(false);
    if (targetObj && root && root->children().size() > 1) Spawn(Wander());
  }
  Task<> Wander() {
    while (true) {
      const auto& anchors = root->children();
      const Vec2 to = anchors[size_t(App::Current().show.Below(int(anchors.size())))]->LocalPosition();
      const float seconds = (to - targetObj->LocalPosition()).Length() / speed;
      co_await engine::TweenMove(*targetObj, to, seconds, {.ease = Ease::Linear}).Wait();
      co_await Delay(waitTime);
    }
  }
};
REGISTER(CoiledBannerMove);

// Replaces a picture while its row of the festival calendar applies.
class BgImgUpdate : public ComponentBase {
 public:
  Ref<Image> bgImg;  // null: the image on the same object
  int32_t id = 0;
  DESCRIBE(bgImg, id)

 private:
  void CpnAwake() override {
    if (!bgImg) bgImg = object().Find<Image>();
    if (!bgImg || id < 1) return;
    const int64_t now = Utils::TimeHelp::CurTime();
    const auto look = FestivalLookAt(now != 0 ? now : Now().unix_ms / 1000, id);
    if (look && !look->Name.empty()) SetPicture(*bgImg, *look, "Name");
  }
};
REGISTER(BgImgUpdate);

// A background of two pieces that rises for ever.
class UIBgScroll : public Component {
 public:
  float speed = 10;
  Ref<Object> bg1, bg2;  // the upper and the lower piece
  DESCRIBE(speed, bg1, bg2)

 private:
  void OnStart() override {
    startpos = bg1->Position();
    looppos = bg2->Position();
  }
  void Update() override {
    object().SetPosition(object().Position() + Vec2{0, speed * float(Now().step)});
    if (bg2->Position().y < startpos.y) return;
    bg1->SetPosition(bg2->Position() + (looppos - startpos));
    std::swap(bg1, bg2);
  }
  Vec2 startpos, looppos;
};
REGISTER(UIBgScroll);

// Shows the decoration of the running festival.
class FestivalRoot : public GameComponent {
 public:
  std::vector<Ref<Object>> FestivalArtRoots;  // by FestivalType
  DESCRIBE(FestivalArtRoots)

 private:
  void CpnStart() override {
    const auto festival = GetOpenFestivalType();
    if (festival == Const::TableDefine::FestivalType::Invalid) return;
    for (size_t i = 0; i < FestivalArtRoots.size(); ++i)
      SetObjActive(FestivalArtRoots[i], i == size_t(festival));
  }
};
REGISTER(FestivalRoot);

// Draws the eye to a button: every `inter` seconds it hops, shakes or plays an animation.
class BtnAnimation : public Component {
 public:
  float inter = 0;        // 0: never
  float AniInter = 0.5f;  // seconds of half a hop; with IsRotating, sixths of a turn a second
  float moveDis = 43;
  bool UpAndDown = true, IsShake = false, IsRotating = false;
  bool isLoop = false;  // hops without a pause
  Ref<engine::Animated> skeleton;
  std::string aniStatue = "01";
  DESCRIBE(inter, AniInter, moveDis, UpAndDown, IsShake, IsRotating, isLoop, skeleton, aniStatue)

 private:
  static constexpr float kShakeAngle = 15, kShakeSeconds = 0.1f;
  static constexpr float kDegreesPerUnit = 60;

  void OnStart() override {
    if (isLoop)
      Hop(-1);
    else if (inter > 0)
      Spawn(Repeat());
  }
  void Update() override {
    if (IsRotating && !isLoop)
      object().SetLocalAngle(object().LocalAngle() + AniInter * kDegreesPerUnit * float(Now().step));
  }
  engine::TweenHandle Hop(int times) {
    return engine::TweenMove(
        object(), object().LocalPosition() + Vec2{0, moveDis}, AniInter,
        {.ease = Ease::Linear, .times = times, .back_and_forth = true, .real_time = isLoop});
  }
  Task<> Repeat() {
    while (true) {
      co_await Delay(inter);
      if (UpAndDown) {
        co_await Hop(2).Wait();
      } else if (IsShake) {
        for (float side : {1.f, -1.f, 1.f, -1.f, 0.f})
          co_await engine::TweenAngle(object(), side * kShakeAngle, kShakeSeconds, {.ease = Ease::Linear})
              .Wait();
      } else if (skeleton && skeleton->Play(aniStatue, false)) {
        co_await Delay(skeleton->Length(aniStatue));
      }
    }
  }
};
REGISTER(BtnAnimation);
