#pragma once
// What the user has selected among the loads of a member. It outlives the load input, is used by the pictures, and
// isn't stored. The selected load itself is MemberContent::GetSelectedLoad.
#include <array>

enum class LoadPage { Loads = 0, PointsOfInterest = 1, WebHoles = 2 };

struct LoadSelection {
  std::array<int, 3> rows{};      // the selected row of each LoadPage
  bool combineInDrawing = false;  // loads of one type are drawn as their sum
  bool showsInPlane = false;      // wall panels: the in-plane loads are drawn in place of the others
};
