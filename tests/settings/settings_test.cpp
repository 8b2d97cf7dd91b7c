// The settings and account screens, by pressing their widgets.
#include "engine/services/settings.h"

#include "battle/battle_run.h"
#include "battle/projectiles/base_weapon_entity.h"
#include "consts.pb.h"
#include "data/player/device_settings.h"
#include "data/player/player_account.h"
#include "data/player/red_dots.h"
#include "data/player/server_storage.h"
#include "data/player/wallet.h"
#include "data/settings/account_operations.h"
#include "engine/core/content.h"
#include "engine/host/device.h"
#include "engine/services/events.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/input_field.h"
#include "engine/ui/toggle.h"
#include "framework/constants.h"
#include "framework/sound/logic_sound.h"
#include "ui/player_screens.h"
#include "user.pb.h"
#include "util/scene_search.h"
#include "util/text.h"

namespace {

using Const::DiamondID;
using engine::Press;
using testing::Contains;

Object& Widget(const char* screen, const char* path) {
  Object* found = Utils::FindChild(Utils::UI::FindUI(screen)->object(), path);
  if (!found) throw Missing(path);
  return *found;
}

struct SettingsScreens : PlayerScreens {
  void Open(const char* screen) {
    Utils::UI::OpenUI(screen);
    run.Play(1);
  }
  // Press finds its widget by the name of the handler and throws when there is none, so a tap is a
  // check in itself. The 0.6 seconds let requests and answers run before the next line looks at
  // the result.
  void Tap(const char* handler) {
    Press(handler);
    run.Play(0.6);
  }
  // It fills the field that FindBelow finds under the screen, so the screen must be open already.
  void Type(const char* screen, const std::string& text) {
    Utils::UI::FindUI(screen)->object().FindBelow<engine::InputField>()->SetText(text);
  }
  // Looks at the texts UITips holds at this moment and compares them with the translated text of
  // the key. Nothing is cleared, so it tells that a toast is there, not which tap raised it.
  bool Told(const char* key) {
    return std::ranges::count(run.Texts("UITips"), Utils::Text::GetLanguageText(key));
  }
};

}  // namespace

TEST_F(SettingsScreens, SwitchesTakeEffectAndAreShownAgain) {
  using Sound = LogicSoundComponent::Type;
  // Each row holds the widget, the state its toggle starts in, and a probe that must be false
  // before the click and true after it. DmgText runs the other way round: its toggle starts off
  // while damage text is being shown.
  const std::tuple<const char*, bool, std::function<bool()>> cases[] = {
      {"Sound", true, [] { return ClientEntry::LogicSound()->GetGlobalMute(Sound::WeaponSound); }},
      {"Music", true, [] { return ClientEntry::LogicSound()->GetGlobalMute(Sound::Music); }},
      {"Shake", true, [] { return !DeviceSettings::Vibrate(); }},
      {"Weakened", false, DeviceSettings::EffectFadeout},
      {"Rocker", true, [] { return !DeviceSettings::VirtualJoystick(); }},
      {"DmgText", false, [] { return !DeviceSettings::FightDamageText(); }},
  };
  // Looked up afresh on each call, because the screen is deleted and built again halfway through
  // and a kept pointer would dangle.
  auto toggle = [](const char* name) { return Widget("UISetup", name).FindBelow<engine::Toggle>(); };
  Open("UISetup");
  for (auto& [name, on_at_first, changed] : cases) {
    EXPECT_EQ(toggle(name)->IsOn(), on_at_first) << name;
    EXPECT_FALSE(changed()) << name;
    engine::Click(toggle(name)->object());
    EXPECT_TRUE(changed()) << name;
  }
  // A new screen has to set its toggles from the stored settings, so each of them must now show
  // the opposite of its first state.
  Utils::UI::DeleteUI("UISetup");
  Open("UISetup");
  for (auto& [name, on_at_first, changed] : cases) EXPECT_NE(toggle(name)->IsOn(), on_at_first) << name;

  Tap("OnCopeID");
  EXPECT_EQ(App::State<engine::Device>().Clipboard(), Global<PlayerAccount>().User->Id);
  Widget("UISetup", "qualityDrop").Get<engine::Dropdown>().Set(0);
  EXPECT_EQ(App::State<engine::Device>().frame_rate, 45);
  Widget("UISetup", "languageDrop").Get<engine::Dropdown>().Set(0);
  // The wish to restart is read only after a second of play, while the stored language must be
  // there by then as well.
  run.Play(1);
  EXPECT_EQ(App::State<engine::Settings>().Get("Language", ""), "ChineseSimplified");
  EXPECT_EQ(run.app.wish, App::Wish::Restart);
}

