#pragma once
// Server messages in and out of JSON, and the few things that everyone does with them. The messages stand in
// the .proto files beside this one; their headers are heavy, so include them in sources only ("user.pb.h").
// Accessors are lower case: the field mapInfo is read with mapinfo().
#include <algorithm>
#include <cstdint>
#include <limits>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace google::protobuf {
class Message;
class EnumDescriptor;
template <typename E>
const EnumDescriptor* GetEnumDescriptor();
}  // namespace google::protobuf

// Strict: throws with message and member when the text has anything that the message does not know.
void ReadMessage(google::protobuf::Message& to, std::string_view json);
template <class M>
M FromJson(std::string_view json) {
  M m;
  ReadMessage(m, json);
  return m;
}

// Leaves out what is at its default; fields by number, maps by ascending key.
std::string ToJson(const google::protobuf::Message& message);

// Ascending; decimal texts count as numbers and come first.
bool KeyBefore(std::string_view a, std::string_view b);
inline bool KeyBefore(int64_t a, int64_t b) { return a < b; }

// Walks a map by ascending key: for (auto& [id, role] : InOrder(list.list())). Its own order changes from run
// to run. The message must stay where it is meanwhile.
template <class Map>
class InOrder {
  using Entry =
      std::conditional_t<std::is_const_v<Map>, const typename Map::value_type, typename Map::value_type>;

 public:
  explicit InOrder(Map& map) {
    for (auto& e : map) entries_.push_back(&e);
    std::sort(entries_.begin(), entries_.end(),
              [](Entry* a, Entry* b) { return KeyBefore(a->first, b->first); });
  }
  struct Place {
    Entry* const* at;
    Entry& operator*() const { return **at; }
    Place& operator++() { return ++at, *this; }
    bool operator==(const Place&) const = default;
  };
  Place begin() const { return {entries_.data()}; }
  Place end() const { return {entries_.data() + entries_.size()}; }

 private:
  std::vector<Entry*> entries_;
};

// The value, or none.
template <class Map>
auto Find(Map& map, const typename Map::key_type& key) -> decltype(&map.find(key)->second) {
  auto it = map.find(key);
  return it == map.end() ? nullptr : &it->second;
}

// Adds to what a map holds already: lists of items may name one twice.
template <class Map>
void AddTo(Map& map, const typename Map::key_type& key, int64_t count) {
  using Count = typename Map::mapped_type;
  int64_t sum;
  if (__builtin_add_overflow(int64_t(map[key]), count, &sum)) sum = count > 0 ? INT64_MAX : INT64_MIN;
  map[key] =
      Count(std::clamp<int64_t>(sum, std::numeric_limits<Count>::min(), std::numeric_limits<Count>::max()));
}

// Replaces a record by the one of its kind that the answer carries. False, and the record stays as it is,
// when the answer has none.
bool TakeRecord(const google::protobuf::Message& answer, google::protobuf::Message& held);

// Whether something bought still runs. That it is on record says that it was bought, whatever the clock says;
// only its end is compared. 0: it has none.
inline bool StillRuns(int64_t end_time, int64_t now) { return end_time == 0 || now < end_time; }

// An enumeration's value as analytics names it: ROLE_CHANGESKIN is "RoleChangeskin". Digits when it has no
// name.
std::string CodeName(const google::protobuf::EnumDescriptor& type, int value);
template <class E>
std::string CodeName(E value) {
  return CodeName(*google::protobuf::GetEnumDescriptor<E>(), int(value));
}
