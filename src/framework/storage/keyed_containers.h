#pragma once
// Unused: nothing in the game calls it.
// Keyed containers for shared player data. Like SingleDataContainer, they record each change under the stored
// type's name, for the batched change event (data_changes.h).
#include <map>

#include "framework/storage/data_changes.h"
#include "util/table.h"

template <class Key, class T>
class KeyedContainer {
 public:
  using Pointer = std::shared_ptr<T>;

  void UpdateData(const Key& key, Pointer data) { Record(datas_[key] = std::move(data)); }
  void UpdateData() { Record({}); }  // announces a change made in place
  void Clear() { datas_.clear(); }   // records nothing

  bool HasData(const Key& key) const { return datas_.contains(key); }
  Pointer GetData(const Key& key) const { return HasData(key) ? datas_.at(key) : nullptr; }
  template <class F>
  std::vector<Pointer> FindData(F filter) const {
    std::vector<Pointer> found;
    for (auto& [key, data] : datas_)
      if (data && filter(*data)) found.push_back(data);
    return found;
  }

  // ---- Unused: nothing in the game calls these
  void RemoveData(const Key& key) {  // records what is left, also when there was no such key
    datas_.erase(key);
    Record(datas_);
  }
  const std::map<Key, Pointer>& GetAllDatasDictionary() const { return datas_; }
  std::vector<Key> GetKeys() const {
    std::vector<Key> keys;
    for (auto& entry : datas_) keys.push_back(entry.first);
    return keys;
  }
  std::vector<Pointer> GetAllDatas() const {
    return FindData([](const T&) { return true; });
  }

 private:
  static void Record(std::any change) {
    DataContainerUpdateEventManager::AddEvent(engine::ShortName(typeid(T)), std::move(change));
  }
  std::map<Key, Pointer> datas_;
};

template <class T>
using KeyValueContainer = KeyedContainer<int64_t, T>;
template <class T>
using StringKeyValueContainer = KeyedContainer<std::string, T>;

// Server messages by key, each bound to the table row that its static_id() names.
template <class Message, class TableRow>
class DataBindingContainer {
 public:
  struct DataBindingItem {
    Message PbData;
    Row<TableRow> StaticData;
  };

  // A new key whose row does not exist is logged and not stored. A known key keeps its row.
  void UpdateData(int64_t key, const Message& data) {
    const Row<TableRow> row =
        HasData(key) ? GetStaticData(key) : Utils::Table::Load<TableRow>(data.static_id());
    if (!row)
      return LogError("策划 严重错误 表id 不存在 已入库:" + std::to_string(data.static_id()) +
                      "  table:" + engine::ShortName(typeid(TableRow)));
    datas_[key] = {data, row};
    Record(data);
  }
  void UpdateData() { Record({}); }
  void Clear() { datas_.clear(); }  // records nothing

  // The look-ups return null for an unknown key or id.
  bool HasData(int64_t key) const { return datas_.contains(key); }
  const DataBindingItem* GetData(int64_t key) const { return HasData(key) ? &datas_.at(key) : nullptr; }
  Row<TableRow> GetStaticData(int64_t key) const {
    return HasData(key) ? datas_.at(key).StaticData : Row<TableRow>();
  }
  template <class F>
  std::vector<DataBindingItem> FindData(F filter) const {
    std::vector<DataBindingItem> found;
    for (auto& [key, item] : datas_)
      if (filter(item)) found.push_back(item);
    return found;
  }

  // ---- Unused: nothing in the game calls these
  void DeleteData(int64_t key) {
    if (datas_.erase(key)) Record({});
  }
  const Message* GetPbData(int64_t key) const { return HasData(key) ? &datas_.at(key).PbData : nullptr; }
  int64_t GetIdByStaticId(int32_t staticId) const {  // -1 when there is none
    for (auto& [key, item] : datas_)
      if (item.StaticData->Id == staticId) return key;
    return -1;
  }
  const DataBindingItem* GetDataByStaticId(int32_t id) const { return GetData(GetIdByStaticId(id)); }
  const Message* GetPbDataByStaticId(int32_t id) const { return GetPbData(GetIdByStaticId(id)); }
  std::vector<DataBindingItem> GetAllDatas() const {
    return FindData([](const DataBindingItem&) { return true; });
  }

 private:
  static void Record(std::any change) {
    DataContainerUpdateEventManager::AddEvent(engine::ShortName(typeid(Message)), std::move(change));
  }
  std::map<int64_t, DataBindingItem> datas_;
};
