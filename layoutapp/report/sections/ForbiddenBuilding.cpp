#include "layoutapp/report/sections/ForbiddenBuilding.h"

#include <algorithm>

#include "building/site/WSeismicSite.h"
#include "layoutapp/report/Verdict.h"
#include "platform/core/Text.h"

void AddForbiddenIrregularities(const BuildingReportInput& input, const ReportPlace& place, DocumentSection& section) {
  const WSeismicSite site(input.structure.site, input.settings.design);
  const bool foundTorsion =
      place.IsRigid() && std::ranges::any_of(input.design->storeys, [](const StoreyResults& storey) {
        return std::ranges::any_of(storey.torsion, [](const auto& torsion) { return torsion.extreme; });
      });
  const int found = site.GetIrregularityCase(foundTorsion);
  if (found == 0) return;
  constexpr int weakAlone = 1;
  const auto has = [&](SiteIrregularity which) { return site.GetData().HasIrregularity(which); };
  std::vector<std::string> names;
  const bool twists = foundTorsion || (!site.GetData().torsionByProgram && has(SiteIrregularity::ExtremeTorsional));
  // Torsion only matters with rigid diaphragms, since flexible ones don't transfer it.
  if (found != weakAlone && place.IsRigid() && twists)
    names.emplace_back("extreme torsional irregularity (horizontal irregularity 1b)");
  if (has(SiteIrregularity::ExtremeWeakStorey))
    names.emplace_back("an extreme weak story (vertical irregularity 5b)");
  else if (has(SiteIrregularity::WeakStorey))
    names.emplace_back("a weak story (vertical irregularity 5a)");
  for (const std::string& name : names)
    section.AddWarning(
        Format("WARNING - Buildings with %s are not permitted in Seismic Design Category %s (ASCE 7 12.3.3).", name,
               site.GetCategoryText()));
}

void AddForbiddenBuilding(const BuildingReportInput& input, const ReportPlace& place, DocumentSection& section) {
  if (place.part == ReportPart::Wind) return;
  const size_t before = section.blocks.size();
  if (input.settings.design.HasAsceEarthquakes()) AddForbiddenIrregularities(input, place, section);
  for (const CheckVerdict& verdict : GetVerdicts(*input.design)) {
    const bool ofBuilding =
        verdict.part == CheckedPart::StoreyStrength || (IsCanada() && verdict.part == CheckedPart::Irregularities);
    if (!ofBuilding || verdict.diaphragm != place.diaphragm) continue;
    for (const CheckVerdict::Remark& remark : verdict.remarks)
      if (remark.failure) section.AddWarning(WriteRemark(remark));
  }
  if (section.blocks.size() > before)
    section.AddWarning("These results are shown for your information only and should not be used for design.");
}
