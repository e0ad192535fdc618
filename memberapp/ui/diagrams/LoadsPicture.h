#pragma once
// A member with its loads, points of interest or openings, while they are entered.
#include "common/ui/Sketch.h"

class WLoad;
class WMember;
struct WSSettings;

struct LoadsPicture {
  const WMember& member;
  const WSSettings& settings;
  enum class Subject { Loads, PointsOfInterest, Openings } subject = Subject::Loads;
  bool combine = false;             // loads of one type are added up
  const WLoad* selected = nullptr;  // is stressed on the screen
  bool inPlane = false;             // wall panels: the loads in their plane in place of the others
};

Sketch LayOutBeamLoads(CDC& dc, const CRect& area, const LoadsPicture& picture);
Sketch LayOutColumnLoads(CDC& dc, const CRect& area, const LoadsPicture& picture);
