/*
 * Passes each JSON text through Into to one challenges feature; the member in the template
 * argument decides which record it fills, so a new record needs just another such line.
 */
#include "data/challenges/readers.h"

#include "data/challenges/daily_levels.h"
#include "data/challenges/ruins.h"
#include "data/challenges/tower_climb.h"
#include "data/challenges/trial_tower.h"
#include "data/core/into.h"
#include "user.pb.h"

void Readers::RuinsInfo(const std::string& json) { Into<&Ruins::ruinsInfo>(json); }
void Readers::DailyInfo(const std::string& json) { Into<&DailyLevels::DailyInfo>(json); }
void Readers::TrialInfo(const std::string& json) { Into<&TrialTower::TrialInfo>(json); }
void Readers::NewTowerInfo(const std::string& json) { Into<&TowerClimb::newTowerInfo>(json); }
