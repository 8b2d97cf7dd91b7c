#pragma once
// Red dots are the badges that show where something can be claimed, merged or upgraded. Nothing watches the
// player's data: change it first, then re-check the types that it affects.
//
//   UpdateRedHot(RedDotType::Talent);
//
// The main screen also re-checks all dots about once a second. The widget is ui/reddot/red_dot_item.h; each
// area lists its rules in a file of its own in ui/reddot/:
//
//   RED_DOT_RULES({RedDotType::Email, EmailRedDot},
//                 {RedDotType::Talent, IsTalentRedDot, RedDotRule::Function::Talent});
#include <bitset>
#include <map>
#include <span>

#include "data/core/global.h"
#include "framework/enumerations/functions.h"

// A type without a rule never shows a dot, but still groups the widgets that list it for re-checking.
ENUM(RedDotType, None, FirstCharge, Shop, SevendaysChallenge, MonthCard, Fund, GiftBag, Bank, SignIn, Task,
     Talent, ChapterBox, Patrol, EquipSyn, AccessorySyn, AccReplaceAndEquip, NewbieSignIn, Email, LimitGift,
     ChallengeBox, ResidentActivity, ActivitySign, ActivityTask, ActivityRecharge, PetInfo, AdCumulative,
     BattlePass, FollowUs, ActivityDiamondCost, CoiledRecharge, Handbook, RecruitPrivilege, Role, RoleRecruit,
     ChipRecruit, PetSupport, PetSyn, PetRecruit, ChipInfo, ChipEquipAndReplace, ChipSyn, ChipMarket,
     SecretKeyTask, GameCenterNew, GameCenterSign, GameCenterTask, GameInviteReward, GameCenter,
     FestivalActivity, Training, Institute, Lab, Bond, BindGoogle, Guild, GameRecruiter, Shelter_WallCanUp,
     WallLord, Intensify, EquipStage, RechargeSevenDaySign, ManyDaysLimitsPackage, NewbieRecharge, TargetTask,
     NewActivity, PayGachaActivity, BlindBox, Discord, DayGiftBag, PayBack, GemSyn, UIEnergyDot,
     PreviewFunctio, HalloweenActivity, LuckyDraw, NewTotalRecharge, WarMachineEnter, WarMachineItem,
     WarMachineSetBattle, WarMachineLevelUpPage, WarMachineStarUpPage, WarMachineSkillUpPage,
     WarMachineChipPage, RuinsMapPass, RuinsMapExchange, Tower, Gold, HalloweenActivityGiftbag,
     DragonActivity, WallLoadItem, WallLoadEquip, WallSkin, TeamPlace);

// What a rule gets from a widget that stands for no particular slot, tab or machine.
inline constexpr int32_t kNoRedDotArgument = -1;

struct RedDotRule {
  using Function = Const::TableDefine::Function;
  RedDotType type;
  bool (*holds)(int32_t argument);  // only reads
  Function gate = Function::None;   // no dot while this function is locked
};

// What the registry needs of a widget.
class RedDotView {
 public:
  virtual void Recheck(int32_t callerArgument) = 0;

 protected:
  ~RedDotView() = default;
};

class RedDotManage : public Feature {
 public:
  void InitRedDotDict();  // the login data is complete; until then every check is false

  bool Check(RedDotType type, int32_t argument = kNoRedDotArgument);
  // True at the first type that holds; the later ones are not evaluated.
  bool Check(std::span<const RedDotType> types, int32_t argument = kNoRedDotArgument);

  // Re-evaluates the widgets registered under the type, hidden ones too. `argument` reaches only widgets that
  // have none of their own.
  void UpdateRedHot(RedDotType type, int32_t argument = kNoRedDotArgument);
  void ChcekActive1S();  // the same for every type that has a rule

  // Registering again adds types. A destroyed widget drops out by itself.
  void RegisterRedDot(std::span<const RedDotType> types, RedDotView& item);
  void UnRegisterRedDot(RedDotView& item);

  bool HasRule(RedDotType type) const { return rules_.contains(type); }
  void SetRule(RedDotRule rule) { rules_[rule.type] = rule; }  // replaces the listed one until the next login

 private:
  using Types = std::bitset<256>;  // more than there are
  struct Entry {
    Ref<RedDotView> item;
    Types types;
  };
  bool Evaluate(RedDotType type, int32_t argument) const;
  void RecheckAll(Types types, int32_t argument);

  std::map<RedDotType, RedDotRule> rules_;
  std::vector<Entry> items_;
  PerLogin<bool> ready_{false};
  // Only during a pass over the widgets: many of them ask the same question.
  std::map<std::pair<RedDotType, int32_t>, bool> answers_;
  bool in_pass_ = false;
};

inline void UpdateRedHot(RedDotType type, int32_t argument = kNoRedDotArgument) {
  Global<RedDotManage>().UpdateRedHot(type, argument);
}
inline bool CheckRedDot(RedDotType type, int32_t argument = kNoRedDotArgument) {
  return Global<RedDotManage>().Check(type, argument);
}

// The rules of one source file; see RED_DOT_RULES.
struct RedDotRules {
  RedDotRules(std::initializer_list<RedDotRule> rows);
  const std::vector<RedDotRule> rows;
  const RedDotRules* const next;
};
#define RED_DOT_RULES(...) \
  static const RedDotRules ENGINE_JOIN(red_dot_rules_, __COUNTER__) { __VA_ARGS__ }
