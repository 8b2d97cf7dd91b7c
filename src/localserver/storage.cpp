/*
 * Lists and writes a player's storage objects. A listing gathers one collection from the storage
 * rows of the groups, adds the texts in the player's ClientObjects record if the collection is
 * "user", sorts by key and cuts out a page. Writes reach only that record, and only under a few
 * fixed keys.
 */
#include "localserver/storage.h"

#include <nlohmann/json.hpp>

#include "errors.pb.h"
#include "util/contains.h"

namespace localserver {
namespace {

constexpr int kPage = 100;
constexpr std::string_view kWritable[] = {"ClientFunction", "ClientGuide", "MaiDianFunction",
                                          "ServerStorageDataKey"};

struct ClientObjects {
  TextMap user;
  DESCRIBE(user)
};

}  // namespace

gameserver::StoragePage ListStorage(CallContext& call, const gameserver::ListRequest& request) {
  if (request.UserId != call.user) throw Refusal(proto::errors::NotAllowed);
  std::vector<gameserver::StorageObject> all;
  for (auto* group : Groups())
    for (auto& row : group->storage)
      if (row.collection == request.Collection) row.list(call.player, all);
  if (request.Collection == "user")
    for (auto& [key, value] : call.player.Get<ClientObjects>().user) all.push_back({"", key, value, 1, 1});
  std::sort(all.begin(), all.end(), [](auto& a, auto& b) { return a.Key < b.Key; });

  // The cursor is the last key shown, so that a page is right whatever has come or gone meanwhile.
  gameserver::StoragePage page;
  // A limit of 0, a negative one or 250 all give 100.
  const size_t limit = request.Limit > 0 ? std::min(request.Limit, kPage) : kPage;
  for (auto& object : all) {
    if (!request.Cursor.empty() && object.Key <= request.Cursor) continue;
    // Reached only when a further object remains: with a limit of 100, 100 objects leave the
    // cursor unset, while 101 set it to the 100th key.
    if (page.Objects.size() == limit) {
      page.Cursor = page.Objects.back().Key;
      break;
    }
    object.Collection = request.Collection;
    page.Objects.push_back(std::move(object));
  }
  return page;
}

std::string WriteStorage(CallContext& call, const gameserver::WriteRequest& request) {
  // A pass of its own before anything is set, so that a bad last object leaves the earlier ones
  // unwritten too.
  for (auto& object : request.Objects) {
    if (object.Collection != "user" || !Contains(kWritable, object.Key))
      throw Refusal(proto::errors::NotAllowed);
    // The parser alone would also accept 5 or [].
    if (object.Value.empty() || object.Value[0] != '{' || !nlohmann::json::accept(object.Value))
      throw Refusal(proto::errors::BadInput);
  }
  std::string written;
  for (auto& object : request.Objects) {
    call.player.Change<ClientObjects>().user.Set(object.Key, object.Value);
    written += (written.empty() ? "" : " ") + object.Key;
  }
  return written;
}

std::string ClientObject(CallContext& call, const std::string& key) {
  return call.player.Get<ClientObjects>().user.Get(key);
}

}  // namespace localserver
