/*
 * Tells how much a simulated player cares for a widget, in the menus and in battle. InterestIn
 * asks a table of special cases first, and only what no row matches goes on to general signs: the
 * back key, names of handlers, marks of a reward, words and red dots. IsWantedInBattle is a
 * separate yes or no from its own list of patterns, and does not consult the table. Nothing here
 * presses anything or keeps state, so an answer depends only on how the widget stands at that
 * moment.
 */
#include "game/player_habits.h"

#include <algorithm>

#include "ui/screens/battle/hud/battle_wall_skin_skill.h"

namespace {

// Narrow paths must stand above wide ones. CloseSelf in UITestPurchase finds its own row and is
// Leave, while the rest of that screen falls to the next row and is None; with the two swapped he
// would find no way out by this table.
struct Habit {
  const char* path;  // for Widget::Is
  Interest interest;
};

// The first row that matches holds. Beyond them he follows red dots, and buttons that say kGainWords.
constexpr Habit kHabits[] = {
    // He pays no money and gives nothing up.
    {"UITestPurchase*CloseSelf", Interest::Leave},
    {"UITestPurchase", Interest::None},
    {"UIMessageBox*OnClickCancel", Interest::Leave},
    {"UIMaterialDeficiency*OnClickGoBtn", Interest::None},
    {"UIMonthCardTips*OnClickContinueBtn", Interest::Gain},
    {"UISuppressingFire*OnClickDecline", Interest::Leave},  // the levels must be won without it
    {"UIMain*OnClickButton", Interest::None},               // the main tabs: he goes through them in turn

    {"UIPatrol*OnClickGetBtn", Interest::Gain},
    {"UIPatrol*OnClickQuick", Interest::None},
    {"UIPatrol*btnlist", Interest::Tab},
    {"UIPatrol*UnlockPlacement", Interest::Gain},
    {"UIPatrol*OnClickSelectBtn", Interest::Look},  // a hero for a post: any will do
    {"UIPatrol*OnClickOKBtn", Interest::Choice},
    {"UIMainLineTask*OnReceiveBtn", Interest::Gain},
    {"UIAdCumulative*OnClickKeyEvolvedBtn", Interest::Choice},
    {"UIAdCumulative*OnClickUnlockBtn", Interest::Gain},
    {"UIHandbook*OnClickReward", Interest::Gain},
    {"UIMarquee*Hide", Interest::Leave},
    {"CloseWindom", Interest::None},
    {"UIMain*OnOneKey", Interest::Gain},
    {"UIMain*OnClickFold", Interest::None},  // the dots behind it are in view
    {"chapterSelect*OnClickLeft", Interest::None},
    {"chapterSelect*OnClickRight", Interest::None},

    {"OnClickView(Equip)", Interest::Tab},
    {"UINewEquipTips*OnClickPuton", Interest::Gain},
    {"UINewEquipTips*OnClickReplace", Interest::Gain},
    {"OnClickUpgreadSlotOneKey", Interest::Gain},
    {"OnClickUpgreadStage", Interest::Gain},
    {"UIEquipUpgrade*OnUIClick", Interest::Choice},
    {"UIGemSyn*Merge:OnClick", Interest::Gain},
    {"UIGemInlay*OnClickPuton", Interest::Gain},
    {"UIAcceReplace*List", Interest::Gain},
    {"UIAccessoryInfor*OnClickReplace", Interest::Look},
    {"UIItemBoxOptional*OnClickSelectBtn", Interest::Choice},
    {"UIItemBoxOptional*OnClickOkBtn", Interest::Gain},

    {"UIPetInfo*OnClickBattleSaveBtn", Interest::Gain},
    {"UIPetDetail*OSAPetChipItem", Interest::Look},
    {"UIPetChipCompareTwo*OnClickEquipBtn", Interest::None},  // one for another, and back again
    {"UIPetChip*OnClickEquipBtn", Interest::Gain},
    {"RolePage*OnUpgradeBtn", Interest::Gain},
    {"RolePage*allroleList*OnClickSelectBtn",
     Interest::Choice},  // also who has no dot: scrolls left by the team
    {"UITalent*OnClickUnlockBtn", Interest::Gain},
    {"OnClickGrow", Interest::Gain},
    {"WallSkinItem:OnClickItem", Interest::Choice},
    {"WallSkin*OnClickActive", Interest::Gain},
    {"OnClickUpCalss", Interest::Gain},

    {"UIMain*/Challenge:OnClickEntry", Interest::Look},
    {"UIChallenge/*OnClickSweep", Interest::Gain},
    {"UIChallenge/*OnClickFight", Interest::Daily},
    {"UIChallenge/*OnClickChallengeBtn", Interest::Daily},
    {"UIChallenge/*OnClickEnter", Interest::Daily},
    {"DailyChallengeDouble*OnClickReceiveBnt", Interest::Gain},

    {"UIFestivalActivity*OnClickEntryBtn", Interest::Choice},  // a round of the vote
    {"UIFestivalActivity*OnClickVoteBtn", Interest::Gain},
    {"UIWheelDraw*OnClickSkipAni", Interest::None},
    {"UIWheelDraw*OnClickCell", Interest::Choice},
    {"UIWheelDraw*OnClickConfirm", Interest::Gain},
    {"UIWheelDraw*TurnOnce", Interest::Gain},
    {"ActivityTurnCard*TurnCardItemPrefab*OnClickBtn", Interest::Gain},
    {"ActivityTurnCard*OnRefreshBtn", Interest::Gain},
    {"Activity/*tabs/5", Interest::Tab},                            // the shop
    {"Activity/*HeroTowerShopPrefab*OnCostBtn", Interest::Choice},  // he tries to buy each of the goods
    {"Activity/*OnCostBtn", Interest::Gain},
    {"OnClickAutoJoin", Interest::Gain},
    {"Guild*OnClickEnterGuildScene", Interest::None},  // he does not walk about
    {"Guild*OnClickShop", Interest::Look},
    {"UIGuildShop*OnClickBuy", Interest::Gain},
    {"UIGuildAuction*OnClickCut", Interest::Gain},

    // Diamonds go into equipment and heroes.
    {"ShopPage*/Gold/Ten", Interest::Gain},
    {"RecruitPage*talentMarket*costBtn.1", Interest::Gain},
};

// Compared as a whole, or with a count behind it: "Claim (3)" matches "Claim", but "Claim all" and
// "Claimed" do not, which is why the longer texts have entries of their own.
constexpr std::string_view kGainWords[] = {"Claim",   "Claim all", "Claim all levels ×1", "Free", "Collect",
                                           "Sign in", "Receive"};
// Cells that pay when tapped, and the object that tells so.
constexpr std::pair<const char*, const char*> kMarkedClaims[] = {{"OnClickMilestone", "claimable"},
                                                                 {"OnClickBox", "normalObj"},
                                                                 {"OnClickIconBtn", "Receive"},
                                                                 {"OnClickMainLineBtn", "done"}};
// Sought anywhere in the handler's name and with regard to case, so "Close" also covers CloseSelf
// and OnClickClose. "OnClickSkip" would cover OnClickSkipAni too, but for UIWheelDraw a row of
// kHabits answers before this list is read.
constexpr std::string_view kLeavingHandlers[] = {"Close", "Clost", "OnClickBackGround", "OnClickSkip"};

// One match is enough, so the order has no meaning here, unlike in kHabits.
constexpr const char* kWantedInBattle[] = {
    "OnClickSelect",
    "OnClickBuffYes",
    "OnClickPanel",
    "OnClickSkill",
    "OnClickSummon",
    "OnClickSkip",
    "OnClickGetWeapon",
    "OnClickStop",
    "OnClickGoBtn",
    "UIIntensifierDraw*OnClickGet",
    "OnClickClose",
    "UILevelFail*OnClickOK",
    "UILevelVictory*OnClickOK",
};

}  // namespace

