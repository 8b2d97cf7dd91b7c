/*
 * Combines the server's placement record with the table rows into the state that the idle screens
 * show. NextOutput and WorkingHeroes build on PostStateOf and call it afresh, storing nothing, so
 * an answer holds only for the record and the clock at that moment.
 */
#include "ui/screens/idle/post_state.h"

#include <cmath>
#include <cstdio>

#include "data/heroes/heroes.h"
#include "data/idle/placements.h"
#include "framework/enumerations/items.h"
#include "inventory.pb.h"
#include "tables/hero_tables.h"
#include "tables/idle_reward_tables.h"
#include "util/text.h"
#include "util/time_help.h"

using Const::TableDefine::IdleType;
using Const::TableDefine::IdleUnlockType;

PostState PostStateOf(const DRIdlePlacement& row) {
  const auto info = Global<Placements>().PlacementInfo.Get();
  const auto* data = Find(info->base().datas(), row.Id);
  // A post that the server has no entry for is open only if its table row makes it free, and it
  // has no hero and no times.
  if (!data) return {.open = IdleUnlockType(row.UnlockType) == IdleUnlockType::Free};
  PostState post{.hero = engine::ParseOr0(data->roleid()),
                 .beginTime = data->begin_time(),
                 .expireTime = data->expire_time()};
  if (!Utils::Table::Load<DRRole>(post.hero)) post.hero = 0;  // an update has removed him
  if (const auto* reward = Find(info->reward(), row.Id)) {
    post.proficiency = reward->proficiency();
    for (const auto& [item, count] : InOrder(reward->items())) post.items.Add(engine::ParseOr0(item), count);
  }
  // This has to follow the reading of the reward, which HasReward looks at. With an expireTime of
  // 1000 and nothing waiting, the post is open at 999 and closed at 1000.
  post.open = post.expireTime <= 0 || Utils::TimeHelp::CurTime() < post.expireTime || post.HasReward();
  return post;
}

int64_t NextOutput(const DRIdlePlacement& row) {
  const PostState post = PostStateOf(row);
  const auto hero = post.open ? Global<Heroes>().GetRole(post.hero) : nullptr;
  const auto award = hero ? PlacementAward(row, hero->level()) : Row<DRIdleAward>();
  // The test of SingleTime also keeps the division below from dividing by zero.
  if (!award || award->SingleTime <= 0) return 0;
  const int64_t worked = std::max<int64_t>(Utils::TimeHelp::CurTime() - post.beginTime, 0);
  if (worked >= row.MaxTime) return 0;
  // The next whole round after now: begun at 1000 with rounds of 600, at 2500 worked is 1500, 1500
  // / 600 + 1 is 3, and the result is 2800. If the post expires at 2700, that round is never
  // finished and the answer is 0.
  const int64_t next = post.beginTime + (worked / award->SingleTime + 1) * award->SingleTime;
  return post.expireTime > 0 && next > post.expireTime ? 0 : next;
}

// A hero left at a closed post is not counted, so he can be chosen elsewhere.
IntList WorkingHeroes() {
  IntList heroes;
  for (const auto& row : Utils::Table::LoadAll<DRIdlePlacement>())
    if (const PostState post = PostStateOf(row); post.open && post.hero > 0) heroes.push_back(post.hero);
  return heroes;
}

bool IsTraining(const DRIdlePlacement& row) { return IdleType(row.Type) == IdleType::Training; }

std::string PlacementCapText(const DRIdlePlacement& row) {
  const int64_t hours = row.MaxTime / Utils::TimeHelp::hour;
  // Rate is a factor on income and is shown as the gain: 1.5 becomes 50%. Rounding keeps a value
  // just under a whole percent from losing one.
  if (IdleUnlockType(row.UnlockType) != IdleUnlockType::Money)
    return Utils::Text::GetLanguageText("MaxTime_Tips", hours);
  return Utils::Text::GetLanguageText("MaxTime_Tips2", hours,
                                      std::to_string(std::lround((row.Rate - 1) * 100)) + "%");
}

std::string HourlyText(const HourlyIncome& income) {
  char text[32];
  std::snprintf(text, sizeof text, "%g", double(income.amount));
  return text;
}
