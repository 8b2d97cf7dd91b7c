#include "ui/screens/common/award_animation.h"

#include <optional>

#include "data/player/wallet.h"
#include "framework/art/spine_animation.h"
#include "framework/open_ui.h"
#include "framework/sound/logic_sound.h"
#include "tables/item_tables.h"
#include "ui/framework/ui_display.h"
#include "util/table.h"

namespace {

struct FlyingItems {
  IntList itemlist;
};

}  // namespace

struct DataUIAwardAnimation {
  IntList fresh;  // not started yet
};
class ControllerUIAwardAnimation : public IUIDisplayDataController<DataUIAwardAnimation, FlyingItems> {
  Task<> OnInitDisplayData(FlyingItems items) override {
    for (int32_t id : items.itemlist) DisplayData->fresh.push_back(id);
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
  using Const::TableDefine::Audio::AudioIDType;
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
  for (int32_t id : std::exchange(DisplayData->fresh, {})) {
    const auto item = Utils::Table::Load<DRItem>(id);
    for (auto& kind : kinds) {
      if (!item || item->Type != int32_t(kind.type)) continue;
      if (kind.sound) Utils::Sound::PlaySound(*kind.sound);
      Fly(*kind.figure);
    }
  }
  if (flying_ > 0) return;
  // Nothing to show. Whoever has opened it still sees that it did.
  SchedulerTrigger(0.25f, [this](float) { Landed(); }, 1);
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