// He may lower the quality because the game has just been too much for his phone.
TEST(Settings, TheQualityIsStoredBeforeTheGameCanBeKilled) {
  const DataFolder folder;
  // The folder is declared before the App and so outlives it.
  const App app({.data = folder.path});
  DeviceSettings::SetGraphicsQuality(Const::GraphicsQuality::Middle);
  // The App has not played a frame and is still alive here, so the file can only have been written
  // inside SetGraphicsQuality. A missing file reads as empty text and fails the match.
  EXPECT_THAT(engine::ReadFile(folder.path + "/settings.json").value_or(""),
              testing::HasSubstr("GraphicsQuality"));
}

TEST_F(SettingsScreens, APhoneCanSwitchEventNewsOnAndOff) {
  App::State<BuildSettings>().platfrom = PlatformType::Google;
  // The call that hands over the token is lost for a minute of play. What follows must work on a
  // phone whose first attempt did not get through.
  run.link->refuse["rpc/rpc_client_token"] = {gameserver::Reply::Lost, ""};
  engine::Fire(engine::NativeMessage{"SDKReceive", "SetFirebaseFCMToken", "device"});
  run.Play(60);
  run.link->Mend();
  Open("UISetup");
  Tap("OnClickNoticeTip");
  for (const char* change : {"OnClickSubscription", "OnClickUnSubscription"}) {
    Tap("OnClickEventNews");
    Tap(change);
    // The dialog closes itself once the change has gone through. If it stayed open, the change was
    // not accepted.
    EXPECT_FALSE(Utils::UI::IsOpen("UIMsgSubscription")) << change;
  }
  EXPECT_TRUE(Told("Subscribe_cancelSuccess"));

  Tap("OnClickEventNews");
  // Requests still arrive but no answer comes back, so the server subscribes the phone while the
  // client cannot know it.
  run.link->lose_answers = INT32_MAX;
  Tap("OnClickSubscription");
  run.Play(100);
  run.link->Mend();
  // After the line is mended the client has 40 seconds to learn the true state. The tap below
  // throws if the button for unsubscribing is not there.
  run.Play(40);
  Tap("OnClickUnSubscription");  // the server has switched them on
}

TEST_F(SettingsScreens, AnIPhoneHasNoButtonForARating) {
  for (const auto& [channel, shown] : {std::pair(PlatformType::Google, 1), {PlatformType::IOS, 0}}) {
    // The channel is set before the screen is opened, and the screen is deleted after each round
    // so that the next one is built for the other channel.
    App::State<BuildSettings>().platfrom = channel;
    Open("UISetup");
    EXPECT_EQ(std::ranges::count(run.Texts("UISetup"), "Rate us"), shown);
    Utils::UI::DeleteUI("UISetup");
  }
}

TEST_F(SettingsScreens, GiftCodes) {
  std::string refusal;
  App::State<ServerErrors>().ErrorMessage.Add(Owner(run.ears),
                                              [&](const std::string& key) { refusal = key; });
  Open("UISetup");
  Tap("OnClickGiftRedeemCode");
  // An empty text means that the code is accepted. The order matters: the wide spelling redeems
  // the code first, and the plain WELCOME is then refused as used, which shows that both are read
  // as the same code.
  for (auto [code, text] : {std::pair{"nonsense", "Tips_CodeFail_Error"},
                            {"BETA2025", "Tips_CodeFail_Expired"},
                            {"VETERAN", "Tips_CodeFail_Lv"},
                            {" ｗｅｌｃｏｍｅ　", ""},  // a Japanese keyboard's letters and space
                            {"WELCOME", "Tips_CodeFail_Used"}}) {
    // An accepted code raises no error, so without this the key of the previous refusal would
    // still be there.
    refusal.clear();
    Type("UISetup", code);
    Tap("OnClickRedeem");
    EXPECT_EQ(refusal, text) << code;
    Utils::UI::DeleteUI("UIAward");
    run.Play(2);
  }
  // Only the one accepted code has paid.
  EXPECT_EQ(Owned(DiamondID), 100);
}

