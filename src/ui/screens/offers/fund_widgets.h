#pragma once
// What the screens of funds and passes share: a reward slot, the title strip, the button of a type, and the
// price on the button of a paid tier.
#include "framework/enumerations/shop.h"
#include "ui/framework/screen.h"
#include "util/table.h"

struct DRShop;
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

// Puts the price of a paid tier on its button, or hides the button when there is nothing to buy. Analytics
// hears of the offer unless it is `reported`.
void ShowTierPrice(const Ref<Label>& price, const Row<DRShop>& pack, bool reported);

// Tells analytics what became of a tier, and of which step.
void ReportTier(const char* event, int32_t gear, const char* reason, const std::string& step);

class UIFundBtn : public ComponentBase {
 public:
  void SetData(bool selected);

  Ref<Image> bgImg;              // may be null
  std::vector<Sprite> bgSprite;  // not selected, selected
  int32_t fundType = 0;          // a TableDefine::FundType or BattlePassType
  DESCRIBE(bgImg, bgSprite, fundType)
};
