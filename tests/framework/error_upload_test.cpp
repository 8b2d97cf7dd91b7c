// Reports of errors: how often, with what, and what they never carry.
#include "framework/error_upload.h"

#include <gmock/gmock.h>
#include <unistd.h>

#include <filesystem>

#include "engine/core/log_book.h"
#include "engine/core/text.h"
#include "engine/host/device.h"
#include "engine/net/http.h"
#include "framework/base.h"
#include "framework/build_settings.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

namespace {

// Checks which errors are reported, how often and with what content. The fixture sends reports to
// a route inside the test, which stores each body and answers with status 500. Told() moves time
// on and hands over the reports gathered since its last call. The last test has no such route and
// reads the report file instead.
struct Reporting : testing::Test {
  App app;
  std::vector<std::string> reports;
  Reporting() {
    App::State<engine::LogBook>().quiet = true;
    App::State<BuildSettings>().ErrorServerUrl = "https://errors.test";
    App::State<engine::Http>().Route(app.Lifetime(), "https://errors.test", [this](auto& request) {
      reports.push_back(request.body);
      return engine::HttpAnswer{.reached = true, .status = 500};
    });
    ErrorUpload::Init();
  }
  // What was reported since, as "text count".
  std::vector<std::string> Told() {
    app.Step(0.1);
    std::vector<std::string> told;
    for (auto& report : std::exchange(reports, {})) {
      // Drops the report's last character and turns the separator of three characters into a tab,
      // since Split takes a single one. The last two fields are the text and its count, so a
      // tested text must not contain a tab.
      const std::string end = engine::Replace(report.substr(0, report.size() - 1), "#$@", "\t");
      const auto values = engine::Split(end, '\t');
      told.push_back(std::string(values[values.size() - 2]) + " " + std::string(values.back()));
    }
    return told;
  }
};

}  // namespace

TEST_F(Reporting, EachTextComesEverMoreRarely) {
  LogWarning("careful");
  LogError("x ApiResponseException y");
  EXPECT_THAT(Told(), IsEmpty());
  // Of 21 equal errors the 1st, 3rd, 6th and 12th are reported. Each text has its own count, so
  // "other" starts at 1.
  for (int i = 1; i <= 21; ++i) LogError("lost");
  LogError("other");
  ErrorUpload::NativeUpload("native");
  EXPECT_THAT(Told(), ElementsAre("lost 1", "lost 3", "lost 6", "lost 12", "other 1", "native 1"));
}

TEST_F(Reporting, CarriesTheMomentButNobodysIdentity) {
  // One step more than a report keeps: step1 has dropped out and the list begins with step2.
  for (int i = 1; i <= 21; ++i) ErrorUpload::UtilsLogOnError("step" + std::to_string(i));
  LogError("before the login");
  ErrorUpload::SetPlayer("player-4711", "NZ");
  Guard("battle", [] { throw std::runtime_error("broken"); });
  app.Step(0.1);
  // Stops here unless both reports are there, since the checks below index them. The first was
  // made before SetPlayer and so has no uid.
  ASSERT_EQ(reports.size(), 2u);
  EXPECT_THAT(reports[0], testing::StartsWith("Version#$@deviceUniqueIdentifier#$@systemMemorySize#$@"));
  EXPECT_THAT(reports[0], HasSubstr("info#$@count|||1.0.0:Editor:测试服:1::局域网#$@"));
  EXPECT_THAT(reports[0], HasSubstr("#$@step2|step3|"));
  EXPECT_THAT(reports[0], Not(HasSubstr("uid:")));
  EXPECT_THAT(reports[1], HasSubstr("#$@Exception#$@"));
  EXPECT_THAT(reports[1], HasSubstr(":NZ:"));
  EXPECT_THAT(reports[1], HasSubstr("uid:" + engine::OneWayHash("player-4711")));
  // The bare number is searched for as well, so a part of the player's id would be found too.
  for (auto& secret : {App::State<engine::Device>().Id(), std::string("4711")})
    EXPECT_THAT(reports[1], Not(HasSubstr(secret)));
}

TEST(ReportFile, TakesThemWhileThereIsNoServer) {
  const std::string data =
      (std::filesystem::temp_directory_path() / ("reports_test" + std::to_string(getpid()))).string();
  engine::WriteFile(data + "/secrets.json", "broken");  // the device's identity comes from there
  for (const char* text : {"first run", "second run"}) {
    App app({.data = data});
    App::State<engine::LogBook>().quiet = true;
    // The first run has no server address, the second one that does not answer. Both must add to
    // the same file, which is read after both apps have ended.
    if (text[0] == 's') App::State<BuildSettings>().ErrorServerUrl = "https://out-of-reach.test";
    ErrorUpload::Init();
    LogError(text);
    app.Step(0.1);
  }
  const std::string reports = engine::ReadFile(data + "/error_reports.txt").value_or("");
  EXPECT_THAT(reports, HasSubstr("#$@first run#$@1\n"));
  EXPECT_THAT(reports, HasSubstr("#$@second run#$@1\n"));
  EXPECT_THAT(reports, HasSubstr("secrets.json cannot be read"));
  // The checks above are EXPECTs, so the folder is removed even when one of them fails.
  std::filesystem::remove_all(data);
}
