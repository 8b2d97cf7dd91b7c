/*
 * Fills the cell of a pack from its shop row: contents, background by quality, discount badge,
 * comparison price and buy button.
 */
#include "ui/screens/shop/pack_cells.h"

#include "engine/core/text.h"
#include "platform/goods_events.h"
#include "platform/store_products.h"
#include "tables/shop_tables.h"

CELL(ShopPackModel, ShopPackPrefab);

namespace {

constexpr int32_t kValueBadge = 1;  // DiscountBadge::Kind

}  // namespace

void ShopPackPrefab::UpdateViews() {
  const DRShop& row = *data->table;
  SetText(Name, row.Name);
  if (icon && !row.Icon.empty()) SetPicture(*icon, row, "Icon");
  // Quality counts from 1 and the sprites from 0. With four sprites, quality 0 gives index 0 and
  // quality 7 gives index 3. The inner max keeps the upper bound of the clamp from falling below
  // the lower one when the list is empty.
  if (bgImg) SetPicture(*bgImg, bgSprite, std::clamp(row.Quality, 1, std::max(1, int(bgSprite.size()))) - 1);
  // A row holds either one kind of goods, Content times ShopNum, or a whole map in Content2.
  rewards->Show(row.Content > 0 ? IntMap{{row.Content, row.ShopNum}} : row.Content2);
  if (row.Num <= 1) SetText(limit, "ShopChapterBox_Tip");

  // A Discount with fewer than two parts leaves the badge at its defaults and hides discountObj.
  const auto parts = engine::Split(row.Discount, '_');
  const DiscountBadge badge = parts.size() < 2
                                  ? DiscountBadge{}
                                  : DiscountBadge{engine::ParseOr0(parts[0]), engine::ParseOr0(parts[1])};
  SetObjActive(discountObj, parts.size() >= 2);
  SetTextEx(Discount, std::to_string(badge.Percent) + "%");
  SetObjActive(value, badge.Kind == kValueBadge);
  // A Percent of 300 shows the goods price times 3.
  SetText(value, "MonthCard_price",
          Utils::Game::TimesPrice(Utils::Game::GetGoodsPrice(row), badge.Percent / 100.0));
  // The lambda refers to the table's row itself, not to a local, so the row has to outlive the
  // button.
  buy->Set({.shop = &row, .clicked = {this, [&row] { ChannelLogic::ReportPayClick(row.Id, row.Name); }}});
}
