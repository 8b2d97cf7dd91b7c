// Pets and war-machine chips.
#include "inventory.pb.h"
#include "localserver/records.h"

namespace localserver {
namespace {

constexpr StorageRow kStorage[] = {
    {"user", ListRecord<proto::inventory::RspPetAction>},
    {"MechaChip", ListPieces<proto::inventory::MechaChip>},
};

}  // namespace

SERVER_GROUP(.storage = kStorage);

}  // namespace localserver
