#pragma once
// Pictures that rows of tables name: a column holds a bare name, a document of the package says in which
// folder such names lie.
//
//   SetPicture(icon, *item, "Icon");
//
// They arrive in a later step. A newer one from the content server follows where there is one.
#include "engine/assets/template.h"
#include "engine/ui/graphic.h"
#include "framework/client_entry.h"
#include "tables/any_row.h"

// Shows the picture that a row names; one that is missing shows as a tile with its name.
void SetPicture(engine::Image& image, const AnyRow& row, const std::string& fieldName, bool own_size = false);
// Shows one of a list, such as the frames of MaterialCache. Without such an index nothing changes.
void SetPicture(engine::Image& image, const std::vector<engine::Sprite>& list, int32_t index);
// Shows a picture of the content server, by its path there. Until it is here nothing changes.
void SetPicture(engine::Image& image, const std::string& remoteUrl);

class TableReferenceResourceLoaderComponent : public IGameFrameworkComponent {
 public:
  // "Image/Item/coin.prefab". Empty, with a line in the log, when the column or its folder is unknown.
  // `dynDath` is a sub-folder.
  std::string GetPathInTable(const AnyRow& tableItem, const std::string& fieldName, std::string_view ex,
                             std::string dynDath = "") const;
  // For what is no image. Calls back again when the content server has a newer picture.
  void LoadSprite(const AnyRow& tableItem, const std::string& fieldName, Owner callbackOwner,
                  std::function<void(const engine::Sprite&)> callback);

  // ---- Unused: nothing in the game calls these
  bool IsExist(const AnyRow& tableItem, const std::string& fieldName, std::string_view ex) const;
  // The template, or the text file, that a column names. Both return null when it cannot be loaded.
  Task<engine::Prefab> LoadPrefab(Owner owner, const AnyRow& tableItem, const std::string& fieldName) const;
  Task<std::shared_ptr<const std::string>> LoadText(Owner owner, const AnyRow& tableItem,
                                                    const std::string& fieldName) const;
  DESCRIBE()
};

// Put beside an image, it shows a picture of the content server as soon as that is there.
// Unused: no template of the game has it.
class StaticReferenceTableImage : public Component {
 public:
  std::string ImagePrefabPath;  // its name in the list of such pictures
  Ref<engine::Image> image;     // none: the one beside it
  void OnStart() override;
  DESCRIBE(ImagePrefabPath, image)
};

namespace ClientEntry {
inline Ref<TableReferenceResourceLoaderComponent> TableReferenceResourceLoader() {
  return Find<TableReferenceResourceLoaderComponent>();
}
}  // namespace ClientEntry
