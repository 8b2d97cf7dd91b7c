// Talents.
#include "localserver/records.h"
#include "user.pb.h"

namespace localserver {
namespace {

using proto::user::EvolveData;

constexpr CallRow kCalls[] = {
    {"rpc_get_evolve", Record<EvolveData>},
};
constexpr StorageRow kStorage[] = {
    {"user", ListRecord<proto::user::EvolveData>},
};

}  // namespace

SERVER_GROUP(.calls = kCalls, .storage = kStorage);

}  // namespace localserver
