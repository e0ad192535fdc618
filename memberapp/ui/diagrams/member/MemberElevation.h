#pragma once
// Where the parts of a lying member stand in a sketch, and the painters of those parts. Places along the member are
// stored lengths in plan from its physical start; heights are units of the sketch above its underside.
#include <optional>

#include "member/model/WSupportingMember.h"
#include "memberapp/ui/diagrams/PictureStyle.h"

enum class PictureKind { Input, Loads, Summary };

struct MemberElevation {
  MemberElevation(const WMember& member, const WSSettings& settings, PictureKind kind);

  const WMember& member;
  const WSSettings& settings;
  const PictureKind kind;
  float length = 0;
  float depth = 0;      // at the start; 0 while it is open
  float widthPart = 0;  // of the depth, where the member is turned about its axis
  float flange = 0;

  struct Bearing {
    int node = 0;
    float from = 0, to = 0, reaction = 0;
    SupportType type = SupportType::Beam;
    float Middle() const { return (from + to) / 2; }
  };
  std::vector<Bearing> nodes;  // free ends too
  std::vector<Bearing> GetSupports() const;

  // --- the place in the sketch ---
  CPoint origin;  // of the underside
  double scale = 0, depthScale = 0, slope = 0;
  // Takes the width of the box and at most its height, from its bottom up; flatter than it is where that is needed.
  void Fit(const SketchBox& box, double steepestDegrees);
  double GetHeight() const;  // from the lowest point to the highest

  float GetDepthAt(float x) const;
  double DrawnDepthAt(float x) const { return GetDepthAt(x) * depthScale; }
  double GetGreatestDrawnDepth() const { return GetGreatestDepth() * depthScale; }
  double GetDrawnFlange() const;
  CPoint Bottom(float x, double up = 0) const { return origin + CSize(x * scale, x * scale * slope + up); }
  CPoint Top(float x, double up = 0) const { return Bottom(x, DrawnDepthAt(x) + up); }
  std::vector<CPoint> TopLine(double up = 0) const;  // over the ridge
  // Between two places: from `low` above the underside to `belowTop` under the top.
  std::vector<CPoint> Panel(float from, float to, double low = 0, double belowTop = 0) const;

  // The cut of a notch, where one is drawn.
  struct Cut {
    float from = 0, to = 0;
    double depth = 0;  // drawn
    bool onTop = false;
  };
  std::optional<Cut> GetCut(int node) const;
  float GetNotchLength(int node) const;          // with the bearing, as its label gives it
  CPoint GetSeat(const Bearing& bearing) const;  // the middle of the level face on which the member rests

  bool IsIJoist() const { return member.GetMaterialType() == MaterialType::IJoist; }
  bool HasOpenWeb() const;
  bool IsPinnedTruss() const;
  bool HasBearingBlocks() const;    // supports are drawn to their bearing length, and not as symbols
  double GetEndPostHeight() const;  // open webs hang on their top chord: from the top down to the seat

 private:
  void FindDepth();
  void FindBearings();
  float GetRidgePlace() const;  // from the left end
  bool HasRidge() const;
  float GetGreatestDepth() const;
};

// All but texts. Returns how far the floor or the bracing reaches above the top.
double DrawElevation(Sketch& sketch, const MemberElevation& elevation);
double GetSupportHeight(const Sketch& sketch);  // the room that supports take below the member

void DrawMemberBody(Sketch& sketch, const MemberElevation& elevation);
void DrawJoistProfile(Sketch& sketch, const MemberElevation& elevation);
void DrawOpenWeb(Sketch& sketch, const MemberElevation& elevation);
void DrawOpenings(Sketch& sketch, const MemberElevation& elevation);
void DrawJoistEndDetails(Sketch& sketch, const MemberElevation& elevation);
void DrawSupports(Sketch& sketch, const MemberElevation& elevation);
double DrawFloorAndBracing(Sketch& sketch, const MemberElevation& elevation);

struct OpeningPlace {
  float x = 0, length = 0, height = 0;
  CPoint centre;
  CSize half;  // drawn
};
bool IsOpening(const WLoad& load);
OpeningPlace PlaceOpening(const MemberElevation& elevation, const WLoad& opening);
