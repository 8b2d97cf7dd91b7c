// The special effects of equipment in an ordinary level: whoever wears a piece must see it act.
#include <set>

#include "app/player_helpers.h"
#include "battle/battle_run.h"
#include "battle/scene/happenings.h"
#include "battle/units/hero.h"
#include "battle/units/wall.h"
#include "data/equipment/equipment_eff_types.h"
#include "data/equipment/piece_models.h"
#include "data/heroes/hero_model.h"
#include "data/heroes/heroes.h"
#include "tables/equipment_tables.h"
#include "tables/item_tables.h"
#include "tables/weapon_tables.h"
#include "util/contains.h"
#include "util/text.h"

namespace {

constexpr int32_t kLevel = 13, kBestQuality = 13;

// The parameter is compared with the EquipLevel of the pieces.
struct WornEffects : testing::TestWithParam<int32_t> {};
INSTANTIATE_TEST_SUITE_P(Classes, WornEffects, testing::Values(1, 2, 3));

TEST_P(WornEffects, OfEachPieceActWithinALevel) {
  // Names and effects are copied out of the tables, because the run that reads them ends with the
  // block and each piece then gets a run of its own.
  std::vector<std::pair<std::string, IntList>> pieces;
  {
    const PlayerRun tables;
    for (const DREquipment& piece : Utils::Table::LoadAll<DREquipment>())
      if (piece.EquipLevel == GetParam() && piece.QualityLevel == kBestQuality)
        pieces.emplace_back(piece.EquipmentSdkName, piece.EquipmentEff);
  }
  // A change in the tables that left no piece to try would otherwise pass unnoticed.
  EXPECT_EQ(pieces.size(), 6u);
  for (const auto& [name, effects] : pieces) {
    BattleRun run;
    run.takes_cards = true;
    std::set<int32_t> waiting;  // those that answer an event; they are announced when they act
    for (const int32_t id : effects)
      if (Utils::Table::Load<DREquipmentEff>(id)->Condition != 0) waiting.insert(id);
    // Must be in place before the fight starts, in which the effects are to act.
    Global<Heroes>().heroModel->equipmentEffs = effects;
    run.Start({.level = kLevel, .heroes = {kFireBird, kIceDragon, kThunderStrike}});
    for (const Ref<Hero>& hero : TheBattle().heroes) hero->_atk = 900;
    // A wall this strong gives rare effects time to act before the fight is lost.
    TheBattle().wall->SetWallMaxHp(1'000'000);
    TheBattle().wall->Hp = 1'000'000;
    // Erasing an effect that is not waited for, or one that has acted before, does nothing.
    InBattle<Happenings>().OnHappening.Add(run, [&](Happening what, int32_t row, const ActorBase*) {
      if (what == Happening::WornEffect) waiting.erase(row);
    });
    run.Until([&] { return waiting.empty() || TheBattle().GameOver; }, 400);
    // Compared with an empty set rather than asked whether it is empty, so that a failure prints
    // the effects that never acted.
    EXPECT_EQ(waiting, std::set<int32_t>()) << name << ": never acted in " << TheBattle().FightTime() << " s";
  }
}

// The others share only the plain attributes of what is worn, and nothing of what is found in a fight.
TEST(WornEffectTexts, SayWhereOnlyTheFirstHeroGains) {
  using enum EquipmentEffType;
  constexpr EquipmentEffType kGains[] = {Attribute, Buff, HitDmgUp, AdditionalDamage};
  const PlayerRun tables;
  LoadContent();
  std::set<int32_t> worn, found;
  for (const DREquipment& piece : Utils::Table::LoadAll<DREquipment>())
    worn.insert(piece.EquipmentEff.begin(), piece.EquipmentEff.end());
  for (const DRWeapon& weapon : Utils::Table::LoadAll<DRWeapon>())
    for (const auto& [level, effect] : weapon.EquipmentEff) found.insert(effect);
  EXPECT_FALSE(found.empty());
  std::set<int32_t> all = worn;
  all.insert(found.begin(), found.end());
  for (const int32_t id : all) {
    const DREquipmentEff& row = *Utils::Table::Load<DREquipmentEff>(id);
    if (!Contains(kGains, EquipmentEffType(row.Type))) continue;
    // A plain attribute is shared with the other heroes if it is worn, so its text need not speak
    // of the leader. If a weapon also gives it in a fight, it is checked all the same.
    if (IsAttributeEffect(row) && !found.contains(id)) continue;
    EXPECT_NE(Utils::Text::GetLanguageText(row.Desc).find("leader"), std::string::npos) << id;
  }
}

}  // namespace
