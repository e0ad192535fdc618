#include "connection/module/plates/IPlate.h"

#include <algorithm>
#include <numeric>

#include "connection/module/host/JointReport.h"
#include "connection/module/host/ModuleNumbers.h"

namespace {

namespace PlateText {
enum : int {
  SidePlates = 77,
  FacePlates = 78,
  BearingPlate = 1041,
  NetRatio,
  NetAreaFailure,
  TensionFailure,
  ShearFailure,
  BendingFailure = 1056,
  AtTopFastener = 1284,
};
}

// The factors on the strengths Fy (yielding) and Fu (rupture) of the steel. US: for allowable
// stresses. Canada: S16 13.2(a) and 13.4.5.
struct SteelFactors {
  float tensionYield, tensionRupture, shearYield, shearRupture;
};
constexpr SteelFactors USFactors{0.6f, 0.5f, 1 / 1.5f, 0.5f}, CSAFactors{0.9f, 0.75f, 0.9f, 0.75f};
// Canada: the share of a plate's section that must be left between the holes. The holes may remove a quarter of the
// section. The share is a little below 0.75 to allow for rounding.
constexpr float LeastNetRatio = 0.74999f;

}  // namespace

void IPlate::SetSize(float newLength, float newWidth, float newThickness) {
  length = newLength;
  width = newWidth;
  thickness = newThickness;
}

void IPlate::SetSizeAround(float rowLength, float rowSpread, float newThickness) {
  const float upright = GetEdgeDistance(PlateEdge::Bottom) + GetEdgeDistance(PlateEdge::Top);
  const float level = GetEdgeDistance(PlateEdge::Inner) + GetEdgeDistance(PlateEdge::Outer);
  const bool isFace = role == PlateRole::Face;
  SetSize(rowLength + (isFace ? upright : level), rowSpread + (isFace ? level : upright), newThickness);
}

void IPlate::Grow(PlateEdge edge, float distance) {
  SetEdgeDistance(edge, GetEdgeDistance(edge) + distance);
  const bool upright = edge == PlateEdge::Top || edge == PlateEdge::Bottom;
  (upright == (role == PlateRole::Face) ? length : width) += distance;
}

float IPlate::GetGrossArea(PlateSection section) const {
  return (section == PlateSection::Transverse ? width : length) * thickness;
}

void IPlate::ComputeResistances(const ModuleSettings& settings, const IMember&) {
  const SteelFactors& factors = settings.IsUS() ? USFactors : CSAFactors;
  tensionResistance = std::min(factors.tensionYield * steel.Fy * GetGrossArea(PlateSection::Transverse),
                               factors.tensionRupture * steel.Fu * GetNetArea(PlateSection::Transverse)) /
                      1000;
  float ruptureArea = weldLength * weldSize;
  if (role == PlateRole::Face) ruptureArea = std::min(ruptureArea, GetNetArea(PlateSection::Longitudinal));
  shearResistance =
      0.6f *
      std::min(factors.shearYield * steel.Fy * thickness * weldLength, factors.shearRupture * steel.Fu * ruptureArea) /
      1000;
  if (role != PlateRole::Face) return;
  const std::vector<float> held = GetHeldWeldParts();
  bendingResistance = GetBendingResistance(settings, GetHeldWeldLength());
  bendingResistanceAtTopFastener = held.empty() ? 0 : GetBendingResistance(settings, held.back());
}

std::vector<float> IPlate::GetHeightsNextToWeld() const {
  const float toWeld = GetEdgeDistance(PlateEdge::Inner), reach = toWeld + ModuleTolerance;
  std::vector<float> heights;
  for (const PlatePoint& p : GetFastenerLayout().centres)
    if (p.x < reach && p.y > weldBottom - reach && p.y < weldBottom + weldLength + reach) heights.push_back(p.y);
  return heights;
}

float IPlate::GetMiddleHeight() const {
  const std::vector<PlatePoint> centres = GetFastenerLayout().centres;
  if (centres.empty()) return 0;
  const auto [lowest, highest] = std::ranges::minmax(centres, {}, &PlatePoint::y);
  return (lowest.y + highest.y) / 2;
}

float IPlate::GetTurningMoment() const {
  const std::vector<PlatePoint> centres = GetFastenerLayout().centres;
  float fromWeld = 0;
  for (const PlatePoint& fastener : centres) fromWeld += fastener.x / static_cast<float>(centres.size());
  return forces.tension * fromWeld;
}

// Each fastener next to the weld resists the pull on a part of the weld's length. Returns these lengths. The force is
// assumed to spread at 45 degrees in the plate. So a part extends up and down from the fastener by as much as the
// fastener's distance from the weld, but no further than halfway to the next fastener.
std::vector<float> IPlate::GetHeldWeldParts() const {
  const float toWeld = GetEdgeDistance(PlateEdge::Inner);
  const std::vector<float> heights = GetHeightsNextToWeld();
  std::vector<float> parts;
  for (size_t i = 0; i < heights.size(); ++i) {
    float from = std::max(weldBottom, heights[i] - toWeld), to = std::min(weldBottom + weldLength, heights[i] + toWeld);
    if (i > 0) from = std::max(from, (heights[i - 1] + heights[i]) / 2);
    if (i + 1 < heights.size()) to = std::min(to, (heights[i] + heights[i + 1]) / 2);
    parts.push_back(std::max(0.0f, to - from));
  }
  return parts;
}

