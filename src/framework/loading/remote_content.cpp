/*
 * Gets tables and pictures from the content server and keeps copies of them on the device. Both
 * look for the kept copy first, delete one that cannot be read, and only then turn to Fetch, which
 * tries again after a pause. A download is written to the device only once it has been parsed or
 * decoded. Parsed tables stay in RemoteTable and sprites in cache, and the lookups by packaged
 * name work from the map that OnInitComponent reads.
 */
#include "framework/loading/remote_content.h"

#include <filesystem>

#include "engine/core/text.h"
#include "engine/net/http.h"
#include "engine/render/gallery.h"
#include "framework/build_settings.h"
#include "framework/storage/device_file.h"

REGISTER(PreLoadResourceComponent);

using engine::DataPath;
using engine::ReadFile;
using engine::Sprite;

namespace {

constexpr double kPause = 0.5;  // between two tries

// The folder of the tables for this build.
std::string TableFolder() {
  const auto& build = App::State<BuildSettings>();
  // Whatever is not IOS counts as Android, and whatever is not Release as Debug.
  return std::string("/CDNImage/CDNTable/") + (build.platfrom == PlatformType::IOS ? "Ios" : "Android") +
         (build.server == ServerKind::Release ? "/Release" : "/Debug");
}

// Every path on the server has a file of its own on the device.
std::string DeviceName(const std::string& remoteUrl) {
  // '%' must be escaped before '/'. That way "a/b" becomes "R_a%2Fb" and "a%2Fb" becomes
  // "R_a%252Fb"; in the other order both would end as "R_a%252Fb" and share one file.
  return "R_" + engine::Replace(engine::Replace(remoteUrl, "%", "%25"), "/", "%2F");
}

void Delete(const std::string& name) {
  // The error code keeps remove() from throwing; a file that cannot be deleted is simply left.
  std::error_code none;
  std::filesystem::remove(DataPath(name), none);
}

}  // namespace

std::string PreLoadResourceComponent::RemoteUrlRoot() {
  const std::string& server = App::State<BuildSettings>().RemoteUrlRoot;
  return server.empty() ? "file://" + engine::ContentPath("remote") : server;
}

Task<std::optional<std::string>> PreLoadResourceComponent::Fetch(std::string path, int tries,
                                                                 double time_limit) {
  const std::string url = RemoteUrlRoot() + path;
  for (;;) {
    engine::HttpAnswer answer = co_await App::State<engine::Http>().Get(*this, url, time_limit);
    // An empty body counts as a failed try even when the status is good, so a result that holds a
    // value is never an empty text.
    if (answer.Ok() && !answer.body.empty()) co_return std::move(answer.body);
    // `tries` includes the first attempt: 2 means one pause and one repeat, and 0 still asks once.
    if (--tries <= 0) {
      LogWarning("cdn failed:" + url +
                 " err:" + (answer.reached ? "status " + std::to_string(answer.status) : answer.error));
      co_return std::nullopt;
    }
    co_await RealDelay(kPause);
  }
}

// ---- tables

Task<bool> PreLoadResourceComponent::DownloadRemoteTable() {
  if (!RemoteTable.empty()) co_return true;
  const auto version = co_await Fetch(TableFolder() + "/version.txt", 2, 5);
  if (!version) co_return false;

  const int32_t own = App::State<BuildSettings>().clientVersion;
  const auto numbers = engine::Split(*version, '_');
  int32_t client = 0, table = 0;
  // The text "12_345" means client version 12 and table version 345, and leads to
  // "Table_12_345.txt" below.
  if (numbers.size() < 2 || !engine::Parse(numbers[0], client) || !engine::Parse(numbers[1], table)) {
    LogError("rtable ver format error " + *version);
    co_return false;
  }
  // Only an equal version will do: tables for a newer client are turned down just like those for
  // an older one.
  if (client != own) {
    LogInfo("rtable no update r:" + std::to_string(client) + "!=" + std::to_string(own));
    co_return false;
  }
  LogInfo("rtable update clientVer" + std::to_string(client) + "=" + std::to_string(own) +
          " tableVer:" + std::to_string(table));

  const std::string name = "Table_" + std::to_string(client) + "_" + std::to_string(table) + ".txt";
  // The name holds both version numbers, so a newly published table version misses the kept file
  // and is fetched.
  if (const auto kept = ReadFile(DataPath(name))) {
    if (ParseTable(*kept)) co_return true;
    Delete(name);
  }
  const auto text = co_await Fetch(TableFolder() + "/" + name, 2, 15);
  if (!text || !ParseTable(*text)) co_return false;
  KeepFile(name, *text, "写入表失败");
  co_return true;
}

