/*
 * Turns the list of running activities into tabs and pages. Open groups the activities by page,
 * keeps the views that still fit, and lays out the tabs; choosing a tab loads its page if needed
 * and shows it. The remaining pages are loaded after the host's delay. pages_ and curtype are the
 * shared state: a page without a view has a tab but has not been loaded yet, and Feed passes it
 * by.
 */
#include "ui/screens/activities/activity_pages.h"

#include "data/core/server_connection.h"
#include "engine/assets/resources.h"
#include "tables/activity_tables.h"
#include "ui/widgets/draw.h"
#include "util/contains.h"

REGISTER(ActivityTab);
REGISTER(ActivityPages);

namespace {

using Type = ActivityPages::Type;

// In the order of the tabs. An activity whose type has no row here gets no tab.
constexpr ActivityPageRow kPages[] = {
    {Type::Gacha, "NewActivityGacha", "function_recruit", "10-6", "13-3"},
    {Type::TurnCard, "ActivityTurnCard", "card_emblem", "10-5"},
    {Type::Vote, "ActivityVote", "festival_bloom", "12-1"},
    {Type::SignIn, "NewActivitySignIn", "calendar", "10-1", "13-1"},
    {Type::Task, "NewActivityTask", "function_tasks", "10-3", "13-6"},
    {Type::DungeonLevel, "ActivityDungeon", "function_challenge", "10-7"},
    {Type::GiftBag, "NewActivityGiftBag", "crate", "10-2"},
    {Type::Shop, "NewActivityShop", "shop", "10-4", "13-8"},
    {Type::CumulativeRecharge, "NewActivityCumuRecharge", "diamonds_3", "10-8", "13-11"},
    {Type::DoubleChallenge, "ActivityWelfare", "coin_pile", "12-2"},
    {Type::BattlePass, "NewActivityBattlePass", "medal", nullptr, "13-9"},
    {Type::Trail, "NewActivityTrail", "sword", nullptr, "13-7"},
    {Type::Rank, "NewActivityRank", "trophy", nullptr, "13-10"},
};

}  // namespace

const ActivityPageRow* FindActivityPage(Type type) { return FindIn(kPages, type, &ActivityPageRow::type); }

std::map<Type, ActivityPages::Page> ActivityPages::PagesOf(const OpenActivities& open) {
  std::map<Type, Page> pages;
  for (const auto& [type, row] : open) {
    // The two kinds of doubled rewards share the welfare page.
    const bool welfare = type == Type::DoubleChallenge || type == Type::DoubleShop;
    // Without this the welfare page could open for doubled challenges that have nothing to show.
    if (type == Type::DoubleChallenge && Global<Activities>().GetDoubleChallengeWelfare().empty()) continue;
    if (!FindActivityPage(welfare ? Type::DoubleChallenge : type)) continue;
    // The welfare page gets its rows in tableList and has no table; any other page has a table and
    // an empty tableList. Later code tells them apart by that.
    if (welfare)
      pages[Type::DoubleChallenge].tableList.push_back(row);
    else
      pages[type].table = row;
  }
  return pages;
}

bool ActivityPages::Open(Type first, Host host) {
  std::map<Type, Page> pages = PagesOf(host.open());
  if (pages.empty()) return false;
  // host_.open is empty only before the first success, so the handler is added once however often
  // Open runs.
  if (!host_.open) Global<ServerConnection>().Renewed.Add(this, &ActivityPages::Renew);
  host_ = std::move(host);
  for (auto& [type, old] : pages_) {
    const auto kept = pages.find(type);
    // A view is kept only for the very same table row. Welfare pages both have null here, so
    // theirs is kept and gets the new rows from Feed.
    if (old.view && kept != pages.end() && kept->second.table == old.table) {
      kept->second.view = old.view;
    } else if (old.view) {
      old.view->object().Destroy();
    }
  }
  pages_ = std::move(pages);
  for (const auto& [type, page] : pages_) Feed(page);
  // A jump to the doubled shop has to land on the welfare page, which has its tab under
  // DoubleChallenge.
  ShowTabs(first == Type::DoubleShop ? Type::DoubleChallenge : first);
  Spawn(LoadLaterPages());
  return true;
}

// A page whose activity has ended stays and says so.
Task<> ActivityPages::Renew() {
  // Laying out the pages may destroy views, so a running draw is waited for first.
  co_await AfterDraw();
  if (!CurrentPageHasEnded()) Open(curtype, host_);
}

void ActivityPages::ShowTabs(Type first) {
  std::vector<TabInfo> all;
  for (const ActivityPageRow& row : kPages) {
    const auto found = pages_.find(row.type);
    if (found == pages_.end()) continue;
    const Page& page = found->second;
    all.push_back({int32_t(row.type), (page.table ? page.table : page.tableList.front())->Name, {host_.dot}});
  }
  tabs->SetTabs(all, {this, &ActivityPages::OnToggle}, int32_t(first));
  // The icons can be set only after SetTabs, which makes the items.
  for (const TabInfo& tab : all)
    tabs->Item(tab.id)->Get<ActivityTab>().icon->sprite = {FindActivityPage(Type(tab.id))->icon};
}

void ActivityPages::OnToggle(int32_t type) {
  curtype = Type(type);
  for (const auto& [each, page] : pages_)
    if (page.view && each != curtype) page.view->Hide();
  // The later pages may not be loaded yet when their tab is tapped, so the page is loaded here if
  // needed.
  LoadPage(curtype);
  pages_.at(curtype).view->Show();
}

void ActivityPages::Feed(const Page& page) {
  if (page.view) page.view->SetData(page.table, host_.updatePage, page.tableList);
}

void ActivityPages::FeedCurrentPage() {
  if (const auto found = pages_.find(curtype); found != pages_.end()) Feed(found->second);
}

// At once, so that no frame is without a page.
void ActivityPages::LoadPage(Type type) {
  Page& page = pages_.at(type);
  if (page.view) return;
  const Prefab prefab = App::State<engine::Resources>().Get(FindActivityPage(type)->page);
  auto& view = prefab.New(Root.Get(), false).Get<FestivalActivityBase>();
  view.curtype = type;
  page.view = view;
  // The page gets its data before the host's hook, and both come before its first Show.
  Feed(page);
  if (host_.loaded) host_.loaded(view);
}

Task<> ActivityPages::LoadLaterPages() {
  co_await RealDelay(host_.laterPagesDelay);
  // Pages that already have a view are skipped by LoadPage, so neither the first page nor one
  // opened by a tap meanwhile is made twice.
  for (const ActivityPageRow& row : kPages)
    if (pages_.contains(row.type)) LoadPage(row.type);
}

bool ActivityPages::CurrentPageHasEnded() const {
  const auto found = pages_.find(curtype);
  // The welfare page has no single table and so never counts as ended.
  if (found == pages_.end() || !found->second.table) return false;
  // The end itself is already too late: with an end of 1000, the page has ended at 1000 and not at
  // 999.
  return Utils::TimeHelp::CurTime() >= Global<Activities>().Listed(found->second.table->Id).end;
}

void ActivityPages::OnClickEnded() { host_.failed(); }

// An ended page takes no more claims or purchases: the store would take the money before the server refuses.
void ActivityPages::LateUpdate() {
  // Checked every frame, so the cover appears at the end of the activity without any event.
  SetObjActive(endedCover, CurrentPageHasEnded());
  SetObjActive(maskobj, ClickLock::Held());
}
