#pragma once
// The window on a desktop, the whole screen on a phone: shows frames and hands fingers, mouse and keys to the
// run. It outlives a restart of the game.
#include <map>
#include <memory>
#include <string>

#include "engine/core/math.h"
#include "engine/render/painter.h"
#include "engine/render/target.h"

struct SDL_Window;
struct SDL_Renderer;
union SDL_Event;

namespace engine {

class Window {
 public:
  Window(const std::string& title, int width, int height, bool waits_for_display);
  ~Window();
  Window(const Window&) = delete;

  void Enter();                          // from now on the present run is shown and played here
  void Leave();                          // before that run ends
  void Read();                           // what players did since the last time
  void Draw(bool on);                    // whether steps draw; they do from Enter on
  void Show();                           // the frame that the last step has drawn
  bool Away() const { return away_; }    // minimised or in the background: nothing need be played
  bool Paces() const { return paces_; }  // Show waits for the display
  void Rest(double seconds);             // until something happens, at most so long

 private:
  void Take(const SDL_Event& event);
  void Resized();
  Vec2 Canvas(float x, float y) const;  // from the window's points
  int Finger(int64_t id, bool lifted);

  SDL_Window* window_ = nullptr;
  SDL_Renderer* renderer_ = nullptr;  // empty: there is no graphics card, frames are drawn in memory
  Pixels pixels_;
  std::unique_ptr<RenderTarget> target_;
  std::unique_ptr<Painter> painter_;
  std::map<int64_t, int> fingers_;  // small numbers for the system's
  bool away_ = false, paces_ = false;
};

}  // namespace engine
