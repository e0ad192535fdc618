#include "member/design/DesignProcess.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "analysis/ReactionUpdate.h"
#include "common/edition/CustomerOptions.h"
#include "common/errors/MError.h"
#include "common/units/UnitConversion.h"
#include "member/checks/CurveReactions.h"
#include "member/checks/Fire.h"
#include "member/checks/fastening/Fastening.h"
#include "member/checks/floor/JoistVibration.h"
#include "member/checks/openings/HoleStrength.h"
#include "member/checks/openings/WebHoles.h"
#include "member/checks/shared/BearingLengths.h"
#include "member/design/DiagramData.h"
#include "member/design/HangerChoices.h"
#include "member/design/OldDatabases.h"
#include "member/design/Reactions.h"
#include "member/design/input/MemberAnalysis.h"
#include "member/design/input/MemberGeometry.h"
#include "member/design/input/Preconditions.h"
#include "member/model/DesignCases.h"
#include "member/model/Membrane.h"
#include "member/model/WSupportingMember.h"
#include "member/model/joist/DepthProfile.h"
#include "member/results/WDesign.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

constexpr int MostPasses = 20, MostUnsettledSections = 5;
constexpr float StrictRatio = 1.0005f;
constexpr int OnlyConnectorsFailText = 7620;

// Logs the text with its number, so that the program shows it only once (MemberWorkspace::DropToldNotices).
void LogOldDatabase(int text, MErrorArray& log) {
  auto notice = std::make_unique<MError>(ErrorCode::Unspecified, LoadText(text));
  notice->messageId = text;
  log.AddErrorOnce(std::move(notice));
}
void WarnOldIJoistMaterial(MErrorArray& log) {
  LogOldDatabase(OldIJoistText, log);
}

void LogMessages(const MemberDesignData& results, MErrorArray& log) {
  for (const DesignMessage& message : results.messages) log.LogErrorText(message.code, message.text);
}

// Where the user left parts of the fire membrane open, chooses parts that reach the required fire resistance.
void KeepMembrane(WMember& member, const DBSection& section) {
  Framing framing = DescribeFraming(member);
  framing.width = section.b;
  framing.depth = section.d;
  WFireDesign& design = member.data.fireDesign;
  design = SelectMembrane(framing, design).membrane;
  design.limitStatus = CheckLimits(framing, design);
}

// If the table has no suitable hanger for a support, changes the support to a hanger that the engineer chooses.
void GiveUpMissingHangers(WMember& member, const BearingResults& bearing) {
  for (int i = 0; i < std::ssize(bearing.supports); ++i) {
    WSupportingMember* at = member.GetSupportAt(i);
    if (!at || at->support.type != SupportType::TableHanger || !bearing.supports[i].hanger.empty()) continue;
    at->SetSupportType(SupportType::Hanger);
    at->data.product.ResetMaterial();  // only hangers from the table are chosen by the material of the supporting beam
  }
}

// Returns the positions of supports and loads in an analysis.
std::vector<float> PlacesOf(const AnalysisInput& input) {
  std::vector<float> places(input.beam.locations.begin(), input.beam.locations.end());
  for (const auto* loads : {&input.loads, &input.bearingLoads})
    for (const LOAD& load : *loads) places.insert(places.end(), {load.start, load.end, load.eccentricity});
  return places;
}

// Returns the bearing lengths at notches. A longer bearing may make a notch reach further into the span, even if no
// support or load has moved. So the member has to be analysed again if one of these lengths has changed.
std::vector<float> BearingsInNotches(const WMember& member) {
  std::vector<float> lengths;
  for (int i = 0; i <= member.GetSpanCount(); ++i)
    if (member.HasNotchAt(i)) lengths.push_back(member.GetBearingLengths()[i]);
  return lengths;
}

