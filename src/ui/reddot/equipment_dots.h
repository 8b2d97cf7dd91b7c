#pragma once

// Boxes to choose from that the player has now seen in the Gear tab light no dot until the next login.
void NoteBoxesSeen();
