#include "layoutapp/logs/NailedWallsLog.h"

#include "building/lateral/UnitShears.h"
#include "layoutapp/logs/LogTable.h"
#include "layoutapp/logs/WallLogUnits.h"
#include "layoutapp/report/FindingTexts.h"

namespace {
using Segments = std::vector<SegmentResults>;
constexpr const char* SideNames[] = {"Ext", "Int"};

std::string WriteFactor(float value) {
  return Format("%.2f", value);
}
bool IsNailedPanel(const WallDesign& design, size_t side) {
  return design.construction.sides.at(side).sheathing.GetDesignClass() == SheathingClass::WoodPanel;
}

// One shear wall under one design row and diaphragm.
struct DesignedWall {
  const WallResults& wall;
  DesignRow row;
  WDiaphragmMode diaphragm;
  const WallDesign& GetDesign() const { return wall.designs(row, diaphragm); }
};

// --- table of panel buckling ---

struct PanelRow {
  const SegmentResults* segment;
  size_t side;
  float length;
  const PanelBuckling& panel;
};

std::string WritePanels(const DesignedWall& designed) {
  const WallLogUnits units;
  const auto length = [=](float PanelBuckling::*value) {
    return [=](const PanelRow& row) { return units.WriteLength(row.panel.*value); };
  };
  const auto lineForce = [=](float PanelBuckling::*value) {
    return [=](const PanelRow& row) { return units.WriteLineForce(row.panel.*value); };
  };
  const auto stiffness = [=](float PanelBuckling::*value) {
    return [=](const PanelRow& row) { return units.WriteStiffness(row.panel.*value); };
  };
  const auto factor = [](float PanelBuckling::*value) {
    return [=](const PanelRow& row) { return WriteFactor(row.panel.*value); };
  };
  const std::vector<LogColumn<PanelRow>> columns{
      {"Seg", 3, [](const PanelRow& row) { return std::to_string(row.segment->index + 1); }},
      {"Side", 4, [](const PanelRow& row) { return std::string(SideNames[row.side]); }},
      {"Ls", 6, [=](const PanelRow& row) { return units.WriteLength(row.length); }},
      {"t", 5, [=](const PanelRow& row) { return units.WriteSmallLength(row.panel.thickness); }},
      {"Vrs/Ls", 6, lineForce(&PanelBuckling::resistance)},
      {"vpb", 6, lineForce(&PanelBuckling::strength)},
      {"Kpb", 5, factor(&PanelBuckling::coefficient)},
      {"a", 5, length(&PanelBuckling::longer)},
      {"b", 5, length(&PanelBuckling::shorter)},
      {"Ba0", 6, stiffness(&PanelBuckling::alongGrain)},
      {"Ba90", 6, stiffness(&PanelBuckling::acrossGrain)},
      {"Bv", 5, stiffness(&PanelBuckling::shear)},
      {"eta", 5, factor(&PanelBuckling::eta)},
      {"alpha", 5, factor(&PanelBuckling::alpha)}};
  std::vector<PanelRow> rows;
  for (const SegmentResults& segment : designed.wall.segments) {
    const SegmentCase& own = segment.cases(designed.row, designed.diaphragm);
    for (size_t side : {0u, 1u})
      if (own.counts && own.buckling[side].resistance > 0)
        rows.push_back({&segment, side, own.length, own.buckling[side]});
  }
  return rows.empty() ? std::string() : "Panel Buckling:\n" + WriteLogTable(columns, rows);
}

// --- table of nails ---

struct NailRow {
  size_t side;
  const WallDesign& design;
  const SideDesign& Get() const { return design.sides[side]; }
  const NailShear& GetNail() const { return Get().nail; }
  bool HasNail() const { return GetNail().governing != NailMode::None; }
};

std::string WriteMode(const NailRow& row, NailMode mode) {
  if (!row.HasNail()) return "-";
  const float strength = row.GetNail().modes.at(static_cast<size_t>(mode) - 1);
  return WallLogUnits().WriteForce(strength) + (mode == row.GetNail().governing ? "*" : " ");
}

std::string WriteNails(const DesignedWall& designed) {
  const WallLogUnits units;
  const auto ofNail = [](const auto& write) {
    return [=](const NailRow& row) { return row.HasNail() ? write(row.GetNail()) : std::string("-"); };
  };
  std::vector<LogColumn<NailRow>> columns{
      {"Side", 4, [](const NailRow& row) { return std::string(SideNames[row.side]); }},
      {"Vhd/Ls", 6, [=](const NailRow& row) { return units.WriteLineForce(row.Get().capacity); }},
      {"vd", 6, [=](const NailRow& row) { return units.WriteLineForce(row.Get().tableValue); }},
      {"Js", 4, ofNail([](const NailShear& nail) { return WriteFactor(nail.spacingFactor); })},
      {"Jus", 4, [](const NailRow& row) { return WriteFactor(row.Get().unblockedFactor); }},
      {"s", 5, ofNail([=](const NailShear& nail) { return units.WriteSmallLength(nail.spacing); })},
      {"dF", 4, ofNail([](const NailShear& nail) { return WriteFactor(nail.diameter); })},
      {"t", 5,
       [=](const NailRow& row) {
         return units.WriteSmallLength(row.design.construction.sides[row.side].sheathing.thickness);
       }},
      {"Pen", 5, ofNail([=](const NailShear& nail) { return units.WriteSmallLength(nail.penetration); })},
      {"Nu", 5, ofNail([=](const NailShear& nail) { return units.WriteForce(nail.resistance); })}};
  // There is no column for mode (c), which needs a nail through three members.
  constexpr std::pair<const char*, NailMode> modes[] = {{"nu: a", NailMode::A}, {"b", NailMode::B}, {"d", NailMode::D},
                                                        {"e", NailMode::E},     {"f", NailMode::F}, {"g", NailMode::G}};
  for (const auto& [heading, mode] : modes)
    columns.push_back({heading, 6, [=](const NailRow& row) { return WriteMode(row, mode); }});
  columns.push_back({"G", 4, ofNail([](const NailShear& nail) { return WriteFactor(nail.panelGravity); })});
  std::vector<NailRow> rows;
  for (size_t side : {0u, 1u})
    if (designed.GetDesign().construction.sides[side].HasSheathing()) rows.push_back({side, designed.GetDesign()});
  return "\nNailing:\n" + WriteLogTable(columns, rows);
}

// Explains why a side with sheathing has no strength.
std::string ExplainMissingStrength(const WallDesign& design) {
  std::string text;
  for (size_t side : {0u, 1u}) {
    const char* reason = GetMissingStrength(design.sides[side]);
    if (reason && design.construction.sides[side].HasSheathing())
      text += Format("\n%s sheathing has no strength: %s.\n", side == 0 ? "Exterior" : "Interior", reason);
  }
  return text;
}

// Says whether the walls meet O86 11.8.1: in the design earthquake, nails must yield before anything breaks, whichever
// way the force acts. Empty if that isn't known.
std::string JudgeDuctility(const std::vector<DesignedWall>& cases, SeismicRun earthquake, bool since2019) {
  bool buckles = false, brittle = false, nailed = false, unknown = false;
  for (const DesignedWall& designed : cases) {
    if (!IsSeismic(designed.row)) continue;
    const WallDesign& design = designed.GetDesign();
    for (size_t side : {0u, 1u}) {
      buckles |= design.sides[side].buckles;
      brittle |= design.sides[side].brittle;
      unknown |= design.sides[side].noPublishedValue;
      nailed |= IsNailedPanel(design, side) && design.sides[side].capacity > 0;
    }
  }
  if (buckles) return "\nWall fails for seismic design because panel buckling governs, as per O86 11.8.1.\n";
  if (brittle)
    return Format(
        "\nWall fails for seismic design because a non-ductile nail strength mode from O86 %s governs, as per "
        "11.8.1.\n",
        since2019 ? "12.9.3.2" : "12.9.4.2");
  return nailed && !unknown && earthquake == SeismicRun::Design
             ? "\nDuctile nail failure mode governs for design, complying with O86 11.8.1.\n"
             : std::string();
}

// --- table of segments ---

struct SegmentRow {
  const SegmentResults* segment;
  std::array<const WallDesign*, 2> designs;      // design of the wall for each direction of the force
  std::array<const SegmentCase*, 2> directions;  // results of the segment for each direction of the force
};

// Returns the strength that one side of a segment has with hold-downs at all its ends.
float GetHeldStrength(const SegmentRow& row, size_t side) {
  const SegmentCase& own = *row.directions[0];
  if (!own.counts) return 0;
  const float nailed = row.designs[0]->sides[side].capacity, buckling = own.buckling[side].resistance;
  return buckling > 0 ? std::min(nailed, buckling) : nailed;
}

std::string WriteSegments(const DesignedWall& designed, bool northSouth) {
  const WallLogUnits units;
  std::vector<LogColumn<SegmentRow>> columns{
      {"Seg", 3, [](const SegmentRow& row) { return std::to_string(row.segment->index + 1); }},
      {"Ls", 6, [=](const SegmentRow& row) { return units.WriteLength(row.segment->GetLength()); }}};
  const auto addSides = [&](const char* symbol, const auto& get) {
    for (size_t side : {0u, 1u})
      columns.push_back({Format("%s %s", SideNames[side], symbol), 9,
                         [=](const SegmentRow& row) { return units.WriteLineForce(get(row, side)); }});
    columns.push_back(
        {"Tot", 6, [=](const SegmentRow& row) { return units.WriteLineForce(get(row, 0) + get(row, 1)); }});
  };
  addSides("Vhd/L", GetHeldStrength);
  // The wall may have no force in the opposite direction. Then the table has no columns for this direction.
  const WallResults& wall = designed.wall;
  const DesignRow opposite = GetOpposite(designed.row);
  const bool both = Includes(wall.designs(opposite, designed.diaphragm).parts, DesignParts::Shear);
  const std::array<DesignRow, 2> rowsByDirection{designed.row, both ? opposite : designed.row};
  const char* names[] = {northSouth ? "S->N" : "W->E", northSouth ? "N->S" : "E->W"};
  for (size_t direction : {0u, 1u}) {
    if (direction == 1 && !both) break;
    const bool reversed = GetSide(designed.row) == WWindSide::Side0;
    columns.push_back({Format("| %s Pij", names[reversed ? 1 - direction : direction]), 10, [=](const SegmentRow& row) {
                         return units.WriteSmallForce(row.directions[direction]->upliftRestraint);
                       }});
    columns.push_back(
        {"Jhd", 4, [=](const SegmentRow& row) { return WriteFactor(row.directions[direction]->holddownFactor); }});
    addSides("Vrs/L", [=](const SegmentRow& row, size_t side) {
      const SegmentCase& own = *row.directions[direction];
      return own.counts ? own.sideResistance[side] : 0;
    });
  }
  std::vector<SegmentRow> rows;
  for (const SegmentResults& segment : wall.segments) {
    SegmentRow& row = rows.emplace_back();
    row.segment = &segment;
    for (size_t direction : {0u, 1u}) {
      row.designs[direction] = &wall.designs(rowsByDirection[direction], designed.diaphragm);
      row.directions[direction] = &segment.cases(rowsByDirection[direction], designed.diaphragm);
    }
  }
  return WriteLogTable(columns, rows) + "\n";
}

// --- the log, by levels, lines and walls ---

class Log {
 public:
  explicit Log(const LogInput& input)
      : structure_(input.structure), results_(*input.results.design), settings_(input.settings.design) {}

