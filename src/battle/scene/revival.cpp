/*
 * Decides whether a dead hero is offered a revive, and carries out the one that is chosen.
 * OpenResurrectionPage either fails the battle or sets GameOver and raises the event for the page;
 * Resurrection later revives the hero, clears GameOver and saves. The server's record counts the
 * revives paid for and the fields here count those carried out, so OwedRevive can find one that
 * was paid for but not received.
 */
#include "battle/scene/revival.h"

#include "battle/drops/pickups.h"
#include "battle/scene/fight_save.h"
#include "battle/units/hero.h"
#include "data/levels/battle_allowances.h"
#include "data/levels/levels.h"
#include "data/player/functions.h"
#include "data/player/local_save.h"
#include "data/player/wallet.h"
#include "framework/constants.h"
#include "framework/enumerations/constants.h"
#include "user.pb.h"

using Const::TableDefine::ConstType;

namespace {

constexpr int32_t kDefaultRampageSeconds = 3;

// The share of the hit points that a paid revive gives back.
constexpr std::pair<ResurrectionType, ConstType> kPaidRevives[] = {
    {ResurrectionType::AD, ConstType::ADRebornAddHp},
    {ResurrectionType::Coin, ConstType::CoinRebornAddHp},
    {ResurrectionType::Diamond, ConstType::DiamondRebornAddHp},
};

}  // namespace

int32_t Revival::ResurrectionCount() {
  const auto& record = *Global<Levels>().LevelRevive;
  return record.revive_advert() + record.revive_coin() + record.revive_gem();
}
int32_t Revival::ResurrectionToday() { return Global<Levels>().LevelRevive->revive_today(); }
bool Revival::HasAdResurrection() { return ResurrectionToday() < ADResurrectionCount(); }

int32_t Revival::GetResurrectionNeed(bool coin) {
  return Utils::Game::GetRevivePrice(TheBattle().levelType, coin, ResurrectionCount());
}

bool Revival::CanRevive(bool asked_before) {
  const Battle& battle = TheBattle();
  const bool unlocked = Global<Functions>().FuncUnLock(Const::TableDefine::Function::Resurrection);
  if (!unlocked && !asked_before &&
      battle.FightTime() < Const::GetTableConst(ConstType::LockResurrectionTime))
    return false;
  // The limit is for ad, coin and diamond revives together. Below it, one affordable way of paying
  // is enough.
  if (ResurrectionCount() >= Utils::Game::GetLevelRebornLimit(battle.levelType)) return false;
  Wallet& wallet = Global<Wallet>();
  return wallet.GetItemCount(Const::CoinID) >= GetResurrectionNeed(true) || HasAdResurrection() ||
         wallet.GetItemCount(Const::DiamondID) >= GetResurrectionNeed(false);
}

std::optional<ResurrectionType> Revival::OwedRevive() const {
  // Three revives here, one of them from equipment, make two paid ones. If the server counts
  // three, one is owed.
  if (ResurrectionCount() <= CurBattleResurrectionCount - EquipResurrectionCount) return std::nullopt;
  const auto& record = *Global<Levels>().LevelRevive;
  // The record does not tell which revive came last, so the kind is picked in a fixed order:
  // diamond, coin, then ad.
  if (record.revive_gem() > 0) return ResurrectionType::Diamond;
  return record.revive_coin() > 0 ? ResurrectionType::Coin : ResurrectionType::AD;
}

void Revival::OpenResurrectionPage() {
  Battle& battle = TheBattle();
  if (battle.Settlement) return;
  // Must be read before the next line sets the mark, or every death would look like one already
  // asked about.
  const bool asked_before = Global<LocalSave>()->deadState;  // and the game was closed meanwhile
  Global<LocalSave>().SetDeadState(true);
  // An owed revive opens the page even when the player could not pay for another.
  if (!OwedRevive() && !CanRevive(asked_before)) return battle.PassFail();
  battle.GameOver = true;
  battle.OnOpenResurrectionEvent.Raise();
}

void Revival::Resurrection(ResurrectionType type, float rate) {
  Battle& battle = TheBattle();
  if (battle.Settlement) return;
  Hero& hero = *battle.controlHero;
  ++CurBattleResurrectionCount;
  CurBattleResurrectionLevel = hero.Level;
  // An Equip revive uses the caller's rate and brings no rampage. The paid kinds ignore `rate` and
  // take their share from the constants below.
  if (type == ResurrectionType::Equip) hero.Resurrection(rate);
  for (const auto& [paid, hit_points] : kPaidRevives) {
    if (type != paid) continue;
    hero.Resurrection(float(Const::GetTableConst(hit_points)));
    ResurrectionRampage();
  }
  battle.GameOver = false;
  InBattle<FightSave>().SaveBattle();
  Global<LocalSave>().SetDeadState(false);
}

void Revival::ResurrectionRampage() {
  // The fraction is cut off, so 0.9 becomes 0 and falls back to three seconds, while 8 stays
  // eight.
  const auto seconds = int32_t(GetAdPrivilegeAdd(ActorAttribute::ResurrectionRampage));
  InBattle<Pickups>().PickAdrenaline(float(seconds < 1 ? kDefaultRampageSeconds : seconds));
}
