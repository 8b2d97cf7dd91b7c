#pragma once
// All that the server keeps of one player: records, one of each type, in one file that is replaced in one
// step. A record is a server message, a described struct of the server's own, or Pieces of messages. A struct
// may have `bool Valid() const`; a stored one that is not valid counts as damaged.
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "engine/core/describe.h"
#include "engine/services/saved_file.h"
#include "protocol/messages.h"

namespace localserver {

// Many messages of a kind by their own id: equipment, chips, mails.
template <class M>
struct Pieces {
  std::map<std::string, M> all;
};

class Player {
 public:
  explicit Player(std::string path);  // "" keeps nothing

  // Empty when nothing was ever kept. Holds until the call has ended.
  template <class T>
  const T& Get() {
    return *static_cast<T*>(Find<T>().value.get());
  }
  template <class T>
  T& Change() {
    Record& r = Find<T>();
    r.changed = true;
    return *static_cast<T*>(r.value.get());
  }
  template <class T>
  bool Has() {
    return Find<T>().changed || Kept(NameOfRecord<T>());
  }

  // The record to give its first values, if it is not there yet.
  template <class T>
  T* New() {
    return Has<T>() ? nullptr : &Change<T>();
  }

  bool welcomed = false;  // in this run

  void Erase();          // deletes all records
  bool Changed() const;  // since the last commit
  // Writes what has changed. When that fails, a full disk for instance, it throws, and all stays uncommitted;
  // with `or_later` it is written by the next commit that succeeds. Returns whether anything has changed.
  bool Commit(bool or_later = false);
  void Rollback();  // takes back what has changed since
  // Replaces the JSON of every record. Nothing may be uncommitted.
  void Rewrite(const std::function<std::string(const std::string& json)>& how);

 private:
  struct Record {
    std::shared_ptr<void> value;
    std::string (*write)(const void*) = nullptr;
    bool changed = false;
  };
  template <class T>
  static constexpr bool kIsMessage = std::is_base_of_v<google::protobuf::Message, T>;

  template <class T>
  struct Form {
    static std::string Name() {
      if constexpr (kIsMessage<T>)
        return T().GetTypeName();
      else
        return engine::ShortName(typeid(T));
    }
    static void Read(const std::string& json, T& to) {
      if constexpr (kIsMessage<T>)
        ReadMessage(to, json);
      else
        engine::ReadRecord(json, to);
      if constexpr (requires { to.Valid(); })
        if (!to.Valid()) throw std::runtime_error("holds impossible values");
    }
    static std::string Write(const void* from) {
      if constexpr (kIsMessage<T>)
        return ToJson(*static_cast<const T*>(from));
      else
        return engine::WriteRecord(*static_cast<const T*>(from));
    }
  };
  template <class M>
  struct Form<Pieces<M>> {
    static std::string Name() { return "all " + Form<M>::Name(); }
    static void Read(const std::string& json, Pieces<M>& to) {
      for (auto& [id, text] : Members(json)) Form<M>::Read(text, to.all[id]);
    }
    static std::string Write(const void* from) {
      TextMap members;
      for (auto& [id, piece] : static_cast<const Pieces<M>*>(from)->all)
        members.Append() = {id, ToJson(piece)};
      return Object(members);
    }
  };
  template <class T>
  static const std::string& NameOfRecord() {
    static const std::string name = Form<T>::Name();
    return name;
  }

  template <class T>
  Record& Find() {
    const std::string& name = NameOfRecord<T>();
    Record& r = records_[name];
    if (r.value && r.write != &Form<T>::Write)
      throw std::logic_error("two kinds of records are called " + name);
    if (r.value) return r;
    auto value = Load(name, [](const std::string* json) -> std::shared_ptr<void> {
      auto made = std::make_shared<T>();
      if (json) Form<T>::Read(*json, *made);
      return made;
    });
    r = {value, &Form<T>::Write, false};
    return r;
  }

  const std::string* Kept(const std::string& name) const { return erased_ ? nullptr : kept_.Find(name); }
  // Parses the stored record; if it is damaged, the backup's; else makes an empty one, from null.
  std::shared_ptr<void> Load(const std::string& name,
                             std::shared_ptr<void> (*parse)(const std::string* json));
  bool Write();  // false: it is not saved
  static TextMap Members(const std::string& json);
  static std::string Object(const TextMap& members);  // the values are JSON

  engine::SavedFile file_;
  bool set_aside_ = false;  // in this run
  bool erased_ = false;     // since the last commit
  TextMap kept_;            // by record name, as JSON
  TextMap backup_;          // the same from the backup, as it was at the start
  std::map<std::string, Record> records_;
};

}  // namespace localserver
