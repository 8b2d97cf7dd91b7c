#pragma once
// What analytics hears when a player has logged in.

void ReportLogin(bool first);  // his first login of all
void ReportFirstFight();       // with which a new player begins
