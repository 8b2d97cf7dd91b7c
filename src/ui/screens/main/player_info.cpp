// The player's profile: name, id, and the choice of his head picture and its frame.
#include "data/heroes/heroes.h"
#include "data/levels/levels.h"
#include "data/player/player_account.h"
#include "data/player/server_storage.h"
#include "framework/enumerations/items.h"
#include "inventory.pb.h"
#include "tables/hero_tables.h"
#include "tables/item_tables.h"
#include "ui/framework/copy_text.h"
#include "ui/framework/player_face.h"
#include "ui/framework/screen.h"
#include "ui/framework/visit.h"
#include "ui/widgets/tabs.h"
#include "user.pb.h"
#include "util/collections.h"
#include "util/contains.h"
#include "util/text.h"

using Const::TableDefine::HeadIconType;
using Const::TableDefine::HeadIconUnlockType;

struct HeadIconPrefabModel {
  const DRHeadIcon* table = nullptr;
  Action<> ProcessEvent;
  // used marks the picture in force, chosen the one that the player is looking at. A tap on a cell
  // moves only chosen.
  bool isUnlock = false, used = false, chosen = false;
};

class HeadIconPrefabItem : public OSAItem<HeadIconPrefabModel> {
 public:
  void UpdateViews() override;
  void OnClickIcon() { data->ProcessEvent(); }

  Ref<Image> Icon;
  Ref<Object> lockObj, used, chosen;
  DESCRIBE(Icon, lockObj, used, chosen)
  ACTIONS(OnClickIcon)
};
CELL(HeadIconPrefabModel, HeadIconPrefabItem);

struct DataUIPlayerInfo {};
using ControllerUIPlayerInfo = EmptyController<DataUIPlayerInfo>;

class UIPlayerInfo : public UIDisplay<DataUIPlayerInfo> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }
  void OnUseBtn();
  void OnClickChangeBtn() { Utils::UI::Visit("UIChangeName"); }
  void OnClickCopyUserID();

  Ref<Tabs> tabs;
  Ref<OSAGridAdapter> itemlist;
  Ref<Label> playerName, playerId, condition;
  Ref<Image> icon;
  Ref<Object> useBtn;
  DESCRIBE(tabs, itemlist, playerName, playerId, condition, icon, useBtn)
  ACTIONS(OnUseBtn, OnClickChangeBtn, OnClickCopyUserID)

 private:
  void InitInfo();
  void ShowType(int32_t type);
  void Select(size_t index);
  void UpdateCondition(const DRHeadIcon& row);

  std::vector<const DRHeadIcon*> headIconList;
  // Counts in headIconList as it is sorted at present; ShowType goes back to 0 after it has
  // rebuilt the list.
  size_t curIndex = 0;
};
SCREEN(UIPlayerInfo);

namespace {

using Utils::Table::Load;
using Utils::Text::GetLanguageText;

// A row with another value isn't listed at all.
enum ShowState { kAlways = 1, kOnceUnlocked = 2 };

bool IsUnlockHeadIcon(const DRHeadIcon& row) {
  switch (HeadIconUnlockType(row.UnlockCondition)) {
    case HeadIconUnlockType::Default:
      return true;
    case HeadIconUnlockType::PassLevel:
      // The comparison is strict because level_now is the level still to be passed: a picture for
      // level 5 opens when level_now is 6.
      return row.Parameter < Global<Levels>().LevelInfo->level_now();
    case HeadIconUnlockType::GetRole:
      return Global<Heroes>().IsUnlockRole(row.Parameter);
    case HeadIconUnlockType::Skin:
      return Contains(Global<Heroes>().RoleInfo->unlockedskins(), row.Parameter);
  }
  // A condition that the switch doesn't know counts as locked.
  return false;
}

bool IsFrame(const DRHeadIcon& row) { return HeadIconType(row.Type) == HeadIconType::Frame; }

// The picture and the frame are stored apart, so one of each is in use at the same time and the
// type decides which id to compare.
bool InUse(const DRHeadIcon& row) {
  const auto& stored = Global<ServerStorage>().StorageData;
  return row.Id == (IsFrame(row) ? stored->HeadIconFrameId : stored->HeadIconId);
}

}  // namespace

void HeadIconPrefabItem::UpdateViews() {
  SetPicture(*Icon, *data->table, "Icon");
  Icon->grey = !data->isUnlock;
  SetObjActive(lockObj, !data->isUnlock);
  SetObjActive(used, data->used);
  SetObjActive(chosen, data->chosen);
}

