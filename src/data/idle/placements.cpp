#include "data/idle/placements.h"

#include "data/core/ask_into.h"
#include "data/core/loads.h"
#include "data/player/analytics_events.h"
#include "data/player/red_dots.h"
#include "framework/enumerations/items.h"
#include "inventory.pb.h"
#include "protocol/flat_json.h"
#include "tables/idle_reward_tables.h"
#include "util/table.h"

using namespace proto::inventory;
using Const::TableDefine::IdleType;

namespace {

void UpdateRedDots(const PlacementReq& request) {
  if (request.action() != PLACEMENT_REWARD) {
    UpdateRedHot(RedDotType::Training);
    UpdateRedHot(RedDotType::Institute);
  } else if (const auto post = Utils::Table::Load<DRIdlePlacement>(request.id())) {
    UpdateRedHot(IdleType(post->Type) == IdleType::Training ? RedDotType::Training : RedDotType::Institute);
  }
}

}  // namespace

Task<bool> Placements::ReqPlacementInfo(PlacementReq request) {
  const auto before = PlacementInfo.Get();
  const bool answered = co_await AskInto({"rpc_placement_action", request, true}, PlacementInfo);
  if (!answered) co_return false;
  MDEvent_IdlePlacement(request, *before, *PlacementInfo);
  UpdateRedDots(request);
  co_return true;
}

Task<bool> Placements::InitPlacementInfo(bool overlay) {
  PlacementReq request;
  request.set_action(PLACEMENT_INFO);
  const bool answered = co_await LoadInto({"rpc_placement_action", request, overlay}, PlacementInfo);
  if (answered) UpdateRedDots(request);
  co_return answered;
}

void Placements::UpdatePlacementInfo(const std::string& content) {
  for (const std::string& json : PushMessages(PushForm::Content, content))
    PlacementInfo.Change([&](PlacementRes& info) { *info.mutable_base() = FromJson<PlacementDatas>(json); });
}
