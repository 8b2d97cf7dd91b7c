// The map of the ruins: the cells of the present floor on their platforms, the hero on one of them, the way
// to the next floor, the season's point tasks, and links to the bag, the exchange and the pass.
#include <set>

#include "data/challenges/ruins.h"
#include "data/challenges/ruins_rules.h"
#include "data/heroes/heroes.h"
#include "data/levels/level_preview.h"
#include "data/levels/level_rules.h"
#include "engine/async/tween.h"
#include "engine/core/text.h"
#include "engine/services/settings.h"
#include "engine/ui/scroll.h"
#include "framework/message_box.h"
#include "framework/tips.h"
#include "platform/analytics.h"
#include "tables/hero_tables.h"
#include "tables/ruins_mode_tables.h"
#include "ui/framework/countdown_common.h"
#include "ui/framework/item_info.h"
#include "ui/framework/visit.h"
#include "ui/screens/challenges/ruins_map_item.h"
#include "ui/screens/challenges/ruins_screens.h"
#include "ui/widgets/model_holder.h"
#include "user.pb.h"
#include "util/contains.h"
#include "util/debugger.h"
#include "util/text.h"

struct DataUIRuinsMap {};

class ControllerUIRuinsMap : public IUIDisplayDataController<DataUIRuinsMap> {
  Task<> OnInitDisplayData() override;
};

class UIRuinsMap : public UIDisplay<DataUIRuinsMap> {
 public:
  void OnRefreshView(const std::any&) override { ResetAll(); }
  void OnRenewed() override { RefreshView(); }
  void OnDestoryDisplay() override;
  bool IsEnableUpdate1S() override { return true; }
  void OnUpdate1S(float) override;
  void ResetAll();

  void OnClickShop() { Utils::UI::Visit("UIExploreExchange"); }
  void OnClickBag() { Utils::UI::Visit("UIExploreBackpack"); }
  void OnClickPassport() { Utils::UI::Visit("UIExplorePass"); }
  void OnClickHelp() {
    Utils::UI::OpenMsgBox({.content = "UIExplore_Tips_2", .language = true, .onlyOK = true});
  }
  void OnClickReset();
  void OnEnterNextNormal();
  void OnEnterNextHigh();
  Task<> OnClickTask(int32_t slot);

  Prefab mapItemTemplate;
  Ref<Object> mapItemRoot;  // its children "Platform_N" carry the cells
  Ref<engine::ScrollArea> scrollMap;
  Ref<ModelHolder> actor;
  Ref<Label> layer, taskDesc, wallText;
  Ref<Slider> wallBar;
  Ref<CountdownCommon> countDownTime;
  Ref<Object> resetButton, normalEnter, highEnter;
  std::vector<Ref<Object>> taskIcons, taskFinal, taskAlready;
  std::vector<Ref<Slider>> taskProgress;
  std::vector<Ref<Label>> taskTargeTexts;
  DESCRIBE(mapItemTemplate, mapItemRoot, scrollMap, actor, layer, taskDesc, wallText, wallBar, countDownTime,
           resetButton, normalEnter, highEnter, taskIcons, taskFinal, taskAlready, taskProgress,
           taskTargeTexts)
  ACTIONS(OnClickShop, OnClickBag, OnClickPassport, OnClickHelp, OnClickReset, OnEnterNextNormal,
          OnEnterNextHigh, OnClickTask)

 private:
  struct MapItem {
    Ref<UIRuinsMapItem> item;
    int32_t pointIdx = 0;
    int32_t line = 0;  // row, from the bottom
    int32_t col = 0;
  };

  void ScrollToPlace();
  void RefreshTask();
  void RefreshText();
  void GenMap();
  void MoveActorToStart();
  void ShowExits();
  void PlaceActor(const MapItem& at);
  void MarkCells(const MapItem* here);
  Task<> EnterNextLayer(int32_t storey);
  Task<> Reset();

  std::vector<MapItem> _mapItems;  // by position
  bool isFirst = true;             // the map has not been built yet
};
SCREEN(UIRuinsMap);

namespace {

using proto::user::RuinsUserSeasonData;
using GridState = UIRuinsMapItem::GridState;

constexpr std::string_view kPlatform = "Platform_";
constexpr float kRowHeight = 50;  // platforms within one such band form a row
constexpr float kStepSeconds = 0.4f;

struct RuinsMapScroll {
  float UIScrollYPos = 0;            // when the map was last closed
  std::pair<int32_t, int32_t> hero;  // his floor and cell, when it was last shown
};

const RuinsUserSeasonData& Season() { return Global<Ruins>().ruinsInfo->season(); }
int32_t Position() { return Season().mapinfo().currgridnumb(); }

// The storey whose boss the player has beaten and stands on; 0 elsewhere.
int32_t BeatenStorey() {
  const auto cell = Global<Ruins>().FindByPos(Position());
  if (!cell || cell->type() != proto::user::FightBoss) return 0;
  return Utils::Table::Load<DRExploreLevel>(cell->id())->StoreyId;
}

void ReportEntry(int32_t row) {
  Ruins& state = Global<Ruins>();
  const auto cell = state.FindByPos(Position());
  if (!cell) return;
  const auto pair = [](int32_t a, int32_t b) { return std::to_string(a) + "|" + std::to_string(b); };
  const std::string place = pair(Season().currstage(), row) + "|" + std::to_string(Position());
  const auto& info = *state.ruinsInfo;
  ChannelLogic::SendShuShuEvent(
      "explore_enter", {{"explore_level_id", place},
                        {"coin_medal", pair(info.explorecoin(), info.medal())},
                        {"point", pair(info.passport().currsvp(), info.passport().pointtotal())},
                        {"info", RuinsCellType_Name(cell->type()) + "|" + std::to_string(cell->id())}});
  *state.RuinsEnterLevel_MD = place;
  App::State<engine::Settings>().Set(Ruins::kEnteredLevelKey, place);
}

}  // namespace

