#pragma once
// The player's storage objects on the game server, read at login. Which key fills which record stands in
// user_storage.cpp.
#include <functional>
#include <string>

#include "data/core/held_pieces.h"
#include "gameserver/client.h"

Task<> GetAllData();  // the collection "user"; throws when it cannot be listed

// Every object of a collection, page by page. Those that `take` cannot read are logged and left out.
Task<> ReadCollection(std::string collection, std::function<void(const std::string& value)> take);

template <class M>
Task<> ReadPieces(std::string collection, HeldPieces<M>* to) {
  auto all = std::make_shared<typename HeldPieces<M>::Map>();
  auto reading = ReadCollection(collection, [all](const std::string& value) {
    M piece = FromJson<M>(value);
    (*all)[piece.uid()] = std::make_shared<M>(piece);
  });
  co_await reading;
  to->Replace(std::move(*all));
}
