// Reports the materials of the designed walls. Walls with the same construction form a group.
#include <algorithm>

#include "building/bracing/PanelRating.h"
#include "building/capacity/SideStrength.h"
#include "building/framing/Fasteners.h"
#include "building/framing/ServiceFactors.h"
#include "building/framing/SheathingTables.h"
#include "building/framing/StandardSizes.h"
#include "building/framing/StudSpecies.h"
#include "building/structure/PieceRulesOnLine.h"
#include "common/edition/Program.h"
#include "common/text/NameList.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "layoutapp/report/ReportSections.h"
#include "layoutapp/report/sections/MaterialNotes.h"
#include "layoutapp/report/sections/ReportRows.h"
#include "platform/core/Text.h"

namespace {

using enum CellAlign;
constexpr const char* Dash = "-";

// --- sides of the wall groups ---

bool HasEqualSides(const WallConstruction& construction) {
  return construction.sides[0] == construction.sides[1];
}

struct SheathingRow {
  SideRemarks remarks;
  std::string surface;
  bool first = false;    // true: the first row of a wall group
  bool entered = false;  // true: the wall is proprietary, and its strength was entered

  const ISheathing& Sheathing() const { return remarks.GetSide().sheathing; }
  const INailing& Nailing() const { return remarks.GetSide().fastening; }
};

std::string GetSurface(const BuildingDesignResults& design, const SideRemarks& remarks) {
  if (HasEqualSides(*remarks.construction)) return "Both";
  const std::vector<int>& walls = design.groups[remarks.group].walls;
  const bool interior =
      std::ranges::all_of(walls, [&](int wall) { return design.structure->walls.GetAt(wall)->IsInterior(); });
  if (interior) return remarks.side == 0 ? "1" : "2";
  return remarks.side == 0 ? "Ext" : "Int";
}

std::vector<SheathingRow> GetSheathingRows(const BuildingReportInput& input) {
  std::vector<SheathingRow> rows;
  for (const BySide<SideRemarks>& sides : CollectSideRemarks(*input.design, input.settings.design)) {
    bool first = true;
    const WallConstruction& construction = *sides[0].construction;
    if (construction.type == WallType::Proprietary) {
      rows.push_back({.remarks = sides[0], .surface = Dash, .first = true, .entered = true});
      continue;
    }
    for (const SideRemarks& remarks : sides) {
      if (!remarks.GetSide().HasSheathing() || (remarks.side == 1 && HasEqualSides(construction))) continue;
      rows.push_back({.remarks = remarks, .surface = GetSurface(*input.design, remarks), .first = first});
      if (remarks.side == 0 && HasEqualSides(construction)) rows.back().remarks.notes |= sides[1].notes;
      first = false;
    }
  }
  return rows;
}

// --- cells for the sheathing ---

constexpr const char* Unknown = "?";

const char* GetProprietaryWord(const WallConstruction& construction) {
  return construction.proprietary.notDesigned ? "Not designed" : "Proprietary";
}

std::string GetMaterial(const SheathingRow& row) {
  if (row.entered) return GetProprietaryWord(*row.remarks.construction);
  const std::string name = GetSheathingNames(row.Sheathing()).brief;
  return name.empty() ? Unknown : name;
}
std::string GetThickness(const SheathingRow& row) {
  const float thickness = row.Sheathing().thickness;
  return thickness > DefaultTolerance ? FormatSheathingThickness(thickness, false, row.Sheathing().material) : Unknown;
}
std::string GetUnderlay(const SheathingRow& row) {
  const float thickness = row.Sheathing().underlayThickness;
  return thickness > DefaultTolerance ? FormatSheathingThickness(thickness, false) : Dash;
}
std::string GetRating(const SheathingRow& row) {
  const std::span<const char* const> ratings = GetSpanRatings();
  const int rating = GetSpanRating(row.Sheathing());  // the usual rating if none was chosen
  const SheathingMaterial material = row.Sheathing().material;
  const bool rated = material == SheathingMaterial::StructuralI || material == SheathingMaterial::StructuralSheathing;
  return rated && rating >= 0 && rating < std::ssize(ratings) ? ratings[rating] : Dash;
}
// Returns the number of plies of plywood, or the panel mark of Canadian OSB.
std::string GetPlies(const SheathingRow& row) {
  const ISheathing& sheathing = row.Sheathing();
  if (IsCanada() && sheathing.material == SheathingMaterial::Osb) {
    const std::vector<PanelMark>& marks = GetPanelMarks();
    return marks.at(std::clamp<int>(sheathing.panelMark, 0, static_cast<int>(marks.size()) - 1)).brief;
  }
  if (sheathing.GetDesignClass() == SheathingClass::WoodPanel)
    return sheathing.variant || sheathing.plies < 1 ? Dash : FormatInteger(sheathing.plies + 2);
  if (IsCanada()) return Dash;
  return sheathing.material == SheathingMaterial::GypsumWallboard2Ply ? "2" : "1";
}
std::string GetOrientation(const SheathingRow& row) {
  constexpr std::array codes{"Horz", "Vert", "Strt", "Diag", "Dbl."};
  const int orientation = static_cast<int>(row.Sheathing().orientation);
  return orientation >= 0 && orientation < std::ssize(codes) ? codes[static_cast<size_t>(orientation)] : Dash;
}
std::string GetStiffness(const SheathingRow& row) {
  if (row.remarks.panelStiffness <= 0) return Dash;
  return FormatForcePerLength(row.remarks.panelStiffness, {.force = 1, .length = 1, .precision = 0});
}
std::string GetFastenerSize(const SheathingRow& row) {
  const INailing& nailing = row.Nailing();
  return nailing.size <= INailing::UnknownSize ? Unknown : DescribeFastener(nailing, nailing.size, FastenerText::Short);
}
std::string GetFastenerKind(const SheathingRow& row) {
  return GetFastenerNames(row.Nailing().kind).brief;
}
std::string FormatSpacing(const SheathingRow& row, float spacing) {
  const SetRevert<int> places(Formats.LengthPrecision, IsMetric() ? 0 : Formats.LengthPrecision);
  return spacing > DefaultTolerance ? FormatFastenerSpacing(row.remarks.GetSide(), spacing, false) : Unknown;
}
std::string GetEdgeSpacing(const SheathingRow& row) {
  return FormatSpacing(row, row.Nailing().edgeSpacing);
}
std::string GetFieldSpacing(const SheathingRow& row) {
  return FormatSpacing(row, row.Nailing().fieldSpacing);
}
std::string GetBlocking(const SheathingRow& row) {
  return row.Nailing().blocked ? "Y" : "N";
}
std::string GetRing(const SheathingRow& row) {
  return row.Nailing().alternateDiameters ? "Y" : "N";
}
std::string GetDiameter(const SheathingRow& row) {
  const float diameter = GetFastenerDiameter(row.Nailing());
  return diameter > 0 ? FormatShortLength(diameter, IsMetric() ? 2 : 3) : Dash;
}
std::string GetLength(const SheathingRow& row) {
  const float length = GetFastenerLength(row.Nailing());
  const SetRevert inches(DisplayUnitSystem, Imperial);  // fasteners are sold by inches, in Canada too
  return length > 0 ? FormatLength(length, {.length = Scale::Inch,
                                            .fractions = FRACTION_FORMAT::Fractions,
                                            .denominator = 8,
                                            .truncation = TRUNCATION_STYLE::RemoveZeros})
                    : Unknown;
}
std::string GetPenetrationText(const SheathingRow& row) {
  return FormatFastenerLength(GetPenetration(row.remarks.GetSide()), false);
}

// Returns a function that writes a cell with `get`, or a dash for proprietary walls, which have no such value.
auto OfSheathing(std::string (*get)(const SheathingRow&)) {
  return [get](const SheathingRow& row) { return row.entered ? Dash : get(row); };
}

std::string GetStiffnessLabel() {
  return GetForcePerLengthUnitLabel(DisplayUnitSystem, {1, 1});
}

// Returns the kind or grade of the panels, by the rules for braced walls.
std::string GetPanelKind(const BuildingReportInput& input, const SheathingRow& row) {
  const std::vector<int>& walls = input.design->groups[row.remarks.group].walls;
  if (walls.empty()) return Dash;
  const WShearWall& wall = *input.design->structure->walls.GetAt(walls.front());
  const bool byLength = input.structure.site.general.bracedByLength;
  const std::string kind = (byLength ? RateByDesignation(wall) : RateByGrade(wall, {})).text;
  return kind.empty() ? Dash : kind;
}

std::vector<ReportColumn<SheathingRow>> GetSheathingColumns(const BuildingReportInput& input) {
  const LayoutDesignSettings& settings = input.settings.design;
  const auto group = [](const SheathingRow& row) {
    return row.first || IsCanada() ? FormatInteger(row.remarks.group + 1) : std::string();
  };
  const auto surface = [](const SheathingRow& row) { return row.surface; };
  const auto notes = [&settings](const SheathingRow& row) -> std::string {
    if (!row.entered) return GetNoteNumbers(row.remarks, settings);
    return std::to_string(GetProprietaryNote(row.remarks.construction->proprietary.notDesigned));
  };
  if (IsUSA())
    return {{"\nGrp\n", 5, Centre, group},
            {"\nSurf\n|", 6, Left, surface},
            InWords<SheathingRow>({"Sheathing\nMaterial\n", 15, Left, GetMaterial}),
            {"<\nRatng\n", 7, Centre, OfSheathing(GetRating)},
            {"<\nThick\n%S", 7, Centre, OfSheathing(GetThickness)},
            {"<\nGU\n%S", 5, Centre, OfSheathing(GetUnderlay)},
            {"<\nPly\n", 4, Centre, OfSheathing(GetPlies)},
            {"<\nOr\n", 6, Centre, OfSheathing(GetOrientation)},
            {"<\nGvtv\n" + GetStiffnessLabel() + "|", 8, Right, OfSheathing(GetStiffness)},
            {"Fasteners\nSize\n", 6, Centre, OfSheathing(GetFastenerSize)},
            {"<\nType\n", 8, Centre, OfSheathing(GetFastenerKind)},
            {"<\nRS\n", 4, Centre, OfSheathing(GetRing)},
            {"<\nEg\n%S", 4, Centre, OfSheathing(GetEdgeSpacing)},
            {"<\nFd\n%S", 4, Centre, OfSheathing(GetFieldSpacing)},
            {"<\nBk\n|", 4, Centre, OfSheathing(GetBlocking)},
            {"Apply\nNotes\n", 7, Centre, notes}};
  const auto blocking = [](const SheathingRow& row) {
    return row.remarks.unblockedFactor ? FormatShortFactor(*row.remarks.unblockedFactor) : Dash;
  };
  std::vector<ReportColumn<SheathingRow>> columns{
      {"Wall\nGrp", 5, Centre, group},
      {"<\nSurf|", 6, Left, surface},
      InWords<SheathingRow>({"Sheathing\nMaterial", 13, Left, GetMaterial}),
      {"Mark/\nPly", 5, Centre, OfSheathing(GetPlies)},
      {"Thk\n%S", 6, Centre, OfSheathing(GetThickness)},
      {"GU\n%S", 6, Centre, OfSheathing(GetUnderlay)},
      {"\nOr", 6, Centre, OfSheathing(GetOrientation)},
      {"\nBv|", 7, Centre, OfSheathing(GetStiffness)},
      {"Fasteners\nDia", 6, Centre, OfSheathing(GetDiameter)},
      {"<\nLen", 7, Centre, OfSheathing(GetLength)},
      {"<\nPen|", 7, Centre, OfSheathing(GetPenetrationText)},
      {"Spacing\nEdg", 6, Centre, OfSheathing(GetEdgeSpacing)},
      {"<\nInt|", 6, Centre, OfSheathing(GetFieldSpacing)},
      {"\nBk", 4, Centre, OfSheathing(GetBlocking)},
      {settings.IsO86AtLeast(2014) ? "\nJus|" : "\nJub|", 5, Centre, OfSheathing(blocking)},
      {"Note\n#", 5, Centre, notes}};
  if (!IsForBracedWalls()) return columns;
  constexpr size_t stiffness = 7, unblocked = 14;
  columns.erase(columns.begin() + unblocked);
  columns.erase(columns.begin() + stiffness);
  columns.back() = {"\nType", 8, Centre, [&input](const SheathingRow& row) { return GetPanelKind(input, row); }};
  return columns;
}

// US: returns a text that says which nails are common nails. Otherwise 8d could be read as the thinner nail of
// most nail guns, which is a fifth weaker.
std::string DescribeCommonNails(const std::vector<SheathingRow>& rows) {
  std::set<std::string> sizes;
  for (const SheathingRow& row : rows)
    if (const INailing& nails = row.Nailing();
        !row.entered && nails.kind == FastenerKind::CommonNail && nails.size > INailing::UnknownSize)
      sizes.insert(DescribeFastener(nails, nails.size, FastenerText::Long));
  std::string text = "common wire nail";
  for (const std::string& size : sizes) text += ", " + size;
  return text;
}

std::string GetSheathingLegend(const std::vector<ReportColumn<SheathingRow>>& columns,
                               const std::vector<SheathingRow>& rows, const LayoutDesignSettings& settings) {
  std::set<std::string> kinds;
  for (const SheathingRow& row : rows)
    if (!row.entered) kinds.insert(GetFastenerKind(row));
  const std::string common = DescribeCommonNails(rows);
  const std::string types = ExplainTerms({{"Common", common.c_str()},
                                          {"Cooler", "cooler nail"},
                                          {"Casing", "galvanized casing nail"},
                                          {"Galv", "galvanized nail"},
                                          {"Roof", "galvanized roofing nail"},
                                          {"Box", "galvanized box nail"},
                                          {"Gauge", "11 gauge nail"},
                                          {"GWB", "blued nail for gypsum wallboard"},
                                          {"Wboard", "wallboard nail"}},
                                         kinds);
  const auto isShown = [&](std::string (*get)(const SheathingRow&)) {
    return std::ranges::any_of(rows, [=](const SheathingRow& row) { return !row.entered && get(row) != Dash; });
  };
  const std::string surface =
      std::string("Legend: Surf - exterior or interior surface, or surfaces 1 and 2 of an interior wall; ") +
      (isShown(GetUnderlay) ? "GU - gypsum board between the sheathing and the studs; " : "") +
      "Or - orientation of the longer panel dimension; ";
  std::string text =
      IsUSA()
          ? surface + (isShown(GetRating) ? "Ratng - span rating; " : "") +
                (isShown(GetStiffness) ? "Gvtv - shear stiffness in " + GetStiffnessLabel() + " of depth; " : "") +
                (types.empty() ? "" : "Type - " + types + "; ") +
                "RS - ring shank nails, yes or no; Eg, Fd - spacing at panel edges and in the field (for "
                "lumber: nails per board); Bk - blocked: all edges of panels are nailed to studs, plates or blocking."
          : surface + "Mark/Ply - panel mark of OSB, number of plies of plywood; " +
                (IsForBracedWalls() ? "" : "Bv - shear-through-thickness rigidity in " + GetStiffnessLabel() + "; ") +
                "Dia, Len, Pen - diameter of fasteners, their length in inches and penetration into the framing; "
                "Edg, Int - spacing at panel edges and inside; Bk - blocked; " +
                (IsForBracedWalls()            ? "Type - of bracing panel."
                 : settings.IsO86AtLeast(2014) ? "Jus - factor for unblocked walls."
                                               : "Jub - factor for unblocked walls.");
  const bool unknown = std::ranges::any_of(rows, [&](const SheathingRow& row) {
    const std::vector<std::string> cells = GetCells(columns, row);
    return std::ranges::find(cells, Unknown) != cells.end();
  });
  return unknown ? text + " ? - unknown: the design found no suitable value." : text;
}

// --- table of proprietary walls ---

struct EnteredWall {
  int group;
  const ProprietaryWall* wall;
};

void AddEnteredWalls(DocumentSection& section, const std::vector<SheathingRow>& rows, bool notDesigned) {
  std::vector<EnteredWall> walls;
  for (const SheathingRow& row : rows)
    if (row.entered && row.remarks.construction->proprietary.notDesigned == notDesigned)
      walls.push_back({row.remarks.group, &row.remarks.construction->proprietary});
  if (walls.empty()) return;
  const std::string number = std::to_string(GetProprietaryNote(notDesigned)) + ". ";
  const auto group = [](const EnteredWall& row) { return FormatInteger(row.group + 1); };
  const auto value = [](std::array<float, 2> ProprietaryWall::*values, WForceGroup force, auto format) {
    return [=](const EnteredWall& row) { return format((row.wall->*values)[static_cast<size_t>(force)]); };
  };
  using enum WForceGroup;
  const bool metric = IsMetric();
  if (notDesigned) {
    section.AddText(number +
                    (metric ? "Usually non-wood element with specified rigidity in N per mm of deflection per m length."
                            : "Usually non-wood element with specified rigidity in lbs per inch of deflection "
                              "per foot length.") +
                    " Resistance not checked.");
    // Writes a rigidity in N/mm per m of wall, or in lbs/in per ft of wall.
    const auto rigidity = [metric](float stored) {
      const float perArea = FromInternalAreaLoad(stored, DisplayUnitSystem, 1, 1);
      return Format("%.0f", perArea * (metric ? Scale::Metre : Scale::Foot));
    };
    AddTable<EnteredWall>(section,
                          {{"Wall\nGrp", 8, Centre, group},
                           {"\nSeismic Rigidity", 20, Right, value(&ProprietaryWall::deflection, Seismic, rigidity)},
                           {"\nWind Rigidity", 20, Right, value(&ProprietaryWall::deflection, Wind, rigidity)}},
                          walls);
    return;
  }
  section.AddText(number + (metric ? "Proprietary shear resisting element with the design capacities in kN and "
                                     "deflection at maximum capacity in mm."
                                   : "Proprietary shear resisting element with the design capacities in lbs and "
                                     "deflection at maximum capacity in in."));
  const auto force = [metric](float stored) {
    return FormatForce(stored, {.force = metric ? Scale::Kilonewton : Scale::Pound, .precision = metric ? 2 : 0});
  };
  const auto deflection = [metric](float stored) { return FormatShortLength(stored, metric ? 1 : 2); };
  AddTable<EnteredWall>(section,
                        {{"Wall\nGrp", 8, Centre, group},
                         {"\nSeismic Cap.", 15, Right, value(&ProprietaryWall::capacity, Seismic, force)},
                         {"\nWind Cap.", 15, Right, value(&ProprietaryWall::capacity, Wind, force)},
                         {"\nSeismic Defl.", 15, Right, value(&ProprietaryWall::deflection, Seismic, deflection)},
                         {"\nWind Defl.", 15, Right, value(&ProprietaryWall::deflection, Wind, deflection)}},
                        walls);
}

// --- table of the framing ---

struct FramingRow {
  int group = 0;
  const WallConstruction* construction = nullptr;
  std::string standardWall;

