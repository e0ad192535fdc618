// Reports the deflections of walls, and the displacements of their ends.
#include <algorithm>
#include <map>

#include "building/capacity/SideStiffness.h"
#include "building/framing/ServiceFactors.h"
#include "building/site/SiteWind.h"
#include "common/text/NameList.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "layoutapp/report/ResultsCsv.h"
#include "layoutapp/report/sections/MovementRows.h"
#include "layoutapp/report/sections/ShearResultRows.h"
#include "layoutapp/report/sections/StudNotes.h"
#include "platform/core/Text.h"

namespace {

using enum CellAlign;
using namespace MovementMark;
using Column = ReportColumn<DeflectionRow>;
using EndColumn = ReportColumn<DisplacementRow>;
using Use = DeflectionUse;

bool IsUsWind(const ReportPlace& place) {
  return IsUSA() && place.part == ReportPart::Wind;
}
// Returns the deflections that the main tables show. In Canada these are the ones that count for drift. In the US,
// drift under wind has tables of its own.
Use GetMainUse() {
  return IsCanada() ? Use::Drift : Use::Sharing;
}
bool HasFourTerms(const LayoutDesignSettings& settings) {
  return IsCanada() || settings.fourTerm;
}

// --- marks next to values, and their notes ---

const std::vector<MarkNote>& GetTotalMarks() {
  static const std::vector<MarkNote> notes{
      {NoValue, "**",
       "WARNING - The deflection is not known, because there is no published stiffness or nail slip for the materials "
       "of these walls. Choose other materials, or calculate the deflection yourself.",
       true},
      {Unblocked, "#",
       "The total deflection is divided by the factor Jus of unblocked panels, which is listed with the materials."},
      {Fibreboard, "&",
       "The total deflection is multiplied by the square root of h / b, because the segment has fiberboard."},
      {Carried, "~", "This wall does not resist shear, and deflects with the other walls of its line."},
      {Piers, "^",
       "Force transfer around openings: the deflection is the mean deflection of the piers listed below. A pier at an "
       "end of the wall has a different height on each side: the table gives the mean height, and its bending "
       "deflection is calculated from the mean of the cubes of both heights."},
      {Stated, "=", "The deflection comes from the data of the wall's manufacturer, in proportion to the force."},
      {WindGoverns, "W", "= wind governs."},
      {SeismicGoverns, "S", "= seismic force governs."}};
  return notes;
}
MarkNote GetNailNote() {
  return {NailsBeyond, "*",
          IsCanada()
              ? "WARNING - The load per nail exceeds the range for which O86 gives the nail slip. Space the nails more "
                "closely, or sheathe both sides of the wall."
              : "WARNING - The load per nail exceeds the limit of LTRP Table C4.2.3D for the nail slip. Use more or "
                "thicker nails.",
          true};
}
std::vector<MarkNote> GetHolddownNotes() {
  return {{FastenersBeyond, "*",
           "WARNING - The load per nail of the hold-down exceeds the range for which the nail slip is given. Choose a "
           "hold-down with more nails.",
           true},
          {SmallPost, "^",
           "WARNING - At least some hold-downs do not have displacement values for the thickness of end studs "
           "selected, so additional jack studs or blocking required.",
           true},
          {LightWood, "^^",
           "WARNING - This hold-down has no capacity for studs of S-P-F and other wood that is lighter than Douglas "
           "fir. The program assumes a large displacement, as for a hold-down without data.",
           true},
          {NoHolddown, "!",
           "There is no hold-down. The program assumes a large displacement, as for a hold-down without data."}};
}

constexpr const char* LightStudsNote =
    " is published for framing with a specific gravity of at least 0.50 (LTRP Table C4.2.3D). The studs of some walls "
    "are lighter, so the real slip may be larger than calculated.";

// --- columns of the tables ---

template <class Row>
std::vector<ReportColumn<Row>> GetPlaceColumns(int width) {
  return {InWords<Row>({"Wall,\nsegment", width, Left,
                        [](const Row& row) { return row.place.startsPiece ? " " + row.place.piece : std::string(); }})};
}
template <class Row>
auto Show(std::string Row::Figures::*text) {
  return [text](const Row& row) { return row.figures.*text; };
}

Column GetTotalColumn() {
  Column column{"Total\nDefl\n[%S]", 7, Right, [](const DeflectionRow& row) {
                  return row.figures.total + GetSigns(row.figures.marks, GetTotalMarks());
                }};
  column.warning = [](const DeflectionRow& row) { return (row.figures.marks & NoValue) != 0; };
  return column;
}

std::vector<Column> GetDeflectionColumns(const LayoutDesignSettings& settings) {
  using F = DeflectionRow::Figures;
  const auto show = [](std::string F::*text) { return Show<DeflectionRow>(text); };
  const bool canada = IsCanada(), four = HasFourTerms(settings);
  const std::string area = IsMetric() ? "mm2" : "sq.in";
  const std::string load = std::string("Nail slip\n") + (settings.IsO86AtLeast(2014) || !canada ? "vs" : "Vn") + "\n[" +
                           GetForceUnitLabel(DisplayUnitSystem, 1) + "]";
  std::vector<Column> columns = GetPlaceColumns<DeflectionRow>(9);
  const std::vector<Column> first{
      {"W\nGp", 4, Centre,
       [](const DeflectionRow& row) { return row.place.startsWall ? row.place.group : std::string(); }},
      {"\nDir", 6, Centre, [](const DeflectionRow& row) { return row.place.arrow; }},
      {"\nSrf|", 6, Centre, show(&F::surface)},
      {"\nv\n[%Q]", 8, Right, show(&F::unitShear)},
      {canada ? "\nLs\n[%L]" : "\nb\n[%L]", 8, Right, show(&F::length)},
      {canada ? "\nHs\n[%L]|" : "\nh\n[%L]|", 7, Right, show(&F::height)},
      {"Bending\nA\n[" + area + "]", 7, Right, show(&F::area)},
      {"<\nDefl\n[%S]|", 6, Right, show(&F::bending)}};
  columns.insert(columns.end(), first.begin(), first.end());
  const std::string stiffness = "\nGa\n[" + GetForcePerLengthUnitLabel(DisplayUnitSystem, {1000, 1}) + "]|";
  const std::vector<Column> terms = four ? std::vector<Column>{{"Shear\nDefl\n[%S]|", 7, Right, show(&F::shear)},
                                                               {load, 7, Right, show(&F::nailLoad)},
                                                               {"<\nen\n[%S]", 5, Right, show(&F::nailSlip)},
                                                               {"<\nDefl\n[%S]|", 6, Right, show(&F::slip)}}
                                         : std::vector<Column>{{stiffness, 7, Right, show(&F::stiffness)},
                                                               {load, 7, Right, show(&F::nailLoad)},
                                                               {"<\nen\n[%S]|", 6, Right, show(&F::nailSlip)},
                                                               {"Shear\nDefl\n[%S]|", 6, Right, show(&F::shear)}};
  columns.insert(columns.end(), terms.begin(), terms.end());
  columns.push_back({"Hold\nDefl\n[%S]|", 7, Right, show(&F::holddown)});
  columns.push_back(GetTotalColumn());
  return columns;
}

std::vector<EndColumn> GetDisplacementColumns() {
  using F = DisplacementRow::Figures;
  const auto show = [](std::string F::*text) { return Show<DisplacementRow>(text); };
  std::vector<EndColumn> columns = GetPlaceColumns<DisplacementRow>(9);
  columns.push_back({"\nDir|", 6, Centre, [](const DisplacementRow& row) { return row.place.arrow; }});
  columns.push_back(InWords<DisplacementRow>({"Hold-\ndown|", 10, Left, show(&F::product)}));
  const std::vector<EndColumn> others{{"Tens.\nforce\n[%F]|", 7, Right, show(&F::tension)},
                                      {"Vert. Displacement\nManuf\n[%S]", 6, Right, show(&F::device)},
                                      {"<\nAdd\n[%S]", 6, Right, show(&F::rod)},
                                      {"<\nda\n[%S]|", 6, Right, show(&F::lift)},
                                      {"Slippage\nVf\n[%F]", 6, Right, show(&F::fastenerLoad)},
                                      {"<\nda\n[%S]|", 6, Right, show(&F::slip)},
                                      {"Shrink\nda\n[%S]|", 6, Right, show(&F::shrinkage)},
                                      {"Comp.\nforce\n[%F]", 7, Right, show(&F::compression)},
                                      {"Crush\n+Extra\n[%S]|", 6, Right, show(&F::crushing)},
                                      {"Total\nda\n[%S]|", 6, Right, show(&F::total)},
                                      {"Horz\narm\n[%L]", 6, Right, show(&F::lever)},
                                      {"<\nDefl\n[%S]", 6, Right, show(&F::deflection)}};
  columns.insert(columns.end(), others.begin(), others.end());
  return columns;
}

template <class Row>
void AddMovementTable(DocumentSection& section, const std::vector<ReportColumn<Row>>& columns,
                      const std::vector<Row>& rows) {
  AddTable<Row>(section, columns, rows,
                {{GroupOpens::Title, [](const Row& row) { return row.place.level; }},
                 {GroupOpens::Rule, [](const Row& row) { return row.place.line; }}});
}
template <class Row>
unsigned GetMarks(const std::vector<Row>& rows) {
  unsigned marks = 0;
  for (const Row& row : rows) marks |= row.figures.marks;
  return marks;
}

// --- notes below the tables ---

void AddForceNote(const ReportPlace& place, Use use, DocumentSection& section) {
  if (IsCanada() && place.part != ReportPart::Seismic)
    section.AddNote(
        "Under wind, the table gives the deflections that determine the storey drift. They follow from the wind at "
        "service level and the dead load without a load factor (NBC 4.1.3.5.(3), O86 11.7.1), so fewer wall ends lift "
        "than under the factored loads for which walls and hold-downs are designed.");
  if (!IsUsWind(place)) return;
  section.AddNote(
      use == Use::Sharing
          ? "The table gives the deflections under the design wind. The deflections determine how the force on a "
            "line is distributed to its walls."
          : "The table gives the deflections under the service-level wind. The deflections determine the story drift.");
}

// Lists the E modulus of the end studs by wall group, as in: 9500 MPa (group 1), 11000 MPa (groups 2,3).
std::string ListModuli(const BuildingDesignResults& design) {
  std::map<float, std::vector<int>> groups;
  for (size_t group = 0; group < design.groups.size(); ++group) {
    const WallConstruction& built = design.groups[group].construction;
    const GradeEntry* grade = built.stud.GetGrade();
    if (grade && !design.groups[group].cladding && built.type != WallType::Proprietary)
      groups[grade->E].push_back(static_cast<int>(group));
  }
  std::string text;
  for (const auto& [modulus, own] : groups)
    AppendToList(text, Format("%s (wall group%s %s)",
                              FormatStress(modulus, {.force = 1, .length = 1, .precision = 0, .label = true}),
                              own.size() > 1 ? "s" : "", JoinGroups(own)));
  return text;
}

std::string GetEquation(const LayoutDesignSettings& settings) {
  const bool metric = IsMetric(), canada = IsCanada();
  const std::string h = canada ? "Hs" : "h", b = canada ? "Ls" : "b";
  std::string text =
      "Deflection = " + (metric ? "2 v " + h + "^3 / (3 E A " + b + ")" : "8 v " + h + "^3 / (E A " + b + ")");
  if (HasFourTerms(settings)) {
    const char* slip = metric ? (canada ? "0.0025 " : "0.00246 ") : (canada ? "0.762 " : "0.75 ");
    text += " + v " + h + (canada ? " / Bv + " : " / Gvtv + ") + slip + h + " en";
  } else {
    text += " + v " + h + " / (1000 Ga)";
  }
  text += " + " + h + " da / L";
  return text +
         (metric ? ", with v in N/mm (kN/m) and lengths in mm." : ", in inches, with v in plf and lengths in feet.");
}

bool HasSheathing(const BuildingDesignResults& design, SheathingClass material) {
  return std::ranges::any_of(design.groups, [&](const DesignGroup& group) {
    return !group.cladding && std::ranges::any_of(group.construction.sides, [&](const SheathingSide& side) {
      return side.HasSheathing() && side.sheathing.GetDesignClass() == material;
    });
  });
}

// Explains the slip of materials other than wood panels. The slip is given for the full strength of the material. In
// the four-term formula, it is proportional to the force.
std::string GetOtherMaterialsLegend(const std::vector<DeflectionRow>& rows) {
  std::string text;
  const auto add = [&](const char* name, SheathingClass material, float inches) {
    if (std::ranges::none_of(rows, [=](const DeflectionRow& row) { return row.figures.material == material; })) return;
    const float slip = IsCanada() ? 0.76f : inches;
    AppendToList(text, Format("%s %s %s", name, FormatShortLength(slip, 2), GetLengthUnitLabel(DisplayUnitSystem, 1)));
  };
  add("gypsum board", SheathingClass::Gypsum, 0.03f);
  add("fiberboard", SheathingClass::Fibreboard, 0.07f);
  add("lumber", SheathingClass::Lumber, 0.07f);
  return text.empty()
             ? ""
             : "Nail slip of sheathing other than wood panels, under a force equal to its strength: " + text + ". ";
}

// Returns factors as text, with a reason for each factor. They convert the forces in the table of shear results into
// the forces for which deflections are calculated. Empty if these forces are the same.
std::string GetForceFactor(const BuildingReportInput& input, const ReportPlace& place, Use use, WForceGroup group) {
  const LayoutDesignSettings& settings = input.settings.design;
  const bool wind = group == WForceGroup::Wind;
  if (IsCanada() && wind) {
    const Importance importance = input.structure.site.general.importance;
    return Format(
        " x %.2f (importance factor for service) / %.2f (load factor) / %.2f (importance factor for strength)",
        GetWindImportance(importance, LimitState::Service), settings.windLoadFactor,
        GetWindImportance(importance, LimitState::Ultimate));
  }
  if (IsCanada() || (wind && use == Use::Sharing)) return {};
  if (wind)
    return Format(" x %.3f (square of the ratio of service to design wind speed) / %.2f (load factor)",
                  input.structure.site.wind.GetSpeedRatio(), settings.windLoadFactor);
  const RedundancyFactors& rho = input.design->redundancy;
  const bool raised = std::max(rho(0, place.diaphragm), rho(1, place.diaphragm)) > 1 + DefaultTolerance;
  return Format(raised ? " / %.2f (load factor) / rho (redundancy factor)" : " / %.2f (load factor)",
                settings.seismicLoadFactor);
}

std::string GetForceLegend(const BuildingReportInput& input, const ReportPlace& place, Use use) {
  std::string text;
  const bool both = place.part == ReportPart::Governing;
  for (const WForceGroup group : {WForceGroup::Wind, WForceGroup::Seismic}) {
    const bool seismic = group == WForceGroup::Seismic;
    if (!both && place.IsSeismic() != seismic) continue;
    const std::string factor = GetForceFactor(input, place, use, group);
    const char* of = !both ? "" : seismic ? " of seismic loads" : " of wind";
    const char* shared =
        use == Use::Drift ? ", distributed to the walls of a line by the deflections in this table" : "";
    if (!factor.empty()) text += Format("Forces%s - those of the shear results%s%s. ", of, factor, shared);
  }
  return text;
}

std::string GetServiceNote(float factor) {
  return factor < 1 ? Format(", x %.3g in %s service", factor, IsCanada() ? "wet" : "wet or hot") : "";
}

std::string GetDeflectionLegend(const BuildingReportInput& input, const ReportPlace& place, Use use,
                                const std::vector<DeflectionRow>& rows) {
  const LayoutDesignSettings& settings = input.settings.design;
  const bool canada = IsCanada(), four = HasFourTerms(settings);
  std::string text = GetEquation(settings) +
                     "\nLegend: W Gp - wall group, listed with the materials. Dir - direction of the force. Srf - "
                     "sheathed side; both sides are in one row if they are the same";
  const auto isOtherSide = [](const DeflectionRow& row) { return row.figures.total.empty(); };
  if (four) text += ", and each side then resists half of v";
  if (four && std::ranges::any_of(rows, isOtherSide))
    text +=
        "; different sides have a row each, with their shares of v, and the bending deflection is calculated for the "
        "sum";
  if (!four) text += "; for different sides S - the stronger side alone, W - twice the weaker side";
  text += Format(". v - %s per length of the segment. ",
                 canada ? (place.IsSeismic() ? "factored shear force" : "shear force at service level")
                        : (place.IsSeismic() ? "strength-level shear force" : "shear force"));
  text += GetForceLegend(input, place, use);
  text += canada ? "Ls, Hs - length and height of the segment. " : "b, h - length and height of the segment. ";
  const ServiceStiffness service = GetServiceStiffness(settings);
  const float ofServiceWind = use == Use::Drift ? GetShareOfServiceWind(input.structure.site, settings) : 1;
  text += "A - cross-section area of the studs at an end of the segment. E - modulus of elasticity of the end studs: " +
          ListModuli(*input.design) + GetServiceNote(service.studs) + ". ";
  if (four)
    text += std::string(canada ? "Bv" : "Gvtv") + " - shear stiffness of the panels, listed with the materials" +
            GetServiceNote(service.panels) + ". ";
  else
    text += "Ga - apparent shear stiffness, which includes nail slip and panel shear, under a force equal to " +
            (ofServiceWind < 0.995f ? Format("%.2f x ", ofServiceWind) : std::string()) + "the strength of this side. ";
  text += (canada && !settings.IsO86AtLeast(2014) ? "Vn" : "vs") +
          std::string(" - load per nail along panel edges. en - slip of a nail under the load vs, ");
  text += !canada                       ? "LTRP Table C4.2.3D. "
          : settings.IsO86AtLeast(2014) ? std::string("O86 A.11.7: (0.013 vs / d^2)^2 with the diameter d") +
                                              (IsMetric() ? ". " : ", in N and mm. ")
                                        : "O86 Table A.9.7. ";
  if (!settings.IsDry(LayoutDesignSettings::AtFabrication))
    text += canada ? "The slip is doubled, because the framing is green when it is nailed. "
                   : "The values of the slip are those for green framing. ";
  text += GetOtherMaterialsLegend(rows);
  const auto isUnblocked = [](const DeflectionRow& row) { return (row.figures.marks & BendsAsUnblocked) != 0; };
  if (std::ranges::any_of(rows, isUnblocked))
    text +=
        "For unblocked panels, the bending deflection is calculated with v divided by their factor in the Asp-Cub "
        "column of the shear results. ";
  if (settings.IsO86AtLeast(2019) && canada)
    text += std::string(
                "For walls below other storeys, the bending deflection also includes M Hs^2 / (E A Ls^2). M is the sum "
                "of v Ls Hs of the ") +
            (input.settings.holddowns.addJoistDepth ? "segments above. For each floor above, M also includes the depth "
                                                      "of the floor times v Ls of the segment below this floor. "
                                                    : "segments above. ");
  return text +
         "Hold Defl - deflection from the displacement of the hold-downs: see the column Defl in the table of "
         "hold-down displacements.";
}

// Explains the slip of bolts and nails between hold-down and studs.
std::string GetFastenerLegend(const LayoutDesignSettings& settings) {
  const std::string source = IsCanada() ? "adapted from USA TQR 11.3.6" : "TQR 11.3.6";
  return Format("; slip of bolts: Vf / (%s D^1.5) with Vf in %s (%s); slip of nails: %s",
                IsMetric() ? "369.4" : "270,000", GetForceUnitLabel(DisplayUnitSystem, 1), source,
                !IsCanada()                   ? "LTRP Table C4.2.3D using values for wood structural panels"
                : settings.IsO86AtLeast(2014) ? "O86 A.11.7 = (0.013 Vf / d^2)^2, in N and mm"
                                              : "Table A.9.7 using Vf as the load per nail");
}

// Lists the values that the user has entered in place of calculated ones.
std::string GetOverriddenNote(const HolddownSettings& own) {
  struct Component {
    HolddownSettings::OwnValue HolddownSettings::*value;
    const char* name;
  };
  std::vector<std::string> overridden;
  for (const Component& each :
       {Component{&HolddownSettings::elongation, "elongation"},
        Component{&HolddownSettings::displacement, "displacement"}, Component{&HolddownSettings::slippage, "slippage"},
        Component{&HolddownSettings::shrinkage, "shrinkage"}})
    if (own.*each.value) overridden.push_back(each.name);
  if (overridden.empty()) return {};
  std::string names = JoinTexts(overridden);
  names[0] = static_cast<char>(std::toupper(names[0]));
  return names + (overridden.size() == 1 ? " is overridden by value " : " are overridden by values ") +
         "in the Hold-down settings.";
}

std::string WriteExtraDeformation(const HolddownSettings& own) {
  return own.extraDeformation > 0
             ? FormatShortLength(own.extraDeformation, IsMetric() ? 1 : 3) + (IsMetric() ? " mm" : " in")
             : "additional deformation";
}

std::string GetDisplacementLegend(const BuildingReportInput& input, const ReportPlace& place,
                                  const std::vector<DisplacementRow>& rows) {
  const LayoutDesignSettings& settings = input.settings.design;
  std::string text = "Legend: Tens. force - tension at the end with uplift";
  const bool ofWind = place.part != ReportPart::Seismic, ofSeismic = place.part != ReportPart::Wind;
  if (IsCanada() && ofSeismic)
    text += std::string(ofWind ? ", in earthquakes" : ",") + " the design force of the hold-down";
  text += ". Manuf - displacement of the hold-down from its manufacturer's data, in proportion to the force";
  if (IsUSA() && place.part != ReportPart::Wind)
    text += Format("%s x %.2f, because its capacity is for allowable stress design",
                   place.IsSeismic() ? "" : ", of seismic loads", settings.seismicLoadFactor);
  text += ". Add - elongation of the part of the bolt that the manufacturer's displacement does not include";
  if (IsCanada() && ofSeismic) text += ", in earthquakes under the force without load factors (not shown)";
  text += ". ";
  if (std::ranges::any_of(rows, [](const DisplacementRow& row) { return row.figures.fastenerLoad != "-"; }))
    text += "Vf - load of one fastener between hold-down and studs" +
            std::string(IsCanada() ? ", without load factors" : "") +
            "; da beside it - slip of these fasteners, including oversized bolt holes" + GetFastenerLegend(settings) +
            ". ";
  text += Format(
      "Shrink - the wood dries from %.0f%% to %.0f%% moisture content. For each percent of moisture, the wood shrinks "
      "by 0.2%% of its height, which is listed under Length subject to shrinkage in the %s Information. ",
      100 * settings.moisture[LayoutDesignSettings::AtFabrication],
      100 * settings.moisture[LayoutDesignSettings::InService], GetStoreyWord());
  if (ofWind && !input.design->untilTightened.empty())
    text +=
        "Under wind, the table assumes that the hold-downs are tightened again when the wood is dry, so that nothing "
        "shrinks after that. ";
  text += IsCanada() && !ofSeismic ? "At each end that the service wind lifts" : "At each end that needs a hold-down";
  text +=
      ", the displacement includes all of the shrinkage and of the slack in bolt holes, even for a small force. Where "
      "the dead load prevents uplift, neither shrinkage nor slack is included. If the dead load nearly prevents "
      "uplift, the end of the wall lifts only until the wall deflects as far as the other walls on its line. ";
  text +=
      "Comp. force - compression at the other end. Crush +Extra - crushing of the plate under the compressed studs, "
      "plus the " +
      WriteExtraDeformation(input.settings.holddowns) +
      " from the Hold-down settings. Total da - sum of the displacements in the row. arm - distance between the forces "
      "at both ends. Defl - height of the wall x da / arm. ";
  if (std::ranges::any_of(rows, [](const DisplacementRow& row) { return row.figures.product == "Anchor"; }))
    text += Format(
        "Anchor - there is no hold-down at this end; da is the slip of the nails that resist the uplift; nu - strength "
        "of one nail in %s (O86 A.11.7). ",
        GetForceUnitLabel(DisplayUnitSystem, 1));
  return text + GetOverriddenNote(input.settings.holddowns);
}

// True if the table of hold-downs shows the resistance of the plates under all end studs.
bool ListsPlates(const BuildingReportInput& input) {
  return input.Shows(LoadOption::CombinedHolddowns) && input.Shows(LoadOption::Compression) &&
         std::ranges::none_of(input.design->holddowns, &HolddownResult::StudsGovern);
}

// Adds the capacities to which displacements are proportional, as in: HD7 .115 in at 4.565 kips. Plates are
// listed with the walls to which they belong.
void AddCapacities(const BuildingReportInput& input, const std::vector<DisplacementRow>& rows,
                   DocumentSection& section) {
  std::map<std::string, std::vector<std::string>> products;
  std::map<std::string, std::map<std::string, std::vector<std::string>>> plates;  // walls by plate resistance and level
  const auto add = [](std::map<std::string, std::vector<std::string>>& all, const std::string& value,
                      const std::string& name) {
    if (value.empty()) return;
    std::vector<std::string>& names = all[value];
    if (std::ranges::find(names, name) == names.end()) names.push_back(name);
  };
  for (const DisplacementRow& row : rows) {
    add(products, row.figures.atCapacity, row.figures.product);
    if (!row.figures.bearing.empty()) add(plates[row.figures.bearing], row.place.level, row.place.piece);
  }
  std::string text;
  for (const auto& [value, names] : products) AppendToList(text, JoinTexts(names) + " " + value, "; ");
  const bool hasFloors = input.structure.GetLevelCount() > 1;
  if (!text.empty())
    section.AddText(
        "Displacement of hold-downs at their capacity: " + text + "." +
        (hasFloors ? " Two hold-downs that are connected through a floor have twice the displacement of one." : ""));
  text.clear();
  if (ListsPlates(input) && !plates.empty()) {
    text = "see the column Cap in the table Hold-down Design, in the rows for compression";
    plates.clear();
  }
  for (const auto& [value, levels] : plates) {
    std::vector<std::string> places;
    for (const auto& [level, names] : levels) places.push_back(level + ": " + JoinTexts(names, " "));
    AppendToList(text, value + (plates.size() > 1 ? " (" + JoinTexts(places) + ")" : ""), "; ");
  }
  if (text.empty()) return;
  section.AddText("Resistance of the plate under the end studs: " + text + ". " +
                  (IsMetric()
                       ? "The plate is crushed by 0.5 mm at 73% of its resistance, by 1 mm at 100%, and by 1 mm x "
                         "(force / resistance)^3 above 100%."
                       : "The plate is crushed by 0.02 in. at 73% of its resistance, by 0.04 in. at 100%, and by "
                         "0.04 in. x (force / resistance)^3 above 100%."));
}

// --- sections of the report ---

void WriteDeflections(const BuildingReportInput& input, const ReportPlace& place, Use use, DocumentSection& section) {
  const std::vector<DeflectionRow> rows = GetDeflectionRows(input, place, use);
  if (rows.empty()) return;
  AddMovementTable(section, GetDeflectionColumns(input.settings.design), rows);
  AddForceNote(place, use, section);
  if (place.IsRigid() && place.part == ReportPart::Wind && use == Use::Drift &&
      input.settings.design.DistributesByStiffness())
    section.AddNote(
        "The shear lines share the service-level wind by their stiffness under that wind. So their forces are not in "
        "proportion to those for which the walls are designed.");
  const unsigned marks = GetMarks(rows);
  AddMarkNotes(section, marks, GetTotalMarks());
  AddMarkNotes(section, marks, {GetNailNote()});
  AddUnsettledLines(input, place, use, section);
  section.AddNote(GetDeflectionLegend(input, place, use, rows));
  if (marks & LightStuds) section.AddText("The slip of panel nails" + std::string(LightStudsNote));
  AddGreenFramingNote(input, place, section);
}

}  // namespace

