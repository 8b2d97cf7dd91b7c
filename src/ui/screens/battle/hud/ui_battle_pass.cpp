// The goal of a challenge level, on a label that the player can slide out of the way.
#include "battle/scene/pass_rule.h"
#include "data/levels/level_preview.h"
#include "ui/screens/battle/hud/hud_part.h"

class UIBattlePass : public HudPart {
 public:
  void InitData() override {
    const bool challenge = TheBattle().levelType == Battle::LevelType::Challenge;
    root->SetActive(challenge);
    if (!challenge) return;
    const PassRule& rule = InBattle<PassRule>();
    SetTextEx(progress, Utils::Game::GetLevelPassType(rule.passType, rule.PassTypeParam));
  }

  void OnClickArrowBtn() {
    isshow = !isshow;
    root->SetLocalPosition(root->LocalPosition() + Vec2{isshow ? -slide : slide, 0});
  }

  Ref<Label> progress;
  Ref<Object> root;
  float slide = 151.4f;  // how far it moves aside
  DESCRIBE(progress, root, slide)
  ACTIONS(OnClickArrowBtn)

 private:
  bool isshow = true;
};
REGISTER(UIBattlePass);
