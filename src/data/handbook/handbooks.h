#pragma once
// What the player has met and collected.
#include "data/core/held.h"

namespace proto::inventory {
class HandBookList;
}  // namespace proto::inventory

class Handbooks : public Feature {
 public:
  Held<proto::inventory::HandBookList> HandbookInfo;
};
