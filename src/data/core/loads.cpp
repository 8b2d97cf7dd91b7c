#include "data/core/loads.h"

#include "data/core/server_connection.h"

void Loads::Add(AnswerReader read, bool awaited) {
  Read& entry = (*reads_)[KeyOf(read.call)];
  entry.reader = std::move(read);
  entry.awaited = awaited;
}

Task<bool> Loads::Load(AnswerReader read) {
  const std::string key = KeyOf(read.call);
  const bool overlay = read.call.overlay;
  (*reads_)[key].reader = std::move(read);
  return Ask(key, overlay);
}

Task<bool> Loads::Ask(std::string key, bool overlay) {
  if (!reads_->Has(key)) co_return false;
  AnswerReader read = reads_->Find(key)->reader;
  read.call.overlay = overlay;
  std::exception_ptr failure;
  bool refused = false;
  try {
    co_await AskAndReadOrThrow(read);
  } catch (const std::exception& e) {
    refused = RefusedByRule(e);
    failure = std::current_exception();
  }
  if (refused && !overlay)
    LogInfo("no longer read: " + key);
  else if (failure)
    ProcessServerException(read.call, failure);
  if (refused) reads_->Erase(key);
  if (failure)
    Missed(read.call);
  else if (Read* entry = reads_->Find(key))
    entry->lost = false;
  co_return !failure;
}

void Loads::Missed(const Call& call) {
  Read* entry = reads_->Find(KeyOf(call));
  if (!entry) return;
  entry->lost = true;
  if (!std::exchange(entry->repeating, true)) Spawn(Repeat(KeyOf(call)));
}

Task<> Loads::Repeat(std::string key) {
  const auto isLost = [&] { return reads_->Has(key) && reads_->Find(key)->lost; };
  for (double pause = kFirstPause; isLost(); pause = Longer(pause)) {
    co_await RealDelay(pause);
    const bool answered = isLost() && co_await Ask(key, false);
    if (answered) Spawn(TellSoon());
  }
  if (Read* entry = reads_->Find(key)) entry->repeating = false;
}

// Once for all that arrive together.
Task<> Loads::TellSoon() {
  if (std::exchange(*telling_, true)) co_return;
  co_await RealDelay(1);
  *telling_ = false;
  Global<ServerConnection>().Renewed.Raise();
}

Task<> Loads::ReadAll() {
  std::vector<std::string> keys;
  for (const auto& [key, read] : *reads_) keys.push_back(key);
  std::vector<Task<bool>> reading;
  for (const std::string& key : keys) {
    const bool awaited = reads_->Has(key) && reads_->Find(key)->awaited;
    reading.push_back(Ask(key, false));
    while (awaited && !reading.back().Done()) co_await NextStep();
  }
  for (const Task<bool>& each : reading) co_await each;
}
