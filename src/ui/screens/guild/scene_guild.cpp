/*
 * Fills the guild hall with heroes and runs its small shows. OnShow gathers the path points and
 * starts three independent loads: the player's hero, the statues and the strolling members. Each
 * hero comes from LoadHero and gets a logic object from CreateLogicRoot. The player's hero needs
 * the list of members for his nearness check, and since either may be ready first, both CreateHero
 * and CreateMemberHero hand guildHeros over. Every frame LateUpdate holds the player on the floor
 * and then moves the camera after him.
 */
#include "ui/screens/guild/scene_guild.h"

#include "battle/units/guild_hero_check.h"
#include "battle/units/hero.h"
#include "battle/units/hero_move.h"
#include "data/guild/guild_square.h"
#include "data/heroes/heroes.h"
#include "data/player/player_account.h"
#include "data/player/rewards.h"
#include "engine/core/text.h"
#include "framework/enumerations/sounds.h"
#include "framework/loading/actor_loaders.h"
#include "framework/sound/logic_sound.h"
#include "guild.pb.h"
#include "tables/hero_tables.h"
#include "tables/player_tables.h"
#include "ui/framework/player_face.h"
#include "ui/widgets/portraits.h"
#include "util/random.h"

REGISTER(SceneGuild);

using engine::ParseOr0;

namespace {

constexpr int kChestDraws = 20;       // attempts to find a path point away from the entrance
constexpr float kChestClearance = 2;  // from the entrance
constexpr float kPopDelay = 0.5f;     // seconds from a flower's arrival to its rise
constexpr float kAwardDelay = 0.6f;   // and from there to the sender's reward

// Clamps to a box around the origin. A negative half size becomes 0, since std::clamp needs its
// low bound not above its high one; on that axis the result is the centre.
Vec2 Inside(Vec2 point, Vec2 half) {
  const Vec2 most{std::max(half.x, 0.0f), std::max(half.y, 0.0f)};
  return {std::clamp(point.x, -most.x, most.x), std::clamp(point.y, -most.y, most.y)};
}

}  // namespace

// The hero, the statues and the members arrive in any order.
void SceneGuild::OnShow(const std::any& userData) {
  LogicSceneBase::OnShow(userData);
  PlayBgm(int32_t(AudioIDType::MainSceneBgm));
  // Must come before the loads, because members start at a random path point and stroll along this
  // list.
  for (const auto& node : Path->children()) nodePath.push_back(*node);
  Spawn(CreateHero());
  Spawn(CreateStatues());
  Spawn(CreateTeamMember());
}

// ---- Heroes

Task<Ref<Hero>> SceneGuild::LoadHero(int32_t roleId, int32_t skinId, std::string name, Vec2 position) {
  const auto role = Utils::Table::Load<DRRole>(roleId);
  if (!role) co_return nullptr;
  const Ref<Hero> hero = co_await Utils::Actor::LoadHero<Hero>(Utils::Game::GetRoleSkinModel(roleId, skinId));
  if (!hero) co_return nullptr;
  hero->SetPosition(position);
  hero->InitGuildHero(role, name);
  co_return hero;
}

// The new object is a child of the hero's.
GuildLogicRoot& SceneGuild::CreateLogicRoot(Hero& hero) {
  return guildLogic.New(&hero.object()).Get<GuildLogicRoot>();
}

Task<> SceneGuild::CreateHero() {
  const auto role = Global<Heroes>().GetBattleRole();
  const auto skin = Global<Heroes>().GetRoleSkin(role);
  controlHero = co_await LoadHero(role->Id, skin ? skin->Id : 0, ShownPlayerName(), bornPoint->Position());
  if (!controlHero) co_return;
  controlHero->Get<HeroMove>().steered = true;
  auto& check = controlHero->object().Add<GuildHeroCheck>();
  check.mainHero = true;
  // A copy of the members ready so far; CreateMemberHero replaces it as more arrive.
  check.guildHeros = guildHeros;
  // Passed on through the scene's own event, so members can subscribe before the player's hero
  // exists.
  check.OnNearHeroEvent.Add(Owner(*this), [this](Hero* nearest) { OnNearHeroEvent.Raise(nearest); });
  controlLogic = CreateLogicRoot(*controlHero);
  controlLogic->InitMain();
}

Task<> SceneGuild::CreateStatues() {
  const auto ranking = co_await Global<GuildSquare>().RpcGuildFlowerRanking();
  if (!ranking) co_return;
  if (!Rank) co_return LogError("Guild RankRoot Error!");
  const auto& pedestals = Rank->children();
  // The ranking's order is the pedestals' order, and the shorter list decides: ten ranked members
  // and three pedestals give three statues.
  for (int i = 0; i < std::min(ranking->list_size(), int(pedestals.size())); ++i)
    Spawn(CreateStatueHero(ranking->list(i), pedestals[size_t(i)]->Position()));
}

