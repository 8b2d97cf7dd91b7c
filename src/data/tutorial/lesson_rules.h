#pragma once
// What the lessons of the tutorial make the player use. A lesson is named by its last step. One that might
// spend diamonds, or lose its target, has a row in lesson_rules.cpp.
#include "framework/base.h"

// He has used it by himself, or it is gone.
bool IsLessonNeedless(int32_t lesson);
// He can use it now, and without paying diamonds. Until then the lesson waits.
bool IsLessonPossible(int32_t lesson);
