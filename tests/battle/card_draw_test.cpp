// Which cards may be offered, and with which weight.
#include "battle/choices/card_draw.h"

#include "tables/skill_tables.h"

namespace {

constexpr int32_t kHero = 1, kOtherHero = 2;
constexpr int32_t kHeroCard = 10, kSkill = 11, kOtherSkill = 12, kOtherHeroCard = 20;

// One hero is in the battle and has two skills to offer; a second hero can join.
struct Draw {
  std::vector<DRSkill> table;
  DrawState state{
      .owned = {{kHeroCard, 1}}, .hero_levels = {{kHero, 5}, {kOtherHero, 1}}, .fielded = {kHero}};

  Draw() {
    for (const int32_t id : {kHeroCard, kSkill, kOtherSkill, kOtherHeroCard}) {
      DRSkill& card = table.emplace_back();
      card.Id = id;
      card.active = 1;
      card.roleid = id / 10;
      card.SkillWeight = 100;
      card.MaxTimes = 1;
      if (id % 10 != 0) card.PreSkillId = {kHeroCard};
    }
  }
  DRSkill& Card(int32_t id = kSkill) { return *std::ranges::find(table, id, &DRSkill::Id); }
};

struct Case {
  const char* name;
  void (*change)(Draw&);
  int32_t weight;  // 0: not offered
  int32_t card = kSkill;
};

// clang-format off
const Case kCases[] = {
    {"as it is", [](Draw&) {}, 100},
    {"another hero's draw", [](Draw& d) { d.state.role_id = kOtherHero; }, 0},
    {"hero not owned", [](Draw& d) { d.state.hero_levels.Erase(kOtherHero); }, 0, kOtherHeroCard},
    {"hero switched off", [](Draw& d) { d.state.disabled = {kOtherHero}; }, 0, kOtherHeroCard},
    {"five heroes", [](Draw& d) { d.state.fielded = {1, 3, 4, 5, 6}; }, 0, kOtherHeroCard},
    {"second hero card for the last place", [](Draw& d) { d.state.fielded = {1, 3, 4, 5}; d.state.offered = {-1, kHeroCard}; }, 100, kOtherHeroCard},
    {"the same when two are taken", [](Draw& d) { d.state.fielded = {1, 3, 4, 5}; d.state.offered = {-1, kHeroCard}; d.state.pick_two = true; }, 0, kOtherHeroCard},
    {"hero level too low", [](Draw& d) { d.Card().UnlockLevel = 6; }, 0},
    {"replaced, even by an inactive card", [](Draw& d) { d.Card(kOtherSkill).ReplaceId = kSkill; d.Card(kOtherSkill).active = 0; }, 0},
    {"not replaced by a locked card", [](Draw& d) { d.Card(kOtherSkill).ReplaceId = kSkill; d.Card(kOtherSkill).UnlockLevel = 6; }, 100},
    {"already offered", [](Draw& d) { d.state.offered = {kSkill}; }, 0},
    {"inactive", [](Draw& d) { d.Card().active = 0; }, 0},
    {"needs two, has two", [](Draw& d) { d.Card().PreSkillId = {kOtherSkill, kOtherSkill}; d.state.owned.Set(kOtherSkill, 2); }, 100},
    {"needs two, has three", [](Draw& d) { d.Card().PreSkillId = {kOtherSkill, kOtherSkill}; d.state.owned.Set(kOtherSkill, 3); }, 0},
    {"used up", [](Draw& d) { d.state.owned.Set(kSkill, 1); }, 0},
    {"excluded", [](Draw& d) { d.Card().MutexSkillId = {kOtherSkill}; d.state.owned.Set(kOtherSkill, 1); }, 0},
    {"excluded by a card beside it", [](Draw& d) { d.Card().MutexSkillId = {kOtherSkill}; d.state.offered = {kOtherSkill}; }, 0},
    {"element missing", [](Draw& d) { d.Card().PreAttribute = 4; d.state.damage_types = {2}; }, 0},
    {"would change nothing", [](Draw& d) { d.state.useless = {kSkill}; }, 0},
    {"only pushes", [](Draw& d) { d.Card().OnlyPushes = true; }, 100},
    {"only pushes, which does not help", [](Draw& d) { d.Card().OnlyPushes = true, d.state.pushing_helps = false; }, 0},
    {"hero taken but absent", [](Draw& d) { d.Card(kHeroCard).MaxTimes = 0; d.state.fielded = {}; }, 0},
    {"after three defeats", [](Draw& d) { d.Card().FailWeightModify = 20; d.state.fail_times = 3; }, 160},
    {"capped, then favoured", [](Draw& d) { d.Card().MaxWeight = 50; d.state.level_skills = {kSkill}; }, 1050},
    {"video, recommended", [](Draw& d) { d.Card().RecommendSkill = 1; d.state.is_ad = true; }, 2100},
    {"video, leads on", [](Draw& d) { d.Card().UnlockSkill = {kHeroCard, kOtherSkill}; d.state.is_ad = true; }, 2100},
    {"video, first follower locked", [](Draw& d) { d.Card().UnlockSkill = {kOtherSkill, kOtherHeroCard}; d.Card(kOtherSkill).UnlockLevel = 6; d.state.is_ad = true; }, 100},
};
// clang-format on

TEST(CardDraw, EachRuleDecidesByItself) {
  for (const Case& test : kCases) {
    Draw draw;
    test.change(draw);
    EXPECT_EQ(CardWeights(draw.table, draw.state).Get(test.card), test.weight) << test.name;
  }
}

}  // namespace
