#pragma once
// Shows entities by path and changes the scene: the scenery first, then the logic that plays in it.
#include "framework/client_entry.h"
#include "framework/objects/scene_base.h"

class FrameworkLoaderComponent : public IGameFrameworkComponent {
 public:
  // A template whose root is no entity becomes a plain one. It comes to hang below the parent, if that is
  // still there. Null when the template is missing, or the entity was hidden meanwhile.
  Task<Ref<EntityBase>> LoadEntity(std::string prefabEntityPath, std::any userData = {},
                                   Ref<EntityBase> parent = {}, std::string groupName = "Default",
                                   const std::type_info* logic = nullptr);
  // The same with a registered class on the root. A missing template shows as a tile that runs this class.
  template <class T>
  Task<Ref<EntityBase>> LoadEntityCreateLogic(std::string prefabEntityPath, std::any userData = {},
                                              std::string groupName = "Default") {
    return LoadEntity(std::move(prefabEntityPath), std::move(userData), {}, std::move(groupName), &typeid(T));
  }
  Ref<EntityBase> LoadEntityNow(std::string_view prefabEntityPath);  // the same at once, without a parent

  // Returns the logic scene, or null when none is named, a newer change has begun, or a scene cannot be
  // loaded, which is DataBroken. Entities of the old scene are the caller's to hide.
  Task<Ref<SceneBase>> LoadSceneComplete(std::string artSceneName, std::string logicScenePrefabName,
                                         std::any userData = {});

 private:
  std::string _curSceneName;
  int32_t last_id_ = 0;        // of entities
  int32_t newest_change_ = 0;  // a change of scene is known by the id of its logic scene
  DESCRIBE()
};

namespace ClientEntry {
inline Ref<FrameworkLoaderComponent> FrameworkLoader() { return Find<FrameworkLoaderComponent>(); }
}  // namespace ClientEntry
