/*
 * Fills one slot and handles its taps and its sweeping light. ShowFace resets the slot to a plain
 * look without a piece; the SetData for an owned piece then adds frame, class and hint and keeps
 * the model. CurModel thus decides whether a tap opens details and whether the light can run.
 */
#include "ui/widgets/equip_obj.h"

#include "tables/equipment_tables.h"
#include "tables/item_tables.h"
#include "ui/framework/screen.h"
#include "ui/framework/visit.h"
#include "ui/screens/equipment/equip_infor.h"
#include "ui/widgets/effects.h"
#include "ui/widgets/item_look.h"
#include "util/quality.h"
#include "util/short_text.h"

REGISTER(EquipObj);

using Const::TableDefine::EquipOnClickType;

namespace {

constexpr float kFlightTime = 0.2f;
constexpr float kLargeFrame = 1.5f;
constexpr int32_t kFirstSweptQuality = 4;

bool HasStep(const DREquipment& row) { return row.Quality < row.QualityLevel; }

}  // namespace

void EquipObj::ShowFace(int32_t id, int32_t count, bool large) {
  const ItemLook look = LookOf(id);
  // Forgets the former piece, so a slot reused for a plain item neither opens its details nor
  // sweeps.
  CurModel = nullptr;
  SetObjActive(face, true);
  SetObjActive(gemIcon, false);
  SetObjActive(ani, false);
  SetObjActive(SpecialImg, look.special);
  if (Level) Level->object().parent()->SetActive(false);
  SetTextEx(ItemsNum, count != 0 ? Utils::Text::Times(count) : "");
  Quality->object().SetLocalScale(large ? kLargeFrame : 1);
  SetQualityFrame(Quality, look.quality);
  SetItemIcon(Icon, id);
  const int32_t steps = Utils::Game::GetQualityLevel(look.quality, look.qualityLevel);
  SetTextEx(step, steps > 0 ? "+" + std::to_string(steps) : "");
}

void EquipObj::SetData(EquipPtr model, EquipSlotOptions options) {
  const DREquipment& row = *model->Table;
  ShowFace(row.Id, 0, options.IsExpand);
  // Replaces the frame that ShowFace has just set: quality 4 with quality level 6 takes
  // IconList[5].
  if (HasStep(row) && !options.IsUnLv) SetPicture(*Quality, IconList, row.QualityLevel - 1);
  if (Level) Level->object().parent()->SetActive(true);
  SetText(Level, "wallLordClassLevel", row.EquipLevel);
  SetObjActive(ani, options.isAni && model->CanLevelUp());
  // Comes after ShowFace, which clears CurModel, and after the last use of `row`, which belongs to
  // the model.
  CurModel = std::move(model);
  options_ = std::move(options);
}

void EquipObj::SetData(const DREquipment& row, int32_t count) { ShowFace(row.Id, count, true); }

void EquipObj::SetItemData(const DRItem& row, int32_t count) {
  if (row.Type != int32_t(Const::TableDefine::ItemType::Gem)) return ShowFace(row.Id, count, false);
  // Checked before the slot is changed, so without a gem icon it keeps its former look.
  if (!gemIcon) return LogError("需要添加GemIcon 宝石脚本到根节点1");
  CurModel = nullptr;
  SetObjActive(face, false);
  gemIcon->SetView(row, count);
}

void EquipObj::OnClickEquip() {
  if (!CurModel) return LogError("an equipment slot without a piece was tapped");
  OnOpened(CurModel);
  const bool worn = CurModel->IsEquip();
  // A worn piece gets the action that takes it off, any other the one that puts it on.
  Utils::UI::Visit("UIEquipInfor", Utils::UIParameter::UIEquipInfor{
                                       .model = CurModel,
                                       .UnloadAndWear = worn ? Action<>{this, &EquipObj::OnClickUnload}
                                                             : Action<>{this, &EquipObj::OnClickWear},
                                       .Type = worn ? EquipOnClickType::Unload : EquipOnClickType::Wear,
                                       .IsUnLevel = CurModel->Level == 1 && HasStep(*CurModel->Table)});
}

Task<> EquipObj::OnClickUnload() {
  co_await OnClickDisboard();
  // Reports the change only after the flight, when the slot is hidden and back in its place.
  OnClickWear();
}

Task<> EquipObj::OnClickDisboard() {
  // The flight moves the slot itself, so its place in the layout is saved here and restored once
  // it is hidden. Without DisboardRoot it flies to where it already is, which merely delays the
  // hiding by 0.2 seconds.
  const Vec2 home = object().LocalPosition();
  auto flight = engine::TweenMoveWorld(
      object(), DisboardRoot ? DisboardRoot->Position() : object().Position(), kFlightTime);
  co_await flight.Wait();
  Hide();
  object().SetLocalPosition(home);
}

void EquipObj::Update() {
  // Time does not count while the light is showing, so `inter` runs from the end of one sweep to
  // the start of the next. Zero or less turns the sweeps off.
  if (!CurModel || !sweeplight || inter <= 0 || sweeplight->object().Active()) return;
  if (!CurModel->Table->Special || CurModel->Table->Quality < kFirstSweptQuality) return;
  curtime += Now().step;
  if (curtime <= inter) return;
  curtime = 0;
  Spawn(PlayOnce(sweeplight));
}
