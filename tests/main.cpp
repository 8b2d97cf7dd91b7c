// Runs all tests. Each begins with an app of its own, so nothing is left over from the one before.
#include <gtest/gtest.h>

int main(int argc, char** argv) {
  testing::InitGoogleTest(&argc, argv);
  return RUN_ALL_TESTS();
}
