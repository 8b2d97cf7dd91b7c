/*
 * Demo makes an arena and tosses its things into the arena's field, and the button later goes
 * through the same Toss. From then on each Bouncer moves by itself: a collision turns its velocity
 * and lights its flash, which its Update fades.
 */
#include "app/demo.h"

#include <algorithm>

#include "engine/render/screen.h"

using namespace engine;

REGISTER(Demo);
REGISTER(Bouncer);

void Demo::OnCreate() {
  field_ = arena.New().Child("Field");
  for (int i = 0; i < things; ++i) Toss();
}

void Demo::Update() {  // a unit of the world is as long as 100 of the canvas, whatever the window's shape
  auto& screen = App::State<Screen>();
  // The size is half the visible height: a canvas 1280 high gives 6.4, so 12.8 units fit.
  screen.TheCamera()->size = screen.Canvas().y / 200;
}

void Demo::Toss() {
  auto& chance = App::Current().show;
  Object& o = thing.New(field_.Get());
  o.SetLocalPosition({chance.Range(-2.6f, 2.6f), chance.Range(-1.2f, 2.3f)});
  if (!pictures.empty()) o.Get<Image>().sprite = {pictures[size_t(chance.Below(int(pictures.size())))]};
  count->text = "x" + std::to_string(field_->AllBelow<Bouncer>().size());
}

void Bouncer::OnCreate() {
  auto& chance = App::Current().show;
  Get<Body>().velocity = Direction(chance.Range(0.0f, 360.0f)) * speed;
  Get<Body>().angular_velocity = chance.Range(-90.0f, 90.0f);
}
void Bouncer::Update() {
  uint8_t& left = Get<Image>().flash.a;
  // A flash of 200 is gone after about 0.22 seconds. The floor of 0 keeps a long step from
  // producing a negative number, which the byte could not hold.
  left = uint8_t(std::max(0.0f, float(left) - Now().step * 900));
}
void Bouncer::OnCollisionEnter(Collider& other) {
  const Rect box = other.Bounds();
  const Vec2 at = object().Position(), low = box.Min(), high = box.Max();
  const Vec2 away =
      (at - Vec2{std::clamp(at.x, low.x, high.x), std::clamp(at.y, low.y, high.y)}).Normalized();
  Vec2& velocity = Get<Body>().velocity;
  // Mirrors only a velocity that points into the other thing: (-2.5, 0) with away (1, 0) becomes
  // (2.5, 0). One that already leads away stays, so a second contact cannot turn it back.
  if (const float into = Dot(velocity, away); into < 0) velocity -= away * (2 * into);
  velocity = velocity.Normalized() * speed;
  Get<Image>().flash = {255, 255, 255, 200};
}
