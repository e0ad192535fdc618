#include "member/checks/csa/Compression.h"

#include <algorithm>
#include <cmath>

#include "member/checks/csa/PanelHandbook.h"
#include "member/checks/csa/SizeFactors.h"
#include "member/checks/csa/Stability.h"
#include "member/checks/shared/Columns.h"
#include "member/checks/shared/PanelSection.h"
#include "member/checks/shared/SectionValues.h"

namespace {

using Factors = ModificationFactors;
constexpr float phi = 0.8f;
constexpr float LargestPanelSlenderness = 43;  // O86 8.4.5.3
// CLT Handbook 2.4.1.2: the greatest slenderness of a panel, and the share of its
// shear stiffness that counts for buckling.
constexpr float LargestByHandbook = 150, ShearStiffnessByHandbook = 0.75f;
constexpr float Pi = 3.14159265f;

float StabilityModulus(const CSACase& design) {
  return design.StabilityModulus() * design.ServiceFactor(Factors::Modulus);
}

// Returns the buckling length by which the moments of a panel are magnified. It is at least the whole height, since
// these moments are computed for a panel without braces.
float EulerLengthOfPanel(const DesignedMember& member, int span) {
  return std::max(GetPanelBucklingLength(member, span), member.lateral.depthLengthFactor * member.spans[span].length);
}

class Buckling {
 public:
  Buckling(const CSACase& design, int span, float duration)
      : design_(design),
        candidate_(design.candidate),
        lengths_(GetColumnLengths(design.run.member, span)),
        unbraced_(GetUnbracedColumnLengths(design.run.member, span)),
        area_(GetGrossArea(design.run.member.service, candidate_)),
        modulus_(StabilityModulus(design)) {
    strength_ = design.CompressionStrength() * duration * design.SystemFactor(Factors::Compression) *
                design.ServiceFactor(Factors::CompressionParallel) * design.FireFactor();
  }

  CSACompression::Direction AcrossDepth() const {
    if (!candidate_.Is(MaterialType::CLT))
      return Towards(&ColumnLengths::depth, candidate_.section.d, candidate_.AsBuilt().section.d);
    // A column cut from a panel may be so narrow that it buckles in the plane of its layers. So the
    // smaller one of thickness and width counts.
    const float inPlane = IsPanelColumn(design_.run.member.service, candidate_) ? candidate_.section.d : INFINITY;
    return Towards(&ColumnLengths::depth, std::min(ThicknessOf(candidate_), inPlane), ThicknessForSize());
  }
  CSACompression::Direction AcrossLayers() const {
    return Towards(&ColumnLengths::width, ThicknessOf(candidate_), ThicknessForSize());
  }
  // Returns how the column buckles in the direction of its width. `plies`: number of plies that buckle together.
  CSACompression::Direction AcrossWidth(int plies) const {
    const float count = static_cast<float>(plies);
    return Towards(&ColumnLengths::width, candidate_.PlyWidth() * count, candidate_.AsBuilt().PlyWidth() * count);
  }

 private:
  // Returns the thickness of a solid section with the same radius of gyration as the panel.
  float ThicknessOf(const Candidate& candidate) const {
    const float area = GetGrossArea(design_.run.member.service, candidate);
    return area > 0 ? std::sqrt(12 * candidate.section.I / area) : 0;
  }

  // Returns the thickness for the size factor. By the handbook it is that of the layers along the member,
  // and in a fire that of the residual section.
  float ThicknessForSize() const {
    if (!IsPanelByHandbook(design_)) return ThicknessOf(candidate_.AsBuilt());
    return design_.IsFire() ? ThicknessOf(candidate_)
                            : PanelSection(candidate_, design_.run.member.service).ThicknessAlongSpan();
  }

  float LargestSlenderness() const {
    if (!candidate_.Is(MaterialType::CLT)) return CSAMaxColumnSlenderness;
    return IsPanelByHandbook(design_) ? LargestByHandbook : LargestPanelSlenderness;
  }

  float SizeFactor(float dimension, float length) const {
    const DBSection& built = candidate_.AsBuilt().section;
    const float whole = design_.run.member.Length();
    switch (candidate_.material.materialType) {
      case MaterialType::SCL: return 1;
      case MaterialType::Glulam: return CSAGlulamCompressionFactor(built.b * built.d * whole * 1e-9f);
      case MaterialType::CLT: return CSALumberCompressionFactor(dimension, whole);
      default:
        return CSALumberCompressionFactor(dimension, design_.run.gravity.IsCodeEditionAtLeast(2019) ? whole : length);
    }
  }

