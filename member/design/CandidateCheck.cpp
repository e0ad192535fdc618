#include "member/design/CandidateCheck.h"

#include <utility>

#include "common/edition/EditionRules.h"
#include "common/errors/ErrorCodes.h"
#include "common/materials/DerivedValues.h"
#include "common/materials/GradeSizes.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/checks/Fire.h"
#include "member/checks/floor/FloorComposite.h"
#include "member/checks/floor/JoistVibration.h"
#include "member/checks/floor/PanelVibration.h"
#include "member/checks/hangers/HangerCheck.h"
#include "member/checks/ijoist/IJoistBearing.h"
#include "member/checks/ijoist/IJoistVibration.h"
#include "member/checks/ijoist/PointLoadLimit.h"
#include "member/checks/ijoist/reinforcement/ReinforcedCurves.h"
#include "member/checks/ijoist/reinforcement/Reinforcement.h"
#include "member/checks/openings/HoleStrength.h"
#include "member/checks/shared/CandidateAt.h"
#include "member/checks/shared/InPlaneShear.h"
#include "member/checks/shared/ListedSizes.h"
#include "member/checks/shared/Notches.h"
#include "member/checks/shared/PanelSection.h"
#include "member/checks/shared/SectionValues.h"
#include "member/design/GradeOfSize.h"
#include "member/design/OpenValues.h"
#include "member/model/DesignCases.h"
#include "member/model/joist/DepthProfile.h"
#include "member/results/MemberChecks.h"
#include "platform/core/StringTable.h"

namespace {

constexpr int UnratedText = 7259;
constexpr int SouthernPineGroup = 1;

// Returns the modulus of elasticity of the candidate. In the US, a grade of southern pine may list a modulus
// of its own for sections of up to 4 x 4 in.
float ModulusOf(const Candidate& candidate) {
  const DBGrade& grade = candidate.grade;
  const float limit = ToInternalLength(4, Imperial, Scale::Inch) + DefaultTolerance;
  const bool small = IsUSA() && candidate.Is(MaterialType::Sawn) &&
                     candidate.species.speciesGroup == SouthernPineGroup && candidate.section.d <= limit &&
                     candidate.PlyWidth() <= limit && grade.ESmallSection > DefaultTolerance;
  return small ? grade.ESmallSection : grade.E;
}

float OwnWeight(const DesignRun& run, const Candidate& candidate) {
  if (run.settings.ManualSelfWeight) return 0;
  if (const auto& depths = run.member.changingDepth)
    return depths->GetMeanWeight() * static_cast<float>(candidate.plies);
  const DBSection& section = candidate.section;
  const bool listed = candidate.Is(MaterialType::IJoist) && section.weightPerLength > 0;
  if (listed || candidate.Is(MaterialType::Steel))  // takes the listed weight: steel shapes aren't solid rectangles
    return section.weightPerLength * static_cast<float>(candidate.plies);
  const float density = GetUnitWeight(candidate.species, &candidate.grade, candidate.material.materialType);
  const ServiceConditions& service = run.member.service;
  if (!service.IsPanel()) return density * section.b * section.d;
  return density * StripWidth() * (candidate.Is(MaterialType::Glulam) ? section.b : section.d);
}

CustomSizeClass ClassifySize(const Candidate& candidate) {
  const float b = candidate.PlyWidth(), d = candidate.section.d;
  switch (CompareWithGrade(GetGradedPiece(candidate), IsCanada())) {
    case GradeFit::TooThickForMachineGrades: return CustomSizeClass::TooWideForMachineGraded;
    case GradeFit::TooThinForTimbers: return CustomSizeClass::TooSmallForTimber;
    case GradeFit::TooThickForLumber: return CustomSizeClass::TooLargeForLumber;
    case GradeFit::TooWideForLightFraming: return CustomSizeClass::None;
    case GradeFit::Fits: break;
  }
  if (!candidate.Is(MaterialType::Sawn) || !IsLargeSection(b, d, 1, IsCanada())) return CustomSizeClass::None;
  // Redwood, cypress and southern pine have the same strengths for all timbers, instead of
  // one list for beams and another for posts.
  if (IsUSA() && (IsRedwoodOrCypress(candidate.species.name) || candidate.species.speciesGroup == SouthernPineGroup))
    return CustomSizeClass::None;
  return HasLargeSizeClass(b, d, 1, IsCanada()) ? CustomSizeClass::BeamsAndStringers : CustomSizeClass::PostsAndTimbers;
}

class CandidateCheck {
 public:
  CandidateCheck(const DesignRun& run, const DesignRules& rules, const Candidate& candidate, CandidateResults& results,
                 WeakPlaces* weakest)
      : weakest_(weakest),
        run_(run),
        rules_(rules),
        candidate_(candidate),
        results_(results.governing),
        fire_(results.fire) {}