bool AreSamePlaces(const std::vector<float>& a, const std::vector<float>& b) {
  const float tolerance = ToInternalLength(0.1f, Metric, Scale::Millimetre);
  return std::ranges::equal(a, b, [&](float x, float y) { return std::fabs(x - y) <= tolerance; });
}

float GetShortestSpan(const DesignedMember& member) {
  return std::ranges::min(member.spans, {}, &DesignSpan::length).length;
}

// Returns false if the bearings would be so long that no span is left, as for a section that is far too weak.
bool BearingsFitSpans(const WProduct& product, const DesignedMember& member) {
  return std::ranges::all_of(product.GetDesignResults(WDesignResults::Governing)->bearing.supports,
                             [&](const auto& at) { return at.requiredLength < GetShortestSpan(member) / 2; });
}

}  // namespace

DesignProcess::DesignProcess(const WMember& member, const DesignSettings& settings, MErrorArray& log)
    : member_(member), work_(member), settings_(settings), log_(log) {
  work_.results.designMode = work_.IsSectionUnknown();
  work_.SetDefaultBearingFlags(false);
  if (!TakesPlyConnectors(work_)) work_.data.connector = PlyConnector::None;
}

bool DesignProcess::Prepare() {
  return CanBeDesigned(member_, settings_, log_) && TakeCustomSize();
}

bool DesignProcess::TakeCustomSize() {
  work_.data.customSize = !work_.results.designMode && work_.GetGrade() && IsCustomSection(work_, *work_.GetGrade());
  if (!work_.data.customSize && !HasChangingDepth(work_)) return true;
  if (work_.data.customSize && !AllowsCustomSection(work_)) {
    log_.LogError(ErrorCode::ListedSizesOnly);
    return false;
  }
  float width = work_.data.width.to, depth = work_.data.depth.to;
  if (work_.GetMaterialType() == MaterialType::IJoist) {
    const DepthProfile depths(work_);
    if (!HasListedDepths(depths, log_)) return false;
    width = depths.SectionAtLocation(0).b;
    depth = depths.GetLeastDepth();
  }
  customSize_ = WProduct(work_.data.product);
  customSize_->SetWidth(width, SizeForm::Actual);
  customSize_->SetDepth(depth, SizeForm::Actual);
  customSize_->plies = work_.data.builtUpFastener == BuiltUpFastener::NoPlies ? 1 : std::max(work_.data.plies[0], 1);
  return true;
}

void DesignProcess::Place() {
  if (work_.beam) work_.AddNotchEndLoads();
  work_.PlaceLoadsForAnalysis();
  input_ = DescribeAnalysis(work_, settings_);
  const WProduct& given = customSize_ ? *customSize_ : work_.data.product;
  if (given.GetSpecies() && given.GetSection()) input_.sectionWeight = CatalogueChoice(given).GetWeightPerLength();
}

DesignProcess::AnalysedMember::AnalysedMember(const AnalysisInput& input)
    : places(PlacesOf(input)), engine(input), analysis(engine.AnalyzeCombinations()) {
  if (analysis.Failed()) return;
  run.analysis = &analysis;
  run.curves = CollectDesignCurves(analysis);
  lacksPartialLoading = engine.HasPartialLoading();
  if (lacksPartialLoading) run.addPartialLoading = [this] { AddPartialLoading(); };
}

// Adds the results for loads on only one side of each opening, if the analysis doesn't have them yet.
void DesignProcess::AnalysedMember::AddPartialLoading() {
  if (!std::exchange(lacksPartialLoading, false)) return;
  engine.AddPartialLoading(analysis);
  AddDesignCurves(analysis, run.curves);
}

// Analyses the member as it is placed now, unless one of the last analyses was for the same input.
void DesignProcess::AnalyzePlaced() {
  const auto isSame = [&](const std::shared_ptr<AnalysedMember>& known) {
    return known && known->run.analysis && known->engine.input == input_;
  };
  if (!isSame(current_)) current_ = isSame(ofBest_) ? ofBest_ : std::make_shared<AnalysedMember>(input_);
  if (current_->analysis.Failed()) return;
  current_->run.hasShearDeflection = false;
  DescribeRun();
}

