// Two ways to grow what is worn, on two pages: the slot level of a body part, and the next quality step of
// the piece worn there. The parameter is the part that is selected at first, if anything is worn there; 0
// stands for the helmet.
#include "data/equipment/equip_rules.h"
#include "data/equipment/equip_slots.h"
#include "data/equipment/equipment.h"
#include "data/equipment/level_plans.h"
#include "data/heroes/heroes.h"
#include "data/player/wallet.h"
#include "framework/constants.h"
#include "framework/enumerations/sounds.h"
#include "framework/sound/logic_sound.h"
#include "framework/tips.h"
#include "tables/equipment_tables.h"
#include "ui/framework/screen.h"
#include "ui/reddot/red_dot_item.h"
#include "ui/screens/equipment/equip_texts.h"
#include "ui/screens/equipment/equip_upgrade_tips.h"
#include "ui/screens/equipment/level_price.h"
#include "ui/widgets/cost_material.h"
#include "ui/widgets/equip_obj.h"
#include "util/text.h"

using Const::TableDefine::EquipPart;
using Utils::Sound::PlaySound;
using Utils::Text::GetLanguageText;

// The button of one body part.
class UpgradePartButton : public ComponentBase {
 public:
  Ref<EquipObj> icon;
  Ref<Object> selected;
  Ref<RedDotItem> dot;
  DESCRIBE(icon, selected, dot)
};
REGISTER(UpgradePartButton);

struct DataUIEquipUpgrade {
  int32_t part = 0;
};

class ControllerUIEquipUpgrade : public IUIDisplayDataController<DataUIEquipUpgrade, int32_t> {
  Task<> OnInitDisplayData(int32_t part) override {
    DisplayData->part = std::max(part, int32_t(EquipPart::Helmet));
    const auto& gear = Global<Equipment>();
    const auto worn = gear.GetWearAllEquipData();
    if (!gear.GetWearPartEquipData(EquipPart(DisplayData->part)) && !worn.empty())
      DisplayData->part = worn.front()->Table->Part;
    co_return;
  }
};

class UIEquipUpgrade : public UIDisplay<DataUIEquipUpgrade> {
 public:
  ENUM(PageType, Slot, Equip);

  void OnInitDisplay() override;
  void OnRefreshView(const std::any&) override;
  void OnRenewed() override { RefreshView(); }
  void OnDestoryDisplay() override { Global<Heroes>().UIRefreshEvent.Raise(); }
  void OnClickBackGround() override { CloseSelf(); }
  void OnClickType(PageType type);
  Task<> OnClickUpgreadSlot() { return Intensify(false); }
  Task<> OnClickUpgreadSlotOneKey() { return Intensify(true); }
  Task<> OnClickUpgreadStage();

  std::vector<Ref<UpgradePartButton>> iconList;  // by part - 1
  Ref<EquipObj> curSelectIcon;
  Ref<Label> curSelectName;
  Ref<Object> slotRoot, equipRoot;
  Ref<Label> curLevel, nextLevel, curValue, nextValue;
  Ref<Label> curStageName, nextStageName, curStageValue, nextStageValue;
  Ref<CostMaterialCommon> cost1, cost2, stageCost;
  Ref<LevelPrice> allCost;
  Ref<Object> slotOffer, stageOffer;  // price and button; hidden at the top
  DESCRIBE(iconList, curSelectIcon, curSelectName, slotRoot, equipRoot, curLevel, nextLevel, curValue,
           nextValue, curStageName, nextStageName, curStageValue, nextStageValue, cost1, cost2, allCost,
           stageCost, slotOffer, stageOffer)
  ACTIONS(OnClickType, OnClickUpgreadSlot, OnClickUpgreadSlotOneKey, OnClickUpgreadStage)

 private:
  void ShowPartButton(UpgradePartButton& button, int32_t part);
  void RefershSlot(int32_t part);
  void RefreshLevel(const EquipModel& piece);
  Task<> Intensify(bool allParts);

  PageType curType = PageType::Slot;
};
SCREEN(UIEquipUpgrade);

namespace {

using Success = Utils::UIParameter::UIEquipUpgradeTips;

constexpr const char* kAtTheTop = "...";

EquipPtr WornOn(int32_t part) { return Global<Equipment>().GetWearPartEquipData(EquipPart(part)); }

std::string NameOfPiece(int32_t part) {
  const EquipPtr piece = WornOn(part);
  return GetLanguageText(piece ? piece->Table->Name : PartNameKey(part));
}

bool AllSlotsAreAtTheTop() {
  for (int32_t part = 1; part <= Const::MaxEquipAmount; ++part)
    if (IntensifyPrice(part, Global<EquipSlots>().GetSlotLevel(EquipPart(part)))) return false;
  return true;
}

}  // namespace

// How far all slots can be raised depends on what the player holds.
void UIEquipUpgrade::OnInitDisplay() {
  Global<Wallet>().ItemChangeUpdate.Add(Owner(*this), [this](auto&) { RefreshView(); });
}

