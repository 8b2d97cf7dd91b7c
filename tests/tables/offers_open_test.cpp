// Whatever is sold, paid or promised can be used by then. The lists of goods stand here with the function
// that opens them, the goods with the function that takes them; when these open is read from the tables, so a
// row that moves takes nothing with it unnoticed.
#include <climits>

#include "../activities/activity_run.h"
#include "data/activities/draw_odds.h"
#include "data/activities/resident_awards.h"
#include "data/levels/level_rules.h"
#include "data/main/main_screen.h"
#include "data/offers/limited_gifts.h"
#include "data/offers/pass_rules.h"
#include "data/shop/daily_goods.h"
#include "data/shop/draw_pools.h"
#include "data/tasks/target_tasks.h"
#include "engine/core/describe.h"
#include "engine/services/data_table.h"
#include "framework/enumerations/items.h"
#include "tables/activity_shop_tables.h"
#include "tables/activity_tables.h"
#include "tables/constant_tables.h"
#include "tables/draw_tables.h"
#include "tables/equipment_tables.h"
#include "tables/function_unlock_tables.h"
#include "tables/game_center_tables.h"
#include "tables/gift_pack_tables.h"
#include "tables/guild_banner_tables.h"
#include "tables/guild_tables.h"
#include "tables/hero_tables.h"
#include "tables/idle_reward_tables.h"
#include "tables/item_tables.h"
#include "tables/level_tables.h"
#include "tables/load.h"
#include "tables/pass_tables.h"
#include "tables/player_tables.h"
#include "tables/recharge_tables.h"
#include "tables/rewarded_ad_tables.h"
#include "tables/ruins_mode_tables.h"
#include "tables/season_tables.h"
#include "tables/seven_day_tables.h"
#include "tables/shop_tables.h"
#include "tables/task_tables.h"
#include "tables/tower_tables.h"
#include "tables/trial_level_tables.h"
#include "tables/wheel_draw_tables.h"
#include "ui/widgets/item_look.h"
#include "util/contains.h"
#include "util/item_kind.h"

