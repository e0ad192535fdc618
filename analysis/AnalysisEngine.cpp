#include "analysis/AnalysisEngine.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <memory>
#include <set>

#include "analysis/Arrangement.h"
#include "analysis/CombinationNames.h"
#include "analysis/CombinationResults.h"
#include "analysis/DurationPatterns.h"
#include "analysis/PartialLoads.h"
#include "analysis/ReactionUpdate.h"
#include "common/units/UnitConversion.h"
#include "platform/core/Text.h"

namespace {
// The width of the moving 2000 lb load and the step by which it moves, in mm. The step is
// doubled in members longer than `LongMember`.
constexpr float LoadWidth = 762, Step = 304.8f, LongMember = 18288;
// In members with several spans, the moving load stops in each span at this many places or more: there the
// worst place isn't the middle of the span.
constexpr float PartsOfContinuousSpan = 12;
// The moving load moves along the member in about this many equal steps at most: a typing
// error may make the member extremely long.
constexpr float MostSteps = 1000;
// The moving load is also placed at these distances from each support, in inches: shear is checked
// one depth of the member from the support.
constexpr float LeastDepth = 4, MostDepth = 14, DepthStep = 1;
// Around interior supports with notches, the moving load is placed at intervals of this many inches.
constexpr float NotchStep = 1;
// In spans shorter than this many widths of the moving load, it is placed at closer distances from the
// supports: every half inch instead of every inch.
constexpr float FewWidths = 2.5f;

// Codes of the messages to the user.
constexpr int LongerSteps = 6, ShortSpan = 30, ShearInSpan = 32, ShearInSpanOf = 33, Unstable = 40, BadLoad = 41;

bool IsFinite(const LOAD& load) {
  const float numbers[] = {load.startMagnitude, load.endMagnitude, load.start, load.end,
                           load.tributaryWidth, load.eccentricity};
  return std::all_of(std::begin(numbers), std::end(numbers), [](float x) { return std::isfinite(x); });
}

// True if all shears and moments are finite. With very large lengths and loads, their products can overflow.
bool HasFiniteForces(const WAnalysisResults& results) {
  double limit = 0;
  for (const LoadShare& share : results.combined->shares)
    limit += std::abs(share.factor) * results.combined->arrangement->results.cases[share.loadCase].largest;
  if (limit < std::numeric_limits<float>::max()) return true;
  const auto finite = [](const auto& point) { return std::isfinite(point.value); };
  return std::ranges::all_of(results.spans, [&](const SpanResults& span) {
    return std::ranges::all_of(span.shear, finite) && std::ranges::all_of(span.moments, finite);
  });
}

bool HaveSameSpans(const MemberModel& model, const LoadArrangement& earlier) {
  if (model.SpanCount() + 1 != std::ssize(earlier.firstStation)) return false;
  for (int span = 0; span < model.SpanCount(); ++span)
    if (model.SpanLength(span) != earlier.station[earlier.firstStation[span + 1] - 1]) return false;
  return true;
}

bool HaveSameCurves(const LoadArrangement& a, const LoadArrangement& b) {
  const auto same = [](const LoadCase& x, const LoadCase& y) {
    return x.loadType == y.loadType && x.shear == y.shear && x.moment == y.moment && x.deflection == y.deflection &&
           x.axialForce == y.axialForce;
  };
  return a.station == b.station && a.point == b.point && std::ranges::equal(a.cases, b.cases, same);
}

// True if moments, factors and load duration are the same, apart from rounding.
bool HaveSameForces(const WAnalysisResults& a, const WAnalysisResults& b) {
  if (a.isFire != b.isFire || a.factors != b.factors || a.durationFactor != b.durationFactor) return false;
  float largest = 0, difference = 0;
  for (size_t span = 0; span < a.spans.size(); ++span) {
    const std::vector<CurvePoint>&one = a.spans[span].moments, &other = b.spans[span].moments;
    if (one.size() != other.size()) return false;
    for (size_t i = 0; i < one.size(); ++i) {
      largest = std::max(largest, std::abs(one[i].value));
      difference = std::max(difference, std::abs(one[i].value - other[i].value));
    }
  }
  return difference <= 0.0001f * largest;
}

using SharedArrangement = std::shared_ptr<const Arrangement>;

class Analyzer {
 public:
  explicit Analyzer(const AnalysisInput& input) : input_(input) {}
  WAnalysis Run();
  bool UpdateReactions(WAnalysis& earlier);
  void AddPartialLoading(WAnalysis& analysis);

