#include "building/deflection/IrregularityRules.h"

#include <algorithm>
#include <cmath>

#include "building/deflection/SoftStoreys.h"
#include "building/deflection/TorsionRules.h"
#include "building/lateral/FindingCode.h"
#include "building/site/WSeismicSite.h"
#include "building/structure/BuildingPeriods.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {
using enum IrregularityKind;

class Restrictions {
 public:
  Restrictions(const IrregularityConditions& conditions, FoundIrregularity& found, IrregularitySummary& summary)
      : is_(conditions),
        found_(found),
        summary_(summary),
        important_(conditions.postDisaster || conditions.highImportance),
        shortPeriod_(conditions.shortPeriod[0] && conditions.shortPeriod[1]),
        strict_((conditions.postDisaster && conditions.highSeismic) ||
                (conditions.highImportance && conditions.veryHighSeismic)) {}

  void Apply() {
    MarkPlaces();
    const bool detected = found_.found == IrregularityStatus::PerLevel;
    if (found_.kind == Torsion) return NoteTorsion(detected);
    if (found_.kind >= NonOrthogonal) {
      constexpr std::array notes{20, 24, 14};
      return Note({notes.at(static_cast<size_t>(found_.kind) - static_cast<size_t>(NonOrthogonal))});
    }
    if (found_.found == IrregularityStatus::MustCheck && is_.highSeismic) {
      found_.forbidden = IrregularityStatus::MustCheck;
      summary_.mustCheck = true;
    }
    if (!detected) return;
    summary_.found.insert(found_.kind);
    summary_.periodRestricted |= is_.highSeismic && !shortPeriod_;
    switch (found_.kind) {
      case Weight:
        if (!is_.highSeismic) return Note({5});
        Note({4});
        return NoteHeight();
      case VerticalStiffness:
      case VerticalGeometry:
        if (important_) return NoteImportance();
        if (!is_.highSeismic) return Note({5});
        Note({4});
        return NoteHeight();
      case WeakStorey: return NoteWeakStorey();
      default: return NoteDiscontinuity();
    }
  }

 private:
  void Note(std::initializer_list<int> notes) {
    for (int note : notes)
      for (std::vector<int>* list : {&found_.notes, &summary_.notes})
        if (std::find(list->begin(), list->end(), note) == list->end()) list->push_back(note);
  }
  void Violate() { summary_.violatesCode = found_.violatesCode = true; }

  // Adds the notes for an irregularity that is permitted. If the equivalent static procedure isn't
  // permitted with it, adds `procedureNote` too.
  void NotePermitted(int procedureNote) {
    Note({0, 5});
    if (found_.forbidden == IrregularityStatus::PerLevel) Note({procedureNote});
  }
  void NoteImportance() {
    if (!is_.highSeismic || (is_.highImportance && !is_.veryHighSeismic)) return NotePermitted(25);
    Note({4, 12});
    if (found_.kind == VerticalGeometry) Note({15});
    summary_.byImportance.insert(found_.kind);
    Violate();
  }

  void NoteHeight() {
    if (shortPeriod_ && is_.low) return Note({8});
    Note({25});
    if (found_.kind == WeakStorey && !is_.highSeismic) return;
    summary_.byHeight.insert(found_.kind);
    if (found_.kind != WeakStorey) Violate();
  }

  void NoteDiscontinuity() {
    if (is_.highSpectrum) {
      Note({19});
      summary_.byHighSpectrum.insert(found_.kind);
    }
    if (is_.manyStoreys && is_.highSeismic) {
      Note({4, 21});
      summary_.byStoreys.insert(found_.kind);
      return Violate();
    }
    if (important_) return NoteImportance();
    if (!is_.highSeismic) return Note({5});
    Note({4});
    if (found_.kind != InPlaneStiffness) Note({26});
    summary_.byStoreys.insert(found_.kind);
    NoteHeight();
  }

  void NoteWeakStorey() {
    if (important_) return Note({11, 9});
    if (is_.lowSeismic) {
      const bool permitted = std::ranges::all_of(found_.places, [&](const FoundIrregularity::Place& place) {
        return (is_.elastic[0] || !place.found[0]) && (is_.elastic[1] || !place.found[1]);
      });
      if (permitted) return Note({16});
      Note({9, 17});
      summary_.weakStoreyLowSeismic = true;
      return Violate();
    }
    Note({18, 9});
    summary_.weakStoreyRestricted = true;
    Violate();
    NoteHeight();
  }

