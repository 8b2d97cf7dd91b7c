#pragma once
// The interface language as the mail calls number it.
#include <cstdint>

int32_t GetLangTypeForServer();  // 0 for English and every language without mail texts
