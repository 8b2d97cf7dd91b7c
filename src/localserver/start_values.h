#pragma once
// What a new player begins with, and the few rules of the first calls.
#include <cstdint>

namespace localserver {

struct Amount {
  const char* item;
  int64_t count;
};
// Energy, experience, diamonds, gold and pet food are always there; then what a new account is given.
inline constexpr Amount kFirstWallet[] = {{"level", 1},  {"201001", 30}, {"202001", 0}, {"203001", 0},
                                          {"204001", 0}, {"209002", 0},  {"211001", 2}};
inline constexpr const char* kFirstHero = "501001";
inline constexpr int32_t kFirstWall = 1;
inline constexpr const char* kFirstMainlineTask = "6001";
inline constexpr int32_t kEnergy = 201001;
inline constexpr int64_t kMostEnergy = 30;  // that comes by itself
inline constexpr int64_t kSecondsPerEnergy = 360;

}  // namespace localserver
