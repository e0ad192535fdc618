#include "layoutapp/ui/elevation/WLElevationView.h"

#include "common/units/QuantityText.h"
#include "layoutapp/drawing/ElevationDrawing.h"
#include "layoutapp/ui/app/WLApp.h"
#include "layoutapp/ui/app/WLDocument.h"
#include "layoutapp/ui/app/WLMainFrame.h"

ShownDrawing WLElevationView::Describe(const DrawingInput& input) const {
  return DescribeElevation(input);
}

void WLElevationView::ShowPosition(const WPoint& position) const {
  const int axis = GetAxes().across;
  WithFormats([&](const WFormatSettings&) {
    WLApp::Get().GetMainFrame().ShowCoordinates(
        (axis == 0 ? "X: " : "Y: ") + FormatLength(position[axis], {.label = true}),
        "Z: " + FormatLength(position.z, {.label = true}));
  });
}

PageHeader WLElevationView::MakePrintHeader() const {
  return GetDoc().MakePageHeader("Elevation");
}