// The member is taken by value, as the ranking it comes from may be gone before the hero has
// loaded.
Task<> SceneGuild::CreateStatueHero(proto::guild::GuildFlowerRankingInfo member, Vec2 pedestal) {
  const Ref<Hero> hero =
      co_await LoadHero(ParseOr0(member.role_id()), member.role_skin(), member.name(), pedestal);
  if (!hero) co_return;
  hero->EnableCollider(false, true);
  CreateLogicRoot(*hero).InitRank(member);
}

// One hero is started in each frame, to spread the cost of a full hall.
Task<> SceneGuild::CreateTeamMember() {
  const bool loaded = co_await Global<GuildSquare>().RpcGuildSquare();
  if (!loaded) co_return;
  const auto square = Global<GuildSquare>().GuildSquareData.Get();
  UpdateGuildBox(square->chest_num());
  for (const auto& member : square->list()) {
    // The player's own hero comes from CreateHero and would otherwise appear twice.
    if (member.id() == Global<PlayerAccount>().User->Id) continue;
    Spawn(CreateMemberHero(member));
    co_await NextStep();
  }
}

Task<> SceneGuild::CreateMemberHero(proto::guild::GuildMemberSquareInfo member) {
  const Ref<Hero> hero =
      co_await LoadHero(ParseOr0(member.role_id()), member.role_skin(), member.name(), RandomPathPoint());
  if (!hero) co_return;
  auto& stroll = hero->object().Add<HeroAutoMove>();
  stroll.InitPath(*hero, nodePath);
  GuildLogicRoot& logic = CreateLogicRoot(*hero);
  logic.Init(*hero, member, stroll);
  OnNearHeroEvent.Add(&logic, &GuildLogicRoot::OnNearHero);
  guildHeros.push_back(hero);
  // While the player's hero is still loading there is nothing to update; CreateHero copies the
  // list when he is ready.
  if (controlHero) controlHero->Get<GuildHeroCheck>().guildHeros = guildHeros;
}

// Needs at least one path point, since the pick is dereferenced.
Vec2 SceneGuild::RandomPathPoint() const {
  return Utils::RandomList(nodePath, App::Current().show)->Position();
}

void SceneGuild::LateUpdate() {
  if (!controlHero) return;
  const Vec2 at = controlHero->object().Position();
  // Put back before the camera follows, so the camera never aims at a spot outside the floor.
  if (Inside(at, floor) != at) controlHero->SetPosition(Inside(at, floor));
  FollowHero();
}

void SceneGuild::FollowHero() {
  const Vec2 view = App::State<engine::Screen>().View().size;
  // The camera's centre stays half a view away from the edge of the scenery. With a half width of
  // 20 and a view 16 wide, it moves within 12 of the centre and the picture ends at 20. If the
  // view is wider than the scenery, the camera stays in the middle.
  camera->object().SetPosition(Inside(controlHero->object().Position(), scenery - view / 2));
}

// ---- Talk, flowers and the chest

Row<DRPlazaExpression> SceneGuild::RandomTalkTable() {
  const auto rows = Utils::Table::LoadAll<DRPlazaExpression>();
  if (rows.empty()) return {};
  return &rows[size_t(App::Current().show.Below(int32_t(rows.size())))];
}

void SceneGuild::AddHeroTalk(Row<DRPlazaExpression> row) {
  // Before the hero's logic exists the line is dropped.
  if (controlLogic) controlLogic->Talk(row);
}

Task<> SceneGuild::CreateFlyFlower(Ref<Object> target, Ref<Object> button, HeldRewards reward) {
  // Without a button the flower starts where the prefab puts it.
  const Ref<Object> flower = flowerEffect.New(&object());
  if (button) flower->SetPosition(App::State<engine::Screen>().CanvasToWorld(button->Position()));
  co_await flower->Get<FlowerFlyEffect>().FlyTo(target);
  flower->Destroy();
  ReachEffect.New(&object()).Get<FlowerReachEffect>().target = target;
  co_await Delay(kPopDelay);
  PopEffect.New(&object()).Get<FlowerPopEffect>().target = target;
  co_await Delay(kAwardDelay);
  // Shown 1.1 seconds after the flower lands, the sum of both delays. Until then `reward` holds
  // it, as a parameter that lives as long as the coroutine.
  Global<Rewards>().ShowUIAward(reward.Take());
}

void SceneGuild::UpdateGuildBox(int32_t chests) {
  if (chests < 1) return BoxObj->Hide();
  Vec2 place = RandomPathPoint();
  // One draw above and at most 19 here. A point 1.5 from the entrance is drawn again, one at 2 is
  // kept. The limit ends the loop even if all points are too near, and then the last one is used.
  for (int draws = 1; draws < kChestDraws && (place - bornPoint->Position()).Length() < kChestClearance;
       ++draws)
    place = RandomPathPoint();
  BoxObj->SetPosition(place);
}
