// The six accessory slots (relics, in the game's texts), what the worn ones add up to, and their skills. The
// main screen is hidden while this is open.
#include "data/equipment/equip_rules.h"
#include "data/equipment/equipment.h"
#include "platform/analytics.h"
#include "tables/accessory_tables.h"
#include "tables/equipment_tables.h"
#include "tables/weapon_tables.h"
#include "ui/framework/screen.h"
#include "ui/reddot/red_dot_item.h"
#include "ui/screens/equipment/accessory_screens.h"
#include "ui/screens/equipment/merge_screens.h"
#include "ui/screens/equipment/synthesis_obj.h"
#include "util/quality.h"
#include "util/text.h"

using Utils::Table::Load;
using Utils::Text::GetLanguageText;

class AccessorySlot : public ComponentBase {
 public:
  void Show(int32_t slot);
  void OnClickEquip();

  Ref<Image> button;
  Ref<AccessoryObj> worn;
  Ref<Label> SkillText;
  Ref<RedDotItem> dot;
  DESCRIBE(button, worn, SkillText, dot)
  ACTIONS(OnClickEquip)

 private:
  bool HasSpare() const {
    return !Global<Equipment>().GetAccessoryEquipList(AccessoryTypeOfSlot(slot_)).empty();
  }

  int32_t slot_ = 0;
};
REGISTER(AccessorySlot);

struct DataUIMountings {};
using ControllerUIMountings = EmptyController<DataUIMountings>;

class UIMountings : public UIDisplay<DataUIMountings> {
 public:
  void OnInitDisplay() override;
  void OnRefreshView(const std::any&) override;
  void OnDestoryDisplay() override { Utils::UI::ShowUI("UIMain"); }
  void OnClickBackGround() override { CloseSelf(); }
  void OnClickMyMountings() { Utils::UI::OpenUI("UIMyAccessory"); }
  void OnClickSynthesis() { Utils::UI::OpenUI("UIAccessorySys", Utils::UIParameter::UISynthesis()); }

  std::vector<Ref<AccessorySlot>> Root;  // by slot - 1
  Ref<Label> HP, Att;
  DESCRIBE(Root, HP, Att)
  ACTIONS(OnClickMyMountings, OnClickSynthesis)
};
SCREEN(UIMountings);

namespace {

constexpr int32_t kFirstSkilledQuality = 3;
constexpr int32_t kListedEffect = 1;  // DREquipmentEff::AccessoryType

std::string SkillLines(const AccessoryModel& model) {
  const DRAccessory& row = *model.Table;
  std::string text = Utils::GetQualityName(row.Quality, 0, Utils::kColoredText, GetLanguageText(row.Name));
  if (row.Quality < kFirstSkilledQuality) {
    const auto weapon = Load<DRWeapon>(row.WeaponID.empty() ? 0 : row.WeaponID.front());
    return text + "\n" +
           GetLanguageText("RelicNoSpecialSkill",
                           Utils::GetQualityName(kFirstSkilledQuality, 2, Utils::kQualityName),
                           weapon ? GetLanguageText(weapon->Name) : "");
  }
  for (int32_t id : model.equipEffs)
    if (const auto effect = Load<DREquipmentEff>(id); effect && effect->AccessoryType == kListedEffect)
      text += "\n" + GetLanguageText(effect->Desc);
  return text;
}

}  // namespace

void AccessorySlot::Show(int32_t slot) {
  slot_ = slot;
  const AccessoryPtr model = Global<Equipment>().GetSlotAccessory(slot);
  SetObjActive(worn, model != nullptr);
  if (model) worn->SetAccessoryData(model);
  button->grey = !model && !HasSpare();
  SetTextEx(SkillText, model ? SkillLines(*model) : GetLanguageText("RelicNotEquipped"));
  dot->SetParam(slot);
  dot->RedUpdate();
}

void AccessorySlot::OnClickEquip() {
  auto& owned = Global<Equipment>();
  *owned.CurAccessory = owned.GetSlotAccessory(slot_);
  if (*owned.CurAccessory)
    Utils::UI::OpenUI("UIAccessoryInfor", Utils::UIParameter::UIAccessoryInfor{*owned.CurAccessory});
  else if (HasSpare())
    Utils::UI::OpenUI("UIAcceReplace", Utils::UIParameter::UIAcceReplace{slot_});
}

void UIMountings::OnInitDisplay() {
  ChannelLogic::SendShuShuPageEvent("4-3");
  Global<Equipment>().AccessoryListUpdate.Add(Owner(*this), [this](auto&) { RefreshView(); });
  if (auto* main = Utils::UI::FindUI("UIMain")) main->SetVisible(false);
}

void UIMountings::OnRefreshView(const std::any&) {
  for (size_t i = 0; i < Root.size(); ++i) Root[i]->Show(int32_t(i) + 1);
  PieceTotals totals;
  for (const AccessoryPtr& worn : Global<Equipment>().GetAllAccessoryEquipList()) totals.Add(*worn);
  SetTextEx(HP, std::to_string(totals.hp));
  SetTextEx(Att, std::to_string(totals.atk));
}
