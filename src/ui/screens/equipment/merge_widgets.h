#pragma once
// The parts of the screens on which a merge is put together: the candidate's cell, the slots with their
// lines, and the preview of the result.
#include "data/equipment/merge_selection.h"
#include "engine/assets/template.h"
#include "ui/framework/osa_base_item.h"
#include "ui/screens/equipment/synthesis_obj.h"
#include "util/scene_objects.h"

// Called with the tapped candidate and the position from which its copy flies into a slot.
using PickAction = Action<SynModel, Vec2>;

struct SynthesisModel {
  SynModel entry;
  PickState state = PickState::Free;
  PickAction OnClick_Action;
};

class SynthesisEquip : public OSAItem<SynthesisModel> {
 public:
  void UpdateViews() override;
  void OnClickCandidate();

  Ref<SynthesisObj> face;
  Ref<Object> Lock, Pick;
  DESCRIBE(face, Lock, Pick)
  ACTIONS(OnClickCandidate)
};

// One line for each slot, lit while the slot is filled, and the arrows towards the result.
class ControlSynLine : public ComponentBase {
 public:
  void SetLine(int32_t index, bool isAdd);
  void Reset();
  void SetArrow(bool isAdd);
  void ControlEquipRoot(bool isshow) { Utils::SetObjActive(threeRoot, isshow); }
  void SetAniStatue(bool isani) { isAni = isani; }
  void FollowMergeSlots();  // those of Synthesis, for as long as this widget lives

  std::vector<Ref<engine::Image>> lineList, arrowImg;
  Ref<Object> threeRoot;  // what only a merge with two materials shows
  float aniTime = 0.2f;
  bool isAni = true;
  DESCRIBE(lineList, arrowImg, threeRoot, aniTime, isAni)

 private:
  void CpnAwake() override { SetArrow(false); }
  void Fill(engine::Image& line, float amount);
};

// The slots of a merge and its result. Copies fly in from where they were tapped.
class MergeBench : public ComponentBase {
 public:
  // `missing` is drawn shaded in each empty material slot; it may be empty. A tap on a copy calls `onTap`.
  void Show(const MergeSlots& slots, const std::optional<SynModel>& missing, PickAction onTap);
  void FlyIn(const SynModel& entry, Vec2 from);  // after Show

  std::vector<Ref<Object>> rootList;  // the main piece's holder first
  Ref<SynthesisObj> result;
  Ref<ControlSynLine> synLine;
  engine::Prefab CurObj;  // a SynthesisObj
  bool isFast = false;
  float AnimTime = 0.3f;
  DESCRIBE(rootList, result, synLine, CurObj, isFast, AnimTime)

 private:
  MergeSlots shown_;
};

// Says what a merge changes and what it takes.
class MergePreview : public ComponentBase {
 public:
  void Show(const MergeSlots& slots, const DREquipment& after);
  void Show(const DRAccessory& before, const DRAccessory& after);
  void SetCost(const std::string& text, int32_t part);  // part 0 shows no icon

  Ref<engine::Label> DesName, curLv, nextLv, attName, curAtt, nextAtt, nextSkillDes, Expend;
  Ref<engine::Image> ExpendIcon;
  Ref<Object> levelLine;
  DESCRIBE(DesName, curLv, nextLv, attName, curAtt, nextAtt, nextSkillDes, Expend, ExpendIcon, levelLine)

 private:
  void ShowValue(const std::string& labelKey, int32_t before, int32_t after);
};

// Calls `merge` at once, or after a question when a special piece would be used up.
void ConfirmMaterials(const MergeSlots& slots, Action<> merge);