  void NoteTorsion(bool detected) {
    if (found_.diaphragm == WDiaphragmMode::Flexible) return Note({10});
    if (found_.found == IrregularityStatus::MustCheck) return NoteTorsionByHand();
    if (!detected) return;
    Note({23, 13});
    if (important_) {
      if (!is_.highSeismic || (is_.highImportance && !is_.veryHighSeismic)) return NotePermitted(7);
      Note({4, 12});
      summary_.byImportance.insert(Torsion);
    } else {
      if (!is_.highSeismic) return Note({5});
      Note({4});
    }
    summary_.torsionRestricted = true;
    Violate();
  }
  void NoteTorsionByHand() {
    if (!is_.highSeismic) return is_.postDisaster ? Note({0, 3}) : Note({3});
    summary_.mustCheck = true;
    if (is_.postDisaster) {
      Note({2, 12, 6});
      summary_.byImportance.insert(Torsion);
    } else {
      Note({2, 7});
      summary_.torsionRestricted = true;
    }
  }

  // Marks where the irregularity is forbidden. Some irregularities are forbidden only in directions with a long period.
  void MarkPlaces() {
    if (found_.kind >= NonOrthogonal || (found_.kind == Torsion && found_.diaphragm == WDiaphragmMode::Flexible)) {
      found_.forbidden = IrregularityStatus::NotApplicable;
      return;
    }
    if (found_.kind == Torsion && found_.found == IrregularityStatus::MustCheck) {
      if (is_.highSeismic) found_.forbidden = IrregularityStatus::MustCheck;
      return;
    }
    const bool discontinuous =
        found_.kind == InPlaneOffset || found_.kind == InPlaneStiffness || found_.kind == OutOfPlaneOffset;
    for (FoundIrregularity::Place& place : found_.places)
      for (size_t direction : {0u, 1u}) {
        if (!place.found[direction]) continue;
        bool forbidden = false;
        switch (found_.kind) {
          case WeakStorey: forbidden = important_ || !(is_.lowSeismic && is_.elastic[direction]); break;
          case Torsion: forbidden = is_.highSeismic; break;
          case Weight: forbidden = is_.highSeismic && !is_.shortPeriod[direction]; break;
          default:
            forbidden =
                strict_ || (is_.highSeismic && ((discontinuous && is_.manyStoreys) || !is_.shortPeriod[direction]));
        }
        if (!forbidden) continue;
        place.forbidden[direction] = true;
        found_.forbidden = IrregularityStatus::PerLevel;
        if (found_.kind == Weight) Violate();
      }
  }

  const IrregularityConditions& is_;
  FoundIrregularity& found_;
  IrregularitySummary& summary_;
  const bool important_, shortPeriod_, strict_;
};

IrregularityConditions GetConditions(const LateralRun& run) {
  const WSeismicSite site(run.structure.site, run.Settings(), run.input.seismicRun);
  const Importance importance = run.structure.site.general.importance;
  IrregularityConditions conditions;
  conditions.postDisaster = importance == Importance::PostDisaster;
  // Before 2020, NBC 4.1.8.10 restricts only post-disaster buildings.
  conditions.highImportance = importance == Importance::High && run.Settings().IsNbcAtLeast(2020);
  conditions.lowSeismic = site.IsLowSeismic();
  conditions.highSeismic = site.IsHighSeismic();
  conditions.veryHighSeismic = site.IsVeryHighSeismic();
  for (const int direction : {0, 1}) {
    conditions.shortPeriod[direction] =
        GetPeriodToJudge(run.structure, run.results.seismic, run.Settings(), direction) < 0.5f;
    conditions.elastic[direction] = AreEqual(site.GetRd(direction), 1) && AreEqual(site.GetRo(direction), 1);
  }
  conditions.low = GetHeightToJudge(run.structure) < ToInternalLength(20, Metric, Scale::Metre);
  conditions.manyStoreys = run.GetLevelCount() >= 5;
  conditions.highSpectrum = run.structure.generation.highSpectrum;
  return conditions;
}
}  // namespace

float GetHeightToJudge(const WStructure& structure) {
  return structure.blocks.GetHighestRoof(WRoofHeight::Mean);
}

