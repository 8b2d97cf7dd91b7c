/*
 * Builds the handbook's pages from queued creation steps. The first ShowPage runs InitData, which
 * reads tables and player data at once but only queues closures; Update then runs them over the
 * following frames. They must run in order, because a heading's closure sets last_section_ and the
 * small cells after it are created in that section's grid. Entry pages choose their rows by type
 * and subtype, bond pages take the current bonds of a kind.
 */
#include "ui/screens/handbook/handbook_pages.h"

#include "data/handbook/bonds.h"
#include "data/handbook/handbooks.h"
#include "inventory.pb.h"
#include "platform/analytics.h"
#include "tables/function_unlock_tables.h"
#include "ui/screens/handbook/handbook_bond.h"
#include "ui/screens/handbook/handbook_entry.h"
#include "ui/screens/handbook/handbook_info.h"
#include "util/collections.h"
#include "util/text.h"

REGISTER(HandbookItemInfo);
REGISTER(HandBookMonsterPage);
REGISTER(HandBookSkillPage);
REGISTER(HandBookHeroPage);
REGISTER(HandBookEquipPage);

using namespace Const::TableDefine;

void HandBookBasePage::ShowPage() {
  object().SetActive(true);
  scrollRect->SetPlace({0, 1});
  // The old value is false just once, so cells are queued a single time. Later shows keep them,
  // and they follow the player's data through their own listeners.
  if (!std::exchange(queued_, true)) InitData();
}

void HandBookBasePage::Update() {
  // With 12 steps waiting and onceCreate at 5, three frames run 5, 5 and 2 of them. A heading
  // counts as a step like a cell.
  for (int made = 0; made < onceCreate && !waiting_.empty(); ++made) {
    // The step runs in place and is removed afterwards, so that its captures live until it is
    // done.
    waiting_.front()();
    waiting_.pop_front();
  }
}

void HandBookBasePage::QueueSection(std::string titleKey, std::string count) {
  // Title and count are captured by copy, since the closure runs after this call has returned.
  Queue([this, titleKey, count] {
    last_section_ = &section.New(root.Get()).Get<HandbookItemInfo>();
    SetText(last_section_->title, titleKey);
    SetTextEx(last_section_->unlockNum, count);
  });
}

void HandBookEntryPage::QueueEntries(HandbookType type, std::initializer_list<Section> sections) {
  for (const Section& part : sections) {
    std::vector<Row<DRGuideList>> listed;
    int all = 0, collected = 0;
    for (const DRGuideList* row : Utils::Table::Group(&DRGuideList::Type, int32_t(type))) {
      if (!row->IsShow || HandbookSubType(row->SubType) != part.kind) continue;
      // The total counts rows for which the player has no unit, although these get no cell. Of 10
      // visible rows, 8 with a unit and 3 of those with progress, 8 cells appear under a heading
      // with 3 of 10.
      ++all;
      const auto unit = Global<Handbooks>().UnitOf(*row);
      if (unit) listed.emplace_back(row);
      if (unit && unit->progress() > 0) ++collected;
    }
    if (listed.empty()) continue;
    // A stable sort keeps rows of equal weight in table order.
    Utils::Collections::StableSort(listed, [](Row<DRGuideList> row) { return row->SortWeight; });
    QueueSection(part.title, Utils::Text::GetLanguageText("Handbook_Collected", collected, all));
    for (Row<DRGuideList> row : listed)
      Queue([this, row] {
        auto& made = NewCell().Get<HandbookItemPrefab>();
        // The cell's DESCRIBE list leaves unitInfo out, so the page has to hand over its panel
        // here.
        made.unitInfo = unitInfo;
        made.SetData(row);
      });
  }
}

void HandBookMonsterPage::InitData() {
  QueueEntries(HandbookType::Monster,
               {{HandbookSubType::SuperWeaponSkillOrNormalMonster, "Handbook_NormalMonster"},
                {HandbookSubType::PassSkillOrEliteMonster, "Handbook_EliteMonster"},
                {HandbookSubType::WeaponSkillOrLordMonster, "Handbook_LordMonster"}});
}

void HandBookSkillPage::InitData() {
  QueueEntries(HandbookType::Skill,
               {{HandbookSubType::WeaponSkillOrLordMonster, "Handbook_WeaponSkill"},
                {HandbookSubType::PassSkillOrEliteMonster, "Handbook_PassSkill"},
                {HandbookSubType::SuperWeaponSkillOrNormalMonster, "Handbook_SuperWeaponSkill"}});
}

void HandBookBaseExPage::PushData(HandbookExType kind, const char* titleKey) {
  const auto rows = Global<Bonds>().CurrentBonds(kind);
  // A kind without bonds gets no heading either.
  if (!rows.empty()) QueueSection(titleKey);
  for (Row<DRGuideListEx> row : rows) Queue([this, row] { Create(*row); });
}

// A single cell goes into the grid of the last section and shows the row's first target. A panel
// is placed directly under the page's root, after the heading.
void HandBookBaseExPage::Create(const DRGuideListEx& row) {
  constexpr int32_t kSingleCell = 1;  // DRGuideListEx::Type
  if (row.Type == kSingleCell) return NewCell().Get<HandBookItemExPrefab>().SetData(&row, 0);
  auto& panel = bondPrefab.New(root.Get()).Get<HandBookBondPrefab>();
  panel.SetData(&row);
  panel.OnExpand = {this, [this](HandBookBondPrefab* opened) {
                      // The comparison matters when a panel is folded and opened again: it is
                      // still the remembered one and must not be folded by its own opening.
                      if (expanded_ && expanded_.Get() != opened) expanded_->HideEffect();
                      expanded_ = opened;
                    }};
}

void HandBookHeroPage::ShowPage() {
  HandBookBasePage::ShowPage();
  // Sent on each show, unlike the cells, which are queued on the first.
  ChannelLogic::SendShuShuPageEvent("11-5");
}

void HandBookHeroPage::InitData() {
  PushData(HandbookExType::Skin, "Handbook_RoleSkin");
  PushData(HandbookExType::HeroBond, "Handbook_RoleBond");
}

void HandBookEquipPage::ShowPage() {
  HandBookBasePage::ShowPage();
  ChannelLogic::SendShuShuPageEvent("11-6");
}

void HandBookEquipPage::InitData() {
  constexpr std::pair<HandbookExType, const char*> kKinds[] = {
      {HandbookExType::EquipBond, "Handbook_EquipBond"},
      {HandbookExType::AccBond, "Handbook_RelicBond"},
      {HandbookExType::PetBond, "Handbook_PetBond"},
      {HandbookExType::ChipBond, "Handbook_ChipBond"}};
  // A kind that is not open adds neither heading nor panels.
  for (const auto& [kind, title] : kKinds)
    if (Bonds::IsOpen(kind)) PushData(kind, title);
}
