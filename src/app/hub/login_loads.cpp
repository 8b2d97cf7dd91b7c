/*
 * Builds the list of login requests as plain data: the id and payload of a call, the function that
 * puts its JSON answer into a global record, how far the login depends on it, and the game
 * function that may gate it. Nothing is sent here; the answers come back later through each row's
 * store function. Most rows store through Into, which is given the member to fill, while three
 * answers need more than that and have readers of their own. The small payload builders serve
 * calls that share a message type or an id and differ only in an argument.
 */
#include "app/hub/login_loads.h"

#include "activity.pb.h"
#include "app/standalone_game.h"
#include "data/activities/activities.h"
#include "data/activities/activity_claims.h"
#include "data/activities/activity_sign_ins.h"
#include "data/activities/cards_and_votes.h"
#include "data/activities/dragon_treasure.h"
#include "data/activities/lucky_draw.h"
#include "data/activities/payback.h"
#include "data/activities/resident_awards.h"
#include "data/activities/wheel_draw.h"
#include "data/challenges/daily_levels.h"
#include "data/challenges/ruins.h"
#include "data/challenges/tower_climb.h"
#include "data/challenges/trial_tower.h"
#include "data/core/into.h"
#include "data/equipment/equip_slots.h"
#include "data/equipment/gems.h"
#include "data/guild/guild.h"
#include "data/handbook/bonds.h"
#include "data/handbook/handbooks.h"
#include "data/heroes/heroes.h"
#include "data/levels/levels.h"
#include "data/machines/pets.h"
#include "data/machines/war_machines.h"
#include "data/offers/ad_totals.h"
#include "data/offers/limited_gifts.h"
#include "data/offers/passes.h"
#include "data/offers/recharge_rewards.h"
#include "data/player/energy.h"
#include "data/player/functions.h"
#include "data/player/player_account.h"
#include "data/shop/exchange_shops.h"
#include "data/shop/shop.h"
#include "data/social/invitations.h"
#include "data/social/mail_language.h"
#include "data/social/mailbox.h"
#include "data/social/recruiter.h"
#include "data/talents/talents.h"
#include "data/tasks/seven_day_challenge.h"
#include "data/tasks/tasks.h"
#include "data/walls/wall_lords.h"
#include "data/walls/walls.h"
#include "framework/constants.h"
#include "guild.pb.h"
#include "inventory.pb.h"
#include "sdk.pb.h"
#include "shop.pb.h"
#include "task.pb.h"
#include "user.pb.h"
#include "wall.pb.h"

namespace {

// One call serves two rows, and only this id tells the server which reward line is meant. The id
// and the store function of a row must therefore be changed together: RechargeSignInId goes with
// RechargeSign, ManyDaysLimitsPackageId with ManyDaysLimitsPackge. Crossed, each answer would land
// in the other's record.
Payload RewardLine(int32_t id) {
  proto::user::ReqRechargeSevenDayRewardInfo request;
  request.set_id(id);
  return request;
}
// The four resident award calls (sign-in, task, recharge, diamond cost) share this message and
// send it with nothing but the flag set.
Payload OnlyGet() {
  proto::user::ActivityArgs request;
  request.set_only_get(true);
  return request;
}
// For calls that take their action as text in a one-entry map. The word differs from call to call:
// rpc_shop gets "GET", rpc_pet_action "PET_GET" and rpc_role_action "ROLE_GET", so a new row has
// to use the word its own call knows.
Payload ForAction(const char* action) { return TextMap{{"action", action}}; }

void ReadActivities(const std::string& json) {
  // The list has to be stored before the next line, because creating ExchangeShops makes it look
  // at the listed activities. The other way round it would start from a list that this answer has
  // not filled yet.
  Global<Activities>().Read(json);
  Global<ExchangeShops>();  // once it exists, it loads the shops of the listed activities
}
// A single answer feeds two records, the shop's and the account's UserInfo, which is why a plain
// Into row would not do. The text is parsed once and the same message is stored in both.
void ReadShop(const std::string& json) {
  const auto answer = FromJson<proto::shop::RspShop>(json);
  Global<Shop>().ShopInfo.Store(answer);
  Global<PlayerAccount>().UserInfo.Store(answer);
}
// The answer only wraps the node, so it is unpacked here and given to UpdateMainline. The
// NoviceMainline push ends in the same method, so a change there touches both ways in.
void ReadMainLine(const std::string& json) {
  Global<Tasks>().UpdateMainline(FromJson<proto::task::RspMainlineTask>(json).node());
}

}  // namespace

