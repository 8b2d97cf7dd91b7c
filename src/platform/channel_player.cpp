/*
 * Takes the default device id from the engine's own device state; a derived player may answer with
 * another.
 */
#include "platform/channel_player.h"

#include "engine/host/device.h"

std::string ChannelPlayer::DeviceId() { return App::State<engine::Device>().Id(); }
