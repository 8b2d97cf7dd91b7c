#pragma once
// The block that every hero of the guild hall carries: his name, a statue's flower count, and the speech
// bubbles. Members talk by themselves now and then; the player's hero says what the player chooses.
#include "ui/framework/screen.h"
#include "util/table.h"

class Hero;
class HeroAutoMove;
struct DRPlazaExpression;
namespace proto::guild {
class GuildFlowerRankingInfo;
class GuildMemberSquareInfo;
}  // namespace proto::guild

enum class ExpressionType { Emote = 1, Line = 2 };  // DRPlazaExpression::Type

class GuildLogicRoot : public GameComponent {
 public:
  void InitMain();  // on the player's hero
  void Init(Hero& hero, const proto::guild::GuildMemberSquareInfo& member, HeroAutoMove& autoMove);
  void InitRank(const proto::guild::GuildFlowerRankingInfo& statue);

  void OnNearHero(Hero* nearest);
  void Talk(Row<DRPlazaExpression> row);
  // Asks the server, then lets a flower fly from the button to this member.
  Task<> SendFlower(Ref<Object> button);

  // Both are empty on the player's hero and on statues.
  const std::string& memberID() const { return member_id_; }
  const std::string& PlayerName() const { return player_name_; }
  int32_t CurFlowerNum() const;  // sent by the player today

  Ref<Object> TextTalkObj, EmojiTalkObj, flowerBadge;
  Ref<Label> TalkLabel, nameLabel, flowerLabel;
  Ref<Image> EmojiIcon;
  Vec2 NPCTalkTime{3, 10};   // shortest and longest silence, in seconds
  Vec2 NPCTalkProb{10, 50};  // percent for each frame after the silence
  engine::Color normalColor, NearColor{255, 0, 0, 255};
  DESCRIBE(TextTalkObj, EmojiTalkObj, flowerBadge, TalkLabel, nameLabel, flowerLabel, EmojiIcon, NPCTalkTime,
           NPCTalkProb, normalColor, NearColor)

 private:
  enum class NPCTalkState { Think, Wait, Talk };

  void Update() override;
  void UpdateTalk();
  void SetNearState(bool near);

  std::string member_id_, player_name_;
  Ref<Hero> hero_;
  Ref<HeroAutoMove> aimove;  // null on the player's hero and on statues
  NPCTalkState talkState = NPCTalkState::Think;
  float showTalkTime = 0;  // seconds that the bubble stays
  float talkTime = 0;      // seconds of silence left
  int32_t talkProb = 0;
};
