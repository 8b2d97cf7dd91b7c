// Every reward of a festival's draw pool, each with its own chance. A hero whom the player has is listed as
// what would come instead.
#include "data/activities/draw_odds.h"
#include "data/heroes/hero_values.h"
#include "engine/core/text.h"
#include "framework/constants.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/screen.h"
#include "ui/screens/common/check_content.h"
#include "ui/widgets/fill.h"

class UIProbabilityPreviewItem : public Component {
 public:
  void SetupView(int32_t id, int32_t count, float probability);

  Ref<ItemCommonPrefab> item;
  Ref<Label> Probability;
  DESCRIBE(item, Probability)
};
REGISTER(UIProbabilityPreviewItem);

struct DataUIProbabilityPreview : Utils::UIParameter::UICheckContent {};
using ControllerUIProbabilityPreview =
    CopyController<DataUIProbabilityPreview, Utils::UIParameter::UICheckContent>;

class UIProbabilityPreview : public UIDisplay<DataUIProbabilityPreview> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }

  Prefab itemTemplate;
  Ref<Object> itemParent;
  DESCRIBE(itemTemplate, itemParent)
};
SCREEN(UIProbabilityPreview, [] {
  Utils::UIParameter::UICheckContent sample;
  sample.id_probility = {{Const::DiamondID, 50, 1}, {Const::EnergyID, 10, 1}, {Const::GoldID, 500, 2}};
  return sample;
});

void UIProbabilityPreviewItem::SetupView(int32_t id, int32_t count, float probability) {
  item->RefreshData(id, count);
  SetTextEx(Probability, engine::ToText(probability * 100, 1) + "%");
}

void UIProbabilityPreview::OnInitDisplay() {
  std::vector<WeightedItem> prizes;
  for (const DrawCardsDataTemNew& line : DisplayData->id_probility) {
    const auto [item, count] = ArrivingPrize({line.id, line.nums});
    prizes.push_back({item, count, line.rate});
  }
  FillFrom<UIProbabilityPreviewItem>(*itemParent, itemTemplate, Odds(prizes), [](auto& cell, auto& prize) {
    cell.SetupView(prize.ItemID, prize.Num, prize.Proba);
  });
}
