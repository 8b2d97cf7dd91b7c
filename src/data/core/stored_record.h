#pragma once
// A record that the game itself keeps on the game server, whole, under a key of its own:
//
//   StoredRecord<GuideDataObject> guideData{"ClientGuide"};
//   guideData->guideIds.push_back(id);
//   guideData.Save();
//
// The login reads it, see user_storage.cpp. Its fields are stored under their names: a renamed field is lost.
#include "data/core/global.h"

class StoredObject : Resettable, public Living {
 public:
  void Save();  // one write at a time; what changes meanwhile is written after it
  void Read(const std::string& json);

 protected:
  StoredObject(std::string key, const engine::Type& type, void* value)
      : key_(std::move(key)), type_(type), value_(value) {}
  void Reset() override;

 private:
  Task<> Write();
  virtual void Empty() = 0;

  const std::string key_;
  const engine::Type& type_;
  void* const value_;
  bool writing_ = false, changed_ = false;
};

template <class T>
class StoredRecord : public StoredObject {
 public:
  explicit StoredRecord(std::string key) : StoredObject(std::move(key), engine::TypeOf<T>(), &value_) {}
  T& operator*() { return value_; }
  T* operator->() { return &value_; }
  const T& operator*() const { return value_; }
  const T* operator->() const { return &value_; }

 private:
  void Empty() override { value_ = {}; }
  T value_;
};
