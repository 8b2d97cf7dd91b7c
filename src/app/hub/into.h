#pragma once
// Where an answer, a push or a stored object goes, for the rows of the hub's tables:
//
//   {"rpc_level_Info", "", Into<&Levels::LevelInfo>}
//   {"rpc_shop", …, Into<&Shop::ShopInfo, proto::shop::RspShop>}     // found inside the answer
#include "app/hub/held.h"
#include "app/hub/stored_record.h"

template <class M>
struct MemberOf;
template <class F, class M>
struct MemberOf<Held<M> F::*> {
  using Feature = F;
  using Message = M;
};
template <class F, class T>
struct MemberOf<StoredRecord<T> F::*> {
  using Feature = F;
};

template <auto Record, class Answer = typename MemberOf<decltype(Record)>::Message>
void Into(const std::string& json) {
  (Global<typename MemberOf<decltype(Record)>::Feature>().*Record).Store(FromJson<Answer>(json));
}
template <auto Record>
void IntoOwn(const std::string& json) {  // what the game itself stores
  (Global<typename MemberOf<decltype(Record)>::Feature>().*Record).Read(json);
}
