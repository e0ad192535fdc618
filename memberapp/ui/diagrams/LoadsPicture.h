#pragma once
// What a picture shows of a member while its loads, points of interest or openings are entered.
#include "common/ui/Sketch.h"

class WLoad;
class WMember;
struct WSSettings;

struct LoadsPicture {
  const WMember& member;
  const WSSettings& settings;
  enum class Subject { Loads, PointsOfInterest, Openings } subject = Subject::Loads;
  bool combine = false;             // true: loads of one type are added up
  const WLoad* selected = nullptr;  // the load that is highlighted on the screen
  bool inPlane = false;             // true: shows only the in-plane loads of a wall panel
};

Sketch LayOutBeamLoads(CDC& dc, const CRect& area, const LoadsPicture& picture);
Sketch LayOutColumnLoads(CDC& dc, const CRect& area, const LoadsPicture& picture);
