/*
 * Shows the rewards of a hero's proficiency tiers as a list, and his way to the next tier as a
 * bar. SetData stores the table row and calls Redraw, which reads the hero's record afresh, finds
 * the tier he has reached and gives each cell its state and a callback. A tap on a cell's button
 * runs through that callback to OnReceive, which sends the claim and leaves the redraw to whoever
 * calls Redraw.
 */
#include "ui/screens/heroes/role_proficiency_info.h"

#include "data/heroes/hero_actions.h"
#include "data/heroes/hero_values.h"
#include "data/heroes/heroes.h"
#include "framework/loading/material_cache.h"
#include "inventory.pb.h"
#include "tables/hero_tables.h"
#include "tables/parts.h"
#include "ui/framework/item_info.h"
#include "ui/widgets/item_look.h"
#include "util/short_text.h"
#include "util/text.h"

REGISTER(RoleProficiencyInfo);

namespace {

void ShowTier(Image& icon, const Ref<Label>& name, int32_t tier) {
  // Tiers count from 0, and -1 means that none is reached yet. The pictures start with the one for
  // -1, so tier 2 takes picture 3.
  SetPicture(icon, SharedPictures().RoleProList, tier + 1);
  SetTextEx(name, Heroes::GetRoleProficencyName(tier));
}

}  // namespace

struct ProficiencyItemModel {
  int32_t index = 0;
  ItemCount reward;
  bool reached = false, received = false;
  Action<int32_t> OnReceive;
};

class ProficiencyItemPrefab : public OSAItem<ProficiencyItemModel> {
 public:
  void UpdateViews() override {
    ShowTier(*proIcon, profTxt, data->index);
    SetItemIcon(rewardIcon, data->reward.Item);
    SetTextEx(rewardNum, Utils::Text::Times(data->reward.Count));
    rewardNum->color = data->reached ? reachedColor : aheadColor;
    SetObjActive(receiveBtn, data->reached && !data->received);
    SetObjActive(receivedTxt, data->reached && data->received);
  }
  void OnReceiveBtn() { data->OnReceive(data->index); }
  void OnClickReward() { Utils::UI::OpenItemInfo(data->reward.Item, rewardIcon->object()); }

  Ref<Label> profTxt, rewardNum;
  Ref<Image> rewardIcon, proIcon;
  Ref<Object> receiveBtn, receivedTxt;
  engine::Color aheadColor, reachedColor;
  DESCRIBE(profTxt, rewardNum, rewardIcon, proIcon, receiveBtn, receivedTxt, aheadColor, reachedColor)
  ACTIONS(OnReceiveBtn, OnClickReward)
};
CELL(ProficiencyItemModel, ProficiencyItemPrefab);

void RoleProficiencyInfo::SetData(Row<DRRole> table) {
  curTable = table;
  Show();
  Redraw();
}

void RoleProficiencyInfo::Redraw() {
  const auto hero = Global<Heroes>().GetRole(curTable->Id);
  const int32_t reached = ProficiencyTierOf(*hero);
  std::vector<ProficiencyItemModel> cells;
  for (const auto& [threshold, reward] : ReadParts<ItemCount>(*curTable, &DRRole::Proficiency)) {
    // The position in the table is the tier's number. The hero's list of received rewards holds
    // the same number, and OnReceive sends it.
    const auto tier = int32_t(cells.size());
    const bool received = hero->proficiency_reward().contains(tier);
    cells.push_back({tier, received ? reward : ArrivingPrize(reward), tier <= reached, received,
                     Action<int32_t>(this, &RoleProficiencyInfo::OnReceive)});
  }
  // Without this check an empty table at tier -1 would count as the top, with 0 points needed, and
  // the bar would divide 0 by 0.
  if (!cells.empty()) ShowProgress(hero->proficiency(), reached);
  itemlist->SetItems(std::move(cells));
}

void RoleProficiencyInfo::ShowProgress(int32_t points, int32_t tier) {
  const auto& tiers = curTable->Proficiency;
  const bool top = tier + 1 == std::ssize(tiers);
  const int32_t from = tier < 0 ? 0 : tiers.At(size_t(tier)).first;
  // With thresholds 100, 300 and 600, a hero at tier 1 with 350 points shows 50 of 300. At the top
  // there is no next entry to read, so the bar is full and shows 600 of 600.
  const int32_t needed = top ? from : tiers.At(size_t(tier + 1)).first - from;
  const int32_t gained = top ? needed : points - from;
  slider->SetValue(float(gained) / float(needed));
  SetTextEx(progress, Utils::String::Fraction(gained, needed));
  SetObjActive(curObj, !top);
  SetObjActive(nextObj, !top);
  ShowTier(*curIcon, curProf, tier);
  ShowTier(*nextIcon, nextProf, top ? tier : tier + 1);
}

Task<> RoleProficiencyInfo::OnReceive(int32_t tier) {
  co_await SendHeroAction(proto::inventory::ROLE_PROFICIENCY, curTable->Id, tier);
}
