#include "ui/screens/tasks/double_award.h"

#include "data/player/ad_chances.h"
#include "data/tasks/tasks.h"
#include "engine/core/text.h"
#include "tables/activity_tables.h"
#include "task.pb.h"
#include "ui/framework/ad_watch_limit.h"
#include "ui/framework/screen.h"
#include "ui/widgets/item_look.h"
#include "util/short_text.h"

struct DataUIDoubleAward : Utils::UIParameter::UIDoubleAward {};
using ControllerUIDoubleAward = CopyController<DataUIDoubleAward, Utils::UIParameter::UIDoubleAward>;

class UIDoubleAward : public UIDisplay<DataUIDoubleAward> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }
  void OnClickOkBtn();
  void OnClickCancelBtn();

  Ref<Label> Num;
  Ref<Image> icon;
  std::vector<Ref<Object>> tips;  // parts of the video offer
  Ref<Object> mouthTips;          // the month card's banner
  Ref<Object> receiveBtn;         // the plain claim
  Ref<AdWatchLimit> adLimit;
  bool isshow = true;  // the icon shows the reward
  DESCRIBE(Num, icon, tips, mouthTips, receiveBtn, adLimit, isshow)
  ACTIONS(OnClickOkBtn, OnClickCancelBtn)

 private:
  void RefreshData();
  void UpdateStatue(bool videosUsedUp);
  float besideOffer_ = 0;  // where the plain claim stands while there is a video
};
SCREEN(UIDoubleAward, [] {
  constexpr int32_t kFirstLevel = 301;
  return Utils::UIParameter::UIDoubleAward{.table = Utils::Table::Load<DRActivity>(kFirstLevel)};
});

std::string AchievementAmountText(int32_t count) {
  const int32_t videos = Global<Tasks>().TaskInfo->achieve_tasks().ad_times();
  if (videos < 1) return Utils::Text::Times(count);
  return engine::Format("{0}<color=#69ff00>(+{1})</color>",
                        {Utils::Text::Times(count), std::to_string(AchievementBonus(videos))});
}

void UIDoubleAward::OnInitDisplay() {
  besideOffer_ = receiveBtn->LocalPosition().x;
  if (adLimit) {
    adLimit->CallBackEvent = [this](bool usedUp) { UpdateStatue(usedUp); };
    adLimit->InitInfo();
  }
  SetObjActive(Num, false);
  if (DisplayData->table) RefreshData();
}

// The last entry stays.
void UIDoubleAward::RefreshData() {
  for (const auto& [id, count] : DisplayData->table->Award) {
    if (isshow) SetItemIcon(icon, id);
    SetObjActive(Num, true);
    SetTextEx(Num, AchievementAmountText(count));
  }
}

void UIDoubleAward::UpdateStatue(bool videosUsedUp) {
  for (const auto& part : tips) SetObjActive(part, !videosUsedUp);
  SetObjActive(mouthTips, !videosUsedUp);
  receiveBtn->SetLocalPosition({videosUsedUp ? 0 : besideOffer_, receiveBtn->LocalPosition().y});
}

void UIDoubleAward::OnClickOkBtn() {
  if (!Global<AdChances>().Of(adLimit->curtype).open) return;  // it is grey and counts down
  DisplayData->OkAction();
  CloseSelf();
}

void UIDoubleAward::OnClickCancelBtn() {
  DisplayData->CancelAction();
  CloseSelf();
}
