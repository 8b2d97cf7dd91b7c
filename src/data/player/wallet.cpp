/*
 * Keeps the amounts the server reports and passes each change on to the rest of the game. A
 * message is parsed whole, then every amount is stored in the purse or the bag, and only then do
 * the analytics report, the purse bar, the item listeners and the red dots run, so all of them
 * read the new state. The purse table makes the same split for questions: GetItemCount looks there
 * first and turns to the bag otherwise. The price checks only compare and open a tip or a screen;
 * they deduct nothing.
 */
#include "data/player/wallet.h"

#include "data/core/ask.h"
#include "data/player/energy.h"
#include "data/player/red_dots.h"
#include "data/player/wallet_report.h"
#include "engine/core/text.h"
#include "framework/constants.h"
#include "framework/enumerations/items.h"
#include "framework/enumerations/shop.h"
#include "framework/open_ui.h"
#include "framework/tips.h"
#include "inventory.pb.h"
#include "protocol/flat_json.h"
#include "tables/item_tables.h"
#include "tables/saturate.h"

using Const::TableDefine::CurrencyType;
using Const::TableDefine::ItemType;

namespace {

constexpr int32_t kLevel = Const::Common::NullInt;  // it is no item

// What stands in the purse. Everything else is an item of the bag.
struct PurseRow {
  int32_t id;
  int64_t UserWallet::* amount;
  int32_t mask;  // 0: the bar does not show it
};
// The member pointers let one loop write any of these fields and GetItemCount read them. A row
// here keeps an amount of 0 as a value, whereas a bag item with 0 is erased.
constexpr PurseRow kPurse[] = {
    {kLevel, &UserWallet::level, ReceiveInfo::LevelUpMask},
    {Const::EnergyID, &UserWallet::energe, ReceiveInfo::PowerMask},
    {Const::ExpID, &UserWallet::exp, ReceiveInfo::MaskExp},
    {Const::DiamondID, &UserWallet::gem, ReceiveInfo::GemsMask},
    {Const::GoldID, &UserWallet::gold, ReceiveInfo::GoldMask},
    {Const::FoodId, &UserWallet::food, 0},
};
const PurseRow* FindInPurse(int32_t id) {
  for (auto& row : kPurse)
    if (row.id == id) return &row;
  return nullptr;
}

// Dots that depend on how many of an item the player has.
constexpr std::pair<int32_t, RedDotType> kItemDots[] = {
    {Const::GoldID, RedDotType::Talent},           {Const::DemonCrystalID, RedDotType::Talent},
    {Const::RecruitCard, RedDotType::RoleRecruit}, {Const::SoulCoinID, RedDotType::ChipRecruit},
    {Const::PlacementItemId, RedDotType::Lab},
};
void UpdateItemDots(const Wallet::Amounts& changed) {
  for (auto& [id, type] : kItemDots)
    if (changed.Has(id)) UpdateRedHot(type);
  // An id without a table row counts as no shop currency. The dot is refreshed once, however many
  // keys or currencies changed.
  const bool shop_currency = std::ranges::any_of(changed, [](auto& entry) {
    const auto item = Utils::Table::Load<DRItem>(entry.first);
    return item &&
           (ItemType(item->Type) == ItemType::BoxKey || ItemType(item->Type) == ItemType::VoidStoreCurrency);
  });
  if (shop_currency) UpdateRedHot(RedDotType::FestivalActivity);
}

// Turns text pairs into numbers: "level" → "7" and "5001" → "30" become kLevel → 7 and 5001 → 30.
// One key or value that does not parse throws, so the caller gets all amounts or none.
Wallet::Amounts ReadAmounts(const TextMap& texts) {
  Wallet::Amounts amounts;
  for (auto& [key, text] : texts) {
    // When the message itself is the list, these keys stand among the ids and would fail to parse.
    if (key == "content" || key == "sence" || key == "change") continue;
    // For "level" the id is not parsed and keeps this starting value.
    int32_t id = kLevel;
    int64_t value;
    if ((key != "level" && !engine::Parse(key, id)) || !engine::Parse(text, value))
      throw std::runtime_error("wallet: " + key + " does not read");
    amounts.Set(id, value);
  }
  return amounts;
}
Wallet::Amounts ReadAmounts(const std::string& json) {
  return json.empty() ? Wallet::Amounts() : ReadAmounts(ReadTexts(json));
}

}  // namespace

