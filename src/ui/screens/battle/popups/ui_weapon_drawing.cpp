// Presents a hero who joins the run, sliding across the running battle; or offers a support weapon, with the
// battle paused until the player takes or declines it.
#include "battle/choices/choose_skill_mgr.h"
#include "battle/scene/party.h"
#include "battle/scene/popup_parameters.h"
#include "battle/units/hero.h"
#include "battle/units/hero_voices.h"
#include "tables/hero_tables.h"
#include "tables/skill_tables.h"
#include "tables/weapon_tables.h"
#include "ui/screens/battle/pause/weapon_view_item.h"
#include "ui/screens/battle/popups/battle_popup_screen.h"
#include "ui/widgets/model_holder.h"
#include "util/debugger.h"

struct DataUIWeaponDrawing : Utils::UIParameter::UIWeaponDrawing {};
using ControllerUIWeaponDrawing = CopyController<DataUIWeaponDrawing, Utils::UIParameter::UIWeaponDrawing>;

class UIWeaponDrawing : public BattlePopupScreen<DataUIWeaponDrawing> {
 public:
  void OnInitPopup() override;
  void OnClickBackGround() override { CloseSelf(); }
  void OnClickGetWeapon();

  float LeftDis = 400, RightDis = 400;  // where the hero comes from and leaves to
  float moveTime = 0.5f;
  Ref<Object> EffectRoot, heroRoot;
  Ref<ModelHolder> heroBackRoot;
  Ref<ModelHolder> figure;  // slides with heroRoot
  Ref<Label> SuperName;
  Ref<Object> SupportRoot;
  Ref<WeaponViewItem> weaponItem;
  Ref<Label> weaponName, weaponDesc;  // what the card that is offered says
  DESCRIBE(LeftDis, RightDis, moveTime, EffectRoot, heroBackRoot, heroRoot, figure, SuperName, SupportRoot,
           weaponItem, weaponName, weaponDesc)
  ACTIONS(OnClickGetWeapon)

 private:
  void ConfirmGetSupport();
  Task<> GetWeaponTip();
  void Slide(float to_x, float alpha);
  Task<> NewHeroPlayVoice(Row<DRRole> role);
};
// The parameters describe a support offer made from the first weapon row, whose Id also serves as
// the card's id. front() needs at least one row in the weapon table.
SCREEN(UIWeaponDrawing, [] {
  const DRWeapon& weapon = Utils::Table::LoadAll<DRWeapon>().front();
  return Utils::UIParameter::UIWeaponDrawing{
      .weaponTable = &weapon, .weapon_skill_id = weapon.Id, .supportWeapon = true};
});

// supportWeapon decides which half of the page runs. Only the offer opens popup_, so a hero
// sliding by does not count as a battle popup, and GetWeaponTip can take an open one as its sign
// to leave. The voice is spawned in both cases and runs beside the rest.
void UIWeaponDrawing::OnInitPopup() {
  const DRWeapon& weapon = *DisplayData->weaponTable;
  const bool support = DisplayData->supportWeapon;
  Utils::Debugger::Log("UIWeaponDrawing Id: " + std::to_string(weapon.Id) +
                       " state : " + (support ? "True" : "False"));
  Utils::Debugger::Log(support ? "支援英雄提示" : "获得新英雄提示");
  SupportRoot->SetActive(support);
  EffectRoot->SetActive(!support);
  if (support)
    ConfirmGetSupport();
  else
    Spawn(GetWeaponTip());
  Spawn(NewHeroPlayVoice(Utils::Table::Load<DRRole>(weapon.Role)));
}

void UIWeaponDrawing::ConfirmGetSupport() {
  popup_.Open(BattlePopup::Kind::SupportOffer);
  weaponItem->SetData(DisplayData->weaponTable, 0);
  // The texts come from the skill row, not the weapon row, because this card is what
  // OnClickGetWeapon grants.
  const auto card = Utils::Table::Load<DRSkill>(DisplayData->weapon_skill_id);
  SetText(weaponName, card->Name);
  SetText(weaponDesc, card->Desc);
}

// The page closes even when the battle is already gone; then nothing is granted.
void UIWeaponDrawing::OnClickGetWeapon() {
  CloseSelf();
  if (!Battle::Instance()) return;
  ChooseSkillMgr& cards = ChooseSkillMgr::Instance();
  // The gear ids are copied into the callback, so it needs nothing from the page, which is closing
  // by then.
  const auto take_gear = [gear = DisplayData->weaponGear] {
    for (const int32_t id : gear) ChooseSkillMgr::Instance().GrantCard(id);
  };
  cards.GrantCard(DisplayData->weapon_skill_id, {TheBattle(), take_gear});
}

// Slides the hero in, holds him, slides him out and closes. With the default moveTime of 0.5 and a
// ShowTime of 2, he starts to leave after 0.5 + 2 + 1 = 3.5 seconds and the page closes at 4.
Task<> UIWeaponDrawing::GetWeaponTip() {
  constexpr float kLeastShowTime = 1;
  const Row<DRWeapon> weapon = DisplayData->weaponTable;
  if (const auto role = Utils::Table::Load<DRRole>(weapon->Role)) SetText(SuperName, role->Name);
  Spawn(heroBackRoot->LoadWeaponRoleBackASync(weapon));
  Spawn(figure->LoadWeaponRolePortraitSync(weapon));
  // A row with fewer than two axis values, or a size of 0, leaves the figure as the prefab placed
  // it.
  if (weapon->ShowAxis.size() >= 2)
    figure->object().SetLocalPosition({weapon->ShowAxis[0], weapon->ShowAxis[1]});
  if (weapon->ShowSize > 0) figure->object().SetLocalScale(weapon->ShowSize);

  // The start position and the zero alpha must be set before Slide, which animates from the
  // current values.
  heroRoot->SetLocalPosition({-LeftDis, heroRoot->LocalPosition().y});
  EffectRoot->alpha = 0;
  Slide(0, 1);
  // Waiting step by step instead of in one delay lets the page notice a popup that opens
  // meanwhile. It then closes at once, without sliding out.
  for (const double end = Now().real + moveTime + weapon->ShowTime + kLeastShowTime; Now().real < end;) {
    co_await NextStep();
    if (BattlePopup::AnyOpen()) co_return CloseSelf();  // it would lie over the new page
  }
  Slide(RightDis, 0);
  co_await RealDelay(moveTime);
  CloseSelf();
}

void UIWeaponDrawing::Slide(float to_x, float alpha) {
  engine::TweenMove(*heroRoot, {to_x, heroRoot->LocalPosition().y}, moveTime, {.real_time = true});
  engine::TweenFade(*EffectRoot, alpha, moveTime, {.real_time = true});
}

Task<> UIWeaponDrawing::NewHeroPlayVoice(Row<DRRole> role) {
  constexpr float kVoiceDelay = 0.5f;
  // A weapon whose role has no row stays silent.
  if (!role) co_return;
  co_await Delay(kVoiceDelay);
  const auto kMoment = LogicSoundComponent::eRemoteType::UISelect;
  // The battle is looked up after the delay, since it may have ended by then. A hero found in the
  // party speaks himself; for anyone else the line is played from the role's row.
  if (Hero* hero = Battle::Instance() ? InBattle<Party>().FindHero(role->Id) : nullptr)
    Utils::Game::HeroPlayVoice(*hero, kMoment);
  else
    ClientEntry::LogicSound()->PlayRemote(kMoment, *role);
}