  bool Run() {
    if (run_.searching && weakest_ && weakest_->RuleOut(run_, rules_, candidate_)) return false;
    return RecordCheck(CheckBearings()) && CheckBeyondBearings();
  }

  // Checks the bearings and finds their lengths, which the shear check needs. Always returns true in concept mode: a
  // bearing that fails there is reported, but another section isn't searched for that reason.
  bool CheckBearings() {
    Describe();
    if (candidate_.Is(MaterialType::IJoist)) ChooseReinforcement(run_, candidate_, results_);
    return CheckBearing() || run_.conceptMode;
  }

  bool CheckBeyondBearings() {
    const std::optional<DesignRun> seated = DeepenSlopedSeats(run_, results_);
    if (!seated) return CheckSection();
    return CandidateCheck(*seated, *this).CheckSection();
  }

 private:
  // Goes on with the checks that `begun` has started, but with the member as described in `run`. On a slope, seats at
  // the supports become deeper once the bearing lengths are known, so the member has changed by then.
  CandidateCheck(const DesignRun& run, const CandidateCheck& begun)
      : weakest_(begun.weakest_),
        run_(run),
        rules_(begun.rules_),
        candidate_(begun.candidate_),
        results_(begun.results_),
        fire_(begun.fire_),
        passed_(begun.passed_) {}

  void Tell(const std::vector<std::string>& texts) {
    for (const std::string& text : texts) results_.AddMessage(ErrorCode::Unspecified, text);
  }

  // Makes all checks that depend on the bearing lengths.
  bool CheckSection() {
    if (!run_.searching) {
      DBSection ply = candidate_.section;
      ply.b = candidate_.PlyWidth();
      const GradeEntry* grade = FindCatalogueGrade(run_.catalogue, candidate_);
      for (const std::string& misfit :
           {DescribeThinGlulam(candidate_.material, candidate_.species, grade, ply),
            DescribeEmptyClass(candidate_.material, candidate_.grade, candidate_.section),
            DescribeUnlistedWidth(candidate_.material, grade, ply),
            DescribeMisfit(run_.catalogue, candidate_.material, GetGradedPiece(candidate_))})
        if (!misfit.empty()) results_.AddMessage(ErrorCode::GradeNotInSize, misfit);
      Tell(DescribeMissingValues(run_, candidate_));
    }
    if (auto curves = GetCurvesOfReinforcedJoist(run_, candidate_, results_)) {
      reinforced_ = run_;
      reinforced_->curves = std::move(*curves);
    }
    if (!RecordCheck(CheckInPlaneShear(run_, candidate_, results_))) return false;
    if (!run_.member.service.IsVertical() && !RecordCheck(CheckNotchesAndTaperCuts(run_, candidate_, results_)))
      return false;
    if (!PrepareCharredSection()) return false;
    for (int entry = 1; entry < run_.analysis->combinationCount; ++entry)
      if (!CheckCombination(entry)) return false;
    if (!CheckOtherSidesInFire()) return false;
    if (!run_.searching) Tell(DescribeReplacedValues(run_, candidate_, results_));
    RecordGoverningSections(run_, candidate_, results_);
    if (reinforced_) RecordWholeForces(run_, candidate_, results_);
    if (!RecordCheck(CheckReinforcementFasteners(run_, candidate_, results_))) return false;
    if (!RecordCheck(CheckLargestPointLoad(run_, candidate_, results_))) return false;
    const bool passed = RecordCheck(CheckVibration(run_, results_)) && RecordCheck(CheckOpenings()) && passed_;
    if (passed || !run_.searching) FindOmittedVibrationLimit();
    // Reports list the failures of the checks that PassesMemberChecks reads. So if a section
    // passes here, the report lists no failure.
    return passed && PassesMemberChecks(results_, fire_ ? &*fire_ : nullptr);
  }

  // Checks the openings, for which the analysis may still lack results.
  bool CheckOpenings() {
    if (!run_.member.openings) return true;
    if (run_.addPartialLoading) run_.addPartialLoading();
    RecordDurations();
    if (run_.curves.size() == run_.analysis->results.size()) return ::CheckOpenings(run_, candidate_, results_);
    DesignRun complete = run_;
    AddDesignCurves(*run_.analysis, complete.curves);
    return ::CheckOpenings(complete, candidate_, results_);
  }

  void RecordDurations() {
    results_.durationFactors.clear();
    for (const WAnalysisResults& combination : run_.analysis->results)
      results_.durationFactors.push_back(combination.durationFactor);
  }

  const DesignRun& StrengthRun() const { return reinforced_ ? *reinforced_ : run_; }

