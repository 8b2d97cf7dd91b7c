#include "data/player/rewards.h"

#include "data/core/server_connection.h"
#include "engine/core/text.h"
#include "framework/objects/scene_base.h"
#include "framework/open_ui.h"
#include "protocol/flat_json.h"
#include "util/loading.h"

IntMap HeldRewards::Take(const IntMap& otherwise) {
  IntMap all;
  if (kept_) std::swap(all, *kept_);
  return all.empty() ? otherwise : all;
}

HeldRewards Rewards::Hold() {
  HeldRewards held;
  held.kept_ = std::make_shared<IntMap>();
  held_->push_back(held.kept_);
  return held;
}

// Holders end in any way, also with the whole app: so they are looked for, and need not tell.
void Rewards::LetGo() {
  std::erase_if(*held_, [this](auto& kept) {
    if (kept.use_count() > 1) return false;
    for (auto& [id, count] : *kept) waiting_->Add(id, count);
    return true;
  });
}

void Rewards::RewardNotice(const std::string& json) {
  IntMap rewards;
  for (auto& [key, text] : ReadTexts(json)) {
    const int32_t id = engine::ParseOr0(key), count = engine::ParseOr0(text);
    if (id > 0 && count > 0) rewards.Add(id, count);
  }
  LetGo();
  IntMap& to = held_->empty() ? *waiting_ : *held_->back();
  for (auto& [id, count] : rewards) to.Add(id, count);
}

bool Rewards::BeingShown() const {
  return !held_->empty() || !waiting_->empty() || Utils::UI::IsOpen("UIAward") ||
         Utils::UI::IsOpen("UIAwardAnimation");
}

void Rewards::Closed() {
  closed_.Mark();
  RewardCloseEvent.Raise();
}

void Rewards::ShowWaiting() {
  LetGo();
  const bool busy = Global<ServerConnection>().inFight || Utils::IsLoading();
  if (!waiting_->empty() && !busy && SceneBase::CurrentLogicScene())
    ShowUIAward(std::exchange(*waiting_, {}));
}

void Rewards::ShowUIAward(const IntMap& rewards, Action<> closed) {
  if (!rewards.empty())
    Utils::UI::OpenUI("UIAward", Utils::UIParameter::UIAward{rewards, std::move(closed)});
  else
    closed();
}

Task<> ShowAward(IntMap rewards) {
  if (!rewards.empty())
    co_await Utils::UI::OpenUI("UIAward", Utils::UIParameter::UIAward{rewards, {}}).Closed();
}
