#pragma once
// Lines for developers: written only while the build's DebugLog is on. Warnings and errors that everybody
// needs go through LogWarning and LogError.
#include <string>

namespace Utils::Debugger {

void Log(const std::string& text);

}  // namespace Utils::Debugger
