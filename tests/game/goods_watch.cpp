/*
 * Checks a press against the goods shown beside its button. Look() must come before the press: it
 * stores the rows of item cells and all that the server says the player owns. Unlisted() then
 * takes stock again, allows for the price, and asks whether the gain is a sum of whole rows. It
 * also strikes the price from the stored rows, so each press needs a Look() of its own.
 */
#include "game/goods_watch.h"

#include "engine/core/text.h"
#include "engine/ui/list_view.h"
#include "framework/constants.h"
#include "framework/enumerations/items.h"
#include "game/finger.h"
#include "game/whole_game.h"
#include "inventory.pb.h"
#include "localserver/wallet.h"
#include "tables/item_tables.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/widgets/item_look.h"
#include "util/contains.h"
#include "util/table.h"
#include "util/text.h"

using namespace proto::inventory;

namespace {

// What comes out of it is up to chance, or depends on how far he has come.
bool IsOpenedOnArrival(int32_t id) {
  // An OptionalBox is excepted even if it has a DropId, so a row with one is still compared.
  const auto item = Utils::Table::Load<DRItem>(id);
  return item && (item->DropId > 0 || item->Type == int32_t(Const::TableDefine::ItemType::IdleGold)) &&
         item->Type != int32_t(Const::TableDefine::ItemType::OptionalBox);
}

// Cuts the constant off, "OnClickView(Gem)" to "OnClickView", and climbs from the button itself to
// the nearest object with a component whose class has that action.
const Object* HandlingObject(const Object& button, const std::string& handler) {
  const std::string name = handler.substr(0, handler.find('('));
  for (const Object* o = &button; o; o = o->parent())
    for (const auto& component : o->components())
      if (const auto* entry = component->FindClass())
        if (Contains(entry->actions(), name, &engine::Action::name)) return o;
  return nullptr;
}

// Whether `sum` is made up of whole lists, each taken once.
bool IsSumOf(std::span<const std::map<int32_t, int64_t>> lists, const std::map<int32_t, int64_t>& sum) {
  // Tries each list taken, then left out. For lists {A:2} and {A:1, B:1} and the sum {A:1, B:1},
  // taking the first leaves A at -1, so it is skipped, and the second leaves nothing.
  if (sum.empty()) return true;
  if (lists.empty()) return false;
  auto rest = sum;
  for (const auto& [id, count] : lists.front()) rest[id] -= count;
  // Entries at zero must go, as an empty rest is what marks a full match. An id that the sum lacks
  // starts at 0, turns negative and rules the list out.
  std::erase_if(rest, [](const auto& entry) { return entry.second == 0; });
  const bool fits = std::ranges::all_of(rest, [](const auto& entry) { return entry.second > 0; });
  return (fits && IsSumOf(lists.subspan(1), rest)) || IsSumOf(lists.subspan(1), sum);
}

std::string Describe(const std::map<int32_t, int64_t>& goods) {
  std::string text;
  for (const auto& [id, count] : goods)
    text += (text.empty() ? "" : ", ") + std::to_string(count) + " × " +
            Utils::Text::GetLanguageText(LookOf(id).name);
  return text;
}

}  // namespace

GoodsWatch::Goods GoodsWatch::Owned() {
  Goods all;
  game_.OnServer([&](localserver::CallContext& call) {
    // The wallet comes first because it assigns, while the pieces below add to what is there. Keys
    // that are not numbers parse to 0 and are skipped.
    for (const auto& [key, amount] : call.player.Get<localserver::Wallet>().amounts)
      if (const int32_t id = engine::ParseOr0(key)) all[id] = amount;
    for (const auto& [uid, piece] : call.player.Get<localserver::Pieces<InventoryEquip>>().all)
      ++all[piece.cid()];
    for (const auto& [uid, chip] : call.player.Get<localserver::Pieces<MechaChip>>().all) ++all[chip.cid()];
    for (const auto& [uid, pet] : call.player.Get<RspPetAction>().pets()) ++all[pet.pet_id()];
    const auto& heroes = call.player.Get<RoleList>();
    for (const auto& [id, hero] : heroes.list())
      if (hero.active()) ++all[engine::ParseOr0(id)];
    for (const int32_t skin : heroes.unlockedskins()) ++all[skin];
  });
  return all;
}

// What the class that handles the press shows in cells, row by row. Cells in a list of its own belong to that
// list's entries.
std::vector<GoodsWatch::Goods> GoodsWatch::ListsBeside(const Widget& button) {
  // Cells with the same parent form one row, and equal ids in it add up: 50 and 20 become 70. Rows
  // are ordered by address, which does not matter to IsSumOf().
  std::map<const Object*, Goods> lists;
  if (const Object* part = HandlingObject(*button.object(), button.Handler()))
    for (const auto* cell : part->AllBelow<ItemCommonPrefab>(false))
      if (const auto* list = cell->object().FindAbove<engine::ListView>();
          cell->data && cell->data->count > 0 && (!list || list == part->FindAbove<engine::ListView>()))
        lists[cell->object().parent()][cell->data->modelid] += cell->data->count;
  std::vector<Goods> all;
  for (auto& [row, goods] : lists) all.push_back(std::move(goods));
  return all;
}

// Call it right before the press, as whatever arrives in between is counted as brought by it.
void GoodsWatch::Look(const Widget& button) {
  lists_ = ListsBeside(button);
  before_ = Owned();
}

std::string GoodsWatch::Unlisted(const IntMap& spent) {
  const Goods price(spent.begin(), spent.end());
  // A row equal to the price shows the cost, not goods. If no other row is left, there is nothing
  // to compare.
  std::erase(lists_, price);
  if (lists_.empty()) return "";
  // Gain is what is owned now, plus the price, minus what was owned before: 120 gems after paying
  // 30 from 100 make 50. What shrank beyond the price drops out.
  Goods come = Owned();
  for (const auto& [id, count] : price) come[id] += count;
  for (const auto& [id, count] : before_) come[id] -= count;
  std::erase_if(come, [](const auto& entry) { return entry.second <= 0; });
  // Energy also comes back by itself.
  if (std::ranges::none_of(lists_, [](const Goods& list) { return list.contains(Const::EnergyID); }))
    come.erase(Const::EnergyID);
  // A press that brings nothing passes too, even beside filled rows.
  if (come.empty() || IsSumOf(lists_, come)) return "";
  std::string listed;
  for (const Goods& list : lists_) {
    // One such item in any row ends the comparison, since its contents cannot be told from the
    // row.
    if (std::ranges::any_of(list, [](const auto& entry) { return IsOpenedOnArrival(entry.first); }))
      return "";
    listed += "[" + Describe(list) + "] ";
  }
  return "brings " + Describe(come) + ", where it lists " + listed;
}
