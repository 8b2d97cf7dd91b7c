#pragma once
// The bar at the top of the main screens: who plays, his level, energy, diamonds and gold. It fills itself
// and follows the player's wallet; numbers run to their new values.
#include "engine/ui/button.h"
#include "engine/ui/graphic.h"
#include "engine/ui/layout.h"
#include "engine/ui/slider.h"
#include "framework/enumerations/shop.h"
#include "framework/objects/component_base.h"
#include "ui/framework/countdown_common.h"

struct UserWallet;

class TopPrefab : public ComponentBase {
 public:
  // The talent page shows talent points in the place of energy.
  void ChangeBtn(bool istalent);

  void OnClickIconBtn();  // the player's picture
  void OnClickPower();
  void OnClickGoldBtn() { GoToShop(Const::TableDefine::StoreType::Gold); }
  void OnClickGemsBtn() { GoToShop(Const::TableDefine::StoreType::Diamond); }

  Ref<engine::Label> playername, playerlevel;
  Ref<engine::Slider> slider;  // experience
  Ref<engine::Label> physicalNum, diamondNum, goldNum;
  Ref<Object> powerimg, gemsimg, goldimg;  // pulse while their numbers run
  Ref<engine::Image> icon;                 // of energy or talent points
  std::vector<engine::Sprite> sprites;     // these two
  Ref<engine::Button> AddEnergeBtn;
  Ref<Object> Energeimg;  // belongs to energy only
  Ref<CountdownCommon> countdown;
  Ref<Object> timeobj;  // the countdown with its ground
  Ref<engine::AspectFitter> aspect;
  StringList closeUIPath;  // screens that close on the way to the shop, a page of the main screen
  bool isInitTalent = false;

  bool IsEnableUpdate1S() override { return true; }
  void OnUpdate1S(float) override;
  DESCRIBE(playername, playerlevel, slider, physicalNum, diamondNum, goldNum, powerimg, gemsimg, goldimg,
           icon, sprites, AddEnergeBtn, Energeimg, countdown, timeobj, aspect, closeUIPath, isInitTalent)
  ACTIONS(OnClickIconBtn, OnClickPower, OnClickGoldBtn, OnClickGemsBtn)

 private:
  void CpnStart() override;
  void WalletUpdate(const UserWallet& wallet);
  void CatchUp();
  void ShowLevel(int64_t level, int64_t exp);
  void ShowEnergy(int64_t energy);
  void RefreshEngerTime();
  void GoToShop(Const::TableDefine::StoreType shelf);
  // From the old value to the new one within a second.
  engine::TweenHandle Run(const char* what, int64_t from, int64_t to, const Ref<Object>& pulsing,
                          std::function<void(int64_t)> show);
  engine::TweenHandle exp_;
  std::shared_ptr<const UserWallet> shown_;
  bool behind_ = false;  // the wallet, a second ago
  int32_t energy_max_ = 0;
  bool IsTalent = false;
};

// Keeps content below the camera and the clock of a phone: the shape of the screen tells how much of its
// upper edge they take.
class TopAspectFitter : public Component {
 public:
  Ref<engine::AspectFitter> aspect;
  void OnStart() override;
  DESCRIBE(aspect)
};