  bool IsEntered() const { return construction->type == WallType::Proprietary; }
};

std::vector<FramingRow> GetFramingRows(const BuildingDesignResults& design) {
  std::vector<FramingRow> rows;
  for (size_t i = 0; i < design.groups.size(); ++i) {
    const DesignGroup& group = design.groups[i];
    if (group.standardWalls.empty()) rows.push_back({static_cast<int>(i), &group.construction, Dash});
    for (const std::string& name : group.standardWalls)
      rows.push_back({static_cast<int>(i), &group.construction, name});
  }
  return rows;
}

const GradeEntry* FindGrade(const FramingRow& row) {
  return row.construction->stud.GetGrade();
}

std::string GetModulus(const FramingRow& row) {
  const GradeEntry* grade = FindGrade(row);
  if (!grade) return Dash;
  if (IsMetric()) return Format("%.0f", FromInternalStress(grade->E, Metric, Scale::Newton, Scale::Millimetre));
  return Format("%.2f", FromInternalStress(grade->E, Imperial, Scale::Pound, Scale::Inch) / 1e6);
}

std::string GetBearingStress(const FramingRow& row) {
  if (!FindGrade(row)) return Dash;
  const float strength = GetPlateStrength(row.construction->stud);
  if (IsMetric()) return Format("%.1f", FromInternalStress(strength, Metric, Scale::Newton, Scale::Millimetre));
  return Format("%.0f", FromInternalStress(strength, Imperial, Scale::Pound, Scale::Inch));
}

// True if the strength of nails depends on the specific gravity of the framing. Before 2014, O86 had a
// factor for each group of species instead.
bool CountsGravity(const LayoutDesignSettings& settings) {
  return IsUSA() || settings.IsO86AtLeast(2014);
}

std::string GetGravity(const FramingRow& row) {
  const float gravity = GetFramingGravity(row.construction->stud);
  return gravity > 0 ? Format("%.2f", gravity) : Dash;
}

std::string GetSpecies(const FramingRow& row) {
  if (row.IsEntered()) return GetProprietaryWord(*row.construction);
  const MaterialEntry* material = row.construction->stud.GetMaterial();
  const std::string name = row.construction->stud.GetSpeciesName();
  return material && material->materialType == MaterialType::MSR ? material->name.substr(0, 3) + " " + name : name;
}

// Returns a function that writes a cell with `get`, or a dash for proprietary walls, whose studs aren't known.
template <class Get>
auto OfStuds(Get get) {
  return [get](const FramingRow& row) { return row.IsEntered() ? std::string(Dash) : get(row); };
}

// Canada, before 2014: returns the species factor of the side whose strength depends on it.
std::string GetSpeciesFactor(const BySide<SideRemarks>& sides) {
  for (const SideRemarks& side : sides)
    if (side.GetSide().HasSheathing() && side.GetSide().sheathing.GetDesignClass() != SheathingClass::Gypsum)
      return side.speciesFactor ? Format("%.1f", *side.speciesFactor) : Dash;
  return Dash;
}

std::vector<ReportColumn<FramingRow>> GetFramingColumns(const LayoutDesignSettings& settings,
                                                        const std::vector<BySide<SideRemarks>>& remarks) {
  const auto size = [](auto get) {
    return OfStuds([get](const FramingRow& row) -> std::string {
      const SectionEntry* section = row.construction->stud.GetSection();
      return section ? FormatShortLength(get(*section), IsMetric() ? 0 : 2) : Dash;
    });
  };
  const auto spacing = [](const FramingRow& row) {
    const SetRevert shortLength(Formats.LengthScale, UNITS(1));
    const SetRevert<int> places(Formats.LengthPrecision, IsMetric() ? 0 : Formats.LengthPrecision);
    return row.construction->studSpacing > 0 ? FormatRoundedDimensionText(row.construction->studSpacing, false)
                                             : Unknown;
  };
  std::vector<ReportColumn<FramingRow>> columns{
      Joining<FramingRow>(
          {"Wall\nGrp|", 6, Centre, [](const FramingRow& row) { return FormatInteger(row.group + 1); }}),
      InWords<FramingRow>({"Species\n", 12, Left, GetSpecies}),
      InWords<FramingRow>(
          {"Grade\n|", 12, Left, OfStuds([](const FramingRow& row) { return row.construction->stud.GetGradeName(); })}),
      {"b\n%S", 6, Right, size([](const SectionEntry& section) { return section.b; })},
      {"d\n%S", 7, Right, size([](const SectionEntry& section) { return section.d; })},
      {"Spcg\n%S|", 6, Centre, OfStuds(spacing)}};
  if (CountsGravity(settings))
    columns.push_back({"SG\n", 6, Centre, OfStuds(GetGravity)});
  else
    columns.push_back({"Jsp\n", 6, Centre,
                       OfStuds([&remarks](const FramingRow& row) { return GetSpeciesFactor(remarks[row.group]); })});
  if (!IsForBracedWalls()) columns.push_back({IsMetric() ? "E\nMPa" : "E\npsi^6", 8, Centre, OfStuds(GetModulus)});
  columns.push_back({std::string(IsUSA() ? "Fcp" : "fcp") + (IsMetric() ? "\nMPa|" : "\npsi|"), 7, Centre,
                     OfStuds(GetBearingStress)});
  if (!IsPavrel())
    columns.push_back(
        InWords<FramingRow>({"Standard Wall\n", 28, Left, [](const FramingRow& row) { return row.standardWall; }}));
  return columns;
}

// Names the materials that the user has added, since the tables of the standard don't contain their values.
void AddOwnMaterials(DocumentSection& section, const std::vector<FramingRow>& rows) {
  std::string names;
  for (const FramingRow& row : rows) {
    const IProduct& stud = row.construction->stud;
    const std::string name = stud.GetSpeciesName() + " (" + stud.GetMaterialName() + ")";
    if (row.IsEntered() || !stud.GetMaterial() || !stud.GetMaterial()->custom || names.find(name) != std::string::npos)
      continue;
    AppendToList(names, name);
  }
  if (!names.empty()) section.AddText("From a custom materials database: " + names + ".");
}

// Adds the factors for the bearing of wall studs on their plates.
void AddBearingNotes(DocumentSection& section, const LayoutDesignSettings& settings) {
  const BearingFactors factors = GetBearingFactors(settings);
  const bool isWet = factors.moisture < 1;
  const char* reason =
      isWet && settings.IsDry(LayoutDesignSettings::InService) ? ", because the framing is wet at fabrication" : "";
  if (IsCanada()) {
    section.AddText(
        Format("The following factors are applied to fcp for compressive design and deformation under wall "
               "segment end studs: phi = 0.8 (O86 6.5.6.2), load duration factor KD = 1.15 (5.3.2.1), size "
               "factor Kzcp = 1.15 (6.5.6.4), bearing length factor KB under window openings (6.5.6.5), wet "
               "service factor Kscp = %.2f (Table 6.10)%s.",
               factors.moisture, reason));
    return;
  }
  section.AddText(
      "The following factors are applied to Fcp for compressive design and deformation under wall segment end studs:");
  if (!RelativeEqual(factors.temperature, 1))
    section.AddText(Format("Temperature factor Ct = %.2f from TQR 2.1.3.", factors.temperature));
  if (isWet)
    section.AddText(Format("In-service moisture factor CM = %.2f from TQR 4.3.3%s.", factors.moisture, reason));
  section.AddText("Bearing area factor Cb from TQR 3.10.4, under window openings.");
}

}  // namespace

