#include "data/levels/battle_allowances.h"

#include "activity.pb.h"
#include "data/heroes/heroes.h"
#include "data/offers/ad_totals.h"
#include "data/player/local_save.h"
#include "data/player/server_storage.h"
#include "framework/constants.h"
#include "framework/enumerations/constants.h"
#include "framework/enumerations/levels.h"
#include "tables/item_tables.h"
#include "util/collections.h"
#include "util/time_help.h"

namespace {

using Const::GetTableConst;
using Const::TableDefine::ConstType;

// Stored in the save file, so a type keeps its bit.
int32_t SpeedSwitchBit(LevelType type) {
  switch (type) {
    case LevelType::Normal:
      return 1 << 0;
    case LevelType::DailyChallenge:
      return 1 << 1;
    case LevelType::HeroDebris:
      return 1 << 2;
    case LevelType::DailyActivity:
      return 1 << 3;
    case LevelType::Chip:
    case LevelType::Pet:
      return 1 << 4;
    default:
      return 0;  // double speed is on again in the next fight
  }
}

}  // namespace

int32_t GetHeroData(ActorAttribute attribute) {
  return int32_t(Global<Heroes>().heroModel->GetData(attribute));
}

float GetAdPrivilegeAdd(ActorAttribute attribute) {
  return AdPrivilege(*Global<AdTotals>().AdTotalInfo, attribute);
}

int32_t DiamondBoxLimit() {
  return GetTableConst(ConstType::LevelDiamondBox_Limit) + GetHeroData(ActorAttribute::DiamondBoxCount);
}
int32_t AdBombCount() { return GetHeroData(ActorAttribute::ADBombCount); }
int32_t AdMagnetCount() { return GetHeroData(ActorAttribute::ADMagnetCount); }
int32_t ADResurrectionCount() {
  return GetTableConst(ConstType::ADRebornCountLimit) + GetHeroData(ActorAttribute::ADResurrectionCount);
}
int32_t ADSkillTurnTableCount() {
  return GetTableConst(ConstType::TurnTableAD_Limit) + GetHeroData(ActorAttribute::ADSkillTurnTableCount);
}
int32_t ADIntensifierDrawCount() { return GetTableConst(ConstType::IntensifierDrawADCount); }
int32_t SuppressingFiresLeft() {
  return GetTableConst(ConstType::SuppressingFire_Limit) -
         Global<ServerStorage>().StorageData->SuppressingFireCount;
}
float ResurrectionInvincibleTime() { return float(GetHeroData(ActorAttribute::ResurrectionInvincible)); }

bool GetLevSpdUpClose(LevelType type) { return Global<LocalSave>()->LevEffSpdUpClose & SpeedSwitchBit(type); }

void SetLevSpdUpClose(LevelType type, bool close) {
  auto& save = Global<LocalSave>();
  const int32_t bit = SpeedSwitchBit(type);
  save.Set(&SaveData::LevEffSpdUpClose, close ? save->LevEffSpdUpClose | bit : save->LevEffSpdUpClose & ~bit);
}

void EnterNormalLevel(int32_t level) {
  auto& storage = Global<ServerStorage>().StorageData;
  if (Utils::Collections::ListAdd(storage->fightLevels, level)) storage.Save();
}
