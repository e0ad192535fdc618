#pragma once
// The depth of I-joists that taper from end to end or are pitched to a ridge. Their sections are interpolated between
// those that the catalogue lists for their width.
#include <optional>
#include <vector>

#include "common/materials/WLMaterialData.h"

class WMember;

// Interpolates linearly between the two listed sections with the nearest depths.
// Returns nothing for depths outside the list.
std::optional<SectionEntry> InterpolateSection(const WidthEntry& width, float depth);

// The depth along a member. Positions are shares of the member's length, 0 at its left end.
class DepthProfile {
 public:
  explicit DepthProfile(const WMember& member);

  float GetDepthAt(float share) const;
  float GetLeastDepth() const;
  float GetGreatestDepth() const;
  bool IsListed() const;  // true if all depths lie within the catalogue's list

  // The following functions return values of the section along the joist. Call them only if IsListed() is true.
  SectionEntry SectionAtLocation(float share) const;  // of one ply
  std::vector<float> GetBreaks() const;  // ascending positions, between which all section values are linear
  float GetWeightAt(float share) const;  // per length, of one ply
  float GetMeanWeight() const;

 private:
  struct Corner {
    float share, depth;
  };
  std::vector<Corner> corners_;
  const WidthEntry* width_;
  float unitWeight_ = 0;  // weight per volume, for sections that list no weight
};

bool HasChangingDepth(const WMember& member);
