#include "ui/widgets/draw.h"

#include "data/player/rewards.h"
#include "data/player/wallet.h"

REGISTER(RunningLight);

namespace {

struct ClickLocks {
  std::weak_ptr<void> token;
};

constexpr int kSlowSteps = 5;         // the light's last ones
constexpr float kSlowerEach = 0.05f;  // seconds

}  // namespace

ClickLock::ClickLock() : token_(App::State<ClickLocks>().token.lock()) {
  if (!token_) App::State<ClickLocks>().token = token_ = std::make_shared<bool>();
}

bool ClickLock::Held() { return !App::State<ClickLocks>().token.expired(); }

Task<bool> PlayDraw(Owner, DrawSteps steps) {
  if (ClickLock::Held()) co_return false;
  if (steps.onShort && !CanPay(steps.price)) {
    steps.onShort();
    co_return false;
  }
  if (!RequirePrice(steps.price)) co_return false;

  IntMap won;
  {
    const ClickLock lock;
    HeldRewards held = Global<Rewards>().Hold();
    const bool drawn = co_await steps.ask();
    if (!drawn) co_return false;
    if (steps.animate) co_await steps.animate();
    won = held.Take(steps.won ? steps.won() : IntMap());
  }
  co_await ShowAward(won);
  Global<Wallet>().RefreshWalle();
  co_return true;
}

void RunningLight::JumpTo(int index) {
  at_ = index;
  light->SetActive(true);
  light->SetPosition(cells.at(size_t(index))->Position());
}

Task<> RunningLight::RunTo(int index, float seconds) {
  const int count = int(cells.size());
  if (index < 0 || index >= count) throw Missing("cell " + std::to_string(index) + " of the running light");
  int steps = int(std::ceil(seconds / stepTime));
  steps += ((index - at_ - steps) % count + count) % count;  // on to the wanted cell
  double due = Now().real;
  for (int left = steps; left > 0; --left) {
    due += stepTime + kSlowerEach * float(std::max(0, kSlowSteps - left + 1));
    while (Now().real < due) co_await NextStep();
    JumpTo((at_ + 1) % count);
    Stepped.Raise(at_);
  }
  JumpTo(index);
}
