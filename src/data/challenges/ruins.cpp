#include "data/challenges/ruins.h"

#include "user.pb.h"

int32_t Ruins::BattlesWon() const { return ruinsInfo->season().clientdata().challengesuccesscount(); }
int64_t Ruins::WallHpMax() const { return ruinsInfo->season().clientdata().hpmax(); }
