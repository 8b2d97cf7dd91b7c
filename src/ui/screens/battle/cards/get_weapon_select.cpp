/*
 * Runs the panel that opens at a level-up. OpenPage either hands over to the pick-two face or
 * draws an offer through ChooseSkillMgr, deals it onto the cards and saves the battle. From there
 * the player takes a card, takes all, or refreshes, which draws and deals again. Choosing() guards
 * these actions: it is true while the popup is open and the tap blocker is off, so a panel that is
 * leaving ignores further input. The counts of refreshes and uses are kept in RunCounters, not in
 * the panel.
 */
#include "ui/screens/battle/cards/get_weapon_select.h"

#include "battle/choices/card_draw.h"
#include "battle/choices/choose_skill_mgr.h"
#include "battle/scene/fight_save.h"
#include "battle/scene/party.h"
#include "battle/scene/run_counters.h"
#include "battle/units/hero.h"
#include "battle/units/hero_voices.h"
#include "data/offers/month_cards.h"
#include "data/offers/privileges.h"
#include "data/player/functions.h"
#include "engine/core/text.h"
#include "engine/ui/stray_taps.h"
#include "framework/constants.h"
#include "framework/enumerations/constants.h"
#include "framework/enumerations/sounds.h"
#include "framework/error_upload.h"
#include "framework/message_box.h"
#include "framework/tips.h"
#include "platform/analytics.h"
#include "platform/channel_logic.h"
#include "tables/hero_tables.h"
#include "tables/level_tables.h"
#include "tables/skill_tables.h"
#include "ui/framework/visit.h"
#include "util/text.h"

REGISTER(GetWeaponSelect);

namespace {

using engine::Ease;
using Utils::Text::GetLanguageText;

constexpr const char* kRefreshAd = "AdType_SkillRefresh";
constexpr auto kTakeAll = Const::TableDefine::PrivilegeType::GetAllSkill;

// Seconds and scales of the animations.
constexpr float kFadeInTime = 0.15f, kBannerTime = 0.35f;
constexpr float kLeaveTime = 0.5f;
constexpr float kBannerScale = 0.6f, kTakenScale = 1.3f, kLeftScale = 0.7f;

ChooseSkillMgr& Cards() { return ChooseSkillMgr::Instance(); }

// The offer can hold kNoCard in places that stay empty. This copy leaves them out for reports and
// for taking all, while DealCards reads the list itself, where the position matters.
IntList OfferedCards() {
  IntList cards = Cards().pick_up_list;
  std::erase(cards, kNoCard);
  return cards;
}

float TakeAllPrivilege() { return Global<Privileges>().GetPrivilege(kTakeAll); }

// What is left of the table's limit in this run: a limit of 5 with 2 videos used leaves 3. Callers
// test for more than 0.
int32_t AdRefreshesLeft() {
  return Const::GetTableConst(Const::TableDefine::ConstType::FightRefresh_Limit) -
         InBattle<RunCounters>().ADRefreshWeaponCount;
}

// A card that cannot be applied must not keep the player in the panel.
void TakeCard(int32_t skill_id) {
  Guard("card", [&] {
    Cards().HandChooseSkill(skill_id);
    GetWeaponSelect::SuperSkillPlayVoice(skill_id);
  });
}

}  // namespace

void GetWeaponSelect::OpenPage(LevelUpType) {
  // Taken from the real clock, since the battle is paused while the player thinks; ReportChoice
  // derives the thinking time from it.
  openTime = Now().real;
  engine::NoteUnasked();  // the last tap was meant for the fight
  Utils::Sound::PlaySound(AudioIDType::HeroLevUp);
  ErrorUpload::UtilsLogOnError("w4");
  if (TheBattle().IsFourToTwoSkillMode()) return InitFourToTwoSkillPage(false);
  // An offer that fails to open must not leave the battle paused behind a broken panel, so the
  // error closes it.
  try {
    OfferCards();
  } catch (const std::exception& error) {
    LogError(std::string("GetWeaponSelect.OpenPage ERROR: err:") + error.what());
    ClosePage();
  }
}

