#include "connection/module/topology/Hanger.h"

#include <algorithm>

#include "common/connections/CLoad.h"
#include "connection/module/host/JointReport.h"
#include "connection/module/host/ModuleNumbers.h"

namespace {

namespace HangerText {
enum : int {
  PlatesMetric = 29,
  Totals = 79,
  SidePlate = 128,
  Galvanized = 221,
  FacePlate = 315,
  PlatesImperial = 328,
  SteelChecks = 485,
  WeldTooShort = 498,
  Bearing = 505,
  Side = 507,
  SeatOverhangs = 1053,
  Foot = 1057,
  FootFails,
  WeldBends,
  SteelNotDesigned = 1285,
  Top = 1305,
  TopFails,
  ShowWeldSizes = 1308,
};
constexpr CodeText FacePlates{129, 4}, SidePlates{102, 651};
}  // namespace HangerText

// Canada: holes may remove at most a quarter of the width of a plate. Returns how much the plate must grow at each of
// its two long edges for that; 0 if it is wide enough.
float GetNetAreaGrowth(const IPlate& plate) {
  constexpr float MostRemoved = 0.25f;
  const float removed = 1 - plate.GetNetArea(PlateSection::Transverse) / plate.GetGrossArea(PlateSection::Transverse);
  return std::max(0.0f, (removed / MostRemoved - 1) * plate.width / 2);
}

}  // namespace

PlateHanger::PlateHanger(const IBeamToBeamSloped& joint, IPlate& face, IPlate& side, float plateOffset,
                         float maxSideLength, bool longWeld)
    : joint(joint), face(face), side(side), plateOffset(plateOffset) {
  bearing.Design(joint.purlin, side, joint.settings);
  bearing.TakeStockThickness(joint.settings);
  FitSidePlatesToSeat(maxSideLength);
  if (joint.seat.length > 0) this->joint.seat = bearing;
  FinishPlateGeometry(longWeld || joint.HasPullout());
}

float PlateHanger::GetLengthToHoldSeat() const {
  return joint.settings.GetCodeFormats().RoundUp(bearing.length, JointQuantity::PlateSize);
}

// Makes the side plates as long as the seat. The thickness of the seat is designed for a span between the side plates,
// so they have to support its whole length.
void PlateHanger::FitSidePlatesToSeat(float maxLength) {
  if (bearing.length <= side.length) return;
  const float needed = GetLengthToHoldSeat();
  seatIsHeld = IsNil(maxLength) || needed <= maxLength + joint.settings.GetTolerance(JointQuantity::PlateSize);
  side.Grow(PlateEdge::Outer, std::max(0.0f, (seatIsHeld ? needed : maxLength) - side.length));
}

// Returns the share of the purlin's depth over which the hanger keeps the purlin from rotating, or 1 if that is enough.
// Members up to twice as deep as wide need no such support (TQR 4.4.1). For deeper ones a hanger of 60 % of their depth
// is usual, and counts as enough. With a larger limit, the report would ask for further support at usual hangers, too.
float PlateHanger::GetHeldShareOfPurlin() const {
  constexpr float StableDepth = 2, LeastShare = 0.6f;
  const float share = side.width / joint.purlin.depth;
  return share >= LeastShare || joint.purlin.depth <= StableDepth * joint.purlin.breadth ? 1 : share;
}

// Returns the force that pulls the side plate off the purlin at the lower end of the weld. The force in the weld
// increases from its middle to its ends, so the lever arm is two thirds of its length.
float PlateHanger::GetPullAtFoot() const {
  return face.weldLength > 0 ? face.GetTurningMoment() / (face.weldLength * 2 / 3) : 0;
}

