/*
 * Fills one cell from an item id and its counts. UpdateViews first resets what the previous item
 * left behind, then draws name, picture and quality frame through Face, and last adds what the
 * kind of item calls for, such as a count, a level or war machine badges. That order matters,
 * because the later steps override the earlier ones. The free functions turn id-to-count maps into
 * models for lists.
 */
#include "ui/framework/item_common_prefab.h"

#include "framework/enumerations/items.h"
#include "framework/loading/material_cache.h"
#include "framework/loading/table_pictures.h"
#include "tables/equipment_tables.h"
#include "tables/hero_tables.h"
#include "tables/pet_tables.h"
#include "ui/framework/item_info.h"
#include "ui/framework/text_extend.h"
#include "ui/widgets/item_look.h"
#include "util/item_kind.h"
#include "util/quality.h"
#include "util/scene_objects.h"
#include "util/short_text.h"
#include "util/table.h"
#include "util/text.h"

CELL(ItemCommonModel, ItemCommonPrefab);

using Const::TableDefine::TableType;
using TextExtend::SetTextEx;
using Utils::SetObjActive;
using Utils::Table::Load;

std::vector<ItemCommonModel> ItemModels(const IntMap& things, bool isreceive) {
  std::vector<ItemCommonModel> all;
  for (auto& [id, count] : things) all.push_back({.modelid = id, .count = count, .isreceive = isreceive});
  return all;
}

std::vector<ItemCommonModel> PieceModels(const IntMap& things) {
  std::vector<ItemCommonModel> all;
  for (auto& [id, count] : things) {
    const bool counted = Utils::Game::GetItemType(id) == TableType::Item;
    // Three of an item make one cell with count 3, while two pieces of equipment make two cells
    // with count 1. A count below 1 still yields one cell, which also keeps a negative number out
    // of the size_t cast.
    all.resize(all.size() + size_t(counted ? 1 : std::max(count, 1)),
               {.modelid = id, .count = counted ? count : 1});
  }
  return all;
}

std::string ItemCountText(int64_t count, int64_t curCount) {
  // Tested first, so a count beside a second number is not shortened here.
  if (curCount >= 1) return Utils::String::Fraction(count, curCount);
  if (count < 10'000) return Utils::Text::Times(count);
  // Integer division rounds down: 23,999 becomes 23K.
  return Utils::Text::Times(std::to_string(count / 1000) + "K");
}

void ItemCommonPrefab::CpnStart() {
  // Data set before the start wins over the template's id.
  if (autoLoadItemId && !data) RefreshData(autoLoadItemId);
}

void ItemCommonPrefab::UpdateViews() {
  if (object().LocalScale().Length() < 1e-5f) object().SetLocalScale(1);  // a removed cell has shrunk
  Clean();
  const int32_t id = data->modelid;
  const TableType kind = Utils::Game::GetItemType(id);
  const ItemLook look = LookOf(id);
  if (look.row) Face(look, kind == TableType::Skin && useSkinHead ? "Head" : "Icon");
  switch (kind) {
    case TableType::Item:
      ShowCount(data->isshowCount);
      break;
    case TableType::Chip:
      // A single chip shows no number, and isshowCount plays no part here.
      ShowCount(data->count > 1);
      break;
    case TableType::Equip:
      if (const auto equip = Load<DREquipment>(id); equip && levelLabel) {
        SetObjActive(Ref(levelLabel->object().parent()), true);
        TextExtend::SetText(levelLabel, "wallLordClassLevel", equip->EquipLevel);
      }
      break;
    case TableType::Pet:
      if (const auto pet = Load<DRPet>(id)) PetBadges(*pet);
      break;
    case TableType::Role:
    // Ids without a recognised kind are tried as heroes too; if no row is found, the mark stays
    // hidden as Clean left it.
    case TableType::None:
      if (const auto role = Load<DRRole>(id)) SetObjActive(specialImg, role->IsSpecial);
      break;
    default:
      break;
  }
}

// Cells are reused, so every optional mark is switched off here and UpdateViews turns on only
// those that apply.
void ItemCommonPrefab::Clean() {
  SetGrey(false);
  IsReceive(false, data->isreceive);
  ShowCount(false);
  for (auto& badge : {partobj, Quality, specialImg}) SetObjActive(badge, false);
  SetObjActive(qualitylevel, false);
  if (levelLabel) SetObjActive(Ref(levelLabel->object().parent()), false);
  SetTextEx(ItemName, "");
  // The same id keeps its picture, so a refresh that only changes the count does not blank the
  // icon. The marks above are reset either way.
  if (pictured_ == data->modelid) return;
  pictured_ = data->modelid;
  if (icon) icon->sprite = {};  // until the new one is there
  if (frame) SetPicture(*frame, SharedPictures().ItemQualityFrameList, 0);
}

void ItemCommonPrefab::Face(const ItemLook& look, const std::string& picture) {
  TextExtend::SetText(ItemName, look.name);
  // A row with no picture name leaves the icon as Clean left it.
  if (icon && !look.row->Text(picture).value_or("").empty()) SetPicture(*icon, *look.row, picture);
  SetQualityFrame(frame, look.quality, ItemQualityFrameList);
}

void ItemCommonPrefab::PetBadges(const DRPet& pet) {
  const auto& pictures = SharedPictures();
  SetObjActive(partobj, true);
  // Types and qualities count from 1, the picture lists from 0.
  if (part) SetPicture(*part, pictures.PetTypeSprite, pet.Type - 1);
  if (partBg) SetPicture(*partBg, pictures.EquipAndAccPartQuality, pet.Quality - 1);
  SetObjActive(Quality, pet.Special);
  const int32_t step = Utils::Game::GetQualityLevel(pet.Quality, pet.QualityLv);
  // Step 0 means no step badge, and the frame chosen by Face stays.
  if (!qualitylevel || step == 0) return;
  SetObjActive(qualitylevel, true);
  SetTextEx(qualitylevelTxt, std::to_string(step));
  // The stepped lists begin at quality 4, so quality 5 takes entry 1.
  SetPicture(*qualitylevel, pictures.EquipLevQuality, pet.Quality - 4);
  // Replaces the frame Face has set, so this must run after it.
  if (frame) SetPicture(*frame, pictures.EquipQualityFrameList, pet.Quality - 4);
}

void ItemCommonPrefab::ShowCount(bool show) {
  SetObjActive(botton, show);
  SetObjActive(Count, show);
  if (show) SetTextEx(Count, ItemCountText(data->count, data->curCount));
}
void ItemCommonPrefab::IsReceive(bool isreceive, bool isreceived) {
  // The first mark says it can be received, the second that it has been; Clean sets only the
  // second from the model.
  SetObjActive(Receive, isreceive);
  SetObjActive(Received, isreceived);
}
void ItemCommonPrefab::SetGrey(bool grey) {
  for (auto* picture : {&frame, &icon, &part, &partBg})
    if (*picture) (*picture)->grey = grey;
}

void ItemCommonPrefab::OnClickIconBtn() {
  // Checked before the data, so a cell still empty can react to a tap.
  if (CustomCallback) return CustomCallback();
  // The tip is given the frame's object, or the whole cell if there is no frame.
  if (data) Utils::UI::OpenItemInfo(data->modelid, frame ? Ref(frame->object()) : Ref(object()));
}
