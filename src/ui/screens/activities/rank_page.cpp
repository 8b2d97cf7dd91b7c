// The ranking page of a draw event: the best three on a podium, the places up to 100 in a list with the
// player's own below it, and in a second view the rewards of the places.
#include "activity.pb.h"
#include "consts.pb.h"
#include "data/activities/gacha_ranking.h"
#include "engine/core/text.h"
#include "framework/constants.h"
#include "tables/activity_tables.h"
#include "tables/draw_tables.h"
#include "ui/screens/activities/festival_activity_base.h"
#include "ui/screens/activities/gacha_rank.h"
#include "ui/widgets/model_holder.h"
#include "util/short_text.h"

// A place on the podium.
class RankPlatform : public GameComponent {
 public:
  void SetData(const GachaRankRecord& record);  // may be null

  int32_t ranking = 1;
  Ref<Label> level, Name, integral;
  Ref<Image> head;
  Ref<ModelHolder> model;
  Ref<Object> infoObj, nullObj;
  DESCRIBE(ranking, level, Name, integral, head, model, infoObj, nullObj)
};
REGISTER(RankPlatform);

class NewActivityRank : public FestivalActivityBase {
 public:
  ENUM(View, Ranking = 1, Rewards);

  void Show() override;
  void OnToggle(View view);

  std::vector<Ref<RankPlatform>> platforms;  // by place - 1
  Ref<OSAListAdapter> itemlist;
  Ref<GachaRankPrefab> selfRank;
  Ref<Object> rankTitle, awardTitle;
  Ref<Label> tips;
  DESCRIBE_MORE(FestivalActivityBase, platforms, itemlist, selfRank, rankTitle, awardTitle, tips)
  ACTIONS_MORE(FestivalActivityBase, OnToggle)

 private:
  void InitPage() override;
  Task<> LoadRanking();
  void UpdateRanking();
  void UpdateItemlist();
  GachaRankRecord RecordAt(int32_t place) const;

  std::map<int32_t, GachaRankRecord> recordList;  // by place
  View ranktype = View::Ranking;
};
REGISTER(NewActivityRank);

namespace {

constexpr int32_t kFirstListedPlace = 4, kLastListedPlace = 100;

}  // namespace

void RankPlatform::SetData(const GachaRankRecord& record) {
  const bool taken = record && record->rank() == ranking;
  SetObjActive(infoObj, taken);
  SetObjActive(nullObj, !taken);
  if (!taken) return;
  Spawn(model->LoadRoleUIModelASync(engine::ParseOr0(record->role_id()), record->role_skin()));
  ShowRankedPlayer(*record, Name, head);
  SetTextEx(integral, std::to_string(record->value()));
  SetTextEx(level, Utils::Text::LevelText(int32_t(record->level())));
}

void NewActivityRank::InitPage() {
  SetText(tips, "RankTips", Const::GetTableConst(proto::consts::GachaRankTop10Amount),
          Const::GetTableConst(proto::consts::GachaRankTop10Times));
}

void NewActivityRank::Show() {
  FestivalActivityBase::Show();
  SetObjActive(windomTips, false);
  if (activityTable) Spawn(LoadRanking());
}

Task<> NewActivityRank::LoadRanking() {
  Task<bool> loading = Global<GachaRanking>().ReqGachaRankInfo(activityTable->Id);
  UpdateRanking();
  const bool loaded = co_await loading;
  if (loaded) UpdateRanking();
}

void NewActivityRank::UpdateRanking() {
  const auto& ranking = Global<GachaRanking>().GachaRankInfo;
  recordList.clear();
  for (const auto& record : ranking->records()) recordList.emplace(record.rank(), ranking.Part(&record));
  selfRank->UpdateInfo(ranking.Part(ranking->has_self_record() ? &ranking->self_record() : nullptr), {},
                       true);
  int32_t place = 0;
  for (auto& platform : platforms) platform->SetData(RecordAt(++place));
  UpdateItemlist();
}

GachaRankRecord NewActivityRank::RecordAt(int32_t place) const {
  const auto found = recordList.find(place);
  return found == recordList.end() ? nullptr : found->second;
}

void NewActivityRank::UpdateItemlist() {
  SetObjActive(rankTitle, ranktype == View::Ranking);
  SetObjActive(awardTitle, ranktype != View::Ranking);
  std::vector<GachaRankModel> rows;
  if (ranktype == View::Ranking) {
    for (int32_t place = kFirstListedPlace; place <= kLastListedPlace; ++place)
      rows.push_back({.rankInfo = RecordAt(place), .index = place});
  } else if (activityTable) {
    for (const DRGachaRank* band : Utils::Table::Group(&DRGachaRank::Type, activityTable->RelatId))
      rows.push_back({.table = band, .index = int32_t(rows.size())});
  }
  itemlist->SetItems(std::move(rows));
}

void NewActivityRank::OnToggle(View view) {
  if (std::exchange(ranktype, view) == view) return;
  UpdateItemlist();
  itemlist->ScrollTo(0);
}
