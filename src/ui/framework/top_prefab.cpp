/*
 * Runs the bar with the player's name, level, energy, gems and gold. shown_ is a copy of the
 * wallet as last presented: WalletUpdate exchanges it for the new one and lets each changed number
 * count from old to new. Once a second the bar catches up with numbers that no award has brought
 * and looks after the countdown to the next energy. ChangeBtn gives the place of the energy to the
 * count of another item, and IsTalent then keeps energy from being written there.
 */
#include "ui/framework/top_prefab.h"

#include "data/main/main_screen.h"
#include "data/player/energy.h"
#include "data/player/functions.h"
#include "data/player/player_account.h"
#include "data/player/red_dots.h"
#include "data/player/rewards.h"
#include "data/player/wallet.h"
#include "engine/async/tween.h"
#include "engine/core/text.h"
#include "engine/render/screen.h"
#include "framework/constants.h"
#include "framework/open_ui.h"
#include "framework/tips.h"
#include "tables/item_tables.h"
#include "tables/player_tables.h"
#include "ui/framework/player_face.h"
#include "ui/framework/text_extend.h"
#include "ui/framework/visit.h"
#include "user.pb.h"
#include "util/scene_objects.h"
#include "util/short_text.h"
#include "util/text.h"

REGISTER(TopPrefab);
REGISTER(TopAspectFitter);

using Const::TableDefine::Function;
using TextExtend::SetTextEx;
using Utils::SetObjActive;
using Utils::Text::Amount;

namespace {

// Width of the strip that stays free, by its height, for screens of this shape. All others are phones with a
// small hole.
constexpr struct {
  float height_by_width, ratio;
  bool island;  // a large one, which only the bar itself avoids
} kShapes[] = {
    {16 / 9.f, 55, false},
    {1334 / 750.f, 24, false},
    {2556 / 1179.f, 9.5f, true},
    {2796 / 1290.f, 9.5f, true},
};
float AspectOfTop(bool avoid_island) {
  const Vec2 screen = App::State<engine::Screen>().Pixels();
  const float shape = screen.y / screen.x;
  // Equal ratios divide to equal floats, so 1080 by 1920 matches 16 / 9 exactly. A screen that is
  // one pixel off gets the default.
  for (auto& row : kShapes)
    if (row.height_by_width == shape && (avoid_island || !row.island)) return row.ratio;
  // A strip 1080 wide is 90 high at this ratio, but about 20 at 55.
  return 12;
}

// A long name ends in dots where its letters would become too small to read.
std::string Shortened(const std::string& name, const engine::Label& label) {
  constexpr float kSmallest = 19;
  engine::TextStyle style = label;
  style.size = kSmallest;
  style.fit = style.tags = false;
  const float room = label.object().Size().x;
  std::u32string letters = engine::Decode(name);
  std::string shown = name;
  // Measured at the smallest size, dots included. Whole code points are dropped, so no character
  // is cut inside its UTF-8 bytes. A name that fits comes back unchanged, and the loop ends at the
  // latest when the dots stand alone.
  while (!letters.empty() && engine::LayOut(shown, style, {}).size.x > room) {
    letters.pop_back();
    shown = engine::Encode(letters) + "…";
  }
  return shown;
}

}  // namespace

void TopAspectFitter::OnStart() {
  // On the two island shapes this gives 12, while the bar itself takes 9.5 and so a higher strip.
  if (aspect) aspect->ratio = AspectOfTop(false);
}

void TopPrefab::CpnStart() {
  SetObjActive(timeobj, false);
  if (aspect) aspect->ratio = AspectOfTop(true);

  auto showName = [this](auto&...) {
    // Shortened before it is escaped, so that the unseen characters added by Plain are neither
    // measured nor cut.
    SetTextEx(playername, TextExtend::Plain(Shortened(ShownPlayerName(), *playername)));
  };
  Global<PlayerAccount>().UserUpdate.Add(Owner(*this), showName);
  showName();

  auto& wallet = Global<Wallet>();
  wallet.WalletUpdate.Add(this, &TopPrefab::WalletUpdate);
  // It has to be a copy: compared with the live wallet, no number would ever differ.
  shown_ = std::make_shared<UserWallet>(*wallet);
  ShowLevel(shown_->level, shown_->exp);
  ShowEnergy(shown_->energe);
  SetTextEx(diamondNum, Amount(shown_->gem));
  SetTextEx(goldNum, Amount(shown_->gold));
  if (isInitTalent) ChangeBtn(true);
}

