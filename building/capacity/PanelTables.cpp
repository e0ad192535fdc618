#include "building/capacity/PanelTables.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <sstream>
#include <vector>

#include "building/framing/Fasteners.h"
#include "building/framing/SheathingTables.h"
#include "building/framing/StandardSizes.h"
#include "common/base/CsvTable.h"
#include "common/units/Tolerances.h"
#include "platform/core/Folders.h"
#include "platform/core/Text.h"

namespace {
using enum SheathingMaterial;

// Reads numbers from the cells of a table row. Find returns nothing for an empty cell.
class NumberRow {
 public:
  explicit NumberRow(const CsvTable::Row& row) : row_(row) {}
  std::optional<float> Find(const char* column) const {
    if (row_.Get(column).empty()) return {};
    return static_cast<float>(row_.GetNumber(column));
  }
  template <class Value = float>
  Value Get(const char* column) const {
    return static_cast<Value>(row_.GetNumber(column));
  }
  const std::string& GetText(const char* column) const { return row_.Get(column); }

 private:
  const CsvTable::Row& row_;
};

template <class Row, class Read>
std::vector<Row> ReadRows(const char* file, const Read& read) {
  const CsvTable table = CsvTable::Read(FindResource(std::string("common/walls/") + file));
  std::vector<Row> rows;
  for (size_t i = 0; i < table.GetSize(); ++i) rows.push_back(read(NumberRow(table[i])));
  return rows;
}

SheathingMaterial GetMaterial(const NumberRow& row) {
  return static_cast<SheathingMaterial>(row.Get<int>("material"));
}

// From here to the tables for Canada, everything is about sheathing in the US.

// The nail spacings at panel edges, in inches, for which the tables list a strength.
constexpr std::array<float, 4> UsEdgeSpacings{6, 4, 3, 2};
// The greatest stud spacing, in inches, at which fibreboard has a strength.
constexpr float WidestForFibreboard = 16;

struct PanelRow {
  bool overGypsum = false;
  SheathingMaterial material = Unset;
  int thickness = 0, size = 0;
  // Nominal unit shears against earthquakes in lb/ft, one for each nail spacing in
  // UsEdgeSpacings. 0: no value is published.
  std::array<float, 4> seismic{};
  std::array<unsigned, 4> notes{};
  // Apparent shear stiffness Ga in kips/in: first of plywood, then of OSB. Each has a value
  // for each nail spacing in UsEdgeSpacings.
  std::array<std::array<float, 4>, 2> stiffness{};
};

const std::vector<PanelRow>& GetPanelRows() {
  static const std::vector<PanelRow> rows = ReadRows<PanelRow>("us-panels.csv", [](const NumberRow& line) {
    PanelRow row;
    row.overGypsum = line.Get("over gypsum") != 0;
    row.material = GetMaterial(line);
    row.thickness = line.Get<int>("thickness index");
    row.size = line.Get<int>("fastener size");
    row.seismic = {line.Get("seismic at 6 in lb/ft"), line.Get("seismic at 4 in lb/ft"),
                   line.Get("seismic at 3 in lb/ft"), line.Get("seismic at 2 in lb/ft")};
    std::istringstream notes(line.GetText("note flags at 6 4 3 2 in"));
    for (unsigned& note : row.notes) notes >> note;
    for (const size_t osb : {0u, 1u})
      for (size_t i = 0; i < UsEdgeSpacings.size(); ++i)
        row.stiffness[osb][i] =
            line.Get(Format("Ga %s at %g in kips/in", osb ? "OSB" : "plywood", UsEdgeSpacings[i]).c_str());
    return row;
  });
  return rows;
}

struct OtherRow {
  SheathingMaterial material = Unset;
  int thickness = 0;
  bool variant = false, blocked = false;
  // The kinds of fasteners that this row is for, each with its smallest permitted size.
  std::vector<std::pair<FastenerKind, int>> fasteners;
  float studSpacing = 0, edgeSpacing = 0, fieldSpacing = 0;
  float seismic = 0, stiffness = 0;
};

const std::vector<OtherRow>& GetOtherRows() {
  static const std::vector<OtherRow> rows = ReadRows<OtherRow>("us-other.csv", [](const NumberRow& line) {
    OtherRow row;
    row.material = GetMaterial(line);
    row.thickness = line.Get<int>("thickness index");
    row.variant = line.Get("variant flag") != 0;
    row.blocked = line.Get("blocked") != 0;
    std::istringstream fasteners(line.GetText("fasteners"));
    int kind = 0, size = 0;
    for (char colon; fasteners >> kind >> colon >> size;)
      row.fasteners.emplace_back(static_cast<FastenerKind>(kind), size);
    row.studSpacing = line.Get("largest stud spacing in");
    row.edgeSpacing = line.Get("edge spacing in");
    row.fieldSpacing = line.Get("field spacing in");
    row.seismic = line.Get("seismic lb/ft");
    row.stiffness = line.Get("Ga kips/in");
    return row;
  });
  return rows;
}

// Converts a nominal unit shear into allowable ones in lb/ft. `nominal`: the tabulated value, which is for
// earthquakes. The nominal value for wind is 1.4 times as high, rounded to 5 lb/ft; for gypsum board it is
// the same. The allowable value for wind is half the nominal value for wind. The allowable value for
// earthquakes is the one for wind divided by 1.4.
PublishedShear MakeAllowable(float nominal, bool gypsum, unsigned notes) {
  const float forWind = std::round(nominal * (gypsum ? 1 : 1.4f) / 5) * 5;
  return {forWind / 2.8f, forWind / 2, notes, 0};
}

std::optional<PublishedShear> FindPanel(const SheathingSide& side, float studSpacing) {
  const ISheathing& sheathing = side.sheathing;
  const bool fibreboard = sheathing.GetDesignClass() == SheathingClass::Fibreboard;
  const int thickness = FindStandardThicknessIndex(sheathing.thickness);
  const float edge = side.fastening.blocked ? side.fastening.edgeSpacing : std::max(6.0f, side.fastening.edgeSpacing);
  const SpacingRow spacing = FindSpacingRow(UsEdgeSpacings, edge);
  if (thickness < 0 || spacing.row < 0 || !IsWoodPanelFastener(side.fastening.kind) ||
      side.fastening.fieldSpacing > GetWidestUsFieldSpacing(sheathing, studSpacing) + DefaultTolerance ||
      (fibreboard && (!side.fastening.blocked || studSpacing > WidestForFibreboard + DefaultTolerance)))
    return {};
  const size_t column = static_cast<size_t>(spacing.row);
  // The tables have no values for plywood siding with common nails, so it gets those of structural sheathing.
  const bool commonNails = sheathing.material == PlywoodSiding && side.fastening.kind == FastenerKind::CommonNail;
  const SheathingMaterial material = commonNails ? StructuralSheathing : sheathing.material;
  const bool overGypsum = sheathing.underlayThickness > DefaultTolerance;
  const PanelRow *found = nullptr, *thicker = nullptr;
  for (const PanelRow& row : GetPanelRows()) {
    if (row.material != material || row.overGypsum != overGypsum || row.size > side.fastening.size ||
        row.seismic[column] <= 0)
      continue;
    constexpr int Row15Of32 = 3;
    if (row.thickness == Row15Of32 && row.size == 8) thicker = &row;
    if (row.thickness > thickness) continue;
    if (!found || row.thickness > found->thickness || row.size > found->size) found = &row;
  }
  if (!found) return {};
  const bool stiff = sheathing.orientation == SheathingOrientation::Horizontal ||
                     (studSpacing > 0 && studSpacing <= 16 + DefaultTolerance);
  unsigned notes = found->notes[column] & Bit(SideNote::WideFraming);
  const float rigidity = found->stiffness[sheathing.variant ? 1 : 0][column];
  if ((found->notes[column] & Bit(SideNote::AsThickerPanel)) && thicker && side.fastening.blocked && stiff) {
    notes |= Bit(SideNote::AsThickerPanel);
    found = thicker;
  }
  PublishedShear published = MakeAllowable(found->seismic[column], false, notes);
  published.stiffness = rigidity;
  return published;
}

bool IsFastened(const OtherRow& row, const INailing& nailing) {
  return std::any_of(row.fasteners.begin(), row.fasteners.end(), [&](const auto& fastener) {
    const bool byGauge = fastener.first == FastenerKind::GypsumNail || fastener.first == FastenerKind::GalvanisedNail;
    return fastener.first == nailing.kind &&
           (byGauge ? nailing.size == fastener.second : nailing.size >= fastener.second);
  });
}

std::optional<PublishedShear> FindOther(const SheathingSide& side, float studSpacing) {
  const int thickness = FindStandardThicknessIndex(side.sheathing.thickness);
  std::optional<PublishedShear> found;
  if (side.fastening.edgeSpacing <= 0 || side.fastening.fieldSpacing <= 0) return found;
  const auto within = [](float spacing, float greatest) { return spacing <= greatest + DefaultTolerance; };
  for (const OtherRow& row : GetOtherRows()) {
    if (row.material != side.sheathing.material || row.variant != side.sheathing.variant || row.thickness > thickness ||
        (row.blocked && !side.fastening.blocked) || !IsFastened(row, side.fastening) ||
        !within(side.fastening.edgeSpacing, row.edgeSpacing) ||
        !within(side.fastening.fieldSpacing, row.fieldSpacing) || !within(studSpacing, row.studSpacing))
      continue;
    const bool gypsum = side.sheathing.GetDesignClass() == SheathingClass::Gypsum;
    PublishedShear value = MakeAllowable(row.seismic, gypsum, 0);
    value.stiffness = row.stiffness;
    if (!found || value.seismic > found->seismic) found = value;
  }
  return found;
}

// From here on, everything is about sheathing in Canada. Lengths are in millimetres.

// Entered sizes may exceed the tabulated ones by this much. Panels and studs that are sold in inches don't measure
// whole millimetres: studs at 24 in are 610 mm apart, and count as studs at 600 mm.
constexpr float SameThickness = 0.2f, SameSpacing = 10;

float GetSpacingTolerance() {
  return IsCanada() ? SameSpacing : 0.1f;
}

struct StiffnessRow {
  SheathingMaterial material = Unset;
  float thickness = 0;
  int column = 0;  // number of plies or panel mark; 0: the row is for any
  // Stiffness of the panel along and perpendicular to its face grain, and its rigidity through the thickness, in N/mm.
  std::optional<float> along, across, rigidity;
  bool estimated = false;  // `along` and `across` aren't published, but estimated on the safe side
};
const std::vector<StiffnessRow>& GetStiffnessRows() {
  static const std::vector<StiffnessRow> rows =
      ReadRows<StiffnessRow>("canada-panel-stiffness.csv", [](const NumberRow& line) {
        return StiffnessRow{
            GetMaterial(line),      line.Get("thickness mm"), line.Get<int>("column"),           line.Find("Ba0 N/mm"),
            line.Find("Ba90 N/mm"), line.Find("Bv N/mm"),     line.Find("estimated").has_value()};
      });
  return rows;
}

struct WindRow {
  SheathingMaterial material = Unset;  // of Canadian rows; US rows use `osb`
  bool osb = false;                    // of US rows; Canadian rows use `material`
  int rating = 0;
  float thickness = 0;  // least thickness of panels with this span rating
  bool vertical = false;
  // Strengths against wind perpendicular to the wall, one for each standard stud spacing.
  std::array<float, 4> strength{};
};
const std::vector<WindRow>& GetWindRows() {
  const auto read = [](const char* file, const char* unit, const std::array<const char*, 4>& spacings) {
    return ReadRows<WindRow>(file, [&](const NumberRow& line) {
      WindRow row{.osb = line.Get("OSB") != 0,
                  .rating = line.Get<int>("span rating index"),
                  .thickness = line.Get(unit),
                  .vertical = line.Get("orientation") != 0};
      if (line.Find("material")) row.material = GetMaterial(line);
      std::ranges::transform(spacings, row.strength.begin(), [&](const char* spacing) { return line.Get(spacing); });
      return row;
    });
  };
  static const std::vector<WindRow> us = read("us-panel-wind.csv", "thickness in",
                                              {"at 12 in", "at 16 in", "at 19.2 in", "at 24 in"}),
                                    canadian = read("canada-panel-wind.csv", "thickness mm",
                                                    {"at 300", "at 400", "at 500", "at 600"});
  return IsCanada() ? canadian : us;
}

// Canada: the mark on an OSB panel states the spans in inches for which the panel is made. Returns the index of the US
// span rating for the same spans, such as 32/16 for the mark 2R32/2F16. Marks that are only for single-layer floors,
// such as 1F16, have no such rating and count as the next weaker one.
int GetRatingOfMark(const ISheathing& sheathing) {
  constexpr int highest = 4;
  static constexpr std::array<int, 12> ratings{highest, 0, 0, 1, 2, 3, 2, 4, 2, 3, 4, 4};
  const int mark = std::max(sheathing.panelMark, 0);
  return sheathing.material == Osb && mark < std::ssize(ratings) ? ratings[static_cast<size_t>(mark)] : highest;
}
}  // namespace