  std::string Write() const {
    std::vector<WDiaphragmMode> analysed;
    if (structure_.flexibleAnalysis) analysed.push_back(WDiaphragmMode::Flexible);
    if (structure_.rigidAnalysis) analysed.push_back(WDiaphragmMode::Rigid);
    // If walls have the same construction for both diaphragms, each wall is listed once.
    if (settings_.worstDiaphragm) return WriteLines(analysed);
    std::string text;
    for (WDiaphragmMode diaphragm : analysed) {
      const std::string lines = WriteLines({diaphragm});
      if (lines.empty()) continue;
      std::string heading = diaphragm == WDiaphragmMode::Rigid ? "RIGID DIAPHRAGM" : "FLEXIBLE DIAPHRAGM";
      heading.resize(76, '_');
      text += heading + "\n\n" + lines;
    }
    return text;
  }

 private:
  bool IsDesigned(int wall, DesignRow row, WDiaphragmMode diaphragm) const {
    const WallDesign& design = results_.walls.at(wall).designs(row, diaphragm);
    return design.made && Includes(design.parts, DesignParts::Shear);
  }

  // Writes each shear line once: for the first of `diaphragms` under which it has a force.
  std::string WriteLines(const std::vector<WDiaphragmMode>& diaphragms) const {
    std::string text;
    for (int level = structure_.GetLevelCount(); level >= 1; --level)
      for (size_t line = 0; line < structure_.lines.size(); ++line) {
        std::string walls;
        for (WDiaphragmMode diaphragm : diaphragms)
          if (walls.empty()) walls = WriteLine({static_cast<int>(line), level, DesignRow::SeismicSide1, diaphragm});
        text += walls;
      }
    return text;
  }

