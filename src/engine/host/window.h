#pragma once
// The window on a desktop, the whole screen on a phone: presents frames and feeds input to the run. It
// outlives a restart of the game.
#include <map>
#include <memory>
#include <optional>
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
  // In real time it keeps the display's pace and is heard. With `imitated_card`, also draws through a
  // graphics driver that has no card behind it, as the tests do.
  Window(const std::string& title, int width, int height, bool real_time, bool imitated_card = false);
  ~Window();
  Window(const Window&) = delete;

  void Enter();        // attaches the current run
  void Leave();        // detaches it; call before it ends
  void Read();         // polls input and window events
  void Draw(bool on);  // whether steps draw; they do from Enter on
  void Show();         // presents the last step's frame

  void Rest(double seconds);  // sleeps until an event arrives, at most so long

 private:
  void Take(const SDL_Event& event);
  void OpenRenderer();
  void Resized();
  void OpenSound();
  void FollowTyping();
  Vec2 Canvas(float x, float y) const;  // from the window's points
  int Finger(int64_t id, bool lifted);

  const bool real_time_, imitated_card_;
  SDL_Window* window_ = nullptr;
  SDL_Renderer* renderer_ = nullptr;  // null: there is no graphics card, frames are drawn in memory
  Pixels pixels_;
  std::unique_ptr<RenderTarget> target_;
  std::unique_ptr<Painter> painter_;
  std::map<int64_t, int> fingers_;  // small numbers for the system's
  std::optional<Rect> field_;       // that the system knows to take typed text
};

}  // namespace engine
