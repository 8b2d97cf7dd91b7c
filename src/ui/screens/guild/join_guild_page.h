#pragma once
// The list of guilds for a player who has none: he searches it, joins or applies, or goes on to found his
// own. It stands in the Guild tab, in UIGuildJoin and in UISearchGuild.
#include "engine/ui/input_field.h"
#include "ui/screens/guild/guild_widgets.h"

// Base of the join page and the create page.
class BaseGuildPage : public GameComponent {
 public:
  enum class GuildPage { Join, Create, Count };
  virtual void OnClickClose();
  virtual void UpdateJoinList() {}  // shows the last search
  DESCRIBE()
  ACTIONS(OnClickClose)
};

class JoinGuildPage : public BaseGuildPage {
 public:
  void InitData();
  void UpdateJoinList() override;

  void OnClickClose() override;
  void OnClickFind();
  void OnClickRefresh();
  void OnClickToggle(bool check);
  Task<> OnClickAutoJoin();
  void OnClickCreateGuild();

  Ref<OSAListAdapter> list;
  Ref<Object> nothingFound;
  Ref<engine::InputField> guildNameInput;
  DESCRIBE(list, nothingFound, guildNameInput)
  ACTIONS_MORE(BaseGuildPage, OnClickFind, OnClickRefresh, OnClickToggle, OnClickAutoJoin, OnClickCreateGuild)

 private:
  Task<> Search(std::string name, bool filterLevelRequire);
  void OnClickGuildItem(Const::JoinGuildResult result);

  bool FilterLevelRequire = false;
};
