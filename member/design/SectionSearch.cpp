#include "member/design/SectionSearch.h"

#include <algorithm>
#include <cmath>
#include <queue>
#include <utility>

#include "common/edition/EditionRules.h"
#include "common/units/UnitConversion.h"
#include "member/design/LevelSeats.h"
#include "member/design/StudEdges.h"
#include "member/model/EditionMembers.h"
#include "member/records/ConceptOutcome.h"
#include "member/results/WDesign.h"

namespace {

constexpr int MostDesignedInVain = 3;

// True if the section is sold in the length of the member. This is the entered length, or the length
// between the outermost reaction points if that is greater. An entered full span extends beyond the
// reaction points, but a clear span ends before them.
bool IsWithinStockLength(const WMember& member, const DesignedMember& designed, const DBSection& section) {
  const float stock = IsCanada() ? section.stockLength : ToInternalLength(section.stockLength, Imperial, Scale::Foot);
  const float length = std::max(member.GetLength() / designed.slopeCosine, designed.Length());
  return stock <= 0 || length <= stock + 0.001f;
}

WProduct Record(const WMember& member, const DesignRun& run, const CatalogueChoice& choice, const Candidate& candidate,
                CandidateResults results) {
  WProduct product = choice.MakeProduct();
  product.designKey = 0;
  WDesign& design = product.designs.emplace_back();
  design.key = 0;
  design.factors = candidate.factors;
  design.factors.GlulamFactors[ModificationFactors::ShearReductionFactor] = results.governing.shear.glulamFactor;
  design.grade = candidate.grade;
  design.lengthWithinLimit = IsWithinStockLength(member, run.member, candidate.section);
  design.needsBothEdgesHeld = FailsWithFreeEdge(run, candidate, results.governing);
  results.governing.sectionPosition = choice.position;
  if (results.fire) design.results.push_back({WDesignResults::Fire, std::move(*results.fire)});
  design.results.push_back({WDesignResults::Governing, std::move(results.governing)});
  const GoverningCheck governing = FindGoverningCheck(product, run.member.fire.minutes);
  design.governingCriterion = governing.criterion;
  design.governingRatio = governing.ratio;
  return product;
}

// Chooses the sections that are listed in addition to the lightest one. In each grade, this is at most one section of
// each width, and each one has to be shallower than the one listed before it.
class Listing {
 public:
  explicit Listing(const WMember& member)
      : speciesOpen_(!member.GetSpecies()), steelBeam_(member.IsSteel() && !member.IsColumnLike()) {}

  bool Admits(const CatalogueChoice& choice) {
    if (choice.species != species_ || choice.plies != plies_) ofSpecies_ = 0;
    if (choice.listedGrade != grade_ || choice.plies != plies_) {
      lastDepth_ = INFINITY;
      lastWidth_ = nullptr;
    }
    species_ = choice.species;
    grade_ = choice.listedGrade;
    plies_ = choice.plies;
    if (count_ >= MostListed || (speciesOpen_ && ofSpecies_ >= MostListedOfSpecies)) return false;
    return choice.width != lastWidth_ && (steelBeam_ || choice.section->d < lastDepth_ - 0.001f);
  }
  void Add(const CatalogueChoice& choice) {
    lastDepth_ = choice.section->d;
    lastWidth_ = choice.width;
    ++count_;
    ++ofSpecies_;
  }

 private:
  const bool speciesOpen_, steelBeam_;
  const SpeciesEntry* species_ = nullptr;
  const GradeEntry* grade_ = nullptr;
  const WidthEntry* lastWidth_ = nullptr;
  int plies_ = 0, ofSpecies_ = 0;
  size_t count_ = 0;
  float lastDepth_ = INFINITY;
};

float AreaOf(const CatalogueChoice& choice) {
  return choice.section->b * choice.section->d * static_cast<float>(choice.plies);
}

class Search {
 public:
  Search(const SearchTask& task, SearchResult& result) : task_(task), result_(result) {}

  void CheckGiven() {
    const auto check = [&](const CatalogueChoice& choice) {
      CheckGiven(choice);
      return CatalogueStep::Stop;
    };
    if (task_.customSize)
      check(CatalogueChoice(*task_.customSize));
    else
      ForEachChoice(task_.member, task_.settings, check);
  }

  // Finds the lightest section that passes. It goes from light to heavy, so that usually only one section needs all
  // checks. Of equally heavy ones the first in the catalogue is taken.
  void FindLightest() {
    std::vector<CatalogueChoice> choices;
    std::vector<std::pair<float, size_t>> byWeight;
    ForEachChoice(task_.member, task_.settings, [&](const CatalogueChoice& choice) {
      if (!IsOffered(choice)) return CatalogueStep::Next;
      byWeight.emplace_back(choice.GetWeightPerLength(), choices.size());
      choices.push_back(choice);
      return CatalogueStep::Next;
    });
    // Most choices are too heavy to be tried, so they are never fully sorted.
    std::priority_queue untried{std::greater<>{}, std::move(byWeight)};
    for (; !untried.empty(); untried.pop()) {
      const size_t index = untried.top().second;
      std::optional<WProduct> product = Check(choices[index]);
      if (!product) continue;
      result_.lightest = choices[index];
      result_.lacksMessages = true;
      return result_.passing.push_back(std::move(*product));
    }
    if (!choices.empty()) ExplainFailure(*std::ranges::max_element(choices, {}, AreaOf));
  }

