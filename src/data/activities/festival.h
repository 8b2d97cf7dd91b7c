#pragma once
// The festival whose look the game wears now.
#include "framework/enumerations/activities.h"
#include "util/table.h"

struct DRUIImg;

// That of the first running activity that has one, else that of the local calendar; None on ordinary days.
Const::TableDefine::FestivalType GetOpenFestivalType();

// The calendar's row for this moment (of this id, unless that is 0). May be null.
Row<DRUIImg> FestivalLookAt(int64_t stamp, int32_t id = 0);
