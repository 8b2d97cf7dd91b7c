// A bomb or a magnet for a rewarded video. The level says how many there are; the button goes with the last
// one.
#include "battle/drops/pickups.h"
#include "battle/scene/battle_popup.h"
#include "battle/scene/run_counters.h"
#include "data/levels/battle_allowances.h"
#include "platform/analytics.h"
#include "platform/channel_logic.h"
#include "tables/level_tables.h"
#include "ui/screens/battle/hud/hud_part.h"

class UIBattleADBtn : public HudPart {
 public:
  ENUM(Aid, Bomb, Magnet);  // in the order of ADType and of Level.AdProp

  void InitData() override;
  Task<> OnClickAD();

  Aid curType = Aid::Bomb;
  Ref<Label> CountLabel;
  DESCRIBE(curType, CountLabel)
  ACTIONS(OnClickAD)

 private:
  void OnRefreshUI();
  void Update() override;

  int32_t CanViewCount = 0;
  BattlePopup video_;      // the fight waits for it, or it could end before the help comes
  double give_up_at_ = 0;  // real time: the device may never answer
};
REGISTER(UIBattleADBtn);

namespace {

struct AidRule {
  ADType type;
  int32_t (*extra_uses)();
  void (*use)(Pickups& pickups);
};
constexpr AidRule kAids[] = {
    {ADType::Bomb, AdBombCount, [](Pickups& pickups) { pickups.PickBomb(false, true); }},
    {ADType::Magnet, AdMagnetCount, [](Pickups& pickups) { pickups.PickMagnet(); }},
};

}  // namespace

void UIBattleADBtn::InitData() {
  TheBattle().OnRefreshUI.Add(this, &UIBattleADBtn::OnRefreshUI);
  OnRefreshUI();
  if (CanViewCount > 0) ChannelLogic::GoogleEvent("adReward_show", {{"ad_name", engine::NameOf(curType)}});
}

void UIBattleADBtn::OnRefreshUI() {
  const auto index = size_t(curType);
  const IntList& allowed = TheBattle().Level->AdProp;
  const int32_t uses = index < allowed.size() ? allowed[index] + kAids[index].extra_uses() : 0;
  CanViewCount = std::max(0, uses - InBattle<RunCounters>().GetADCount(kAids[index].type));
  SetTextEx(CountLabel, std::to_string(CanViewCount));
  object().SetActive(CanViewCount > 0);
}

void UIBattleADBtn::Update() {
  if (video_.IsOpen() && Now().real > give_up_at_) video_.Close();
}

Task<> UIBattleADBtn::OnClickAD() {
  constexpr double kLongestVideo = 60;
  if (CanViewCount < 1 || TheBattle().GameOver || BattlePopup::AnyOpen()) co_return;
  const AidRule& aid = kAids[size_t(curType)];
  video_.Open(BattlePopup::Kind::Video);
  give_up_at_ = Now().real + kLongestVideo;
  const bool watched = co_await ChannelLogic::PlayVedio(engine::NameOf(curType));
  video_.Close();
  if (!watched || CanViewCount < 1) co_return;
  InBattle<RunCounters>().AddADCount(aid.type);
  aid.use(InBattle<Pickups>());
  OnRefreshUI();
}