TEST_F(SettingsScreens, RenamingCostsDiamondsAndThenWaits) {
  Open("UIChangeName");
  auto attempt = [&](const std::string& name) {
    Type("UIChangeName", name);
    Tap("OnClickChangeName");
  };
  // The player has no diamonds yet, so a name that is valid in itself is refused for its price.
  attempt("Ermintrude");
  EXPECT_TRUE(Told("DiamondNotEnough_Title"));
  run.Grant({{DiamondID, 250}});
  // Length is counted in characters, not bytes: 陈小明 takes nine bytes in UTF-8 and is still too
  // short with its three characters. Four wide spaces have the length but count as blank. The key
  // for BigBastard ends in a small L, not in a digit.
  for (auto [name, toast] : {std::pair{std::string(3, 'a'), "ChangeName_Error3"},
                             {"陈小明", "ChangeName_Error3"},
                             {"　　　　", "ChangeName_Error3"},  // wide spaces
                             {std::string(21, 'a'), "ChangeName_Error2"},
                             {std::string("BigBastard"), "ChangeName_Errorl"},
                             {Global<PlayerAccount>().User->UserName, "Tips_DuplicateName"}}) {
    attempt(name);
    EXPECT_TRUE(Told(toast)) << name;
  }
  attempt("Ermintrude");
  EXPECT_EQ(Global<PlayerAccount>().User->UserName, "Ermintrude");
  // Only success closes the screen. The refused attempts leave it open, which the next attempt
  // relies on to type its name.
  EXPECT_FALSE(Utils::UI::IsOpen("UIChangeName"));
  // There are 150 diamonds left, more than the 100 a renaming costs, so it is the waiting time
  // that refuses this one. The balance also shows that none of the refused names was charged: 250
  // - 100 = 150.
  EXPECT_FALSE(engine::Finish(Global<AccountOperations>().ChangeUserName("Too soon")));
  EXPECT_EQ(Owned(DiamondID), 150);
  // The bounds themselves are allowed: 4 and 20 characters pass, where 3 and 21 were refused
  // above.
  for (const std::string& name : {std::string(4, 'a'), std::string(20, 'a'), std::string("守城小明")})
    EXPECT_FALSE(AccountOperations::NameFault(name)) << name;
}

TEST_F(SettingsScreens, BindingPaysOnceAndAFailedLinkKeepsTheGuest) {
  App::State<BuildSettings>().platfrom = PlatformType::Google;
  std::string token;
  // Stands in for the native sign-in and answers at once with whatever token holds. It is captured
  // by reference, so the test changes the outcome of the next tap by assigning to it.
  App::State<engine::Device>().native = [&](const engine::NativeCall& call) {
    if (call.method.find("Login") != std::string::npos)
      engine::Fire(engine::NativeMessage{"SDKReceive", "ThirdLoginResult", token});
  };
  Open("UISetup");
  token = "forged@7@more";
  Tap("OnClickBindAccount");
  EXPECT_EQ(run.session->curAccount.loginType, AccountType::Visitor);
  EXPECT_TRUE(Told("Tips_LoginFailed"));
  // Signing in directly gives Bob an account of his own, so binding the guest to Bob must fail as
  // taken and leave the guest signed in as a visitor.
  engine::Finish(run.session->connection().Client->AuthenticateGoogle("test:Bob", true));
  token = "test:Bob@7@more";
  Tap("OnClickBindAccount");
  EXPECT_EQ(run.session->curAccount.loginType, AccountType::Visitor);
  EXPECT_TRUE(Told("Settings_BindTaken"));
  token = "test:Ann@7@more";
  // Only the reward is refused, not the binding. The account must count as bound although nothing
  // has been paid yet.
  run.link->refuse["rpc/rpc_account_binding_reward"] = {gameserver::Reply::Refused, "busy"};
  Tap("OnClickBindAccount");
  run.Play(1);
  EXPECT_EQ(run.session->curAccount.loginType, AccountType::Google);
  EXPECT_EQ(Owned(DiamondID), 0);
  run.link->Mend();
  Open("UIMain");
  // Opening UIMain and asking once more by hand may pay only once between them. The second request
  // still succeeds, but the sum stays at 100.
  EXPECT_TRUE(engine::Finish(AskText({"rpc_account_binding_reward", R"({"optype":1})"})));
  EXPECT_EQ(Owned(DiamondID), 100);
}

