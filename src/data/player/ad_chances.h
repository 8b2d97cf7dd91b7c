#pragma once
// Things that a rewarded video gives again and again, so many times a day, with a wait after a few in a row.
#include "data/core/global.h"
#include "framework/table_enumerations.h"

class AdChances : public Feature {
 public:
  using Kind = Const::TableDefine::AdControlType;
  struct Chance {
    bool open = false;
    int64_t waitUntil = 0;  // a stamp; 0: not before tomorrow
    int32_t left = 0, leftInRow = 0;
  };
  Chance Of(Kind kind) const;
  void Use(Kind kind);  // one video has been watched for it
};