namespace {

using namespace Const::TableDefine;
using Utils::Table::Group;
using Utils::Table::Load;
using Utils::Table::LoadAll;

constexpr int32_t kSold = 0;  // levels that goods may come before their use
// Free goods may lie in the bag for a while: had after level 5, they pass if their use opens after
// level 9 and fail if it opens after 10.
constexpr int32_t kFree = 4;

// UseOf asks this list first, so an entry here overrules what the item's kind or type would say.
// Function::None marks goods that are of use from the start.
constexpr struct {
  int32_t item;
  Function use;
} kUses[] = {
    {Const::EnergyID, Function::None},
    {202001, Function::None},  // experience
    {Const::DiamondID, Function::None},
    {Const::GoldID, Function::None},
    {209001, Function::Talent},
    {209002, Function::Pet},
    {209003, Function::Wall},
    {209005, Function::WeaponSeal},
    {209006, Function::Training},
    {209007, Function::Guild},
    {210001, Function::ShopEquipBox},
    {210002, Function::ShopEquipBox},
    {210003, Function::ShopEquipBox},
    {210005, Function::RoleRecruitment},
    {210006, Function::RoleFragment},
    {210008, Function::BlindBox},
    {210009, Function::NewActivity},
    {211001, Function::Resurrection},
    {211012, Function::Challenge},  // coins of the ruins
    {Const::VoidDebrisID, Function::VoidStore},
    {229002, Function::CrystalShop},
    {233001, Function::Role},
    {241001, Function::BiNaSuo},
    {292211, Function::Accessory},
    {292212, Function::Accessory},
    {292230, Function::Equip},
    {292801, Function::Pet},
    {292802, Function::Pet},
    {293600, Function::NewActivity},
    {293601, Function::PayActivity},
    {293602, Function::FestivalActivity},
    {293700, Function::LuckyDraw},
    {293701, Function::LuckyDraw},
    {293702, Function::DragonTreasure},
    {293703, Function::DragonTreasure},
    {293704, Function::HalloweenActivity},
    {293750, Function::FestivalActivity},
    {293751, Function::FestivalActivity},
};

// What opens the places to which tasks lead, by their jump.
constexpr std::pair<int32_t, Function> kPlaces[] = {
    {0, Function::None},
    {1, Function::None},
    {2, Function::DailyStore},
    {3, Function::Equip},
    {4, Function::Talent},
    {5, Function::Role},
    {6, Function::Challenge},
    {7, Function::Patrol},
    {8, Function::RoleRecruitment},
    {12, Function::BlindBox},
    {14, Function::NewActivity},
    {15, Function::PayActivity},
    {16, Function::Guild},
    {17, Function::FestivalActivity},
    {18, Function::ShopEquipBox},
};

// Three sources are asked from the most exact to the broadest: the list by id, the kind of the
// item, then the type in its DRItem row. The first that knows an answer decides.
std::optional<Function> UseOf(int32_t goods) {
  for (const auto& [item, use] : kUses)
    if (item == goods) return use;
  switch (Utils::Game::GetItemType(goods)) {
    case TableType::Equip:
      return Function::Equip;
    case TableType::Accessory:
      return Function::Accessory;
    case TableType::Role:
    case TableType::Skin:
      return Function::Role;
    case TableType::Pet:
      return Function::Pet;
    default:
      break;
  }
  const auto item = Load<DRItem>(goods);
  switch (ItemType(item ? item->Type : 0)) {
    case ItemType::EquipSyntheticProps:
    case ItemType::EquipmentDrawing:
    case ItemType::RandomEquip:
    case ItemType::OptionalBox:
    case ItemType::Gem:
      return Function::Equip;
    case ItemType::HeroExchange:
      return Function::Role;
    case ItemType::PetFragment:
      return Function::Pet;
    case ItemType::Wall:
      return Function::Wall;
    default:
      // No default use is assumed. The empty answer makes ExpectUse fail, so goods of a new type
      // need an entry before they can be given out.
      return {};
  }
}

// The main level after which a function opens.
int32_t LevelOf(Function function) {
  // None stands for things that need no opening, so no row is looked up for it.
  if (function == Function::None) return 0;
  const DRFunctionCfg& row = *Load<DRFunctionCfg>(int32_t(function));
  // The value is a main level only under this condition; under another it would be compared with
  // levels although it means something else.
  EXPECT_EQ(row.ConditionsType, int32_t(OpenFuncCondition::PassLevel)) << row.Id;
  // A function that is switched off counts as opening after INT_MAX. Goods that need it then fail
  // wherever they are given, unless their source is shut as well.
  return row.State ? row.ConditionsValue : INT_MAX;
}

// What opens an activity, by its id or that of its content.
Function GateOfActivity(int32_t id) {
  // The first row that matches by either id decides, so an id used both as an activity and as
  // another's content resolves to whichever row comes first.
  for (const DRActivityList& row : LoadAll<DRActivityList>()) {
    if (row.Id != id && row.RelatId != id) continue;
    // Some kinds of festival have a function of their own and must be told apart before the
    // broader ActivityType is asked, which would put them under a general gate.
    switch (FestivalActivityType(row.Type)) {
      case FestivalActivityType::LuckyDraw:
        return Function::LuckyDraw;
      case FestivalActivityType::Halloween:
        return Function::HalloweenActivity;
      case FestivalActivityType::NewCumulativeRecharge:
        return Function::NewTotalRecharge;
      case FestivalActivityType::DragonTreasure:
        return Function::DragonTreasure;
      default:
        break;
    }
    return ActivityType(row.ActivityType) == ActivityType::Festivate  ? Function::FestivalActivity
           : ActivityType(row.ActivityType) == ActivityType::PayGacha ? Function::PayActivity
                                                                      : Function::NewActivity;
  }
  // The failure is recorded and the search answers with None, so the remaining goods are still
  // checked in the same run.
  ADD_FAILURE() << "no activity has the content " << id;
  return Function::None;
}

// Each task of the main line comes after those before it.
std::map<int32_t, int32_t> LevelsOfMainLine() {
  constexpr int32_t kFirst = 6001, kClearLevel = 23;
  std::map<int32_t, int32_t> levels;
  int32_t reached = 0;
  // The chain is followed through Next until an id has no row, so it must not lead back into
  // itself.
  for (auto task = Load<DRTask>(kFirst); task; task = Load<DRTask>(task->Next)) {
    // The level is noted before the task's own target is applied. If the first task is to clear
    // level 3, it is listed at 0 itself and the one behind it at 3.
    levels[task->Id] = reached;
    if (task->MainType == kClearLevel) reached = task->Target;
  }
  return levels;
}

Function GateOfTask(const DRTask& task) {
  switch (TaskType(task.Type)) {
    case TaskType::DailyTask:
    case TaskType::WeeklyTask:
    case TaskType::Achievement:
      return Function::DailyTasks;
    case TaskType::ActivityTask:
      return Function::ActivityTask;
    case TaskType::SecretKeyTask:
      return Function::WeaponSeal;
    case TaskType::GrowTask:
      return Function::GameRecruiter;
    case TaskType::GuildTask:
      return Function::Guild;
    default:
      break;
  }
  const auto page = std::ranges::find(kTargetPages, task.Type, &TargetPage::type);
  // A type that belongs to no target page is taken for the id of an activity or of its content, so
  // a wholly unknown type ends as a failure in GateOfActivity.
  return page != std::end(kTargetPages) ? page->gate : GateOfActivity(task.Type);
}

// `had`: the level after which the goods can be had.
void ExpectUse(int32_t goods, int32_t had, int32_t early, const std::string& where) {
  const auto use = UseOf(goods);
  // A fatal assertion leaves only this function, so the caller goes on with its next goods.
  ASSERT_TRUE(use) << "Which function takes " << goods << "?";
  if (const auto item = Load<DRItem>(goods))
    EXPECT_NE(item->Desc, "") << goods << " does not say what it is for";
  // The sum is made in 64 bits because a closed source has INT_MAX as its level, and adding the
  // allowance to that would overflow an int32_t.
  if (const int64_t opens = LevelOf(*use); opens > int64_t(had) + early)
    ADD_FAILURE() << where << " gives " << goods << " after level " << had << ", but " << engine::NameOf(*use)
                  << ", which takes it, opens after level " << opens;
}

// Shelf::Check enters each table it goes through, and the end of the first test compares this list
// with all tables that hold goods.
struct Shelved {
  std::set<std::string> tables;
};

// The main level after which a task is listed.
int32_t LevelOfTask(const DRTask& task) {
  // The main line is walked once, at the first call, and kept for the whole process. The tables
  // must be loaded before that, or an empty map would stay.
  static const auto kMainLine = LevelsOfMainLine();
  const auto place = kMainLine.find(task.Id);
  // Tasks of the main line are looked up first, because they are listed by their place in the
  // chain and not by the opening of a function.
  return place != kMainLine.end() ? place->second : LevelOf(GateOfTask(task));
}

// Describes one table of goods: how early they may come, when a row can be had, and which columns
// hold them. Check then sends every item of these columns to ExpectUse. The counts play no part.
template <class T>
struct Shelf {
  // Takes kSold or kFree and applies to all columns of the shelf, so a table that mixes paid and
  // free presents is held to the stricter one.
  int32_t early;
  std::function<int32_t(const T&)> opens;  // after which level
  std::vector<IntMap T::*> goods;

