/*
 * Decides whether the result screen offers a second reward, plays the video and asks the server
 * for the payment. InitData makes the decision and remembers the video count, against which a
 * later change of the player's records is compared. The reward is shown either by a granted
 * request or by CheckLostAnswer, and both end in ShowDoubled. Hiding the offer there keeps the
 * extra from being added twice.
 */
#include "ui/screens/battle/result/level_result_double.h"

#include "battle/result/battle_result.h"
#include "data/levels/levels.h"
#include "data/offers/ad_buttons.h"
#include "data/offers/privileges.h"
#include "data/player/rewards.h"
#include "data/player/server_storage.h"
#include "framework/constants.h"
#include "framework/enumerations/constants.h"
#include "platform/analytics.h"
#include "platform/channel_logic.h"
#include "user.pb.h"
#include "util/text.h"

using Const::TableDefine::ConstType, Const::TableDefine::MonthCardBannerType;

REGISTER(LevelResultDouble);

namespace {

// The privilege to skip videos changes both.
int32_t GetLimitCount() {
  return Const::GetTableConst(Global<Privileges>().NoAD() ? ConstType::PowerLevelDoubleLimit
                                                          : ConstType::LevelDoubleLimit);
}
int32_t GetIntervalCount() {
  return Const::GetTableConst(Global<Privileges>().NoAD() ? ConstType::PowerLevelDoubleIntervalLimit
                                                          : ConstType::LevelDoubleIntervalLimit);
}

// Needs a running battle. A levelType of 2 gives "AdType_LevelDoubleResult2".
std::string AdType() { return "AdType_LevelDoubleResult" + std::to_string(int32_t(TheBattle().levelType)); }

}  // namespace

void LevelResultDouble::InitData(bool victory, Action<IntMap> doubled) {
  doubled_ = std::move(doubled);
  // CheckDoubleReward has to come last, because it changes the stored counters and reads the
  // battle's time. Placed earlier, it would count offers that another condition then withholds.
  const bool offered = Battle::Instance() && HasAdBtn(MonthCardBannerType::UILevelSettle) &&
                       (!byInterval || CheckDoubleReward(victory));
  object().SetActive(offered);
  SetObjActive(monthCardobj, offered);
  if (!offered) return;
  // Taken before the subscription, so that CheckLostAnswer has a count to compare with.
  videosBefore_ = Global<Levels>().LevelInfo->ad_times();
  const int32_t limit = Const::GetTableConst(ConstType::LevelEndDoubleLimit);
  SetText(DoubleCount_TEXT, "Tips_AchLv_AdCount", Utils::String::Fraction(videosBefore_, limit));
  Global<Levels>().LevelInfo.Changed.Add(Owner(*this), [this](auto&) { CheckLostAnswer(); });
  ChannelLogic::GoogleEvent("adReward_show", {{"ad_name", AdType()}});
}

// Counts the offers, and the defeats without one.
bool LevelResultDouble::CheckDoubleReward(bool victory) {
  constexpr int32_t kLongDefeat = 420;  // seconds
  ServerStorage& storage = Global<ServerStorage>();
  if (storage.StorageData->levelDoubleRewardCount > GetLimitCount()) return false;
  if (!victory) {
    if (storage.StorageData->levelPassDoubleIntervalCount <= GetIntervalCount()) {
      storage.Count(&ServerStorageData::levelPassDoubleIntervalCount);
      return false;
    }
    // A defeat shorter than this gets no offer but leaves the interval counter as it is, so the
    // next long defeat can still have one. Victories skip the interval and count only towards the
    // limit.
    if (TheBattle().FightTime() < kLongDefeat) return false;
    storage.Clear(&ServerStorageData::levelPassDoubleIntervalCount);
  }
  storage.Count(&ServerStorageData::levelDoubleRewardCount);
  return true;
}

Task<> LevelResultDouble::OnClickDoubleReward() {
  const bool watched = co_await ChannelLogic::PlayVedio(AdType());
  if (!watched) co_return;
  HeldRewards rewards = Global<Rewards>().Hold();
  // While the request runs, changes of the records are ignored, or the same payment could be shown
  // by both paths.
  asking_ = true;
  const bool granted = co_await Global<Levels>().RpcLevelSettleADReward();
  asking_ = false;
  if (granted)
    ShowDoubled(rewards.Take(InBattle<BattleSettlement>().Rewards()));
  else
    CheckLostAnswer();
}

// After a lost answer the player's records are read again, and show whether the server has paid.
void LevelResultDouble::CheckLostAnswer() {
  if (asking_ || !offer->Active() || !Battle::Instance()) return;
  // With 2 videos before and 3 in the records, the server has counted this one.
  if (Global<Levels>().LevelInfo->ad_times() > videosBefore_)
    ShowDoubled(InBattle<BattleSettlement>().Rewards());
}

void LevelResultDouble::ShowDoubled(const IntMap& extra) {
  offer->SetActive(false);
  SetObjActive(monthCardobj, false);
  Stamp();
  doubled_(extra);
}

void LevelResultDouble::Stamp() {
  constexpr float kStampTime = 0.5f;
  // At share 0 the tag is invisible and twice its size, at 0.5 half visible at 1.5, and at 1
  // opaque at normal size. The first press comes before SetActive, so the tag never flashes up
  // finished.
  const auto press = [this](float share) {
    doubleTag->alpha = share;
    doubleTag->SetLocalScale(2 - share);
  };
  press(0);
  doubleTag->SetActive(true);
  engine::Tween(*this, 0, 1, kStampTime, press, {.real_time = true});
}
