#include "member/design/input/MemberGeometry.h"

#include <algorithm>
#include <cmath>

#include "analysis/AnalysisOptions.h"
#include "common/edition/CustomerOptions.h"
#include "common/units/UnitConversion.h"
#include "member/checks/hangers/HangerCheck.h"
#include "member/checks/ijoist/DesignedJoist.h"
#include "member/checks/openings/WebHoles.h"
#include "member/checks/shared/InPlaneShear.h"
#include "member/design/input/FireExposure.h"
#include "member/model/DesignCases.h"
#include "member/model/EdgeBonding.h"
#include "member/model/WSupportingMember.h"
#include "member/model/joist/DepthProfile.h"
#include "member/texts/SupportTexts.h"

namespace {

ServiceConditions DescribeService(const WMember& member) {
  const WMemberData& data = member.data;
  ServiceConditions service;
  service.usage = data.usage;
  service.orientationAngle = GetSectionAngle(member);
  // Wall panels of cross-laminated timber always bend across their thickness, whatever loaded face the file has.
  service.bendsAboutWeakAxis =
      member.GetLoadedFace() == LoadedFace::Depth && member.GetMaterialType() != MaterialType::CLT;
  service.dryService = data.dryService[0];
  service.temperature = data.temperature;
  service.treatment = data.treatment;
  service.fireRetardantFactor = data.fireRetardantFactor;
  service.incised = data.incised;
  service.incisingFactor = data.incisingFactorStrength;
  service.incisingFactorE = data.incisingFactorMOE;
  service.fastener = data.builtUpFastener;
  const bool sharesLoad = member.GetMaterialType() != MaterialType::IJoist || GetEdition().repetitiveFactorOfIJoists;
  if (sharesLoad && data.loadSharing != LoadSharing::JoistHeader)  // a joist header shares no load
    service.loadSharing = data.loadSharing;  // not for I-joists: their listed strengths include load sharing
  service.spacing = member.GetSpacing();
  service.sheathedBothSides = data.sheathedBothSides;
  service.bondedWidth = GetBondedWidth(member);
  service.wane = data.wane;
  service.laminationWidth = data.useMemberWidth ? INFINITY : data.laminationWidth;
  if (member.IsCLT()) service.outerLayers = data.outerLayerOrientation;
  service.underConstruction = data.liveLoadsAreConstruction;
  return service;
}

DesignNotch DescribeNotch(const WNotch* notch) {
  if (!notch) return {};
  return {notch->kind, notch->depth, notch->length, notch->tapered, notch->IsAsLongAsBearing()};
}

// Returns the given bearing length, or the width or depth of the supporting
// member; 0 if the design has to find the length.
float GivenBearingLength(const WSupportingMember& at) {
  const float length = at.support.bearingLength;
  if (length == BearingLength::SupportWidth)
    return at.GetWidthValue() * static_cast<float>(std::max(at.data.product.plies, 1));
  if (length == BearingLength::SupportDepth) return at.GetDepthValue();
  return std::max(length, 0.0f);
}

std::optional<Candidate> DescribeSupportingWood(const WSupportingMember& at) {
  if (!at.IsDesignableSupport() || at.IsSteel() || at.GetMaterialType() == MaterialType::IJoist) return {};
  if (!at.GetMaterial() || !at.GetSpecies() || !at.GetGrade()) return {};
  Candidate wood;
  wood.plies = std::max(at.data.product.plies, 1);
  wood.material = *at.GetMaterial();
  wood.species = *at.GetSpecies();
  wood.grade = *at.GetGrade();
  wood.ofTimberGrade = HasLargeSections(*at.GetGrade());
  if (at.GetSection())
    wood.section = at.GetSection()->ForPlies(wood.plies);
  else
    wood.section.custom = true;  // an unknown size has the factors of a typed one, not those of a listed section
  return wood;
}

DesignBearing::Hanger DescribeConnection(const WConnectionCapacity& connection) {
  if (IsCanada())
    return {.capacity = connection.standardTerm, .shortTerm = connection.shortTerm, .longTerm = connection.longTerm};
  // Steel plates resist nothing until the user enters their capacity.
  if (connection.hasSteel && !connection.includesDuration && connection.steelCapacity <= 0) return {};
  return {connection.woodCapacity, connection.hasSteel ? connection.steelCapacity : 0, !connection.includesDuration};
}

DesignBearing DescribeBearing(const WMember& member, int support, const DesignSettings& settings) {
  const WSupportingMember* at = member.GetSupportAt(support);
  DesignBearing bearing;
  if (!at || member.IsFreeEnd(support)) return bearing;
  bearing.type = at->support.type;
  bearing.givenLength = GivenBearingLength(*at);
  bearing.minimumLength = member.GetMinimumBearingLength(support, settings.gravity);
  bearing.width = std::max(at->support.bearingWidth, 0.0f);
  bearing.wood = DescribeSupportingWood(*at);
  bearing.service = at->support.service;
  if (IsNearLowerSupport(member, *at)) bearing.lower = at->support.lower;
  bearing.sameWoodAsMember = at->support.sameAsWallStud && member.IsWallStud() && bearing.type == SupportType::Wall;
  // The plate below a stud runs along the wall. If wind acts on the wide face of the stud, its depth lies along the
  // plate.
  const bool isFlatStud = member.IsWallStud() && member.GetLoadedFace() == LoadedFace::Depth;
  bearing.widthAlongGrain = at->support.bearingLength == BearingLength::SupportWidth && !isFlatStud;
  bearing.atEndOfSupport = at->support.bearingAtEnd != 0;
  bearing.pointLoadLength = at->support.pointLoadBearingLength;
  bearing.pointLoadWidth = std::max(at->support.pointLoadBearingWidth, 0.0f);
  const SupportPlace place = member.IsEndSupport(support) ? SupportPlace::Exterior : SupportPlace::Interior;
  if (member.data.unknownBearingRule >= UnknownBearingRule::NextListed)
    bearing.listedLengths = GetBearingWidthChoices(*at, place, member);
  bearing.hangerChoice = at->support.hanger;
  bearing.headerGravity = GetNailedGravity(at->GetMaterialType(), at->GetSpecies(), at->GetGrade());
  bearing.headerIsIJoist = at->GetMaterial() && at->GetMaterialType() == MaterialType::IJoist;
  const WHangerChoice& hanger = at->support.hanger;
  const auto getSize = [&](float ofSection, double entered) {
    return at->GetSection() ? ofSection : ToInternalLength(static_cast<float>(entered), Imperial, Scale::Inch);
  };
  bearing.headerDepth = getSize(at->GetDepthValue(), hanger.supportingDepth);
  bearing.headerWidth =
      getSize(at->GetWidthValue(), hanger.supportingWidth) * static_cast<float>(std::max(hanger.headerPlies, 1));
  // If the user has replaced a connection or hanger by a bearing, the file may still contain the capacity of the
  // former. It doesn't count for the bearing.
  const bool isConnection = bearing.type == SupportType::Connection || bearing.type == SupportType::Hanger;
  if (isConnection && at->support.connection.design) bearing.hanger = DescribeConnection(at->support.connection);
  return bearing;
}

DeflectionLimits DescribeLimits(const WMember& member, const DesignSettings& settings) {
  const WMemberData& data = member.data;
  DeflectionLimits limits{data.liveDeflectionLimit, data.totalDeflectionLimit, data.permanentDeflectionLimit};
  if (data.useAbsoluteLimit) limits.absolute = data.absoluteDeflectionLimit;
  limits.cambered = data.cambered && member.IsCamberAllowed(settings.gravity);
  if (member.IsMaterialOptionOn(settings.gravity)) limits.creepShare = data.creepShare;
  if (GetEdition().cantileverLimitsSinceVersion) {
    const DeflectionLimitTable& listed = settings.defaults.DeflectionLimits;
    limits.cantileverLive = listed[DeflectionLimitRow::Live][DeflectionLimitColumn::Cantilever];
    limits.cantileverTotal = listed[DeflectionLimitRow::Total][DeflectionLimitColumn::Cantilever];
    limits.cantileverPermanent = listed[DeflectionLimitRow::Permanent][DeflectionLimitColumn::Cantilever];
    limits.cantileverAbsolute = listed[DeflectionLimitRow::Absolute][DeflectionLimitColumn::Cantilever];
  }
  return limits;
}

// Returns the places where other beams hang on the side of this one. They are known only if the member comes from a
// plan: the forces of these beams are then marked as carried.
std::vector<float> FindHangingBeams(const WMember& member) {
  std::vector<float> places;
  for (const WLoad* load : member.data.loads)
    if (IsUSA() && load->IsCarried() && load->GetShapeCode() == WLoadShape::Point)
      places.push_back(load->GetLocation(WLoadEnd::Start) / member.GetSlopeCosine());
  return places;
}

LateralSupports DescribeLateralSupports(const WMember& member) {
  LateralSupports lateral;
  if (member.beam) {
    lateral.top = member.beam->topLateralSupport;
    lateral.bottom = member.beam->bottomLateralSupport;
  }
  if (member.column) {
    lateral.width = member.column->widthLateralSupport;
    lateral.depth = member.column->depthLateralSupport;
    lateral.widthLengthFactor = member.column->widthLengthFactor;
    lateral.depthLengthFactor = member.column->depthLengthFactor;
  }
  return lateral;
}

}  // namespace

