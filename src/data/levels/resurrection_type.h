#pragma once
// How a fallen hero gets up again. The game asks the server for the first three by their numbers; equipment
// does it without the server.
enum class ResurrectionType { AD, Coin, Diamond, Equip };
