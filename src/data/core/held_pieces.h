#pragma once
// The player's pieces of one kind (equipment, accessories, chips) by uid, in the order in which they came. A
// piece that is replaced keeps its position; whoever holds the old one can go on reading it.
#include <functional>
#include <map>
#include <memory>
#include <set>

#include "data/core/global.h"
#include "engine/core/ordered_map.h"

template <class T>
class HeldPieces : Resettable {
 public:
  using Ptr = Shared<T>;
  using Map = engine::OrderedMap<std::string, Ptr>;

  const Map& All() const { return all_; }
  Ptr Find(const std::string& uid) const { return all_.Get(uid); }  // may be null

  template <class Test>
  std::vector<Ptr> Where(Test test) const {
    std::vector<Ptr> found;
    for (const auto& [uid, piece] : all_)
      if (std::invoke(test, *piece)) found.push_back(piece);
    return found;
  }
  std::vector<Ptr> List() const {
    return Where([](const T&) { return true; });
  }
  template <class Test>
  Ptr First(Test test) const {  // may be null
    for (const auto& [uid, piece] : all_)
      if (std::invoke(test, *piece)) return piece;
    return nullptr;
  }

  void Put(const std::string& uid, Ptr piece) {
    changed_.insert(uid);
    all_.Set(uid, std::move(piece));
  }
  bool Remove(const std::string& uid) {
    changed_.insert(uid);
    return all_.Erase(uid);
  }
  // Pieces with equal keys keep their order.
  template <class Key>
  void SortBy(Key key) {
    std::multimap<std::invoke_result_t<Key, const T&>, typename Map::Entry> sorted;
    for (auto& entry : all_) sorted.emplace(key(*entry.second), entry);
    all_.clear();
    for (auto& [rank, entry] : sorted) all_.Append() = std::move(entry);
  }

  // Reading the stored pieces takes several calls. What was put or removed in the meantime is newer than what
  // was read, and wins.
  void BeginRead() { changed_.clear(); }
  void EndRead(Map stored) {
    for (const auto& uid : changed_)
      if (!all_.Has(uid)) stored.Erase(uid);
    for (const auto& [uid, piece] : all_)
      if (changed_.contains(uid)) stored.Set(uid, piece);
    all_ = std::move(stored);
  }

 private:
  void Reset() override {
    all_.clear();
    changed_.clear();
  }

  Map all_;
  std::set<std::string> changed_;  // since BeginRead
};
