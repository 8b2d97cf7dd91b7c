#include "ui/framework/item_common_prefab.h"

#include <algorithm>

#include "framework/loading/material_cache.h"
#include "framework/loading/table_pictures.h"
#include "framework/table_enumerations.h"
#include "tables/accessory_tables.h"
#include "tables/equipment_tables.h"
#include "tables/hero_tables.h"
#include "tables/item_tables.h"
#include "tables/pet_tables.h"
#include "tables/war_machine_tables.h"
#include "ui/framework/item_info.h"
#include "ui/framework/text_extend.h"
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

std::string ItemCountText(int64_t count, int64_t curCount) {
  if (curCount >= 1) return Utils::String::Fraction(count, curCount);
  if (count < 10'000) return Utils::Text::Times(count);
  return Utils::Text::Times(std::to_string(count / 1000) + "K");
}

void ItemCommonPrefab::CpnStart() {
  if (autoLoadItemId && !data) RefreshData(autoLoadItemId);
}

void ItemCommonPrefab::UpdateViews() {
  if (object().LocalScale().Length() < 1e-5f) object().SetLocalScale(1);  // a removed cell has shrunk
  Clean();
  const int32_t id = data->modelid;
  auto face = [this](const auto& row) { Face(row, row.Name, row.Quality); };
  switch (Utils::Game::GetItemType(id)) {
    case TableType::Item:
      if (const auto item = Load<DRItem>(id)) face(*item);
      ShowCount(data->isshowCount);
      break;
    case TableType::Equip:
      if (const auto equip = Load<DREquipment>(id)) {
        face(*equip);
        if (!levelLabel) break;
        SetObjActive(Ref(levelLabel->object().parent()), true);
        TextExtend::SetText(levelLabel, "wallLordClassLevel", equip->EquipLevel);
      }
      break;
    case TableType::Accessory:
      if (const auto relic = Load<DRAccessory>(id)) face(*relic);
      break;
    case TableType::Chip:
      if (const auto chip = Load<DRChip>(id)) face(*chip);
      ShowCount(data->count > 1);
      break;
    case TableType::Skin:
      if (const auto skin = Load<DRRoleSkin>(id))
        Face(*skin, skin->Name, skin->Quality, useSkinHead ? "Head" : "Icon");
      break;
    case TableType::Pet:
      if (const auto pet = Load<DRPet>(id)) {
        face(*pet);
        PetBadges(*pet);
      }
      break;
    case TableType::PetChip:
      if (const auto chip = Load<DRWarChip>(id)) face(*chip);
      break;
    case TableType::Role:
    case TableType::None:
      if (const auto role = Load<DRRole>(id)) {
        face(*role);
        SetObjActive(specialImg, role->IsSpecial);
      }
      break;
  }
}

void ItemCommonPrefab::Clean() {
  SetGrey(false);
  IsReceive(false, data->isreceive);
  ShowCount(false);
  for (auto& badge : {partobj, Quality, specialImg}) SetObjActive(badge, false);
  SetObjActive(qualitylevel, false);
  if (levelLabel) SetObjActive(Ref(levelLabel->object().parent()), false);
  SetTextEx(ItemName, "");
  if (pictured_ == data->modelid) return;
  pictured_ = data->modelid;
  if (icon) icon->sprite = {};  // until the new one is there
  if (frame) SetPicture(*frame, ClientEntry::MaterialCache()->Cache().ItemQualityFrameList, 0);
}

void ItemCommonPrefab::Face(const AnyRow& row, const std::string& name, int32_t quality,
                            const std::string& picture) {
  TextExtend::SetText(ItemName, name);
  if (icon && !row.Text(picture).value_or("").empty()) SetPicture(*icon, row, picture);
  const auto& frames = ItemQualityFrameList.empty()
                           ? ClientEntry::MaterialCache()->Cache().ItemQualityFrameList
                           : ItemQualityFrameList;
  if (frame) SetPicture(*frame, frames, std::min(std::max(quality, 1), int32_t(frames.size())) - 1);
}

void ItemCommonPrefab::PetBadges(const DRPet& pet) {
  const auto& pictures = ClientEntry::MaterialCache()->Cache();
  SetObjActive(partobj, true);
  if (part) SetPicture(*part, pictures.PetTypeSprite, pet.Type - 1);
  if (partBg) SetPicture(*partBg, pictures.EquipAndAccPartQuality, pet.Quality - 1);
  SetObjActive(Quality, pet.Special);
  const int32_t step = Utils::Game::GetQualityLevel(pet.Quality, pet.QualityLv);
  if (!qualitylevel || step == 0) return;
  SetObjActive(qualitylevel, true);
  SetTextEx(qualitylevelTxt, std::to_string(step));
  SetPicture(*qualitylevel, pictures.EquipLevQuality, pet.Quality - 4);
  if (frame) SetPicture(*frame, pictures.EquipQualityFrameList, pet.Quality - 4);
}

void ItemCommonPrefab::ShowCount(bool show) {
  SetObjActive(botton, show);
  SetObjActive(Count, show);
  if (show) SetTextEx(Count, ItemCountText(data->count, data->curCount));
}
void ItemCommonPrefab::IsReceive(bool isreceive, bool isreceived) {
  SetObjActive(Receive, isreceive);
  SetObjActive(Received, isreceived);
}
void ItemCommonPrefab::SetGrey(bool grey) {
  for (auto* picture : {&frame, &icon, &part, &partBg})
    if (*picture) (*picture)->grey = grey;
}

void ItemCommonPrefab::OnClickIconBtn() {
  if (CustomCallback) return CustomCallback();
  if (data) Utils::UI::OpenItemInfo(data->modelid, frame ? Ref(frame->object()) : Ref(object()));
}
