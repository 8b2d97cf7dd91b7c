#pragma once
// Some stores review a build before players get it; a few screens then show other pictures.
#include "engine/core/ordered_map.h"

struct StoreReview {
  StringList ConvertServer;    // client versions under review, as the address service lists them
  std::string DrivcePlatform;  // the device's system, as the native side names it
};

namespace Utils::SDK {
bool IsArraignStateCurrentVersion();  // this build is one of them
bool IsIosDevice();
inline bool IsIosArrarignState() { return IsIosDevice() && IsArraignStateCurrentVersion(); }
}  // namespace Utils::SDK
