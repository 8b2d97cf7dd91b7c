#include "ui/screens/talents/talent_info.h"

#include "consts.pb.h"
#include "data/heroes/skill_texts.h"
#include "data/player/price.h"
#include "data/player/wallet.h"
#include "framework/constants.h"
#include "platform/analytics.h"
#include "tables/accessory_tables.h"
#include "tables/item_tables.h"
#include "ui/widgets/cost_material.h"
#include "ui/widgets/item_look.h"
#include "user.pb.h"

REGISTER(TalentInfo);

namespace {

constexpr float kKeyShift = -62;  // keeps the bubble of the outer pole on the screen
constexpr engine::Color kEnough{255, 255, 255}, kShort{255, 0, 0};

}  // namespace

void TalentInfo::InitInfo(const TalentIcon& icon) {
  icon_ = icon;
  const DREvolved& step = *icon.table;
  if (const auto talent = TalentOf(step, icon.key)) SetText(talentName, talent->Name);
  SetTextEx(talentDesc, Utils::Game::GetTalentDesc(step, icon.key));
  const bool next = Global<Talents>().IsNext(step, icon.key);
  btn->SetActive(next);
  SetObjActive(condition, !next);
  next ? ShowPrices() : ShowCondition();
  if (next && !icon.key && step.Id <= Const::GetTableConst(proto::consts::NormalTalentNoGoldId))
    ChannelLogic::GoogleEvent("adReward_show", {{"ad_name", "AdType_UnlockTalent"}});

  object().SetActive(true);
  Bg->SetPosition(icon.root->Position() + Vec2(icon.key ? kKeyShift : 0, icon.root->Size().y / 2));
  Bg->SetLocalScale(0);
  engine::TweenScale(*Bg, {1, 1}, InterTime, {.key = "open"});
}

void TalentInfo::ShowPrices() {
  const auto price =
      TalentPrice(*icon_.table, icon_.key ? TalentPurchase::KeyTalent : TalentPurchase::WithGold);
  for (const auto& [item, count] : price.value_or(Price())) {
    SetItemIcon(btnIcon, item);
    SetTextEx(costNum, std::to_string(count));
    costNum->color = CanPay(*price) ? kEnough : kShort;
  }
  adBtn->SetActive(!icon_.key && !icon_.table->EVOPoint.empty());
  for (const auto& [item, count] : icon_.table->EVOPoint) costCommon->SetData(item, count);
}

void TalentInfo::ShowCondition() {
  const auto& progress = *Global<Talents>().EvolveInfo;
  if (icon_.table->Id <= (icon_.key ? progress.special() : progress.commons()))
    SetText(condition, "Talent_Learned");
  else if (Global<Wallet>()->level < icon_.table->Level)
    SetText(condition, "Talent_NeedsLevel", icon_.table->Level);
  else if (icon_.key && icon_.table->Id > progress.commons())
    SetText(condition, "Talent_NeedsBeside");
  else
    SetText(condition, "Talent_NeedsEarlier");
}

void TalentInfo::OnCloseWindom() {
  if (!object().Active()) return;
  engine::TweenScale(*Bg, {0, 0}, InterTime, {.key = "open"}).Done([this] { object().SetActive(false); });
}

void TalentInfo::OnClickAdUnlockBtn() {
  if (CanPayOrToast(icon_.table->EVOPoint, "Tips_EquipMaterialNotEnough"))
    OnClickUnlock(TalentPurchase::WithMaterial);
}