bool IsCellDone(int32_t cellPosId) { return Position() == cellPosId; }

void ResetRuinsMap() {
  if (auto* map = Utils::UI::FindUI<UIRuinsMap>("UIRuinsMap")) map->ResetAll();
}

Task<> ControllerUIRuinsMap::OnInitDisplayData() {
  const bool answered = co_await Global<Ruins>().RpcRuinsInfo();
  if (!answered) CallOff();
  if (Season().has_mapinfo()) co_return;
  Utils::UI::OpenUITips("RuinsTimeout_Tips", true);  // such as after a battle that outlasted the season
  CallOff();
}

void UIRuinsMap::ResetAll() {
  if (!Season().has_mapinfo()) {
    Utils::Debugger::Log(Global<Ruins>().ruinsInfo.Loaded()
                             ? "ClientEntry.Global.ruinsInfo.Season.MapInfo == null 活动已关闭"
                             : "ClientEntry.Global.ruinsInfo == null");
    return CloseSelf();
  }
  ScrollToPlace();
  if (isFirst) Spawn(actor->LoadRoleUIModelASync(Global<Heroes>().GetBattleRole()));
  RefreshTask();
  RefreshText();
  GenMap();
  MoveActorToStart();
  isFirst = false;
}

void UIRuinsMap::OnDestoryDisplay() {
  if (!isFirst) App::State<RuinsMapScroll>().UIScrollYPos = scrollMap->Place().y;
}

void UIRuinsMap::OnUpdate1S(float) {
  if (!Global<Ruins>().ruinsInfo.Loaded() || Global<Ruins>().IsOpen()) return;
  Utils::UI::CloseAll("UIMain");
  Utils::UI::OpenUITips("RuinsTimeout_Tips", true);
}

// The player finds the map as he left it. Once the hero has moved on, it follows him: else he would soon be
// out of view.
void UIRuinsMap::ScrollToPlace() {
  auto& last = App::State<RuinsMapScroll>();
  const std::pair here{Season().currstage(), Position()};
  const bool moved = std::exchange(last.hero, here) != here;
  const float place = moved ? float(Position()) / ruins::kLastCell : last.UIScrollYPos;
  const auto scroll = [this](float y) { scrollMap->SetPlace({0, y}); };
  if (isFirst) return scroll(place);
  if (moved) engine::Tween(*this, scrollMap->Place().y, place, kStepSeconds, scroll, {.key = "follow"});
}

// ---- The cells

void UIRuinsMap::GenMap() {
  _mapItems.clear();
  std::set<int32_t> heights;
  for (const auto& platform : mapItemRoot->children()) {
    if (!platform->name.starts_with(kPlatform)) continue;
    platform->DestroyChildren();
    auto& item = mapItemTemplate.New(&*platform).Get<UIRuinsMapItem>();
    const int32_t position = engine::ParseOr0(std::string_view(platform->name).substr(kPlatform.size()));
    item.SetView(position);
    // The height inside the map: that on the screen changes with scrolling.
    const auto height = int32_t(std::floor(platform->LocalPosition().y / kRowHeight));
    heights.insert(height);
    _mapItems.push_back({.item = &item, .pointIdx = position, .line = height});
  }
  std::ranges::sort(_mapItems, {}, &MapItem::pointIdx);
  IntList filled(heights.size(), 0);
  for (MapItem& each : _mapItems) {
    each.line = int32_t(std::distance(heights.begin(), heights.find(each.line)));
    each.col = filled[size_t(each.line)]++;
  }
}

void UIRuinsMap::MoveActorToStart() {
  ShowExits();
  const MapItem* here = FindIn(_mapItems, Position(), &MapItem::pointIdx);
  if (here) {
    ReportEntry(here->line);
    PlaceActor(*here);
  }
  Utils::Debugger::Log("moveto " + std::to_string(Position()) + " " + std::to_string(here ? here->line : -1));
  MarkCells(here);
}

void UIRuinsMap::ShowExits() {
  const int32_t storey = BeatenStorey();
  SetObjActive(normalEnter, storey == ruins::kFirstStorey || storey == ruins::kForkStorey);
  SetObjActive(highEnter, storey == ruins::kForkStorey);
  if (storey >= ruins::kLastStorey) Utils::UI::OpenUI("UIExploreWin");
}