// A row that names no How is kAside by the default in LoginLoad, so leaving it out means that the
// login does not wait: rpc_gems_info is such a row, rpc_shop is counted, and rpc_activity_info is
// awaited. The list is built anew in each call, so its payloads show the state of that moment.
std::vector<LoginLoad> LoginLoads() {
  using enum LoginLoad::How;
  using Function = Const::TableDefine::Function;
  // Both values are read now and sent as text. A list kept from an earlier call would go on asking
  // for mail in the old language after the player has changed it.
  const TextMap mail{{"version", std::to_string(StandaloneGame::Instance().serverVersion)},
                     {"lang", std::to_string(GetLangTypeForServer())}};
  // The function is the fifth field, so a gated row must write its How even when it is the
  // default; that is why rpc_recruit spells out kAside. Ids are not unique:
  // rpc_recharge_seven_day_reward stands here twice with different payloads, so an id alone does
  // not identify a row.
  return {
      {"rpc_equip_part_data", "", Into<&EquipSlots::TakePartData>},
      {"rpc_gems_info", "", Into<&Gems::gemExtData>},
      {"rpc_ruins_info", "", Into<&Ruins::ruinsInfo>},
      {"rpc_get_evolve", "", Into<&Talents::EvolveInfo>, kCounted},
      {"rpc_day_challenge_info", "", Into<&DailyLevels::DailyInfo>, kCounted},
      {"rpc_limit_gift", "", Into<&LimitedGifts::LimitGiftInfo>, kCounted},
      {"rpc_get_task_info", "", Into<&Tasks::TaskInfo>, kCounted},
      {"rpc_get_seven_day_info", "", Into<&SevenDayChallenge::SevenDaysInfo>, kAwaited, Function::SevenDays},
      {"rpc_get_mail_info", mail, Into<&Mailbox::StoreHeaders>, kCounted},
      {"rpc_get_energe_info", "", Into<&Energy::EnergeInfo>, kCounted},
      {"rpc_shop", ForAction("GET"), ReadShop, kCounted},
      {"rpc_pet_action", ForAction("PET_GET"), Into<&Pets::TakeLoginAnswer>, kCounted},
      {"rpc_level_Info", "", Into<&Levels::LevelInfo>, kCounted},
      {"rpc_get_function_list", "", Into<&Functions::FunctionSerMap>, kCounted},
      {"rpc_battle_pass", ForAction("GET"), Into<&Passes::BattlePassInfo, proto::activity::RspBattlePass>,
       kCounted},
      {"rpc_advertisement_total", ForAction("GET"),
       Into<&AdTotals::AdTotalInfo, proto::activity::RspAdvertisementTotal>, kCounted},
      {"rpc_coiled_recharge", ForAction("GET"),
       Into<&RechargeRewards::CoiledRechargeData, proto::activity::RspCoiledRecharge>, kCounted},
      {"rpc_vacuity_shop", ForAction("VACUITY_GET"),
       Into<&ExchangeShops::VacuityShopInfo, proto::shop::RspVacuityShop>, kCounted},
      {"rpc_get_mainline", ForAction("GET"), ReadMainLine, kCounted},
      {"rpc_handbook", ForAction("HANDBOOK_GET"), Into<&Handbooks::HandbookInfo>, kCounted},
      {"rpc_bond_info", "", Into<&Bonds::TakeBondInfo>, kCounted},
      {"rpc_role_action", ForAction("ROLE_GET"), Into<&Heroes::TakeLoginAnswer>, kCounted},
      {"rpc_trial_info", "", Into<&TrialTower::TrialInfo>},
      {"rpc_season_pass", ForAction("GET"), Into<&Passes::SeasonInfo, proto::activity::RspSeasonPass>,
       kCounted},
      {"rpc_crystal_shop", ForAction("CRYSTAL_GET"),
       Into<&ExchangeShops::CrystalShopInfo, proto::shop::RspCrystalShop>, kCounted},
      {"rpc_invite_data", "", Into<&Invitations::Invite>},
      {"rpc_recruit", "", Into<&Recruiter::GameRecruitInfo>, kAside, Function::GameRecruiter},
      {"rpc_growth_task", "", Into<&Recruiter::GrowTaskInfo>, kAside, Function::GameRecruiter},
      {"rpc_recruit_task", "", Into<&Recruiter::RecruitTaskInfo>, kAside, Function::GameRecruiter},
      {"rpc_game_center_data", "", Into<&Invitations::MergeGameClubdata>},
      {"rpc_all_wall", "", Into<&Walls::WallData>},
      {"rpc_all_wall_lord", "", Into<&WallLords::wallLords>},
      {"rpc_mecha_info", "", Into<&WarMachines::TakeList>},
      {"rpc_tower_climb_get_info", "", Into<&TowerClimb::newTowerInfo>},
      {"rpc_activity_info", "", ReadActivities, kAwaited},
      {"rpc_activity_signin_info", "", Into<&ActivitySignIns::ActivitySignInData>, kCounted},
      {"rpc_activity_card_info", "", Into<&CardsAndVotes::ActivityCardInfo>, kCounted},
      {"rpc_activity_vote_info", proto::activity::ActivityVoteReq(), Into<&CardsAndVotes::ActivityVoteInfo>,
       kAside, Function::FestivalActivity},
      {"rpc_newbie_recharge", "", Into<&RechargeRewards::NewbieRechargeInfo>, kCounted},
      {"rpc_activity_role_cultivate_info", "", Into<&ActivityClaims::RoleCultivateInfo>, kCounted},
      {"rpc_gacha_trial_info", "", Into<&ActivityClaims::TrailInfo>, kCounted},
      {"rpc_activity_payback_info", "", Into<&Payback::PayBackInfo>, kCounted},
      {"rpc_activity_totalrecharge_info", "", Into<&ActivityClaims::ActivityRechargeInfo>, kAwaited},
      {"rpc_activity_sign_in", OnlyGet(), Into<&ResidentAwards::ActivitySignInAward>},
      {"rpc_activity_task", OnlyGet(), Into<&ResidentAwards::ActivityTaskAward>},
      {"rpc_activity_recharge", OnlyGet(), Into<&ResidentAwards::ActivityRechargeAward>},
      {"rpc_activity_diamond_cost", OnlyGet(), Into<&ResidentAwards::ActivityDiamondCostAward>},
      {"rpc_guild_info", "", Into<&Guild::TakeGuildInfo>},
      {"rpc_Lucky_draw_info", "", Into<&LuckyDraw::LuckyDrawInfo>},
      {"rpc_halloween_info", "", Into<&WheelDraw::HalloweenInfo>},
      {"rpc_dragon_treasure_info", "", Into<&DragonTreasure::DragonTreasureInfo>},
      {"rpc_recharge_seven_day_reward", RewardLine(Const::RechargeSignInId),
       Into<&RechargeRewards::RechargeSign>, kAside, Function::RechargeSign},
      {"rpc_recharge_seven_day_reward", RewardLine(Const::ManyDaysLimitsPackageId),
       Into<&RechargeRewards::ManyDaysLimitsPackge>, kAside, Function::ManyDaysLimitsPackage},
  };
}
