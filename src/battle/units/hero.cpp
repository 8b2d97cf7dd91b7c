/*
 * Sets a hero up for a fight or for the guild hall, restores him from a save, and keeps his bars,
 * animation and surroundings in step with his state. InitTowerHero puts role, attack and level in
 * place and then requests his weapons, which answer through callbacks that may run after it has
 * returned. Picks, look-ups and turntable calls go straight to weaponControl, and the cooldown of
 * the main weapon comes back through UpdateAction to the action bar. SetSaveData builds on a
 * finished set-up, because it raises the level from where that left it.
 */
#include "battle/units/hero.h"

#include "battle/choices/choose_skill_mgr.h"
#include "battle/core/factors.h"
#include "battle/enemies/enemy.h"
#include "battle/equipment/equipmeng_eff.h"
#include "battle/scene/battle_cheats.h"
#include "battle/scene/battle_tips.h"
#include "battle/scene/fight_save.h"
#include "battle/scene/party.h"
#include "battle/steering/joystick_instance.h"
#include "battle/units/equip_skill_data.h"
#include "battle/units/equip_weapons_controler.h"
#include "battle/units/hero_active_skills.h"
#include "battle/units/hero_animation.h"
#include "battle/units/slider_2d.h"
#include "battle/weapons/base_weapon.h"
#include "data/heroes/hero_values.h"
#include "data/heroes/heroes.h"
#include "data/player/save_data.h"
#include "data/tutorial/guide_component.h"
#include "engine/core/text.h"
#include "engine/render/animator.h"
#include "framework/art/art_parts.h"
#include "framework/enumerations/battle.h"
#include "framework/loading/table_pictures.h"
#include "framework/skill_ids.h"
#include "inventory.pb.h"
#include "tables/hero_tables.h"
#include "tables/level_tables.h"
#include "tables/skill_tables.h"
#include "util/debugger.h"
#include "util/scene_objects.h"

REGISTER(Hero);

namespace {

constexpr float kVoiceBubbleSeconds = 5;
constexpr Vec2 kFirstMarkPosition{-0.4f, -0.75f};  // of the entities that hang on him
constexpr float kMarkSpacing = 0.4f;

}  // namespace

// ---- Set-up

void Hero::OnCreate() {
  ActorBase::OnCreate();
  EquEff = object().Add<EquipmengEff>();
  // CustomUpdate uses activeSkills without a check, so it has to exist from the start.
  activeSkills = object().Add<HeroActiveSkills>();
}

void Hero::OnShow(const std::any& userData) {
  ActorBase::OnShow(userData);
  actorType = ActorType::Hero;
  Utils::SetObjActive(VoiceEffect, false);
}

// Calls ready once the main weapon has been answered for, even with null. The passive weapons are
// requested last and ready does not wait for them.
void Hero::InitTowerHero(Row<DRRole> role, std::function<void()> ready) {
  roleTable = role;
  auto& skills = ChooseSkillMgr::Instance();
  skills.OnChooseSkill.Add(this, &Hero::OnChooseSkill);
  Utils::Game::SetActorEquipSkillData(*this);

  const auto owned = Global<Heroes>().GetRole(role->Id);
  // A role that the player does not own fights at level 1 and without a skin.
  const int32_t roleLevel = owned ? owned->level() : 1;
  const float bonus = skills.Bonus(Const::SkillType::DmgUp);
  _atk = AttackInFight(*role, roleLevel, TheBattle().equip_atk, bonus);
  Utils::Debugger::Log(engine::Format(
      "{0}  {1}英雄基础伤害:{2} 装备伤害:{3} 装备百分比加成:{4} 总基础伤害:{5}",
      {std::to_string(role->Id), role->Name, std::to_string(AttackInFight(*role, roleLevel, 0, 0)),
       std::to_string(TheBattle().equip_atk), engine::ToText(bonus, 2), std::to_string(_atk)}));

  Level = 1;
  Exp = 0;
  // The row is looked up by Level, so the reset has to come first.
  curLevUpTable = Utils::Table::Load<DRFightLevelExp>(Level);
  tower_hero_level = 1;
  if (level_txt) level_txt->text = std::to_string(tower_hero_level);
  Utils::SetObjActive(SuperSkillEffect, false);
  if (TheBattle().IsFourToTwoSkillMode()) Utils::SetObjActive(levelupAnim, false);
  UpdateHeadBar();

  // The last SkillStar entry names the main weapon and its stars; a skin swaps the weapon but
  // keeps the stars. Stars count from 1 and levels from 0, so 3 stars mean level 2.
  auto [weaponId, stars] = role->SkillStar.empty() ? IntMap::Entry{0, 1} : role->SkillStar.Last();
  CurSkin = owned ? Utils::Table::Load<DRRoleSkin>(owned->skin()) : Row<DRRoleSkin>();
  if (CurSkin) weaponId = CurSkin->WeaponId;
  if (const auto weapon = Utils::Table::Load<DRWeapon>(weaponId)) ShowWeaponOnBar(*weapon);
  Equip(weaponId, stars - 1, true, [this, roleLevel, ready = std::move(ready)](BaseWeapon* weapon) {
    OnMainWeaponReady(roleLevel, weapon);
    if (ready) ready();
  });
  for (const auto& [passive, passiveStars] : role->PassiveStar)
    weaponControl->SetEquipWeapon(passive, passiveStars - 1);
}

