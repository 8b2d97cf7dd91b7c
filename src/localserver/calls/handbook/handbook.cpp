// The handbooks of weapon skills and monsters. An activated entry gains its stars by itself, as its progress
// passes each of the row's StarRequire values.
#include "localserver/handbook.h"

#include "consts.pb.h"
#include "engine/core/text.h"
#include "framework/constants.h"
#include "framework/enumerations/items.h"
#include "inventory.pb.h"
#include "localserver/checks.h"
#include "localserver/claims.h"
#include "localserver/wallet.h"
#include "tables/enemy_tables.h"
#include "tables/function_unlock_tables.h"
#include "tables/saturate.h"
#include "user.pb.h"

namespace localserver {
namespace {

using namespace proto::inventory;
using Const::TableDefine::HandbookType;
using Utils::Table::Load;

bool HasBook(int32_t type) {
  return HandbookType(type) == HandbookType::Skill || HandbookType(type) == HandbookType::Monster;
}

Handbook& BookOf(CallContext& call, int32_t type) {
  Require(HasBook(type));
  auto& books = call.player.Change<HandBookList>();
  return HandbookType(type) == HandbookType::Skill ? *books.mutable_skill() : *books.mutable_monster();
}

HandbookUnit& EntryOf(CallContext& call, const DRGuideList& row) {
  const std::string id = std::to_string(row.Id);
  HandbookUnit& entry = (*BookOf(call, row.Type).mutable_list())[id];
  entry.set_id(id);
  entry.set_sub_id(id);
  return entry;
}

// Also adds the entries of rows that are new in the table.
void UpdateStars(CallContext& call) {
  auto& books = call.player.Change<HandBookList>();
  books.mutable_skill()->clear_star();
  books.mutable_monster()->clear_star();
  for (const auto& row : Utils::Table::LoadAll<DRGuideList>()) {
    if (!HasBook(row.Type)) continue;
    HandbookUnit& entry = EntryOf(call, row);
    auto reached = [&](int32_t needed) { return entry.active() && needed > 0 && entry.progress() >= needed; };
    entry.set_star(int32_t(std::ranges::count_if(row.StarRequire, reached)));
    Handbook& book = BookOf(call, row.Type);
    book.set_star(book.star() + entry.star());
  }
}

void AddProgress(CallContext& call, const DRGuideList& row, int32_t amount) {
  if (!HasBook(row.Type) || amount < 1) return;
  HandbookUnit& entry = EntryOf(call, row);
  entry.set_progress(Saturate(int64_t(entry.progress()) + amount));
}

void Activate(CallContext& call, const DRGuideList& row) {
  HandbookUnit& entry = EntryOf(call, row);
  RequireClaimable(entry.progress() > 0, entry.active());
  entry.set_active(true);
  Grant(call, row.Reward, "Handbook");
}

// Sealing keeps a weapon out of the cards on offer and costs one item; unsealing is free.
void ToggleSeal(CallContext& call, const DRGuideList& row) {
  Require(HandbookType(row.Type) == HandbookType::Skill);
  HandbookUnit& entry = EntryOf(call, row);
  if (!entry.sealed())
    Spend(call, {{Const::GetTableConst(proto::consts::HandbookSealItemId), 1}}, "HandbookSeal");
  entry.set_sealed(!entry.sealed());
}

void ClaimStarReward(CallContext& call, const DRGuideReward& reward, bool doubled) {
  Handbook& book = BookOf(call, reward.Type);
  Require(book.star() >= reward.Require, errors::PreNotFinish);
  Require(!std::exchange((*book.mutable_star_reward())[reward.Require], true), errors::AlreadyRecieved);
  GrantAward(call, Times(reward.Reward, doubled ? 2 : 1), "HandbookReward");
}

std::string HandbookAction(CallContext& call) {
  const auto request = call.Read<ReqHandbookAction>();
  switch (request.action()) {
    case HANDBOOK_GET:
      break;
    case HANDBOOK_UPGRADE:
      UpdateStars(call);
      break;
    case HANDBOOK_ACTIVE:
      Activate(call, RowOf<DRGuideList>(ParseNumber(request.id())));
      UpdateStars(call);
      break;
    case HANDBOOK_SEAL:
      ToggleSeal(call, RowOf<DRGuideList>(ParseNumber(request.id())));
      break;
    case HANDBOOK_REWARD:
      ClaimStarReward(call, RowOf<DRGuideReward>(ParseNumber(request.id())), request.extra() == 1);
      break;
    default:
      throw Refusal(errors::BadInput);
  }
  return ToJson(call.player.Get<HandBookList>());
}

// For developers.
std::string UnlockAll(CallContext& call) {
  RequireDeveloper();
  for (const auto& row : Utils::Table::LoadAll<DRGuideList>())
    if (HasBook(row.Type)) EntryOf(call, row).set_active(true);
  UpdateStars(call);
  return ToJson(call.player.Get<HandBookList>());
}

constexpr CallRow kCalls[] = {{"rpc_unlock_all_hb", UnlockAll}, {"rpc_handbook", HandbookAction}};

}  // namespace

void RecordHandbook(CallContext& call, const proto::user::BattleDetail& battle) {
  for (const auto& [id, kills] : battle.monster()) {
    const auto enemy = Load<DREnemy>(engine::ParseOr0(id));
    if (const auto row = Load<DRGuideList>(enemy ? enemy->GuideListId : 0)) AddProgress(call, *row, kills);
  }
  for (const auto& [id, level] : battle.weapon())
    for (const auto* row : Utils::Table::Group(&DRGuideList::MainId, engine::ParseOr0(id)))
      if (HandbookType(row->Type) == HandbookType::Skill) AddProgress(call, *row, 1);
  UpdateStars(call);
}

SERVER_GROUP(.calls = kCalls, .begin = UpdateStars);

}  // namespace localserver
