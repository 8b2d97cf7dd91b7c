#pragma once
// Parts of the interface that developers hide to take pictures of the game: HideObjsByGM::Hide(Main, true).
// Without the switch GM of the build it does nothing.
#include "engine/ui/graphic.h"
#include "framework/base.h"

class HideObjsByGM : public Component {
 public:
  ENUM(HideType, None, Main, Battle);
  HideType hideType = HideType::None;
  std::vector<Ref<Object>> objs;
  std::vector<Ref<engine::Graphic>> imgs;  // made invisible, but still take touches

  static void Hide(HideType type, bool hide);
  static bool IsHidden(HideType type);

 private:
  void OnStart() override;
  void OnHideUIChange();
  DESCRIBE(hideType, objs, imgs)
};
