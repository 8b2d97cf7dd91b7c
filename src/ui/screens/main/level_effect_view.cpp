#include "ui/screens/main/level_effect_view.h"

#include "data/levels/levels.h"
#include "framework/enumerations/levels.h"
#include "tables/level_tables.h"
#include "tables/parts.h"
#include "ui/framework/screen.h"
#include "ui/widgets/reward_row.h"
#include "user.pb.h"
#include "util/table.h"

REGISTER(LevelEffectView);

struct LevelEffectItemModel {
  int32_t times = 0;  // passes that it takes
  Row<DRLevelEffect> effTable{};
  bool reached = false, claimed = false;
  Action<int32_t> claim;
};

class LevelEffectItem : public OSAItem<LevelEffectItemModel> {
 public:
  void UpdateViews() override;
  void OnClickReward() { data->claim(data->times); }

  Ref<Label> title, desc;
  Ref<RewardRow> Gifts;
  Ref<Object> LockImg, RewardBtn, RecievedTag, achievementTag;
  DESCRIBE(title, desc, Gifts, LockImg, RewardBtn, RecievedTag, achievementTag)
  ACTIONS(OnClickReward)
};
CELL(LevelEffectItemModel, LevelEffectItem);

using Const::TableDefine::Level::EffectType;

namespace {

IntMap ItemsOf(const DRLevelEffect& effect) {
  IntMap items;
  if (EffectType(effect.Type) != EffectType::Items) return items;
  for (const auto& [item, count] : ReadParts<ItemCount>(effect, &DRLevelEffect::Parameter))
    items.Set(item, count);
  return items;
}

}  // namespace

void LevelEffectItem::UpdateViews() {
  const DRLevelEffect& effect = *data->effTable;
  SetText(title, "LevelEffect_UnlockRequirement", data->times);
  const auto type = EffectType(effect.Type);
  const bool hasNumber = type == EffectType::PickRange || type == EffectType::WeakerEnemies;
  if (hasNumber && !effect.Parameter.empty())
    SetText(desc, effect.Desc, effect.Parameter[0]);
  else
    SetText(desc, effect.Desc);

  const IntMap items = ItemsOf(effect);
  Gifts->Show(items, data->claimed);
  SetObjActive(achievementTag, data->reached);
  SetObjActive(LockImg, !data->reached);
  SetObjActive(RewardBtn, !items.empty() && data->reached && !data->claimed);
  SetObjActive(RecievedTag, !items.empty() && data->claimed);
}

void LevelEffectView::CpnStart() {
  Global<Levels>().LevelInfo.Changed.Add(this, &LevelEffectView::UpdateItemList);
}

void LevelEffectView::Show() {
  const auto level = Utils::Table::Load<DRLevel>(Global<Levels>().Levelid());
  if (level->PassTimeReward.empty()) return LogWarning(std::to_string(level->Id) + " 没有配备通关效果");
  GameComponent::Show();
  UpdateItemList();
}

void LevelEffectView::UpdateItemList() {
  const auto level = Utils::Table::Load<DRLevel>(Global<Levels>().Levelid());
  const auto record = Global<Levels>().GetLevelEffect(level->Id);
  std::vector<LevelEffectItemModel> models;
  for (const auto& [times, effect] : level->PassTimeReward) {
    const int32_t* state = record ? Find(record->state(), times) : nullptr;
    models.push_back({.times = times,
                      .effTable = Utils::Table::Load<DRLevelEffect>(effect),
                      .reached = Global<Levels>().HasReached(level->Id, times),
                      .claimed = state && *state > 0,
                      .claim = {this, &LevelEffectView::Claim}});
  }
  itemlist->SetItems(std::move(models));
}

void LevelEffectView::Claim(int32_t times) {
  Spawn(Global<Levels>().RpcLevelEffectReward(Global<Levels>().Levelid(), times));
}
