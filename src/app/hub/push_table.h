#pragma once
// What the server tells by itself, by code. A feature that wants to hear of one adds a row in push_table.cpp.
#include "gameserver/socket.h"

void BindReceivedNotification(const gameserver::Notification& notification);
