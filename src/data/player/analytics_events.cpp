/*
 * Gathers the details of an event from its arguments, the running battle, the tables and the
 * player's data, and hands them to the analytics senders. Simple events are built as text pairs,
 * the others as payload structs that are filled here or by their own constructors. Nearly
 * everything is sent at once and leaves no trace, so a second call sends a second event;
 * Participate is the exception and remembers on the device what it has sent. Values such as the
 * running level, the guild and item counts are read at the moment of the call, so callers must
 * report before that state is replaced.
 */
#include "data/player/analytics_events.h"

#include "data/guild/guild.h"
#include "data/levels/levels.h"
#include "data/player/game_session.h"
#include "data/player/local_save.h"
#include "data/player/wallet.h"
#include "engine/core/text.h"
#include "framework/enumerations/levels.h"
#include "framework/enumerations/shop.h"
#include "framework/open_ui.h"
#include "guild.pb.h"
#include "platform/goods_events.h"
#include "tables/accessory_tables.h"
#include "tables/hero_tables.h"
#include "tables/item_tables.h"
#include "tables/level_tables.h"
#include "tables/trial_level_tables.h"
#include "user.pb.h"
#include "util/text.h"

using namespace ChannelLogic;
using namespace ShuShuEvent;
using Const::TableDefine::StoreType;
using Const::TableDefine::Level::LevelType;
using std::to_string;

namespace {

// Pairs hold text only, so flags are spelled out in this one form for all events that are built
// from pairs.
const char* FlagText(bool flag) { return flag ? "True" : "False"; }

// The row can be empty, so callers test it before they read the level.
Row<DRLevel> RunningLevel() { return Global<GameSession>().battleData->CurLevelTable; }

// Level types whose end is reported as plain pairs.
constexpr struct {
  // A type belongs in one row only, because MDEvent_LevelFinish sends an event for each row that
  // matches. Two types may share an event, as Christmas and NewYear do.
  LevelType type;
  const char *event, *id_key;
  const char* name_key;  // null: the name is not sent
} kFinishEvents[] = {
    {LevelType::DailyChallenge, "DailyChallenge_level_finish", "challenge_levelid", nullptr},
    {LevelType::DailyActivity, "DailyActivity_level_finish", "challenge_levelid", "DailyActivity_name"},
    {LevelType::Chip, "ChipChallenge_level_finish", "ChipLevel_id", "ChipLevel_name"},
    {LevelType::HeroDebris, "DailyPetIsland_level_finish", "PetIsland_id", "PetIsland_name"},
    {LevelType::Pet, "DailyPetChallenge_level_finish", "NewPetIsland_id", "NewPetIsland_name"},
    {LevelType::Christmas, "ActivityChallenge_level_finish", "ActivityLevel_id", "ActivityLevel_name"},
    {LevelType::NewYear, "ActivityChallenge_level_finish", "ActivityLevel_id", "ActivityLevel_name"},
};

// An empty id means that there is no guild to report. The leave event therefore has to be sent
// while GuildInfo still holds the guild that is being left.
void ReportGuild(const char* event) {
  const auto& guild = *Global<Guild>().GuildInfo;
  if (guild.id().empty()) return;
  SendShuShuEvent(event, {{"Guild_id", guild.id()},
                          {"Guild_lv", to_string(guild.level())},
                          {"Guild_member_num", to_string(guild.members_size())}});
}

}  // namespace

// ---- levels

bool MDisFirstEnterLevel(int32_t level) {
  const auto& info = Global<Levels>().LevelInfo;
  // Without loaded level data each level counts as a first entry. Otherwise it must be at or
  // beyond level_now with level_last below 1: with level_now 5 and level_last 0, level 5 is a
  // first entry and level 4 is not; with level_last 3 neither is.
  return !info.Loaded() || (level >= info->level_now() && info->level_last() < 1);
}

void MDEvent_ExpLevelUP(int32_t heroLevel) {
  const auto level = RunningLevel();
  // Experience levels are reported for normal levels only; other types and a missing level are
  // silently left out.
  if (!level || LevelType(level->Type) != LevelType::Normal) return;
  SendShuShuEvent("Game_expLevel_UP", {{"level_id", to_string(level->Id)},
                                       {"level_name", level->Name},
                                       {"is_first_enter", FlagText(MDisFirstEnterLevel(level->Id))},
                                       {"expLevel", to_string(heroLevel)}});
}