void AddGreenFramingNote(const BuildingReportInput& input, const ReportPlace& place, DocumentSection& section) {
  const LayoutDesignSettings& settings = input.settings.design;
  const bool ofWind = place.part != ReportPart::Seismic, ofSeismic = place.part != ReportPart::Wind;
  const bool ignored = (!ofWind || settings.woodOnlyWind) && (!ofSeismic || settings.woodOnlySeismic);
  if (ignored || settings.IsDry(LayoutDesignSettings::AtFabrication)) return;
  std::string names;
  for (const auto& [material, name] :
       {std::pair(SheathingClass::Gypsum, "gypsum board"), std::pair(SheathingClass::Fibreboard, "fiberboard"),
        std::pair(SheathingClass::Lumber, "lumber sheathing")})
    if (HasSheathing(*input.design, material)) AppendToList(names, name);
  if (!names.empty())
    section.AddText("The framing is green when it is nailed. For green framing, there is no published nail slip of " +
                    names +
                    ". The slip for dry framing was used, so the real deflection may be larger than calculated.");
}

namespace {

void WriteDisplacements(const BuildingReportInput& input, const ReportPlace& place, Use use, DocumentSection& section) {
  const std::vector<DisplacementRow> rows = GetDisplacementRows(input, place, use);
  if (rows.empty()) return;
  AddMovementTable(section, GetDisplacementColumns(), rows);
  AddForceNote(place, use, section);
  const unsigned marks = GetMarks(rows);
  AddMarkNotes(section, marks, GetHolddownNotes());
  section.AddNote(GetDisplacementLegend(input, place, rows));
  if (marks & LightStuds) section.AddText("The slip of nailed hold-downs" + std::string(LightStudsNote));
  AddHolddownSpeciesNote(input, section);
  AddCapacities(input, rows, section);
}

}  // namespace

