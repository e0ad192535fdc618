#include "layoutapp/report/ReportSections.h"

#include "common/edition/Program.h"

namespace {

using Input = BuildingReportInput;
using Place = ReportPlace;
using enum ReportPart;

bool Always(const Input&, const Place&) {
  return true;
}
template <ReportSwitch section>
bool IsOn(const Input& input, const Place&) {
  return input.Shows(section);
}
template <LoadOption... options>
bool AreOn(const Input& input, const Place&) {
  return (input.Shows(options) && ...);
}
template <ReportSwitch section>
bool IsOnAgainstQuakes(const Input& input, const Place& place) {
  return place.IsSeismic() && input.Shows(section);
}
template <LoadOption option>
bool HasHolddowns(const Input& input, const Place& place) {
  return input.features.holddowns && AreOn<option>(input, place);
}
// True if the program offers tie-down rods, or if the building has rods from another
// program. The design uses such rods, too.
bool HasRods(const Input& input, const Place&) {
  return input.features.tiedowns || !input.structure.tiedownRuns.empty();
}
bool IsPavrel(const Input&, const Place&) {
  return ::IsPavrel();
}
bool IsStrutwell(const Input&, const Place&) {
  return IsForBracedWalls();
}
// True if the user wants to see the design settings. The Canadian rules for braced walls have none.
bool HasDesignSettings(const Input& input, const Place& place) {
  return IsOn<ReportSwitch::DesignSettings>(input, place) && !(IsCanada() && IsStrutwell(input, place));
}
bool HasGypsumShare(const Input&, const Place& place) {
  return IsCanada() && place.IsSeismic();
}
// US: true if the report shows the drift under wind, and therefore also the service wind by which drift is judged.
// Service wind deflects a building less than the loads that its walls are designed for.
bool HasServiceWind(const Input& input, const Place& place) {
  return IsUSA() && place.part == Wind && input.settings.design.checkWindDrift && input.Shows(ReportSwitch::WindDrift);
}
bool ShowsDrift(const Input& input, const Place& place) {
  return input.Shows(place.IsSeismic() ? ReportSwitch::SeismicDrift : ReportSwitch::WindDrift);
}

constexpr SectionRow Sections[] = {
    {Project, "", {}, IsPavrel, WriteProgramAndFile},
    {Project, "Company and Project", {26}, Always, WriteCompanyAndProject},
    {Project,
     "Result of the Design",
     {},
     [](const Input& input, const Place&) { return input.design != nullptr; },
     WriteOutcome},
    {Project,
     "State of the Loads",
     {},
     [](const Input& input, const Place&) { return input.design == nullptr; },
     WriteStateOfLoads},
    {Project, "Design Settings", {3}, HasDesignSettings, WriteDesignSettings},
    {Project, "Site Information", {4}, IsOn<ReportSwitch::Site>, WriteSite},

    {Structure, "%W Information", {1}, IsOn<ReportSwitch::Storeys>, WriteStoreys},
    {Structure, "Blocks and Roof Panels", {2}, IsOn<ReportSwitch::Blocks>, WriteBlocks, "ROOF DIMENSIONS"},
    {Structure, "Sheathing Materials by Wall Group", {5}, IsOn<ReportSwitch::Materials>, WriteSheathing},
    {Structure, "Framing Materials by Wall Group", {}, IsOn<ReportSwitch::Materials>, WriteFraming},
    {Structure, "Tie-down Rods", {62}, HasRods, WriteRodRuns},
    {Structure,
     "Shear Lines, Walls and Openings",
     {6},
     IsOn<ReportSwitch::ShearLines>,
     WriteShearLines,
     "BRACED WALL BAND DIMENSIONS"},

    {Loads, "Wind Pressures", {}, IsPavrel, WriteWindPressures},
    {Loads, "Wind Loads", {7}, AreOn<LoadOption::OnFaces>, WriteWindLoads},
    {Loads, "Wind Forces on Shear Lines", {8}, AreOn<LoadOption::OnLines>, WriteWindLineForces},
    {Loads, "Wind Pressures on Cladding", {9}, AreOn<LoadOption::Cladding>, WriteCladdingPressures},
    {Loads, "Dead Loads on Shear Lines", {14}, AreOn<LoadOption::Dead>, WriteDeadLineLoads},
    {Loads, "Wind Uplift on Shear Lines", {10}, AreOn<LoadOption::Uplift>, WriteUpliftLineLoads},
    {Loads, "Building Masses", {11}, AreOn<LoadOption::Masses>, WriteBuildingMasses},
    {Loads, "Seismic Information", {24}, IsPavrel, WriteGeneratedForces},
    {Loads, "Seismic Loads", {12}, AreOn<LoadOption::Seismic, LoadOption::OnFaces>, WriteSeismicLoads},
    {Loads, "Seismic Forces on Shear Lines", {13}, AreOn<LoadOption::OnLines>, WriteSeismicLineForces},

    {Summary, "Design Summary", {51}, Always, WriteDesignSummary},
    {Structure, "Braced Wall Bands", {}, IsStrutwell, WriteBracedWallBands},
    {Cladding, "Wind on Sheathing and Nails", {19}, IsOn<ReportSwitch::Cladding>, WriteCladdingDesign},

    {Wind,
     "Seismic Information",
     {0, 0, 24, 25},
     IsOnAgainstQuakes<ReportSwitch::ShearResults>,
     WriteSeismicInformation},
    {Wind,
     "Structural Irregularities",
     {0, 0, 27, 28},
     [](const Input& input, const Place& place) {
       return IsCanada() && IsOnAgainstQuakes<ReportSwitch::ShearResults>(input, place);
     },
     WriteIrregularities},
    {Wind, "Shear Results", {16, 17, 20, 22}, IsOn<ReportSwitch::ShearResults>, WriteShearResults},
    {Wind, "Share of Gypsum Board", {0, 0, 31, 32}, HasGypsumShare, WriteGypsumShare},
    {Wind, "Hold-down Design", {43, 44, 45, 46}, HasHolddowns<LoadOption::CombinedHolddowns>, WriteHolddowns},
    {Wind, "Tie-down Rod Design", {63, 64, 65, 66}, HasRods, WriteRods},
    {Wind, "Drag Strut Forces", {47, 48, 49, 50}, AreOn<LoadOption::DragStruts>, WriteDragStruts},
    {Wind, "Deflection of Shear Walls", {33, 34, 35, 36}, IsOn<ReportSwitch::Deflection>, WriteDeflection},
    {Wind,
     "Deflection of Shear Walls under Service Wind",
     {55, 59},
     [](const Input& input, const Place& place) {
       return HasServiceWind(input, place) && input.Shows(ReportSwitch::Deflection);
     },
     WriteServiceDeflection},
    {Wind,
     "Hold-down Displacement",
     {37, 38, 39, 40},
     [](const Input& input, const Place& place) {
       return input.features.holddowns && IsOn<ReportSwitch::HolddownDisplacement>(input, place);
     },
     WriteHolddownDisplacement},
    {Wind,
     "Hold-down Displacement under Service Wind",
     {57, 61},
     [](const Input& input, const Place& place) {
       return HasServiceWind(input, place) && input.Shows(ReportSwitch::HolddownDisplacement);
     },
     WriteServiceHolddownDisplacement},
    {Wind, "%W Drift", {52, 53, 41, 42}, ShowsDrift, WriteStoreyDrift},
};

}  // namespace

std::span<const SectionRow> GetReportSections() {
  return Sections;
}