 private:
  void Fail(int code, std::string text) { analysis_.errors.push_back({code, std::move(text), true}); }
  // Returns the member as a frame; nothing if it can't be analysed. The errors of the analysis then say why.
  std::optional<MemberModel> MakeModel();
  bool CheckMember();
  bool CheckLoads();
  bool HasPlace(const LOAD& load) const;
  float MemberLength() const { return input_.beam.locations[input_.beam.spanCount] - input_.beam.locations[0]; }
  void Add(const MemberModel& model, const SharedArrangement& arrangement, std::vector<Combination> combinations,
           const CombinationAnalyzer* inFire = nullptr);
  void AddArrangement(const SharedArrangement& arrangement) {
    analysis_.arrangements.emplace_back(arrangement, &arrangement->results);
  }
  std::optional<MemberModel> MakeCharredModel(const MemberModel& whole) const;
  std::vector<Combination> ListCodeCombinations(const LoadsPresent& loads) const;
  void AddCodeCombinations(const MemberModel& model, const SharedArrangement& arrangement, const LoadsPresent& loads);
  void AddCombinationsWithoutPatterns(const LoadsPresent& loads);
  void WarnOfShearInSpan(const WAnalysisResults& results);
  std::vector<float> MovingPositions(const MemberModel& model, float width, float step) const;
  void AddMovingLoad(const MemberModel& model, const LoadsPresent& loads);
  void AddPartialLoading(const MemberModel& model);
  template <class Choose>
  void AddOneSidedLoads(const MemberModel& model, std::vector<LOAD> loads, Choose&& choose);
  std::string PositionName(float position, int moreDigits = 0) const;
  void DescribeMember(const MemberModel& model, const Arrangement& arrangement);