float GetWidestUsFieldSpacing(const ISheathing& sheathing, float studSpacing) {
  constexpr int Row7Of16 = 2;
  const int thickness = FindStandardThicknessIndex(sheathing.thickness);
  const bool thin = sheathing.GetDesignClass() == SheathingClass::WoodPanel && thickness >= 0 && thickness <= Row7Of16;
  return thin && studSpacing > 20 ? 6 : 12;
}

std::optional<PublishedShear> FindUsUnitShear(const SheathingSide& side, float studSpacing) {
  switch (side.sheathing.GetDesignClass()) {
    case SheathingClass::WoodPanel:
    case SheathingClass::Fibreboard: return FindPanel(side, studSpacing);
    case SheathingClass::Gypsum:
    case SheathingClass::Lumber: return FindOther(side, studSpacing);
    default: return {};
  }
}

std::optional<float> FindPanelShear2009(const SheathingSide& side) {
  struct Row {
    float thickness = 0, diameter = 0;
    std::array<float, 4> strength{};
  };
  static const std::vector<Row> rows = ReadRows<Row>("canada-panels-2009.csv", [](const NumberRow& line) {
    return Row{line.Get("thickness mm"),
               line.Get("nail diameter mm"),
               {line.Get("at 150 mm"), line.Get("at 100 mm"), line.Get("at 75 mm"), line.Get("at 50 mm")}};
  });
  constexpr std::array<float, 4> spacings{150, 100, 75, 50};
  const float edge = side.fastening.blocked ? side.fastening.edgeSpacing : std::max(150.0f, side.fastening.edgeSpacing);
  const SpacingRow spacing = FindSpacingRow(spacings, edge);
  if (spacing.row < 0) return {};
  // The table lists nails by diameter. Power-driven nails may be up to 20 % thinner than that, but GetDiameterFactor
  // then reduces their strength. Still thinner nails get no strength at all.
  const bool driven = side.fastening.kind == FastenerKind::PowerDrivenNail;
  for (const Row& row : rows)
    if (std::abs(row.thickness - side.sheathing.thickness) < SameThickness &&
        GetFastenerDiameter(side.fastening) > row.diameter * (driven ? 0.8f : 0.98f))
      return row.strength[static_cast<size_t>(spacing.row)];
  return {};
}

