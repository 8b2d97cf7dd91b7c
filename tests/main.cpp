// Runs all tests. Each begins with an app of its own, so nothing is left over from the one before.
#include <gtest/gtest.h>

#include <cstdio>
#include <set>
#include <sstream>

#include "engine/core/log_book.h"
#include "localserver/network/development_server.h"

namespace {

// Tests hide the game's log. When one fails, this prints the warnings and errors in it, each text once, with
// the innermost calls.
class LogPrinter : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override { printed_.clear(); }
  void OnTestPartResult(const testing::TestPartResult& result) override {
    if (!result.failed() || !engine::App::Has<engine::LogBook>()) return;
    const auto& log = engine::App::State<engine::LogBook>();
    if (!log.quiet) return;
    for (const engine::LogLine& line : log.lines)
      if (line.kind >= engine::LogLine::kWarning && printed_.insert(line.text).second)
        std::printf("logged: %s\n%s", line.text.c_str(), Innermost(line.stack).c_str());
  }
  static std::string Innermost(const std::string& stack) {
    constexpr int kCalls = 5;
    std::istringstream calls(stack);
    std::string shown, call;
    for (int i = 0; i < kCalls && std::getline(calls, call); ++i) shown += "    in " + call + "\n";
    return shown;
  }
  std::set<std::string> printed_;
};

}  // namespace

int main(int argc, char** argv) {
  // The network tests start this program again as their server: --serve PORT FOLDER UNIX_MS
  if (argc == 5 && std::string_view(argv[1]) == "--serve")
    localserver::RunDevelopmentServer({.unix_ms = std::stoll(argv[4]), .data = argv[3]}, {},
                                      uint16_t(std::stoi(argv[2])));
  testing::InitGoogleTest(&argc, argv);
  testing::UnitTest::GetInstance()->listeners().Append(new LogPrinter);
  const int result = RUN_ALL_TESTS();
  if (testing::UnitTest::GetInstance()->test_to_run_count() > 0) return result;
  std::fprintf(stderr, "No test matches '%s'.\n", GTEST_FLAG_GET(filter).c_str());
  return 1;
}
