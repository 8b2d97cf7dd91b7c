#pragma once
// The small pictures that many screens share: frames and badges by quality, stars, buttons, currencies.
//
//   SetPicture(frame, SharedPictures().ItemQualityFrameList, item->Quality - 1);
//
// They stand in one template, MaterialCache.
#include "engine/assets/template.h"
#include "engine/render/painter.h"
#include "framework/client_entry.h"

using SpriteList = std::vector<engine::Sprite>;

enum ButtonPicture { kMainButton, kOtherButton, kRedButton };  // in CommonButton: what the button does

class MaterialCacheComponent : public Component {
 public:
  // By quality − 1.
  SpriteList ItemQualityFrameList, PetQualityFrameList, ChipQaulityFrameSprite, HeroHeadQualityFrame,
      EquipAndAccPartQuality, SkillQualityIcon;
  SpriteList AccessoryQuality;                                             // see GetAccessQualityIcon
  SpriteList EquipQualityFrameList, EquipLevQuality, AccessoryLevQuality;  // by quality − 4
  SpriteList EquipLockSprite, EquipUnlockSprite;  // by the quality that opens them − 1
  SpriteList EquipPart;                           // by part − 1
  SpriteList AccessoryPart, PetTypeSprite;        // by type, of pets − 1
  SpriteList RoleProList;                         // by level of proficiency
  SpriteList StarIcon, StarFrame;                 // by tier; the first star is an empty one
  SpriteList CommonButton;                        // by ButtonPicture
  SpriteList CurrencyIcon;                        // gold, diamonds, energy
  SpriteList PetSynPotSprite;
  DESCRIBE(ItemQualityFrameList, PetQualityFrameList, ChipQaulityFrameSprite, HeroHeadQualityFrame,
           EquipAndAccPartQuality, SkillQualityIcon, AccessoryQuality, EquipQualityFrameList, EquipLevQuality,
           AccessoryLevQuality, EquipLockSprite, EquipUnlockSprite, EquipPart, AccessoryPart, PetTypeSprite,
           RoleProList, StarIcon, StarFrame, CommonButton, CurrencyIcon, PetSynPotSprite)
};

class MaterialCacheComponentShell : public IGameFrameworkComponent {
 public:
  const MaterialCacheComponent& Cache();  // read when first asked for
  DESCRIBE()

 private:
  engine::Asset<MaterialCacheComponent> _cache;
};

namespace ClientEntry {
inline Ref<MaterialCacheComponentShell> MaterialCache() { return Find<MaterialCacheComponentShell>(); }
}  // namespace ClientEntry

inline const MaterialCacheComponent& SharedPictures() { return ClientEntry::MaterialCache()->Cache(); }