  bool CheckVibration(const DesignRun& run, MemberDesignData& results) const {
    if (run.member.service.IsPanel()) return CheckPanelVibration(run, candidate_, results);
    const bool ofAssembly = UsesIJoistVibrationCheck(run, candidate_);
    results.vibration.lacksJoistValues = IsOldIJoistSection(candidate_.material.materialType, candidate_.section) &&
                                         (ofAssembly || VibrationApplies(run, candidate_));
    if (results.vibration.lacksJoistValues) return true;
    return ofAssembly ? CheckIJoistVibration(run, candidate_, results) : CheckJoistVibration(run, candidate_, results);
  }

  // If the settings omit the vibration check, finds the longest span that this check would permit. Reports mark floor
  // members with longer spans. The results then have this limit, but no span and no ratio.
  void FindOmittedVibrationLimit() {
    if (!OmitsVibration(run_.gravity, run_.member.service.usage)) return;
    DesignRun included = run_;
    included.gravity.SlabVibration = true;
    MemberDesignData found = results_;
    if (!CheckVibration(included, found)) results_.vibration.limit = found.vibration.limit;
  }

  // Returns true if all bearings pass. I-joists have listed bearing lengths and resistances, so the rules of the
  // standard check only the wood below an I-joist.
  bool CheckBearing() {
    const bool ownBearing = candidate_.Is(MaterialType::IJoist);
    if (ownBearing) FindIJoistBearings(run_, candidate_, results_);
    bool passed = rules_.CheckBearing(run_, candidate_, results_, {});
    if (!passed && weakest_ && !run_.conceptMode) RememberWeakBearings();
    if (ownBearing) passed = CheckIJoistBearings(run_, candidate_, results_) && passed;
    return SelectEndHangers(run_, candidate_, GetHangerCatalogue(), results_) && passed;
  }

  void RememberWeakBearings() {
    for (int i = 0; i < std::ssize(results_.bearing.supports); ++i) {
      const BearingResults::Support& at = results_.bearing.supports[i];
      if (at.entry < 0 || run_.member.supports[i].bearing.givenLength <= 0) continue;
      if (run_.Exceeds(at.ratio)) weakest_->Add({WeakPlace::Check::Bearing, at.entry, i});
      if (at.wood && run_.Exceeds(at.supportRatio)) weakest_->Add({WeakPlace::Check::Bearing, at.wood->entry, i});
    }
  }

  // Records whether a check passed. Returns false if the other checks can be skipped, because a
  // search has no use for a section that failed.
  bool RecordCheck(bool passed) {
    passed_ = passed_ && passed;
    return passed || !(run_.searching || run_.discardsFailed);
  }

  void Describe() {
    results_.plies = candidate_.plies;
    results_.selfWeight = candidate_.weight;
    results_.sizeClass = ClassifySize(candidate_);
    results_.codeEdition = IsCanada() ? run_.gravity.O86Version : 0;
    results_.designProcedure = IsUSA() && run_.gravity.IsLRFD() ? DesignProcedure::LRFD : DesignProcedure::ASD;
    results_.bendingLoadPresent = run_.analysis->bendingLoadPresent;
    results_.axialLoadPresent = run_.analysis->axialLoadPresent;
    RecordDurations();
  }

  // Determines the section that is left after the fire, whose checks have their own results. Returns false if the
  // candidate already fails here, so that a search can stop: it has no fire rating, too little of its section is left,
  // or the fire gets through a panel too early.
  bool PrepareCharredSection() {
    const FireMethod method = run_.member.fire.method;
    if (method == FireMethod::None) return true;
    if (method == FireMethod::Unrated || run_.member.fire.OpensJoints(candidate_.plies)) {
      results_.fire.passed = false;
      if (!run_.searching) results_.AddMessage(ErrorCode::Unspecified, LoadText(UnratedText));
      return RecordCheck(false);
    }
    if (method != FireMethod::ResidualSection) return true;
    charred_ = MakeCharredCandidate(run_, candidate_, results_.fire);
    fire_ = results_;
    LengthenBurntNotches(run_, *fire_);
    return RecordCheck(results_.fire.passed && results_.fire.separationPassed);
  }

  // Checks a column of a building with other sides exposed to fire, and keeps the worse results: a building knows how
  // many sides are exposed, but not which ones.
  bool CheckOtherSidesInFire() {
    const bool known = !run_.conceptMode || run_.member.service.usage != Usage::Column;
    if (known || !charred_ || !results_.fire.passed) return true;
    DesignRun turned = run_;
    FireExposure& fire = turned.member.fire;
    const auto [bottom, top, right, left] = run_.member.fire.sides;
    fire.sides = {right, left, bottom, top};
    if (fire.exposedSides == 2) fire.sides = {true, false, true, false};
    if (fire.sides == run_.member.fire.sides) return true;
    std::swap(fire.leastWidth, fire.leastDepth);

    CandidateCheck check(turned, *this);
    const FireResults asAssumed = fire_->fire;
    check.charred_ = MakeCharredCandidate(turned, candidate_, fire_->fire);
    const bool enough = fire_->fire.passed;
    for (int entry = 1; enough && entry < run_.analysis->combinationCount; ++entry)
      if (run_.Combination(entry).isFire && !check.CheckCombination(entry)) break;
    fire_->fire = asAssumed;
    if (!enough) results_.fire.passed = fire_->fire.passed = false;
    return RecordCheck(enough && check.passed_);
  }

