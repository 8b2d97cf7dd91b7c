/*
 * Refreshes the battle's readouts when the battle signals a new floor or a new wave time, and on
 * each UpdateGameSecond. All of these paths end in UpdateGameSecond, which reads the battle afresh
 * and keeps no state here. In a guild fight it leaves the time and wave labels alone.
 */
#include "ui/screens/battle/hud/wave_readout.h"

#include "battle/waves/enemies_spawn.h"
#include "tables/level_tables.h"
#include "ui/screens/battle/fight_name.h"
#include "util/text.h"
#include "util/time_help.h"

REGISTER(WaveReadout);

namespace {

constexpr int32_t kWaveDownTime = 5;  // seconds before a wave from which the countdown shows

}  // namespace

void WaveReadout::InitData() {
  TheBattle().OnNextFloor.Add(this, &WaveReadout::ShowLevel);
  TheBattle().OnNextWaveTime.Add(this, &WaveReadout::UpdateGameSecond);
  ShowLevel();
}

void WaveReadout::ShowLevel() {
  SetFightName(LevelName);
  UpdateGameSecond();
}

void WaveReadout::UpdateGameSecond() {
  if (!TheBattle().IsGuildMode()) RefreshTimeLabel(TheBattle().FightTime());
  UpdatePassProcess(false);
  UpdateNextWaveDownTime();
}

void WaveReadout::UpdatePassProcess(bool pass) {
  const Battle& battle = TheBattle();
  if (battle.IsGuildMode()) return;
  const auto total = int32_t(battle.Level->EnemyWaves.size());
  // CurWave counts from zero: 2 of 10 reads as 3/10. The cap keeps the label from passing the
  // total.
  const int32_t shown = pass ? total : std::min(total, battle.enemiesSpawn->CurWave + 1);
  SetTextEx(processLabel, Utils::String::Fraction(shown, total));
}

void WaveReadout::RefreshTimeLabel(int64_t seconds) {
  SetTextEx(TimeLabel, Utils::TimeHelp::TimeToMinuteSecondString(seconds, false));
}

void WaveReadout::UpdateNextWaveDownTime() {
  const EnemiesSpawn& spawner = *TheBattle().enemiesSpawn;
  const int32_t left = spawner.NextWaveTime - spawner.waveClock;
  // With NextWaveTime 60, clock 55 shows 5, while 54 (6 left) and 60 (0 left) show nothing.
  const bool shown = left >= 1 && left <= kWaveDownTime && !spawner.NextWaveIsAnnounced();
  NextWaveDownTime->object().parent()->SetActive(shown);
  if (shown) SetTextEx(NextWaveDownTime, std::to_string(left));
}
