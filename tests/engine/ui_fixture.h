/*
 * Gives tests a screen and fingers to use on it. Box and Picture build objects below a parent,
 * placed from its centre. Finger, Type and Hit feed the input state and then step the app by 0.02
 * s, so that the event is dealt with before the test goes on. Swipe and Tap are made of Finger
 * calls, while Play only lets time pass.
 */
#pragma once
// A screen to touch: makes objects by hand and moves fingers over them.
#include <gtest/gtest.h>

#include "engine/core/scene.h"
#include "engine/host/input.h"
#include "engine/ui/graphic.h"

struct Touching : testing::Test {
  // Must stand before top, whose initialiser needs a running App.
  engine::App app;
  engine::Object& top = engine::App::State<engine::Scene>().interface();

  static engine::Object& Box(engine::Object& in, std::string name, engine::Vec2 at, engine::Vec2 size) {
    engine::Object& o = engine::Object::New(std::move(name), &in);
    o.SetSize(size);
    o.SetLocalPosition(at);
    return o;
  }
  static engine::Object& Picture(engine::Object& in, std::string name, engine::Vec2 at, engine::Vec2 size) {
    engine::Object& o = Box(in, std::move(name), at, size);
    o.Add<engine::Image>();
    return o;
  }
  void Finger(int id, engine::Touch::Phase phase, engine::Vec2 at) {
    engine::App::State<engine::Input>().Touched(id, at, phase);
    app.Step(0.02);
  }
  void Swipe(engine::Vec2 from, engine::Vec2 to, int steps = 10) {
    Finger(0, engine::Touch::kBegan, from);
    for (int i = 1; i <= steps; ++i)
      Finger(0, engine::Touch::kMoved, Lerp(from, to, float(i) / float(steps)));
    Finger(0, engine::Touch::kEnded, to);
  }
  // With no steps there are no moves, just press and release.
  void Tap(engine::Vec2 at) { Swipe(at, at, 0); }
  void Type(std::string text) {
    engine::App::State<engine::Input>().Type(std::move(text));
    app.Step(0.02);
  }
  void Hit(engine::Key key) {
    engine::App::State<engine::Input>().KeyDown(key);
    engine::App::State<engine::Input>().KeyUp(key);
    app.Step(0.02);
  }
  void Play(double seconds) {
    for (; seconds > 0; seconds -= 0.02) app.Step(0.02);
  }
};
