#pragma once
// One row of the talent ladder: the step's icon on the main pole, its key talent on a second pole, the level
// that it needs, and a background that is lit as far as the player has come. The ladder grows upwards.
#include "ui/framework/screen.h"
#include "util/table.h"

struct DREvolved;

// The icon that was tapped.
struct TalentIcon {
  Row<DREvolved> table;
  Ref<Object> root;
  bool key = false;  // the key talent, not the step itself
};

struct TalentPrefabModel {
  Row<DREvolved> table{};   // null in the fillers at both ends
  int32_t index = 0;        // Id - 1; 0 in the lower filler
  int32_t firstID = 0;      // the first step with a key talent, where the second pole begins
  int32_t targetLevel = 0;  // the last step that the player's level allows
  bool isUpLevel = false;   // the light rises into the current row, once
  Action<TalentIcon> OnClickIconBnt{};
};

class TalentPrefabItem : public OSAItem<TalentPrefabModel> {
 public:
  void UpdateViews() override;
  void OnClickIconBtn() { data->OnClickIconBnt({data->table, evolveFrame->object(), false}); }
  void OnClickKeyEvolvedBtn() { data->OnClickIconBnt({data->table, keyEvolveFrame->object(), true}); }

  Ref<Label> Level;
  Ref<Image> evolveFrame, keyEvolveFrame, levelImg, Icon, KeyIcon;
  Ref<Image> img, img1, img2, img3;  // upper and lower half of the main pole, then of the key pole
  Ref<Object> bg, UnLockBg;          // dark from above, lit from below
  Ref<Object> skull;                 // ornaments: five in the upper half, then those of the lower
  Ref<Object> topDot, bottonDot, targetLine, curLine, normalObj;
  Ref<Object> nextHalo;             // around the talent that can be learned now
  std::vector<Ref<Object>> reddot;  // the step, the key talent
  std::vector<Sprite> evolveSprite, keyEvolveSprite, levelSprite, dotSprite;  // dark, lit
  std::vector<Sprite> poleSprite;  // out of reach, in reach, lit, lit key
  DESCRIBE(Level, evolveFrame, keyEvolveFrame, levelImg, Icon, KeyIcon, img, img1, img2, img3, bg, UnLockBg,
           skull, topDot, bottonDot, targetLine, curLine, normalObj, nextHalo, reddot, evolveSprite,
           keyEvolveSprite, levelSprite, dotSprite, poleSprite)
  ACTIONS(OnClickIconBtn, OnClickKeyEvolvedBtn)

 private:
  void ShowIcons(const DREvolved& step);
  void ShowLevel(const DREvolved& step);
  void ShowPoles(const DREvolved& step);
  void ShowPole(Image& upper, Image& lower, int32_t reached, int32_t litSprite);
  void ShowDots(Object& dots, bool shown, bool lit);
  void ShowProgress();
  void LightUpTo(float height);

  engine::TweenHandle rising_;
};