// Analyses the member again after its bearings have changed. If spans are measured between reaction points, only the
// reactions change, and no full analysis is needed.
void DesignProcess::AnalyzeAgain() {
  if (!current_ || !UpdateReactions(input_, current_->analysis)) return AnalyzePlaced();
  current_->places = PlacesOf(input_);
  current_->engine.input = input_;
  current_->run.hasShearDeflection = false;
  CollectReactions(current_->analysis, current_->run.curves);
  DescribeRun();
}

void DesignProcess::DescribeRun() {
  DesignRun& run = current_->run;
  run.member = DescribeMember(work_, settings_);
  run.catalogue = &GetMaterialData();
  run.gravity = settings_.gravity;
  run.settings = settings_.analysis;
  if (GetEdition().strictRatioLimit) run.maximumRatio = StrictRatio;
  run.conceptMode = settings_.conceptMode;
  run.searching = work_.results.designMode;
  run.discardsFailed = discardsFailed_;
  // The first analysis of a listed section is that of the other ones, too. Later ones are for its own bearing lengths.
  run.freesCurves = discardsFailed_ && first_ && current_ != first_;
  CurrentRules().PrepareSupports(run);
}

bool DesignProcess::Analyze() {
  Place();
  AnalyzePlaced();
  return !current_->analysis.Failed();
}

// What a design remembers between its passes. In each pass it searches a section, and finds the bearing lengths for it.
struct DesignProcess::Search {
  explicit Search(SearchTask of) : task(std::move(of)) {}

  SearchTask task;
  bool hasBearings = false;  // the design finds the bearing lengths, which move the supports
  // The first analysis in the last call of DesignAlone. Sections often need the same
  // one, so the next call tries to use it again.
  std::shared_ptr<AnalysedMember> startOfListed;
  // The best section of the last pass. The member now rests on the bearing lengths that this section needs.
  std::optional<WProduct> last;
  bool triedClosest = false;  // none passes, and the bearing lengths that the strongest section needs have been tried
  bool tookOthers = false;    // in an earlier pass, another section was the best one, or none passed
  // True: the bearing lengths are final. Only then the other sections that pass are listed: if the lengths changed, a
  // new search would begin, and its results would replace the list.
  bool bearingsRest = false;
  bool soughtLighter = false;
};

// Sets the bearing lengths to those that the best section needs. Returns true if no support, load or notch moves,
// so that the search needs no further pass.
// If the best section has changed since the last pass, the two sections could go on replacing one another. The former
// one is therefore checked once more. The member now rests on the bearing lengths that this section needs, and if it
// fails even on these, the search excludes it.
bool DesignProcess::TakeBearingsOfBest(Search& search) {
  const WProduct* best = found_.GetBest();
  const bool changed = search.last && (!best || !best->IsSameSelection(*search.last));
  if (changed && !Passes(*search.last)) search.task.excluded.push_back(*search.last);
  search.tookOthers = search.tookOthers || changed || !best;
  search.last.reset();
  if (best) search.last.emplace().CopySelection(*best);
  // If no section passes, the strongest one is tried once more on the bearing lengths that it needs itself. It may pass
  // on these, since they move supports, loads and notches.
  if (!best) {
    if (!found_.closest || !search.hasBearings || std::exchange(search.triedClosest, true)) return true;
    if (!BearingsFitSpans(*found_.closest, current_->run.member)) return true;
    best = &*found_.closest;
  }
  const std::vector<float> places = PlacesOf(input_), seats = BearingsInNotches(work_);
  work_.data.product.designs = best->designs;
  work_.data.product.designKey = 0;
  Place();
  return AreSamePlaces(places, PlacesOf(input_)) && AreSamePlaces(seats, BearingsInNotches(work_));
}

