// Tests files of buildings that are damaged, or that are saved by a process that is killed.
#include "building/design/DesignBuilding.h"
#include "building/framing/Fasteners.h"
#include "building/framing/SheathingTables.h"
#include "building/structure/BuildingQueries.h"
#include "building/structure/LineViews.h"
#include "building/structure/WallMoves.h"
#include "building/walls/ForceTransfer.h"
#include "building/walls/StandardWalls.h"
#include "common/edition/Program.h"
#include "common/units/RegionScope.h"
#include "layoutapp/document/NewBuilding.h"
#include "layoutapp/files/LayoutFile.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "tests/building/House.h"
#include "tests/robustness/Mutator.h"
#include "tests/robustness/Rounds.h"

namespace {

LayoutContent MakeBuilding(const char* name) {
  LayoutContent content;
  content.structure = MakeHouse();
  content.structure.blocks[0]->name = name;
  return content;
}

class BuildingRounds {
 public:
  explicit BuildingRounds(REGION region) : region_(region) {
    RunningProgram = ProgramId::Tolvane;  // each test has its own process, so others aren't affected
    SetProgramStrings("tolvane");
  }

  // Damages the file of a building. If the file still opens, the building must be usable, and it must be
  // possible to save it and to open the saved file.
  void DamageFile(Round& round) {
    const std::string path = JoinPath(round.folder, "house.qsw"), again = JoinPath(round.folder, "again.qsw");
    WriteLayoutFile(path, MakeBuilding("damaged"));
    const std::vector<uint8_t> whole = ReadFile(path);
    SaveFile(path, MutateBinary(whole, round));
    TellStep("open");
    try {
      OpenedLayout opened = ReadLayoutFile(path, application_);
      if (!opened.damaged && ReadFile(path) != whole) ReportFault("the damage was not noticed");
      ApplySiteDefaults(opened.content.structure.site, opened.content.settings, false);
      UpdateShearLines(opened.content.structure, opened.content.settings.design);
      CountOutcome("accepted");
      Use(opened.content);
      TellStep("save");
      WriteLayoutFile(again, opened.content);
    } catch (const SuiteError&) {
      return CountOutcome("refused");
    }
    TellStep("open again");
    ReadLayoutFile(again, application_);
  }

  void DamageStandardWalls(Round& round) {
    const StandardWalls whole = StandardWalls::MakeBuiltIn(2019);
    const std::vector<uint8_t> damaged = MutateBinary(whole.Write(), round);
    TellStep("read");
    StandardWalls library;
    try {
      library = StandardWalls::Read(damaged);
      CountOutcome("accepted");
    } catch (const SuiteError&) {
      return CountOutcome("refused");
    }
    TellStep("use");
    for (const WShearWall* wall : library.walls) {
      for (const SheathingSide& side : wall->sides) {
        GetSheathingNames(side.sheathing);
        GetFastenerKindsFor(side.sheathing, 2019);
        DescribeFastener(side.fastening, side.fastening.size, FastenerText::Long);
        GetPenetration(side);
      }
    }
    TellStep("read again");
    StandardWalls::Read(library.Write());
  }

  void KillWhileSaving(Round& round) {
    const std::string path = JoinPath(round.folder, "house.qsw");
    WriteLayoutFile(path, MakeBuilding("first"));
    KillAtEveryPoint("building", {{path}}, [&] { WriteLayoutFile(path, MakeBuilding("second")); });
  }

 private:
  static void Use(const LayoutContent& content) {
    WStructure structure = content.structure;
    TellStep("ask");
    ClassifyEnclosure(structure);
    IsShearLineSpacingWithinLimit(structure);
    for (int direction : {0, 1}) GetFaceDistances(structure, direction);
    TellStep("design");
    DesignInput input;
    input.settings = content.settings;
    WProgress nobodyWatches;
    DesignBuilding(structure, input, nobodyWatches);
    TellStep("move walls");
    for (const WShearLine& line : structure.lines) GetElevationBox(structure, line, 1, structure.GetLevelCount());
    for (int wall = 0; wall < structure.walls.GetSize(); ++wall) {
      const float plane = structure.walls[wall]->GetPlaneCoordinate();
      CheckJoinedWalls(structure, wall);
      CheckForceTransfer(*structure.walls[wall], {content.settings.design});
      if (!CanMoveAcross(structure, wall, plane + 12, {6, 6})) MoveAcross(structure, wall, plane + 12, {6, 6});
    }
  }

  const RegionScope region_;
  const LayoutSettings application_;
};

void RunBuildings(REGION region, int rounds, void (BuildingRounds::*work)(Round&)) {
  RunRounds(rounds, [=] { return std::bind_front(work, std::make_shared<BuildingRounds>(region)); });
}

class Buildings : public testing::TestWithParam<REGION> {};
TEST_P(Buildings, DamagedFiles) {
  RunBuildings(GetParam(), 25, &BuildingRounds::DamageFile);
}
TEST_P(Buildings, DamagedStandardWalls) {
  RunBuildings(GetParam(), 200, &BuildingRounds::DamageStandardWalls);
}
TEST_P(Buildings, KilledWhileSaving) {
  RunBuildings(GetParam(), 1, &BuildingRounds::KillWhileSaving);
}
INSTANTIATE_TEST_SUITE_P(Countries, Buildings, EachCountry, NameCountry);

}  // namespace
