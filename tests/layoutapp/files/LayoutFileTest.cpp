#include <gtest/gtest.h>

#include "building/generation/wind/WWindLoad.h"
#include "building/lateral/GeneratedLoads.h"
#include "building/walls/WallPieces.h"
#include "common/edition/EditionTable.h"
#include "common/edition/ProgramVersion.h"
#include "common/units/RegionScope.h"
#include "layoutapp/files/LayoutFile.h"
#include "layoutapp/files/LevelPictures.h"
#include "platform/core/File.h"
#include "platform/core/StringTable.h"
#include "tests/Folders.h"
#include "tests/building/House.h"
#include "tests/layoutapp/files/OlderLayoutFile.h"
#include "tests/platform/core/TestFolder.h"

namespace {

// Tolvane in one country, with a folder for its files.
class LayoutFiles : public testing::TestWithParam<REGION> {
 protected:
  void SetUp() override { SetProgramStrings("tolvane"); }
  void TearDown() override { SetProgramStrings("membrix"); }
  std::string GetPath(const char* name) const { return folder_ / name; }
  std::string GetOwnPath() const { return GetPath(IsUSA() ? "house.qswu" : "house.qswc"); }

  LayoutContent MakeContent() const {
    LayoutContent content;
    content.settings = application.GetSaved();
    content.settings.holddowns.subtractOffsets = false;
    // The joist depth adds to the height over which forces overturn a wall. Only files of the US can leave it out.
    content.settings.holddowns.addJoistDepth = IsCanada();
    content.settings.buildingDefaults.gravity.snowShare = 0.35f;
    content.settings.buildingDefaults.standardWalls[0] = "Party wall";
    content.settings.buildingDefaults.topStoreyWall = "Light wall";
    content.settings.elevation.fitToModel = false;
    content.structure = MakeHouse();
    content.structure.holddowns[0].alwaysAtCapacity = true;
    content.structure.blocks[1]->coversOpenGround = true;
    content.structure.generation.enclosure = 2;
    content.structure.walls[1]->ends[0].holddown = NoRestraint;
    WLoad& pressure = *content.structure.loads.Add(std::make_unique<WLoad>(WLoadOrigin::Entered));
    pressure.ChangeLoadType(WLoadType::WindCladding);
    pressure.SetArea(1500);
    content.progress.hasBlocks = content.progress.wallsSetUp = true;
    content.generationPreferences.hipEndsModelled = content.generationPreferences.keepGravityLoads = true;
    content.generationPreferences.kinds[6] = false;  // live loads, which only another program generates
    content.action = LayoutAction::Walls;
    content.pictures[1] = {"plan.png", {1, 2, 0}, {300, 200, 0}};
    content.pictures[7] = {"of a level to come.png", {1, 2, 0}, {300, 200, 0}};
    content.level = 2;
    return content;
  }

