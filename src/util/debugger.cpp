/*
 * Reads DebugLog at every call and passes the text on unchanged.
 */
#include "util/debugger.h"

#include "framework/build_settings.h"

void Utils::Debugger::Log(const std::string& text) {
  if (engine::App::State<BuildSettings>().DebugLog) engine::LogInfo(text);
}
