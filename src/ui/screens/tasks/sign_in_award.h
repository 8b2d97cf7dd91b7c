#pragma once
// The cell of one sign-in day. The daily sign-in fills it with InitInfo and takes its claim; an activity's
// sign-in fills it with InitActivitySignIn (template ActivitySignInAward), and then it claims by itself.
#include "ui/framework/item_common_prefab.h"
#include "util/shared.h"
#include "util/table.h"

struct DRActivitySignIn;
struct DRSignInAward;
namespace proto::activity {
class SignData;
}  // namespace proto::activity

// One reward of a day of the daily sign-in.
class SignInAwardInfo : public Component {
 public:
  void InitInfo(Row<DRSignInAward> row, int32_t index);
  void OnClickIcon();

  Ref<engine::Label> Count;
  Ref<engine::Image> Frame, Icon;
  Ref<Object> receivedObj;
  DESCRIBE(Count, Frame, Icon, receivedObj)
  ACTIONS(OnClickIcon)

 private:
  int32_t item_ = 0;
};

class SignInAward : public ComponentBase {
 public:
  using SignData = Shared<const proto::activity::SignData>;

  void InitInfo(Row<DRSignInAward> row);
  void OnReceiveBtn();
  Action<Row<DRSignInAward>> ReceiveEvent;

  void InitActivitySignIn(Row<DRActivitySignIn> row, int32_t activityId, SignData data);
  Task<> OnClickActivityBtn();
  void UpdateData(int32_t activityId, SignData data);  // without drawing
  Action<int32_t, SignData> RefreshDataEvent;          // after a claim

  Ref<engine::Label> dayTitle;
  Ref<Object> highlight;  // it can be claimed now
  std::vector<Ref<SignInAwardInfo>> infolist;
  // Of an activity:
  std::vector<Ref<ItemCommonPrefab>> itemlist;
  Ref<Object> receivedImg;
  Ref<engine::Label> tips;
  DESCRIBE(dayTitle, highlight, infolist, itemlist, receivedImg, tips)
  ACTIONS(OnReceiveBtn, OnClickActivityBtn)

 private:
  Row<DRSignInAward> table;
  Row<DRActivitySignIn> actSignInTable;
  int32_t activity_id_ = 0;
  SignData data_;
};

// The seven cells of the daily sign-in's cycle.
class SignInWeek : public ComponentBase {
 public:
  void Show(const std::vector<Row<DRSignInAward>>& days, Action<Row<DRSignInAward>> onReceive);

  std::vector<Ref<SignInAward>> awardlist;
  DESCRIBE(awardlist)
};
