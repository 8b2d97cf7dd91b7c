// Web requests against a small server on this machine, and without any.
#include <gtest/gtest.h>

#include "app/data_folder.h"
#include "engine/core/content.h"
#include "engine/net/http.h"
#include "engine/web_server.h"

using namespace engine;

namespace {

// The server lives in real time, so these steps do as well.
HttpAnswer Wait(Task<HttpAnswer> task) {
  // A step of a millisecond goes with a sleep of a millisecond; the loop stops waiting after 5000
  // rounds, which take at least five seconds.
  for (int i = 0; i < 5000 && !task.Done(); ++i) {
    App::Current().Step(0.001);
    usleep(1000);
  }
  return task.Get();
}

}  // namespace

TEST(Http, PostReachesAServerAndBringsItsAnswerBack) {
  App app;
  auto& http = App::State<Http>();
  http.offline = false;
  WebServer server("HTTP/1.1 404 Not Found\r\nX-Region: north\r\nContent-Length: 4\r\n\r\ngone");
  auto task = http.Post(app.Lifetime(), server.address + "where", "{\"a\":1}<end>",
                        {{"Content-Type", "application/json"}});
  // No step has been taken since the call, so there can be no answer yet.
  EXPECT_FALSE(task.Done());
  const HttpAnswer answer = Wait(task);
  // A 404 is still an answer: reached is true while Ok is false.
  EXPECT_TRUE(answer.reached) << answer.error;
  EXPECT_FALSE(answer.Ok());
  EXPECT_EQ(answer.status, 404);
  EXPECT_EQ(answer.body, "gone");
  // Names of headers are compared without regard to case.
  EXPECT_EQ(answer.Header("x-region"), "north");
  server.Stop();
  EXPECT_TRUE(server.asked.starts_with("POST /where HTTP/1.1\r\n")) << server.asked;
  EXPECT_NE(server.asked.find("Content-Type: application/json\r\n"), std::string::npos);
  // The mark at the end of the body shows that all of it arrived.
  EXPECT_TRUE(server.asked.ends_with("\r\n\r\n{\"a\":1}<end>"));
}

TEST(Http, SilenceAndRefusalAreToldApart) {
  App app;
  auto& http = App::State<Http>();
  http.offline = false;
  WebServer silent("");
  const double before = Now().real;
  EXPECT_EQ(Wait(http.Get(app.Lifetime(), silent.address, 0.2)).error, "Request timeout");
  EXPECT_NEAR(Now().real - before, 0.2, 0.01);
  silent.Stop();
  // Nobody listens at this address any more, so the error speaks of connecting and not of time.
  const HttpAnswer refused = Wait(http.Get(app.Lifetime(), silent.address));
  EXPECT_FALSE(refused.reached);
  EXPECT_NE(refused.error.find("connect"), std::string::npos) << refused.error;
}

TEST(Http, RoutesAnswerWithoutANetwork) {
  App app;
  auto& http = App::State<Http>();
  http.Route(app.Lifetime(), "https://game.example/", [](const HttpRequest& r) {
    HttpAnswer a;
    a.reached = true;
    a.status = 200;
    a.body = "you said " + r.body;
    return a;
  });
  // This address also begins like the route above; the handler given here gets it, and what it
  // throws becomes the error of the answer.
  http.Route(app.Lifetime(), "https://game.example/broken",
             [](const HttpRequest&) -> HttpAnswer { throw std::runtime_error("out of order"); });
  EXPECT_EQ(Finish(http.Post(app.Lifetime(), "https://game.example/x", "hello")).body, "you said hello");
  EXPECT_EQ(Finish(http.Get(app.Lifetime(), "https://game.example/broken")).error, "out of order");
  for (auto* address :
       {"https://elsewhere.example/", "ftp://game.example/", "file:///etc/passwd", "nonsense", "file"})
    EXPECT_FALSE(Finish(http.Get(app.Lifetime(), address)).reached) << address;
  // This leads out of the content folder through its parent, and is refused.
  EXPECT_FALSE(Finish(http.Get(app.Lifetime(), "file://" + ContentPath("../CMakeLists.txt"))).reached);
}

TEST(Http, FilesOfTheGameHaveAddresses) {
  // The folder is declared before the app and so outlives it.
  DataFolder folder;
  App app({.data = folder.path});
  WriteFile(DataPath("a b.txt"), "inside");
  auto& http = App::State<Http>();
  // %20 in the address stands for the blank in the name.
  EXPECT_EQ(Finish(http.Get(app.Lifetime(), "file://" + DataPath("a%20b.txt"))).body, "inside");
  EXPECT_EQ(Finish(http.Get(app.Lifetime(), "file://" + DataPath("none.txt"))).status, 404);
}

TEST(Http, TheEndOfTheOwnerDropsItsRequest) {
  App app;
  auto& http = App::State<Http>();
  int asked = 0;
  http.Route(app.Lifetime(), "http://a/", [&](auto&) { return ++asked, HttpAnswer(); });
  auto owner = MakeOwn<Living>();
  auto task = http.Get(*owner, "http://a/");
  // The owner ends before the first step, so the route is never asked and Get throws Ended.
  owner.reset();
  app.Step(0.02);
  EXPECT_TRUE(task.Done());
  EXPECT_THROW(task.Get(), Ended);
  EXPECT_EQ(asked, 0);
}
