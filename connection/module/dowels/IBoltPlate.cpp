#include "connection/module/dowels/IBoltPlate.h"

#include <algorithm>
#include <numbers>

#include "common/units/UnitConversion.h"
#include "connection/module/dowels/DowelDistances.h"
#include "connection/module/dowels/DowelTexts.h"
#include "connection/module/dowels/LagScrew.h"
#include "connection/module/host/JointReport.h"
#include "connection/module/plates/IBearingPlate.h"
#include "connection/module/topology/IBeamToBeamSloped.h"

namespace {

constexpr int Indent = 9, Step = 3;
constexpr float Omega = 2;
// Strengths of A307 bolts in ksi, in tension and in shear. Long bolts have less shear strength, but at least
// `LeastFnv`: 0.45 times 36 ksi, the yield strength of mild steel.
constexpr float Fnt = 45, Fnv = 27, LeastFnv = 0.45f * 36;

// Returns the force in kN at which the stress in the fastener is 1 ksi.
float GetForcePerKsi(float D, bool isLagScrew) {
  const float d = isLagScrew ? GetDowelDimensions(D).rootDiameter : D;
  return PsiToMegapascals(std::numbers::pi_v<float> * d * d / 4);
}

const std::string& GetTitle(bool lagScrew) {
  return ModuleText(lagScrew ? DowelText::LagScrewTitle : DowelText::BoltTitle);
}

}  // namespace

FastenerSteelResistance GetFastenerResistance(float D, bool isLagScrew, float gripLength, float shear,
                                              const ModuleSettings& settings) {
  const float kilonewtonsPerKsi = GetForcePerKsi(D, isLagScrew);
  const float Fv =
      isLagScrew ? settings.lagScrewFv : std::clamp(Fnv * (1 - (gripLength - 5 * D) / 2 * 0.01f), LeastFnv, Fnv);
  const float fv = shear / kilonewtonsPerKsi;
  // Tension strength of a bolt that also carries shear, AISC J3.7.
  const float FntWithShear = std::clamp(1.3f * Fnt - Omega * Fnt / Fnv * fv, 0.0f, Fnt);
  return {.tension = (isLagScrew ? settings.lagScrewFt : Fnt / Omega) * kilonewtonsPerKsi,
          .shear = Fv / Omega * kilonewtonsPerKsi,
          .tensionWithShear = FntWithShear / Omega * kilonewtonsPerKsi};
}

float FastenerSteelResistance::GetRatio(float shearLoad, float tensionLoad) const {
  const float ratio = shearLoad / shear;
  return tensionLoad > 0 ? std::max({ratio, tensionLoad / tension, tensionLoad / tensionWithShear}) : ratio;
}

void IBoltPlate::SetLayout(const DowelLayout& fasteners) {
  layout = fasteners;
  SetSizeAround(layout.GetRowLength(), layout.GetRowSpread(), layout.thickness);
}

float IBoltPlate::GetMaxWasherSize() const {
  constexpr float Largest = 305;
  return std::min(
      {Largest, layout.perRow > 1 ? layout.spacing : Largest, layout.rows > 1 ? layout.rowSpacing : Largest});
}

float IBoltPlate::GetNetArea(PlateSection section) const {
  const int holes = section == PlateSection::Transverse ? layout.rows : layout.perRow;
  return GetGrossArea(section) - static_cast<float>(holes) * GetHoleDiameter(layout.diameter) * thickness;
}

// Returns the tension on one fastener. If the tension acts at one edge of the plate, only the row
// of fasteners next to that edge resists it.
float IBoltPlate::GetTensionPerFastener() const {
  return std::max(pull.onFasteners.GetGreatest(),
                  std::abs(forces.normal) / static_cast<float>(std::max(CountNextToWeld(), 1)));
}

// Returns the bearing strength at a hole, or the tear-out strength towards the next hole or the
// plate's end if that is less. AISC J3.10.
float IBoltPlate::GetBoltBearingStrength() const {
  const float hole = GetHoleDiameter(layout.diameter);
  float clear = GetEdgeDistance(GetLoadedEdge()) - hole / 2;
  if (layout.perRow > 1) clear = std::min(clear, layout.spacing - hole);
  return std::min(2.4f * layout.diameter, 1.2f * clear) * thickness * steel.Fu / Omega / 1000;
}

