#pragma once
// What the game asks of a player between two battles, before it lets him do as he likes: the windows that
// open by themselves, and the taps that they and the lessons take. And with whom and what he sets out again.
#include <vector>

#include "framework/base.h"

class Ledger;

struct BreakRecord {
  int day = 1;
  int32_t next_level = 1;
  bool after_start = false;  // else after a battle
  int taps = 0;
  StringList windows;
  IntList lessons;  // steps of the tutorial

  // Buttons of the main screen that have a red dot: when he is left alone, and when he has done all he can.
  StringList dots, dots_that_stay;

  // At the start of the next battle, when there was one.
  int heroes = 0;
  int32_t player_level = 0;
  std::vector<int64_t> unspent;  // by column of the report
  void SetOut(int heroes_fielded);
};

void PrintBreaks(const std::vector<BreakRecord>& breaks);

// Every currency is wanted: at no time is more of one left than three days of play bring, and none stays
// without use for three days. Returns where that did not hold.
StringList Hoards(const std::vector<BreakRecord>& breaks, const Ledger& ledger);
