// Toasts for weapons that have gained a level, one after another. A passive weapon whose new level unlocks an
// effect gets a pop-up too; a video can unlock two at once.
#include <deque>

#include "battle/scene/battle_popup.h"
#include "battle/weapons/base_weapon.h"
#include "data/heroes/skill_texts.h"
#include "framework/open_ui.h"
#include "tables/equipment_tables.h"
#include "tables/weapon_tables.h"
#include "ui/screens/battle/hud/hud_part.h"
#include "ui/screens/heroes/weapon_info.h"
#include "ui/widgets/stars.h"
#include "util/text.h"

// The battle's events only add to two queues, and CustomUpdate empties them. An inactive object
// means that the toast is free for the next entry, so CustomUpdate has to keep running while the
// object is hidden.
class UIBattleWeaponLvUp : public HudPart {
 public:
  struct WeaponLvUpData {
    Row<DRWeapon> weapon;
    int32_t level = 0;
    bool hero = true;  // false: a pet's weapon
  };

  void InitData() override;
  void CustomUpdate(float) override;

  Ref<Label> nameLabel, effect;
  Color yellowColor, blueColor, redColor;  // of the title, for normal, passive and super weapons
  Ref<Image> normalBackImg, passiveBackImg, superBackImg, Icon;
  Ref<StarRoot> NormalStartRoot;
  Ref<PassiveStar> PassiveStartRoot;
  Ref<Object> SuperStartRoot;
  float showTime = 1.5f;
  DESCRIBE(nameLabel, effect, yellowColor, blueColor, redColor, normalBackImg, passiveBackImg, superBackImg,
           Icon, NormalStartRoot, PassiveStartRoot, SuperStartRoot, showTime)

 private:
  void AddData(Row<DRWeapon> weapon, int32_t level, bool hero) { dataList.push_back({weapon, level, hero}); }
  void OnPassiveWeaponLevUp(BaseWeapon* weapon);
  void ShowToast(const WeaponLvUpData& data);

  std::deque<WeaponLvUpData> dataList;
  std::deque<Utils::UIParameter::UIPassiveWeaponUnLockEffect> unlocked_;  // each waits for its pop-up
  float curTime = 0;
};
REGISTER(UIBattleWeaponLvUp);

void UIBattleWeaponLvUp::InitData() {
  TheBattle().OnWeaponLevUpEvent.Add(this, &UIBattleWeaponLvUp::AddData);
  TheBattle().OnPassiveWeaponLevUpEvent.Add(this, &UIBattleWeaponLvUp::OnPassiveWeaponLevUp);
  // Starts hidden, since CustomUpdate takes a new entry only while the object is inactive.
  Hide();
}

// Pop-ups and toasts advance independently: an open pop-up holds back the next pop-up but not the
// toasts. The call that shows a toast already counts towards its time, so with showTime 1.5 and
// steps of 0.5 the toast hides on the third call, and the next one appears on the call after that.
void UIBattleWeaponLvUp::CustomUpdate(float seconds) {
  if (!unlocked_.empty() && !BattlePopup::AnyOpen()) {
    Utils::UI::OpenUI("UIPassiveWeaponUnLockEffect", unlocked_.front());
    unlocked_.pop_front();
  }
  if (!object().Active()) {
    if (dataList.empty()) return;
    // A copy, because pop_front destroys the element before ShowToast reads it.
    const WeaponLvUpData next = dataList.front();
    dataList.pop_front();
    curTime = 0;
    ShowToast(next);
  }
  curTime += seconds;
  if (curTime >= showTime) Hide();
}

void UIBattleWeaponLvUp::ShowToast(const WeaponLvUpData& data) {
  constexpr float kFirstScale = 0.1f, kGrowTime = 0.5f;
  // The wait before the star pops shrinks with the game speed: 0.7 at speed 1, 0.35 at speed 2.
  // The growth of the toast runs in real time instead.
  const float star_delay = 0.7f / App::Current().speed;
  Show();
  object().SetLocalScale(kFirstScale);
  engine::TweenScale(object(), {1, 1}, kGrowTime, {.ease = engine::Ease::OutElastic, .real_time = true});
  SetText(nameLabel, data.hero ? "Hero_SkillUp" : "Pet_SkillUp",
          Utils::Text::GetLanguageText(data.weapon->Name));
  SetText(effect, Utils::Game::WeaponDescKey(*data.weapon));
  SetPicture(*Icon, *data.weapon, "Icon");

  // Exactly one of the three looks is on. A pet's super weapon counts as super, and whatever is
  // neither passive nor super is normal.
  const auto group = WeaponGroupType(data.weapon->Type);
  const bool passive = group == WeaponGroupType::Passive;
  const bool super = group == WeaponGroupType::Super || group == WeaponGroupType::PetSuper;
  const bool normal = !passive && !super;
  SetObjActive(normalBackImg, normal);
  SetObjActive(NormalStartRoot, normal);
  SetObjActive(passiveBackImg, passive);
  SetObjActive(PassiveStartRoot, passive);
  SetObjActive(superBackImg, super);
  SetObjActive(SuperStartRoot, super);
  nameLabel->color = normal ? yellowColor : passive ? blueColor : redColor;
  // Levels count from zero, so level 2 shows three stars with the third popping in. A super
  // weapon's stars are only switched on, with no pop.
  if (normal) NormalStartRoot->SetLastStarPop(data.level + 1, star_delay);
  if (passive) PassiveStartRoot->SetLastStarPop(data.level + 1, star_delay);
}

// Most of the work is the lookup: EquipmentEff maps a level to an effect id, and a level without
// an entry queues nothing. The queued entry takes the level as it is now, so a later gain does not
// change what a waiting pop-up shows.
void UIBattleWeaponLvUp::OnPassiveWeaponLevUp(BaseWeapon* weapon) {
  const int32_t* effect = weapon->tableData->EquipmentEff.Find(weapon->Level());
  if (!effect) return;
  unlocked_.push_back({Utils::Table::Load<DREquipmentEff>(*effect), weapon->Level(), weapon->tableData});
}
