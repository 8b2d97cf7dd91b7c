/*
 * Takes a draw from the price check to the award pop-up and lets other code see that one is
 * running. PlayDraw holds a ClickLock from the request to the end of the animation; the lock is a
 * shared token that the app state only observes. RunningLight is an animation that a draw can wait
 * for.
 */
#include "ui/widgets/draw.h"

#include "data/player/rewards.h"
#include "data/player/wallet.h"
#include "framework/enumerations/sounds.h"

REGISTER(RunningLight);

namespace {

struct ClickLocks {
  // Weak, so that it keeps no lock alive. Locks that overlap share one token, and Held() turns
  // false when the last of them is gone.
  std::weak_ptr<void> token;
};

constexpr float kSkipSeconds = 0.1f;

}  // namespace

ClickLock::ClickLock() : token_(App::State<ClickLocks>().token.lock()) {
  if (!token_) App::State<ClickLocks>().token = token_ = std::make_shared<bool>();
}

bool ClickLock::Held() { return !App::State<ClickLocks>().token.expired(); }

Task<> AfterDraw() {
  while (ClickLock::Held()) co_await NextStep();
}

Task<bool> PlayDraw(Owner, DrawSteps steps) {
  if (ClickLock::Held() || Global<Rewards>().JustClosed()) co_return false;
  if (steps.stale && *steps.stale) {
    const bool loaded = co_await steps.reload();
    // The flag stays set after a failed reload, so the next attempt fetches the record again.
    if (!loaded) co_return false;
    *steps.stale = false;
  }
  // Without a price step the draw is free: an empty Price passes this check, whereas std::nullopt
  // stops the draw.
  const auto price = steps.price ? steps.price() : Price();
  if (!price) co_return false;
  if (steps.onShort && !CanPay(*price)) {
    steps.onShort();
    co_return false;
  }
  if (!RequirePrice(*price)) co_return false;

  IntMap won;
  {
    // The lock and the held rewards end with this block, also on the early return, so the lock is
    // gone before the pop-up opens.
    const ClickLock lock;
    HeldRewards held = Global<Rewards>().Hold();
    const bool drawn = co_await steps.ask();
    // After a failed request the next draw reloads first.
    if (steps.stale) *steps.stale = !drawn;
    if (!drawn) co_return false;
    if (steps.animate) co_await steps.animate();
    won = held.Take(steps.won ? steps.won() : IntMap());
  }
  steps.revealed(won);
  co_await ShowAward(won);
  Global<Wallet>().RefreshWalle();
  co_return true;
}

void RunningLight::CpnDestroy() { Utils::Sound::StopSound(sound_); }

void RunningLight::RequireCell(int index) const {
  // An empty ring fails for every index, so SpinTo never divides by zero cells.
  if (index < 0 || index >= std::ssize(cells))
    throw Missing("cell " + std::to_string(index) + " of the running light");
}

void RunningLight::JumpTo(int index) {
  at_ = index;
  Show();
  object().SetPosition(cells[size_t(index)]->Position());
}

Task<> RunningLight::SkipTo(int index) {
  RequireCell(index);
  JumpTo(index);
  co_await RealDelay(kSkipSeconds);
}

Task<> RunningLight::SpinTo(int index, std::span<const Pace> paces) {
  RequireCell(index);
  JumpTo(0);
  sound_ = Utils::Sound::PlaySound(AudioIDType::Turntableturning, true);
  const double start = Now().real;
  float elapsed = 0;
  while (paces.size() > 1 || at_ != index) {
    // Adds up planned times instead of frame times, so a slow frame is caught up. With paces {0,
    // 0.25} and {1, 0.5}, the fourth move brings elapsed to 1, and from there each cell lasts half
    // a second.
    elapsed += paces.front().step;
    while (Now().real < start + elapsed) co_await NextStep();
    JumpTo((at_ + 1) % int(cells.size()));
    if (paces.size() > 1 && elapsed >= paces[1].from) paces = paces.subspan(1);
    if (paces.size() == 1) Utils::Sound::StopSound(sound_);
  }
}
