/*
 * Opens an SDL window, shows frames in it and turns SDL events into input for the current run.
 * Frames go one of two ways: through a renderer, or, if there is no usable one, into an array of
 * pixels that Show copies to the window. Enter ties the painter and the sound to the state of the
 * run, and Leave must untie them before that run ends. Read empties the event queue and Rest waits
 * for one event; both pass them to Take, which also handles new sizes and lost devices.
 */
#include "engine/host/window.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <stdexcept>
#include <utility>

#include "engine/core/app.h"
#include "engine/host/input.h"
#include "engine/render/screen.h"
#include "engine/services/sounds.h"

namespace engine {

// These are key codes, not positions: Key::W is wherever the keyboard layout has its w. Several
// codes may lead to the same Key.
static const std::pair<SDL_Keycode, Key> kKeys[] = {
    {SDLK_ESCAPE, Key::Back},   {SDLK_AC_BACK, Key::Back},
    {SDLK_RETURN, Key::Enter},  {SDLK_KP_ENTER, Key::Enter},
    {SDLK_TAB, Key::Tab},       {SDLK_BACKSPACE, Key::Erase},
    {SDLK_DELETE, Key::Delete}, {SDLK_LEFT, Key::Left},
    {SDLK_RIGHT, Key::Right},   {SDLK_UP, Key::Up},
    {SDLK_DOWN, Key::Down},     {SDLK_HOME, Key::Home},
    {SDLK_END, Key::End},       {SDLK_w, Key::W},
    {SDLK_a, Key::A},           {SDLK_s, Key::S},
    {SDLK_d, Key::D},           {SDLK_SPACE, Key::Space},
    {SDLK_F1, Key::F1},         {SDLK_F2, Key::F2},
    {SDLK_F3, Key::F3},         {SDLK_F4, Key::F4},
};
static Key KeyOf(const SDL_Keysym& pressed) {
  // Asked before the table. Other combinations fall through to it, so Ctrl+A still arrives as
  // Key::A.
  if (pressed.mod & (KMOD_CTRL | KMOD_GUI)) {
    if (pressed.sym == SDLK_v) return Key::Paste;
    if (pressed.sym == SDLK_c) return Key::Copy;
  }
  for (auto [code, key] : kKeys)
    if (code == pressed.sym) return key;
  return Key::None;
}

// Programs that imitate a graphics card need several times as long as our own drawing in memory.
static bool Imitated(SDL_Renderer* renderer) {
  // Zeroed, so that a failed query below leaves no flags set.
  SDL_RendererInfo info{};
  SDL_GetRendererInfo(renderer, &info);
  if (info.flags & SDL_RENDERER_SOFTWARE) return true;
  constexpr unsigned kRendererName = 0x1f01;  // GL_RENDERER
  // Looked up at run time. Where there is no such function or it gives no answer, the name stays
  // empty and the renderer counts as a real card.
  auto* ask = reinterpret_cast<const char* (*)(unsigned)>(SDL_GL_GetProcAddress("glGetString"));
  const char* answer = ask ? ask(kRendererName) : nullptr;
  const std::string name = answer ? answer : "";
  return name.find("llvmpipe") != name.npos || name.find("softpipe") != name.npos ||
         name.find("SwiftShader") != name.npos;
}

Window::Window(const std::string& title, int width, int height, bool real_time, bool imitated_card)
    : real_time_(real_time), imitated_card_(imitated_card) {
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // a finger is not a second mouse
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
  // Without a display SDL would fall back on one that nobody sees.
  if (SDL_Init(SDL_INIT_VIDEO) != 0 ||
      (!std::getenv("SDL_VIDEODRIVER") && SDL_GetCurrentVideoDriver() == std::string("offscreen")))
    throw std::runtime_error("There is no display to open a window on; --headless plays without one.");
  SDL_Rect room;
  if (SDL_GetDisplayUsableBounds(0, &room) == 0) {  // as large as fits, in the same shape
    // The 1.0 keeps the window from growing beyond what was asked. 750x1334 in a usable area of
    // 1920x1040 gives min(1, 2.43, 0.717), so the window becomes 537x956.
    const double share = std::min({1.0, room.w * 0.95 / width, room.h * 0.92 / height});
    width = int(width * share);
    height = int(height * share);
  }
  window_ = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                             SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
  if (!window_) throw std::runtime_error(std::string("no window: ") + SDL_GetError());
  SDL_SetWindowMinimumSize(window_, 225, 400);
  OpenRenderer();
  SDL_StopTextInput();  // until a field is edited
}
Window::~Window() {
  // Taken down in the reverse order of making: the painter draws on the target, the target on the
  // renderer, and the renderer belongs to the window.
  painter_.reset();
  target_.reset();
  if (renderer_) SDL_DestroyRenderer(renderer_);
  SDL_DestroyWindow(window_);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::OpenRenderer() {
  // A window can have only one renderer, so the old one goes before the new one is made.
  if (renderer_) SDL_DestroyRenderer(renderer_);
  renderer_ = SDL_CreateRenderer(window_, -1,
                                 SDL_RENDERER_ACCELERATED | (real_time_ ? SDL_RENDERER_PRESENTVSYNC : 0));
  // Leaves null behind, which all other methods read as drawing in memory. Destroying it also
  // frees the window for SDL_GetWindowSurface, which must not be used beside a renderer.
  if (renderer_ && !imitated_card_ && Imitated(renderer_))
    SDL_DestroyRenderer(std::exchange(renderer_, nullptr));
}

void Window::Enter() {
  // A target on a renderer does not depend on the size. One in memory does, so Resized makes that.
  if (renderer_) target_ = TargetFor(renderer_);
  Resized();
  OpenSound();
}
void Window::Leave() {
  // The screen holds a plain pointer, which must not outlive the painter that is dropped next.
  App::State<Screen>().painter = nullptr;
  painter_.reset();  // its pictures are those of the run
  target_.reset();
}

// Besides following a new size, this makes whatever is missing: Enter and the two device resets
// rely on it for a new painter and, in memory, a new target.
void Window::Resized() {
  int w = 0, h = 0;
  if (renderer_)
    SDL_GetRendererOutputSize(renderer_, &w, &h);
  else
    SDL_GetWindowSizeInPixels(window_, &w, &h);
  // Without an area there is nothing to draw on; the last size stays in force.
  if (w <= 0 || h <= 0) return;
  if (!renderer_ && (!target_ || pixels_.w != w || pixels_.h != h)) {
    // It was built on the target that is about to be replaced, so it has to go first.
    painter_.reset();
    pixels_ = Pixels(w, h);
    target_ = TargetFor(pixels_);
  }
  if (!painter_) painter_ = std::make_unique<Painter>(*target_);
  auto& screen = App::State<Screen>();
  screen.painter = painter_.get();
  screen.Resize(w, h);
}

void Window::OpenSound() {
  if (!real_time_) return;
  auto& sounds = App::State<Sounds>();
  sounds.speaker.reset();  // before another can open the device
  sounds.ChangeSpeaker(OpenSpeaker());
}

void Window::Draw(bool on) { App::State<Screen>().draws = on; }
void Window::Show() {
  if (renderer_) return SDL_RenderPresent(renderer_);
  // Fetched anew for each frame, because SDL makes the surface invalid when the window changes its
  // size.
  SDL_Surface* to = SDL_GetWindowSurface(window_);
  // Borrows the memory of `pixels_` without copying it. The row length is in bytes, four for each
  // pixel.
  SDL_Surface* from = SDL_CreateRGBSurfaceWithFormatFrom(pixels_.argb.data(), pixels_.w, pixels_.h, 32,
                                                         pixels_.w * 4, SDL_PIXELFORMAT_ARGB8888);
  if (to && from) {
    // A format with alpha blends by default; here the pixels must replace the last frame.
    SDL_SetSurfaceBlendMode(from, SDL_BLENDMODE_NONE);
    SDL_BlitSurface(from, nullptr, to, nullptr);
    SDL_UpdateWindowSurface(window_);
  }
  // Frees only the wrapper, not the pixels, and accepts null. The window's own surface belongs to
  // the window and is left alone.
  SDL_FreeSurface(from);
}

// Events count in window points, the screen in pixels, and on dense displays these differ. In a
// window 400 points and 800 pixels wide, x = 100 becomes 200 before it goes to ToCanvas.
Vec2 Window::Canvas(float x, float y) const {
  int w = 1, h = 1;
  SDL_GetWindowSize(window_, &w, &h);
  auto& screen = App::State<Screen>();
  return screen.ToCanvas({x * screen.Pixels().x / float(w), y * screen.Pixels().y / float(h)});
}

// The system's numbers are long and may come back; ours are the smallest free ones. 0 is the mouse.
int Window::Finger(int64_t id, bool lifted) {
  // 0 marks an entry that has no number yet. With fingers 1 and 2 down, lifting 1 makes the next
  // new finger 1 again.
  auto [entry, fresh] = fingers_.try_emplace(id, 0);
  for (int n = 1; fresh && entry->second == 0; ++n)
    if (std::none_of(fingers_.begin(), fingers_.end(), [n](auto& f) { return f.second == n; }))
      entry->second = n;
  // Read before the entry is erased, since the iterator is invalid afterwards.
  const int number = entry->second;
  if (lifted) fingers_.erase(entry);
  return number;
}

// The input method shows its list of characters beside the field that is edited.
void Window::FollowTyping() {
  const auto& field = App::State<Input>().field;
  // Compares the place as well, so a field that moves is reported again.
  if (field == field_) return;
  if (field) {
    int w = 1, h = 1;
    SDL_GetWindowSize(window_, &w, &h);
    const auto& screen = App::State<Screen>();
    // Window points per canvas unit.
    const float scale = float(w) * screen.PixelsPerUnit() / screen.Pixels().x;
    // The canvas has its origin in the middle with y upwards, the window at the top left with y
    // downwards. The upper edge is therefore the negated Max().y, shifted by half the window.
    const Vec2 corner = Vec2{field->Min().x, -field->Max().y} * scale + Vec2{float(w), float(h)} / 2;
    const SDL_Rect place{int(corner.x), int(corner.y), int(field->size.x * scale),
                         int(field->size.y * scale)};
    SDL_SetTextInputRect(&place);
    // Going from one field straight to another only moves the place; text input is already on.
    if (!field_) SDL_StartTextInput();
  } else {
    SDL_StopTextInput();
  }
  field_ = field;
}

void Window::Read() {
  FollowTyping();
  SDL_Event event;
  while (SDL_PollEvent(&event)) Take(event);
}
void Window::Rest(double seconds) {
  SDL_Event event;
  // At least 1 ms: 0.0004 seconds would round to 0 and not wait at all, so a caller that loops
  // would spin. Further events stay queued for Read.
  if (SDL_WaitEventTimeout(&event, std::max(1, int(std::lround(seconds * 1000))))) Take(event);
}

void Window::Take(const SDL_Event& e) {
  auto& input = App::State<Input>();
  switch (e.type) {
    case SDL_QUIT:
      App::Current().wish = App::Wish::Quit;
      break;
    case SDL_WINDOWEVENT:
      if (e.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) Resized();
      // Who has plugged in his headphones comes back to the game.
      if (e.window.event == SDL_WINDOWEVENT_FOCUS_GAINED && !App::State<Sounds>().speaker) OpenSound();
      break;
    case SDL_AUDIODEVICEREMOVED:
      if (!e.adevice.iscapture && e.adevice.which != 0) OpenSound();  // it was ours
      break;
    // The left button acts as touch 0, a number that Finger never gives out. Motion below counts
    // only while that button is held.
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      if (e.button.button == SDL_BUTTON_LEFT)
        input.Touched(0, Canvas(float(e.button.x), float(e.button.y)),
                      e.type == SDL_MOUSEBUTTONDOWN ? Touch::kBegan : Touch::kEnded);
      break;
    case SDL_MOUSEMOTION:
      if (e.motion.state & SDL_BUTTON_LMASK)
        input.Touched(0, Canvas(float(e.motion.x), float(e.motion.y)), Touch::kMoved);
      break;
    case SDL_MOUSEWHEEL:
      input.Turned({e.wheel.preciseX, e.wheel.preciseY},
                   Canvas(float(e.wheel.mouseX), float(e.wheel.mouseY)));
      break;
    case SDL_FINGERDOWN:
    case SDL_FINGERUP:
    case SDL_FINGERMOTION: {
      // SDL gives finger positions as shares of the window from 0 to 1, while Canvas expects
      // points.
      int w = 1, h = 1;
      SDL_GetWindowSize(window_, &w, &h);
      const bool lifted = e.type == SDL_FINGERUP;
      input.Touched(Finger(e.tfinger.fingerId, lifted),
                    Canvas(e.tfinger.x * float(w), e.tfinger.y * float(h)),
                    lifted                     ? Touch::kEnded
                    : e.type == SDL_FINGERDOWN ? Touch::kBegan
                                               : Touch::kMoved);
      break;
    }
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      // SDL repeats a held key, and each repeat goes on as another KeyDown.
      if (const Key key = KeyOf(e.key.keysym); key != Key::None)
        e.type == SDL_KEYDOWN ? input.KeyDown(key) : input.KeyUp(key);
      break;
    case SDL_TEXTINPUT:
      input.Type(e.text.text);
      break;
    case SDL_RENDER_DEVICE_RESET:  // the graphics card has lost all pictures, and what SDL had stored there
      painter_.reset();
      OpenRenderer();
      // If no renderer could be opened again, the null makes Resized go on with a target in
      // memory.
      target_ = renderer_ ? TargetFor(renderer_) : nullptr;
      Resized();
      break;
    case SDL_RENDER_TARGETS_RESET:  // only pictures
      painter_.reset();
      Resized();
      break;
  }
}

}  // namespace engine
