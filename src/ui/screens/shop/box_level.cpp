#include "ui/screens/shop/box_level.h"

#include "data/shop/shop.h"
#include "shop.pb.h"
#include "tables/pass_tables.h"
#include "ui/widgets/draw.h"
#include "util/short_text.h"
#include "util/text.h"

REGISTER(CheckShopBoxLevel);
REGISTER(ShopBoxInfo);

namespace {

constexpr int32_t kPercent = 100;  // of the table's chances, which count to 10000

// Only for types that have levels.
proto::shop::GachaBoxPrivilegeUint PrivilegeOf(int32_t type) {
  return GroupIn(*Global<Shop>().ShopInfo, PoolGroup(type)).gacha_box_privilege();
}

int32_t GiftsADay(const IntList& extraDraw) { return extraDraw.size() > 1 ? extraDraw[1] : 0; }

void ShowGift(const Ref<Label>& label, const std::string& key, const IntList& extraDraw, const IntMap& gift) {
  SetText(label, key, extraDraw.empty() ? 0 : extraDraw[0] / kPercent, gift.empty() ? 0 : gift.Last().second,
          GiftsADay(extraDraw));
}

void ShowGiftsLeft(const Ref<Label>& label, const IntList& extraDraw, int32_t used) {
  const int32_t left = std::max(0, GiftsADay(extraDraw) - used);
  SetText(label, "AdSkill_Count", left);
}

}  // namespace

void CheckShopBoxLevel::InitInfo(int32_t type) {
  curtype = type;
  const auto& levels = GetBoxPrivilegeList(type);
  if (levels.empty()) return Hide();
  Show();
  const auto own = PrivilegeOf(type);
  const int32_t reached = std::clamp(own.lv(), 1, int32_t(levels.size()));
  const DRBoxPrivilege& row = *levels[size_t(reached - 1)];
  ShowGiftsLeft(remainTimes, row.ExtraDraw, own.daily_times());
  ShowGiftsLeft(HighremainTimes, row.HighExtraDraw, own.high_daily_times());
  SetObjActive(HighremainTimes, PoolGroup(type) == PoolGroup::Equip);
  UpdatePage(reached);
}

void CheckShopBoxLevel::UpdatePage(int32_t shown) {
  const auto& levels = GetBoxPrivilegeList(curtype);
  if (shown < 1 || shown > std::ssize(levels)) return;
  curLevel = shown;
  SetTextEx(level, Utils::Text::LevelText(shown));
  const DRBoxPrivilege& row = *levels[size_t(shown - 1)];
  if (PoolGroup(curtype) == PoolGroup::Equip) {
    ShowGift(box1Tips, "MainUI_Shop_EquipBoxPrivilege1", row.ExtraDraw, row.ExtraItem);
    ShowGift(box2Tips, "MainUI_Shop_EquipBoxPrivilege1_1", row.HighExtraDraw, row.HighExtraItem);
  } else if (row.Desc.size() > 1) {
    ShowGift(box1Tips, row.Desc[0], row.ExtraDraw, row.ExtraItem);
    SetText(box2Tips, row.Desc[1], row.Bouns);
  }
}

void CheckShopBoxLevel::OnCloseBtn() {
  Global<Shop>().PopPrivilegePage = {};
  Hide();
}

void ShopBoxInfo::InitInfo(int32_t type) {
  if (curtype == 0) Global<Shop>().ShopInfo.Changed.Add(this, &ShopBoxInfo::Refresh);
  if (std::exchange(curtype, type) != type) seen_ = 0;
  Refresh();
}

void ShopBoxInfo::Refresh() {
  const auto& levels = GetBoxPrivilegeList(curtype);
  object().SetActive(!levels.empty());
  if (levels.empty()) return;
  const auto own = PrivilegeOf(curtype);
  const int32_t reached = std::max(own.lv(), 1);
  const bool top = reached >= std::ssize(levels);
  const int32_t needed = top ? 1 : std::max(levels[size_t(reached - 1)]->Exp, 1);
  SetTextEx(Level, std::to_string(reached));
  SetTextEx(progress, Utils::String::Fraction(own.exp(), needed));
  SetObjActive(progress, !top);
  slider->SetValue(top ? 1 : float(own.exp()) / float(needed));

  const int32_t before = std::exchange(seen_, own.lv());
  if (before == 0 || own.lv() <= before || top || PoolGroup(curtype) == PoolGroup::Chip) return;
  Global<Shop>().PopPrivilegePage = {this, &ShopBoxInfo::OpenBoxLevel};
  Spawn(OpenPrivilegeLevelTips(own.lv()));
}

// The screen that opens last lies on top, so the banner waits for the draw's result screen.
Task<> ShopBoxInfo::OpenPrivilegeLevelTips(int32_t level) {
  while (ClickLock::Held() || !App::State<engine::Forms>().Loading().empty()) co_await NextStep();
  Utils::UI::OpenUI("UIPrivilegeLevelUp", Utils::UIParameter::UIPrivilegeLevelUp{curtype, level}, "Top");
}

void ShopBoxInfo::OpenBoxLevel() {
  if (checkboxLevel) checkboxLevel->InitInfo(curtype);
}
