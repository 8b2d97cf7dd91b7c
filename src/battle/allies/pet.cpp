// A pet's set-up, effects, death and rescue.
#include "battle/allies/pet.h"

#include "battle/allies/ally_weapon_controler.h"
#include "battle/core/factors.h"
#include "battle/drops/drops.h"
#include "battle/effects/effect.h"
#include "battle/enemies/enemy.h"
#include "battle/scene/fight_save.h"
#include "battle/units/hero.h"
#include "battle/units/slider_2d.h"
#include "data/machines/pet_model.h"
#include "framework/art/spine_animation.h"
#include "framework/constants.h"
#include "framework/enumerations/constants.h"
#include "framework/enumerations/items.h"
#include "framework/loading/actor_loaders.h"
#include "tables/pet_tables.h"
#include "util/contains.h"
#include "util/random.h"
#include "util/scene_objects.h"

REGISTER(Pet);

namespace {

using Const::TableDefine::ConstType;

constexpr Vec2 kStartRing{2, 1};  // around the hero: outer and inner radius
constexpr float kShortestRescue = 0.1f;
constexpr const char* kAnimations[] = {"daiji", "yidong", "siwang"};  // by PetAction

}  // namespace

// ---- Set-up

Task<Ref<Pet>> Pet::Create(PetModel model) {
  if (!model.PetTable) co_return nullptr;
  const Ref<Pet> pet = co_await Utils::Actor::LoadPet<Pet>(model.PetTable->Model);
  // Loading suspends this coroutine, so the battle or its hero may be gone by now. Instance() is
  // tested before TheBattle() is used.
  if (!pet || !Battle::Instance() || !TheBattle().controlHero) co_return nullptr;
  pet->SetOnwer(*TheBattle().controlHero, model);
  co_return pet;
}

void Pet::SetOnwer(Hero& hero, int32_t petID, float seconds) {
  PetModel model;
  // A trial pet gets its figures from a model built here for the given id at level 1.
  model.UpdateData(petID, 1);
  TryPet = true;
  SetOnwer(hero, model);
  if (seconds > 0) Spawn(DeleyDestory(seconds));
}

void Pet::SetOnwer(Hero& hero, const PetModel& model) {
  Battle& battle = TheBattle();
  battle.pet = this;
  followActor = hero;
  SetPosition(hero.WPosition() + Utils::RandomPosInRange(kStartRing.x, kStartRing.y));
  PetTable = model.PetTable;
  _atk = model.Atk();
  // At least one hit point, even when the model gives zero or less.
  _maxHp = std::max(model.Hp(), 1);
  Hp = _maxHp;
  // Effects come before the saved hit points and the weapon request. They can raise _maxHp, which
  // caps the restored value, and they can set the starting level that is read for the weapon
  // below.
  for (const int32_t id : model.UnlockEffect) AddEffect(id);
  if (battle.ContinueFight) SetSaveData(InBattle<FightSave>().Saved());
  UpdateHeadBar();
  Utils::SetObjActive(RescueBar, false);

  const int32_t weapon = PetTable->ActiveSkill;
  weaponControl->EquipWeaponASync(weapon, {}, weaponInitLevelDatas.Get(weapon), ActionBarCallback());
  battle.OnHeroLvUpEvent.Add(this, &Pet::HeroLvUp);
  InBattle<FightSave>().OnSaveBattle.Add(*this,
                                         [this](SaveFightData* data) { data->PetHp = Trunc(double(Hp)); });
}

// A pet that was down when the fight was saved is back on its feet.
void Pet::SetSaveData(const SaveFightData& data) {
  // A save of 500 with a maximum of 400 restores 400. A function pet ignores the saved value and
  // keeps its full hit points.
  if (!IsFuncPet() && data.PetHp > 0) Hp = std::min<int64_t>(data.PetHp, _maxHp);
}

Task<> Pet::DeleyDestory(float seconds) {
  co_await Delay(seconds);
  ShowRescueBar(false);
  weaponControl->ClearEquipWeapon();
  // Another pet may have taken the battle's slot during the delay, so the slot is emptied only if
  // it still holds this one.
  if (TheBattle().pet.Get() == this) TheBattle().pet = nullptr;
  Utils::Actor::RemoveScenesEntity(this);
}

bool Pet::IsFuncPet() const {
  return Const::TableDefine::PetType(PetTable->Type) == Const::TableDefine::PetType::FuncPet;
}

// ---- Effects

void Pet::AddEffect(int32_t id) {
  if (id < 1) return;
  PetEffectData effect(id, *this);
  // An unconditional effect is applied once and not kept; the others wait in petEffects for the
  // event or the check that triggers them.
  if (effect.Confition == PetEffectConfition::Always)
    effect.TakeEffect();
  else
    petEffects.push_back(effect);
}

