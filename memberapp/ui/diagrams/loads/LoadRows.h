#pragma once
// Loads on a member as pictures show them: one row for each type and direction, and all rows at the same scale.
#include <span>

#include "common/loads/WLoadArray.h"
#include "memberapp/ui/diagrams/LoadsPicture.h"
#include "memberapp/ui/diagrams/PositionScale.h"

struct LoadRow {
  WMemberLoadType type = WMemberLoadType::Dead;
  bool negative = false;
  struct Load {
    WDistribution kind = WDistribution::Line;  // Line, Point or Moment
    float start = 0, end = 0, atStart = 0, atEnd = 0;
    bool selected = false;
  };
  std::vector<Load> loads;
  // Length of the member. A point load is drawn as high as a line load over this length with the same total force.
  float length = 0;
  float extreme = 0;  // largest intensity, without its sign

  bool Has(WDistribution kind) const;
};

// Returns copies of the loads in which area loads are line loads, and loads over the
// full length begin and end with the member.
WLoadArray CopyLoadsForDrawing(const WMember& member, const WLoadArray& loads);

struct RowSorting {
  float length = 0;
  bool combine = false;             // true: loads of one type are added up
  const WLoad* selected = nullptr;  // the load that is highlighted, from CopyLoadsForDrawing
};
// Divides the loads into rows, in the order of `types`. Loads of one type that act in opposite directions get two rows.
// Axial loads and loads on the top of a panel are left out.
std::vector<LoadRow> SortIntoRows(const WLoadArray& loads, std::span<const WMemberLoadType> types,
                                  const RowSorting& how);

std::vector<LoadRow> SortIntoRows(const LoadsPicture& picture, const WLoadArray& loads,
                                  std::span<const WMemberLoadType> types);

// The size of each row, and of the gap after it, such that all rows take at most `room`.
class RowScale {
 public:
  RowScale(const Sketch& sketch, const std::vector<LoadRow>& rows, double room, bool upright);
  RowScale(double line, double perIntensity) : line_(line), perIntensity_(perIntensity), upright_(false) {}
  double Of(float intensity) const { return intensity * perIntensity_; }
  double HeightOf(const LoadRow& row) const;
  double PitchOf(const LoadRow& row) const;
  double PitchOfAll(const std::vector<LoadRow>& rows, bool negative) const;

 private:
  double line_, perIntensity_ = 0;
  bool upright_;
};
double CountLinesOfRows(const std::vector<LoadRow>& rows);  // least height of a beam's load rows, in lines of text

// Draws the loads of one row, on the side of the member to which `across` of the axis points. The arrows point towards
// the member. `pulls`: true if they point away from it, as for uplift.
void DrawLoadRow(Sketch& sketch, const DiagramAxis& axis, const LoadRow& row, const RowScale& scale, Color colour,
                 bool pulls = false);
// Draws a scale for the intensities of the line loads, starting at the origin of the axis.
void DrawLevelScale(Sketch& sketch, const DiagramAxis& axis, const LoadRow& row, const RowScale& scale);
void AddLoadPositions(PositionScale& positions, const LoadRow& row);
Color GetCaptionColour(const Sketch& sketch, WMemberLoadType type);
