/*
 * Derives a player's recruits from the time he got his code and the table of newcomers, and makes
 * and checks the codes themselves. RecruitsOf walks the newcomer rows at a fixed interval and has
 * InfoOf work out level and last visit for the current time, so no recruit is stored.
 * NewInvitationCode and IsInvitationCode both rely on ProofOf, which must give the same letters
 * for the same input.
 */
#include "localserver/calls/social/recruits.h"

#include "localserver/calls/guild/neighbours.h"
#include "localserver/mail.h"
#include "util/time_help.h"

namespace localserver {
namespace {

using proto::user::UseBaseInfo;
using Utils::TimeHelp::day;

constexpr int64_t kDaysBetweenRecruits = 2;
constexpr float kLevelsADay = 2;  // of one who plays every day

// Of an invitation code.
constexpr size_t kDrawnLetters = 4, kProofLetters = 2;
// Changing these letters or their order changes the proof of every code, so codes already handed
// out would be refused.
constexpr std::string_view kCodeLetters = "23456789ABCDEFGHJKLMNPQRSTUVWXYZ";  // none that look alike

int64_t LastVisit(const DRNewcomer& newcomer, int64_t joined, int64_t now) {
  // Goes back day by day, since today's visit may still lie ahead; with no visit at all, the day
  // of joining stands in.
  for (int64_t stamp = now; stamp >= joined; stamp -= day)
    if (const auto visit = VisitTime(newcomer, stamp); visit && *visit <= now) return *visit;
  return joined;
}

UseBaseInfo InfoOf(CallContext& call, const DRNewcomer& newcomer, int64_t joined) {
  // Only whole days count, and the fraction of a level is dropped. After 10 days at Diligence 0.5
  // he has gained 10 levels and would be at 11, but a row whose Level is 8 keeps him at 8.
  const auto gained = int32_t(float((call.now - joined) / day) * kLevelsADay * newcomer.Diligence);
  const int32_t level = std::min(1 + gained, newcomer.Level);
  UseBaseInfo info;
  info.set_head(newcomer.HeadId);
  info.set_name(NameFor(call, newcomer.Nick));
  info.set_clv(level);
  info.set_alv(level);
  info.set_create_time(joined);
  info.set_login_time(LastVisit(newcomer, joined, call.now));
  return info;
}

std::string Letters(engine::Random& random, size_t count) {
  std::string letters;
  while (letters.size() < count) letters += kCodeLetters[size_t(random.Below(int32_t(kCodeLetters.size())))];
  return letters;
}

std::string ProofOf(const std::string& drawn) {
  constexpr uint64_t kSeed = 413;  // with which codes in mails of older versions stay valid
  engine::Random random{kSeed};
  // Each letter reseeds the generator with its last output, so the proof depends on the order of
  // the letters as well.
  for (const char letter : drawn) random = {random.Next() + uint8_t(letter)};
  return Letters(random, kProofLetters);
}

}  // namespace

std::vector<UseBaseInfo> RecruitsOf(CallContext& call) {
  const auto& state = call.player.Get<RecruitState>();
  std::vector<UseBaseInfo> recruits;
  if (state.code_time == 0) return recruits;
  // The first recruit joins at the end of the day on which the code was issued, the next ones two
  // days apart. Four and a half days after that first date there are three, who joined on days 0,
  // 2 and 4.
  int64_t joined = Utils::TimeHelp::PeriodEnd(Utils::TimeHelp::Period::day, state.code_time);
  for (const DRNewcomer& newcomer : Utils::Table::LoadAll<DRNewcomer>()) {
    if (joined > call.now) break;
    recruits.push_back(InfoOf(call, newcomer, joined));
    joined += kDaysBetweenRecruits * day;
  }
  return recruits;
}

std::string NewInvitationCode(engine::Random& random) {
  const std::string drawn = Letters(random, kDrawnLetters);
  return drawn + ProofOf(drawn);
}

bool IsInvitationCode(const std::string& code) {
  // The length test keeps substr from throwing on short text. Comparing the whole remainder also
  // refuses codes that are too long.
  return code.size() > kDrawnLetters && code.substr(kDrawnLetters) == ProofOf(code.substr(0, kDrawnLetters));
}

}  // namespace localserver
