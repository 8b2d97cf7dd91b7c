#include "app/hub/login_loads.h"

#include "app/standalone_game.h"
#include "data/activities/readers.h"
#include "data/challenges/readers.h"
#include "data/equipment/readers.h"
#include "data/guild/readers.h"
#include "data/handbook/readers.h"
#include "data/heroes/readers.h"
#include "data/levels/readers.h"
#include "data/machines/readers.h"
#include "data/offers/readers.h"
#include "data/player/readers.h"
#include "data/shop/readers.h"
#include "data/social/mail_language.h"
#include "data/social/readers.h"
#include "data/talents/readers.h"
#include "data/tasks/readers.h"
#include "data/walls/readers.h"
#include "framework/constants.h"
#include "user.pb.h"

namespace {

Payload RewardLine(int32_t id) {
  proto::user::ReqRechargeSevenDayRewardInfo request;
  request.set_id(id);
  return request;
}
Payload OnlyGet() {
  proto::user::ActivityArgs request;
  request.set_only_get(true);
  return request;
}
Payload ForAction(const char* action) { return TextMap{{"action", action}}; }

}  // namespace

std::vector<LoginLoad> LoginLoads() {
  using enum LoginLoad::How;
  using Function = Const::TableDefine::Function;
  const TextMap mail{{"version", std::to_string(StandaloneGame::Instance().serverVersion)},
                     {"lang", std::to_string(GetLangTypeForServer())}};
  return {
      {"rpc_equip_part_data", "", Readers::SlotData},
      {"rpc_gems_info", "", Readers::GemExtData},
      {"rpc_ruins_info", "", Readers::RuinsInfo},
      {"rpc_get_evolve", "", Readers::EvolveInfo, kCounted},
      {"rpc_day_challenge_info", "", Readers::DailyInfo, kCounted},
      {"rpc_limit_gift", "", Readers::LimitGiftInfo, kCounted},
      {"rpc_get_task_info", "", Readers::TaskInfo, kCounted},
      {"rpc_get_seven_day_info", "", Readers::SevenDaysInfo, kAwaited, Function::SevenDays},
      {"rpc_get_mail_info", mail, Readers::EmailInfo, kCounted},
      {"rpc_get_energe_info", "", Readers::EnergeInfo, kCounted},
      {"rpc_shop", ForAction("GET"), Readers::ShopAnswer, kCounted},
      {"rpc_pet_action", ForAction("PET_GET"), Readers::PetInfo, kCounted},
      {"rpc_level_Info", "", Readers::LevelInfo, kCounted},
      {"rpc_get_function_list", "", Readers::FunctionSerMap, kCounted},
      {"rpc_battle_pass", ForAction("GET"), Readers::BattlePassInfoAnswer, kCounted},
      {"rpc_advertisement_total", ForAction("GET"), Readers::AdTotalInfoAnswer, kCounted},
      {"rpc_coiled_recharge", ForAction("GET"), Readers::CoiledRechargeDataAnswer, kCounted},
      {"rpc_vacuity_shop", ForAction("VACUITY_GET"), Readers::VacuityShopInfoAnswer, kCounted},
      {"rpc_get_mainline", ForAction("GET"), Readers::MainlineAnswer, kCounted},
      {"rpc_handbook", ForAction("HANDBOOK_GET"), Readers::HandbookInfo, kCounted},
      {"rpc_bond_info", "", Readers::BondDatas, kCounted},
      {"rpc_role_action", ForAction("ROLE_GET"), Readers::RoleInfo, kCounted},
      {"rpc_trial_info", "", Readers::TrialInfo},
      {"rpc_season_pass", ForAction("GET"), Readers::SeasonInfoAnswer, kCounted},
      {"rpc_crystal_shop", ForAction("CRYSTAL_GET"), Readers::CrystalShopInfoAnswer, kCounted},
      {"rpc_invite_data", "", Readers::Invite},
      {"rpc_game_center_data", "", Readers::GameClubdata},
      {"rpc_all_wall", "", Readers::WallData},
      {"rpc_all_wall_lord", "", Readers::WallLords},
      {"rpc_mecha_info", "", Readers::PetData},
      {"rpc_tower_climb_get_info", "", Readers::NewTowerInfo},
      {"rpc_activity_info", "", Readers::ActivityInfoList, kAwaited},
      {"rpc_activity_signin_info", "", Readers::ActivitySignInData, kCounted},
      {"rpc_activity_card_info", "", Readers::ActivityCardInfo, kCounted},
      {"rpc_newbie_recharge", "", Readers::NewbieRechargeInfo, kCounted},
      {"rpc_activity_role_cultivate_info", "", Readers::RoleCultivateInfo, kCounted},
      {"rpc_gacha_trial_info", "", Readers::TrailInfo, kCounted},
      {"rpc_activity_payback_info", "", Readers::PayBackInfo, kCounted},
      {"rpc_activity_totalrecharge_info", "", Readers::ActivityRechargeInfo, kAwaited},
      {"rpc_activity_sign_in", OnlyGet(), Readers::ActivitySignInAward},
      {"rpc_activity_task", OnlyGet(), Readers::ActivityTaskAward},
      {"rpc_activity_recharge", OnlyGet(), Readers::ActivityRechargeAward},
      {"rpc_activity_diamond_cost", OnlyGet(), Readers::ActivityDiamondCostAward},
      {"rpc_guild_info", "", Readers::GuildInfo},
      {"rpc_Lucky_draw_info", "", Readers::LuckyDrawInfo},
      {"rpc_halloween_info", "", Readers::HalloweenInfo},
      {"rpc_dragon_treasure_info", "", Readers::DragonTreasureInfo},
      {"rpc_recharge_seven_day_reward", RewardLine(Const::RechargeSignInId), Readers::RechargeSign, kAside,
       Function::RechargeSign},
      {"rpc_recharge_seven_day_reward", RewardLine(Const::ManyDaysLimitsPackageId),
       Readers::ManyDaysLimitsPackge, kAside, Function::ManyDaysLimitsPackage},
  };
}
