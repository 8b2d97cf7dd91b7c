/*
 * Keeps the player's amounts in step with the server's messages and answers questions about them.
 * ReadChanges turns a message into a list of keys and values, and updateWallet stores these as new
 * totals, in the purse for the keys of kPurse and in the bag for the rest, then raises the events.
 * The count queries, item lists and cost checks read the same purse and bag.
 */
#include "data/wallet.h"

#include "app/player_notes.h"
#include "engine/core/text.h"
#include "framework/constants.h"
#include "protocol/flat_json.h"
#include "tables/item_tables.h"
#include "ui/framework/open_ui.h"

using Const::TableDefine::CurrencyType;
using Const::TableDefine::ItemType;

namespace {

// What stands in the purse, by the server's keys. Everything else is an item of the bag.
struct PurseRow {
  std::string_view key;
  int64_t UserWallet::*amount;
  int32_t mask;  // 0: the bar does not show it
};
constexpr PurseRow kPurse[] = {
    {"level", &UserWallet::level, ReceiveInfo::LevelUpMask},
    {"201001", &UserWallet::energe, ReceiveInfo::PowerMask},
    {"202001", &UserWallet::exp, ReceiveInfo::MaskExp},
    {"203001", &UserWallet::gem, ReceiveInfo::GemsMask},
    {"204001", &UserWallet::gold, ReceiveInfo::GoldMask},
    {"209002", &UserWallet::food, 0},
};
const PurseRow* FindInPurse(std::string_view key) {
  for (auto& row : kPurse)
    if (row.key == key) return &row;
  return nullptr;
}

struct Change {
  std::string key;
  int64_t value;
};
// All or nothing: one amount that does not read must not leave half of the message behind.
std::vector<Change> ReadChanges(const std::string& payload) {
  TextMap values = ReadTexts(payload);
  // The amounts may be wrapped as text in content. If that text yields nothing, the outer values
  // are used, and content is skipped below.
  if (const std::string content = values.Get("content"); !content.empty())
    if (TextMap inner = ReadTexts(content); !inner.empty()) values = std::move(inner);
  std::vector<Change> changes;
  for (auto& [key, text] : values) {
    if (key == "content" || key == "sence" || key == "change") continue;  // the reason, the differences
    int32_t id;
    int64_t value;
    if (!engine::Parse(text, value) || !(key == "level" || engine::Parse(key, id)))
      throw std::runtime_error("wallet: " + key + " does not read");
    changes.push_back({key, value});
  }
  return changes;
}

}  // namespace

void Wallet::updateWallet(const std::string& payload) {
  Amounts changed;
  bool shown = false;
  for (auto& [key, value] : ReadChanges(payload)) {
    // The key level reads as 0 and so stays out of changed; listeners of OnItems do not hear of
    // it.
    const int32_t id = engine::ParseOr0(key);
    if (id) changed.Set(id, value);
    if (auto* row = FindInPurse(key)) {
      (*purse_).*row->amount = value;
      ReceiveInfo->AddMask(row->mask);
      shown |= row->mask != 0;
    } else if (value <= 0) {
      bag_->Erase(id);
    } else if (Utils::Table::Load<DRItem>(id)) {
      // A bag count has 32 bits, so 3000000000 is stored as 2147483647.
      bag_->Set(id, int32_t(std::min<int64_t>(value, INT32_MAX)));
    }
  }
  // Both events come after the loop, so listeners see the whole message applied.
  if (shown && ReceiveInfo->Immediately) WalletUpdate.Raise(*purse_);
  ItemChangeUpdate.Raise(changed);
}

// One message makes one call, however many of the ids it names.
void Wallet::OnItems(Owner owner, IntList ids, std::function<void()> call) {
  ItemChangeUpdate.Add(std::move(owner),
                       [ids = std::move(ids), call = std::move(call)](const Amounts& changed) {
                         if (std::any_of(ids.begin(), ids.end(), [&](int32_t id) { return changed.Has(id); }))
                           call();
                       });
}

void Wallet::RefreshWalle() {
  if (ReceiveInfo->GetInfo(0)) WalletUpdate.Raise(*purse_);
}

int32_t Wallet::GetItemCount(int32_t id) const { return bag_->Get(id); }
int64_t Wallet::GetAllTypeItemCount(int32_t id) const {
  const auto item = Utils::Table::Load<DRItem>(id);
  if (!item) return 0;
  if (item->Type == int32_t(ItemType::Diamond)) return purse_->gem;
  if (item->Type == int32_t(ItemType::Gold)) return purse_->gold;
  return GetItemCount(id);
}

// updateWallet stores only ids that have a row in the item table; the filters below rely on that
// when they read Table.
std::vector<ItemModel> Wallet::ItemList() const {
  std::vector<ItemModel> all;
  for (auto& [id, count] : *bag_) all.push_back({Utils::Table::Load<DRItem>(id), count});
  return all;
}
std::vector<ItemModel> Wallet::GetOptionalItemBox() const {
  auto boxes = ItemList();
  std::erase_if(boxes, [](auto& item) { return item.Table->Type != int32_t(ItemType::OptionalBox); });
  return boxes;
}
std::vector<ItemModel> Wallet::GetEquipUpLevelItems(bool isGem) {
  auto page = ItemList();
  std::erase_if(page, [&](auto& item) {
    return isGem ? item.Table->Type != int32_t(ItemType::Gem) : item.Table->IsShow != 1;
  });
  // What was there at the first look is not new.
  if (isGem && seen_gems_->empty())
    for (auto& gem : page) seen_gems_->insert(gem.Table->Id);
  // Gems go by quality from the highest, then Part upwards, then SkillId downwards; other items by
  // quality and then Id, both downwards. The minus signs do this: -5 sorts before -3, so quality 5
  // comes first.
  auto place = [isGem](const ItemModel& item) {
    const DRItem& row = *item.Table;
    return isGem ? std::tuple(-row.Quality, row.Part, -row.SkillId) : std::tuple(-row.Quality, -row.Id, 0);
  };
  std::stable_sort(page.begin(), page.end(), [&](auto& a, auto& b) { return place(a) < place(b); });
  return page;
}

// This is not a silent test: a shortage also raises the tip.
bool Wallet::CheckDiamondCost(int64_t cost) const {
  if (purse_->gem >= cost) return true;
  App::State<PlayerNotes>().Tip.Raise("DiamondNotEnough_Title", true);
  return false;
}

// For gold and diamonds the given itemId is replaced, so that the row loaded below is the
// currency's own. With 300 required and 120 held, the screen gets 180 as the shortage. The
// callback goes to that screen and is not called here, even when there is enough.
bool Wallet::IsEnoughCurrency(CurrencyType type, int64_t require, int32_t itemId,
                              std::function<void()> callback, bool isOpen) const {
  int64_t held;
  if (type == CurrencyType::Item)
    held = GetItemCount(itemId);
  else if (type == CurrencyType::Gold)
    held = purse_->gold, itemId = Const::GoldID;
  else if (type == CurrencyType::Diamond)
    held = purse_->gem, itemId = Const::DiamondID;
  else
    return false;
  if (held >= require) return true;
  const auto item = Utils::Table::Load<DRItem>(itemId);
  if (isOpen && item && !item->GetWay.empty())
    Utils::UI::OpenUI("UIMaterialDeficiency",
                      Utils::UIParameter::UIMaterialDeficiency{item, require - held, std::move(callback)});
  return false;
}
