#pragma once
// Tests of the tests that change a file as a stranger would: each has to notice a change that is hidden on purpose.
#include <gtest/gtest-spi.h>

#include "tests/robustness/Rounds.h"

// Runs one round, in which `runRounds` hides a change. Expects that the round reports it.
inline void ExpectFound(const std::function<void()>& runRounds) {
  for (const char* setting : {"ROBUSTNESS_ROUNDS", "ROBUSTNESS_REPLAY"}) unsetenv(setting);
  testing::internal::CaptureStderr();
  EXPECT_NONFATAL_FAILURE(runRounds(), "Which is: 1");
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "hidden", testing::internal::GetCapturedStderr());
}
