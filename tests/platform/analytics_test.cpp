// Events as they leave, and what the store sells.
#include "platform/analytics.h"

#include "data/player/analytics_events.h"
#include "host.h"
#include "inventory.pb.h"
#include "platform/analytics_payloads.h"
#include "platform/channel_settings.h"
#include "platform/store_products.h"
#include "shop.pb.h"
#include "tables/equipment_tables.h"
#include "tables/gift_pack_tables.h"
#include "tables/item_tables.h"
#include "tables/pass_tables.h"
#include "tables/pet_tables.h"
#include "tables/shop_tables.h"
#include "util/table.h"

using namespace ChannelLogic;

// Checks the calls that leave for the analytics services and the store, and the payloads and
// prices that go with them. A Channel records what the device is asked to do, Calls returns it as
// text such as name(arguments), and Say plays the device's answer. The Store tests build on the
// same Channel with two product rows, turn table rows into products and follow a price from the
// store's answer to the button. Comparisons are of the exact text, so the order of fields and the
// way characters are escaped count as well.
TEST(Analytics, EverySenderHasItsWay) {
  // Several rules show only in the expected texts. An empty value is sent as "0" and an entry with
  // an empty key is dropped. Characters beyond ASCII are escaped, the emoji as a pair of two
  // codes, while the payload of the purchase event keeps them as they are. An event without a
  // token in the settings sends nothing.
  const struct {
    void (*send)();
    const char* calls;
  } cases[] = {
      {[] { SendShuShuEvent("login"); },
       R"(FirebaseMaidian(login,{"test":1}) SendEMEvent(login,{"test":1}))"},
      {[] { FirebaseMaidian("e", {{"a", ""}, {"", "dropped"}}); }, R"(FirebaseMaidian(e,{"a":"0"}))"},
      {[] { FirebaseMaidian("e", {{"a", "墙\"\\\n😀"}}); },
       R"(FirebaseMaidian(e,{"a":"\u5899\"\\\n\ud83d\ude00"}))"},
      {[] { FirebaseMaidnianPurchase(4.99f); }, "FirebaseMaidianPurchase(In_Purchases_Revenue,4.99,USD)"},
      {[] { SetShuShuUserProperties("total_ad_num", "1", "user_add"); }, "SetEMUserAdd(total_ad_num,1)"},
      {[] { SetShuShuUserProperties("total_ad_num", "1", "user_set"); },
       R"(SetEMUserProperties(user_set,{"total_ad_num":"1"}))"},
      {[] { SetStaticShuShuSuperProperties("power", "9"); }, R"(SetEMStaticSuperProperties({"power":"9"}))"},
      {[] { GoogleEvent("adReward_show", {{"ad_name", "x"}}); },
       R"(FirebaseMaidian(adReward_show,{"ad_name":"x"}) SendEMEvent(adReward_show,{"ad_name":"x"}) )"
       R"(HaiwaiMaidian(adReward_show,{"ad_name":"x"}))"},
      {[] { SendAdjustEvent("login_click"); }, "AdjustMaidian(abc123)"},
      {[] { SendAdjustEvent("no token"); }, ""},
      {[] { SendAdjustPayEvent("order", "4.99", "EUR"); }, "AdjustPayMaidian(pay456,order,4.99,EUR)"},
      {[] { SendShuShuPayEvent("4.99", "EUR", ShuShuEvent::GameRecruiter_bindcode{"城\"", "b"}); },
       R"(EMtrackIAP(Recruiter_bind,4.99,EUR,{"bindcode":"城\"","bindcode_id":"b"}))"},
      {[] { Participate(Participation::SevenDays); },
       R"(HaiwaiMaidian(activity_participate,{"activity_name":"\u4e03\u65e5"}))"},
  };
  // Every sender is tried with both kinds of account, and a test account must send nothing at all.
  // Each case gets a Channel of its own, so that no calls are left over from the last.
  for (bool test_account : {false, true})
    for (auto& c : cases) {
      Channel channel;
      channel.player.test = test_account;
      App::State<ChannelSettings>().AdjustTokens = {{"login_click", "abc123"}, {"purchase", "pay456"}};
      c.send();
      EXPECT_EQ(channel.Calls(), test_account ? "" : c.calls);
    }
  Channel channel;
  channel.player.test = false;
  SendShuShuPageEvent("4-1");
  // The caller gives only the id; the page's name is found from it. Here too the characters are
  // escaped.
  EXPECT_EQ(channel.device.calls.at(0).arguments.at(1),
            R"({"page_name":"\u88c5\u5907\u8be6\u7ec6\u9875\u9762","page_id":"4-1","src":"0"})");
}

