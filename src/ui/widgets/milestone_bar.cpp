/*
 * Draws a ladder of milestones as a slider with a box for each, and answers taps on the boxes.
 * MilestoneBar::Show fills the boxes, places and scales them, and hands each its milestone and the
 * claim callback. A box keeps both, so a tap needs nothing more from the bar.
 */
#include "ui/widgets/milestone_bar.h"

#include "engine/core/text.h"
#include "ui/framework/item_info.h"
#include "ui/framework/text_extend.h"
#include "ui/widgets/fill.h"
#include "util/scene_objects.h"

REGISTER(MilestoneBox);
REGISTER(MilestoneBar);

void MilestoneBox::Show(Milestone milestone, Action<int32_t> claim) {
  milestone_ = std::move(milestone);
  claim_ = std::move(claim);
  TextExtend::SetTextEx(target, engine::ToText(milestone_.target));
  Utils::SetObjActive(claimable, milestone_.State() == ClaimState::Claimable);
  Utils::SetObjActive(claimed, milestone_.claimed);
  if (chest) chest->grey = milestone_.claimed;
}

void MilestoneBox::OnClickMilestone() {
  // The callback is copied before it runs, because a refill of this box would replace claim_ in
  // the middle of its own call.
  if (milestone_.State() == ClaimState::Claimable)
    return Action(claim_)(milestone_.id);  // may refill this box
  if (!milestone_.claimed) Utils::UI::ShowContents(milestone_.rewards, object());
}

void MilestoneBar::Show(const std::vector<Milestone>& ladder, Action<int32_t> claim) {
  const auto count = float(ladder.size());
  size_t index = 0;
  FillFrom<MilestoneBox>(*boxes, box, ladder, [&](MilestoneBox& made, const Milestone& milestone) {
    ++index;
    made.Show(milestone, claim);
    // Box k of n stands at k/n of the width, measured from the centre: four boxes on a width of
    // 400 get x = -100, 0, 100 and 200, so the last is at the right end.
    made.object().SetLocalPosition({boxes->Size().x * (float(index) / count - 0.5f), 0});
    const float scale = std::min(1.f, boxes->Size().x / count / made.object().Size().x);  // so that many fit
    made.object().SetLocalScale(scale);
    // The index already counts from 1 here, so the last milestone gets the last sprite: three
    // sprites over four milestones give 0, 1, 1, 2.
    if (made.chest && !chests.empty())
      made.chest->sprite = chests[index * (chests.size() - 1) / ladder.size()];
  });
  slider->SetValue(Filled(ladder));
  TextExtend::SetTextEx(progress, ladder.empty() ? "" : engine::ToText(ladder.front().progress));
}
