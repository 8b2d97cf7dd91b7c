#pragma once
// What the server has just granted, and who shows it: the award pop-up, unless somebody asks to do it
// himself.
//
//   auto rewards = Global<Rewards>().Hold();
//   auto answer = co_await Ask<…>(…);
//   if (!answer) co_return;                     // lets go, however it ends
//   co_await Animation();
//   Show(rewards.Take(row->Content2));          // what has come, else what the table promises
//
// A screen or a battle keeps its HeldRewards as a member. Of several the youngest gets what comes. What a
// holder has not taken when he lets go appears in the pop-up, which waits for the end of a fight.
#include "data/core/global.h"
#include "framework/action.h"
#include "util/just_now.h"

class HeldRewards {
 public:
  IntMap Take(const IntMap& otherwise = {});  // item id → count

 private:
  friend class Rewards;
  std::shared_ptr<IntMap> kept_;
};

class Rewards : public Feature {
 public:
  [[nodiscard]] HeldRewards Hold();

  // Opens the award pop-up, or adds to the open one. Nothing opens for nothing; then `closed` is called at
  // once.
  void ShowUIAward(const IntMap& rewards, Action<> closed = {});

  bool BeingShown() const;  // something is on its way to the player: held, in the pop-up or flying

  Event<> RewardCloseEvent;  // the award pop-up has closed, whoever opened it
  void Closed();             // the pop-up itself calls this
  // A moment ago. The finger of a player who goes on claiming then still lies where "Claim" was: what has
  // taken its place must not lead him away.
  bool JustClosed() const { return bool(closed_); }

  void RewardNotice(const std::string& json);  // the server's message
  void ShowWaiting();                          // in every frame

 private:
  void LetGo();
  JustNow closed_;
  PerLogin<std::vector<std::shared_ptr<IntMap>>> held_;  // those of holders that are gone are only ours
  PerLogin<IntMap> waiting_;
};

// Shows the award pop-up and returns when the player has closed it; at once for no rewards.
Task<> ShowAward(IntMap rewards);

namespace Utils::UIParameter {
struct UIAwardAnimation {
  IntList itemlist;  // ids of items; only currencies fly, to their places in the top bar
};
struct UIAward {
  IntMap itemlist;         // item id → count, in the order in which they appear
  Action<> callBackEvent;  // the pop-up has closed
};
}  // namespace Utils::UIParameter
