// Rows of the guild, banner and word-list tables.
#pragma once

#include "tables/game_data_row_base.h"

struct DRAssociationLv : GameDataRowBase {
  int32_t Reputation = 0;
  int32_t MaxMember = 0;
  std::string ShowPrivilege;
  int32_t DropId = 0;
  int32_t Times = 0;
  int32_t RefreshTime = 0;
  int32_t AuctionPool = 0;
  DESCRIBE(Reputation, MaxMember, ShowPrivilege, DropId, Times, RefreshTime, AuctionPool)
};

struct DRAssociationIcon : GameDataRowBase {
  int32_t Type = 0;
  std::string Icon;
  DESCRIBE(Type, Icon)
};

struct DRBannerList : GameDataRowBase {
  std::string Image;
  std::string Name;
  std::string Desc;
  std::string Url;
  DESCRIBE(Image, Name, Desc, Url)
};

struct DRBannedList : GameDataRowBase {
  std::string BadWords;
  DESCRIBE(BadWords)
};