  CSACompression::Direction Towards(float ColumnLengths::*across, float dimension, float asBuilt) const {
    // An effective length factor Ke below 1 doesn't reduce the buckling length of panels.
    const float length = std::max(lengths_.*across, candidate_.Is(MaterialType::CLT) ? unbraced_.*across : 0);
    CSACompression::Direction direction;
    direction.slenderness = length <= 0 ? 0 : dimension > 0 ? length / dimension : INFINITY;
    direction.tooSlender = !(direction.slenderness <= LargestSlenderness());
    direction.KZc = SizeFactor(asBuilt, unbraced_.*across);
    if (direction.tooSlender) {
      direction.KC = direction.resistance = InvalidSlenderness;
      return direction;
    }
    direction.KC = CSAColumnStability(direction.slenderness, strength_, direction.KZc, modulus_);
    direction.resistance = design_.ResistanceFactor(phi) * strength_ * area_ * direction.KZc * direction.KC;
    return direction;
  }

  const CSACase& design_;
  const Candidate& candidate_;
  const ColumnLengths lengths_, unbraced_;
  const float area_, modulus_;
  float strength_ = 0;
};

}  // namespace

CSACompression CSAResistCompression(const CSACase& design, int span, float duration) {
  const Candidate& candidate = design.candidate;
  const BuiltUpFastener fastener = GetCountedFastener(design.run.member.service, candidate);
  const Buckling buckling(design, span, duration);
  CSACompression result;
  auto& [depth, full, ply] = result.directions;
  depth = buckling.AcrossDepth();
  result.resistance = depth.resistance;
  result.tooSlender = depth.tooSlender;
  const bool panel = candidate.Is(MaterialType::CLT);
  if (panel && !IsPanelColumn(design.run.member.service, candidate)) return result;

  // Built-up columns buckle as one piece, with a factor for their fasteners, or
  // ply by ply. The higher resistance counts.
  const bool builtUp = candidate.plies > 1 && fastener != BuiltUpFastener::NoPlies;
  full = panel ? buckling.AcrossLayers() : buckling.AcrossWidth(candidate.plies);
  ply = builtUp ? buckling.AcrossWidth(1) : full;
  CSACompression::Governing width = CSACompression::Width;
  if (builtUp) {
    const float joined = design.IsGlulamAsLumber() ? 1 : GetBuiltUpColumnFactor(fastener);
    if (!full.tooSlender) full.resistance *= joined;
    const bool separate =
        fastener == BuiltUpFastener::NotConnected || (!ply.tooSlender && ply.resistance > full.resistance);
    if (separate)
      width = CSACompression::SinglePly;
    else
      result.builtUpFactor = joined;
  }
  const CSACompression::Direction& across = result.directions[width];
  result.tooSlender = depth.tooSlender || across.tooSlender;
  if (across.tooSlender || across.resistance < depth.resistance) {
    result.governing = width;
    result.resistance = across.resistance;
  } else {
    result.builtUpFactor = 1;
  }
  return result;
}

float CSAEulerLoad(const CSACase& design, int span) {
  const Candidate& candidate = design.candidate;
  const ColumnLengths lengths = GetColumnLengths(design.run.member, span);
  const bool weak = design.axis == SectionAxis::Weak || IsGlulamWall(design.run.member.service);
  const float length = candidate.Is(MaterialType::CLT) ? EulerLengthOfPanel(design.run.member, span)
                       : weak                          ? lengths.width
                                                       : lengths.depth;
  if (length <= 0) return INFINITY;
  const float inertia = weak ? GetWeakAxisInertia(design.run.member.service, candidate) : candidate.section.I;
  const float load = Pi * Pi * StabilityModulus(design) * design.WideFaceFactor(true) * inertia / (length * length);
  const float shear =
      candidate.section.cltGA * (IsPanelByHandbook(design) && !design.IsFire() ? ShearStiffnessByHandbook : 1);
  if (!candidate.Is(MaterialType::CLT) || !(shear > 0)) return load;
  const float form = design.run.gravity.IsCodeEditionAtLeast(2019) ? 1 : 1.2f;
  return load / (1 + form * load / shear);
}
