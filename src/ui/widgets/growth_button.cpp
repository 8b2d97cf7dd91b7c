/*
 * Sells one step of growth: check the price, send the request, then celebrate and let the caller
 * redraw. GrowthButton shows the price and runs Grow on a tap, one at a time.
 */
#include "ui/widgets/growth_button.h"

#include "data/player/wallet.h"
#include "framework/tips.h"
#include "ui/framework/text_extend.h"
#include "ui/widgets/cost_material.h"
#include "ui/widgets/fill.h"
#include "util/busy_scope.h"

REGISTER(GrowthButton);

Task<bool> Grow(Owner, Growth growth) {
  if (!growth.price) {
    Utils::UI::OpenUITips(growth.maxKey, true);
    co_return false;
  }
  if (!RequirePrice(*growth.price)) co_return false;
  const bool grown = co_await growth.send();
  // A failed request gives no toast or sound and does not call `done`.
  if (!grown) co_return false;
  if (!growth.successKey.empty()) Utils::UI::OpenUITips(growth.successKey, true);
  Utils::Sound::PlaySound(growth.sound);
  Global<Wallet>().RefreshWalle();
  growth.done();
  co_return true;
}

void GrowthButton::Set(Growth growth) {
  growth_ = std::move(growth);
  button->SetButtonState(growth_.price.has_value());
  TextExtend::SetText(caption, growth_.price ? captionKey : "Common_Max");
  if (!costs) return;
  // At the top the empty Price clears the old costs and adds none.
  FillFrom<CostMaterialCommon>(*costs, cost, growth_.price.value_or(Price()),
                               [](auto& row, auto& item) { row.SetData(item.first, item.second); });
}

Task<> GrowthButton::OnClickGrow() {
  if (busy_) co_return;
  const BusyScope busy(busy_);
  // Grow takes a copy, so `done` may call Set while it still runs.
  co_await Grow(*this, growth_);
}
