#pragma once
// The panel of a level-up. It pauses the battle and offers three cards. The player takes one, refreshes the
// offer for free or for a video, or takes all three with the privilege of the month card.
#include "battle/choices/level_up_queue.h"
#include "battle/scene/battle_popup.h"
#include "ui/screens/battle/cards/gold_level_select.h"
#include "ui/screens/battle/cards/weapon_select_item.h"
#include "ui/screens/tutorial/guide_trigger.h"

class GetWeaponSelect : public GameComponent {
 public:
  void OpenPage(LevelUpType type);  // closes again at once when there is no card to offer
  void ClosePage();

  // The pick-two face.
  void InitFourToTwoSkillPage(bool IsOnlyShowBuff);
  void Load4To2BuffEffect();
  void RefreshTowerFury();

  static void SuperSkillPlayVoice(int32_t skill_id);  // the hero calls out when he gets a super skill

  void OnClickRefesh();
  Task<> OnClickADRefesh();
  void OnClickGetAllSkills();

  std::vector<Ref<WeaponSelectItem>> selectList;
  Ref<Object> WeaponNode3_1;
  Ref<GoldLevelSelect> GoldLevelNode4_2;
  Ref<Object> banner;
  Ref<Object> RefreshBtn, ADRefreshBtn, GetAllBtn;
  Ref<Object> GetAllLock;  // shown while the player lacks the privilege
  Ref<Label> RefreshLabel, ADRefreshCount;
  Ref<Label> GetAllCount;      // its parent is the badge
  Ref<Object> enableClickObj;  // swallows taps while the panel closes
  Ref<GuideTrigger> guide;     // the tutorial step of the first card
  DESCRIBE(selectList, WeaponNode3_1, GoldLevelNode4_2, banner, RefreshBtn, ADRefreshBtn, GetAllBtn,
           GetAllLock, RefreshLabel, ADRefreshCount, GetAllCount, enableClickObj, guide)
  ACTIONS(OnClickRefesh, OnClickADRefesh, OnClickGetAllSkills)

 private:
  void Update() override;
  void Appear(BattlePopup::Kind kind);
  void OfferCards();
  void DealCards();
  void RandomNewWeapon(bool isAd);
  void RefreshBtnUpdate();
  void RefreshMonthCardGetAllSkill();
  Task<> OnSelectSkill(int32_t skill_id, Ref<WeaponSelectItem> item);
  void ReportChoice(const std::string& cards) const;
  bool Choosing() const { return popup_.IsOpen() && !enableClickObj->Active(); }

  BattlePopup popup_;
  double openTime = 0;         // real time
  float GetAllSkillCount = 0;  // the take-all privilege as last shown
};
