#pragma once
// Talents are a chain of upgrades that the player buys in order (DREvolved). Some steps also carry a key
// talent, which is bought separately. Their skill values raise the hero's attack and join every run.
#include "data/core/held.h"
#include "engine/core/ordered_map.h"
#include "util/table.h"

struct DREvolved;
struct DRKeyEvolved;
namespace proto::user {
class EvolveData;
}

// What a request buys, and with what: the page's two unlock buttons, or a key talent.
enum class TalentPurchase { KeyTalent = 0, WithGold = 1, WithMaterial = 2 };

// Empty when the step cannot be bought this way.
std::optional<IntMap> TalentPrice(const DREvolved& step, TalentPurchase purchase);

// Whether the step, or its key talent, is the next one to buy after those that the player has.
bool ComesNext(const DREvolved& step, bool key, const proto::user::EvolveData& progress);

// The name, icon and skills of a step, or of its key talent. Null when it has none.
Row<DRKeyEvolved> TalentOf(const DREvolved& step, bool key);

class Talents : public Feature {
 public:
  Held<proto::user::EvolveData> EvolveInfo;
  Event<bool> UpdateEvolveList;  // the talent currency has changed

  const IntList& AllUnlockTalentSkills() const { return *skills_; }  // DRSkillValue ids; repeats count
  bool IsNext(const DREvolved& step, bool key) const;  // its turn has come, and the player has the level
  bool CanBuy(const DREvolved& step, TalentPurchase purchase) const;  // it is next, and affordable
  static IntList GetNormalTalentSkills(const DREvolved& step);

  // These return false after a failure.
  Task<bool> RpcGetEvolveInfo();
  Task<bool> PrcUpEvolve(int32_t cid, TalentPurchase purchase);
  Task<bool> RpcEvolveAdRes(int32_t id);  // claims a DRAdResource reward after its video

  void Start() override;

 private:
  void UpdateTalentSkill(const proto::user::EvolveData& data);
  void UpdateTalentAtk();

  PerLogin<IntList> skills_;
};
