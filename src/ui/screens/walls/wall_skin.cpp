#include "ui/screens/walls/wall_skin.h"

#include "data/heroes/skill_texts.h"
#include "data/player/price.h"
#include "data/walls/walls.h"
#include "platform/analytics.h"
#include "tables/skill_tables.h"
#include "tables/wall_tables.h"
#include "ui/framework/visit.h"
#include "ui/screens/heroes/role_skill_tips.h"
#include "ui/widgets/cost_material.h"
#include "ui/widgets/fill.h"

REGISTER(WallSkinItem);
REGISTER(WallSkin);

using Utils::Table::Load;

namespace {

// The first level of the skill that comes with a kind of wall; null when it has none.
Row<DRSkillValue> SkillOf(const DRWall& wall) {
  const auto skill = Load<DRWallSkill>(wall.SkillId);
  return Load<DRSkillValue>(skill && !skill->SkillUpgrade.empty() ? skill->SkillUpgrade.begin()->second : 0);
}

}  // namespace

void WallSkinItem::InitData(Row<DRWall> wall, Action<> onClick) {
  dRWall = wall;
  on_click_ = std::move(onClick);
  SetText(WallName, wall->Name);
  SetPicture(*WallIcon, *wall, "Picture");
  LockNode->SetActive(!Global<Walls>().IsWallActive(wall->Id));
  dot->SetParam(wall->Id);
  dot->RedUpdate();
}

void WallSkin::InitData() {
  SkinItems.clear();
  int in_use = 0;
  FillFrom<WallSkinItem>(*SkinTempParent, SkinTemp, Utils::Table::LoadAll<DRWall>(),
                         [&](WallSkinItem& card, const DRWall& wall) {
                           const int index = int(SkinItems.size());
                           card.InitData(&wall, {this, [this, index] { OnWallSkinItem(index); }});
                           SkinItems.emplace_back(&card);
                           if (card.dRWall == Global<Walls>().wallModel->WallTable) in_use = index;
                         });
  OnWallSkinItem(in_use);
}

void WallSkin::OnWallSkinItem(int index) {
  if (SkinItems.empty()) return;
  const int last = int(SkinItems.size()) - 1;
  Index = std::clamp(index, 0, last);
  for (const auto& card : SkinItems) card->SetSelectNode(card->dRWall == Shown());
  LeftButton->SetActive(Index > 0);
  RightButton->SetActive(Index < last);
  Scroll->SetPlace({last > 0 ? float(Index) / float(last) : 0, 1});
  UpdateSkin(*Shown());
}

void WallSkin::UpdateSkin(const DRWall& wall) {
  const WallModel& model = *Global<Walls>().wallModel;
  const bool owned = Global<Walls>().IsWallActive(wall.Id);
  const bool in_use = owned && model.WallTable == Shown();
  SetText(WallName, wall.Name);
  SetPicture(*WallIcon, wall, "Picture");
  SetTextEx(WallHp, std::to_string(Global<Walls>().FullHp()));
  UseButton->SetActive(owned && !in_use);
  ActiveButton->SetActive(!owned);
  AlreadyBattleNode->SetActive(in_use);
  FillFrom<CostMaterialCommon>(*costTempParent, costTemp, owned ? Price() : wall.UnlockItemCost,
                               [](auto& row, const auto& item) { row.SetData(item.first, item.second); });

  const auto skill = SkillOf(wall);
  SkillNode->SetActive(bool(skill));
  if (!skill) return;
  SetPicture(*SkillIcon, *skill, "Icon");
  SetTextEx(SkillDesc, Utils::Game::GetSkillValueDescString(skill->Id));
}

Task<> WallSkin::OnClickWallUse() { co_await Global<Walls>().RpcWallUse(Shown()->Id); }

Task<> WallSkin::OnClickActive() {
  const Row<DRWall> wall = Shown();
  if (!RequirePrice(wall->UnlockItemCost)) co_return;
  const bool unlocked = co_await Global<Walls>().RpcWallUse(wall->Id);
  if (unlocked) ChannelLogic::SendShuShuEvent("wall_get", {{"wall_name", wall->Name}});
}

void WallSkin::OnClickSkillTips() {
  if (const auto skill = SkillOf(*Shown()))
    Utils::UI::Visit("UIRoleSkillTips", Utils::UIParameter::UIRoleSkillTips{.skill = skill});
}
