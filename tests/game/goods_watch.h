#pragma once
// What is listed is what arrives: compares what a player has more after a press with the goods that stood
// beside the button.
#include <map>
#include <string>
#include <vector>

#include "framework/base.h"

class Widget;
class WholeGame;

class GoodsWatch {
 public:
  explicit GoodsWatch(WholeGame& game) : game_(game) {}
  void Look(const Widget& button);  // before the press
  // After it: what has come and was not listed. Empty when all was.
  std::string Unlisted(const IntMap& spent);

 private:
  using Goods = std::map<int32_t, int64_t>;  // id → count
  Goods Owned();
  static std::vector<Goods> ListsBeside(const Widget& button);

  WholeGame& game_;
  Goods before_;
  std::vector<Goods> lists_;
};
