// The pop-ups about capsules: the pick of an event, the notice of new ones, and the bag.
#include "data/challenges/ruins.h"
#include "data/challenges/ruins_rules.h"
#include "tables/ruins_mode_tables.h"
#include "ui/screens/challenges/ruins_capsule.h"
#include "ui/screens/challenges/ruins_screens.h"
#include "ui/widgets/fill.h"
#include "user.pb.h"
#include "util/text.h"

using Utils::Table::Load;

// ---- The pick

using ControllerUIExploreCapsule = CopyController<DataUIExploreCapsule, DataUIExploreCapsule>;

class UIExploreCapsule : public UIDisplay<DataUIExploreCapsule> {
 public:
  void OnRefreshView(const std::any&) override;
  void OnClickBackGround() override { CloseSelf(); }

  Ref<Label> title;
  Ref<Object> itemRoot;
  Prefab itemTemplate;
  DESCRIBE(title, itemRoot, itemTemplate)

 private:
  void DrawRound();
  void Pick(int32_t id);

  IntList retValue;  // one id for each round done
};
SCREEN(UIExploreCapsule,
       [] { return DataUIExploreCapsule{.CapsuleList = {{101, 202, 120011}}, .selFinalCallback = {}}; });

void UIExploreCapsule::OnRefreshView(const std::any&) {
  retValue.clear();
  if (!DisplayData->CapsuleList.empty()) return DrawRound();
  LogError("UIExploreCapsule 数据错误" + std::to_string(DisplayData->cellPosId));
  CloseSelf();
}

void UIExploreCapsule::DrawRound() {
  const auto& rounds = DisplayData->CapsuleList;
  SetText(title, "UIExploreCapsule_Text_1",
          Utils::String::Fraction(std::ssize(retValue), std::ssize(rounds)));
  FillFrom<ExploreCommonCapsule>(
      *itemRoot, itemTemplate, rounds.at(retValue.size()), [this](auto& cell, int32_t id) {
        cell.SetView(*Load<DRExploreCapsule>(id), 1, {*this, [this, id] { Pick(id); }});
      });
}

// One that would do nothing is refused, as in the shop: the player pays for his picks.
void UIExploreCapsule::Pick(int32_t id) {
  const auto row = Load<DRExploreCapsule>(id);
  auto bag = Global<Ruins>().ruinsInfo->season().baginfo();
  for (const int32_t picked : retValue) ++(*bag.mutable_items())[picked];
  if (!ruins::FitsInBag(bag, *row)) return ShowLimitTips(*row, bag);
  retValue.push_back(id);
  if (retValue.size() < DisplayData->CapsuleList.size()) return DrawRound();
  DisplayData->selFinalCallback(retValue);
  CloseSelf();
}

// ---- The notice

struct DataUIExploreCapsuleObtain {
  IntList exploreCapsuleIdList;
};

class ControllerUIExploreCapsuleObtain
    : public IUIDisplayDataController<DataUIExploreCapsuleObtain, IntList> {
  Task<> OnInitDisplayData(IntList capsules) override;
};

class UIExploreCapsuleObtain : public UIDisplay<DataUIExploreCapsuleObtain> {
 public:
  void OnRefreshView(const std::any&) override { Show(0); }
  void OnClickBackGround() override { Show(curIdx + 1); }

  Ref<ExploreCommonCapsule> capsule;
  DESCRIBE(capsule)

 private:
  void Show(size_t index);

  size_t curIdx = 0;
};
SCREEN(UIExploreCapsuleObtain, [] { return IntList{120008, 101}; });

Task<> ControllerUIExploreCapsuleObtain::OnInitDisplayData(IntList capsules) {
  if (capsules.empty()) CallOff();
  DisplayData->exploreCapsuleIdList = std::move(capsules);
  co_return;
}

void UIExploreCapsuleObtain::Show(size_t index) {
  curIdx = index;
  if (index >= DisplayData->exploreCapsuleIdList.size()) return CloseSelf();
  capsule->SetView(*Load<DRExploreCapsule>(DisplayData->exploreCapsuleIdList[index]), 1,
                   {this, &UIExploreCapsuleObtain::OnClickBackGround});
}

// ---- The bag

struct DataUIExploreBackpack {};
using ControllerUIExploreBackpack = EmptyController<DataUIExploreBackpack>;

class UIExploreBackpack : public UIDisplay<DataUIExploreBackpack> {
 public:
  void OnRefreshView(const std::any&) override;
  void OnClickBackGround() override { CloseSelf(); }

  Prefab itemTemplate;
  Ref<Object> medicamentRoot, capsuleRoot, noMedicament, noCapsule;
  Ref<Label> medicamentTitle, capsuleTitle;
  DESCRIBE(itemTemplate, medicamentRoot, capsuleRoot, noMedicament, noCapsule, medicamentTitle, capsuleTitle)
};
SCREEN(UIExploreBackpack);

void UIExploreBackpack::OnRefreshView(const std::any&) {
  std::vector<const DRExploreCapsule*> medicaments;
  std::vector<const DRExploreCapsule*> capsules;
  const auto info = Global<Ruins>().ruinsInfo.Get();
  for (const auto& [id, count] : InOrder(info->season().baginfo().items())) {
    const auto row = Load<DRExploreCapsule>(id);
    if (!row || count < 1) continue;
    auto& kind = ruins::IsMedicament(*row) ? medicaments : capsules;
    kind.insert(kind.end(), size_t(count), row.Get());
  }
  const auto show = [](ExploreCommonCapsule& cell, const DRExploreCapsule* row) { cell.SetView(*row); };
  FillFrom<ExploreCommonCapsule>(*medicamentRoot, itemTemplate, medicaments, show);
  FillFrom<ExploreCommonCapsule>(*capsuleRoot, itemTemplate, capsules, show);
  SetObjActive(noMedicament, medicaments.empty());
  SetObjActive(noCapsule, capsules.empty());
  SetText(medicamentTitle, "UIExploreBackpack_Text_3", medicaments.size());
  SetText(capsuleTitle, "UIExploreBackpack_Text_4", capsules.size());
}
