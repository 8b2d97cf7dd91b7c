#include <gtest/gtest.h>

#include <filesystem>

#include "engine/core/content.h"
#include "engine/render/snapshot.h"
#include "engine/ui/graphic.h"

using namespace engine;

TEST(Render, Sheet) {
  App app;
  Object& ui = App::State<Scene>().interface();
  auto picture = [&](std::string sprite, Vec2 at, Vec2 size) {
    Object& o = Object::New("box", &ui);
    o.SetSize(size);
    o.SetLocalPosition(at);
    o.Add<Image>().sprite = {sprite};
  };
  std::vector<std::string> names;
  for (auto& f : std::filesystem::directory_iterator(ContentPath("skin"))) names.push_back(f.path().stem());
  std::sort(names.begin(), names.end());
  picture("ground", {}, {1000, 1334});
  for (size_t i = 0; i < names.size(); ++i) {
    Vec2 at{-370.0f + float(i % 4) * 247, 600.0f - float(i / 4) * 103};
    bool small = names[i].starts_with("bar") || names[i].starts_with("switch");
    bool square = names[i].starts_with("frame") || names[i] == "slot" || names[i] == "chosen" || names[i] == "round";
    if (names[i] != "ground" && names[i] != "shade") picture(names[i], at, names[i]=="dot" || names[i]=="knob" ? Vec2{42,42} : square ? Vec2{86,86}:Vec2{215, small ? 34.0f : 78.0f});
    Object& o = Object::New("box", &ui);
    o.SetSize({206, 34});
    o.SetLocalPosition(at + Vec2{0,small?-30.0f:0.0f});
    Label& l = o.Add<Label>();
    l.text = names[i], l.size = 26, l.outline = 2;
  }
  Snapshot(1000, 1334).Save("/tmp/skins.png");
}
