#pragma once
// A struct that the client saves on the game server as one storage object:
//
//   StoredRecord<GuideDataObject> guideData{"ClientGuide"};
//   guideData->guideIds.push_back(id);
//   guideData.Save();
//
// It is loaded at login (app/hub/user_storage.cpp). Fields are stored by name, so renaming one loses its
// data.
#include "data/core/global.h"

class StoredObject : Resettable, public Living {
 public:
  // One write at a time; changes made meanwhile are written next. What gets no answer is written again when
  // the line is back, or at the next login when the game was closed before. While a login has not read the
  // record yet, nothing is written: it would replace all that the server has.
  void Save();
  void Read(const std::string& json);  // what the server has

 protected:
  StoredObject(std::string key, const engine::Type& type, void* value)
      : key_(std::move(key)), type_(type), value_(value) {}
  void Reset() override;

 private:
  Task<> Write();
  void WriteLost();
  void KeepOnDevice() const;
  std::string SlotOnDevice() const;
  virtual void Empty() = 0;

  const std::string key_;
  const engine::Type& type_;
  void* const value_;
  std::string on_server_, sent_;  // as far as is known; the last value on the way there
  bool read_ = false, writing_ = false, changed_ = false;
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
