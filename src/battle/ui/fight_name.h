#pragma once
// Writes what is being fought: the level's name, or the floor of a tower climb.
#include "ui/framework/text_extend.h"

void SetFightName(const Ref<engine::Label>& label);
