/*
 * Keeps the station's record, claims bonuses from it and tells whether one is due. The record
 * gives the next bonus as seconds from the answer, so the time of the answer is kept beside it. A
 * load replaces the record, a claim edits it in place, and both then refresh the red dot.
 */
#include "data/offers/energy_station.h"

#include "data/core/ask_into.h"
#include "data/core/loads.h"
#include "data/player/red_dots.h"
#include "data/social/mail_language.h"
#include "user.pb.h"
#include "util/time_help.h"

using proto::user::IntervalEnergyBonus;
using Utils::TimeHelp::CurTime;

Task<bool> EnergyStation::RepEnergyInfo(bool overlay) {
  proto::user::ReqEnergyStation request;
  request.set_lang(GetLangTypeForServer());
  return Load({"rpc_user_energy_station", request, overlay}, [this](const std::string& json) {
    const auto info = FromJson<proto::user::EnergyStationInfo>(json);
    // Set before Store, so that whatever reads NextBonusAt with the new record counts from its own
    // answer. Answered at 1000 with 600 seconds to go, the next bonus is due at 1600.
    answered_at_ = CurTime();
    Info.Store(info);
    UpdateRedHot(RedDotType::UIEnergyDot);
  });
}

Task<bool> EnergyStation::RepEnergyInfoReward(int64_t uid) {
  proto::user::ReqEnergyStationReward request;
  request.set_id(uid);
  const bool claimed = co_await AskDone({"rpc_user_energy_station_reward", request, true});
  if (!claimed) co_return false;
  Info.Change([uid](proto::user::EnergyStationInfo& info) {
    auto& list = *info.mutable_energybonuslist();
    // The answer to a claim brings no new list, so the claimed entries are removed here.
    const auto taken = [uid](auto& bonus) { return uid == kAllBonuses || bonus.id() == uid; };
    list.erase(std::remove_if(list.begin(), list.end(), taken), list.end());
  });
  UpdateRedHot(RedDotType::UIEnergyDot);
  // A meal served since the record came was among them, so only the server knows the next one.
  if (uid == kAllBonuses && CurTime() >= NextBonusAt()) Spawn(RepEnergyInfo(false));
  co_return true;
}

std::vector<Shared<const IntervalEnergyBonus>> EnergyStation::Waiting() const {
  std::vector<Shared<const IntervalEnergyBonus>> waiting;
  for (const auto& bonus : Info->energybonuslist())
    if (CurTime() < bonus.expire()) waiting.push_back(Info.Part(&bonus));
  return waiting;
}

int64_t EnergyStation::NextBonusAt() const { return answered_at_ + Info->timeuntilnextreward(); }

bool EnergyStation::IsRed() const {
  // Before the first record answered_at_ is 0, which would make a bonus look long overdue;
  // Loaded() rules that out.
  return !Waiting().empty() || (Info.Loaded() && CurTime() >= NextBonusAt());
}
