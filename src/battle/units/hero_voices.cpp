/*
 * Plays a hero's voice line together with its bubble, either for a given hero or for one taken
 * from the battle's list.
 */
#include "battle/units/hero_voices.h"

#include "battle/battle.h"
#include "battle/units/hero.h"
#include "tables/hero_tables.h"
#include "util/random.h"

void Utils::Game::HeroPlayVoice(Hero& hero, LogicSoundComponent::eRemoteType type) {
  if (!hero.roleTable->Voice.Find(int32_t(type))) return;
  ClientEntry::LogicSound()->PlayRemote(type, *hero.roleTable);
  hero.ShowVoiceEffect();
}

void Utils::Game::RandomHeroPlayVoice(LogicSoundComponent::eRemoteType type, bool IsUseFirstHero) {
  const auto& heroes = TheBattle().heroes;
  if (heroes.empty()) return;
  // The pick comes before the check for a line, so nobody speaks if the chosen hero has none.
  const Ref<Hero> hero = IsUseFirstHero ? heroes.front() : RandomList(heroes, App::Current().show);
  Guard("hero voice", [&] { HeroPlayVoice(*hero, type); });
}
