// What the player's data does in each frame, in this order.
#include "app/hub/global_component.h"
#include "app/hub/login_batch.h"
#include "data/core/overlay.h"
#include "data/guild/guild.h"
#include "data/heroes/fight_value.h"
#include "data/offers/month_cards.h"
#include "data/player/energy.h"
#include "data/player/rewards.h"
#include "data/social/rolling_notices.h"
#include "framework/storage/data_changes.h"

namespace {

using Step = void (*)();
// Changes collected since the last frame are posted first; what a later step adds waits for the
// next frame. The lambdas must not capture anything, or they would not convert to Step.
constexpr Step kUpdate[] = {
    DataContainerUpdateEventManager::PostAllEvent,
    [] { Global<Energy>().UpdateEnergeGain(); },
    [] { Global<MonthCards>().CheckEnd(); },
};
// UpdateWaitRequestData comes early because it may complete a login: the steps after it then see
// the finished state in the same frame.
constexpr Step kLateUpdate[] = {
    Overlay::Update,
    [] { Global<LoginBatch>().UpdateWaitRequestData(); },
    [] { Global<RollingNotices>().RollingNoticeLoop(); },
    [] { Global<Rewards>().ShowWaiting(); },
    [] { Global<FightValue>().GuildDataUpdate(); },
    [] { Global<Guild>().ReloadWhenStale(); },
};

}  // namespace

void GlobalComponent::Update() {
  // Each step has its own Guard, so that one which fails does not take the others with it.
  for (Step step : kUpdate) Guard("hub update", step);
}
void GlobalComponent::LateUpdate() {
  for (Step step : kLateUpdate) Guard("hub late update", step);
}
