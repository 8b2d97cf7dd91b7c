#pragma once
// The way to the host's native side: a method by name with texts. Nothing comes back from a call; answers are
// messages, see sdk_receive.h. The channel Editor has no native side.
#include <string>

#include "engine/host/device.h"
#include "framework/build_settings.h"

inline bool OnChannel(PlatformType channel) {
  return engine::App::State<BuildSettings>().platfrom == channel;
}
inline void CallHost(std::string method, StringList arguments = {}) {
  if (!OnChannel(PlatformType::Editor))
    engine::App::State<engine::Device>().Call(std::move(method), std::move(arguments));
}
