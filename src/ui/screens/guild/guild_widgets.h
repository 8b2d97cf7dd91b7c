#pragma once
// Widgets that several guild screens show: the emblem, the block with the player's guild, and the form for
// a guild's texts and join rule.
#include "data/guild/guild.h"
#include "engine/ui/input_field.h"
#include "ui/framework/screen.h"

class UIGuildFlag : public GameComponent {
 public:
  void SetData(GuildEmblem emblem);  // a missing row leaves its picture as it was

  Ref<Image> banner, icon;
  DESCRIBE(banner, icon)
};

// Follows the guild's record by itself.
class UIGuildBaseInfo : public GameComponent {
 public:
  void OnClickCopy();

  Ref<UIGuildFlag> guildFlag;
  Ref<Label> NameLabel, LevelLabel, ExpLabel, MemberLabel, GuildID, Notice;
  Ref<Slider> ExpBar;
  DESCRIBE(guildFlag, NameLabel, LevelLabel, ExpLabel, MemberLabel, GuildID, Notice, ExpBar)
  ACTIONS(OnClickCopy)

 private:
  void CpnStart() override;
  void SetData();
};

class GuildSettingsForm : public GameComponent {
 public:
  std::optional<GuildSettings> Read() const;  // shows a toast and returns nullopt for an invalid text

  Ref<engine::InputField> DescInput, noticeInput;
  Ref<Toggle> freeType;
  DESCRIBE(DescInput, noticeInput, freeType)
};
