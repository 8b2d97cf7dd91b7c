#pragma once
// The player's level at the turntable, which rises with the videos he watches there: a bar on the board, and
// a page that compares its rates with those of the next level.
#include "framework/objects/component_base.h"
#include "ui/framework/screen.h"
#include "util/table.h"

struct DRRollAdLv;

// The chances of one card, two cards and so on, in percent, with what the present run adds. The draw goes by
// them, and the page shows them.
IntList TurntableChances(const DRRollAdLv& level);

class ADRollLevel : public GameComponent {
 public:
  void UpdateData(const DRRollAdLv& row, int32_t count);

  Ref<Label> levelLabel, expLabel;
  Ref<Slider> expBar;
  DESCRIBE(levelLabel, expLabel, expBar)
};

class ADRollItemRate : public GameComponent {
 public:
  void UpdateData(const DRRollAdLv& row, Row<DRRollAdLv> next);

  size_t index = 0;  // into the chances
  Ref<Label> curLevelLabel, nextLabel;
  DESCRIBE(index, curLevelLabel, nextLabel)
};

class ADRollDescPage : public GameComponent {
 public:
  void Show() override;

  Ref<ADRollLevel> rollLevel;
  Ref<Label> curLevel, nextLevel;
  Ref<Object> hint;  // how to reach the next level
  std::vector<Ref<ADRollItemRate>> itemList;
  DESCRIBE(rollLevel, curLevel, nextLevel, hint, itemList)
  ACTIONS(Hide)
};
