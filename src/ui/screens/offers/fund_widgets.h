#pragma once
// Small widgets that funds and passes share: a reward slot, the title strip and the button of a type.
#include "framework/table_enumerations.h"
#include "ui/framework/screen.h"

namespace proto::activity {
enum BattlePassType : int;
}

class UIFundAward : public ComponentBase {
 public:
  void InitInfo(int32_t id, int32_t count, bool lock);  // any goods; an id below 1 changes nothing
  void IsGray(bool gray) { SetObjActive(BgMask, gray); }
  void IsReceive(bool receive, bool received);  // can be claimed, has been

  Ref<Label> Count;
  Ref<Image> Frame, Icon;
  Ref<Object> BgMask, lockObj, Receive, Received;
  DESCRIBE(Count, Frame, Icon, BgMask, lockObj, Receive, Received)
};

// The title of a fund or pass, and the backgrounds of its three columns.
class FundTxtBg : public ComponentBase {
 public:
  void SetData(Const::TableDefine::FundType type);
  void SetData(proto::activity::BattlePassType type);

  Ref<Label> title;
  std::vector<Ref<Image>> bg;
  std::vector<Sprite> GrowSprite, EliteSprite, ExpertSprite;
  DESCRIBE(title, bg, GrowSprite, EliteSprite, ExpertSprite)

 private:
  void Paint(const char* key, const std::vector<Sprite>& sprites);
};

class UIFundBtn : public ComponentBase {
 public:
  void SetData(bool selected);

  Ref<Image> bgImg;              // may be null
  std::vector<Sprite> bgSprite;  // not selected, selected
  int32_t fundType = 0;          // TableDefine::FundType, on a fund's button
  DESCRIBE(bgImg, bgSprite, fundType)
};
