#pragma once
// The ways into a battle. Each asks the server to start the run, fills in the battle data and changes the
// scene. They return false when the run did not start; a refusal has then been shown to the player. Callers
// check energy and attempts first.
#include "framework/base.h"
#include "util/table.h"

struct DRGachaTrail;

namespace Utils::Game {

Task<bool> RequestEnterFight(int32_t levelId);  // with the rules that the tables give the level
Task<bool> RequestEnterDailyFight(int32_t levelId, IntList terms);  // terms: the chosen level buffs
Task<bool> RequestEnterActivityTrailFight(Row<DRGachaTrail> trial);
Task<bool> RequestEnterHeroTower();
Task<bool> RequestEnterGuildFight();
Task<bool> RequestEnterUnusedFight();  // the one that Levels::UnusedRun names; it costs nothing more

// Resumes the battle in the local save. The server is not asked: the run still has its seed.
void ContinueFight(int32_t levelId);
// Settles a daily level without a battle, at the difficulty in the battle data.
Task<bool> ReqeustDailySweep(int32_t levelId);

void EnterGuildScene();
void QuitGuildScene();

}  // namespace Utils::Game
