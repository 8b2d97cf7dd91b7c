/*
 * Shows one handbook entry as a cell and turns clicks into a detail view or a request to activate
 * it. SetData picks the name and picture by the entry's type, then UpdateData lays the player's
 * progress over them. UpdateData runs again whenever the handbook data changes, without a new
 * SetData.
 */
#include "ui/screens/handbook/handbook_entry.h"

#include "data/handbook/handbooks.h"
#include "engine/core/text.h"
#include "inventory.pb.h"
#include "tables/enemy_tables.h"
#include "tables/function_unlock_tables.h"
#include "tables/weapon_tables.h"
#include "ui/screens/common/common_info.h"
#include "ui/screens/handbook/handbook_info.h"
#include "ui/widgets/stars.h"
#include "util/busy_scope.h"

REGISTER(HandbookItemPrefab);

using Const::TableDefine::HandbookType;

constexpr engine::Color kLit{255, 255, 255}, kSilhouette{70, 88, 170};

void HandbookItemPrefab::CpnAwake() {
  Global<Handbooks>().HandbookInfo.Changed.Add(Owner(*this), [this](auto&) { UpdateData(); });
}

void HandbookItemPrefab::SetData(Row<DRGuideList> entry) {
  table = entry;
  if (HandbookType(entry->Type) == HandbookType::Monster) {
    dREnemy = Utils::Table::First(&DREnemy::GuideListId, entry->Id);
    SetPicture(*icon, *entry, "EnemyIcon");
    if (dREnemy)
      SetText(EnemyName, dREnemy->name);
    else
      LogError("图鉴怪物 dREnemy=null GuideListId:" + std::to_string(entry->Id) + " 没找到");
  } else {
    SetPicture(*icon, *entry, "WeaponIcon");
    if (const auto weapon = Utils::Table::Load<DRWeapon>(entry->MainId)) SetText(EnemyName, weapon->Name);
  }
  UpdateData();
}

void HandbookItemPrefab::UpdateData() {
  // The listener is added on waking, so a change can arrive before SetData has given the cell a
  // row.
  const auto unit = table ? Global<Handbooks>().UnitOf(*table) : nullptr;
  if (!unit) return;
  const bool known = unit->progress() > 0;
  if (known)
    SetPicture(*frameImg, frameSprite, table->SubType - 1);
  else
    frameImg->sprite = unknownSprite;
  icon->color = known ? kLit : kSilhouette;
  lockObj->SetActive(!known);
  // The box stands between two states: at progress 0 the entry is still locked, and once active
  // there is nothing left to activate.
  boxObj->SetActive(unit->progress() > 0 && !unit->active());
  stars->SetStar(unit->star());
}

void HandbookItemPrefab::OnOpenInfo() {
  // A monster opens the common info window at its icon. An entry without an enemy row goes to the
  // page's detail panel, if it was given one.
  if (dREnemy)
    Utils::UI::OpenUI("UICommonInfo",
                      Utils::UIParameter::UICommonInfo{.item = icon->object(), .enemy = dREnemy});
  else if (unitInfo)
    unitInfo->SetData(table);
}

Task<> HandbookItemPrefab::OnActiveBtn() {
  const auto unit = Global<Handbooks>().UnitOf(*table);
  // The conditions of the box are tested again on the click, and busy_ turns away a second click
  // while the first request is under way.
  if (busy_ || !unit || unit->progress() < 1 || unit->active()) co_return;
  const BusyScope busy(busy_);
  co_await Global<Handbooks>().RepHandbook(proto::inventory::HANDBOOK_ACTIVE,
                                           engine::ParseOr0(unit->sub_id()), table->Type);
}
