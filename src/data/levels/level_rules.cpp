#include "data/levels/level_rules.h"

#include "data/levels/levels.h"
#include "engine/core/text.h"
#include "framework/build_settings.h"
#include "framework/constants.h"
#include "framework/enumerations/constants.h"
#include "tables/level_tables.h"
#include "tables/tower_tables.h"
#include "user.pb.h"
#include "util/time_help.h"

namespace Utils::Game {
namespace {

using enum Const::TableDefine::ConstType;
using Constant = std::optional<Const::TableDefine::ConstType>;

struct ReviveRule {
  LevelType type;
  Constant limit, coins, coinStep, diamonds, diamondStep;
};
constexpr ReviveRule kReviveRules[] = {
    {LevelType::Normal, LevelRebornLimit, LevelCoinRebornInitCount, LevelCoinRebornStep,
     LevelDiamondRebornInitCount, LevelDiamondRebornStep},
    {LevelType::Challenge, std::nullopt, std::nullopt, ChallengeCoinRebornStep,
     ChallengeDiamondRebornInitCount, ChallengeDiamondRebornStep},
    {LevelType::DailyChallenge, DayChallengeRebornLimit, DayChallengeCoinRebornInitCount,
     DayChallengeCoinRebornStep, DayChallengeDiamondRebornInitCount, DayChallengeDiamondRebornStep},
    {LevelType::DailyActivity, DailyGoldRebornLimit, DailyGoldCoinRebornInitCount, DailyGoldCoinRebornStep,
     DailyGoldDiamondRebornInitCount, DailyGoldDiamondRebornStep},
    {LevelType::HeroDebris, DailyPetRebornLimit, DailyPetCoinRebornInitCount, DailyPetCoinRebornStep,
     DailyPetDiamondRebornInitCount, DailyPetDiamondRebornStep},
};

int32_t ReviveConstant(LevelType type, Constant ReviveRule::* column) {
  for (const ReviveRule& rule : kReviveRules)
    if (rule.type == type && rule.*column) return Const::GetTableConst(*(rule.*column));
  return 0;
}

const std::vector<const DRLevelSpecialTime*>& Variants(LevelType type) {
  return Table::Group(&DRLevelSpecialTime::Type, int32_t(type));
}

}  // namespace

LevelType TypeOf(const DRLevel& level) { return LevelType(level.Type); }

bool IsFightGoldLevel(Row<DRLevel> level) { return level && TypeOf(*level) == LevelType::Gold; }

const std::vector<const DRLevel*>& GetLevelTables(LevelType type) {
  return Table::Group(&DRLevel::Type, int32_t(type));
}

bool IsFree(LevelType type) { return type == LevelType::Challenge || type == LevelType::Ruins; }

int32_t GetLevelCostEnergy(int32_t levelId) {
  const auto level = Table::Load<DRLevel>(levelId);
  return level ? level->CostEnergy : 0;
}

int32_t GetTowerMaxCount() { return int32_t(Table::LoadAll<DRChallengeData>().size()); }
int32_t NormalLevelCount() { return int32_t(GetLevelTables(LevelType::Normal).size()); }

Row<DRLevelSpecialTime> GetLevelSpecialTime(LevelType type) {
  const auto& build = App::State<BuildSettings>();
  if (build.GM && build.GM_challengeLevelID > 0)
    if (const auto forced = Table::Load<DRLevelSpecialTime>(build.GM_challengeLevelID)) return forced;

  if (Variants(type).empty())
    LogError(std::to_string(int32_t(type)) + " Error! LevelSpecialTime needs a row of this type");
  return OfferedVariant(type, Global<Levels>().LastPassLevelID(), TimeHelp::Today());
}

Row<DRLevelSpecialTime> OfferedVariant(LevelType type, int32_t progress, int32_t day) {
  const auto& variants = Variants(type);
  const auto found = std::find_if(variants.rbegin(), variants.rend(), [&](const DRLevelSpecialTime* row) {
    return row->Progress <= progress && (row->Time == 0 || row->Time == day);
  });
  return found == variants.rend() ? nullptr : *found;
}

Row<DRLevelSpecialTime> GetLevelSpecialTime(LevelType type, int32_t difficulty) {
  for (const DRLevelSpecialTime* row : Variants(type))
    if (row->Difficulty == difficulty) return row;
  return {};
}

Row<DRLevelSpecialTime> VariantOf(const DRLevel& level) {
  return Table::First(&DRLevelSpecialTime::LevelID, level.Id);
}

bool HasSweepsLeft(const proto::user::LevelInfo& today, float privilege) {
  return privilege > 0 || today.ms_cnt() < Const::GetTableConst(SweetLimit);
}

Row<DRLevelType> GetLevelTypeTable(LevelType type) { return Table::Load<DRLevelType>(int32_t(type)); }

int32_t GetLevelCountPrice(LevelType type) {
  const auto row = GetLevelTypeTable(type);
  return row && !row->Price.empty() ? row->Price.First().second : 0;
}

int32_t GetLevelChallengeTimes(LevelType type) {
  const auto row = GetLevelTypeTable(type);
  return row ? row->ChallengeTimes : 0;
}

int32_t GetLevelRebornLimit(LevelType type) { return ReviveConstant(type, &ReviveRule::limit); }
int32_t GetLevelCoinRebornInitCount(LevelType type) { return ReviveConstant(type, &ReviveRule::coins); }
int32_t GetLevelCoinRebornStep(LevelType type) { return ReviveConstant(type, &ReviveRule::coinStep); }
int32_t GetLevelDiamondRebornInitCount(LevelType type) { return ReviveConstant(type, &ReviveRule::diamonds); }
int32_t GetLevelDiamondRebornStep(LevelType type) { return ReviveConstant(type, &ReviveRule::diamondStep); }

int32_t GetRevivePrice(LevelType type, bool coin, int32_t revivesSoFar) {
  if (coin) return GetLevelCoinRebornInitCount(type) + GetLevelCoinRebornStep(type) * revivesSoFar;
  return GetLevelDiamondRebornInitCount(type) + GetLevelDiamondRebornStep(type) * revivesSoFar;
}

}  // namespace Utils::Game
