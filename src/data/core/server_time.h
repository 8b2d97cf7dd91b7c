#pragma once
#include "framework/base.h"

// Sets the clock by the server. Returns false when it did not answer; with `init` the player is told why.
Task<bool> RpcServerInfo(bool init);
