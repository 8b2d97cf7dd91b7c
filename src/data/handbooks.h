#pragma once
// What the player has met and collected.
#include "app/hub/held.h"

namespace proto::inventory {
class HandBookList;
}  // namespace proto::inventory

class Handbooks : public Feature {
 public:
  Held<proto::inventory::HandBookList> HandbookInfo;
};