// The caller fills in the results of the run, and the level's type then picks the form of the
// event: the full struct for Normal, a smaller struct for Challenge, or pairs for the types in
// kFinishEvents. Other types send nothing.
void MDEvent_LevelFinish(ShuShuGameLevelfinishData run) {
  const auto level = RunningLevel();
  if (!level) return;
  const auto type = LevelType(level->Type);
  if (type == LevelType::Normal) {
    // `run` is a copy, so the level's identity can be written into it here. Whatever the caller
    // put into these three fields is overwritten.
    run.level_id = level->Id;
    run.level_name = level->Name;
    run.is_first_enter = MDisFirstEnterLevel(level->Id);
    return SendShuShuEvent(run);
  }
  // Only the result and the two times are taken over from `run`; its other fields do not reach
  // this event.
  if (type == LevelType::Challenge)
    return SendShuShuEvent(Challenge_level_finishData{.level_id = level->Id,
                                                      .level_name = level->Name,
                                                      .if_clearance = run.if_clearance,
                                                      .level_time = run.level_time,
                                                      .level_double_time = run.level_double_time});
  for (auto& row : kFinishEvents) {
    if (row.type != type) continue;
    TextMap pairs{{row.id_key, to_string(level->Id)}};
    // A null key must be skipped, since it cannot be turned into text. DailyChallenge is the type
    // that has none.
    if (row.name_key) pairs.Set(row.name_key, level->Name);
    pairs.Set("if_clearance", FlagText(run.if_clearance));
    pairs.Set("level_time", to_string(run.level_time));
    SendShuShuEvent(row.event, pairs);
  }
}

void MDEvent_TrialLevelFinish(bool victory, int32_t fightTime, int32_t heroId, int32_t heroLevel) {
  // The event is sent even if the trial or the hero's row is not found; the fields that depend on
  // them then keep their defaults.
  TrialLevelFinish event{.if_clearance = victory, .level_time = fightTime};
  if (const auto trial = Global<GameSession>().battleData->TrialTable) event.level_id = trial->Id;
  if (const auto hero = Utils::Table::Load<DRRole>(heroId)) {
    event.role_name = hero->Model;
    event.role_lv = heroLevel;
  }
  SendShuShuEvent(event);
}

void MDEvent_GuildChallengeFinish(int32_t level, int64_t damage, int32_t fightTime) {
  // The row's name is looked up as a text key, so the name sent depends on the player's language.
  // An unknown level sends nothing.
  if (const auto row = Utils::Table::Load<DRLevel>(level))
    SendShuShuEvent(
        GuildChallengeFinish_Data{level, Utils::Text::GetLanguageText(row->Name), damage, fightTime});
}

// ---- purchases

void MDEvent_PurchasesShow(const StoreProduct& product) {
  if (product.GoogleID.empty()) return;
  // The reason is the name of an active screen at this moment, so opening or closing screens
  // before the call changes what is reported.
  SendShuShuEvent("In_appPurchases_show", {{"In_appPurchasesID", product.GoogleID},
                                           {"In_appPurchasesName", product.Name},
                                           {"reason", Utils::UI::GetTop2ActiveUIName()}});
}

void MDEvent_PurchasesClick(const StoreProduct& product) {
  if (!product.GoogleID.empty())
    SendShuShuEvent(In_appPurchases_BuyClickData(product.GoogleID, product.Name));
}

// One purchase is reported to several services. The amount and currency are settled first, so that
// the senders that take them get the same pair; the Firebase call and the payload use the
// product's own price instead.
void MDEvent_PurchasesSucess(const StoreProduct& product, const std::string& orderId,
                             const std::string& serverOrderId) {
  if (product.GoogleID.empty()) return;
  // The store's price is what the player was shown in the local currency, so it is preferred to
  // the product's own.
  const GooglePrice store = App::State<StorePrices>().Of(product.GoogleID);
  const std::string currency = store.CurrencyCode.empty() ? "USD" : store.CurrencyCode;
  // A store price of 0 means that none is known. A product priced 4.99 without store data is then
  // reported as 4.99 in USD.
  const std::string revenue = store.price > 0 ? engine::ToText(store.price) : engine::ToText(product.Price);
  GoogleEvent("In-appPurchasesRevenue", {{"af_revenue", revenue}, {"af_currency", currency}});
  FirebaseMaidnianPurchase(product.Price);
  GoogleEvent("In-appPurchases_BuySuccess", GoodsPairs(product.Id, product.Name));
  // The revenue and currency go along beside the payload, which carries the product's price and
  // both order ids.
  SendShuShuPayEvent(
      revenue, currency,
      In_appPurchases_BuySuccessData(product.GoogleID, orderId, serverOrderId, product.Name, product.Price));
  SendAdjustPayEvent(orderId, revenue, currency);
}

// Reports a success for which only the ids are at hand. No amount is known here, so none of the
// revenue events of MDEvent_PurchasesSucess are sent.
void MDEvent_PurchasesSucessSupplement(const std::string& productId, const std::string& orderId) {
  SendShuShuEvent(In_appPurchases_BuySuccessData(productId, orderId));
}

void MDEvent_PurchasesFailed(const StoreProduct& product, const std::string& orderId,
                             const std::string& reason) {
  if (!product.GoogleID.empty())
    SendShuShuEvent(In_appPurchases_BuyFailedData(product.GoogleID, orderId, product.Name, reason));
}

// ---- draws

void MDEvent_DrawCard(int32_t count, int32_t costItemId, CardBoxType box, OpenBoxType open,
                      const IntList& rewards) {
  SendShuShuEvent(draw_CardData(count, costItemId, box, open, rewards));
}