// Returns true if the design is finished: the bearing lengths fit the section that was found, and the other sections
// are listed. Call this directly after a search, with its result in `found_`.
bool DesignProcess::Settle(Search& search, bool isFirstPass) {
  SearchTask& task = search.task;
  // The other sections that pass are listed only when the bearing lengths are final. One of them may
  // turn out to be the new best section, for example because it is lighter. If this section needs
  // other bearing lengths, another pass follows.
  search.bearingsRest = search.bearingsRest || TakeBearingsOfBest(search);
  if (!search.bearingsRest) return false;
  if (!isFirstPass && !std::exchange(search.soughtLighter, true))
    if (std::optional<WProduct> lighter = FindLighterSection(task, found_)) {
      found_.passing.assign(1, std::move(*lighter));
      search.bearingsRest = TakeBearingsOfBest(search);
      return false;
    }
  if (search.tookOthers && found_.lightest && task.designAlone) {
    std::optional<WProduct> alone = task.designAlone(*found_.lightest);
    if (!alone) {
      task.excluded.push_back(found_.passing.front());
      search.bearingsRest = false;
      return false;
    }
    const MemberDesignData& own = *alone->GetDesignResults(WDesignResults::Governing);
    WProduct& lightest = found_.passing.front();
    MemberDesignData& listed = *lightest.designs.front().GetResults(WDesignResults::Governing);
    // A search leaves out most messages, but the design of the section alone has them all.
    for (const DesignMessage& message : own.messages) listed.AddMessage(message.code, message.text);
    if (NeedsAnotherAnalysis(own.bearing)) lightest = std::move(*alone);
    found_.lacksMessages = false;
  }
  // Bearings without a clear span between them: the caller refuses the member.
  if (!task.searching || !HasClearSpans()) return true;
  ListOtherSections(task, found_);
  return TakeBearingsOfBest(search);
}

bool DesignProcess::SearchAgain(const SearchTask& task) {
  analysed_.clear();
  AnalyzeAgain();
  if (!first_) first_ = current_;
  found_ = {};  // a section of the last pass doesn't count if its bearings leave nothing to analyse
  if (current_->analysis.Failed()) return false;
  found_ = SearchSection(task);
  return true;
}

bool DesignProcess::Design() {
  Search search({member_, settings_, work_.results.designMode,
                 [this](const CatalogueChoice& choice) -> DesignRun& { return RunFor(choice); },
                 [this](const CatalogueChoice& choice) { return BurnsThrough(choice); },
                 [this](const DesignRun& run, const Candidate& candidate) {
                   return DesignBuiltUpFastening(work_, run, candidate);
                 },
                 customSize_});
  SearchTask& task = search.task;
  search.hasBearings = !settings_.conceptMode && !work_.IsColumnLike();
  if (search.hasBearings) {
    task.designAlone = [&](const CatalogueChoice& choice) { return DesignAlone(choice, search.startOfListed); };
    task.needsAnotherAnalysis = [this](const BearingResults& bearing) { return NeedsAnotherAnalysis(bearing); };
  }
  bool settled = false;
  first_.reset();
  Place();
  const int passes = MostPasses * (task.searching ? MostUnsettledSections : 1);
  for (int pass = 0; pass < passes && !settled; ++pass) {
    // If the bearings of one section keep changing, those of other sections with the same width mostly do,
    // too. So these sections get fewer passes.
    const std::optional<WProduct>& last = search.last;
    if (last && pass >= MostPasses &&
        (pass % MostPasses == 0 || (task.designAlone && !task.designAlone(CatalogueChoice(*last)))))
      task.excluded.push_back(*last);
    if (!SearchAgain(task)) return false;
    ofBest_ = current_;
    settled = Settle(search, pass == 0);
  }
  // Concept mode: a section that the user gave is checked even if its bearing lengths still change from pass to
  // pass. The check then uses the latest lengths.
  if (!settled && settings_.conceptMode && !task.searching) {
    if (!SearchAgain(task)) return false;
    settled = true;
  }
  if (!settled) {
    found_ = {};
    LogRefusal(member_, DesignRefusal::UnsettledBearings, log_);
    return false;
  }
  if (search.last) {
    RunFor(CatalogueChoice(*search.last));
    return true;
  }
  if (!found_.closest) LogRefusal(member_, DesignRefusal::NoSuchSize, log_);
  if (found_.connectorFault != FasteningStatus::Good) {
    const std::string& fault = DescribeFasteningFault(found_.connectorFault);
    log_.LogErrorText(ErrorCode::Unspecified, Format(LoadText(OnlyConnectorsFailText), fault));
  }
  return false;
}