std::optional<float> FindGypsumShear(const SheathingSide& side, float studSpacing) {
  struct Row {
    float thickness = 0, studSpacing = 0, edgeSpacing = 0, unblocked = 0, blocked = 0;
  };
  static const std::vector<Row> rows = ReadRows<Row>("canada-gypsum.csv", [](const NumberRow& line) {
    return Row{line.Get("thickness mm"), line.Get("stud spacing mm"), line.Get("edge spacing mm"),
               line.Get("unblocked"), line.Get("blocked")};
  });
  std::optional<float> found;
  for (const Row& row : rows) {
    if (side.sheathing.thickness < row.thickness - SameThickness || studSpacing > row.studSpacing + SameSpacing ||
        side.fastening.edgeSpacing <= 0 || side.fastening.edgeSpacing > row.edgeSpacing + SameSpacing / 2)
      continue;
    found = std::max(found.value_or(0), side.fastening.blocked ? row.blocked : row.unblocked);
  }
  return found;
}

namespace {
SheathingStiffness FindOwnStiffness(const ISheathing& sheathing) {
  const bool osb = sheathing.material == Osb;
  // Thickness for which the table has a row: that of the panel, or else the next thinner one.
  float made = 0;
  for (const StiffnessRow& row : GetStiffnessRows())
    if (row.material == sheathing.material && row.thickness <= sheathing.thickness + SameThickness)
      made = std::max(made, row.thickness);
  const int wanted = std::max(osb ? sheathing.panelMark : sheathing.plies, 0);
  // Returns the first row of the table for this material and thickness in which the stiffness `value` is published. If
  // no row for OSB of this thickness has it, returns that of the next thinner panel.
  const auto find = [&](std::optional<float> StiffnessRow::*value) {
    const StiffnessRow* found = nullptr;
    for (const StiffnessRow& row : GetStiffnessRows()) {
      const float thinner = made - row.thickness;
      if (row.material != sheathing.material || !(row.*value) || thinner < -SameThickness ||
          (!osb && thinner > SameThickness) || (wanted > 0 && row.column > 0 && row.column != wanted))
        continue;
      if (!found || row.thickness > found->thickness + SameThickness) found = &row;
    }
    return found;
  };
  const StiffnessRow *axial = find(&StiffnessRow::along), *shear = find(&StiffnessRow::rigidity);
  SheathingStiffness stiffness;
  if (axial) stiffness = {axial->along, axial->across, {}, axial->column, false, axial->estimated};
  if (shear) stiffness.rigidity = shear->rigidity;
  return stiffness;
}
}  // namespace

