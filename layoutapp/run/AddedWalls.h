#pragma once
// Adds interior shear walls to a building on trial, between the shear lines that it has. A long and narrow house often
// fails because too few walls run parallel to its short sides.
#include <optional>
#include <string>
#include <vector>

#include "building/lateral/results/BuildingDesignResults.h"
#include "building/structure/NewWalls.h"

struct LayoutContent;

class AddedWalls {
 public:
  // `model`: the construction with which the program draws new interior walls.
  AddedWalls(const LayoutContent& content, const WShearWall& model);

  // Plans one more wall next to the lines on which this design fails. Returns false if there is no place for it.
  bool AddFor(const BuildingDesignResults& failed);
  // Returns the building with the planned walls and with new loads, or nothing if loads can't be generated.
  std::optional<LayoutContent> Build() const;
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
  };
  static bool IsBeside(const Space& space, const WShearLine& line);
  bool HasAllPlaces() const;
  std::vector<Place> FindPlaces(const Space& space) const;
  std::optional<Place> FindPlace(const Space& space, float coordinate) const;
  int CountLevels(const Place& place) const;

  const LayoutContent& content_;
  WShearWall model_;
  std::vector<Space> spaces_;
};
