#include "ui/screens/common/award_animation.h"

#include <algorithm>
#include <optional>

#include "data/player/rewards.h"
#include "data/player/wallet.h"
#include "framework/art/spine_animation.h"
#include "framework/enumerations/items.h"
#include "framework/enumerations/sounds.h"
#include "framework/open_ui.h"
#include "framework/sound/logic_sound.h"
#include "tables/item_tables.h"
#include "ui/framework/screen.h"
#include "util/table.h"

using FlyingItems = Utils::UIParameter::UIAwardAnimation;

struct DataUIAwardAnimation {
  std::vector<FlyingItems> fresh;  // not started yet
};
class ControllerUIAwardAnimation : public IUIDisplayDataController<DataUIAwardAnimation, FlyingItems> {
  Task<> OnInitDisplayData(FlyingItems items) override {
    DisplayData->fresh.push_back(std::move(items));
    co_return;
  }
};

class UIAwardAnimation : public UIDisplay<DataUIAwardAnimation> {
 public:
  // One figure for each currency. It stands where its flight begins, and "01" is the flight.
  Ref<SpineAnimation> powerSg, expSg, gemsSg, goldSg;
  Ref<Object> prefabRoot;
  DESCRIBE(powerSg, expSg, gemsSg, goldSg, prefabRoot)

 private:
  void OnRefreshView(const std::any&) override;
  void Fly(SpineAnimation& figure);
  void Landed();
  int flying_ = 0;
};
SCREEN(UIAwardAnimation, [] { return FlyingItems{{203001, 204001}}; });

void UIAwardAnimation::OnRefreshView(const std::any&) {
  using Const::TableDefine::ItemType;
  const struct {
    ItemType type;
    Ref<SpineAnimation>& figure;
    std::optional<AudioIDType> sound{};
  } kinds[] = {
      {ItemType::Physical, powerSg},
      {ItemType::PlayerExp, expSg},
      {ItemType::Diamond, gemsSg, AudioIDType::GetDiamond},
      {ItemType::Gold, goldSg, AudioIDType::GetRes},
  };
  for (const FlyingItems& list : std::exchange(DisplayData->fresh, {}))
    for (int32_t id : list.itemlist) {
      const auto item = Utils::Table::Load<DRItem>(id);
      if (!item) continue;
      const auto kind = std::ranges::find(kinds, ItemType(item->Type), [](auto& k) { return k.type; });
      if (kind == std::end(kinds)) continue;
      if (kind->sound) Utils::Sound::PlaySound(*kind->sound);
      Fly(*kind->figure);
    }
  if (flying_ > 0) return;
  // Nothing flies. It stays open for a moment, for those who wait until it has been opened.
  constexpr float kEmptySeconds = 0.25f;
  CallAfter(kEmptySeconds, [this] { Landed(); });
}
void UIAwardAnimation::Fly(SpineAnimation& figure) {
  Object& copy = Object::Copy(figure.object(), prefabRoot.Get());
  copy.SetPosition(figure.object().Position());
  copy.SetActive(true);
  ++flying_;
  copy.Get<SpineAnimation>().Play("01", [this, done = Ref(copy)](const std::string&) {
    done->Destroy();
    --flying_;
    Landed();
  });
}
void UIAwardAnimation::Landed() {
  Global<Wallet>().RefreshWalle();
  if (flying_ == 0) CloseSelf();
}

void Utils::UI::OpenUIAwardAnimation(IntList items) {
  OpenUI("UIAwardAnimation", FlyingItems{std::move(items)}, "Top");
}