void Wallet::updateWallet(const std::string& payload) {
  // Everything is read first: an amount that does not read must not leave half of the message behind. The
  // amounts stand in "content", with the differences and the reason beside it, or are the message.
  const TextMap message = ReadTexts(payload);
  Amounts amounts = ReadAmounts(message.Get("content"));
  if (amounts.empty()) amounts = ReadAmounts(message);

  // Counted only once the amounts have been read, so a message that throws does not make
  // TakeAnswer refuse an answer.
  ++changes_;
  // A copy, because the loop overwrites the fields that the report and the food check compare
  // with.
  const UserWallet before = *purse_;
  int32_t shown = 0;
  for (auto& [id, value] : amounts)
    if (auto* row = FindInPurse(id)) {
      (*purse_).*row->amount = value;
      ReceiveInfo->AddMask(row->mask);
      shown |= row->mask;
    } else if (value <= 0) {
      // An item used up leaves the bag, so ItemList does not return it with a count of 0.
      bag_->Erase(id);
    } else if (Utils::Table::Load<DRItem>(id)) {
      // Only ids with a table row get in, because the pages below read the row of each entry
      // without a check.
      bag_->Set(id, Saturate(value));
    }
  const bool first = !std::exchange(*known_, true);
  // The differences are read in here, after the amounts are stored, since nothing but the report
  // uses them.
  Guard("wallet report", [&] {
    ReportWallet(amounts, ReadAmounts(message.Get("change")), message.Get("sence"), before, first);
  });

  // `shown` holds the bits of this message alone: one that changes just food or bag items raises
  // nothing here.
  if (shown && ReceiveInfo->Immediately) WalletUpdate.Raise(*purse_);
  if (purse_->food < before.food) RefreshWalle();  // pets were fed, and no reward will follow
  // The report has used the level by now; item listeners must not take its key for an item.
  amounts.Erase(kLevel);
  ItemChangeUpdate.Raise(amounts);
  UpdateItemDots(amounts);
}

// If Changes() was 5 when the caller asked and a push has made it 6, the answer is refused. An
// answer that is taken counts as well, so of two asked at the same count only the first is used.
bool Wallet::TakeAnswer(const std::string& amounts, int64_t changesWhenAsked) {
  if (changesWhenAsked != changes_) return false;
  updateWallet(amounts);
  return true;
}

void Wallet::OnItems(Owner owner, IntList ids, std::function<void()> call) {
  ItemChangeUpdate.Add(std::move(owner),
                       [ids = std::move(ids), call = std::move(call)](const Amounts& changed) {
                         // One hit is enough, so `call` runs once per message even if several of
                         // its ids changed.
                         if (std::any_of(ids.begin(), ids.end(), [&](int32_t id) { return changed.Has(id); }))
                           call();
                       });
}

void Wallet::RefreshWalle() {
  if (ReceiveInfo->GetInfo(0)) WalletUpdate.Raise(*purse_);
}

int64_t Wallet::GetItemCount(int32_t id) const {
  auto* row = FindInPurse(id);
  return row ? (*purse_).*row->amount : bag_->Get(id);
}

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
  // The material page goes by IsShow alone and does not look at the type.
  std::erase_if(page, [&](auto& item) {
    return isGem ? item.Table->Type != int32_t(ItemType::Gem) : item.Table->IsShow != 1;
  });
  // What was there at the first look is not new. The 0 stands for that look: he may have had none.
  if (isGem && seen_gems_->insert(0).second)
    for (auto& gem : page) seen_gems_->insert(gem.Table->Id);
  // Tuples compare from left to right, and a negated field sorts high values first: quality 5
  // gives -5 and comes before quality 4 with -4. The id at the end settles ties between gems.
  auto place = [isGem](const ItemModel& item) {
    const DRItem& row = *item.Table;
    return isGem ? std::tuple(-row.Quality, row.Part, -row.SkillId, row.Id)
                 : std::tuple(-row.Quality, -row.Id, 0, 0);
  };
  std::sort(page.begin(), page.end(), [&](auto& a, auto& b) { return place(a) < place(b); });
  return page;
}

bool Wallet::CheckDiamondCost(int64_t cost) const {
  if (purse_->gem >= cost) return true;
  Utils::UI::OpenUITips("DiamondNotEnough_Title", true);
  return false;
}

bool Wallet::IsEnoughCurrency(CurrencyType type, int64_t require, int32_t itemId,
                              std::function<void()> callback, bool isOpen) const {
  // Gold and Diamond override the caller's `itemId`. A type other than these and Item gets false
  // without a screen.
  if (type == CurrencyType::Gold)
    itemId = Const::GoldID;
  else if (type == CurrencyType::Diamond)
    itemId = Const::DiamondID;
  else if (type != CurrencyType::Item)
    return false;
  const int64_t held = GetItemCount(itemId);
  if (held >= require) return true;
  const auto item = Utils::Table::Load<DRItem>(itemId);
  // The screen needs a row that names a way to get the item; without one the caller just gets
  // false. With 30 held and 50 required, it is handed 20.
  if (isOpen && item && !item->GetWay.empty())
    Utils::UI::OpenUI("UIMaterialDeficiency",
                      Utils::UIParameter::UIMaterialDeficiency{item, require - held, std::move(callback)});
  return false;
}

// The bag is not touched here. True means that an answer came; the new counts come through
// updateWallet.
Task<bool> Wallet::RpcUsingItem(int32_t box, int32_t count, int32_t chosen) {
  proto::inventory::ReqItemAction request;
  request.set_action(proto::inventory::ITEM_USING);
  request.mutable_item()->set_item_id(box);
  request.mutable_item()->set_num(count);
  request.set_extra(std::to_string(chosen));
  const auto answer = co_await AskText({"rpc_using_item", request, true});
  co_return answer.has_value();
}
