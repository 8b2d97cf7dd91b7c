#pragma once
// What comes from the content server: newer tables, pictures, music. All are plain files there; the folder
// content/remote stands in for a server that is not set. What was fetched is kept on the device.
#include <limits>
#include <optional>
#include <string>
#include <unordered_map>

#include "engine/render/painter.h"
#include "framework/client_entry.h"

class PreLoadResourceComponent : public IGameFrameworkComponent {
 public:
  static std::string RemoteUrlRoot();  // the server's address, without a '/' at its end

  // A file below that address. Empty, with a line in the log, when it cannot be had. Without a limit (in real
  // seconds) it may take as long as anything arrives, so that music and pictures come over slow lines, too.
  static constexpr double kNoLimit = std::numeric_limits<double>::infinity();
  Task<std::optional<std::string>> Fetch(std::string path, int tries, double time_limit = kNoLimit);

  // Fetches the tables that were published for this version of the client. False: the packaged ones serve.
  Task<bool> DownloadRemoteTable();
  const std::string* GetRemoteTable(const std::string& table) const;  // its text; none: read the packaged one

  // A picture by its path on the server, such as "LoadingImage/LoadingBG1.png"; empty when it cannot be had.
  // One that this run has shown before is there at once.
  Task<engine::Sprite> LoadRemoteImage(std::string remoteUrl);

  // Pictures of the package that the server replaces: name there → path on the server.
  std::unordered_map<std::string, std::string> autoLocal2Remote;
  Task<engine::Sprite> AutoDownload(const std::string& urlPrefab) {
    return LoadRemoteImage(autoLocal2Remote.at(urlPrefab));
  }
  bool AutoRemoteFileIsExists(const std::string& urlPrefab) const {
    return autoLocal2Remote.count(urlPrefab);
  }
  bool AutoLocalFileIsExists(const std::string& urlPrefab) const;  // it need not be fetched any more

  void OnInitComponent() override;
  DESCRIBE()

 private:
  bool ParseTable(std::string_view text);
  std::unordered_map<std::string, std::string> RemoteTable;  // name → text
  std::unordered_map<std::string, engine::Sprite> cache;     // by path on the server
};

namespace ClientEntry {
inline Ref<PreLoadResourceComponent> PreLoadResource() { return Find<PreLoadResourceComponent>(); }
}  // namespace ClientEntry
