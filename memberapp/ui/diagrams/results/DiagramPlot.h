#pragma once
// What one analysis diagram shows, before it has a place on a page. Stored units; places from the first reaction point.
#include "analysis/AnalysisResults.h"
#include "memberapp/ui/diagrams/ResultDiagrams.h"
#include "memberapp/ui/diagrams/loads/LoadRows.h"

struct DiagramPlot {
  std::string heading;
  struct LegendLine {
    std::string text;
    Color colour = 0;
    std::string shortText = {};  // where the text is too long for one line
  };
  std::vector<LegendLine> legend;
  std::string note;

  struct Curve {
    std::vector<CurvePoint> points;
    Color colour = 0;
    enum class Look { Filled, Plain, Faint, Dotted } look = Look::Filled;
  };
  std::vector<Curve> curves;

  // A text beside the curve. Where two would touch, the first one stays.
  struct Mark {
    CurvePoint at;
    std::string text;
    Color colour = 0;
    bool critical = false, withPosition = true;
    bool inner = false;  // on the design curve, inside that of the largest values
  };
  std::vector<Mark> marks;

  std::vector<Mark> reactions;    // arrows at the member
  float bearing = 0, uplift = 0;  // arrows at the base of a column
  std::vector<LoadRow> loads;     // the positive and the negative ones
  float axialLoad = 0;
};

// The curves of the chosen combination; the critical results where it has none.
const MemberDiagramData& GetShownCurves(const DiagramSource& source, int combination);
DiagramPlot DescribeDiagram(DiagramKind kind, const DiagramSource& source, const DiagramChoice& choice);
