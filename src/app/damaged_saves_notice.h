#pragma once
// Tells the player about saves that could not be read.

// From now until the run ends. Needs the texts to be loaded.
void TellOfDamagedSaves();
