#include "connection/module/topology/IBeamToBeamSloped.h"

#include <algorithm>
#include <numbers>

#include "common/connections/CWorksheet.h"
#include "connection/module/host/JointReport.h"
#include "connection/module/host/ModuleNumbers.h"

namespace {

namespace JointText {
enum : int {
  NoMemberData = 151,
  ContactTooShort = 156,
  Purlin = 229,
  Girder = 230,
  Load = 243,
  Gravity = 245,
  Lateral = 247,
  NoLoad = 249,
  LevelOffsetAbove = 337,
  LevelOffsetBelow = 338,
  Slope = 339,
  ZeroSlope = 342,
  Temperature = 422,
  OffsetAbove = 462,
  OffsetBelow = 463,
  NotIncised = 1034,
  PliesJoined,
  FarFromEnds = 1037,
  NoUplift = 1039,
  BadSlope = 1070,
  BadOffset,
  BadGravityLoad,
  BadPulloutLoad,
  BadDuration,
  BadTemperature,
  TemperatureClasses = 1080,
  USDurations = 1083,
  CanadaDurations = 1088,
  StandardDuration = 1096,
  UprightAndSquare,
  WithoutShortLoad = 1247,
  SlopeAsNew,
  NoFireRating = 1299,
  NoSideBearing = 1303,
};
constexpr CodeText JoinedDry{1094, 1095};
}  // namespace JointText

constexpr float RadiansPerDegree = std::numbers::pi_v<float> / 180;
constexpr float SlopeOfNewJoint = 30;                     // degrees; Bindero's profile may have another default
constexpr float SteepestSlope = 75, LeastSlope = 0.001f;  // limits of the slope, degrees
constexpr float LargestLoad = 100000;                     // largest load that is accepted, kN
constexpr float NoLimit = 10000;
constexpr int TemperatureClassCount = 3;

struct JoinedMember {
  const CMember* member = nullptr;
  ConnectionItem item;
};

// Returns the last main member as the girder, and the first other member as the purlin.
std::pair<JoinedMember, JoinedMember> FindMembers(const CConnection& connection) {
  JoinedMember girder, purlin;
  for (size_t i = 0; i < std::min(connection.members.size(), connection.items.size()); ++i) {
    const JoinedMember joined{connection.members[i], connection.items[i]};
    if (joined.item.isMainMember)
      girder = joined;
    else if (!purlin.member)
      purlin = joined;
  }
  return {girder, purlin};
}

JointRefusal CheckSlope(float degrees) {
  if (std::abs(degrees) < LeastSlope) return Refuse(Headline::InvalidInput, JointText::ZeroSlope);
  if (!(degrees > 0 && degrees <= SteepestSlope)) return Refuse(Headline::InvalidInput, JointText::BadSlope);
  return {};
}

bool IsDuration(int code, const ModuleSettings& settings) {
  return settings.IsUS() ? code >= ConnectionDuration::Permanent && code <= ConnectionDuration::TenMinutes
                         : code >= ConnectionDuration::LongTerm && code <= ConnectionDuration::ShortTerm;
}

JointRefusal CheckLoad(const CPointLoad* load, const ModuleSettings& settings) {
  if (!load || !(load->force2 > ModuleTolerance && load->force2 <= LargestLoad))
    return Refuse(Headline::InvalidInput, JointText::BadGravityLoad);
  if (!(load->force1 >= -ModuleTolerance && load->force1 <= LargestLoad))
    return Refuse(Headline::InvalidInput, JointText::BadPulloutLoad);
  if (!IsDuration(load->duration2, settings) || (!IsNil(load->force1) && !IsDuration(load->duration1, settings)))
    return Refuse(Headline::InvalidInput, JointText::BadDuration);
  return {};
}

// Returns a refusal if the purlin and the girder touch each other along less than the shortest weld.
JointRefusal CheckContact(const IBeamToBeamSloped& joint, float offset) {
  if (!(std::abs(offset) < ConnectionItem::ExtendedOffset)) return Refuse(Headline::InvalidInput, JointText::BadOffset);
  const float below = joint.girder.depth - joint.purlin.depth - offset;
  if (joint.girder.depth - std::max(offset, 0.0f) - std::max(below, 0.0f) < joint.settings.minWeldLength)
    return Refuse(Headline::InvalidMaterials, JointText::ContactTooShort);
  return {};
}

void ReportOffset(JointReport& report, const IBeamToBeamSloped& joint) {
  const std::string distance = report.Length(std::abs(joint.offset), JointQuantity::Member);
  const bool below = joint.offset > 0;
  if (joint.IsLevel())
    report.Line(3, below ? JointText::LevelOffsetBelow : JointText::LevelOffsetAbove, joint.purlin.name, distance,
                joint.girder.name);
  else
    report.Line(6, below ? JointText::OffsetBelow : JointText::OffsetAbove, distance, joint.girder.name);
}

void ReportLoad(JointReport& report, int nameText, float load, int duration) {
  const std::string name = ModuleText(nameText) + ": ";
  if (IsNil(load)) return report.Line(6, JointText::NoLoad, name);
  const int durationText = report.settings.IsUS() ? JointText::USDurations + duration - ConnectionDuration::Permanent
                                                  : JointText::CanadaDurations + duration;
  report.Line(6, JointText::Load, name, report.Force(load), ModuleText(durationText));
  report.NewLine();
}

}  // namespace