// Returns the pull on a side plate at the foot of its weld if the plate can't resist it, otherwise 0. The seat holds
// the plate along its lower edge. The pull acts at the plate's free edge, close to the seat. The plate's plastic moment
// per length is Fy t² / 4. The resistance at this place is assumed to be 12 times as much; the factor of 12 is an
// estimate.
float PlateHanger::GetForceToHoldSidePlate() const {
  const float force = GetPullAtFoot();
  const float held = 3 * joint.settings.steelBendingFactor * side.steel.Fy * side.thickness * side.thickness / 1000;
  return force > held ? force : 0;
}

// A purlin may anchor a heavy wall, such as one of concrete, in an earthquake. The steel of its hanger then has to
// resist 1.4 times the pull-out load (ASCE 7 12.11.2.2.2). True if it is too weak for that. Only the bending of the
// face plates is checked, since it governs by far.
bool PlateHanger::IsWeakForHeavyWall() const {
  constexpr float SteelIncrease = 1.4f;
  if (!joint.HasPullout() || joint.purlin.parallelDuration != ConnectionDuration::TenMinutes) return false;
  PlateHanger pulled = *this;
  pulled.joint.purlin.parallelLoad *= SteelIncrease;
  const PlateBending bending = face.GetBending(pulled.GetFacePull());
  return bending.force > bending.resistance + joint.settings.GetTolerance(JointQuantity::Force);
}

IBearingPlate PlateHanger::GetShownSeat(const ConnectorFormats& formats) const {
  IBearingPlate seat = bearing.RoundedUp(formats);
  if (seatIsHeld) seat.length = std::min(seat.length, side.length);
  seat.UpdateResistances();
  return seat;
}

void PlateHanger::FinishPlateGeometry(bool longWeld) {
  const ModuleSettings& settings = joint.settings;
  face.weldLength = side.weldLength = std::max(FitWeldLength(longWeld), 0.0f);
  face.weldBottom = std::max(-plateOffset, 0.0f);
  if (!settings.IsUS()) EnlargeForNetArea();
  bearingToSide = CheckTransverseWeld(bearing, side, settings, GetPullAtFoot());
  sideToFace = CheckEccentricWeld(side, face, &bearing, settings);
  face.weldSize = side.weldSize = sideToFace.weldSize;
  face.woodEdgeDistance = GetWoodEdgeDistance();
  face.pull = GetFacePull();
  face.ComputeResistances(settings, joint.girder);
  side.ComputeResistances(settings, joint.purlin);
}

// Lengthens the weld to its least length and returns the length. Heights are measured from the purlin's bottom.
// With `longWeld` the weld first becomes as high as the face plates and the purlin permit, since fasteners next to
// it resist the pull-out load. If it is still too short, the face plates grow downwards as far as the girder
// permits, then both kinds of plates upwards.
float PlateHanger::FitWeldLength(bool longWeld) {
  const float least = joint.settings.minWeldLength;
  if (longWeld)
    side.Grow(PlateEdge::Top, std::max(0.0f, std::min(plateOffset + face.length, joint.purlin.depth) - side.width));
  const auto top = [&] { return std::min(plateOffset + face.length, side.width); };
  const auto overlap = [&] { return top() - std::max(plateOffset, 0.0f); };
  if (overlap() >= least - ModuleTolerance) return overlap();

  const float reach = joint.GetFacePlateReach(face.width, side.thickness);
  const float lowest = std::max((joint.purlin.breadth + reach) * joint.tangent - joint.depthBelowPurlin, 0.0f);
  const float down = std::min(least - overlap(), plateOffset - lowest);
  if (down > ModuleTolerance) {
    face.Grow(PlateEdge::Bottom, down);
    plateOffset -= down;
  }

  const float missing = least - overlap();
  if (missing <= 10 * ModuleTolerance) return least;
  const float highest =
      std::min(joint.purlin.depth, joint.GetVerticalDepth() - reach * joint.tangent - joint.depthBelowPurlin);
  weldHasRoom = missing < highest - top() + joint.settings.GetTolerance(JointQuantity::PlateSize);
  const float newTop = std::min(top() + missing, highest);
  if (newTop > side.width) side.Grow(PlateEdge::Top, newTop - side.width);
  if (newTop > plateOffset + face.length) face.Grow(PlateEdge::Top, newTop - plateOffset - face.length);
  return newTop - std::max(plateOffset, 0.0f);
}

