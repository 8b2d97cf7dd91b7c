#pragma once
// Puts a piece on or takes it off. Once the server has accepted, the Gear tab shows how the attack changed.
#include "data/equipment/piece_models.h"
#include "framework/base.h"

enum class WearAction { PutOn, Replace, TakeOff };

Task<bool> ChangeWear(EquipPtr piece, WearAction action);  // false after a failure, which has been reported
bool BeatsWornPiece(const EquipModel& piece);              // of its part, or nothing is worn there
bool IsFinerThanWorn(const EquipModel& piece);             // beats it once both have the same level
bool WearHasChanged(const EquipModel& shown);              // since it was shown: by a call that got no answer
