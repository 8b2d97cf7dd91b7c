#pragma once
// Which day it is for a player whose device may show a wrong date: the embedded server has no other clock.
//
// - A later date than that of his last visit is right: he has been away.
// - The day before, if he has played on it, changes nothing, as when a clock is corrected around midnight.
// - An earlier date that follows on a day before such an absence is right at once: he was not away. What he
//   did under the later dates counts as done today. Should these come back, it moves there again.
// - Any other earlier date is the device's fault, as after a flat battery: the player's days go on from his
//   last visit. If it still stands after a week of play, it was right after all.
// - For a week of play after an earlier date, no date begins a second day for him.
//
// So nothing that he has bought runs out under a wrong date, and a clock that is turned back renews nothing.
#include <cstdint>

namespace localserver {

class Player;

int64_t TimeFor(Player& player);    // of a call that he makes now, in Unix seconds
void CorrectDates(Player& player);  // at the beginning of that call, before anything changes his records
int64_t LastDay(Player& player);    // on which he has called, in days since 1970; -1: none yet
int64_t FirstDay(Player& player);  // of the last month on which he played: a wrong date is corrected up to it
void BeginDay(Player& player, int64_t day);

}  // namespace localserver
