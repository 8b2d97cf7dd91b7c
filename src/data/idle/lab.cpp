#include "data/idle/lab.h"

#include "data/core/ask_into.h"
#include "data/core/loads.h"
#include "data/player/analytics_events.h"
#include "data/player/red_dots.h"
#include "engine/core/text.h"
#include "inventory.pb.h"
#include "protocol/flat_json.h"

using namespace proto::inventory;

IntMap Lab::GetLabRoleInfo() const {
  IntMap heroes;
  for (const auto& [id, station] : InOrder(LabInfo->datas()))
    if (!station.role_id().empty()) heroes.Set(id, engine::ParseOr0(station.role_id()));
  return heroes;
}

Task<bool> Lab::ReqLabInfo(LabReq request) {
  const bool answered = co_await AskInto({"rpc_lab_action", request, true}, LabInfo);
  if (!answered) co_return false;
  MDEvent_Lab(request, *LabInfo);
  UpdateRedHot(RedDotType::Lab);
  co_return true;
}

Task<bool> Lab::InitLabInfo() {
  LabReq request;
  request.set_action(LAB_INFO);
  return LoadInto({"rpc_lab_action", request, true}, LabInfo);
}

void Lab::UpdateLabInfo(const std::string& content) {
  for (const std::string& json : PushMessages(PushForm::Content, content))
    LabInfo.Store(FromJson<LabDatas>(json));
}
