// Reports the parts of continuous tie-down rods, and their resistances.
#include <algorithm>
#include <map>

#include "building/framing/ServiceFactors.h"
#include "building/structure/Restraints.h"
#include "building/structure/TiedownRuns.h"
#include "common/report/ReportTables.h"
#include "common/units/QuantityText.h"
#include "common/units/RatioText.h"
#include "layoutapp/report/ReportSections.h"
#include "layoutapp/report/sections/ReportRows.h"
#include "platform/core/Text.h"

namespace {

using enum CellAlign;

// One end of a wall segment that a rod holds down.
struct RodPlace {
  std::string line;  // name of the shear line, with its coordinate
  std::string wall;
  int level = 0, segment = 1;
  const char* end = "L";
  const WTiedownSystem* run = nullptr;
  const WTiedownSystem::Floor* floor = nullptr;
  const WTiedownConfiguration* configuration = nullptr;
  const WTiedownComponents* components = nullptr;
  const RodResult* result = nullptr;  // the worst result of the rod in this part of the report

  float GetWorstRatio() const { return GetWorstRatio(*result); }
  static float GetWorstRatio(const RodResult& rod) {
    return std::max({rod.rod.ratio, rod.takeUpDevice.ratio, rod.plate.ratio});
  }
};

std::string GetLineTitle(const WShearLine& line) {
  const char* axis = line.GetOrientation() == WLineOrientation::ConstantX ? "X" : "Y";
  return Format("Line %s @ %s = %s", line.name.c_str(), axis,
                FormatLength(line.GetConstant(), {.precision = 2}).c_str());
}

RodPlace Describe(const WStructure& structure, int line, const WTiedownSystem& run, int level) {
  RodPlace place;
  place.line = GetLineTitle(structure.lines[line]);
  place.level = level;
  place.run = &run;
  place.floor = run.FindFloor(level);
  const bool atStart = place.floor->side == 0;
  const int openings = static_cast<int>(structure.walls.GetAt(place.floor->wall)->openings.size());
  place.segment = std::min(atStart ? place.floor->location + 1 : place.floor->location, openings + 1);
  place.end = atStart ? "L" : "R";
  place.wall = structure.walls.GetAt(place.floor->wall)->GetBaseName();
  place.configuration = GetConfiguration(structure, run, level);
  place.components = FindTiedownComponents(structure, place.floor->components);
  return place;
}

// Returns the places of rods by shear line, from the top level down, and then along the line. `all`: includes places
// that a rod passes without holding the wall down.
std::vector<RodPlace> GetRodPlaces(const BuildingReportInput& input, bool all) {
  const WStructure& structure = input.structure;
  std::vector<RodPlace> places;
  for (int line = 0; line < std::ssize(structure.lines); ++line)
    for (int level = input.lastLevel; level >= input.firstLevel; --level) {
      const size_t first = places.size();
      for (const WTiedownSystem& run : structure.tiedownRuns) {
        const WTiedownSystem::Floor* floor = run.FindFloor(level);
        if (!floor || floor->wall < 0 || !(all || floor->kind == static_cast<int>(TiedownPlace::Held))) continue;
        if (FindLineOfWall(structure.lines, floor->wall) == line)
          places.push_back(Describe(structure, line, run, level));
      }
      std::stable_sort(places.begin() + static_cast<ptrdiff_t>(first), places.end(),
                       [](const RodPlace& a, const RodPlace& b) { return a.run->position < b.run->position; });
    }
  return places;
}

using Column = ReportColumn<RodPlace>;

std::vector<Column> GetPlaceColumns() {
  return {{"%1\n\nLev", 4, Centre, [](const RodPlace& place) { return std::to_string(place.level); }},
          {"<\n\nWall", 6, Centre, [](const RodPlace& place) { return place.wall; }},
          {"<\n\nSeg", 4, Centre, [](const RodPlace& place) { return std::to_string(place.segment); }},
          {"<\n\nEnd|", 4, Centre, [](const RodPlace& place) { return std::string(place.end); }}};
}

const std::vector<RowGroup<RodPlace>> ByLine{{GroupOpens::Headings, &RodPlace::line}};

}  // namespace

void WriteRodRuns(const BuildingReportInput& input, const ReportPlace&, DocumentSection& section) {
  const std::vector<RodPlace> places = GetRodPlaces(input, false);
  if (places.empty()) return;
  const auto inches = [](float length) { return FormatShortLength(length, IsMetric() ? 0 : 2); };
  const auto feet = [](float length) { return FormatLength(length, {.precision = 3}); };
  const auto of = [](auto write) { return [write](const RodPlace& place) { return write(*place.configuration); }; };
  std::vector<Column> columns = GetPlaceColumns();
  columns.push_back({"\nStuds [%S]\nEnd", 5, Centre,
                     of([](const WTiedownConfiguration& held) { return std::to_string(held.endStudCount); })});
  columns.push_back(
      {"\n<\nInt", 5, Centre, of([](const WTiedownConfiguration& held) { return std::to_string(held.farStudCount); })});
  columns.push_back(
      {"\n<\nOffs", 6, Right, of([=](const WTiedownConfiguration& held) { return inches(held.offset); })});
  columns.push_back(
      {"\n<\nCav|", 7, Right, of([=](const WTiedownConfiguration& held) { return inches(held.bayWidth); })});
  columns.push_back({"\nRod\nLength [%L]", 10, Right,
                     [=](const RodPlace& place) { return feet(GetStretchedLength(*place.run, place.level)); }});
  columns.push_back({"\n<\nC/L [%S]", 8, Right,
                     of([=](const WTiedownConfiguration& held) { return inches(held.bayWidth / 2 + held.rodShift); })});
  columns.push_back({"\nVert. Offset\nTop [%L]", 9, Right, [=](const RodPlace& place) {
                       return place.run->topFloor == place.level ? feet(place.configuration->topTermination) : "-";
                     }});
  columns.push_back({"\n<\nBot [%S]|", 9, Right, [=](const RodPlace& place) {
                       return place.run->bottomFloor == place.level ? inches(place.configuration->bottomExtension)
                                                                    : "-";
                     }});
  columns.push_back(InWords<RodPlace>({"\n\nComponent Assembly", 24, Left, [](const RodPlace& place) {
                                         return place.components ? place.components->name : std::string("NOT FOUND");
                                       }}));
  AddTable(section, columns, places, ByLine);
  section.AddNote(
      "Legend: Seg - segment of the wall between openings; Studs: End, Int - number of studs at the end of the wall "
      "and on the inner side of the rod, Offs - distance of the end studs from the end of the wall, Cav - width of "
      "the stud bay for the rod; C/L - center line of the rod, from the edge of the end studs; Vert. Offset - distance "
      "from the top of the wall down to the upper end of the "
      "rod, and from the bottom of the wall down to the lower end of the rod.");
}

