#include "ui/screens/common/check_content.h"

#include "engine/core/text.h"
#include "framework/enumerations/items.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/screen.h"
#include "ui/widgets/fill.h"
#include "ui/widgets/item_look.h"
#include "util/item_kind.h"
#include "util/quality.h"
#include "util/text.h"

using Parameter = Utils::UIParameter::UICheckContent;

struct DataUICheckContent : Parameter {};
using ControllerUICheckContent = CopyController<DataUICheckContent, Parameter>;

void OpenDrawContents(int32_t drop) {
  if (const auto pool = GetDrawCardsData(drop))
    Utils::UI::OpenUI("UICheckContent", Parameter{pool->itemlist, pool->probility, pool->titleDic});
}

// One group. Its title, marker and colour are those of its last reward.
class UIContentPrefab : public ComponentBase {
 public:
  void InitInfo(const IntMap& goods, float chance, const std::string& title, int32_t groupQuality);

  Ref<Label> quality, Probility;
  Ref<Image> sobj;  // marks special pieces, and the rank of heroes
  Ref<Image> bgImg;
  Ref<Object> root;
  Prefab buildobj;
  std::vector<Sprite> bgSprite;    // by quality - 1
  std::vector<Sprite> bgSpriteSS;  // for heroes: any lower quality, then qualities 4, 5 and 6
  DESCRIBE(quality, Probility, sobj, bgImg, root, buildobj, bgSprite, bgSpriteSS)
};
REGISTER(UIContentPrefab);

class UICheckContent : public UIDisplay<DataUICheckContent> {
 public:
  void OnRefreshView(const std::any&) override;
  void OnClickBackGround() override { CloseSelf(); }

  Ref<Object> root;
  Prefab group;
  DESCRIBE(root, group)
};
SCREEN(UICheckContent, [] {
  return Parameter{
      .equiplist = {{4, {{301104, 1}, {301204, 1}}},
                    {3, {{501002, 1}}},
                    {2, {{213001, 5}, {213002, 5}, {213003, 5}, {213004, 5}, {213005, 5}, {204001, 500}}}},
      .probility = {0.0375f, 0.2f, 0.7625f}};
});

void UIContentPrefab::InitInfo(const IntMap& goods, float chance, const std::string& title,
                               int32_t groupQuality) {
  constexpr int32_t kLastPlainRank = 3, kBestRank = 6;
  SetText(Probility, "NormalRuleDetails_Title",
          engine::ToText(std::nearbyint(double(chance) * 10'000) / 100));

  ItemLook last{.quality = groupQuality};
  bool hero = false;
  FillFrom<ItemCommonPrefab>(*root, buildobj, goods, [&](ItemCommonPrefab& made, auto& entry) {
    made.RefreshData(entry.first, entry.second);
    if (ItemLook look = LookOf(entry.first); look.row) last = std::move(look);
    hero |= Utils::Game::GetItemType(entry.first) == Const::TableDefine::TableType::Role;
  });

  SetTextEx(quality, title.empty()
                         ? Utils::GetQualityName(last.quality, last.qualityLevel, Utils::kQualityName)
                         : Utils::GetQualityName(last.quality, 0, Utils::kColoredText,
                                                 Utils::Text::GetLanguageText(title)));
  SetObjActive(quality, !hero);
  SetObjActive(sobj, hero || last.special);
  const bool ranked = last.quality > kLastPlainRank && last.quality <= kBestRank;
  if (hero) SetPicture(*sobj, bgSpriteSS, ranked ? last.quality - kLastPlainRank : 0);
  SetPicture(*bgImg, bgSprite, last.quality - 1);
}

void UICheckContent::OnRefreshView(const std::any&) {
  const Parameter& odds = *DisplayData;
  size_t index = 0;
  FillFrom<UIContentPrefab>(*root, group, odds.equiplist, [&](UIContentPrefab& made, auto& entry) {
    const float chance = index < odds.probility.size() ? odds.probility[index++] : 0;
    made.InitInfo(entry.second, chance, odds.titleDic.Get(entry.first), entry.first);
  });
}