void UIEquipUpgrade::OnRefreshView(const std::any&) {
  for (size_t i = 0; i < iconList.size(); ++i) ShowPartButton(*iconList[i], int32_t(i) + 1);
  const EquipPtr piece = WornOn(DisplayData->part);
  slotRoot->SetActive(piece && curType == PageType::Slot);
  equipRoot->SetActive(piece && curType == PageType::Equip);
  SetObjActive(curSelectIcon, piece != nullptr);
  SetText(curSelectName, piece ? piece->Table->Name : "RelicNotEquipped");
  if (!piece) return;
  curSelectIcon->SetData(piece);
  RefershSlot(DisplayData->part);
  RefreshLevel(*piece);
  UpdateRedHot(RedDotType::Intensify);
  UpdateRedHot(RedDotType::EquipStage);
}

void UIEquipUpgrade::ShowPartButton(UpgradePartButton& button, int32_t part) {
  const EquipPtr piece = WornOn(part);
  button.object().SetActive(piece != nullptr);
  if (!piece) return;
  button.icon->SetData(piece);
  button.icon->SetCallback({*this, [this, part] {
                              DisplayData->part = part;
                              RefreshView();
                            }});
  button.selected->SetActive(part == DisplayData->part);
  button.dot->SetParam(part);
  button.dot->SetCurType(curType == PageType::Equip ? RedDotType::EquipStage : RedDotType::Intensify);
}

void UIEquipUpgrade::OnClickType(PageType type) {
  curType = type;
  RefreshView();
}

void UIEquipUpgrade::RefershSlot(int32_t part) {
  const int32_t level = Global<EquipSlots>().GetSlotLevel(EquipPart(part));
  const auto price = IntensifyPrice(part, level);
  SetTextEx(curLevel, std::to_string(level));
  SetTextEx(curValue, std::to_string(IntensifyValue(level)));
  SetTextEx(nextLevel, price ? std::to_string(level + 1) : kAtTheTop);
  SetTextEx(nextValue, price ? std::to_string(IntensifyValue(level + 1)) : kAtTheTop);
  slotOffer->SetActive(price.has_value());
  allCost->Show(PlanSlotLevels());
  for (const auto& [item, count] : price.value_or(IntMap()))
    (item == Const::GoldID ? cost1 : cost2)->SetData(item, count);
}

void UIEquipUpgrade::RefreshLevel(const EquipModel& piece) {
  const DREquipment& row = *piece.Table;
  const auto next = Utils::Table::Load<DREquipment>(row.UpQualityLevel);
  SetText(curStageName, QualityLevelKey(row.QualityLevel));
  const HeroModel& hero = *Global<Heroes>().heroModel;
  SetTextEx(curStageValue, std::to_string(hero.Atk()));
  SetTextEx(nextStageName, next ? GetLanguageText(QualityLevelKey(next->QualityLevel)) : kAtTheTop);
  SetTextEx(nextStageValue, next ? std::to_string(hero.AtkWith(EquipModel(*next, piece.Level))) : kAtTheTop);
  stageOffer->SetActive(row.UpQualityLevel != 0);
  if (row.UpQualityLevelItem.empty()) return;
  const auto& [item, count] = row.UpQualityLevelItem.First();
  stageCost->SetData(item, count);
}

// The server decides what can be paid and which slots rise; the pop-up lists those that did.
Task<> UIEquipUpgrade::Intensify(bool allParts) {
  const int32_t selected = DisplayData->part;
  if (AllSlotsAreAtTheTop()) co_return Utils::UI::OpenUITips("Tips_ReachMax", true);
  const auto bonus = [allParts, selected] {
    const auto& slots = Global<EquipSlots>();
    return std::to_string(allParts ? slots.GetTotalIntensifyValue()
                                   : slots.GetIntensifyValue(EquipPart(selected)));
  };
  const auto before = Global<EquipSlots>().slotData();
  Success success{.cur = bonus(), .pageType = Success::PageType::UpgradeSuccess, .showLabel = true};
  PlaySound(AudioIDType::Intensify);
  const bool raised = co_await Global<EquipSlots>().Rpcrpc_intensify_equip(selected, allParts);
  if (!raised) co_return;
  RefreshView();

  success.next = bonus();
  for (const auto& [part, slot] : before)
    if (const int32_t level = Global<EquipSlots>().GetSlotLevel(part); level != slot.islv)
      success.infoList.push_back(
          {std::to_string(slot.islv), std::to_string(level), NameOfPiece(int32_t(part))});
  if (success.infoList.empty()) co_return;
  Utils::UI::OpenUI("UIEquipUpgradeTips", success);
  PlaySound(AudioIDType::Intensified);
}

Task<> UIEquipUpgrade::OnClickUpgreadStage() {
  const EquipPtr piece = WornOn(DisplayData->part);
  if (!piece || piece->Table->UpQualityLevel == 0) co_return;
  const Success success{
      .cur = curStageValue->text,
      .next = nextStageValue->text,
      .pageType = Success::PageType::StageUpSuccess,
      .showLabel = true,
      .infoList = {{curStageName->text, nextStageName->text, GetLanguageText("Equip_QualityLabel"), true}}};
  const bool raised = co_await Global<Equipment>().Rprpc_upgrade_quality_equip(piece->uid);
  if (!raised) co_return;
  Utils::UI::OpenUI("UIEquipUpgradeTips", success);
  RefreshView();
  PlaySound(AudioIDType::QualityUp);
}
