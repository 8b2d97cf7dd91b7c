#pragma once
// What is sold for real money: which product of the store a table row stands for, and what the store asks for
// it in the player's currency.
#include <string>

#include "engine/core/ordered_map.h"
#include "framework/base.h"

struct DRShop;
struct DRMonth;
struct DRLimitGift;
struct DRGiftBag;
struct DRBank;
struct DRPet;

// As the store tells it. Unknown products have no price and empty texts.
struct GooglePrice {
  double price = 0;
  std::string CurrencyCode;
  std::string CurrencyPrice;  // as it is shown
};

// Lives as long as the run; each answer of the store replaces all prices.
struct StorePrices {
  engine::OrderedMap<std::string, GooglePrice> prices;
  bool asked = false;  // the answer is still to come

  GooglePrice Of(const std::string& product) const { return prices.Get(product); }
  static void Arrived(const std::string& json);
  static void Refused(const std::string& why);
};

// What analytics calls a thing for sale. Without a GoogleID it is not sold by the store.
struct StoreProduct {
  int32_t Id = 0;
  std::string Name;
  float Price = 0;  // of the table, in dollars
  std::string GoogleID;
};

namespace ChannelLogic {

// Any row that can be sold. Offers name a row of the shop, which may be missing.
StoreProduct ProductOf(const DRShop& row);
StoreProduct ProductOf(const DRMonth& row);
StoreProduct ProductOf(const DRLimitGift& row);
StoreProduct ProductOf(const DRGiftBag& row);
StoreProduct ProductOf(const DRBank& row);
StoreProduct ProductOf(const DRPet& row);

// Asks the store for all its prices; done when it has answered, and after five seconds at the latest.
Task<> QueryGoogleProduct();
void SetPayProduct(const std::string& googleID, const std::string& shopName, const std::string& orderId);

}  // namespace ChannelLogic

namespace Utils::Game {

std::string GetPayID(const DRShop& row);  // the product on this channel
std::string GetPayID(const DRMonth& row);
std::string GetCurrencyCode(const DRShop& row);  // as the store reported it; "" when unknown
std::string GetCurrencyCode(const DRMonth& row);
std::string GetGoodsPrice(const DRShop& row);  // for the button: the store's own price, or the table's
std::string GetGoodsPrice(const DRMonth& row);
std::string TimesPrice(const std::string& price, double factor);  // written alike; "" when it has no number
// What the tables call so many dollars, in the money in which the store sells: "$4.99", "¥800".
std::string MoneyText(double dollars);

// "US$2,345.50" and "2.345,50 €" are 2345.5; 0 when there is no number.
double ParaeCurrencyPrice(const std::string& text);

}  // namespace Utils::Game