// The line breaks after the payment, or after the account has been bound. Nobody could ask for it again.
TEST_F(SettingsScreens, WhatWasEarnedComesWhenTheLineIsBack) {
  auto& operations = Global<AccountOperations>();
  const gameserver::Reply lost{gameserver::Reply::Lost, ""};
  // Fills a copy of the client's state with UIMain open; the 200 diamonds granted next pay for
  // both rounds at 100 each.
  Open("UIMain");
  run.Grant({{DiamondID, 200}});
  const int64_t price = Const::GetTableConst(proto::consts::RenamingConsumesDiamonds);
  // The first round loses the requests to account/name alone, while the others get through. The
  // second loses the answers to all requests, so the server acts and the client does not hear of
  // it.
  for (const char* request : {"account/name", "rpc/rpc_rename"}) {
    const std::string name = std::string("Ermintrude ") + (request[0] == 'a' ? "I" : "II");
    // The first renaming started the waiting time, which would refuse the second. Login then
    // brings the changed data to the client.
    run.Change([](auto& call) { call.player.template Change<proto::user::UserInfo>().clear_rename_time(); });
    run.Login();
    Open("UIMain");
    const int64_t before = Owned(DiamondID);
    if (request[0] == 'a')
      run.link->refuse[request] = lost;
    else
      run.link->lose_answers = INT32_MAX;
    auto renaming = operations.ChangeUserName(name);
    run.Play(100);
    // The call must come to an end and report failure instead of hanging on a dead line, even
    // though the renaming is completed later.
    EXPECT_TRUE(renaming.Done() && !renaming.Get());
    run.link->Mend();
    // Nobody presses anything from here on. The name has to arrive by itself within 90 seconds,
    // and the price must have been taken exactly once.
    run.Play(90);
    EXPECT_EQ(Owned(DiamondID), before - price) << request;
    EXPECT_EQ(Global<PlayerAccount>().User->UserName, name) << request;
  }
}

TEST_F(SettingsScreens, BindingPaysEvenWhenItsAnswerIsLost) {
  App::State<BuildSettings>().platfrom = PlatformType::Google;
  App::State<engine::Device>().native = [](const engine::NativeCall& call) {
    if (call.method.find("Login") != std::string::npos)
      engine::Fire(engine::NativeMessage{"SDKReceive", "ThirdLoginResult", "test:Ann@7@more"});
  };
  Open("UIMain");
  Open("UISetup");
  // Both the binding and its reward go unanswered here, unlike the refused reward above, where the
  // client knew that it was bound.
  run.link->lose_answers = INT32_MAX;
  Tap("OnClickBindAccount");
  run.Play(5);
  run.link->Mend();
  run.Play(150);
  EXPECT_EQ(Owned(DiamondID), 100);
}

TEST(Settings, AGuestWhoSignsInWithTheStoreIsBoundAndPaidOnce) {
  // The folder outlives each PlayerRun. A new run on the same folder is the same device after a
  // restart, and this first one leaves a guest behind.
  DataFolder folder;
  {
    PlayerRun run(folder.path);
    run.Login();
  }
  // The first visit binds the guest and pays. The second signs in to the bound account and must
  // not pay again, so 100 is expected both times.
  for (int visit = 0; visit < 2; ++visit) {
    PlayerRun run(folder.path);
    LoadContent();
    App::State<BuildSettings>().platfrom = PlatformType::Google;
    App::State<engine::Device>().native = [](const engine::NativeCall& call) {
      if (call.method == "Login")
        engine::Fire(engine::NativeMessage{"SDKReceive", "ThirdLoginResult", "test:Ann@7"});
    };
    Utils::Game::GoogleLogin();
    run.Play(6);
    EXPECT_FALSE(Global<AccountOperations>().CanBind());
    Utils::UI::OpenUI("UIMain");
    run.Play(1);
    EXPECT_EQ(Owned(DiamondID), 100);
  }
}

