#pragma once
// Where the parts of a lying member are in a sketch, and the functions that draw them. Positions along the member are
// stored lengths in plan, from its physical start. Heights are in units of the sketch, from its underside.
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
  float depth = 0;      // at the start of the member; 0: the size isn't chosen yet
  float widthPart = 0;  // part of the depth that is due to the width, if the member is rotated about its axis
  float flange = 0;

  struct Bearing {
    int node = 0;
    float from = 0, to = 0, reaction = 0;
    SupportType type = SupportType::Beam;
    float Middle() const { return (from + to) / 2; }
  };
  std::vector<Bearing> nodes;  // bearings at all supports, and the free ends
  std::vector<Bearing> GetSupports() const;

  // --- the place in the sketch ---
  CPoint origin;  // where the underside of the member begins
  double scale = 0, depthScale = 0, slope = 0;
  // Fits the member into the box: over its full width, at most as high as the box, and from its bottom up.
  // The slope is drawn flatter if necessary.
  void Fit(const SketchBox& box, double steepestDegrees);
  double GetHeight() const;  // from the lowest point to the highest

  float GetDepthAt(float x) const;
  double DrawnDepthAt(float x) const { return GetDepthAt(x) * depthScale; }
  double GetGreatestDrawnDepth() const { return GetGreatestDepth() * depthScale; }
  double GetDrawnFlange() const;
  CPoint Bottom(float x, double up = 0) const { return origin + CSize(x * scale, x * scale * slope + up); }
  CPoint Top(float x, double up = 0) const { return Bottom(x, DrawnDepthAt(x) + up); }
  // Returns the upper edge of the member, raised by `up`, from end to end. It includes the ridge if there is one.
  std::vector<CPoint> TopLine(double up = 0) const;
  // Returns the outline of the part of the member between two positions. The outline begins `low` above the
  // underside, and ends `belowTop` below the top.
  std::vector<CPoint> Panel(float from, float to, double low = 0, double belowTop = 0) const;

  // The cut of a notch, if there is one to draw.
  struct Cut {
    float from = 0, to = 0;
    double depth = 0;  // drawn depth of the cut
    bool onTop = false;
  };
  std::optional<Cut> GetCut(int node) const;
  // Returns the length that is written below a notch. It includes the bearing.
  float GetNotchLength(int node) const;
  CPoint GetSeat(const Bearing& bearing) const;  // the middle of the level face on which the member rests

  bool IsIJoist() const { return member.GetMaterialType() == MaterialType::IJoist; }
  bool HasOpenWeb() const;
  bool IsPinnedTruss() const;
  bool HasBearingBlocks() const;  // true: supports are drawn with their bearing length, not as symbols
  // Returns the height of the end post if the joist hangs on its top chord: from the top of the joist down to its seat.
  double GetEndPostHeight() const;

 private:
  void FindDepth();
  void FindBearings();
  float GetRidgePlace() const;  // position of the ridge, measured from the left end
  bool HasRidge() const;
  float GetGreatestDepth() const;
};

// Draws everything but texts. Returns how far the floor or the bracing reaches above the top of the member.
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
  CSize half;  // half of the opening's length and height in the sketch
};
bool IsOpening(const WLoad& load);
OpeningPlace PlaceOpening(const MemberElevation& elevation, const WLoad& opening);