PetEffectData* Pet::GetSingleDataByCondition(PetEffectConfition condition) {
  // When several effects share a condition, one is returned, so Update1S drives a single effect
  // for each of its two thresholds.
  return FindIn(petEffects, condition, &PetEffectData::Confition);
}

void Pet::HeroLvUp() {
  for (PetEffectData& effect : petEffects)
    if (effect.Confition == PetEffectConfition::HeroLevUp) effect.CountHeroLevel();
}

void Pet::Update1S(float /*elapsed*/) {
  // Param1 is compared on a scale of 0 to 100: 120 of 400 hit points are 30 percent, which meets
  // both a lower and an upper threshold of 30. HoldBuffs ignores repeated answers, so asking again
  // on every call is fine.
  const auto percent = float(double(Hp) * 100 / double(MaxHp()));
  if (PetEffectData* high = GetSingleDataByCondition(PetEffectConfition::HPGreater))
    high->HoldBuffs(percent >= high->Table->Param1);
  if (PetEffectData* low = GetSingleDataByCondition(PetEffectConfition::HpLess))
    low->HoldBuffs(!IsDead && percent <= low->Table->Param1);
  if (const float heal = GetAdditionRatioAdd(float(_maxHp), PassiveType::AddHpP5S); heal > 0)
    RecoveryHp(Ceil(heal));
}

void Pet::UpdatePassiveData(PassiveType type, float value) {
  PassiveAdditionDatas.Add(type, value);
  if (type == PassiveType::HpUp) SetMaxHpKeepingShare(Trunc<int64_t>(GetAdditionRatio(float(MaxHp()), type)));
}

void Pet::UnLockWeaponSpecialEff(const std::vector<bool>& gear) {
  // The list only grows, and flags are only switched on: {true, false} joined with {false, true,
  // false} gives {true, true, false}.
  weaponSpecialEffs_.resize(std::max(weaponSpecialEffs_.size(), gear.size()));
  for (size_t i = 0; i < gear.size(); ++i)
    if (gear[i]) weaponSpecialEffs_[i] = true;
}

const std::vector<bool>* Pet::GetWeaponSpecialEff(int32_t weaponID) const {
  // Null for a weapon other than the pet's own, and also while no flags have been handed in.
  return weaponID == PetTable->ActiveSkill && !weaponSpecialEffs_.empty() ? &weaponSpecialEffs_ : nullptr;
}

void Pet::SetInitWeaponLevel(int32_t weaponID, int32_t level) {
  // A level of 2 after a level of 3 leaves 3, so the order in which effects arrive does not
  // matter.
  weaponInitLevelDatas.Set(weaponID, std::max(level, weaponInitLevelDatas.Get(weaponID)));
}

// ---- Figures

float Pet::Speed() const { return followActor ? followActor->Speed() : 0; }
// A total of 25 becomes 0.25; a negative total counts as no reduction.
float Pet::ApReducePercent() const { return std::max(GetAddtionData(PassiveType::ReduceUp), 0.0f) / 100; }

float Pet::GetAddtionData(PassiveType type, int32_t /*weaponID*/, float modify) const {
  return PassiveAdditionDatas.Get(type) * modify;
}
float Pet::GetAdditionRatioAdd(float value, PassiveType type, int32_t weaponID, float modify) const {
  return PassiveAdditions::Extra(value, GetAddtionData(type, weaponID, modify));
}
float Pet::GetAdditionRatio(float value, PassiveType type, int32_t weaponID, float modify) const {
  return value + GetAdditionRatioAdd(value, type, weaponID, modify);
}

// ---- The frame

void Pet::CustomUpdate(float elapsed) {
  if (!followActor) return;
  // A knocked-out pet is held still in every frame. The end of the game also halts the rescue
  // clock, because the next line returns before UpdateRescue.
  if (IsDead || TheBattle().GameOver) StopMove();
  if (TheBattle().GameOver) return;
  if (IsDead)
    UpdateRescue(elapsed);
  else
    Move(elapsed);
}

// A flying pet never stops beating its wings.
void Pet::AnimationUpdate() {
  // Leaves the death animation in place until Resurrection clears IsDead.
  if (IsDead) return;
  Ally::AnimationUpdate();
  const bool moves = moveType == PetMoveType::Fly || Horizontal != 0 || Vertical != 0;
  PlayPetAnimtaion(moves ? PetAction::Move : PetAction::Idle);
}

void Pet::PlayPetAnimtaion(PetAction action) {
  // Stores the new action and compares it with the old one, so an animation is not restarted in
  // each frame. CurPetAction is empty at first, which lets the first request through.
  if (!PetAnimtion || std::exchange(CurPetAction, action) == action) return;
  Utils::Weapon::PlaySpineAni(PetAnimtion, kAnimations[size_t(action)], action != PetAction::Dead);
}

