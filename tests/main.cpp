// Runs all tests. Each begins with an app of its own, so nothing is left over from the one before.
#include <gtest/gtest.h>

#include <cstdio>

int main(int argc, char** argv) {
  testing::InitGoogleTest(&argc, argv);
  const int result = RUN_ALL_TESTS();
  if (testing::UnitTest::GetInstance()->test_to_run_count() > 0) return result;
  std::fprintf(stderr, "No test matches '%s'.\n", GTEST_FLAG_GET(filter).c_str());
  return 1;
}
