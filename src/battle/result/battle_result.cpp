/*
 * Takes a finished battle to its result screen. Begin starts Run once; Run waits, counts the last
 * pickups, notes the old records and starts Settle, which sends the result by the flow of its
 * level type. Settle may run again after a failure, from a reconnect or from the player's answer
 * to a message box. StartFightSettleResult stays set until an answer arrives or the player leaves,
 * and sending_ keeps two tries from overlapping.
 */
#include "battle/result/battle_result.h"

#include "battle/drops/drop_item_manager.h"
#include "battle/level_kinds.h"
#include "battle/result/level_settle.h"
#include "battle/result/result_report.h"
#include "data/challenges/daily_levels.h"
#include "data/core/ask.h"
#include "data/core/server_connection.h"
#include "data/levels/levels.h"
#include "data/player/functions.h"
#include "data/player/game_session.h"
#include "data/player/server_storage.h"
#include "framework/loading/scene_change.h"
#include "framework/message_box.h"
#include "framework/open_ui.h"
#include "platform/analytics.h"
#include "tables/level_tables.h"
#include "user.pb.h"
#include "util/sound.h"

namespace {

constexpr double kBeforeSettlement = 1.2;  // seconds in which the player sees the battle end
constexpr double kBeforeResultScreen = 0.3;

BattleData& Data() { return *Global<GameSession>().battleData; }

}  // namespace

void BattleSettlement::Start() {
  Global<ServerConnection>().Recovered.Add(this, &BattleSettlement::CheckBattleResult);
}

void BattleSettlement::Begin(bool pass, int32_t fightTime) {
  // Only the first call counts: a later one neither changes the outcome nor starts a second
  // settlement.
  if (std::exchange(begun_, true)) return;
  pass_ = pass;
  fight_time_ = fightTime;
  Spawn(Run());
}

Task<> BattleSettlement::Run() {
  co_await Delay(kBeforeSettlement);
  TheBattle().dropItemMng->FinishPicks();  // the last gold counts, however far it has to fly
  // Sent from here and not from Settle, so a repeated try does not report the battle's end again.
  Guard("result analytics", [this] {
    if (pass_) ReportLevelSuccess();
    TheBattle().SendFinishMaidian();
    ReportLevelFinish();
  });
  // Noted once, before the first try, because NormalLevelResult compares the records after the
  // answer with these. Taken in Settle, they could already include this run when a try is
  // repeated.
  OldMaxSurvivalTime = Global<Levels>().LevelInfo->level_last();
  level_now_ = Global<Levels>().LevelInfo->level_now();
  pushed_ = Global<::Rewards>().Hold();
  // Emptied so that TakeRewards can tell by a filled list that the settlement brought its own.
  Data().LevelRewards.clear();
  Spawn(Settle());
}

void BattleSettlement::CheckBattleResult() {
  // The first flag says that a result still waits for its answer, the second that no try is under
  // way. A reconnect at any other time sends nothing.
  if (StartFightSettleResult && !sending_) Spawn(Settle());
}

// Each flow returns whether the server answered.
BattleSettlement::Flow BattleSettlement::FlowOf(LevelType type) {
  switch (KindOf(type).settlement) {
    case LevelKind::Settlement::Level:
      return &BattleSettlement::NormalLevelResult;
    case LevelKind::Settlement::Challenge:
      return &BattleSettlement::DailyChallengeLevelResult;
    case LevelKind::Settlement::Activity:
      return &BattleSettlement::ActivityLevelResult;
  }
}

Task<> BattleSettlement::Settle() {
  question_.EndLife();  // about an earlier try, which a reconnect repeats by itself
  const LevelType type = TheBattle().levelType;
  const Flow flow = FlowOf(type);
  noticeFightSettle = true;
  StartFightSettleResult = true;
  // Set before the flow first suspends, so a reconnect in the meantime cannot start a second try.
  sending_ = true;
  try {
    const bool answered = co_await (this->*flow)();
    // This exception is no gameserver::Failure, so BattleResultFaild takes its last branch and
    // offers to leave or restart.
    if (!answered) throw std::runtime_error("the settlement's answer is empty");
  } catch (const std::exception& failure) {
    // Cleared before the failure is handled, because CheckBattleResult refuses to send while it is
    // set. StartFightSettleResult stays true and keeps the result due.
    sending_ = false;
    BattleResultFaild(failure);
    co_return;
  }
  StartFightSettleResult = false;
  sending_ = false;
  co_await Delay(kBeforeResultScreen);
  // A climb always ends with a defeat, but its screen shows what it brought.
  const bool celebrates = pass_ || type == LevelType::Tower;
  Utils::UI::OpenUI(celebrates ? "UILevelVictory" : "UILevelFail");
}

