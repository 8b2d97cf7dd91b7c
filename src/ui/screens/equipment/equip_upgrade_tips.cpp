#include "ui/screens/equipment/equip_upgrade_tips.h"

#include "data/player/wallet.h"
#include "ui/framework/screen.h"
#include "ui/widgets/effects.h"
#include "ui/widgets/fill.h"
#include "util/short_text.h"
#include "util/text.h"

namespace {

using OpenParam = Utils::UIParameter::UIEquipUpgradeTips;

}  // namespace

class UIEquipUpgradeTipsItem : public ComponentBase {
 public:
  void SetupView(const OpenParam::Item& item, OpenParam::PageType pageType);

  Ref<Label> equipName, curLv, nextLv;
  DESCRIBE(equipName, curLv, nextLv)
};
REGISTER(UIEquipUpgradeTipsItem);

struct DataUIEquipUpgradeTips : OpenParam {};
using ControllerUIEquipUpgradeTips = CopyController<DataUIEquipUpgradeTips, OpenParam>;

class UIEquipUpgradeTips : public UIDisplay<DataUIEquipUpgradeTips> {
 public:
  void OnRefreshView(const std::any&) override;
  void OnClickBackGround() override { CloseSelf(); }

  std::vector<Ref<Object>> titles;  // by page type
  Ref<Label> cur, next;
  Ref<Object> attri, fristLine, itemRoot;
  Prefab itemTemplate;
  Ref<engine::Animated> ani;
  DESCRIBE(titles, cur, next, attri, fristLine, itemRoot, itemTemplate, ani)
};
SCREEN(UIEquipUpgradeTips, [] {
  return OpenParam{"12", "15", OpenParam::PageType::UpgradeSuccess, true, false, {{"3", "4", "Helmet"}}};
});

void UIEquipUpgradeTipsItem::SetupView(const OpenParam::Item& item, OpenParam::PageType pageType) {
  const bool levels = pageType == OpenParam::PageType::UpgradeSuccess;
  const auto shown = [levels](const std::string& value) {
    return levels ? Utils::Text::LevelText(Utils::ConvertInt(value)) : value;
  };
  SetObjActive(equipName, levels || item.showLabel);
  SetTextEx(equipName, item.equipName);
  SetTextEx(curLv, shown(item.curLv));
  SetTextEx(nextLv, shown(item.nextLv));
}

void UIEquipUpgradeTips::OnRefreshView(const std::any&) {
  const OpenParam& shown = *DisplayData;
  ShowOnly(titles, int(shown.pageType));
  SetTextEx(cur, shown.cur);
  SetTextEx(next, shown.next);
  attri->SetActive(shown.showLabel);
  fristLine->SetActive(!shown.hideFristLine);
  FillFrom<UIEquipUpgradeTipsItem>(*itemRoot, itemTemplate, shown.infoList,
                                   [&](auto& line, auto& item) { line.SetupView(item, shown.pageType); });
  Global<Wallet>().RefreshWalle();
  Spawn(PlayOnce(ani));
}