  const RegionScope region_{GetParam()};
  const SetRevert<ProgramId> program_{RunningProgram, ProgramId::Tolvane};
  const TestFolder folder_;
  const LayoutSettings application;
};

TEST_P(LayoutFiles, APictureIsSavedOnceItHasAScale) {
  LayoutContent content = MakeContent();
  content.pictures[1].hasScale = false;
  WriteLayoutFile(GetOwnPath(), content);
  const LayoutContent read = ReadLayoutFile(GetOwnPath(), application).content;
  EXPECT_FALSE(read.pictures[1].IsGiven());
  EXPECT_EQ(read.pictures[7], content.pictures[7]);
}

TEST_P(LayoutFiles, AFileThatIsSavedAgainIsTheSame) {
  const LayoutContent content = MakeContent();
  WriteLayoutFile(GetOwnPath(), content);
  const std::vector<uint8_t> bytes = ReadFile(GetOwnPath());
  const OpenedLayout opened = ReadLayoutFile(GetOwnPath(), application);
  EXPECT_FALSE(opened.converted);
  const LayoutContent& read = opened.content;
  EXPECT_EQ(read.settings, content.settings);
  EXPECT_EQ(read.progress, content.progress);
  EXPECT_EQ(read.action, LayoutAction::Walls);
  EXPECT_EQ(read.level, 2);
  EXPECT_EQ(read.generationPreferences, content.generationPreferences);
  EXPECT_EQ(read.pictures, content.pictures);
  EXPECT_EQ(read.structure.walls[2]->pinnedLine, content.structure.walls[2]->pinnedLine);
  EXPECT_EQ(read.structure.walls[0]->ends[1].holddown, 7);
  EXPECT_EQ(read.structure.walls[1]->ends[0].holddown, NoRestraint);
  EXPECT_EQ(read.structure.walls[0]->openings.size(), 1u);
  EXPECT_TRUE(read.structure.holddowns[0].alwaysAtCapacity);
  EXPECT_TRUE(read.structure.blocks[1]->coversOpenGround && !read.structure.blocks[0]->coversOpenGround);
  EXPECT_EQ(read.structure.generation.enclosure, 2);
  const WLoad* pressure = read.structure.loads.FindMatch(
      [](const WLoad& load) { return load.GetLoadType() == WLoadType::WindCladding && load.GetArea() == 1500; });
  EXPECT_TRUE(pressure);  // the load is found by its area, so the file has stored this area
  EXPECT_EQ(read.savedByVersion, GetProgramVersion().versionText);
  WriteLayoutFile(GetOwnPath(), read);
  EXPECT_EQ(ReadFile(GetOwnPath()), bytes);
}

// Pavrel, the program for loads, stores values that Tolvane leaves out, such as the choice of live loads, and takes the
// number of levels from the blocks. Each of the two programs has to read files of the other one nevertheless.
TEST_P(LayoutFiles, OpenInAnotherProgram) {
  for (const bool hasBlocks : {true, false}) {
    LayoutContent content = MakeContent();
    if (!hasBlocks) content.structure.blocks = {};
    for (const auto& [from, to] : {std::pair(ProgramId::Pavrel, ProgramId::Tolvane),
                                   {ProgramId::Tolvane, ProgramId::Pavrel},
                                   {ProgramId::Strutwell, ProgramId::Tolvane},
                                   {ProgramId::Strutwell, ProgramId::Pavrel}}) {
      SCOPED_TRACE(static_cast<int>(from));
      const SetRevert program(RunningProgram, from);
      content.generationPreferences.kinds[6] = from == ProgramId::Pavrel;
      WriteLayoutFile(GetOwnPath(), content);
      RunningProgram = to;
      const OpenedLayout opened = ReadLayoutFile(GetOwnPath(), application);
      EXPECT_FALSE(opened.damaged || opened.converted);
      EXPECT_EQ(opened.content.generationPreferences.kinds[6], to == ProgramId::Pavrel);
      EXPECT_TRUE(opened.content.generationPreferences.hipEndsModelled);
      EXPECT_EQ(opened.content.action, LayoutAction::Walls);
      EXPECT_EQ(opened.content.level, 2);
      EXPECT_EQ(opened.content.pictures, content.pictures);
      EXPECT_EQ(opened.content.structure.loads.GetSize(), content.structure.loads.GetSize());
    }
  }
}

// Firms exchange buildings with users of the standard edition. The joists and studs in the file have to have the same
// fields in each edition.
TEST_P(LayoutFiles, EveryEditionSavesTheSameBuilding) {
  const std::string example = SourcePath("examples/tolvane/house-") + (IsUSA() ? "usa.qswu" : "canada.qswc");
  const SetRevert<CustomerOptions> options(GetCustomer(), GetCustomer());
  std::vector<uint8_t> standard;
  for (int number = 0; number <= static_cast<int>(OXRCustomer::AnyOrDeveloper); ++number) {
    if (GetEditionRow(OXRCustomer(number)).key.empty()) continue;
    InitEdition(OXRCustomer(number), GetParam());
    WriteLayoutFile(GetOwnPath(), ReadLayoutFile(example, application).content);
    const std::vector<uint8_t> saved = ReadFile(GetOwnPath());
    if (standard.empty()) standard = saved;
    EXPECT_TRUE(saved == standard) << GetEditionRow(OXRCustomer(number)).key;
  }
}

// A file begins with 8 bytes: version 15 and the number of the program. Then follows a record for each class with 6
// bytes and the name, or with 2 bytes for the one class that is listed twice.
TEST_P(LayoutFiles, TheHeadIsWhatOtherVersionsExpect) {
  WriteLayoutFile(GetOwnPath(), MakeContent());
  const std::vector<uint8_t> bytes = ReadFile(GetOwnPath());
  const std::vector<uint8_t> head{15, 0, 0, 0, 3, 0, 0, 0, 0xFF, 0xFF, 0, 0, 6, 0, 'W', 'P', 'o', 'i', 'n', 't'};
  EXPECT_EQ(std::vector<uint8_t>(bytes.begin(), bytes.begin() + 20), head);
  const std::string version = GetProgramVersion().versionText + (IsUSA() ? " USA" : " Canada");
  EXPECT_EQ(bytes[858], version.size());
  EXPECT_EQ(std::string(bytes.begin() + 859, bytes.begin() + 859 + static_cast<long>(version.size())), version);
}

// Returns the text of the error, or "" if the file opens and is undamaged.
std::string GetRefusal(const std::string& path, const LayoutSettings& application) {
  try {
    if (ReadLayoutFile(path, application).damaged) return "damaged";
  } catch (const SuiteError& error) {
    return error.what();
  }
  return "";
}

// The order of openings in a file must not matter. Otherwise the wall before the second opening would count as one
// whole segment, although it contains the first opening.
TEST_P(LayoutFiles, TheOrderOfOpeningsInAFileDoesNotMatter) {
  LayoutContent content = MakeContent();
  WShearWall& wall = *content.structure.walls[0];
  const WOpening& first = wall.openings.at(0);
  const float end = first.GetEnd(), size = (wall.GetEnd() - end) / 4;
  WPoint from = first.GetHighEnd(), to = from;
  from[wall.GetAlongAxis()] = end + size;
  to[wall.GetAlongAxis()] = end + 2 * size;
  from.z = first.GetVertex(0).z;
  ASSERT_EQ(wall.AddOpening(from, to, first.sides), 1);
  const std::vector<WallPiece> pieces = GetPieces(wall);
  std::swap(wall.openings[0], wall.openings[1]);
  WriteLayoutFile(GetOwnPath(), content);
  const LayoutContent read = ReadLayoutFile(GetOwnPath(), application).content;
  const std::vector<WallPiece> opened = GetPieces(*read.structure.walls[0]);
  ASSERT_EQ(opened.size(), 3u);
  for (size_t i = 0; i < 3; ++i) EXPECT_FLOAT_EQ(opened[i].length, pieces[i].length);
}

TEST_P(LayoutFiles, AFileOfTheOtherCountryIsRefused) {
  const std::string path = GetOwnPath();
  WriteLayoutFile(path, MakeContent());
  SaveFile(GetPath("renamed.qsw"), ReadFile(path));
  EXPECT_EQ(GetRefusal(GetPath("renamed.qsw"), application), "");
  const RegionScope other(IsUSA() ? REGION::Canada : REGION::USA);
  EXPECT_NE(GetRefusal(GetPath("renamed.qsw"), LayoutSettings()).find("other country"), std::string::npos);
  EXPECT_NE(GetRefusal(path, LayoutSettings()).find("other country"), std::string::npos);
}

// All levels have the same missing picture, even levels that the building doesn't have yet. The program asks for the
// picture once, and the answer holds for all levels.
TEST_P(LayoutFiles, TheUserIsAskedOnceForAMissingPicture) {
  LayoutContent content = MakeContent();
  const WLLevelPicture missing{"missing.png", {}, {300, 200, 0}};
  content.pictures.assign(8, missing);
  for (const std::string answer : {"", "found.png"}) {
    std::vector<int> asked;
    const auto ask = [&](int level, const std::string&) { return asked.push_back(level), answer; };
    EXPECT_EQ(FindPictures(content, GetOwnPath(), ask), !answer.empty());
    EXPECT_EQ(asked, std::vector{1});
  }
  EXPECT_EQ(content.pictures[7].fileName, "found.png");
}

TEST_P(LayoutFiles, ABuildingIsNotSavedWithAnExtensionThatIsRefused) {
  EXPECT_THROW(WriteLayoutFile(GetPath(IsUSA() ? "house.qswc" : "house.qswu"), MakeContent()), SuiteError);
}

TEST_P(LayoutFiles, AFileThatEndsTooEarlyIsRefused) {
  WriteLayoutFile(GetOwnPath(), MakeContent());
  const std::vector<uint8_t> bytes = ReadFile(GetOwnPath());
  for (size_t size = 0; size < bytes.size(); size += bytes.size() / 97) {
    SaveFile(GetPath("short.qsw"), std::span(bytes).first(size));
    EXPECT_NE(GetRefusal(GetPath("short.qsw"), application), "") << size;
  }
}

TEST_P(LayoutFiles, AChangedByteIsNoticedAnywhere) {
  WriteLayoutFile(GetOwnPath(), MakeContent());
  EXPECT_EQ(GetRefusal(GetOwnPath(), application), "");
  std::vector<uint8_t> bytes = ReadFile(GetOwnPath());
  for (size_t place = 0; place < bytes.size(); place += place + 40 < bytes.size() ? 61 : 1) {
    bytes[place] ^= 0x10;
    SaveFile(GetPath("changed.qsw"), bytes);
    EXPECT_NE(GetRefusal(GetPath("changed.qsw"), application), "") << place;
    bytes[place] ^= 0x10;
  }
}

TEST_P(LayoutFiles, AnInvalidViewAreaIsReplaced) {
  LayoutContent content = MakeContent();
  content.settings.plan.left = NAN;
  WriteLayoutFile(GetOwnPath(), content);
  EXPECT_EQ(ReadLayoutFile(GetOwnPath(), application).content.settings.plan, LayoutViewSettings());
}

// A wind load with invalid numbers is refused: otherwise the log of the load would show them.
TEST_P(LayoutFiles, AWindLoadWithoutNumbersIsRefused) {
  for (float WWindLoad::*value : {&WWindLoad::pressure, &WWindLoad::baseElevation})
    for (const float number : {1.0f, NAN, 3e38f}) {
      LayoutContent content = MakeContent();
      auto wind = std::make_unique<WWindLoad>();
      (*wind).*value = number;
      wind->SetArea(1e13f);  // the area of a roof that is kilometres long
      content.structure.loads.Add(std::move(wind));
      const auto write = [&] { WriteLayoutFile(GetOwnPath(), content); };
      if (number == 1)
        EXPECT_NO_THROW(write());
      else
        EXPECT_THROW(write(), SuiteError);
    }
}

TEST_P(LayoutFiles, FilesOfOlderVersionsOpen) {
  LayoutContent content = MakeContent();
  content.settings.holddowns.addJoistDepth = false;
  content.structure.holddowns.clear();
  // Removes blocks and generated loads, which MakeOlder can't convert. A file refers to them by numbers that depend on
  // the length of its list of classes, and this list is shorter in older files.
  content.structure.blocks.RemoveAll();
  content.structure.loads.RemoveAll();
  content.structure.walls[2]->pinnedLine.reset();
  content.pictures.assign(8, {});
  WriteLayoutFile(GetOwnPath(), content);
  const std::vector<uint8_t> bytes = ReadFile(GetOwnPath());
  LayoutSettings preferred;
  preferred.holddowns.subtractOffsets = false;
  for (const uint32_t version : {9, 10, 11, 12, 13, 14}) {
    SCOPED_TRACE(version);
    SaveFile(GetPath("older.qsw"), MakeOlder(bytes, content.settings, version));
    const OpenedLayout opened = ReadLayoutFile(GetPath("older.qsw"), preferred);
    EXPECT_TRUE(opened.content.settings.holddowns.subtractOffsets);
    EXPECT_TRUE(opened.content.settings.holddowns.addJoistDepth) << "nobody had chosen to leave it out";
    EXPECT_EQ(std::ranges::count(opened.notes, LoadText(62161)), 1);
    EXPECT_TRUE(opened.converted);
    EXPECT_EQ(opened.hasOldWindLoads, IsUSA());
    EXPECT_EQ(opened.content.savedByVersion.substr(0, 7), "Unknown");
    EXPECT_EQ(opened.content.level, version > 10 ? 2 : 1);
    EXPECT_EQ(opened.content.action, LayoutAction::Walls);
    EXPECT_EQ(opened.content.progress, content.progress);
    EXPECT_EQ(opened.content.structure.walls.GetSize(), content.structure.walls.GetSize());
  }
}

// Saves the content to `own`, and to `older` as if its loads had been made by version `rules` of the rules for loads.
void SaveWithOlderRules(LayoutContent content, const std::string& own, const std::string& older, int rules) {
  const auto save = [&](int enclosure) {
    content.structure.generation.enclosure = enclosure;
    WriteLayoutFile(own, content);
    return ReadFile(own);
  };
  std::vector<uint8_t> bytes = save(2);
  // Finds the byte for the enclosure by comparing two files. The byte before it has the version of the rules for loads.
  const auto after = std::ranges::mismatch(bytes, save(3)).in1;
  ASSERT_EQ(after[-1], LoadRules);
  after[-1] = static_cast<uint8_t>(rules);
  *after = 0;  // clears the mark for a checksum at the end of the file, which older files lack
  SaveFile(older, bytes);
}

// Loads that were made by older rules have to be generated again. This applies to seismic loads where snow counts more
// by the newer rules: on important buildings in Canada.
TEST_P(LayoutFiles, LoadsOfOlderRulesAreOutdated) {
  for (const Importance importance : {Importance::Normal, Importance::Low, Importance::High}) {
    LayoutContent content = MakeContent();
    content.structure.site.general.importance = importance;
    SaveWithOlderRules(content, GetOwnPath(), GetPath("older.qsw"), 12);
    for (const auto& [path, older] : {std::pair(GetOwnPath(), false), {GetPath("older.qsw"), true}}) {
      const LastGeneration generation = ReadLayoutFile(path, {}).content.structure.generation;
      for (const WLoadType wind : {WLoadType::WindShear, WLoadType::WindUplift, WLoadType::WindCladding})
        EXPECT_EQ(generation.ofOlderRules[static_cast<size_t>(wind)], older);
      EXPECT_EQ(generation.ofOlderRules[static_cast<size_t>(WLoadType::Seismic)],
                older && IsCanada() && importance == Importance::High);
    }
  }
}

// Low-rise wind formerly had load case B on the short sides of flat roofs.
TEST_P(LayoutFiles, LowRiseWindAlongFlatRoofsIsOutdated) {
  for (const bool flat : {false, true}) {
    LayoutContent content = MakeContent();
    content.structure.loads.RemoveAll();
    content.structure.blocks[0]->SetFlatRoof(flat);
    WLoad& wind = *content.structure.loads.Add(std::make_unique<WWindLoad>());
    wind.SetLoadType(WLoadType::WindShear), wind.SetOrigin(WLoadOrigin::Generated);
    wind.SetPattern(WLoadPattern::B2), wind.SetBlockIndex(0);
    SaveWithOlderRules(content, GetOwnPath(), GetPath("older.qsw"), 14);
    const LastGeneration generation = ReadLayoutFile(GetPath("older.qsw"), {}).content.structure.generation;
    EXPECT_EQ(generation.ofOlderRules[static_cast<size_t>(WLoadType::WindShear)], flat);
    EXPECT_FALSE(generation.ofOlderRules[static_cast<size_t>(WLoadType::WindCladding)]);
  }
}

INSTANTIATE_TEST_SUITE_P(Countries, LayoutFiles, testing::Values(REGION::USA, REGION::Canada));

}  // namespace
