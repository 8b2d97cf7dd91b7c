#pragma once
// Rows of the guild, banner and word-list tables.
#include "tables/game_data_row_base.h"

struct DRAssociationLv : GameDataRowBase {
  int32_t Reputation = 0;  // needed for the next level; 0: the top
  int32_t MaxMember = 0;
  std::string ShowPrivilege;  // text
  int32_t DropId = 0;         // of the chest in the hall
  int32_t Times = 0;          // chests in a cycle
  int32_t RefreshTime = 0;    // seconds between two chests
  int32_t AuctionPool = 0;
  DESCRIBE(Reputation, MaxMember, ShowPrivilege, DropId, Times, RefreshTime, AuctionPool)
};

struct DRAssociationIcon : GameDataRowBase {
  int32_t Type = 0;  // Const::GuildFlagType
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
  std::string BadWords;  // one that texts of players must not contain
  DESCRIBE(BadWords)
};
