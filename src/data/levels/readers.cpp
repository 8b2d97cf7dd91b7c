#include "data/levels/readers.h"

#include "data/core/into.h"
#include "data/levels/levels.h"
#include "user.pb.h"

void Readers::LevelInfo(const std::string& json) { Into<&Levels::LevelInfo>(json); }
void Readers::LevelRevive(const std::string& json) { Into<&Levels::LevelRevive>(json); }
