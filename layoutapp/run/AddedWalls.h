#pragma once
// Adds interior shear walls to a building on trial, between the shear lines that it has. A long and narrow house often
// fails because too few walls run parallel to its short sides.
#include <algorithm>
#include <functional>
#include <limits>
#include <optional>
#include <string>
#include <vector>

#include "building/lateral/results/BuildingDesignResults.h"
#include "building/structure/NewWalls.h"

struct LayoutContent;
class LayoutWorkspace;

class AddedWalls {
 public:
  AddedWalls(const LayoutContent& content, const LayoutWorkspace& workspace);

  // Plans one more wall next to the line that fails most in this design and has a place for it. All walls are parallel.
  // Returns false if there is no place.
  bool AddFor(const BuildingDesignResults& failed);
  // Returns the building with the planned walls and with new loads, or nothing if loads can't be generated.
  std::optional<LayoutContent> Build() const;
  // Makes the planned walls as short as the test allows, to which it passes the building with them.
  void Shorten(const std::function<bool(const LayoutContent&)>& suffices);
  // Says where to draw the planned walls.
  std::string Describe() const;

 private:
  // The space between two neighbouring lines.
  struct Space {
    WLineOrientation orientation = WLineOrientation::None;
    float low = 0, high = 0;
    std::string lineAtLow = {};  // name of the line at `low`
    int walls = 0;               // number of planned walls, which divide the space into equal parts
  };
  struct Place {
    WPoint from, to;
    std::string atStart = {};  // name of the wall at which the new wall starts
    int levels = 0;            // the wall stands on this many levels, from the lowest up
    float GetLength() const { return std::max(to.x - from.x, to.y - from.y); }
  };
  static bool IsBeside(const Space& space, const WShearLine& line);
  bool HasAllPlaces() const;
  std::vector<Place> FindPlaces(const Space& space) const;
  std::optional<Place> FindPlace(const Space& space, float coordinate) const;
  int CountLevels(const Place& place) const;

  const LayoutContent& content_;
  const LayoutWorkspace& workspace_;
  std::vector<Space> spaces_;
  float longest_ = std::numeric_limits<float>::max();  // greatest length that the planned walls may have
};