void BattleSettlement::TakeRewards() {
  // Taken in either case, but the two lists are not added up: a filled settlement list replaces
  // what was pushed.
  const IntMap pushed = pushed_.Take();
  rewards_ = Data().LevelRewards.empty() ? pushed : Data().LevelRewards;
}

Task<bool> BattleSettlement::NormalLevelResult() {
  using Condition = Functions::Condition;
  auto& levels = Global<Levels>();
  const std::optional<IntMap> rewards = co_await levels.RpcLevelSettle(GetLevelSettle(pass_));
  if (!rewards) co_return false;
  TakeRewards();

  auto& functions = Global<Functions>();
  // Checked only when this run beat the old record; equalling it is not enough.
  if (OldMaxSurvivalTime < fight_time_) functions.CheckOpenFunc(Condition::WavesTime);
  functions.CheckOpenFunc(Condition::Challenge);
  const int32_t reached = levels.LevelInfo->level_now();
  // With 12 before the run, an answer that brings 13 after a win is a first pass. A win in level 5
  // leaves 12 and is none.
  const bool firstPass = pass_ && reached > level_now_;
  Global<GameSession>().gameData->IsFirstPass = firstPass;
  // A defeat is counted and ends the flow, yet returns true, since the server did answer. A win
  // resets the count.
  if (!pass_) {
    Global<ServerStorage>().Count(&ServerStorageData::fail_times);
    co_return true;
  }
  Global<ServerStorage>().Clear(&ServerStorageData::fail_times);
  functions.CheckOpenFunc(Condition::PassLevel);
  if (firstPass) {
    Data().NewLevelID = reached;
    Guard("result analytics", [&] { ReportFirstPass(level_now_, *rewards); });
  }
  // Moves the selection on only from the furthest level: with 12 reached, playing 12 selects 13,
  // while replaying 5 changes nothing.
  if (TheBattle().Level->Id >= level_now_) levels.SetLevelid(TheBattle().Level->Id + 1);
  co_return true;
}

Task<bool> BattleSettlement::DailyChallengeLevelResult() {
  const bool answered = co_await Global<DailyLevels>().RpcDayChallengeDone(GetLevelSettle(pass_));
  TakeRewards();
  Guard("result analytics", [this] { ReportChallengeFinish(pass_, rewards_); });
  // Must follow TakeRewards, which has copied the list into rewards_ by now. Ruins levels keep
  // theirs in the battle data.
  if (TheBattle().levelType != LevelType::Ruins) Data().LevelRewards.clear();
  co_return answered;
}

Task<bool> BattleSettlement::ActivityLevelResult() {
  const LevelType type = TheBattle().levelType;
  const proto::user::ArgLevelSettle result = GetLevelSettle(pass_);
  const bool answered = co_await Global<DailyLevels>().RpcDayActivityDone(type, result);
  TakeRewards();
  Guard("result analytics", [&] {
    if (type == LevelType::Trial) ReportTrialFinish(pass_);
    if (type == LevelType::Guild) ReportGuildFinish(result.damage());
  });
  // A guild fight accepts an empty answer and still opens its screen; a thrown failure goes to
  // Settle as usual.
  co_return answered || type == LevelType::Guild;
}

void BattleSettlement::BattleResultFaild(const std::exception& failure) {
  using gameserver::Failure;
  // Null for any other exception. The cases are tested in order: failures other than a refusal
  // wait for the reconnect, refusals that no rule explains offer another try, and the rest end the
  // settlement.
  const auto* known = dynamic_cast<const Failure*>(&failure);
  if (known && known->kind != Failure::Refused) {
    // Nothing is wrong with the result: it is sent again after the reconnect. A lost session has started
    // that.
    if (known->kind == Failure::Transport) Global<ServerConnection>().Lost.Raise("Settlement");
    return;
  }
  // The server's own trouble, such as a full disk, says nothing against the result either.
  if (known && !RefusedByRule(*known)) {
    Utils::UI::OpenMsgBox({.OnOkEvent = {LifeOf(question_), [this] { CheckBattleResult(); }},
                           .OnCancelEvent = {this, Utils::Game::RestartGame},
                           .content = "Battle_ResultNotSaved",
                           .language = true,
                           .mustAnswer = true});
    return;
  }
  ChannelLogic::SendShuShuEvent("Fight_illegal", {{"result", failure.what()}});
  Utils::UI::OpenMsgBox({.OnOkEvent = {this, &BattleSettlement::Leave},
                         .OnCancelEvent = {this, Utils::Game::RestartGame},
                         .content = "BattleError_desc",
                         .okLabel = "BattleError_1",
                         .cancelLabel = "BattleError_2",
                         .language = true,
                         .mustAnswer = true});
}

void BattleSettlement::Leave() {
  // Gives the result up, so a later reconnect does not send it again.
  StartFightSettleResult = false;
  Utils::Sound::ResumeWeaponSound();
  TheBattle().ReturnMainScene(false);
}
