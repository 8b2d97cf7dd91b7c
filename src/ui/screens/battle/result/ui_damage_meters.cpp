// The damage meter: the exact damage of every hero, in all and per second.
#include "battle/weapons/weapon_types.h"
#include "engine/core/text.h"
#include "tables/hero_tables.h"
#include "tables/weapon_tables.h"
#include "ui/screens/battle/result/damage_ranking.h"
#include "ui/widgets/stars.h"

// A weapon's share of a player's damage, for lists.
struct DamageRateModel {
  Row<DRWeapon> weapnTable;
  float Rate = 0;  // 0 to 1
  int32_t level = 0;
  std::string PlayerName;
};

// A row of the meter. It shows either a hero's figures or, in a list, a weapon's share.
class DamageRateItem : public OSAItem<DamageRateModel> {
 public:
  void SetData(const HeroDamage& damage) {
    SetPicture(*Icon, *damage.role, "Head");
    SetTextEx(DmgValue, std::to_string(damage.total));
    SetTextEx(DPSValue, damage.seconds > 0 ? engine::ToText(damage.PerSecond(), 1) : "0");
  }
  void UpdateViews() override;

  Ref<Object> Root, heroForm, shareForm;
  Ref<Image> Icon, bgImg;
  std::vector<Sprite> bgSprite;  // normal, super
  Ref<Label> DmgValue, DPSValue;
  Ref<Label> NameLabel, PlayerLabel, RateLabel;
  Ref<Slider> dmgSlider;
  Ref<PassiveStar> star;
  Ref<Object> superStar;
  DESCRIBE(Root, heroForm, shareForm, Icon, bgImg, bgSprite, DmgValue, DPSValue, NameLabel, PlayerLabel,
           RateLabel, dmgSlider, star, superStar)
};
CELL(DamageRateModel, DamageRateItem);

void DamageRateItem::UpdateViews() {
  const Row<DRWeapon> weapon = data->weapnTable;
  Root->SetActive(bool(weapon));
  if (!weapon) return;
  heroForm->SetActive(false);
  shareForm->SetActive(true);
  SetTextEx(PlayerLabel, Plain(data->PlayerName));
  SetText(NameLabel, weapon->Name);
  SetTextEx(RateLabel, std::to_string(int32_t(data->Rate * 100)) + "%");
  dmgSlider->SetValue(data->Rate);
  SetPicture(*Icon, *weapon, "Icon");

  const auto group = WeaponGroupType(weapon->Type);
  const bool super = group == WeaponGroupType::Super;
  const bool starred = !super && group != WeaponGroupType::PetNormal && group != WeaponGroupType::PetSuper;
  SetPicture(*bgImg, bgSprite, super ? 1 : 0);
  superStar->SetActive(super);
  SetObjActive(star, starred);
  if (starred) star->SetStar(data->level, false);
}

struct DataUIDamageMeters {};
using ControllerUIDamageMeters = EmptyController<DataUIDamageMeters>;

class UIDamageMeters : public UIDisplay<DataUIDamageMeters> {
 public:
  void OnInitDisplay() override {
    for (const HeroDamage& damage : RankHeroDamage())
      cell_prefab.New(cell_root.Get()).Get<DamageRateItem>().SetData(damage);
  }
  void OnClickBackGround() override { CloseSelf(); }

  Prefab cell_prefab;
  Ref<Object> cell_root;
  DESCRIBE(cell_prefab, cell_root)
};
SCREEN(UIDamageMeters);