void MDEvent_RoleRecruit(int32_t storeType, const std::string& costType, int32_t count, const Draws& rewards,
                         const IntMap& extra) {
  // Other store types are dropped without a sign, so a new kind of hero draw has to be added to
  // this condition to be reported.
  if (StoreType(storeType) == StoreType::RoleRecruit || StoreType(storeType) == StoreType::SpecialRecruit)
    SendShuShuEvent(RoleRecruitData(storeType, costType, count, rewards, extra));
}

void MDEvent_PetRecruit(const std::string& costType, int32_t count, const Draws& rewards,
                        const IntMap& extra) {
  // There is no store type to check here, so each call is sent.
  SendShuShuEvent(Pet_Recruit(costType, count, rewards, extra));
}

void MDEvent_CommonRecruitActivity(const DRShop& shop, const std::string& costType, int32_t count,
                                   const Draws& rewards, const IntMap& extra) {
  SendShuShuEvent(CommonRecruitActivity(shop, costType, count, rewards, extra));
}

void MDEvent_DailyDiscountDraw_refresh(int32_t randomGachaId, double discount, int32_t id, int32_t itemId,
                                       int32_t itemNum) {
  SendShuShuEvent(DailyDiscountDraw_refresh(randomGachaId, discount, id, itemId, itemNum));
}

// ---- things owned

void MDEvent_Equipment(const DREquipment& row, int32_t level, AttributeAddData adds,
                       const std::string& reason) {
  SendShuShuEvent(EquipmentData(row, level, adds, reason));
}

void MDEvent_holyRelic(const DRAccessory& row, AttributeAddData adds, const std::string& reason) {
  SendShuShuEvent(HolyRelicData(row, adds, reason));
}

void MDEvent_Chip(const DRChip& row, const std::string& reason) {
  SendShuShuEvent(chip_data{reason, row.Id, row.Name});
}

void MDEvent_ItemChange(const std::string& reason, const DRItem& row, int32_t change) {
  // The count is read from the wallet now. It includes `change` only if the caller has already
  // updated the wallet.
  SendShuShuEvent(item_changeData(reason, row, change, int32_t(Global<Wallet>().GetItemCount(row.Id))));
}

void MDEvent_Pet(const std::string& reason, const std::string& id,
                 const proto::inventory::RspPetAction& answer) {
  SendShuShuEvent(pet_data(reason, id, answer));
}

void MDEvent_IdlePlacement(const proto::inventory::PlacementReq& request,
                           const proto::inventory::PlacementRes& before,
                           const proto::inventory::PlacementRes& after) {
  // Both states are passed on, so the caller must keep the old answer before it stores the new
  // one.
  SendShuShuEvent(IdlePlacement_Data(request, before, after));
}

void MDEvent_Lab(const proto::inventory::LabReq& request, const proto::inventory::LabDatas& answer) {
  SendShuShuEvent(Lab_Data(request, answer));
}

// ---- activities and other players

void Participate(Participation kind) {
  using enum Participation;
  // These names are sent as the event's value, so they must stay the same for counts to add up. A
  // new kind needs an entry, because at() throws for one that is missing.
  static const std::map<Participation, const char*> kNames{
      {MonthCard, "月卡"}, {Fund, "基金"},       {DailyDeals, "每日特惠"}, {SevenDays, "七日"},
      {Tasks, "日常"},     {SignIn, "每日签到"}, {Wheel, "万圣节活动"}};
  auto& save = Global<LocalSave>();
  // The mark is looked up by the number of the kind, which is why renumbering Participation would
  // mix up what devices have already sent.
  if (save.GetActivityParticipateState(int32_t(kind))) return;
  GoogleEvent("activity_participate", {{"activity_name", kNames.at(kind)}});
  // Without this mark the event would go out again on each visit.
  save.AddActivityParticipates(int32_t(kind));
}

void MDEvent_ActivityLuckyCardGacha(const proto::activity::ActivityCardRoundReward& reward) {
  SendShuShuEvent(LuckCard_Gacha(reward));
}

// The caller has filled in the whole struct, so nothing is added or checked here.
void MDEvent_ActivityVote_start(const ActivityVote_start_Data& vote) { SendShuShuEvent(vote); }
void MDEvent_ActivityVote_Finish(const ActivityVote_finish_Data& vote) { SendShuShuEvent(vote); }
void MDEvent_Payback_Trigger(const IntMap& times) { SendShuShuEvent(PayBack_Trigger(times)); }

void MDEvent_Payback_drew(int32_t gachaId, int32_t num, const std::string& id, int32_t returnNum) {
  SendShuShuEvent(PayBack_drew{to_string(gachaId), num, id, returnNum});
}

void MDEvent_Mail(const proto::mail::mail& mail) { SendShuShuEvent(Get_email_rewardData(mail)); }
void MDEvent_Guild() { ReportGuild("Guild"); }
void MDEvent_GuildLeave() { ReportGuild("Guild_Leave"); }
void MDEvent_GameRecruiter_task_award(const GameRecruiter_task_award& task) { SendShuShuEvent(task); }
void MDEvent_GameRecruiter_bindcode(const GameRecruiter_bindcode& code) { SendShuShuEvent(code); }
