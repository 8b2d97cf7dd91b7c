// The pages that raise a war machine's level and star, and the overview of what its stars bring.
#include "data/heroes/skill_texts.h"
#include "inventory.pb.h"
#include "tables/war_machine_tables.h"
#include "ui/screens/equipment/equip_upgrade_tips.h"
#include "ui/screens/machines/pet_page.h"
#include "ui/screens/machines/pet_screens.h"
#include "ui/widgets/wall_lord_star_node.h"
#include "util/contains.h"
#include "util/text.h"

using proto::inventory::Mecha;
using std::to_string;
using Utils::Game::GetPetAtk;
using Utils::Game::GetPetLevelAtk;
using Utils::Text::GetLanguageText;
using Utils::UIParameter::Machine;
using Success = Utils::UIParameter::UIEquipUpgradeTips;

namespace {

// What is now stands left of what comes next; at the top it stands alone, in the middle.
void PlaceNow(Object& now, bool comes_next) {
  constexpr float kMiddle = 150;
  now.SetLocalPosition({comes_next ? 0 : kMiddle, now.LocalPosition().y});
}

// What stars bring beside attack. A machine that they do not keep on the field longer shows the other gain.
struct StarGain {
  explicit StarGain(int32_t group)
      : longer(GetPetList(group).front()->Time != GetPetList(group).back()->Time),
        name(GetLanguageText(longer ? "UIPetInfo_Btn_4" : "Machine_BossDamage")) {}
  std::string Of(const DRWarMachine& star) const {
    return longer ? to_string(star.Time) : "+" + to_string(std::lround((star.Boss - 1) * 100)) + "%";
  }
  bool longer;
  std::string name;
};

}  // namespace

class LevelUpPage : public PetPage {
 public:
  Ref<Label> currLevel, nextLevel, currAtk, nextAtk;
  Ref<GrowthButton> levelUpBtn;
  Ref<Object> now, levelUpTip, maxlevelTipObj;  // the second holds what belongs to the next level
  DESCRIBE(currLevel, nextLevel, currAtk, nextAtk, levelUpBtn, now, levelUpTip, maxlevelTipObj)

 private:
  void Redraw(const Mecha& machine) override;
};
REGISTER(LevelUpPage);

void LevelUpPage::Redraw(const Mecha& machine) {
  const int32_t level = machine.level();
  const Success success{.cur = to_string(GetPetLevelAtk(group, machine.star(), level)),
                        .next = to_string(GetPetLevelAtk(group, machine.star(), level + 1)),
                        .pageType = Success::PageType::UpgradeSuccess,
                        .showLabel = true,
                        .infoList = {{to_string(level), to_string(level + 1),
                                      GetLanguageText(GetPetRow(group, machine.star())->Name)}}};
  SetText(currLevel, "EquipInfoLevel", level);
  SetText(nextLevel, "EquipInfoLevel", level + 1);
  SetTextEx(currAtk, success.cur);
  SetTextEx(nextAtk, success.next);
  const auto price = MachineLevelUpPrice(group, level);
  SetObjActive(levelUpTip, price.has_value());
  SetObjActive(maxlevelTipObj, !price);
  PlaceNow(*now, price.has_value());
  levelUpBtn->Set(MachineGrowth(price, [id = group] { return Global<WarMachines>().ReqUpgradeMecha(id); },
                                {this, [success] { Utils::UI::OpenUI("UIEquipUpgradeTips", success); }}));
}

class StarUpPage : public PetPage {
 public:
  void OnClickStarDetailBtn() { Utils::UI::OpenUI("UIPetUpStarDetail", Machine{group}); }

  Ref<WallLordStarNode> currStar, nextStar;
  Ref<Label> timeName, currTime, nextTime, currAtk, nextAtk;
  Ref<GrowthButton> UpgradeBtn;
  Ref<Object> now, levelUpTip, maxLevelTipsObj;
  DESCRIBE(currStar, nextStar, timeName, currTime, nextTime, currAtk, nextAtk, UpgradeBtn, now, levelUpTip,
           maxLevelTipsObj)
  ACTIONS(OnClickStarDetailBtn)

 private:
  void Redraw(const Mecha& machine) override;
};
REGISTER(StarUpPage);

void StarUpPage::Redraw(const Mecha& machine) {
  const auto price = MachineStarUpPrice(group, machine.star());
  const DRWarMachine& cur = *GetPetRow(group, machine.star());
  const DRWarMachine& next = price ? *GetPetRow(group, machine.star() + 1) : cur;
  const StarGain gain(group);
  const Success success{.cur = to_string(cur.Aattke),
                        .next = to_string(next.Aattke),
                        .pageType = Success::PageType::StageUpSuccess,
                        .showLabel = true,
                        .infoList = {{gain.Of(cur), gain.Of(next), gain.name, true}}};
  currStar->SetStar(cur.Star);
  nextStar->SetStar(next.Star);
  SetTextEx(currAtk, success.cur);
  SetTextEx(nextAtk, success.next);
  SetTextEx(timeName, gain.name);
  SetTextEx(currTime, gain.Of(cur));
  SetTextEx(nextTime, gain.Of(next));
  SetObjActive(levelUpTip, price.has_value());
  SetObjActive(maxLevelTipsObj, !price);
  PlaceNow(*now, price.has_value());
  UpgradeBtn->Set(MachineGrowth(price, [id = group] { return Global<WarMachines>().ReqStarUpMecha(id); },
                                {this, [success] { Utils::UI::OpenUI("UIEquipUpgradeTips", success); }}));
}

struct OSAPetSkillDetailModel {
  Row<DRWarMachine> star;
};

class OSAPetSkillDetailItem : public OSAItem<OSAPetSkillDetailModel> {
 public:
  void UpdateViews() override {
    const DRWarMachine& star = *data->star;
    SetText(setname, "Machine_StarLevel", star.Star);
    currStar->SetStar(star.Star);
    if (Contains(GetPetSkillStars(star.Group), &star))
      SetTextEx(desc, Utils::Game::GetPetSkillDesc(star.SkillGroup, 1));
    else
      SetText(desc, "Talent_N_effect_1", star.Aattke - GetPetAtk(star.Group, star.Star - 1, 0));
  }

  Ref<Label> setname, desc;
  Ref<WallLordStarNode> currStar;
  DESCRIBE(setname, desc, currStar)
};
CELL(OSAPetSkillDetailModel, OSAPetSkillDetailItem);

struct DataUIPetUpStarDetail : Machine {};
using ControllerUIPetUpStarDetail = CopyController<DataUIPetUpStarDetail, Machine>;

class UIPetUpStarDetail : public UIDisplay<DataUIPetUpStarDetail> {
 public:
  void OnRefreshView(const std::any&) override {
    std::vector<OSAPetSkillDetailModel> lines;
    for (const DRWarMachine* star : GetPetList(DisplayData->group)) lines.push_back({star});
    skillList->SetItems(std::move(lines));
  }
  void OnClickBackGround() override { CloseSelf(); }

  Ref<OSAListAdapter> skillList;
  DESCRIBE(skillList)
};
SCREEN(UIPetUpStarDetail, [] { return Machine{StarterMachine()}; });
