#pragma once
// The pop-up after a successful upgrade of a slot, a piece, a war machine or a chip: one value before and
// after, and a line for each level that has changed.
#include <string>
#include <vector>

namespace Utils::UIParameter {

struct UIEquipUpgradeTips {
  enum class PageType { LevelUpSuccess, UpgradeSuccess, StageUpSuccess };  // chooses the title
  struct Item {
    std::string curLv, nextLv;  // UpgradeSuccess puts "Lv" before both
    std::string equipName;
    bool showLabel = false;  // shows the name; UpgradeSuccess always does
  };

  std::string cur, next;
  PageType pageType = PageType::LevelUpSuccess;
  bool showLabel = false;      // labels `cur` and `next` as attack
  bool hideFristLine = false;  // leaves out `cur` and `next`
  std::vector<Item> infoList;
};

}  // namespace Utils::UIParameter
