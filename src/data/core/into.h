#pragma once
// Stores JSON in a record of a feature, for the readers of each area (data/<area>/readers.cpp):
//
//   Into<&Levels::LevelInfo>(json);
//   Into<&Shop::ShopInfo, proto::shop::RspShop>(json);  // the record lies inside this answer
#include "data/core/held.h"
#include "data/core/stored_record.h"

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
