#pragma once
// What the game's channel has. Screens offer nothing that it lacks.
#include "platform/native_bridge.h"

namespace ChannelLogic {

inline bool HasStoreLogin() { return OnChannel(PlatformType::Google); }
inline bool HasNotifications() { return !OnChannel(PlatformType::Editor) && !OnChannel(PlatformType::Webgl); }

}  // namespace ChannelLogic
