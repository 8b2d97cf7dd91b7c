// The banner that slides in to announce a new box level, rests, slides out and closes itself.
#include "framework/enumerations/shop.h"
#include "ui/screens/shop/box_level.h"

using Const::TableDefine::BoxPrivilegeType;
using Parameter = Utils::UIParameter::UIPrivilegeLevelUp;

struct DataUIPrivilegeLevelUp : Parameter {};
using ControllerUIPrivilegeLevelUp = CopyController<DataUIPrivilegeLevelUp, Parameter>;

// The movement starts in OnInitDisplay and the text is set in OnRefreshView, so a refresh changes
// the words without starting the slide again. Slide closes the banner at its end, and a background
// click may do so earlier.
class UIPrivilegeLevelUp : public UIDisplay<DataUIPrivilegeLevelUp> {
 public:
  void OnInitDisplay() override { Spawn(Slide()); }
  void OnRefreshView(const std::any&) override;
  void OnClickBackGround() override { CloseSelf(); }

  Ref<Label> desc;
  Ref<Object> banner, start, end;
  // Seconds. By default the banner takes 0.5 to come in, rests for 1 and takes 0.5 to leave, two
  // in all.
  float moveTime = 0.5f, closeTime = 1;
  DESCRIBE(desc, banner, start, end, moveTime, closeTime)

 private:
  Task<> Slide();
};
SCREEN(UIPrivilegeLevelUp, [] { return Parameter{.newLevel = 2}; });

namespace {

// A privilege type needs an entry here to be announced.
constexpr struct {
  BoxPrivilegeType type;
  const char* text;
} kTexts[] = {{BoxPrivilegeType::Equip, "Tips_PrivilegeLv_equip"},
              {BoxPrivilegeType::Role, "Tips_PrivilegeLv_role"},
              {BoxPrivilegeType::Pet, "Tips_PrivilegeLv_pet"}};

}  // namespace

void UIPrivilegeLevelUp::OnRefreshView(const std::any&) {
  for (auto [type, text] : kTexts)
    if (type == BoxPrivilegeType(DisplayData->curtype)) return SetText(desc, text, DisplayData->newLevel);
  // Reached only when curtype has no text: the banner closes at once and does not show without a
  // message.
  CloseSelf();
}

Task<> UIPrivilegeLevelUp::Slide() {
  const engine::TweenOptions linear{.ease = engine::Ease::Linear};
  co_await NextStep();  // the anchors have their places
  // Has to follow the wait above, as the start position is read here once.
  banner->SetPosition(start->Position());
  co_await engine::TweenMoveWorld(*banner, end->Position(), moveTime, linear).Wait();
  co_await Delay(closeTime);
  // Back to the anchor it came from, so it leaves on the side where it entered.
  co_await engine::TweenMoveWorld(*banner, start->Position(), moveTime, linear).Wait();
  CloseSelf();
}