// Returns the period that is compared with 0.5 s: that of the seismic loads if the program has computed them. If the
// user entered the loads, the period is that of the formula, or a longer one from the site data.
float GetPeriodToJudge(const WStructure& structure, const SeismicForces& forces, const LayoutDesignSettings& settings,
                       int direction) {
  const SeismicBaseShear& shear = forces.baseShear.at(static_cast<size_t>(direction));
  if (shear.computed) return shear.period;
  const WSeismicData& data = structure.site.seismic;
  const float formula = GetApproximatePeriod(structure, direction, structure.site, settings);
  return data.periodByProgram ? formula : std::max(data.period.at(static_cast<size_t>(direction)), formula);
}

void ApplyRestrictions(const IrregularityConditions& conditions, FoundIrregularity& found,
                       IrregularitySummary& summary) {
  Restrictions(conditions, found, summary).Apply();
}

void ApplyRestrictions(const LateralRun& run, FoundIrregularity& found, IrregularitySummary& summary) {
  ApplyRestrictions(GetConditions(run), found, summary);
}

bool IsSofterThanAbove(const FoundIrregularity::Place& place) {
  return place.stiffness[0].stifferAbove || place.stiffness[1].stifferAbove;
}

namespace {
float GetLackingStiffness(const LateralRun& run, const FoundIrregularity& found,
                          const FoundIrregularity::Place& place) {
  float lacking = 1;
  for (int direction : {0, 1})
    for (DesignRow row : {DesignRow::SeismicSide1, DesignRow::SeismicSide0})
      lacking = std::max(lacking, CompareStoreys(run, direction, row, found.diaphragm).at(place.level - 1).lacking);
  return lacking;
}

// Adds to the finding which outermost line deflects further, the torsion ratio of
// the storey, and the limit of that ratio.
void NameWeakSide(const LateralRun& run, RunFinding& finding) {
  const TorsionCase* worst = nullptr;
  for (const StoreyResults::Torsion& torsion : run.results.storeys.at(static_cast<size_t>(finding.level - 1)).torsion)
    for (const TorsionCase& each : torsion.foundCases)
      if (!worst || each.ratio > worst->ratio) worst = &each;
  if (!worst) return;
  finding.detail = FindingDetail::Torsion;
  finding.line = (std::abs(worst->high.drift) > std::abs(worst->low.drift) ? worst->high : worst->low).line;
  finding.values.push_back(worst->ratio);
  finding.values.push_back(TorsionallySensitive);
}
}  // namespace

void TellForbidden(LateralRun& run) {
  // The type in NBC table 4.1.8.6 for each kind of irregularity.
  constexpr std::array<float, 11> numbers{1, 2, 3, 4, 4, 5, 6, 7, 8, 9, 10};
  for (const FoundIrregularity& found : run.results.irregularities) {
    const float number = numbers.at(static_cast<size_t>(found.kind));
    const FindingCases cases(WForceGroup::Seismic, found.diaphragm);
    for (const FoundIrregularity::Place& place : found.places) {
      if (!place.forbidden[0] && !place.forbidden[1] && !IsSofterThanAbove(place)) continue;
      RunFinding finding{.code = FindingCode::IrregularityForbidden,
                         .severity = RunFinding::Severity::Failure,
                         .level = place.level,
                         .line = place.lines.size() == 1 ? place.lines[0] : -1,
                         .values = {number},
                         .cases = cases};
      if (found.kind == VerticalStiffness) {
        finding.detail = FindingDetail::SoftStorey;
        finding.values.push_back(GetLackingStiffness(run, found, place));
      }
      if (found.kind == WeakStorey) finding.detail = FindingDetail::WeakerThanAbove;
      if (found.kind == Torsion) NameWeakSide(run, finding);
      AddFinding(run.results.findings, std::move(finding));
    }
    if (found.violatesCode && found.forbidden != IrregularityStatus::PerLevel)
      run.Fail({.code = FindingCode::IrregularityForbidden, .values = {number}, .cases = cases});
  }
}

float GetLeastStrengthBesideAbove(int seismicCategory, const LayoutDesignSettings& settings) {
  constexpr int categoryD = 3;
  constexpr float weak = 0.8f;
  if (!settings.HasAsceEarthquakes() || seismicCategory < categoryD) return 0;
  return seismicCategory == categoryD ? ExtremelyWeak : weak;
}
