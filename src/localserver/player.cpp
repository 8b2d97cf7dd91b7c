/*
 * Keeps a player's records in two layers: their JSON by name, as it goes into the file, and the
 * decoded objects that callers read and change. The constructor decodes the stored records of
 * known kinds; others are made on first use. Commit turns changed objects back into JSON and saves
 * the whole file, while Rollback drops them, so that the next use decodes the last committed JSON.
 */
#include "localserver/player.h"

#include "engine/core/app.h"
#include "engine/core/content.h"
#include "framework/storage/device_file.h"
#include "protocol/flat_json.h"

namespace localserver {

// The backup comes first because the check of the main file needs it: a text that lacks a record
// the backup has is refused. kept_ is assigned last, so a refused text leaves it untouched.
Player::Player(std::string path) : file_(std::move(path)) {
  try {
    if (const auto text = file_.ReadBackup()) backup_ = ReadTexts(*text);
  } catch (const std::exception&) {  // Read finds that too, if it needs the backup
  }
  file_.Read([this](const std::string& text) {
    TextMap records = ReadTexts(text);
    if (records.empty()) throw std::runtime_error("no records");
    for (auto& [name, json] : backup_)
      if (!records.Has(name)) throw std::runtime_error("a record is missing");
    kept_ = std::move(records);
  });
  // All are read now, so that a copy that is set aside holds everything as it was.
  std::map<std::string, const Kind*> kinds;
  // Two kinds of one name would share an entry in records_, and Find would cast the object of one
  // to the type of the other.
  for (auto* kind = Kind::first; kind; kind = kind->next)
    if (!kinds.emplace(kind->name(), kind).second)
      throw std::logic_error("two kinds of records are called " + kind->name());
  // Goes over a copy, since Load may set or erase entries of kept_.
  for (auto& [name, json] : TextMap(kept_)) {
    const auto kind = kinds.find(name);
    if (kind != kinds.end())
      records_[name] = {Load(name, *kind->second), kind->second};
    else
      engine::LogLeftOut({name});
  }
}

std::shared_ptr<void> Player::Load(const std::string& name, const Kind& kind) {
  struct Reading {
    std::shared_ptr<void> value;
    engine::LeftOut left_out;
    bool Whole() const { return value && left_out.empty(); }
  };
  const auto read = [&](const std::string* json) {
    Reading r;
    try {
      r.value = kind.read(json, r.left_out);
    } catch (const std::exception&) {
      engine::LogCurrentException("local server, stored record " + name);
    }
    return r;
  };
  // For a name that is not kept this passes null, which gives an empty but whole record, so the
  // backup is not asked.
  const Reading stored = read(Kept(name));
  if (stored.Whole()) return stored.value;

  const std::string* older = backup_.Find(name);
  const Reading restored = older ? read(older) : Reading();
  // What the backup cannot say either is no damage: another version has written it.
  if (stored.value && !restored.Whole()) {
    engine::LogLeftOut(stored.left_out);
    if (!std::exchange(set_aside_, true)) file_.KeepAside(Object(kept_));
    kept_.Set(name, kind.write(stored.value.get()));
    Write();
    return stored.value;
  }
  // The first copy holds all damaged records; another is needed only to report a loss.
  if (!std::exchange(set_aside_, true) || !restored.value)
    file_.ReportDamage(Object(kept_), restored.value != nullptr);
  if (restored.value)
    kept_.Set(name, *older);
  else
    kept_.Erase(name);
  Write();
  return restored.value ? restored.value : read(nullptr).value;
}

bool Player::Write() { return KeepFile(file_, Object(kept_), "local server:"); }

void Player::Erase() {
  records_.clear();
  erased_ = true;
  welcomed = false;
}

// Handlers that only read may call Change() as well, so what the records hold decides.
bool Player::Changed() const {
  // A marked record whose JSON equals the kept text does not count; one without a kept text does,
  // even when it is empty.
  return erased_ || std::ranges::any_of(records_, [this](auto& entry) {
           const auto& [name, record] = entry;
           const std::string* old = kept_.Find(name);
           return record.changed && !(old && *old == record.kind->write(record.value.get()));
         });
}

bool Player::Commit(bool or_later) {
  if (!erased_ && std::ranges::none_of(records_, [](auto& entry) { return entry.second.changed; }))
    return false;
  const TextMap before = kept_;
  bool differs = erased_;
  if (erased_) kept_.clear();
  for (auto& [name, record] : records_) {
    if (!record.changed) continue;
    const std::string text = record.kind->write(record.value.get());
    const std::string* old = kept_.Find(name);
    if (old && *old == text) continue;
    kept_.Set(name, text);
    differs = true;
  }
  // When this throws, the flags and erased_ are still set, so the caller can roll back or commit
  // again. With or_later kept_ holds the new JSON, and the next successful write saves it, as each
  // write contains all of kept_.
  if (differs && !Write() && !or_later) {
    kept_ = before;
    throw std::runtime_error("the player cannot be saved");
  }
  if (std::exchange(erased_, false)) {  // what is deleted must not be restored
    backup_.clear();
    file_.DropBackup();
  }
  for (auto& [name, record] : records_) record.changed = false;
  return differs;
}

void Player::Rewrite(const std::function<std::string(const std::string& json)>& how) {
  if (Changed()) throw std::logic_error("records are being changed");
  // The decoded objects would still show the old JSON. The new one reaches the file with the next
  // write.
  records_.clear();
  for (auto& [name, json] : TextMap(kept_)) kept_.Set(name, how(json));
}

// After Erase the objects were made from nothing, so all of them go. References from Get or Change
// to a dropped object end here.
void Player::Rollback() {
  if (std::exchange(erased_, false)) records_.clear();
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
