// Tests that robustness tests find faults, which are planted here on purpose.
#include <gtest/gtest-spi.h>

#include <csignal>
#include <fstream>

#include "platform/core/Defects.h"
#include "platform/core/File.h"
#include "tests/platform/core/TestFolder.h"
#include "tests/robustness/Rounds.h"

namespace {

void SaveInPlace(Round& round) {
  const std::string path = round.Write("Beam", {1, 2, 3, 4});
  KillAtEveryPoint("in place", {{path}}, [&] { std::ofstream(path) << "the new beam"; });
}

TEST(Rounds, EachPlantedFaultIsCountedAndTheRunContinues) {
  for (const char* setting : {"ROBUSTNESS_ROUNDS", "ROBUSTNESS_REPLAY"}) unsetenv(setting);
  const TestFolder outside;
  const RoundWork faults[] = {[](Round&) { abort(); },
                              [](Round&) { raise(SIGPROF); },  // as the watchdog does
                              [](Round&) { ReportDefect("There is no text 0"); },
                              [](Round&) { ExpectNumbers("fb/Fb' = -nan\n"); },
                              [&](Round&) { rename("Beam", (outside / "Beam").c_str()); },
                              SaveInPlace,
                              [](Round&) { ExpectNumbers("Governance, information"); }};
  const RoundWork work = [&](Round& round) { faults[round.number](round); };
  testing::internal::CaptureStderr();
  EXPECT_NONFATAL_FAILURE(RunRounds(std::ssize(faults), [&] { return work; }), "Which is: 6");
  const std::string told = testing::internal::GetCapturedStderr();
  for (const char* part : {"FAULT: crash", "FAULT: hang", "outside the folder", "is damaged", "ROBUSTNESS_REPLAY=5"})
    EXPECT_PRED_FORMAT2(testing::IsSubstring, part, told);
}

}  // namespace
