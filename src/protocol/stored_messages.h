#pragma once
// As ReadMessage (messages.h), for what the game itself has stored: see engine/core/stored.h.
#include <string_view>

#include "engine/core/stored.h"

namespace google::protobuf {
class Message;
}

void ReadStored(google::protobuf::Message& to, std::string_view json, engine::LeftOut& left_out);
