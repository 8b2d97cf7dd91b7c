/*
 * Fills the same component in two ways: a cell needs only a hero's row, while a result card starts
 * from a skill row and follows it to the hero and on to his weapon.
 */
#include "ui/screens/battle/popups/set_image_icon.h"

#include "framework/enumerations/sounds.h"
#include "framework/sound/logic_sound.h"
#include "tables/hero_tables.h"
#include "tables/skill_tables.h"
#include "tables/weapon_tables.h"
#include "ui/screens/battle/cards/weapon_select_item.h"

REGISTER(SetImageIcon);

void SetImageIcon::SetSkillData(int32_t roleId) {
  // UIMarquee::PlacePrizes compares this id with a card's roleid to find the cells where that
  // card's light may stop.
  role_id = roleId;
  Utils::Sound::PlaySound(AudioIDType::TurntableShow);
  SetPicture(*Icon, *Utils::Table::Load<DRRole>(roleId), "Head");
}

void SetImageIcon::SetSkillResultData(int32_t skillId) {
  const DRSkill& card = *Utils::Table::Load<DRSkill>(skillId);
  const DRRole& role = *Utils::Table::Load<DRRole>(card.roleid);
  SetText(Name, card.Name);
  SetTextEx(Des, CardText(card));
  SetObjActive(SuperSkillBG, CardFace(card.BgType) == CardFace::SuperSkill);
  SetPicture(*HeroIcon, role, "Head");
  SetPicture(*Icon, *WeaponOfHero(role), "Icon");
  SetPicture(*AttributeBg, *WeaponOfHero(role), "AttributeBg");
}
