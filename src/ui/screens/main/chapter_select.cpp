/*
 * Slides between two cards to select a level, and keeps the arrows, marks and record in step with
 * it. Arrow presses, held arrows and finished drags go through Slide, which asks GetNextLevelId
 * for the neighbour, swaps the cards, stores the new level in Levels and saves. Update picks up a
 * selection made elsewhere and places the cards without a slide. Both end in Refresh, which runs
 * the owner's callback, so InitLevelData has to set that first.
 */
#include "ui/screens/main/chapter_select.h"

#include <cmath>
#include <cstdio>

#include "data/levels/levels.h"
#include "data/main/chapter_chests.h"
#include "data/player/game_session.h"
#include "data/player/local_save.h"
#include "engine/async/tween.h"
#include "framework/build_settings.h"
#include "tables/level_tables.h"
#include "ui/framework/screen.h"
#include "ui/widgets/effects.h"
#include "user.pb.h"
#include "util/debugger.h"
#include "util/setting.h"

REGISTER(ChapterSelect);
REGISTER(ChapterSelectItem);
REGISTER(ChapterSelectDrag);

namespace {

constexpr int32_t kAnyLevel = 9999, kTestLevel = 10001;
constexpr float kPauseAfterSlide = 0.05f;
constexpr float kDragTimeShare = 0.6f;  // the card is already part of the way

int32_t PassLastLevel() {
  if (Global<GameSession>().gameData->OpenAllLevel) return kAnyLevel;
  return std::max(Global<Levels>().LastPassLevelID(), 1);
}

bool HidesPassed() { return Utils::Setting::Get(Const::LocalSettingKey::HidePass, 0) != 0; }

std::string RecordTime(int32_t seconds) {
  char text[24];
  // 45 gives "00:45" and 75 gives "1:15"; the extra zero is put in front only below a minute.
  std::snprintf(text, sizeof text, seconds < 60 ? "0%d:%02d" : "%d:%02d", seconds / 60, seconds % 60);
  return text;
}

}  // namespace

void ChapterSelectItem::UpdateData(int32_t level) {
  const auto row = Utils::Table::Load<DRLevel>(level);
  if (!row) return;
  SetPicture(*Icon, *row, "Icon");
  if (Reflection) SetPicture(*Reflection, *row, "IconDao");
  const bool open = level <= PassLastLevel() || (App::State<BuildSettings>().GM && level == kTestLevel);
  Icon->grey = !open;
  SetObjActive(LockObj, !open);
}

void ChapterSelectItem::SetX(float x) {
  // A slide still running would carry the card away from x again.
  engine::KillTweens(object());
  object().SetLocalPosition({x, object().LocalPosition().y});
}

void ChapterSelectItem::Move(float x, float seconds) {
  engine::TweenMove(object(), {x, object().LocalPosition().y}, seconds, {.key = "slide"});
}

void ChapterSelectDrag::OnDrag(const engine::Pointer& pointer) {
  xOffset += pointer.step.x;
  // The handler may write a clamped xOffset back. With a card 600 wide, an offset of 650 becomes
  // 600, so a step of -50 moves the card to 550 at once.
  xMove();
}

void ChapterSelectDrag::OnDragEnd(const engine::Pointer&) {
  // OnIconDragUp still reads xOffset, so it is cleared afterwards.
  upCallback();
  xOffset = 0;
}

void ChapterSelect::InitLevelData(Action<> callBack) {
  selectCalLBack = std::move(callBack);
  longClickMoveTime = moveTime;
  drag->xMove = {this, &ChapterSelect::OnIconDrag};
  drag->upCallback = {this, &ChapterSelect::OnIconDragUp};
  hideLevel->SetSilently(HidesPassed());
  Global<Levels>().LevelInfo.Changed.Add(Owner(*this), [this](auto&) { Refresh(); });
  // 0 differs from any real level id, so the Update below places the cards and runs the callback
  // at once.
  CurSelectID = 0;
  Update();
}

// Follows a selection that others have made.
void ChapterSelect::Update() {
  if (CurSelectID == Global<Levels>().Levelid()) return;
  CurSelectID = Global<Levels>().Levelid();
  Icons[0]->UpdateData(CurSelectID);
  Icons[0]->SetX(0);
  Icons[1]->SetX(Width());
  Refresh();
}

