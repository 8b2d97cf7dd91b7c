#include "ui/screens/challenges/challenge_copy_prefab.h"

#include "data/activities/activities.h"
#include "data/challenges/daily_levels.h"
#include "data/levels/level_entry.h"
#include "data/levels/level_preview.h"
#include "data/machines/pets.h"
#include "data/machines/war_machines.h"
#include "data/player/functions.h"
#include "data/player/wallet.h"
#include "framework/enumerations/levels.h"
#include "framework/tips.h"
#include "platform/analytics.h"
#include "tables/level_tables.h"
#include "ui/screens/challenges/challenge_gold.h"
#include "ui/screens/challenges/dungeons.h"
#include "ui/screens/challenges/ui_challenge.h"
#include "ui/widgets/reward_row.h"
#include "user.pb.h"
#include "util/text.h"

REGISTER(ChallengeCopyPrefab);

// A sweep button that shows only once its dungeon may be swept.
class ChallengeSweep : public GameComponent {
 public:
  Const::TableDefine::Function funtion = Const::TableDefine::Function::None;
  int32_t levelType = 0;  // LevelType
  DESCRIBE(funtion, levelType)

 private:
  void CpnStart() override {
    object().SetActive(Global<Functions>().FuncUnLock(funtion) &&
                       Global<DailyLevels>().LevelTypeCanSweep(LevelType(levelType)));
  }
};
REGISTER(ChallengeSweep);

void ChallengeCopyPrefab::Open() {
  Global<DailyLevels>().DailyInfo.Changed.Add(this, &ChallengeCopyPrefab::UpdateView);
  Global<Activities>().ActivityInfoList.Changed.Add(this, &ChallengeCopyPrefab::UpdateView);
  UpdateView();
}

void ChallengeCopyPrefab::UpdateView() {
  SetObjActive(doubleAward, Global<Activities>().Doubles(levelType));
  const Dungeon* dungeon = DungeonOf(Type());
  if (!dungeon) LogError("dungeons.cpp needs a row for level type " + std::to_string(levelType));
  unLock = dungeon && Global<Functions>().FuncUnLock(dungeon->gate);
  if (!unLock) return;

  constexpr int32_t kEasiest = 1;
  const bool gold = Type() == LevelType::Gold;
  GoldLevelUpdateData(gold ? Utils::Game::GetLevelSpecialTime(Type(), kEasiest)
                           : Utils::Game::GetLevelSpecialTime(Type()));
  if (auto* selector = object().Find<ChallengeGold>())
    selector->InitData({this, &ChallengeCopyPrefab::GoldLevelUpdateData});

  const int32_t left = Global<DailyLevels>().TriesLeft(Type());
  sweep->grey = left < 1;
  if (gold)
    SetTextEx(countLabel, std::to_string(left));
  else
    SetText(countLabel, "dailychallenge_remaining", left);
}

void ChallengeCopyPrefab::GoldLevelUpdateData(Row<DRLevelSpecialTime> row) {
  if (!row) return;
  curTimeTable = row;
  curLevelTable = Utils::Table::Load<DRLevel>(row->LevelID);
  if (rewards && curLevelTable) rewards->Show(curLevelTable->RewardReview);
  fight->grey = !MayFight();
}

bool ChallengeCopyPrefab::MayFight() const {
  return curLevelTable && Global<DailyLevels>().MayFight(*curLevelTable);
}

bool ChallengeCopyPrefab::CheckEntry(bool hasTry) const {
  if (!unLock) return false;
  const auto refuse = [](const char* why) {
    Utils::UI::OpenUITips(why, true);
    return false;
  };
  if (!hasTry || !curTimeTable || !curLevelTable) return refuse("Tips_CountNotEnough");
  const bool has_pet = Global<Pets>().HasBattlePet() || !Global<WarMachines>().GetAllBattlePet().empty();
  return Type() != LevelType::Pet || has_pet || refuse("Pets_not_in_battle");
}

void ChallengeCopyPrefab::OnClickFight() {
  if (!CheckEntry(MayFight())) return;
  ReportDungeonEntry(*DungeonOf(Type()), *curLevelTable);
  Spawn(Utils::Game::RequestEnterDailyFight(curLevelTable->Id, curTimeTable->Term));
}

Task<> ChallengeCopyPrefab::OnClickSweep() {
  if (!CheckEntry(Global<DailyLevels>().TriesLeft(Type()) > 0)) co_return;
  if (const char* name = DungeonOf(Type())->sweep_name)
    ChannelLogic::SendShuShuEvent("Sweep", {{"Sweep_Type", name}});
  const bool swept = co_await Utils::Game::ReqeustDailySweep(curLevelTable->Id);
  if (swept) Global<Wallet>().RefreshWalle();
}

void ChallengeCopyPrefab::OnClickHelp() {
  using Utils::Text::GetLanguageText;
  if (!curLevelTable) return;
  std::string about = GetLanguageText(curLevelTable->Desc);
  for (const int32_t id : curLevelTable->Term)
    if (const auto rule = Utils::Table::Load<DRLeveBuff>(id))
      about += "\n\n" + GetLanguageText("Equip_EffectLine", GetLanguageText(rule->Name),
                                        Utils::Game::LevelRuleText(*rule));
  UIChallenge::ShowTips(curLevelTable->Name, "Challenge_DungeonHelp", about);
}
