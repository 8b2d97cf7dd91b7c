/*
 * Draws a hero's level, the price of the next one, the bonuses that levels unlock and his weapon's
 * numbers, and sends the level-up. SetData stores the rows and the callback before it calls
 * Redraw, which reads the level anew and starts SetupUpAttrItem, where the numbers wait for the
 * weapon's template to load. OnUpgradeBtn checks the price, waits for the server, then redraws and
 * tells the opener. Each number row keeps the two parts of its value and hands them to
 * UIRoleAttrView when tapped.
 */
#include "ui/screens/heroes/role_upgrade_info.h"

#include "battle/actors/base_weapon_controller.h"
#include "battle/weapons/base_weapon.h"
#include "data/core/server_connection.h"
#include "data/heroes/hero_actions.h"
#include "data/heroes/hero_values.h"
#include "data/heroes/heroes.h"
#include "data/heroes/skill_texts.h"
#include "data/player/wallet.h"
#include "engine/core/text.h"
#include "framework/constants.h"
#include "framework/enumerations/battle.h"
#include "framework/sound/logic_sound.h"
#include "inventory.pb.h"
#include "tables/hero_tables.h"
#include "tables/skill_tables.h"
#include "tables/weapon_tables.h"
#include "ui/screens/common/attack_type.h"
#include "ui/screens/heroes/weapon_numbers.h"
#include "ui/widgets/fill.h"
#include "util/text.h"

using Utils::Table::Load;

REGISTER(RoleUpgradeInfo);

// The tip at a tapped number: what the weapon has by itself, and what studies, skin, gems and gear add.
struct RoleAttrBreakdown {
  StringList showList;
  Ref<Object> target;
};
struct DataUIRoleAttrView : RoleAttrBreakdown {};
using ControllerUIRoleAttrView = CopyController<DataUIRoleAttrView, RoleAttrBreakdown>;

class UIRoleAttrView : public UIDisplay<DataUIRoleAttrView> {
 public:
  void OnRefreshView(const std::any&) override {
    // The loop ends with the shorter of the two lists, so neither is read past its end.
    for (size_t i = 0; i < std::min(showTexts.size(), DisplayData->showList.size()); ++i)
      SetTextEx(showTexts[i], DisplayData->showList[i]);
    // Without a target, as in the sample below, the tip stays where it is.
    if (DisplayData->target) root->SetPosition(DisplayData->target->Position());
  }
  void OnClickBackGround() override { CloseSelf(); }

  Ref<Object> root;
  std::vector<Ref<Label>> showTexts;
  DESCRIBE(root, showTexts)
};
SCREEN(UIRoleAttrView, [] { return RoleAttrBreakdown{{"120", "18"}, {}}; });

class RoleUpgradeInfoAttrItem : public Component {
 public:
  // Used alone for a row that is a word and not a number. The showList of a new row then stays
  // empty, and a tap opens nothing.
  void SetupValue(BaseWeaponUIAttrType type, const std::string& valueKey) {
    SetText(title, "AttrForUI" + std::to_string(int(type)));
    SetText(value, valueKey);
  }
  void Setup(const WeaponNumber& number) {
    SetupValue(number.type, "");
    const float now = number.Value();
    const std::string gain = number.FormatGain(now, now + number.next);
    SetTextEx(value, number.Format(now));
    // A gain of 0 leaves the label blank, one above 0 gets a plus in front, and one below 0 stands
    // as FormatGain wrote it.
    SetTextEx(valueNext, number.next == 0 ? "" : (number.next > 0 ? "+" : "") + gain);
    // With a base of 100 and a present value of 120, the tip gets 100 and the gain from 100 to
    // 120.
    showList = {number.Format(number.base), number.FormatGain(number.base, now)};
  }
  void OnClick() {
    if (!showList.empty()) Utils::UI::OpenUI("UIRoleAttrView", RoleAttrBreakdown{showList, object()});
  }

  Ref<Label> title, value, valueNext;
  DESCRIBE(title, value, valueNext)
  ACTIONS(OnClick)

 private:
  StringList showList;
};
REGISTER(RoleUpgradeInfoAttrItem);

// A bonus that a level unlocks. One that is a card of the run explains itself when tapped.
class RoleUpgradeInfoSpecialItem : public Component {
 public:
  void Setup(bool unlock, const std::string& descId, int32_t tableId, int32_t level) {
    skillValue = Load<DRSkillValue>(tableId);
    SetText(desc, descId);
    SetTextEx(unlockLevel, std::to_string(level));
    SetObjActive(lockImg, !unlock);
    SetObjActive(unlockImg, unlock);
  }
  void OnClick() {
    using Const::TableDefine::Skill::ValueCondition;
    // The null check comes first, because a bonus may have no skill row, and then there is no
    // Condition to read.
    if (skillValue && ValueCondition(skillValue->Condition) == ValueCondition::RunSkill)
      Utils::UI::OpenUI("UISkillTips", skillValue->Id);
  }

  Ref<Label> desc, unlockLevel;
  Ref<Object> lockImg, unlockImg;
  DESCRIBE(desc, unlockLevel, lockImg, unlockImg)
  ACTIONS(OnClick)

 private:
  Row<DRSkillValue> skillValue;
};
REGISTER(RoleUpgradeInfoSpecialItem);

