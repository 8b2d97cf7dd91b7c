#include "ui/screens/shop/ad_resource_info.h"

#include "data/core/server_connection.h"
#include "data/player/red_dots.h"
#include "data/player/rewards.h"
#include "data/shop/shop.h"
#include "data/talents/talents.h"
#include "data/tutorial/guide_progress.h"
#include "platform/channel_logic.h"
#include "shop.pb.h"
#include "tables/rewarded_ad_tables.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/widgets/fill.h"
#include "user.pb.h"
#include "util/busy_scope.h"
#include "util/contains.h"

REGISTER(AdResourceInfo);

class AdResPrefab : public ComponentBase {
 public:
  Ref<ItemCommonPrefab> item;
  Ref<Object> arrow;  // to the next step
  Ref<Object> adImg;  // marks the step that comes next
  DESCRIBE(item, arrow, adImg)
};
REGISTER(AdResPrefab);

using Utils::TimeHelp::CurTime;

namespace {

constexpr int32_t kTalentGuide = 103;

}  // namespace

void AdResourceInfo::CpnAwake() {
  Global<ServerConnection>().Renewed.Add(this, &AdResourceInfo::UpdateItemList);  // each day anew
  if (IsMove && hideRoot) object().SetPosition(hideRoot->Position());
}

const std::vector<const DRAdResource*>& AdResourceInfo::Steps() const {
  return Utils::Table::Group(&DRAdResource::Type, int32_t(curType));
}

AdResourceInfo::Progress AdResourceInfo::ProgressNow() const {
  Progress progress;
  if (curType == AdResType::Talent) {
    const auto& record = *Global<Talents>().EvolveInfo;
    progress = {{record.reward().begin(), record.reward().end()}, record.refresh_time()};
  } else if (curType == AdResType::Role) {
    const auto* gift =
        Find(Global<Shop>().ShopInfo->daily_shop().ad_gift(), std::to_string(int32_t(curType)));
    if (gift) progress = {{gift->reward().begin(), gift->reward().end()}, gift->last_time()};
  } else {
    for (const DRAdResource* step : Steps()) progress.taken.push_back(step->Id);
  }
  return progress;
}

const DRAdResource* AdResourceInfo::NextStep() const {
  const IntList taken = ProgressNow().taken;
  for (const DRAdResource* step : Steps())
    if (!Contains(taken, step->Id)) return step;
  return nullptr;
}

bool AdResourceInfo::IsAllWatch() const { return curType != AdResType::Talent || !NextStep(); }

void AdResourceInfo::InitInfo(bool isShow, Action<> callBack) {
  if (!callBack_) callBack_ = std::move(callBack);
  UpdateItemList();
  if (isShow) Show();
}

void AdResourceInfo::UpdateItemList() {
  const Progress progress = ProgressNow();
  const DRAdResource* next = NextStep();
  const bool waiting = next && CurTime() < progress.readyAt;
  SetObjActive(countdown, waiting);
  if (waiting) countdown->SetCountDown(progress.readyAt, {this, &AdResourceInfo::UpdateItemList});
  if (!Steps().empty()) SetText(Desc, Steps().front()->Desc);

  FillFrom<AdResPrefab>(*itemlist, cell, Steps(), [&](AdResPrefab& made, const DRAdResource* step) {
    for (auto& [id, count] : step->Reward) made.item->RefreshData(id, count);
    made.item->IsReceive(false, Contains(progress.taken, step->Id));
    SetObjActive(made.arrow, step != Steps().back());
    SetObjActive(made.adImg, step == next);
    if (step == next && !waiting) made.item->CustomCallback = {this, [this, step] { Spawn(OnAdRes(step)); }};
  });
}

void AdResourceInfo::MoveTo(const Ref<Object>& place) {
  if (curType != AdResType::Talent || !IsMove || !place) return;
  auto& tutorial = Global<GuideProgress>();
  if (!tutorial.IsSkipGuide() && !tutorial.GuideComplete(kTalentGuide)) return;
  engine::TweenMoveWorld(object(), place->Position(), speed, {.key = "slide"});
}

Task<> AdResourceInfo::OnAdRes(Row<DRAdResource> step) {
  if (busy_) co_return;
  const BusyScope busy(busy_);
  const bool talent = curType == AdResType::Talent;
  // The placements are registered under these names, although they read the other way round.
  const bool watched = co_await ChannelLogic::PlayVedio(talent ? "AdType_Recruit" : "AdType_UnlockTalent");
  if (!watched) co_return;
  if (const auto* next = NextStep()) step = Utils::Table::Load<DRAdResource>(next->Id);  // of a new day
  HeldRewards held = Global<Rewards>().Hold();
  Task<bool> claim = talent ? Global<Talents>().RpcEvolveAdRes(step->Id)
                            : Global<Shop>().BuyShop(proto::shop::ADGIFT, step->Id);
  const bool taken = co_await std::move(claim);
  if (!taken) co_return;
  Global<Rewards>().ShowUIAward(held.Take(step->Reward));
  UpdateItemList();
  Hide();
  callBack_();
  talent ? CloseTalentWindow() : UpdateRedHot(RedDotType::RecruitPrivilege);
}