void WriteDeflection(const BuildingReportInput& input, const ReportPlace& place, DocumentSection& section) {
  WriteDeflections(input, place, GetMainUse(), section);
}
void WriteServiceDeflection(const BuildingReportInput& input, const ReportPlace& place, DocumentSection& section) {
  WriteDeflections(input, place, Use::Drift, section);
}
void WriteHolddownDisplacement(const BuildingReportInput& input, const ReportPlace& place, DocumentSection& section) {
  WriteDisplacements(input, place, GetMainUse(), section);
}
void WriteServiceHolddownDisplacement(const BuildingReportInput& input, const ReportPlace& place,
                                      DocumentSection& section) {
  WriteDisplacements(input, place, Use::Drift, section);
}

// --- tables of comma-separated values ---

namespace {

// Writes the deflections of the main tables and, in the US, those under the serviceability wind.
template <class Write>
void WriteEachUse(const BuildingReportInput& input, const ReportPlace& place, const Write& write) {
  write(GetMainUse(), IsUsWind(place) ? "MWFRS " : "");
  if (IsUsWind(place) && input.settings.design.checkWindDrift) write(Use::Drift, "Serviceability ");
}
template <class Row>
std::vector<CsvColumn<Row>> GetPlaceColumns() {
  return {{"Level", [](const Row& row) { return row.place.level; }},
          {" Line", [](const Row& row) { return row.place.line; }},
          {" Wall", [](const Row& row) { return ReplaceAll(row.place.piece, ",", "|"); }},
          {" Force Direction", [](const Row& row) { return row.place.arrow; }}};
}

std::vector<CsvColumn<DeflectionRow>> GetDeflectionCsvColumns(const LayoutDesignSettings& settings) {
  using F = DeflectionRow::Figures;
  const bool four = HasFourTerms(settings), canada = IsCanada();
  const auto ofSide = [](std::string F::*value) {
    return [=](const DeflectionRow& row) { return row.figures.*value; };
  };
  const auto ofPiece = [](std::string F::*value) {  // only the first row of a segment has these values
    return [=](const DeflectionRow& row) { return row.figures.total.empty() ? "-" : row.figures.*value; };
  };
  std::vector<CsvColumn<DeflectionRow>> columns = GetPlaceColumns<DeflectionRow>();
  columns.insert(columns.end(), {{" Srf", ofSide(&F::surface)},
                                 {" Wall Group", [](const DeflectionRow& row) { return row.place.group; }},
                                 {" v", ofSide(&F::unitShear)},
                                 {canada ? "L" : "b", ofPiece(&F::length)},
                                 {canada ? " H" : " h", ofPiece(&F::height)},
                                 {" Bending A", ofPiece(&F::area)},
                                 {" Bending Defl", ofPiece(&F::bending)},
                                 {four ? "Shear Defl" : "Ga", ofSide(four ? &F::shear : &F::stiffness)},
                                 {canada ? " Nail Slip vs" : " Nail Slip Vn", ofSide(&F::nailLoad)},
                                 {" Nail Slip en", ofSide(&F::nailSlip)},
                                 {four ? " Nail Slip Defl" : " Shear Defl", ofSide(four ? &F::slip : &F::shear)},
                                 {"Hold Defl", ofPiece(&F::holddown)},
                                 {" Total Defl", [](const DeflectionRow& row) {
                                    const F& own = row.figures;
                                    return own.total.empty() ? "-" : own.total + GetSigns(own.marks, GetTotalMarks());
                                  }}});
  return columns;
}

std::vector<CsvColumn<DisplacementRow>> GetDisplacementCsvColumns() {
  using F = DisplacementRow::Figures;
  std::vector<CsvColumn<DisplacementRow>> columns = GetPlaceColumns<DisplacementRow>();
  const auto add = [&](const char* heading, std::string F::*value) {
    columns.push_back({heading, [=](const DisplacementRow& row) { return row.figures.*value; }});
  };
  add(" Hold Down", &F::product);
  add(" Uplift Force", &F::tension);
  add(" Manuf", &F::device);
  add(" Add", &F::rod);
  add("Elong / Disp da", &F::lift);
  add(" Slippage Pf", &F::fastenerLoad);
  add(" Slippage da", &F::slip);
  add(" Shrink da", &F::shrinkage);
  add(" Crush + Extra", &F::crushing);
  add(" Total da", &F::total);
  add(" Hold Defl", &F::deflection);
  return columns;
}

}  // namespace

void WriteDeflectionCsv(const BuildingReportInput& input, const ReportPlace& place, std::string& text) {
  const std::vector<CsvColumn<DeflectionRow>> columns = GetDeflectionCsvColumns(input.settings.design);
  WriteEachUse(input, place, [&](Use use, const std::string& name) {
    AddCsvTable(text, name + "Deflection " + GetCsvQualifier(place), columns, GetDeflectionRows(input, place, use));
  });
}

void WriteHolddownDisplacementCsv(const BuildingReportInput& input, const ReportPlace& place, std::string& text) {
  WriteEachUse(input, place, [&](Use use, const std::string& name) {
    AddCsvTable(text, "Hold-Down Displacement (" + name + GetCsvQualifier(place).substr(1), GetDisplacementCsvColumns(),
                GetDisplacementRows(input, place, use));
  });
}
