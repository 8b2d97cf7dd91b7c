#pragma once
// A war machine that the player has brought into the battle; Party creates one for each fielded machine. It
// waits outside the field until its button is pressed, fights for a fixed time and leaves. Its weapon does
// the rest: it places the machine, plays its animations and attacks (weapons/machines/).
#include "battle/allies/ally.h"

namespace proto::inventory {
class Mecha;
}  // namespace proto::inventory
class WarMachineWeaponControler;
struct DRWarMachine;

class WarMachine : public Ally {
 public:
  Ref<WarMachineWeaponControler> weaponControl;

  Row<DRWarMachine> WarMachineTable;
  int32_t UseCount = 0;  // how often it can still be sent in
  bool IsBattleIn = false;
  float CoolDown = 0;     // seconds since it was sent in
  float MaxCoolDown = 0;  // seconds that it stays
  Event<bool> OnWarMachineBattleIn;
  Event<float, float> OnCoolDownUpdate;  // in every step in the battle: its time there, and its full time

  void InitData(const proto::inventory::Mecha& record);
  bool Loading() const;    // its weapon is still on the way
  void BattleIn(bool in);  // enters or leaves the battle
  // Does nothing if this is the animation that was asked for last.
  void PlaySpineAnim(const std::string& name, bool loop, std::function<void(const std::string&)> done = {});

  // The SkillValue rows that the record's stars and skill levels have unlocked.
  static IntList GetStarSkillLevelUnlock(const proto::inventory::Mecha& record);

  const DRWarMachine* WarMachineRow() const override { return WarMachineTable.Get(); }
  void CustomUpdate(float elapsed) override;
  void AnimationUpdate() override {}  // its animations come in a form for each side

  // ---- Unused: nothing in the game calls these
  static int32_t GetAtk(int32_t rowId, int32_t level);
  void UpdatePassiveData(PassiveType type, float value);
  void ProcessAI();  // one step of wandering towards the enemies, for a weapon that does not steer
  DESCRIBE_MORE(Ally, weaponControl)

 private:
  void LoadContinueFightData();
  Vec2 WanderGoal() const;

  std::string last_anim_name;
};
