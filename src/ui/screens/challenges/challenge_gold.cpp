#include "ui/screens/challenges/challenge_gold.h"

#include "data/challenges/daily_levels.h"
#include "data/levels/level_preview.h"
#include "data/player/game_session.h"
#include "data/player/wallet.h"
#include "engine/services/settings.h"
#include "engine/ui/scroll.h"
#include "framework/enumerations/levels.h"
#include "framework/tips.h"
#include "tables/level_tables.h"
#include "ui/screens/challenges/ui_challenge.h"
#include "ui/widgets/fill.h"
#include "user.pb.h"
#include "util/text.h"

namespace {

using Difficulties = std::vector<const DRLevelSpecialTime*>;

constexpr const char* kPickKey = "GoldModelSelectDiff";

// Null until the difficulty has been played to its end.
Shared<const proto::user::CopyDifficultyInfo> BestAt(int32_t difficulty) {
  DailyLevels& levels = Global<DailyLevels>();
  const auto mine = levels.LevelTypeData(LevelType::Gold);
  return levels.DailyInfo.Part(mine ? Find(mine->difficulty(), difficulty) : nullptr);
}

bool Unlocked(const DRLevelSpecialTime& row) { return Global<Wallet>()->level >= row.NeedLv; }

void ShowStars(const std::vector<Ref<Object>>& stars, int32_t difficulty) {
  const auto best = BestAt(difficulty);
  for (int32_t i = 0; i < std::ssize(stars); ++i) stars[i]->SetActive(best && i < best->star_highest());
}

// The last one shown on this device, if the player is far enough (another may have played here before him);
// else the hardest that has paid, or the next as soon as it is unlocked.
const DRLevelSpecialTime* FirstPick(const Difficulties& rows) {
  const int32_t stored = App::State<engine::Settings>().Get(kPickKey, int32_t(0));
  if (stored >= 1 && stored <= std::ssize(rows) && Unlocked(*rows[stored - 1])) return rows[stored - 1];
  const DRLevelSpecialTime* pick = rows.front();
  for (size_t i = 0; i < rows.size(); ++i)
    if (const auto best = BestAt(rows[i]->Difficulty); best && best->gold_highest() > 0)
      pick = i + 1 < rows.size() && Unlocked(*rows[i + 1]) ? rows[i + 1] : rows[i];
  return pick;
}

}  // namespace

// A row of the list.
class ChallengeGoldDifficulty : public GameComponent {
 public:
  void InitData(Row<DRLevelSpecialTime> row, Action<Row<DRLevelSpecialTime>, bool> callBack) {
    table_ = row;
    callBack_ = std::move(callBack);
    IsUnLock = Unlocked(*row);
    SetText(difficultyText, row->DifficultyDesc);
    SetTextEx(UnLockDesc, UnlockText());
    StarNode->SetActive(IsUnLock);
    SetObjActive(UnLockDesc, !IsUnLock);
    ShowStars(Stars, row->Difficulty);
  }
  void OnClickItem() {
    if (!IsUnLock) Utils::UI::OpenUITips(UnlockText(), false);
    callBack_(table_, IsUnLock);
  }

  Ref<Label> difficultyText, UnLockDesc;
  Ref<Object> StarNode;
  std::vector<Ref<Object>> Stars;
  DESCRIBE(difficultyText, UnLockDesc, StarNode, Stars)
  ACTIONS(OnClickItem)

 private:
  std::string UnlockText() const {
    return Utils::Text::GetLanguageText("Challenge_unlockLevel", table_->NeedLv);
  }

  Row<DRLevelSpecialTime> table_;
  bool IsUnLock = false;
  Action<Row<DRLevelSpecialTime>, bool> callBack_;
};
REGISTER(ChallengeGoldDifficulty);
REGISTER(ChallengeGold);

void ChallengeGold::InitData(Action<Row<DRLevelSpecialTime>> CallBack) {
  CallBack_ = std::move(CallBack);
  difficultyTempParent->SetActive(false);
  const Difficulties& rows = Utils::Table::Group(&DRLevelSpecialTime::Type, int32_t(LevelType::Gold));
  FillFrom<ChallengeGoldDifficulty>(*difficultyTempParent, difficultyTemp, rows,
                                    [this](ChallengeGoldDifficulty& line, const DRLevelSpecialTime* row) {
                                      line.InitData(row, {this, &ChallengeGold::ClickSwitchDifficulty});
                                    });
  if (!rows.empty()) ShowPick(FirstPick(rows));
}

void ChallengeGold::ClickSwitchDifficulty(Row<DRLevelSpecialTime> row, bool IsUnLock) {
  difficultyTempParent->SetActive(false);
  if (!IsUnLock) return;
  ShowPick(row);
}

void ChallengeGold::ShowPick(Row<DRLevelSpecialTime> row) {
  App::State<engine::Settings>().Set(kPickKey, row->Difficulty);
  SetText(difficultyText, row->DifficultyDesc);
  difficulty = row->Difficulty;
  Global<GameSession>().battleData->SetGoldModeSpecialTable(row);
  SweepButtonNode->SetActive(BestAt(difficulty) != nullptr);
  CallBack_(row);
  RefreshUI();
}

void ChallengeGold::OnClickDiffList() {
  Object& list = *difficultyTempParent;
  list.SetActive(!list.Active());
  const auto* page = object().FindAbove<engine::ScrollArea>();
  if (!list.Active() || !page) return;
  // It opens upwards, so the page scrolls back as far as its top needs.
  const float above = list.WorldRect().Max().y - page->object().WorldRect().Max().y;
  if (above > 0) page->content->SetPosition(page->content->Position() - Vec2{0, above});
}

void ChallengeGold::RefreshUI() {
  const auto best = BestAt(difficulty);
  SetTextEx(GoldHighest, std::to_string(best ? best->gold_highest() : 0));
  SetTextEx(meantFor, Utils::Game::MeantForText(LevelType::Gold, difficulty));
  ShowStars(Stars, difficulty);
}

void ChallengeGold::OnClickTips() { UIChallenge::ShowTips("GoldChallenge_Title", "GoldChallenge_Content"); }
