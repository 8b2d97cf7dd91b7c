#pragma once
// Writes what is being fought: the level's name, or the floor of the tower or of the heroes' trial.
#include "ui/framework/text_extend.h"

void SetFightName(const Ref<engine::Label>& label);