  void Check() const {
    const std::string table(engine::ShortName(typeid(T)));
    // The table is entered before its rows are read, so it counts as covered even if its columns
    // turn out to be empty.
    engine::App::State<Shelved>().tables.insert(table);
    for (const T& row : LoadAll<T>())
      for (const auto column : goods)
        for (const auto& [item, count] : row.*column)
          ExpectUse(item, opens(row), early, table + " " + std::to_string(row.Id));
  }
};

// Gives the same level for all rows of a table. The generic parameter lets one helper serve any
// row type, and the level is read when a row is checked.
auto After(Function function) {
  return [function](const auto&) { return LevelOf(function); };
}
// For tables that belong to activities: the named column holds the id of the activity or of its
// content, and the level follows from that activity's gate.
template <class T>
auto WithActivity(int32_t T::* content) {
  return [content](const T& row) { return LevelOf(GateOfActivity(row.*content)); };
}

}  // namespace

TEST(Offers, NothingIsSoldOrPaidBeforeItsUseOpens) {
  engine::App app;
  ASSERT_TRUE(LoadAllTables());
  // The first purchase is offered while this level is still to be won, so its goods must be usable
  // after level 3 - 1 = 2.
  constexpr int32_t kLostLevel = 3;  // brings the first purchase

  // For money or diamonds
  for (const DRDailyShop& slot : LoadAll<DRDailyShop>())
    ExpectUse(Load<DRShop>(slot.Id)->Content,
              std::max(LevelOf(Function::DailyStore), LevelOf(Function(slot.Unlock))), kSold,
              "DRDailyShop " + std::to_string(slot.Id));
  for (const DRLimitGift& gift : LoadAll<DRLimitGift>())
    for (const auto& [item, count] : ContentOf(gift))
      ExpectUse(item, std::max({LevelOf(GateOf(gift)), LevelOf(Function(gift.Function)), gift.UnlockLevel}),
                kSold, "DRLimitGift " + std::to_string(gift.Id));
  // This goes over the whole shop table, but rows with an empty Content2 contribute nothing. Hence
  // LevelLimit may be missing here and then counts as 0.
  Shelf<DRShop>{kSold,
                [](const DRShop& row) {
                  return std::max(LevelOf(Function::ChapterGift),
                                  row.LevelLimit.empty() ? 0 : row.LevelLimit[0]);
                },
                {&DRShop::Content2}}
      .Check();
  Shelf<DRGiftBag>{kSold,
                   [](const DRGiftBag& row) {
                     // The type of a pack beyond the monthly ones is at the same time the id of
                     // the activity that sells it.
                     const bool shop = row.Type <= int32_t(GiftBagType::MonthGift);
                     return LevelOf(shop ? Function::DailyRechargeGift : GateOfActivity(row.Type));
                   },
                   {&DRGiftBag::Award}}
      .Check();
  Shelf<DRMonth>{kSold,
                 [](const DRMonth& row) {  // the others are sold with the energy, from the start
                   return MonthCardType(row.Type) == MonthCardType::Role ? LevelOf(Function::RoleRecruitment)
                                                                         : 0;
                 },
                 {&DRMonth::PurchaseReward, &DRMonth::DailyReward}}
      .Check();
  const auto beforeLostLevel = [](auto&) { return kLostLevel - 1; };
  Shelf<DRAward>{kSold, beforeLostLevel, {&DRAward::Content, &DRAward::Day2Content, &DRAward::Day3Content}}
      .Check();
  Shelf<DRAwardBB>{
      kSold, beforeLostLevel, {&DRAwardBB::Content, &DRAwardBB::Day2Content, &DRAwardBB::Day3Content}}
      .Check();
  Shelf<DRExplorePass>{
      kSold, After(Function::Challenge), {&DRExplorePass::FreePresents, &DRExplorePass::T1Presents}}
      .Check();
  Shelf<DRFund>{
      kSold, After(Function::GrowthFund), {&DRFund::FreePresents, &DRFund::T1Presents, &DRFund::T2Presents}}
      .Check();
  Shelf<DRBattlePass>{
      kSold,
      [](const DRBattlePass& row) {
        // Types outside the level passes are ids of activities, so their goods are measured by
        // when that activity opens.
        return LevelOf(IsLevelPass(row.Type) ? Function::BattlePass : GateOfActivity(row.Type));
      },
      {&DRBattlePass::FreePresents, &DRBattlePass::T1Presents, &DRBattlePass::T2Presents}}
      .Check();
  Shelf<DRSeasonReward>{
      kSold,
      After(Function::Season),
      {&DRSeasonReward::FreePresents, &DRSeasonReward::T1Presents, &DRSeasonReward::T2Presents}}
      .Check();
  Shelf<DRCoiledRecharge>{kSold, After(Function::CoiledRecharge), {&DRCoiledRecharge::Reward}}.Check();
  Shelf<DRNewbierecharge>{kSold, After(Function::NewbieRecharge), {&DRNewbierecharge::Reward}}.Check();
  Shelf<DRTopUpAccumulate>{kSold, After(Function::DailyRechargeGift), {&DRTopUpAccumulate::Reward}}.Check();
  Shelf<DRTotalRecharge>{kSold, After(Function::NewTotalRecharge), {&DRTotalRecharge::Award}}.Check();
  Shelf<DRActivityRecharge>{
      kSold,
      [](const DRActivityRecharge& row) {
        constexpr int32_t kResident = 2;  // the highest Type of the resident activity
        return LevelOf(row.Type <= kResident ? Function::ActivityRecharge : GateOfActivity(row.Type));
      },
      {&DRActivityRecharge::Award}}
      .Check();
  Shelf<DRActivityGoods>{kSold,
                         [](const DRActivityGoods& row) {  // some shops are there without an event
                           // A shop whose id is no activity is taken to open with the function
                           // that uses its currency. A CoinId without a known use makes value()
                           // throw, so a new currency needs an entry in kUses.
                           return LevelOf(Load<DRActivityList>(row.ShopID) ? GateOfActivity(row.ShopID)
                                                                           : UseOf(row.CoinId).value());
                         },
                         {&DRActivityGoods::Item}}
      .Check();
  Shelf<DRExploreGoods>{kSold, After(Function::Challenge), {&DRExploreGoods::Item}}.Check();
  Shelf<DRGuildShop>{kSold, After(Function::Guild), {&DRGuildShop::Item}}.Check();
  Shelf<DRGuildAuction>{kSold, After(Function::Guild), {&DRGuildAuction::Rewards}}.Check();
  Shelf<DRLuckyDrawShop>{kSold, After(Function::LuckyDraw), {&DRLuckyDrawShop::Item}}.Check();
  Shelf<DRLuckyDrawGift>{kSold, After(Function::LuckyDraw), {&DRLuckyDrawGift::Item}}.Check();
  Shelf<DRDragonTreasureShop>{kSold, After(Function::DragonTreasure), {&DRDragonTreasureShop::Item}}.Check();
  Shelf<DRDragonTreasureGift>{kSold, After(Function::DragonTreasure), {&DRDragonTreasureGift::Item}}.Check();

  // Free
  Shelf<DRTask>{kFree, LevelOfTask, {&DRTask::Award}}.Check();
  Shelf<DRTargetActivity>{
      kFree,
      [](const DRTargetActivity& row) {
        // The gate is taken straight from the page found, so each type in this table has to have
        // an entry in kTargetPages.
        return LevelOf(std::ranges::find(kTargetPages, row.Type, &TargetPage::type)->gate);
      },
      {&DRTargetActivity::Award}}
      .Check();
  Shelf<DRLevel>{
      kFree,
      [](const DRLevel& row) { return row.Id; },
      {&DRLevel::ChallengeRewardBox1, &DRLevel::ChallengeRewardBox2, &DRLevel::ChallengeRewardBox3}}
      .Check();
  // A function's reward is handed out as it opens, so the row's own id tells the level.
  Shelf<DRFunctionCfg>{kFree, [](auto& row) { return LevelOf(Function(row.Id)); }, {&DRFunctionCfg::Reward}}
      .Check();
  Shelf<DRActivity>{kFree, After(Function::DailyTasks), {&DRActivity::Award}}.Check();
  Shelf<DRSignInAward>{kFree, After(Function::DailySignIn), {&DRSignInAward::Reward}}.Check();
  Shelf<DRSignInCumulative>{kFree, After(Function::DailySignIn), {&DRSignInCumulative::Reward}}.Check();
  Shelf<DRNewbieReward>{kFree, After(Function::NoviceSignIn), {&DRNewbieReward::Award}}.Check();
  Shelf<DRSevenDays>{kFree, After(Function::SevenDays), {&DRSevenDays::Award}}.Check();
  Shelf<DRSevenDaysReward>{kFree, After(Function::SevenDays), {&DRSevenDaysReward::Award}}.Check();
  Shelf<DRAdCumulative>{kFree, After(Function::Challenge), {&DRAdCumulative::Reward}}.Check();
  Shelf<DRGuideReward>{kFree, After(Function::HandBook), {&DRGuideReward::Reward}}.Check();
  Shelf<DRGuideList>{kFree, After(Function::HandBook), {&DRGuideList::Reward}}.Check();
  Shelf<DRGuideListEx>{kFree, After(Function::HandBook), {&DRGuideListEx::Reward}}.Check();
  Shelf<DRRecruitSys>{kFree, After(Function::GameRecruiter), {&DRRecruitSys::Award}}.Check();
  Shelf<DRWheelDrawPool>{kFree, After(Function::HalloweenActivity), {&DRWheelDrawPool::Award}}.Check();
  Shelf<DRLuckyDrawReward>{kFree, After(Function::LuckyDraw), {&DRLuckyDrawReward::Award}}.Check();
  Shelf<DRDragonTreasureReward>{kFree, After(Function::DragonTreasure), {&DRDragonTreasureReward::Award}}
      .Check();
  Shelf<DRDragonTreasureOptional>{kFree, After(Function::DragonTreasure), {&DRDragonTreasureOptional::Award}}
      .Check();
  Shelf<DRGachaTimesReward>{kFree, WithActivity(&DRGachaTimesReward::Group), {&DRGachaTimesReward::Reward}}
      .Check();
  Shelf<DRRoleCultivate>{kFree, WithActivity(&DRRoleCultivate::Group), {&DRRoleCultivate::Reward}}.Check();
  Shelf<DRGachaRank>{kFree, WithActivity(&DRGachaRank::Type), {&DRGachaRank::RankAward}}.Check();
  Shelf<DRGachaTrail>{kFree, WithActivity(&DRGachaTrail::Group), {&DRGachaTrail::FirstReward}}.Check();
  Shelf<DRActivityVote>{kFree,
                        WithActivity(&DRActivityVote::Group),
                        {&DRActivityVote::VotePrize, &DRActivityVote::WinningPrize}}
      .Check();
  Shelf<DRActivitySignIn>{kFree,
                          [](const DRActivitySignIn& row) {
                            const auto& sold = Group(&DRSeveralDaysReward::Group, row.Group);
                            // Taking kFree away here cancels the allowance that Shelf adds: sold
                            // after level 10, the goods count as had after 6, and 6 + 4 = 10 is
                            // again the limit.
                            if (!sold.empty())  // for money, so nothing may come early
                              return LevelOf(Function(sold.front()->FunctionCfgID)) - kFree;
                            // Groups that are not sold either belong to the resident sign-in,
                            // which has its own function, or carry the id of an activity.
                            return LevelOf(row.Group == kResidentSignInGroup ? Function::ActivitySignIn
                                                                             : GateOfActivity(row.Group));
                          },
                          {&DRActivitySignIn::Award}}
      .Check();
  Shelf<DRDragonTreasureTask>{kFree, After(Function::DragonTreasure), {&DRDragonTreasureTask::Award}}.Check();
  Shelf<DRExploreTask>{kFree, After(Function::Challenge), {&DRExploreTask::Award}}.Check();
  Shelf<DRChallengeData>{
      kFree, After(Function::Tower), {&DRChallengeData::JoinReward, &DRChallengeData::VictoryReward}}
      .Check();
  Shelf<DRTrialLevel>{
      kFree, After(Function::Challenge), {&DRTrialLevel::FirstTreasure, &DRTrialLevel::NormalTreasure}}
      .Check();
  Shelf<DRGuildBossData>{kFree, After(Function::Guild), {&DRGuildBossData::Reward}}.Check();
  Shelf<DRGuildBossReward>{kFree, After(Function::Guild), {&DRGuildBossReward::Reward}}.Check();
  Shelf<DRGuildLevelPoints>{kFree, After(Function::Guild), {&DRGuildLevelPoints::Reward}}.Check();
  Shelf<DRGuildTaskReward>{kFree, After(Function::Guild), {&DRGuildTaskReward::Award}}.Check();
  Shelf<DRGuideListRoleLv>{kFree, After(Function::HandBook), {&DRGuideListRoleLv::Reward}}.Check();
  Shelf<DRAdResource>{kFree,
                      [](const DRAdResource& row) {
                        // Types other than Talent and Role are measured by the pets, so a further
                        // kind of advertisement needs its own branch here.
                        return LevelOf(AdResType(row.Type) == AdResType::Talent ? Function::Talent
                                       : AdResType(row.Type) == AdResType::Role ? Function::RoleRecruitment
                                                                                : Function::Pet);
                      },
                      {&DRAdResource::Reward}}
      .Check();
  // These count as had after level 0, so with kFree their goods must be of use by level 4.
  const auto fromTheStart = After(Function::None);
  Shelf<DRPlayerLevel>{kFree, fromTheStart, {&DRPlayerLevel::Award}}.Check();
  Shelf<DRRewardSet>{kFree, fromTheStart, {&DRRewardSet::Content}}.Check();
  Shelf<DRActivityReward>{kFree, fromTheStart, {&DRActivityReward::Content}}.Check();
  Shelf<DRInvite>{kFree, fromTheStart, {&DRInvite::Item}}.Check();
  Shelf<DRGameCenterNew>{kFree, fromTheStart, {&DRGameCenterNew::Reward}}.Check();
  Shelf<DRGameCenterSign>{kFree, fromTheStart, {&DRGameCenterSign::Reward}}.Check();
  Shelf<DRGameCenterTask>{kFree, fromTheStart, {&DRGameCenterTask::Reward}}.Check();

  // A new table of goods stands above, too.
  constexpr std::string_view kGoods[] = {"Award", "Content", "FreePresents", "Item", "Reward", "Rewards"};
  // This has to come after all shelves, as it reads what their checks entered. It looks only for
  // map columns under the listed names: the shop's Content is a plain id and is passed over, and a
  // column such as RankAward would not be noticed.
  for (const GameTable& table : GameTables())
    for (const auto& column : table.rows().row_class().columns())
      if (Contains(kGoods, column.name) && column.type().kind == engine::Type::kMap &&
          table.rows().size() > 0)
        EXPECT_TRUE(App::State<Shelved>().tables.contains("DR" + table.name)) << table.name;
}