void WriteSheathing(const BuildingReportInput& input, const ReportPlace&, DocumentSection& section) {
  if (!input.design) return;
  const std::vector<SheathingRow> rows = GetSheathingRows(input);
  if (rows.empty()) return;
  const LayoutDesignSettings& settings = input.settings.design;
  const std::vector<ReportColumn<SheathingRow>> columns = GetSheathingColumns(input);
  AddTable(section, columns, rows);
  section.AddNote(GetSheathingLegend(columns, rows, settings));
  std::vector<SideRemarks> sides;
  for (const SheathingRow& row : rows)
    if (!row.entered) sides.push_back(row.remarks);
  if (IsForBracedWalls()) return;
  AddMaterialNotes(section, sides, settings, DescribeWallCategory(input.structure.site, settings));
  for (const bool notDesigned : {false, true}) AddEnteredWalls(section, rows, notDesigned);
}

void WriteFraming(const BuildingReportInput& input, const ReportPlace&, DocumentSection& section) {
  if (!input.design) return;
  std::vector<FramingRow> rows = GetFramingRows(*input.design);
  if (rows.empty()) return;
  const std::vector<BySide<SideRemarks>> remarks = CollectSideRemarks(*input.design, input.settings.design);
  AddTable(section, GetFramingColumns(input.settings.design, remarks), rows);
  const bool hasStandardWalls = std::ranges::any_of(
      rows, [](const FramingRow& row) { return !row.standardWall.empty() && row.standardWall != Dash; });
  section.AddNote(
      std::string("Legend: b, d - width and depth of the studs; Spcg - their spacing; ") +
      (CountsGravity(input.settings.design) ? "SG - specific gravity; " : "Jsp - factor for the species; ") +
      (IsForBracedWalls() ? ""
       : IsMetric()       ? "E - modulus of elasticity; "
                          : "E - modulus of elasticity in million psi; ") +
      (IsUSA() ? "Fcp" : "fcp") +
      " - strength in compression perpendicular to grain, also for the plates, which are assumed to be of the same "
      "lumber" +
      (hasStandardWalls ? "; Standard Wall - the standard wall from which the walls were made." : "."));
  AddOwnMaterials(section, rows);
  if (!IsForBracedWalls()) AddBearingNotes(section, input.settings.design);
}
