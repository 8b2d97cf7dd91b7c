// Switches the battle between normal and double speed; developer builds have a tenfold step too. Double speed
// has to be earned, and the player's choice is remembered for each type of level.
#include "battle/level_kinds.h"
#include "battle/scene/level_effects.h"
#include "data/levels/battle_allowances.h"
#include "data/offers/month_cards.h"
#include "data/offers/privileges.h"
#include "data/player/functions.h"
#include "framework/build_settings.h"
#include "framework/constants.h"
#include "framework/enumerations/constants.h"
#include "framework/tips.h"
#include "tables/function_unlock_tables.h"
#include "tables/level_tables.h"
#include "ui/screens/battle/hud/hud_part.h"
#include "util/text.h"

class FightSpeedButton : public HudPart {
 public:
  enum class FightSpeedType { X1, X2, X10 };

  void InitData() override;
  void OnClickFightSpeed();

  Ref<Image> FightSpeedSpr;
  std::vector<Sprite> FightSpeedSprs;  // by FightSpeedType
  Ref<Object> lock;                    // shown while double speed has not been earned
  DESCRIBE(FightSpeedSpr, FightSpeedSprs, lock)
  ACTIONS(OnClickFightSpeed)

 private:
  void CheckPower();
  void SetSpeed(FightSpeedType speed);
  static void ClickSpdBtnTips();

  FightSpeedType CurFightSpeed = FightSpeedType::X1;
  bool SpeedPower = false;
};
REGISTER(FightSpeedButton);

namespace {

using Const::TableDefine::ConstType;
using Const::TableDefine::Function;

constexpr float kDeveloperSpeed = 10;
constexpr auto kSpeed = Const::TableDefine::PrivilegeType::TimeSpeed;

// Null where no function of the game gives double speed.
Row<DRFunctionCfg> SpeedFunction() {
  return Utils::Table::Load<DRFunctionCfg>(int32_t(KindOf(TheBattle().levelType).speed));
}

// A function that is not in the game takes its button along.
bool CheckSpdBtnState() {
  if (KindOf(TheBattle().levelType).speed == Function::None) return true;
  const auto function = SpeedFunction();
  return function && function->State;
}

}  // namespace

void FightSpeedButton::InitData() {
  CheckPower();
  // A card that was paid for may arrive during the fight.
  Global<MonthCards>().MonthCardsInfo.Changed.Add(Owner(*this), [this](auto&) {
    if (!SpeedPower && Battle::Instance()) CheckPower();
  });
}

void FightSpeedButton::CheckPower() {
  const Battle& battle = TheBattle();
  const bool developer = App::State<BuildSettings>().GM;
  const bool earned = InBattle<LevelEffects>().LevEff_SpdUp();
  const bool offered = CheckSpdBtnState();
  SpeedPower = developer || (offered && (earned || Global<Privileges>().GetPrivilege(kSpeed) > 0));
  const bool starts_fast = developer ? earned : SpeedPower;
  object().SetActive(developer || offered);
  SetObjActive(lock, !SpeedPower);
  SetSpeed(starts_fast && !GetLevSpdUpClose(battle.levelType) ? FightSpeedType::X2 : FightSpeedType::X1);
}

void FightSpeedButton::OnClickFightSpeed() {
  if (!SpeedPower) return ClickSpdBtnTips();
  const auto fastest = App::State<BuildSettings>().GM ? FightSpeedType::X10 : FightSpeedType::X2;
  SetSpeed(CurFightSpeed >= fastest ? FightSpeedType::X1 : FightSpeedType(int(CurFightSpeed) + 1));
  SetLevSpdUpClose(TheBattle().levelType, CurFightSpeed == FightSpeedType::X1);
}

void FightSpeedButton::SetSpeed(FightSpeedType speed) {
  const float factors[] = {Const::GetTableFloatConst(ConstType::BattleNormalSpeed),
                           Const::GetTableFloatConst(ConstType::BattleDoubelSpeed), kDeveloperSpeed};
  CurFightSpeed = speed;
  TheBattle().ChangeFightTimeSpeed(factors[size_t(speed)]);
  SetPicture(*FightSpeedSpr, FightSpeedSprs, int32_t(speed));
}

void FightSpeedButton::ClickSpdBtnTips() {
  const LevelKind kind = KindOf(TheBattle().levelType);
  if (kind.speed_locked)
    Utils::UI::OpenUITips(kind.speed_locked, true);
  else if (SpeedFunction())
    Global<Functions>().FuncUnLock(kind.speed, 0, true);  // tells what opens it
  else
    Utils::UI::OpenUITips(Utils::Text::GetLanguageText("Battle_SpeedByCard", CardNameFor(kSpeed)), false);
}
