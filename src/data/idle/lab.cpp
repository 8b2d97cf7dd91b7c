#include "data/idle/lab.h"

#include "data/core/ask_into.h"
#include "engine/core/text.h"
#include "inventory.pb.h"
#include "platform/analytics.h"
#include "platform/analytics_payloads.h"
#include "protocol/flat_json.h"
#include "ui/reddot/red_dot_manage.h"

using namespace proto::inventory;

IntMap Lab::GetLabRoleInfo() const {
  IntMap heroes;
  for (const auto& [id, station] : InOrder(LabInfo->datas()))
    if (!station.role_id().empty()) heroes.Set(id, engine::ParseOr0(station.role_id()));
  return heroes;
}

Task<bool> Lab::ReqLabInfo(LabReq request) {
  auto asking = AskInto({"rpc_lab_action", request, true}, LabInfo);
  const bool answered = co_await asking;
  if (!answered) co_return false;
  ChannelLogic::SendShuShuEvent(ShuShuEvent::Lab_Data(request, *LabInfo));
  RedDotManage::UpdateRedHot(RedDotType::Lab);
  co_return true;
}

Task<bool> Lab::InitLabInfo() {
  LabReq request;
  request.set_action(LAB_INFO);
  return ReqLabInfo(request);
}

void Lab::UpdateLabInfo(const std::string& content) {
  for (const std::string& json : PushMessages(PushForm::Content, content))
    LabInfo.Store(FromJson<LabDatas>(json));
}
