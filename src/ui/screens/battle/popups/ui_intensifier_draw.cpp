// The screen of the intensifier, a level event: the player stops a reel and gets a level of a passive weapon,
// or gold. A rewarded video makes two or three levels of the one.
#include <set>

#include "battle/core/battle_types.h"
#include "battle/drops/pickups.h"
#include "battle/drops/turntables.h"
#include "battle/scene/fight_save.h"
#include "battle/scene/party.h"
#include "battle/scene/popup_parameters.h"
#include "battle/units/equip_weapons_controler.h"
#include "battle/units/hero.h"
#include "data/levels/battle_allowances.h"
#include "data/player/server_storage.h"
#include "platform/channel_logic.h"
#include "tables/weapon_tables.h"
#include "ui/screens/battle/popups/battle_popup_screen.h"
#include "ui/screens/battle/popups/intensifier_draw_roll.h"
#include "ui/widgets/fill.h"

struct DataUIIntensifierDraw : Utils::UIParameter::UIIntensifierDraw {};
using ControllerUIIntensifierDraw =
    CopyController<DataUIIntensifierDraw, Utils::UIParameter::UIIntensifierDraw>;

// OnInitPopup starts the reel, OnClickStop fixes the prize and swaps the buttons, and both ways of
// collecting end in AddReward, which pays and closes the screen.
class UIIntensifierDraw : public BattlePopupScreen<DataUIIntensifierDraw> {
 public:
  void OnInitPopup() override;
  void OnDestoryDisplay() override;
  void OnClickStop();
  Task<> OnClickGet() { return AddReward(1); }
  Task<> OnClickADDoubleGet();

  Ref<IntensifierDrawRoll> rollContrl;
  Ref<Object> StopBtn, GetBtnGroup, ADBtn;
  Ref<Object> prizes;  // a line for each kind of prize on the reel
  engine::Prefab prizeLine;
  Ref<Label> ADBtnLabel, adCountLabel;
  DESCRIBE(rollContrl, StopBtn, GetBtnGroup, ADBtn, prizes, prizeLine, ADBtnLabel, adCountLabel)
  ACTIONS(OnClickStop, OnClickGet, OnClickADDoubleGet)

 private:
  Task<> AddReward(int32_t picks);

  // Null before the stop and after the payment, which is how AddReward and the video handler know
  // that there is nothing to pay.
  Ref<UIIntensifierDrawItem> getItem;  // the prize, until it is collected
  int32_t levUp = 1;                   // levels that the video gives
};
SCREEN(UIIntensifierDraw, [] {
  // The sample reel repeats two weapons over seven cells, so its list of prizes has just two
  // lines.
  constexpr int32_t kWhetstone = 8301, kHourglass = 8302;
  return Utils::UIParameter::UIIntensifierDraw{
      {kWhetstone, kHourglass, kHourglass, kWhetstone, kHourglass, kWhetstone, kWhetstone}};
});

namespace {

constexpr int32_t kMostLevels = 3;
constexpr float kCloseDelay = 1;

}  // namespace

void UIIntensifierDraw::OnInitPopup() {
  popup_.Open(BattlePopup::Kind::IntensifierDraw);
  GetBtnGroup->SetActive(false);
  StopBtn->SetActive(true);
  rollContrl->SetData(DisplayData->getWeapons);
  // The set drops duplicates: a reward that is on the reel several times gets one line, and the
  // lines are in ascending order of id.
  const std::set<int32_t> kinds(DisplayData->getWeapons.begin(), DisplayData->getWeapons.end());
  FillFrom<UIIntensifierDrawItem>(*prizes, prizeLine, kinds,
                                  [](UIIntensifierDrawItem& line, int32_t id) { line.SetData(id); });
  rollContrl->StartRoll();
}

// AddReward has already closed the turntable when a prize was collected; this covers a screen that
// goes away without that. The battle may be gone by then, hence the check.
void UIIntensifierDraw::OnDestoryDisplay() {
  if (Battle::Instance()) InBattle<Turntables>().Close();
  BattlePopupScreen::OnDestoryDisplay();
}

void UIIntensifierDraw::OnClickStop() {
  StopBtn->SetActive(false);
  GetBtnGroup->SetActive(true);
  getItem = rollContrl->Stop();

  levUp = 1;
  if (const Row<DRWeapon> weapon = getItem->weapon) {
    const Party& party = InBattle<Party>();
    // With a highest level of 5, a weapon at level 2 gives 5 - 2 - 1 = 2 and the label for double;
    // at level 1 it gives 3 and triple. At level 4 the 0 is raised to 1, and no video is offered.
    levUp = std::clamp(party.GetPassiveMaxLevel(weapon->Id) - party.GetWeaponLevel(weapon->Id) - 1, 1,
                       kMostLevels);
  }
  // A video that would add nothing, as for gold, is not offered.
  const int32_t videos =
      ADIntensifierDrawCount() - Global<ServerStorage>().StorageData->IntensifierDrawADCount;
  ADBtn->SetActive(videos > 0 && levUp > 1);
  SetText(adCountLabel, "PowerBuyRestAdTime", videos);
  SetText(ADBtnLabel, levUp == kMostLevels ? "AdSkill_Triple" : "AdSkill_Double");
}

Task<> UIIntensifierDraw::OnClickADDoubleGet() {
  const bool watched = co_await ChannelLogic::PlayVedio("AdType_PassiveDouble");
  // The prize is tested again because it may have been collected while the video ran. In that case
  // the video is not counted against the limit.
  if (!watched || !getItem) co_return;
  Global<ServerStorage>().Count(&ServerStorageData::IntensifierDrawADCount);
  co_await AddReward(levUp);
}

Task<> UIIntensifierDraw::AddReward(int32_t picks) {
  // Taking the prize out of the field before anything is paid makes a second call return at the
  // next line, so one stop pays once.
  const Ref<UIIntensifierDrawItem> prize = std::exchange(getItem, nullptr);
  if (!prize) co_return;
  GetBtnGroup->SetActive(false);

  bool taken = false;
  Guard("intensifier", [&] {
    Hero& hero = *TheBattle().controlHero;
    if (prize->AddGold > 0) {
      InBattle<Pickups>().PickGold(prize->AddGold);
      const Vec2 at = hero.object().Position();
      TheBattle().PopText(PopTextType::Gold, prize->AddGold, at.x, at.y);
    } else if (prize->weapon) {
      // Only the first pick decides whether a level is announced below. The loop starts at 1, so
      // picks = 3 makes three picks in all; gold ignores picks.
      taken = hero.PickWeapon(prize->weapon);
      for (int32_t i = 1; i < picks; ++i) hero.PickWeapon(prize->weapon);
    }
  });
  // Reward first, then close, then save: the saved battle holds the reward together with a closed
  // turntable.
  InBattle<Turntables>().Close();
  InBattle<FightSave>().SaveBattle();  // the periodic save stands still while the game is paused
  co_await RealDelay(kCloseDelay);
  // Read after all the picks, so listeners hear of the final level once and not of each step. The
  // -1 stands for gold or a pick that was not taken, and raises no event.
  const int32_t level = taken ? TheBattle().controlHero->weaponControl->GetAfterLvWeapon(prize->weapon) : -1;
  if (level >= 0) TheBattle().OnWeaponLevUpEvent.Raise(prize->weapon, level, true);
  CloseSelf();
}
