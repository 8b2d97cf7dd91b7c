// The details of one piece: its values and effects, the gem sockets of its body part, and what "level up"
// takes: as many levels at once as the player can pay. It also shows a guild member's piece, without the
// buttons.
#include "ui/screens/equipment/equip_infor.h"

#include "data/equipment/equip_slots.h"
#include "data/equipment/equipment.h"
#include "data/equipment/gems.h"
#include "data/equipment/level_plans.h"
#include "data/heroes/guild_hero_model.h"
#include "data/player/price.h"
#include "data/player/red_dots.h"
#include "data/player/wallet.h"
#include "framework/constants.h"
#include "framework/tips.h"
#include "inventory.pb.h"
#include "platform/analytics.h"
#include "tables/item_tables.h"
#include "ui/framework/screen.h"
#include "ui/screens/equipment/equip_slot_item.h"
#include "ui/screens/equipment/equip_texts.h"
#include "ui/screens/equipment/samples.h"
#include "ui/screens/equipment/wear.h"
#include "ui/widgets/cost_material.h"
#include "ui/widgets/effects.h"
#include "ui/widgets/equip_obj.h"
#include "util/busy_scope.h"
#include "util/quality.h"

using Const::TableDefine::EquipOnClickType;
using Const::TableDefine::EquipPart;
using Utils::UI::OpenUITips;

class UIEquipInforGemItem : public GemSocketView {
 public:
  void SetupView(int32_t itemId) override;
  Task<> OnClickLock();
  Task<> OnClickRemove();

  Ref<Object> buttons, Lock, Unlock;
  DESCRIBE_MORE(GemSocketView, buttons, Lock, Unlock)
  ACTIONS(OnClickLock, OnClickRemove)
};
REGISTER(UIEquipInforGemItem);

struct DataUIEquipInfor : Utils::UIParameter::UIEquipInfor {};
using ControllerUIEquipInfor = CopyController<DataUIEquipInfor, Utils::UIParameter::UIEquipInfor>;

class UIEquipInfor : public UIDisplay<DataUIEquipInfor> {
 public:
  void OnInitDisplay() override;
  void OnRefreshView(const std::any&) override;
  void OnClickBackGround() override { CloseSelf(); }
  void OnRenewed() override { Follow(); }
  Task<> OnClickUnload();
  Task<> OnClickAutoUpgrade();
  void OnClickUpgrade();
  void OnToggleTable(int32_t type);  // 0: the gems, 1: the piece
  void OnClickEquipList(int32_t index);
  void OnClickShopAction();

  Ref<EquipObj> icon;
  Ref<Image> TitleIcon;
  Ref<Label> EquipName, Des, QualityName, pieceLevel, effects, UnloadAndWear;
  Ref<Label> Property, PropertyStage, PropertyStrengthen, Level;
  Ref<CostMaterialCommon> Gold, Drawing;
  Ref<Label> levelUp;        // the button's words
  Ref<Object> UpImage;       // the piece has levels or a quality step
  Ref<Object> UpgradedFlag;  // it was raised from another quality
  Ref<Object> BtnList, gemRoot, equipRoot;
  std::vector<Ref<UIEquipInforGemItem>> gemItems;
  Ref<engine::Animated> ani;
  DESCRIBE(icon, TitleIcon, EquipName, Des, QualityName, pieceLevel, effects, UnloadAndWear, Property,
           PropertyStage, PropertyStrengthen, Level, Gold, Drawing, levelUp, UpImage, UpgradedFlag, BtnList,
           gemRoot, equipRoot, gemItems, ani)
  ACTIONS(OnClickUnload, OnClickAutoUpgrade, OnClickUpgrade, OnToggleTable, OnClickEquipList,
          OnClickShopAction)

 private:
  void Follow();
  void ShowPiece(const EquipPtr& piece);
  void ShowSlot(int32_t part);
  void ShowPrice(const EquipModel& piece);

  bool changing_wear_ = false;  // its own button does; it closes the window afterwards
};
SCREEN(UIEquipInfor, [] {
  const auto worn = Global<Equipment>().GetWearAllEquipData();
  if (worn.empty()) return Utils::UIParameter::UIEquipInfor{.model = SamplePiece()};
  return Utils::UIParameter::UIEquipInfor{.model = worn.front(), .Type = EquipOnClickType::Unload};
});

namespace {

const proto::guild::GuildMemberDetailInfo* ViewedMember() { return Global<Equipment>().ViewedMember->get(); }

}  // namespace

void UIEquipInforGemItem::SetupView(int32_t itemId) {
  GemSocketView::SetupView(itemId);
  const bool locked = Global<Gems>().GemIsLock(itemId);
  Lock->SetActive(locked);
  Unlock->SetActive(!locked);
  buttons->SetActive(!ViewedMember());
}

Task<> UIEquipInforGemItem::OnClickLock() {
  const int32_t id = item->Id;
  co_await Global<Gems>().rpc_gems_lock(id, !Global<Gems>().GemIsLock(id));
  SetupView(id);
}

Task<> UIEquipInforGemItem::OnClickRemove() {
  const bool removed = co_await Global<Gems>().rpc_gems_use(Gems::ActiveSet() + 1, 0, item->Id, true);
  if (removed) SetupView(0);
}

void UIEquipInfor::OnInitDisplay() {
  ChannelLogic::SendShuShuPageEvent("4-1");
  Global<Wallet>().ItemChangeUpdate.Add(Owner(*this), [this](auto&) {
    if (DisplayData->model) ShowPrice(*DisplayData->model);
  });
  Global<Equipment>().EquipListUpdate.Add(Owner(*this), [this](auto&) { Follow(); });
}