// Names and texts in turn. What stands before a fault is good.
bool PreLoadResourceComponent::ParseTable(std::string_view text) {
  constexpr std::string_view kCut = "@|@|@";
  // Cuts the next piece off the front of `text` and tells whether a separator followed it. The
  // last piece needs its own case, because npos plus the length of the separator would wrap round
  // to a small offset.
  auto piece = [&] {
    const size_t end = text.find(kCut);
    const std::string_view first = text.substr(0, end);
    text = end == text.npos ? std::string_view() : text.substr(end + kCut.size());
    return std::pair(std::string(first), end != text.npos);
  };
  // "a@|@|@1@|@|@b@|@|@2" stores a → 1 with `more` true, then b → 2 with `more` false, which ends
  // the loop. A separator at the very end asks for one more name, finds no text after it and
  // returns false, though the pairs before it stay stored.
  for (bool more = true; more;) {
    auto [name, has_text] = piece();
    if (!has_text) {
      LogError("rtable format error @|@|@  table:" + name.substr(0, 100));
      return false;
    }
    std::tie(RemoteTable[name], more) = piece();
  }
  LogInfo("rtable use remote table cnt:" + std::to_string(RemoteTable.size()));
  return true;
}

const std::string* PreLoadResourceComponent::GetRemoteTable(const std::string& table) const {
  const auto found = RemoteTable.find(table);
  return found == RemoteTable.end() ? nullptr : &found->second;
}

// ---- pictures

Task<Sprite> PreLoadResourceComponent::LoadRemoteImage(std::string remoteUrl) {
  if (const auto known = cache.find(remoteUrl); known != cache.end()) co_return known->second;
  const std::string file = DeviceName(remoteUrl);
  engine::Pixels picture;
  if (const auto kept = ReadFile(DataPath(file))) {
    co_await NextStep();
    picture = engine::ReadPhoto(*kept);
    if (picture.w == 0) {
      LogWarning("cdn WWW error " + file);
      Delete(file);
    }
  }
  // The width is 0 both when no copy was kept and when the kept one could not be decoded, so
  // either case leads to the download.
  if (picture.w == 0) {
    const auto bytes = co_await Fetch("/CDNImage/" + remoteUrl, 3);
    if (!bytes) co_return Sprite();
    picture = engine::ReadPhoto(*bytes);
    if (picture.w == 0) {
      LogError("DownSpriteErr  下载失败file:" + remoteUrl);
      co_return Sprite();
    }
    KeepFile(file, *bytes, "DownSpriteErr  写入失败file:" + file);
  }
  // The sprite carries only a name; the pixels go to the Gallery under that same name.
  const Sprite sprite{"CDNImage/" + remoteUrl};
  App::State<engine::Gallery>().Add(sprite.name, std::move(picture));
  co_return cache[remoteUrl] = sprite;
}

// Tests only that a copy is there, not that it can be decoded. LoadRemoteImage may therefore still
// have to fetch after a true answer.
bool PreLoadResourceComponent::AutoLocalFileIsExists(const std::string& urlPrefab) const {
  const auto remote = autoLocal2Remote.find(urlPrefab);
  return remote != autoLocal2Remote.end() &&
         (cache.count(remote->second) ||
          std::filesystem::is_regular_file(DataPath(DeviceName(remote->second))));
}

void PreLoadResourceComponent::OnInitComponent() {
  // Each line reads "name||path". A missing file counts as an empty list, a line without "||" is
  // skipped, and of two lines with the same name the later one holds.
  const std::string map = ReadFile(engine::ContentPath("Index/Config/ImageAutoGenPrefab.txt")).value_or("");
  for (std::string_view line : engine::Split(map, '\n'))
    if (const size_t cut = line.find("||"); cut != line.npos)
      autoLocal2Remote[std::string(line.substr(0, cut))] = engine::Trim(line.substr(cut + 2));
  LogInfo("PreLoadResourceComponent start " + std::to_string(autoLocal2Remote.size()));
}
