#include "ui/screens/common/common_info.h"

#include "data/heroes/skill_texts.h"
#include "data/idle/patrol_income.h"
#include "data/levels/level_preview.h"
#include "engine/core/text.h"
#include "engine/ui/layout.h"
#include "tables/accessory_tables.h"
#include "tables/enemy_tables.h"
#include "tables/guild_tables.h"
#include "tables/item_tables.h"
#include "tables/level_tables.h"
#include "tables/pet_tables.h"
#include "tables/war_machine_tables.h"
#include "tables/weapon_tables.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/screen.h"
#include "ui/screens/machines/chip_card.h"
#include "ui/widgets/fill.h"
#include "ui/widgets/item_look.h"
#include "util/text.h"

using Const::TableDefine::InfoType;
using Parameter = Utils::UIParameter::UICommonInfo;
using Utils::Text::GetLanguageText;

struct DataUICommonInfo : Parameter {};
using ControllerUICommonInfo = CopyController<DataUICommonInfo, Parameter>;

// A tap on a cell of the contents asks for this screen again, with that cell as the anchor; the contents
// stay.
class UICommonInfo : public UIDisplay<DataUICommonInfo> {
 public:
  void OnRefreshView(const std::any&) override;
  void OnClickBackGround() override { CloseSelf(); }
  bool IsEnableUpdateEveryFrame() override { return true; }
  void OnUpdateEveryFrame(float) override {
    const Vec2 canvas = App::State<engine::Screen>().Canvas();
    if (std::exchange(canvas_, canvas) != canvas) OnRefreshView({});  // a folded phone moves the anchor
  }

  Ref<Object> item, Arrow;
  Ref<Label> itemname, itemdesc;
  Ref<Object> box, BoxArrow, cells;
  Prefab cell;
  DESCRIBE(item, Arrow, itemname, itemdesc, box, BoxArrow, cells, cell)

 private:
  void UpdateIteminfo();
  void UpdateBoxinfo();
  void PointAtAnchor(Object& panel, Object& arrow);

  Vec2 canvas_ = App::State<engine::Screen>().Canvas();
};
SCREEN(UICommonInfo, [] { return Parameter{.goods = 203001}; });

namespace {

constexpr float kPopTime = 0.1f;
constexpr float kArrowRoom = 20;  // between the anchor and the panel
constexpr float kEdgeRoom = 12;   // between the panel and the screen's edge
constexpr size_t kMostColumns = 5;

struct Explanation {
  std::string name, desc;  // in the player's language
};

Explanation FromKeys(const std::string& name, const std::string& desc) {
  return {name.empty() ? "" : GetLanguageText(name), desc.empty() ? "" : GetLanguageText(desc)};
}

Explanation ExplainItem(const DRItem& item) {
  Explanation text = FromKeys(item.Name, item.Desc);
  if (item.Type == int32_t(Const::TableDefine::ItemType::IdleGold))
    text.desc = GetLanguageText(item.Desc, PatrolIncome());
  text.desc = engine::Replace(text.desc, "/n", "\n");
  return text;
}

Explanation ExplainModule(const DRWarChip& module) {
  const auto effect = [](const char* key, int32_t skill) {
    return "\n" + GetLanguageText(key, Utils::Game::GetSkillValueDescString(skill));
  };
  return {GetLanguageText(module.Name),
          GetLanguageText("Machine_ModuleTip", GetLanguageText(ChipPartKey(module.Part))) +
              effect("UIPetChip_Text_6", module.SetEffect_1) +
              effect("UIPetChip_Text_7", module.SetEffect_2)};
}

Explanation Explain(const Parameter& p) {
  if (p.itemtable) return ExplainItem(*p.itemtable);
  if (const auto rule = p.bufftable)
    return {Utils::Text::GetLanguageText(rule->Name), Utils::Game::LevelRuleText(*rule)};
  if (p.weapontable) return FromKeys(p.weapontable->Name, Utils::Game::WeaponDescKey(*p.weapontable));
  if (p.petefftable) return FromKeys(p.petefftable->Name, p.petefftable->Desc);
  if (p.chiptable) return FromKeys(p.chiptable->SkillName, p.chiptable->SkillDesc);
  if (p.enemy) return FromKeys(p.enemy->name, p.enemy->desc);
  if (p.bossEffect_table) return FromKeys("GuildBossBuff_Title", p.bossEffect_table->Desc);
  if (const auto item = Utils::Table::Load<DRItem>(p.goods)) return ExplainItem(*item);
  if (const auto module = Utils::Table::Load<DRWarChip>(p.goods)) return ExplainModule(*module);
  const ItemLook look = LookOf(p.goods);
  return FromKeys(look.name, look.desc);
}

// A list that glides on would carry the anchor away from under the tip.
void StopScrolling(const Object& anchor) {
  if (auto* area = anchor.FindAbove<engine::ScrollArea>()) area->Stop();
  if (auto* list = anchor.FindAbove<engine::ListView>()) list->Stop();
}

}  // namespace

void UICommonInfo::OnRefreshView(const std::any&) {
  if (DisplayData->item) StopScrolling(*DisplayData->item);
  DisplayData->type == InfoType::box ? UpdateBoxinfo() : UpdateIteminfo();
}

void UICommonInfo::UpdateIteminfo() {
  const Explanation text = Explain(*DisplayData);
  SetTextEx(itemname, text.name);
  SetTextEx(itemdesc, text.desc);
  SetObjActive(itemdesc, !text.desc.empty());
  item->SetLocalScale(1);
  PointAtAnchor(*item, *Arrow);
  item->SetLocalScale(0);
  engine::TweenScale(*item, {1, 1}, kPopTime, {.real_time = true, .key = "pop"});
}

void UICommonInfo::UpdateBoxinfo() {
  FillFrom<ItemCommonPrefab>(*cells, cell, ItemModels(DisplayData->infolist),
                             [](auto& made, auto& model) { made.SetModel(model); });
  auto& grid = cells->Get<engine::GridLayout>();
  grid.columns = int(std::clamp<size_t>(DisplayData->infolist.size(), 1, kMostColumns));
  const float width = float(grid.columns) * (cell.root->Size().x + grid.spacing.x) - grid.spacing.x;
  engine::SetLength(*box, true, width + grid.padding.left + grid.padding.right);
  PointAtAnchor(*box, *BoxArrow);
}

// Above the anchor, or below it when there is no room; always whole on the screen.
void UICommonInfo::PointAtAnchor(Object& panel, Object& arrow) {
  panel.SetActive(true);
  engine::LayOutNow(panel);
  arrow.SetActive(bool(DisplayData->item));
  if (!DisplayData->item) return panel.SetPosition({});

  const Rect anchor = DisplayData->item->WorldRect();
  const Vec2 half = panel.Size() / 2;
  const Vec2 most = App::State<engine::Scene>().interface().Size() / 2 - half - Vec2{kEdgeRoom, kEdgeRoom};
  const float distance = anchor.size.y / 2 + kArrowRoom + half.y;
  const float side = anchor.mid.y + distance <= most.y ? 1 : -1;
  const Vec2 middle{std::max(-most.x, std::min(anchor.mid.x, most.x)), anchor.mid.y + side * distance};
  panel.SetPosition(middle);
  arrow.SetPosition({anchor.mid.x, middle.y - side * half.y});
  arrow.SetLocalAngle(side > 0 ? 0 : 180);
}