void Hero::ShowWeaponOnBar(const DRWeapon& weapon) {
  if (attributeBack) SetPicture(*attributeBack, weapon, "AttributeBg");
  if (weaponIcon) SetPicture(*weaponIcon, weapon, "Icon");
}

void Hero::OnMainWeaponReady(int32_t roleLevel, BaseWeapon* weapon) {
  for (const int32_t id : OwnSkills(*roleTable, roleLevel, CurSkin)) ChooseSkillMgr::Instance().AddSkill(id);
  const Battle& battle = TheBattle();
  // The tip is for a hero who joins beyond the HeroAmount of the battle: with an amount of 1, the
  // second hero in the list gets one. Heroes brought back from a save do not.
  const bool joinsLater =
      !InBattle<FightSave>().Restoring() && battle.HeroAmount < int32_t(battle.heroes.size());
  if (weapon && joinsLater && !battle.IsFourToTwoSkillMode() && Global<Heroes>().GetRole(roleTable->Id))
    InBattle<BattleTips>().AddSupportWeaponTips(weapon->tableData, false, 0, {});
  // Set even when the weapon is null, so a failed load does not hold up whoever waits for this
  // flag.
  InBattle<Party>().is_load_hero_weapon_complate = true;
}

void Hero::InitGuildHero(Row<DRRole> role, std::string name) {
  roleTable = role;
  PlayerName = std::move(name);
  Utils::SetObjActive(HpBar, false);
  Utils::SetObjActive(ActionBar, false);
  Utils::SetObjActive(Ref(object().Child("Bar")), false);
  // No weapon is equipped here, so the animation is started directly and not through a weapon id.
  heroAnim->InitAnimation();
}

// The save's hit points are the wall's; the hero keeps those of his set-up.
void Hero::SetSaveData(const SaveFightData& data) {
  // NextLevel does the work inside the condition. Its false ends the loop when the save names a
  // higher level than he can reach.
  while (Level < data.heroLevel && NextLevel()) {
  }
  // Only after the loop is it known whether he stands at the last level, where the bar shows full.
  Exp = AtLastLevel() ? FullExp() : data.heroExp;
  for (const auto& [id, level] : data.getWeapons) {
    if (id == data.MainWeaponID) {
      InitAnimation(id);
      // If the set-up has already equipped this weapon, only its level changes. A different one,
      // such as an evolved form, is loaded with the callback that makes it the main weapon.
      weaponControl->SetEquipWeapon(id, level, {.coolDown = ActionBarCallback()});
      continue;
    }
    weaponControl->SetEquipWeapon(id, level, {}, [this](BaseWeapon* weapon) {
      // SetEquipWeapon strips the cooldown callback from this kind, so nothing would move the
      // action bar and it is hidden.
      if (!weapon || weapon->groupType != WeaponGroupType::RotaryCutter) return;
      InitAnimation(weapon->ID());
      Utils::SetObjActive(ActionBar, false);
    });
  }
  UpdateHeadBar();
}

