/*
 * Finds the picture that a table row names and hands it to a callback. The class of the row and
 * the field select a folder, the cell gives the name, and GetPathInTable joins them. LoadSprite
 * then starts a task that shows the server's picture if it is already on the device, and otherwise
 * the packaged one, followed by a download if the server has one. The SetPicture functions supply
 * callbacks made by the image's Awaited().
 */
#include "framework/loading/table_pictures.h"

#include <filesystem>

#include "engine/assets/resources.h"
#include "engine/core/content.h"
#include "framework/loading/logic_config.h"
#include "framework/loading/remote_content.h"

REGISTER(TableReferenceResourceLoaderComponent);
REGISTER(StaticReferenceTableImage);

using engine::Image;
using engine::Sprite;
using Show = std::function<void(const Sprite&)>;

namespace {

Sprite Packaged(const std::string& path) {
  auto& store = App::State<engine::Resources>();
  if (store.Has(path))
    if (auto* picture = store.Get(path).root->Find<Image>()) return picture->sprite;
  // An icon of the interface with the same name serves; else the name is all there is to see, or that of the
  // folder when the cell is empty.
  const std::filesystem::path file(path);
  // A leading dot starts no extension, so the stem of "Image/Item/.prefab" is ".prefab" itself and
  // the name becomes "Item". "Image/Item/coin.prefab" gives "coin".
  const auto name = file.stem() == ".prefab" ? file.parent_path().filename() : file.stem();
  return {name.string()};
}

// The path and the callback are taken by value because the coroutine still needs them after its
// waits, when the caller's own are gone.
Task<> Load(Owner, std::string path, Show show) {
  auto& remote = *ClientEntry::PreLoadResource();
  if (remote.AutoLocalFileIsExists(path)) {
    const Sprite newest = co_await remote.AutoDownload(path);
    // An empty sprite falls through to the packaged picture, so something is shown even when the
    // kept copy turns out to be unreadable.
    if (newest) co_return show(newest);
  }
  show(Packaged(path));  // at once: a frame with another picture is seen
  if (!remote.AutoRemoteFileIsExists(path)) co_return;
  const Sprite newer = co_await remote.AutoDownload(path);
  if (newer) show(newer);
}

Task<> Load(Owner, std::string remoteUrl, Ref<Image> image) {
  auto show = image->Awaited();
  const Sprite sprite = co_await ClientEntry::PreLoadResource()->LoadRemoteImage(remoteUrl);
  // A failed download leaves the image as it was; no tile with a name takes its place here.
  if (sprite) show(sprite);
}

}  // namespace

void SetPicture(Image& image, const AnyRow& row, const std::string& fieldName, bool own_size) {
  Show show = image.Awaited();
  if (own_size)
    show = [show, ref = Ref(image)](const Sprite& sprite) {
      show(sprite);
      // The size changes only if the image now really holds this sprite; when show() has left
      // another one there, that one keeps its size.
      if (ref->sprite == sprite) ref->SetNativeSize();
    };
  ClientEntry::TableReferenceResourceLoader()->LoadSprite(row, fieldName, image, show);
}
void SetPicture(Image& image, const std::vector<Sprite>& list, int32_t index) {
  // A quality of 0, passed as quality − 1, arrives as −1 and is ignored like an index past the
  // end.
  if (index >= 0 && size_t(index) < list.size()) image.Awaited()(list[size_t(index)]);
}
void SetPicture(Image& image, const std::string& remoteUrl) { Spawn(Load(image, remoteUrl, Ref(image))); }

// With the folder "Image/Item", the sub-folder "Big", the cell "coin" and the ending ".prefab" the
// result is "Image/Item/Big/coin.prefab". Callers have to test for an empty result, which stands
// for each kind of failure.
std::string TableReferenceResourceLoaderComponent::GetPathInTable(const AnyRow& tableItem,
                                                                  const std::string& fieldName,
                                                                  std::string_view ex,
                                                                  std::string dynDath) const {
  const std::string type = tableItem.Class();
  const auto& folders = ClientEntry::LogicConfig()->TableResource;
  const auto table = folders.find(type);
  const std::string* folder = table == folders.end() ? nullptr : table->second.Find(fieldName);
  const auto value = tableItem.Text(fieldName);
  // "Big" and "Big/" give the same path, and an empty sub-folder adds no slash of its own.
  if (!dynDath.empty() && !dynDath.ends_with('/')) dynDath += '/';
  if (folder && value) return *folder + "/" + dynDath + *value + std::string(ex);
  // The log tells which part was missing: the whole table, the folder of this field, or the value
  // in the row.
  if (table == folders.end())
    LogError("ConfigTableResource.json 没配置 " + type);
  else if (!folder)
    LogError("ConfigTableResource.json 没配置 " + type + "  字段: " + fieldName);
  else
    LogError("读取表字段错误:" + type + " " + fieldName);
  return "";
}

bool TableReferenceResourceLoaderComponent::IsExist(const AnyRow& tableItem, const std::string& fieldName,
                                                    std::string_view ex) const {
  const std::string path = GetPathInTable(tableItem, fieldName, ex);
  return !path.empty() &&
         (App::State<engine::Resources>().Has(path) || std::filesystem::exists(engine::ContentPath(path)));
}

Task<engine::Prefab> TableReferenceResourceLoaderComponent::LoadPrefab(Owner owner, const AnyRow& tableItem,
                                                                       const std::string& fieldName) const {
  return App::State<engine::Resources>().Load(std::move(owner),
                                              GetPathInTable(tableItem, fieldName, ".prefab"));
}

Task<std::shared_ptr<const std::string>> TableReferenceResourceLoaderComponent::LoadText(
    Owner owner, const AnyRow& tableItem, const std::string& fieldName) const {
  return App::State<engine::Resources>().LoadText(std::move(owner),
                                                  GetPathInTable(tableItem, fieldName, ".txt"));
}

void TableReferenceResourceLoaderComponent::LoadSprite(const AnyRow& tableItem, const std::string& fieldName,
                                                       Owner callbackOwner, Show callback) {
  std::string path = GetPathInTable(tableItem, fieldName, ".prefab");
  // Without a path or an owner no task starts, and the callback is never called.
  if (!path.empty() && callbackOwner)
    Spawn(Load(std::move(callbackOwner), std::move(path), std::move(callback)));
}

void StaticReferenceTableImage::OnStart() {
  if (!image) image = object().Find<Image>();
  if (!image) return LogError("StaticReferenceTableImage 必须挂在Image上" + object().name);
  std::string key = "ImageAutoGenPrefab/" + ImagePrefabPath;
  // "Banner" becomes "ImageAutoGenPrefab/Banner.prefab"; a name that already holds the ending is
  // left alone.
  if (key.find(".prefab") == key.npos) key += ".prefab";
  auto& remote = *ClientEntry::PreLoadResource();
  // The test has to come before at(), which throws for a name that is not in the map.
  if (remote.AutoRemoteFileIsExists(key)) return SetPicture(*image, remote.autoLocal2Remote.at(key));
  LogWarning(key + " 不存在远程资源");
}