SheathingStiffness FindSheathingStiffness(const ISheathing& sheathing) {
  const SheathingStiffness own = FindOwnStiffness(sheathing);
  if (own.along || sheathing.material != DouglasFirPlywood) return own;
  // The stiffness of this Douglas fir plywood isn't published. Softwood plywood with the same number of plies is never
  // stiffer, so its values are on the safe side.
  ISheathing softwood = sheathing;
  softwood.material = SoftwoodPlywood;
  SheathingStiffness least = FindOwnStiffness(softwood);
  least.substituted = true;
  return least.along || !own.rigidity ? least : own;
}

std::vector<int> FindPliesWithStiffness(const ISheathing& plywood) {
  constexpr int mostPlies = 12;
  std::vector<int> found;
  ISheathing panel = plywood;
  for (int plies = 3; plies <= mostPlies; ++plies) {
    panel.plies = plies - 2;
    const SheathingStiffness stiffness = FindSheathingStiffness(panel);
    if (stiffness.along && stiffness.across && stiffness.rigidity) found.push_back(plies);
  }
  return found;
}

std::optional<float> FindPanelRigidity(const ISheathing& sheathing) {
  const std::optional<float> own = FindOwnStiffness(sheathing).rigidity;
  return own ? own : FindSheathingStiffness(sheathing).rigidity;
}