  // Each section needs its own bearing lengths, and these affect the spans and loads. Returns the lightest section that
  // passes with its own bearing lengths, though it narrowly fails with those of the section found.
  std::optional<WProduct> FindLighter() {
    std::optional<WProduct> lighter;
    float least = result_.lightest->GetWeightPerLength();
    ForEachChoice(task_.member, task_.settings, [&](const CatalogueChoice& choice) {
      if (choice.GetWeightPerLength() >= least || !IsOffered(choice) || !NearlyPasses(choice))
        return CatalogueStep::Next;
      std::optional<WProduct> product = task_.designAlone(choice);
      if (!product) return CatalogueStep::Next;
      lighter.swap(product);
      least = choice.GetWeightPerLength();
      return CatalogueStep::Next;
    });
    return lighter;
  }

  void List() {
    const CatalogueChoice& lightest = *result_.lightest;
    const float least = lightest.GetWeightPerLength();
    std::optional<WProduct> found = std::move(result_.passing.front());
    result_.passing.clear();
    if (result_.lacksMessages) AddMessages(lightest, *found);
    Listing listing(task_.member);
    ForEachChoice(task_.member, task_.settings, [&](const CatalogueChoice& choice) {
      if (!listing.Admits(choice) || choice.GetWeightPerLength() < least || !IsOffered(choice))
        return CatalogueStep::Next;
      std::optional<WProduct> product;
      if (choice.section == lightest.section && choice.listedGrade == lightest.listedGrade &&
          choice.plies == lightest.plies)
        product.swap(found);
      else
        product = CheckForList(choice);
      if (!product) return CatalogueStep::Next;
      listing.Add(choice);
      result_.passing.push_back(std::move(*product));
      return CatalogueStep::Next;
    });
    // `found` still holds the lightest section if the limits of the list have left it out. It is then added at the end.
    if (!found) return;
    if (result_.passing.size() == MostListed) result_.passing.pop_back();
    result_.passing.push_back(std::move(*found));
  }

 private:
  void CheckGiven(const CatalogueChoice& choice) {
    const DesignRun& run = task_.runFor(choice);
    if (!run.analysis) return;
    const Candidate candidate = MakeCandidate(run, rules_, choice);
    CandidateResults results;
    const bool bears = CheckBearings(run, rules_, candidate, results);
    if (task_.needsAnotherAnalysis && task_.needsAnotherAnalysis(results.governing.bearing)) {
      results.governing.kdFactors.clear();  // unused, and slow to copy
    } else {
      const bool holds = (bears || !run.discardsFailed) && CheckBeyondBearings(run, rules_, candidate, results);
      result_.givenPasses = JoinPlies(run, candidate, results) && bears && holds;
      if (bears && holds) NoteConnectorFault(results);
      FindLevelSeats(run, rules_, candidate, result_.givenPasses, results);
    }
    result_.given = Record(task_.member, run, choice, candidate, std::move(results));
  }

  // Returns the section with its results, or nothing if it fails.
  std::optional<WProduct> Check(const CatalogueChoice& choice) {
    if (task_.burnsThrough(choice)) return {};
    const DesignRun& run = task_.runFor(choice);
    if (!run.analysis) return {};
    const Candidate candidate = MakeCandidate(run, rules_, choice);
    CandidateResults results;
    if (!CheckMemberDesign(run, rules_, candidate, results, &result_.weakPlaces)) return {};
    if (!JoinPlies(run, candidate, results)) {
      NoteConnectorFault(results);
      return {};
    }
    FindLevelSeats(run, rules_, candidate, true, results);
    return Record(task_.member, run, choice, candidate, std::move(results));
  }

  // Adds the messages that the section has if the user enters it, such as those about values that the user's own
  // materials database lacks. The checks of a search leave them out, since most sections fail.
  void AddMessages(const CatalogueChoice& choice, WProduct& found) const {
    if (task_.settings.conceptMode) return;
    DesignRun entered = task_.runFor(choice);
    entered.searching = false;
    CandidateResults results;
    CheckMemberDesign(entered, rules_, MakeCandidate(entered, rules_, choice), results);
    MemberDesignData& design = *found.designs.front().GetResults(WDesignResults::Governing);
    for (const DesignMessage& message : results.governing.messages) design.AddMessage(message.code, message.text);
  }

  std::optional<WProduct> CheckWithMessages(const CatalogueChoice& choice) {
    std::optional<WProduct> product = Check(choice);
    if (product) AddMessages(choice, *product);
    return product;
  }

