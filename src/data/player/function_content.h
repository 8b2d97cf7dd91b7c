#pragma once
// Rules that say whether an unlocked function has anything in it right now: events end, gifts are bought,
// rewards are claimed. Each area keeps its rules in its own function_content.cpp. A function without a rule
// always has content, and owes nothing.
#include <span>

#include "framework/enumerations/functions.h"
#include "util/must.h"

struct ContentRow {
  Const::TableDefine::Function function;
  bool (*has_content)(int32_t SpecialPara);
  // Has the player paid for something that waits behind its entry? Then it is open, whatever his level.
  Must<bool (*)()> owes;
};
inline bool Nothing() { return false; }

std::span<const ContentRow> ActivitiesContent();
std::span<const ContentRow> OffersContent();
std::span<const ContentRow> ShopContent();
std::span<const ContentRow> TasksContent();
