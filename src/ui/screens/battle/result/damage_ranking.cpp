/*
 * Collects what each hero's first weapon has dealt, turns it into an ordered list and fills one
 * row per entry. RankHeroDamage builds the list from the running battle, RefreshDmg adds the guild
 * bonus to its own copy, and the row component draws bar and figures. The first entry is the
 * yardstick for the bars, so the order of the list matters.
 */
#include "ui/screens/battle/result/damage_ranking.h"

#include "battle/battle.h"
#include "battle/modes/guild_fight.h"
#include "battle/units/damage_rank.h"
#include "battle/units/hero.h"
#include "battle/weapons/base_weapon.h"
#include "tables/hero_tables.h"
#include "ui/widgets/fill.h"
#include "util/text.h"

REGISTER(DamageRanking);

// One row. Its bar compares the hero with the strongest.
class HeroWeaponDamgeItem : public GameComponent {
 public:
  void SetData(const HeroDamage& damage, uint64_t highest) {
    SetPicture(*Icon, *damage.role, "Head");
    // While nobody has dealt damage, highest is 0 and the bar stays empty instead of dividing by
    // zero.
    share->SetValue(highest > 0 ? float(double(damage.total) / double(highest)) : 0);
    SetTextEx(TotalDmg, Utils::String::GetNumberCarryValue(double(damage.total), 1));
    SetTextEx(AverageDmg, Utils::String::GetNumberCarryValue(damage.PerSecond(), 1));
  }

  Ref<Image> Icon;
  Ref<Slider> share;
  Ref<Label> TotalDmg, AverageDmg;
  DESCRIBE(Icon, share, TotalDmg, AverageDmg)
};
REGISTER(HeroWeaponDamgeItem);

// 1000 damage over 3 seconds gives 333.3.
double HeroDamage::PerSecond() const {
  return seconds > 0 ? Utils::String::PreserveDecimal(double(total) / seconds, 1) : 0;
}

std::vector<HeroDamage> RankHeroDamage() {
  std::vector<HeroDamage> ranking;
  if (!Battle::Instance()) return ranking;
  for (const Hero* hero : HeroesByDamage()) {
    // The pointer is not checked, so HeroesByDamage must yield only heroes with a weapon. The
    // others are appended below with 0, which keeps the order.
    const BaseWeapon& weapon = *hero->FirstWeapon();
    const uint64_t total = weapon.TotalCD > 0 ? weapon.TotalDamage : 0;
    ranking.push_back({hero->roleTable, total, weapon.TotalCD});
  }
  for (const Ref<Hero>& hero : TheBattle().heroes)
    if (hero && !hero->FirstWeapon()) ranking.push_back({hero->roleTable});
  return ranking;
}

// The result of a guild's fight counts the guild's bonus.
void DamageRanking::RefreshDmg() {
  // One factor applies to all heroes, so the ranking needs no new sort: at 0.2, a total of 1000
  // becomes 1200. The damage per second rises too, as it is computed from the total.
  std::vector<HeroDamage> ranking = RankHeroDamage();
  if (!ranking.empty() && TheBattle().IsGuildMode() && TheBattle().GameOver)
    for (HeroDamage& damage : ranking)
      damage.total += uint64_t(double(damage.total) * InBattle<GuildFight>().GuildAdditionParam);
  object().SetActive(!ranking.empty());
  FillFrom<HeroWeaponDamgeItem>(*rows, row, ranking, [&](auto& cell, const HeroDamage& damage) {
    cell.SetData(damage, ranking.front().total);
  });
}

void DamageRanking::OnClickDmgRank() { Utils::UI::OpenUI("UIDamageMeters"); }
