#include "data/core/storage_list.h"

#include "data/core/server_connection.h"

Task<gameserver::StoragePage> ListStoragePage(std::string collection, std::string cursor) {
  constexpr int kPageSize = 100;
  const GameConnection from = Global<ServerConnection>().current;
  co_return co_await from.Client->ListStorage(from.Session, collection, from.Account.User.Id, kPageSize,
                                              cursor);
}

void ReadStorageObject(const gameserver::StorageObject& object, const StorageReader& read) {
  Guard(("stored record " + object.Collection + "/" + object.Key).c_str(), [&] { read(object.Value); });
}

Task<> ReadCollection(std::string collection, StorageReader read) {
  std::string cursor;
  do {
    const gameserver::StoragePage page = co_await ListStoragePage(collection, cursor);
    for (const auto& object : page.Objects) ReadStorageObject(object, read);
    cursor = page.Cursor;
  } while (!cursor.empty());
}
