// Runs all tests. Each begins with an app of its own, so nothing is left over from the one before.
#include <gtest/gtest.h>

#include <cstdio>

#include "localserver/network/development_server.h"

int main(int argc, char** argv) {
  // The network tests start this program again as their server: --serve PORT FOLDER UNIX_MS
  if (argc == 5 && std::string_view(argv[1]) == "--serve")
    localserver::RunDevelopmentServer({.unix_ms = std::stoll(argv[4]), .data = argv[3]}, {},
                                      uint16_t(std::stoi(argv[2])));
  testing::InitGoogleTest(&argc, argv);
  const int result = RUN_ALL_TESTS();
  if (testing::UnitTest::GetInstance()->test_to_run_count() > 0) return result;
  std::fprintf(stderr, "No test matches '%s'.\n", GTEST_FLAG_GET(filter).c_str());
  return 1;
}