void GetWeaponSelect::Appear(BattlePopup::Kind kind) {
  popup_.Open(kind);
  // Undoes the block that OnSelectSkill sets; without this Choosing() would stay false and the
  // reopened panel would take no taps.
  enableClickObj->SetActive(false);
  Show();
  object().alpha = 0;
  // Runs on real time because the game's clock stands still under the popup.
  engine::TweenFade(object(), 1, kFadeInTime, {.real_time = true, .key = "Fade"});
}

// An offer that was shown and not taken, or that was restored with the fight, is shown again.
void GetWeaponSelect::OfferCards() {
  if (!Cards().HasOffer()) Cards().RandomSkills(int32_t(selectList.size()), false);
  std::string cards_list;
  for (const int32_t id : OfferedCards()) cards_list += (cards_list.empty() ? "" : ",") + std::to_string(id);
  ChannelLogic::SendShuShuEvent("cards_pop",
                                {{"level_name", TheBattle().Level->Name}, {"cards_list", cards_list}});
  ChannelLogic::SendShuShuPageEvent("1-2");
  // The events above are sent even for an empty offer. ClosePage then sends its own page event, so
  // the two page reports still pair up.
  if (!Cards().HasOffer()) return ClosePage();

  Appear(BattlePopup::Kind::Cards);
  SetObjActive(GoldLevelNode4_2, false);
  WeaponNode3_1->SetActive(true);
  banner->SetLocalScale(kBannerScale);
  engine::TweenScale(*banner, {1, 1}, kBannerTime, {.ease = Ease::OutBack, .real_time = true});
  DealCards();
  if (guide) guide->ExternalTriggerGuide();
  RefreshBtnUpdate();
  // Goes down by one with each offer shown and stops at 0: 3 becomes 2, and 0 stays 0. It is
  // changed before the save below.
  int32_t& disabled = InBattle<RunCounters>().ADGetAllWeaponDisableCount;
  if (disabled > 0) --disabled;
  InBattle<FightSave>().SaveBattle();  // the periodic save stands still while the game is paused
}

// The cards turn face up, one after another.
void GetWeaponSelect::DealCards() {
  const IntList& offer = Cards().pick_up_list;
  ErrorUpload::UtilsLogOnError("w5");
  for (size_t i = 0; i < selectList.size(); ++i) {
    Object& card = selectList[i]->object();
    // A place is filled if the offer reaches that far and holds a card there: with kNoCard in the
    // second of three places, the first and third show and the second is hidden.
    const bool filled = i < offer.size() && offer[i] != kNoCard;
    card.SetActive(filled);
    if (!filled) continue;
    selectList[i]->SetData(offer[i], {this, &GetWeaponSelect::OnSelectSkill});
    // OnSelectSkill leaves the cards enlarged or shrunk, so the size is set back before they are
    // dealt again.
    card.SetLocalScale(1);
    selectList[i]->TurnFaceUp(i);
  }
  ErrorUpload::UtilsLogOnError("w6");
}

void GetWeaponSelect::ClosePage() {
  ChannelLogic::SendShuShuPageEvent("1-1");
  Hide();
  popup_.Close();
}

