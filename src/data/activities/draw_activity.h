#pragma once
// What the lucky draw and the dragon treasure share, on the client and in the embedded server.
#include "data/activities/activities.h"
#include "framework/enumerations/activities.h"
#include "util/contains.h"

// The running activity of a kind. When none runs it has id 0, no window, and the kind's first table row, so
// that a screen which outlasts its activity still has something to show.
OpenActivity DrawActivityOf(Const::TableDefine::FestivalActivityType kind);

// `purchases` is a list of LuckyDrawShop messages: how often each goods row was bought.
template <class List>
int32_t TimesBought(const List& purchases, int32_t id) {
  const auto* bought = FindIn(purchases, id, &List::value_type::id);
  return bought ? bought->buy_cnt() : 0;
}

template <class List>
const auto& SetTimesBought(List& purchases, int32_t id, int32_t times) {
  auto& entry = FindOrAdd(purchases, id, &List::value_type::id);
  entry.set_id(id);
  entry.set_buy_cnt(times);
  return entry;
}
