#pragma once
// The cell of one monster or skill in the handbook: locked until it is met, then with a box that activates
// it, and with its stars. It follows the player's data by itself.
#include "ui/framework/screen.h"
#include "util/table.h"

class HandbookInfo;
class StarRoot;
struct DREnemy;
struct DRGuideList;

class HandbookItemPrefab : public ComponentBase {
 public:
  void SetData(Row<DRGuideList> entry);
  void OnOpenInfo();
  Task<> OnActiveBtn();

  Ref<HandbookInfo> unitInfo;  // where a skill is explained

  Ref<Image> icon, frameImg;
  Ref<Label> EnemyName;
  Ref<Object> lockObj, boxObj;
  Ref<StarRoot> stars;
  std::vector<Sprite> frameSprite;  // by DRGuideList::SubType - 1
  Sprite unknownSprite;             // until it is found
  DESCRIBE(icon, frameImg, EnemyName, lockObj, boxObj, stars, frameSprite, unknownSprite)
  ACTIONS(OnOpenInfo, OnActiveBtn)

 private:
  void CpnAwake() override;
  void UpdateData();

  Row<DRGuideList> table;
  Row<DREnemy> dREnemy;  // null for a skill
  bool busy_ = false;
};
