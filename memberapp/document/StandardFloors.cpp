#include "memberapp/document/StandardFloors.h"

#include <algorithm>

#include "common/units/AreaLoads.h"
#include "common/units/Lengths.h"
#include "common/units/UnitConversion.h"
#include "member/model/joist/WFloor.h"
#include "platform/core/Text.h"

namespace {

struct FloorGroup {
  const char* letters;
  float deadLoad;  // dead load of the floor in psf
  SubfloorKind sheathing;
  int firstRow, lastRow;
};
constexpr FloorGroup groups[] = {{"A", 15, SubfloorKind::OSB, 1, 16},       {"B", 30, SubfloorKind::OSB, 1, 16},
                                 {"C", 35, SubfloorKind::OSB, 1, 12},       {"D", 15, SubfloorKind::CSPlywood, 1, 12},
                                 {"E", 30, SubfloorKind::CSPlywood, 1, 12}, {"F", 35, SubfloorKind::CSPlywood, 1, 12},
                                 {"AA", 20, SubfloorKind::OSB, 5, 5},       {"DD", 20, SubfloorKind::CSPlywood, 5, 5}};

// The properties of two standard floors with consecutive numbers: the first for
// simple spans, the second for multiple spans.
struct RowPair {
  bool glued;
  // `deflectionLimit`: 480 stands for a limit of span / 480. `thickness`: of the subfloor, in inches.
  float deflectionLimit, thickness;
};
constexpr RowPair rowPairs[] = {{true, 480, 0.625f},  {true, 480, 0.75f},  {true, 360, 0.625f}, {true, 360, 0.75f},
                                {false, 360, 0.625f}, {false, 360, 0.75f}, {true, 480, 0.875f}, {true, 360, 0.875f}};

struct Underside {
  const char* name;
  bool ceiling, blocking;
};
constexpr Underside undersides[] = {{"Bare", false, false},
                                    {"With ceiling", true, false},
                                    {"With blocking", false, true},
                                    {"With blocking/ceiling", true, true}};

WFloor MakeStandardFloor(const FloorGroup& group, int row, const Underside& underside) {
  const RowPair& pair = rowPairs[(row - 1) / 2];
  WFloor floor;
  floor.name = Format("%s%d %s", group.letters, row, underside.name);
  floor.standard = true;
  floor.liveLoad = Psf(40);
  floor.deadLoad = Psf(group.deadLoad);
  floor.spanCode = row % 2 == 0;
  floor.deflectionLimit = pair.deflectionLimit;
  floor.subfloor = {group.sheathing, Inches(pair.thickness),
                    pair.glued ? PanelAttachment::NailedAndGlued : PanelAttachment::Nailed};
  floor.ceiling.thickness = underside.ceiling ? Inches(0.5f) : 0;
  floor.bracing.type = underside.blocking ? BracingType::Blocking : BracingType::None;
  return floor;
}

}  // namespace

bool CompleteStandardFloors(WFloorArray& library) {
  if (std::ranges::all_of(library, &WFloor::standard)) library.AddDefaultFloor();
  if (std::ranges::any_of(library, &WFloor::standard)) return false;
  for (const FloorGroup& group : groups)
    for (int row = group.firstRow; row <= group.lastRow; ++row)
      for (const Underside& underside : undersides) library.push_back(MakeStandardFloor(group, row, underside));
  return true;
}
