#pragma once
// The guild hall, a walkable scene: the player's hero is steered, the members' heroes stroll and chat, those
// with the most flowers stand on pedestals, and a chest may lie on the floor. UIGuildScene is its overlay.
#include "framework/objects/scene_base.h"
#include "ui/framework/screen.h"

class GuildHeroCheck;
class Hero;
class HeroAutoMove;
struct DRPlazaExpression;

// The name and the speech bubbles above a hero.
class GuildLogicRoot : public GameComponent {
 public:
  static constexpr int32_t kEmote = 1;  // DRPlazaExpression::Type
  void Talk(const DRPlazaExpression& row);
  void SetNearState(bool near);

  std::string memberID, PlayerName;
  Ref<HeroAutoMove> aimove;  // null for the player and for statues
  Ref<Label> nameLabel, TalkLabel;
  Ref<Image> EmojiIcon;
  Ref<Object> TextTalkObj;
  DESCRIBE(nameLabel, TalkLabel, EmojiIcon, TextTalkObj)

 private:
  void Update() override;
  float showTalkTime = 0, talkTime = 0;  // seconds that the bubble stays, and until the next one
};

class SceneGuild : public LogicSceneBase<SceneGuild> {
 public:
  void OnShow(const std::any& userData) override;
  void AddHeroTalk(const DRPlazaExpression& row);

  Ref<Hero> controlHero;
  Ref<GuildLogicRoot> nearMember;  // the one next to the player; may be null

  Prefab guildLogic;
  Ref<Object> bornPoint, Path, Rank, BoxObj;
  DESCRIBE(guildLogic, bornPoint, Path, Rank, BoxObj)

 private:
  struct Figure {
    int32_t role, skin;
    std::string name;
    Vec2 position;
  };
  Task<Ref<Hero>> CreateFigure(Figure figure);
  Task<> CreateHeroAndMembers();
  Task<> CreateStatues();
  void OnNearHero(Hero* hero);
  void LateUpdate() override;
};
