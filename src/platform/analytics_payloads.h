/*
 * Defines the records that ChannelLogic::SendShuShuEvent writes as JSON. A struct with kEvent fits
 * the template there, which takes the event's name from it; structs without kEvent are parts of
 * others or are told by another way. Some structs have constructors that look up prices, names or
 * qualities, while plain ones are filled by the sender in field order. C++ gives the writer no way
 * to find members by itself, so a new field has to be added to DESCRIBE as well.
 */
#pragma once
// Events that carry more than a few texts. Each struct names its event; its constructor takes what happened
// and fills the fields, which are sent as JSON in their order:
//
//   ChannelLogic::SendShuShuEvent(ShuShuEvent::PayBack_drew{"7", 300, "2", 30});
//
// An event about something that only one part of the game knows stands with whoever sends it.
#include <string>
#include <vector>

#include "engine/core/describe.h"
#include "engine/core/ordered_map.h"

// Declared by name so that senders of other events need not include the table and protobuf
// headers. Whoever reads a row or a message needs the real header.
struct DRAccessory;
struct DREquipment;
struct DRItem;
struct DRShop;
namespace proto::mail {
class mail;
}
namespace proto::shop {
// Draws below is a vector of this type while it is still incomplete. Naming it is fine, but code
// that builds or walks one must include shop.pb.h first.
class GachaResUnit;
}
namespace proto::activity {
class ActivityCardRoundReward;
}
namespace proto::inventory {
class RspPetAction;
class PlacementReq;
class PlacementRes;
class LabReq;
class LabDatas;
}  // namespace proto::inventory