void UIPlayerInfo::OnInitDisplay() {
  InitInfo();
  // The name can change while the profile is open, for instance through UIChangeName, so every
  // update sets name and id again.
  Global<PlayerAccount>().UserUpdate.Add(Owner(*this), [this](auto&) { InitInfo(); });
  tabs->SetTabs(
      {{int32_t(HeadIconType::HeadIcon), "Main_Portraits"}, {int32_t(HeadIconType::Frame), "Main_Frames"}},
      {this, &UIPlayerInfo::ShowType});
}

void UIPlayerInfo::InitInfo() {
  SetTextEx(playerName, Plain(ShownPlayerName()));
  SetTextEx(playerId, ShownPlayerId());
}

// Rebuilds the list for one tab. A row that is shown only once unlocked stays out until then,
// while one that is always shown appears greyed.
void UIPlayerInfo::ShowType(int32_t type) {
  headIconList.clear();
  for (auto* row : Utils::Table::Group(&DRHeadIcon::Type, type))
    if (row->ShowState == kAlways || (row->ShowState == kOnceUnlocked && IsUnlockHeadIcon(*row)))
      headIconList.push_back(row);
  // false sorts before true, so the negated tests give (false, false) to the picture in use,
  // (true, false) to other unlocked ones and (true, true) to locked ones. The stable sort keeps
  // the order of the table within each group.
  Utils::Collections::StableSort(headIconList,
                                 [](auto* row) { return std::pair(!InUse(*row), !IsUnlockHeadIcon(*row)); });
  Select(0);
}

// Builds all cells anew, so it also serves as a refresh: OnUseBtn calls it with the same index
// just to move the used mark.
void UIPlayerInfo::Select(size_t index) {
  curIndex = index;
  std::vector<HeadIconPrefabModel> models;
  // Each callback keeps its index by value and is right only for the present list. That is why
  // ShowType has to end with a call of Select.
  for (size_t i = 0; i < headIconList.size(); ++i)
    models.push_back({.table = headIconList[i],
                      .ProcessEvent = {*this, [this, i] { Select(i); }},
                      .isUnlock = IsUnlockHeadIcon(*headIconList[i]),
                      .used = InUse(*headIconList[i]),
                      .chosen = i == index});
  itemlist->SetItems(std::move(models));

  // In an empty list even index 0 has no row. The condition and the button are then hidden, and
  // the large icon isn't touched.
  const DRHeadIcon* row = index < headIconList.size() ? headIconList[index] : nullptr;
  SetObjActive(condition, row != nullptr);
  SetObjActive(useBtn, row && IsUnlockHeadIcon(*row) && !InUse(*row));
  if (!row) return;
  SetPicture(*icon, *row, "Icon");
  UpdateCondition(*row);
}

// The order of the tests matters. Default comes first because it also counts as unlocked and would
// otherwise get the general text. The branches after the unlocked one therefore see only locked
// rows, and tell what is still required.
void UIPlayerInfo::UpdateCondition(const DRHeadIcon& row) {
  const auto kind = HeadIconUnlockType(row.UnlockCondition);
  if (kind == HeadIconUnlockType::Default)
    SetText(condition, "PlayerInfo_Default");
  else if (IsUnlockHeadIcon(row))
    SetText(condition, "Common_Unlocked");
  else if (kind == HeadIconUnlockType::PassLevel)
    SetText(condition, "PlayerInfo_IconRequire2", row.Parameter);
  else if (kind == HeadIconUnlockType::GetRole)
    SetText(condition, "PlayerInfo_IconRequire1", GetLanguageText(Load<DRRole>(row.Parameter)->Name));
  else if (kind == HeadIconUnlockType::Skin)
    SetText(condition, "PlayerInfo_IconRequire3", GetLanguageText(Load<DRRoleSkin>(row.Parameter)->Name));
}

// Repeats the tests for the range and the lock, so that storing an id doesn't depend on the
// button's having been hidden.
void UIPlayerInfo::OnUseBtn() {
  if (curIndex >= headIconList.size()) return;
  const DRHeadIcon& row = *headIconList[curIndex];
  if (!IsUnlockHeadIcon(row)) return;
  if (IsFrame(row))
    Global<ServerStorage>().ChangeHeadIconFrameId(row.Id);
  else
    Global<ServerStorage>().ChangeHeadIconId(row.Id);
  // The list isn't sorted again, so the new picture stays where the player tapped it and curIndex
  // still points to it.
  Select(curIndex);
}

void UIPlayerInfo::OnClickCopyUserID() { Utils::UI::CopyText(ShownPlayerId()); }
