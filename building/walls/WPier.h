#pragma once
#include <array>
#include <functional>
#include <vector>

#include "building/framing/WOpening.h"
#include "common/geometry/WQuadrilateral.h"

// Force transfer around openings: the wall as an assembly of rectangles with the shear that each of them takes.

enum class WPierKind : int {
  FullHeight = 0,         // beside the openings
  AboveBelowOpening = 1,  // their force is that of a strap
  AboveBelowPier = 2,     // likewise
};

inline constexpr int NoPier = -1;                          // a door has none below it
inline constexpr int ForceDirections = 2, ForceCases = 8;  // four forces with either diaphragm

struct WPier : WQuadrilateral {
  WPier(const WPoint& corner, const WPoint& opposite, bool skew, WPierKind kind) : kind(kind) {
    SetFromCorners(corner, opposite, skew);
  }
  WPierKind kind;
  std::array<float, 2> aspectFactors{1, 1};  // by sheathed side
  // By direction and case: shear per length of full-height piers, the force of a strap elsewhere.
  std::array<std::array<float, ForceCases>, ForceDirections> force{};

  float GetWidth() const { return GetBaseLine().GetPlanLength(); }
  float GetPierHeight() const { return GetHeight(WHeightOf::Lower); }
  float GetAspectRatio() const { return GetPierHeight() / GetWidth(); }
  float GetMinAspectFactor() const { return std::min(aspectFactors[0], aspectFactors[1]); }
};

// What the full-height pier of a segment is limited to by its height and width, by sheathed side.
using AspectFactor = std::function<float(float width, float height, int side)>;

// The piers of one wall. They follow from its corners and openings: build them again when these change.
class WWallPiers {
 public:
  struct AtOpening {
    int above = NoPier, below = NoPier, before = NoPier, after = NoPier;
  };
  struct AtSegment {  // beside the openings, one more than these
    int above = NoPier, below = NoPier, fullHeight = NoPier;
  };

  WWallPiers() = default;
  // `uniformHeights`: all openings count as high as the highest and as low as the lowest.
  WWallPiers(const WQuadrilateral& wall, const WOpeningArray& openings, bool uniformHeights,
             const AspectFactor& factor);

  bool IsEmpty() const { return piers_.empty(); }  // also of a wall without openings
  const std::vector<WPier>& GetPiers() const { return piers_; }
  const std::vector<AtOpening>& GetOpenings() const { return openings_; }
  const std::vector<AtSegment>& GetSegments() const { return segments_; }

  // How far above the wall's top its force comes in, as each opening feels it, in their order along the wall.
  void SetRises(std::vector<float> rises) { rises_ = std::move(rises); }
  // Spreads the shear force of the wall. `across`: what walls above bring down across each opening, in their order
  // along the wall; below 0 against the wall's own couple. It need not act, and so relieves nothing.
  void DistributeForces(float shear, int direction, int forceCase, const std::vector<float>& across = {});
  float GetSegmentShear(int segment, int direction, int forceCase) const;  // per length
  // In the strap at a corner of an opening, on the side of the pier before or after it.
  float GetStrapForce(int opening, bool after, int direction, int forceCase) const;
  // The pier with the largest force for its aspect factor; NoPier without any.
  int FindGoverningPier(int direction, int forceCase) const;

 private:
  int Add(const WPoint& corner, const WPoint& opposite, WPierKind kind);
  void Spread(float shear, int direction, int forceCase, const std::vector<float>& across);
  float GetWidth(int pier) const { return pier == NoPier ? 0 : piers_[pier].GetWidth(); }
  float GetHeight(int pier) const { return pier == NoPier ? 0 : piers_[pier].GetPierHeight(); }
  float GetWidthShare(int opening, bool after) const;

  bool skew_ = false;
  float length_ = 0, height_ = 0;
  std::vector<float> openingWidths_, rises_;
  std::vector<WPier> piers_;
  std::vector<AtOpening> openings_;
  std::vector<AtSegment> segments_;
};
