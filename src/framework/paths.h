#pragma once
// Paths of the assets that code and tables refer to.
#include <string>
#include <string_view>

namespace Const::Path {

#define INDEX "Assets/Data/Index/"
inline constexpr std::string_view Root = INDEX "CodeReferencePrefab/";
inline constexpr std::string_view TableRoot = INDEX "TableReference/";
inline constexpr std::string_view EntityRoot = INDEX "CodeReferencePrefab/Entity/";
inline constexpr std::string_view UIRoot = INDEX "CodeReferencePrefab/UI/View/";
inline constexpr std::string_view UITiptRoot = INDEX "CodeReferencePrefab/UI/Tips/";

// Each scene has two templates: its art and its logic.
inline constexpr std::string_view ArtSceneRoot = INDEX "CodeReferencePrefab/Scenes/ArtScenes/";
inline constexpr std::string_view LogicSceneRoot = INDEX "CodeReferencePrefab/Scenes/LogicScenes/";
namespace ArtScene {
#define SCENE(name) INDEX "CodeReferencePrefab/Scenes/ArtScenes/" name
inline constexpr std::string_view SceneMenu = SCENE("SceneMenu"), SceneMain = SCENE("SceneMain"),
                                  SceneNull = SCENE("Null"), SceneGuild = SCENE("SceneGuild");
#undef SCENE
}  // namespace ArtScene
namespace LogicScene {
#define SCENE(name) INDEX "CodeReferencePrefab/Scenes/LogicScenes/" name
inline constexpr std::string_view SceneMenu = SCENE("SceneMenu"), SceneMain = SCENE("SceneMain"),
                                  Battle = SCENE("Battle"), SceneNull = SCENE("SceneNull"),
                                  SceneGuild = SCENE("SceneGuild");
#undef SCENE
}  // namespace LogicScene

namespace Prefab {
inline constexpr std::string_view LogicFrameWork = "Logic/LogicFramework";
inline constexpr std::string_view ProcedureLoadingView = "ProcedureLoadingView/ProcedureLoadingView";
inline constexpr std::string_view MaterialCache =
    INDEX "CodeReferencePrefab/UI/View/MaterialCache/MaterialCache.prefab";
}  // namespace Prefab

// Folders of what tables name; only the first ends in a '/'.
namespace PrefabEntity {
inline constexpr std::string_view EntityRoot = INDEX "TableReference/Entity/";
inline constexpr std::string_view EnemyEntityPath = INDEX "TableReference/Entity/Enemy";
inline constexpr std::string_view HeroEntityPath = INDEX "TableReference/Entity/Hero";
inline constexpr std::string_view PetEntityPath = INDEX "TableReference/Entity/Pet";
inline constexpr std::string_view FenceEntityPath = INDEX "TableReference/Entity/Fence";
inline constexpr std::string_view WeaponEffectEntityPath = INDEX "TableReference/Entity/WeaponEffect";
inline constexpr std::string_view BuffEffectEntityPath = INDEX "TableReference/Entity/Buff";
inline constexpr std::string_view EffectEntityPath = INDEX "TableReference/Entity/Effect";
inline constexpr std::string_view LevelEventEntityPath = INDEX "TableReference/Entity/LevelEvent";
inline constexpr std::string_view ParkourEventEntityPath = INDEX "TableReference/Entity/ParkourEvent";
inline constexpr std::string_view SummonEntityPath = INDEX "TableReference/Entity/Summon";
inline constexpr std::string_view EnemyWeaponDataPath = INDEX "TableReference/EnemyWeaponData";
inline constexpr std::string_view WeaponObjPath = INDEX "TableReference/Weapon";
inline constexpr std::string_view UIGuidePrefabPath = INDEX "TableReference/Guide";
inline constexpr std::string_view UISpinePath = INDEX "TableReference/Entity/UISpine";
inline constexpr std::string_view UIAnimationPath = INDEX "TableReference/Entity/UIAnimation";
inline constexpr std::string_view LanguagesImageRootPath = INDEX "CodeReferencePrefab/LanguageImage";
inline constexpr std::string_view LanguagesImageFolder = "LanguageImage";  // the same in content/
inline constexpr std::string_view TextureImgRootPath = INDEX "CodeReferencePrefab/Texture";
inline constexpr std::string_view VideoPath = INDEX "TableReference/Video";
}  // namespace PrefabEntity
#undef INDEX

// The path of a screen, such as "UISetup"; nearly all lie in a folder of their own name.
std::string PrefabUI(std::string_view screen);

// Converts such a path to the template's name in the resource store, dropping leading folders that content/
// does not have: "Assets/Data/Index/…/Scenes/ArtScenes/SceneMain" lies in Scenes/ArtScenes/.
std::string TemplateAt(std::string_view path);

}  // namespace Const::Path
