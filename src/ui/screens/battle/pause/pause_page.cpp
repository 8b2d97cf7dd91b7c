/*
 * Opens and closes the pause menu, holding a BattlePopup for as long as it is up. OpenPage always
 * starts on the reward tab, and a tab's contents are built when it is selected, so they are as
 * fresh as the last press. Giving up goes through a message box first, and only its confirmation
 * reaches GiveUp, which ends the battle.
 */
#include "ui/screens/battle/pause/pause_page.h"

#include "battle/battle.h"
#include "battle/result/level_settle.h"
#include "battle/units/equip_weapons_controler.h"
#include "battle/units/hero.h"
#include "battle/weapons/base_weapon.h"
#include "data/player/device_settings.h"
#include "framework/message_box.h"
#include "framework/sound/logic_sound.h"
#include "ui/screens/battle/fight_name.h"
#include "ui/widgets/passive_weapon_widgets.h"

REGISTER(PausePage);

using SoundType = Const::TableDefine::Audio::Type;

void PausePage::OpenPage() {
  popup_.Open(BattlePopup::Kind::PauseMenu);
  Show();
  SetFightName(ChapterName);
  UpdateSoundState();
  OnClickReward();
}

void PausePage::ClosePage() {
  Hide();
  popup_.Close();
}

// Each button object follows its node, so exactly one tab is shown and marked.
void PausePage::RefreshPage(GroupType shown) {
  SetObjActive(rewardNode, shown == GroupType::Reward);
  SetObjActive(rewardButton, shown == GroupType::Reward);
  SetObjActive(EnemyNode, shown == GroupType::Enemy);
  SetObjActive(EnemyButton, shown == GroupType::Enemy);
}

void PausePage::OnClickReward() {
  RefreshPage(GroupType::Reward);
  rewardNode->InitData();
  UpdateWeapons();
}

void PausePage::OnClickEnemy() {
  RefreshPage(GroupType::Enemy);
  EnemyNode->InitData();
}

// The slots show the weapons of the whole party, since each hero brings one.
void PausePage::UpdateWeapons() {
  const Battle& battle = TheBattle();
  std::vector<BaseWeapon*> held;
  for (const Ref<Hero>& hero : battle.heroes)
    if (hero) std::ranges::copy(hero->weaponControl->GetVaildNormalWeapons(), std::back_inserter(held));
  // Every slot is set on each pass, so one that has lost its weapon is emptied. With 2 weapons and
  // 4 slots the last two are cleared; weapons beyond the number of slots are not shown.
  for (size_t i = 0; i < weapons.size(); ++i) {
    if (i < held.size())
      weapons[i]->SetData(held[i]->tableData, held[i]->Level());
    else
      weapons[i]->SetData({}, 0);
  }

  // Unlike the slots above, this list covers only the hero under control, and it is hidden when he
  // has no passive weapons.
  std::vector<PassvieWeaponItemModel> passives;
  if (battle.controlHero)
    for (const Ref<BaseWeapon>& weapon : battle.controlHero->weaponControl->PassiveWeapons)
      passives.push_back({weapon->tableData, weapon->Level()});
  SetObjActive(PassvieList, !passives.empty());
  PassvieList->SetItems(std::move(passives));
}

// Silently: switching would unmute what the player has muted singly.
void PausePage::UpdateSoundState() {
  const Ref<LogicSoundComponent> sound = ClientEntry::LogicSound();
  // On if either sound or music is heard, off only when both are muted. With music muted alone it
  // still shows on, and switching it off then mutes everything.
  SoundToggle->SetSilently(!sound->GetGlobalMute(SoundType::Sound) ||
                           !sound->GetGlobalMute(SoundType::Music));
  VibrateToggle->SetSilently(DeviceSettings::Vibrate());
}

void PausePage::OnClickSound(bool on) {
  for (const SoundType type : {SoundType::Sound, SoundType::WeaponSound, SoundType::Music})
    ClientEntry::LogicSound()->SetGlobalMute(type, !on);
}

void PausePage::OnClickVibrate(bool on) { DeviceSettings::Vibrate.Set(on); }

void PausePage::OnClickReturnHome() {
  Utils::UI::OpenMsgBox(
      {.OnOkEvent = {this, &PausePage::GiveUp}, .content = "GiveupFight", .language = true});
}

// The page closes first, so its hold on the battle is released before the battle is ended.
void PausePage::GiveUp() {
  ClosePage();
  Battle& battle = TheBattle();
  // The battle is already being settled, so its result must not be decided a second time.
  if (battle.Settlement) return;
  battle.initiativeLeave = true;
  // Leaving a gold level still counts as a pass, with a fixed number of stars; in other modes it
  // is a defeat. The leave flag is set before either call.
  if (!battle.IsGoldMode()) return battle.PassFail();
  battle.GoldLevelStar = kStarsOfALeftMine;
  battle.PassLevel();
}