void TopPrefab::ShowLevel(int64_t level, int64_t exp) {
  SetTextEx(playerlevel, std::to_string(level));
  if (!slider) return;
  const auto levels = Utils::Table::LoadAll<DRPlayerLevel>();
  const auto row = Utils::Table::Load<DRPlayerLevel>(int32_t(level));
  // The bar is full at the last level, and also where the row is missing or has no Exp to divide
  // by. Otherwise 50 of 200 gives 0.25.
  const bool top = level >= int64_t(levels.size()) || !row || row->Exp < 1;
  slider->SetValue(top ? slider->Most() : float(double(exp) / row->Exp));
}
void TopPrefab::ShowEnergy(int64_t energy) {
  // Stored even while IsTalent hides the energy, or OnUpdate1S would find a changed maximum every
  // second.
  energy_max_ = Global<Energy>().EnergeMax();
  // An energy count may still be running when ChangeBtn(true) comes; this test keeps it from
  // overwriting the item count.
  if (!IsTalent) SetTextEx(physicalNum, Utils::String::Fraction(energy, energy_max_));
}

void TopPrefab::WalletUpdate(const UserWallet& now) {
  // The target counts as shown from here on, although the numbers are still running. CatchUp
  // therefore sees no difference, and a further update counts on from this target.
  const auto old = std::exchange(shown_, std::make_shared<UserWallet>(now));
  if (now.gem < old->gem) UpdateRedHot(RedDotType::ActivityDiamondCost);
  UpdateRedHot(RedDotType::PetInfo);
  Run("gem", old->gem, now.gem, gemsimg, [this](int64_t n) { SetTextEx(diamondNum, Amount(n)); });
  Run("gold", old->gold, now.gold, goldimg, [this](int64_t n) { SetTextEx(goldNum, Amount(n)); });
  if (!IsTalent) Run("energy", old->energe, now.energe, powerimg, [this](int64_t n) { ShowEnergy(n); });
  if (old->level != now.level) {
    // A running count holds the old level and would write it over the new one.
    exp_.Kill();
    ShowLevel(now.level, now.exp);
    CallAfter(0.1f, [] { Global<MainScreen>().OpenLevelUp(); });
  } else if (old->exp != now.exp) {
    exp_ = Run("exp", old->exp, now.exp, {}, [this, level = now.level](int64_t n) { ShowLevel(level, n); });
  }
  Global<Wallet>().ReceiveInfo->Reset();
}

engine::TweenHandle TopPrefab::Run(const char* what, int64_t from, int64_t to, const Ref<Object>& pulsing,
                                   std::function<void(int64_t)> show) {
  // An unchanged number starts neither a count nor a pulse.
  if (from == to) return {};
  auto running = engine::Tween(
      *this, 0, 1, 1,
      [=](float share) {
        // From 100 to 300, a share of 0.25 shows 150. The end is taken from `to` itself, so
        // rounding cannot leave the final number slightly off.
        show(share < 1 ? int64_t(double(from) + (double(to) - double(from)) * double(share)) : to);
      },
      {.ease = engine::Ease::Linear, .key = what});
  if (!pulsing) return running;
  // Begins at normal size, whatever an earlier pulse has left.
  pulsing->SetLocalScale(1);
  auto pulse = engine::TweenScale(
      *pulsing, {1.2f, 1.2f}, 0.2f,
      {.ease = engine::Ease::Linear, .times = -1, .back_and_forth = true, .real_time = true, .key = "pulse"});
  // The pulse repeats without end, so the finished count has to stop it. It may stop at any size,
  // hence the reset, and the object may be gone by then.
  running.Done([pulse, pulsing]() mutable {
    pulse.Kill();
    if (pulsing) pulsing->SetLocalScale(1);
  });
  return running;
}

