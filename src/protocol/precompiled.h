#pragma once
// Precompiled for all sources that may use messages: the engine's core and the message library. The generated
// headers stay out, so that editing a .proto file rebuilds only its users.
#include <google/protobuf/generated_enum_reflection.h>
#include <google/protobuf/generated_message_bases.h>
#include <google/protobuf/generated_message_reflection.h>
#include <google/protobuf/generated_message_util.h>
#include <google/protobuf/map_entry.h>
#include <google/protobuf/map_field_inl.h>
#include <google/protobuf/message.h>

#include "engine/core.h"
