#include "battle/modes/guild_fight.h"

#include "data/player/local_save.h"

namespace {
constexpr int32_t kOpeningChoices = 5;
}  // namespace

void GuildFight::InitGuildFightData() { TheBattle().SelectSkillTimes = kOpeningChoices; }

void GuildFight::GuildFightUpdate(float seconds) {
  if (IsGuildBattleEnd || !second_.Tick(seconds)) return;
  GuildBossCountdown -= 1;
  IsGuildBattleEnd = GuildBossCountdown <= 0;
  TheBattle().OnGuildBossTimeEvent.Raise(int64_t(GuildBossCountdown));
}

void GuildFight::AddGuildBossDamage(int64_t damage) {
  TotalGuildBossDmg += damage;
  Global<LocalSave>().SaveGuildBossDmg(TotalGuildBossDmg);
  TheBattle().OnGuildBossDmgEvent.Raise(TotalGuildBossDmg);
}
