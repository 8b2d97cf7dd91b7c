#pragma once
// Beside a label: taps on its <a=…> links.
#include "engine/core/handlers.h"
#include "engine/ui/pointer.h"

namespace engine {

class Links : public Component, public PointerTarget {
 public:
  Handlers onLink;  // gets what stands behind "a="
  int Wants() const override { return kClick; }
  bool OnClick(const Pointer& p) override;
  DESCRIBE(onLink)
};

}  // namespace engine
