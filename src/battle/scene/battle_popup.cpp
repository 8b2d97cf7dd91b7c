/*
 * Keeps a list of the open holders and derives the shared state from it. Open and Close change the
 * list and the holder's own pause, then Apply works out the UI state and the weapon sound from the
 * holders that remain. So closing one does not undo what another still asks for.
 */
#include "battle/scene/battle_popup.h"

#include <algorithm>

#include "framework/open_ui.h"
#include "util/sound.h"

namespace {

using Kind = BattlePopup::Kind;
using Utils::UI::FightUIState;

struct Rule {
  Kind kind;
  FightUIState state;  // Normal: leaves the state to others
  bool pauses, silences;
  const char* screen;  // null: a part of the HUD, or no reason to wait before it has opened
};

constexpr Rule kRules[] = {
    {Kind::Cards, FightUIState::SelectWeapon, true, true, nullptr},
    {Kind::EnemyEffects, FightUIState::Normal, true, false, nullptr},
    {Kind::PauseMenu, FightUIState::PauseMenu, true, true, nullptr},
    {Kind::TurnTable, FightUIState::TurnTable, true, true, "UIMarquee"},
    {Kind::BuffInfo, FightUIState::BuffInfo, true, false, "UIBuffInfo"},
    {Kind::SuppressingFire, FightUIState::SuppressingFire, true, false, "UISuppressingFire"},
    {Kind::IntensifierDraw, FightUIState::IntensifierDraw, true, true, "UIIntensifierDraw"},
    {Kind::EnemyPreview, FightUIState::Normal, true, false, nullptr},
    {Kind::SupportOffer, FightUIState::Normal, true, false, nullptr},
    {Kind::TakenCards, FightUIState::Normal, true, false, "UIShowCard"},
    {Kind::WeaponEffect, FightUIState::Normal, true, false, "UIPassiveWeaponUnLockEffect"},
    {Kind::SkillTips, FightUIState::Normal, true, false, nullptr},
    {Kind::Tutorial, FightUIState::Normal, true, false, nullptr},
    {Kind::Revive, FightUIState::Normal, true, true, nullptr},
    {Kind::Video, FightUIState::Normal, true, true, nullptr},
    {Kind::Result, FightUIState::Normal, false, true, nullptr},
};

// Dereferences the result unchecked, so every Kind must have a row in kRules.
const Rule& RuleOf(Kind kind) { return *std::ranges::find(kRules, kind, &Rule::kind); }

struct OpenPopups {
  // Plain pointers: a holder must not move while it is listed, and its destructor takes it out
  // through Close.
  std::vector<const BattlePopup*> holders;  // the newest last
};

}  // namespace

bool BattlePopup::AnyOpen() {
  if (!App::State<OpenPopups>().holders.empty()) return true;
  // A screen that is already open counts even if no holder has been opened for it yet.
  return std::ranges::any_of(kRules,
                             [](const Rule& rule) { return rule.screen && Utils::UI::IsOpen(rule.screen); });
}

void BattlePopup::Open(Kind kind) {
  // A holder that is opened again with another kind keeps its place and is not listed twice.
  if (!kind_) App::State<OpenPopups>().holders.push_back(this);
  kind_ = kind;
  // The old pause goes first, because the new kind may be one that does not pause, such as Result.
  pause_.reset();
  if (RuleOf(kind).pauses) pause_.emplace();
  Apply();
}

void BattlePopup::Close() {
  pause_.reset();
  // A second Close, or the destructor after a Close, ends here. So does a holder that outlives the
  // shared list.
  if (!std::exchange(kind_, std::nullopt) || !App::Has<OpenPopups>()) return;
  std::erase(App::State<OpenPopups>().holders, this);
  Apply();
}

void BattlePopup::Apply() {
  FightUIState state = FightUIState::Normal;
  bool silent = false;
  for (const BattlePopup* holder : App::State<OpenPopups>().holders) {
    const Rule& rule = RuleOf(*holder->kind_);
    // The newest holder with a state of its own wins. A Tutorial opened over the PauseMenu leaves
    // the state at PauseMenu, since its own is Normal.
    if (rule.state != FightUIState::Normal) state = rule.state;
    silent |= rule.silences;
  }
  Utils::UI::fightUIState() = state;
  if (silent)
    Utils::Sound::StopWeaponSound();
  else
    Utils::Sound::ResumeWeaponSound();
}
