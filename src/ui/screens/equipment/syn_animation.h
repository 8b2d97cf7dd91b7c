#pragma once
// The show after a merge: the materials fly together, a burst in the colour of the new quality plays, the
// result appears with its texts, and only then the close button. Accessories fly past lights and pets into a
// pot; pets and chips list their changes line by line.
#include "engine/assets/template.h"
#include "engine/render/animated.h"
#include "ui/screens/equipment/merge_screens.h"
#include "ui/screens/equipment/synthesis_obj.h"

class ModelHolder;

// The attributes of a pet or chip before and after.
class PetAttChange : public ComponentBase {
 public:
  void SetData(const PetSynData& pet, const DRPet& next);
  void SetChipData(const DRChip& chip, const DRChip& next);
  Task<> PlayAni();  // fades in the lines that have a text, one after another

  Ref<engine::Label> LvText, atkTxt, hpTxt, rateTxt, hprateTxt, skillDesc;
  float aniInter = 0.2f;
  DESCRIBE(LvText, atkTxt, hpTxt, rateTxt, hprateTxt, skillDesc, aniInter)
};

class SynAnimation : public ComponentBase {
 public:
  // Each fills the holders and the result, and plays the whole show.
  Task<> PlayEquipment(MergeSlots slots, bool isFast);
  Task<> PlayAccessories(MergeSlots slots);
  Task<> PlayChips(std::vector<ChipPtr> chips);
  Task<> PlayPets(std::vector<PetSynData> pets, bool isFast);

  Ref<Object> pieces;  // gets one `prefab` or `itemCell` for each material
  engine::Prefab prefab, itemCell;
  Ref<Object> resultRoot;
  Ref<SynthesisObj> resultObj;
  Ref<ModelHolder> petResult, mainPet;
  Ref<Object> equipBg, accessoryLights, resultLight;
  Ref<engine::Image> potImg, qualityLevelObj;
  Ref<engine::Label> qualityLevelTxt;
  std::vector<Ref<engine::Animated>> spine;  // the bursts of qualities 2 and up
  Ref<engine::Animated> sweepLight;
  Ref<engine::Label> EquipName, LvText, AttText, SkillText;
  Ref<PetAttChange> petAttChange;
  Ref<Object> closebtn;
  float radius = 230;  // of the circle on which the materials start
  DESCRIBE(pieces, prefab, itemCell, resultRoot, resultObj, petResult, mainPet, equipBg, accessoryLights,
           resultLight, potImg, qualityLevelObj, qualityLevelTxt, spine, sweepLight, EquipName, LvText,
           AttText, SkillText, petAttChange, closebtn, radius)

 private:
  void AddPieces(const MergeSlots& slots);
  Task<> FlyTogether(float seconds);
  Task<> PleyFinish(int32_t quality);
  Task<> RevealTexts();
  Task<> RevealAttributes();
};

// Plays the burst of a quality; qualities beyond the list use its nearest end.
Task<> PlayBurst(std::vector<Ref<engine::Animated>> bursts, int32_t quality);

// The table id of what a pet merge gives.
int32_t PetMergeResult(const PetSynData& main, bool isFast);
