// Sign-in rewards.
#include "localserver/records.h"
#include "user.pb.h"

namespace localserver {
namespace {

// Both records are listed under the same storage name, so a name may have several rows.
constexpr StorageRow kStorage[] = {
    {"user", ListRecord<proto::user::NoviceSign>},
    {"user", ListRecord<proto::user::SignInAward>},
};

}  // namespace

SERVER_GROUP(.storage = kStorage);

}  // namespace localserver
