#pragma once
// Reads the player's records, and keeps them true: what has been read once is read again after a lost line,
// after a call without an answer, and at midnight.
//
//   return LoadInto({"rpc_recruit", "", true}, GameRecruitInfo);
//
// Never for a call that changes something. A read that got no answer is made again later, and screens are
// told by ServerConnection::Renewed; one that a rule refuses is forgotten, because what it asked for is over.
#include "data/core/ask.h"
#include "data/core/held.h"

class Loads : public Feature {
 public:
  // Real seconds before the game asks again by itself for what got no answer. They double, up to the longest.
  static constexpr double kFirstPause = 60, kLongestPause = 600;
  static double Longer(double pause) { return std::min(pause * 2, kLongestPause); }

  Task<bool> Load(AnswerReader read);  // returns whether it was answered
  bool Has(const Call& call) const { return reads_->Has(KeyOf(call)); }

  // Adds a read that the login makes by itself. With `awaited` the later ones need it.
  void Add(AnswerReader read, bool awaited);
  void Missed(const Call& call);  // such a read got no answer: it is made again later
  Task<> ReadAll();               // in the order in which they were added; by itself, so without the overlay

 private:
  struct Read {
    AnswerReader reader;
    bool awaited = false;
    bool lost = false, repeating = false;  // the last answer did not come; Repeat() runs
  };
  static std::string KeyOf(const Call& call) { return call.id + " " + call.payload.text; }
  Task<bool> Ask(std::string key, bool overlay);
  Task<> Repeat(std::string key);
  Task<> TellSoon();

  PerLogin<engine::OrderedMap<std::string, Read>> reads_;
  PerLogin<bool> telling_{false};
};

inline Task<bool> Load(Call call, std::function<void(const std::string&)> store) {
  return Global<Loads>().Load({std::move(call), std::move(store)});
}
// Into a feature's record. The answer is the record, or carries it.
template <class Answer = void, class M>
Task<bool> LoadInto(Call call, Held<M>& record) {
  using Sent = std::conditional_t<std::is_void_v<Answer>, M, Answer>;
  return Load(std::move(call), [&record](const std::string& json) { record.Store(FromJson<Sent>(json)); });
}
