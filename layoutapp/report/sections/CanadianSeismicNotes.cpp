#include "layoutapp/report/sections/CanadianSeismicNotes.h"

#include <algorithm>

#include "building/deflection/IrregularityRules.h"
#include "building/site/FollowSite.h"
#include "layoutapp/report/sections/ReportRows.h"
#include "platform/core/Text.h"

const char* GetHighSeismicText(const LayoutDesignSettings& settings, bool high) {
  if (settings.IsNbcAtLeast(2020))
    return high ? "the seismic category is SC3 or SC4" : "the seismic category is SC1 or SC2";
  return high ? "IeFaSa(0.2) is 0.35 or more" : "IeFaSa(0.2) is less than 0.35";
}

const char* GetImportanceText(const BuildingReportInput& input) {
  switch (input.structure.site.general.importance) {
    case Importance::PostDisaster: return "post-disaster";
    case Importance::High: return "high importance";
    default: return nullptr;
  }
}

std::string GetAdditionalDesign(const BuildingReportInput& input) {
  const char* importance = GetImportanceText(input);
  if (input.structure.generation.earthquake != SeismicRun::Frequent || !importance) return {};
  const Importance category = input.structure.site.general.importance;
  return Format("Additional seismic design of a %s building, NBC 4.1.8.23.(%d): earthquakes of %s", importance,
                category == Importance::PostDisaster ? 2 : 3, GetProbability(SeismicRun::Frequent, category));
}

const char* GetDriftClause(const BuildingReportInput& input) {
  if (GetAdditionalDesign(input).empty()) return "NBC 4.1.8.13.(3)";
  const bool postDisaster = input.structure.site.general.importance == Importance::PostDisaster;
  return postDisaster ? "NBC 4.1.8.23.(2)(b)" : "NBC 4.1.8.23.(3)(b)";
}

const char* GetStoreyStiffnessClause(const BuildingReportInput& input) {
  const bool since2020 = input.settings.design.IsNbcAtLeast(2020);
  switch (input.structure.site.general.importance) {
    case Importance::PostDisaster: return since2020 ? "4.1.8.10.(2)(e)" : "4.1.8.10.(2)(d)";
    case Importance::High: return since2020 ? "4.1.8.10.(3)(e)" : nullptr;
    default: return nullptr;
  }
}

bool IsAnchorageRaised(const BuildingReportInput& input) {
  return IsCanada() && input.structure.loads.HasLoadType(WLoadType::Seismic) &&
         input.structure.generation.earthquake == SeismicRun::Design &&
         WSeismicSite(input.structure.site, input.settings.design).IsHighSeismic();
}

namespace {

const IrregularitySummary& GetSummary(const BuildingReportInput& input, const ReportPlace& place) {
  return input.design->irregularitySummaries[place.IsRigid() ? 1 : 0];
}

}  // namespace

bool HasForbiddenIrregularity(const BuildingReportInput& input, const ReportPlace& place) {
  return GetSummary(input, place).violatesCode ||
         std::ranges::any_of(input.design->irregularities, [&](const FoundIrregularity& found) {
           return found.diaphragm == place.diaphragm && (found.forbidden == IrregularityStatus::PerLevel ||
                                                         std::ranges::any_of(found.places, IsSofterThanAbove));
         });
}

std::string DescribeOffsetWalls(const BuildingReportInput& input, WDiaphragmMode diaphragm) {
  const LayoutDesignSettings& settings = input.settings.design;
  const bool offset = std::ranges::any_of(input.design->irregularities, [&](const FoundIrregularity& found) {
    return found.diaphragm == diaphragm && found.found == IrregularityStatus::PerLevel &&
           (found.kind == IrregularityKind::InPlaneOffset || found.kind == IrregularityKind::OutOfPlaneOffset);
  });
  if (!IsCanada() || !offset || !WSeismicSite(input.structure.site, settings).IsHighSeismic()) return {};
  return Format(
      "Some drag strut and hold-down forces may be incorrect because at least one irregularity exists such that clause "
      "4.1.8.15.(%d) cannot be strictly applied. Design what bears a wall that is offset from the wall below for the "
      "capacity of the upper wall.",
      settings.IsNbcAtLeast(2015) ? 5 : 4);
}

