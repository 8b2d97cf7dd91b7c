// The event and supply cells of the ruins. The server decides every outcome; a toast tells it.
#include "data/challenges/ruins.h"
#include "data/challenges/ruins_rules.h"
#include "data/heroes/skill_texts.h"
#include "framework/tips.h"
#include "tables/ruins_mode_tables.h"
#include "ui/screens/challenges/ruins_capsule.h"
#include "ui/screens/challenges/ruins_screens.h"
#include "ui/widgets/fill.h"
#include "user.pb.h"
#include "util/text.h"

namespace {

using ruins::ChoiceKind;
using Utils::Table::Load;

std::string DescOf(const DRExploreSubEvent& choice) {
  return Utils::Game::GetFormatDescString(choice.Desc, choice.Param1, float(choice.Param2));
}

// `before` is the wall before the choice, `coins` what the server has drawn; 0 stands for the table's amount.
void ShowTips(const DRExploreSubEvent& choice, Ruins::Blood before, int32_t coins = 0) {
  const ChoiceKind kind = ruins::KindOf(choice);
  const Ruins::Blood now = Global<Ruins>().RuinsGetBlood();
  int32_t amount = coins != 0 ? coins : int32_t(choice.Param1);
  if (kind.loss) amount = -std::abs(amount);
  if (kind.OfHp()) amount = kind.raisesMax ? now.hpMax - before.hpMax : now.hp - before.hp;
  Utils::UI::OpenUITips(Utils::Text::GetLanguageText(choice.Tips, amount, choice.Param2), false);
}

// The capsules that an event cell lets pick, round by round, and those that it gives.
struct CellCapsules {
  std::vector<IntList> rounds;
  IntList given;
};
CellCapsules CapsulesOf(int32_t cellPosId) {
  CellCapsules all;
  const auto cell = Global<Ruins>().FindByPos(cellPosId);
  if (!cell) return all;
  for (const auto& [key, selector] : InOrder(cell->eventcelldata().selectors())) {
    for (const auto& round : selector.list()) all.rounds.emplace_back(round.ids().begin(), round.ids().end());
    for (const int32_t id : selector.directfetchcapsuleids()) all.given.push_back(id);
  }
  return all;
}

// Outlives the event screen, which closes as soon as this is sent.
Task<> SendChoice(Row<DRExploreSubEvent> choice, int32_t cellPosId, IntList capsules) {
  const Ruins::Blood blood = Global<Ruins>().RuinsGetBlood();
  const auto answer = co_await Global<Ruins>().RpcRuinsSelEvent(choice->Id, capsules, cellPosId);
  if (!answer) co_return;
  ResetRuinsMap();
  if (answer->noteffectiveids().empty())
    ShowTips(*choice, blood, answer->randexplorecoin());
  else
    ShowLimitTips(*Load<DRExploreCapsule>(answer->noteffectiveids(0)),
                  answer->ruinsinfo().season().baginfo());
  if (ruins::KindOf(*choice).capsules == ChoiceKind::Given) capsules = CapsulesOf(cellPosId).given;
  for (const int32_t leftBehind : answer->noteffectiveids())
    if (const auto found = std::ranges::find(capsules, leftBehind); found != capsules.end())
      capsules.erase(found);
  if (!capsules.empty()) Utils::UI::OpenUI("UIExploreCapsuleObtain", capsules);
}

}  // namespace

// ---- Events

class UIExploreEventItem : public ComponentBase {
 public:
  void SetView(Row<DRExploreSubEvent> row, Action<Row<DRExploreSubEvent>> callback);
  void OnClickSelect() { _callback(_table); }

  Ref<Label> itemName, itemDesc;
  DESCRIBE(itemName, itemDesc)
  ACTIONS(OnClickSelect)

 private:
  Row<DRExploreSubEvent> _table;
  Action<Row<DRExploreSubEvent>> _callback;
};
REGISTER(UIExploreEventItem);

void UIExploreEventItem::SetView(Row<DRExploreSubEvent> row, Action<Row<DRExploreSubEvent>> callback) {
  _table = row;
  _callback = std::move(callback);
  SetText(itemName, row->Story);
  SetTextEx(itemDesc, DescOf(*row));
}

