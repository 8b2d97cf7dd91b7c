// Red dots of the Heroes tab, the key tasks, the recruit pools, the hero's chips and the pets.
#include "data/equipment/hero_chips.h"
#include "data/heroes/hero_actions.h"
#include "data/heroes/hero_values.h"
#include "data/heroes/heroes.h"
#include "data/machines/pets.h"
#include "data/offers/month_cards.h"
#include "data/player/red_dots.h"
#include "data/player/wallet.h"
#include "data/shop/shop.h"
#include "data/tasks/tasks.h"
#include "data/walls/wall_lords.h"
#include "inventory.pb.h"
#include "protocol/messages.h"
#include "shop.pb.h"
#include "tables/accessory_tables.h"
#include "tables/hero_tables.h"
#include "tables/pass_tables.h"
#include "tables/pet_tables.h"
#include "tables/shop_tables.h"
#include "user.pb.h"

namespace {

using namespace Const::TableDefine;
using proto::inventory::RoleList;
using Utils::Table::Load;

// Chip slots are numbered from 1 to kChipSlots; kFreeShopSlot is the key of the one daily shop
// item that can light a dot.
constexpr int32_t kChipSlots = 7, kFreeShopSlot = 1;

// A hero who is not listed cannot be unlocked, so his keepsakes light no dot.
bool RoleRedDot(int32_t) {
  return std::ranges::any_of(Utils::Table::LoadAll<DRRole>(), [](const DRRole& row) {
    const auto hero = Global<Heroes>().GetRole(std::to_string(row.Id));
    // For an active hero only upgrades and awards count; ShowState matters just for heroes the
    // player does not have yet.
    if (hero && hero->active()) return RoleUpRedDot(hero.get()) || RoleProAwardRedDot(hero.get());
    return RoleStatue(row.ShowState) == RoleStatue::Show && RoleUnlockRedDot(&row);
  });
}

// A place in the team is free, and so is a hero for it.
bool TeamPlaceRedDot(int32_t) {
  const RoleList& roster = *Global<Heroes>().RoleInfo;
  // The number of places depends on the wall lords' skill value, so a change there can open a
  // place and light the dot.
  if (roster.battle_roles_size() >= HeroPlacesWith(Global<WallLords>().WallLordSkillValue()).battle)
    return false;
  return std::ranges::any_of(roster.list(), [](const auto& entry) {
    const auto& hero = entry.second;
    return hero.active() && !hero.battle() && !hero.disable();
  });
}

bool SecretKeyTaskRedDot(int32_t) {
  return Global<Tasks>().IsReceiveCommonTask(int32_t(TaskType::SecretKeyTask));
}

// One pool of the type with enough tickets for that many draws is enough.
bool HasTickets(StoreType type, int32_t draws) {
  return std::ranges::any_of(Utils::Table::Group(&DRShop::Type, int32_t(type)),
                             [draws](auto* pool) { return Global<Shop>().HasTickets(*pool, draws); });
}

// A button for ten draws asks with their number, a tab with its own id.
bool RoleRecruitRedDot(int32_t draws) {
  // A tab's id is not a number of draws, so any argument other than kTenDraw asks for a single
  // draw.
  return HasTickets(StoreType::RoleRecruit, draws == kTenDraw ? kTenDraw : 1);
}

// Tickets for fewer than ten draws light nothing here.
bool ChipRedDot(int32_t) { return HasTickets(StoreType::SpecialRecruit, kTenDraw); }

// True while the item in kFreeShopSlot has purchases left: with Chance 1, a buy_count of 0 counts
// and 1 does not. A missing item or table row gives false.
bool FirstSlotIsOnSale(const proto::shop::DailyShop& shop) {
  const auto* goods = Find(shop.shop_items(), kFreeShopSlot);
  const auto row = goods ? Load<DRDailyShop>(goods->shop_id()) : Row<DRDailyShop>();
  return row && goods->buy_count() < row->Chance;
}

// The upgrade row of the present level holds the cost of the next step, and both gold and food
// must suffice. With LvLimit 50, a pet at 49 can be raised and one at 50 cannot.
bool PetUpLevelRedDot(const proto::inventory::Pet& pet) {
  const auto row = Load<DRPet>(pet.pet_id());
  const auto step = Load<DRPetUpgrade>(pet.level());
  return row && step && pet.level() > 0 && pet.level() < row->LvLimit &&
         Global<Wallet>()->gold >= step->Gold && Pets::PetFood() >= step->Food;
}

// An idle pet could be fielded, or any pet raised.
bool PetInfoRedDot(int32_t) {
  const auto& info = *Global<Pets>().PetInfo;
  return std::ranges::any_of(info.pets(), [&](const auto& entry) {
    const auto& pet = entry.second;
    // Once a pet is in battle, idle pets no longer count and only an affordable upgrade lights the
    // dot.
    return (!info.battle_pet().battle() && !pet.support() && !pet.battle()) || PetUpLevelRedDot(pet);
  });
}

bool PetIsSupport(int32_t) {
  const auto& info = *Global<Pets>().PetInfo;
  // The bool adds 1 when a pet is in battle, so that pet is not counted as one for the support
  // slots: then one more pet than kSupportSlots is needed.
  return info.support_list_size() < Pets::kSupportSlots &&
         info.pets_size() >= Pets::kSupportSlots + info.battle_pet().battle();
}

// Three sources share this dot: tickets for a single draw, a waiting month card reward and the
// first item of the pet shop.
bool PetRecuit(int32_t) {
  return HasTickets(StoreType::PetChip, 1) || Global<MonthCards>().RewardWaits(MonthCardType::Pet) ||
         FirstSlotIsOnSale(Global<Shop>().ShopInfo->pet_daily_shop());
}

// In both merge rules an argument above 0 asks for the one-key merge only.
bool PetSynRedDot(int32_t type) {
  return Global<Pets>().IsSynPet() || (type <= 0 && !Global<Pets>().InspectPet1().empty());
}

bool ChipSynRedDot(int32_t type) {
  return Global<HeroChips>().IsSynChip() || (type <= 0 && !Global<HeroChips>().InspectChip().empty());
}

// Unlike the accessories' rule, an argument below 1 does not ask about all slots: a negative one
// is read as slot 0. To ask about all, use ChipInfoRedDot.
bool ChipEquipAndReplaceRedDot(int32_t slot) {
  const auto& chips = Global<HeroChips>();
  const ChipPtr worn = chips.GetAllChipEquipList().Get(std::max(slot, 0));
  // With nothing worn in the slot, any chip on the equip list is enough.
  if (!worn) return !chips.GetChipEquipList().empty();
  return std::ranges::any_of(chips.GetChipReplaceList(*worn), [&](const ChipPtr& other) {
    // Strictly higher, so a chip of the same QualityLv does not light the dot.
    return other->Table->QualityLv > worn->Table->QualityLv;
  });
}

// Goes through the slots itself, because the single-slot check has no argument that stands for all
// of them.
bool ChipInfoRedDot(int32_t) {
  for (int32_t slot = 1; slot <= kChipSlots; ++slot)
    if (ChipEquipAndReplaceRedDot(slot)) return true;
  return false;
}

bool ChipMarketRedDot(int32_t) {
  return Global<MonthCards>().RewardWaits(MonthCardType::Chip) ||
         FirstSlotIsOnSale(Global<Shop>().ShopInfo->chip_daily_shop());
}

}  // namespace

RED_DOT_RULES({RedDotType::Role, RoleRedDot}, {RedDotType::TeamPlace, TeamPlaceRedDot},
              {RedDotType::SecretKeyTask, SecretKeyTaskRedDot, Function::WeaponSeal},
              {RedDotType::RoleRecruit, RoleRecruitRedDot, Function::RoleRecruitment},
              {RedDotType::ChipRecruit, ChipRedDot, Function::RoleFragment},
              {RedDotType::PetInfo, PetInfoRedDot, Function::Pet},
              {RedDotType::PetSupport, PetIsSupport, Function::Pet},
              {RedDotType::PetRecruit, PetRecuit, Function::Pet},
              {RedDotType::PetSyn, PetSynRedDot, Function::Pet},
              {RedDotType::ChipInfo, ChipInfoRedDot, Function::Chip},
              {RedDotType::ChipEquipAndReplace, ChipEquipAndReplaceRedDot},
              {RedDotType::ChipSyn, ChipSynRedDot, Function::Chip},
              {RedDotType::ChipMarket, ChipMarketRedDot, Function::Chip});