void Pet::UpdateHeadBar() {
  if (HpBar) HpBar->SetState(float(Hp), float(_maxHp));
}

// ---- Hits, death and rescue

void Pet::OnCollisionStay(engine::Collider& other) {
  if (auto* enemy = other.object().Find<Enemy>()) enemy->AttackPet();
}

void Pet::HappenHit(ActorBase& /*target*/) {
  // With a share of 0.02 and MaxHp() at 500, a hit heals 10.
  if (atkAddHp > 0) RecoveryHp(Trunc(atkAddHp * float(MaxHp())));
}

void Pet::OnDead(KillType killtype, BaseWeapon* weapon) {
  if (IsDead) return;
  PlayPetAnimtaion(PetAction::Dead);
  Ally::OnDead(killtype, weapon);
  // HoldBuffs acts on a change of InUse alone; left at true, it would keep the buffs from being
  // added again after the revival.
  for (PetEffectData& effect : petEffects) effect.InUse = false;  // death has taken their buffs
  curRescueTime = 0;
  ShowRescueBar(true);
}

float Pet::RescueTime() const {
  // A SaveTime of 10 with a reduction of 0.3 gives 7 seconds. A reduction of 1 or more would leave
  // nothing, so kShortestRescue takes over.
  const float seconds = PetTable->SaveTime * (1 - reduceResurrectionTime);
  return seconds > 0 ? seconds : kShortestRescue;
}

void Pet::UpdateRescue(float elapsed) {
  const bool near = (HeroPosition() - WPosition()).Length() <= PetTable->SaveRange;
  ShowSpeedUp(near);
  const auto helped = float(Const::GetTableConst(ConstType::PetSaveTimeNearSpdUp));
  // Away from the hero the clock runs at 1. If the table gives 2 and the pet adds 0.5, a rescue of
  // 10 seconds takes 4 with the hero near.
  curRescueTime += elapsed * (near ? helped + std::max(autoResurrectionTime, 0.0f) : 1);
  if (RescueBar) RescueBar->SetState(curRescueTime, RescueTime());
  if (curRescueTime >= RescueTime()) Resurrection();
}

void Pet::ShowRescueBar(bool show) {
  Utils::SetObjActive(RescueBar, show);
  // The old circle and arrow target go in both cases, so showing the bar again does not leave a
  // second set behind.
  BattleEntityPool::Release(RescureAreaEffect.Get());
  if (DeadObjTag) DeadObjTag->Destroy();
  if (!show) return ShowSpeedUp(false);
  DeadObjTag = Object::New("DeadTag", &object());
  InBattle<Drops>().AddDropItemArrow(*DeadObjTag, ArrowIconType::Pet);
  ShowRescueCircle(ResurrectionAreaRes, &Pet::RescureAreaEffect);
}

void Pet::ShowSpeedUp(bool show) {
  // Runs on every call with false, not just on the change, so a circle that finishes loading after
  // the hero has walked off is released by the next call.
  if (!show) BattleEntityPool::Release(RescureSpdUpEffect.Get());
  if (!std::exchange(isCreateSpdUpEffct, show) && show)
    ShowRescueCircle(ResurrectionSpdUpEffRes, &Pet::RescureSpdUpEffect);
}

// A circle that arrives after the rescue goes straight back.
void Pet::ShowRescueCircle(const std::string& res, LifeRef<Effect> Pet::* slot) {
  const EffectOptions options{.at = object().Position(),
                              .scale = Vec2{PetTable->SaveRange, PetTable->SaveRange},
                              .autoReturn = false,
                              .owner = *this};
  // The circle arrives through a callback, and the member pointer tells it which of the two slots
  // to fill. Whatever the slot held is released first.
  PlayEffect(res, options, [this, slot](Effect& circle) {
    BattleEntityPool::Release((this->*slot).Get());
    this->*slot = circle;
    if (!IsDead) circle.Clear();
  });
}

void Pet::Resurrection() {
  // Must run while the fields still describe the knockout: it removes the circles and resets the
  // speed-up flag, so the next knockout can create its circle again.
  ShowRescueBar(false);
  buff.InitBuff();
  // The recorded path dates from before the knockout, so it is dropped.
  PosList.clear();
  curRescueTime = 0;
  Hp = _maxHp;
  UpdateHeadBar();
  IsDead = false;
  EnableCollider(true);
  if (resurrectionAddHeroHp > 0 && TheBattle().CheckHeroVaild())
    TheBattle().controlHero->RecoveryHp(Trunc(resurrectionAddHeroHp * float(MaxHp())));
  if ((HeroPosition() - WPosition()).Length() > float(Const::GetTableConst(ConstType::PetSaveTimeBackDis)))
    ResetPetPos();
}
