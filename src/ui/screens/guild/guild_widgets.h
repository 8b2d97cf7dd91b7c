#pragma once
// Small widgets that several guild screens show: the emblem, a portrait, and the block with the player's
// guild. None of them calls the server.
#include "data/guild/guild.h"
#include "ui/framework/screen.h"

struct DRAssociationIcon;

// Shows "12/24". Leaves the label as it was for a guild level that the table lacks.
void SetMemberCount(const Ref<Label>& label, int32_t members, int32_t guildLevel);

// A banner with a crest on it. A missing row leaves its picture as it was.
class UIGuildFlag : public GameComponent {
 public:
  void SetData(GuildEmblem emblem);
  void SetData(const DRAssociationIcon& part);        // one picture alone, for the cells of the chooser
  void SetDataByType(const DRAssociationIcon& part);  // replaces the banner or the crest
  GuildEmblem Emblem() const { return emblem_; }

  Ref<Image> banner, icon;
  DESCRIBE(banner, icon)

 private:
  GuildEmblem emblem_;
};

// The portrait of a player, or of a hero in the frame of his quality.
class GuildHeroIcon : public GameComponent {
 public:
  void SetHeadData(int32_t head);  // a row of HeadIcon
  void SetData(int32_t roleId, int32_t skinId);
  void SetData(const DRRole& role);

  Ref<Image> Icon, Frame;
  Ref<Image> SpecialTag, SpecialFrame;  // optional
  DESCRIBE(Icon, Frame, SpecialTag, SpecialFrame)

 private:
  void ShowFrames(const DRRole& role);
};

// The player's own guild. After InitData it follows the guild's record by itself. All widgets are optional.
class UIGuildBaseInfo : public GameComponent {
 public:
  void InitData();

  Ref<UIGuildFlag> guildFlag;
  Ref<Label> NameLabel, LevelLabel, ExpLabel, MemberLabel, GuildID, desc, Notice;
  Ref<Slider> ExpBar;
  Ref<Object> Free;            // shown when anyone can join
  bool LevelNotPoint = false;  // "3" instead of "Lv 3"
  DESCRIBE(guildFlag, NameLabel, LevelLabel, ExpLabel, ExpBar, MemberLabel, GuildID, desc, Notice, Free,
           LevelNotPoint)

 private:
  void SetData();
};