  const AnalysisInput& input_;
  WAnalysis analysis_;
};

bool Analyzer::CheckMember() {
  const BEAM& beam = input_.beam;
  if (beam.spanCount < 1 || beam.spanCount >= static_cast<int>(beam.locations.size())) {
    Fail(ShortSpan, Format("Member %s has %d spans; it can be analysed with 1 to %d.", beam.name, beam.spanCount,
                           beam.locations.size() - 1));
    return false;
  }
  const float shortest = ToInternalLength(1, Metric, Scale::Millimetre);
  for (int i = 0; i < beam.spanCount; ++i) {
    const float length = beam.locations[i + 1] - beam.locations[i];
    if (length >= shortest && std::isfinite(length)) continue;
    Fail(ShortSpan, Format("Warning: the length of a span between two supports is %5.2f\n for member: %s",
                           FromInternalLength(length, DisplayUnitSystem, 1), beam.name));
  }
  return !analysis_.Failed();
}

bool Analyzer::HasPlace(const LOAD& load) const {
  const float length = MemberLength(), tolerance = 1e-5f * length;
  const float start = load.start - input_.beam.locations[0], end = load.end - input_.beam.locations[0];
  switch (load.distribution) {
    case LoadCode::FullLine:
    case LoadCode::FullArea:
    case LoadCode::Axial:
    case LoadCode::WallLoadParked: return true;
    case LoadCode::Point:
    case LoadCode::Moment: return start >= -tolerance && start <= length + tolerance;
    default: return start <= end && start <= length + tolerance && end >= -tolerance;
  }
}

bool Analyzer::CheckLoads() {
  for (const LOAD& load : input_.loads) {
    if (!IsFinite(load) || LoadTypeIndex(load.loadType) == WMemberLoadType::None) {
      Fail(BadLoad,
           Format("Load %s on member %s has an impossible value. Enter the load again.", load.name, input_.beam.name));
    } else if (!IsMark(load) && !HasPlace(load)) {
      Fail(BadLoad, Format("Load %s lies outside member %s.", load.name, input_.beam.name));
    }
  }
  return !analysis_.Failed();
}

void Analyzer::Add(const MemberModel& model, const SharedArrangement& arrangement,
                   std::vector<Combination> combinations, const CombinationAnalyzer* inFire) {
  const CombinationAnalyzer analyzer(model, arrangement, static_cast<int>(analysis_.arrangements.size()));
  if (analysis_.results.empty()) analysis_.results.reserve(combinations.size());
  for (Combination& combination : combinations) {
    if (input_.options.useServiceFactorsForStrength) combination.factors = combination.serviceFactors;
    if (input_.options.ignoreAllFactors) {
      for (float& factor : combination.factors) factor = factor != 0 ? 1 : 0;
      combination.serviceFactors = combination.factors;
    }
    if (inFire && combination.isSelfWeight) analysis_.ownWeightInFire = inFire->Analyze(combination);
    const CombinationAnalyzer& chosen = inFire && combination.flags.isFire ? *inFire : analyzer;
    const auto keep = [&](WAnalysisResults&& results) {
      results.comboNumber = results.displayNumber = static_cast<int>(analysis_.results.size());
      if (input_.warnOfShearInSpan) WarnOfShearInSpan(results);
      analysis_.results.push_back(std::move(results));
    };
    keep(chosen.Analyze(std::move(combination)));
    if (auto other = chosen.AnalyzeOtherSide(analysis_.results.back(), input_.sidesDiffer)) keep(std::move(*other));
  }
}

// Returns the model with the stiffness that a fire leaves; nothing if a fire doesn't change the distribution of forces.
std::optional<MemberModel> Analyzer::MakeCharredModel(const MemberModel& whole) const {
  if (!input_.options.fireCombinations || !(input_.bendingStiffnessInFire > 0)) return {};
  AnalysisInput charred = input_;
  charred.bendingStiffness = input_.bendingStiffnessInFire;
  charred.shearStiffness = input_.shearStiffnessInFire;
  MemberModel model(charred, whole.Supports());
  if (!model.IsStable()) return {};
  return model;
}

std::vector<Combination> Analyzer::ListCodeCombinations(const LoadsPresent& loads) const {
  return input_.options.AnalyzeForCSA() ? CSAGenLoadCombos(input_, loads) : GenLoadCombos(input_, loads);
}

// Adds the combinations of the code. Those for a fire use a separate model: a fire reduces the bending stiffness more
// than the shear stiffness, which moves moments to the supports.
void Analyzer::AddCodeCombinations(const MemberModel& model, const SharedArrangement& arrangement,
                                   const LoadsPresent& loads) {
  std::vector<Combination> combinations = ListCodeCombinations(loads);
  AddLiveLoadsOfOneSense(input_, loads, *arrangement, combinations);
  AddPatternsByDuration(input_, *arrangement, combinations);
  SeparateAlternatives(loads, combinations);
  const std::optional<MemberModel> charred = MakeCharredModel(model);
  if (!charred) {
    Add(model, arrangement, std::move(combinations));
    return AddArrangement(arrangement);
  }
  const auto inFire = std::make_shared<const Arrangement>(ArrangeLoads(input_, *charred, std::nullopt));
  const CombinationAnalyzer analyzer(*charred, inFire, 1);
  Add(model, arrangement, std::move(combinations), &analyzer);
  AddArrangement(arrangement);
  AddArrangement(inFire);
}

// Adds the combinations that the loads would have without pattern loading. With pattern loading, loads of opposite
// directions are combined span by span for the greatest moments. But a smaller moment can govern too, if it lasts
// longer or has the same sign over a greater length.
void Analyzer::AddCombinationsWithoutPatterns(const LoadsPresent& loads) {
  const auto opposes = [](const VariableLoad& load) { return load.sense != PressesDown; };
  const auto isPatterned = [&](const LOAD& load) { return IsPatterned(input_, load); };
  if (loads.spanCount == 1 || IsColumnLike(input_.usage) || std::ranges::none_of(input_.loads, isPatterned) ||
      std::ranges::none_of(loads.variableLoads, opposes))
    return;
  AnalysisInput plain = input_;
  for (LOAD& load : plain.loads) load.patterned = false;
  plain.settings.designForConcentratedLoad = false;
  WAnalysis whole = Analyzer(plain).Run();
  const int arrangement = static_cast<int>(analysis_.arrangements.size());
  const size_t known = analysis_.results.size();
  for (WAnalysisResults& results : whole.results) {
    const auto isSame = [&](const WAnalysisResults& other) { return HaveSameForces(results, other); };
    if (std::any_of(analysis_.results.begin(), analysis_.results.begin() + known, isSame)) continue;
    results.arrangement += arrangement;
    CombinationTexts& texts = results.texts.Edit();
    for (std::string* name : {&texts.name, &texts.serviceName, &texts.nameWithoutImportance,
                              &texts.serviceNameWithoutImportance, &texts.longName, &texts.longServiceName})
      if (name->ends_with(')')) name->insert(name->size() - 1, ", whole");  // marks results without pattern loading
    results.comboNumber = results.displayNumber = static_cast<int>(analysis_.results.size());
    analysis_.results.push_back(std::move(results));
  }
  if (analysis_.results.size() == known) return;
  std::ranges::move(whole.arrangements, std::back_inserter(analysis_.arrangements));
}

void Analyzer::WarnOfShearInSpan(const WAnalysisResults& results) {
  const float tolerance = ToInternalForce(1, Metric, Scale::Newton);
  for (size_t span = 0; span < results.spans.size(); ++span) {
    const std::vector<ShearPoint>& shear = results.spans[span].shear;
    const float atEnds = std::max(std::abs(shear.front().value), std::abs(shear.back().value));
    const auto beyond = [&](const ShearPoint& point) { return std::abs(point.value) > atEnds + tolerance; };
    if (std::none_of(shear.begin(), shear.end(), beyond)) continue;
    if (!analysis_.greatestShearInSpan) {
      analysis_.errors.push_back({ShearInSpan,
                                  "Warning: the maximum shear value is in the span of the member rather than at a "
                                  "support. This can occur when opposing loads are applied in the same span. Fendral "
                                  "cannot correctly design for this situation. Please refer to shear diagram.",
                                  false});
      if (input_.conceptMode) {
        analysis_.errors.push_back(
            {ShearInSpanOf,
             Format("To view the shear diagram you must select the member, transfer it to Beam Mode (select Beam from "
                    "the Mode menu) and then run a design. Member= %s,  Span= %d",
                    input_.beam.name, span + 1),
             false});
      }
    }
    analysis_.greatestShearInSpan = true;
    return;
  }
}

// Returns the name of a position in metres or feet, like "Lc@1.25".
std::string Analyzer::PositionName(float position, int moreDigits) const {
  const bool metric = IsMetric();
  const float value = FromInternalLength(position, DisplayUnitSystem, metric ? Scale::Metre : Scale::Foot);
  std::string text = Format("%.*f", (metric ? 2 : 1) + moreDigits, value);
  if (metric && text.back() == '0') text.pop_back();
  return "Lc@" + text;
}

// Returns the positions of the start of the moving load, from the first node: evenly spaced ones, and others that may
// govern. These are the middle and both ends of each span, places about one depth of the member from a support, where
// shear is checked, places over interior supports, and places beside holes and the ends of notches.
std::vector<float> Analyzer::MovingPositions(const MemberModel& model, float width, float step) const {
  const float travel = std::max(MemberLength() - width, 0.0f);
  const int steps = travel > 0 ? static_cast<int>(std::min(travel / step, MostSteps)) + 1 : 0;
  std::vector<float> positions;
  for (int i = 0; i <= steps; ++i) positions.push_back(steps > 0 ? travel * i / steps : 0);
  const float same = ToInternalLength(1, Metric, Scale::Millimetre);
  const auto add = [&](float place) {
    const float position = std::clamp(place - input_.beam.locations[0], 0.0f, travel);
    if (std::ranges::none_of(positions, [&](float known) { return std::abs(known - position) < same; }))
      positions.push_back(position);
  };
  for (int span = 0; span < model.SpanCount(); ++span) {
    if (model.IsFree(span) || model.IsFree(span + 1)) continue;
    const float first = input_.beam.locations[span], last = input_.beam.locations[span + 1] - width;
    for (const float place : {first, (first + last) / 2, last}) add(place);
    const bool divides = model.SpanCount() > 1 && last - first < PartsOfContinuousSpan * step;
    for (float part = 1; divides && part < PartsOfContinuousSpan; ++part)
      add(std::lerp(first, last, part / PartsOfContinuousSpan));
    const float depthStep = last - first < (FewWidths - 1) * width ? DepthStep / 2 : DepthStep;
    for (float depth = LeastDepth; depth <= MostDepth && last > first; depth += depthStep) {
      const float distance = std::min(ToInternalLength(depth, Imperial, Scale::Inch), last - first);
      add(first + distance);
      add(last - distance);
    }
  }
  for (int node = 1; node < model.SpanCount(); ++node)
    for (const float part : {0.5f, 0.3f, 0.7f}) add(input_.beam.locations[node] - part * width);
  // Beside a hole or the end of a notch, shear is greatest if the load begins or ends there. The moment is greatest if
  // this place divides the load in the same ratio as the span.
  for (const LOAD& mark : input_.loads) {
    if (!IsMark(mark)) continue;
    for (const double at : GetPlacesOf(mark, input_.options)) {
      const float place = static_cast<float>(at);
      const auto inner = input_.beam.locations.begin() + 1, end = input_.beam.locations.begin() + model.SpanCount();
      const auto next = std::lower_bound(inner, end, place);
      const float share = (place - next[-1]) / (next[0] - next[-1]);
      for (const float part : {0.0f, share, 1.0f}) add(place - part * width);
    }
  }
  // The load only stretches the notched face if it is near the notch. Around the border of this region, the shear that
  // may split the member changes with each inch.
  const float inch = ToInternalLength(1, Imperial, Scale::Inch);
  for (const int node : input_.notchedNodes)
    for (float from = -width - MostDepth * inch; from <= MostDepth * inch; from += NotchStep * inch)
      add(input_.beam.locations[node] + from);
  return positions;
}

void Analyzer::AddMovingLoad(const MemberModel& model, const LoadsPresent& loads) {
  const auto moving = std::find_if(input_.loads.begin(), input_.loads.end(),
                                   [](const LOAD& load) { return load.loadType == LoadCode::ConcentratedLive; });
  if (!input_.settings.designForConcentratedLoad || moving == input_.loads.end()) return;
  float step = ToInternalLength(Step, Metric, Scale::Millimetre);
  if (MemberLength() > ToInternalLength(LongMember, Metric, Scale::Millimetre)) {
    step *= 2;
    analysis_.errors.push_back({LongerSteps,
                                "For beams over 60 ft. the step for moving the live 2000lb. concentrated load has been "
                                "increased to 2 ft.",
                                false});
  }
  const float width = moving->end > moving->start ? moving->end - moving->start
                                                  : ToInternalLength(LoadWidth, Metric, Scale::Millimetre);
  analysis_.firstMovingLoadCombination = static_cast<int>(analysis_.results.size());
  const bool canada = input_.options.AnalyzeForCSA();
  LoadsPresent others = loads;
  std::erase_if(others.variableLoads,
                [](const VariableLoad& load) { return load.loadType == static_cast<int>(WMemberLoadType::Live); });
  const bool othersOppose =
      std::ranges::any_of(others.variableLoads, [](const VariableLoad& load) { return load.sense != PressesDown; });
  std::set<std::string> names;
  for (const float position : MovingPositions(model, width, step)) {
    std::string name = canada && position == 0 ? "Lc" : PositionName(position);
    if (!names.insert(name).second) name = PositionName(position, 1);
    const float movedBy = input_.beam.locations[0] + position - moving->start;
    const auto arrangement = std::make_shared<const Arrangement>(ArrangeLoads(input_, model, movedBy));
    const int first = static_cast<int>(analysis_.results.size());
    std::vector<Combination> combinations = (canada ? CSAMovingLoadCombos : MovingLoadCombos)(input_, loads, name);
    if (othersOppose) AddLiveLoadsOfOneSense(input_, others, *arrangement, combinations);
    Add(model, arrangement, std::move(combinations));
    AddArrangement(arrangement);
    // Gives a combination of loads the same number for each position of the moving load.
    for (size_t k = first; k < analysis_.results.size(); ++k) {
      int& number = analysis_.results[k].displayNumber;
      number += analysis_.firstMovingLoadCombination - first;
      analysis_.largestDisplayNumber = std::max(analysis_.largestDisplayNumber, number);
    }
  }
}

void Analyzer::AddPartialLoading(const MemberModel& model) {
  const Arrangement whole = ArrangeLoads(input_, model, std::nullopt);
  const LoadsPresent present = FindLoads(input_);
  const std::vector<Combination> ofCode = ListCodeCombinations(present);
  const std::vector<Combination> withWholeLoads = SelectCombosWithWholeLoads(input_, present, ofCode),
                                 withCompanions = SelectCombosWithCompanions(input_, ofCode);
  for (size_t i = 0; i < input_.loads.size(); ++i) {
    const LOAD& opening = input_.loads[i];
    if (!IsOpening(opening)) continue;
    const auto addOneSided = [&](OneSidedLoads oneSided, auto&& choose) {
      for (const LoadedSide side : {LoadedSide::Left, LoadedSide::Right}) {
        const size_t first = analysis_.results.size();
        AddOneSidedLoads(model, GetPartialLoads(input_, opening, side, oneSided), choose);
        for (size_t k = first; k < analysis_.results.size(); ++k) {
          analysis_.results[k].opening = static_cast<int>(i);
          analysis_.results[k].isLoadedOnLeft = side == LoadedSide::Left;
        }
      }
    };
    ForcesAtOpening forces;
    addOneSided(OneSidedLoads::All,
                [&](const auto&... loads) { return PartialLoadCombos(loads..., opening, withCompanions, forces); });
    if (MayGovern(withWholeLoads, input_, whole, opening, forces))
      addOneSided(OneSidedLoads::GravityLoads,
                  [&](const auto&... loads) { return ChooseGoverning(withWholeLoads, loads..., opening, forces); });
  }
  analysis_.patternResultCount = static_cast<int>(analysis_.results.size()) - analysis_.combinationCount;
}

// Adds the combinations that `choose` returns for these loads, of which some act on only one side of an opening.
template <class Choose>
void Analyzer::AddOneSidedLoads(const MemberModel& model, std::vector<LOAD> loads, Choose&& choose) {
  AnalysisInput partial = input_;
  partial.loads = std::move(loads);
  partial.loadsAreCut = true;
  const auto arrangement = std::make_shared<const Arrangement>(ArrangeLoads(partial, model, std::nullopt));
  const LoadsPresent present = FindLoads(partial);
  std::vector<Combination> combinations = choose(partial, present, *arrangement);
  if (combinations.empty()) return;
  AddLiveLoadsOfOneSense(partial, present, *arrangement, combinations);
  Add(model, arrangement, std::move(combinations));
  AddArrangement(arrangement);
}

void Analyzer::DescribeMember(const MemberModel& model, const Arrangement& arrangement) {
  const LoadArrangement& layout = arrangement.results;
  for (int span = 0; span < model.SpanCount(); ++span) {
    std::vector<float>& points = analysis_.deflectionPoints.emplace_back();
    std::vector<float>& stiffness = analysis_.spanStiffness.emplace_back();
    for (int i = layout.firstPoint[span]; i < layout.firstPoint[span + 1]; ++i) {
      points.push_back(static_cast<float>(layout.point[i]));
      stiffness.push_back(static_cast<float>(model.GrossStiffness(span) / model.ReferenceFactor()));
    }
  }
  for (const LOAD& load : input_.loads) {
    if (load.loadType == LoadCode::PointOfInterest) analysis_.pointsOfInterest.push_back(load);
  }
  const bool column = IsColumnLike(input_.usage);
  analysis_.bendingLoadPresent = !column;
  for (const CaseLoads& loads : arrangement.cases) {
    if (loads.axialForce != 0) analysis_.axialLoadPresent = true;
    const bool turns = std::ranges::any_of(loads.system.nodes, [](const NodeLoad& at) { return at.moment != 0; });
    if (turns || !loads.loads.empty()) analysis_.bendingLoadPresent = true;
  }
}

std::optional<MemberModel> Analyzer::MakeModel() {
  if (!CheckMember() || !CheckLoads()) return {};
  std::vector<NodeSupportType> supports = input_.supports;
  if (supports.empty()) supports = BuildNodeSupportTypes(input_.beam, input_.usage);
  if (supports.size() != static_cast<size_t>(input_.beam.spanCount) + 1) {
    Fail(Unstable, Format("Member %s needs %d supports for its spans, but has %d.", input_.beam.name,
                          input_.beam.spanCount + 1, supports.size()));
    return {};
  }
  MemberModel model(input_, std::move(supports));
  if (!model.IsStable()) {
    Fail(Unstable,
         Format("Member %s cannot be analysed. Its supports do not keep it in place, or an opening or the taper takes "
                "up its whole depth.",
                input_.beam.name));
    return {};
  }
  return model;
}

bool Analyzer::UpdateReactions(WAnalysis& earlier) {
  const bool hasFire = std::ranges::any_of(earlier.results, &WAnalysisResults::isFire);
  if (earlier.arrangements.size() != 1 || hasFire != input_.options.fireCombinations) return false;
  const std::optional<MemberModel> model = MakeModel();
  if (!model || !HaveSameSpans(*model, *earlier.arrangements.front())) return false;
  const auto arrangement = std::make_shared<const Arrangement>(ArrangeLoads(input_, *model, std::nullopt));
  if (!HaveSameCurves(arrangement->results, *earlier.arrangements.front())) return false;
  const CombinationAnalyzer analyzer(*model, arrangement, 0);
  for (WAnalysisResults& results : earlier.results) analyzer.UpdateLoads(results);
  earlier.axial = {};
  SummariseReactions(*model, *arrangement, earlier);
  earlier.arrangements.front() = {arrangement, &arrangement->results};
  return true;
}

WAnalysis Analyzer::Run() {
  const std::optional<MemberModel> made = MakeModel();
  if (!made) return std::move(analysis_);
  const MemberModel& model = *made;
  const LoadsPresent loads = FindLoads(input_);
  const auto arrangement = std::make_shared<const Arrangement>(ArrangeLoads(input_, model, std::nullopt));
  AddCodeCombinations(model, arrangement, loads);
  AddCombinationsWithoutPatterns(loads);
  AddMovingLoad(model, loads);
  if (!std::ranges::all_of(analysis_.results, HasFiniteForces)) {
    analysis_ = {};
    Fail(BadLoad, Format("Member %s has a length or a load that is too great to be analysed.", input_.beam.name));
    return std::move(analysis_);
  }
  analysis_.combinationCount = static_cast<int>(analysis_.results.size());
  DescribeMember(model, *arrangement);
  SummariseReactions(model, *arrangement, analysis_);
  return std::move(analysis_);
}

void Analyzer::AddPartialLoading(WAnalysis& analysis) {
  const std::optional<MemberModel> model = MakeModel();
  if (!model) return;
  analysis_ = std::move(analysis);
  AddPartialLoading(*model);
  analysis = std::move(analysis_);
}
}  // namespace

