/*
 * Keeps one card for each wall, and each card holds the table row of its wall, so the cards double
 * as the page's list. A single position, Index, says which wall is shown. The arrows ask
 * OnWallSkinItem for the neighbouring position, and Shown() reads the row back from the card at
 * Index. InitData therefore has to run before anything that needs the shown wall.
 */
#pragma once
// The wall screen's second page: the player browses all kinds of wall, unlocks one and puts it to use.
#include "engine/ui/scroll.h"
#include "ui/framework/screen.h"
#include "ui/reddot/red_dot_item.h"
#include "util/table.h"

struct DRWall;

class WallSkinItem : public ComponentBase {
 public:
  void InitData(Row<DRWall> wall, Action<> onClick);
  void SetSelectNode(bool selected) { SelectNode->SetActive(selected); }
  void OnClickItem() { on_click_(); }

  Row<DRWall> dRWall;

  Ref<Label> WallName;
  Ref<Image> WallIcon;
  Ref<Object> LockNode, SelectNode;
  Ref<RedDotItem> dot;  // it can be unlocked
  DESCRIBE(WallName, WallIcon, LockNode, SelectNode, dot)
  ACTIONS(OnClickItem)

 private:
  Action<> on_click_;
};

class WallSkin : public ComponentBase {
 public:
  void InitData();  // rebuilds the cards and shows the wall in use
  // Passes the position on without a range check: from card 0 this is -1, and OnClickRight on the
  // last card passes SkinItems.size().
  void OnClickLeft() { OnWallSkinItem(Index - 1); }
  void OnClickRight() { OnWallSkinItem(Index + 1); }
  Task<> OnClickWallUse();
  Task<> OnClickActive();
  void OnClickSkillTips();

  Ref<Label> WallName, WallHp, SkillDesc;
  Ref<Image> WallIcon, SkillIcon;
  Prefab costTemp, SkinTemp;
  Ref<Object> costTempParent, SkinTempParent, SkillNode;
  Ref<Object> LeftButton, RightButton, UseButton, ActiveButton, AlreadyBattleNode;
  Ref<engine::ScrollArea> Scroll;
  DESCRIBE(WallName, WallHp, SkillDesc, WallIcon, SkillIcon, costTemp, SkinTemp, costTempParent,
           SkinTempParent, SkillNode, LeftButton, RightButton, UseButton, ActiveButton, AlreadyBattleNode,
           Scroll)
  ACTIONS(OnClickLeft, OnClickRight, OnClickWallUse, OnClickActive, OnClickSkillTips)

 private:
  void OnWallSkinItem(int index);
  void UpdateSkin(const DRWall& wall);
  // at() throws when there are no cards or Index is outside them; a negative Index turns into a
  // huge size_t and throws too.
  Row<DRWall> Shown() const { return SkinItems.at(size_t(Index))->dRWall; }

  std::vector<Ref<WallSkinItem>> SkinItems;
  // A position in SkinItems, not a wall's id.
  int Index = 0;
};
