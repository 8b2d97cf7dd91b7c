#pragma once
// Persistent key-value settings: App::State<Settings>().Get("Vibrate", true). Secrets are kept in the same
// way, in a file of their own.
#include <map>
#include <string>

#include "engine/core/describe.h"
#include "engine/services/saved_file.h"

namespace engine {

class StoredValues {
 public:
  StoredValues(const StoredValues&) = delete;

  bool Has(const std::string& name) const { return values_.count(name); }
  // Returns `otherwise` when the value is absent or does not parse as T.
  template <class T>
  T Get(const std::string& name, T otherwise = {}) const {
    if (auto* text = Find(name)) Read(TypeOf<T>(), &otherwise, *text);
    return otherwise;
  }
  std::string Get(const std::string& name, const char* otherwise) const {
    return Get(name, std::string(otherwise));
  }
  template <class T>
  void Set(const std::string& name, const T& value) {  // written with the next Save
    SetText(name, WriteText(TypeOf<T>(), &value));
  }
  void Set(const std::string& name, const char* value) { SetText(name, value); }
  void Remove(const std::string& name);

  void Save();  // writes all values atomically and logs a failure; also called when the run ends

 protected:
  // A checksum finds every change from outside: for files that nobody edits by hand.
  enum Guarding { kEditable, kChecksummed };
  StoredValues(const char* file, Guarding guarding);

 private:
  const std::string* Find(const std::string& name) const;
  static void Read(const Type& type, void* to, const std::string& text);
  void SetText(const std::string& name, std::string text);

  std::map<std::string, std::string> values_;
  SavedFile file_;
  const Guarding guarding_;
  bool changed_ = false;
};

struct Settings : StoredValues {
  Settings() : StoredValues("settings.json", kEditable) {}
};
// Tokens and the device's identity. Nothing here is ever logged.
struct Secrets : StoredValues {
  Secrets() : StoredValues("secrets.json", kChecksummed) {}
};

}  // namespace engine
