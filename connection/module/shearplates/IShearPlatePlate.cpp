#include "connection/module/shearplates/IShearPlatePlate.h"

#include <utility>

#include "connection/module/host/JointReport.h"
#include "connection/module/shearplates/ShearPlateTexts.h"
#include "connection/module/topology/IBeamToBeamSloped.h"

namespace {

constexpr int Indent = 9;

// Writes the diameters of the shear plates and of their bolts. If the report is metric, they are also written in
// inches, since shear plates are sold by sizes in inches.
void WriteDiameters(JointReport& report, const ShearPlateSize& size) {
  const ConnectorFormats inches = report.settings.formats.In(Imperial);
  const std::string plate = inches.Length(size.GetNominalDiameter(), JointQuantity::Diameter);
  const std::string bolt = inches.Length(size.boltDiameter, JointQuantity::Diameter);
  if (!report.IsMetric()) return report.Line(Indent, ShearPlateText::Sizes, plate, bolt);
  report.Line(Indent, ShearPlateText::SizesInBothUnits, plate, report.Length(size.diameter, JointQuantity::Diameter),
              bolt, report.Length(size.boltDiameter, JointQuantity::Diameter));
}

void WriteArrangement(JointReport& report, const ShearPlateLayout& layout) {
  report.Line(Indent, ShearPlateText::Count, layout.total,
              ModuleText(layout.total == 1 ? ShearPlateText::ShearPlate : ShearPlateText::ShearPlates),
              layout.total * IBeamToBeamSloped::FacePlateCount);
  if (layout.total > 1)
    report.Line(Indent, ShearPlateText::Arrangement, layout.rows,
                ModuleText(layout.rows == 1 ? ShearPlateText::Row : ShearPlateText::Rows));
  if (layout.rows > 1)
    report.Line(Indent, ShearPlateText::RowSpacing, report.Length(layout.rowSpacing, JointQuantity::Spacing));
  if (layout.GetPerRow() > 1)
    report.Line(Indent, ShearPlateText::SpacingInRow, report.Length(layout.spacing, JointQuantity::Spacing));
}

}  // namespace

void IShearPlatePlate::LayOut(const ShearPlateLayout& shearPlates, float bottomDistance) {
  shearPlates_ = shearPlates;
  for (const PlateEdge edge : {PlateEdge::Inner, PlateEdge::Top, PlateEdge::Outer})
    SetEdgeDistance(edge, GetShearPlateEdgeDistance(shearPlates.GetSize()));
  SetEdgeDistance(PlateEdge::Bottom, bottomDistance);
  boltCount = shearPlates.total;
  SetLayout({.diameter = shearPlates.GetSize().boltDiameter,
             .rows = shearPlates.rows,
             .perRow = shearPlates.GetPerRow(),
             .rowSpacing = shearPlates.rowSpacing,
             .spacing = shearPlates.spacing,
             .thickness = shearPlates.thickness});
}

// Returns the positions of the shear plates on the steel plate. Some rows are short, which means that they have fewer
// shear plates than the others: the last row if the shear plates can't be divided evenly, or every second row if the
// rows are staggered. Short rows lack their upper shear plates.
FastenerLayout IShearPlatePlate::GetFastenerLayout() const {
  FastenerLayout fasteners = IBoltPlate::GetFastenerLayout();
  const std::vector<PlatePoint> places = std::exchange(fasteners.centres, {});
  for (int i = 0; i < std::ssize(places); ++i) {
    if (!shearPlates_.IsShortRow(i / layout.perRow))
      fasteners.centres.push_back(places[i]);
    else if (i % layout.perRow < shearPlates_.GetShortRowCount())
      fasteners.centres.push_back({places[i].x, places[i].y + shearPlates_.GetShortRowShift()});
  }
  fasteners.shearPlateDiameter = shearPlates_.GetSize().GetNominalDiameter();
  fasteners.shearPlateDepth = shearPlates_.GetSize().depth;
  return fasteners;
}

void IShearPlatePlate::WriteReport(JointReport& report) const {
  WriteDiameters(report, shearPlates_.GetSize());
  if (washer && washer->adequate) washer->WriteSizeLine(report, Indent);
  WriteArrangement(report, shearPlates_);
  WriteSteelChecks(report, Indent);
}