namespace {

// Reports whether the over-capacity of the second storey is much greater or smaller than that of the first. Returns
// false if it is outside the permitted range.
bool AddOvercapacity(const BuildingReportInput& input, const ReportPlace& place, const WSeismicSite& site,
                     DocumentSection& section) {
  section.Add(ReportParagraph::Style::Bold, "Over-capacity of Storeys");
  if (!site.IsHighSeismic()) {
    section.AddText(
        Format("There is no limit on the ratio of the over-capacities of the two lowest storeys, because %s.",
               GetHighSeismicText(input.settings.design, false)));
    return true;
  }
  if (input.structure.GetLevelCount() < 3) {
    section.AddText(
        "The ratio of the over-capacities of two storeys is limited only for buildings of three or more "
        "storeys.");
    return true;
  }
  bool within = true, any = false;
  for (const OvercapacityRatio& ratio : input.design->overcapacity) {
    if (ratio.diaphragm != place.diaphragm) continue;
    any = true;
    within &= ratio.within;
    section.Add(ReportParagraph::Style::Text,
                Format("%s: C2 / C1 = %.3f, which is %s the range of 0.9 to 1.2 that CSA O86 permits.",
                       GetDirectionName(ratio.direction), ratio.ratio, ratio.within ? "within" : "outside"),
                !ratio.within);
  }
  if (!any) section.AddText("Not checked.");
  return within;
}

bool AddIrregularityVerdict(const BuildingReportInput& input, const ReportPlace& place, DocumentSection& section) {
  const IrregularitySummary& summary = GetSummary(input, place);
  section.Add(ReportParagraph::Style::Bold, "Structural Irregularities (NBC Table 4.1.8.6)");
  const bool forbidden = HasForbiddenIrregularity(input, place);
  if (forbidden)
    section.AddWarning("At least one irregularity was found that is not permitted for this building.");
  else
    section.AddText("No prohibited irregularity was found.");
  if (summary.mustCheck) section.AddWarning("At least one irregularity must be checked by hand.");
  section.AddText("Refer to the table of structural irregularities for details.");
  return !forbidden;
}

// NBC 4.1.8.10: reports whether any storey is less stiff than the one above,
// which isn't permitted in important buildings.
bool AddStiffnessOfStoreys(const BuildingReportInput& input, const ReportPlace& place, DocumentSection& section) {
  const char *importance = GetImportanceText(input), *clause = GetStoreyStiffnessClause(input);
  if (!clause || input.structure.GetLevelCount() < 2) return true;
  section.Add(ReportParagraph::Style::Bold, Format("Stiffness of Storeys (NBC %s)", clause));
  if (!input.settings.design.calculateDeflection) {
    section.AddText(
        "Not checked, because this check needs deflections. Tick \"Calculate the deflection of shear walls\" (Settings "
        "> Settings > Design).");
    return true;
  }
  bool met = true;
  for (const FoundIrregularity& found : input.design->irregularities)
    if (found.kind == IrregularityKind::VerticalStiffness && found.diaphragm == place.diaphragm)
      for (const FoundIrregularity::Place& storey : found.places)
        if (storey.stiffness[0].stifferAbove || storey.stiffness[1].stifferAbove) {
          met = false;
          section.AddWarning(Format("Storey %d is less stiff than storey %d, which is not permitted in %s buildings.",
                                    storey.level, storey.level + 1, importance));
        }
  if (met) section.AddText("No storey is less stiff than the one above.");
  return met;
}

}  // namespace

void AddCanadianSeismicNotes(const BuildingReportInput& input, const ReportPlace& place, DocumentSection& section) {
  const LayoutDesignSettings& settings = input.settings.design;
  const WSeismicSite site(input.structure.site, settings);
  if (settings.IsNbcAtLeast(2020)) section.AddText(Format("Seismic Design Category: %s", site.GetCategoryText()));
  if (!GetAdditionalDesign(input).empty())
    return section.AddText(
        "For over-capacity, irregularities and storey stiffness, see the report of the design for earthquakes of 2% in "
        "50 years.");
  section.AddNote(std::string("Legend: ") +
                  (input.design->seismic.storeys.empty()
                       ? ""
                       : "Mass - seismic weight of the level. Fx - seismic force at the level; ") +
                  "Vfi - force on the shear walls of the storey from this level and those above, with torsion; Vri - "
                  "factored shear resistance of the shear walls; Ci = Vri / Vfi; Length of SFRS - from the first to "
                  "the last shear wall in this direction (NBC table 4.1.8.6, type 3).");
  bool met = AddOvercapacity(input, place, site, section);
  met = AddIrregularityVerdict(input, place, section) && met;
  met = AddStiffnessOfStoreys(input, place, section) && met;
  if (!met)
    section.AddWarning(
        "WARNING - The building does not meet these requirements. Design results are shown for your information only "
        "and should not be used for design.");
}
