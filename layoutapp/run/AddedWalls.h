#pragma once
// Adds interior shear walls to a building on trial, between the shear lines that it has. A long and narrow house often
// fails because too few walls run parallel to its short sides.
#include <functional>
#include <limits>
#include <optional>
#include <string>
#include <vector>

#include "building/lateral/results/BuildingDesignResults.h"
#include "layoutapp/run/WallEdits.h"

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
    const WShearLine *low = nullptr, *high = nullptr;
    int walls = 0;  // number of planned walls, which divide the space into equal parts
    float GetPart() const { return (high->GetConstant() - low->farCoordinate) / static_cast<float>(walls + 1); }
  };
  struct Place {
    WPoint from, to;
    std::string atStart = {};  // name of the wall at which the new wall starts
    int levels = 0;            // the wall stands on this many levels, from the lowest up
    float GetLength() const { return (to - from).GetPlanLength(); }
  };
  bool HasAllPlaces() const;
  std::vector<Place> FindPlaces(const Space& space) const;
  std::optional<Place> FindPlace(const Space& space, float coordinate) const;
  int CountLevels(const Place& place) const;

  const LayoutContent& content_;
  const LayoutWorkspace& workspace_;
  // New walls are placed in round steps, which users can hit with the mouse.
  const float step_ = GetRoundLength(1, 0.25);
  // A wall between two exterior walls leaves room for a passage. Next to an interior wall, the rooms behind that one
  // lead past the new wall. No wall is shorter than a passage.
  const float passage_ = GetRoundLength(4, 1.25);
  std::vector<Space> spaces_;
  float longest_ = std::numeric_limits<float>::max();  // greatest length that the planned walls may have
};
