#include "data/guild/readers.h"

#include "data/core/into.h"
#include "data/guild/guild.h"
#include "guild.pb.h"

void Readers::GuildInfo(const std::string& json) { Into<&Guild::GuildInfo>(json); }
