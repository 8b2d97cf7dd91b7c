#pragma once
// The panel of the daily challenge: the level of the day with its rules, the attempts and their purchase, a
// fight, a sweep and three chests. It follows the daily record.
#include "ui/screens/challenges/daily_challenge_box.h"

// The fight or the sweep button. Without an attempt the first offers one for diamonds and the second hides.
class DailyChallengeBtn : public GameComponent {
 public:
  void SetBuyBtn(bool buy);
  void HideBtn();

  bool isSweepBtn = false;
  Ref<Object> buyBtn, normalText;
  Ref<Label> price;
  DESCRIBE(isSweepBtn, buyBtn, normalText, price)

 private:
  void CpnAwake() override;
  bool FuncUnlock() const;
};

class DailyChallengeInfo : public ComponentBase {
 public:
  void CheckBuffTip();  // shows the day's rules at the first visit of a day
  void UpdateChallengeCount();
  bool CheckFightBegin();  // otherwise it offers what is missing
  void OpenBuffInfo();
  Task<> GemBuy();

  void OnClickChallengeBtn();
  Task<> OnClickSweep();
  void OnCheckBuffInfo(int32_t position);

  Ref<Label> timeLabel, levelName, tips;
  Ref<Label> CostLabel;  // its parent hides for a level that costs no energy
  std::vector<Ref<Image>> LevelBufImgs;
  std::vector<Ref<DailyChallengeBox>> dailyChallengeBoxs;
  Ref<DailyChallengeBtn> sweepBtn, fightBtn;
  Ref<Object> doubleAward;
  Ref<DailyChallengeDouble> dailyDouble;  // for the chests; it lies above the whole page
  DESCRIBE(timeLabel, levelName, tips, CostLabel, LevelBufImgs, dailyChallengeBoxs, sweepBtn, fightBtn,
           doubleAward, dailyDouble)
  ACTIONS(OnClickChallengeBtn, OnClickSweep, OnCheckBuffInfo)

 private:
  void CpnStart() override;
  bool IsEnableUpdate1S() override { return true; }
  void OnUpdate1S(float) override;
  void ShowCountdown();
  void InitInfo();
  bool IsPaid() const;  // today's fight, but it never began
  void OfferAttempt();
  void ConfirmPurchase();

  Row<DRLevelSpecialTime> TimeTable;
  bool hasCount = false;
};
