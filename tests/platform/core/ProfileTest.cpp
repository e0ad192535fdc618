#include <gtest/gtest.h>

#include "platform/core/AskUser.h"
#include "platform/core/File.h"
#include "platform/core/LineFiles.h"
#include "platform/core/Profile.h"
#include "tests/platform/core/TestFolder.h"

TEST(Profile, FindsKeysWhateverCaseAndBlanksAndKeepsValuesAsTheyAre) {
  const TestFolder folder;
  const std::string path = folder / "a.ini";
  SaveTextFile(path,
               "; kept\r\n[ Walls ]\r\nWall =\"Name\", file.oxb \r\nEmpty=\r\nSpan=1.5\r\n\r\n[Other]\r\nSpan=2\r\n");
  const Profile profile(path);
  EXPECT_EQ(profile.Get("WALLS", "wall  "), "\"Name\", file.oxb ");
  EXPECT_EQ(profile.Find("walls", "empty"), "");
  EXPECT_EQ(profile.Find("walls", "none"), std::nullopt);
  EXPECT_EQ(profile.GetNumber("Walls", "Span"), 1.5);
  EXPECT_EQ(profile.GetInt("Walls", "Span", -7), -7);
  EXPECT_EQ(profile.GetInt("other", "Span"), 2);
  EXPECT_EQ(profile.GetKeys("Walls"), (std::vector<std::string>{"Wall", "Empty", "Span"}));
}

TEST(Profile, WritingKeepsCommentsUnknownKeysAndWhatOthersWroteMeanwhile) {
  const TestFolder folder;
  const std::string path = folder / "a.ini";
  SaveTextFile(path, "; kept\r\n[A]\r\nKey =1\r\nGone=x\r\n\r\n[B]\r\nx=y\r\n[C]\r\nz=1\r\n");
  Profile mine(path);
  Profile other(path);
  other.Set("B", "other", "2");
  other.Save();
  mine.Set("a", "KEY", "two\nlines");
  mine.SetNumber("A", "New", 0.1f);
  mine.Remove("A", "gone");
  mine.RemoveSection("C");
  mine.Set("D", "[;odd=]", "[v]=");
  mine.Save();
  EXPECT_EQ(DecodeText(ReadFile(path)),
            "; kept\r\n[A]\r\nKey =two lines\r\nNew=0.1\r\n\r\n[B]\r\nx=y\r\nother=2\r\n[D]\r\n_;odd_]=[v]=\r\n");
  EXPECT_EQ(mine.Get("B", "other"), "") << "Set must not write former values again";
  EXPECT_EQ(Profile(path).Get("D", "[;odd=]"), "[v]=");
}

TEST(Profile, BeginsAFileThatIsNotThere) {
  const TestFolder folder;
  Profile profile(folder / "new.ini");
  EXPECT_EQ(profile.Get("a", "b", "default"), "default");
  profile.Save();
  EXPECT_FALSE(FileExists(folder / "new.ini"));
  profile.SetInt("a", "b", 3);
  profile.Save();
  EXPECT_EQ(ReadTextFile(folder / "new.ini"), "[a]\nb=3\n");
}

TEST(AskUser, IsAnsweredByAScriptOrInAHiddenRunWithTheSafeAnswer) {
  {
    ScriptedUser user{Answer::Yes};
    EXPECT_FALSE(IsHiddenRun());
    EXPECT_EQ(AskUser({"Save?", Severity::Question, Buttons::YesNoCancel, ""}), Answer::Yes);
    EXPECT_EQ(AskUser({"Save?", Severity::Question, Buttons::YesNoCancel, ""}), Answer::Cancel);
    EXPECT_EQ(user.asked.size(), 2u);
  }
  EXPECT_TRUE(IsHiddenRun());
  testing::internal::CaptureStderr();
  EXPECT_EQ(AskUser({"Replace 100%s?", Severity::Question, Buttons::YesNo, ""}), Answer::No);
  EXPECT_FALSE(HasRecordedFailure());
  TellUser("No such file.", Severity::Error);
  EXPECT_EQ(testing::internal::GetCapturedStderr(), "Replace 100%s?\nNo such file.\n");
  EXPECT_TRUE(HasRecordedFailure());
}

TEST(Profile, RefusesAFileThatWouldFillTheMemory) {
  const TestFolder folder;
  const std::string path = folder / "lines.ini";
  SaveTextFile(path, "[A]\nKey=1\n");
  Profile profile(path);
  SaveTextFile(path, std::string(LargestLineFile + 1, '\n'));
  EXPECT_THROW(Profile{path}, FileError);
  EXPECT_THROW(ReadTextLines(path), FileError);
  profile.SetInt("A", "Key", 2);
  EXPECT_THROW(profile.Save(), FileError);
  EXPECT_EQ(GetFileStamp(path).size, int64_t{LargestLineFile + 1}) << "the file must not be replaced";
}