// What is won by chance can be used by then, too.
TEST(Offers, NothingIsDrawnBeforeItsUseOpens) {
  engine::App app;
  ASSERT_TRUE(LoadAllTables());
  // Pools of these types stay open by a function of their own. A pool of another type is opened by
  // the activity whose id its schedule carries.
  constexpr std::pair<StoreType, Function> kPools[] = {{StoreType::NormalSupplyBox, Function::ShopEquipBox},
                                                       {StoreType::TimelessSupplyBox, Function::ShopEquipBox},
                                                       {StoreType::RoleRecruit, Function::RoleRecruitment},
                                                       {StoreType::SpecialRecruit, Function::RoleFragment},
                                                       {StoreType::BlindBox, Function::BlindBox},
                                                       {StoreType::GemsRole, Function::StarSummon},
                                                       {StoreType::ChipCardPools, Function::ChipTreasure},
                                                       {StoreType::AccCardPools, Function::AccTreasure}};
  // Every line of every tier is checked, however small its chance, since a lucky first draw can
  // bring it.
  const auto expect = [](int32_t drop, int32_t had, int32_t early, const std::string& where) {
    for (const DrawTier& tier : TiersOf(drop))
      for (const DrawTier::Line& line : tier.lines) ExpectUse(line.item, had, early, where);
  };
  // Each wave of a normal level has its own drop, and the level's id serves as the level after
  // which it is had.
  for (const DRLevel* level : Utils::Game::GetLevelTables(LevelType::Normal))
    for (const auto& [wave, drop] : level->RoundReward)
      expect(drop, level->Id, kFree,
             "wave " + std::to_string(wave) + " of level " + std::to_string(level->Id));
  for (const DRGachaSchedule& schedule : LoadAll<DRGachaSchedule>()) {
    const auto pool = Load<DRShop>(schedule.ShopId);
    if (!pool) continue;
    const auto gate = std::ranges::find(kPools, StoreType(pool->Type), [](auto& row) { return row.first; });
    const int32_t opens = LevelOf(gate == std::end(kPools) ? GateOfActivity(schedule.Id) : gate->second);
    // The comparison of levels would pass at INT_MAX anyway, but the goods would still need a
    // known use and a description, which a closed pool is spared.
    if (opens == INT_MAX) continue;  // an operator has closed it
    expect(pool->Content, opens, kSold, "DRShop " + std::to_string(pool->Id));
    // The guaranteed drops are separate from the ordinary content, so goods found only there would
    // otherwise go unchecked.
    for (const auto& [draws, drop] : pool->BoxGuarantee)
      expect(drop, opens, kSold, "the guarantee of DRShop " + std::to_string(pool->Id));
  }
  for (const DRActivityGacha& cards : LoadAll<DRActivityGacha>())
    expect(cards.Content, LevelOf(GateOfActivity(cards.Id)), kFree,
           "DRActivityGacha " + std::to_string(cards.Id));
  for (const DRLuckyDrawData& wheel : LoadAll<DRLuckyDrawData>())
    for (const WeightedItem& prize : PrizeCells(wheel, &DRLuckyDrawData::DropWeight))
      ExpectUse(prize.Item, LevelOf(Function::LuckyDraw), kFree, "the lucky draw");
  for (const DRDragonTreasureData& floor : LoadAll<DRDragonTreasureData>())
    for (const WeightedItem& prize : PrizeCells(floor, &DRDragonTreasureData::DropWeight))
      ExpectUse(prize.Item, LevelOf(Function::DragonTreasure), kFree, "the dragon's tower");
  for (const DRAssociationLv& guild : LoadAll<DRAssociationLv>())
    expect(guild.DropId, LevelOf(Function::Guild), kFree, "the guild's chest");
}

