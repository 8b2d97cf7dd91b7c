#pragma once
// What the handlers that raise, merge or hand out the player's belongings have in common.
#include <optional>
#include <set>

#include "data/equipment/equip_rules.h"
#include "localserver/checks.h"

namespace localserver {

// Spends the price of one step up. An empty price means the top level: TimesMaxLimit.
void PayStep(CallContext& call, const std::optional<IntMap>& price, const std::string& reason);

// Raises each of `levels` by one step, or refuses. With `repeat` it instead goes on, lowest level first,
// while the player can pay, and refuses only if nothing could be raised. Returns the number of steps.
int32_t RaiseLevels(CallContext& call, IntList& levels, const StepPrice& price, bool repeat,
                    const std::string& reason);

// Refuses a list that names something twice.
template <class List>
void RequireDistinct(const List& list) {
  Require(std::ssize(std::set(list.begin(), list.end())) == std::ssize(list));
}

StringList ParseList(const std::string& json);  // a JSON array; anything else is BadInput

// Refuses a grant of more pieces than any reward could mean, before they fill the save file.
void RequirePieceCount(int32_t count);

// A uid that `taken` does not hold. It is too long to be mistaken for an item id.
template <class Map>
std::string NewUid(CallContext& call, const Map& taken) {
  for (;;) {
    std::string uid = std::to_string(call.random.Next() >> 2 | uint64_t(1) << 62);
    if (!taken.contains(uid)) return uid;
  }
}

// Pushes {"content": content, "sence": reason}.
void PushWithReason(CallContext& call, proto::consts::GameNoticeCode code, const std::string& content,
                    const std::string& reason);

}  // namespace localserver
