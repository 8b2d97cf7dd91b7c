#include "framework/store_review.h"

#include "framework/build_settings.h"

bool Utils::SDK::IsArraignStateCurrentVersion() {
  const std::string& version = engine::App::State<BuildSettings>().WebglVersion;
  const StringList& reviewed = engine::App::State<StoreReview>().ConvertServer;
  return !version.empty() &&
         std::ranges::any_of(reviewed, [&](auto& r) { return r.find(version) != r.npos; });
}
