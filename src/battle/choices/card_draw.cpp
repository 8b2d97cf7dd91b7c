#include "battle/choices/card_draw.h"

#include <algorithm>

#include "tables/skill_tables.h"
#include "util/contains.h"

namespace {

using Cards = std::vector<const DRSkill*>;
using Rule = bool (*)(const DRSkill& card, const DrawState& state);

constexpr int32_t kLevelSkillBonus = 1000;
constexpr int32_t kAdBonus = 2000;

bool BringsHero(const DRSkill& card) { return card.PreSkillId.empty(); }

const DRSkill* FindCard(std::span<const DRSkill> table, int32_t id) {
  return FindIn(table, id, &DRSkill::Id);
}

// A card that fails one of these does not hide the card that it replaces.
constexpr Rule kHeroRules[] = {
    [](const DRSkill& card, const DrawState& state) {
      return state.role_id < 0 || card.roleid == state.role_id;
    },
    [](const DRSkill& card, const DrawState& state) {
      if (card.roleid == 0) return true;
      const int32_t* level = state.hero_levels.Find(card.roleid);
      return level && *level >= card.UnlockLevel && !Contains(state.disabled, card.roleid);
    },
};

constexpr Rule kCardRules[] = {
    [](const DRSkill& card, const DrawState& state) { return !Contains(state.offered, card.Id); },
    [](const DRSkill& card, const DrawState&) { return card.active != 0; },
    // Each prerequisite must be owned exactly as often as it is listed.
    [](const DRSkill& card, const DrawState& state) {
      return std::ranges::all_of(card.PreSkillId, [&](int32_t id) {
        return std::ranges::count(card.PreSkillId, id) == state.owned.Get(id);
      });
    },
    [](const DRSkill& card, const DrawState& state) {
      return card.MaxTimes <= 0 || state.owned.Get(card.Id) < card.MaxTimes;
    },
    // Cards that exclude each other do not share an offer either, since several of it may be taken at once.
    [](const DRSkill& card, const DrawState& state) {
      return std::ranges::none_of(card.MutexSkillId, [&](int32_t id) {
        return state.owned.Get(id) > 0 || Contains(state.offered, id);
      });
    },
    [](const DRSkill& card, const DrawState& state) {
      return card.PreAttribute == 0 || Contains(state.damage_types, card.PreAttribute);
    },
    [](const DRSkill& card, const DrawState& state) { return !Contains(state.useless, card.Id); },
    [](const DRSkill& card, const DrawState& state) { return !card.OnlyPushes || state.pushing_helps; },
};

void KeepAllowed(Cards& cards, std::span<const Rule> rules, const DrawState& state) {
  std::erase_if(cards, [&](const DRSkill* card) {
    return !std::ranges::all_of(rules, [&](Rule allows) { return allows(*card, state); });
  });
}

// Where two cards are taken at once, the last free place gets one hero card at most.
bool RoomForHero(std::span<const DRSkill> table, const DrawState& state) {
  if (state.fielded.size() >= kMaxHeroesInBattle) return false;
  if (!state.pick_two || state.fielded.size() + 1 < kMaxHeroesInBattle) return true;
  return std::ranges::none_of(state.offered, [&](int32_t id) {
    const DRSkill* card = FindCard(table, id);
    return card && BringsHero(*card);
  });
}

void DropReplaced(Cards& cards) {
  for (size_t i = cards.size(); i-- > 0;) {
    if (cards[i]->ReplaceId == 0) continue;
    const auto replaced = std::ranges::find(cards, cards[i]->ReplaceId, &DRSkill::Id);
    if (replaced == cards.end()) continue;
    if (size_t(replaced - cards.begin()) < i) --i;
    cards.erase(replaced);
  }
}

// A hero whose card was taken but who is not on the field gets no skills.
void DropSkillsOfAbsentHeroes(Cards& cards, const DrawState& state) {
  IntList absent;
  for (const DRSkill* card : cards)
    if (BringsHero(*card) && state.owned.Get(card->Id) > 0 && !Contains(state.fielded, card->roleid))
      absent.push_back(card->Id);
  std::erase_if(cards, [&](const DRSkill* card) {
    return std::ranges::any_of(card->PreSkillId, [&](int32_t id) { return Contains(absent, id); });
  });
}

int32_t AdBonus(const DRSkill& card, std::span<const DRSkill> table, const DrawState& state) {
  if (card.UnlockSkill.empty()) return card.RecommendSkill > 0 ? kAdBonus : 0;
  const auto next =
      std::ranges::find_if(card.UnlockSkill, [&](int32_t id) { return state.owned.Get(id) == 0; });
  const DRSkill* unlocked = next == card.UnlockSkill.end() ? nullptr : FindCard(table, *next);
  const int32_t* level = state.hero_levels.Find(card.roleid);
  return unlocked && level && *level >= unlocked->UnlockLevel ? kAdBonus : 0;
}

int32_t WeightOf(const DRSkill& card, std::span<const DRSkill> table, const DrawState& state) {
  int32_t weight = card.SkillWeight + std::max(0, card.FailWeightModify) * state.fail_times;
  if (card.MaxWeight > 0) weight = std::min(weight, card.MaxWeight);
  if (Contains(state.level_skills, card.Id)) weight += kLevelSkillBonus;
  if (state.is_ad) weight += AdBonus(card, table, state);
  return weight;
}

}  // namespace

IntMap CardWeights(std::span<const DRSkill> table, const DrawState& state) {
  const bool room_for_hero = RoomForHero(table, state);
  Cards cards;
  for (const DRSkill& card : table)
    if (room_for_hero || !BringsHero(card)) cards.push_back(&card);
  KeepAllowed(cards, kHeroRules, state);
  DropReplaced(cards);
  KeepAllowed(cards, kCardRules, state);
  DropSkillsOfAbsentHeroes(cards, state);

  IntMap weights;
  for (const DRSkill* card : cards) weights.Append() = {card->Id, WeightOf(*card, table, state)};
  return weights;
}
