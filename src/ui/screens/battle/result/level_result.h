#pragma once
// What the victory and the defeat screen share: the level, the kills, the rewards and the damage ranking.
// Their parts pop in one after another, then the buttons slide up. Leaving the screen leaves the battle.
#include "battle/scene/battle_popup.h"
#include "ui/screens/battle/result/damage_ranking.h"
#include "ui/screens/battle/result/level_result_double.h"
#include "ui/screens/battle/result/reward_cells.h"

// A row of buttons that slides into place.
class SettledBtnAnimation : public GameComponent {
 public:
  void Prepare();
  void PlayAnimation();

  Ref<Object> startroot, endroot;
  bool isshow = false;  // visible before it slides
  DESCRIBE(startroot, endroot, isshow)
};

struct DataLevelResult {};

class LevelResult : public UIDisplay<DataLevelResult> {
 public:
  void OnClickOK();
  void OnClickBackGround() override;

  Ref<Object> Column;  // holds everything; it shrinks when the screen is too short for it
  Ref<Label> levelLabel, killLabel;
  Ref<Label> damageLabel;  // what the guild's boss has lost
  Ref<RewardCells> rewards;
  Ref<DamageRanking> ranking;
  Ref<LevelResultDouble> doubleOffer;
  std::vector<Ref<Object>> AniObj;  // in the order in which they pop in
  std::vector<Ref<SettledBtnAnimation>> settleBtnAni;
  DESCRIBE(Column, levelLabel, killLabel, damageLabel, rewards, ranking, doubleOffer, AniObj, settleBtnAni)
  ACTIONS(OnClickOK)

 protected:
  // Fills in what both screens show, starts the animation, and drops the saved fight. `stars` pop in after
  // AniObj.
  void Present(bool victory, const std::vector<Ref<Object>>& stars = {});
  void OnDestoryDisplay() override { popup_.Close(); }
  bool IsEnableUpdateEveryFrame() override { return true; }
  void OnUpdateEveryFrame(float seconds) override;

 private:
  void ShowBattle();
  void FitColumn();
  void AddRewards(IntMap more);
  Task<> PopIn(std::vector<Ref<Object>> parts);

  BattlePopup popup_;
  Vec2 canvas_;  // for which the column was fitted
  IntMap shown_rewards_;
  bool settled_ = false;  // everything has been in its place for a moment
  bool leaving_ = false;
};