TEST(Settings, APaidNameIsThereOnTheNextDay) {
  DataFolder folder;
  {
    PlayerRun run(folder.path);
    run.Login();
    run.Grant({{DiamondID, 200}});
    run.link->lose_answers = INT32_MAX;
    // Spawned and not awaited, because the run ends two seconds later with the renaming still
    // unanswered.
    Spawn(Global<AccountOperations>().ChangeUserName("Ermintrude"));
    run.Play(2);
  }
  // 25 hours after noon, so 13:00 on the next day. The new run has a working line and must finish
  // from the folder what the last one began.
  PlayerRun run(folder.path, kMidnight + 43'200 + 25 * 3600);
  run.Login();
  EXPECT_EQ(Global<PlayerAccount>().User->UserName, "Ermintrude");
}

TEST_F(SettingsScreens, AResetRestartsOnlyWhenItHasSucceeded) {
  run.Grant({{DiamondID, 5}});
  Open("UIAccountDeletionMsg");
  run.link->refuse["rpc/rpc_gm_recreate_account"] = {gameserver::Reply::Refused, "no"};
  Tap("OnClickDelete");
  // A refused reset leaves the game playing, since a restart here would only load the old account
  // again.
  EXPECT_EQ(run.app.wish, App::Wish::Play);
  run.link->refuse.clear();
  auto& notes = Global<ServerStorage>().StorageData;
  // Both saves are under way when the reset is asked for. Neither may reach the server after it,
  // or fail_times would be 1 or 2 again after the login.
  for (int32_t fails : {1, 2}) {  // the second waits until the first is written
    notes->fail_times = fails;
    notes.Save();
  }
  Tap("OnClickDelete");
  EXPECT_EQ(run.app.wish, App::Wish::Restart);
  run.Login();
  EXPECT_EQ(notes->fail_times, 0);
  EXPECT_EQ(Owned(DiamondID), 0);
  EXPECT_EQ(Global<Wallet>()->level, 1);
}

TEST(Settings, AResetWhoseAnswerWasLostErasesWhatTheDeviceKept) {
  constexpr int64_t kNoon = kMidnight + 43'200;
  DataFolder folder;
  // The first round stores the lord. The second sees that it was kept, which gives the last check
  // its meaning, and then sends the reset without ever getting an answer.
  for (const bool reset : {false, true}) {
    // Each run starts 100 seconds after the one before, so that the clock moves on between visits.
    PlayerRun run(folder.path, kNoon + reset * 100);
    run.Login();
    EXPECT_EQ(Global<LocalSave>()->seenLords, reset ? IntList{7} : IntList{});
    Global<LocalSave>().Set(&SaveData::seenLords, {7});
    if (!reset) continue;
    run.link->lose_answers = INT32_MAX;
    Spawn(Global<AccountOperations>().RpcRecreateAccount());
    run.Play(1);  // and the game is closed
  }
  PlayerRun run(folder.path, kNoon + 200);
  run.Login();
  // The device was never told of the reset, so it must find out at login and drop its own save.
  EXPECT_EQ(Global<LocalSave>()->seenLords, IntList());
}

TEST_F(SettingsScreens, TheFollowRewardIsNotOfferedAgainAfterALostAnswer) {
  Open("UIFollowUs");
  EXPECT_TRUE(CheckRedDot(RedDotType::FollowUs));
  // Sent straight to the server, past the screen's button, so the client knows no more than after
  // a lost answer. An empty refusal means that the reward was granted.
  EXPECT_EQ(RefusalOf({"rpc_advertisement_client_reward", R"({"reason":"FollowUs:203001"})"}), "");
  Utils::UI::DeleteUI("UIFollowUs");
  run.Login();
  Open("UIFollowUs");
  EXPECT_FALSE(CheckRedDot(RedDotType::FollowUs));
  EXPECT_ANY_THROW(Press("OnReceiveBtn"));
}

TEST(Settings, FainterEffectsDimWhatHeroesFire) {
  BattleRun run;
  run.Start({.heroes = {kFireBird}, .waves = false});
  run.Dummy({0, 3});
  // The third round shows that the setting can be switched back.
  for (bool fainter : {false, true, false}) {
    DeviceSettings::EffectFadeout.Set(fainter);
    // Shots fired under the previous setting must be gone before a new one is picked.
    run.Play(5);
    // Set again in each round. A shot does not live long, so it is read soon after it has been
    // found.
    const BaseWeaponEntity* shot = nullptr;
    const auto find = [&] {
      const auto shots = App::State<engine::Scene>().world().AllBelow<BaseWeaponEntity>(false);
      shot = shots.empty() ? nullptr : shots.front();
      return shot != nullptr;
    };
    ASSERT_TRUE(run.Until(find, 5));
    run.Play(0.2);  // it fades in
    EXPECT_EQ(shot->object().alpha, fainter ? 0.5f : 1);
  }
}
