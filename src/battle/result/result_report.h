#pragma once
// What analytics hears about the result of the running battle.
#include "engine/core/ordered_map.h"

void ReportLevelSuccess();
void ReportLevelFinish();  // heroes, their cards and the wall's course; also for a fight that was given up
void ReportFirstPass(int32_t lastPassedBefore, const IntMap& rewards);
void ReportChallengeFinish(bool pass, const IntMap& rewards);  // gold, tower and ruins
void ReportTrialFinish(bool pass);
void ReportGuildFinish(int64_t damage);
