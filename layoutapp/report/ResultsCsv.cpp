#include "layoutapp/report/ResultsCsv.h"

#include "common/documents/ResultsCsv.h"
#include "platform/core/Text.h"

namespace {

// Functions that write the tables for each kind of force and diaphragm, in the order of the file.
constexpr CsvWriter* TablesOfForces[] = {WriteShearResultsCsv,         WriteHolddownsCsv,
                                         WriteDragStrutsCsv,           WriteDeflectionCsv,
                                         WriteHolddownDisplacementCsv, WriteStoreyDriftCsv};

}  // namespace

void AddCsvLines(std::string& text, const std::string& title, const CsvRow& headings, const std::vector<CsvRow>& rows) {
  text += "Table: " + title + "\n";
  for (size_t i = 0; i < headings.size(); ++i) text += (i ? "," : "") + headings[i];
  text += "\n";
  for (const CsvRow& row : rows) {
    for (size_t i = 0; i < row.size(); ++i) text += (i ? "," : "") + CsvField(Trim(row[i]));
    text += "\n";
  }
}

std::string GetCsvQualifier(const ReportPlace& place) {
  return Format("(%s %s design)", place.IsRigid() ? "Rigid" : "Flexible", place.IsSeismic() ? "Seismic" : "Wind");
}

std::string RenderResultsCsv(const LayoutContent& content, const LayoutResults& results,
                             const LayoutSettings& settings) {
  ReportChoice choice{.settings = settings};
  if (IsUSA()) {  // the headings say that forces are in pounds
    choice.settings.format.UnitSystem = Imperial;
    choice.settings.format.ForceUnits = Scale::Pound;
  }
  const AppliedSettings applied(choice.settings);
  const BuildingReportInput input(content, results, choice);
  std::string text;
  if (!input.design) return text;
  for (const ReportPart part : {ReportPart::Wind, ReportPart::Seismic}) {
    const bool wind = part == ReportPart::Wind;
    if (input.HasLoads(wind ? WLoadType::WindShear : WLoadType::Seismic))
      for (const WDiaphragmMode diaphragm : Diaphragms) {
        const bool rigid = diaphragm == WDiaphragmMode::Rigid;
        const WForceGroup group = wind ? WForceGroup::Wind : WForceGroup::Seismic;
        if (rigid ? !input.structure.rigidAnalysis || !input.design->rigidPossible[group]
                  : !input.structure.flexibleAnalysis)
          continue;
        for (CsvWriter* write : TablesOfForces) write(input, {part, diaphragm}, text);
      }
    if (wind && input.HasLoads(WLoadType::WindCladding)) WriteCladdingCsv(input, {ReportPart::Cladding}, text);
  }
  return text;
}
