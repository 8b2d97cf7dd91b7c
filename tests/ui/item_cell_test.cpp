// The cell for all that can be owned, and the text that counts down.
#include "engine/assets/resources.h"
#include "engine/core/scene.h"
#include "framework/start_scene.h"
#include "player_screens.h"
#include "ui/framework/countdown_common.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/item_info.h"

namespace {

struct Cells : Framework {
  Object& top = App::State<engine::Scene>().interface();
  Cells() {
    LoadAllTables();
    LoadDictionaries();
  }
};

}  // namespace

// One cell goes through all the cases, and each ends by greying and marking it. A case therefore
// fails if SetModel leaves anything behind from the thing before.
TEST_F(Cells, BeginAnewWithEachThing) {
  auto& files = App::State<engine::Resources>();
  files.Write("ui/Tested", "<ItemCommonPrefab\n  ItemName 100x20\n");
  auto& cell = files.Get("ui/Tested").New(&top).Get<ItemCommonPrefab>();
  // Counts stay whole up to 9999. From 10,000 on they are cut to thousands and not rounded, so
  // 999,999 becomes 999K. With a needed amount both numbers show in full, as in 20000/3.
  const struct {
    ItemCommonModel model;
    std::string name, count;  // without a count none shows
    bool picture;
    std::vector<Ref<Object>> marks;
  } cases[] = {
      {{204001, 9999}, "Gold", "×9999", true, {}},
      {{204001, 999'999, 0, true}, "Gold", "×999K", true, {cell.Received}},
      {{301104, 5}, "", "", true, {Ref(cell.levelLabel->object().parent())}},
      {{210001, 20'000, 3}, "", "20000/3", true, {}},
      {{501001}, "", "", true, {}},
      {{204001, 10'000}, "Gold", "×10K", true, {}},
      {{299999, 2}, "", "×2", false, {}},  // no such item
  };
  for (auto& c : cases) {
    SCOPED_TRACE(std::to_string(c.model.modelid) + " " + c.count);
    cell.SetModel(c.model);
    Play(0.3);
    // An empty name in a case means that the name is not checked, whereas an empty count means
    // that no count may show.
    if (!c.name.empty()) EXPECT_EQ(cell.ItemName->text, c.name);
    EXPECT_EQ(cell.Count->object().Active() ? cell.Count->text : "", c.count);
    EXPECT_EQ(bool(cell.icon->sprite), c.picture);
    EXPECT_FALSE(cell.icon->grey || cell.frame->grey);
    // Goes through all five marks, so one that shows without being listed for the case fails too.
    for (Ref<Object> mark : {cell.Receive, cell.Received, cell.specialImg, cell.partobj,
                             Ref(cell.levelLabel->object().parent())})
      EXPECT_EQ(mark->Active(), std::count(c.marks.begin(), c.marks.end(), mark) > 0) << mark->name;
    cell.ToGray();
    cell.IsReceive(true, true);
  }
}

TEST_F(Cells, CountDownToAMomentOnce) {
  // The two largest units show and the rest is dropped: 86,399 seconds are 23 hours, 59 minutes
  // and 59 seconds, and read 23h 59m. Time that has passed counts as zero.
  const struct {
    int64_t seconds;
    const char* text;
  } texts[] = {{86'400, "1d 0h"}, {86'399, "23h 59m"}, {3600, "1h 0m"}, {3599, "59m 59s"}, {-5, "0m 0s"}};
  for (auto& t : texts) EXPECT_EQ(DurationText(t.seconds), t.text);

  constexpr int64_t kMonday = 1'767'571'200;  // 00:00
  Utils::TimeHelp::GetServerTime(kMonday);
  auto& count = Object::New("Count", &top).Add<CountdownCommon>();
  auto& label = count.object().Add<engine::Label>();
  int over = 0;
  count.SetCountDown(kMonday + 3, {count, [&] { ++over; }});
  EXPECT_EQ(label.text, "0m 3s");
  Play(2);
  EXPECT_EQ(over, 0);
  // Seven seconds have now passed for a countdown of three. The handler must have run once and not
  // again on the later ticks.
  Play(5);
  EXPECT_EQ(over, 1);
  EXPECT_EQ(label.text, "0m 0s");

  using Mode = CountdownCommon::Mode;
  // The clock stands a few seconds after Monday's midnight. A day then has 23h 59m left and the
  // week 6d 23h. The month, on its 5th of 31 days, has just under 27 days left, hence 26d 23h.
  for (auto [mode, text] :
       {std::pair{Mode::Day, "23h 59m"}, {Mode::Week, "6d 23h"}, {Mode::Month, "26d 23h"}}) {
    count.mode = mode;
    Play(1);
    EXPECT_EQ(label.text, text);
  }
}

// The screens that tell about things all get the same parameter; one that takes another would refuse it.
TEST_F(PlayerScreens, ThingsTellAboutThemselves) {
  for (int32_t id : {204001, 301104, 501001}) {
    // Errors are compared with the number before the window opened, so earlier ones do not count
    // against it.
    const int errors = run.log.errors;
    Utils::UI::OpenItemInfo(id);
    run.Play(0.5);
    EXPECT_EQ(run.log.errors, errors) << id << ": " << run.log.lines.back().text;
    Utils::UI::CloseAll();
  }
}