namespace ShuShuEvent {

// One kind of item with its count. It has no event of its own and stands inside the lists of
// others.
struct ItemData {
  int32_t item_id = 0, item_num = 0, item_ra = 0;  // ra: quality or rank
  // Declaring the constructor below takes away the implicit default one, so it is asked for here.
  ItemData() = default;
  ItemData(int32_t id, int32_t count);
  DESCRIBE(item_id, item_num, item_ra)
};
using Items = std::vector<ItemData>;
using Draws = std::vector<proto::shop::GachaResUnit>;

// ---- purchases; the price is the store's

struct Purchase {
  std::string In_appPurchasesID, In_appPurchasesName;
  // True if the player had not paid yet when the struct was built, so build it before the payment
  // is noted.
  bool is_first_pay = false;
  // Needed by the success event, whose short constructor leaves this part empty.
  Purchase() = default;
  Purchase(const std::string& product, const std::string& name);
  DESCRIBE(In_appPurchasesID, In_appPurchasesName, is_first_pay)
};
// Sent with the store's own currency and amount; there is no price from the table to stand in for
// them.
struct In_appPurchases_BuyClickData : Purchase {
  static constexpr const char* kEvent = "In_appPurchases_BuyClick";
  std::string currency_type;
  double pay_amount = 0;
  In_appPurchases_BuyClickData(const std::string& product, const std::string& name);
  // The base is named too, because its three fields belong to this event as well.
  DESCRIBE_MORE(Purchase, currency_type, pay_amount)
};
struct In_appPurchases_BuySuccessData : Purchase {
  static constexpr const char* kEvent = "In_appPurchases_BuySuccess";
  // server_order_id stays empty for a purchase that was completed later, since that constructor is
  // not given one.
  std::string order_id, server_order_id, currency_type;
  // In the store's currency. The long constructor puts the table's price here when the store's
  // amount is 0.
  double pay_amount = 0;
  // The same product id as in the base. The short constructor fills it here alone.
  std::string googleShopID;
  // Notes down that the player has paid. `price` of the table counts when the store told none.
  In_appPurchases_BuySuccessData(const std::string& product, const std::string& order,
                                 const std::string& server_order, const std::string& name, float price);
  // One that was completed later.
  In_appPurchases_BuySuccessData(const std::string& product, const std::string& order);
  DESCRIBE_MORE(Purchase, order_id, server_order_id, currency_type, pay_amount, googleShopID)
};
struct In_appPurchases_BuyFailedData : Purchase {
  static constexpr const char* kEvent = "In_appPurchases_BuyFailed";
  // BuyFailedReason is the caller's text, sent unchanged.
  std::string BuyFailedReason, order_id, currency_type;
  double pay_amount = 0;
  In_appPurchases_BuyFailedData(const std::string& product, const std::string& order, const std::string& name,
                                const std::string& reason);
  DESCRIBE_MORE(Purchase, BuyFailedReason, order_id, currency_type, pay_amount)
};
// Without kEvent the SendShuShuEvent template does not accept it, so it cannot be sent as an event
// by mistake.
struct SetPayProductData {  // no event: told before the purchase, see ChannelLogic::SetPayProduct
  std::string In_appPurchasesName;
  bool is_first_pay = false;
  std::string order_id, currency_type;
  double pay_amount = 0;
  SetPayProductData(const std::string& product, const std::string& name, const std::string& order);
  DESCRIBE(In_appPurchasesName, is_first_pay, order_id, currency_type, pay_amount)
};

// ---- draws and rewards

enum class CardBoxType { Silver, Gold, S, LimitS };
// The values are used as indexes into the texts of the .cpp, as those of CardBoxType are into its
// boxes, so both orders have to match the lists there.
enum class OpenBoxType { Item, Gold, Gem, Ads };  // how a box was paid
// Returns a constant text that the caller must not free. The value must be one of the four.
const char* getOpenBoxType(OpenBoxType open);

// Like ItemData but without the quality, so building one needs no lookup.
struct CostItemData {
  int32_t item_id = 0, item_num = 0;
  DESCRIBE(item_id, item_num)
};
struct draw_CardData {
  static constexpr const char* kEvent = "box_open";
  // reason is "OneOpen" for a count of 1 and "Ten" otherwise; lottery_id depends on both the box
  // and that choice.
  std::string reason, lottery_id;
  Items items;
  std::string open_type;
  // What was paid, with one entry for items or gems. Empty when the box was opened for gold or
  // ads.
  std::vector<CostItemData> item_use;
  // costID matters for OpenBoxType::Item alone; gems are noted under the diamond's id.
  draw_CardData(int32_t count, int32_t costID, CardBoxType box, OpenBoxType open, const IntList& rewards);
  DESCRIBE(reason, lottery_id, items, open_type, item_use)
};

// `cost` is the kind of price; `extra` came on top of the draws.
struct RoleRecruitData {
  static constexpr const char* kEvent = "role_recruit";
  // type is the name of the store type, turned from its number by the constructor.
  std::string reason, type, open_type;
  // The draws in their order, followed by the extra items as entries of their own.
  Items item_gain;
  RoleRecruitData(int32_t store_type, const std::string& cost, int32_t count, const Draws& draws,
                  const IntMap& extra);
  DESCRIBE(reason, type, open_type, item_gain)
};
// Built like RoleRecruitData, but with no store type to tell.
struct Pet_Recruit {
  static constexpr const char* kEvent = "pet_recruit";
  std::string reason, open_type;
  Items item_gain;
  Pet_Recruit(const std::string& cost, int32_t count, const Draws& draws, const IntMap& extra);
  DESCRIBE(reason, open_type, item_gain)
};
struct CommonRecruitActivity {
  static constexpr const char* kEvent = "Activity_recruit";
  // type_name and type below come from the same field of the shop row, once as a name and once as
  // a number.
  std::string reason, type_name;
  int32_t type = 0;
  std::string open_type;
  Items item_gain;
  CommonRecruitActivity(const DRShop& shop, const std::string& cost, int32_t count, const Draws& draws,
                        const IntMap& extra);
  DESCRIBE(reason, type_name, type, open_type, item_gain)
};
struct LuckCard_Gacha {
  static constexpr const char* kEvent = "LuckyCard_Gacha";
  Items item_gain;
  explicit LuckCard_Gacha(const proto::activity::ActivityCardRoundReward& reward);
  DESCRIBE(item_gain)
};
struct Get_email_rewardData {
  static constexpr const char* kEvent = "get_email_reward";
  std::string subject, content;
  Items item_gain;
  // The mail's send time as formatted UTC text, not as a number.
  std::string send_time;
  explicit Get_email_rewardData(const proto::mail::mail& mail);
  DESCRIBE(subject, content, item_gain, send_time)
};
// Has no constructor: the sender sets the fields and adds the rewards itself.
struct ShuShuchallenge_finish {
  static constexpr const char* kEvent = "challenge_finish";
  std::string challenge_id, challenge_name;  // "gold" or "tower"
  int32_t challenge_res = 0;                 // enemies that escaped, or the stage of the tower
  Items get_reword;
  DESCRIBE(challenge_id, challenge_name, challenge_res, get_reword)
};

// ---- things owned

// What is being done to equipment. Set before the server is asked: its pushes bring the changed pieces only.
enum class EquipUpdateType { Gain, LevelUp, Compose, Wear, LevelDown, QualityDown };
const std::vector<engine::EnumText>& EnumNames_(EquipUpdateType);  // as the reports call them
// The type stays set until the next call and serves EquipmentData and HolyRelicData alike, so set
// it anew before each kind of action.
void SetEquipEventType(EquipUpdateType type);

struct AttributeAddData {
  int32_t hp = 0, atk = 0;
  DESCRIBE(hp, atk)
};
struct EquipmentData {
  static constexpr const char* kEvent = "equipment";
  std::string reason;
  int32_t equip_id = 0;
  std::string equip_name;
  int32_t equip_level = 0;
  std::string equip_gian;
  int32_t equip_quality = 0;
  // Sent as a list, though the constructor puts exactly one entry in it.
  std::vector<AttributeAddData> equip_add;
  EquipmentData(const DREquipment& row, int32_t level, AttributeAddData adds, const std::string& gain);
  DESCRIBE(reason, equip_id, equip_name, equip_level, equip_gian, equip_quality, equip_add)
};
// Takes its reason from the same state as EquipmentData, but reports no level.
struct HolyRelicData {
  static constexpr const char* kEvent = "holyRelic";
  std::string reason;
  int32_t holyRelic_id = 0;
  std::string holyRelic_name, holyRelic_gian;
  int32_t holyRelic_quality = 0;
  std::vector<AttributeAddData> holyRelic_add;
  HolyRelicData(const DRAccessory& row, AttributeAddData adds, const std::string& gain);
  DESCRIBE(reason, holyRelic_id, holyRelic_name, holyRelic_gian, holyRelic_quality, holyRelic_add)
};
struct item_changeData {
  static constexpr const char* kEvent = "item_change";
  std::string reason;
  int32_t item_id = 0;
  std::string item_name;
  int32_t item_ra = 0;
  std::string change_type;
  // change_num keeps its sign, so a cost is negative. change_after is taken from the caller and
  // not calculated.
  int32_t change_num = 0, change_after = 0;
  item_changeData(const std::string& reason, const DRItem& row, int32_t change, int32_t after);
  DESCRIBE(reason, item_id, item_name, item_ra, change_type, change_num, change_after)
};

struct pet_data {
  static constexpr const char* kEvent = "pet";
  std::string reason;
  int32_t pet_id = 0;
  std::string pet_name;
  int32_t pet_level = 0;
  // `key` finds the pet in the answer's map. If it is not there, just the reason is filled.
  pet_data(const std::string& reason, const std::string& key, const proto::inventory::RspPetAction& answer);
  DESCRIBE(reason, pet_id, pet_name, pet_level)
};
struct IdlePlacement_Data {
  static constexpr const char* kEvent = "IdlePlacement";
  int32_t idleplacement_id = 0;
  std::string idleplacement_type;
  // Proficiency as the answer before the action told it for this place; 0 if it had none.
  int32_t training_award = 0;
  std::string role_id;
  // `before` and `after` are two answers of the same type, so the compiler will not notice if they
  // are swapped: the award comes from the first, the role from the second.
  IdlePlacement_Data(const proto::inventory::PlacementReq& request,
                     const proto::inventory::PlacementRes& before,
                     const proto::inventory::PlacementRes& after);
  DESCRIBE(idleplacement_id, idleplacement_type, training_award, role_id)
};
struct Lab_Data {
  static constexpr const char* kEvent = "Lab";
  std::string type;
  int32_t lab_id = 0;
  std::string role_id;
  // Both come from the server's answer and stay 0 when it does not hold the lab.
  int32_t lab_lv = 0, lab_star = 0;
  Lab_Data(const proto::inventory::LabReq& request, const proto::inventory::LabDatas& answer);
  DESCRIBE(type, lab_id, role_id, lab_lv, lab_star)
};

// ---- what the sender fills in

struct GuildChallengeFinish_Data {
  static constexpr const char* kEvent = "GuildChallenge_level_finish";
  int32_t GuildChallenge_id = 0;
  std::string GuildChallenge_name;
  // 64 bits, so damage above 2147483647 still fits.
  int64_t GuildChallenge_damage = 0;
  int32_t level_time = 0;  // seconds
  DESCRIBE(GuildChallenge_id, GuildChallenge_name, GuildChallenge_damage, level_time)
};
struct ActivityVote_start_Data {
  static constexpr const char* kEvent = "ActivityVote_start";
  int32_t ActivityVote_id = 0, ActivityVote_roleid = 0, ActivityVote_num = 0;
  DESCRIBE(ActivityVote_id, ActivityVote_roleid, ActivityVote_num)
};
struct ActivityVote_finish_Data {
  static constexpr const char* kEvent = "ActivityVote_finish";
  int32_t ActivityVote_id = 0, ActivityVote_roleid = 0;
  std::string ActivityVote_item;
  DESCRIBE(ActivityVote_id, ActivityVote_roleid, ActivityVote_item)
};
struct GameRecruiter_task_award {
  static constexpr const char* kEvent = "Recruiter_task";
  int32_t recruittask_id = 0;
  std::string recruittask_name;
  DESCRIBE(recruittask_id, recruittask_name)
};
struct GameRecruiter_bindcode {
  static constexpr const char* kEvent = "Recruiter_bind";
  std::string bindcode, bindcode_id;
  DESCRIBE(bindcode, bindcode_id)
};
// One entry of PayBack_Trigger. Both numbers are kept as text.
struct PayBackData {
  std::string Gacha_Id, Gacha_Times;
  DESCRIBE(Gacha_Id, Gacha_Times)
};
struct PayBack_Trigger {
  static constexpr const char* kEvent = "Payback_Trigger";
  std::vector<PayBackData> list;
  explicit PayBack_Trigger(const IntMap& times);
  DESCRIBE(list)
};
// An aggregate, so the order of the fields is the order of the braces: {"7", 300, "2", 30} is
// Gacha_id "7", 300 diamonds, Times_Id "2" and Payback_Num 30.
struct PayBack_drew {
  static constexpr const char* kEvent = "Payback_drew";
  std::string Gacha_id;
  int32_t Input_Num = 0;  // diamonds spent
  std::string Times_Id;
  int32_t Payback_Num = 0;
  DESCRIBE(Gacha_id, Input_Num, Times_Id, Payback_Num)
};
struct DailyDiscountDraw_refresh {
  static constexpr const char* kEvent = "DailyDiscountDraw_Refresh";
  std::string randomgacha_id, discount, draw_id, item_use, item_num;
  // Takes numbers, but the five fields are sent as text. They stand in the order of the
  // parameters.
  DailyDiscountDraw_refresh(int32_t pool, double discount, int32_t draw, int32_t item, int32_t count);
  DESCRIBE(randomgacha_id, discount, draw_id, item_use, item_num)
};

}  // namespace ShuShuEvent
