// Passes, gift bags, funds and recharge rewards.
#include "activity.pb.h"
#include "localserver/records.h"
#include "user.pb.h"

namespace localserver {
namespace {

constexpr CallRow kCalls[] = {
    {"rpc_battle_pass", AskFullRecord<proto::activity::RspBattlePass>},
    {"rpc_season_pass", AskFullRecord<proto::activity::RspSeasonPass>},
};
constexpr StorageRow kStorage[] = {
    {"user", ListRecord<proto::user::GiftBags>},
    {"user", ListRecord<proto::user::MonthCards>},
    {"user", ListRecord<proto::user::BuyGoodInfo>},
    {"user", ListRecord<proto::user::UserFrunds>},
};

}  // namespace

SERVER_GROUP(.calls = kCalls, .storage = kStorage);

}  // namespace localserver
