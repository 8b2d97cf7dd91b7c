#pragma once
// Unused: no template of the game has it, and no code calls it.
// Beside a label: its links, written <a i=ID>words</a>, stand out, and a tap on one copies its id.
#include "engine/ui/links.h"
#include "framework/base.h"

class Text_Link : public engine::Links {
 public:
  Color linkColor{244, 144, 55, 255};
  std::function<void(const std::string& id)> linkFunc_Cb;  // replaces the copying; may be null

  void OnCreate() override;
  void OnEnable() override { LateUpdate(); }
  void LateUpdate() override;

 private:
  std::string shown_;
  DESCRIBE_MORE(Links, linkColor)
};
