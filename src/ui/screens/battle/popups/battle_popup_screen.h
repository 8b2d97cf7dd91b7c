#pragma once
// Base of the pop-ups over a battle that are screens of their own. It gives back whatever `popup_` holds when
// the screen closes, and closes a screen whose set-up fails, which could otherwise hold the battle for good.
#include "battle/scene/battle_popup.h"
#include "ui/framework/screen.h"

template <class Data>
class BattlePopupScreen : public UIDisplay<Data> {
 protected:
  virtual void OnInitPopup() = 0;
  void OnDestoryDisplay() override { popup_.Close(); }

  BattlePopup popup_;

 private:
  void OnInitDisplay() final {
    try {
      OnInitPopup();
    } catch (const std::exception&) {
      engine::LogCurrentException(this->GetName());
      this->CloseSelf();
    }
  }
};
