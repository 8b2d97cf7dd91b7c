/*
 * Keeps the store's prices and turns them into texts for the screens. QueryGoogleProduct gathers
 * the product ids of two tables, hands them to the host and waits on `asked`, which Arrived or
 * Refused clears. Arrived swaps in a whole new set of prices, and lookups then go by the id that
 * GetPayID gives for the channel. Without a price from the store, the table's own number is shown.
 */
#include "platform/store_products.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

#include "engine/core/text.h"
#include "framework/enumerations/shop.h"
#include "platform/analytics_payloads.h"
#include "platform/native_bridge.h"
#include "protocol/flat_json.h"
#include "tables/gift_pack_tables.h"
#include "tables/pass_tables.h"
#include "tables/pet_tables.h"
#include "tables/shop_tables.h"
#include "util/contains.h"
#include "util/debugger.h"
#include "util/table.h"

namespace {

StoreProduct ShopRow(int32_t id) {
  const auto row = Utils::Table::Load<DRShop>(id);
  return row ? ChannelLogic::ProductOf(*row) : StoreProduct();
}

GooglePrice ReadPrice(const TextMap& product) {
  const std::string text = product.Get("Price");
  GooglePrice price{.CurrencyCode = product.Get("CurrencyCode"), .CurrencyPrice = text};
  // JSON null arrives here as the text "null", since ReadTexts gives what is no string as it
  // stands.
  if (price.CurrencyCode == "null") price.CurrencyCode.clear();
  if (!engine::Parse(text, price.price)) price.price = Utils::Game::ParaeCurrencyPrice(text);
  // ParaeCurrencyPrice gives 0 for a text without a number, so the search for a digit tells "0.00"
  // from such a text. The throw ends Arrived's reading: one bad price leaves all the old ones in
  // place.
  if (!std::isfinite(price.price) || price.price < 0 || text.find_first_of("0123456789") == text.npos)
    throw std::runtime_error("the price of " + product.Get("ProductID") + " is no number");
  // A bare "4.99" with the code EUR is shown as "EUR 4.99"; "€4.99" names its currency already and
  // stays.
  const bool bare = text.find_first_not_of("0123456789.,") == text.npos;
  if (bare && !price.CurrencyCode.empty()) price.CurrencyPrice = price.CurrencyCode + " " + text;
  return price;
}

// The mark before the cents, or npos: one with three digits behind it makes thousands readable.
size_t CentsOf(const std::string& number) {
  const size_t last = number.find_last_of(".,");
  // "2,345.50": 8 characters less position 5 is 3, so the mark stands before cents. "2,345": 5
  // less 1 is 4, so npos.
  return last != number.npos && number.size() - last != 4 ? last : number.npos;
}

std::string StorePriceOf(const std::string& product) {
  return App::State<StorePrices>().Of(product).CurrencyPrice;
}

bool SoldForMoney(const DRShop& row) {
  return Contains(row.CurrencyType, int32_t(Const::TableDefine::CurrencyType::Money));
}

std::string Shown(const std::string& product, float price, bool dollars) {
  const std::string own = StorePriceOf(product);
  if (!own.empty()) return own;
  return (dollars ? "$" : "") + engine::ToText(price);
}

}  // namespace

void StorePrices::Refused(const std::string& why) {
  App::State<StorePrices>().asked = false;
  LogWarning("QueryGoogleProductFail :" + why);
}
void StorePrices::Arrived(const std::string& json) {
  auto& self = App::State<StorePrices>();
  // Cleared before the text is looked at, so that an empty or unreadable answer ends the wait too.
  self.asked = false;
  Utils::Debugger::Log("prices: " + json);
  if (json.empty()) return;
  try {
    const TextMap answer = ReadTexts(json);
    if (!answer.Has("Products")) throw std::runtime_error("no Products");
    decltype(self.prices) prices;
    for (auto& text : ReadList(answer.Get("Products"))) {
      const TextMap product = ReadTexts(text);
      const std::string id = product.Get("ProductID");
      if (prices.Has(id))
        LogWarning(id + " 重复");
      else
        prices.Set(id, ReadPrice(product));
    }
    self.prices = std::move(prices);
  } catch (const std::exception& e) {  // the prices known before stay
    LogError(std::string("The store's prices cannot be read: ") + e.what());
  }
}

