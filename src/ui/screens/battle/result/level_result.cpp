/*
 * Fills the result screen from the finished battle and then reveals it in timed steps. Present
 * gathers the figures, lets the reward, ranking and offer widgets fill themselves, fits the column
 * to the screen and hands the visible parts to PopIn. PopIn sets settled_ at its end, and until
 * then a tap on the background does nothing. Both ways out go through OnClickOK, which returns to
 * the main scene once.
 */
#include "ui/screens/battle/result/level_result.h"

#include "battle/battle.h"
#include "battle/modes/guild_fight.h"
#include "battle/result/battle_result.h"
#include "battle/scene/kills.h"
#include "data/player/local_save.h"
#include "engine/ui/layout.h"
#include "ui/screens/battle/fight_name.h"
#include "util/text.h"

REGISTER(SettledBtnAnimation);

namespace {

constexpr float kPopTime = 0.2f;
constexpr float kSlideTime = 0.25f;
constexpr float kFirstLook = 1;  // seconds in which a tap may still have been meant for the fight

}  // namespace

void SettledBtnAnimation::Prepare() {
  object().SetLocalPosition(startroot->LocalPosition());
  object().SetActive(isshow);
}

void SettledBtnAnimation::PlayAnimation() {
  Show();
  // The layout must run before endroot's position is read, or the slide could aim at an outdated
  // place.
  engine::LayOutNow(object());
  engine::TweenMove(object(), endroot->LocalPosition(), kSlideTime, {.real_time = true});
}

// The order counts: ShowBattle sets shown_rewards_ before the cells are made from it, and the
// ranking and the offer decide whether they show before the column's height is measured. The
// reward cells must exist before they are collected for PopIn.
void LevelResult::Present(bool victory, const std::vector<Ref<Object>>& stars) {
  popup_.Open(BattlePopup::Kind::Result);
  if (Battle::Instance()) {
    TheBattle().StopBgm();  // its key is not that of the fanfare
    Guard("result", [this] { ShowBattle(); });
  }
  rewards->ShowRewards(shown_rewards_);
  ranking->RefreshDmg();
  doubleOffer->InitData(victory, {this, &LevelResult::AddRewards});
  engine::LayOutNow(object());
  FitColumn();
  Global<LocalSave>().ClearFightData();

  std::vector<Ref<Object>> parts = AniObj;
  parts.insert(parts.end(), stars.begin(), stars.end());
  for (const Own<Object>& cell : rewards->root->children()) parts.push_back(cell.get());
  if (doubleOffer->monthCardobj) parts.push_back(&doubleOffer->monthCardobj->object());
  Spawn(PopIn(std::move(parts)));
}

// In the middle, as tall as it is now. It hangs from its upper edge, so what comes or goes below later does
// not move the rest.
void LevelResult::FitColumn() {
  // A column 1600 high on a screen of 1200 gets scale 0.75 and y = 600, so its upper edge meets
  // the screen's. The scale is never above 1.
  const float height = Column->Size().y, scale = std::min(1.0f, object().Size().y / height);
  Column->SetLocalScale(scale);
  Column->SetLocalPosition({0, height * scale / 2});
}

void LevelResult::OnUpdateEveryFrame(float) {
  const Vec2 canvas = App::State<engine::Screen>().Canvas();
  if (std::exchange(canvas_, canvas) != canvas) FitColumn();  // the phone was folded
}

void LevelResult::ShowBattle() {
  SetFightName(levelLabel);
  SetTextEx(killLabel, std::to_string(InBattle<Kills>().KillAmount));
  const bool guild = TheBattle().IsGuildMode();
  damageLabel->object().parent()->SetActive(guild);
  if (guild) SetTextEx(damageLabel, Utils::Game::GetNumberK(InBattle<GuildFight>().CountedDamage()));
  shown_rewards_ = InBattle<BattleSettlement>().Rewards();
}

void LevelResult::AddRewards(IntMap more) {
  // The extra goes into the amounts already shown, because ShowMore redraws the whole set.
  for (const auto& [id, count] : more) shown_rewards_.Add(id, count);
  rewards->ShowMore(shown_rewards_);
}

// Parts follow each other by kPopTime. Five of them start at 0 to 0.8 seconds, the buttons slide
// at 1.0, and settled_ is set at 2.25.
Task<> LevelResult::PopIn(std::vector<Ref<Object>> parts) {
  for (const Ref<SettledBtnAnimation>& buttons : settleBtnAni) buttons->Prepare();
  float delay = 0;
  for (const Ref<Object>& part : parts) {
    // Without this a part would be visible at full size until its delay has passed.
    part->SetLocalScale(0);
    engine::TweenScale(*part, {1, 1}, kPopTime,
                       {.ease = engine::Ease::OutBack, .delay = delay, .real_time = true});
    delay += kPopTime;
  }
  co_await RealDelay(delay);
  for (const Ref<SettledBtnAnimation>& buttons : settleBtnAni) buttons->PlayAnimation();
  co_await RealDelay(kSlideTime + kFirstLook);
  settled_ = true;
}

void LevelResult::OnClickOK() {
  const Ref<Battle> battle = Battle::Instance();
  if (!battle) return CloseSelf();
  // leaving_ stays set, so a second tap cannot start the return again.
  if (!std::exchange(leaving_, true)) battle->ReturnMainScene(true);
}

// Whoever just misses "Double it" must not lose the offer.
void LevelResult::OnClickBackGround() {
  if (settled_ && !doubleOffer->IsOffered()) OnClickOK();
}