// Returns the pull on a face plate. It acts on the fasteners next to the weld. If there are none, the pull is
// calculated for a single fastener at the middle of the weld. The plate then fails in any case: its resistance in
// bending is 0 without fasteners next to the weld.
FacePull PlateHanger::GetFacePull() const {
  const std::vector<float> heights = face.GetHeightsNextToWeld();
  PulledRow row{.count = 1, .lowest = plateOffset + face.weldBottom + face.weldLength / 2};
  if (!heights.empty()) row = {static_cast<int>(heights.size()), plateOffset + heights.front()};
  if (row.count > 1) row.spacing = (heights.back() - heights.front()) / static_cast<float>(row.count - 1);
  const float top = plateOffset + face.length;
  return joint.GetFacePull(row, plateOffset, face.width, face.thickness,
                           {side.GetMiddleHeight() - row.GetMiddle(), top - row.GetHeight(row.count - 1)});
}

void PlateHanger::EnlargeForNetArea() {
  const float faceGrowth = GetNetAreaGrowth(face);
  face.Grow(PlateEdge::Inner, faceGrowth);
  face.Grow(PlateEdge::Outer, faceGrowth);
  const float sideGrowth = std::min(GetNetAreaGrowth(side), std::max(0.0f, (joint.purlin.depth - side.width) / 2));
  side.Grow(PlateEdge::Top, sideGrowth);
  side.Grow(PlateEdge::Bottom, sideGrowth);
}

// Returns the least distance of the fasteners in both face plates to the girder's edges. Only
// fasteners that a pull-out load reaches count.
float PlateHanger::GetWoodEdgeDistance() const {
  const float inner = joint.settings.plateClearance / 2 + side.thickness + face.GetEdgeDistance(PlateEdge::Inner);
  float least = joint.girder.depth;
  for (const float height : face.GetHeightsNextToWeld())
    for (const float x : {-inner, joint.purlin.breadth + inner}) {
      const float depth = (joint.depthBelowPurlin + plateOffset + height) * joint.cosine - x * joint.sine;
      least = std::min({least, depth, joint.girder.depth - depth});
    }
  return least + joint.settings.GetTolerance(JointQuantity::Spacing);
}

bool PlateHanger::IsAdequate() const {
  const auto passes = [&](const IPlate& plate) {
    return plate.CheckStrength(joint.settings).Passes() && plate.AreFastenersAdequate(joint.settings);
  };
  return seatIsHeld && weldHasRoom && sideToFace.ok && bearingToSide.ok && face.pull.GetFootRatio() <= 1 &&
         passes(face) && passes(side);
}

bool PlateHanger::IsWeakAtWeld() const {
  const PlateCheck ofFace = face.CheckStrength(joint.settings), ofSide = side.CheckStrength(joint.settings);
  return HasRoom() &&
         (!sideToFace.ok || !bearingToSide.ok || ofFace.shearFails || ofSide.shearFails || ofFace.bendingFails ||
          face.pull.GetFootRatio() > 1 || !face.AreFastenersAdequate(joint.settings));
}

