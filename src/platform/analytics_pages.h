#pragma once
// The pages of the game as analytics knows them, by group and number: "4-1" is the detail page of equipment.
#include <string_view>

std::string_view PageName(std::string_view id);  // in Chinese; "" when there is no such page
