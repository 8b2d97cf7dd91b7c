// The screen of a battle that was lost, with the ways to grow stronger. It also closes the fight against a
// guild boss, inside the battle or when the game is started again after one.
#include "battle/battle.h"
#include "battle/result/battle_result.h"
#include "data/levels/levels.h"
#include "data/main/main_screen.h"
#include "data/main/return_page.h"
#include "data/player/functions.h"
#include "data/player/local_save.h"
#include "data/tutorial/guide_progress.h"
#include "framework/enumerations/levels.h"
#include "framework/enumerations/sounds.h"
#include "framework/sound/logic_sound.h"
#include "platform/analytics.h"
#include "tables/hero_tables.h"
#include "tables/level_tables.h"
#include "ui/screens/battle/result/level_result.h"
#include "ui/screens/heroes/hero_cell.h"
#include "user.pb.h"
#include "util/text.h"
#include "util/time_help.h"

using ControllerUILevelFail = EmptyController<DataLevelResult>;

class UILevelFail : public LevelResult {
 public:
  void OnInitDisplay() override;
  void PlayOpenSound() override { Utils::Sound::PlaySound(AudioIDType::BattleFail); }
  void OnClickPet() { LeaveTo(BattleReturnPage::Recruit); }
  void OnClickEquip() { LeaveTo(BattleReturnPage::Shop); }

  std::vector<Ref<Object>> normalRoots, SettlementRoots;  // the parts of a defeat, and of a guild settlement
  Ref<Label> curTimeLabel, maxTimeLabel;
  Ref<Object> NewRecord;
  Ref<Object> Advice;  // holds the recommended heroes and both shortcuts
  Ref<Object> HeroRoot, PetBtn, ShopBtn;
  Prefab heroCell;
  DESCRIBE_MORE(LevelResult, normalRoots, SettlementRoots, curTimeLabel, maxTimeLabel, NewRecord, Advice,
                HeroRoot, PetBtn, ShopBtn, heroCell)
  ACTIONS_MORE(LevelResult, OnClickPet, OnClickEquip)

 private:
  void UpdateFail(const Battle& battle);
  void UpdateSettlement();
  void ShowAdvice(const Battle& battle);
  void LeaveTo(BattleReturnPage page);
};
SCREEN(UILevelFail);

namespace {

using Const::TableDefine::Function;

constexpr int32_t kRechargeOfferLevel = 3;  // losing it brings the first-recharge offer
constexpr int32_t kShopLevel = 3;           // before it the shop's tutorial has to be done
constexpr int32_t kShopGuides[] = {201, 202};

bool ShopShortcutOpen() {
  if (!Global<Functions>().FuncUnLock(Function::Shop)) return false;
  return Global<Levels>().LevelInfo->level_now() >= kShopLevel ||
         std::ranges::all_of(kShopGuides,
                             [](int32_t step) { return Global<GuideProgress>().GuideComplete(step); });
}

}  // namespace

void UILevelFail::OnInitDisplay() {
  ChannelLogic::SendShuShuPageEvent("7-1");
  const Ref<Battle> battle = Battle::Instance();
  const bool settlement = !battle || battle->IsGuildMode();
  for (const Ref<Object>& part : normalRoots) part->SetActive(!settlement);
  for (const Ref<Object>& part : SettlementRoots) part->SetActive(settlement);
  if (settlement)
    UpdateSettlement();
  else
    UpdateFail(*battle);
  Present(false);
}

void UILevelFail::UpdateFail(const Battle& battle) {
  const auto& record = Global<Levels>().LevelInfo;
  const bool normal = battle.levelType == Battle::LevelType::Normal;
  const int32_t best = normal ? Global<Levels>().BestTime(battle.Level->Id) : 0;
  SetTextEx(curTimeLabel, Utils::TimeHelp::TimeToMinuteSecondString(battle.FightTime(), false));
  SetTextEx(maxTimeLabel, Utils::TimeHelp::TimeToMinuteSecondString(best, false));
  maxTimeLabel->object().parent()->SetActive(best > 0);
  NewRecord->SetActive(normal && battle.Level->Id >= record->level_now() &&
                       battle.FightTime() > InBattle<BattleSettlement>().OldMaxSurvivalTime);
  if (normal && battle.Level->Id == kRechargeOfferLevel) Global<MainScreen>().is3LevelFailed = true;
  ShowAdvice(battle);
}

void UILevelFail::ShowAdvice(const Battle& battle) {
  PetBtn->SetActive(Global<Functions>().FuncUnLock(Function::Pet));
  ShopBtn->SetActive(ShopShortcutOpen());
  if (battle.gameMode == GameMode::Normal && Global<Functions>().FuncUnLock(Function::Role)) {
    for (const int32_t hero : battle.Level->RecommendHero) {
      const auto row = Utils::Table::Load<DRRole>(hero);
      if (!row) continue;
      const auto grow = [this, hero](int32_t) {
        Global<MainScreen>().tempSelectRoleId = hero;
        LeaveTo(BattleReturnPage::Role);
      };
      AllRolePrefabItem& cell = *heroCell.New(HeroRoot.Get()).FindBelow<AllRolePrefabItem>();
      cell.UpdateViewsForNormal({.table = row, .SelectRole = {this, grow}});
    }
  }
  Advice->SetActive(PetBtn->Active() || ShopBtn->Active() || !HeroRoot->children().empty());
}

void UILevelFail::UpdateSettlement() {
  const SaveFightData& saved = Global<LocalSave>()->fightData;
  if (const auto level = Utils::Table::Load<DRLevel>(saved.LevelID)) SetText(levelLabel, level->Name);
  SetTextEx(damageLabel, Utils::Game::GetNumberK(saved.GuildBossDmg));  // in a battle, Present() tells it
}

void UILevelFail::LeaveTo(BattleReturnPage page) {
  Utils::Game::ReturnPage() = page;
  OnClickOK();
}
