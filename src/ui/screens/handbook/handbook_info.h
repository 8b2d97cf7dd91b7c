#pragma once
// The handbook's detail panel for one skill or monster: what it is, how far its stars have come, and the
// bonus that they give.
#include "ui/framework/screen.h"
#include "util/table.h"

class StarRoot;
struct DRGuideList;

// The icons of up to three weapons that belong together.
class HandbookSynObj : public ComponentBase {
 public:
  void SetData(const IntList& weapons);  // hides itself without any

  std::vector<Ref<Image>> iconlist, framelist;
  std::vector<Sprite> frameSprite;  // by DRWeapon::Type - 1
  DESCRIBE(iconlist, framelist, frameSprite)
};

class HandbookInfo : public ComponentBase {
 public:
  void SetData(Row<DRGuideList> entry);  // opens it
  void OnClickClose() { object().SetActive(false); }

  Ref<Label> hbName, hbDesc, progress, tips;
  Ref<Image> Icon, Frame;
  Ref<StarRoot> stars;
  Ref<Slider> upSlider;
  std::vector<Ref<Label>> abilityTxt;
  std::vector<Ref<Slider>> abilitySlider;
  Ref<Object> abilityObj, monsterRoot;
  Ref<HandbookSynObj> synObj;
  Ref<OSAGridAdapter> buffList;
  std::vector<Sprite> frameSprite;  // by DRWeapon::Type - 1
  DESCRIBE(hbName, hbDesc, progress, tips, Icon, Frame, stars, upSlider, abilityTxt, abilitySlider,
           abilityObj, monsterRoot, synObj, buffList, frameSprite)
  ACTIONS(OnClickClose)

 private:
  void ShowMonster(const DRGuideList& entry);
  void ShowSkill(const DRGuideList& entry);
  void ShowAbilities(const DRGuideList& entry, const std::string& keyPrefix);
  void ShowStars(const DRGuideList& entry);
  Task<> LoadModel(int32_t kind, std::string name);

  int shown_ = 0;  // counts the fills, so that a late model is dropped
};
