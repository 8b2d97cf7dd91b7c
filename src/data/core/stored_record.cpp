#include "data/core/stored_record.h"

#include "data/core/ask.h"
#include "data/core/server_connection.h"
#include "engine/core/stored.h"
#include "engine/services/settings.h"
#include "util/debugger.h"

namespace {

// Kept on this device until the server has it. It counts only while the server still has what it replaces, or
// what was on the way there: the player may have gone on with another device.
struct Change {
  std::string from, sent, to;
  DESCRIBE(from, sent, to)
};

}  // namespace

std::string StoredObject::SlotOnDevice() const {
  return "Unwritten " + key_ + " " + Global<ServerConnection>().current.Account.User.Id;
}

void StoredObject::Read(const std::string& json) {
  read_ = true;
  Change last;
  auto& device = App::State<engine::Secrets>();
  if (device.Has(SlotOnDevice())) engine::ReadRecord(device.Get(SlotOnDevice(), ""), last);
  device.Remove(SlotOnDevice());
  on_server_ = json;
  const bool unwritten = !last.to.empty() && (last.from == json || (last.sent == json && !json.empty()));
  try {
    if (unwritten || !json.empty()) engine::ReadStored(type_, value_, unwritten ? last.to : json);
  } catch (const std::exception&) {
    Empty();
    throw;
  }
  if (unwritten) Save();
}

void StoredObject::Save() {
  if (!read_ || *Global<ServerConnection>().erasing) return;
  changed_ = true;
  if (writing_)
    KeepOnDevice();
  else
    Spawn(Write());
}

void StoredObject::KeepOnDevice() const {
  auto& device = App::State<engine::Secrets>();
  device.Set(SlotOnDevice(),
             engine::WriteRecord(Change{on_server_, sent_, engine::WriteJson(type_, value_)}));
  device.Save();
}

void StoredObject::WriteLost() {
  if (changed_) Save();
}

Task<> StoredObject::Write() {
  writing_ = true;
  bool lost = false;
  while (!lost && !*Global<ServerConnection>().erasing && std::exchange(changed_, false)) {
    const std::string value = sent_ = engine::WriteJson(type_, value_);
    KeepOnDevice();
    std::exception_ptr failure;
    try {
      const GameConnection to = Global<ServerConnection>().current;
      if (!to.Session)
        throw gameserver::Failure(gameserver::Failure::NoSession, "it is written when there is one");
      const std::string done = co_await to.Client->WriteStorage(to.Session, {{"user", key_, value, 1, 1}});
      on_server_ = value;
      Utils::Debugger::Log("Ret Save " + key_ + ":" + value + " => " + done);
    } catch (const gameserver::Failure& f) {
      lost = !RefusedByRule(f);
      failure = std::current_exception();
    } catch (const std::exception&) {
      failure = std::current_exception();
    }
    if (!lost) App::State<engine::Secrets>().Remove(SlotOnDevice());
    // Without the value: failures are sent in reports, and some records know the device.
    if (failure) ProcessServerException({"Save " + key_, key_}, failure);
  }
  writing_ = false;
  if (!lost) co_return;
  changed_ = true;
  Global<ServerConnection>().Renewed.Add(this, &StoredObject::WriteLost);
}

void StoredObject::Reset() {
  EndLife();  // the writes of the player before
  read_ = writing_ = changed_ = false;
  on_server_.clear();
  sent_.clear();
  Empty();
}