TEST(Offers, AGoalOfAFewDaysIsNotReachedBeforeTheyBegin) {
  engine::App app;
  ASSERT_TRUE(LoadAllTables());
  constexpr int32_t kClearLevel = 23;
  // The target must lie strictly above the opening level: if the days begin after level 4, a goal
  // of clearing level 4 would be reached at once, while 5 is still ahead.
  for (const DRSevenDays& goal : LoadAll<DRSevenDays>())
    if (goal.TaskType == kClearLevel)
      EXPECT_GT(goal.Target, LevelOf(Function::SevenDays)) << "SevenDays " << goal.Id;
  // Pages without a number of days are passed over, as the rule concerns goals with a limited
  // time.
  for (const TargetPage& page : kTargetPages)
    for (const DRTask* goal : Group(&DRTask::Type, page.type))
      if (page.days > 0 && goal->MainType == kClearLevel)
        EXPECT_GT(goal->Target, LevelOf(page.gate)) << "Task " << goal->Id;
}

TEST(Offers, ChapterGiftsComeOneAfterAnother) {
  engine::App app;
  ASSERT_TRUE(LoadAllTables());
  // Starting from the function's own level holds the first gift to the same rule as the others: it
  // must come later than the shelf itself.
  int32_t before = LevelOf(Function::ChapterGift);
  for (const DRShop* gift : ShownRows(StoreType::ChapterGift)) {
    // Strictly greater, so two gifts cannot appear after the same level. With the function at 3,
    // limits of 5, 8 and 8 fail at the third.
    EXPECT_GT(gift->LevelLimit.at(0), before) << "Shop " << gift->Id;
    before = gift->LevelLimit.at(0);
  }
}