  bool NearlyPasses(const CatalogueChoice& choice) {
    // With its own bearing lengths, a section may have ratios that are up to 5 % lower. So it nearly passes if its
    // ratios are at most 1.05 with the bearing lengths of another section.
    constexpr float margin = 0.05f;
    if (task_.burnsThrough(choice)) return false;
    DesignRun& run = task_.runFor(choice);
    if (!run.analysis) return false;
    const Candidate candidate = MakeCandidate(run, rules_, choice);
    CandidateResults results;
    const float usual = std::exchange(run.maximumRatio, 1 + 100 * margin);
    const bool passes = CheckMemberDesign(run, rules_, candidate, results, &result_.weakPlaces);
    run.maximumRatio = usual;
    return passes;
  }

  void NoteConnectorFault(const CandidateResults& results) {
    const FasteningStatus status = results.governing.fastening.status;
    if (status != FasteningStatus::Good) result_.connectorFault = status;
  }

  // Designs a section on the bearing lengths that it needs itself. Returns nothing if it fails. Called for the list of
  // sections that the user can choose in place of the best one.
  // This design is slow, so most sections that fail are excluded before: they are checked where earlier sections were
  // weakest. If several sections failed in the slow design nevertheless, further sections are first checked
  // completely, on the bearing lengths of the lightest section, until one of them passes.
  std::optional<WProduct> CheckForList(const CatalogueChoice& choice) {
    if (!task_.designAlone) return CheckWithMessages(choice);
    if (designedInVain_ >= MostDesignedInVain) {
      if (!Check(choice)) return {};
      std::optional<WProduct> product = task_.designAlone(choice);
      if (product) --designedInVain_;  // the check saved nothing, so the next section is designed without it
      return product;
    }
    const DesignRun& run = task_.runFor(choice);
    // In a fire, the joints between the plies of a built-up section may open. Such a section can pass if the user
    // enters it, since the user is then responsible for these joints. A search doesn't offer it.
    if (run.member.fire.OpensJoints(choice.plies)) return {};
    if (!run.analysis || result_.weakPlaces.RuleOut(run, rules_, MakeCandidate(run, rules_, choice))) return {};
    if (std::optional<WProduct> product = task_.designAlone(choice)) return product;
    ++designedInVain_;
    Check(choice);  // adds to WeakPlaces where this section fails
    return {};
  }

  bool IsExcluded(const CatalogueChoice& choice) const {
    return !task_.excluded.empty() &&
           std::ranges::any_of(task_.excluded, [product = choice.MakeProduct()](const WProduct& out) {
             return out.IsSameSelection(product);
           });
  }

  bool IsOffered(const CatalogueChoice& choice) const {
    return !IsExcluded(choice) && !IsBarredByMaker(task_.member, choice);
  }

  // Finds the connectors that join the plies of a section. Returns false if the plies can't be connected,
  // since they then don't act as one section. Bolts weaken the section, so it is checked again. This takes
  // longer than most checks, and is done last.
  bool JoinPlies(const DesignRun& run, const Candidate& candidate, CandidateResults& results) const {
    if (candidate.plies < 2 || !task_.joinPlies) return true;
    const FasteningResults fastening = task_.joinPlies(run, candidate);
    bool passes = true;
    if (fastening.kind == PlyConnector::Bolts) {
      results = CandidateResults();
      results.governing.fastening = fastening;
      passes = CheckMemberDesign(run, rules_, candidate, results);
    }
    results.governing.fastening = fastening;
    return passes && fastening.status == FasteningStatus::Good;
  }

  // Checks the strongest section completely, so that the report can show all its
  // failures. A search stops at the first one.
  void ExplainFailure(const CatalogueChoice& strongest) {
    DesignRun run = task_.runFor(strongest);
    if (!run.analysis) return;
    run.searching = false;
    const Candidate candidate = MakeCandidate(run, rules_, strongest);
    CandidateResults results;
    CheckMemberDesign(run, rules_, candidate, results);
    JoinPlies(run, candidate, results);
    result_.closest = Record(task_.member, run, strongest, candidate, std::move(results));
  }

  const SearchTask& task_;
  SearchResult& result_;
  const DesignRules& rules_ = CurrentRules();
  int designedInVain_ = 0;
};

}  // namespace

bool IsBarredByMaker(const WMember& member, const CatalogueChoice& choice) {
  const MaterialType type = choice.material->materialType;
  const int mostOfWidth = member.GetDefaultMaxPlies(choice.width->actual);
  if (choice.plies > mostOfWidth && mostOfWidth < member.GetDefaultMaxPlies()) return true;
  return IsEditionDeepSCLSection(choice.plies, choice.section->nominalD, type) ||
         ExceedsEditionPlyLimit(choice.plies, choice.section->b, member) ||
         (UsesEditionIJoistData(type) && choice.section->stiffenersPresent && member.HasSupportWithoutStiffeners());
}

SearchResult SearchSection(const SearchTask& task) {
  SearchResult result;
  if (task.searching)
    Search(task, result).FindLightest();
  else
    Search(task, result).CheckGiven();
  return result;
}

std::optional<WProduct> FindLighterSection(const SearchTask& task, SearchResult& result) {
  return result.lightest && task.designAlone ? Search(task, result).FindLighter() : std::nullopt;
}

void ListOtherSections(const SearchTask& task, SearchResult& result) {
  if (result.lightest) Search(task, result).List();
}
