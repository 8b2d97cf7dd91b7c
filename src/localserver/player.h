#pragma once
// All that the server keeps of one player: records, one of each type, in one file that is replaced in one
// step. A record is a server message, a described struct of the server's own, or Pieces of messages.
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "engine/core/describe.h"
#include "protocol/messages.h"

namespace localserver {

// Many messages of a kind by their own id: equipment, chips, mails.
template <class M>
struct Pieces {
  std::map<std::string, M> all;
};

// Reads a state file. One that does not read is reported, set aside beside its place, and counts as none.
void ReadState(const std::string& path, const std::function<void(const std::string&)>& read);
// Replaces it in one step. On a full device the game goes on from memory, and the player is told.
void WriteState(const std::string& path, const std::string& text);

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
    return Find<T>().changed || kept_.Has(NameOfRecord<T>());
  }

  // The record to give its first values, if it is not there yet.
  template <class T>
  T* New() {
    return Has<T>() ? nullptr : &Change<T>();
  }

  bool welcomed = false;  // in this run

  void Commit();    // writes what has changed
  void Rollback();  // takes back what has changed since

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
    auto value = std::make_shared<T>();
    try {
      if (auto* text = kept_.Find(name)) Form<T>::Read(*text, *value);
    } catch (const std::exception&) {
      SetAside(name);
      value = std::make_shared<T>();
    }
    r = {value, &Form<T>::Write, false};
    return r;
  }

  void SetAside(const std::string& name);  // a record that does not read; in a catch block
  static TextMap Members(const std::string& json);
  static std::string Object(const TextMap& members);  // the values are JSON

  std::string path_;
  bool set_aside_ = false;  // in this run
  TextMap kept_;            // by record name, as JSON
  std::map<std::string, Record> records_;
};

}  // namespace localserver
