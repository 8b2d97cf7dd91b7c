#pragma once
// Rules that say whether an unlocked function has anything in it right now: events end, gifts are bought,
// rewards are claimed. Each area keeps its rules in its own function_content.cpp. A function without a rule
// always has content.
#include <span>

#include "framework/table_enumerations.h"

struct ContentRow {
  Const::TableDefine::Function function;
  bool (*has_content)(int32_t SpecialPara);
};

std::span<const ContentRow> ActivitiesContent();
std::span<const ContentRow> OffersContent();
std::span<const ContentRow> ShopContent();
std::span<const ContentRow> TasksContent();