  std::string WriteLine(LinePlace place) const {
    const std::vector<int> walls = GetShearWalls(results_, place);
    const auto hasForce = [&](DesignRow row) {
      return std::ranges::any_of(walls, [&](int wall) { return IsDesigned(wall, row, place.diaphragm); });
    };
    const auto first = std::ranges::find_if(DesignRows, hasForce);
    if (first == DesignRows.end()) return {};
    place.row = *first;
    std::string text =
        Format("SHEARLINE %s, LEVEL %d%s\n\n", structure_.lines[place.line].name, place.level, std::string(30, '_'));
    for (int wall : walls) text += WriteWall(wall, place);
    return text;
  }

  std::string WriteWall(int index, const LinePlace& place) const {
    const WallLogUnits units;
    const WShearWall& wall = *structure_.walls.GetAt(index);
    const DesignedWall designed{results_.walls.at(index), place.row, place.diaphragm};
    const WallDesign& design = designed.GetDesign();
    const bool proprietary = design.construction.type == WallType::Proprietary;
    const bool unknown = proprietary && wall.proprietary.notDesigned;
    float height = wall.GetHeight(WHeightOf::Lower);
    for (const SegmentResults& segment : results_.walls.at(index).segments) height = std::max(height, segment.height);
    std::string text =
        Format("Shearwall %s:  h = %s%s; Vr = %s\n\n", wall.GetBaseName(), units.WriteLength(height), units.GetLength(),
               unknown ? "Not designed" : units.WriteForce(design.capacity) + " " + units.GetForce());
    if (proprietary) return text;
    return text + WritePanels(designed) + WriteNails(designed) + ExplainMissingStrength(design) +
           JudgeDuctility(FindCases(index, place.diaphragm), structure_.generation.earthquake,
                          settings_.IsO86AtLeast(2019)) +
           "\nJhd and Vrs:\n\n" + WriteCases(index, place);
  }