Task<> GetWeaponSelect::OnSelectSkill(int32_t skill_id, Ref<WeaponSelectItem> item) {
  if (!Choosing()) co_return;
  // From here on Choosing() is false, so a second tap cannot take another card during the
  // animation.
  enableClickObj->SetActive(true);
  // The battle goes on before the cards have left. The leaving tweens, unlike those of the
  // opening, are not set to real time.
  popup_.Resume();
  ReportChoice(std::to_string(skill_id));
  TakeCard(skill_id);
  Utils::Sound::PlaySound(AudioIDType::DrawCard);

  for (const Ref<WeaponSelectItem>& slot : selectList) {
    const float scale = slot == item ? kTakenScale : kLeftScale;
    // A tap can come while the card is still turning or growing; its old tweens would work against
    // the leaving ones.
    engine::KillTweens(slot->object());
    engine::TweenScale(slot->object(), {scale, scale}, kLeaveTime);
    engine::TweenFade(slot->object(), 0, kLeaveTime, {.ease = slot == item ? Ease::InQuad : Ease::OutCubic});
  }
  engine::TweenFade(object(), 0, kLeaveTime, {.ease = Ease::InQuad, .key = "Fade"});
  co_await Delay(kLeaveTime);
  // The blocker was switched on above and Appear switches it off, so Choosing() is true here when
  // the panel has been opened anew. Closing it then would throw away the new offer.
  if (!Choosing()) ClosePage();  // else the next floor has opened it again meanwhile
}

void GetWeaponSelect::ReportChoice(const std::string& cards) const {
  ChannelLogic::SendShuShuEvent("cards_select",
                                {{"level_name", TheBattle().Level->Name},
                                 {"select_card", cards},
                                 {"think_time", engine::ToText(float(Now().real - openTime))}});
}

void GetWeaponSelect::SuperSkillPlayVoice(int32_t skill_id) {
  const auto card = Utils::Table::Load<DRSkill>(skill_id);
  // Other cards stay silent, and so does a super skill whose hero is not in the party.
  if (!card || CardFace(card->BgType) != CardFace::SuperSkill) return;
  if (Hero* hero = InBattle<Party>().FindHero(card->roleid))
    Utils::Game::HeroPlayVoice(*hero, LogicSoundComponent::eRemoteType::SuperSkill);
}

void GetWeaponSelect::RefreshBtnUpdate() {
  const RunCounters& counters = InBattle<RunCounters>();
  RefreshBtn->SetActive(counters.ResetSelectWeapon());
  SetTextEx(RefreshLabel, std::to_string(counters.RefreshSurplusCount()));

  const int32_t videos = AdRefreshesLeft();
  ADRefreshBtn->SetActive(videos > 0);
  SetTextEx(ADRefreshCount, std::to_string(videos));
  // Sent each time the buttons are refreshed while a video is left, so one opening of the panel
  // can report it more than once.
  if (videos > 0) ChannelLogic::GoogleEvent("adReward_show", {{"ad_name", kRefreshAd}});
  RefreshMonthCardGetAllSkill();
}

// Without the privilege the button leads to the month card, once that can be bought.
void GetWeaponSelect::RefreshMonthCardGetAllSkill() {
  // Kept for Update, which compares it with the current privilege, and for the tap on the button,
  // which decides by it.
  GetAllSkillCount = TakeAllPrivilege();
  const int32_t used = InBattle<RunCounters>().UseAllSkillCount;
  // A privilege of 3 with 1 use shows the button with a badge of 2; with 3 uses the button is
  // hidden. A privilege of 0 shows it locked, provided the month card's function is unlocked.
  const bool usable = GetAllSkillCount > float(used);
  GetAllBtn->SetActive(GetAllSkillCount > 0
                           ? usable
                           : Global<Functions>().FuncUnLock(Const::TableDefine::Function::MonthCard));
  GetAllLock->SetActive(GetAllSkillCount <= 0);
  GetAllCount->object().parent()->SetActive(usable);
  SetTextEx(GetAllCount, std::to_string(std::max(0, int32_t(GetAllSkillCount) - used)));
}

// The player may buy the month card while the panel is open.
void GetWeaponSelect::Update() {
  // Compares each frame but refreshes the buttons only when the privilege differs from the one
  // last shown.
  if (Choosing() && Battle::Instance() && TakeAllPrivilege() != GetAllSkillCount) RefreshBtnUpdate();
}

