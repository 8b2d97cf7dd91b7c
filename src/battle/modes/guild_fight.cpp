#include "battle/modes/guild_fight.h"

#include "battle/core/factors.h"
#include "battle/scene/fight_save.h"
#include "data/guild/guild_raid.h"
#include "guild.pb.h"
#include "tables/guild_tables.h"
#include "util/time_help.h"

namespace {
constexpr int32_t kOpeningChoices = 5;
}  // namespace

void GuildFight::InitGuildFightData() {
  const auto& raid = Global<GuildRaid>();
  TheBattle().SelectSkillTimes = kOpeningChoices;
  began_ = Utils::TimeHelp::CurTime();
  guildTable = *raid.CurEnterGuildLevel_new;
  const auto& effects = raid.GuildBossData_New->buffs();
  effects_.assign(effects.begin(), effects.end());
  if (guildTable) {
    GuildBossCountdown = float(guildTable->FightTime);
    GuildAdditionParam = GuildBossBonus(*guildTable, raid.GuildBossData_New->add_data(), began_);
  }
  if (TheBattle().ContinueFight) LoadGuildBossSaveFightData(InBattle<FightSave>().Saved());
  CaleGuildBuffs();
  InBattle<FightSave>().OnSaveBattle.Add(this, &GuildFight::Save);
}

void GuildFight::CaleGuildBuffs() {
  CurGuildBossEffect.clear();
  for (const int32_t id : effects_)
    if (const auto effect = Utils::Table::Load<DRGuildBossEffect>(id)) CurGuildBossEffect.push_back(effect);
}

void GuildFight::LoadGuildBossSaveFightData(const SaveFightData& saved) {
  GuildBossCountdown = saved.GuildBossData.Countdown;
  IsGuildBattleEnd = GuildBossCountdown <= 0;
  CurGuildBossLevel = std::max(saved.GuildBossData.BossCurLevel, 1);
  began_ = saved.GuildBossData.BattleStamp;
  TotalGuildBossDmg = saved.GuildBossDmg;
  if (CurGuildBossLevel > 1) RefreshSeletctSkillCount();
  // Before all others, because the boss's weapons read the effects when they load.
  ReadLasting(*this, saved.Lasting.Get("GuildFight"));
}

void GuildFight::Save(SaveFightData* data) {
  data->GuildBossData = {.BossTableID = guildTable ? guildTable->Id : 0,
                         .BossCurLevel = CurGuildBossLevel,
                         .Countdown = GuildBossCountdown,
                         .BattleStamp = began_};
  data->GuildBossDmg = TotalGuildBossDmg;
}

void GuildFight::GuildFightUpdate(float seconds) {
  if (IsGuildBattleEnd || !second_.Tick(seconds)) return;
  GuildBossCountdown -= 1;
  IsGuildBattleEnd = GuildBossCountdown <= 0;
  TheBattle().OnGuildBossTimeEvent.Raise(int64_t(GuildBossCountdown));
}

void GuildFight::AddGuildBossDamage(int64_t damage) {
  if (TheBattle().Settlement) return;  // or the result would show more than it has reported
  TotalGuildBossDmg += damage;
  TheBattle().OnGuildBossDmgEvent.Raise(CountedDamage());
}

int64_t GuildFight::CountedDamage() const { return MulTrunc(1 + GuildAdditionParam, TotalGuildBossDmg); }
