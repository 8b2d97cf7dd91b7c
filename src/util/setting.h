#pragma once
// The player's settings on this device: volumes, switches, marks that screens keep between runs.
//
//   if (Utils::Setting::Get(Const::LocalSettingKey::Vibrate, true)) ...
#include <type_traits>

#include "engine/core/app.h"
#include "engine/services/settings.h"
#include "framework/constants.h"

namespace Utils::Setting {

template <class T>
T Get(Const::LocalSettingKey key, T otherwise) {
  return engine::App::State<engine::Settings>().Get(engine::NameOf(key), otherwise);
}
inline bool HasSetting(Const::LocalSettingKey key) {
  return engine::App::State<engine::Settings>().Has(engine::NameOf(key));
}
inline void Save() { engine::App::State<engine::Settings>().Save(); }
// Setting a bool writes the file at once, with all pending changes. Other values are written with the next
// bool, by Save, or at the end of the run.
template <class T>
void Set(Const::LocalSettingKey key, const T& value) {
  engine::App::State<engine::Settings>().Set(engine::NameOf(key), value);
  if constexpr (std::is_same_v<T, bool>) Save();
}

}  // namespace Utils::Setting
