#include <gtest/gtest.h>

#include "common/documents/ResultsCsv.h"

TEST(ResultsCsv, TextsAreNotReadAsFormulas) {
  const struct {
    const char *text, *field;
  } cases[] = {
      {"=1+1", "'=1+1"},
      {"=HYPERLINK(\"http://x\",\"Go\")", "\"'=HYPERLINK(\"\"http://x\"\",\"\"Go\"\")\""},
      {"+SUM(A1)", "'+SUM(A1)"},
      {"-2+3", "'-2+3"},
      {"@SUM(A1)", "'@SUM(A1)"},
      {" \t=1", "' \t=1"},
      {"-", "-"},
      {"-12.5", "-12.5"},
      {" +3", " +3"},
      {"5/8\"", "\"5/8\"\"\""},
      {"Line A=B", "Line A=B"},
  };
  for (const auto& each : cases) EXPECT_EQ(CsvField(each.text), each.field) << each.text;
}