JointRefusal IBeamToBeamSloped::SetConnection(const CWorksheet& worksheet) {
  IBeamToBeamSloped read;
  read.settings = settings;
  if (JointRefusal refusal = read.ReadWorksheet(worksheet)) return refusal;
  *this = std::move(read);
  return {};
}

JointRefusal IBeamToBeamSloped::ReadWorksheet(const CWorksheet& worksheet) {
  const CConnection* connection = worksheet.GetConnection(0);
  if (!connection) return Refuse(Headline::InternalError, JointText::NoMemberData);
  const auto [main, side] = FindMembers(*connection);
  if (!main.member || !side.member) return Refuse(Headline::InternalError, JointText::NoMemberData);

  const int temperatureClass = settings.IsUS() ? connection->temperatureClass : 0;
  if (temperatureClass < 0 || temperatureClass >= TemperatureClassCount)
    return Refuse(Headline::InvalidInput, JointText::BadTemperature);
  const auto load = [&](IMember& member, int nameText, const CMember& source) {
    member = {};
    member.name = source.caption.empty() ? ModuleText(nameText) : source.caption;
    member.isColumn = source.IsColumn();
    member.temperatureClass = temperatureClass;
    return member.LoadMaterial(source.material, settings);
  };
  if (JointRefusal refusal = load(girder, JointText::Girder, *main.member)) return refusal;
  girder.Fcp = girder.sideFcp;  // washers and plates compress the girder's faces
  if (JointRefusal refusal = load(purlin, JointText::Purlin, *side.member)) return refusal;

  if (JointRefusal refusal = CheckSlope(main.item.slopeAngle)) return refusal;
  if (JointRefusal refusal = CheckContact(*this, side.item.offset)) return refusal;
  Place(main.item.slopeAngle, side.item.offset);

  const CPointLoad* forces = side.member->GetPointLoad();
  if (JointRefusal refusal = CheckLoad(forces, settings)) return refusal;
  const bool pullout = !IsNil(forces->force1);
  SetLoads(forces->force2, forces->duration2, pullout ? forces->force1 : 0,
           pullout ? forces->duration1 : forces->duration2);
  return {};
}

void IBeamToBeamSloped::Place(float slopeDegrees, float purlinOffset) {
  slope = slopeDegrees * RadiansPerDegree;
  cosine = std::cos(slope);
  sine = std::sin(slope);
  tangent = sine / cosine;
  offset = purlinOffset;
  depthBelowPurlin = GetVerticalDepth() - (purlin.depth + offset);
}

void IBeamToBeamSloped::SetLoads(float gravity, int gravityDuration, float pullout, int pulloutDuration) {
  girder.perpendicularLoad = purlin.perpendicularLoad = gravity;
  girder.duration = girder.perpendicularDuration = girder.parallelDuration = gravityDuration;
  purlin.perpendicularDuration = gravityDuration;
  purlin.parallelLoad = pullout;
  purlin.duration = purlin.parallelDuration = pulloutDuration;
}

bool IBeamToBeamSloped::HasPullout() const {
  return !IsNil(GetPulloutLoad());
}

float IBeamToBeamSloped::GetLoadAngle() const {
  return std::numbers::pi_v<float> / 2 - slope;
}

