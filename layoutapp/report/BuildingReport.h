#pragma once
// Builds the design report of a building from the drawing, the results of its design, and the choices of the user.
#include <ctime>
#include <memory>
#include <string>

#include "building/lateral/results/BuildingDesignResults.h"
#include "building/lateral/results/LoadGenerationResult.h"
#include "building/structure/WStructure.h"
#include "common/base/SetRevert.h"
#include "common/edition/LayoutFeatures.h"
#include "common/report/ReportDocument.h"
#include "common/units/Units.h"
#include "layoutapp/document/LayoutContent.h"
#include "layoutapp/document/LayoutResults.h"

// What the user wants to see. Nothing here changes a verdict.
struct ReportChoice {
  LayoutSettings settings;            // the present settings: switches, units, company, project
  int firstLevel = 1, lastLevel = 0;  // levels in the report; lastLevel 0: up to the highest
  std::string path = {};              // path of the building's file; empty if it was never saved
  std::time_t time = std::time(nullptr);
  LayoutFeatures features = GetLayoutFeatures();
};

// The input for one report. While it exists, numbers are written as in the report: decimal
// feet or metres, with all their decimals.
class BuildingReportInput {
 public:
  // Uses the building that was designed, with the settings of that run; before a design, the drawing as it is.
  BuildingReportInput(const LayoutContent& content, const LayoutResults& results, const ReportChoice& choice);

  const WStructure& structure;
  const LayoutSettings& settings;                 // settings with which the building was designed
  const BuildingDesignResults* design;            // results of the design; null before a design
  const LoadGenerationResult* generation;         // null if loads were not generated since the file was opened
  const WLoadGenerationPreferences& preferences;  // preferences that the loads were generated with
  const ReportChoice& choice;
  const LayoutFeatures& features = choice.features;
  int firstLevel, lastLevel;  // levels that the report shows, from 1

  bool Shows(ReportSwitch section) const { return choice.settings.options.report[section]; }
  bool Shows(LoadOption option) const { return choice.settings.loadDisplay.Shows(LoadDisplay::Results, option); }
  bool IsShown(int level) const { return level >= firstLevel && level <= lastLevel; }
  std::string NameShownLevels() const;  // "level 2", "levels 2 to 3"; empty if all are shown
  // True if the building has loads of this type, whether generated or entered.
  bool HasLoads(WLoadType type) const { return structure.loads.HasLoadType(type); }

 private:
  const SetRevert<NumberFormats> numbers_;
};

// Writes a length in inches or millimetres; FormatLength writes feet or metres here.
std::string FormatShortLength(float length, int precision);
std::string GetStoreyWord();                     // "Story", in Canada "Storey"
std::string FormatReportTime(std::time_t time);  // "Dec. 8, 2026  09:05:00"

ReportDocument BuildBuildingReport(const BuildingReportInput& input);
