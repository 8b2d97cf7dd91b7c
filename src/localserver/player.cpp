#include "localserver/player.h"

#include "engine/core/app.h"
#include "engine/core/content.h"
#include "framework/storage/device_file.h"
#include "protocol/flat_json.h"

namespace localserver {

void ReadState(const std::string& path, const std::function<void(const std::string&)>& read) {
  auto text = path.empty() ? std::nullopt : engine::ReadFile(path);
  if (!text) return;
  try {
    read(*text);
  } catch (const std::exception&) {
    // Without the reason, which quotes the text: it may hold tokens.
    engine::LogError("local server: set aside, for it does not read: " + path);
    WriteState(path + ".unreadable", *text);
  }
}

void WriteState(const std::string& path, const std::string& text) {
  if (!path.empty()) KeepFileAt(path, text, "local server:");
}

Player::Player(std::string path) : path_(std::move(path)) {
  ReadState(path_, [this](const std::string& text) { kept_ = ReadTexts(text); });
}

void Player::SetAside(const std::string& name) {
  engine::LogCurrentException("local server, " + path_ + ", " + name);
  // Once: it holds the records that turn out unreadable later, too.
  if (!path_.empty() && !std::exchange(set_aside_, true)) WriteState(path_ + ".unreadable", Object(kept_));
  kept_.Erase(name);
}

void Player::Commit() {
  bool any = false;
  for (auto& [name, record] : records_) {
    if (!std::exchange(record.changed, false)) continue;
    kept_.Set(name, record.write(record.value.get()));
    any = true;
  }
  if (any) WriteState(path_, Object(kept_));
}

void Player::Rollback() {
  std::erase_if(records_, [](auto& r) { return r.second.changed; });
}

TextMap Player::Members(const std::string& json) { return ReadTexts(json); }

std::string Player::Object(const TextMap& members) {
  std::string out = "{";
  for (auto& [name, json] : members) {
    if (out.size() > 1) out += ",\n";
    out += engine::WriteJson(engine::TypeOf<std::string>(), &name) + ":" + json;
  }
  return out + "}";
}

}  // namespace localserver
