/*
 * Keeps the wheels and reels that are due and shows the one at the front. A request joins the
 * queue, OpenNext opens the front entry when no pop-up is in the way, and Close removes it. The
 * open flag tells whether the front entry is on the screen; it is not saved with the queue, so a
 * restored entry counts as waiting again.
 */
#include "battle/drops/turntables.h"

#include "battle/scene/battle_popup.h"
#include "battle/scene/popup_parameters.h"
#include "battle/units/equip_weapons_controler.h"
#include "battle/units/hero.h"
#include "battle/weapons/base_weapon.h"
#include "framework/constants.h"
#include "framework/open_ui.h"
#include "util/random.h"

namespace {

// The hero's passive weapons that can still rise, or gold.
IntList ReelPrizes() {
  constexpr int32_t kPlaces = 7;
  IntList candidates;
  for (const Ref<BaseWeapon>& weapon : TheBattle().controlHero->weaponControl->PassiveWeapons)
    if (weapon && !weapon->LevMax()) candidates.push_back(weapon->ID());
  if (candidates.empty()) return IntList(kPlaces, Const::MarqueeGold);
  // Weapons repeat only when there are too few: three candidates give three different prizes and
  // four random repeats, nine give seven different ones.
  IntList prizes = Utils::NoRepeatRandom(std::min(int32_t(candidates.size()), kPlaces), candidates);
  while (prizes.size() < kPlaces) prizes.push_back(Utils::RandomList(candidates));
  return prizes;
}

}  // namespace

void Turntables::PickTurnTableBox(MarqueeType type, BattleDropType dropType) {
  if (TheBattle().Settlement || TheBattle().CheckPassState()) return;
  LogInfo("PickTurnTableBox:" + std::to_string(Now().game));
  queue_.push_back({.type = int32_t(type), .dropType = dropType});
}

void Turntables::SpinReel() {
  if (TheBattle().GameOver) return;
  // open_ counts as 0 or 1 here, so the reel goes ahead of the waiting boxes but behind the one on
  // the screen. The gold entry makes the reel non-empty, which is how Open tells it from a wheel.
  queue_.insert(queue_.begin() + open_, {.reel = {Const::MarqueeGold}});  // until it opens
  OpenNext();
}

void Turntables::OpenNext() {
  if (BattlePopup::AnyOpen()) return;
  // With no pop-up open, an entry still marked as open has lost its screen, so it goes before the
  // next one opens.
  Close();
  if (!queue_.empty()) Open();
}

// The screen pauses the battle while it is open.
void Turntables::Open() {
  open_ = true;
  Box& box = queue_.front();
  if (!box.reel.empty()) {
    box.reel = ReelPrizes();  // only now: while it waits, cards raise these weapons, too
    Utils::UI::OpenUI("UIIntensifierDraw", Utils::UIParameter::UIIntensifierDraw{box.reel});
    return;
  }
  LogInfo("PickTurnTableBox SlowUpdate:" + std::to_string(Now().game));
  Utils::UI::OpenUI("UIMarquee",
                    Utils::UIParameter::UIMarquee{.Type = MarqueeType(box.type),
                                                  .MonsterType = box.dropType == BattleDropType::Boss});
}

void Turntables::Close() {
  // Clearing the flag together with the pop keeps a second call from removing a box that is still
  // waiting.
  if (std::exchange(open_, false)) queue_.pop_front();
}
