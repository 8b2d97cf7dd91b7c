/*
 * Guards the way to the offerwall with two tests, on VPN use and on the advertising id. CpnStart
 * hides the entry if either fails; a click tests again, asks for the VPN state afresh and only
 * then shows the wall. Findings go into the player's storage, where later tests read them.
 */
#include "ui/framework/free_diamond.h"

#include "data/offers/offerwall.h"
#include "data/player/server_storage.h"
#include "framework/tips.h"
#include "platform/analytics.h"
#include "platform/channel_logic.h"
#include "platform/native_bridge.h"
#include "platform/sdk_receive.h"

REGISTER(FreeDiamond);

using Utils::UI::OpenUITips;

namespace {

// The stored flag counts as much as the current state, so a player once marked stays excluded with
// the VPN off.
bool HidesItsPlace() {
  return App::State<SDKConst>().vpnState || Global<ServerStorage>().StorageData->vpnUser;
}
bool SameDevice() {
  const std::string &now = App::State<SDKConst>().gaid, &known = Global<ServerStorage>().StorageData->gaid;
  // A device without an id fails; a player with no stored id passes with whatever id the device
  // has.
  return !now.empty() && (known.empty() || known == now);
}
void ReportClick(const char* result) { ChannelLogic::SendShuShuEvent("Tapjoy_Click", {{"result", result}}); }

}  // namespace

void StorageIntegralWall() {
  const auto& device = App::State<SDKConst>();
  auto& storage = Global<ServerStorage>().StorageData;
  // Only an empty stored id is filled in, so a different device cannot replace the known one.
  const bool new_id = storage->gaid.empty() && !device.gaid.empty(),
             vpn = device.vpnState && !storage->vpnUser;
  if (new_id) storage->gaid = device.gaid;
  if (vpn) storage->vpnUser = true;
  if (new_id || vpn) storage.Save();
}

void FreeDiamond::CpnStart() {
  if (OnChannel(PlatformType::IOS) || HidesItsPlace() || !SameDevice()) return Hide();
  Global<Offerwall>().ClaimEarlier();
}
Task<> FreeDiamond::OnClickTapjoy() {
  if (HidesItsPlace()) {
    ReportClick("vpnfail");
    co_return OpenUITips("VPNBanned", true);
  }
  if (!SameDevice()) {
    ReportClick("gaidfail");
    co_return OpenUITips("GAID Error", false);
  }
  ReportClick("success");
  const bool vpn = co_await ChannelLogic::GetVPNState();
  // Comes before the VPN exit below, so the findings are saved even if the wall stays shut.
  StorageIntegralWall();
  if (vpn) {
    ReportClick("vpnfail");
    co_return OpenUITips("VPNBanned", true);
  }
  ChannelLogic::SendShuShuEvent("Tapjoy_request");
  Global<Offerwall>().Show();
}
