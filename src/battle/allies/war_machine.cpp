/*
 * Runs a war machine from its set-up to its departure. InitData reads the row, restores the saved
 * counters and asks for the weapon, which arrives later and stays disabled until BattleIn(true).
 * From then on CustomUpdate adds up the time in CoolDown and calls BattleIn(false) once
 * MaxCoolDown is passed, which disables the weapon again and may repair the wall. Listeners follow
 * through the two events. Wandering and the attack by level stand apart from this path.
 */
#include "battle/allies/war_machine.h"

#include "battle/allies/ally_weapon_controler.h"
#include "battle/choices/choose_skill_mgr.h"
#include "battle/core/factors.h"
#include "battle/scene/fight_save.h"
#include "battle/scene/targets.h"
#include "battle/units/equip_skill_data.h"
#include "battle/units/slider_2d.h"
#include "battle/units/wall.h"
#include "battle/weapons/base_weapon.h"
#include "data/machines/machine_rules.h"
#include "engine/core/text.h"
#include "framework/art/spine_animation.h"
#include "framework/skill_ids.h"
#include "inventory.pb.h"
#include "tables/war_machine_tables.h"
#include "util/collections.h"
#include "util/debugger.h"

REGISTER(WarMachine);

namespace {

constexpr int32_t kCallsPerBattle = 1;
constexpr float kRepairBelowRate = 0.5f;
constexpr float kWanderStopDistance = 1;

// A set of chips lets a leaving machine repair a wall that is down to half.
void RepairWall() {
  const auto& skills = ChooseSkillMgr::Instance();
  constexpr int32_t kSkill = Const::SkillType::PetChipSet_LowHpRecoverHp;
  // The wall gets a share of its full hit points, not of the missing ones: a bonus of 0.1 on a
  // wall at 400 of 1000 gives back 100.
  Wall* wall = TheBattle().wall.Get();
  if (wall && skills.HasBonus(kSkill) && wall->WallHpRate() <= kRepairBelowRate)
    wall->WallRecoveryHp(MulTrunc(skills.Bonus(kSkill), wall->MaxHp()));
}

}  // namespace

// ---- Set-up

void WarMachine::InitData(const proto::inventory::Mecha& record) {
  WarMachineTable = GetPetRow(record.id(), record.star());
  CoolDown = 0;
  MaxCoolDown = float(WarMachineTable->Time);
  UseCount = kCallsPerBattle;
  // Comes after the defaults above, which a restored fight overwrites with its own counts.
  LoadContinueFightData();

  const float bonus = ChooseSkillMgr::Instance().Bonus(Const::SkillType::DmgUp);
  Utils::Game::SetActorEquipSkillData(*this);
  // Rounded up: 101 with a bonus of 0.25 is 126.25 and becomes 127.
  _atk = MulCeil(1 + bonus, TheBattle().equip_atk);
  Utils::Debugger::Log(engine::Format(
      "宠物攻击等于城主攻击：{0} 装备百分比加成：{1}总攻击：{2}",
      {std::to_string(TheBattle().equip_atk), engine::ToText(bonus, 2), std::to_string(_atk)}));

  // The skills are worked out now and kept by value, because the weapon may arrive after the
  // record is gone. They are added on its arrival, not when the machine enters the battle.
  auto arrived = [skills = GetStarSkillLevelUnlock(record)](BaseWeapon& weapon) {
    weapon.Disable = true;
    for (const int32_t id : skills) ChooseSkillMgr::Instance().AddSkill(id);
  };
  weaponControl->EquipWeaponASync(WarMachineTable->Weapon, std::move(arrived), 0, ActionBarCallback());
}

bool WarMachine::Loading() const { return weaponControl->IsLoading(WarMachineTable->Weapon); }

void WarMachine::LoadContinueFightData() {
  if (!TheBattle().ContinueFight) return;
  const SaveFightData& saved = InBattle<FightSave>().Saved();
  // The saved lists run in parallel. An id that is not among them gives an index past the end, and
  // the tests below then keep the defaults.
  const auto index =
      size_t(std::ranges::find(saved.war_machine_id, WarMachineTable->Id) - saved.war_machine_id.begin());
  if (index < saved.war_machine_use_count.size()) UseCount = saved.war_machine_use_count[index];
  if (index < saved.war_machine_left_time.size()) CoolDown = saved.war_machine_left_time[index];
}

// A skill that several stars name counts once, as on the machine's page.
IntList WarMachine::GetStarSkillLevelUnlock(const proto::inventory::Mecha& record) {
  IntList groups, skills;
  for (const DRWarMachine* row : GetPetList(record.id()))
    Utils::Collections::ListAdd(groups, row->SkillGroup);
  for (const int32_t group : groups)
    for (const int32_t id : GetPetSkillValueIds(group, GetPetSkillLevel(record, group))) skills.push_back(id);
  return skills;
}

int32_t WarMachine::GetAtk(int32_t rowId, int32_t level) {
  const auto row = Utils::Table::Load<DRWarMachine>(rowId);
  if (!row) return 0;
  // The first step at or below the level counts, so the list has to run from high levels to low:
  // with steps 10 and 5, level 7 takes step 5.
  for (const DRWarMachineLv* step : GetPetLvList(row->Group))
    if (step->Lv <= level) return row->Aattke + step->UpValue;
  return row->Aattke;
}

// A machine keeps no additions, so all that happens is that its buffs' hit points become its own.
void WarMachine::UpdatePassiveData(PassiveType type, float /*value*/) {
  if (type == PassiveType::HpUp) SetMaxHpKeepingShare(MaxHp());
}

// ---- In the battle

void WarMachine::BattleIn(bool in) {
  IsBattleIn = in;
  if (BaseWeapon* weapon = weaponControl->FirstWeapon()) weapon->Disable = !in;
  OnWarMachineBattleIn.Raise(in);
  if (in)
    CoolDown = 0;
  else
    RepairWall();
}

void WarMachine::CustomUpdate(float elapsed) {
  if (!IsBattleIn || TheBattle().GameOver) return;
  CoolDown += elapsed;
  if (CoolDown > MaxCoolDown) {
    // Capped so that the last event reports exactly the full time; it is raised after the machine
    // has left.
    CoolDown = MaxCoolDown;
    BattleIn(false);
  }
  OnCoolDownUpdate.Raise(CoolDown, MaxCoolDown);
}

void WarMachine::PlaySpineAnim(const std::string& name, bool loop,
                               std::function<void(const std::string&)> done) {
  // A repeated request is dropped together with its done, which is then not called.
  if (name == last_anim_name) return;
  last_anim_name = name;
  if (!loop) return PetAnimtion->Play(name, std::move(done));
  PetAnimtion->ClearEvent();
  PetAnimtion->PlayLoop(name);
}

void WarMachine::ProcessAI() {
  if (ai != PetAI::Normal) return;
  if (TimeToThink()) HeadFor(WanderGoal());
  WalkToGoal(kWanderStopDistance);
}

// It stays while an enemy is in reach, else goes for one, else strolls.
Vec2 WarMachine::WanderGoal() const {
  const BaseWeapon* weapon = weaponControl->FirstWeapon();
  const Targets& targets = InBattle<Targets>();
  // Its own position as the goal makes it stand still.
  if (weapon && targets.OverlapCircleOne(ActorPosCache, weapon->tableData->AttackRange)) return WPosition();
  if (weapon && !targets.visibleEnemyList.empty()) return targets.visibleEnemyList.front()->ActorPosCache;
  return RandomPlaceAround(ActorPosCache);
}