using ControllerUIExploreEvent = CopyController<DataUIExploreEvent, DataUIExploreEvent>;

class UIExploreEvent : public UIDisplay<DataUIExploreEvent> {
 public:
  void OnRefreshView(const std::any&) override;
  void OnRenewed() override { RefreshView(); }
  void OnClickBackGround() override { CloseSelf(); }

  Ref<Label> desc;
  Ref<Object> itemRoot;
  Prefab itemTemplate;
  DESCRIBE(desc, itemRoot, itemTemplate)

 private:
  void Select(Row<DRExploreSubEvent> choice);
  void Send(Row<DRExploreSubEvent> choice, IntList capsules);
};
SCREEN(UIExploreEvent, [] { return DataUIExploreEvent{.cellPosId = 4}; });

void UIExploreEvent::OnRefreshView(const std::any&) {
  const auto cell = Global<Ruins>().FindByPos(DisplayData->cellPosId);
  if (!cell || !cell->has_eventcelldata()) return CloseSelf();
  SetText(desc, Load<DRExploreEvent>(cell->eventcelldata().eventtypeid())->Desc);
  FillFrom<UIExploreEventItem>(*itemRoot, itemTemplate, cell->eventcelldata().evtids(),
                               [this](auto& item, int32_t id) {
                                 item.SetView(Load<DRExploreSubEvent>(id), {this, &UIExploreEvent::Select});
                               });
}

void UIExploreEvent::Select(Row<DRExploreSubEvent> choice) {
  if (!ruins::CanAfford(*choice, Global<Ruins>().ruinsInfo->explorecoin()))
    return Utils::UI::OpenUITips("UIExplore_Tips_1", true);
  if (ruins::KindOf(*choice).capsules != ChoiceKind::Chosen) return Send(choice, {});
  const auto send = [this, choice](IntList capsules) { Send(choice, std::move(capsules)); };
  Utils::UI::OpenUI("UIExploreCapsule",
                    DataUIExploreCapsule{.CapsuleList = CapsulesOf(DisplayData->cellPosId).rounds,
                                         .selFinalCallback = {*this, send},
                                         .cellPosId = DisplayData->cellPosId});
}

void UIExploreEvent::Send(Row<DRExploreSubEvent> choice, IntList capsules) {
  Spawn(SendChoice(choice, DisplayData->cellPosId, std::move(capsules)));
  CloseSelf();
  ResetRuinsMap();
}

// ---- Supplies

using ControllerUIExploreSupply = CopyController<DataUIExploreSupply, DataUIExploreSupply>;

class UIExploreSupply : public UIDisplay<DataUIExploreSupply> {
 public:
  void OnRefreshView(const std::any&) override;
  void OnRenewed() override { RefreshView(); }
  void OnClickBackGround() override { CloseSelf(); }
  Task<> OnClickBtn(int32_t index);

  std::vector<Ref<Label>> texts;  // each on its option's button
  DESCRIBE(texts)
  ACTIONS(OnClickBtn)
};
SCREEN(UIExploreSupply,
       [] { return DataUIExploreSupply{.cellId = 12, .subEventTableIds = {1011, 1012, 1013}}; });

void UIExploreSupply::OnRefreshView(const std::any&) {
  if (IsCellDone(DisplayData->cellId)) return CloseSelf();
  const IntList& choices = DisplayData->subEventTableIds;
  for (size_t i = 0; i < texts.size(); ++i) {
    texts[i]->object().parent()->SetActive(i < choices.size());
    if (i < choices.size()) SetTextEx(texts[i], DescOf(*Load<DRExploreSubEvent>(choices[i])));
  }
}

Task<> UIExploreSupply::OnClickBtn(int32_t index) {
  const auto choice = Load<DRExploreSubEvent>(DisplayData->subEventTableIds.at(size_t(index)));
  const Ruins::Blood blood = Global<Ruins>().RuinsGetBlood();
  const bool taken = co_await Global<Ruins>().RpcRuinsSelSupply(choice->Id, DisplayData->cellId);
  if (!taken) co_return;
  ShowTips(*choice, blood);
  ResetRuinsMap();
  CloseSelf();
}
