#pragma once
// The two reward panels below the handbook's pages: one for the total level of all heroes, one for the stars
// of the skill or the monster handbook.
#include "framework/enumerations/items.h"
#include "ui/framework/screen.h"
#include "util/table.h"

class AdWatchLimit;
class RewardRow;
struct DRGuideReward;

class HandbookRoleLevel : public ComponentBase {
 public:
  void InitData();  // shows itself, unless there is no goal
  Task<> OnReceiveBtn();

  Ref<Label> TaskProgress_text, TaskTotalLevel_text;
  Ref<Slider> Bar;
  Ref<RewardRow> rewards;
  Ref<Object> btnImg;
  DESCRIBE(TaskProgress_text, TaskTotalLevel_text, Bar, rewards, btnImg)
  ACTIONS(OnReceiveBtn)

 private:
  void CpnAwake() override;
};

class HandbookTotalStar : public ComponentBase {
 public:
  void SetData(Const::TableDefine::HandbookType category);  // shows itself and follows the player's data
  Task<> OnReceiveBtn() { return Claim(false); }
  Task<> OnDoubleReveiveBtn() { return Claim(true); }

  Ref<Label> progress;
  Ref<RewardRow> rewards;
  Ref<AdWatchLimit> adLimit;
  std::vector<Ref<Image>> btnImg;
  Ref<Object> allClaimed;  // in place of the buttons
  DESCRIBE(progress, rewards, adLimit, btnImg, allClaimed)
  ACTIONS(OnReceiveBtn, OnDoubleReveiveBtn)

 private:
  void CpnAwake() override;
  void UpdateData();
  Task<> Claim(bool doubled);

  Const::TableDefine::HandbookType curtype = Const::TableDefine::HandbookType::Monster;
  bool busy_ = false;
};
