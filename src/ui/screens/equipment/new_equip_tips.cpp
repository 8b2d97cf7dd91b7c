// The card of one piece. As a plain tip it only shows the piece, in the daily shop with its price; opened
// from the bag it compares it with the worn one and offers to wear, decompose or upgrade. Given a list of
// rows instead of a piece, it shows them all.
#include "data/equipment/equip_slots.h"
#include "data/equipment/equipment.h"
#include "data/heroes/heroes.h"
#include "framework/constants.h"
#include "framework/enumerations/shop.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/screen.h"
#include "ui/screens/equipment/equip_infor.h"
#include "ui/screens/equipment/equip_texts.h"
#include "ui/screens/equipment/samples.h"
#include "ui/screens/equipment/wear.h"
#include "ui/widgets/equip_obj.h"
#include "ui/widgets/item_look.h"

using Const::TableDefine::CurrencyType;
using Const::TableDefine::EquipOnClickType;
using Const::TableDefine::EquipPart;

class UINewEquipTipsItem : public ComponentBase {
 public:
  void UpdateView(const EquipPtr& model);

  Ref<EquipObj> icon;
  Ref<Label> EquipName, Stage, level, QualityName, Att, Att1;
  Ref<Label> attackWith;  // the hero's, with this piece on
  Ref<Image> TitleIcon;
  DESCRIBE(icon, EquipName, Stage, level, QualityName, Att, Att1, attackWith, TitleIcon)
};
REGISTER(UINewEquipTipsItem);

struct DataUINewEquipTips : Utils::UIParameter::UIEquipInfor {};

class ControllerUINewEquipTips
    : public IUIDisplayDataController<DataUINewEquipTips, Utils::UIParameter::UIEquipInfor> {
  Task<> OnInitDisplayData(Utils::UIParameter::UIEquipInfor parameter) override;
};

class UINewEquipTips : public UIDisplay<DataUINewEquipTips> {
 public:
  void OnRefreshView(const std::any&) override;
  void OnRenewed() override;
  void OnClickBackGround() override { CloseSelf(); }
  Task<> OnClickPuton();
  void OnClickReplace();
  void OnClickDemotion();
  void OnClickEquipUpgrade();
  void OnClickCostBtn();

  Ref<UINewEquipTipsItem> inBag, cur;
  Ref<OSAGridAdapter> pieces;  // of a list
  Ref<Object> list, levelHint, buttons, putOnButton, replaceButton, buyButton;
  Ref<Image> priceIcon;
  Ref<Label> price;
  DESCRIBE(inBag, cur, pieces, list, levelHint, buttons, putOnButton, replaceButton, buyButton, priceIcon,
           price)
  ACTIONS(OnClickPuton, OnClickReplace, OnClickDemotion, OnClickEquipUpgrade, OnClickCostBtn)
};
SCREEN(UINewEquipTips,
       [] { return Utils::UIParameter::UIEquipInfor{.model = SamplePiece(), .isTipsUse = false}; });

void UINewEquipTipsItem::UpdateView(const EquipPtr& model) {
  const DREquipment& row = *model->Table;
  SetCardQuality(TitleIcon, row.Quality);
  icon->SetData(model);
  SetText(Stage, "wallLordClassLevel", row.EquipLevel);
  SetText(level, "EquipInfoLevel", model->Level);  // explains why a finer piece can be weaker
  SetText(EquipName, row.Name);
  SetText(QualityName, QualityLevelKey(row.QualityLevel));
  SetTextEx(Att, std::to_string(model->Atk()));
  SetTextEx(Att1, std::to_string(Global<EquipSlots>().GetIntensifyValue(EquipPart(row.Part))));
  SetTextEx(attackWith, std::to_string(Global<Heroes>().heroModel->AtkWith(*model)));
}

Task<> ControllerUINewEquipTips::OnInitDisplayData(Utils::UIParameter::UIEquipInfor parameter) {
  if (!parameter.model && parameter.EquipList.empty()) CallOff();
  *DisplayData = {std::move(parameter)};
  co_return;
}

// The daily shop may have other goods now.
void UINewEquipTips::OnRenewed() {
  if (!DisplayData->model) return;
  if (DisplayData->Type == EquipOnClickType::ShowMoney || WearHasChanged(*DisplayData->model)) CloseSelf();
}

void UINewEquipTips::OnRefreshView(const std::any&) {
  SetObjActive(list, !DisplayData->model);
  if (!DisplayData->model) {
    for (auto* card : {&inBag->object(), &cur->object(), &*buttons, &*buyButton}) card->SetActive(false);
    IntMap shown;
    for (const auto row : DisplayData->EquipList) shown.Set(row->Id, 1);
    return pieces->SetItems(ItemModels(shown));
  }
  const EquipPtr worn = Global<Equipment>().GetWearPartEquipData(EquipPart(DisplayData->model->Table->Part));
  inBag->UpdateView(DisplayData->model);
  const bool compares = worn && !DisplayData->isTipsUse;
  SetObjActive(cur, compares);
  SetObjActive(levelHint, compares && DisplayData->model->Level < worn->Level);
  if (worn) cur->UpdateView(worn);
  buttons->SetActive(!DisplayData->isTipsUse);
  putOnButton->SetActive(!worn);
  replaceButton->SetActive(worn != nullptr);
  buyButton->SetActive(DisplayData->Type == EquipOnClickType::ShowMoney);
  const bool forGold = CurrencyType(DisplayData->currencyType) == CurrencyType::Gold;
  SetItemIcon(priceIcon, forGold ? Const::GoldID : Const::DiamondID);
  SetTextEx(price, std::to_string(DisplayData->Count));
}

void UINewEquipTips::OnClickCostBtn() {
  DisplayData->ShowBtnAction();
  CloseSelf();
}

Task<> UINewEquipTips::OnClickPuton() {
  const bool worn = co_await ChangeWear(DisplayData->model, WearAction::PutOn);
  if (!worn) co_return;
  DisplayData->UnloadAndWear();
  CloseSelf();
}

void UINewEquipTips::OnClickReplace() {
  Spawn(ChangeWear(DisplayData->model, WearAction::Replace));
  CloseSelf();
}

void UINewEquipTips::OnClickDemotion() {
  Utils::UI::OpenUI("UIEquipBreakTips", DisplayData->model);
  CloseSelf();
}

void UINewEquipTips::OnClickEquipUpgrade() {
  Utils::UI::OpenUI("UIEquipUpgrade", DisplayData->model->Table->Part);
  CloseSelf();
}
