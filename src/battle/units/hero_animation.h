#pragma once
// Chooses a hero's animation for each action, in battle and on screens. In battle an attack cannot be cut
// short except by death, and a dead hero stays down until he is revived.
#include "framework/art/spine_animation.h"

class UISpine;

enum class HeroAction { Idle, Move, Atk, Show, Dead, Resurrection };

class HeroAnimation : public GameComponent {
 public:
  using Completion = std::function<void(const std::string&)>;  // gets the animation's name

  Ref<SpineAnimation> spine;  // in battle
  Ref<UISpine> uiSpine;       // on a screen
  std::string isShow;         // the animation of HeroAction::Show
  bool isMove = false;

  void InitAnimation();  // picks the names for the current game mode; Play does nothing before
  void Play(HeroAction action, Completion done = {}, float timeScale = 1);
  HeroAction Action() const { return curAction; }
  std::string GetAnimationName(HeroAction action) const;

  // ---- Unused: nothing in the game calls these
  void PlayUILoop(HeroAction action);
  void PlayUIOnce(HeroAction action, std::function<void()> done = {});  // then idles
  DESCRIBE(spine, uiSpine, isShow)

 private:
  bool isInit = false;
  bool rotaryCutter = false;
  bool lockAnim = false;  // an attack is playing
  HeroAction curAction = HeroAction::Idle;
};
