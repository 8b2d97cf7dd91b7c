/*
 * Settles what a chest pays besides its cards. Open draws an amount of gold or diamonds, or takes
 * the one already kept in the opened box, and may offer a video that triples it. Pay then credits
 * the amount once and reports back through done_. Open has to come first, because it sets the
 * type, the amount and the callback that the other two rely on.
 */
#include "ui/screens/battle/popups/ui_marquee_result_view.h"

#include <numeric>

#include "battle/drops/pickups.h"
#include "battle/drops/turntables.h"
#include "battle/scene/fight_save.h"
#include "data/levels/levels.h"
#include "data/player/rewards.h"
#include "data/player/server_storage.h"
#include "framework/constants.h"
#include "framework/enumerations/constants.h"
#include "platform/analytics.h"
#include "platform/channel_logic.h"
#include "tables/item_tables.h"
#include "tables/level_tables.h"
#include "tables/parts.h"
#include "ui/screens/battle/ui_battle.h"
#include "util/contains.h"
#include "util/random.h"
#include "util/text.h"

REGISTER(UIMarqueeResultVIew);

namespace {

using Const::TableDefine::MarqueeType;

constexpr int32_t kTriple = 3;

// The chests that pay something besides their cards.
struct Treasure {
  MarqueeType type;
  int32_t item;
  const char* ad;
  StringList DRLevel::* hits;   // how many slots are hit, by weight
  StringList DRLevel::* slots;  // what the slots hold
};
constexpr Treasure kTreasures[] = {
    {MarqueeType::Gold, Const::GoldID, "AdType_ThreeTurntableGold", &DRLevel::CoinBoxNumber,
     &DRLevel::CoinBoxGear},
    {MarqueeType::Diamond, Const::DiamondID, "AdType_ThreeTurntableDiamond", &DRLevel::DiamondBoxNumber,
     &DRLevel::DiamondBoxGear},
};

// Null for a chest that pays nothing besides its cards; callers test for that or have an amount
// above 0.
const Treasure* TreasureOf(MarqueeType type) { return FindIn(kTreasures, type, &Treasure::type); }

// First draws by weight how many slots are hit, then adds up that many of the slots. Gears of 3
// slots with 10 and 1 slot with 50 make the list 10, 10, 10, 50; two hits on 10 and 50 pay 60.
int32_t DrawAmount(const Treasure& treasure, const DRLevel& level) {
  const std::vector<BoxNumber> hits = ReadParts<BoxNumber>(level, treasure.hits);
  IntList weights;
  for (const BoxNumber& entry : hits) weights.push_back(entry.Weight);
  const auto drawn = Utils::RandomWeight(weights);
  if (!drawn) return 0;

  IntList slots;
  // A negative number of slots counts as none; cast to size_t it would become a huge count.
  for (const BoxGear& gear : ReadParts<BoxGear>(level, treasure.slots))
    slots.insert(slots.end(), size_t(std::max(0, gear.Slots)), gear.Count);
  const IntList won = Utils::NoRepeatRandom(hits[*drawn].Count, slots);
  return std::accumulate(won.begin(), won.end(), 0);
}

// Can fall below 0 if the limit is lowered after videos were counted, so callers compare with 0 or
// 1 and not for equality.
int32_t TriplesLeft() {
  return Const::GetTableConst(Const::TableDefine::ConstType::LevelBoxTriple_Limit) -
         Global<ServerStorage>().StorageData->levelBoxTripleCount;
}

void PlayGetResAnim(bool gold) {
  if (const Ref<UIBattle> hud = UIBattle::Instance()) hud->PlayGetResAnim(gold);
}

}  // namespace

bool UIMarqueeResultVIew::HoldsMoney(MarqueeType type) {
  const Treasure* treasure = TreasureOf(type);
  if (!treasure || !Battle::Instance()) return treasure;  // outside of a battle it shows an empty wheel
  const DRLevel& level = *TheBattle().Level;
  // Both columns are needed: without hits nothing can be drawn, and without slots the sum is 0.
  return !(level.*treasure->hits).empty() && !(level.*treasure->slots).empty();
}

void UIMarqueeResultVIew::Open(MarqueeType type, Action<> done) {
  type_ = type;
  done_ = std::move(done);
  Show();
  const Treasure* treasure = TreasureOf(type);
  Turntables::Box* box = Battle::Instance() ? InBattle<Turntables>().Opened() : nullptr;
  // A negative amount means that nothing has been drawn yet. A stored 0 is a result too and is not
  // drawn again.
  if (box && box->amount >= 0)
    GetResValue = box->amount;
  else
    GetResValue = treasure && Battle::Instance() ? DrawAmount(*treasure, *TheBattle().Level) : 0;
  // Kept in the box so that a chest opened again shows the same amount;
  // UIMarquee::SetInforShowData saves the battle later in the same call.
  if (box) box->amount = GetResValue;
  SetObjActive(amount, GetResValue > 0);
  if (GetResValue > 0) amount->RefreshData(treasure->item, GetResValue);

  const bool offered = GetResValue > 0 && TriplesLeft() > 0;
  TripleBtn->SetActive(offered);
  SetObjActive(monthCardobj, offered);
  SetTextEx(ADCountLabel, std::to_string(TriplesLeft()));
  if (!offered) return;
  // The cards above are not tripled.
  SetText(tripleLabel, "Battle_TurntableTriple",
          Utils::Text::GetLanguageText(Utils::Table::Load<DRItem>(treasure->item)->Name));
  ChannelLogic::GoogleEvent("adReward_show", {{"ad_name", treasure->ad}});
}

Task<> UIMarqueeResultVIew::OnClickAD() {
  if (paid_ || TriplesLeft() < 1) co_return;
  const bool watched = co_await ChannelLogic::PlayVedio(TreasureOf(type_)->ad);
  // Pay may have run while the video was playing. Then neither counter moves and nothing is added.
  if (!watched || paid_) co_return;
  Global<ServerStorage>().AddTurnTableADCount();
  Global<ServerStorage>().Count(&ServerStorageData::levelBoxTripleCount);
  co_await Pay(kTriple);
}

Task<> UIMarqueeResultVIew::Pay(int32_t multiple) {
  // Shared by the plain and the tripled payment: whichever comes first wins, and the other returns
  // here.
  if (std::exchange(paid_, true)) co_return;
  const int32_t value = multiple * GetResValue;
  // Closed before either save below, so the saved battle no longer holds the box.
  if (Battle::Instance()) InBattle<Turntables>().Close();
  if (value > 0 && type_ == MarqueeType::Gold) {
    // Gold belongs to the battle, so it is added before the save that has to contain it. Diamonds
    // come from a request instead, and there the save goes first.
    InBattle<Pickups>().AddGold(value);
    InBattle<FightSave>().SaveBattle();
    PlayGetResAnim(true);
  } else if (value > 0) {
    Global<ServerStorage>().Count(&ServerStorageData::levelDiamondBoxCount);
    InBattle<FightSave>().SaveBattle();  // first: they must not be paid twice
    HeldRewards shown_here = Global<Rewards>().Hold();
    const bool granted = co_await Global<Levels>().RpcLevelDiamondTurntable(value);
    shown_here.Take();
    if (granted) PlayGetResAnim(false);
  }
  // Reached for an amount of 0 and after a refused request as well, so the screen closes in each
  // case.
  done_();
}