// The festival gives blooms on every day, and each is a vote.
TEST(Offers, AVoteRunsOnEveryDayOfItsFestival) {
  engine::App app;
  ASSERT_TRUE(LoadAllTables());
  constexpr int64_t kEvening = 20 * Utils::TimeHelp::hour;
  for (const DRActivityList& festival : LoadAll<DRActivityList>()) {
    if (FestivalActivityType(festival.Type) != FestivalActivityType::Vote) continue;
    // One moment is tested per day, 20 hours after that day's start counted from the opening. A
    // festival of three days is tested at hours 20, 44 and 68, and its end no longer belongs to
    // it.
    for (int64_t at = festival.OpenTime + kEvening; at < festival.EndTime; at += Utils::TimeHelp::day)
      EXPECT_TRUE(
          std::ranges::any_of(Group(&DRActivityVote::Group, festival.RelatId),
                              [&](auto* round) { return round->VoteTime <= at && at < round->ClearTime; }))
          << festival.Id << " at " << at;
  }
}

// What a task asks for opens soon after the task is listed.
TEST(Offers, ATaskDoesNotWaitLongForWhatItAsks) {
  engine::App app;
  ASSERT_TRUE(LoadAllTables());
  const auto expect = [&](int32_t jump, int32_t listed, const std::string& task) {
    const auto place = std::ranges::find(kPlaces, jump, [](auto& row) { return row.first; });
    // The assertion leaves only the lambda, so one unknown jump does not keep the other tasks from
    // being checked.
    ASSERT_NE(place, std::end(kPlaces)) << "what opens the place of jump " << jump << "?";
    // A task listed after level 6 may point to a place that opens after level 10 at the latest,
    // since kFree allows 4 levels of waiting.
    EXPECT_LE(LevelOf(place->second), listed + kFree)
        << task << " waits for " << engine::NameOf(place->second);
  };
  for (const DRTask& task : LoadAll<DRTask>())
    expect(task.Jump, LevelOfTask(task), "Task " + std::to_string(task.Id));
  for (const DRSevenDays& task : LoadAll<DRSevenDays>())
    expect(task.Jump, LevelOf(Function::SevenDays), "SevenDays " + std::to_string(task.Id));
}