DesignedMember DescribeMember(const WMember& member, const DesignSettings& settings) {
  DesignedMember designed;
  designed.service = DescribeService(member);
  designed.slopeAngle = member.data.slopeAngle;
  designed.slopeCosine = member.GetSlopeCosine();
  designed.lateral = DescribeLateralSupports(member);
  if (member.column) designed.endConditions = member.column->endConditions;
  designed.deflection = DescribeLimits(member, settings);
  designed.fire = DescribeFire(member, settings.gravity);
  designed.isLoadedAtSide = IsLoadedAtSide(member);
  designed.hangingBeams = FindHangingBeams(member);
  designed.vibrationIncrease = member.data.vibrationIncrease;
  designed.mostBendingAtBearing = member.data.kbThreshold;
  designed.bearingRule = member.data.unknownBearingRule;
  designed.bearingIncrement = member.data.bearingIncrement;

  const PerSupport inPlan = member.ComputeDesignSupportLocations(!member.IsColumnLike());
  const PerSupport bearing = member.GetBearingLengths();
  for (int i = 0; i <= member.GetSpanCount(); ++i) {
    DesignSupport& support = designed.supports.emplace_back();
    support.location = inPlan[i] / designed.slopeCosine;
    support.bearingLength = bearing[i];
    support.isConnection = member.IsConnection(i);
    const WNotch* notch = member.GetNotchAt(i);
    if (!support.isConnection)
      support.notch = DescribeNotch(notch);
    else if (notch)  // at a connection, the notch record holds fastener distances to both edges
      support.belowFasteners = notch->depth, support.aboveFasteners = notch->length;
    support.bearing = DescribeBearing(member, i, settings);
    support.bracesMember = IsBracedAt(member, i);
  }
  for (int i = 0; i < member.GetSpanCount(); ++i) {
    const float start = designed.supports[i].location;
    const SpanKind kind = member.GetSpanKind(i);
    designed.spans.push_back({start, designed.supports[i + 1].location - start, kind == SpanKind::StartCantilever,
                              kind == SpanKind::EndCantilever});
  }
  designed.service.length = designed.Length();
  designed.joist = DescribeJoist(member, settings.gravity, settings.editionValues);
  designed.openings = DescribeOpenings(member);
  if (HasChangingDepth(member) && DepthProfile(member).IsListed())
    designed.changingDepth = std::make_shared<const DepthProfile>(member);
  designed.inPlaneForces = DescribeInPlaneForces(member);
  return designed;
}
