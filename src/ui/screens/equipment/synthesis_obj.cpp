#include "ui/screens/equipment/synthesis_obj.h"

#include "data/equipment/merge_selection.h"
#include "framework/loading/material_cache.h"
#include "tables/accessory_tables.h"
#include "tables/equipment_tables.h"
#include "tables/item_tables.h"
#include "tables/weapon_tables.h"
#include "ui/framework/screen.h"
#include "ui/screens/equipment/equip_texts.h"
#include "ui/widgets/item_look.h"
#include "util/quality.h"
#include "util/short_text.h"

REGISTER(AccessoryObj);
REGISTER(SynthesisObj);

using Utils::Table::Load;

void SetStepBadge(const Ref<Image>& badge, const Ref<Label>& number, int32_t quality, int32_t qualityLevel) {
  const int32_t step = Utils::Game::GetQualityLevel(quality, qualityLevel);
  SetObjActive(badge, step > 0);
  SetPicture(*badge, SharedPictures().EquipLevQuality, quality - Utils::kFirstSteppedQuality);
  SetTextEx(number, "+" + std::to_string(step));
}

void AccessoryObj::SetAccessoryData(const AccessoryPtr& model) {
  if (!model) return LogError("an accessory icon was given no accessory");
  SetRow(*model->Table);
}

void AccessoryObj::SetRow(const DRAccessory& row) {
  SetPicture(*icon, row, "Icon");
  const auto weapon = Load<DRWeapon>(row.WeaponID.empty() ? 0 : row.WeaponID.front());
  SetObjActive(WeaponIcon, bool(weapon));
  if (weapon) SetPicture(*WeaponIcon, *weapon, "Icon");
  SetObjActive(TypeBg, true);
  SetPicture(*TypeIcon, SharedPictures().AccessoryPart, row.Type);
  SetPicture(*TypeBg, SharedPictures().EquipAndAccPartQuality, row.Quality - 1);
  Utils::Game::QuickSetAccessoryQuality(QualityIcon, QualitySubIcon, LevLabel, row.Quality, row.QualityLevel);
}

void AccessoryObj::SetRow(const DRChip& row) {
  SetPicture(*icon, row, "Icon");
  SetObjActive(WeaponIcon, false);
  SetObjActive(TypeBg, false);
  SetPicture(*QualityIcon, SharedPictures().ChipQaulityFrameSprite, row.Quality - 1);
  Utils::Game::QuickSetAccessoryQuality({}, QualitySubIcon, LevLabel, row.Quality, row.QualityLv);
}

void SynthesisObj::UseFace(bool accessory) {
  equipFace->SetActive(!accessory);
  SetObjActive(accessoryFace, accessory);
  IsEquip->SetActive(false);
  shader->SetActive(false);
}

void SynthesisObj::SetSynStuffData(const SynModel& entry, bool shaded) {
  UseFace(entry.accessory != nullptr);
  if (entry.equip) ShowPiece(*entry.equip);
  if (entry.item) ShowItem(*entry.item);
  if (entry.accessory) accessoryFace->SetAccessoryData(entry.accessory);
  const bool worn =
      (entry.equip && entry.equip->IsEquip()) || (entry.accessory && entry.accessory->IsEquip());
  IsEquip->SetActive(worn && !shaded);
  shader->SetActive(shaded);
}

void SynthesisObj::SetSynResultData(const MergeSlots& slots, bool isFast) {
  const SynModel& main = *slots.front();
  UseFace(main.accessory != nullptr);
  if (main.accessory)
    return accessoryFace->SetRow(*Load<DRAccessory>(main.accessory->Table->CompositeResults));
  const DREquipment& row = *main.equip->Table;
  ShowPiece(MergeResult(slots, *Load<DREquipment>(isFast ? row.FastMergeResults : row.CompositeResults)));
}

void SynthesisObj::SetChipData(const DRChip& row) {
  UseFace(true);
  accessoryFace->SetRow(row);
}

void SynthesisObj::ShowPiece(const EquipModel& model) {
  const DREquipment& row = *model.Table;
  SetPicture(*Icon, row, "Icon");
  SetQualityFrame(Quality, row.Quality);
  SetStepBadge(QualityLevelObj, QualityLevelText, row.Quality, row.QualityLevel);
  SetObjActive(PartBg, true);
  SetPicture(*PartBg, SharedPictures().EquipAndAccPartQuality, row.Quality - 1);
  SetPartIcon(Part, row.Part);
  SetTextEx(Level, Utils::Text::LevelText(model.Level));
  SpecialImg->SetActive(row.Special);
}

void SynthesisObj::ShowItem(const DRItem& item) {
  SetPicture(*Icon, item, "Icon");
  SetQualityFrame(Quality, item.Quality);
  SetObjActive(QualityLevelObj, false);
  SetObjActive(PartBg, false);
  SetTextEx(Level, "");
  SpecialImg->SetActive(false);
}
