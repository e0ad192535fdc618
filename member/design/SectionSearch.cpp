#include "member/design/SectionSearch.h"

#include <algorithm>
#include <cmath>

#include "common/edition/EditionRules.h"
#include "common/units/UnitConversion.h"
#include "member/model/EditionMembers.h"
#include "member/records/ConceptOutcome.h"

namespace {

constexpr size_t MostListed = 30;       // sections that the report offers
constexpr int MostListedOfSpecies = 5;  // while the species is open

// Full spans reach beyond the reaction points, clear spans end short of them: the longer measure counts.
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
  results.governing.sectionPosition = choice.position;
  if (results.fire) design.results.push_back({WDesignResults::Fire, std::move(*results.fire)});
  design.results.push_back({WDesignResults::Governing, std::move(results.governing)});
  const GoverningCheck governing = FindGoverningCheck(product, run.member.fire.minutes);
  design.governingCriterion = governing.criterion;
  design.governingRatio = governing.ratio;
  return product;
}

// What is listed beside the lightest: of each grade one section of each width, and only shallower ones than the last.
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

class Search {
 public:
  explicit Search(const SearchTask& task) : task_(task), listing_(task.member) {}

  SearchResult Run() {
    if (task_.customSize)
      result_.givenPasses = Check(CatalogueChoice(*task_.customSize), result_.given);
    else
      ForEachChoice(task_.member, task_.settings, [&](const CatalogueChoice& choice) {
        if (task_.searching) return Try(choice);
        result_.givenPasses = Check(choice, result_.given);
        return SearchStep::Stop;
      });
    if (unlisted_) result_.passing.push_back(std::move(*unlisted_));
    if (result_.passing.empty() && strongest_) ExplainFailure();
    return std::move(result_);
  }

 private:
  bool Check(const CatalogueChoice& choice, std::optional<WProduct>& record) {
    const DesignRun& run = task_.runFor(choice);
    if (!run.analysis) return false;
    const Candidate candidate = MakeCandidate(run, rules_, choice);
    CandidateResults results;
    bool passes = CheckMemberDesign(run, rules_, candidate, results, &weakest_);
    if (passes || !run.searching) passes = JoinPlies(run, candidate, results) && passes;
    if (passes || !run.searching) record = Record(task_.member, run, choice, candidate, std::move(results));
    return passes;
  }

  bool IsExcluded(const CatalogueChoice& choice) const {
    return !task_.excluded.empty() &&
           std::ranges::any_of(task_.excluded, [product = choice.MakeProduct()](const WProduct& out) {
             return out.IsSameSelection(product);
           });
  }

  // A section that is neither listed nor lighter than the best so far needs no check.
  SearchStep Try(const CatalogueChoice& choice) {
    const float weight = choice.GetWeightPerLength();
    const bool listed = listing_.Admits(choice), lighter = weight < lightest_;
    if ((!listed && !lighter) || IsExcluded(choice) || IsBarredByMaker(task_.member, choice)) return SearchStep::Next;
    std::optional<WProduct> product;
    if (!Check(choice, product)) {
      const float size = choice.section->b * choice.section->d * static_cast<float>(choice.plies);
      if (size > largest_) strongest_ = choice, largest_ = size;
      return SearchStep::Next;
    }
    if (lighter) {
      lightest_ = weight;
      unlisted_.reset();
    }
    if (listed) {
      listing_.Add(choice);
      result_.passing.push_back(std::move(*product));
    } else {
      unlisted_ = std::move(product);
    }
    return SearchStep::Next;
  }

  // The results of a search end at the first failure; those of one section are worth a look at all of them.
  // Bolts take a part of the section, so that it is checked again. To find them costs more than most checks.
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
    return passes;
  }

  void ExplainFailure() {
    DesignRun run = task_.runFor(*strongest_);
    if (!run.analysis) return;
    run.searching = false;
    const Candidate candidate = MakeCandidate(run, rules_, *strongest_);
    CandidateResults results;
    CheckMemberDesign(run, rules_, candidate, results);
    JoinPlies(run, candidate, results);
    result_.closest = Record(task_.member, run, *strongest_, candidate, std::move(results));
  }

  WeakPlaces weakest_;
  const SearchTask& task_;
  const DesignRules& rules_ = CurrentRules();
  Listing listing_;
  SearchResult result_;
  std::optional<CatalogueChoice> strongest_;
  float largest_ = 0, lightest_ = INFINITY;
  std::optional<WProduct> unlisted_;  // the lightest, where the limits of the list leave it out
};

}  // namespace

bool IsBarredByMaker(const WMember& member, const CatalogueChoice& choice) {
  const MaterialType type = choice.material->materialType;
  return IsEditionDeepSCLSection(choice.plies, choice.section->nominalD, type) ||
         ExceedsEditionPlyLimit(choice.plies, choice.section->b, member) ||
         (UsesEditionIJoistData(type) && choice.section->stiffenersPresent && member.HasSupportWithoutStiffeners());
}

SearchResult SearchSection(const SearchTask& task) {
  return Search(task).Run();
}
