#pragma once
// A titled grid of what a battle brings, on the pause page and the result screens. It hides when there is
// nothing. Many cells are drawn smaller, so that it is never higher than two rows.
#include "framework/objects/component_base.h"
#include "ui/framework/screen.h"

class RewardCells : public GameComponent {
 public:
  void ShowRewards(const IntMap& rewards);  // item id → count
  void ShowMore(const IntMap& rewards);     // in the room of those that were shown, so that nothing moves

  Prefab prefab;  // holds an ItemCommonPrefab
  Ref<Object> root;
  DESCRIBE(prefab, root)

 private:
  void Fill(const IntMap& rewards, float height);
};