namespace ChannelLogic {

StoreProduct ProductOf(const DRShop& row) {
  return {row.Id, row.Name, row.Price, Utils::Game::GetPayID(row)};
}
StoreProduct ProductOf(const DRMonth& row) {
  return {row.Id, std::to_string(row.Id), row.Price, Utils::Game::GetPayID(row)};
}
StoreProduct ProductOf(const DRLimitGift& row) { return ShopRow(row.ShopID); }
// Price of a gift bag holds the id of a shop row, not an amount.
StoreProduct ProductOf(const DRGiftBag& row) { return ShopRow(row.Price); }
StoreProduct ProductOf(const DRBank& row) { return ShopRow(row.ShopID); }
StoreProduct ProductOf(const DRPet& row) {
  const int32_t* shop = row.ActivateExpend.Find(1);
  return shop ? ShopRow(*shop) : StoreProduct{0, "pet", 0, ""};
}

Task<> QueryGoogleProduct() {
  if (!OnChannel(PlatformType::Google) && !OnChannel(PlatformType::IOS)) co_return;
  std::string products;
  auto add = [&](const std::string& id) {
    if (!id.empty()) products += (products.empty() ? "" : ",") + id;
  };
  for (auto& row : Utils::Table::LoadAll<DRShop>()) add(Utils::Game::GetPayID(row));
  for (auto& row : Utils::Table::LoadAll<DRMonth>()) add(Utils::Game::GetPayID(row));
  // Set before the call: if the host answers within it, Arrived's false must not be overwritten,
  // or the loop would run its full five seconds.
  App::State<StorePrices>().asked = true;
  CallHost("QueryGoogleProduct", {products});
  // After the limit `asked` stays true, but Arrived still takes an answer that comes later.
  const double latest = Now().game + 5;
  while (App::State<StorePrices>().asked && Now().game <= latest) co_await NextStep();
}

void SetPayProduct(const std::string& googleID, const std::string& shopName, const std::string& orderId) {
  CallHost("SetPayProduct",
           {engine::WriteRecord(ShuShuEvent::SetPayProductData(googleID, shopName, orderId))});
}

}  // namespace ChannelLogic

namespace Utils::Game {

std::string GetPayID(const DRShop& row) { return OnChannel(PlatformType::IOS) ? row.IOSId : row.GoogleId; }
std::string GetPayID(const DRMonth& row) { return OnChannel(PlatformType::IOS) ? row.IosId : row.GoolePayID; }

std::string GetCurrencyCode(const DRShop& row) {
  return App::State<StorePrices>().Of(GetPayID(row)).CurrencyCode;
}
std::string GetCurrencyCode(const DRMonth& row) {
  return App::State<StorePrices>().Of(GetPayID(row)).CurrencyCode;
}

std::string GetGoodsPrice(const DRShop& row) { return Shown(GetPayID(row), row.Price, SoldForMoney(row)); }
std::string GetGoodsPrice(const DRMonth& row) { return Shown(GetPayID(row), row.Price, true); }

// With "US$2,345.50" and 2: number is "2,345.50", cents is 5, the product prints as "4691.00",
// gets a comma at 1, and comes back as "US$4,691.00".
std::string TimesPrice(const std::string& price, double factor) {
  constexpr const char* kDigits = "0123456789";
  const size_t begin = price.find_first_of(kDigits);
  if (begin == price.npos) return "";
  const std::string number = price.substr(begin, price.find_last_of(kDigits) + 1 - begin);
  const size_t cents = CentsOf(number);
  std::string result(32, ' ');
  result.resize(size_t(std::snprintf(result.data(), result.size(), "%.*f", cents == number.npos ? 0 : 2,
                                     ParaeCurrencyPrice(number) * factor)));
  size_t whole = result.size();
  // The point that snprintf wrote gives way to the price's own mark, so "2.345,50 €" keeps its
  // comma. From here on whole is the end of the whole part.
  if (cents != number.npos) result[whole -= 3] = number[cents];
  // The thousands are marked as in the price.
  if (const size_t mark = number.find_first_not_of(kDigits); mark < std::min(cents, number.size()))
    for (const auto text = number.substr(mark, number.find_first_of(kDigits, mark) - mark); whole > 3;)
      result.insert(whole -= 3, text);
  return price.substr(0, begin) + result + price.substr(begin + number.size());
}

// Scales the store's text of one product: if the nearest row costs 5 in the table and shows
// "¥800", 10 dollars become "¥1600". Of two equally near rows the first is kept, and rows at 0 are
// passed over because like->Price divides.
std::string MoneyText(double dollars) {
  const DRShop* like = nullptr;  // the product whose price is nearest
  const auto distance = [dollars](const DRShop& row) { return std::abs(row.Price - dollars); };
  for (const DRShop& row : Table::LoadAll<DRShop>())
    if (row.Price > 0 && SoldForMoney(row) && !StorePriceOf(GetPayID(row)).empty() &&
        (!like || distance(row) < distance(*like)))
      like = &row;
  return like ? TimesPrice(GetGoodsPrice(*like), dollars / like->Price) : "$" + engine::ToText(dollars, 2);
}

double ParaeCurrencyPrice(const std::string& text) {
  // The number with its marks; some languages group by blanks, of which there are several.
  std::string number;
  const std::u32string all = engine::Decode(text);
  for (size_t i = 0; i < all.size(); ++i) {
    const bool digit_next = i + 1 < all.size() && all[i + 1] >= '0' && all[i + 1] <= '9';
    if (all[i] >= '0' && all[i] <= '9')
      number += char(all[i]);
    else if (number.empty())
      continue;
    else if (digit_next && (all[i] == '.' || all[i] == ','))
      number += '.';
    else if (!digit_next ||
             std::u32string_view(U" '\u00a0\u2009\u202f").find(all[i]) == std::u32string_view::npos)
      break;
  }
  // Both marks are '.' by now. "2,345.50" has become "2.345.50"; only the mark at 5 survives,
  // which gives 2345.50, while "2,345" loses its mark and gives 2345.
  const size_t cents = CentsOf(number);
  std::string plain;
  for (size_t i = 0; i < number.size(); ++i)
    if (number[i] != '.' || i == cents) plain += number[i];
  return engine::ParseOr0<double>(plain);
}

}  // namespace Utils::Game