void IBoltPlate::ComputeResistances(const ModuleSettings& settings, const IMember& member) {
  IPlate::ComputeResistances(settings, member);
  woodThickness = member.breadth;
  const DowelDimensions& size = GetDowelDimensions(layout.diameter);
  washer.reset();
  if (hasWashers)
    washer = DesignWasher({.boltDiameter = layout.diameter,
                           .holeDiameter = GetHoleDiameter(layout.diameter),
                           .headSize = size.headSize,
                           .load = GetTensionPerFastener(),
                           .maxSize = GetMaxWasherSize(),
                           .bearingStrength = GetWoodBearingStrength(member, forces.normalDuration, settings),
                           .Fy = steel.Fy,
                           .forShearPlate = holdsShearPlates,
                           .roomAtEdge = 2 * woodEdgeDistance,
                           .seatMomentOnly = IsNil(forces.normal)},
                          settings);
  // If the bolts need larger washers than there is room for, one backing plate replaces the washers. We
  // assume that it is as thick as the face plate.
  const float grip = gripLength + (washer && !washer->adequate ? thickness : 0);
  const float shear = std::abs(forces.tension) / static_cast<float>(std::max(GetBoltCount(), 1));
  fastenerResistance = GetFastenerResistance(layout.diameter, isLagScrew, grip, shear, settings);
  fastenerResistance.bearing = GetBoltBearingStrength();
}

FastenerLayout IBoltPlate::GetFastenerLayout() const {
  const DowelDimensions& size = GetDowelDimensions(layout.diameter);
  const bool showsWashers = washer && washer->adequate;
  return {.shape = isLagScrew ? FastenerShape::LagScrew : FastenerShape::Bolt,
          .centres = PlaceRows(layout.rows, layout.perRow, layout.rowSpacing, layout.spacing),
          .diameter = layout.diameter,
          .headSize = size.headSize,
          .length = layout.screwLength,
          .tipLength = isLagScrew ? size.tipLength : 0,
          .washerSize = showsWashers ? washer->size : 0,
          .washerThickness = showsWashers ? washer->thickness : 0,
          .backingPlate = washer && !washer->adequate};
}

std::vector<IBoltPlate::SteelCheck> IBoltPlate::CheckFasteners(const ModuleSettings& settings) const {
  using namespace DowelText;
  std::vector<SteelCheck> checks;
  const auto check = [&](float load, float resistance, int line, int failure, int name) {
    const bool fails = resistance < load - settings.GetTolerance(JointQuantity::Force);
    if (!IsNil(load)) checks.push_back({load, resistance, line, failure, name, fails});
  };
  const float count = static_cast<float>(std::max(GetBoltCount(), 1));
  const float V = std::abs(forces.tension) / count, T = GetTensionPerFastener();
  const FastenerSteelResistance& r = fastenerResistance;
  check(T, r.tension, TensionPerFastener, FailedInTension, Tension);
  check(V, r.shear, ShearPerFastener, FailedInShear, Shear);
  if (!IsNil(V)) check(T, r.tensionWithShear, TensionWithShearPerFastener, FailedInTensionAndShear, 0);
  check(V, r.bearing, BearingPerFastener, FailedInBearing, Bearing);
  return checks;
}

bool IBoltPlate::AreFastenersAdequate(const ModuleSettings& settings) const {
  return GetBoltCount() > 0 && std::ranges::none_of(CheckFasteners(settings), &SteelCheck::fails);
}

