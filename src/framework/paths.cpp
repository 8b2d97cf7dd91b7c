/*
 * Builds the asset path of a screen from its name, and finds the template name that belongs to a
 * path. PrefabUI starts with a folder named after the screen, lets the table replace that pattern,
 * and gives names with the prefix "UIAct_" a pattern of their own. TemplateAt drops leading
 * folders one by one until the resource store knows the rest.
 */
#include "framework/paths.h"

#include "engine/assets/resources.h"
#include "engine/core/text.h"

namespace Const::Path {

std::string PrefabUI(std::string_view screen) {
  // {0} is the screen's name.
  static constexpr struct {
    std::string_view screen, path;
  } kElsewhere[] = {
      {"UIRootForTimeline", ""},
      {"UIReferenceRoot", ""},
      {"UILevelInfoPage", "UIMain/{0}"},
      {"UIMainPage", "UIMain/Page/"},  // the folder of its pages
      {"UIEmpty", "UIMenu/{0}"},
      {"UIDragonTreasureChooseReward", "UIDragonTreasure/{0}/{0}"},
      {"UIDragonTreasureTask", "UIDragonTreasure/{0}/{0}"},
      {"UIDragonTreasureShop", "UIDragonTreasure/{0}/{0}"},
      {"UIDragonTreasureGift", "UIDragonTreasure/{0}/{0}"},
      {"UILuckyDrawShop", "UILuckyDraw/{0}/{0}"},
      {"UILuckyDrawGift", "UILuckyDraw/{0}/{0}"},
      {"UIPetChipSet", "UIPetDetail/{0}"},
      {"UIPetChipCompareTwo", "UIPetDetail/{0}"},
      {"UIPetUnlock", "UIPetDetail/{0}"},
      {"UIPetChipUnWearUp", "UIPetDetail/{0}"},
      {"UIPetChipWearUp", "UIPetDetail/{0}"},
      {"UIPetChipCompare", "UIPetDetail/{0}"},
      {"UIPetChipDetail", "UIPetDetail/{0}"},
      {"UIPetChipCount", "UIPetDetail/{0}"},
      {"UIPetUpSkill", "UIPetDetail/{0}"},
      {"UIPetUpStarDetail", "UIPetDetail/{0}"},
      {"UIGuildSimpleInfo", "UIGuild/UIGuildHall/{0}"},
      {"UIGuildManage", "UIGuild/UIGuildHall/{0}"},
      {"UIGuildHall", "UIGuild/UIGuildHall/{0}"},
      {"UIGuildBossReward", "UIGuildBoss/{0}/{0}"},
      {"UIGuildTask", "UIGuild/{0}/{0}"},
      {"UIGuildContribute", "UIGuild/{0}/{0}"},
      {"UIGuildAuction", "UIGuild/{0}/{0}"},
      {"UIGuildShopExchange", "UIGuild/UIGuildShop/{0}"},
      {"UIGuildShop", "UIGuild/UIGuildShop/{0}"},
      {"UIGuildCreate", "UIGuild/UIGuildJoin/{0}"},
      {"UIGuildJoin", "UIGuild/UIGuildJoin/{0}"},
  };
  // "UISetup" is in no row and becomes "UISetup/UISetup" below UIRoot.
  std::string_view path = "{0}/{0}";
  // A row without {0} does not use the name: "UIMainPage" gives just the folder "UIMain/Page/".
  for (auto& row : kElsewhere)
    if (row.screen == screen) path = row.path;
  std::string name(screen);
  // This comes last and so wins over the table: "UIAct_Spring" gives
  // "UINewActivity/Spring.prefab".
  if (constexpr std::string_view kPage = "UIAct_"; screen.starts_with(kPage)) {
    name = screen.substr(kPage.size());
    path = "UINewActivity/{0}.prefab";
  }
  return std::string(UIRoot) + engine::Format(path, {name});
}

std::string TemplateAt(std::string_view path) {
  if (path.ends_with(".prefab")) path.remove_suffix(7);
  // The longest form is tried first, so the most specific match wins: "A/B/C" is looked up as
  // "A/B/C", then "B/C", but not as "C". A path without a '/' is not looked up at all.
  const auto& store = engine::App::State<engine::Resources>();
  // The last folder always counts: "UISpine/Mage" is not "Hero/Mage".
  for (auto rest = path; rest.find('/') != rest.npos; rest.remove_prefix(rest.find('/') + 1))
    if (std::string found = store.Find(rest); !found.empty()) return found;
  // Nothing matched. Only the copy in the loop was shortened, so the caller gets all the folders
  // back, without the ".prefab".
  return std::string(path);
}

}  // namespace Const::Path
