#include "building/capacity/UnitShears.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <sstream>
#include <vector>

#include "building/framing/Fasteners.h"
#include "building/framing/StandardSizes.h"
#include "common/base/CsvTable.h"
#include "common/units/Tolerances.h"
#include "platform/core/Folders.h"

namespace {
constexpr std::array<float, 4> EdgeSpacings{6, 4, 3, 2};

struct PanelRow {
  bool overGypsum = false;
  SheathingMaterial material = SheathingMaterial::Unset;
  int thickness = 0, size = 0;
  std::array<float, 4> seismic{};  // by EdgeSpacings; 0: no value
  std::array<unsigned, 4> notes{};
};

struct OtherRow {
  SheathingMaterial material = SheathingMaterial::Unset;
  int thickness = 0;
  bool variant = false, blocked = false;
  std::vector<int> kinds;
  float studSpacing = 0, edgeSpacing = 0, fieldSpacing = 0;
  float seismic = 0;
};

template <class Value>
std::vector<Value> ReadList(const std::string& text) {
  std::istringstream stream(text);
  std::vector<Value> values;
  for (Value value; stream >> value;) values.push_back(value);
  return values;
}

std::vector<PanelRow> ReadPanels() {
  std::vector<PanelRow> rows;
  const CsvTable table = CsvTable::Read(FindResource("common/walls/us-panels.csv"));
  for (size_t i = 0; i < table.GetSize(); ++i) {
    const CsvTable::Row line = table[i];
    PanelRow& row = rows.emplace_back();
    row.overGypsum = line.GetNumber("over gypsum") != 0;
    row.material = static_cast<SheathingMaterial>(static_cast<int>(line.GetNumber("material")));
    row.thickness = static_cast<int>(line.GetNumber("thickness index"));
    row.size = static_cast<int>(line.GetNumber("fastener size"));
    const char* columns[] = {"seismic at 6 in lb/ft", "seismic at 4 in lb/ft", "seismic at 3 in lb/ft",
                             "seismic at 2 in lb/ft"};
    for (size_t spacing = 0; spacing < 4; ++spacing)
      row.seismic[spacing] = static_cast<float>(line.GetNumber(columns[spacing]));
    const std::vector<unsigned> notes = ReadList<unsigned>(line.Get("note flags at 6 4 3 2 in"));
    std::copy_n(notes.begin(), std::min<size_t>(notes.size(), 4), row.notes.begin());
  }
  return rows;
}

std::vector<OtherRow> ReadOthers() {
  std::vector<OtherRow> rows;
  const CsvTable table = CsvTable::Read(FindResource("common/walls/us-other.csv"));
  for (size_t i = 0; i < table.GetSize(); ++i) {
    const CsvTable::Row line = table[i];
    const auto number = [&](const char* column) { return static_cast<float>(line.GetNumber(column)); };
    OtherRow& row = rows.emplace_back();
    row.material = static_cast<SheathingMaterial>(static_cast<int>(number("material")));
    row.thickness = static_cast<int>(number("thickness index"));
    row.variant = number("variant flag") != 0;
    row.kinds = ReadList<int>(line.Get("fastener kinds"));
    row.blocked = number("blocked") != 0;
    row.studSpacing = number("largest stud spacing in");
    row.edgeSpacing = number("edge spacing in");
    row.fieldSpacing = number("field spacing in");
    row.seismic = number("seismic lb/ft");
  }
  return rows;
}

// Allowable values of a nominal one. Wind may take 1.4 times the value of wood, rounded as the standard does.
PublishedShear MakeAllowable(float nominal, bool gypsum, unsigned notes) {
  const float table = nominal / 2, wood = gypsum ? 2 : 2.8f;
  const float rounded = std::round(table * wood * 2 / 10) * 10 / 2;
  return {rounded / 2.8f, rounded / 2, notes};
}

std::optional<PublishedShear> FindPanel(const SheathingSide& side) {
  static const std::vector<PanelRow> rows = ReadPanels();
  const int thickness = FindStandardThicknessIndex(side.sheathing.thickness);
  const auto spacing = std::find_if(EdgeSpacings.rbegin(), EdgeSpacings.rend(),
                                    [&](float each) { return each >= side.fastening.edgeSpacing - DefaultTolerance; });
  if (thickness < 0 || spacing == EdgeSpacings.rend() || side.fastening.edgeSpacing <= 0 ||
      !IsWoodPanelFastener(side.fastening.kind))
    return {};
  const size_t column = static_cast<size_t>(&*spacing - EdgeSpacings.data());
  std::optional<PublishedShear> found;
  int best = -1;
  for (const PanelRow& row : rows) {
    const bool roofing = row.material == SheathingMaterial::Fibreboard;
    if (row.material != side.sheathing.material || row.overGypsum != (side.sheathing.underlayThickness > 0) ||
        row.thickness > thickness || row.thickness < best || (!roofing && row.size > side.fastening.size) ||
        row.seismic[column] <= 0)
      continue;
    best = row.thickness;
    const PublishedShear value = MakeAllowable(row.seismic[column], false, row.notes[column]);
    if (!found || value.seismic > found->seismic) found = value;
  }
  return found;
}

std::optional<PublishedShear> FindOther(const SheathingSide& side, float studSpacing) {
  static const std::vector<OtherRow> rows = ReadOthers();
  const int thickness = FindStandardThicknessIndex(side.sheathing.thickness);
  const bool lumber = side.sheathing.GetDesignClass() == SheathingClass::Lumber;
  std::optional<PublishedShear> found;
  for (const OtherRow& row : rows) {
    const bool nailed = std::count(row.kinds.begin(), row.kinds.end(), static_cast<int>(side.fastening.kind)) > 0;
    const bool spaced = lumber || (side.fastening.edgeSpacing <= row.edgeSpacing + DefaultTolerance &&
                                   side.fastening.fieldSpacing <= row.fieldSpacing + DefaultTolerance);
    if (row.seismic <= 0 || row.material != side.sheathing.material || row.variant != side.sheathing.variant ||
        !nailed || !spaced || (row.thickness > thickness && !lumber) || (row.blocked && !side.fastening.blocked) ||
        (row.studSpacing > 0 && studSpacing > row.studSpacing + DefaultTolerance))
      continue;
    const PublishedShear value = MakeAllowable(row.seismic, !lumber, 0);
    if (!found || value.seismic > found->seismic) found = value;
  }
  return found;
}
}  // namespace

std::optional<PublishedShear> FindUsUnitShear(const SheathingSide& side, float studSpacing) {
  switch (side.sheathing.GetDesignClass()) {
    case SheathingClass::WoodPanel:
    case SheathingClass::Fibreboard: return FindPanel(side);
    case SheathingClass::Gypsum:
    case SheathingClass::Lumber: return FindOther(side, studSpacing);
    default: return {};
  }
}
