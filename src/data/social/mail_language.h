#pragma once
// The interface language as the mail calls number it.
#include "engine/services/localization.h"

int32_t GetLangTypeForServer();                     // 0 for English and every language without mail texts
engine::Language MailLanguageOf(int32_t langType);  // English for an unknown number
