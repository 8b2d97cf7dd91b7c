#pragma once
// The HUD: the screen that stays open for a whole battle. Each readout and button on it is a small component
// that follows the battle by itself. The page sets them up, opens the pop-ups that lie in its template, runs
// the battle's pass check once a second, and passes the battle's notices on.
#include <string>

#include "ui/framework/ui_display.h"
#include "util/table.h"

class BattleEnemyGen;
class BattleGetRes;
class BattleGoldLevel;
class BattleNewEnemyTips;
class BattleSkillButtons;
class BattleWallSkinSkill;
class BossBar;
class GetWeaponSelect;
class HeroWeaponEffTips;
class PausePage;
class ResurrectionPage;
class UIBattleWeaponLvUp;
class WaveReadout;
struct DREnemy;
struct DREquipmentEff;
struct DRLeveBuff;

struct DataUIBattle {};

class UIBattle : public UIDisplay<DataUIBattle> {
 public:
  static Ref<UIBattle> Instance();  // null until the page is set up, and after it has closed
  static float SpeedScale();        // factor on the speed of projectiles; 1 without a page
  // The charge of the wall's skill button. Does nothing without a page.
  static void UpdateWallSkinSkillCD(float curvalue, float TotalValue);
  static bool& isCloseWeapon();  // developer switch: ballistic projectiles step in every frame
  static void TabWeaponDebug(bool isOn);

  void InitPage();  // the next floor of the tower begins
  void UpdateNextWaveStartTime();
  void UpdateBattleGold();  // an enemy has escaped from the gold mine
  void ShowCustomTips(std::string desc);
  void ShowEquipEffectTips(Row<DREquipmentEff> effect);
  void OpenNewEnemyTips(Row<DREnemy> enemy);
  void PlayGetResAnim(bool gold);  // coins or diamonds fly up

  void OnClickPausePage();  // also the back key
  void OnClickBuffInfo();
  void OnClickBuffNode();
  void OnClickCard();
  void OnOpenGMUI();
  void TestOnClickBtn();
  void OnClickBackGround() override;

  float BulletSpeedScal = 0.5f;
  Ref<Object> skillRangleTips;  // the hint of the first level
  Ref<Object> NormalFightRoot, GuildFightRoot;
  Ref<Object> GMBtn, BuffInfoBtn, TowerBuffNode;
  Ref<WaveReadout> waves;
  Ref<BossBar> BossHp;
  Ref<BattleSkillButtons> skillButtons;
  Ref<BattleWallSkinSkill> WallSkinSkill;
  Ref<HeroWeaponEffTips> weaponEffTips;
  Ref<UIBattleWeaponLvUp> weaponUpTips;
  Ref<BattleGetRes> getResAnim;
  Ref<BattleGoldLevel> battleGoldLevel;
  Ref<BattleNewEnemyTips> NewEnmeyTips;
  Ref<BattleEnemyGen> EnemyGen;
  Ref<GetWeaponSelect> LvUpPage;
  Ref<PausePage> pausePage;
  Ref<ResurrectionPage> resurrectionPage;

 private:
  void OnInitDisplay() override;
  void OnDestoryDisplay() override;
  void OnSuspend() override { OnClickPausePage(); }
  bool IsEnableUpdateEveryFrame() override { return true; }
  void OnUpdateScaleEveryFrame(float seconds) override;

  bool ShowLevel();
  void OpenFirstPopups();
  void UpdateGameSecond();
  void CheckLvUp();
  Task<> OnOpenResurrectionEvent();

  float tick1S_ = 0;

  DESCRIBE(BulletSpeedScal, skillRangleTips, NormalFightRoot, GuildFightRoot, GMBtn, BuffInfoBtn,
           TowerBuffNode, waves, BossHp, skillButtons, WallSkinSkill, weaponEffTips, weaponUpTips, getResAnim,
           battleGoldLevel, NewEnmeyTips, EnemyGen, LvUpPage, pausePage, resurrectionPage)
  ACTIONS(OnClickPausePage, OnClickBuffInfo, OnClickBuffNode, OnClickCard, OnOpenGMUI, TestOnClickBtn)
};
