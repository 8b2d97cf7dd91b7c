#include "ui/screens/heroes/skill_cards.h"

#include "data/heroes/hero_actions.h"
#include "data/heroes/heroes.h"
#include "framework/constants.h"
#include "inventory.pb.h"
#include "tables/enemy_tables.h"
#include "tables/hero_tables.h"
#include "tables/skill_tables.h"
#include "tables/weapon_tables.h"
#include "ui/screens/heroes/hero_badges.h"
#include "ui/widgets/fill.h"

using Utils::Table::Load;

REGISTER(UISkilltipsItem);

void UISkilltipsItem::SetSkill(const DRSkill& card) {
  SetText(NameLabel, card.Name);
  SetText(DescLabel, card.Desc);
  RefreshBgState(CardLook(card.BgType));
  const auto hero = Load<DRRole>(card.roleid);
  const auto weapon = Load<DRWeapon>(hero ? MainWeaponOf(*hero) : 0);
  SetObjActive(HeroIcon, bool(hero));
  if (hero) SetPicture(*HeroIcon, *hero, "Icon");
  if (!weapon) return;
  SetPicture(*IconBk, *weapon, "AttributeBg");
  SetPicture(*Icon, *weapon, "Icon");
}

void UISkilltipsItem::SetAttritube(int32_t attributeId) {
  const DRAttribute& attribute = *Load<DRAttribute>(attributeId);
  SetText(NameLabel, attribute.Name);
  SetText(DescLabel, attribute.Desc);
  RefreshBgState(CardLook(attribute.BgType));
  SetPicture(*IconBk, attribute, "AttributeBG");
  SetPicture(*Icon, attribute, "Icon");
  SetPicture(*HeroIcon, attribute, "WeaponIcon");
}

// With the hero level that it needs; grey until the player's hero has it.
class UISkillHandbookItem : public UISkilltipsItem {
 public:
  void SetCard(const DRSkill& card) {
    _skill_id = card.Id;
    SetSkill(card);
    SetText(Unlock, card.UnlockLevel <= 1 ? "SkillDefaultUnlock" : "SkillUnlock", card.UnlockLevel);
    const auto hero = Global<Heroes>().GetRole(card.roleid);
    if (!hero || hero->level() < card.UnlockLevel) RefreshBgState(CardLook::Locked);
  }
  void OnClick() { Utils::UI::OpenUI("UISkillTips", _skill_id); }

  Ref<Label> Unlock;
  DESCRIBE_MORE(UISkilltipsItem, Unlock)
  ACTIONS(OnClick)

 private:
  int32_t _skill_id = 0;
};
REGISTER(UISkillHandbookItem);

struct DataSkillScreen {
  int32_t id = 0;  // of the hero, or of the card
};

class ControllerUISkillHandbook : public IUIDisplayDataController<DataSkillScreen, int32_t> {
  Task<> OnInitDisplayData(int32_t id) override {
    DisplayData->id = id;
    co_return;
  }
};

class UISkillHandbook : public UIDisplay<DataSkillScreen> {
 public:
  void OnRefreshView(const std::any&) override {
    _roleName->Setup(Load<DRRole>(DisplayData->id));
    FillFrom<UISkillHandbookItem>(*itemRoot, itemTemplate,
                                  Utils::Table::Group(&DRSkill::roleid, DisplayData->id),
                                  [](auto& item, const DRSkill* card) { item.SetCard(*card); });
  }
  void OnClickBackGround() override { CloseSelf(); }

  Prefab itemTemplate;
  Ref<Object> itemRoot;
  Ref<RoleName> _roleName;
  DESCRIBE(itemTemplate, itemRoot, _roleName)
};
SCREEN(UISkillHandbook, [] { return Const::DefaultRoleID; });

using ControllerUISkillTips = ControllerUISkillHandbook;

class UISkillTips : public UIDisplay<DataSkillScreen> {
 public:
  void OnRefreshView(const std::any&) override;
  void OnClickBackGround() override { CloseSelf(); }

  Ref<UISkilltipsItem> cur, preAttribute;
  Ref<Object> front, mutex;  // hold the rows; the parent of each is its section
  Prefab row;
  DESCRIBE(cur, preAttribute, front, mutex, row)

 private:
  void ShowSection(Object& holder, const IntList& ids);
};
SCREEN(UISkillTips, [] { return 10601; });

void UISkillTips::OnRefreshView(const std::any&) {
  const DRSkill& card = *Load<DRSkill>(DisplayData->id);
  cur->SetSkill(card);
  ShowSection(*front, card.PreSkillId);
  ShowSection(*mutex, card.MutexSkillId);
  preAttribute->object().parent()->SetActive(card.PreAttribute > 0);
  if (card.PreAttribute > 0) preAttribute->SetAttritube(card.PreAttribute);
}

void UISkillTips::ShowSection(Object& holder, const IntList& ids) {
  holder.parent()->SetActive(!ids.empty());
  FillFrom<UISkilltipsItem>(holder, row, ids,
                            [](auto& item, int32_t id) { item.SetSkill(*Load<DRSkill>(id)); });
}