void PlateHanger::ReportPlates(JointReport& report) const {
  const IBearingPlate seat = GetShownSeat(report.settings.formats);
  const std::pair<const IPlate*, int> plates[] = {
      {&face, IBeamToBeamSloped::FacePlateCount}, {&side, IBeamToBeamSloped::SidePlateCount}, {&seat, 1}};
  report.Line(3, report.IsMetric() ? HangerText::PlatesMetric : HangerText::PlatesImperial);
  PlateAmount total;
  for (const auto& [plate, count] : plates) {
    plate->WriteSizeLine(report, count);
    total.area += count * plate->GetArea();
    total.weight += count * plate->GetWeight();
  }
  total = total.In(report.settings.formats.units);
  report.Line(6, HangerText::Totals, total.area, total.weight);
  WritePlateSteel(report, 6, face.steel);
  // Not only wet wood corrodes plain steel, but also the salts in treated wood.
  const auto corrodes = [](const IMember& member) { return member.IsWetService() || member.treatmentFactor; };
  if (corrodes(joint.girder) || corrodes(joint.purlin)) report.Line(9, HangerText::Galvanized);
}

void PlateHanger::ReportFoot(JointReport& report, int indent) const {
  const bool fails = face.pull.GetFootRatio() > 1, atTop = face.pull.pressesAtTop;
  if (face.pull.atFoot > 0 && (fails || report.options.steelDesign))
    report.Line(indent, atTop ? HangerText::Top : HangerText::Foot, report.Force(face.pull.atFoot),
                report.Force(face.pull.footResistance));
  if (fails) report.Line(indent + 3, atTop ? HangerText::TopFails : HangerText::FootFails);
}

void PlateHanger::WriteOverhang(JointReport& report) const {
  const float needed = report.settings.formats.RoundUp(GetLengthToHoldSeat(), JointQuantity::PlateSize);
  report.Line(12, HangerText::SeatOverhangs, report.Length(needed, JointQuantity::PlateSize));
}

void PlateHanger::ReportSeat(JointReport& report) const {
  report.Compare(JointCheck::SeatLength, GetLengthToHoldSeat(), side.length);
  report.Line(6, HangerText::SteelChecks);
  GetShownSeat(report.settings.formats).WriteBearingCheck(report, 9, joint.purlin);
  WriteOverhang(report);
}

void PlateHanger::ReportSteelChecks(JointReport& report) const {
  // If no fasteners were found that resist the loads, the steel isn't designed, and the report only says so. Otherwise
  // all checks of the steel are listed if the user wants the steel design in the report, or else only those that fail.
  // The hanger can't be built without its welds. So the report always says how to weld it, and if it leaves out sizes
  // of welds, also how to add them.
  if (report.seatIsTooLong) return ReportSeat(report);
  if (!report.judgesSteel) return report.Line(6, HangerText::SteelNotDesigned);
  for (const PlateWeldCheck* weld : {&sideToFace, &bearingToSide}) report.Compare(JointCheck::Weld, weld->ratio);
  const bool figures = report.options.steelDesign;
  const auto passes = [&](const IPlate& plate) {
    return plate.CheckStrength(joint.settings).Passes() && (&plate != &face || face.pull.GetFootRatio() <= 1);
  };

  report.Line(6, HangerText::SteelChecks);
  for (const IPlate* plate : {&face, &side}) {
    if (!plate->HasForces() || (!figures && passes(*plate))) continue;
    report.Line(9, plate == &face ? HangerText::FacePlates : HangerText::SidePlates);
    plate->WriteStrength(report, 12);
    if (plate == &face) ReportFoot(report, 12);
  }
  if (figures || !seatIsHeld) GetShownSeat(report.settings.formats).WriteBearingCheck(report, 9, joint.purlin);
  if (!seatIsHeld) WriteOverhang(report);
  report.Line(9, CodeTexts::WeldDesign);
  if (!figures && weldHasRoom) report.Line(12, HangerText::ShowWeldSizes);
  sideToFace.WriteReport(report, 12, HangerText::Side, HangerText::FacePlate);
  if (sideToFace.weldLength > 0 && !IsNil(face.GetBending().force))
    report.Line(figures ? 15 : 12, HangerText::WeldBends);
  if (!weldHasRoom) report.Line(15, HangerText::WeldTooShort);
  bearingToSide.WriteReport(report, 12, HangerText::Bearing, HangerText::SidePlate);
}
