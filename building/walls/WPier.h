#pragma once
#include <array>
#include <functional>
#include <vector>

#include "building/framing/WOpening.h"
#include "common/geometry/WQuadrilateral.h"

// The piers of a force-transfer wall: the rectangles into which its openings divide it, and the shear in each of them.

enum class WPierKind : int {
  FullHeight = 0,  // a pier next to an opening
  AboveBelowOpening = 1,
  AboveBelowPier = 2,
};

inline constexpr int NoPier = -1;                          // for example below a door
inline constexpr int ForceDirections = 2, ForceCases = 8;  // four design rows for each kind of diaphragm

struct WPier : WQuadrilateral {
  WPier(const WPoint& corner, const WPoint& opposite, bool skew, WPierKind kind) : kind(kind) {
    SetFromCorners(corner, opposite, skew);
  }
  WPierKind kind;
  std::array<float, 2> aspectFactors{1, 1};  // strength factors of slender piers, by sheathed side
  // Unit shear by direction and case.
  std::array<std::array<float, ForceCases>, ForceDirections> force{};

  float GetWidth() const { return GetBaseLine().GetPlanLength(); }
  float GetPierHeight() const { return GetHeight(WHeightOf::Lower); }
  float GetAspectRatio() const { return GetPierHeight() / GetWidth(); }
  float GetMinAspectFactor() const { return std::min(aspectFactors[0], aspectFactors[1]); }
};

// Returns the factor by which the slenderness of a full-height pier reduces the strength of a sheathed side.
using AspectFactor = std::function<float(float width, float height, int side)>;

// The piers of one wall. They depend on its corners and openings: build them again when these change.
class WWallPiers {
 public:
  struct AtOpening {
    int above = NoPier, below = NoPier, before = NoPier, after = NoPier;
  };
  // The piers at a segment next to openings. A wall has one more segment than it has openings.
  struct AtSegment {
    int above = NoPier, below = NoPier, fullHeight = NoPier;
  };

  WWallPiers() = default;
  // `uniformHeights`: all openings count as reaching from the lowest bottom to the highest top.
  WWallPiers(const WQuadrilateral& wall, const WOpeningArray& openings, bool uniformHeights,
             const AspectFactor& factor);

  bool IsEmpty() const { return piers_.empty(); }  // true for a wall without openings
  const std::vector<WPier>& GetPiers() const { return piers_; }
  const std::vector<AtOpening>& GetOpenings() const { return openings_; }
  const std::vector<AtSegment>& GetSegments() const { return segments_; }

  // Sets how far above the top of the wall its force acts, for each opening in order along the wall.
  void SetRises(std::vector<float> rises) { rises_ = std::move(rises); }
  // Distributes the shear force of the wall to its piers. `across`: the vertical forces that pass each opening due to
  // walls above, in order along the wall. They don't count where they would relieve the wall, since they may be absent.
  void DistributeForces(float shear, int direction, int forceCase, const std::vector<float>& across = {});
  float GetSegmentShear(int segment, int direction, int forceCase) const;  // returns the shear per length
  // Returns the strap force at a corner of an opening. `after`: next to the pier after
  // the opening, else next to the one before.
  float GetStrapForce(int opening, bool after, int direction, int forceCase) const;
  // Returns the pier with the largest ratio of force to aspect factor, or NoPier if there is none.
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
