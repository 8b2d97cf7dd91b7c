/*
 * Turns the text that a login gives back into an AccountInfo, split according to the kind of
 * account. The helpers throw on what they cannot read; ReadAccount catches that, logs it and
 * returns the account without setting sucess. Callers have to look at that flag, as some fields
 * may already be filled.
 */
#include "platform/account_info.h"

#include <cstring>

#include "engine/core/text.h"
#include "gameserver/client.h"
#include "platform/channel_player.h"
#include "platform/channel_settings.h"
#include "protocol/flat_json.h"

namespace {

// Two parts, both of them there; what follows them is not looked at.
void ReadPair(std::string_view answer, std::string_view by, std::string& first, std::string& second) {
  const size_t cut = answer.find(by);
  if (cut == answer.npos) throw std::runtime_error("one part only");
  first = answer.substr(0, cut);
  answer.remove_prefix(cut + by.size());
  second = answer.substr(0, answer.find(by));
  // Both outputs are written before this check: "abc@" leaves "abc" in the first one and then
  // throws.
  if (first.empty() || second.empty()) throw std::runtime_error("an empty part");
}

// Reads the form { name = "value"; ... }. Each piece is cut at its first '=', so a value such as
// "ab==" keeps its ending. Without braces the result is empty.
TextMap ReadListing(std::string_view answer) {
  TextMap fields;
  const size_t open = answer.find('{'), close = answer.rfind('}');
  if (open == answer.npos || close == answer.npos) return fields;
  for (std::string_view piece : engine::Split(answer.substr(open + 1, close - open - 1), ';')) {
    const size_t cut = piece.find('=');
    if (cut == piece.npos) continue;
    auto plain = [](std::string text) {  // long values are broken into lines
      std::erase_if(text, [](char c) { return c == '"' || std::strchr(" \t\r\n", c); });
      return text;
    };
    fields[plain(std::string(piece.substr(0, cut)))] = plain(std::string(piece.substr(cut + 1)));
  }
  return fields;
}

// Tries JSON first, then the listing form. Text that is neither shows up only as a missing field,
// which throws with that field's name.
gameserver::GameCenterProof ReadProof(const std::string& answer) {
  const bool test = answer == "test";
  const std::string& text = test ? App::State<ChannelSettings>().GameCenterTest : answer;
  TextMap fields;
  try {
    fields = ReadTexts(text);
  } catch (const std::exception&) {
    fields = ReadListing(text);
  }
  auto field = [&](const char* name) {
    if (fields.Get(name).empty()) throw std::runtime_error(std::string("no ") + name);
    return fields.Get(name);
  };
  return {field("app_bundle_id"), field("player_id"), field("public_key_url"),
          field("salt"),          field("signature"), engine::Replace(field("timestamp"), "G:", "")};
}

}  // namespace

AccountInfo ReadAccount(AccountType kind, const std::string& answer) {
  AccountInfo account;
  account.loginType = kind;
  account.deviceID = ChannelPlayer::Current().DeviceId();
  // Not logged as an error. A visitor goes on, since the device id set above is all that this kind
  // needs.
  if (kind != AccountType::Visitor && answer.empty()) return account;
  try {
    if (kind == AccountType::Google) ReadPair(answer, "@", account.token, account.id);
    if (kind == AccountType::IOS)
      account.gameCenterAccount = std::make_shared<gameserver::GameCenterProof>(ReadProof(answer));
    if (kind == AccountType::Wechat) {
      ReadPair(answer, "##", account.token, account.openid);
      // Pads a short openid to 12 characters: "abc123" becomes "000000abc123". The comparison
      // keeps the unsigned subtraction from wrapping round for longer ones.
      const size_t length = account.openid.size();
      account.deviceID = std::string(length < 12 ? 12 - length : 0, '0') + account.openid;
    }
    // Reached only if nothing has thrown; no branch above reads an Email answer, so that kind
    // stays unmarked.
    account.sucess = kind != AccountType::Email;
  } catch (const std::exception& e) {  // the answer itself is a secret
    LogError("The " + engine::NameOf(kind) + " login cannot be read: " + e.what());
  }
  return account;
}
