/*
 * Runs the pick-two face: a series of turns in which four cards are offered and up to two are
 * taken. InitData resets the page and marks a turn as due; Update deals it once the fight is
 * restored, the party is complete and earlier picks have finished. Confirming applies the picks
 * and either marks the next turn or ends the series. Turn and refresh counts live in the battle's
 * PickSeries, and each deal is saved, so a restored fight resumes with the same cards. The same
 * page also lists the enemies and their effects.
 */
#include "ui/screens/battle/cards/gold_level_select.h"

#include "battle/choices/card_draw.h"
#include "battle/choices/choose_skill_mgr.h"
#include "battle/modes/enemy_effects.h"
#include "battle/modes/guild_fight.h"
#include "battle/modes/ruins_run.h"
#include "battle/scene/fight_save.h"
#include "battle/scene/party.h"
#include "battle/units/hero_voices.h"
#include "data/levels/level_preview.h"
#include "data/player/game_session.h"
#include "data/player/local_save.h"
#include "framework/enumerations/sounds.h"
#include "framework/tips.h"
#include "tables/enemy_tables.h"
#include "tables/level_tables.h"
#include "ui/screens/battle/cards/get_weapon_select.h"
#include "ui/screens/levels/enemy_cells.h"
#include "ui/widgets/fill.h"
#include "util/collections.h"
#include "util/sound.h"
#include "util/text.h"

REGISTER(GoldLevelSelect);

namespace {

constexpr int32_t OnceGetCount = 4;
constexpr size_t OnceChooseSkillMaxAmount = 2;
constexpr int32_t MaxRefreshSkillCount = 5;  // in one series
constexpr std::string_view kCurrentTurnColor = "#ffef85", kOtherTurnColor = "#ffffff";

std::string OutOf(size_t count, size_t most) {
  return "(" + std::to_string(count) + "/" + std::to_string(most) + ")";
}

size_t HeroCards(const IntList& cards) { return size_t(std::ranges::count_if(cards, IsHeroCard)); }

// The roster is capped before the subtraction, because an unsigned result below zero would wrap to
// a huge number; a full party gives 0.
size_t RoomForHeroes() {
  return kMaxHeroesInBattle - std::min<size_t>(InBattle<Party>().roster.size(), kMaxHeroesInBattle);
}

// Hero cards count only as far as the party has room. Four cards with three heroes and no room
// give 4 - 3 + 0 = 1, so one pick is enough. An offer without cards gives 0.
size_t PicksPossible(IntList offer) {
  std::erase(offer, kNoCard);
  const size_t heroes = HeroCards(offer);
  return std::min(OnceChooseSkillMaxAmount, offer.size() - heroes + std::min(heroes, RoomForHeroes()));
}

}  // namespace

void GoldLevelSelect::InitData(GetWeaponSelect& page) {
  const Battle& battle = TheBattle();
  ParentPenel = &page;
  IsTowerBuffOpenPage = false;
  MaxSelectCount = battle.SelectSkillTimes;
  CurSelectedSkills.clear();
  picks_wanted_ = 0;
  if (!battle.ContinueFight) ChooseSkillMgr::Instance().SetCurrPickUpSkills({});  // of an earlier battle
  // The cards stay hidden until RefreshSkill deals them, which can be some frames later.
  for (const Ref<WeaponSelectItem>& card : selectList) card->object().SetActive(false);
  InitCountSelected();
  RefreshCountSelected();
  ShowCounts();
  LevelEnemyPreview();
  RefreshBuff();
  // In tower and ruins battles the enemies come first, and OnClickBuffYes leads on to the cards.
  ShowFace(battle.IsTowerMode() || battle.IsRuinsMode());
  Global<LocalSave>().Save4_2PageVisible(true);
  // Nothing is drawn here; Update does it when the battle is ready.
  turn_due_ = true;
}

// Opens the enemies' face for viewing alone. No turn is marked as due, and the flag makes
// OnClickBuffYes close the panel.
void GoldLevelSelect::ShowGoldLevelSelectPage(GetWeaponSelect& page) {
  ParentPenel = &page;
  IsTowerBuffOpenPage = true;
  ShowFace(true);
  RefreshBuff();
  LevelEnemyPreview();
}

void GoldLevelSelect::ContinueFightRefrshBuff(GetWeaponSelect& page) {
  ParentPenel = &page;
  RefreshBuff();
}

void GoldLevelSelect::RefreshTowerFury() {
  const Battle& battle = TheBattle();
  // Applies while the tower battle has no turns to pick.
  if (battle.IsTowerMode() && battle.SelectSkillTimes < 1) RefreshBuff();
}

void GoldLevelSelect::ShowFace(bool enemies) {
  EnemyBuffNode->SetActive(enemies);
  Root4_2Node->SetActive(!enemies);
}

void GoldLevelSelect::OnClickBuffYes() {
  // Reads the flag and clears it in one step, so the next opening starts without it.
  if (std::exchange(IsTowerBuffOpenPage, false)) return ParentPenel->ClosePage();
  ShowFace(false);
  // Update may have dealt the cards while the enemies' face was in front, so the turning is played
  // again now that they can be seen.
  for (size_t i = 0; i < selectList.size(); ++i) selectList[i]->TurnFaceUp(i);
}