// A button pressed just before the window opened, or a call without an answer, may have raised the piece, put
// it on or taken it off.
void UIEquipInfor::Follow() {
  EquipPtr& shown = DisplayData->model;
  const EquipPtr now = shown ? Global<Equipment>().Equips.Find(shown->uid) : nullptr;
  if (!now || changing_wear_) return;
  if (WearHasChanged(*shown)) return CloseSelf();
  shown = now;
  RefreshView();
}

void UIEquipInfor::OnRefreshView(const std::any&) {
  const EquipPtr piece = DisplayData->model;
  BtnList->SetActive(piece && !ViewedMember());
  if (!piece) return LogError("装备信息数据异常");
  ShowPiece(piece);
  ShowPrice(*piece);
  const bool grown =
      piece->Level > 1 || Utils::Game::GetQualityLevel(piece->Table->Quality, piece->Table->QualityLevel) > 0;
  UpImage->SetActive(grown && DisplayData->Type != EquipOnClickType::None);
  SetText(UnloadAndWear,
          DisplayData->Type == EquipOnClickType::Unload ? "RelicButtonUnwear" : "RelicButtonWear");
}

void UIEquipInfor::ShowPiece(const EquipPtr& piece) {
  const DREquipment& row = *piece->Table;
  icon->SetData(piece);
  SetCardQuality(TitleIcon, row.Quality);
  SetText(EquipName, row.Name);
  SetText(Des, row.Desc);
  SetTextEx(QualityName, Utils::GetQualityNameNoColor(row.Quality, row.QualityLevel, 2));
  SetText(pieceLevel, "Equip_LevelOf", piece->Level, row.MaxLevel);
  const auto* member = ViewedMember();
  SetTextEx(Property, std::to_string(member ? piece->Atk(GuildHeroModel(*member)) : piece->Atk()));
  SetText(PropertyStage, "UIEquipInfor_Tips_1", row.EquipLevel);
  SetTextEx(effects, EffectLines(*piece));
  UpgradedFlag->SetActive(piece->initEquipTableId != 0);
  ShowSlot(row.Part);
}

void UIEquipInfor::ShowSlot(int32_t part) {
  const auto* member = ViewedMember();
  const int32_t level =
      member ? MemberSlotLevel(*member, part) : Global<EquipSlots>().GetSlotLevel(EquipPart(part));
  SetText(Level, "UIEquipInfor_Tips_2", level);
  SetTextEx(PropertyStrengthen, std::to_string(IntensifyValue(level)));
  const IntList sockets = member ? MemberSockets(*member, part) : Global<Gems>().GetSockets(part);
  for (size_t i = 0; i < gemItems.size(); ++i) gemItems[i]->SetupView(sockets.at(i));
}

void UIEquipInfor::ShowPrice(const EquipModel& piece) {
  const LevelPlan plan = PlanPieceLevels({DisplayData->model});
  const auto price = plan.steps > 0 ? plan.price : EquipLevelUpPrice(*piece.Table, piece.Level);
  if (plan.steps > 1)
    SetText(levelUp, "Equip_LevelUpTo", plan.levels.front());
  else
    SetText(levelUp, "Equip_LevelUp");
  SetObjActive(Gold, price.has_value());
  SetObjActive(Drawing, price.has_value());
  for (const auto& [item, count] : price.value_or(IntMap()))
    (item == Const::GoldID ? Gold : Drawing)->SetData(item, count);
}

Task<> UIEquipInfor::OnClickUnload() {
  const bool off = DisplayData->Type == EquipOnClickType::Unload;
  const BusyScope busy(changing_wear_);
  const bool done = co_await ChangeWear(DisplayData->model, off ? WearAction::TakeOff : WearAction::PutOn);
  if (!done) co_return;
  DisplayData->UnloadAndWear();
  CloseSelf();
}

Task<> UIEquipInfor::OnClickAutoUpgrade() {
  const EquipPtr piece = DisplayData->model;
  const auto price = EquipLevelUpPrice(*piece->Table, piece->Level);
  if (!price) co_return OpenUITips("Tips_EquipMaxLevel", true);
  if (!CanPayOrToast({{Const::GoldID, price->Get(Const::GoldID)}}, "MaterialNeeded2")) co_return;
  if (!CanPayOrToast(*price, "Tips_EquipMaterialNotEnough")) co_return;
  const auto raised = co_await Global<Equipment>().RpcUpLevelEquip(piece->uid, true);
  if (!raised) co_return OpenUITips("Tips_EquipMaxLevelFail", true);
  piece->UpdateLevel(raised->lvl());
  RefreshView();
  UpdateRedHot(RedDotType::EquipSyn);
  Spawn(PlayOnce(ani, "01"));
}

void UIEquipInfor::OnClickUpgrade() {
  Utils::UI::OpenUI("UIEquipUpgrade", DisplayData->model->Table->Part);
  CloseSelf();
}

void UIEquipInfor::OnToggleTable(int32_t type) {
  gemRoot->SetActive(type == 0);
  equipRoot->SetActive(type == 1);
}

void UIEquipInfor::OnClickEquipList(int32_t index) {
  if (index < 0 || index >= std::ssize(DisplayData->EquipList)) return;
  ShowPiece(std::make_shared<EquipModel>(*DisplayData->EquipList[size_t(index)]));
  UpImage->SetActive(false);
  BtnList->SetActive(false);
}

void UIEquipInfor::OnClickShopAction() {
  DisplayData->ShowBtnAction();
  CloseSelf();
}
