#include "ui/screens/activities/draw_tips.h"

#include "engine/core/text.h"
#include "engine/ui/layout.h"
#include "ui/widgets/item_look.h"
#include "util/short_text.h"

// One prize and its chance.
class DrawProbaItem : public Component {
 public:
  void InitData(size_t index, const DrawProbabilityData& data);

  Ref<Object> MarkNode;  // shades every second row
  Ref<Image> ItemIcon;
  Ref<Label> ItemName, DrawProba, ItemNum;
  DESCRIBE(MarkNode, ItemIcon, ItemName, DrawProba, ItemNum)
};
REGISTER(DrawProbaItem);

// A titled group of prizes.
class DrawProbaTemp : public Component {
 public:
  void InitData(const DrawProbabilityItem& group);

  Prefab ProbaItem;
  Ref<Object> ProbaItemParent;
  Ref<Label> ItemTitle;
  DESCRIBE(ProbaItem, ProbaItemParent, ItemTitle)
};
REGISTER(DrawProbaTemp);
REGISTER(DrawTipsPages);

struct DataUIDrawActivityTips {};
using ControllerUIDrawActivityTips = EmptyController<DataUIDrawActivityTips>;

class UIDrawActivityTips : public UIDisplay<DataUIDrawActivityTips> {
 public:
  void OnRefreshView(const std::any&) override { pages->Show(DrawDetails()); }
  void OnClickBackGround() override { CloseSelf(); }

  Ref<DrawTipsPages> pages;
  DESCRIBE(pages)
};
SCREEN(UIDrawActivityTips);

namespace {

void FillRows(Object& parent, const Prefab& row, const std::vector<DrawProbabilityData>& prizes) {
  parent.DestroyChildren();
  for (size_t i = 0; i < prizes.size(); ++i) row.New(&parent).Get<DrawProbaItem>().InitData(i, prizes[i]);
}

}  // namespace

void DrawProbaItem::InitData(size_t index, const DrawProbabilityData& data) {
  const bool known = data.ItemID > 0;
  if (known) SetItemIcon(ItemIcon, data.ItemID);
  SetText(ItemName, known ? LookOf(data.ItemID).name : "UIWheelDraw_12");
  SetTextEx(ItemNum, known ? Utils::Text::Times(data.Num) : "");
  SetTextEx(DrawProba, engine::ToText(data.Proba * 100, 2) + "%");
  SetObjActive(MarkNode, index % 2 == 0);
}

void DrawProbaTemp::InitData(const DrawProbabilityItem& group) {
  SetTextEx(ItemTitle, group.title);
  FillRows(*ProbaItemParent, ProbaItem, group.datas);
}

void DrawTipsPages::Show(const DrawActivityDetails& details) {
  SetText(Desc_Text, details.ActivityDescKey);
  FillRows(*ProbaItemParent, ProbaItem, details.datas);
  for (const DrawProbabilityItem& group : details.Items)
    if (!group.datas.empty()) ProbaTemp.New(ProbaItemParent.Get()).Get<DrawProbaTemp>().InitData(group);
  if (tabs->Current() == Tabs::kNone)
    tabs->SetTabs({{Desc, "Activity_DrawRules"}, {Proba, "Activity_DrawOdds"}},
                  {this, &DrawTipsPages::ShowPage});
}

void DrawTipsPages::ShowPage(int32_t page) {
  SetObjActive(DescNode, page == Desc);
  SetObjActive(ProbaNode, page == Proba);
  engine::LayOutNow(*ProbaItemParent);
}
