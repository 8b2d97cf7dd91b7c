#pragma once
// Reading what the game itself has stored, perhaps in another version: what has no place in this one, or no
// longer fits its type, is left out, and the rest stays.
#include <set>
#include <string>

#include "engine/core/describe.h"

namespace engine {

using LeftOut = std::set<std::string>;  // names of types and members, such as "Wallet.amounts"

void ReadStored(const Type& type, void* to, std::string_view json, LeftOut& left_out);
void ReadStored(const Type& type, void* to, std::string_view json);  // logs what it leaves out
template <class T>
void ReadStored(std::string_view json, T& to) {
  ReadStored(TypeOf<T>(), &to, json);
}

void LogLeftOut(const LeftOut& names);

}  // namespace engine
