#include "ui/screens/walls/wall_lord.h"

#include "data/core/server_connection.h"
#include "data/heroes/skill_texts.h"
#include "data/player/price.h"
#include "data/player/red_dots.h"
#include "data/player/wallet.h"
#include "data/walls/wall_lords.h"
#include "data/walls/wall_rules.h"
#include "framework/tips.h"
#include "inventory.pb.h"
#include "platform/analytics.h"
#include "tables/accessory_tables.h"
#include "tables/skill_tables.h"
#include "ui/screens/walls/wall_lord_screens.h"
#include "ui/widgets/fill.h"
#include "util/busy_scope.h"
#include "util/short_text.h"
#include "util/text.h"

REGISTER(WallLord);

using Utils::Text::GetLanguageText;

namespace {

int32_t FieldedLord() {
  const auto lord = Global<WallLords>().GetBattleWallLord();
  return lord ? lord->id() : 0;
}

}  // namespace

void WallLord::CpnAwake() {
  Global<ServerConnection>().Renewed.Add(Owner(*this), [this] {
    if (object().ActiveInTree()) RefreshLordData();
  });
  Global<Wallet>().ItemChangeUpdate.Add(this, &WallLord::FollowBag);
}

void WallLord::FollowBag() {
  for (auto* card : LordTempParent->AllBelow<WallLordItem>()) card->ShowDot();
  if (LastLord) UpdateSelectItem(*LastLord->lordTable);
}

void WallLord::InitData() { Rebuild(FieldedLord()); }

// All cards, since the lords pay with the same items.
void WallLord::RefreshLordData() {
  Rebuild(*Global<WallLords>().CurChooseLordID);
  UpdateRedHot(RedDotType::WallLord);
}

void WallLord::Rebuild(int32_t selected) {
  const int32_t fielded = FieldedLord();
  Ref<WallLordItem> chosen;
  LastLord = nullptr;
  FillFrom<WallLordItem>(*LordTempParent, LordTemp, Utils::Table::LoadAll<DRCityLord>(),
                         [&](WallLordItem& card, const DRCityLord& lord) {
                           card.InitData(&lord, lord.Id == fielded, {this, &WallLord::ClickLord});
                           if (!chosen || lord.Id == selected) chosen = &card;
                         });
  if (chosen) chosen->OnClickItem();
}

void WallLord::ClickLord(WallLordItem* item) {
  if (item == LastLord.Get()) return;
  if (LastLord) LastLord->SetSelectNodeVisible(false);
  LastLord = item;
  item->SetSelectNodeVisible(true);
  UpdateSelectItem(*item->lordTable);
  OnShowLord(item->lordTable);
}

void WallLord::UpdateSelectItem(const DRCityLord& lord) {
  auto& lords = Global<WallLords>();
  *lords.CurChooseLordID = lord.Id;
  const auto owned = lords.GetTargetWallLord(lord.Id);
  const bool active = owned && owned->isactive();
  const int32_t level = owned ? owned->classlevel() : 1;
  ActiveButton->SetActive(!owned);
  BattleButton->SetActive(active && !owned->isbattle());
  UpClassButton->SetActive(active && level < std::ssize(lord.CityLordSkill));
  ActiveRed->SetActive(lords.CanRaise(lord));
  UpClassRed->SetActive(lords.CanRaise(lord));

  SetText(LordName, lord.Name);
  SetText(OrderText, owned ? "Lord_Lock" : "Lord_Unlock", level);
  SetText(LordClassDesc, "Lord_SkillLevel_1", level, LordClassText(lord, level));
  SetObjActive(LordSkillDesc, level > 1);
  SetText(LordSkillDesc, "Wall_LordInAll", GetLordCurClassLevelDesc(lord, level));
  SetObjActive(cost, !owned);
  if (const auto price = LordClassPrice(lord, 1); price && !price->empty())
    cost->SetData(price->begin()->first, price->begin()->second);
}

std::string WallLord::GetLordCurClassLevelDesc(const DRCityLord& table, int32_t Level) {
  engine::OrderedMap<std::string, float> sums;  // by the recipe of the description
  for (int32_t id : LordSkills(table, Level))
    if (const auto skill = Utils::Table::Load<DRSkillValue>(id); skill && !skill->Desc.empty())
      sums.Add(skill->Desc, skill->Param1);
  std::string text;
  for (const auto& [recipe, sum] : sums)
    Utils::Text::AddToList(text, Utils::Game::GetFormatDescString(recipe, sum, 0));
  return text;
}

Task<> WallLord::OnClickActive() {
  if (busy_ || !LastLord) co_return;
  const BusyScope busy(busy_);
  const Row<DRCityLord> lord = LastLord->lordTable;
  const auto price = LordClassPrice(*lord, 1);
  if (!price || !RequirePrice(*price)) co_return;
  const bool activated = co_await Global<WallLords>().RpcWallLordActve(lord->Id);
  if (!activated) co_return;
  activated_.Mark();
  RefreshLordData();
  Utils::UI::OpenUITips("UICityLord_Tips_1", true);
  ChannelLogic::SendShuShuEvent("castellan_get", {{"castellan_id", std::to_string(lord->Id)},
                                                  {"castellan", GetLanguageText(lord->Name)}});
}

Task<> WallLord::OnClickBattle() {
  if (busy_ || activated_ || !LastLord) co_return;
  const BusyScope busy(busy_);
  const Row<DRCityLord> lord = LastLord->lordTable;
  const bool fielded = co_await Global<WallLords>().RpcWallLordbattle(lord->Id);
  if (!fielded) co_return;
  InitData();
  const std::string skills =
      GetLordCurClassLevelDesc(*lord, Global<WallLords>().GetTargetWallLord(lord->Id)->classlevel());
  const std::string news = GetLanguageText("CityLord_BattleSuccess", GetLanguageText(lord->Name));
  Utils::UI::OpenUITips(skills.empty() ? news : news + "\n" + skills, false);
}

void WallLord::OnClickUpClass() {
  if (activated_) return;
  Utils::UI::OpenUI("UIWallLordClassLevel",
                    Utils::UIParameter::UIWallLordClass{*Global<WallLords>().CurChooseLordID,
                                                        {this, &WallLord::RefreshLordData}});
}

void WallLord::OnClickLordSkillList() { Utils::UI::OpenUI("UIWallLordRankList"); }