float IPlate::GetHeldWeldLength() const {
  const std::vector<float> parts = GetHeldWeldParts();
  return std::accumulate(parts.begin(), parts.end(), 0.0f);
}

// Returns the resistance of a face plate in bending, in kN. The side plate pulls at the weld, while the heads of the
// nearest row of fasteners hold the face plate on the wood. The plate is allowed to yield in bending at the weld, but
// not at the fasteners too, since it would then pry them out.
float IPlate::GetBendingResistance(const ModuleSettings& settings, float heldLength) const {
  const float span = GetEdgeDistance(PlateEdge::Inner) - GetFastenerLayout().diameter / 2;
  return settings.steelBendingFactor * steel.Fy * heldLength * thickness * thickness / (4 * span) / 1000;
}

bool IPlate::HasForces() const {
  return !IsNil(forces.tension) || !IsNil(forces.shear);
}

PlateBending IPlate::GetBending(const FacePull& pulled) const {
  const PlateBending whole{std::max(std::abs(forces.normal), pulled.onPlate), bendingResistance};
  const PlateBending atTop{pulled.onFasteners.GetGreatest(), bendingResistanceAtTopFastener, true};
  return atTop.force * whole.resistance > whole.force * atTop.resistance * (1 + ModuleTolerance) ? atTop : whole;
}

PlateCheck IPlate::CheckStrength(const ModuleSettings& settings) const {
  const float tolerance = settings.GetTolerance(JointQuantity::Force);
  const auto fails = [&](float force, float resistance) { return !(resistance >= std::abs(force) - tolerance); };
  PlateCheck check;
  if (!IsNil(forces.tension)) {
    check.netRatio = GetNetArea(PlateSection::Transverse) / GetGrossArea(PlateSection::Transverse);
    check.netAreaFails = !settings.IsUS() && check.netRatio < LeastNetRatio;
    check.tensionFails = !check.netAreaFails && fails(forces.tension, tensionResistance);
  }
  check.shearFails = !IsNil(forces.shear) && fails(forces.shear, shearResistance);
  const PlateBending bending = GetBending();
  check.bendingFails = !IsNil(bending.force) && fails(bending.force, bending.resistance);
  return check;
}

void IPlate::WriteStrength(JointReport& report, int indent) const {
  const PlateCheck check = CheckStrength(report.settings);
  const bool figures = report.options.steelDesign;
  if (figures && check.netRatio < 1 - ModuleTolerance)
    report.Line(indent, PlateText::NetRatio, Format("%.3f", check.netRatio));
  if (check.netAreaFails)
    report.Line(indent, PlateText::NetAreaFailure);
  else if ((figures && !IsNil(forces.tension)) || check.tensionFails)
    report.Line(indent, CodeTexts::PlateTension, report.Force(forces.tension), report.Force(tensionResistance));
  if (check.tensionFails) report.Line(indent + 3, PlateText::TensionFailure);
  if ((figures && !IsNil(forces.shear)) || check.shearFails)
    report.Line(indent, CodeTexts::PlateShear, report.Force(forces.shear), report.Force(shearResistance));
  if (check.shearFails) report.Line(indent + 3, PlateText::ShearFailure);
  const PlateBending bending = GetBending();
  if ((figures && !IsNil(bending.force)) || check.bendingFails) {
    report.Line(indent, CodeTexts::PlateBending, report.Force(bending.force), report.Force(bending.resistance));
    if (bending.atTopFastener) report.Line(indent + 3, PlateText::AtTopFastener);
  }
  if (check.bendingFails) report.Line(indent + 3, PlateText::BendingFailure);
}

void IPlate::CompareStrength(JointReport& report) const {
  if (!report.judgesSteel) return;
  if (!IsNil(forces.tension)) report.Compare(JointCheck::PlateTension, forces.tension, tensionResistance);
  if (!IsNil(forces.shear)) report.Compare(JointCheck::PlateShear, forces.shear, shearResistance);
  if (const PlateBending bending = GetBending(); !IsNil(bending.force))
    report.Compare(JointCheck::PlateBending, bending.force, bending.resistance);
  if (pull.atFoot > 0)
    report.Compare(pull.pressesAtTop ? JointCheck::PlateTop : JointCheck::PlateFoot, pull.GetFootRatio());
}

void IPlate::WriteSizeLine(JointReport& report, int count) const {
  constexpr int TextByRole[] = {PlateText::FacePlates, PlateText::SidePlates, PlateText::BearingPlate};
  const PlateAmount shown = PlateAmount{GetArea(), GetWeight()}.In(report.settings.formats.units);
  report.Line(6, TextByRole[static_cast<int>(role)], count, report.Length(length, JointQuantity::PlateSize),
              report.Length(width, JointQuantity::PlateSize), report.Length(thickness, JointQuantity::PlateThickness),
              shown.area, shown.weight);
}

std::vector<PlatePoint> IPlate::PlaceRows(int rows, int perRow, float rowSpacing, float spacingInRow) const {
  const PlatePoint first{GetEdgeDistance(PlateEdge::Inner), GetEdgeDistance(PlateEdge::Bottom)};
  std::vector<PlatePoint> centres;
  for (int row = 0; row < rows; ++row)
    for (int place = 0; place < perRow; ++place) {
      const float across = row * rowSpacing, along = place * spacingInRow;
      centres.push_back(role == PlateRole::Face ? PlatePoint{first.x + across, first.y + along}
                                                : PlatePoint{first.x + along, first.y + across});
    }
  return centres;
}
