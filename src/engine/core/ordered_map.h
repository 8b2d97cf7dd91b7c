#pragma once
// A small map that keeps insertion order, in which rewards, prices and table cells are read. Lookup is
// linear.
#include <algorithm>
#include <cstdint>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

namespace engine {

template <class K, class V>
class OrderedMap {
 public:
  using Entry = std::pair<K, V>;
  OrderedMap() = default;
  OrderedMap(std::initializer_list<Entry> all) {
    for (auto& [k, v] : all) Set(k, v);
  }

  const V* Find(const K& key) const {  // null when absent
    for (auto& e : entries_)
      if (e.first == key) return &e.second;
    return nullptr;
  }
  V* Find(const K& key) { return const_cast<V*>(std::as_const(*this).Find(key)); }
  bool Has(const K& key) const { return Find(key); }
  V Get(const K& key, V otherwise = {}) const {
    auto* v = Find(key);
    return v ? *v : otherwise;
  }
  V& operator[](const K& key) {
    if (auto* v = Find(key)) return *v;
    return entries_.emplace_back(key, V{}).second;
  }
  void Set(const K& key, V value) { (*this)[key] = std::move(value); }  // an existing key keeps its position
  void Add(const K& key, V more) { (*this)[key] += more; }              // sums up rewards and prices
  bool Erase(const K& key) {
    return std::erase_if(entries_, [&](auto& e) { return e.first == key; }) > 0;
  }

  // By index; these throw when out of range.
  const Entry& At(size_t i) const { return entries_.at(i); }
  const Entry& First() const { return entries_.at(0); }
  const Entry& Last() const { return entries_.at(entries_.size() - 1); }

  size_t size() const { return entries_.size(); }
  bool empty() const { return entries_.empty(); }
  void clear() { entries_.clear(); }
  auto begin() const { return entries_.begin(); }
  auto end() const { return entries_.end(); }
  auto begin() { return entries_.begin(); }
  auto end() { return entries_.end(); }
  bool operator==(const OrderedMap&) const = default;

  // For parsers that check for duplicate keys themselves.
  Entry& Append() { return entries_.emplace_back(); }
  void RemoveLast() { entries_.pop_back(); }

 private:
  std::vector<Entry> entries_;
};

}  // namespace engine

using IntList = std::vector<int32_t>;
using LongList = std::vector<int64_t>;
using FloatList = std::vector<float>;
using StringList = std::vector<std::string>;
using IntMap = engine::OrderedMap<int32_t, int32_t>;
using IntFloatMap = engine::OrderedMap<int32_t, float>;
using IntStringMap = engine::OrderedMap<int32_t, std::string>;
using StringIntMap = engine::OrderedMap<std::string, int32_t>;
using FloatIntMap = engine::OrderedMap<float, int32_t>;
using TextMap = engine::OrderedMap<std::string, std::string>;