void GetWeaponSelect::RandomNewWeapon(bool isAd) {
  Cards().RandomSkills(int32_t(selectList.size()), isAd);
  Utils::Sound::PlaySound(AudioIDType::DrawCard);
  DealCards();
  // A new draw can come out empty too; with nothing to choose, the panel must not hold the battle.
  if (!Cards().HasOffer()) ClosePage();
}

void GetWeaponSelect::OnClickRefesh() {
  if (!Choosing() || !InBattle<RunCounters>().ResetSelectWeapon()) return;
  RandomNewWeapon(false);
  InBattle<RunCounters>().AddResetSelectWeaponCount();
  RefreshBtnUpdate();
}

Task<> GetWeaponSelect::OnClickADRefesh() {
  const bool watched = co_await ChannelLogic::PlayVedio(kRefreshAd);
  // The panel may have closed while the video ran, so its state and the limit are tested after the
  // wait. A video that was not watched to success costs no refresh.
  if (!watched || !Choosing() || AdRefreshesLeft() <= 0) co_return;
  RandomNewWeapon(true);
  InBattle<RunCounters>().AddADRefreshCount();
  RefreshBtnUpdate();
}

void GetWeaponSelect::OnClickGetAllSkills() {
  if (!Choosing()) return;
  const auto offerCard = [this] {
    // Has the purchase refresh the buttons, so that the lock goes as soon as the card is paid.
    Global<MonthCards>().BattleMonthCardPayEvent = {this, &GetWeaponSelect::RefreshBtnUpdate};
    Utils::UI::Visit("UIMonthlyPass");
  };
  if (GetAllSkillCount <= 0)
    return Utils::UI::OpenMsgBox(
        {.OnOkEvent = {this, offerCard},
         .title = GetLanguageText("Tips_Title"),
         .content = GetLanguageText("Mont_Card_Unlocking_Tips", CardNameFor(kTakeAll)),
         .onlyOK = true});
  const IntList cards = OfferedCards();
  // All or nothing: if the hero cards on offer and the heroes in battle together exceed the limit,
  // no card is taken and no use is spent.
  if (size_t(std::ranges::count_if(cards, IsHeroCard)) + TheBattle().heroes.size() > kMaxHeroesInBattle)
    return Utils::UI::OpenUITips("select_hero_Max", true);

  ++InBattle<RunCounters>().UseAllSkillCount;
  std::string taken;
  for (const int32_t id : cards) {
    // Ends each id with a semicolon, so cards 11 and 12 are reported as "11;12;", whereas the
    // offer in cards_pop is joined with commas.
    taken += std::to_string(id) + ";";
    TakeCard(id);
  }
  // Closes at once, without the leaving animation that follows a single card.
  ClosePage();
  ReportChoice(taken);
}

void GetWeaponSelect::InitFourToTwoSkillPage(bool IsOnlyShowBuff) {
  // With IsOnlyShowBuff the face just displays the enemies' effects, and no cards are dealt.
  Appear(IsOnlyShowBuff ? BattlePopup::Kind::EnemyEffects : BattlePopup::Kind::Cards);
  WeaponNode3_1->SetActive(false);
  GoldLevelNode4_2->Show();
  try {
    if (IsOnlyShowBuff)
      GoldLevelNode4_2->ShowGoldLevelSelectPage(*this);
    else
      GoldLevelNode4_2->InitData(*this);
  } catch (const std::exception& error) {
    LogError(std::string("Skill 4 Select 2 err:") + error.what());
    ClosePage();
  }
}

void GetWeaponSelect::Load4To2BuffEffect() {
  const Battle& battle = TheBattle();
  // Refreshes the effects without opening the panel, either in a ruins battle that grants no turns
  // or when a saved fight goes on.
  const bool no_turns = battle.IsRuinsMode() && battle.SelectSkillTimes < 1;
  if (no_turns || battle.ContinueFight) GoldLevelNode4_2->ContinueFightRefrshBuff(*this);
}

void GetWeaponSelect::RefreshTowerFury() { GoldLevelNode4_2->RefreshTowerFury(); }
