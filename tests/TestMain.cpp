#include <gtest/gtest.h>

#include "platform/core/Defects.h"

int main(int argc, char** argv) {
  testing::InitGoogleTest(&argc, argv);
  SetDefectHandler([](const std::string& what) { ADD_FAILURE() << what; });
  return RUN_ALL_TESTS();
}
