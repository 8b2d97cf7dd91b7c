#pragma once
// What a pop-up holds while it lies over the battle: the pause, the silence of the weapons and the value of
// `Utils::UI::fightUIState()`. Each pop-up has a holder of its own, so the battle runs on only when the last
// one has let go, in whatever order they close. A holder that is destroyed lets go.
//
//   BattlePopup popup_;
//   popup_.Open(BattlePopup::Kind::PauseMenu);
//   popup_.Close();
#include <optional>

#include "engine/core/app.h"
#include "engine/core/describe.h"

namespace Utils::UI {

// Which screen lies over the battle.
ENUM(FightUIState, Normal, SelectWeapon, PauseMenu, TurnTable, BuffInfo, TryWeapon, SuppressingFire,
     IntensifierDraw);

struct OverBattle {
  FightUIState state = FightUIState::Normal;
};
inline FightUIState& fightUIState() { return engine::App::State<OverBattle>().state; }

}  // namespace Utils::UI

class BattlePopup {
 public:
  enum class Kind {
    Cards,
    EnemyEffects,
    PauseMenu,
    TurnTable,
    BuffInfo,
    SuppressingFire,
    IntensifierDraw,
    EnemyPreview,
    SupportOffer,
    TakenCards,
    WeaponEffect,
    SkillTips,
    Tutorial,
    Revive,
    Video,
    Result
  };

  // True while any pop-up is open or on its way. Whoever would open another one waits.
  static bool AnyOpen();

  BattlePopup() = default;
  BattlePopup(const BattlePopup&) = delete;
  ~BattlePopup() { Close(); }

  void Open(Kind kind);
  void Resume() { pause_.reset(); }  // the battle runs on while the pop-up plays its closing animation
  void Close();
  bool IsOpen() const { return kind_.has_value(); }

 private:
  static void Apply();

  std::optional<Kind> kind_;
  std::optional<engine::Pause> pause_;
};
