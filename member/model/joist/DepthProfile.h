#pragma once
// I-joists whose depth changes along them: tapered from end to end, or pitched to a ridge. Their sections lie between
// those that the catalogue lists for their width.
#include <optional>
#include <vector>

#include "common/materials/WLMaterialData.h"

class WMember;

// Linear between the two listed depths around it; nothing beyond the list.
std::optional<SectionEntry> InterpolateSection(const WidthEntry& width, float depth);

// Places are shares of the member's length, 0 at its left end.
class DepthProfile {
 public:
  explicit DepthProfile(const WMember& member);

  float GetDepthAt(float share) const;
  float GetLeastDepth() const;
  float GetGreatestDepth() const;
  bool IsListed() const;  // the catalogue has sections on both sides of every depth

  // These need IsListed.
  SectionEntry SectionAtLocation(float share) const;  // of one ply
  std::vector<float> GetBreaks() const;               // ascending: between them every section value is linear
  float GetWeightAt(float share) const;               // per length, of one ply
  float GetMeanWeight() const;

 private:
  struct Corner {
    float share, depth;
  };
  std::vector<Corner> corners_;
  const WidthEntry* width_;
  float unitWeight_ = 0;  // where the sections list no weight
};

bool HasChangingDepth(const WMember& member);