std::optional<float> FindWindStrength(const ISheathing& sheathing, float studSpacing) {
  const std::span<const float> spacings = GetStandardSpacings();
  const auto spacing = std::find_if(spacings.begin(), spacings.end(),
                                    [&](float each) { return studSpacing <= each + GetSpacingTolerance(); });
  if (spacing == spacings.end() || studSpacing <= 0) return {};
  const size_t column = static_cast<size_t>(spacing - spacings.begin());
  const bool structural = sheathing.material == StructuralI || sheathing.material == StructuralSheathing;
  if (IsUSA() && !structural) return {};
  const bool vertical = sheathing.orientation == SheathingOrientation::Vertical;
  constexpr int wallRating = 5;  // span rating W24, which is only for walls: the tables of wind strengths don't have it
  const int rating = IsCanada() ? GetRatingOfMark(sheathing) : GetSpanRating(sheathing);
  if (rating == wallRating) return {};
  const auto isOf = [&](const WindRow& row) {
    return IsCanada() ? row.material == sheathing.material : row.osb == sheathing.variant;
  };
  const float tolerance = IsCanada() ? SameThickness : 0.005f;
  std::optional<float> found;
  for (const WindRow& row : GetWindRows())  // a panel is at least as strong as panels of lower ratings
    if (isOf(row) && row.vertical == vertical && row.rating <= rating &&
        row.thickness <= sheathing.thickness + tolerance)
      found = std::max(found.value_or(0), row.strength[column]);
  return found;
}

namespace {
std::optional<int> FindLeastUsFastener(const SheathingSide& side, int thicknessRow) {
  std::optional<int> least;
  const auto take = [&](int size) { least = std::min(least.value_or(size), size); };
  const SheathingMaterial material = side.sheathing.material;
  for (const PanelRow& row : GetPanelRows())
    if (row.material == material && row.thickness == thicknessRow &&
        row.overGypsum == (side.sheathing.underlayThickness > DefaultTolerance))
      take(row.size);
  for (const OtherRow& row : GetOtherRows())
    for (const auto& [kind, size] : row.fasteners)
      if (row.material == material && row.thickness == thicknessRow && kind == side.fastening.kind) take(size);
  // Positions of 1/2 in and 3/4 in among the standard thicknesses. Fibreboard and lumber sheathing are
  // sold in these, but the tables don't list them and so have no nails for them. We assume nails of 6d for
  // the fibreboard and of 8d for the lumber.
  constexpr int HalfInch = 4, ThreeQuarters = 8;
  if (material == FibreboardRegular && thicknessRow == HalfInch) take(6);
  if (side.sheathing.GetDesignClass() == SheathingClass::Lumber && thicknessRow == ThreeQuarters) take(8);
  return least;
}

// Returns the shortest nail that the program offers for a panel of this thickness, as its position in the list of nail
// lengths. Returns nothing if walls can't have such a panel. Only the length of common nails depends on the thickness.
std::optional<int> FindLeastCanadianFastener(const SheathingSide& side, int thicknessRow) {
  struct Entry {
    int thickness, length;
  };
  static constexpr Entry plywood[] = {{0, 6}, {1, 6}, {4, 10}, {6, 13}, {9, 13}},
                         osb[] = {{1, 6}, {2, 10}, {3, 10}, {4, 13}, {5, 13}, {6, 13}, {8, 13}, {9, 13}},
                         gypsum[] = {{4, 1}, {7, 1}};
  const std::span<const Entry> entries = side.sheathing.material == Osb ? std::span<const Entry>(osb)
                                         : side.sheathing.material == GypsumBoardTypeX
                                             ? std::span<const Entry>(gypsum)
                                             : std::span<const Entry>(plywood);
  const auto found =
      std::find_if(entries.begin(), entries.end(), [&](const Entry& entry) { return entry.thickness == thicknessRow; });
  if (found == entries.end()) return {};
  switch (side.fastening.kind) {
    case FastenerKind::SpiralNail: return 6;
    case FastenerKind::RingNail: return 4;
    case FastenerKind::PowerDrivenNail: return 5;
    default: return found->length;
  }
}
}  // namespace

