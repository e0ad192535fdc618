#include "connection/module/shearplates/ShearPlateReport.h"

#include "connection/module/dowels/DowelReport.h"
#include "connection/module/dowels/DowelTexts.h"
#include "connection/module/host/JointReport.h"
#include "connection/module/shearplates/ShearPlateTexts.h"

namespace {

constexpr int Step = 3;

// Writes a capacity and the ratio of the load to it. `check`: the check that this ratio belongs to; None for a
// component of the load, since only the resultant is checked.
void WriteCapacity(JointReport& report, int indent, JointCheck check, auto text, float load,
                   std::optional<float> capacity) {
  if (!(capacity > 0)) return;
  if (check != JointCheck::None) report.Compare(check, load, *capacity);
  report.Line(indent, text, report.Force(*capacity), load / *capacity);
}

void WriteParallel(JointReport& report, int indent, JointCheck check, float load,
                   const ShearPlateResistance& resistance) {
  report.Line(indent, CodeTexts::ParallelLoad, report.Force(load));
  WriteCapacity(report, indent, check, CodeTexts::ParallelCapacity, load, resistance.parallel);
  WriteCapacity(report, indent, JointCheck::NetTension, DowelText::NetTension, load, resistance.netTension);
  WriteCapacity(report, indent, JointCheck::RowTearOut, DowelText::RowTearOut, load, resistance.rowTearOut);
  WriteCapacity(report, indent, JointCheck::GroupTearOut, DowelText::GroupTearOut, load, resistance.groupTearOut);
}

void WritePerpendicular(JointReport& report, int indent, JointCheck check, const ShearPlateTask& task,
                        const ShearPlateSelection& selection) {
  const float load = task.GetPerpendicularLoad();
  report.Line(indent, CodeTexts::PerpendicularLoad, report.Force(load));
  WriteCapacity(report, indent, check, CodeTexts::PerpendicularCapacity, load, selection.resistance.perpendicular);
  WriteEffectiveShear(report, indent, task.member, load, *selection.shear);
  report.Line(indent, CodeTexts::LoadedEdgeDistance,
              report.Length(selection.layout.edgeDistance, JointQuantity::Spacing));
}

}  // namespace

void WriteShearPlateResults(JointReport& report, int indent, const ShearPlateTask& task,
                            const ShearPlateSelection& selection) {
  const ShearPlateResistance& resistance = selection.resistance;
  if (!selection.shear) {
    WriteParallel(report, indent, JointCheck::Connection, task.load, resistance);
  } else if (resistance.parallel == 0) {
    WritePerpendicular(report, indent, JointCheck::Connection, task, selection);
  } else {
    report.Line(indent, DowelText::ParallelToGrain);
    WriteParallel(report, indent + Step, JointCheck::None, task.GetParallelLoad(), resistance);
    report.Line(indent, DowelText::PerpendicularToGrain);
    WritePerpendicular(report, indent + Step, JointCheck::None, task, selection);
    report.Line(indent, DowelText::Resultant);
    indent += Step;
    report.Line(indent, CodeTexts::AngledLoad, report.Force(task.load), task.angle / RightAngle * 90);
    WriteCapacity(report, indent, JointCheck::Connection, ShearPlateText::ResultantCapacity, task.load,
                  resistance.capacity);
  }
  // The lines above show the resistance of the wood. If the metal of the shear plates is weaker, the capacity is less
  // than these values give, and this line says why.
  if (resistance.metalGoverns)
    report.Line(indent, ShearPlateText::MetalGoverns, report.Force(GetSteelLimit(selection.layout.GetSize())));
}

void WriteShearPlateWarnings(JointReport& report, const std::string& plateName, const ShearPlateTask& task,
                             const ShearPlateSelection& selection) {
  if (selection.shear) WriteDepthWarning(report, plateName, *selection.shear);
  if (const std::optional<float> Tr = selection.resistance.netTension)
    WriteNetTensionWarning(report, plateName, task.GetParallelLoad(), *Tr);
}
