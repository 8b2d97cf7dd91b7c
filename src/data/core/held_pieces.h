#pragma once
// Cached records of one kind by uid, such as pieces of equipment. A pushed piece of level 0 is removed.
#include <map>

#include "data/core/global.h"
#include "protocol/messages.h"

template <class M>
class HeldPieces : Resettable {
 public:
  using Map = std::map<std::string, std::shared_ptr<const M>>;
  const Map& All() const { return all_; }
  std::shared_ptr<const M> Find(const std::string& uid) const {  // null if unknown
    auto it = all_.find(uid);
    return it == all_.end() ? nullptr : it->second;
  }

  void Take(const M& piece) {  // from a push
    if (piece.lvl() == 0)
      all_.erase(piece.uid());
    else
      all_[piece.uid()] = std::make_shared<M>(piece);
    Changed.Raise();
  }
  void Replace(Map all) {
    all_ = std::move(all);
    Changed.Raise();
  }
  Event<> Changed;

 private:
  void Reset() override { all_.clear(); }
  Map all_;
};
