#pragma once
// Builds the remote calls of the guild features: they show the overlay and word the guild's own errors.
#include "data/core/ask_into.h"
#include "data/core/loads.h"

Call GuildCall(std::string id, Payload payload = {}, bool overlay = true);
Call LeaveGuildCall();
Call KickCall(std::string userId);
