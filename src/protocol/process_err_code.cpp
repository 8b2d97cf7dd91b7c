/*
 * Turns a server error, given as a code or as message text, into a localization key. The derived
 * classes only hand their own table, or an empty one, to the base class, which keeps a span of it.
 * Both lookups go through that table before the common one and stop at the first match, so an own
 * entry overrides the common wording. The tables have static lifetime, which keeps the spans
 * valid.
 */
#include "protocol/process_err_code.h"

#include "errors.pb.h"

namespace {

using namespace proto::errors;
using Wording = BaseProcessErrCode::Wording;

// Messages are searched for the errors' names in this order.
constexpr Wording kCommon[] = {
    {SystemError, "Tips_SystemError"},
    {BadInput, "Tips_ParametersInvalid"},
    {NotAllowed, "Tips_NoPermission"},
    {GoldNotEnough, "Tips_GoldNotEnough"},
    {CostNotEnough, "Tips_ItemCountNotEnough"},
    {TimesMaxLimit, "Tips_CountNotEnough"},
    {PreNotFinish, "Tips_NoFinished"},
    {AlreadySign, "Tips_AlreadySignIn"},
    {NoRewardFind, "Tips_RewardLost"},
    {AlreadyBought, "Tips_AlreadyBuy"},
    {AlreadyRecieved, "Tips_Task_RewardReceived"},
    {UnableReceiveReward, "Tips_UnableReward"},
    {ConfigError, "Tips_ParametersInvalid"},
    {GemNotEnough, "Tips_DiamondNotEnoughBuy"},
    {NotOpen, "Tips_NotOpen"},
    {OutDate, "Tips_OutDate"},
    {Unpurchase, "Tips_Unpurchase"},
    {LevelNotEnough, "Tips_LevelNotEnough"},
    {RequestTooOften, "Tips_RequestTooOften"},
    {IllegalShop, "Tips_IllegalShop"},
    {ChapterLock, "Tips_ChapterLock"},
    {ActivityNotOpen, "Tips_NotOpen"},
    {LevelSeedError, "Common_ErrBattle"},
    {LevelPassError, "Common_ErrBattle"},
    {DuplicateName, "Guild_ErrNameTaken"},
    {InvalidName, "ChangeName_Errorl"},
    {ServerBusy, "Common_ErrBusy"},
    {AlreadyHasGuild, "Guild_ErrHasGuild"},
    {NoGuild, "Guild_ErrNoGuild"},
    {GuildFull, "Guild_ErrFull"},
    {IsGuildMember, "Guild_ErrIsMember"},
    {IsNotGuildMember, "Guild_ErrNoMember"},
    {AlreadyApplied, "Guild_ErrApplied"},
    {GuildNotExist, "Guild_ErrGone"},
    {InvalidRecruitCode, "InviteCode_Error1"},
    {NotBindRecruitCode, "InviteCode_Error2"},
    {AlreadyRecruitCode, "InviteCode_Error3"},
    {NotBindSelfCode, "InviteCode_Error4"},
    {ServerShuttingdown, "Common_ErrMaintenance"},
    {IsCoolingDown, "Guild_CDTips"},
};
// AlreadyRecieved gives Tips_CodeFail_Used here instead of the common Tips_Task_RewardReceived; an
// error not listed, such as ServerBusy, falls through to Common_ErrBusy.
constexpr Wording kRedeem[] = {
    {AlreadyRecieved, "Tips_CodeFail_Used"}, {UnableReceiveReward, "Tips_CodeFail_Expired"},
    {LevelNotEnough, "Tips_CodeFail_Lv"},    {OutDate, "Tips_CodeFail_Expired"},
    {BadInput, "Tips_CodeFail_Error"},
};
// The keys equal the common ones, so a code gives the same text either way; in a message that
// names several errors, these four are found first.
constexpr Wording kInvitation[] = {
    {InvalidRecruitCode, "InviteCode_Error1"},
    {NotBindRecruitCode, "InviteCode_Error2"},
    {AlreadyRecruitCode, "InviteCode_Error3"},
    {NotBindSelfCode, "InviteCode_Error4"},
};

}  // namespace

ProcessErrCode::ProcessErrCode() : BaseProcessErrCode({}) {}
RedeemErrCode::RedeemErrCode() : BaseProcessErrCode(kRedeem) {}
InvitationCode::InvitationCode() : BaseProcessErrCode(kInvitation) {}

std::string BaseProcessErrCode::GetErrString(int code) const {
  for (std::span<const Wording> table : {own_, std::span<const Wording>(kCommon)})
    for (auto& w : table)
      if (w.code == code) return w.key;
  return "ErrorCode " + std::to_string(code);
}

std::string BaseProcessErrCode::GetMsgErrString(const std::string& message) const {
  // Table order decides, not the place in the message. Names match as substrings, so
  // ActivityNotOpen is already caught by the earlier NotOpen; a new name that contains another
  // with a different key must stand before it.
  for (std::span<const Wording> table : {own_, std::span<const Wording>(kCommon)})
    for (auto& w : table)
      if (message.find(err_Name(err(w.code))) != std::string::npos) return w.key;
  return message;
}
