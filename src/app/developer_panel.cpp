/*
 * Connects the panel's fields and buttons to shared state: the address inputs write into
 * GameConstants, and the label follows the current procedure. A change held back by the memory
 * switch waits in Switches until Resume carries it out.
 */
#include "app/developer_panel.h"

#include "app/game_constants.h"
#include "engine/core/text.h"
#include "framework/loading/data_loader.h"

REGISTER(GMMenu);

void ProcedureDebugMemory::Resume() {
  // Taking the target also clears it, so a second click finds null and changes nothing.
  const engine::ProcedureType next = std::exchange(App::State<Switches>().ToProcedure, nullptr);
  if (!next) return;
  LogInfo("DebugMemory To:" + engine::ShortName(*next));
  App::State<engine::Procedures>().Change(next);
}

void GMMenu::OnStart() { testRoot->SetActive(App::State<BuildSettings>().GM); }

void GMMenu::Update() {
  const auto* current = App::State<engine::Procedures>().Current();
  // While the game is parked, the label keeps the name of the procedure before it.
  if (testRoot->Active() && current && !dynamic_cast<const ProcedureDebugMemory*>(current))
    MemoryTest->text = engine::ShortName(typeid(*current));
}

void GMMenu::OnModifyTestPort() {
  auto& servers = App::State<GameConstants>();
  // Text that is not a number counts as 0 and leaves the port alone.
  if (const int32_t port = engine::ParseOr0(PortInput->Text()); port > 0)
    servers.SetServer(servers.ServerHost, port);
}

void GMMenu::OnModifySerAddress() {
  auto& servers = App::State<GameConstants>();
  if (!ServerInput->Text().empty()) servers.SetServer(ServerInput->Text(), servers.ServerPort);
}

void GMMenu::ClickGc() { ClientEntry::DataLoader()->ReleaseUnused(); }
