#pragma once
// List cells and a tab button that the resident activity shares with other activity screens. The ladder and
// task cells draw from the player's records and leave the claim to their screen.
#include "data/activities/activity_sign_ins.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/screen.h"
#include "ui/widgets/reward_row.h"

struct DRActivityRecharge;
struct DRCoiledRecharge;
struct DRTask;

// Either a step of the resident recharge or diamond ladder, or one of the three-day streak.
struct ActivityAcmuRechargeModel {
  const DRActivityRecharge* table = nullptr;
  Action<const DRActivityRecharge*> OnClickReceiveBtn{};
  const DRCoiledRecharge* coiledTable = nullptr;
  Action<const DRCoiledRecharge*> ReceiveCoiledAward{};
};

class ActivityAcmuRechargePrefab : public OSAItem<ActivityAcmuRechargeModel> {
 public:
  void UpdateViews() override;
  void OnClickReceiveBtn();
  void ReceiveCoiledRechargeAward();

  Ref<RewardRow> itemlist;
  Ref<Label> Desc, Price, tips, btnTxt;
  Ref<Image> receiveBtn;
  Ref<Object> finishImg, reddot;
  DESCRIBE(itemlist, Desc, Price, tips, btnTxt, receiveBtn, finishImg, reddot)
  ACTIONS(OnClickReceiveBtn, ReceiveCoiledRechargeAward)

 private:
  void ShowRecharge(const DRActivityRecharge& row);
  void ShowDiamonds(const DRActivityRecharge& row);
  void ShowCoiled(const DRCoiledRecharge& row);
  void ShowStep(const Milestone& step, const char* needKey, std::string (*amountText)(double));
};

struct ActivityTaskPrefabModel {
  const DRTask* table = nullptr;
  Action<const DRTask*> OnClickReceiveBtn;
};

class ActivityTaskPrefab : public OSAItem<ActivityTaskPrefabModel> {
 public:
  void UpdateViews() override;
  void OnClickReceiveBtn() { data->OnClickReceiveBtn(data->table); }

  Ref<Label> desc, progress, btnTxt;
  Ref<Slider> slider;
  Ref<Image> receiveBtn;
  Ref<Object> finish, reddot;
  Ref<ItemCommonPrefab> item;
  DESCRIBE(desc, progress, btnTxt, slider, receiveBtn, finish, reddot, item)
  ACTIONS(OnClickReceiveBtn)
};

struct ActivitySignInPrefabModel {
  const DRActivitySignIn* table = nullptr;
  ActivitySignRecord signData;
};

// A day of the long sign-in. It claims its reward itself; its page redraws when the record changes.
class ActivitySignInPrefab : public OSAItem<ActivitySignInPrefabModel> {
 public:
  void UpdateViews() override;
  void OnReceiveBtn();

  Ref<RewardRow> itemlist;
  Ref<Label> days, tips;
  Ref<Object> finishImg, receiveBtn;
  Ref<Image> bgImg;
  std::vector<Sprite> bgSprite;  // waiting, claimable, claimed
  DESCRIBE(itemlist, days, tips, finishImg, receiveBtn, bgImg, bgSprite)
  ACTIONS(OnReceiveBtn)
};

// A tab with two children: its wide selected look, then its narrow unselected look. Unselected tabs move away
// from the selected one.
class ResidentActivityBtn : public ComponentBase {
 public:
  void Show();
  void Hide(int32_t selected);
  Vec2 GetPos() const;

  int32_t curindex = 0;  // the tab that it stands for
  DESCRIBE(curindex)

 private:
  void CpnAwake() override;

  Ref<Object> selected_, unselected_;
  Vec2 rightPos, leftPos;
};
