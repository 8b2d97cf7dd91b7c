// Food or gold in place of a card, for a template of the card panel that offers them. The offer stays
// pending.
#include "battle/drops/pickups.h"
#include "framework/enumerations/levels.h"
#include "ui/screens/battle/cards/get_weapon_select.h"

class NormalSelectItem : public GameComponent {
 public:
  ENUM(NormalItem, None, Food, Gold);

  void OnClickItem() {
    if (itemType == NormalItem::Food) InBattle<Pickups>().PickBottleHp(value);
    if (itemType == NormalItem::Gold) InBattle<Pickups>().PickGold(value);
    parentPanel->ClosePage();
  }

  Ref<GetWeaponSelect> parentPanel;
  NormalItem itemType = NormalItem::None;
  int32_t value = 0;
  DESCRIBE(parentPanel, itemType, value)
  ACTIONS(OnClickItem)

 private:
  void CpnStart() override {
    if (itemType == NormalItem::Gold && TheBattle().levelType == Battle::LevelType::Challenge) Hide();
  }
};
REGISTER(NormalSelectItem);
