// What opens by itself when a player comes back for the first time on a day, through his first two weeks.
#include "app/days_run.h"
#include "data/player/functions.h"
#include "framework/client_entry.h"
#include "ui/framework/logic_ui.h"

namespace {

struct FirstReturns : PlayerDays, testing::WithParamInterface<int> {
  // Closes whatever opens until the main screen stays alone. Returns the screens.
  StringList ReadPopUps() {
    StringList shown;
    Utils::UI::OpenUI("UIMain");
    for (int quiet = 0; quiet < 30; ++quiet) {
      run->Play(0.1);
      const std::string top = ClientEntry::LogicUI()->GetTopActiveUI()->GetName();
      if (top == "UIMain" || top == "UIAwardAnimation") continue;
      quiet = 0;
      shown.push_back(top);
      Utils::UI::DeleteUI(top);
    }
    return shown;
  }
};

// Events repeat every four weeks: he begins in each of them. He leaves all gifts where they are.
TEST_P(FirstReturns, BringHardlyEverMoreThanTwoOffers) {
  constexpr int32_t kWonByTheEvening[] = {9, 13, 16, 19, 22, 24, 26, 28, 29, 30, 30, 30, 30};
  constexpr size_t kCrowdedDays = 1;
  std::vector<StringList> crowded;
  int32_t day = GetParam() * 7, won = 0;
  Visit(day);
  for (const int32_t level : kWonByTheEvening) {
    while (won < level) WinLevel(*run, ++won);
    Utils::UI::CloseAll();
    ReadPopUps();
    Visit(++day);
    if (const StringList offers = ReadPopUps(); offers.size() > 2) crowded.push_back(offers);
  }
  EXPECT_TRUE(Global<Functions>().FuncUnLock(Functions::Function::DailySignIn));
  EXPECT_LE(crowded.size(), kCrowdedDays) << testing::PrintToString(crowded);
}
INSTANTIATE_TEST_SUITE_P(Weeks, FirstReturns, testing::Range(0, 4));

}  // namespace
