/*
 * While it lives, the game's sounds go to a speaker that plays nothing and writes down what it is
 * told. Start gives out the place of the clip's name in begun as the voice number, and Change and
 * Release find the name again by it, so begun may only grow.
 */
#pragma once
// Listens to the game: which files are heard now, and how loud, and all that have begun.
//
//   Hearing hearing;
//   EXPECT_TRUE(hearing.now.contains("sound/coin.ogg"));
#include <map>
#include <vector>

#include "engine/core/app.h"
#include "engine/services/sounds.h"

struct Hearing {
  std::map<std::string, float> now;
  std::vector<std::string> begun;

  Hearing() { engine::App::State<engine::Sounds>().speaker = std::make_unique<Speaker>(*this); }
  ~Hearing() { engine::App::State<engine::Sounds>().speaker = nullptr; }
  // The speaker keeps a reference to this very object, so it must not be copied.
  Hearing(const Hearing&) = delete;

 private:
  struct Speaker : engine::Speaker {
    explicit Speaker(Hearing& h) : hearing(h) {}
    Hearing& hearing;
    int Start(std::shared_ptr<engine::Clip> clip, bool, float volume, float) override {
      hearing.now[clip->name] = volume;
      hearing.begun.push_back(clip->name);
      return int(hearing.begun.size()) - 1;
    }
    void Change(int voice, float volume, float) override {
      hearing.now[hearing.begun[size_t(voice)]] = volume;
    }
    void Release(int voice, bool) override { hearing.now.erase(hearing.begun[size_t(voice)]); }
  };
};