std::optional<int> FindLeastFastener(const SheathingSide& side, int thicknessRow) {
  return IsCanada() ? FindLeastCanadianFastener(side, thicknessRow) : FindLeastUsFastener(side, thicknessRow);
}

namespace {
// Returns the rows of the tables for the thickness of a panel. If the user left the thickness open, returns all rows of
// the material. A thickness between two tabulated ones counts as the thinner one.
std::vector<OtherRow> GetRowsOfThickness(const ISheathing& sheathing) {
  const int thickness = FindStandardThicknessIndex(sheathing.thickness);
  std::vector<OtherRow> found;
  for (const OtherRow& row : GetOtherRows()) {
    if (row.material != sheathing.material || (thickness >= 0 && row.thickness > thickness)) continue;
    if (thickness >= 0 && !found.empty() && row.thickness > found.back().thickness) found.clear();
    found.push_back(row);
  }
  return found;
}
}  // namespace

TabulatedSpacings GetTabulatedSpacings(const SheathingSide& side) {
  TabulatedSpacings spacings;
  const auto isOfKind = [&](const auto& fastener) { return fastener.first == side.fastening.kind; };
  // True if the row is for the chosen fastener. If the user chose only its kind,
  // not its size, any size in the row will do.
  const auto mayBeFastened = [&](const OtherRow& row) {
    return side.fastening.size <= INailing::UnknownSize ? std::ranges::any_of(row.fasteners, isOfKind)
                                                        : IsFastened(row, side.fastening);
  };
  for (const OtherRow& row : GetRowsOfThickness(side.sheathing)) {
    if (!mayBeFastened(row)) continue;
    spacings.edge.push_back(row.edgeSpacing);
    spacings.field.push_back(row.fieldSpacing);
  }
  for (std::vector<float>* list : {&spacings.edge, &spacings.field}) {
    std::sort(list->begin(), list->end(), std::greater());
    list->erase(std::unique(list->begin(), list->end()), list->end());
  }
  return spacings;
}

std::optional<bool> GetTabulatedBlocking(const SheathingSide& side) {
  std::optional<bool> found;
  for (const OtherRow& row : GetRowsOfThickness(side.sheathing)) {
    if (found && *found != row.blocked) return {};
    found = row.blocked;
  }
  return found;
}

// True if the sheathing may span between studs at this spacing, which is never above 24
// in or 600 mm (LTRP 4.3.7.1, O86 11.5.3).
bool MaySpan(const SheathingSide& side, float studSpacing) {
  if (studSpacing > GetStandardSpacings().back() + GetSpacingTolerance()) return false;
  const SheathingClass material = side.sheathing.GetDesignClass();
  if (IsCanada() || material == SheathingClass::WoodPanel || material == SheathingClass::Lumber) return true;
  if (material == SheathingClass::Fibreboard) return studSpacing <= WidestForFibreboard + DefaultTolerance;
  const std::vector<OtherRow>& rows = GetOtherRows();
  return std::any_of(rows.begin(), rows.end(), [&](const OtherRow& row) {
    return row.material == side.sheathing.material && (side.fastening.blocked || !row.blocked) &&
           studSpacing <= row.studSpacing + DefaultTolerance;
  });
}
