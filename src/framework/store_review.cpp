/*
 * Answers questions about the build and device by searching for text inside the values held in
 * StoreReview.
 */
#include "framework/store_review.h"

#include "engine/core/text.h"
#include "framework/build_settings.h"

bool Utils::SDK::IsArraignStateCurrentVersion() {
  const std::string& version = engine::App::State<BuildSettings>().WebglVersion;
  const StringList& reviewed = engine::App::State<StoreReview>().ConvertServer;
  // An empty version would be found in every entry, so it is ruled out first.
  return !version.empty() &&
         std::ranges::any_of(reviewed, [&](auto& r) { return r.find(version) != r.npos; });
}

bool Utils::SDK::IsIosDevice() {
  const std::string_view platform = engine::App::State<StoreReview>().DrivcePlatform;
  for (size_t i = 0; i + 3 <= platform.size(); ++i)
    if (engine::EqualNoCase(platform.substr(i, 3), "ios")) return true;
  return false;
}
