#pragma once
// Add to a label's object to make its <a=…> links clickable.
#include "engine/core/handlers.h"
#include "engine/ui/pointer.h"

namespace engine {

class Links : public Component, public PointerTarget {
 public:
  Handlers onLink;  // gets the link's target
  int Wants() const override { return kClick; }
  bool OnClick(const Pointer& p) override;
  DESCRIBE(onLink)
};

}  // namespace engine