  bool CheckCombination(int entry) {
    const bool burns = run_.Combination(entry).isFire;
    if (burns && (!charred_ || !results_.fire.passed)) return true;
    const Candidate& candidate = burns ? *charred_ : candidate_;
    MemberDesignData& results = burns ? *fire_ : results_;
    if (!run_.searching && !std::exchange(described_[burns], true))
      results.reference = rules_.GetReferenceValues(run_, candidate, entry);
    for (int span = 0; span < std::ssize(run_.member.spans); ++span)
      if (!CheckSpan(candidate, entry, span, results)) return false;
    if (run_.freesCurves) run_.curves[entry].spans.Forget();
    return RecordCheck(CheckFireResistance(run_, candidate_, entry, results_));
  }

  bool CheckSpan(const Candidate& candidate, int entry, int span, MemberDesignData& results) {
    if (results.bendingLoadPresent) {
      const DesignRun& strength = run_.Combination(entry).isFire ? run_ : StrengthRun();
      if (!RecordCombination({WeakPlace::Check::Shear, entry, span},
                             rules_.CheckShear(strength, candidate, entry, span, results)))
        return false;
      if (!RecordCombination({WeakPlace::Check::Bending, entry, span},
                             rules_.CheckBending(strength, candidate, entry, span, results)))
        return false;
      if (!RecordCombination({WeakPlace::Check::Deflection, entry, span},
                             rules_.CheckDeflection(strength, candidate, entry, span, results)))
        return false;
    }
    return !results.axialLoadPresent || RecordCheck(rules_.CheckCombined(run_, candidate, entry, span, results));
  }
  bool RecordCombination(const WeakPlace& place, bool passed) {
    if (!passed && weakest_) weakest_->Add(place);
    // Bending wasn't checked here, but the next candidate may fail in bending at the same place. So the place is
    // remembered for a bending check too, which is much faster than one for shear.
    if (!passed && weakest_ && place.check == WeakPlace::Check::Shear)
      weakest_->Add({WeakPlace::Check::Bending, place.entry, place.span});
    if (!passed && run_.Combination(place.entry).isMovingLoadPosition) results_.concentratedLivePassed = false;
    return RecordCheck(passed);
  }

  WeakPlaces* const weakest_;
  const DesignRun& run_;
  const DesignRules& rules_;
  const Candidate& candidate_;
  MemberDesignData& results_;
  std::optional<DesignRun> reinforced_;  // reinforced I-joists: a run with the forces that the joist itself carries
  std::optional<MemberDesignData>& fire_;
  std::optional<Candidate> charred_;
  // True if the reference values for the report were recorded already: first for the
  // whole section, then for the charred one.
  std::array<bool, 2> described_{};
  bool passed_ = true;
};

}  // namespace

Candidate MakeCandidate(const DesignRun& run, const DesignRules& rules, const CatalogueChoice& choice) {
  Candidate candidate;
  candidate.plies = choice.plies;
  candidate.material = *choice.material;
  candidate.species = *choice.species;
  candidate.grade = FindGradeOfSize(choice, run);
  candidate.section = choice.section->ForPlies(choice.plies);
  candidate.ofTimberGrade = HasLargeSections(*choice.grade);
  candidate.grade.E = ModulusOf(candidate);
  ComputeCLTSectionValues(run.member.service, candidate);
  candidate.weight = OwnWeight(run, candidate);
  candidate.factors = rules.ComputeFactors(run, candidate);
  candidate.compositeGain = GetCompositeGain(run, candidate);
  return candidate;
}

bool CheckBearings(const DesignRun& run, const DesignRules& rules, const Candidate& candidate,
                   CandidateResults& results) {
  return CandidateCheck(run, rules, candidate, results, nullptr).CheckBearings();
}

bool CheckBeyondBearings(const DesignRun& run, const DesignRules& rules, const Candidate& candidate,
                         CandidateResults& results) {
  return CandidateCheck(run, rules, candidate, results, nullptr).CheckBeyondBearings();
}

bool CheckMemberDesign(const DesignRun& run, const DesignRules& rules, const Candidate& candidate,
                       CandidateResults& results, WeakPlaces* weakest) {
  return CandidateCheck(run, rules, candidate, results, weakest).Run();
}