void IBoltPlate::WriteSteelChecks(JointReport& report, int indent) const {
  const std::vector<SteelCheck> checks = CheckFasteners(report.settings);
  if (!report.judgesSteel || (checks.empty() && !washer)) return;
  report.Line(indent, DowelText::SteelChecks);
  std::string names;
  for (const SteelCheck& check : checks) {
    report.Compare(JointCheck::FastenerSteel, check.load, check.resistance);
    if (check.name != 0) names += (names.empty() ? "" : ModuleText(DowelText::And)) + ModuleText(check.name);
    if (report.options.steelDesign)
      report.Line(indent + Step, check.line, ModuleText(isLagScrew ? DowelText::LagScrew : DowelText::Bolt),
                  report.Force(check.load), report.Force(check.resistance));
    if (check.fails) report.Line(indent + 2 * Step, check.failure);
  }
  if (!report.options.steelDesign && !checks.empty() && AreFastenersAdequate(report.settings))
    report.Line(indent + Step, DowelText::SteelChecked, GetTitle(isLagScrew), names);
  if (washer) washer->WriteReport(report, indent + Step);
}

void IBoltPlate::WriteMaterial(JointReport& report) const {
  if (!isLagScrew)
    return report.Line(Indent, report.IsMetric() ? DowelText::BoltSteelMetric : DowelText::BoltSteelImperial);
  constexpr float Fu = 60000;
  const auto stress = [&](float psi) { return Format("%.0f", report.IsMetric() ? PsiToMegapascals(psi) : psi); };
  const char* unit = report.IsMetric() ? "MPa" : "psi";
  report.Line(Indent, DowelText::LagScrewSteel, stress(GetLagBendingYield(layout.diameter)), unit, stress(Fu), unit,
              stress(1000 * report.settings.lagScrewFt), unit, stress(1000 * report.settings.lagScrewFv), unit);
  report.Line(Indent, DowelText::LeadHoles);
}

// Writes the diameter and length of the fasteners. They are also written in inches if the report is metric,
// since fasteners are sold by sizes in inches.
void IBoltPlate::WriteSizes(JointReport& report) const {
  const ConnectorFormats inches = report.settings.formats.In(Imperial);
  const std::string diameter = inches.Length(layout.diameter, JointQuantity::Diameter);
  if (report.IsMetric())
    report.Line(Indent, DowelText::DiameterInBothUnits, GetTitle(isLagScrew), diameter,
                report.Length(layout.diameter, JointQuantity::Diameter));
  else
    report.Line(Indent, DowelText::Diameter, GetTitle(isLagScrew), diameter);
  if (isLagScrew)
    report.Line(Indent, DowelText::LagScrewLength, inches.Length(layout.screwLength, JointQuantity::Diameter));
  if (washer && washer->adequate) washer->WriteSizeLine(report, Indent);
}

void IBoltPlate::WritePattern(JointReport& report) const {
  const int groups = role == PlateRole::Face ? IBeamToBeamSloped::FacePlateCount : 1;
  const std::string& title = GetTitle(isLagScrew);
  const int total = GetBoltCount() * groups;
  const auto plural = [](int count) { return count == 1 ? "" : "s"; };
  report.Line(Indent, DowelText::Count, layout.rows, plural(layout.rows), layout.perRow, title, plural(layout.perRow),
              total, title, plural(total));
  groups > 1 ? report.Line(0, DowelText::InTotal) : report.NewLine();
  if (layout.rows > 1)
    report.Line(Indent, isLagScrew ? DowelText::LagScrewRowSpacing : DowelText::BoltRowSpacing,
                report.Length(layout.rowSpacing, JointQuantity::Spacing));
  if (layout.perRow > 1)
    report.Line(Indent, DowelText::SpacingInRow, title, report.Length(layout.spacing, JointQuantity::Spacing));
}

// True if the report has to say how much of the wood may bear on the thread of a bolt. TQR 12.3.7.2 permits at most a
// quarter of its thickness, which matters in wood of up to 3.5 in. Bolts through shear plates don't bear on the wood.
bool IBoltPlate::HasThreadInWood() const {
  constexpr float ThickestWood = 3.5f * Inch, Rounding = 0.5f;
  return !isLagScrew && !holdsShearPlates && GetBoltCount() > 0 && woodThickness <= ThickestWood + Rounding;
}

void IBoltPlate::WriteReport(JointReport& report) const {
  WriteMaterial(report);
  WriteSizes(report);
  WritePattern(report);
  if (HasThreadInWood()) report.Line(Indent, DowelText::LeastThread);
  WriteSteelChecks(report, Indent);
}
