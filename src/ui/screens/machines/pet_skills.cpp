// A war machine's skill page, and the pop-up that raises one skill.
#include "ui/screens/machines/pet_skills.h"

#include "data/heroes/skill_texts.h"
#include "inventory.pb.h"
#include "platform/analytics.h"
#include "tables/skill_tables.h"
#include "tables/war_machine_tables.h"
#include "ui/screens/equipment/equip_upgrade_tips.h"
#include "ui/screens/machines/pet_page.h"
#include "ui/screens/machines/pet_screens.h"
#include "util/text.h"

using Parameter = Utils::UIParameter::UIPetUpSkill;
using Utils::Game::GetPetSkillDesc;
using Utils::Text::GetLanguageText;

namespace {

const DRSkillValue& ValueOf(int32_t skillGroup, int32_t level) {
  return *Utils::Table::Load<DRSkillValue>(GetPetSkill(skillGroup, level)->SkillValueId);
}

int32_t LevelOf(int32_t group, int32_t skillGroup) {
  const auto machine = Global<WarMachines>().GetPetData(group);
  return machine ? GetPetSkillLevel(*machine, skillGroup) : 0;
}

}  // namespace

struct OSAPetSkillModel {
  Row<DRWarMachine> star;  // that brings the skill
  int32_t skilllevel = 0;  // 0: locked
};

class OSAPetSkillItem : public OSAItem<OSAPetSkillModel> {
 public:
  void UpdateViews() override {
    const int32_t skill = data->star->SkillGroup;
    const bool unlocked = data->skilllevel > 0;
    const int32_t shown = std::max(data->skilllevel, 1);
    const auto price = MachineSkillUpPrice(skill, shown);
    SetPicture(*icon, ValueOf(skill, shown), "Icon");
    icon->grey = !unlocked;
    SetText(skillname, ValueOf(skill, shown).Name);
    SetText(level, "EquipInfoLevel", shown);
    SetTextEx(desc, GetPetSkillDesc(skill, shown));
    SetText(unlocktips, "WarMachine_Tips_1", data->star->Star);
    SetObjActive(unlocktips, !unlocked);
    SetObjActive(levelUpBtn, unlocked && price);
    SetObjActive(maxleveltips, unlocked && !price);
    SetObjActive(redDot, unlocked && price && CanPay(*price));
  }
  void OnClickLevelUpBtn() {
    Utils::UI::OpenUI("UIPetUpSkill", Parameter{data->star->Group, data->star->SkillGroup});
  }

  Ref<Image> icon;
  Ref<Label> skillname, level, desc, unlocktips;
  Ref<Object> maxleveltips, levelUpBtn, redDot;
  DESCRIBE(icon, skillname, level, desc, unlocktips, maxleveltips, levelUpBtn, redDot)
  ACTIONS(OnClickLevelUpBtn)
};
CELL(OSAPetSkillModel, OSAPetSkillItem);

void ShowPetSkills(OSAListAdapter& list, int32_t group) {
  std::vector<OSAPetSkillModel> lines;
  for (const DRWarMachine* star : GetPetSkillStars(group))
    lines.push_back({star, LevelOf(group, star->SkillGroup)});
  list.SetItems(std::move(lines));
}

class SkillPage : public PetPage {
 public:
  Ref<OSAListAdapter> skillList;
  Ref<Object> empty;
  DESCRIBE(skillList, empty)

 private:
  void Redraw(const proto::inventory::Mecha&) override {
    ShowPetSkills(*skillList, group);
    SetObjActive(empty, skillList->Count() == 0);
  }
};
REGISTER(SkillPage);

struct DataUIPetUpSkill : Parameter {};
using ControllerUIPetUpSkill = CopyController<DataUIPetUpSkill, Parameter>;

class UIPetUpSkill : public UIDisplay<DataUIPetUpSkill> {
 public:
  void OnRefreshView(const std::any&) override;
  void OnRenewed() override { RefreshView(); }
  void OnClickBackGround() override { CloseSelf(); }

  Ref<Label> skillname, currlevel, nextlevel, currSkillDesc, nextSkillDesc;
  Ref<Object> next;
  Ref<GrowthButton> UpgradeBtn;
  DESCRIBE(skillname, currlevel, nextlevel, currSkillDesc, nextSkillDesc, next, UpgradeBtn)

 private:
  void OnRaised();
  int32_t curr_level = 0;
};
SCREEN(UIPetUpSkill, [] { return Parameter{StarterMachine(), GetPetRow(StarterMachine(), 1)->SkillGroup}; });

void UIPetUpSkill::OnRefreshView(const std::any&) {
  const int32_t group = DisplayData->group;
  const int32_t skill = DisplayData->skillgroup;
  curr_level = LevelOf(group, skill);
  const auto price = MachineSkillUpPrice(skill, curr_level);
  SetText(skillname, ValueOf(skill, curr_level).Name);
  SetText(currlevel, "UIGachaCultivate_level", curr_level);
  SetTextEx(currSkillDesc, GetPetSkillDesc(skill, curr_level));
  SetObjActive(next, price.has_value());
  SetText(nextlevel, "UIGachaCultivate_level", curr_level + 1);
  SetTextEx(nextSkillDesc, GetPetSkillDesc(skill, curr_level + 1));
  UpgradeBtn->Set(MachineGrowth(price, [=] { return Global<WarMachines>().ReqSkillUpMecha(group, skill); },
                                {this, &UIPetUpSkill::OnRaised}));
}

void UIPetUpSkill::OnRaised() {
  Utils::UIParameter::UIEquipUpgradeTips success;
  success.showLabel = true;
  success.hideFristLine = true;
  success.infoList = {{GetLanguageText("EquipInfoLevel", curr_level),
                       GetLanguageText("EquipInfoLevel", curr_level + 1), skillname->text, true}};
  Utils::UI::OpenUI("UIEquipUpgradeTips", success);
  RefreshView();
  const TextMap report{{"Mech_name", GetLanguageText(GetPetRow(DisplayData->group, 1)->Name)},
                       {"skill_name", skillname->text},
                       {"skill_level", std::to_string(curr_level)}};
  ChannelLogic::GoogleEvent("Mech_skill_up", report);
  ChannelLogic::SendShuShuEvent("Mech_skill_up", report);
}
