// Files of buildings that are damaged, and kills while one is saved.
#include "building/generation/wind/WWindLoad.h"
#include "building/structure/BuildingQueries.h"
#include "common/edition/Program.h"
#include "common/units/RegionScope.h"
#include "layoutapp/files/LayoutFile.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "tests/building/SmallBuilding.h"
#include "tests/robustness/Mutator.h"
#include "tests/robustness/Rounds.h"

namespace {

LayoutContent MakeBuilding(int levels) {
  LayoutContent content;
  SmallBuilding house(levels);
  WStructure& structure = house.structure;
  const float inch = IsUSA() ? 1 : 25.4f;
  for (WPoint& point : structure.points) point = {point.x * inch, point.y * inch, point.z * inch};
  for (WStoreyArray* storeys : {&structure.storeys, &structure.blocks[0]->storeys}) {
    for (WStorey& storey : *storeys) storey.elevation *= inch, storey.height *= inch, storey.floorDepth *= inch;
  }
  structure.blocks[0]->storeys.SetBlockIndex(0);
  for (int face = 0; face < 4; ++face) {
    WLoad& load = *structure.loads.Add(std::make_unique<WWindLoad>());
    load.SetBlockIndex(face == 3 ? -1 : 0);
    load.SetLevel(1 + face % levels);
    load.SetFace(static_cast<WFaceIndex>(face));
  }
  structure.loads.AddNew()->SetName("entered");
  structure.walls[1]->pinnedLine = 10.0f;
  structure.holddowns.resize(2);
  structure.holddowns[1].displacements.resize(3);
  structure.tiedownComponents.resize(1);
  content.structure = structure;
  return content;
}

class BuildingRounds {
 public:
  explicit BuildingRounds(REGION region) : region_(region) {
    RunningProgram = ProgramId::Tolvane;  // in a process of its own
    SetProgramStrings("tolvane");
  }

  // What opens can be worked on and saved, and that file opens again.
  void DamageFile(Round& round) {
    const std::string path = JoinPath(round.folder, "house.qsw"), again = JoinPath(round.folder, "again.qsw");
    WriteLayoutFile(path, MakeBuilding(1 + static_cast<int>(round.Below(3))));
    SaveFile(path, MutateBinary(ReadFile(path), round));
    TellStep("open");
    try {
      const OpenedLayout opened = ReadLayoutFile(path, application_);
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

  void KillWhileSaving(Round& round) {
    const std::string path = JoinPath(round.folder, "house.qsw");
    WriteLayoutFile(path, MakeBuilding(1));
    KillAtEveryPoint("building", {{path}}, [&] { WriteLayoutFile(path, MakeBuilding(2)); });
  }

 private:
  static void Use(const LayoutContent& content) {
    TellStep("use");
    WStructure structure = content.structure;
    UpdateShearLines(structure, content.settings.design);
    ClassifyEnclosure(structure);
    IsShearLineSpacingWithinLimit(structure);
    for (int direction : {0, 1}) GetFaceDistances(structure, direction);
  }

  const RegionScope region_;
  const LayoutSettings application_;
};

void RunBuildings(REGION region, int rounds, void (BuildingRounds::*work)(Round&)) {
  RunRounds(rounds, [=] { return std::bind_front(work, std::make_shared<BuildingRounds>(region)); });
}

class Buildings : public testing::TestWithParam<REGION> {};
TEST_P(Buildings, DamagedFiles) {
  RunBuildings(GetParam(), 60, &BuildingRounds::DamageFile);
}
TEST_P(Buildings, KilledWhileSaving) {
  RunBuildings(GetParam(), 1, &BuildingRounds::KillWhileSaving);
}
INSTANTIATE_TEST_SUITE_P(Countries, Buildings, EachCountry, NameCountry);

}  // namespace
