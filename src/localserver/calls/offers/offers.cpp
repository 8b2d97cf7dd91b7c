// The storage objects of gift bags, month cards, purchases and funds.
#include "localserver/records.h"
#include "user.pb.h"

namespace localserver {
namespace {

constexpr StorageRow kStorage[] = {
    {"user", ListRecord<proto::user::GiftBags>},
    {"user", ListRecord<proto::user::MonthCards>},
    {"user", ListRecord<proto::user::BuyGoodInfo>},
    {"user", ListRecord<proto::user::UserFrunds>},
};

}  // namespace

SERVER_GROUP(.storage = kStorage);

}  // namespace localserver
