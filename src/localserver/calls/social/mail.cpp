// The mailbox: reading, claiming and deleting mails. They expire after a number of days.
#include "localserver/mail.h"

#include "consts.pb.h"
#include "data/social/mail_language.h"
#include "data/social/mailbox.h"
#include "engine/core/text.h"
#include "framework/constants.h"
#include "framework/loading/dictionaries.h"
#include "localserver/checks.h"
#include "localserver/wallet.h"
#include "localserver/wrong_dates.h"
#include "mail.pb.h"
#include "tables/player_tables.h"
#include "util/item_kind.h"
#include "util/time_help.h"

namespace localserver {

// Keeps mails as dictionary keys with arguments and turns them into text when they are listed,
// read or pushed, so they follow the client's language. Store appends a mail, and the calls find
// it by uid and move its state on. ListMails marks the expired ones, which can then no longer be
// read or claimed. For an activity that has ended, MailInstead replays the claim handlers and
// MailUnclaimed mails what they yield.
struct StoredMail {
  std::string uid;
  Letter letter;
  int32_t state = 0;
  int64_t sent = 0;
  bool expired = false;
  DESCRIBE(uid, letter, state, sent, expired)
};
struct StoredMails {
  std::vector<StoredMail> all;
  // Only counted up, so the uid of a deleted mail is not given out again.
  int32_t last_uid = 0;
  int32_t lang = 0;  // of the last request, for pushes
  DESCRIBE(all, last_uid, lang)
};

namespace {

constexpr int32_t kWelcomeGift = 4;  // row of RewardSet

// The server's own dictionaries, since its client may run elsewhere and in any language.
struct MailTexts {
  std::map<engine::Language, engine::Localization> by_language;
};

// A dictionary is read at its first use and then kept. References into a std::map survive later
// insertions, which TextOf needs: it may load English while it holds the wanted one.
const engine::Localization& DictionaryOf(engine::Language language) {
  auto [entry, added] = engine::App::State<MailTexts>().by_language.try_emplace(language);
  if (added) entry->second = ReadDictionary(language);
  return entry->second;
}

std::string TextOf(const std::string& key, std::vector<std::string> args, int32_t lang) {
  const auto& wanted = DictionaryOf(MailLanguageOf(lang));
  args.insert(args.begin(), "{0}");               // the client fills it in
  // With "{0}" in front the mail's own arguments start at {1}; a mail with one argument gets an
  // empty text for {2}.
  args.resize(std::max<size_t>(args.size(), 3));  // mails from older versions have fewer
  // English steps in for each key that the wanted language lacks, not for the language as a whole.
  return (wanted.Has(key) ? wanted : DictionaryOf(engine::Language::English)).Fill(key, args);
}

template <class Message>
Message HeaderOf(const StoredMail& mail, int32_t lang) {
  Message header;
  header.set_uid(mail.uid);
  header.set_title(TextOf(mail.letter.key + "_Title", mail.letter.args, lang));
  header.set_mail_id(mail.letter.key);
  header.set_state(mail.state);
  header.set_send_time(mail.sent);
  if (!mail.letter.attachments.empty()) header.set_mail_type(kMailListsAttachments);
  return header;
}

proto::mail::mail FullMail(const StoredMail& mail, int32_t lang) {
  auto full = HeaderOf<proto::mail::mail>(mail, lang);
  full.set_content(TextOf(mail.letter.key, mail.letter.args, lang));
  for (const auto& [id, count] : mail.letter.attachments)
    (*full.mutable_attachs())[std::to_string(id)] = count;
  return full;
}

// The result points into the vector, so it is valid just until a mail is added or removed.
const StoredMail& Store(CallContext& call, Letter letter, int64_t sent) {
  auto& mails = call.player.Change<StoredMails>();
  // Taken before the letter is moved from. A mail with goods starts as unclaimed, which also keeps
  // it from being deleted.
  const int32_t state = letter.attachments.empty() ? MailState::kUnread : MailState::kUnclaimed;
  mails.all.push_back({std::to_string(++mails.last_uid), std::move(letter), state, sent});
  return mails.all.back();
}

// The mailbox, with the language of this request noted.
StoredMails& OpenMailbox(CallContext& call) {
  auto& mails = call.player.Change<StoredMails>();
  mails.lang = ParseNumber(PayloadTexts(call).Get("lang"));
  return mails;
}

StoredMail& MailOf(StoredMails& mails, const std::string& uid) {
  const auto found = std::ranges::find(mails.all, uid, &StoredMail::uid);
  Require(found != mails.all.end() && !found->expired, errors::OutDate);
  return *found;
}

// Else neither this mail nor all together could be claimed.
void DropMissingGoods(StoredMail& mail) {
  IntMap goods;
  for (const auto& [id, count] : mail.letter.attachments)
    if (!Utils::Game::IsMissing(id)) goods[id] = count;
  mail.letter.attachments = std::move(goods);
  // Without goods it becomes a plain letter that can be read and deleted. A mail that was claimed
  // keeps its state.
  if (mail.letter.attachments.empty() && mail.state == MailState::kUnclaimed) mail.state = MailState::kUnread;
}

// Mails expire here only, so that the list that a client holds stays valid. What is still to be claimed is
// kept for another month of play: the device's date may have been wrong.
std::string ListMails(CallContext& call) {
  auto& mails = OpenMailbox(call);
  std::ranges::for_each(mails.all, DropMissingGoods);
  const int64_t lifetime = Const::GetTableConst(proto::consts::MailDurationDays) * Utils::TimeHelp::day;
  // Worked out anew each time, so a mail that expired under a wrong date shows again once the date
  // is right.
  for (StoredMail& mail : mails.all) mail.expired = mail.sent + lifetime <= call.now;
  const int64_t corrected = FirstDay(call.player) * Utils::TimeHelp::day;
  std::erase_if(mails.all, [&](const StoredMail& mail) {
    // Expired mails with goods stay in the record but out of the answer, until the corrected date
    // has passed their lifetime too.
    return mail.expired && (mail.state != MailState::kUnclaimed || mail.sent + lifetime <= corrected);
  });
  proto::mail::RetMails answer;
  for (const StoredMail& mail : mails.all)
    if (!mail.expired) *answer.add_mails() = HeaderOf<proto::mail::RetMail>(mail, mails.lang);
  return ToJson(answer);
}

std::string ReadMail(CallContext& call) {
  auto& mails = OpenMailbox(call);
  StoredMail& mail = MailOf(mails, PayloadTexts(call).Get("id"));
  // An unclaimed mail keeps its state when read, since that state is what allows the claim.
  if (mail.state == MailState::kUnread) mail.state = MailState::kRead;
  return ToJson(FullMail(mail, mails.lang));
}

std::string ClaimAttachments(CallContext& call) {
  auto& mails = OpenMailbox(call);
  const std::string uid = PayloadTexts(call).Get("id");
  const bool all = uid == kAllMails;
  // A single mail is checked up front to give a reason for the refusal; the loop below passes over
  // unsuitable mails silently.
  if (!all) Require(MailOf(mails, uid).state == MailState::kUnclaimed, errors::AlreadyRecieved);
  proto::mail::RspGetMailAwardsList answer;
  IntMap goods;
  for (StoredMail& mail : mails.all) {
    if (mail.expired || mail.state != MailState::kUnclaimed || (!all && mail.uid != uid)) continue;
    // Set before FullMail copies the mail, so that the client receives it as claimed.
    mail.state = MailState::kClaimed;
    for (const auto& [id, count] : mail.letter.attachments) goods[id] += count;
    *answer.add_mails() = FullMail(mail, mails.lang);
  }
  GrantAward(call, goods, "Mail");
  return ToJson(answer);
}

// Deletes one mail, or all that are read or claimed. Answers their uids, separated by commas.
std::string DeleteMails(CallContext& call) {
  auto& mails = call.player.Change<StoredMails>();
  const bool all = call.payload == kAllMails;
  if (!all) Require(MailOf(mails, call.payload).state != MailState::kUnclaimed, errors::NotAllowed);
  std::string deleted;
  std::erase_if(mails.all, [&](const StoredMail& mail) {
    // This relies on the order of MailState: unread and unclaimed must lie below kRead, or mails
    // with goods would be deleted.
    if (all ? mail.state < MailState::kRead : mail.uid != call.payload) return false;
    deleted += (deleted.empty() ? "" : ",") + mail.uid;
    return true;
  });
  return deleted;
}

void WelcomeNewPlayer(CallContext& call) {
  if (!call.player.New<StoredMails>()) return;
  const auto gift = Utils::Table::Load<DRRewardSet>(kWelcomeGift);
  if (gift) Store(call, {.key = "Social_WelcomeMail", .attachments = gift->Content}, call.now);
}

// Builds one payload per id. Without ids the handler gets a single call with an empty payload; an
// empty list gives no call at all. With the member "id", others of type=2 and the id 5, the record
// holds both type 2 and id 5; without a member the payload is just "5".
StringList PayloadsOf(const Claims& claims) {
  if (!claims.ids) return {""};
  StringList payloads;
  for (const int32_t id : *claims.ids) {
    TextMap request = claims.others;
    request.Set(claims.member, std::to_string(id));
    payloads.push_back(claims.member.empty() ? std::to_string(id) : engine::WriteRecord(request));
  }
  return payloads;
}

void Notify(CallContext& call, const StoredMail& mail) {
  const int32_t lang = call.player.Get<StoredMails>().lang;
  PushRecord(call, proto::consts::MailUpdate, HeaderOf<proto::mail::RetMail>(mail, lang));
}

constexpr CallRow kCalls[] = {
    {"rpc_get_mail_info", ListMails},
    {"rpc_look_mail", ReadMail},
    {"rpc_get_mail_award", ClaimAttachments},
    {"rpc_del_mail", DeleteMails},
};

}  // namespace

SERVER_GROUP(.calls = kCalls, .begin = WelcomeNewPlayer, .early = true);

std::string TextFor(const CallContext& call, const std::string& key) {
  return TextOf(key, {}, call.player.Get<StoredMails>().lang);
}

std::string NameFor(const CallContext& call, const std::string& nick) {
  const std::string key = "Nick_" + nick;
  // The English dictionary decides whether a nick is a key, because TextOf falls back to it and so
  // finds a text in any language.
  return DictionaryOf(engine::Language::English).Has(key) ? TextFor(call, key) : nick;
}

void SendMail(CallContext& call, Letter letter) { Notify(call, Store(call, std::move(letter), call.now)); }

void MailInstead(CallContext& call, int64_t end, const std::vector<Claims>& claims) {
  // Both bounds are included. An end before last_day_end is passed over, so that it is not mailed
  // again on later days.
  if (end < call.last_day_end || end > call.now) return;
  IntMap left;
  for (const Claims& claim : claims)
    for (const std::string& payload : PayloadsOf(claim)) {
      // The handlers run at the last moment before the end, so their period checks and counters
      // still refer to what has ended.
      CallContext in_time{call.player, call.user, payload, end - 1, call.random};
      in_time.user_name = call.user_name;
      // What the handlers grant is gathered here across all claims, so that it makes one mail.
      in_time.mailed = &left;
      try {
        claim.handler(in_time);
      } catch (const Refusal&) {  // not reached, or claimed
      }
      std::ranges::move(in_time.pushes, std::back_inserter(call.pushes));
    }
  MailUnclaimed(call, left);
}

void MailUnclaimed(CallContext& call, const IntMap& left) {
  constexpr const char* kKey = "Activity_EndMail";
  if (left.empty()) return;
  // The start of the day serves as the sending time, so that a later call on the same day can
  // recognise its mail.
  const int64_t today = Utils::TimeHelp::PeriodStart(Utils::TimeHelp::Period::day, call.now);
  auto& mails = call.player.Change<StoredMails>().all;
  // Rewards of several activities that end on one day share a mail, provided that it is still the
  // newest and unclaimed. Otherwise a new one is stored.
  if (!mails.empty() && mails.back().letter.key == kKey && mails.back().sent == today &&
      mails.back().state == MailState::kUnclaimed)
    AddGoods(mails.back().letter.attachments, left);
  else
    Store(call, {.key = kKey, .attachments = left}, today);
  // In both branches the last mail is the one that changed. After a merge its uid is pushed again
  // with the header as it is now.
  Notify(call, mails.back());
}

}  // namespace localserver