TEST(Analytics, Payloads) {
  Channel channel;
  using namespace ShuShuEvent;
  // The quality in the row is what item_ra reports. Items without a row, as in the recruiting
  // payload below, report 0.
  LoadRow<DRItem>(204001, {{"QualityLevel", "5"}});
  // One draw of the same single item each time, so that only the count, the kind of box and the
  // way of paying vary.
  auto box = [](int count, CardBoxType kind, OpenBoxType open) {
    return engine::WriteRecord(draw_CardData(count, 210001, kind, open, {204001}));
  };
  const std::string gold = R"("items":[{"item_id":204001,"item_num":1,"item_ra":5}],)";
  EXPECT_EQ(box(1, CardBoxType::Gold, OpenBoxType::Gem),
            R"({"reason":"OneOpen","lottery_id":"MoShenBaoXiang",)" + gold +
                R"("open_type":"钻石","item_use":[{"item_id":203001,"item_num":1}]})");
  // What a draw used depends on how it was paid. With gems it is item 203001, at 10 for ten silver
  // draws and 2680 for ten of kind S; with an item it is the id passed in, 210001; for a video the
  // list is empty.
  for (auto& [json, use] :
       {std::pair(box(10, CardBoxType::Silver, OpenBoxType::Gem), R"([{"item_id":203001,"item_num":10}])"),
        {box(10, CardBoxType::S, OpenBoxType::Gem), R"([{"item_id":203001,"item_num":2680}])"},
        {box(1, CardBoxType::S, OpenBoxType::Item), R"([{"item_id":210001,"item_num":1}])"},
        {box(1, CardBoxType::S, OpenBoxType::Ads), "[]"}})
    EXPECT_TRUE(json.ends_with(std::string(R"("item_use":)") + use + "}")) << json;

  proto::shop::GachaResUnit draw;
  draw.set_id("500001");
  draw.set_num(2);
  // The goods given on top follow the drawn ones in the same list, and the ids of the draws change
  // from text to numbers.
  EXPECT_EQ(engine::WriteRecord(RoleRecruitData(19, "Item", 10, {draw}, {{7, 1}})),
            R"({"reason":"Ten","type":"RoleRecruit","open_type":"Item","item_gain":[)"
            R"({"item_id":500001,"item_num":2,"item_ra":0},{"item_id":7,"item_num":1,"item_ra":0}]})");

  DREquipment helmet;
  helmet.Id = 300001;
  helmet.Name = "头盔";
  helmet.QualityLevel = 2;
  // The kind of change is not an argument of EquipmentData but is remembered from this call, and
  // it becomes the payload's reason. It therefore has to be set before the payload is built.
  SetEquipEventType(EquipUpdateType::Wear);
  EXPECT_EQ(
      engine::WriteRecord(EquipmentData(helmet, 3, {10, 4}, "Mail")),
      R"({"reason":"穿戴装备","equip_id":300001,"equip_name":"头盔","equip_level":3,"equip_gian":"Mail",)"
      R"("equip_quality":2,"equip_add":[{"hp":10,"atk":4}]})");

  proto::inventory::RspPetAction pets;
  (*pets.mutable_pets())["k"].set_level(3);
  EXPECT_EQ(pet_data("r", "k", pets).pet_level, 3);
  // A pet that is not in the answer is reported at level 0 and is no error.
  EXPECT_EQ(pet_data("r", "other", pets).pet_level, 0);

  proto::inventory::LabReq lab;
  lab.set_action(proto::inventory::LAB_UPGRADE_STAR);
  // The type is the name of the action in another spelling: LAB_UPGRADE_STAR becomes
  // LabUpgradeStar, and PLACEMENT_REWARD below becomes PlacementReward.
  EXPECT_EQ(Lab_Data(lab, {}).type, "LabUpgradeStar");
  proto::inventory::PlacementReq placement;
  placement.set_action(proto::inventory::PLACEMENT_REWARD);
  EXPECT_EQ(IdlePlacement_Data(placement, {}, {}).idleplacement_type, "PlacementReward");
}