namespace {

// Chances and counts are ignored: being among the lines is enough to count as a source.
void AddDrop(std::set<int32_t>& goods, int32_t drop) {
  for (const DrawTier& tier : TiersOf(drop))
    for (const auto& line : tier.lines) goods.insert(line.item);
}

// A box counts together with what it can drop, so a way that gives the box also leads to its
// contents. This goes one step deep; a box inside the box is entered but not opened.
void AddWithContents(std::set<int32_t>& goods, int32_t id) {
  goods.insert(id);
  if (const auto box = Load<DRItem>(id)) AddDrop(goods, box->DropId);
}

// Without a condition all rows count. The empty std::function is tested first, because calling it
// would throw.
template <class T>
void Collect(std::set<int32_t>& goods, const std::vector<IntMap T::*>& columns,
             const std::function<bool(const T&)>& counts = {}) {
  for (const T& row : LoadAll<T>())
    for (const auto column : columns)
      for (const auto& [id, count] : row.*column)
        if (!counts || counts(row)) AddWithContents(goods, id);
}

}  // namespace

// Who is short of an item is sent only to places that give it.
TEST(Offers, AWayLeadsToWhatItIsNamedFor) {
  engine::App app;
  ASSERT_TRUE(LoadAllTables());
  std::map<std::string, std::set<int32_t>> ways;  // by the GetWayConfig row
  // Content is a single id here, unlike the map in Content2, and therefore cannot go through
  // Collect.
  for (const DRShop& row : LoadAll<DRShop>()) AddWithContents(ways["1"], row.Content);
  Collect<DRShop>(ways["1"], {&DRShop::Content2});
  // One pass takes the normal levels for way 2, the other all remaining types for way 4, so no
  // level feeds both.
  for (const bool main : {true, false})
    Collect<DRLevel>(
        ways[main ? "2" : "4"],
        {&DRLevel::JoinReward, &DRLevel::VictoryReward, &DRLevel::ChallengeRewardBox1,
         &DRLevel::ChallengeRewardBox2, &DRLevel::ChallengeRewardBox3},
        [main](const DRLevel& level) { return (LevelType(level.Type) == LevelType::Normal) == main; });
  // The drops of the waves stand apart from the reward columns and have to be added by themselves,
  // or items won during a level would seem to have no source.
  for (const DRLevel* level : Utils::Game::GetLevelTables(LevelType::Normal))
    for (const auto& [wave, drop] : level->RoundReward) AddDrop(ways["2"], drop);
  Collect<DRTrialLevel>(ways["4"], {&DRTrialLevel::FirstTreasure, &DRTrialLevel::NormalTreasure});
  Collect<DRChallengeData>(ways["4"], {&DRChallengeData::VictoryReward});
  Collect<DRExploreGoods>(ways["4"], {&DRExploreGoods::Item});
  Collect<DRGuildShop>(ways["5"], {&DRGuildShop::Item});
  Collect<DRGuildTaskReward>(ways["5"], {&DRGuildTaskReward::Award});
  // Packs sold by activities are left out, so an item found only in those may not name way 6.
  Collect<DRGiftBag>(ways["6"], {&DRGiftBag::Award},
                     [](const DRGiftBag& row) { return row.Type <= int32_t(GiftBagType::MonthGift); });
  Collect<DRAdCumulative>(ways["7"], {&DRAdCumulative::Reward});
  ways["7"].insert(Const::VoidDebrisID);  // for each video
  Collect<DRGuideListEx>(ways["8"], {&DRGuideListEx::Reward});
  // Only the free presents are collected, so an item that just the paid tiers give does not count
  // as reached this way.
  Collect<DRBattlePass>(ways["9"], {&DRBattlePass::FreePresents},
                        [](const DRBattlePass& row) { return IsLevelPass(row.Type); });
  Collect<DRMonth>(ways["10"], {&DRMonth::DailyReward});
  Collect<DRTask>(ways["16"], {&DRTask::Award},
                  [](const DRTask& task) { return task.Type <= int32_t(TaskType::Achievement); });
  Collect<DRActivity>(ways["16"], {&DRActivity::Award});
  Collect<DREnergy>(ways["18"], {&DREnergy::ItemNum});
  Collect<DRFunctionCfg>(ways["20"], {&DRFunctionCfg::Reward});
  Collect<DREquipment>(ways["22"], {&DREquipment::DamageGet});
  // Levels for pets are already among those of way 4; here their first two chests make a way of
  // their own.
  Collect<DRLevel>(ways["23"], {&DRLevel::ChallengeRewardBox1, &DRLevel::ChallengeRewardBox2},
                   [](const DRLevel& level) { return LevelType(level.Type) == LevelType::Pet; });

  // The lookup uses find because indexing would create an empty set for a way not collected above,
  // and each item naming that way would fail. Gems are exempt.
  for (const DRItem& item : LoadAll<DRItem>())
    for (const std::string& way : item.GetWay)
      if (const auto goods = ways.find(way); goods != ways.end() && ItemType(item.Type) != ItemType::Gem)
        EXPECT_TRUE(goods->second.contains(item.Id)) << "item " << item.Id << ", way " << way;
}

