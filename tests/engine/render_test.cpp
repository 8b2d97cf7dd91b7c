// What is drawn: places, colours, texts, and in how many calls.
#include <gtest/gtest.h>

#include "engine/core/log.h"
#include "engine/render/snapshot.h"
#include "engine/ui/graphic.h"

using namespace engine;

namespace {

Object& Place(Object& parent, Vec2 at, Vec2 size) {
  Object& o = Object::New("box", &parent);
  o.SetSize(size);
  o.SetLocalPosition(at);
  return o;
}
Image& Picture(Object& parent, const char* sprite, Vec2 at, Vec2 size) {
  Image& image = Place(parent, at, size).Add<Image>();
  image.sprite = {sprite};
  return image;
}
Label& Text(Object& parent, const char* text, Vec2 at, Vec2 size, float letters) {
  Label& label = Place(parent, at, size).Add<Label>();
  label.text = text, label.size = letters;
  return label;
}

}  // namespace

TEST(Render, Look) {
  App app;
  Object& ui = App::State<Scene>().interface();
  Picture(ui, "ground", {0, 0}, {750, 1334});
  Picture(ui, "panel", {0, 200}, {640, 430});
  Picture(ui, "head", {0, 420}, {480, 92});
  Text(ui, "Leave the battle?", {0, 426}, {440, 80}, 46).color = {255, 233, 168, 255};
  Text(ui, "Your hero keeps the loot of the last 3 waves.\nThe energy is not returned.", {0, 250}, {540, 200},
       34)
      .outline = 0;
  Picture(ui, "gold", {135, 60}, {240, 92});
  Text(ui, "Fight on", {135, 64}, {212, 70}, 34);
  Picture(ui, "plain", {-135, 60}, {240, 92});
  Text(ui, "Leave", {-135, 64}, {212, 70}, 34);
  Text(ui, "英雄将保留最近3波的战利品，体力不会返还。确定要现在离开这场战斗吗？", {0, -120}, {600, 100}, 32);
  Text(ui, "ヒーローは最後の3ウェーブの戦利品を保持します。", {0, -220}, {600, 100}, 32);
  Text(ui, "영웅은 마지막 세 번의 전리품을 유지합니다.", {0, -320}, {600, 100}, 32);
  Text(ui, "يحتفظ بطلك بغنائم آخر 3 موجات من الأعداء، ولن تُعاد الطاقة (10) التي أنفقتها في هذه المعركة.",
       {0, -420}, {600, 100}, 32);
  Text(ui, "<color=#ff8080>Red</color> <b>bold</b> <i>italic</i> <size=50>big</size> <a=x>link</a>",
       {0, -520}, {600, 100}, 32);
  Text(ui, "VICTORY", {0, -600}, {600, 100}, 70).bottom = {255, 160, 20, 255};
  Object& turned = Picture(ui, "coin", {-300, -600}, {90, 90}).object();
  turned.SetLocalAngle(30);
  Picture(ui, "nothing", {300, -600}, {90, 90});
  Snapshot snapshot(750, 1334);
  snapshot.Save("/tmp/render.png");
  printf("%d calls %zu\n", snapshot.painter().Calls(), snapshot.painter().Kept());
}
