#include "ui/screens/offers/battle_pass_item.h"

#include "activity.pb.h"
#include "data/activities/activities.h"
#include "data/levels/levels.h"
#include "data/offers/pass_rules.h"
#include "data/offers/passes.h"
#include "data/player/analytics_events.h"
#include "data/player/red_dots.h"
#include "framework/tips.h"
#include "platform/analytics.h"
#include "tables/pass_tables.h"
#include "tables/season_tables.h"
#include "ui/framework/item_info.h"
#include "user.pb.h"

CELL(BattlePassPrefabModel, BattlePassPrefabItem);

namespace {

using Model = BattlePassPrefabModel;
using proto::activity::PassUint;
using Utils::Table::Load;

struct Slot {
  int32_t gear = 0, item = 0, count = 0;  // item 0: the slot is hidden
};

// What the three kinds of step have in common.
struct Step {
  int32_t id = 0, number = 0;
  bool reached = false, lastReached = false;
  const PassUint* pass = nullptr;
  std::array<Slot, kPassGears> slots{};
};

template <class Row>
std::array<Slot, kPassGears> SlotsByGear(const Row& row) {
  std::array<Slot, kPassGears> slots;
  for (int32_t gear = 0; gear < kPassGears; ++gear)
    for (const auto& [item, count] : PresentsOf(row, gear)) slots[size_t(gear)] = {gear, item, count};
  return slots;
}

Step SeasonStep(const Model& model) {
  const DRSeasonReward& row = *model.seasonTable;
  const auto& season = *Global<Passes>().SeasonInfo;
  const auto next = Load<DRSeasonReward>(row.Id + 1);
  const bool reached = season.level() >= row.Level;
  const bool nextIsAhead = next && next->Id < model.maxLevel && next->Level > season.level();
  return {row.Id, row.Level, reached, reached && nextIsAhead, &season.list(), SlotsByGear(row)};
}

Step PassStep(const Model& model) {
  const DRBattlePass& row = *model.table;
  const bool activity = model.actType != 0;
  const auto reaches = [&](const DRBattlePass& step) {
    return activity ? model.days >= step.UnlockDays
                    : LevelReaches(Global<Levels>().LevelInfo->level_now(), step);
  };
  const auto next = Load<DRBattlePass>(row.Id + 1);
  const bool nextIsAhead = next && next->Id <= model.maxLevel && !reaches(*next);
  Step step{row.Id,
            activity ? row.UnlockDays : row.require,
            reaches(row),
            reaches(row) && nextIsAhead,
            &Global<Passes>().PassOf(row.Type),
            SlotsByGear(row)};
  if (!activity) return step;
  // An activity has one paid tier, whose goods take a slot each.
  step.slots[1] = step.slots[2] = {};
  size_t slot = 1;
  for (const auto& [item, count] : row.T1Presents)
    if (slot < step.slots.size()) step.slots[slot++] = {proto::activity::T1, item, count};
  return step;
}

Step StepOf(const Model& model) { return model.seasonTable ? SeasonStep(model) : PassStep(model); }

void ReportClaim(const Model& model, int32_t gear) {
  ReportTier(model.actType != 0 ? "ActivityBattlePass" : "GrowthFunds", gear, "领取",
             std::to_string(StepOf(model).number));
  if (model.actType == 0) Participate(Participation::Fund);
}

// Works on a copy of the model, because the list may give the cell another step meanwhile.
Task<> Claim(Model model, int32_t gear) {
  Passes& passes = Global<Passes>();
  const IntList steps{StepOf(model).id};
  const bool claimed =
      co_await (model.seasonTable ? passes.ReceiveSeasonReward(steps, gear)
                                  : passes.RepReceoiveBattlePass(steps, model.table->Type, gear));
  if (!claimed) co_return;
  if (model.table) ReportClaim(model, gear);
  if (model.actType != 0)
    UpdateActivityRedDot(model.actType);
  else
    UpdateRedHot(RedDotType::BattlePass);
}

template <class Row>
std::vector<Model> ModelsOf(const std::vector<const Row*>& steps, Model sample, const Row* Model::* field) {
  std::vector<Model> models;
  for (const Row* step : steps) {
    sample.maxLevel = steps.back()->Id;
    sample.*field = step;
    models.push_back(sample);
  }
  return models;
}

}  // namespace

std::vector<Model> PassModels(const std::vector<const DRBattlePass*>& steps, Model sample) {
  return ModelsOf(steps, std::move(sample), &Model::table);
}
std::vector<Model> PassModels(const std::vector<const DRSeasonReward*>& steps, Model sample) {
  return ModelsOf(steps, std::move(sample), &Model::seasonTable);
}

bool CanClaim(const Model& model) {
  const Step step = StepOf(model);
  if (model.seasonTable && step.id >= model.maxLevel)
    return LoopClaimsDue(*Global<Passes>().SeasonInfo, *model.seasonTable) > 0;
  return std::ranges::any_of(step.slots, [&](const Slot& slot) {
    return slot.item != 0 && PassState(*step.pass, step.id, slot.gear, step.reached) == ClaimState::Claimable;
  });
}

void BattlePassPrefabItem::UpdateViews() {
  const Step step = StepOf(*data);
  const bool season = data->seasonTable != nullptr;
  const bool repeating = season && step.id >= data->maxLevel;
  SetObjActive(seasonInstant, false);
  SetObjActive(normalObj, !repeating);
  SetObjActive(seasonMaxLevel, repeating);
  if (repeating) return seasonMaxLevel->SetData(*data->seasonTable);

  SetTextEx(Level, std::to_string(step.number));
  for (size_t i = 0; i < step.slots.size(); ++i) {
    const Slot& slot = step.slots[i];
    UIFundAward& award = *itemlist.at(i);
    const ClaimState state = PassState(*step.pass, step.id, slot.gear, step.reached);
    award.object().SetActive(slot.item != 0);
    award.InitInfo(slot.item, slot.count, !OwnsGear(*step.pass, slot.gear));
    award.IsGray(!step.reached);
    award.IsReceive(state == ClaimState::Claimable, state == ClaimState::Claimed);
  }
  IsGray(!step.reached);
  SetObjActive(line, step.lastReached);
  SetObjActive(lockObj, data->actType != 0 && !step.reached);
  SetObjActive(img4, season);

  const auto& pass = *Global<Passes>().SeasonInfo;
  const bool present = season && step.number == pass.level() && step.id < data->maxLevel - 1;
  SetObjActive(instantImg, present && InstantUnlockPrice(pass) > 0);
}

void BattlePassPrefabItem::IsGray(bool gray) {
  SetPicture(*levelimg, levelprite, gray ? 1 : 0);
  SetPicture(*lineImg, linesprite, gray ? 1 : 0);
  SetPicture(*img4, imgsprite, gray ? 1 : 0);
}

void BattlePassPrefabItem::OnClickIconBtn(int32_t index) {
  const Step step = StepOf(*data);
  const Slot& slot = step.slots.at(size_t(index));
  if (!step.reached) return Utils::UI::OpenItemInfo(slot.item, itemlist.at(size_t(index))->object());
  if (!OwnsGear(*step.pass, slot.gear))
    return data->seasonTable ? data->OpenGear(slot.gear)
                             : Utils::UI::OpenUITips("ChapterPassUnlock_Tips", true);
  if (IsClaimed(*step.pass, step.id, slot.gear)) return Utils::UI::OpenUITips("Tips_RewardAlreadyGot", true);
  Spawn(Claim(*data, slot.gear));
}

void BattlePassPrefabItem::OnInstantBtn() { seasonInstant->SetData(); }
