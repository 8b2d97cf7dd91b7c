#pragma once
// What ReadMessage throws.
#include <stdexcept>
#include <string>

// Its text quotes what is wrong. `place` names only the message and its field, so that it can be logged.
struct Malformed : std::runtime_error {
  std::string place;
  Malformed(const std::string& what, std::string where) : std::runtime_error(what), place(std::move(where)) {}
};
