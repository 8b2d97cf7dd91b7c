/*
 * Turns the results of a draw into cards and lets them fly into two rows. Each result is resolved
 * to a hero row by RecruitedHero, and the card then shows his picture, rank and either a mark for
 * new heroes or the badge of the item he became. The animation sets up all cards at once and
 * spreads them out in time by delays alone.
 */
#include "ui/screens/heroes/recruit_cards.h"

#include "engine/async/tween.h"
#include "engine/core/text.h"
#include "shop.pb.h"
#include "tables/hero_tables.h"
#include "tables/item_tables.h"
#include "ui/screens/heroes/recruit_reveal.h"
#include "ui/widgets/fill.h"
#include "ui/widgets/item_look.h"
#include "util/short_text.h"

using proto::shop::GachaResUnit;
using Utils::Table::Load;

REGISTER(RoleTranslateChip);
REGISTER(ShowTenRecruitAnimation);

namespace {

constexpr int kCardsInRow = 5;
constexpr float kMoveSeconds = 0.3f, kPairSeconds = 0.2f;

}  // namespace

// The id may be that of an item or of a hero. An item leads to its RoleId; if no item has the id,
// it is taken as the hero's own.
Row<DRRole> RecruitedHero(const GachaResUnit& unit) {
  const int32_t id = engine::ParseOr0(unit.id());
  const auto item = Load<DRItem>(id);
  return Load<DRRole>(item ? item->RoleId : id);
}

void RoleTranslateChip::SetData(const GachaResUnit& unit) {
  object().SetActive(unit.trans());
  if (!unit.trans()) return;
  SetItemIcon(transIcon, engine::ParseOr0(unit.id()));
  SetTextEx(transNum, Utils::Text::Times(unit.num()));
}

class ShowTenPrefab : public Component {
 public:
  void SetData(const GachaResUnit& unit) {
    const auto role = RecruitedHero(unit);
    transChip->SetData(unit);
    SetObjActive(IsNew, role && !unit.trans());
    SetObjActive(rarity, bool(role));
    // With no hero the index is -1, which matches no effect.
    ShowOnly(bgEffObj, role ? role->Rank - 1 : -1);
    if (!role) return;
    SetPicture(*roleIcon, *role, "Card");
    rarity->SetData(role->Rank, role->IsSpecial);
    SetPicture(*bgImg, bgSprite, int32_t(RevealIndexOf(*role)));
  }

  Ref<Image> roleIcon, bgImg;
  Ref<RoleRarityInfo> rarity;
  Ref<Object> IsNew;
  Ref<RoleTranslateChip> transChip;
  std::vector<Ref<Object>> bgEffObj;  // these two by rank
  std::vector<Sprite> bgSprite;
  DESCRIBE(roleIcon, bgImg, rarity, IsNew, transChip, bgEffObj, bgSprite)
};
REGISTER(ShowTenPrefab);

Task<> ShowTenRecruitAnimation::SetData(std::vector<GachaResUnit> list) {
  ClearAllPrefab();
  for (int i = 0; i < std::ssize(list); ++i) {
    Object& made = card.New(&object());
    made.Get<ShowTenPrefab>().SetData(list[size_t(i)]);
    // Card 7 has column 2, so it lands in the middle of the lower row; columns 0 to 4 end at -2 to
    // 2 card widths from the centre.
    const int column = i % kCardsInRow;
    const float x = float(column - kCardsInRow / 2) * made.Size().x;
    const float side = i < kCardsInRow ? 1 : -1;
    // Starts far out on its own side and ends half a card's height from the centre, so the two
    // rows meet without overlapping.
    made.SetLocalPosition({x, side * flight});
    // Cards 2 and 7 share column 2 and so the delay of 0.4 seconds, which makes them fly as a pair
    // from opposite sides.
    engine::TweenMove(made, {x, side * made.Size().y / 2}, kMoveSeconds,
                      {.delay = float(column) * kPairSeconds});
  }
  // Waits 1 second. The last pair sets off after 0.8 seconds and lands at 1.1, so it is still
  // moving when this returns.
  co_await Delay(kCardsInRow * kPairSeconds);
}
