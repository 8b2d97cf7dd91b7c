// The special rules of a level, as cards that fly out one after another. Over a battle it holds the pause;
// at the start of one, the preview of the enemies lies below, and its button closes both. The challenge page
// opens it too. All its animations run in real time.
#include "battle/battle.h"
#include "battle/scene/popup_parameters.h"
#include "framework/enumerations/sounds.h"
#include "tables/level_tables.h"
#include "ui/framework/screen.h"
#include "ui/screens/battle/popups/battle_popup_screen.h"

namespace {

constexpr float kFlightTime = 0.4f;
constexpr float kCardGap = 0.2f;  // seconds between two cards
constexpr float kRowHeight = 130;
constexpr float kIconFadeTime = 1;

}  // namespace

class BuffInfoPrefab : public ComponentBase {
 public:
  void InitInfo(Row<DRLeveBuff> buff, int32_t index, Vec2 start, Vec2 top) {
    if (buff) {
      SetPicture(*buffIcon, *buff, "Icon");
      SetText(buffName, buff->Name);
      SetText(buffDesc, buff->Desc, buff->Param1, buff->Param2);
    }
    start_ = start;
    object().SetLocalScale(0);
    object().SetLocalPosition(start);
    Fly(inBattle ? start : Vec2{start.x, top.y - float(index) * kRowHeight}, 1);
  }

  void EndAnimation() {
    if (!inBattle) return Fly(start_, 0);
    engine::TweenScale(*ScaleObj, {0, 0}, kFlightTime, {.real_time = true});
    engine::TweenMove(buffIcon->object(), {0, 0}, kFlightTime, {.real_time = true});
    engine::TweenFade(buffIcon->object(), 0, kIconFadeTime, {.real_time = true});
  }

  Ref<Label> buffName, buffDesc;
  Ref<Image> buffIcon;
  Ref<Object> ScaleObj;   // all but the icon
  bool inBattle = false;  // it grows in place and collapses into its icon, instead of flying
  DESCRIBE(buffName, buffDesc, buffIcon, ScaleObj, inBattle)

 private:
  void Fly(Vec2 to, float scale) {
    engine::TweenMove(object(), to, kFlightTime, {.real_time = true, .key = "Move"});
    engine::TweenScale(object(), {scale, scale}, kFlightTime, {.real_time = true, .key = "Scale"});
  }

  Vec2 start_;
};
REGISTER(BuffInfoPrefab);

struct DataUIBuffInfo : Utils::UIParameter::UIBuffInfo {};
using ControllerUIBuffInfo = CopyController<DataUIBuffInfo, Utils::UIParameter::UIBuffInfo>;

class UIBuffInfo : public BattlePopupScreen<DataUIBuffInfo> {
 public:
  void OnInitPopup() override {
    if (Battle::Instance()) popup_.Open(BattlePopup::Kind::BuffInfo);
    if (!DisplayData->mode.empty()) SetText(modeName, DisplayData->mode);
    if (DisplayData->preview) StandAbove(*DisplayData->preview);
    Spawn(InstantPrefab());
  }
  void PlayOpenSound() override { Utils::Sound::PlaySound(AudioIDType::LevelRules); }

  void OnClickBackGround() override {
    CloseSelf();
    DisplayData->closeEvent();
  }
  Task<> OnClickCloseBtn();

  Prefab prefab;
  Ref<Label> modeName;
  Ref<Object> back, column, close;
  Ref<Object> root;
  Ref<Object> startroot, endroot;  // where the cards come from, and the top of their column
  DESCRIBE(prefab, modeName, back, column, close, root, startroot, endroot)
  ACTIONS(OnClickCloseBtn)

 private:
  void StandAbove(Object& preview);
  Task<> InstantPrefab();

  std::vector<Ref<BuffInfoPrefab>> infolist;
  bool closing_ = false;
};
SCREEN(UIBuffInfo, [] {
  Utils::UIParameter::UIBuffInfo sample;
  for (const DRLeveBuff& buff : Utils::Table::LoadAll<DRLeveBuff>())
    if (sample.buffList.size() < 3) sample.buffList.push_back(&buff);
  return sample;
});

// Both together are in the middle of the screen.
void UIBuffInfo::StandAbove(Object& preview) {
  constexpr float kOneCardAbove = -15, kOneCardBelow = -150;
  const float more = kRowHeight / 2 * float(DisplayData->buffList.size() - 1);
  column->SetLocalPosition({0, kOneCardAbove + more});
  preview.SetLocalPosition({0, kOneCardBelow - more});
  back->SetActive(false);
  close->SetActive(false);
}

Task<> UIBuffInfo::InstantPrefab() {
  for (size_t i = 0; i < DisplayData->buffList.size() && !closing_; ++i) {
    infolist.push_back(prefab.New(root.Get()).Get<BuffInfoPrefab>());
    infolist.back()->InitInfo(DisplayData->buffList[i], int32_t(i), startroot->LocalPosition(),
                              endroot->LocalPosition());
    co_await RealDelay(kCardGap);
  }
}

Task<> UIBuffInfo::OnClickCloseBtn() {
  if (std::exchange(closing_, true)) co_return;
  for (size_t i = infolist.size(); i-- > 0;) {
    infolist[i]->EndAnimation();
    co_await RealDelay(i > 0 ? kCardGap : kFlightTime);
  }
  OnClickBackGround();
}
