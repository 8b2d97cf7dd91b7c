#pragma once
// Short steps that several guild screens share.
#include "framework/base.h"

namespace Utils::Game {

// Both show a toast for an invalid text.
bool CheckGuildName(const std::string& content);
bool CheckGuildNotice(const std::string& content);

Task<bool> OpenGuildUI();    // reloads the guild; open guild pages follow its change event
Task<> FirstEnterGuildUI();  // the same after joining, with the analytics event
Task<> OpenGuildBossUI();    // reloads the boss, then opens its screen

}  // namespace Utils::Game