bool DesignProcess::NeedsAnotherAnalysis(const BearingResults& bearing) const {
  WMember moved = work_;
  WProduct& product = moved.data.product;
  product.designs.assign(1, {});
  product.designKey = product.designs.front().key = 0;
  product.designs.front().results.push_back({WDesignResults::Governing, {}});
  product.designs.front().GetResults(WDesignResults::Governing)->bearing = bearing;
  if (moved.beam) moved.AddNotchEndLoads();
  moved.PlaceLoadsForAnalysis();
  return !AreSamePlaces(PlacesOf(DescribeAnalysis(moved, settings_)), PlacesOf(input_)) ||
         !AreSamePlaces(BearingsInNotches(moved), BearingsInNotches(work_));
}

// Designs a section as if the user had entered it, so with the bearing lengths that it needs itself. The design can't
// use the bearing lengths of another section: many check results jump when a support or load moves a little.
std::optional<WProduct> DesignProcess::DesignAlone(const CatalogueChoice& choice,
                                                   std::shared_ptr<AnalysedMember>& start) const {
  const WMember given = WithSection(member_, choice);
  MErrorArray ignored;
  DesignProcess alone(given, settings_, ignored);
  if (!alone.Prepare()) return {};
  alone.current_ = start;
  alone.discardsFailed_ = true;
  const bool passes = alone.Design() && alone.found_.givenPasses && alone.LeavesClearSpans();
  start = alone.first_;
  if (!passes) return {};
  WProduct product = choice.MakeProduct();
  product.designKey = 0;
  product.designs = std::move(alone.found_.given->designs);
  product.designs.front().GetResults(WDesignResults::Governing)->sectionPosition = choice.position;
  return product;
}

bool DesignProcess::PassesAsGiven() {
  discardsFailed_ = true;
  return Prepare() && Design() && found_.givenPasses && LeavesClearSpans();
}

bool DesignProcess::HasClearSpans() const {
  if (work_.IsColumnLike() || settings_.conceptMode) return true;
  for (int span = 0; span < work_.GetSpanCount(); ++span)
    if (work_.GetSpanKind(span) == SpanKind::Ordinary && !(work_.GetClearSpan(span) > 0)) return false;
  return true;
}

bool DesignProcess::LeavesClearSpans() {
  return HasClearSpans() || (LogRefusal(member_, DesignRefusal::NoClearSpan, log_), false);
}

bool DesignProcess::Passes(const WProduct& product) {
  const CatalogueChoice choice(product);
  const DesignRun& run = RunFor(choice);
  if (!run.analysis) return false;
  const Candidate candidate = MakeCandidate(run, CurrentRules(), choice);
  CandidateResults results;
  if (candidate.plies > 1) results.governing.fastening = DesignBuiltUpFastening(work_, run, candidate);
  return results.governing.fastening.status == FasteningStatus::Good &&
         CheckMemberDesign(run, CurrentRules(), candidate, results);
}

