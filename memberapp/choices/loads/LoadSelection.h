#pragma once
// The rows that the user has selected in the lists of loads, points of interest and web holes, and how
// pictures show the loads. An open document keeps these choices, but doesn't save them.
// MemberContent::GetSelectedLoad returns the selected load itself.
#include <array>

enum class LoadPage { Loads = 0, PointsOfInterest = 1, WebHoles = 2 };

struct LoadSelection {
  std::array<int, 3> rows{};      // the selected row of each LoadPage
  bool combineInDrawing = false;  // loads of one type are drawn as their sum
  bool showsInPlane = false;      // wall panels: the in-plane loads are drawn in place of the others
};
