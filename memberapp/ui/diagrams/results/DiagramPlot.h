#pragma once
// What one analysis diagram shows, before it has a place on a page. Stored units; positions
// are measured from the first reaction point.
#include "analysis/AnalysisResults.h"
#include "memberapp/ui/diagrams/ResultDiagrams.h"
#include "memberapp/ui/diagrams/loads/LoadRows.h"

struct DiagramPlot {
  std::string heading;
  struct LegendLine {
    std::string text;
    Color colour = 0;
    std::string shortText = {};  // used if the text is too long for one line
  };
  std::vector<LegendLine> legend;
  std::string note;

  struct Curve {
    std::vector<CurvePoint> points;
    Color colour = 0;
    enum class Look { Filled, Plain, Faint, Dotted } look = Look::Filled;
  };
  std::vector<Curve> curves;

  // A text next to the curve. If two texts would touch, only the first one is written.
  struct Mark {
    CurvePoint at;
    std::string text;
    Color colour = 0;
    bool critical = false, withPosition = true;
    // True: the mark is at the shear for which the member is designed, which is less
    // than the shear of the curve near supports.
    bool inner = false;
  };
  std::vector<Mark> marks;

  std::vector<Mark> reactions;    // reactions, which are drawn as arrows at the member
  float bearing = 0, uplift = 0;  // forces at the base of a column, drawn as arrows
  std::vector<LoadRow> loads;     // rows of positive and of negative loads
  float axialLoad = 0;
};

// Returns the curves of one load combination, or the critical results if this combination has no curves.
const MemberDiagramData& GetShownCurves(const DiagramSource& source, int combination);
DiagramPlot DescribeDiagram(DiagramKind kind, const DiagramSource& source, const DiagramChoice& choice);
