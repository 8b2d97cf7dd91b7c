/*
 * Runs a hall hero's name label and bubbles, and sends him flowers. InitMain, Init and InitRank
 * each prepare one sort of hero, and only Init sets aimove, by which Update knows whether he talks
 * by himself. Talk opens a bubble and sets showTalkTime; while that lasts, Update returns early
 * and the talk states stand still.
 */
#include "ui/screens/guild/guild_logic_root.h"

#include "battle/units/hero.h"
#include "battle/units/hero_move.h"
#include "data/guild/guild_square.h"
#include "data/player/rewards.h"
#include "guild.pb.h"
#include "tables/player_tables.h"
#include "ui/screens/guild/scene_guild.h"
#include "util/random.h"

REGISTER(GuildLogicRoot);

namespace {

constexpr float kBubbleSeconds = 3;
constexpr int32_t kPercent = 100;

}  // namespace

void GuildLogicRoot::InitMain() { SetText(nameLabel, "Guild_Self"); }

void GuildLogicRoot::Init(Hero& hero, const proto::guild::GuildMemberSquareInfo& member,
                          HeroAutoMove& autoMove) {
  hero_ = hero;
  aimove = autoMove;
  member_id_ = member.id();
  player_name_ = member.name();
  SetTextEx(nameLabel, Plain(member.name()));
}

void GuildLogicRoot::InitRank(const proto::guild::GuildFlowerRankingInfo& statue) {
  SetTextEx(nameLabel, Plain(statue.name()));
  SetTextEx(flowerLabel, std::to_string(statue.recv_flower_num()));
  flowerBadge->SetActive(true);
}

int32_t GuildLogicRoot::CurFlowerNum() const { return Global<GuildSquare>().GetFlowerNum(member_id_); }

// Without the first test, a null nearest would equal the empty hero_ of a statue, and SetNearState
// would then go through a null aimove.
void GuildLogicRoot::OnNearHero(Hero* nearest) { SetNearState(nearest && nearest == hero_.Get()); }

void GuildLogicRoot::SetNearState(bool near) {
  nameLabel->color = near ? NearColor : normalColor;
  aimove->Stop = near;
}

void GuildLogicRoot::Talk(Row<DRPlazaExpression> row) {
  if (!row) return;
  showTalkTime = kBubbleSeconds;
  const bool emote = ExpressionType(row->Type) == ExpressionType::Emote;
  EmojiTalkObj->SetActive(emote);
  TextTalkObj->SetActive(!emote);
  if (emote)
    SetPicture(*EmojiIcon, *row, "Icon");
  else
    SetText(TalkLabel, row->Language);
}

void GuildLogicRoot::Update() {
  showTalkTime -= Now().step;
  if (showTalkTime > 0) return;
  EmojiTalkObj->SetActive(false);
  TextTalkObj->SetActive(false);
  if (aimove) UpdateTalk();
}

// Think draws a silence and a chance, Wait counts the silence down and then rolls in each update,
// and Talk speaks and starts over. With 4 seconds and a chance of 20, he is silent for 4 seconds
// and then speaks after about five updates on average.
void GuildLogicRoot::UpdateTalk() {
  engine::Random& random = App::Current().show;
  switch (talkState) {
    case NPCTalkState::Think:
      talkTime = random.Range(NPCTalkTime.x, NPCTalkTime.y);
      talkProb = Utils::RandomInt(int32_t(NPCTalkProb.x), int32_t(NPCTalkProb.y), random);
      talkState = NPCTalkState::Wait;
      break;
    case NPCTalkState::Wait:
      talkTime -= Now().step;
      if (talkTime <= 0 && Utils::Probability(talkProb, kPercent, random)) talkState = NPCTalkState::Talk;
      break;
    case NPCTalkState::Talk:
      Talk(SceneGuild::RandomTalkTable());
      talkState = NPCTalkState::Think;
      break;
  }
}

// The sender's own reward waits until the flower has arrived, since its pop-up would hide the flight.
Task<> GuildLogicRoot::SendFlower(Ref<Object> button) {
  if (member_id_.empty()) co_return;
  // Taken before the request, because the reward may come with the reply. It is then moved into
  // the flight, which carries it on.
  auto rewards = Global<Rewards>().Hold();
  const bool sent = co_await Global<GuildSquare>().RpcGuildSendFlower(member_id_);
  if (!sent) co_return;
  // Reached only when the request has succeeded, so a refused flower is neither recorded nor
  // shown.
  Global<GuildSquare>().SendFlowerToUser(member_id_);
  Spawn(SceneGuild::Instance()->CreateFlyFlower(object(), button, std::move(rewards)));
}