// Returns the best depth for the top fastener, measured from the girder's lower edge. If a load pulls
// the plates off the girder, the top fastener isn't placed higher than the purlin's top: only
// fasteners next to the purlin resist the pull. The middle of its row is so low that the bolts of the side
// plates, which pass on a pull-out load, can be level with it.
float IBeamToBeamSloped::GetPreferredTopDepth(float centreToTop, float offset, float rowLength) const {
  constexpr float EdgeOfLargestBolt = 1.5f * Inch;  // from the purlin's top to a bolt of 1 in, TQR table 12.5.1C
  const float atMiddle = girder.depth / 2 + centreToTop;
  if (!PullsFacePlates()) return atMiddle;
  const float belowTop = HasPullout() ? std::max(0.0f, EdgeOfLargestBolt - rowLength / 2) : 0;
  return std::min(atMiddle, (depthBelowPurlin + purlin.depth - belowTop) * cosine - (purlin.breadth + offset) * sine);
}

PlateForces IBeamToBeamSloped::GetPlateForces(PlateRole role) const {
  const float gravity = GetGravityLoad() / FacePlateCount, pullout = GetPulloutLoad() / SidePlateCount;
  if (role == PlateRole::Face) return {gravity, gravity, pullout, purlin.parallelDuration};
  return {pullout, gravity, 0, purlin.parallelDuration};
}

std::vector<float> IBeamToBeamSloped::GetSidePlateHeightShares() const {
  constexpr int Sixths = 6;
  std::vector<float> shares{settings.heightFactor};
  for (int sixth = 1; sixth < Sixths; ++sixth)
    if (const float share = static_cast<float>(sixth) / Sixths; share > shares.front()) shares.push_back(share);
  return shares;
}

float IBeamToBeamSloped::GetFacePlateReach(float width, float thickness) const {
  return width + settings.plateClearance / 2 + thickness;
}

bool IBeamToBeamSloped::FitsMinimumLength(float reach) const {
  const float fall = reach * tangent;
  const float below = std::max(purlin.breadth * tangent + fall, depthBelowPurlin);
  const float room = GetVerticalDepth() - below - std::max(fall, offset);
  return room >= settings.minWeldLength - settings.GetTolerance(JointQuantity::PlateSize);
}

PulledRow IBeamToBeamSloped::FindPulled(float lowest, int count, float spacing, float toWeld) const {
  PulledRow row{.spacing = spacing};
  for (int i = 0; i < count; ++i) {
    const float height = lowest + static_cast<float>(i) * spacing;
    if (height < -toWeld || height > purlin.depth + toWeld) continue;
    if (row.count++ == 0) row.lowest = height;
  }
  return row;
}

float IBeamToBeamSloped::GetSeatMoment(PlateRole role) const {
  return role == seatMomentHolder ? GetGravityLoad() / FacePlateCount * seat.length / 2 : 0;
}

FacePull IBeamToBeamSloped::GetFacePull(PulledRow row, float plateBottom, float plateWidth, float plateThickness,
                                        const PulloutPlace& pulloutPlace) const {
  row.lowest -= std::max(plateBottom, 0.0f);
  // If the side plates resist the moment of the seat, they also resist that of a pull-out load which isn't level with
  // the fasteners of the face plates.
  const bool facePlatesTurn = seatMomentHolder == PlateRole::Face;
  return ComputeFacePull(row, GetSeatMoment(PlateRole::Face), GetPulloutLoad() / FacePlateCount,
                         GetPlateFoot(plateWidth, plateThickness), facePlatesTurn ? pulloutPlace : PulloutPlace());
}

// Returns how much compression the girder resists at the foot of a face plate, about which the hanger rotates. Next to
// the side plate, the face plate compresses a strip of wood. The strip is as wide as the plate can press on it without
// bending. The end of the seat also compresses the girder, but only where the seat is above the girder's lower edge.
PlateFoot IBeamToBeamSloped::GetPlateFoot(float plateWidth, float plateThickness) const {
  const float strength = GetWoodBearingStrength(girder, girder.perpendicularDuration, settings);
  const float overhang =
      std::min(plateWidth, plateThickness * std::sqrt(settings.steelBendingFactor * seat.steel.Fy / (2 * strength)));
  const float seatHeight = std::clamp(depthBelowPurlin - purlin.breadth * tangent, 0.0f, seat.thickness);
  const float seatEnd = strength * purlin.breadth / FacePlateCount * seatHeight;
  return {seatEnd / 1000, strength * (plateThickness + overhang) / 1000};
}

