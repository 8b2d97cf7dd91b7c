#pragma once

// Tells the engine the game's layers: the order in which the world is drawn, and which physics layers
// collide. Templates use their names, so this comes before any of them is read.
void SetUpWorldLayers();
