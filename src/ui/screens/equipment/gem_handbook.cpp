// The two lists of gem effects: UIGemHandbook shows every gem there is, UIEquipGemInfo the sums of the
// inlaid ones.
#include "data/equipment/gem_rules.h"
#include "data/equipment/gems.h"
#include "data/heroes/skill_texts.h"
#include "engine/ui/scroll.h"
#include "tables/item_tables.h"
#include "tables/skill_tables.h"
#include "ui/framework/screen.h"
#include "ui/screens/equipment/equip_texts.h"
#include "ui/screens/equipment/gem_icon.h"
#include "ui/widgets/fill.h"
#include "util/text.h"

using Utils::Text::GetLanguageText;

struct DataUIGemHandbook {};
using ControllerUIGemHandbook = EmptyController<DataUIGemHandbook>;

class UIGemHandbook : public UIDisplay<DataUIGemHandbook> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }
  void OnClickPart(int32_t idx);
  void OnChooseKind();
  void UpdateView();

  Ref<engine::Dropdown> kind;     // ordinary gems or hero gems
  Ref<engine::Dropdown> quality;  // of ordinary gems
  Ref<Label> titleText;
  Prefab item;  // a GemSocketView
  Ref<Object> itemRoot, emptyText;
  DESCRIBE(kind, quality, titleText, item, itemRoot, emptyText)
  ACTIONS(OnClickPart, OnChooseKind, UpdateView)

 private:
  bool ShowsHeroGems() const { return kind->Value() == 1; }

  int32_t curPart = 1;
};
SCREEN(UIGemHandbook);

struct DataUIEquipGemInfo {};
using ControllerUIEquipGemInfo = EmptyController<DataUIEquipGemInfo>;

class UIEquipGemInfo : public UIDisplay<DataUIEquipGemInfo> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }

  Prefab itemTemplate;  // a label
  Ref<Object> itemRoot, noTips;
  DESCRIBE(itemTemplate, itemRoot, noTips)
};
SCREEN(UIEquipGemInfo);

struct DataUIGemInfo {};
using ControllerUIGemInfo = EmptyController<DataUIGemInfo>;

// Has no content of its own.
class UIGemInfo : public UIDisplay<DataUIGemInfo> {
 public:
  void OnClickBackGround() override { CloseSelf(); }
  DESCRIBE()
};
SCREEN(UIGemInfo);

namespace {

constexpr int32_t kListedInHandbook = 2;  // DRItem::IsShow
constexpr int32_t kBestGemQuality = 6;

struct EffectSum {
  std::string recipe;
  float p1 = 0, p2 = 0, p3 = 0;
};

}  // namespace

void UIGemHandbook::OnInitDisplay() {
  kind->SetOptions({GetLanguageText("GemHandbook_2"), GetLanguageText("GemHandbook_1")});
  StringList qualities;
  for (int32_t each = 1; each <= kBestGemQuality; ++each)
    qualities.push_back(GetLanguageText("Quality_" + std::to_string(each)));
  quality->SetOptions(qualities);
  UpdateView();
}

void UIGemHandbook::OnClickPart(int32_t idx) {
  curPart = idx + 1;
  UpdateView();
}

void UIGemHandbook::OnChooseKind() {
  SetObjActive(quality, !ShowsHeroGems());
  UpdateView();
}

void UIGemHandbook::UpdateView() {
  SetText(titleText, "GemPart_" + std::to_string(curPart));
  auto gems = Utils::Table::FindItems<DRItem>([&](const DRItem& gem) {
    const bool for_heroes = !gem.Role.empty();
    return IsGem(gem) && gem.IsShow == kListedInHandbook && gem.Part == curPart &&
           for_heroes == ShowsHeroGems() && (for_heroes || gem.Quality == quality->Value() + 1);
  });
  std::ranges::sort(gems, std::greater(), [](const DRItem* gem) { return std::pair(gem->Quality, gem->Id); });
  FillFrom<GemSocketView>(*itemRoot, item, gems,
                          [](auto& line, const DRItem* gem) { line.SetupView(gem->Id); });
  emptyText->SetActive(gems.empty());
  itemRoot->FindAbove<engine::ScrollArea>()->SetPlace({0, 1});
}

void UIEquipGemInfo::OnInitDisplay() {
  engine::OrderedMap<int32_t, EffectSum> sums;  // by skill type
  for (int32_t id : Global<Gems>().GetAllGemSkills()) {
    const auto skill = Utils::Table::Load<DRSkillValue>(id);
    if (!skill) continue;
    EffectSum& sum = sums[skill->Type];
    sum = {skill->Desc, sum.p1 + skill->Param1, sum.p2 + skill->Param2, sum.p3 + skill->Param3};
  }
  noTips->SetActive(sums.empty());
  FillFrom<Label>(*itemRoot, itemTemplate, sums, [](Label& line, const auto& entry) {
    const EffectSum& sum = entry.second;
    line.text = Utils::Game::GetFormatDescString(sum.recipe, sum.p1, sum.p2, sum.p3);
  });
}
