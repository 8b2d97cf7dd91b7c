#include "data/core/stored_record.h"

#include "data/core/ask.h"
#include "data/core/server_connection.h"
#include "util/debugger.h"

void StoredObject::Read(const std::string& json) {
  try {
    engine::ReadJson(type_, value_, json);
  } catch (const std::exception&) {
    Empty();
    throw;
  }
}

void StoredObject::Save() {
  changed_ = true;
  if (!writing_) Spawn(Write());
}

void StoredObject::WriteLost() {
  if (changed_) Save();
}

Task<> StoredObject::Write() {
  writing_ = true;
  bool lost = false;
  while (!lost && std::exchange(changed_, false)) {
    const std::string value = engine::WriteJson(type_, value_);
    std::exception_ptr failure;
    try {
      const GameConnection to = Global<ServerConnection>().current;
      if (!to.Session)
        throw gameserver::Failure(gameserver::Failure::NoSession, "it is written when there is one");
      const std::string done = co_await to.Client->WriteStorage(to.Session, {{"user", key_, value, 1, 1}});
      Utils::Debugger::Log("Ret Save " + key_ + ":" + value + " => " + done);
    } catch (const gameserver::Failure& f) {
      lost = f.kind != gameserver::Failure::Refused;
      failure = std::current_exception();
    } catch (const std::exception&) {
      failure = std::current_exception();
    }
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
  writing_ = changed_ = false;
  Empty();
}