TEST(Analytics, APurchaseTellsTheStoresPriceOrTheTables) {
  Channel channel;
  using ShuShuEvent::In_appPurchases_BuySuccessData;
  // The store has not told its prices yet, so the amount passed in is reported, in USD.
  const In_appPurchases_BuySuccessData first("gem", "o", "s", "Gems", 4.99f);
  EXPECT_EQ(engine::WriteRecord(first),
            R"({"In_appPurchasesID":"gem","In_appPurchasesName":"Gems","is_first_pay":true,"order_id":"o",)"
            R"("server_order_id":"s","currency_type":"USD","pay_amount":4.99,"googleShopID":"gem"})");
  channel.Say("QueryGoogleProductSuc",
              R"({"Products":[{"ProductID":"gem","Price":5,"CurrencyCode":"EUR"}]})");
  const In_appPurchases_BuySuccessData second("gem", "o", "s", "Gems", 4.99f);
  // The first record above has used up the first payment, although both were built with the same
  // order.
  EXPECT_FALSE(second.is_first_pay);
  // The amount passed in is still 4.99, but the store's 5 EUR has come in since and takes its
  // place.
  EXPECT_EQ(second.currency_type + engine::ToText(second.pay_amount), "EUR5");
  SetPayProduct("gem", "Gems", "o");  // also of a test account
  EXPECT_EQ(channel.Calls(),
            R"(SetPayProduct({"In_appPurchasesName":"Gems","is_first_pay":false,"order_id":"o",)"
            R"("currency_type":"EUR","pay_amount":5.0}))");
}

namespace {

// A Channel with one shop row and one month card, each with an id for both phone stores, so that
// the platform chosen in the constructor decides which ids are asked for. The rows are loaded here
// because the products and prices under test are looked up in the tables.
struct Shop : Channel {
  Row<DRShop> gems;
  explicit Shop(PlatformType channel = PlatformType::Google) : Channel(channel) {
    LoadRow<DRShop>(3001, {{"Name", "Gems"},
                           {"CurrencyType", "2"},
                           {"Price", "4.99"},
                           {"GoogleId", "g.gems"},
                           {"IOSId", "i.gems"}});
    LoadRow<DRMonth>(1, {{"Price", "9.99"}, {"GoolePayID", "g.month"}, {"IosId", "i.month"}});
    gems = Utils::Table::Load<DRShop>(3001);
  }
};

}  // namespace

TEST(Store, RowsOfManyKindsAreOneProduct) {
  Shop shop;
  DRGiftBag bag;
  // A gift bag's Price is the id of a shop row and no amount, so the bag becomes the product of
  // row 3001 with its 4.99.
  bag.Price = 3001;
  DRLimitGift gone;
  // There is no shop row 9. The product is then empty, with id 0 and price 0, and the lookup does
  // not fail.
  gone.ShopID = 9;
  DRPet pet, bought;
  // The first number tells how a pet is paid for. With 1 the second number leads to a shop row,
  // while with 2 it does not, and the pet has no price in money.
  pet.ActivateExpend = {{2, 3001}};
  bought.ActivateExpend = {{1, 3001}};
  const std::pair<StoreProduct, std::string> cases[] = {
      {ProductOf(*shop.gems), "3001 Gems 4.99 g.gems"},
      {ProductOf(bag), "3001 Gems 4.99 g.gems"},
      {ProductOf(bought), "3001 Gems 4.99 g.gems"},
      {ProductOf(*Utils::Table::Load<DRMonth>(1)), "1 1 9.99 g.month"},
      {ProductOf(pet), "0 pet 0 "},
      {ProductOf(gone), "0  0 "},
  };
  for (auto& [p, wanted] : cases)
    EXPECT_EQ(std::to_string(p.Id) + " " + p.Name + " " + engine::ToText(p.Price) + " " + p.GoogleID, wanted);
}

