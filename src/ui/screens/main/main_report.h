#pragma once
// What analytics hears of the main screen.
#include "ui/screens/main/base_main_page.h"

void ReportMainScreen(bool first);  // it has opened, for the first time in this run
void ReportPlayer();                // who he is: part of the above
void ReportTab(PageType page);      // the player looks at another page