void Hero::RefreshEquipSkillData() {
  Utils::Game::SetActorEquipSkillData(*this);
  if (BaseWeapon* weapon = FirstWeapon()) weapon->RuinsAddAllHeroDmgUp();
}

// ---- Weapons

void Hero::Equip(int32_t id, int32_t level, bool action, std::function<void(BaseWeapon*)> arrived) {
  InitAnimation(id);
  if (!action) Utils::SetObjActive(ActionBar, false);
  auto setLevel = [level, arrived = std::move(arrived)](BaseWeapon* weapon) {
    // A negative level leaves the weapon at the level it has, and an equal one is not set again.
    if (weapon && level >= 0 && level != weapon->Level()) weapon->SetLevel(level);
    if (arrived) arrived(weapon);
  };
  weaponControl->EquipWeaponASync(id, std::move(setLevel),
                                  {.coolDown = action ? ActionBarCallback() : nullptr});
}

void Hero::InitAnimation(int32_t weaponId) {
  // The id only decides whether the animation starts at all: one without a row, such as the 0 of a
  // role without SkillStar, changes nothing.
  if (Utils::Table::Load<DRWeapon>(weaponId)) heroAnim->InitAnimation();
}

CooldownCallback Hero::ActionBarCallback() {
  return [this](float time, float cooldown) { UpdateAction(time, cooldown); };  // his weapons end with him
}

void Hero::UpdateAction(float time, float cooldown) {
  if (ActionBar) ActionBar->ShowCooldown(time, cooldown);
}

BaseWeapon* Hero::FirstWeapon() const {
  const auto& weapons = weaponControl->EquipWeapons;
  return weapons.empty() ? nullptr : weapons.front().Get();
}

BaseWeapon* Hero::GetWeapon(int32_t id) const { return weaponControl->GetWeapon(id); }
int32_t Hero::GetWeaponLevel(int32_t id) const { return weaponControl->GetWeaponLevel(id); }
bool Hero::PickWeapon(Row<DRWeapon> weapon) { return weaponControl->AddPickWeapon(weapon); }
std::vector<WeaponTurntablePool> Hero::GetTurntablePools() const {
  return weaponControl->GetTurntablePools();
}
void Hero::GetTurntableResults(const IntList& ids) { weaponControl->GetTurntableResults(ids); }
void Hero::GM_AddWeapon(int32_t id) { weaponControl->UpdateWeapon(Utils::Table::Load<DRWeapon>(id), false); }

int32_t Hero::SuperWeaponCount() const {
  return int32_t(std::ranges::count_if(weaponControl->EquipWeapons, [](const Ref<BaseWeapon>& weapon) {
    return weapon && weapon->groupType == WeaponGroupType::Super;
  }));
}

void Hero::UpdateEquipWeaponSlotState() {
  int32_t slot = 0;
  for (const Ref<BaseWeapon>& weapon : weaponControl->EquipWeapons) {
    // Slots are numbered over equipped weapons alone. If the second of three has evolved away, the
    // third takes slot 1.
    if (!weapon || !weapon->isEquip) continue;
    const auto state = InBattle<BattleCheats>().GM_WeaponSlot.Get(slot++);
    weapon->Disable = state.disable;
    weapon->GM_SizeRate = state.sizeRate;
  }
}

// ---- What is shown on and around him

void Hero::SetDarkView() {
  // The mask is created once, and only if its prefab carries a DarkViewMask; later calls just set
  // the view again.
  if (!darkView_ && BlackMask && BlackMask.root->Find<DarkViewMask>())
    darkView_ = BlackMask.New(&object()).Get<DarkViewMask>();
  if (!darkView_) return LogError("没有编辑黑夜预制");
  darkView_->SetView(Trunc(GetData(ActorAttribute::DarkView)));
  // Undoes the hero's own scale, so the mask keeps its size: a hero at 2 gives it 0.5. A scale of
  // 0 would divide by zero.
  if (const float scale = object().LocalScale().x; scale != 0) darkView_->object().SetLocalScale(1 / scale);
}