TEST(Store, PricesAreAskedOnceAndReplaceTheTables) {
  // Each answer arrives when a price of 1 is already known. A list that can be read replaces all
  // that was known, so an empty one brings back the table's $4.99. An unreadable answer, a price
  // without digits or a failure leaves the 1. When a product is listed twice, the first entry
  // counts. A price without a currency sign gets its currency code in front, if there is one.
  const struct {
    const char *message, *text;
    const char* gems;  // on the button
    double price;
  } cases[] = {
      {"QueryGoogleProductSuc",
       R"({"Products":[{"ProductID":"g.gems","Price":"4,49 €","CurrencyCode":"EUR"},{"ProductID":"g.gems","Price":1}]})",
       "4,49 €", 4.49},
      {"QueryGoogleProductSuc",
       R"({"Products":[{"ProductID":"g.gems","Price":"4,49","CurrencyCode":"EUR"}]})", "EUR 4,49", 4.49},
      {"QueryIOSProductSucCallBack", R"({"Products":[{"ProductID":"g.gems","Price":5.5}]})", "5.5", 5.5},
      {"QueryGoogleProductSuc", R"({"Products":[{"ProductID":"g.gems","Price":5.5,"CurrencyCode":null}]})",
       "5.5", 5.5},
      {"QueryGoogleProductSuc", R"({"Products":[]})", "$4.99", 0},
      {"QueryGoogleProductSuc", "", "1", 1},  // these leave what was known
      {"QueryGoogleProductSuc", "no answer", "1", 1},
      {"QueryGoogleProductSuc", R"({"Products":[{"ProductID":"g.gems","Price":"free"}]})", "1", 1},
      {"QueryGoogleProductFail", "why", "1", 1},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.text);
    Shop shop;
    // Makes a price known before the query, so that the cases can tell replacing it from leaving
    // it.
    shop.Say("QueryGoogleProductSuc", R"({"Products":[{"ProductID":"g.gems","Price":1}]})");
    auto query = QueryGoogleProduct();
    // One call carries the ids of all products, joined by a comma.
    EXPECT_EQ(shop.Calls(), "QueryGoogleProduct(g.gems,g.month)");
    shop.Play(1);
    // The task stays open until the device answers, and a failure ends it as well as a success
    // does.
    EXPECT_FALSE(query.Done());
    shop.Say(c.message, c.text);
    EXPECT_TRUE(query.Done());
    EXPECT_EQ(Utils::Game::GetGoodsPrice(*shop.gems), c.gems);
    EXPECT_EQ(App::State<StorePrices>().Of("g.gems").price, c.price);
  }
  Shop shop(PlatformType::IOS);
  auto query = QueryGoogleProduct();
  EXPECT_EQ(shop.Calls(), "QueryGoogleProduct(i.gems,i.month)");
  // Nothing is said to the query here. It gives up within 5.3 seconds, and the price on the button
  // stays that of the table.
  shop.Play(5.3);  // a login does not wait for ever
  EXPECT_TRUE(query.Done());
  EXPECT_EQ(Utils::Game::GetGoodsPrice(*shop.gems), "$4.99");
}

TEST(Store, AmountsOfTheTablesAreToldInThePlayersMoney) {
  Shop shop;
  // Without an answer from the store, amounts are shown in dollars as the tables have them.
  EXPECT_EQ(Utils::Game::MoneyText(9.98), "$9.98");
  shop.Say("QueryGoogleProductSuc",
           R"({"Products":[{"ProductID":"g.gems","Price":"¥800","CurrencyCode":"JPY"}]})");
  // The row priced 4.99 in the table is sold for ¥800, so that text is used for the same amount.
  // 9.98 is twice as much and becomes ¥1600.
  EXPECT_EQ(Utils::Game::MoneyText(4.99), "¥800");
  EXPECT_EQ(Utils::Game::MoneyText(9.98), "¥1600");
}

TEST(Store, PricesInTextsOfAllCountries) {
  // The same sign can group thousands or start the decimals, so its place decides. Followed by
  // three digits it groups, which makes "Rp 15.000" fifteen thousand; followed by two at the end
  // it starts the decimals, as in "4,99 €". A separator with nothing after it is ignored, and a
  // text without digits gives 0.
  for (auto& [text, price] : std::initializer_list<std::pair<const char*, double>>{{"US$2,345.50", 2345.5},
                                                                                   {"2.345,50 €", 2345.5},
                                                                                   {"4,99 €", 4.99},
                                                                                   {"$0.99", 0.99},
                                                                                   {"¥1,200", 1200},
                                                                                   {"Rp 15.000", 15000},
                                                                                   {"1 234,50 ₽", 1234.5},
                                                                                   {"1.234.567", 1234567},
                                                                                   {"free", 0},
                                                                                   {"", 0},
                                                                                   {"12.", 12}})
    EXPECT_EQ(Utils::Game::ParaeCurrencyPrice(text), price) << text;
}

TEST(Store, AMultipleOfAPriceIsWrittenLikeIt) {
  // The currency sign, its side, the separators and the number of decimals are kept from the
  // original. Thousands are grouped only if the original did so: "¥600" becomes "¥1200", but
  // "₩6,500" becomes "₩13,000". The number may grow by a group, as 999.999,90 does, and a text
  // without a price gives an empty one.
  for (auto& [price, usual] :
       std::initializer_list<std::pair<const char*, const char*>>{{"$4.99", "$9.98"},
                                                                  {"68,00 kr", "136,00 kr"},
                                                                  {"₩6,500", "₩13,000"},
                                                                  {"1 234,50 ₽", "2 469,00 ₽"},
                                                                  {"R$ 999.999,90", "R$ 1.999.999,80"},
                                                                  {"¥600", "¥1200"},
                                                                  {"free", ""}})
    EXPECT_EQ(Utils::Game::TimesPrice(price, 2), usual);
}
