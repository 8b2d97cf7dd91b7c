#include "ui/screens/social/recruiter_pages.h"

#include "data/social/recruiter.h"
#include "engine/core/text.h"
#include "framework/constants.h"
#include "framework/enumerations/constants.h"
#include "platform/analytics.h"
#include "tables/item_tables.h"
#include "tables/player_tables.h"
#include "tables/task_tables.h"
#include "task.pb.h"
#include "ui/framework/copy_text.h"
#include "ui/framework/screen.h"
#include "user.pb.h"
#include "util/collections.h"
#include "util/table.h"
#include "util/text.h"
#include "util/time_help.h"

using proto::user::UseBaseInfo;
using Utils::Collections::StableSort;
using Utils::Table::Load;

struct RecruitMemberItem {
  UseBaseInfo info;
};

class RecruitMemberItemPrefab : public OSAItem<RecruitMemberItem> {
 public:
  void UpdateViews() override;

  Ref<Label> playerName, playerLevel, playerChapter, loginTime;
  Ref<Image> icon;
  DESCRIBE(playerName, playerLevel, playerChapter, loginTime, icon)
};
CELL(RecruitMemberItem, RecruitMemberItemPrefab);
REGISTER(RecruitMemberPage);
REGISTER(RecruitTaskPage);
REGISTER(RecruitSharePage);
REGISTER(RecruitGrowTask);

namespace {

// How long ago a member was last seen.
std::string GetContent(int64_t loginTime) {
  using namespace Utils::TimeHelp;
  using Utils::Text::GetLanguageText;
  const int64_t ago = std::max(CurTime() - loginTime, minute);
  if (ago < hour) return GetLanguageText("ShareList_mins", ago / minute);
  if (ago < day) return GetLanguageText("ShareList_hours", ago / hour);
  if (ago < 7 * day) return GetLanguageText("ShareList_days", ago / day);
  return GetLanguageText("ShareList_longdays");
}

// Shows a one-time reward while it waits, else hides its row.
void ShowReward(int32_t reward, bool offered, ItemCommonPrefab& cell, Object& row) {
  const auto set = Load<DRRewardSet>(reward);
  const bool waits = offered && set && !Global<Recruiter>().IsClaimed(reward);
  row.SetActive(waits);
  if (!waits) return;
  for (const auto& [id, count] : set->Content) cell.RefreshData(id, count);
  cell.IsReceive(true, false);
}

// The tasks whose rows are to be shown, by ascending `order`.
template <class TaskRow, class Nodes>
std::vector<TaskLook> Looks(const Nodes& nodes, int32_t TaskRow::* order) {
  std::vector<TaskLook> looks;
  for (const proto::task::TaskNode& node : nodes)
    if (const auto row = Load<TaskRow>(engine::ParseOr0(node.id())); row && row->IsShow)
      looks.push_back(TaskLook::Of(node, *row));
  StableSort(looks, [order](const TaskLook& look) { return (*Load<TaskRow>(look.id)).*order; });
  return looks;
}

}  // namespace

void RecruitMemberItemPrefab::UpdateViews() {
  const UseBaseInfo& member = data->info;
  if (const auto head = Load<DRHeadIcon>(member.head())) SetPicture(*icon, *head, "Icon");
  SetTextEx(playerName, Plain(member.name()));
  SetText(playerLevel, "EquipInfoLevel", member.alv());
  SetText(playerChapter, "MissionId", member.clv());
  SetTextEx(loginTime, GetContent(member.login_time()));
}

void RecruitMemberPage::ShowPage() {
  ChannelLogic::SendShuShuPageEvent("12-14");
  const int32_t maxCount = Const::GetTableConst(Const::TableDefine::ConstType::RecruitShowListCount);
  std::vector<RecruitMemberItem> members;
  for (const UseBaseInfo& member : Global<Recruiter>().GameRecruitInfo->subordinate())
    members.push_back({member});
  SetText(showCount, "ShareList_Tip", maxCount);
  SetText(curRecruitCount, "ShareList_Count", int32_t(members.size()));
  noMemberTips->SetActive(members.empty());
  StableSort(members, [](const RecruitMemberItem& member) { return -member.info.create_time(); });
  members.resize(std::min(members.size(), size_t(std::max(maxCount, 1))));
  itemlist->SetItems(std::move(members));
}

