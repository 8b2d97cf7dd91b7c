/*
 * Decides what a talent step costs and whether its turn has come, and turns the bought steps into
 * attack for the hero. The requests put their answer into EvolveInfo; its Changed event, which
 * Start subscribes to, leads to UpdateTalentSkill, which rebuilds the skill list and passes the
 * summed attack to the hero model. Start must therefore have run before a record arrives, or the
 * skills stay as they were.
 */
#include "data/talents/talents.h"

#include "data/core/ask_into.h"
#include "data/core/loads.h"
#include "data/heroes/hero_values.h"
#include "data/heroes/heroes.h"
#include "data/player/price.h"
#include "data/player/wallet.h"
#include "framework/constants.h"
#include "tables/accessory_tables.h"
#include "tables/item_tables.h"
#include "user.pb.h"

namespace {

void AppendSkillsOf(int32_t talentId, IntList& to) {
  if (const auto talent = Utils::Table::Load<DRKeyEvolved>(talentId))
    to.insert(to.end(), talent->SkillValue.begin(), talent->SkillValue.end());
}

}  // namespace

// Each way to pay has its own column. A step without EVOPoint or without a key talent falls
// through to the empty result, which CanBuy takes as a no. KeyEVOPoint is a pair of item id and
// count, hence the check for two entries.
std::optional<IntMap> TalentPrice(const DREvolved& step, TalentPurchase purchase) {
  if (purchase == TalentPurchase::WithGold) return IntMap{{Const::GoldID, step.Gold}};
  if (purchase == TalentPurchase::WithMaterial && !step.EVOPoint.empty()) return step.EVOPoint;
  if (purchase == TalentPurchase::KeyTalent && step.KeyEVO > 0 && step.KeyEVOPoint.size() >= 2)
    return IntMap{{step.KeyEVOPoint[0], step.KeyEVOPoint[1]}};
  return std::nullopt;
}

// The condition names the key talent before. An update may have moved that one to another step, so whoever
// has come past it fulfils the condition, too.
bool ComesNext(const DREvolved& step, bool key, const proto::user::EvolveData& progress) {
  // Common steps go strictly one by one: with 4 bought, only step 5 comes next.
  if (!key) return step.Id == progress.commons() + 1;
  // The key talent needs its own step bought first, and must lie beyond the last key talent
  // bought. With commons 10 and special 5, step 8 qualifies if its condition is 5 or less; step 11
  // does not yet.
  return step.KeyEVO > 0 && step.Id <= progress.commons() && step.Id > progress.special() &&
         step.KeyEVOCondition <= progress.special();
}

Row<DRKeyEvolved> TalentOf(const DREvolved& step, bool key) {
  if (key) return Utils::Table::Load<DRKeyEvolved>(step.KeyEVO);
  // A step has no row of its own to show, so its last gain stands for it.
  const auto gains = ReadParts<TalentGain>(step, &DREvolved::Strength);
  return Utils::Table::Load<DRKeyEvolved>(gains.empty() ? 0 : gains.back().Id);
}

bool Talents::IsNext(const DREvolved& step, bool key) const {
  return Global<Wallet>()->level >= step.Level && ComesNext(step, key, *EvolveInfo);
}

bool Talents::CanBuy(const DREvolved& step, TalentPurchase purchase) const {
  if (!IsNext(step, purchase == TalentPurchase::KeyTalent)) return false;
  const auto price = TalentPrice(step, purchase);
  return price && CanPay(*price);
}

void Talents::Start() {
  EvolveInfo.Changed.Add(this, &Talents::UpdateTalentSkill);
  Global<Wallet>().OnItems(Owner(*this), {Const::DemonCrystalID}, [this] { UpdateEvolveList.Raise(false); });
}

IntList Talents::GetNormalTalentSkills(const DREvolved& step) {
  IntList skills;
  for (const auto& gain : ReadParts<TalentGain>(step, &DREvolved::Strength)) AppendSkillsOf(gain.Id, skills);
  return skills;
}

void Talents::UpdateTalentSkill(const proto::user::EvolveData& data) {
  // The record gives totals, not what is new, so the list is built afresh; adding to it would
  // count old steps twice.
  skills_->clear();
  for (const auto& step : Utils::Table::LoadAll<DREvolved>()) {
    if (step.Id > data.commons()) continue;
    std::ranges::copy(GetNormalTalentSkills(step), std::back_inserter(*skills_));
    if (step.KeyId >= 1 && step.Id <= data.special()) AppendSkillsOf(step.KeyEVO, *skills_);
  }
  UpdateTalentAtk();
}

void Talents::UpdateTalentAtk() {
  const float attack = SumSkillAttack(*skills_);
  if (attack > 0) Global<Heroes>().heroModel->UpdateTalentAtk(attack);
}

Task<bool> Talents::RpcGetEvolveInfo() { return LoadInto({"rpc_get_evolve"}, EvolveInfo); }

Task<bool> Talents::PrcUpEvolve(int32_t cid, TalentPurchase purchase) {
  // The number of the enum value goes into the request, so the values of TalentPurchase must not
  // be renumbered.
  const TextMap request{{"evolve", std::to_string(cid)}, {"active", std::to_string(int(purchase))}};
  return AskInto({"rpc_up_evolve", request, true}, EvolveInfo);
}

Task<bool> Talents::RpcEvolveAdRes(int32_t id) {
  return AskInto({"rpc_evolve_ad_reward", id, true}, EvolveInfo);
}