WAnalysis AnalysisEngine::AnalyzeBeamUnderGeneratedLoads() const {
  WAnalysis analysis = AnalyzeCombinations();
  if (HasPartialLoading() && !analysis.Failed()) AddPartialLoading(analysis);
  return analysis;
}

WAnalysis AnalysisEngine::AnalyzeCombinations() const {
  return Analyzer(input).Run();
}

bool AnalysisEngine::HasPartialLoading() const {
  return input.options.partialLoadingAtHoles && std::ranges::any_of(input.loads, IsOpening);
}

void AnalysisEngine::AddPartialLoading(WAnalysis& analysis) const {
  Analyzer(input).AddPartialLoading(analysis);
}

bool UpdateReactions(const AnalysisInput& input, WAnalysis& analysis) {
  return Analyzer(input).UpdateReactions(analysis);
}

std::vector<NodeSupportType> BuildNodeSupportTypes(const BEAM& beam, Usage usage) {
  std::vector<NodeSupportType> supports(beam.spanCount + 1, NodeSupportType::Pinned);
  if (IsColumnLike(usage)) {
    if (beam.endConditions != EndConditions::Pinned) supports.front() = NodeSupportType::Fixed;
    supports.back() =
        beam.endConditions == EndConditions::FixedBaseFreeTop ? NodeSupportType::Free : NodeSupportType::Roller;
    return supports;
  }
  if (HasFirst(beam.cantilevers)) supports.front() = NodeSupportType::Free;
  if (HasLast(beam.cantilevers)) supports.back() = NodeSupportType::Free;
  return supports;
}
