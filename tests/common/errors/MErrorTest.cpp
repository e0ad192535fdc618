#include <gtest/gtest.h>

#include "common/errors/MError.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"

TEST(MError, HasAGivenTextOrThatOfItsCode) {
  EXPECT_EQ(MError().GetErrorText(), "");
  EXPECT_EQ(MError(ErrorCode::TooFewSupports).GetErrorText(), "Less than 2 required supporting members were found.");
  EXPECT_EQ(MError(ErrorCode::TooFewSupports, "own text").GetErrorText(), "own text");
  EXPECT_EQ(MError(4711, "still shown").GetErrorText(), "still shown");
  EXPECT_FALSE(MError(4711).GetErrorText().empty());
  for (int code = 0; code <= 63; ++code) EXPECT_FALSE(GetErrorPattern(code).empty()) << code;
}

TEST(MErrorArray, KeepsEachErrorOnceWithItsPosition) {
  MErrorArray errors;
  for (int i = 0; i < 2; ++i) errors.LogError(ErrorCode::SpanVeryShort, 0.25, "B%d 100%");
  errors.LogErrorText(ErrorCode::TooManySupports, "six");
  ASSERT_EQ(errors.GetSize(), 2);
  EXPECT_EQ(errors[0]->GetErrorText(),
            "Warning: the length of a span between two supports is  0.25\n for member: B%d 100%");
  EXPECT_EQ(errors[0]->sourceFile, "MErrorTest");
  EXPECT_GT(errors[0]->line, 0);
  EXPECT_EQ(errors.CountWarnings(), 1);
  EXPECT_EQ(errors.CountErrors(), 1);

  ScriptedUser user;
  errors.ShowAndEmpty();
  ASSERT_EQ(user.asked.size(), 2u);
  EXPECT_EQ(user.asked[1].text, "six");
  EXPECT_TRUE(errors.IsEmpty());
}

TEST(MErrorArray, CopiesTheWarningsOfAMember) {
  MErrorArray log, ofMember;
  log.LogErrorText(8, "a");
  log.LogErrorText(8, "b");
  log.LogErrorText(1, "c");
  log.TakeMemberWarnings(ofMember);
  EXPECT_EQ(log.GetSize(), 1);
  EXPECT_EQ(ofMember.GetSize(), 2);
  log.ReturnErrorsToLog(ofMember);
  EXPECT_EQ(log.GetSize(), 3);
  EXPECT_TRUE(ofMember.IsEmpty());
}