int32_t RoleUpgradeInfo::GetLevel() const {
  const auto hero = Global<Heroes>().GetRole(curtable->Id);
  // A hero whom the player lacks counts as level 1, so that his panel can still show numbers and a
  // price.
  return hero ? hero->level() : 1;
}

void RoleUpgradeInfo::Follow() {
  // A hidden panel skips the work, since SetData redraws it when it is shown again.
  if (object().Active()) Redraw();
}

void RoleUpgradeInfo::SetData(Row<DRRole> table, Action<> UpdatePage) {
  Global<ServerConnection>().Renewed.Add(this, &RoleUpgradeInfo::Follow);
  curtable = table;
  weapon = Load<DRWeapon>(MainWeaponOf(*table));
  on_raised_ = std::move(UpdatePage);
  Show();
  Redraw();
}

void RoleUpgradeInfo::Redraw() {
  roleNameCtrl->Setup(curtable);
  rarityInfo->SetData(curtable->Rank, curtable->IsSpecial);
  if (const auto skin = Global<Heroes>().GetRoleSkin(curtable))
    SetPicture(*Icon, *skin, "StaticPortrait");
  else
    SetPicture(*Icon, *curtable, "StaticPortrait");

  const int32_t level = GetLevel();
  const int32_t top = HeroTopLevel(*curtable);
  SetText(roleLevel, "EquipInfoLevel", level);
  SetTextEx(progress, Utils::String::Fraction(level, top));
  slider->SetValue(float(level) / float(top));
  ShowPrice();
  FillFrom<RoleUpgradeInfoSpecialItem>(
      *speciaItemParent, speciaItemTemplate, curtable->StudyIdDesc, [&](auto& row, const auto& study) {
        // Both tables are keyed by the level: `study` pairs it with a text key, and StudyId gives
        // the skill value for it. A bonus of level 10 is unlocked from level 10 on, not after it.
        row.Setup(level >= study.first, study.second, curtable->StudyId.Get(study.first), study.first);
      });
  if (weapon) Spawn(SetupUpAttrItem());
}

void RoleUpgradeInfo::ShowPrice() {
  const bool owned = Global<Heroes>().IsUnlockRole(curtable->Id);
  const auto price = HeroLevelUpPrice(*curtable, GetLevel());
  // A hero whom the player lacks still shows the price from level 1, but with the goto button in
  // place of the upgrade. With no price at all, the upgrade button and both costs are hidden.
  SetObjActive(UpBtn, owned && price);
  SetObjActive(gotoButton, !owned);
  SetObjActive(materialCommon, price.has_value());
  SetObjActive(materialCommonMoney, price.has_value());
  if (!price) return;
  materialCommon->SetData(curtable->LvCost, price->Get(curtable->LvCost));
  materialCommonMoney->SetData(Const::GoldID, price->Get(Const::GoldID));
}

// The numbers stand in the weapon's template, so that they are those of the battle.
Task<> RoleUpgradeInfo::SetupUpAttrItem() {
  const auto asked = weapon;
  SetText(weaponName, weapon->Name);
  SetText(weaponDesc, Utils::Game::WeaponDescKey(*weapon));
  ShowOnly(AttackTypeIcons, weapon->AttackType);
  const Prefab loaded = co_await BaseWeaponController::LoadWeaponASync(*this, *weapon);
  // While the template loads, SetData may have changed the weapon. The older call must then end
  // here, or it would put its rows under the other weapon's name.
  if (asked != weapon) co_return;

  // Nothing is awaited from here on, so clearing and filling are one step. Two calls for the same
  // weapon, as after two quick redraws, therefore leave one set of rows and not two.
  attrItemParent->DestroyChildren();
  auto addRow = [&]() -> auto& {
    return attrItemTemplate.New(attrItemParent.Get()).Get<RoleUpgradeInfoAttrItem>();
  };
  if (!weapon->WeaponAttribute.empty())
    addRow().SetupValue(BaseWeaponUIAttrType::DamageType,
                        "WeaponType_" + std::to_string(weapon->WeaponAttribute.front()));
  // The damage type above comes from the table and is shown even if the template did not load. The
  // numbers need the template, whose AttrInUIShow goes into WeaponNumbersOf.
  if (!loaded) co_return;
  const auto& shown = loaded.root->Get<BaseWeapon>().AttrInUIShow;
  for (const auto& number : WeaponNumbersOf(*curtable, GetLevel(), PowerOf(*curtable), shown))
    addRow().Setup(number);
}

Task<> RoleUpgradeInfo::OnUpgradeBtn() {
  const auto price = HeroLevelUpPrice(*curtable, GetLevel());
  if (!price || !RequirePrice(*price)) co_return;
  const bool raised = co_await SendHeroAction(proto::inventory::ROLE_UPGRADE, curtable->Id);
  // Until the action succeeds nothing on the panel has changed, so a refused level-up has nothing
  // to undo.
  if (!raised) co_return;
  Redraw();
  on_raised_();
  ani->PlayAni();
  ClientEntry::LogicSound()->Play("uiSoundEft23");
  Global<Wallet>().RefreshWalle();
}

// The result is not used, because nothing is bought here: the call is made for where it leads the
// player when he cannot pay the unlock price.
void RoleUpgradeInfo::OnClickGoto() { RequirePrice(HeroUnlockPrice(*curtable)); }

void RoleUpgradeInfo::OnClickAttackType() {
  Utils::UI::OpenUI("UIAttackType", Utils::UIParameter::UIAttackType{weapon});
}
