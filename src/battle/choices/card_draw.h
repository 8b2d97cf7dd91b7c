#pragma once
// The rules that decide which cards may be offered, and how likely each is. They read only a `DrawState`, so
// they can be tried without a battle.
#include <span>

#include "engine/core/ordered_map.h"

struct DRSkill;

// Everything that a draw depends on.
struct DrawState {
  IntMap owned{};             // card id → times taken
  IntMap hero_levels{};       // of the player's heroes
  IntList disabled{};         // those of them that he has switched off
  IntList fielded{};          // the heroes in the battle
  IntList damage_types{};     // of their own weapons
  IntList useless{};          // cards that would change nothing now
  IntList level_skills{};     // cards that the level favours
  int32_t fail_times = 0;     // defeats in a row
  bool pick_two = false;      // the mode offers four cards of which two are taken
  bool pushing_helps = true;  // not where enemies hold their ground, or run away from the wall

  IntList offered{};     // the cards already in this offer
  int32_t role_id = -1;  // only this hero's cards; -1: all
  bool is_ad = false;    // the offer was paid with a video and favours strong cards
};

inline constexpr size_t kMaxHeroesInBattle = 5;

// The cards of `table` that may be drawn, in its order: card id → weight.
IntMap CardWeights(std::span<const DRSkill> table, const DrawState& state);
