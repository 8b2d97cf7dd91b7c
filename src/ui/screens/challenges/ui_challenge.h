#pragma once
// The hub of the modes beside the main levels. Its page holds a card for each mode; the hub adds the box in
// which the cards explain their rules. After a fight the cards are where the player left them.
#include "ui/framework/screen.h"

struct DataUIChallenge {};

class UIChallenge : public UIDisplay<DataUIChallenge> {
 public:
  // On the open hub. `detail` is filled into the content.
  static void ShowTips(const std::string& title_key, const std::string& content_key,
                       const std::string& detail = {});

  void OnInitDisplay() override;
  void OnDestoryDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }
  void OnClickCloseTips() { TipsNode->SetActive(false); }
  void OnClickActivities();
  void OnClickTrial();

  Ref<Object> TipsNode;
  Ref<Label> TipsTitle, TipsContent;
  DESCRIBE(TipsNode, TipsTitle, TipsContent)
  ACTIONS(OnClickCloseTips, OnClickActivities, OnClickTrial)
};