void ChapterSelect::Refresh() {
  SetObjActive(LeftBtn, GetNextLevelId(kLower) > 0);
  SetObjActive(RightBtn, GetNextLevelId(kHigher) > 0);
  SetObjActive(leftMark, HasUnclaimedChest(1, CurSelectID - 1));
  SetObjActive(rightMark, HasUnclaimedChest(CurSelectID + 1));
  SetObjActive(perfectPass, ChestsReached(CurSelectID) == kLevelChests);
  ShowRecord();
  selectCalLBack();
}

void ChapterSelect::ShowRecord() {
  const auto& records = Global<Levels>().LevelInfo->blood_box_list();
  // Level ids start at 1 and list positions at 0: level 3 reads records[2], and a level past the
  // end has no record yet.
  if (CurSelectID < 1 || CurSelectID > records.size()) return SetText(levelInfo, "PassLevel_No");
  const auto& record = records[CurSelectID - 1];
  if (record.state().empty())
    SetText(levelInfo, "PassLevel_Time", RecordTime(record.fail_sec()));
  else
    SetText(levelInfo, "PassLevel_Blood", record.blood());
}

int32_t ChapterSelect::GetNextLevelId(Side side) const {
  const int32_t last = PassLastLevel();
  // With level 5 selected, claimed levels hidden and level 4 fully claimed, kLower goes on to 3.
  // The limit kAnyLevel can lie beyond the table, so a level without a row counts as no neighbour.
  for (int32_t level = CurSelectID + side; level >= 1 && level <= last; level += side)
    if (!HidesPassed() || !IsAllReceive(level)) return Utils::Table::Load<DRLevel>(level) ? level : 0;
  return 0;
}

void ChapterSelect::OnTogglePassHide(bool isOn) {
  Utils::Setting::Set(Const::LocalSettingKey::HidePass, isOn ? 1 : 0);
  Refresh();
}

// ---- Moving

void ChapterSelect::Press(Side side) {
  longClickMoveTime = moveTime;
  if (!CanClickFunc(moveTime + kPauseAfterSlide)) return;
  if (LevelSwitchEffect) Spawn(PlayOnce(LevelSwitchEffect, LevelSwitchEffect->First()));
  Slide(side, moveTime, true);
}

void ChapterSelect::Hold(Side side) {
  // With the default values the time goes from 0.2 to 0.199 to 0.19801 seconds, one step per call.
  // The clamp keeps it from overshooting minMoveTime.
  longClickMoveTime = std::lerp(longClickMoveTime, minMoveTime, std::clamp(minMoveChange, 0.f, 1.f));
  if (CanClickFunc(longClickMoveTime + kPauseAfterSlide)) Slide(side, longClickMoveTime, true);
}

void ChapterSelect::Slide(Side side, float seconds, bool fromOutside) {
  const int32_t next = GetNextLevelId(side);
  if (next == 0) return;
  ClickTime = float(Now().game);
  std::swap(Icons[0], Icons[1]);
  Icons[0]->UpdateData(next);
  if (fromOutside) Icons[0]->SetX(float(side) * Width());
  Icons[0]->Move(0, seconds);
  Icons[1]->Move(float(-side) * Width(), seconds);

  // Changed together with Levelid: if the two differed, Update would snap the cards into place and
  // cut the slide short.
  CurSelectID = next;
  Global<Levels>().SetLevelid(next);
  Global<LocalSave>().Save();
  Refresh();
  Utils::Debugger::Log(engine::Format("当前选中第{0}关", {std::to_string(next)}));
}

void ChapterSelect::OnIconDrag() {
  const Side side = drag->xOffset > 0 ? kLower : kHigher;
  const int32_t next = GetNextLevelId(side);
  drag->xOffset = next == 0 ? 0 : std::clamp(drag->xOffset, -Width(), Width());
  Icons[0]->SetX(drag->xOffset);
  // A drag to the right means kLower, so the neighbour waits on the left: at offset 100 and width
  // 600 it stands at -500.
  Icons[1]->SetX(drag->xOffset + float(side) * Width());
  Icons[1]->UpdateData(next);
}

void ChapterSelect::OnIconDragUp() {
  if (drag->xOffset != 0) Slide(drag->xOffset > 0 ? kLower : kHigher, moveTime * kDragTimeShare, false);
}