// New numbers wait for the award that brings them. Where none comes, as after a mere payment, they follow by
// themselves. An award may begin a moment after its numbers have arrived, so this takes a second look.
void TopPrefab::CatchUp() {
  const UserWallet& now = *Global<Wallet>();
  const auto numbers = [](const UserWallet& w) { return std::tie(w.level, w.exp, w.energe, w.gold, w.gem); };
  const bool behind = numbers(now) != numbers(*shown_) && !Global<Rewards>().BeingShown();
  // behind_ holds the answer of the previous check, so the numbers must lag in two checks in a
  // row. A check during an award clears it, and the wait starts over.
  if (std::exchange(behind_, behind) && behind) WalletUpdate(now);
}

void TopPrefab::OnUpdate1S(float) {
  auto& energy = Global<Energy>();
  if (!shown_) return;
  CatchUp();
  if (energy.EnergeMax() != energy_max_) ShowEnergy(shown_->energe);  // a card has come or ended
  if (shown_->energe >= energy.EnergeMax()) {
    if (countdown) countdown->Stop();
    return SetObjActive(timeobj, false);
  }
  // A running countdown is left alone, and none is started while the energy is hidden or has no
  // interval.
  if (!countdown || countdown->Running() || IsTalent || energy.EnergeInterval() < 1) return;
  // With the last energy at 1000 and an interval of 300, the countdown runs to 1300. At its end
  // RefreshEngerTime hides it and refreshes the wallet.
  const int64_t next = energy.EnergeInfo->last_time() + energy.EnergeInterval();
  if (next <= Utils::TimeHelp::CurTime()) return;  // the server is about to tell
  SetObjActive(timeobj, true);
  countdown->SetCountDown(next, {*this, [this] { RefreshEngerTime(); }});
}
void TopPrefab::RefreshEngerTime() {
  SetObjActive(timeobj, false);
  Global<Wallet>().RefreshWalle();
}

void TopPrefab::ChangeBtn(bool istalent) {
  // The new mode is stored first, because ShowEnergy below writes only when IsTalent is false.
  const bool changed = istalent != std::exchange(IsTalent, istalent);
  if (changed) {
    // The flag is the index: sprite 0 stands for energy, sprite 1 for the other item.
    if (icon && sprites.size() > 1) icon->sprite = sprites[istalent];
    SetObjActive(Energeimg, !istalent);
    SetObjActive(timeobj, !istalent && countdown && countdown->Running());
    if (AddEnergeBtn) AddEnergeBtn->enabled = !istalent;
  }
  // The item count is written even if the mode is unchanged, so calling ChangeBtn(true) again
  // refreshes it.
  if (istalent)
    SetTextEx(physicalNum, Amount(Global<Wallet>().GetItemCount(Const::DemonCrystalID)));
  else if (changed)
    ShowEnergy(Global<Wallet>()->energe);
}

void TopPrefab::OnClickIconBtn() { Utils::UI::Visit("UIPlayerInfo"); }
void TopPrefab::OnClickPower() { Utils::UI::Visit("UICostCommon"); }
void TopPrefab::GoToShop(Const::TableDefine::StoreType shelf) {
  // Checked before any screen is closed, so a locked shop costs the player nothing but a tip.
  if (!Global<Functions>().FuncUnLock(Function::Shop))
    return Utils::UI::OpenUITips("Function_Locked_Shop", true);
  for (const std::string& screen : closeUIPath) Utils::UI::DeleteUI(screen);
  if (Utils::UI::IsOpen("UIMain")) Utils::UI::CloseAll("UIMain");  // what lay below them would hide the shop
  Global<MainScreen>().Skip.Raise({PageType::Shop, int32_t(shelf)});
}
