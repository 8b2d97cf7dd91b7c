/*
 * Runs a clock up to length in place of decoding, and shows a picture named after the address.
 */
#include "engine/render/video.h"

namespace engine {

void Video::Prepare(std::string from) {
  Release();
  address = std::move(from);
  // The copy in asked reveals a Release or another Prepare that came before this runs.
  App::Later(LifeOf(*this), [this, asked = address] {
    if (asked != address) return;  // another one meanwhile
    std::string_view name = address;
    name.remove_prefix(name.rfind('/') + 1);
    sprite.name = name.substr(0, name.rfind('.'));
    Prepared.Raise();
  });
}
void Video::Release() {
  address.clear();
  sprite = {};
  time_ = 0;
  plays_ = false;
}
void Video::Play() {
  if (time_ >= length) time_ = 0;
  plays_ = !address.empty();
}
void Video::Update() {
  if (!plays_) return;
  time_ += Now().real_step;
  if (time_ < length) return;
  // Set before Ended is raised, so that a handler's call of Play is not undone.
  time_ = loop ? 0 : length;
  plays_ = loop;
  Ended.Raise();
}

REGISTER(Video);

}  // namespace engine
