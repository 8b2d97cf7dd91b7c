#include "ui/screens/equipment/equip_page.h"

#include "data/equipment/equip_rules.h"
#include "data/equipment/equip_slots.h"
#include "data/equipment/equipment.h"
#include "data/equipment/gems.h"
#include "data/equipment/level_plans.h"
#include "data/handbook/bonds.h"
#include "data/heroes/fight_bonuses.h"
#include "data/heroes/fight_value.h"
#include "data/heroes/heroes.h"
#include "data/machines/mecha_chips.h"
#include "data/machines/war_machines.h"
#include "data/player/red_dots.h"
#include "data/player/wallet.h"
#include "data/walls/wall_lords.h"
#include "data/walls/walls.h"
#include "framework/skill_ids.h"
#include "framework/tips.h"
#include "inventory.pb.h"
#include "tables/equipment_tables.h"
#include "ui/framework/screen.h"
#include "ui/framework/visit.h"
#include "ui/reddot/equipment_dots.h"
#include "ui/screens/equipment/equip_slot_item.h"
#include "ui/screens/equipment/equip_texts.h"
#include "ui/screens/equipment/level_price.h"
#include "ui/screens/equipment/show_role.h"
#include "ui/screens/walls/wall_lord.h"
#include "ui/widgets/effects.h"
#include "ui/widgets/equip_obj.h"
#include "util/text.h"

REGISTER(WornSlot);
REGISTER(EquipPage);

using Const::TableDefine::EquipPart;
using Utils::Text::GetLanguageText;

namespace {

constexpr float kFlightTime = 0.35f;
constexpr RedDotType kOwnDots[] = {RedDotType::EquipSyn,   RedDotType::AccessorySyn, RedDotType::Intensify,
                                   RedDotType::EquipStage, RedDotType::GemSyn,       RedDotType::PetInfo};

struct CurrentEquipPage {
  Ref<EquipPage> page;
};

// In slot order.
std::vector<EquipPtr> PiecesThatCanLevelUp() {
  auto worn = Global<Equipment>().GetWearAllEquipData();
  std::erase_if(worn, [](const EquipPtr& piece) { return !piece->CanLevelUp(); });
  std::ranges::sort(worn, {}, [](const EquipPtr& piece) { return piece->Table->Part; });
  return worn;
}

std::string AttackChangeText(int32_t change) {
  if (change == 0) return GetLanguageText("Equip_Atk0");
  return GetLanguageText("EquipChangeTips", (change > 0 ? "+" : "") + std::to_string(change));
}

}  // namespace

void WornSlot::Show(int32_t part) {
  const EquipPtr worn = Global<Equipment>().GetWearPartEquipData(EquipPart(part));
  SetObjActive(cell, worn != nullptr);
  if (worn)
    cell->SetData(worn, {.index = part - 1, .Wear = {*this, [this, part] { Show(part); }}, .isAni = true});
  SetPartIcon(outline, part);
  attainEquip->SetActive(!worn && Global<Equipment>().GetAllPartEquipData(EquipPart(part)).empty());
  gems->part = part;
  gems->ShowOwn();
}

void WornSlot::OnClickAddBtn() { Global<MainScreen>().Skip.Raise({PageType::Shop}); }

Ref<EquipPage> EquipPage::Inst() { return App::State<CurrentEquipPage>().page; }

void EquipPage::CpnAwake() {
  App::State<CurrentEquipPage>().page = this;
  WallLordNode->OnShowLord = {Role.Get(), &UIShowRole::ShowLord};
  const auto changed = [this](auto&&...) { stale_ = true; };
  Global<Equipment>().EquipListUpdate.Add(Owner(*this), changed);
  Global<Equipment>().EquipUIUpdateEvent.Add(Owner(*this), changed);
  Global<Equipment>().UpdateUIEquipWearData.Add(Owner(*this), changed);
  Global<EquipSlots>().Changed.Add(Owner(*this), changed);
  Global<Gems>().gemExtData.Changed.Add(Owner(*this), changed);
  Global<Wallet>().ItemChangeUpdate.Add(Owner(*this), changed);
  Global<WallLords>().wallLords.Changed.Add(Owner(*this), changed);
  Global<WarMachines>().PetData.Changed.Add(Owner(*this), changed);
  Global<MechaChips>().Changed.Add(Owner(*this), changed);
  Global<Bonds>().bondDatas.Changed.Add(Owner(*this), changed);
  Global<Heroes>().UIRefreshEvent.Add(Owner(*this), changed);
  Global<Heroes>().OnRoleChangeEvent.Add(Owner(*this), changed);
}

