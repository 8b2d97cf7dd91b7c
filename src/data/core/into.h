#pragma once
// How a table says which record or operation takes a text of the server: Into<&Feature::member>.
//
//   Into<&Levels::LevelInfo>                     // the text replaces this record
//   Into<&Shop::ShopInfo, proto::shop::RspShop>  // the record lies inside this answer
//   Into<&Wallet::updateWallet>                  // called with the text, or the message that it takes
#include "data/core/held.h"
#include "data/core/stored_record.h"

namespace into {

template <class Answer, class Feature, class Message>
void Give(Held<Message> Feature::* record, const std::string& json) {
  using Sent = std::conditional_t<std::is_void_v<Answer>, Message, Answer>;
  (Global<Feature>().*record).Store(FromJson<Sent>(json));
}
template <class Answer, class Feature, class T>
void Give(StoredRecord<T> Feature::* record, const std::string& json) {
  (Global<Feature>().*record).Read(json);
}
template <class Answer, class Feature, class Result, class Argument>
void Give(Result (Feature::*operation)(Argument), const std::string& json) {
  if constexpr (std::is_convertible_v<const std::string&, Argument>)
    (void)(Global<Feature>().*operation)(json);
  else
    (void)(Global<Feature>().*operation)(FromJson<std::remove_cvref_t<Argument>>(json));
}

}  // namespace into

template <auto Member, class Answer = void>
void Into(const std::string& json) {
  into::Give<Answer>(Member, json);
}
