/*
 * Plays a figure's animations in sequence by waiting out their lengths; Phases::Play chains Open
 * and Close.
 */
#include "battle/projectiles/phases.h"

#include "engine/render/animated.h"

float PlayFigure(Object& object, std::string_view name, bool loop) {
  engine::Animated* figure = object.FindBelow<engine::Animated>();
  return figure && figure->Play(name, loop) ? figure->Length(name) : 0;
}

Task<> Phases::Open(Owner, Ref<engine::Animated> figure, Phases names) {
  if (figure && figure->Play(names.start, false)) co_await Delay(figure->Length(names.start));
  // Checked again because the figure may be gone after the wait.
  if (figure) figure->Play(names.loop, true);
}

Task<> Phases::Close(Owner, Ref<engine::Animated> figure, Phases names) {
  if (figure && figure->Play(names.end, false)) co_await Delay(figure->Length(names.end));
}

Task<> Phases::Play(Owner life, Ref<engine::Animated> figure, Phases names, float seconds) {
  // Fixed before the opening, whose length thus counts: 3 seconds with a closing of 0.5 start it
  // at 2.5.
  const double closing = Now().game + seconds - (figure ? figure->Length(names.end) : 0);
  co_await Open(life, figure, names);
  if (closing > Now().game) co_await Delay(closing - Now().game);
  co_await Close(life, figure, names);
}
