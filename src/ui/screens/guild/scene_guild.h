#pragma once
// The guild hall, a walkable scene: the player's hero is steered, the members' heroes stroll and chat, those
// with the most flowers stand on pedestals, and a chest may lie on the floor. UIGuildScene is its overlay.
#include "engine/render/screen.h"
#include "framework/objects/scene_base.h"
#include "ui/screens/guild/guild_hall_effects.h"
#include "ui/screens/guild/guild_logic_root.h"

class HeldRewards;

class SceneGuild : public LogicSceneBase<SceneGuild> {
 public:
  void OnShow(const std::any& userData) override;

  static Row<DRPlazaExpression> RandomTalkTable();  // null when the table is empty
  void AddHeroTalk(Row<DRPlazaExpression> row);     // above the player's hero
  // A flower flies from a button of the overlay to the target and blooms; then `reward` is shown, or as soon
  // as the player leaves the hall.
  Task<> CreateFlyFlower(Ref<Object> target, Ref<Object> button, HeldRewards reward);

  Ref<Hero> controlHero;              // the player's; null while it loads
  std::vector<Ref<Hero>> guildHeros;  // the strolling members, without the statues
  Event<Hero*> OnNearHeroEvent;       // every fifth frame, with the member next to the player or null

  Prefab guildLogic, flowerEffect, ReachEffect, PopEffect;
  Ref<GuildSceneBox> BoxObj;
  Ref<Object> bornPoint, Path, Rank;  // the children of the last two are path points and pedestals
  Ref<engine::Camera> camera;
  Vec2 floor;    // half the size of the ground on which the player can walk
  Vec2 scenery;  // half the size of what the camera may show
  DESCRIBE(guildLogic, flowerEffect, ReachEffect, PopEffect, BoxObj, bornPoint, Path, Rank, camera, floor,
           scenery)

 private:
  bool IsEnableUpdate1S() override { return false; }
  void LateUpdate() override;
  void FollowHero();

  Task<Ref<Hero>> LoadHero(int32_t roleId, int32_t skinId, std::string name, Vec2 position);
  GuildLogicRoot& CreateLogicRoot(Hero& hero);
  Task<> CreateHero();
  Task<> CreateStatues();
  Task<> CreateStatueHero(proto::guild::GuildFlowerRankingInfo member, Vec2 pedestal);
  Task<> CreateTeamMember();
  Task<> CreateMemberHero(proto::guild::GuildMemberSquareInfo member);
  void UpdateGuildBox(int32_t chests);
  Vec2 RandomPathPoint() const;

  std::vector<Ref<Object>> nodePath;
  Ref<GuildLogicRoot> controlLogic;
};
