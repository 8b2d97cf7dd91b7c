#include "ui/screens/guild/scene_guild.h"

#include "battle/units/guild_hero_check.h"
#include "battle/units/hero.h"
#include "battle/units/hero_move.h"
#include "data/guild/guild_square.h"
#include "data/heroes/heroes.h"
#include "data/player/player_account.h"
#include "engine/core/text.h"
#include "framework/loading/actor_loaders.h"
#include "guild.pb.h"
#include "tables/hero_tables.h"
#include "tables/player_tables.h"
#include "ui/widgets/portraits.h"
#include "util/collections.h"
#include "util/random.h"
#include "util/text.h"

REGISTER(GuildLogicRoot);
REGISTER(SceneGuild);

namespace {

constexpr float kBubbleSeconds = 3, kShortestSilence = 6, kLongestSilence = 20;
constexpr float kPickDistance = 1;
constexpr Vec2 kWalkLimit{3.7f, 4};  // half the size of the floor
constexpr engine::Color kNearColor{255, 90, 90, 255};

}  // namespace

void GuildLogicRoot::Talk(const DRPlazaExpression& row) {
  showTalkTime = kBubbleSeconds;
  SetObjActive(EmojiIcon, row.Type == kEmote);
  SetObjActive(TextTalkObj, row.Type != kEmote);
  if (row.Type == kEmote) SetPicture(*EmojiIcon, row, "Icon");
  SetText(TalkLabel, row.Language);
}

void GuildLogicRoot::SetNearState(bool near) {
  nameLabel->color = near ? kNearColor : engine::Color();
  aimove->Stop = near;
}

void GuildLogicRoot::Update() {
  showTalkTime -= Now().step;
  if (showTalkTime > 0) return;
  SetObjActive(EmojiIcon, false);
  SetObjActive(TextTalkObj, false);
  if (!aimove) return;
  engine::Random& random = App::Current().show;
  if (talkTime <= 0) talkTime = random.Range(kShortestSilence, kLongestSilence);
  talkTime -= Now().step;
  const auto rows = Utils::Table::LoadAll<DRPlazaExpression>();
  if (talkTime <= 0 && !rows.empty()) Talk(rows[size_t(random.Below(int32_t(rows.size())))]);
}

void SceneGuild::OnShow(const std::any& userData) {
  LogicSceneBase::OnShow(userData);
  Spawn(CreateHeroAndMembers());
  Spawn(CreateStatues());
}

Task<Ref<Hero>> SceneGuild::CreateFigure(Figure figure) {
  auto loading = Utils::Actor::LoadHero<Hero>(Utils::Game::GetRoleSkinModel(figure.role, figure.skin));
  const Ref<Hero> hero = co_await loading;
  if (!hero) co_return hero;
  hero->SetPosition(figure.position);
  hero->InitGuildHero(Utils::Table::Load<DRRole>(figure.role), figure.name);
  auto& logic = guildLogic.New(&hero->object()).Get<GuildLogicRoot>();
  logic.PlayerName = figure.name;
  SetTextEx(logic.nameLabel, Plain(figure.name));
  co_return hero;
}

Task<> SceneGuild::CreateHeroAndMembers() {
  const auto role = Global<Heroes>().GetBattleRole();
  const auto skin = Global<Heroes>().GetRoleSkin(role);
  auto creating = CreateFigure(
      {role->Id, skin ? skin->Id : 0, Utils::Text::GetLanguageText("Guild_Self"), bornPoint->Position()});
  controlHero = co_await creating;
  if (!controlHero) co_return;
  controlHero->Get<HeroMove>().steered = true;
  const Ref<GuildHeroCheck> check = controlHero->object().Add<GuildHeroCheck>();
  check->mainHero = true;
  check->OnNearHeroEvent.Add(this, &SceneGuild::OnNearHero);

  const bool loaded = co_await Global<GuildSquare>().RpcGuildSquare();
  if (!loaded) co_return;
  const auto square = Global<GuildSquare>().GuildSquareData.Get();
  std::vector<Ref<Object>> nodes;
  for (const auto& node : Path->children()) nodes.push_back(*node);
  const auto anywhere = [&nodes] { return Utils::RandomList(nodes, App::Current().show)->Position(); };
  BoxObj->SetLocalPosition(anywhere());
  BoxObj->SetActive(square->chest_num() > 0);
  for (const auto& member : square->list()) {
    if (member.id() == Global<PlayerAccount>().User->Id) continue;
    auto arriving =
        CreateFigure({engine::ParseOr0(member.role_id()), member.role_skin(), member.name(), anywhere()});
    const Ref<Hero> hero = co_await arriving;
    if (!hero) continue;
    auto& logic = *hero->object().FindBelow<GuildLogicRoot>();
    logic.memberID = member.id();
    logic.aimove = hero->object().Add<HeroAutoMove>();
    logic.aimove->InitPath(*hero, nodes);
    check->guildHeros.push_back(hero);
  }
}

Task<> SceneGuild::CreateStatues() {
  const auto answer = co_await Global<GuildSquare>().RpcGuildFlowerRanking();
  if (!answer) co_return;
  std::vector ranking(answer->list().begin(), answer->list().end());
  Utils::Collections::StableSort(ranking, [](const auto& entry) { return -entry.recv_flower_num(); });
  for (size_t i = 0; i < std::min(ranking.size(), Rank->children().size()); ++i) {
    const std::string label = ranking[i].name() + " (" + std::to_string(ranking[i].recv_flower_num()) + ")";
    auto creating = CreateFigure({engine::ParseOr0(ranking[i].role_id()), ranking[i].role_skin(), label,
                                  Rank->children()[i]->Position()});
    co_await creating;
  }
}

void SceneGuild::OnNearHero(Hero* hero) {
  if (nearMember) nearMember->SetNearState(false);
  nearMember = hero ? hero->object().FindBelow<GuildLogicRoot>() : nullptr;
  if (nearMember) nearMember->SetNearState(true);
}

void SceneGuild::AddHeroTalk(const DRPlazaExpression& row) {
  if (controlHero) controlHero->object().FindBelow<GuildLogicRoot>()->Talk(row);
}

void SceneGuild::LateUpdate() {
  if (!controlHero) return;
  const Vec2 at = controlHero->object().Position();
  const Vec2 inside{std::clamp(at.x, -kWalkLimit.x, kWalkLimit.x),
                    std::clamp(at.y, -kWalkLimit.y, kWalkLimit.y)};
  if (inside != at) controlHero->SetPosition(inside);
  if (!BoxObj->Active() || (BoxObj->Position() - at).Length() >= kPickDistance) return;
  BoxObj->SetActive(false);
  Spawn(Global<GuildSquare>().RpcGuildRecvChest());
}
