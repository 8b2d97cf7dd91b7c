/*
 * Lets the player look through a hero's own look and his skins, and put on one that he owns. The
 * state is look_: Select changes it and refreshes, and OnRefreshView then draws the portrait,
 * texts and buttons for it and rebuilds the list with that cell marked. OnClickUseBtn sends the
 * choice to the server and tells the opener through UpdatePage.
 */
#include "ui/screens/heroes/role_skin.h"

#include "data/heroes/hero_actions.h"
#include "data/heroes/heroes.h"
#include "data/heroes/skill_texts.h"
#include "framework/constants.h"
#include "inventory.pb.h"
#include "tables/hero_tables.h"
#include "ui/framework/screen.h"
#include "ui/screens/heroes/skill_video.h"
#include "ui/widgets/item_look.h"
#include "ui/widgets/model_holder.h"
#include "util/contains.h"

using Utils::Table::Load;

namespace {

constexpr int32_t kOwnLook = 0;  // in place of a skin's id

bool IsOwned(int32_t look) {
  // The hero's own look counts as owned without an entry among the unlocked skins, so its cell has
  // no mask.
  return look == kOwnLook || Contains(Global<Heroes>().RoleInfo->unlockedskins(), look);
}

bool IsWorn(const DRRole& role, int32_t look) {
  const auto hero = Global<Heroes>().GetRole(role.Id);
  // A negative skin in the record is read as the own look: -1 becomes 0. For a hero whom the
  // player lacks the answer is false for every look.
  return hero && std::max(hero->skin(), kOwnLook) == look;
}

}  // namespace

struct RoleSkinItemModel {
  Row<DRRole> role;
  int32_t look = kOwnLook;
  bool selected = false;
  Action<int32_t> SelectEvent;  // gets the look
};

class RoleSkinItemPrefab : public OSAItem<RoleSkinItemModel> {
 public:
  void UpdateViews() override {
    // A look without a skin row, as the hero's own is, leaves this null, and the cell falls back
    // to the hero's model.
    const auto skin = Load<DRRoleSkin>(data->look);
    SetQualityFrame(qualityFrame, data->role->Quality);
    Spawn(root->Show(skin ? skin->Model : data->role->Model));
    SetObjActive(maskObj, !IsOwned(data->look));
    SetObjActive(tips, IsWorn(*data->role, data->look));
    SetObjActive(selectImg, data->selected);
  }
  void OnClickSelectBtn() { data->SelectEvent(data->look); }

  Ref<ModelHolder> root;
  Ref<Image> qualityFrame;
  Ref<Object> maskObj, tips, selectImg;
  DESCRIBE(root, qualityFrame, maskObj, tips, selectImg)
  ACTIONS(OnClickSelectBtn)
};
CELL(RoleSkinItemModel, RoleSkinItemPrefab);

struct DataUIRoleSkin : Utils::UIParameter::UIRoleSkin {};
using ControllerUIRoleSkin = CopyController<DataUIRoleSkin, Utils::UIParameter::UIRoleSkin>;

class UIRoleSkin : public UIDisplay<DataUIRoleSkin> {
 public:
  void OnInitDisplay() override {
    // OnClickUseBtn does not refresh this screen itself. The marks and buttons follow from here,
    // whenever the heroes' record changes.
    Global<Heroes>().RoleInfo.Changed.Add(Owner(*this), [this](auto&) { RefreshView(); });
  }
  void OnRefreshView(const std::any&) override;
  void OnClickBackGround() override { CloseSelf(); }
  Task<> OnClickUseBtn();
  void OnPlaySkillVideo() { OpenSkillVideo(DisplayData->table, Load<DRRoleSkin>(look_)); }

  Ref<OSAListAdapter> itemlist;
  Ref<ModelHolder> root;
  Ref<Label> specialEff, rolename, getWay;
  Ref<Object> useBtn;
  DESCRIBE(itemlist, root, specialEff, rolename, getWay, useBtn)
  ACTIONS(OnClickUseBtn, OnPlaySkillVideo)

 private:
  void Select(int32_t look);
  void UpdateItemList();
  int32_t look_ = kOwnLook;
};
SCREEN(UIRoleSkin, [] { return Utils::UIParameter::UIRoleSkin{Load<DRRole>(Const::DefaultRoleID)}; });

void UIRoleSkin::OnRefreshView(const std::any&) {
  const auto role = DisplayData->table;
  if (!role) return;
  const auto skin = Load<DRRoleSkin>(look_);
  Spawn(root->Show(skin ? skin->Portrait : role->Portrait));
  SetText(rolename, skin ? skin->Name : role->Name);
  const int32_t attribute = skin ? skin->SkinAttribute : 0;
  // The parent is switched and not just the label, so that whatever else stands in it goes too
  // when the look has no attribute.
  specialEff->object().parent()->SetActive(attribute > 0);
  SetTextEx(specialEff, Utils::Game::GetSkillValueDescString(attribute));
  SetObjActive(useBtn, IsOwned(look_) && !IsWorn(*role, look_));
  SetObjActive(getWay, !IsOwned(look_));
  if (skin && !skin->GetWay.empty()) SetText(getWay, skin->GetWay.front());
  UpdateItemList();
}

void UIRoleSkin::UpdateItemList() {
  // This is a copy, because the own look is put in front and the table must stay as it is. Skins
  // 11 and 12 give the cells 0, 11 and 12.
  IntList looks = DisplayData->table->Skin;
  looks.insert(looks.begin(), kOwnLook);
  std::vector<RoleSkinItemModel> cells;
  for (int32_t look : looks)
    cells.push_back({DisplayData->table, look, look == look_, {this, &UIRoleSkin::Select}});
  itemlist->SetItems(std::move(cells));
}

void UIRoleSkin::Select(int32_t look) {
  // The exchange stores the new look and returns the old one, so a tap on the selected cell does
  // not load the portrait and build the list again.
  if (std::exchange(look_, look) != look) RefreshView();
}

Task<> UIRoleSkin::OnClickUseBtn() {
  const bool changed =
      co_await SendHeroAction(proto::inventory::ROLE_CHANGESKIN, DisplayData->table->Id, look_);
  if (changed) DisplayData->UpdatePage();
}
