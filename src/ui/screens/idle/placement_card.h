#pragma once
// What the list of posts gives to each of its cards.
#include "framework/action.h"
#include "util/table.h"

struct DRIdlePlacement;

struct IdleItemModel {
  Row<DRIdlePlacement> table{};
  Action<Row<DRIdlePlacement>> SetRole, UnlockPlacement;
};
