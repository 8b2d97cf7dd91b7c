/*
 * Keeps one list that pairs the name of each table with a way to reach its rows, and fills those
 * rows from text. LoadTable looks the name up in the list, tries the remote text if there is one,
 * and otherwise, or when that text fails, goes on to the packaged file. LoadAllTables walks the
 * same list without remote texts. The rows lie in the application's state, not in the list, and a
 * failure is logged here and handed back as false.
 */
#include "tables/load.h"

#include <algorithm>

#include "engine/core/content.h"
#include "engine/services/data_table.h"
#include "tables/accessory_tables.h"
#include "tables/activity_shop_tables.h"
#include "tables/activity_tables.h"
#include "tables/constant_tables.h"
#include "tables/draw_tables.h"
#include "tables/enemy_tables.h"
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
#include "tables/pass_tables.h"
#include "tables/pet_tables.h"
#include "tables/player_tables.h"
#include "tables/recharge_tables.h"
#include "tables/rewarded_ad_tables.h"
#include "tables/ruins_mode_tables.h"
#include "tables/season_tables.h"
#include "tables/seven_day_tables.h"
#include "tables/shop_tables.h"
#include "tables/skill_tables.h"
#include "tables/task_tables.h"
#include "tables/tower_tables.h"
#include "tables/trial_level_tables.h"
#include "tables/wall_tables.h"
#include "tables/war_machine_tables.h"
#include "tables/wave_tables.h"
#include "tables/weapon_tables.h"
#include "tables/wheel_draw_tables.h"

// Rows of the second version are handed out as rows of the first.
static_assert(sizeof(DRAwardBB) == sizeof(DRAward));

namespace {

// With any other table an operator may withdraw all that it holds.
constexpr std::string_view kNobodyPlaysWithout[] = {"Const", "Enemy",      "FightLevelExp", "Level", "Role",
                                                    "Skill", "SkillValue", "Waves",         "Weapon"};

// Expands the row classes into one entry each, in the order given. DRLevel loses its first two
// characters and becomes "Level", which is both the name to look up and the stem of the file, so a
// row class needs a prefix of exactly two characters.
template <class... Rows>
std::vector<GameTable> Tables() {
  // The lambda captures nothing and so converts to the plain function pointer in GameTable. The
  // state is asked for at each call of rows(), not while the list is built.
  return {{engine::ShortName(typeid(Rows)).substr(2),
           []() -> engine::DataTable& { return engine::App::State<engine::TableOf<Rows>>(); }}...};
}

}  // namespace

