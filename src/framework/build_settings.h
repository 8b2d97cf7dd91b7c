#pragma once
// The switches of this build: its store, its server, and developer options. They exist from the start of a
// run, and the caller of the game may set them before anything reads them:
//
//   if (App::State<BuildSettings>().GM) ...
#include <string>
#include <vector>

#include "engine/core/app.h"
#include "engine/core/describe.h"

ENUM(PlatformType, Editor, Tap, IOS, Google, Webgl);  // the channel; Editor has no native side
enum class ServerKind : int32_t { Test, Internal, Review, Release };
const std::vector<engine::EnumText>& EnumNames_(ServerKind);  // reports call them as the operators do

struct BuildSettings {
  PlatformType platfrom = PlatformType::Editor;
  ServerKind server = ServerKind::Test;
  int32_t clientVersion = 1;           // compared with the least one that the server takes
  std::string WebglVersion = "1.0.0";  // the one that players see
  // Real servers are only asked once the run's engine::Http is no longer `offline`.
  std::string RemoteUrlRoot;   // the content server; empty: the folder content/remote stands in for it
  std::string ErrorServerUrl;  // takes error reports; without it, or out of reach, they go to a file in the
                               // data folder
  std::string TimeUrl;  // any web page: its date sets the clock until the game server answers; may be empty

  bool languageReplace = true;  // off: screens show the keys of their texts
  bool JsonHost = true;         // the login obeys region, maintenance and least version
  bool OffBatchRender = false;  // enemies are drawn one by one

  // For developers.
  bool GM = false;                  // console and test buttons
  int32_t GM_challengeLevelID = 0;  // with GM: the LevelSpecialTime row that every challenge plays
  bool OpenSys = false;             // with GM: all functions count as open
  bool Plot = false;                // every login begins with the first battle
  bool SkipGuide = false;           // only guides that must be
  bool Standalone = false;          // plays without the player's data
  int32_t StandaloneLevelID = 1;
  bool DebugLog = false;                                            // what Utils::Debugger::Log writes
  bool MaidianLog = false, FirebaseLog = false, ShuShuLog = false;  // what goes to the analytics services

  bool GlobalVervion() const { return platfrom == PlatformType::Google; }
  DESCRIBE(platfrom, server, clientVersion, WebglVersion, RemoteUrlRoot, ErrorServerUrl, TimeUrl,
           languageReplace, JsonHost, OffBatchRender, GM, GM_challengeLevelID, OpenSys, Plot, SkipGuide,
           Standalone, StandaloneLevelID, DebugLog, MaidianLog, FirebaseLog, ShuShuLog)
};
