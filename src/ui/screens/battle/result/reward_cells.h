#pragma once
// A titled grid of what a battle brings, on the pause page and the result screens. It hides when there is
// nothing.
#include "framework/objects/component_base.h"
#include "ui/framework/screen.h"

class RewardCells : public GameComponent {
 public:
  void ShowRewards(const IntMap& rewards);  // item id → count

  Prefab prefab;  // holds an ItemCommonPrefab
  Ref<Object> root;
  size_t mostAtFullSize = 12;  // more cells are drawn smaller, so that the screen keeps its height
  DESCRIBE(prefab, root, mostAtFullSize)
};