DesignRun& DesignProcess::RunFor(const CatalogueChoice& choice) {
  if (member_.HasAutoEccentricityLoad()) FollowSizeOf(choice);
  if (choice.material->materialType == MaterialType::IJoist && !member_.GetSection()) FollowSeriesOf(choice);
  TakeStiffnessOf(choice);
  return current_->run;
}

// Analyses the member for the size of a section, since the eccentricity of a column's loads may depend on it.
// Columns of equal depth share an analysis.
void DesignProcess::FollowSizeOf(const CatalogueChoice& choice) {
  work_.data.product.CopySelection(choice.MakeProduct());
  work_.UpdateColumnLoads(true, settings_.gravity);
  Place();
  const std::vector<float> places = PlacesOf(input_);
  const auto known =
      std::ranges::find_if(analysed_, [&](const auto& one) { return AreSamePlaces(one->places, places); });
  if (known != analysed_.end()) {
    current_ = *known;
    return;
  }
  AnalyzePlaced();
  analysed_.push_back(current_);
}

// Manufacturers list bearing lengths for each series of their products. If the design chooses bearing lengths from this
// list, describes the member again with those of the series of this product.
void DesignProcess::FollowSeriesOf(const CatalogueChoice& choice) {
  if (member_.data.unknownBearingRule < UnknownBearingRule::NextListed) return;
  work_.data.product.CopySelection(choice.MakeProduct());
  if (current_->run.analysis) DescribeRun();
}

// True if the section fails because a fire leaves too little of it. Only needed if its check would have to analyse the
// member for the stiffness of this section.
bool DesignProcess::BurnsThrough(const CatalogueChoice& choice) const {
  const DesignRun& run = current_->run;
  if (!run.hasShearDeflection || run.member.fire.method != FireMethod::ResidualSection) return false;
  FireResults left;
  MakeCharredCandidate(run, MakeCandidate(run, CurrentRules(), choice), left);
  return !left.passed;
}

// Returns the stiffness of the charred section, or zeros if the forces don't depend on it.
ExplicitStiffness DesignProcess::GetStiffnessInFire(const Candidate& candidate) const {
  const DesignRun& run = current_->run;
  const bool determinate = input_.beam.spanCount == 1 && input_.beam.endConditions == EndConditions::Pinned;
  if (determinate || run.member.fire.method != FireMethod::ResidualSection) return {};
  FireResults left;
  return GetExplicitStiffness(run.member, MakeCharredCandidate(run, candidate, left), settings_.gravity)
      .value_or(ExplicitStiffness());
}

void DesignProcess::TakeStiffnessOf(const CatalogueChoice& choice) {
  if (!current_->run.analysis) return;
  const Candidate candidate = MakeCandidate(current_->run, CurrentRules(), choice);
  const auto stiffness = GetExplicitStiffness(current_->run.member, candidate, settings_.gravity);
  if (!stiffness && !current_->run.hasShearDeflection) return;
  input_.bendingStiffness = stiffness ? stiffness->EI : 0;
  input_.shearStiffness = stiffness ? stiffness->GA : 0;
  const ExplicitStiffness inFire = stiffness ? GetStiffnessInFire(candidate) : ExplicitStiffness();
  input_.bendingStiffnessInFire = inFire.EI;
  input_.shearStiffnessInFire = inFire.GA;
  AnalyzePlaced();
  current_->run.hasShearDeflection = stiffness.has_value();
}

void DesignProcess::MakeDiagrams(const Candidate& candidate, const WProduct& product,
                                 std::optional<GoverningDiagrams>& governing) {
  const MemberDesignData& results = *product.GetDesignResults(WDesignResults::Governing);
  const MemberDesignData* fire = product.GetDesignResults(WDesignResults::Fire);
  for (int entry = 1; entry < current_->analysis.combinationCount; ++entry)
    current_->analysis.diagramData.push_back(MakeDiagramData(
        current_->run, candidate, entry, fire && current_->run.Combination(entry).isFire ? *fire : results));
  governing = CollectGoverningDiagrams(current_->run, candidate, results);
}

