#pragma once
// The level's name, the fight time, the current wave, and a countdown in the last seconds before the next
// one, until a banner announces it.
#include "ui/screens/battle/hud/hud_part.h"

class WaveReadout : public HudPart {
 public:
  void InitData() override;
  void UpdateGameSecond() override;

  void UpdatePassProcess(bool pass);  // a passed level shows its last wave
  void RefreshTimeLabel(int64_t seconds);

  Ref<Label> LevelName, TimeLabel;
  Ref<Label> processLabel;      // a guild fight shows the boss's level here instead
  Ref<Label> NextWaveDownTime;  // its parent is the countdown's plate
  DESCRIBE(LevelName, TimeLabel, processLabel, NextWaveDownTime)

 private:
  void ShowLevel();
  void UpdateNextWaveDownTime();
};
