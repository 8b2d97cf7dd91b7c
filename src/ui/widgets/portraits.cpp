/*
 * Finds the pictures and figure names of heroes and war machines, and downloads account pictures.
 * HeroLookOf picks between the worn skin and the plain role, and GetRolePortraitPath builds on it.
 * The functions that take a role id and a skin id read only the tables and never ask Heroes, so
 * the player's own skins do not affect them.
 */
#include "ui/widgets/portraits.h"

#include "data/heroes/heroes.h"
#include "engine/net/http.h"
#include "engine/render/gallery.h"
#include "engine/render/pixels.h"
#include "framework/loading/remote_content.h"
#include "framework/loading/table_pictures.h"
#include "framework/paths.h"
#include "tables/hero_tables.h"
#include "tables/war_machine_tables.h"
#include "util/debugger.h"

using Utils::Table::Load;
namespace Folder = Const::Path::PrefabEntity;

namespace {

// A template because the role and skin rows are different types with the same field names. The
// order must match HeroLook: its first four members are strings, so a swap would still compile.
template <class T>
HeroLook LookIn(const T& row) {
  return {row.Portrait, row.StaticPortrait, row.Model, row.PortraitBackdrop, row.Offset};
}

// The parameters are taken by value because the coroutine continues after its caller has returned,
// when a reference to the url could be dangling.
Task<> FetchAvatar(Owner owner, std::function<void(const engine::Sprite&)> show, std::string url) {
  const engine::HttpAnswer answer = co_await App::State<engine::Http>().Get(owner, url);
  engine::Pixels picture = answer.Ok() ? engine::ReadPhoto(answer.body) : engine::Pixels();
  // A failed request and an unreadable photo both leave an empty picture, so one test covers them
  // and the image keeps what it showed.
  if (picture.w == 0) co_return LogWarning("Error downloading avastar: " + answer.error);
  // The sprite refers to the picture by name alone, so the picture has to be in the gallery before
  // show runs. The url in the name keeps different avatars apart.
  const engine::Sprite sprite{"Avatar/" + url};
  App::State<engine::Gallery>().Add(sprite.name, std::move(picture));
  show(sprite);
}

}  // namespace

HeroLook HeroLookOf(Row<DRRole> role) {
  if (!role) return {};
  const auto skin = Global<Heroes>().GetRoleSkin(role);
  return skin ? LookIn(*skin) : LookIn(*role);
}

namespace Utils::Game {

void SetRoleIcon(const Ref<engine::Image>& image, int32_t roleId, int32_t skinId) {
  if (!image) return;
  // A known skin decides alone, and the role is not looked up. If neither id is known, the image
  // stays as it was.
  if (const auto skin = Load<DRRoleSkin>(skinId)) return SetPicture(*image, *skin, "Head");
  if (const auto role = Load<DRRole>(roleId)) SetPicture(*image, *role, "Icon");
}

void SetRoleIcon(const Ref<engine::Image>& image, Row<DRRole> role) {
  if (!image || !role) return;
  const auto skin = Global<Heroes>().GetRoleSkin(role);
  // AnyRow gives both branches a common type, which the conditional needs.
  SetPicture(*image, skin ? AnyRow(*skin) : AnyRow(*role), "Icon");
}

std::string FigurePath(const std::string& name) {
  return std::string(Folder::UISpinePath) + "/" + name + ".prefab";
}

std::string GetRolePortraitPath(Row<DRRole> role, bool isStatic) {
  const HeroLook look = HeroLookOf(role);
  return FigurePath(isStatic ? look.StaticPortrait : look.Portrait);
}

std::string GePetPortraitPath(Row<DRWarMachine> machine, bool isStatic) {
  // Reads the row directly, so machine must not be null, whereas the hero version accepts a null
  // role.
  return FigurePath(isStatic ? machine->StaticPortrait : machine->Portrait);
}

std::string GetRoleSkinModel(int32_t roleId, int32_t skinId) {
  // A skin without a model falls back to the role's model, unlike HeroLookOf, which keeps a skin's
  // empty names.
  if (const auto skin = Load<DRRoleSkin>(skinId); skin && !skin->Model.empty()) return skin->Model;
  const auto role = Load<DRRole>(roleId);
  return role ? role->Model : "";
}

void DownloadAvatar(const Ref<engine::Image>& avatar, const std::string& url) {
  if (!avatar) return;
  Debugger::Log("avastar : " + url);
  Spawn(FetchAvatar(*avatar, avatar->Awaited(), url));
}

}  // namespace Utils::Game

engine::Sprite Utils::Actor::LoadLanguagesImage(const std::string& name) {
  return {std::string(Folder::LanguagesImageFolder) + "/" + name};
}

std::string Utils::Actor::GetVideoUrl(const std::string& name) {
  return PreLoadResourceComponent::RemoteUrlRoot() + "/HollowmereVideo/" + name + ".mp4";
}
