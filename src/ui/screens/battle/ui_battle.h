#pragma once
// The HUD: the screen that stays open for a whole battle. Each readout and button on it is a `HudPart` that
// follows the battle by itself. The page starts and ticks them, runs the battle's pass check once a second,
// and opens the pop-ups, one at a time.
#include <vector>

#include "ui/framework/ui_display.h"

class BattleEnemyGen;
class BattleGetRes;
class GetWeaponSelect;
class HudPart;
class PausePage;
class WaveReadout;

struct DataUIBattle {};

class UIBattle : public UIDisplay<DataUIBattle> {
 public:
  static Ref<UIBattle> Instance();  // null until the page is set up, and after it has closed

  void PlayGetResAnim(bool gold);  // coins or diamonds fly up
  void CheckBattleGuide();         // starts the tutorial step that is due, if any

  void OnClickPausePage();  // also the back key
  void OnClickBuffInfo();   // the level's rules, if it has some
  void OnClickBuffNode();
  void OnClickCard();
  void OnOpenGMUI();
  void TestOnClickBtn();  // for developers: opens a turntable
  void OnClickBackGround() override;

  float BulletSpeedScal = 0.5f;
  Ref<Object> skillRangleTips;  // the hint of the first level
  Ref<Object> NormalFightRoot, GuildFightRoot;
  Ref<Object> GMBtn, BuffInfoBtn;
  Ref<WaveReadout> waves;
  Ref<BattleGetRes> getResAnim;
  Ref<BattleEnemyGen> EnemyGen;
  Ref<GetWeaponSelect> LvUpPage;
  Ref<PausePage> pausePage;

 private:
  void OnInitDisplay() override;
  void OnDestoryDisplay() override;
  void OnSuspend() override;
  bool IsEnableUpdateEveryFrame() override { return true; }
  void OnUpdateScaleEveryFrame(float seconds) override;

  void ShowModeWidgets();
  void OpenFirstPopups();
  void OpenFirstCards();
  void OpenRules(bool with_preview);
  void InitPage();  // the next floor of the tower begins
  Task<> OpenCardsOfFloor();
  void UpdateGameSecond();
  void CheckLvUp();
  void CheckSuppressingFire();  // decides whether this fight gets the offer of extra cards
  bool CanOpenPopup() const;
  template <class F>
  void EachPart(F call);

  std::vector<Ref<HudPart>> parts_;
  float tick1S_ = 0;
  bool openSuppressingFire = false;  // the offer waits for the other pop-ups to close
  bool left_alone_ = false;          // the player is away, and no pop-up holds the fight

  DESCRIBE(BulletSpeedScal, skillRangleTips, NormalFightRoot, GuildFightRoot, GMBtn, BuffInfoBtn, waves,
           getResAnim, EnemyGen, LvUpPage, pausePage)
  ACTIONS(OnClickPausePage, OnClickBuffInfo, OnClickBuffNode, OnClickCard, OnOpenGMUI, TestOnClickBtn)
};