Interest InterestIn(const Widget& widget) {
  const std::string handler = widget.Handler();
  // A matching row ends the search even when its button is grey: a grey Gain becomes None and is
  // not looked at again for words or a red dot. The other interests hold for grey widgets too.
  for (const Habit& habit : kHabits)
    if (widget.Is(habit.path))
      return habit.interest == Interest::Gain && widget.IsGrey() ? Interest::None : habit.interest;
  // Stands before the rewards and dots, so a way out that bears a red dot is still Leave.
  if (widget.TakesBackKey()) return Interest::Leave;
  if (std::ranges::any_of(kLeavingHandlers, [&](auto word) { return handler.find(word) != handler.npos; }))
    return Interest::Leave;
  // Both must hold. Without its mark such a cell is not refused but goes on to the tests below,
  // where a red dot can still make it Look or Choice.
  for (const auto& [claim, mark] : kMarkedClaims)
    if (widget.Is(claim) && widget.Shows(mark)) return Interest::Gain;
  const std::string words = widget.Words();
  const auto says = [&](std::string_view word) {
    return words == word || words.starts_with(std::string(word) + " (");
  };
  // A tab that says "Free" is no gain in itself; it needs a mark to count, and is then a Tab. A
  // grey button with such words likewise goes on to the marks.
  if (std::ranges::any_of(kGainWords, says) && !widget.IsTab() && !widget.IsGrey()) return Interest::Gain;
  // The arrow counts only on a widget whose handler is exactly OnClickCell; the other two signs
  // count on any.
  const bool marked = widget.HasRedDot() || widget.Shows("canUnlockTips") ||
                      (handler == "OnClickCell" && widget.Shows("Arrow"));
  if (!marked) return Interest::None;
  // Asked before the list, since a marked tab that also stands in a list must stay a Tab and not
  // become a Choice.
  if (widget.IsTab()) return Interest::Tab;
  return widget.IsInList() ? Interest::Choice : Interest::Look;
}

bool IsWantedInBattle(const Widget& widget) {
  const auto* wall_skill = widget.object()->Find<BattleWallSkinSkill>();
  // At a fill of 0.9 the skill is refused, whatever the patterns say; at 1 it still has to match
  // one of them. Widgets without this component skip the test.
  if (wall_skill && wall_skill->SkillFill->fill < 1) return false;  // it would only explain itself
  return std::ranges::any_of(kWantedInBattle, [&](auto pattern) { return widget.Is(pattern); });
}
