/*
 * Combines the player's mute settings with temporary mutes kept in one app state. Each switch
 * changes its flag and then reapplies all groups, so ending a temporary mute falls back to the
 * player's choice. Flags are not counted: one resume undoes several stops.
 */
#include "util/sound.h"

#include "engine/services/sounds.h"
#include "util/setting.h"

namespace Utils::Sound {
namespace {

using Const::TableDefine::Audio::Type;

struct Silence {
  bool weapons = false, music = false;
  bool Holds(Type type) const {
    return (type == Type::WeaponSound && weapons) || (type == Type::Music && music);
  }
};
Silence& Moment() { return engine::App::State<Silence>(); }

}  // namespace

void StopWeaponSound() { Moment().weapons = true, RefreshMutes(); }
void ResumeWeaponSound() { Moment().weapons = false, RefreshMutes(); }
void MuteMusic(bool mute) { Moment().music = mute, RefreshMutes(); }

void RefreshMutes() {
  for (const Group& group : kGroups)
    engine::App::State<engine::Sounds>().SetMute(
        engine::NameOf(group.type), Setting::Get(group.mute, false) || Moment().Holds(group.type));
}

}  // namespace Utils::Sound