void EquipPage::ShowPage() {
  BaseMainPage::ShowPage();
  Global<Gems>().SetGemAtk();
  lastHP = Global<Walls>().FullHp();
  lastAtk = Global<Heroes>().heroModel->Atk();
  SetTextEx(Hp, std::to_string(lastHP));
  SetTextEx(Att, std::to_string(lastAtk));
  firstTab->SetSilently(true);
  bag->Reset();
  OnClickView(GearView::Gem);
  UpdateWear();
}

// A merge or an upgrade raises several events at once; they cost one redraw.
void EquipPage::Update() {
  if (!std::exchange(stale_, false)) return;
  UpdateWear();
  TextAnim();
  bag->UpdateBagEquip();
  Global<Wallet>().RefreshWalle();
}

void EquipPage::UpdateWear() {
  for (size_t i = 0; i < CurEquipRoot.size(); ++i) CurEquipRoot[i]->Show(int32_t(i) + 1);
  if (!WallLordNode->object().Active()) Spawn(Role->ShowHero());
  const EquipPtr weakest = Global<Equipment>().GetMinEquip();
  SetText(stageButtonText, weakest ? "wallLordClassLevel" : "RelicNotEquipped",
          weakest ? weakest->Table->EquipLevel : 0);
  const float share = GetFightBonuses().Total(Const::SkillType::DmgUp);
  SetTextEx(attackShare, share > 0 ? "+" + std::to_string(std::lround(share * 100)) + "%" : "");
  const LevelPlan levels = PlanPieceLevels(PiecesThatCanLevelUp());
  onekeyButtonReddot->SetActive(levels.steps > 0);
  levelAllPrice->Show(levels);
  levelAllIcon->SetActive(levels.steps == 0);
  levelAll->SetButtonState(levels.steps > 0);
  for (RedDotType type : kOwnDots) UpdateRedHot(type);
}

void EquipPage::TextAnim() {
  const HeroModel& hero = *Global<Heroes>().heroModel;
  const int32_t health = Global<Walls>().FullHp();
  if (health != lastHP || hero.Atk() != lastAtk) hero.SendMaidian();
  CountTo(*Hp, lastHP, health);
  CountTo(*Att, lastAtk, hero.Atk());
  Global<FightValue>().CheckRoleFightValue(lastAtk);
}

void EquipPage::CountTo(Label& text, int32_t& shown, int32_t value) {
  const int32_t from = std::exchange(shown, value);
  if (from == value) return;
  auto write = [&text, from, value](float done) {
    text.text = std::to_string(int64_t(std::floor(std::lerp(double(from), double(value), double(done)))));
  };
  engine::Tween(*this, 0, 1, AnimTime, write, {.key = text.object().name});
}

void EquipPage::EquipChangle(int32_t part, int32_t attackChange, EquipPtr removed) {
  bag->wearChanged.Mark();
  Utils::UI::OpenUITips(AttackChangeText(attackChange), false);
  WornSlot& slot = *CurEquipRoot.at(size_t(part) - 1);
  Spawn(PlayOnce(slot.wearEffect));
  if (removed) FlyIntoBag(std::move(removed), slot.object());
}

void EquipPage::FlyIntoBag(EquipPtr piece, Object& slot) {
  Object& copy = Obj.New(&object());
  copy.Get<EquipObj>().SetData(std::move(piece));
  copy.SetPosition(slot.Position());
  engine::TweenFade(copy, 0, kFlightTime, {.ease = engine::Ease::InQuad});
  engine::TweenMoveWorld(copy, bag->object().Position(), kFlightTime).Done([&copy] { copy.Destroy(); });
}

void EquipPage::OnClickView(GearView view) {
  if (view == GearView::Item) NoteBoxesSeen();
  bag->SetView(view);
  SetObjActive(WallLordNode, view == GearView::Lord);
  if (view == GearView::Lord)
    WallLordNode->InitData();
  else
    Spawn(Role->ShowHero());
}

Task<> EquipPage::OnClickOneKeyUp() {
  StringList uids;
  for (const EquipPtr& piece : PiecesThatCanLevelUp()) uids.push_back(piece->uid);
  if (!uids.empty()) co_await Global<Equipment>().RpcUpLevelEquipOneKey(uids);
}

void EquipPage::OnClickScreen(std::string screen) { Utils::UI::Visit(screen); }

void EquipPage::OnClickEquipUpgrade() { Utils::UI::OpenUI("UIEquipUpgrade", 0); }
