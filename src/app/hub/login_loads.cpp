#include "app/hub/login_loads.h"

#include "activity.pb.h"
#include "app/hub/into.h"
#include "app/standalone_game.h"
#include "data/activities.h"
#include "data/activity_claims.h"
#include "data/ad_totals.h"
#include "data/bonds.h"
#include "data/cards_and_votes.h"
#include "data/daily_levels.h"
#include "data/dragon_treasure.h"
#include "data/energy.h"
#include "data/equip_slots.h"
#include "data/exchange_shops.h"
#include "data/functions.h"
#include "data/gems.h"
#include "data/guild.h"
#include "data/handbooks.h"
#include "data/heroes.h"
#include "data/invitations.h"
#include "data/levels.h"
#include "data/limited_gifts.h"
#include "data/lucky_draw.h"
#include "data/mailbox.h"
#include "data/passes.h"
#include "data/payback.h"
#include "data/pets.h"
#include "data/player_account.h"
#include "data/recharge_rewards.h"
#include "data/ruins.h"
#include "data/seven_day_challenge.h"
#include "data/shop.h"
#include "data/talents.h"
#include "data/tasks.h"
#include "data/tower_climb.h"
#include "data/trial_tower.h"
#include "data/wall_lords.h"
#include "data/walls.h"
#include "data/war_machines.h"
#include "data/wheel_draw.h"
#include "engine/services/localization.h"
#include "framework/constants.h"
#include "guild.pb.h"
#include "inventory.pb.h"
#include "mail.pb.h"
#include "sdk.pb.h"
#include "shop.pb.h"
#include "task.pb.h"
#include "user.pb.h"
#include "wall.pb.h"

namespace {

Payload RewardLine(int32_t id) {
  proto::user::ReqRechargeSevenDayRewardInfo request;
  request.set_id(id);
  return request;
}
Payload Action(const char* action) { return TextMap{{"action", action}}; }

void TakeShop(const std::string& json) {
  const auto answer = FromJson<proto::shop::RspShop>(json);
  Global<Shop>().ShopInfo.Store(answer);
  Global<PlayerAccount>().UserInfo.Store(answer);
}
void TakeMainline(const std::string& json) {
  Global<Tasks>().UpdateMainline(FromJson<proto::task::RspMainlineTask>(json).node());
}

}  // namespace