void DesignProcess::Finish(const WProduct& best, WMemberResults& results) {
  if (!current_->run.analysis) return;
  const Candidate candidate = MakeCandidate(current_->run, CurrentRules(), CatalogueChoice(best));
  AddSelfWeightToReactions(current_->analysis, current_->run.curves, candidate.weight);
  results.analysisSelfWeight = candidate.weight;
  results.ownWeightPart = settings_.ownWeightPart;
  const MemberDesignData* design = best.GetDesignResults(WDesignResults::Governing);
  if (settings_.conceptMode || !design) return;
  if (design->vibration.ktss > 0) results.vibrationCalculation = DescribeVibrationCalculation(current_->run, candidate);
  if (found_.given && LacksTrueModulus(candidate, settings_.gravity)) LogOldDatabase(LacksTrueModulusText, log_);
  MakeDiagrams(candidate, best, results.diagrams);
}

// Writes into the member what follows from the design, such as hangers, uplift and fire resistance.
void DesignProcess::KeepFindings(WMember& member, MemberDesignData& results) {
  const WAnalysis& analysis = member.data.product.analyses.front();
  ForgetMissingHangers(member, current_->run.member, *found_.GetBest(), results);
  LogMessages(results, log_);
  if (MarkUplift(member, analysis, results.bearing)) log_.LogError(ErrorCode::UpliftBeyondLimit);
  if (results.vibration.lacksJoistValues) WarnOldIJoistMaterial(log_);
  // If the table has no hanger for a section that the user gave, the support becomes a hanger that
  // isn't from the table. After a search the support stays as it is, since the search may list other
  // sections that have a hanger in the table.
  if (found_.given) GiveUpMissingHangers(member, results.bearing);
  StoreHoleResults(member, results, analysis);
  if (current_->run.member.fire.method == FireMethod::Assembly) KeepMembrane(member, *found_.GetBest()->GetSection());
  if (results.fire.resistance < UnlimitedFireMinutes) member.data.fireDesign.achievedMinutes = results.fire.resistance;
  member.results.fireRatingLowered =
      settings_.conceptMode && found_.given && results.fire.resistance < member.data.fireDesign.requiredMinutes;
}

// Lengthens the bearings in `member` that are shorter than this design requires, including those without a length.
// Lengths are rounded up to what can be built. Returns false if no bearing with a known length was too short.
bool DesignProcess::LengthenShortBearings(WMember& member) const {
  bool wasTooShort = false;
  const auto& found = found_.given->GetDesignResults(WDesignResults::Governing)->bearing.supports;
  for (size_t i = 0; i < found.size(); ++i) {
    WSupportingMember* at = member.GetSupportAt(static_cast<int>(i));
    const float given = std::max(current_->run.member.supports[i].bearing.givenLength, 0.0f);
    if (!at || !found[i].hanger.empty() || !(found[i].requiredLength > given)) continue;
    const float needed = RoundUpToBuild(found[i].requiredLength), known = at->support.bearingLength;
    if (needed <= known) continue;
    at->SetBearingLength(needed);
    wasTooShort = wasTooShort || known > 0;
  }
  return wasTooShort;
}

bool DesignProcess::DesignGivenSection() {
  return Prepare() && Design() && found_.given && HasClearSpans();
}

