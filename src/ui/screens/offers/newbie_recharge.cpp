// The newcomers' top-ups: a step for each day on which the player pays a small or a large amount.
#include "activity.pb.h"
#include "data/offers/recharge_rewards.h"
#include "framework/tips.h"
#include "platform/store_products.h"
#include "tables/activity_tables.h"
#include "tables/gift_pack_tables.h"
#include "ui/screens/offers/recharge_steps.h"
#include "ui/widgets/tabs.h"
#include "ui/widgets/task_list.h"
#include "util/text.h"

using Const::TableDefine::Function;
using Utils::Text::GetLanguageText;
using Utils::UI::OpenUITips;

// A step of the newcomers' top-ups: a task's row on the background of its group.
class NewbieRechargePrefab : public TaskRow {
 public:
  void UpdateViews() override;

  Ref<Image> bgImg;
  std::vector<Sprite> bgSprite;  // by group - 1
  DESCRIBE_MORE(TaskRow, bgImg, bgSprite)
};
REGISTER(NewbieRechargePrefab);

struct DataUINewbierecharge {};
using ControllerUINewbierecharge = EmptyController<DataUINewbierecharge>;

class UINewbierecharge : public UIDisplay<DataUINewbierecharge> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }

  Ref<Tabs> tabs;
  Ref<TaskList> itemlist;
  Ref<Label> cumuDay, cumuPrice, tips;
  Ref<Image> banner, bg;
  std::vector<Sprite> bannerSprite, bgSprite;  // by group - 1
  DESCRIBE(tabs, itemlist, cumuDay, cumuPrice, tips, banner, bg, bannerSprite, bgSprite)

 private:
  void OnToggle(int32_t group);
  void UpdateItemlist();
  std::vector<TaskLook> Steps() const;
  int32_t DaysReached() const;

  int32_t curtype = 1;  // the group shown
};
SCREEN(UINewbierecharge);

namespace {

constexpr int32_t kSmallTopUps = 1, kLargeTopUps = 2;  // DRNewbierecharge::Group

// Null for a locked step.
const int32_t* NewbieStateOf(int32_t id) {
  return Find(Global<RechargeRewards>().NewbieRechargeInfo->data(), id);
}

}  // namespace

void NewbieRechargePrefab::UpdateViews() {
  TaskRow::UpdateViews();
  SetPicture(*bgImg, bgSprite, Utils::Table::Load<DRNewbierecharge>(data->look.id)->Group - 1);
}

void UINewbierecharge::OnInitDisplay() {
  auto& rewards = Global<RechargeRewards>();
  const auto go = [this](TaskLook step) {
    NewbieStateOf(step.id) ? LeaveForShop(*this) : OpenUITips("Handbook_Lock", true);
  };
  itemlist->Init(
      {.rows = [this] { return Steps(); },
       .claim = [](int32_t id) { return Global<RechargeRewards>().ReceiveNewbieRechargeAward(id); },
       .claimed = {this,
                   [](TaskLook) { AfterStepClaim(RedDotType::NewbieRecharge, Function::NewbieRecharge); }},
       .go = {this, go},
       .sorted = false});
  tabs->SetTabs({{kSmallTopUps, "Offer_TopUpSmall", {RedDotType::NewbieRecharge}},
                 {kLargeTopUps, "Offer_TopUpLarge", {RedDotType::NewbieRecharge}}},
                {this, &UINewbierecharge::OnToggle});
  rewards.NewbieRechargeInfo.Changed.Add(Owner(*this), [this](auto&) { UpdateItemlist(); });
  Spawn(rewards.ReqNewbieRechargeInfo());
}

void UINewbierecharge::OnToggle(int32_t group) {
  curtype = group;
  UpdateItemlist();
  itemlist->list->ScrollTo(0);
}

void UINewbierecharge::UpdateItemlist() {
  if (const auto step = Utils::Table::First(&DRNewbierecharge::Group, curtype))
    SetText(cumuPrice, "Common_money_1", Utils::Game::MoneyText(step->Condition));
  SetPicture(*banner, bannerSprite, curtype - 1);
  SetPicture(*bg, bgSprite, curtype - 1);
  SetText(tips, curtype == kSmallTopUps ? "Newbierecharge_003" : "Newbierecharge_011");
  SetText(cumuDay, "Newbierecharge_006", DaysReached());
  itemlist->Refresh();
  UpdateRedHot(RedDotType::NewbieRecharge);
}

int32_t UINewbierecharge::DaysReached() const {
  return int32_t(std::ranges::count_if(Utils::Table::Group(&DRNewbierecharge::Group, curtype), [](auto* row) {
    const int32_t* state = NewbieStateOf(row->Id);
    return state && *state != RechargeStep::kOpen;
  }));
}

std::vector<TaskLook> UINewbierecharge::Steps() const {
  const int32_t days = DaysReached();
  std::vector<TaskLook> steps;
  for (const DRNewbierecharge* row : Utils::Table::Group(&DRNewbierecharge::Group, curtype)) {
    const int32_t* state = NewbieStateOf(row->Id);
    TaskLook step{.id = row->Id,
                  .text = GetLanguageText("Newbierecharge_007", row->Priority),
                  .value = double(days),
                  .goal = double(row->Priority),
                  .award = row->Reward,
                  .jump = state ? kJumpToShop : 0,
                  .openCaption = state ? "Newbierecharge_010" : "SevenDayTaskBtn_Lock"};
    if (state && *state == RechargeStep::kReached) step.state = ClaimState::Claimable;
    if (state && *state == RechargeStep::kTaken) step.state = ClaimState::Claimed;
    steps.push_back(std::move(step));
  }
  return steps;
}