void Hero::ShowVoiceEffect() {
  Utils::SetObjActive(VoiceEffect, true);
  // Without this, the timer of an earlier bubble would hide the new one before its five seconds
  // are over.
  UnschedulerTrigger(voiceEnd_);
  voiceEnd_ = CallAfter(kVoiceBubbleSeconds, [this] { Utils::SetObjActive(VoiceEffect, false); });
}

void Hero::CheckBattleGuide() {
  if (guidePerfab && Global<GuideComponent>().CheckGuideID(GuideComponent::kLevelUpStep))
    guidePerfab.New(&object());
}

void Hero::AddWeaponEntity(ActorEntity& entity) {
  // Vanished entities go first, since the number left decides the place. With two still hanging,
  // the new one sits at x = -0.4 + 2 * 0.4 = 0.4.
  std::erase_if(AllWeaponEntitys, [](const LifeRef<ActorEntity>& hung) { return !hung; });
  Object& mark = entity.object();
  mark.SetParent(&object());
  mark.SetLocalScale(1);
  mark.SetLocalPosition(kFirstMarkPosition + Vec2{kMarkSpacing * float(AllWeaponEntitys.size()), 0});
  AllWeaponEntitys.push_back(entity);
}

void Hero::RemoveWeaponEntity(ActorEntity& entity) {
  std::erase(AllWeaponEntitys, LifeRef<ActorEntity>(entity));
}

void Hero::UpdateHeadBar() {
  if (!HpBar) return;
  Utils::SetObjActive(HpBar, Hp < _maxHp);
  HpBar->SetState(float(Hp), float(_maxHp));
}

void Hero::Moving(Vec2 velocity) {
  if (IsDead) return;
  // The limit is on the squared speed, so anything under 0.00001 counts as standing still.
  heroAnim->isMove = velocity.LengthSquared() >= 1e-10f;
  heroAnim->Play(heroAnim->isMove ? HeroAction::Move : HeroAction::Idle);
}

void Hero::PlayHeroAttackAnim(std::function<void()> onComplate) {
  if (!onComplate) return heroAnim->Play(HeroAction::Atk);
  // The animation passes its callback a string that callers here have no use for, so the wrapper
  // drops it.
  heroAnim->Play(HeroAction::Atk, [done = std::move(onComplate)](const std::string&) { done(); });
}

Vec2 Hero::FaceDir() {
  // While parkouring he faces up whatever the stick says. Otherwise a stick at rest keeps the
  // direction he faced last.
  if (Battle::Instance() && TheBattle().Parkouring()) return {0, 1};
  const Vec2 stick = JoystickInstance::Direction().Normalized();
  return stick == Vec2{} ? CurFaceDir() : stick;
}

// ---- The frame

void Hero::CustomUpdate(float elapsed) {
  activeSkills->ChipingUpdate(elapsed);
  UpdateProtection();
  if (animator) animator->Set("Walk", Horizontal != 0 || Vertical != 0);
}

void Hero::Update1S(float elapsed) {
  if (!Battle::Instance() || TheBattle().GameOver) return;
  OnSecond.Raise(elapsed);
  // The tick comes first in the condition, so the interval runs on at full health too.
  if (regeneration_.Tick(1) && Hp < _maxHp)
    RecoveryHp(Ceil(GetAdditionRatioAdd(float(_maxHp), PassiveType::AddHpP5S)));
}

void Hero::UpdateNearstEnemy(ActorBase* enemy) {
  if (!enemy || enemy->IsDead) return;
  const auto distance = [this](const ActorBase& other) {
    return (other.WPosition() - WPosition()).LengthSquared();
  };
  // A dead or missing target gives way to any living enemy. A living one is measured anew, as both
  // may have moved, and keeps its place on a tie.
  if (!NearestEnemy || NearestEnemy->IsDead || distance(*enemy) < distance(*NearestEnemy))
    NearestEnemy = enemy;
}

void Hero::OnCollisionStay(engine::Collider& other) {
  // Contact with him is what sets off the enemy's attack; colliders without an Enemy are ignored.
  if (auto* enemy = other.object().Find<Enemy>()) enemy->Attack();
}