std::vector<LoginLoad> LoginLoads() {
  using enum LoginLoad::How;
  using Function = Const::TableDefine::Function;
  namespace activity = proto::activity;
  namespace shop = proto::shop;
  const TextMap mail{{"version", std::to_string(StandaloneGame::Instance().serverVersion)},
                     {"lang", std::to_string(int(App::State<engine::Localization>().Current()))}};
  return {
      {"rpc_equip_part_data", "", Into<&EquipSlots::slotData>},
      {"rpc_gems_info", "", Into<&Gems::gemExtData>},
      {"rpc_ruins_info", "", Into<&Ruins::ruinsInfo>},
      {"rpc_get_evolve", "", Into<&Talents::EvolveInfo>, kCounted},
      {"rpc_day_challenge_info", "", Into<&DailyLevels::DailyInfo>, kCounted},
      {"rpc_limit_gift", "", Into<&LimitedGifts::LimitGiftInfo>, kCounted},
      {"rpc_get_task_info", "", Into<&Tasks::TaskInfo>, kCounted},
      {"rpc_get_seven_day_info", "", Into<&SevenDayChallenge::SevenDaysInfo>, kAwaited, Function::SevenDays},
      {"rpc_get_mail_info", mail, Into<&Mailbox::EmailInfo>, kCounted},
      {"rpc_get_energe_info", "", Into<&Energy::EnergeInfo>, kCounted},
      {"rpc_shop", Action("GET"), TakeShop, kCounted},
      {"rpc_pet_action", Action("PET_GET"), Into<&Pets::PetInfo>, kCounted},
      {"rpc_level_Info", "", Into<&Levels::LevelInfo>, kCounted},
      {"rpc_get_function_list", "", Into<&Functions::FunctionSerMap>, kCounted},
      {"rpc_battle_pass", Action("GET"), Into<&Passes::BattlePassInfo, activity::RspBattlePass>, kCounted},
      {"rpc_advertisement_total", Action("GET"),
       Into<&AdTotals::AdTotalInfo, activity::RspAdvertisementTotal>, kCounted},
      {"rpc_coiled_recharge", Action("GET"),
       Into<&RechargeRewards::CoiledRechargeData, activity::RspCoiledRecharge>, kCounted},
      {"rpc_vacuity_shop", Action("VACUITY_GET"), Into<&ExchangeShops::VacuityShopInfo, shop::RspVacuityShop>,
       kCounted},
      {"rpc_get_mainline", Action("GET"), TakeMainline, kCounted},
      {"rpc_handbook", Action("HANDBOOK_GET"), Into<&Handbooks::HandbookInfo>, kCounted},
      {"rpc_bond_info", "", Into<&Bonds::bondDatas>, kCounted},
      {"rpc_role_action", Action("ROLE_GET"), Into<&Heroes::RoleInfo>, kCounted},
      {"rpc_trial_info", "", Into<&TrialTower::TrialInfo>},
      {"rpc_season_pass", Action("GET"), Into<&Passes::SeasonInfo, activity::RspSeasonPass>, kCounted},
      {"rpc_crystal_shop", Action("CRYSTAL_GET"), Into<&ExchangeShops::CrystalShopInfo, shop::RspCrystalShop>,
       kCounted},
      {"rpc_invite_data", "", Into<&Invitations::Invite>},
      {"rpc_game_center_data", "", Into<&Invitations::GameClubdata>},
      {"rpc_all_wall", "", Into<&Walls::WallData>},
      {"rpc_all_wall_lord", "", Into<&WallLords::wallLords>},
      {"rpc_mecha_info", "", Into<&WarMachines::PetData>},
      {"rpc_tower_climb_get_info", "", Into<&TowerClimb::newTowerInfo>},
      {"rpc_activity_info", "", Into<&Activities::ActivityInfoList>, kAwaited},
      {"rpc_activity_signin_info", "", Into<&ActivityClaims::ActivitySignInData>, kCounted},
      {"rpc_activity_card_info", "", Into<&CardsAndVotes::ActivityCardInfo>, kCounted},
      {"rpc_newbie_recharge", "", Into<&RechargeRewards::NewbieRechargeInfo>, kCounted},
      {"rpc_activity_role_cultivate_info", "", Into<&ActivityClaims::RoleCultivateInfo>, kCounted},
      {"rpc_gacha_trial_info", "", Into<&ActivityClaims::TrailInfo>, kCounted},
      {"rpc_activity_payback_info", "", Into<&Payback::PayBackInfo>, kCounted},
      {"rpc_activity_totalrecharge_info", "", Into<&ActivityClaims::ActivityRechargeInfo>, kAwaited},
      {"rpc_guild_info", "", Into<&Guild::GuildInfo>},
      {"rpc_Lucky_draw_info", "", Into<&LuckyDraw::LuckyDrawInfo>},
      {"rpc_halloween_info", "", Into<&WheelDraw::HalloweenInfo>},
      {"rpc_dragon_treasure_info", "", Into<&DragonTreasure::DragonTreasureInfo>},
      {"rpc_recharge_seven_day_reward", RewardLine(Const::RechargeSignInId),
       Into<&RechargeRewards::RechargeSign>, kAside, Function::RechargeSign},
      {"rpc_recharge_seven_day_reward", RewardLine(Const::ManyDaysLimitsPackageId),
       Into<&RechargeRewards::ManyDaysLimitsPackge>, kAside, Function::ManyDaysLimitsPackage},
  };
}
