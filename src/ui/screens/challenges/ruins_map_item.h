#pragma once
// One cell on the ruins map: what waits there, whether it can be entered, and the pop-up that a tap opens.
#include "ui/framework/screen.h"
#include "util/shared.h"

namespace proto::user {
class RuinsCell;
}  // namespace proto::user

class UIRuinsMapItem : public ComponentBase {
 public:
  // By the distance of its row from the player's: behind him, the next, the one after, and the rest.
  enum class GridState { Pass, CurSelect, CurSelectNext, Lock };

  void SetView(int32_t PosId);
  void SetState(GridState state);
  void SetCanMove(bool isCanMove) { SetObjActive(canMove, isCanMove && isCanClickForShop); }
  void SetCanClick(bool isCanClick) { isCanClickForShop = isCanClick; }
  void OnClickCell();

  std::vector<Ref<Object>> ItemEvents;  // by RuinsCellType
  Ref<Image> monsterIcon, bossIcon;
  Ref<Object> heroPositon, mask, canMove;
  DESCRIBE(ItemEvents, monsterIcon, bossIcon, heroPositon, mask, canMove)
  ACTIONS(OnClickCell)

 private:
  void CreateEnemyIcon();

  int32_t cellPosId = 0;
  Shared<const proto::user::RuinsCell> cell_;  // null: the server has none here
  bool isCanClickForShop = true;               // false while the player is committed to another cell
};
