#pragma once
// Parse the JSON of login answers, pushes and storage objects into the guild features. The tables in app/hub/
// call them, so that they need none of the features' headers.
#include <string>

namespace Readers {

void GuildInfo(const std::string& json);
void GuildTaskUpdate(const std::string& json);
void GuildExchange(const std::string& json);
void GuildBoss(const std::string& json);
void GuildAuction(const std::string& json);

}  // namespace Readers