void RecruitTaskPage::ShowPage() {
  ChannelLogic::SendShuShuPageEvent("12-15");
  itemlist->Init({.rows =
                      [] {
                        return Looks<DRRecruitSys>(Global<Recruiter>().RecruitTaskInfo->nodes(),
                                                   &DRRecruitSys::IsTop);
                      },
                  .claim = [](int32_t id) { return Global<Recruiter>().ReqReceiveRecruitTask(id); }});
}

void RecruitSharePage::ShowPage() {
  ChannelLogic::SendShuShuPageEvent("12-13");
  UpdatePage();
}

void RecruitSharePage::UpdatePage() {
  ShowReward(RecruitReward::kShare, true, *rewardItem, *rewardRow);
  SetTextEx(codeTxt, Global<Recruiter>().GameRecruitInfo->code());
}

Task<> RecruitSharePage::OnClickReceiveReward() {
  if (Global<Recruiter>().IsClaimed(RecruitReward::kShare)) co_return;
  const bool claimed = co_await Global<Recruiter>().ReqReceiveGameRecruitAward(RecruitReward::kShare);
  if (claimed) UpdatePage();
}

// It is missing when the screen could not fetch it.
Task<bool> RecruitSharePage::HasCode() {
  if (!Global<Recruiter>().GameRecruitInfo->code().empty()) co_return true;
  const bool fetched = co_await Global<Recruiter>().ReqGameRecruitCode();
  if (fetched) UpdatePage();
  co_return fetched;
}

Task<> RecruitSharePage::OnClickShareBtn() {
  const bool has = co_await HasCode();
  if (!has) co_return;
  Utils::UI::CopyText(Utils::Text::GetLanguageText("SharePage_ShareContent", std::string(Const::RecruitShare),
                                                   codeTxt->text));
}

Task<> RecruitSharePage::OnCopeID() {
  const bool has = co_await HasCode();
  if (has) Utils::UI::CopyText(codeTxt->text);
}

void RecruitSharePage::OpenWindomTips() { windomTip->SetActive(!windomTip->Active()); }

void RecruitGrowTask::ShowPage() {
  const bool bound = Global<Recruiter>().IsClaimed(RecruitReward::kBind);
  const bool asksForCode = !bound && Global<Recruiter>().MayEnterCode();
  ChannelLogic::SendShuShuPageEvent(asksForCode ? "12-12" : "12-16");
  blindCodeObj->SetActive(asksForCode);
  SetObjActive(growList, !asksForCode);
  ShowReward(RecruitReward::kGrowth, Global<Recruiter>().HasGrowthPage(), *rewardItem, *rewardRow);
  if (const auto gift = Load<DRRewardSet>(RecruitReward::kBind))
    itemlist->SetItems(ItemModels(gift->Content));
  growList->Init(
      {.rows = [] { return Looks<DRTask>(Global<Recruiter>().GrowTaskInfo->nodes(), &DRTask::Id); },
       .claim = [](int32_t id) { return Global<Recruiter>().ReqReceiveGrowTask(id); }});
}

Task<> RecruitGrowTask::OnClickBlindBtn() {
  const bool bound = co_await Global<Recruiter>().ReqBindGameRecruitCode(inputLabel->Text());
  if (!bound) co_return;
  co_await Global<Recruiter>().InitGrowTaskInfo();  // they begin with the code
  ShowPage();
}

Task<> RecruitGrowTask::OnClickReceiveReward() {
  if (Global<Recruiter>().IsClaimed(RecruitReward::kGrowth)) co_return;
  const bool claimed = co_await Global<Recruiter>().ReqReceiveGameRecruitAward(RecruitReward::kGrowth);
  if (claimed) ShowPage();
}
