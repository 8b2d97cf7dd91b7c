#pragma once
// The way to the game's support.

void SenddFeedBack();  // opens the player's mail program with a message that names account and version