  // Returns the cases in which the wall has a force. They are of the diaphragm `listed`, or of both diaphragms if the
  // wall has the same construction for both.
  std::vector<DesignedWall> FindCases(int wall, WDiaphragmMode listed) const {
    std::vector<DesignedWall> cases;
    for (WDiaphragmMode diaphragm : Diaphragms)
      for (DesignRow row : DesignRows)
        if ((settings_.worstDiaphragm || diaphragm == listed) && IsDesigned(wall, row, diaphragm))
          cases.push_back({results_.walls.at(wall), row, diaphragm});
    return cases;
  }

  std::string WriteCases(int wall, const LinePlace& place) const {
    std::string text;
    const bool northSouth = GetDirection(structure_.lines[place.line].GetOrientation()) == 0;
    for (const DesignedWall& designed : FindCases(wall, place.diaphragm)) {
      const auto& [results, row, diaphragm] = designed;
      // WriteSegments describes both directions of a force, so one of the two opposite rows is enough.
      if (GetSide(row) == WWindSide::Side0 && IsDesigned(wall, GetOpposite(row), diaphragm)) continue;
      text += Format("%s %s design:\n", diaphragm == WDiaphragmMode::Rigid ? "Rigid" : "Flexible",
                     IsSeismic(row) ? "seismic" : "wind") +
              WriteSegments(designed, northSouth);
    }
    return text;
  }

  const WStructure& structure_;
  const BuildingDesignResults& results_;
  const LayoutDesignSettings& settings_;
};
}  // namespace

std::string WriteNailedWalls(const LogInput& input) {
  if (!input.settings.design.IsO86AtLeast(2014) || !input.results.design || !input.results.design->designed) return {};
  const std::string walls = Log(input).Write();
  return walls.empty() ? walls : ExplainNailedWalls(input.settings.design) + walls;
}