// The colour of a box tells what comes out of it.
TEST(Offers, ABoxPromisesNoBetterQualityThanItHolds) {
  engine::App app;
  ASSERT_TRUE(LoadAllTables());
  for (const DRItem& box : LoadAll<DRItem>()) {
    // Items without a drop are no boxes and promise nothing.
    if (box.DropId == 0) continue;
    int32_t best = 0;
    for (const DrawTier& tier : TiersOf(box.DropId))
      for (const auto& line : tier.lines) best = std::max(best, LookOf(line.item).quality);
    // The box is measured by its best possible item: quality 4 fails if nothing inside is above 3.
    // A box that looks plainer than its contents passes.
    EXPECT_LE(box.Quality, best) << box.Id;
  }
}

// The ways to an activity are open while it runs.
TEST_F(ActivityScreens, EachGoButtonOfATaskLeadsSomewhere) {
  std::set<int32_t> jumps;
  for (const DRTask& task : LoadAll<DRTask>()) jumps.insert(task.Jump);
  for (const DRSevenDays& task : LoadAll<DRSevenDays>()) jumps.insert(task.Jump);
  // A jump of 0 is not tried, so tasks that name no place are left out.
  jumps.erase(0);

  bool led = false;
  // The screen signals a jump through Skip, and this listener notes it. That is how the loop below
  // learns whether a jump leads anywhere.
  Global<MainScreen>().Skip.Add(Owner(run.ears), [&](const MainScreen::Jump&) { led = true; });
  // One activity after another is entered, and jumps that worked are struck off, so it is enough
  // for each to lead somewhere during one of them.
  for (const int32_t activity : {1107, 1407, 1507}) {
    EnterActivity(activity);
    std::erase_if(jumps, [&](int32_t jump) {
      // The flag has to be cleared before each try, or one success would count for all jumps after
      // it.
      led = false;
      Global<MainScreen>().UIMainSkip(jump);
      return led;
    });
  }
  EXPECT_THAT(jumps, testing::IsEmpty()) << "no place belongs to these jumps";
}
