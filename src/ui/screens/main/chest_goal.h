#pragma once
// What a level's chest asks of the player, in the player's language.
#include <string>

struct ChapterBoxData;

std::string GoalText(const ChapterBoxData& chest);       // "Survive until 1:30"
std::string ShortGoalText(const ChapterBoxData& chest);  // "1:30", to stand below the chest