// If given bearings are too short, finds the lengths that the report asks the engineer to enter. Longer bearings may
// get more load, because they make the member longer or move its reactions. So the member is designed again with the
// new lengths until they suffice. They have to suffice in two cases: if the engineer enters all of them, and if the
// engineer only corrects the lengths that were entered before.
void DesignProcess::AskForEnoughBearing() {
  constexpr int mostSteps = 5;
  if (!found_.given || settings_.conceptMode || work_.IsColumnLike() || current_->analysis.Failed()) return;
  const PerSupport given = member_.GetEnteredBearingLengths();
  WMember longer(member_);
  bool changed = LengthenShortBearings(longer);
  for (int step = 0; step < mostSteps && changed; ++step) {
    const WMember asked(longer);
    const PerSupport lengths = asked.GetEnteredBearingLengths();
    WMember othersOpen(member_);
    for (int i = 0; i <= member_.GetSpanCount(); ++i)
      if (given[i] > 0 && lengths[i] != given[i]) othersOpen.GetSupportAt(i)->SetBearingLength(lengths[i]);
    MErrorArray ignored;
    DesignProcess again(asked, settings_, ignored), againOpen(othersOpen, settings_, ignored);
    if (!again.DesignGivenSection()) return;
    changed = again.LengthenShortBearings(longer);
    if (!changed && othersOpen.GetEnteredBearingLengths() != lengths)
      changed = againOpen.DesignGivenSection() && againOpen.LengthenShortBearings(longer);
    if (!changed) TakeEnoughBearing(again, lengths);
  }
}

void DesignProcess::TakeEnoughBearing(const DesignProcess& again, const PerSupport& lengths) {
  MemberDesignData& results = *found_.given->designs.front().GetResults(WDesignResults::Governing);
  const MemberDesignData& resultsOfLonger = *again.found_.given->GetDesignResults(WDesignResults::Governing);
  auto& supports = results.bearing.supports;
  const auto& enough = resultsOfLonger.bearing.supports;
  const PerSupport given = member_.GetEnteredBearingLengths();
  for (size_t i = 0; i < supports.size(); ++i) {
    if (lengths[i] == given[i]) continue;
    // Longer bearings also bring more load to the support. So an I-joist may fail there even on the greatest length
    // that is listed for it, although it seemed to pass. The report then says that no length is enough.
    if (i < resultsOfLonger.iJoist.supports.size() && resultsOfLonger.iJoist.supports[i].atGreatestLength)
      results.iJoist.supports[i].atGreatestLength = true;
    if (!(given[i] > 0)) {
      const float own = supports[i].requiredLength;
      if (enough[i].requiredLength <= own && lengths[i] <= RoundUpToBuild(own)) continue;
      const BearingGovernedBy governedBy = supports[i].lengthGovernedBy;
      supports[i] = enough[i];
      supports[i].lengthGovernedBy = governedBy;
    }
    supports[i].requiredLength = lengths[i];
    supports[i].areaFactorMinimum = enough[i].areaFactor;
  }
}

void DesignProcess::HandBack(WMember& member) {
  current_->AddPartialLoading();
  for (const AnalysisError& error : current_->analysis.errors) log_.LogErrorText(error.code, error.text);
  WProduct& product = member.data.product;
  const WProduct* best = found_.GetBest();
  const bool isComplete = product.GetSpecies() && product.GetGrade() && product.GetSection();
  if (best)
    Finish(*best, member.results);
  else if (isComplete)
    Finish(product, member.results);  // no section was designed: the member has a given section, and was only analysed

  product.designKey = current_->analysis.key = 0;
  product.designs = best ? best->designs : std::vector<WDesign>();
  // If the entered size isn't in the catalogue, the report names the size that was checked.
  if (found_.given && (customSize_ || !product.GetSection())) product.CopySelection(*best);
  product.analyses.clear();
  product.analyses.push_back(std::move(current_->analysis));
  if (best) KeepFindings(member, *product.designs.front().GetResults(WDesignResults::Governing));
  if (found_.closest) LogMessages(*found_.closest->GetDesignResults(WDesignResults::Governing), log_);
  TakeHolePlaces(member, work_);
  SetDuctChaseHeights(member);
  member.results.designMode = work_.results.designMode;
  member.results.passed = found_.given ? found_.givenPasses : best != nullptr;
  member.results.candidates = std::move(found_.passing);
  member.results.closest = std::move(found_.closest);
  member.SetDefaultBearingFlags(false);
}
