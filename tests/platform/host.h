/*
 * Lets a test play both sides of a channel: the host below it and the player above it. A test
 * starts a request, through Await if it has an answer, reads from Calls() what the host was asked,
 * and delivers the host's reply with Say(). The outcome then shows in heard for whoever asked and
 * in Told() for the player's side. Calls() forgets what it returns, while heard and told keep
 * growing, so later checks see earlier entries too.
 */
#pragma once
// A run on one channel with a host that notes down what it is asked, and a player who does the same.
#include "../framework/start_scene.h"
#include "engine/host/device.h"
#include "engine/services/data_table.h"
#include "engine/services/events.h"
#include "engine/ui/graphic.h"
#include "framework/build_settings.h"
#include "framework/open_ui.h"
#include "platform/account_info.h"
#include "platform/channel_player.h"
#include "ui/framework/logic_ui_base.h"

struct TestPlayer : ChannelPlayer {
  std::string told;  // what the channel told him
  bool connected = true, no_ads = false, offered = false, can_watch = true, test = true, paid = false;
  int32_t watched = 0;
  std::function<void(bool)> play;

  bool Connected() override { return connected; }
  std::string DeviceId() override { return "device"; }
  std::string GameServer() override { return "game.example:57350"; }
  void EnterGame(const AccountInfo& account) override { told += "enter:" + account.deviceID + " "; }
  bool TestAccount() override { return test; }
  bool HasPaid() override { return paid; }
  void Paid() override { paid = true; }
  bool NoAD() override { return no_ads; }
  bool IsFirstWatchAds(std::function<void(bool)> p) override {
    // The callback is kept every time, but the offer is made once: exchange returns offered and
    // resets it, so the next request is not held back.
    return play = p, std::exchange(offered, false);
  }
  int32_t TodayADCount() override { return watched; }
  bool CanWatchAD() override { return can_watch; }
  void AddViewADCount() override { told += "viewed "; }
  // 0.25 has an exact binary form, so == is enough to tell the host's figure from others.
  void AddAdRevenue(double r) override { told += r == 0.25 ? "revenue " : "some-revenue "; }
  void ReportAdTotal() override { told += "reported "; }
};

// Loads a table of one row, its cells given by name.
template <class T>
void LoadRow(int32_t id, const TextMap& cells) {
  std::string line = "\t" + std::to_string(id);
  // The cells follow the field order of T, so a name in cells that matches no field is ignored
  // without notice.
  for (auto& field : engine::FieldsOf<T>()) line += "\t" + cells.Get(std::string(field.name));
  EXPECT_EQ(App::State<engine::TableOf<T>>().Load(line + "\n"), "");
}

struct Channel : Framework {
  engine::Device& device = App::State<engine::Device>();
  TestPlayer& player = *new TestPlayer;
  std::string heard;  // by who asked

  explicit Channel(PlatformType channel = PlatformType::Google) {
    App::State<BuildSettings>().platfrom = channel;
    App::State<BuildSettings>().languageReplace = false;  // toasts show their keys
    // The slot owns the player from here on; the reference member only borrows him.
    App::State<ChannelPlayer::Slot>().player.reset(&player);
  }
  // gtest leaves TestBody pure virtual; without this, Channel could not be created as a local
  // object.
  void TestBody() override {}

  // "Login(google) SignOut()"; forgets them.
  std::string Calls() {
    std::string all;
    for (auto& call : device.calls) {
      if (!all.empty()) all += ' ';
      all += call.method + "(";
      for (auto& a : call.arguments) all += (&a == &call.arguments[0] ? "" : ",") + a;
      all += ")";
    }
    device.calls.clear();
    return all;
  }
  // What the player's side was told, and the player himself.
  std::string Told() {
    std::string all = player.told;
    // Toasts are added after the player's own notes, whichever came first, and only while UITips
    // can be found.
    if (auto* toasts = Utils::UI::FindUI("UITips"))
      for (auto* label : toasts->object().AllBelow<engine::Label>(false)) all += label->text + " ";
    return all;
  }
  void Say(const std::string& message, const std::string& text = "") {
    engine::Fire(engine::NativeMessage{"SDKReceive", message, text});
    Play(0.3);
  }

  void Await(Task<bool> answer) { Spawn(Hear(app.Lifetime(), &heard, answer)); }
  void Await(Task<AccountInfo> answer) { Spawn(Hear(app.Lifetime(), &heard, answer)); }

 private:
  static std::string Text(bool yes) { return yes ? "yes" : "no"; }
  static std::string Text(const AccountInfo& a) {
    return engine::NameOf(a.loginType) +
           (a.sucess ? " " + a.token + "/" + a.id + "/" + a.deviceID : " failed");
  }
  template <class T>
  static Task<> Hear(Owner, std::string* heard, Task<T> answer) {
    // Nothing is written before the answer comes, so a task that still waits leaves no entry.
    const T value = co_await answer;
    *heard += Text(value);
  }
};
