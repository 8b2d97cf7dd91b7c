#include "ui/screens/equipment/show_role.h"

#include "data/equipment/equipment.h"
#include "data/heroes/heroes.h"
#include "engine/render/sprite_renderer.h"
#include "tables/accessory_tables.h"
#include "tables/equipment_tables.h"
#include "tables/hero_tables.h"
#include "util/quality.h"

REGISTER(UIShowRole);

Task<> UIShowRole::ShowHero() {
  co_await LoadRolePortraitASync(Global<Heroes>().GetBattleRole());
  Wear();
}

Task<> UIShowRole::ShowLord(Row<DRCityLord> lord) { co_await Show(lord->Portrait); }

void UIShowRole::Wear() {
  for (const auto& place : dressed_)
    if (place) place->sprite = {};
  dressed_.clear();
  if (!Figure()) return;
  const auto places = Figure()->AllBelow<engine::SpriteRenderer>();
  for (const EquipPtr& piece : Global<Equipment>().GetWearAllEquipData())
    for (engine::SpriteRenderer* place : places) {
      if (place->object().name != piece->Table->SpineSlot) continue;
      place->sprite = {piece->Table->SlotSkin};
      place->color = Utils::QualityTint(piece->Table->Quality);
      dressed_.emplace_back(place);
    }
}