namespace {

// Returns the places where rods have forces in one part of the report. Each
// place has its result with the highest ratio.
std::vector<RodPlace> GetLoadedPlaces(const BuildingReportInput& input, const ReportPlace& pass) {
  std::vector<RodPlace> loaded;
  for (RodPlace& place : GetRodPlaces(input, true)) {
    for (const RodResult& rod : input.design->rods) {
      const bool here = rod.run >= 0 && &input.structure.tiedownRuns[rod.run] == place.run && rod.level == place.level;
      const bool now = rod.diaphragm == pass.diaphragm &&
                       (pass.part == ReportPart::Governing || IsSeismic(rod.row) == pass.IsSeismic());
      if (here && now && (!place.result || RodPlace::GetWorstRatio(rod) > place.GetWorstRatio())) place.result = &rod;
    }
    if (place.result) loaded.push_back(place);
  }
  return loaded;
}

void AddPart(std::vector<Column>& columns, const char* title, HolddownResult::Check RodResult::*part, bool withLoad,
             std::string (*getModel)(const WTiedownComponents&)) {
  const auto of = [part](const RodPlace& place) -> const HolddownResult::Check& { return place.result->*part; };
  columns.push_back(InWords<RodPlace>(
      {std::string("\n") + title + "\nModel", withLoad ? 11 : 15, Left, [getModel](const RodPlace& place) {
         return place.components ? getModel(*place.components) : std::string("-");
       }}));
  if (withLoad)
    columns.push_back(
        {"\n<\nLoad", 6, Right, [of](const RodPlace& place) { return FormatExactForce(of(place).demand); }});
  columns.push_back({"\n<\nCap", 6, Right, [of](const RodPlace& place) {
                       return of(place).capacity > 0 ? FormatExactForce(of(place).capacity) : std::string("-");
                     }});
  Column ratio{"\n<\nResp|", 5, Right, [of](const RodPlace& place) {
                 return (of(place).capacity > 0 ? Trim(FormatRatio(of(place).ratio)) : std::string("-")) +
                        (of(place).status == CheckStatus::Failed ? "*" : "");
               }};
  ratio.warning = [of](const RodPlace& place) { return of(place).status == CheckStatus::Failed; };
  columns.push_back(ratio);
}

}  // namespace

void WriteRods(const BuildingReportInput& input, const ReportPlace& pass, DocumentSection& section) {
  const std::vector<RodPlace> places = GetLoadedPlaces(input, pass);
  if (places.empty()) return;
  std::vector<Column> columns = GetPlaceColumns();
  AddPart(columns, "Rod [%F]", &RodResult::rod, true,
          [](const WTiedownComponents& held) { return held.rod.modelNumber; });
  columns.push_back(
      {"\n%W\nLoad|", 6, Right, [](const RodPlace& place) { return FormatExactForce(place.result->plate.demand); }});
  AddPart(columns, "Take-up Device", &RodResult::takeUpDevice, false,
          [](const WTiedownComponents& held) { return held.takeupDevice.modelNumber; });
  AddPart(columns, "Bearing Plate", &RodResult::plate, false,
          [](const WTiedownComponents& held) { return held.bearingPlate.modelNumber; });
  AddTable(section, columns, places, ByLine);
  const bool fails = std::ranges::any_of(places, [](const RodPlace& place) {
    return std::ranges::any_of(std::array{place.result->rod, place.result->takeUpDevice, place.result->plate},
                               [](const auto& check) { return check.status == CheckStatus::Failed; });
  });
  if (fails)
    section.AddWarning(
        "* WARNING - The capacity of this rod, take-up device or bearing plate is exceeded, or is not known. Choose "
        "one with enough capacity.");
  const BearingFactors service = GetBearingFactors(input.settings.design);
  const float factor = service.moisture * service.temperature;
  section.AddNote(Format(
      "Legend: Rod Load - force in the rod from this level and those above; %s Load - force that this level adds, on "
      "the take-up device and the bearing plate; Resp - load / capacity%s. Check that each take-up device can "
      "compensate for the shrinkage of all floors below it: the program does not check this.",
      GetStoreyWord().c_str(),
      factor < 1
          ? Format("; for plates the capacity is multiplied by %.2f for the moisture and temperature of the wood",
                   factor)
                .c_str()
          : ""));
}
