#include "memberapp/ui/diagrams/member/MemberElevation.h"

#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/units/Numerics.h"
#include "common/units/Tolerances.h"
#include "member/model/joist/DepthProfile.h"

namespace {

// Some pictures draw every member equally slender, whatever its real depth is. These are the drawn depth and flange
// thickness there, as shares of the member's length.
constexpr double ReducedDepthShare = 0.09, ReducedFlangeShare = 0.0057;

bool UsesReducedScale(const MemberElevation& elevation) {
  return GetEdition().smallPictures || elevation.IsPinnedTruss() ||
         elevation.member.GetProductCode() == ProductCode::PlatedTruss;
}

float FlangeThickness(const WMember& member) {
  const float listed = member.GetSection() ? member.GetSection()->flangeThickness : 0;
  if (member.GetMaterialType() == MaterialType::IJoist)
    return GetEdition().ijoistProductData && listed > 0 ? listed : InchesAsStored(1.5);
  if (member.IsSteel() && !member.IsColumnLike()) return listed > 0 ? listed : InchesAsStored(0.75);
  return 0;
}

float GivenSize(const WMemberChoices::Range& range) {
  return AreEqual(range.from, range.to) ? range.from : 0;
}

}  // namespace

MemberElevation::MemberElevation(const WMember& member, const WSSettings& settings, PictureKind kind)
    : member(member), settings(settings), kind(kind) {
  if (member.GetSpanCount() == 0) return;
  length = std::max(member.GetOverallLength(), 0.0f);
  flange = FlangeThickness(member);
  FindDepth();
  FindBearings();
}

void MemberElevation::FindDepth() {
  const WMemberData& data = member.data;
  const bool varies = data.tapered || data.pitched;
  const SectionEntry* section = member.GetSection();
  float b = GivenSize(data.width), d = varies ? data.depth.from : GivenSize(data.depth);
  // Steel beams are listed by nominal depth and mass: `data.width` then holds the least and greatest depth, and
  // `data.depth` the least and greatest mass per length.
  if (member.IsSteel() && member.beam) d = std::exchange(b, 0.0f);
  if (section && (kind == PictureKind::Summary || (member.IsSteel() && d > 0)) && !varies)
    b = section->b, d = section->d;
  depth = member.IsGlulamSlab() ? b : d;

  const float width = b * static_cast<float>(CountFixedPlies(member));
  if (AreEqual(data.orientationAngle, 90)) {
    depth = width;
  } else if (data.orientationAngle > 0.001f && depth > 0) {
    const float angle = DegreesToRadians(data.orientationAngle);
    widthPart = std::sin(angle) * width;
    depth = widthPart + std::cos(angle) * depth;
  }
}

void MemberElevation::FindBearings() {
  const int last = member.GetSpanCount();
  const PerSupport bearing = member.GetBearingLengths(), reactions = member.ComputeDesignSupportLocations();
  const float first = member.IsColumnLike()                      ? 0
                      : member.data.spanType == SpanType::Design ? member.GetStartExtension()
                                                                 : member.GetLeftOverhang();
  for (int i = 0; i <= last; ++i) {
    const float width = member.IsColumnLike() ? 0 : bearing[i];
    const float from = i == 0 ? 0 : i == last ? length - width : member.GetSupportDistanceFromStart(i) - width / 2;
    const WSupportingMember* support = member.GetSupportAt(i);
    nodes.push_back({i, from, from + width, member.IsColumnLike() ? from : first + reactions[i],
                     support ? support->support.type : SupportType::Beam});
  }
}

std::vector<MemberElevation::Bearing> MemberElevation::GetSupports() const {
  std::vector<Bearing> supports = nodes;
  std::erase_if(supports, [&](const Bearing& bearing) { return member.IsFreeEnd(bearing.node); });
  return supports;
}

bool MemberElevation::IsPinnedTruss() const {
  const ProductCode product = member.GetProductCode();
  return product == ProductCode::PinnedTruss || product == ProductCode::PinnedTapered ||
         product == ProductCode::PinnedRidged;
}

bool MemberElevation::HasOpenWeb() const {
  const ProductCode product = member.GetProductCode();
  return depth > 0 &&
         (IsPinnedTruss() || product == ProductCode::PlatedTruss || product == ProductCode::PlatedTrussEndPosts);
}

bool MemberElevation::HasBearingBlocks() const {
  return !member.IsColumnLike() && GetEdition().supportsDrawnToLength &&
         !(IsCanada() && IsIJoist() && !UsesEditionIJoistData(MaterialType::IJoist));
}

bool MemberElevation::HasRidge() const {
  return member.data.pitched && member.data.ridgeLocation > 0 && member.data.ridgeLocation < member.GetLength();
}

float MemberElevation::GetRidgePlace() const {
  return HasRidge() ? member.data.ridgeLocation / member.GetLength() * length : 0;
}

float MemberElevation::GetDepthAt(float x) const {
  if (depth <= 0 || length <= 0) return 0;
  return HasChangingDepth(member) ? DepthProfile(member).GetDepthAt(x / length) : depth;
}

float MemberElevation::GetGreatestDepth() const {
  return std::max({GetDepthAt(0), GetDepthAt(length), HasRidge() ? GetDepthAt(GetRidgePlace()) : 0});
}

