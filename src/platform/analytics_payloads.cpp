/*
 * Fills the event structs, while they are constructed, from table rows, server messages and store
 * prices. Lists of items come from Gained for draws and from FromMessage for maps in messages, and
 * ItemData looks up the quality of what they hold. The purchase events share Price and the
 * player's paid state; one constructor changes that state, so the order of steps matters there.
 * Equipment and relic events take their reason from a state that SetEquipEventType must have set
 * before.
 */
#include "platform/analytics_payloads.h"

#include "activity.pb.h"
#include "engine/core/text.h"
#include "framework/constants.h"
#include "framework/enumerations/shop.h"
#include "inventory.pb.h"
#include "mail.pb.h"
#include "platform/channel_player.h"
#include "platform/store_products.h"
#include "protocol/messages.h"
#include "shop.pb.h"
#include "tables/accessory_tables.h"
#include "tables/equipment_tables.h"
#include "tables/item_tables.h"
#include "tables/pet_tables.h"
#include "tables/shop_tables.h"
#include "util/item_kind.h"
#include "util/table.h"
#include "util/time_help.h"

namespace ShuShuEvent {
namespace {

GooglePrice Price(const std::string& product) { return App::State<StorePrices>().Of(product); }

// A count of 0 or less is reported as "One" too, and 2 already as "Ten".
std::string OneOrTen(int32_t count) { return count > 1 ? "Ten" : "One"; }

template <class M>
Items FromMessage(const M& items) {
  // The ids are text keys in the message and have to be parsed. Protobuf maps iterate in no fixed
  // order, so the entries go through InOrder.
  Items all;
  for (auto& [id, count] : InOrder(items)) all.emplace_back(engine::ParseOr0(id), count);
  return all;
}
Items Gained(const Draws& draws, const IntMap& extra) {
  // Draws come first, then the extra items. Nothing is merged: an item drawn twice stands in the
  // list twice.
  Items all;
  for (auto& draw : draws) all.emplace_back(engine::ParseOr0(draw.id()), draw.num());
  for (auto& [id, count] : extra) all.emplace_back(id, count);
  return all;
}

std::string StoreTypeName(int32_t type) { return engine::NameOf(Const::TableDefine::StoreType(type)); }

// By CardBoxType.
constexpr struct {
  // The enum's value is the index, so the rows must keep the order Silver, Gold, S, LimitS. `one`
  // is the lottery id of a single opening, `ten` that of a larger one.
  const char *one, *ten;
  int32_t one_gems, ten_gems;  // 0: as many as boxes
} kBoxes[] = {
    {"EMoBaoXiang", "EMoBaoXiang", 80, 0},
    {"MoShenBaoXiang", "MoShenBaoXiang", 1, 0},
    {"S_BaoXiang", "S_BaoXiang", 300, 2680},
    {"XianShi_S_BaoXiang", "XianShi_S_Baoxiang", 300, 2680},
};
// Keeps the last type that was set. Nothing resets it after an event, so it holds for later pieces
// until the next SetEquipEventType.
struct EquipEvent {
  EquipUpdateType type = EquipUpdateType::Gain;
};
std::string EquipReason() { return engine::NameOf(App::State<EquipEvent>().type); }

// Indexed by the enum's value without a check: item, gold, gem, ads. A new OpenBoxType needs its
// text here at the same place.
constexpr const char* kOpenTypes[] = {"道具", "金币", "钻石", "广告"};  // by OpenBoxType

}  // namespace

// The quality is looked up by id, so callers pass just the id and the count.
ItemData::ItemData(int32_t id, int32_t count)
    : item_id(id), item_num(count), item_ra(Utils::Game::GetItemQuality(id)) {}

// The first payment is judged at this moment, so a Purchase has to be built before Paid() is
// called for it.
Purchase::Purchase(const std::string& product, const std::string& name)
    : In_appPurchasesID(product),
      In_appPurchasesName(name),
      is_first_pay(!ChannelPlayer::Current().HasPaid()) {}

In_appPurchases_BuyClickData::In_appPurchases_BuyClickData(const std::string& product,
                                                           const std::string& name)
    : Purchase(product, name), currency_type(Price(product).CurrencyCode), pay_amount(Price(product).price) {}

In_appPurchases_BuySuccessData::In_appPurchases_BuySuccessData(const std::string& product,
                                                               const std::string& order,
                                                               const std::string& server_order,
                                                               const std::string& name, float price)
    : In_appPurchases_BuySuccessData(product, order) {
  // The delegated constructor left the base empty. This fills just the Purchase part and keeps the
  // order and price set there; it must come before Paid(), or a first purchase would be reported
  // as a later one.
  static_cast<Purchase&>(*this) = Purchase(product, name);
  ChannelPlayer::Current().Paid();
  server_order_id = server_order;
  // Currency and amount fall back separately: a store entry with an amount but no currency keeps
  // its amount and is sent as USD.
  if (currency_type.empty()) currency_type = "USD";
  // Widened directly, the float 4.99 would become about 4.9899998 as a double; the way through
  // text avoids that.
  if (pay_amount == 0) pay_amount = engine::ParseOr0<double>(engine::ToText(price));  // 4.99 stays 4.99
}
// The Purchase part stays at its defaults and the paid state is left alone. Called by itself, this
// leaves googleShopID as the one field that tells the product.
In_appPurchases_BuySuccessData::In_appPurchases_BuySuccessData(const std::string& product,
                                                               const std::string& order)
    : order_id(order),
      currency_type(Price(product).CurrencyCode),
      pay_amount(Price(product).price),
      googleShopID(product) {}

// Unlike the success event this one has no price from the table to fall back on; what StorePrices
// holds is sent as it is.
In_appPurchases_BuyFailedData::In_appPurchases_BuyFailedData(const std::string& product,
                                                             const std::string& order,
                                                             const std::string& name,
                                                             const std::string& reason)
    : Purchase(product, name),
      BuyFailedReason(reason),
      order_id(order),
      currency_type(Price(product).CurrencyCode),
      pay_amount(Price(product).price) {}

SetPayProductData::SetPayProductData(const std::string& product, const std::string& name,
                                     const std::string& order)
    : In_appPurchasesName(name),
      is_first_pay(!ChannelPlayer::Current().HasPaid()),
      order_id(order),
      currency_type(Price(product).CurrencyCode),
      pay_amount(Price(product).price) {}

const char* getOpenBoxType(OpenBoxType open) { return kOpenTypes[int(open)]; }

draw_CardData::draw_CardData(int32_t count, int32_t costID, CardBoxType box, OpenBoxType open,
                             const IntList& rewards)
    : reason(count == 1 ? "OneOpen" : "Ten"), open_type(kOpenTypes[int(open)]) {
  const auto& kind = kBoxes[int(box)];
  // A count of 1 takes the single column, other counts the one for ten.
  lottery_id = count == 1 ? kind.one : kind.ten;
  // The rewards are plain ids, so an id that occurs twice gives two entries of one piece.
  for (int32_t id : rewards) items.emplace_back(id, 1);
  // A cost is noted for items and gems; for gold and ads item_use stays empty.
  if (open == OpenBoxType::Item) item_use = {{costID, 1}};
  if (open == OpenBoxType::Gem) {
    const int32_t gems = count == 1 ? kind.one_gems : kind.ten_gems;
    // Ten S boxes are noted as 2680 diamonds. Ten Gold boxes have 0 in the table, so the count is
    // taken: 10 diamonds.
    item_use = {{Const::DiamondID, gems ? gems : count}};
  }
}

RoleRecruitData::RoleRecruitData(int32_t store_type, const std::string& cost, int32_t count,
                                 const Draws& draws, const IntMap& extra)
    : reason(OneOrTen(count)),
      type(StoreTypeName(store_type)),
      open_type(cost),
      item_gain(Gained(draws, extra)) {}
Pet_Recruit::Pet_Recruit(const std::string& cost, int32_t count, const Draws& draws, const IntMap& extra)
    : reason(OneOrTen(count)), open_type(cost), item_gain(Gained(draws, extra)) {}
CommonRecruitActivity::CommonRecruitActivity(const DRShop& shop, const std::string& cost, int32_t count,
                                             const Draws& draws, const IntMap& extra)
    : reason(OneOrTen(count)),
      type_name(StoreTypeName(shop.Type)),
      type(shop.Type),
      open_type(cost),
      item_gain(Gained(draws, extra)) {}

LuckCard_Gacha::LuckCard_Gacha(const proto::activity::ActivityCardRoundReward& reward)
    : item_gain(FromMessage(reward.items())) {}
Get_email_rewardData::Get_email_rewardData(const proto::mail::mail& mail)
    : subject(mail.title()),
      content(mail.content()),
      item_gain(FromMessage(mail.attachs())),
      send_time(Utils::TimeHelp::TimeToUTCFullString(mail.send_time(), true)) {}

const std::vector<engine::EnumText>& EnumNames_(EquipUpdateType) {
  // The numbers follow the order of EquipUpdateType, so a new value needs its text with the
  // matching number here.
  static const std::vector<engine::EnumText> names = {{"获得装备", 0}, {"升级", 1}, {"合成", 2},
                                                      {"穿戴装备", 3}, {"降级", 4}, {"降品", 5}};
  return names;
}
void SetEquipEventType(EquipUpdateType type) { App::State<EquipEvent>().type = type; }

EquipmentData::EquipmentData(const DREquipment& row, int32_t level, AttributeAddData adds,
                             const std::string& gain)
    : reason(EquipReason()),
      equip_id(row.Id),
      equip_name(row.Name),
      equip_level(level),
      equip_gian(gain),
      equip_quality(row.QualityLevel),
      equip_add{adds} {}
// Relics read the same state as equipment, so SetEquipEventType decides their reason too.
HolyRelicData::HolyRelicData(const DRAccessory& row, AttributeAddData adds, const std::string& gain)
    : reason(EquipReason()),
      holyRelic_id(row.Id),
      holyRelic_name(row.Name),
      holyRelic_gian(gain),
      holyRelic_quality(row.QualityLevel),
      holyRelic_add{adds} {}
// The sign picks the type and stays in the number: a change of -5 is sent as "Cost" with -5. A
// change of 0 counts as "Cost".
item_changeData::item_changeData(const std::string& why, const DRItem& row, int32_t change, int32_t after)
    : reason(why),
      item_id(row.Id),
      item_name(row.Name),
      item_ra(row.QualityLevel),
      change_type(change < 1 ? "Cost" : "Get"),
      change_num(change),
      change_after(after) {}

pet_data::pet_data(const std::string& why, const std::string& key,
                   const proto::inventory::RspPetAction& answer)
    : reason(why) {
  const auto pet = answer.pets().find(key);
  // When the answer lacks the pet, the event still carries its reason, with id and level 0 and no
  // name.
  if (pet == answer.pets().end()) return;
  pet_id = pet->second.pet_id();
  pet_level = pet->second.level();
  // The name stays empty when the table has no row for the pet.
  if (const auto row = Utils::Table::Load<DRPet>(pet_id)) pet_name = row->Name;
}

IdlePlacement_Data::IdlePlacement_Data(const proto::inventory::PlacementReq& request,
                                       const proto::inventory::PlacementRes& before,
                                       const proto::inventory::PlacementRes& after)
    : idleplacement_id(request.id()),
      idleplacement_type(CodeName(request.action())),
      role_id(request.roleid()) {
  const auto& places = after.base().datas();
  // The role of the request stands unless the server's new state names one for this place; an
  // empty one there does not overwrite it.
  if (auto place = places.find(request.id()); place != places.end() && !place->second.roleid().empty())
    role_id = place->second.roleid();
  // The award is read from the answer before the action, not from the one after it. Without an
  // entry there it stays 0.
  if (auto reward = before.reward().find(request.id()); reward != before.reward().end())
    training_award = reward->second.proficiency();
}

Lab_Data::Lab_Data(const proto::inventory::LabReq& request, const proto::inventory::LabDatas& answer)
    : type(CodeName(request.action())), lab_id(request.id()), role_id(request.roleid()) {
  const auto lab = answer.datas().find(request.id());
  // Type, lab and role come from the request and are kept; level and star stay 0 when the answer
  // lacks the lab.
  if (lab == answer.datas().end()) return;
  lab_lv = lab->second.level();
  lab_star = lab->second.star();
}

PayBack_Trigger::PayBack_Trigger(const IntMap& times) {
  // Ids and counts are sent as text: {7: 3} becomes one entry with "7" and "3". An empty map gives
  // an empty list.
  for (auto& [id, count] : times) list.push_back({std::to_string(id), std::to_string(count)});
}
DailyDiscountDraw_refresh::DailyDiscountDraw_refresh(int32_t pool, double share, int32_t draw, int32_t item,
                                                     int32_t count)
    : randomgacha_id(std::to_string(pool)),
      discount(engine::ToText(share)),
      draw_id(std::to_string(draw)),
      item_use(std::to_string(item)),
      item_num(std::to_string(count)) {}

}  // namespace ShuShuEvent
