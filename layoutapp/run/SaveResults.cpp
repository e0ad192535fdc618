#include "layoutapp/run/SaveResults.h"

#include "building/design/DesignBuilding.h"
#include "building/structure/LineMaterials.h"
#include "common/documents/ResultsCsv.h"
#include "layoutapp/report/ResultsCsv.h"

namespace {

struct OtherSetting {
  const char* file;
  void (*change)(LayoutContent&);
};
constexpr OtherSetting OtherSettings[] = {
    {" Rigidity SF Dist Results",
     [](LayoutContent& content) { content.settings.design.distribution = ForceSharing::ByCapacity; }},
    {" Ignore All Gypsum Results", [](LayoutContent& content) { content.settings.design.woodOnlySeismic = true; }},
    {" Exclude Deflection Results",
     [](LayoutContent& content) { content.settings.design.calculateDeflection = false; }},
    {" Non-Worst Case Results", [](LayoutContent& content) { content.settings.design.worstDiaphragm = false; }},
    {" Similar Materials Results",
     [](LayoutContent& content) {
       content.settings.design.sameMaterials = true;
       MakeLinesAlike(content.structure);
     }},
    {" LRTP defl 4-term Results", [](LayoutContent& content) { content.settings.design.fourTerm = true; }},
    {" Exclude Flex Analysis Results", [](LayoutContent& content) { content.structure.flexibleAnalysis = false; }},
    {" Exclude Rigid Analysis Results", [](LayoutContent& content) { content.structure.rigidAnalysis = false; }},
};

void Save(const LayoutContent& content, const LayoutResults& results, const LayoutRunPlace& place, const char* file) {
  SaveResultsCsv(place.baseName + file + GetVersionTag() + ".csv",
                 RenderResultsCsv(content, results, results.settings));
}

}  // namespace

void SaveResultFiles(const LayoutEditor& editor, const LayoutRunPlace& place, bool underOtherSettings) {
  Save(editor.GetContent(), editor.GetResults(), place, " Results");
  if (!underOtherSettings) return;
  for (const OtherSetting& other : OtherSettings) {
    LayoutContent content = editor.GetContent();
    other.change(content);
    content.settings.design.MakeConsistent();
    WProgress progress;
    LayoutResults results;
    results.design = std::make_shared<const BuildingDesignResults>(
        DesignBuilding(content.structure, MakeDesignInput(content, RunExtent::Design), progress));
    results.settings = SettingsFor(place.workspace.settings, content.settings);
    Save(content, results, place, other.file);
  }
}
