// The body of the challenge hub: a column of cards. It shows itself when it first updates.
#include "data/core/server_connection.h"
#include "data/player/functions.h"
#include "platform/analytics.h"
#include "tables/function_unlock_tables.h"
#include "ui/screens/challenges/challenge_copy_prefab.h"
#include "ui/screens/challenges/challenge_tower.h"
#include "ui/screens/challenges/daily_challenge_info.h"
#include "ui/screens/main/base_main_page.h"

class ChallenglePage : public BaseMainPage {
 public:
  void ShowPage() override;

  Ref<DailyChallengeInfo> challengeObj;
  Ref<ChallengeTower> challengeTower;
  DESCRIBE(challengeObj, challengeTower)

 private:
  void CpnStart() override;
  void ShowCards();
};
REGISTER(ChallenglePage);

void ChallenglePage::ShowPage() {
  ChannelLogic::SendShuShuPageEvent("8-3");
  BaseMainPage::ShowPage();
  ShowCards();
}

void ChallenglePage::CpnStart() {
  Global<ServerConnection>().Renewed.Add(this, &ChallenglePage::ShowCards);
  ShowPage();
}

void ChallenglePage::ShowCards() {
  challengeObj->CheckBuffTip();
  challengeTower->Open();
  for (auto* dungeon : object().AllBelow<ChallengeCopyPrefab>()) dungeon->Open();
}

// The veil over a card whose function is locked. It says what opens the function.
class ChallengeLock : public GameComponent {
 public:
  Const::TableDefine::Function funtion = Const::TableDefine::Function::None;
  Ref<Label> condition;
  DESCRIBE(funtion, condition)

 private:
  void CpnStart() override {
    object().SetActive(!Global<Functions>().FuncUnLock(funtion));
    if (const auto row = Utils::Table::Load<DRFunctionCfg>(int32_t(funtion)))
      SetTextEx(condition, Global<Functions>().ConditionText(*row));
  }
};
REGISTER(ChallengeLock);
