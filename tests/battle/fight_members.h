#pragma once
// Writes down every member of everything that fights: features, heroes, wall, machines, weapons, enemies with
// their skills, summons. A test compares two moments with it.
#include <set>

#include "battle/members.h"

bool AllHaveArrived();  // everybody who was ordered is on the field, with his skills

std::map<std::string, std::string> FightMembers();  // "Hero501001: ActorBase.Hp" → "900"
// Features and kinds of weapons that it does not know yet: they belong into the lists of fight_members.cpp.
std::set<std::string> UnknownMembers();
