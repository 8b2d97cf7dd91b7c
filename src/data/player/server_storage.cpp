#include "data/player/server_storage.h"

#include "tables/item_tables.h"
#include "util/table.h"
#include "util/time_help.h"

void ServerStorage::Count(int32_t ServerStorageData::* what) {
  ++((*StorageData).*what);
  StorageData.Save();
}
void ServerStorage::Clear(int32_t ServerStorageData::* what) {
  (*StorageData).*what = 0;
  StorageData.Save();
}
void ServerStorage::AddTurnTableADCount() {
  ++StorageData->turnTableAccAdCount;
  Count(&ServerStorageData::turntableADCount);
}

bool ServerStorage::DayIsOld() const {
  return StorageData->LastClearTime == 0 || Utils::TimeHelp::AnotherDay(StorageData->LastClearTime);
}
void ServerStorage::ClearDay() {
  using D = ServerStorageData;
  static constexpr int32_t D::* of_the_day[] = {
      &D::TodayADCount,
      &D::TalentAdTotalTimes,
      &D::ChapterBoxAdTotalTimes,
      &D::ChapterBoxAdCdTimes,
      &D::HandbookTotalTimes,
      &D::AdEquipLimitTimes,
      &D::SuppressingFireCount,
      &D::levelDiamondBoxCount,
      &D::levelBoxTripleCount,
      &D::levelDoubleRewardCount,
      &D::levelPassDoubleIntervalCount,
      &D::TrySWeaponIntervalCount,
      &D::TrySWeaponCount,
      &D::TryOtherWeaponIntervalCount,
      &D::TryOtherWeaponCount,
      &D::IntensifierDrawADCount,
      &D::turntableADCount,
      &D::AchLevelAdTotalTimes,
      &D::AchLevelAdCdTimes,
  };
  for (auto field : of_the_day) (*StorageData).*field = 0;
  StorageData->LastTalentAdTime = 0;
  StorageData->LastClearTime = Utils::TimeHelp::CurTime();
  StorageData.Save();
}

void ServerStorage::InitHeadIconData() {
  if (StorageData->HeadIconId > 0) return;
  if (auto icon = Utils::Table::FindItem<DRHeadIcon>([](auto& row) { return row.UnlockCondition == 1; }))
    StorageData->HeadIconId = icon->Id;
}
void ServerStorage::Choose(int32_t ServerStorageData::* what, int32_t id) {
  if ((*StorageData).*what == id) return;
  (*StorageData).*what = id;
  UpdateTopPrefabHead.Raise();
  StorageData.Save();
}