float IBeamToBeamSloped::GetMaxExtentAcrossSlope(float plateLength, float woodDistance, float steelDistance,
                                                 float thickness) const {
  if (IsNil(sine)) return NoLimit;
  const float between = 2 * thickness + settings.plateClearance + purlin.breadth;
  float both = girder.depth / sine - plateLength / tangent - between;
  if (ExceedsSlopeRatio(woodDistance, steelDistance)) both += (1 / tangent + 1) * steelDistance - woodDistance / sine;
  return both / 2;
}

float IBeamToBeamSloped::GetMaxExtentAlongSlope(float plateWidth, float woodDistance, float steelDistance,
                                                float thickness) const {
  const float across = 2 * plateWidth + 2 * thickness + settings.plateClearance + purlin.breadth;
  if (!ExceedsSlopeRatio(woodDistance, steelDistance) || IsNil(sine)) return GetVerticalDepth() - across * tangent;
  return (girder.depth - woodDistance) / cosine + steelDistance - (across - steelDistance) * tangent;
}

bool IBeamToBeamSloped::ExceedsSlopeRatio(float woodDistance, float steelDistance) const {
  return woodDistance / steelDistance > cosine + sine;
}

void IBeamToBeamSloped::ReportTopology(JointReport& report) const {
  girder.WriteDescription(report);
  const float degrees = slope / RadiansPerDegree;
  // A new joint has a slope of 30 degrees. If the entered slope is still the same, the report calls it
  // the default, since the user may have forgotten to change it. The slope matters: the hanger of a
  // level girder resists up to a fifth less.
  const bool asNew = std::abs(degrees - SlopeOfNewJoint) < 0.01f;
  if (!IsLevel()) report.Line(6, JointText::Slope, degrees, asNew ? ModuleText(JointText::SlopeAsNew) : "");
  purlin.WriteDescription(report);
  if (!IsNil(offset)) ReportOffset(report, *this);
  report.NewLine();
  if (settings.IsUS()) ReportUSConditions(report);
  // Sawn lumber is mostly green when it is joined. It then shrinks between the bolts, and a group of several rows loses
  // 60 % of its strength (see ServiceConditionFactor). So the report points out that the design assumes dry lumber.
  const auto mayBeGreen = [](const IMember& member) {
    return member.materialType == MaterialType::Sawn &&
           (member.serviceCode == ServiceCode::USDry || member.serviceCode == ServiceCode::CanadaDry);
  };
  if (mayBeGreen(girder) || (LoadsSidePlates() && mayBeGreen(purlin))) report.Line(3, JointText::JoinedDry);
  report.Line(3, JointText::UprightAndSquare, purlin.name, girder.name);
  report.Line(3, JointText::FarFromEnds, girder.name);
  report.Line(3, JointText::NoFireRating);
}

void IBeamToBeamSloped::ReportUSConditions(JointReport& report) const {
  report.Line(3, JointText::Temperature, ModuleText(JointText::TemperatureClasses + girder.temperatureClass));
  // The form has no entry for incised lumber, which loses a fifth of its strength in shear and tension (TQR 4.3.8). So
  // the report points out that the design assumes lumber that isn't incised.
  const auto mayBeIncised = [](const IMember& member) { return member.IsLumber() && !member.treatmentFactor; };
  if (mayBeIncised(girder) || mayBeIncised(purlin)) report.Line(3, JointText::NotIncised);
  if (girder.isBuiltUp) report.Line(3, JointText::PliesJoined, girder.name);
  if (girder.lacksSideFcp) report.Line(3, JointText::NoSideBearing, girder.name);
}

void IBeamToBeamSloped::ReportLoads(JointReport& report) const {
  report.Line(3, CodeTexts::Loads);
  ReportLoad(report, JointText::Gravity, GetGravityLoad(), purlin.perpendicularDuration);
  ReportLoad(report, JointText::Lateral, GetPulloutLoad(), purlin.parallelDuration);
  report.Line(6, JointText::NoUplift);
  if (!settings.IsUS() && purlin.perpendicularDuration == ConnectionDuration::Standard)
    report.Line(6, JointText::StandardDuration);
  if (purlin.perpendicularDuration ==
      (settings.IsUS() ? ConnectionDuration::TenMinutes : ConnectionDuration::ShortTerm))
    report.Line(6, JointText::WithoutShortLoad);
}