// A table is called like the class of its rows, without DR.
const std::vector<GameTable>& GameTables() {
  // Built on the first call and kept, so the reference handed out stays good. A row class that is
  // not listed here has no entry: LoadTable refuses its name and LoadAllTables passes it by.
  static const auto all = Tables<
      DRServerConfig, DRAudio, DRWeapon, DRFightLevelExp, DRLevel, DRShop, DREnemy, DREvolved, DRKeyEvolved,
      DRFund, DREquipment, DRAccessory, DRMonth, DRWaves, DREquipUpgradeCfg, DRColorDamage, DRGiftBag,
      DREquipComposite, DRItem, DRDrop, DRConst, DRAward, DRTask, DRActivity, DRSevenDays, DRSevenDaysReward,
      DRSignInAward, DRSignInCumulative, DRTopUpAccumulate, DRAccessoryComposite, DRBank, DRPatrol,
      DRLeveBuff, DRLevelSpecialTime, DRBuff, DREquipmentEff, DRDailyShop, DRFunctionCfg, DRPlayerLevel,
      DRGuide, DRNewbieReward, DRLimitGift, DRActivitySignIn, DRActivityRecharge, DRPetGuise, DRPetStarAttr,
      DRPetUpgrade, DRPet, DRActivityReward, DRRollAdLv, DRBattlePass, DRAdCumulative, DRRole,
      DRCoiledRecharge, DRLevelEvent, DRVoidShop, DRAdResource, DRBoxPrivilege, DRGuideList, DRGuideReward,
      DRChip, DRRoleLv, DRLevelEffect, DRBannedList, DRParkourDrops, DRPetEffect, DRPetComposite,
      DRSeasonReward, DRSeasonSchedule, DRAdControl, DRHeadIcon, DRKnife, DRChipComposite, DRRoleSkin,
      DRUIImg, DRTrialLevel, DRTrialShop, DRGachaSchedule, DRActivityShop, DRActivityGoods, DRLoadingUI,
      DRActivityGacha, DRInvite, DRGameCenterNew, DRGameCenterSign, DRGameCenterTask, DRActivityList,
      DRLevelType, DRLab, DRLabUpgrade, DRIdlePlacement, DRIdleAward, DRGuideListEff, DRGuideListEx,
      DRAssociationLv, DRPlazaExpression, DRGuildLevel, DRGuildLevelPoints, DRGuildLevelDamage,
      DRAssociationIcon, DRActivityVote, DRActivityChallenge, DRRewardSet, DRRecruitSys, DRWall, DRSkill,
      DRSkillValue, DRWallSkill, DRWallLevel, DRCityLord, DRCityLordLv, DREnergy, DRChallengeData,
      DRChallengeMonsterEffect, DREquipQualitySets, DREquipPart, DRSkillSummon, DRNewbierecharge,
      DRSeveralDaysReward, DRGachaRank, DRGachaTrail, DRGachaTimesReward, DRRoleCultivate, DRTargetActivity,
      DRAdvertiseLimit, DRGemType, DRGuideListRoleLv, DRRandomGacha, DRPayback, DRPaybackGacha, DRBannerList,
      DRAttribute, DRWarMachine, DRWarMachineField, DRWarMachineLv, DRWarMachineSkillLv, DRWarChip,
      DRWarChipLv, DRWarChipSkill, DRGetWayConfig, DRGuildAuction, DRGuildTaskReward, DRGuildShop, DRTarget,
      DRGuildBossData, DRNewcomer, DRNeighbour, DRNeighbourGuild, DRGuildBossReward, DRExploreLevel,
      DRExploreTask, DRExplorePass, DRExplorePassSchedule, DRExploreGoods, DRExploreShop, DRExploreEvent,
      DRExploreSubEvent, DRExploreData, DRExploreCapsule, DRGuildBossEffect, DRLuckyDrawData, DRLuckyDrawGift,
      DRLuckyDrawReward, DRLuckyDrawShop, DRWheelDraw, DRWheelDrawItem, DRWheelDrawPool, DRTotalRecharge,
      DRDragonTreasureData, DRDragonTreasureGift, DRDragonTreasureShop, DRDragonTreasureTask,
      DRDragonTreasureOptional, DRDragonTreasureReward, DRAwardBB>();
  return all;
}

bool LoadTable(std::string_view name, std::string_view remote) {
  auto& all = GameTables();
  auto table = std::find_if(all.begin(), all.end(), [&](auto& t) { return t.name == name; });
  const std::string named(name);
  if (table == all.end()) {
    engine::LogError("there is no table " + named);
    return false;
  }
  // An empty text means that none was given, so the packaged file is read at once.
  if (!remote.empty()) {
    std::string failure = table->rows().LoadWhole(remote);
    // A text that parses but holds no row is a failure only for the tables listed above. Without
    // rows, "Shop" stays empty and counts as loaded, while "Enemy" goes on to the packaged file.
    if (failure.empty() && table->rows().size() == 0 && std::ranges::count(kNobodyPlaysWithout, name))
      failure = "has no row";
    if (failure.empty()) return true;
    // This failure is logged but does not decide the result: the packaged file below does, so the
    // call can still return true.
    engine::LogError("dataTableName parse failed " + named + ": " + failure);
  }
  auto packaged = engine::ReadFile(engine::ContentPath("Index/Tables/" + named + ".txt"));
  // An empty failure text means success. A missing file gets a text of its own, so both kinds of
  // failure share the log line and the result below. The test for missing rows is not repeated
  // here.
  std::string failure = packaged ? table->rows().Load(*packaged) : "has no file";
  if (!failure.empty()) engine::LogError("load table error:" + named + " " + failure);
  return failure.empty();
}

bool LoadAllTables() {
  bool fine = true;
  // &= does not short-circuit, so the tables after a failed one are still loaded.
  for (auto& table : GameTables()) fine &= LoadTable(table.name);
  return fine;
}
