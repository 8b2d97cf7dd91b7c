#pragma once
// The pause menu: the state of the run or the level's enemies, switches for sound and vibration, and the way
// to give the battle up.
#include "battle/scene/battle_popup.h"
#include "ui/framework/ui_toggle_image.h"
#include "ui/screens/battle/pause/pause_groups.h"
#include "ui/screens/battle/pause/weapon_view_item.h"

class PausePage : public GameComponent {
 public:
  void OpenPage();
  void ClosePage();

  void OnClickReward();
  void OnClickEnemy();
  void OnClickSound(bool on);
  void OnClickVibrate(bool on);
  void OnClickContinue() { ClosePage(); }
  void OnClickReturnHome();

  Ref<Label> ChapterName;
  Ref<RewardGroup> rewardNode;
  Ref<EnemyGroup> EnemyNode;
  Ref<Object> rewardButton, EnemyButton;  // mark the tab that shows
  std::vector<Ref<WeaponViewItem>> weapons;
  Ref<OSAGridAdapter> PassvieList;
  Ref<UIToggleImage> SoundToggle, VibrateToggle;
  DESCRIBE(ChapterName, rewardNode, EnemyNode, rewardButton, EnemyButton, weapons, PassvieList, SoundToggle,
           VibrateToggle)
  ACTIONS(OnClickReward, OnClickEnemy, OnClickSound, OnClickVibrate, OnClickContinue, OnClickReturnHome)

 private:
  enum class GroupType { Reward, Enemy };

  void RefreshPage(GroupType shown);
  void UpdateSoundState();
  void UpdateWeapons();
  void GiveUp();

  BattlePopup popup_;
};
