#pragma once
// The list of a war machine's skills, each with its level, or with the star that unlocks it.
#include "ui/framework/osa_list_adapter.h"

void ShowPetSkills(OSAListAdapter& list, int32_t group);  // all locked while the machine is
