#pragma once
// Bonds are the handbook's collection goals (DRGuideListEx): own certain heroes, skins or pieces. A complete
// bond gives lasting bonuses and a reward to claim.
#include <set>

#include "data/core/held.h"
#include "engine/core/ordered_map.h"
#include "framework/enumerations/items.h"
#include "util/table.h"

struct DRGuideListEx;
namespace proto::inventory {
enum BondRewardType : int;
class BondDatas;
}  // namespace proto::inventory

class Bonds : public Feature {
 public:
  void Start() override;
  // BondDatas::status, of the reward for the heroes' total level. The last of these stays claimed.
  enum { kLevelRewardOpen, kLevelRewardClaimable, kLevelRewardClaimed };

  Held<proto::inventory::BondDatas> bondDatas;

  // Skill type → the bonus of all complete bonds together.
  const IntFloatMap& BondAttriData() const { return *bonuses_; }

  bool GetBondComplete(int32_t id) const;
  bool GetBondIsReward(int32_t id) const;                       // its reward has been claimed
  bool GetBondTargetComplete(int32_t id, int32_t index) const;  // index into DRGuideListEx::UITarget
  bool CanClaim(int32_t id) const { return GetBondComplete(id) && !GetBondIsReward(id); }

  static bool IsOpen(Const::TableDefine::HandbookExType kind);  // the handbook shows this kind

  // Bonds of one Group form a chain. The player sees its first bond that is not claimed yet, else its last.
  Row<DRGuideListEx> GetNextShowData(Row<DRGuideListEx> from) const;
  std::vector<Row<DRGuideListEx>> CurrentBonds(Const::TableDefine::HandbookExType kind) const;  // one a chain

  // These return false after a failure.
  Task<bool> RpcGetBondInfo();
  Task<bool> RpcBondReward(int32_t id, proto::inventory::BondRewardType type);
  void TakeBondInfo(const std::string& json);

 private:
  Task<> FollowCollection();
  void CaleBondEffData();
  void AddBondSkilldata(const DRGuideListEx& bond);
  void AddBondTalentData(const std::string& effects);

  PerLogin<IntFloatMap> bonuses_;
  PerLogin<bool> following_;
  PerLogin<std::set<std::string>> known_;  // what the player owned when the bonds were last asked for
};
