#include "memberapp/ui/diagrams/PositionScale.h"

#include <set>

#include "memberapp/ui/diagrams/PictureStyle.h"

void PositionScale::Draw(Sketch& sketch) const {
  if (supports_.empty()) return;
  std::vector<Mark> marks{supports_.back()};
  marks.insert(marks.end(), supports_.begin(), supports_.end() - 1);
  marks.insert(marks.end(), others_.begin(), others_.end());

  const CPen pen = sketch.Pen(PictureColour::Guide);
  const auto [first, last] = std::ranges::minmax(marks, {}, &Mark::place);
  sketch.AddLine({axis_.At(first.place), axis_.At(last.place)}, pen);
  const double line = sketch.Line();
  std::set<std::string> written;
  for (const Mark& mark : marks) {
    sketch.AddLine({axis_.At(mark.place, -0.15 * line), axis_.At(mark.place, 0.3 * line)}, pen);
    if (!mark.known || !written.insert(FormatDistance(mark.place)).second) continue;
    // Metric distances have their unit only once, at the first text.
    const std::string text = FormatDistance(mark.place, written.size() == 1);
    const CPoint anchor = axis_.At(mark.place, -0.2 * line);
    if (axis_.IsUpright())
      sketch.PlaceLabel(anchor, text, {LabelSide::Right});
    else if (&mark < marks.data() + supports_.size())
      sketch.PlaceLabel(anchor, text, {LabelSide::Below, LabelSide::BelowRight, LabelSide::BelowLeft});
    else
      sketch.PlaceLabel(anchor, text, {LabelSide::Below});
  }
}