// ---- The enemies

void GoldLevelSelect::LevelEnemyPreview() {
  FillFrom<UILevelInfoPageMonsterItem>(
      *monsterRoot, monsterTemplage, Utils::Game::GetLevelPreviewEnemys(*TheBattle().Level),
      [](auto& cell, const DREnemy* enemy) { cell.Setup(Utils::Table::Load<DREnemy>(enemy->Id)); });
}

void GoldLevelSelect::RefreshBuff() {
  if (TheBattle().IsGuildMode()) return RefreshGuildBuff();
  const auto& effects = InBattle<EnemyEffects>().RandomEnemyEffects;
  FillFrom<EnemyBuffItem>(*BuffTempParent, EnemyBuffTemp, effects,
                          [](EnemyBuffItem& card, auto effect) { card.InitData(effect); });
  // A gold battle above difficulty 1 shows the node even without any effects.
  const bool hard_mine = TheBattle().IsGoldMode() && Global<GameSession>().battleData->Difficulty > 1;
  EffectList->SetActive(!effects.empty());
  TowerBuffNode->SetActive(!effects.empty() || hard_mine);
  // Cells beyond the last effect are hidden; effects beyond the last cell appear in the list
  // alone.
  for (size_t i = 0; i < TowerBuffs.size(); ++i) {
    TowerBuffs[i]->object().SetActive(i < effects.size());
    if (i < effects.size()) TowerBuffs[i]->InitHudCell(effects[i]);
  }
}

void GoldLevelSelect::RefreshGuildBuff() {
  const auto& effects = InBattle<GuildFight>().CurGuildBossEffect;
  FillFrom<EnemyBuffItem>(*BuffTempParent, EnemyBuffTemp, effects,
                          [](EnemyBuffItem& card, auto effect) { card.InitData(effect); });
  EffectList->SetActive(!effects.empty());
  TowerBuffNode->SetActive(!effects.empty());
  for (size_t i = 0; i < TowerBuffs.size(); ++i) {
    TowerBuffs[i]->object().SetActive(i < effects.size());
    // Unlike the challenge effects above, these cells are set up without the countdown.
    if (i < effects.size()) TowerBuffs[i]->InitData(effects[i]);
  }
}

// ---- The turns

void GoldLevelSelect::InitCountSelected() {
  // Three turns show three numbers and the two arrows between them.
  for (int32_t i = 0; i < std::ssize(CountSelectedNodes); ++i)
    CountSelectedNodes[i]->parent()->SetActive(i < MaxSelectCount);
  for (int32_t i = 0; i < std::ssize(ArrowNodes); ++i)
    ArrowNodes[i]->parent()->SetActive(i < MaxSelectCount - 1);
}

void GoldLevelSelect::RefreshCountSelected() {
  // Turns count from 0: in turn 1 the number 2 is highlighted and the first two arrows are lit.
  const int32_t turn = InBattle<PickSeries>().turn;
  for (int32_t i = 0; i < std::ssize(ArrowNodes); ++i) ArrowNodes[i]->SetActive(i <= turn);
  for (int32_t i = 0; i < std::ssize(CountSelectedNodes); ++i) {
    const bool current = i == turn;
    CountSelectedNodes[i]->SetActive(current);
    SetTextEx(CountTexts[i], Utils::String::GetColorString(std::to_string(i + 1),
                                                           current ? kCurrentTurnColor : kOtherTurnColor));
  }
}

void GoldLevelSelect::Update() {
  // The next offer waits until each pick has reported its end, since the cards just taken can
  // change the party and with it what may be picked.
  if (!turn_due_ || picks_unfinished_ > 0 || !Battle::Instance() || InBattle<FightSave>().Restoring() ||
      !InBattle<Party>().Complete())
    return;
  // Cleared before the work, so a deal that fails ends the series instead of failing again in
  // every frame.
  turn_due_ = false;
  try {
    RefreshCountSelected();
    RefreshSkill();
  } catch (const std::exception& error) {
    LogError(std::string("Skill 4 Select 2 err:") + error.what());
    EndSeries();
  }
}

void GoldLevelSelect::SaveBattleData(bool open) {
  Global<LocalSave>().Save4_2PageVisible(open);
  InBattle<FightSave>().SaveBattle();
}

void GoldLevelSelect::RefreshSkill() {
  CurSelectedSkills.clear();
  auto& cards = ChooseSkillMgr::Instance();
  if (!cards.HasOffer()) cards.RandomSkills(OnceGetCount, false);  // else it was restored with the fight
  const IntList offer = cards.GetCurrPickUpSkills();
  picks_wanted_ = PicksPossible(offer);
  // If no card can be taken, for example when the offer holds just heroes and the party is full,
  // the series ends even with turns left.
  if (picks_wanted_ == 0) return EndSeries();
  // Saved after the draw, so that leaving and coming back does not bring other cards.
  SaveBattleData(true);
  ShowCounts();
  for (size_t i = 0; i < selectList.size(); ++i) {
    WeaponSelectItem& card = *selectList[i];
    const bool filled = i < offer.size() && offer[i] != kNoCard;
    card.object().SetActive(filled);
    if (!filled) continue;
    card.SetData(offer[i], {this, &GoldLevelSelect::OnSelectSkill});
    card.SetSelectedVisible(false);
    card.TurnFaceUp(i);
  }
}

