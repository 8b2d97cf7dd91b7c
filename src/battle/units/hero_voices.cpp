#include "battle/units/hero_voices.h"

#include "battle/battle.h"
#include "battle/units/hero.h"
#include "tables/hero_tables.h"
#include "util/random.h"

void Utils::Game::RandomHeroPlayVoice(LogicSoundComponent::eRemoteType type, bool IsUseFirstHero) {
  const auto& heroes = TheBattle().heroes;
  if (heroes.empty()) return;
  const Ref<Hero> hero = IsUseFirstHero ? heroes.front() : RandomList(heroes, App::Current().show);
  Guard("hero voice", [&] {
    ClientEntry::LogicSound()->PlayRemote(type, *hero->roleTable);
    hero->ShowVoiceEffect();
  });
}
