#include "layoutapp/report/IrregularityRestrictions.h"

#include <algorithm>

#include "building/deflection/IrregularityRules.h"
#include "building/structure/WStructure.h"
#include "common/text/NameList.h"
#include "platform/core/Text.h"

namespace {
using Kinds = std::set<IrregularityKind>;

const char* GetName(IrregularityKind kind) {
  constexpr const char* names[] = {
      "vertical stiffness",  "weight",      "vertical geometry",    "in-plane offset", "in-plane stiffness",
      "out-of-plane offset", "weak storey", "torsional sensitivity"};
  return names[static_cast<size_t>(kind)];
}

std::string List(const Kinds& kinds) {
  std::string text;
  for (const IrregularityKind kind : kinds)
    if (kind <= IrregularityKind::Torsion) AppendToList(text, GetName(kind));
  return text;
}

// Combines the irregularities that were found with flexible and with rigid diaphragms.
IrregularitySummary Merge(const std::array<IrregularitySummary, 2>& summaries) {
  IrregularitySummary all = summaries[0];
  const IrregularitySummary& other = summaries[1];
  for (bool IrregularitySummary::*flag :
       {&IrregularitySummary::violatesCode, &IrregularitySummary::mustCheck, &IrregularitySummary::weakStoreyLowSeismic,
        &IrregularitySummary::weakStoreyRestricted, &IrregularitySummary::torsionRestricted,
        &IrregularitySummary::periodRestricted})
    all.*flag |= other.*flag;
  for (Kinds IrregularitySummary::*kinds :
       {&IrregularitySummary::found, &IrregularitySummary::byImportance, &IrregularitySummary::byStoreys,
        &IrregularitySummary::byHeight, &IrregularitySummary::byHighSpectrum})
    (all.*kinds).insert((other.*kinds).begin(), (other.*kinds).end());
  return all;
}

Kinds FindUnchecked(const BuildingDesignResults& results) {
  Kinds unchecked;
  for (const FoundIrregularity& each : results.irregularities)
    if (each.forbidden == IrregularityStatus::MustCheck) unchecked.insert(each.kind);
  return unchecked;
}
}  // namespace

std::string DescribeUncheckedIrregularities(const BuildingDesignResults& results) {
  const Kinds unchecked = FindUnchecked(results);
  if (!IsCanada() || unchecked.empty()) return {};
  return Format("Check these irregularities by hand, because the program did not check them (NBC 4.1.8.6): %s.",
                List(unchecked));
}

std::string DescribeRestrictions(const BuildingDesignResults& results, const LayoutDesignSettings& settings) {
  constexpr int manyStoreys = 5;
  constexpr const char* method = "must not be designed by the equivalent static procedure (NBC 4.1.8.7)";
  const IrregularitySummary found = Merge(results.irregularitySummaries);
  const bool softer = std::ranges::any_of(results.irregularities, [](const FoundIrregularity& each) {
    return std::ranges::any_of(each.places, IsSofterThanAbove);
  });
  if (!IsCanada() || !(found.violatesCode || found.mustCheck || softer)) return {};
  const std::string byHand = DescribeUncheckedIrregularities(results);
  const Importance importance = results.structure->site.general.importance;
  std::string text;
  const auto add = [&](bool applies, const std::string& sentence) {
    if (applies) text += (text.empty() ? "" : "\n") + sentence;
  };
  add(!found.byImportance.empty(),
      Format("Buildings of %s must not have these irregularities in this seismic category (NBC 4.1.8.10): %s.",
             importance == Importance::PostDisaster ? "the post-disaster category" : "high importance",
             List(found.byImportance)));
  add(softer, "In buildings of this importance, no storey may be less stiff than the storey above (NBC 4.1.8.10).");
  add(!found.byStoreys.empty() && results.structure->GetLevelCount() >= manyStoreys,
      Format("Buildings of five and more storeys must not have these irregularities (NBC 4.1.8.10): %s.",
             List(found.byStoreys)));
  add(!found.byStoreys.empty() && results.structure->GetLevelCount() < manyStoreys,
      Format("In this seismic category, NBC 4.1.8.10 permits these irregularities only under the conditions below the "
             "table of structural irregularities: %s.",
             List(found.byStoreys)));
  add(found.weakStoreyLowSeismic, "A weak storey is permitted only where Rd and Ro are 1.0 (NBC 4.1.8.10).");
  add(found.weakStoreyRestricted, "A weak storey is not permitted in this seismic category (NBC 4.1.8.10).");
  add(!byHand.empty(), byHand);
  add(found.torsionRestricted && !FindUnchecked(results).contains(IrregularityKind::Torsion),
      Format("With rigid diaphragms, this building is torsionally sensitive. Torsionally sensitive buildings %s. "
             "Floors and roofs that deflect more than twice as far as the walls are flexible: if a calculation shows "
             "that, untick rigid diaphragms (Input > Structure).",
             method));
  add(found.periodRestricted,
      Format("Because its period is 0.5 s or more, this building %s with these irregularities: %s.", method,
             List(found.found)));
  add(!found.byHeight.empty() && !found.periodRestricted,
      Format("Because it is 20 m or more high, this building %s with these irregularities: %s.", method,
             List(found.byHeight)));
  add(!found.byHighSpectrum.empty(), Format("Ie%s(1.0) exceeds 0.25 and the period is 1.0 s or more. Check by hand "
                                            "whether NBC 4.1.8.10.(%d) permits these irregularities: %s.",
                                            settings.IsNbcAtLeast(2020) ? "S" : "FvSa",
                                            settings.IsNbcAtLeast(2020) ? 4 : 3, List(found.byHighSpectrum)));
  return text;
}
