#include "ui/screens/equipment/merge_widgets.h"

#include "data/heroes/heroes.h"
#include "framework/message_box.h"
#include "tables/accessory_tables.h"
#include "tables/equipment_tables.h"
#include "ui/framework/screen.h"
#include "ui/screens/equipment/equip_texts.h"
#include "util/text.h"

CELL(SynthesisModel, SynthesisEquip);
REGISTER(ControlSynLine);
REGISTER(MergeBench);
REGISTER(MergePreview);

namespace {

constexpr float kUnlitArrow = 0.3f;  // alpha

}  // namespace

void SynthesisEquip::UpdateViews() {
  face->SetSynStuffData(data->entry);
  Lock->SetActive(data->state == PickState::Locked);
  Pick->SetActive(data->state == PickState::Picked);
}

void SynthesisEquip::OnClickCandidate() {
  const auto tapped = data;  // the tap refills the list
  if (tapped->state != PickState::Locked) tapped->OnClick_Action(tapped->entry, object().Position());
}

void ControlSynLine::FollowMergeSlots() {
  auto& synthesis = Global<Synthesis>();
  synthesis.SetSynLine.Add(this, &ControlSynLine::SetLine);
  synthesis.ResetSynLine.Add(this, &ControlSynLine::Reset);
  synthesis.ControlEquipRoot.Add(this, &ControlSynLine::ControlEquipRoot);
}

void ControlSynLine::Fill(Image& line, float amount) {
  if (isAni)
    engine::Tween(line, line.fill, amount, aniTime, [&line](float now) { line.fill = now; }, {.key = "fill"});
  else
    line.fill = amount;
}

void ControlSynLine::SetLine(int32_t index, bool isAdd) {
  if (index < 0 || index >= std::ssize(lineList)) return;
  Fill(*lineList[size_t(index)], isAdd ? 1 : 0);
  if (index == 0) SetArrow(isAdd);
}

void ControlSynLine::Reset() {
  if (!isAni) return;
  for (const auto& line : lineList) Fill(*line, 0);
  ControlEquipRoot(true);
  SetArrow(false);
}

void ControlSynLine::SetArrow(bool isAdd) {
  for (const auto& arrow : arrowImg) arrow->object().alpha = isAdd ? 1 : kUnlitArrow;
}

void MergeBench::Show(const MergeSlots& slots, const std::optional<SynModel>& missing, PickAction onTap) {
  shown_ = slots;
  SetObjActive(result, slots.front().has_value());
  if (slots.front()) result->SetSynResultData(slots, isFast);
  for (size_t i = 0; i < rootList.size(); ++i) {
    Object& holder = *rootList[i];
    holder.DestroyChildren();
    holder.SetActive(i < slots.size());
    SetObjActive(synLine->lineList.at(i), i < slots.size());
    if (i >= slots.size() || (!slots[i] && !missing)) continue;
    auto& copy = CurObj.New(&holder).Get<SynthesisObj>();
    copy.SetSynStuffData(slots[i] ? *slots[i] : *missing, !slots[i]);
    copy.object().Get<engine::Button>().enabled = slots[i].has_value();
    if (slots[i]) copy.CloseObj_action = {*this, [onTap, entry = *slots[i]] { onTap(entry, {}); }};
  }
}

void MergeBench::FlyIn(const SynModel& entry, Vec2 from) {
  const auto slot = size_t(std::find(shown_.begin(), shown_.end(), entry) - shown_.begin());
  if (slot >= shown_.size()) return;
  engine::LayOutNow(object());
  Object& copy = *rootList.at(slot)->children().front();
  copy.SetPosition(from);
  engine::TweenMove(copy, {}, AnimTime);
}

void MergePreview::Show(const MergeSlots& slots, const DREquipment& after) {
  const EquipModel& piece = *slots.front()->equip;
  const DREquipment& before = *piece.Table;
  SetText(DesName, after.Name);
  levelLine->SetActive(true);
  SetTextEx(curLv, std::to_string(before.MaxLevel));
  SetTextEx(nextLv, std::to_string(after.MaxLevel));
  const HeroModel& hero = *Global<Heroes>().heroModel;
  ShowValue("Equip_AttackWith", hero.AtkWith(piece), hero.AtkWith(MergeResult(slots, after)));
  SetTextEx(nextSkillDes, EffectText(NewQualitySkill(before, after)));
}

void MergePreview::Show(const DRAccessory& before, const DRAccessory& after) {
  SetText(DesName, after.Name);
  levelLine->SetActive(false);
  ShowValue(AccessoryValueKey(after), before.Add, after.Add);
  SetTextEx(nextSkillDes, EffectText(NewQualitySkill(before, after)));
}

void MergePreview::ShowValue(const std::string& labelKey, int32_t before, int32_t after) {
  SetText(attName, labelKey);
  SetTextEx(curAtt, std::to_string(before));
  SetTextEx(nextAtt, std::to_string(after));
}

void MergePreview::SetCost(const std::string& text, int32_t part) {
  SetTextEx(Expend, text);
  SetObjActive(ExpendIcon, part != 0);
  SetPartIcon(ExpendIcon, part);
}

void ConfirmMaterials(const MergeSlots& slots, Action<> merge) {
  if (!HasSpecialMaterial(slots)) return merge();
  Utils::UI::OpenMsgBox({.OnOkEvent = std::move(merge), .content = "EquipSyn_SEquip", .language = true});
}
