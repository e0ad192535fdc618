#pragma once
// Lets tests run programs as on computers that write decimals with a comma.
#include <gtest/gtest.h>

#include <clocale>
#include <cstdlib>
#include <regex>

#include "tests/platform/core/TestFolder.h"

// Removes the times from a report, so that reports of different minutes can be compared.
inline std::string LeaveOutTimes(const std::string& report) {
  return std::regex_replace(report, std::regex("[0-9]+:[0-9][0-9](:[0-9][0-9])?"), "");
}

// While an object of this class lives, the test program writes numbers as French-speaking Canada does.
class DecimalComma {
 public:
  // The test fails if the locale can't be created. Debian needs the package locales for that.
  DecimalComma() {
    const std::string make = "localedef -i fr_CA -f UTF-8 --no-archive " + folder_ / "fr_CA.UTF-8";
    EXPECT_EQ(std::system(make.c_str()), 0) << make;
    setenv("LOCPATH", folder_.path.c_str(), 1);
    EXPECT_NE(std::setlocale(LC_ALL, "fr_CA.UTF-8"), nullptr);
    EXPECT_STREQ(std::localeconv()->decimal_point, ",");
  }
  ~DecimalComma() {
    std::setlocale(LC_ALL, previous_.c_str());
    unsetenv("LOCPATH");
  }

 private:
  const std::string previous_ = std::setlocale(LC_ALL, nullptr);
  const TestFolder folder_;
};
