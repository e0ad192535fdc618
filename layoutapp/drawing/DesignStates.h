#pragma once
// What the drawings say about the design of a wall.
#include "layoutapp/drawing/ShownElevation.h"

// What of a wall's design fails: its shear strength, its cladding, or what else a design finds at it, such as
// hold-downs and drift. Several may.
struct DesignFailure {
  bool shear = false, cladding = false, others = false;
  bool Any() const { return shear || cladding || others; }
  void Add(DesignFailure more) {
    shear |= more.shear;
    cladding |= more.cladding;
    others |= more.others;
  }
};
// For any of its forces, for one, or for those of one kind.
DesignFailure FindDesignFailure(const BuildingDesignResults& results, int wall, std::optional<ShownCase> only = {});
DesignFailure FindDesignFailure(const BuildingDesignResults& results, int wall, WForceGroup group);
// For those that a view shows: of its case, from either side, or all that may govern.
DesignFailure FindFailureInView(const DrawingInput& input, LoadDisplay::Group group, int wall, ShownCase shown);

// "1-2", followed by the standard wall that it was made from or by its group of equal designs, as the options ask.
struct WallLabelParts {
  bool name = true, standardWall = false, designGroup = false;
};
std::string MakeWallLabel(const DrawingInput& input, int wall, WallLabelParts parts, ShownCase shown);