void MemberElevation::Fit(const SketchBox& box, double steepestDegrees) {
  const double width = std::max(box.Width(), 1.0), height = std::max(box.Height(), 1.0);
  const double steepest = std::tan(DegreesToRadians(static_cast<float>(steepestDegrees)));
  slope = std::clamp<double>(std::tan(DegreesToRadians(member.data.slopeAngle)), -steepest, steepest);
  scale = length > 0 ? width / length : 0;

  const float greatest = GetGreatestDepth();
  const double share = UsesReducedScale(*this) ? ReducedDepthShare : GetDrawnDepthShare(greatest, length);
  const double drawn = greatest > 0 ? std::min(share * width, slope != 0 ? height / 2 : height) : 0;
  depthScale = greatest > 0 ? drawn / greatest : 0;
  slope = std::clamp(slope, -(height - drawn) / width, (height - drawn) / width);
  origin = {box.left, box.bottom + std::max(0.0, -slope * width)};
}

double MemberElevation::GetHeight() const {
  return std::abs(slope) * length * scale + GetGreatestDrawnDepth();
}

double MemberElevation::GetDrawnFlange() const {
  if (flange <= 0) return 0;
  const double least = member.GetProductCode() == ProductCode::PlatedTrussEndPosts ? 0
                       : member.IsSteel()                                          ? 0.003
                                                                                   : 0.005;
  const double share = UsesReducedScale(*this) ? ReducedFlangeShare : std::clamp(double{flange} / length, least, 0.1);
  return std::min(share * length * scale, std::min(DrawnDepthAt(0), DrawnDepthAt(length)) / 4);
}

double MemberElevation::GetEndPostHeight() const {
  const double chord = GetDrawnFlange(), whole = DrawnDepthAt(0);
  const bool posts = member.GetProductCode() == ProductCode::PlatedTrussEndPosts;
  if (!GetEdition().openWebDetails) return posts ? whole : chord;
  return posts ? std::min(6 * chord, whole) : chord;
}

std::vector<CPoint> MemberElevation::TopLine(double up) const {
  if (HasRidge()) return {Top(0, up), Top(GetRidgePlace(), up), Top(length, up)};
  return {Top(0, up), Top(length, up)};
}

std::vector<CPoint> MemberElevation::Panel(float from, float to, double low, double belowTop) const {
  std::vector corners{Bottom(to, low), Bottom(from, low), Top(from, -belowTop)};
  const float ridge = GetRidgePlace();
  if (HasRidge() && from < ridge && ridge < to) corners.push_back(Top(ridge, -belowTop));
  corners.push_back(Top(to, -belowTop));
  return corners;
}

// Returns the length of a notch, including the bearing. The entered length begins at the face of the support in
// the US, and includes the bearing in Canada.
float MemberElevation::GetNotchLength(int node) const {
  const WNotch notch = member.GetCutNotch(node);
  const float bearing = nodes[node].to - nodes[node].from;
  if (IsCanada()) return notch.IsAsLongAsBearing() ? bearing : notch.length;
  const bool bothSides = !member.IsEndSupport(node) && IsNearZero(member.data.slopeAngle);
  return bearing + notch.length * (bothSides ? 2.0f : 1.0f);
}

std::optional<MemberElevation::Cut> MemberElevation::GetCut(int node) const {
  if (depth <= 0 || !member.HasNotchAt(node)) return {};
  const Bearing& bearing = nodes[node];
  const float extent = std::min(GetNotchLength(node), length);
  const bool onTop = member.GetNotchAt(node)->kind == NotchKind::Top;
  // On a slope, the notch makes a level seat on the support. It begins at the face of
  // the support on the lower side of the beam.
  const bool seat = !onTop && !IsNearZero(member.data.slopeAngle);
  const float from = node == 0                       ? 0
                     : node == member.GetSpanCount() ? length - extent
                     : !seat                         ? bearing.Middle() - extent / 2
                     : member.data.slopeAngle > 0    ? bearing.from
                                                     : bearing.to - extent;
  const double drawn = std::min(member.GetCutNotch(node).depth * depthScale, DrawnDepthAt(from));
  return Cut{std::max(from, 0.0f), std::min(from + extent, length), drawn, onTop};
}

CPoint MemberElevation::GetSeat(const Bearing& bearing) const {
  const auto cut = GetCut(bearing.node);
  double y = std::min(Bottom(bearing.from).y, Bottom(bearing.to).y);
  if (HasOpenWeb() && member.IsEndSupport(bearing.node))
    y += DrawnDepthAt(bearing.Middle()) - GetEndPostHeight();
  else if (cut && !cut->onTop)
    y = std::max(y, std::min(Bottom(cut->from).y, Bottom(cut->to).y) + cut->depth);
  return {Bottom(bearing.Middle()).x, y};
}

double DrawElevation(Sketch& sketch, const MemberElevation& elevation) {
  DrawMemberBody(sketch, elevation);
  DrawOpenings(sketch, elevation);
  DrawJoistEndDetails(sketch, elevation);
  const double above = DrawFloorAndBracing(sketch, elevation);
  DrawSupports(sketch, elevation);
  return above;
}
