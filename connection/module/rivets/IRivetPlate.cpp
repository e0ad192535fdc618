#include "connection/module/rivets/IRivetPlate.h"

#include "connection/module/host/JointReport.h"
#include "connection/module/host/ModuleNumbers.h"
#include "connection/module/rivets/RivetTexts.h"

void IRivetPlate::SetLayout(const RivetPattern& pattern, float plateThickness) {
  pattern_ = pattern;
  SetSizeAround(GetRowSpan(pattern.perRow, pattern.spacingInRow), GetRowSpan(pattern.rows, pattern.rowSpacing),
                plateThickness);
}

FastenerLayout IRivetPlate::GetFastenerLayout() const {
  return {.shape = isNailed ? FastenerShape::NailOrScrew : FastenerShape::Rivet,
          .centres = PlaceRows(pattern_.rows, pattern_.perRow, pattern_.rowSpacing, pattern_.spacingInRow),
          .diameter = 3.2f,
          .headSize = 10,
          .length = pattern_.rivetLength};
}

// Writes the rivets of the plate. The texts for a side plate name the grain, since its rows run along it. The rows of a
// face plate run at an angle to the grain.
void IRivetPlate::WriteReport(JointReport& report) const {
  constexpr int Indent = 9;
  const bool skewed = role == PlateRole::Face;
  if (isNailed)
    report.Line(Indent, RivetText::NailPattern, pattern_.rows, pattern_.perRow);
  else
    report.Line(Indent, RivetText::Pattern, report.Length(pattern_.rivetLength, JointQuantity::FastenerLength),
                pattern_.rows, pattern_.perRow);
  if (pattern_.perRow > 1)
    report.Line(Indent, skewed ? RivetText::SpacingInRow : RivetText::SpacingAlongGrain,
                report.Length(pattern_.spacingInRow, JointQuantity::Spacing));
  if (pattern_.rows > 1)
    report.Line(Indent, skewed ? RivetText::RowSpacing : RivetText::SpacingAcrossGrain,
                report.Length(pattern_.rowSpacing, JointQuantity::Spacing));
}
