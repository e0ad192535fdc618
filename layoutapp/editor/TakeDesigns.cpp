#include "layoutapp/editor/TakeDesigns.h"

#include "building/design/EnterDesigns.h"
#include "layoutapp/document/LayoutContent.h"
#include "layoutapp/document/LayoutResults.h"
#include "layoutapp/document/ShownForces.h"

Refusal TakeDesigns(LayoutContent& content, const LayoutResults& results) {
  if (!EnterDesigns(content.structure, *results.design, GetShownDiaphragm(content)))
    return "No wall was designed for the kind of diaphragm that the drawing shows (flexible or rigid). Choose the "
           "other kind under View > Loads Shown.";
  content.progress.designApplied = true;
  return {};
}
