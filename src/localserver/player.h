#pragma once
// All that the server keeps of one player: records, one of each type, in one file that is replaced in one
// step. A record is a server message, a described struct of the server's own, or Pieces of messages. A struct
// may have `bool Valid() const`; a stored one that is not valid counts as damaged. One that is renamed keeps
// its data with `static constexpr auto kStoredAs = "OldName";`.
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "engine/core/describe.h"
#include "engine/services/saved_file.h"
#include "protocol/messages.h"
#include "protocol/stored_messages.h"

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
  void Rollback();  // discards all changes since the last Commit()
  // Replaces the JSON of every record. Nothing may be uncommitted.
  void Rewrite(const std::function<std::string(const std::string& json)>& how);

 private:
  // A type of records. All that the program uses are in a list, which is made before it starts.
  struct Kind {
    std::string (*name)();
    std::shared_ptr<void> (*read)(const std::string* json, engine::LeftOut& left_out);  // null: an empty one
    std::string (*write)(const void*);
    const Kind* next = std::exchange(first, this);
    static inline const Kind* first = nullptr;
  };
  struct Record {
    std::shared_ptr<void> value;
    const Kind* kind = nullptr;
    bool changed = false;
  };
  template <class T>
  static constexpr bool kIsMessage = std::is_base_of_v<google::protobuf::Message, T>;

  template <class T>
  struct Form {
    static std::string Name() {
      if constexpr (kIsMessage<T>)
        return T().GetTypeName();
      else if constexpr (requires { T::kStoredAs; })
        return T::kStoredAs;
      else
        return engine::ShortName(typeid(T));
    }
    static void Read(const std::string& json, T& to, engine::LeftOut& left_out) {
      if constexpr (kIsMessage<T>)
        ReadStored(to, json, left_out);
      else
        engine::ReadStored(engine::TypeOf<T>(), &to, json, left_out);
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
    static void Read(const std::string& json, Pieces<M>& to, engine::LeftOut& left_out) {
      for (auto& [id, text] : Members(json)) Form<M>::Read(text, to.all[id], left_out);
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
  static std::shared_ptr<void> Make(const std::string* json, engine::LeftOut& left_out) {
    auto made = std::make_shared<T>();
    if (json) Form<T>::Read(*json, *made, left_out);
    return made;
  }
  template <class T>
  static inline const Kind kKind{&Form<T>::Name, &Make<T>, &Form<T>::Write};

  template <class T>
  Record& Find() {
    const std::string& name = NameOfRecord<T>();
    Record& r = records_[name];
    if (!r.value) r = {Load(name, kKind<T>), &kKind<T>, false};
    return r;
  }

  const std::string* Kept(const std::string& name) const { return erased_ ? nullptr : kept_.Find(name); }
  // Reads the stored record; if it is damaged, the backup's; else makes an empty one.
  std::shared_ptr<void> Load(const std::string& name, const Kind& kind);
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
