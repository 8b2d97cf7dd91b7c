/*
 * Gives goods from different tables one common look. LookOf finds the kind of an id, picks the
 * matching entry of kTables and lets LookIn copy the row's fields into an ItemLook; the icon and
 * quality helpers build on that. The accessory functions work from quality and quality level alone
 * and choose frame, badge and number.
 */
#include "ui/widgets/item_look.h"

#include <algorithm>

#include "framework/enumerations/items.h"
#include "framework/loading/material_cache.h"
#include "framework/loading/table_pictures.h"
#include "tables/accessory_tables.h"
#include "tables/equipment_tables.h"
#include "tables/hero_tables.h"
#include "tables/item_tables.h"
#include "tables/pet_tables.h"
#include "tables/war_machine_tables.h"
#include "ui/framework/text_extend.h"
#include "util/item_kind.h"
#include "util/quality.h"
#include "util/scene_objects.h"
#include "util/table.h"

using Const::TableDefine::TableType;
using Utils::kFirstSteppedQuality;

namespace {

// One body serves tables with different columns: a field that T lacks, or a Desc that does not
// fit, is dropped when compiling and keeps its default.
template <class T>
ItemLook LookIn(int32_t id) {
  const Row<T> row = Utils::Table::Load<T>(id);
  if (!row) return {};
  ItemLook look{.row = *row, .name = row->Name, .quality = row->Quality};
  if constexpr (requires { look.desc = row->Desc; }) look.desc = row->Desc;
  if constexpr (requires { row->QualityLevel; }) look.qualityLevel = row->QualityLevel;
  if constexpr (requires { row->Special; }) look.special = row->Special;
  return look;
}

// Pairs each kind with its reader. A new kind of goods needs an entry here, otherwise LookOf
// returns an empty look for it.
constexpr struct {
  TableType kind;
  ItemLook (*look)(int32_t id);
} kTables[] = {
    {TableType::Item, LookIn<DRItem>},
    {TableType::Equip, LookIn<DREquipment>},
    {TableType::Accessory, LookIn<DRAccessory>},
    {TableType::Role, LookIn<DRRole>},
    {TableType::None, LookIn<DRRole>},  // heroes whose ids lie below all ranges
    {TableType::Chip, LookIn<DRChip>},
    {TableType::Skin, LookIn<DRRoleSkin>},
    {TableType::Pet, LookIn<DRPet>},
    {TableType::PetChip, LookIn<DRWarChip>},
};

bool HasSteps(int32_t quality) {
  return quality >= kFirstSteppedQuality && quality <= int32_t(Const::TableDefine::Quality::Chromatic);
}

}  // namespace

ItemLook LookOf(int32_t id) {
  for (auto& table : kTables)
    if (table.kind == Utils::Game::GetItemType(id)) return table.look(id);
  return {};
}

// Counts play no part; empty goods and unknown ids give 0.
int32_t BestQuality(const IntMap& goods) {
  int32_t best = 0;
  for (auto& [id, count] : goods) best = std::max(best, LookOf(id).quality);
  return best;
}

void SetItemIcon(const Ref<engine::Image>& image, int32_t id) {
  // An unknown id leaves the former picture in place.
  if (const auto row = LookOf(id).row; row && image) SetPicture(*image, *row, "Icon");
}

void SetQualityFrame(const Ref<engine::Image>& image, int32_t quality, const SpriteList& frames) {
  const SpriteList& all = frames.empty() ? SharedPictures().ItemQualityFrameList : frames;
  // Quality counts from 1 and the list from 0. With six frames, quality 0 takes frame 0 and
  // quality 9 takes frame 5.
  if (image) SetPicture(*image, all, std::min(std::max(quality, 1), int32_t(all.size())) - 1);
}

// The list has one frame for each plain quality, then two for each quality with steps: without and with one.
engine::Sprite Utils::Game::GetAccessQualityIcon(int32_t quality, int32_t qualityLevel) {
  int32_t index = quality - 1;
  if (quality < qualityLevel) {
    // Skips the single frames, then two for each stepped quality below this one. If steps began at
    // quality 4, quality 5 would give 3 + 2 * 1 = 5, and 6 with a step.
    const int32_t pair = kFirstSteppedQuality - 1 + 2 * (quality - kFirstSteppedQuality);
    index = HasSteps(quality) ? pair + (GetQualityLevel(quality, qualityLevel) > 0) : 0;
  }
  const SpriteList& frames = SharedPictures().AccessoryQuality;
  // An index outside the list gives an empty sprite instead of reading past the end.
  return index >= 0 && index < std::ssize(frames) ? frames[size_t(index)] : engine::Sprite();
}

void Utils::Game::GetAccessLevelQualityIcon(const Ref<engine::Image>& badge, int32_t quality,
                                            int32_t qualityLevel) {
  if (GetQualityLevel(quality, qualityLevel) == 0) return SetObjActive(badge, false);
  if (!badge || !HasSteps(quality)) return;
  SetObjActive(badge, true);
  // The badge list begins with the first stepped quality, hence the subtraction.
  SetPicture(*badge, SharedPictures().AccessoryLevQuality, quality - kFirstSteppedQuality);
}

void Utils::Game::QuickSetAccessoryQuality(const Ref<engine::Image>& frame, const Ref<engine::Image>& badge,
                                           const Ref<engine::Label>& step, int32_t quality,
                                           int32_t qualityLevel) {
  if (frame) frame->sprite = GetAccessQualityIcon(quality, qualityLevel);
  GetAccessLevelQualityIcon(badge, quality, qualityLevel);
  const int32_t number = GetQualityLevel(quality, qualityLevel);
  // Written even without a step, so a reused cell does not keep its old number.
  TextExtend::SetTextEx(step, number > 0 ? std::to_string(number) : "");
}
