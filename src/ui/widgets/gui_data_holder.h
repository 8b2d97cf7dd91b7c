#pragma once
// Unused: nothing in the game calls it.
// Attaches any value to a scene object, for code that later has only the object in hand.
#include <any>

#include "framework/base.h"

class GUIDataHolder : public Component {
 public:
  static void SetData(Object& object, std::any data) { Of(object).data_ = std::move(data); }
  static const std::any& GetData(Object& object) { return Of(object).data_; }  // empty when none was set

 private:
  static GUIDataHolder& Of(Object& object) {
    auto* holder = object.Find<GUIDataHolder>();
    return holder ? *holder : object.Add<GUIDataHolder>();
  }
  std::any data_;
};