void GoldLevelSelect::ShowCounts() {
  const auto show = [](const Ref<Label>& text, size_t count, size_t most, bool usable) {
    SetTextEx(text, OutOf(count, most));
    // The grey is for the eye alone; the handlers of both buttons check the counts themselves.
    text->object().parent()->Get<Image>().grey = !usable;  // the button
  };
  // Before the first deal the number of picks is not known yet, so the label reads "(0/2)".
  const size_t wanted = picks_wanted_ > 0 ? picks_wanted_ : OnceChooseSkillMaxAmount;
  const int32_t refreshes = InBattle<PickSeries>().refreshes;
  show(RefreshCountText, refreshes, MaxRefreshSkillCount, refreshes < MaxRefreshSkillCount);
  show(SkillChooseCountText, CurSelectedSkills.size(), wanted, CurSelectedSkills.size() >= wanted);
}

void GoldLevelSelect::OnSelectSkill(int32_t skill_id, Ref<WeaponSelectItem> item) {
  // A count of 0 means no offer is open: before a deal, after confirming or after the series.
  if (picks_wanted_ == 0) return;
  // A tap on a picked card takes it back: erase returns 1 for it and 0 for a card not yet picked.
  const bool picked = std::erase(CurSelectedSkills, skill_id) > 0;
  if (!picked) {
    if (CurSelectedSkills.size() >= OnceChooseSkillMaxAmount)
      return Utils::UI::OpenUITips("select_two_skills", true);
    // Room is compared with the heroes already picked, as those have not joined yet: with one free
    // place and one hero picked, a second is refused.
    if (item->IsNewhero() && HeroCards(CurSelectedSkills) >= RoomForHeroes())
      return Utils::UI::OpenUITips("select_hero_Max", true);
    CurSelectedSkills.push_back(skill_id);
  }
  item->SetSelectedVisible(!picked);
  ShowCounts();
}

void GoldLevelSelect::OnClickRefesh() {
  if (picks_wanted_ == 0) return;
  int32_t& refreshes = InBattle<PickSeries>().refreshes;
  // The limit holds for the whole series; a new turn does not renew it, EndSeries does.
  if (refreshes >= MaxRefreshSkillCount) return Utils::UI::OpenUITips("Tips_CountNotEnough", true);
  ++refreshes;
  // RefreshSkill keeps an existing offer, so it has to be emptied to get a new draw. The picks so
  // far are dropped as well.
  ChooseSkillMgr::Instance().SetCurrPickUpSkills({});
  RefreshSkill();
}

void GoldLevelSelect::OnClickYes() {
  if (picks_wanted_ == 0) return;
  if (CurSelectedSkills.size() < picks_wanted_) return Utils::UI::OpenUITips("select_two_skills", true);
  // The picks are moved out and the count is cleared before any card is applied, so another tap
  // meanwhile has no effect.
  const IntList picks = std::exchange(CurSelectedSkills, {});
  picks_wanted_ = 0;
  if (TheBattle().IsRuinsMode()) InBattle<RuinsRun>().AddRuins4_2Skill(picks);
  Utils::Sound::PlaySound(AudioIDType::DrawCard);
  for (const int32_t id : picks) {
    // Counted before the call, so that a card finishing within it does not bring the count below
    // zero.
    ++picks_unfinished_;
    try {
      ChooseSkillMgr::Instance().ChooseSkill(id, {this, &GoldLevelSelect::SkillComplete});
    } catch (const std::exception& error) {  // a card that cannot be applied must not hold the page
      LogError(error.what());
      // Stands in for the report that a failed card will not send; otherwise Update would wait
      // forever.
      SkillComplete();
    }
  }
  // With three turns, the first two confirmations raise the count to 1 and 2 and go on, and the
  // third reaches 3 and ends the series.
  if (++InBattle<PickSeries>().turn >= MaxSelectCount) return EndSeries();
  turn_due_ = true;
}

void GoldLevelSelect::SkillComplete() { --picks_unfinished_; }

void GoldLevelSelect::EndSeries() {
  picks_wanted_ = 0;
  // Both counts start from 0 in the next series, which again gets its full number of refreshes.
  InBattle<PickSeries>().turn = InBattle<PickSeries>().refreshes = 0;
  ChooseSkillMgr::Instance().SetCurrPickUpSkills({});
  ParentPenel->ClosePage();
  // Saved after the offer and counts are cleared, so a restored fight does not bring back the
  // finished series.
  SaveBattleData(false);
  Utils::Game::RandomHeroPlayVoice(LogicSoundComponent::eRemoteType::BattleStart, true);
  if (TheBattle().IsRuinsMode()) InBattle<RuinsRun>().RefreshRuinsSkill(true);
}