void UIRuinsMap::PlaceActor(const MapItem& at) {
  Object& figure = actor->object();
  const Object& anchor = *at.item->heroPositon;
  const Vec2 to = at.item->object().parent()->LocalPosition() + anchor.LocalPosition();
  figure.SetLocalScale(anchor.LocalScale());
  figure.SetSiblingIndex(mapItemRoot->children().size());
  if (isFirst)
    figure.SetLocalPosition(to);
  else
    engine::TweenMove(figure, to, kStepSeconds, {.key = "step"});
}

void UIRuinsMap::MarkCells(const MapItem* here) {
  const int32_t row = here ? here->line : -1;
  const auto nextRowSize = int32_t(std::ranges::count(_mapItems, row + 1, &MapItem::line));
  const IntList reachable = here ? ruins::ReachableColumns(row, here->col, nextRowSize) : IntList{};
  const int32_t committed = Season().mapinfo().currselectgn();
  for (const MapItem& each : _mapItems) {
    each.item->SetCanClick(committed == 0 || committed == each.pointIdx);
    each.item->SetState(GridState(std::clamp(each.line - row, 0, int32_t(GridState::Lock))));
    each.item->SetCanMove(each.line == row + 1 && Contains(reachable, each.col));
  }
}

// ---- Floors and resets

void UIRuinsMap::OnEnterNextNormal() {
  const int32_t storey = BeatenStorey();
  if (storey == ruins::kFirstStorey || storey == ruins::kForkStorey) return Spawn(EnterNextLayer(storey + 1));
  LogError("非法的StoreyId " + std::to_string(storey) + ":" + std::to_string(Position()));
}

void UIRuinsMap::OnEnterNextHigh() {
  using Utils::Text::GetLanguageText;
  std::string question = GetLanguageText("UIExplore_Tips_Level4");
  if (const auto warning = Utils::Game::MeantForText(LevelType::Ruins, ruins::kHighStorey); !warning.empty())
    question = warning + "\n\n" + question;
  Utils::UI::OpenMsgBox({.OnOkEvent = {*this, [this] { Spawn(EnterNextLayer(ruins::kHighStorey)); }},
                         .title = GetLanguageText("Tip"),
                         .content = question});
}

Task<> UIRuinsMap::EnterNextLayer(int32_t storey) {
  Utils::Debugger::Log("EnterNextLayer" + std::to_string(storey) + " :" +
                       std::to_string(Season().currstage()));
  const bool entered = co_await Global<Ruins>().RpcRuinsNextLayer(storey);
  if (entered) ResetAll();
}

void UIRuinsMap::OnClickReset() {
  const int32_t cost = ruins::ResetCost(Season().resetcount());
  Utils::UI::OpenMsgBox({.OnOkEvent = {this, &UIRuinsMap::Reset},
                         .content = Utils::Text::GetLanguageText("Tips_Ruins_YesNo", cost)});
}

Task<> UIRuinsMap::Reset() {
  const bool reset = co_await Global<Ruins>().RpcRuinsReset();
  if (reset) ResetAll();
}

// ---- The header and the point tasks

void UIRuinsMap::RefreshText() {
  const bool beaten = Position() == ruins::kLastCell;
  const int32_t cleared = std::min(Season().currstage(), ruins::kLastStorey) - (beaten ? 0 : 1);
  SetText(layer, "UIRuinsMap_Text_2", cleared, ruins::kLastStorey);
  SetObjActive(resetButton, Season().resetcount() < ruins::kMaxResets && !ruins::AtRunStart(Season()));
  countDownTime->SetCountDown(Global<Ruins>().ruinsInfo->staticinfo().endtime());

  const Ruins::Blood wall = Global<Ruins>().RuinsGetBlood();
  SetObjActive(wallBar, wall.hp > 0);
  wallBar->SetValue(Between(0, float(wall.hpMax), float(wall.hp)));
  SetTextEx(wallText, Utils::String::Fraction(wall.hp, wall.hpMax));
}

void UIRuinsMap::RefreshTask() {
  SetText(taskDesc, "RuinsMapTask", Season().point_max());
  const std::vector<Milestone> tasks = ruins::PointTasks(Season());
  for (size_t i = 0; i < std::min(tasks.size(), taskIcons.size()); ++i) {
    const Milestone& task = tasks[i];
    SetTextEx(taskTargeTexts[i], std::to_string(int32_t(task.target)));
    SetObjActive(taskFinal[i], task.State() == ClaimState::Claimable);
    SetObjActive(taskAlready[i], task.State() == ClaimState::Claimed);
    taskProgress[i]->SetValue(Between(i == 0 ? 0 : tasks[i - 1].target, task.target, task.progress));
  }
}

Task<> UIRuinsMap::OnClickTask(int32_t slot) {
  const Milestone task = ruins::PointTasks(Season()).at(size_t(slot));
  if (task.State() != ClaimState::Claimable)
    co_return Utils::UI::ShowContents(task.rewards, taskIcons[size_t(slot)]);
  const bool claimed = co_await Global<Ruins>().RpcRuinsTask(task.id);
  if (claimed) RefreshTask();
}
