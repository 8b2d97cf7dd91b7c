/*
 * Picks between the mini-game host's account and the game's own for the player's name, id and
 * picture. Name and id fall back separately, each when the host's field is empty. The face draws
 * itself at its start and again whenever UpdateTopPrefabHead is raised, reading the stored icon
 * ids afresh each time.
 */
#include "ui/framework/player_face.h"

#include "data/player/player_account.h"
#include "data/player/server_storage.h"
#include "framework/build_settings.h"
#include "framework/loading/table_pictures.h"
#include "platform/mini_game.h"
#include "tables/item_tables.h"
#include "ui/widgets/portraits.h"
#include "util/scene_objects.h"

REGISTER(PlayerFace);

namespace {

// All empty outside a mini-game.
MiniGame::Friend HostAccount() {
  if (App::State<BuildSettings>().platfrom != PlatformType::Webgl) return {};
  return App::State<MiniGame>().player;
}

}  // namespace

std::string ShownPlayerName() {
  const std::string nickname = HostAccount().nickname;
  return nickname.empty() ? Global<PlayerAccount>().User->UserName : nickname;
}

std::string ShownPlayerId() {
  const std::string openid = HostAccount().openid;
  return openid.empty() ? Global<PlayerAccount>().User->Id : openid;
}

std::string HostAvatarUrl() { return HostAccount().avatarUrl; }

void PlayerFace::CpnStart() {
  Global<ServerStorage>().UpdateTopPrefabHead.Add(this, &PlayerFace::UpdateHead);
  UpdateHead();
}

void PlayerFace::UpdateHead() {
  const auto& stored = Global<ServerStorage>().StorageData;
  // An id without a table row hides the frame.
  const auto border = Utils::Table::Load<DRHeadIcon>(stored->HeadIconFrameId);
  Utils::SetObjActive(frame, bool(border));
  if (border) SetPicture(*frame, *border, "Icon");

  // The host's picture goes before the chosen head. The frame is set above this return, so it
  // surrounds either one.
  if (const std::string url = HostAvatarUrl(); !url.empty()) return Utils::Game::DownloadAvatar(avatar, url);
  // With neither a host picture nor a table row, the avatar keeps the picture it has.
  if (const auto head = Utils::Table::Load<DRHeadIcon>(stored->HeadIconId))
    SetPicture(*avatar, *head, "Icon");
}
