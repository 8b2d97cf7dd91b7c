#pragma once
// The medal bar above task lists: a count, a bar and boxes. A screen calls the update of its kind once; the
// bar then claims the boxes and redraws itself whenever the record changes.
#include "ui/widgets/milestone_bar.h"

class ItemCommonPrefab;

// A box drawn as a chest, or as the reward itself with a claim button.
class MedalsBox : public MilestoneBox {
 public:
  void Show(Milestone milestone, Action<int32_t> claim) override;

  bool isbox = true;  // as a chest
  Ref<ItemCommonPrefab> item;
  Ref<Object> btn;
  DESCRIBE_MORE(MilestoneBox, isbox, item, btn)
};

class MedalsInfo : public MilestoneBar {
 public:
  void UpdateNum(int32_t curtype);  // medals of the daily (1) or weekly (2) tasks
  void UpdateSevenDays();
  void UpdateSignIn();  // the total of sign-in days
  void UpdateTargetTask(int32_t type);

  DESCRIBE_MORE(MilestoneBar)

 private:
  using Claim = Task<> (MedalsInfo::*)(Milestone box);
  void CpnAwake() override;
  void Follow(std::function<std::vector<Milestone>()> ladder, Claim claim);
  void Redraw();
  Task<> OnClickBoxBtn(int32_t id);
  MedalsBox& BoxOf(int32_t id);

  Task<> ClaimTaskBox(Milestone box);
  Task<> ClaimSevenDaysBox(Milestone box);
  Task<> ClaimSignInBox(Milestone box);
  Task<> ClaimTargetBox(Milestone box);

  std::function<std::vector<Milestone>()> ladder_;
  Claim claim_ = nullptr;
  bool busy_ = false;
};
