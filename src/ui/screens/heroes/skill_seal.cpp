// Seals weapons of the handbook, so that battles no longer offer them. A seal costs a key, and tasks earn
// keys.
#include "consts.pb.h"
#include "data/handbook/handbooks.h"
#include "data/player/price.h"
#include "data/player/wallet.h"
#include "engine/core/text.h"
#include "framework/constants.h"
#include "inventory.pb.h"
#include "platform/analytics.h"
#include "protocol/messages.h"
#include "tables/function_unlock_tables.h"
#include "tables/weapon_tables.h"
#include "ui/screens/heroes/paragraphs.h"
#include "ui/screens/heroes/secret_key_task.h"
#include "ui/screens/shop/btn_show_item_info.h"
#include "ui/widgets/cost_material.h"
#include "ui/widgets/wall_lord_star_node.h"

using proto::inventory::HandbookUnit;
using Utils::Table::Load;

namespace {

constexpr int32_t kWeaponEntry = 1;  // DRGuideList::SubType

int32_t KeyItem() { return Const::GetTableConst(proto::consts::HandbookSealItemId); }
Row<DRGuideList> EntryOf(const HandbookUnit& unit) { return Load<DRGuideList>(engine::ParseOr0(unit.id())); }

}  // namespace

struct SkillSealItemModel {
  HandbookUnit handbook;
  Action<HandbookUnit> onclickEvent;
};

class SkillSealItemPrefab : public OSAItem<SkillSealItemModel> {
 public:
  void UpdateViews() override {
    const HandbookUnit& unit = data->handbook;
    SetPicture(*icon, *EntryOf(unit), "WeaponIcon");
    SetPicture(*frameImg, frameSprite, !unit.sealed());
    starlist->SetStar(unit.star());
    SetObjActive(sealLockObj, unit.sealed());
    SetObjActive(sealUnlockObj, !unit.sealed());
  }
  void OnClickIconBtn() { data->onclickEvent(data->handbook); }

  Ref<Image> icon, frameImg;
  Ref<Object> sealUnlockObj, sealLockObj;
  Ref<WallLordStarNode> starlist;
  std::vector<Sprite> frameSprite;  // sealed, open
  DESCRIBE(icon, frameImg, sealUnlockObj, sealLockObj, starlist, frameSprite)
  ACTIONS(OnClickIconBtn)
};
CELL(SkillSealItemModel, SkillSealItemPrefab);

// Asks before sealing or unsealing.
class SealAndUnlock : public GameComponent {
 public:
  void SetData(HandbookUnit unit);
  Task<> OnClickOkBtn();
  void OnCloseBtn() { Hide(); }
  void Follow() {  // the records have been read again
    if (!object().Active()) return;
    if (const auto unit = Global<Handbooks>().UnitOf(*EntryOf(curHandbook))) SetData(*unit);
  }

  Ref<Label> title, keyNum, skillName, skillDesc;
  Ref<CostMaterialCommon> cost;  // of sealing; unsealing is free
  std::vector<Ref<Label>> tips;
  Ref<Image> skillIcon, skillFrame, lockImg;
  std::vector<Sprite> lockSprite, skillFrameSprite;  // for sealing, for unsealing
  DESCRIBE(title, keyNum, skillName, skillDesc, cost, tips, skillIcon, skillFrame, lockImg, lockSprite,
           skillFrameSprite)
  ACTIONS(OnClickOkBtn, OnCloseBtn)

 private:
  HandbookUnit curHandbook;
};
REGISTER(SealAndUnlock);

void SealAndUnlock::SetData(HandbookUnit unit) {
  curHandbook = std::move(unit);
  Show();
  const DRWeapon& weapon = *Load<DRWeapon>(EntryOf(curHandbook)->MainId);
  SetPicture(*skillIcon, weapon, "Icon");
  SetText(skillName, weapon.Name);
  SetTextEx(skillDesc, WithLineBreaks(weapon.WeaponDesc));
  SetText(keyNum, "Handbook_RemainKeyNum", Global<Wallet>().GetItemCount(KeyItem()));
  const bool sealed = curHandbook.sealed();
  cost->SetData(KeyItem(), 1);
  SetObjActive(cost, !sealed);
  SetObjActive(keyNum, sealed);
  SetText(title, sealed ? "Handbook_UnsealEnsure" : "Handbook_SealEnsure");
  SetText(tips.at(0), sealed ? "Handbook_UnsealTip1" : "Handbook_SealTip1");
  SetText(tips.at(1), sealed ? "Handbook_UnsealTip2" : "Handbook_SealTip2");
  SetPicture(*skillFrame, skillFrameSprite, sealed);
  SetPicture(*lockImg, lockSprite, sealed);
}

Task<> SealAndUnlock::OnClickOkBtn() {
  if (!curHandbook.sealed() && !CanPayOrToast({{KeyItem(), 1}})) co_return;
  const bool done = co_await Global<Handbooks>().RepHandbook(
      proto::inventory::HANDBOOK_SEAL, engine::ParseOr0(curHandbook.sub_id()), EntryOf(curHandbook)->Type);
  if (done) Hide();
}

struct DataUISkillSeal {};
using ControllerUISkillSeal = EmptyController<DataUISkillSeal>;

class UISkillSeal : public UIDisplay<DataUISkillSeal> {
 public:
  void OnInitDisplay() override;
  void OnRefreshView(const std::any&) override { UpdateList(); }
  void OnRenewed() override { sealInfo->Follow(); }
  void OnClickBackGround() override { CloseSelf(); }
  void OpenTask();
  void CloseTask() { SetObjActive(taskWindow, false); }

  Ref<OSAGridAdapter> itemlist;
  Ref<BtnShowItemInfo> itemInfo;
  Ref<Object> taskWindow, empty;
  Ref<SecretKeyTask> taskInfo;
  Ref<SealAndUnlock> sealInfo;
  DESCRIBE(itemlist, itemInfo, taskWindow, empty, taskInfo, sealInfo)
  ACTIONS(OpenTask, CloseTask)

 private:
  void UpdateList();
};
SCREEN(UISkillSeal);

void UISkillSeal::OnInitDisplay() {
  ChannelLogic::SendShuShuPageEvent("9-1");
  itemInfo->SetData(KeyItem());
  Global<Handbooks>().HandbookInfo.Changed.Add(this, &UISkillSeal::UpdateList);
}

void UISkillSeal::UpdateList() {
  std::vector<SkillSealItemModel> cells;
  for (const auto& [key, unit] : InOrder(Global<Handbooks>().HandbookInfo->skill().list())) {
    const auto entry = EntryOf(unit);
    if (entry && entry->IsShow && entry->SubType == kWeaponEntry && unit.progress() >= 1 && unit.active())
      cells.push_back({unit, {sealInfo.Get(), &SealAndUnlock::SetData}});
  }
  SetObjActive(empty, cells.empty());
  itemlist->SetItems(std::move(cells));
}

void UISkillSeal::OpenTask() {
  ChannelLogic::SendShuShuPageEvent("9-2");
  SetObjActive(taskWindow, true);
  taskInfo->Show();
}
