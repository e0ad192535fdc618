#include "member/design/SectionSearch.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr size_t MostListed = 30;       // sections that the report offers
constexpr int MostListedOfSpecies = 5;  // while the species is open

WProduct Record(const CatalogueChoice& choice, const Candidate& candidate, MemberDesignData results) {
  WProduct product = choice.MakeProduct();
  product.designKey = 0;
  WDesign& design = product.designs.emplace_back();
  design.key = 0;
  design.factors = candidate.factors;
  design.grade = candidate.grade;
  results.sectionPosition = choice.position;
  design.results.push_back({WDesignResults::Governing, std::move(results)});
  return product;
}

// What is listed beside the lightest: of each grade only sections that are shallower than the one before.
class Listing {
 public:
  Listing(const WMember& member) : speciesOpen_(!member.GetSpecies()), steelBeam_(member.IsSteel() && !member.IsColumnLike()) {}

  bool Admits(const CatalogueChoice& choice) {
    if (choice.species != species_ || choice.plies != plies_) ofSpecies_ = 0;
    if (choice.listedGrade != grade_ || choice.plies != plies_) {
      lastDepth_ = 1e10f;
      lastWidth_ = nullptr;
    }
    species_ = choice.species;
    grade_ = choice.listedGrade;
    plies_ = choice.plies;
    if (count_ >= MostListed || (speciesOpen_ && ofSpecies_ >= MostListedOfSpecies)) return false;
    if (steelBeam_) return choice.width != lastWidth_;
    return choice.width != lastWidth_ && choice.section->d < lastDepth_ - 0.001f;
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
  float lastDepth_ = 1e10f;
};

class Search {
 public:
  Search(const WMember& member, const DesignSettings& settings, const DesignRun& run)
      : member_(member), settings_(settings), run_(run), rules_(CurrentRules()), listing_(member) {}

  SearchResult Run() {
    ForEachChoice(member_, settings_, [&](const CatalogueChoice& choice) { return run_.searching ? Try(choice) : Check(choice); });
    if (unlisted_) result_.passing.push_back(std::move(*unlisted_));
    if (result_.passing.empty() && strongest_) ExplainFailure();
    return std::move(result_);
  }

 private:
  SearchStep Check(const CatalogueChoice& choice) {
    const Candidate candidate = MakeCandidate(run_, rules_, choice);
    MemberDesignData results;
    CheckMemberDesign(run_, rules_, candidate, results);
    result_.given = Record(choice, candidate, std::move(results));
    return SearchStep::Stop;
  }

  // A section that is neither listed nor lighter than the best so far needs no check.
  SearchStep Try(const CatalogueChoice& choice) {
    const float weight = choice.GetWeightPerLength();
    const bool listed = listing_.Admits(choice), lighter = weight < lightest_;
    if (!listed && !lighter) return SearchStep::Next;
    const Candidate candidate = MakeCandidate(run_, rules_, choice);
    MemberDesignData results;
    if (!CheckMemberDesign(run_, rules_, candidate, results)) {
      const float strength = candidate.section.b * candidate.section.d;
      if (!strongest_ || strength > strength_) strongest_ = choice, strength_ = strength;
      return SearchStep::Next;
    }
    if (lighter) lightest_ = weight;
    WProduct product = Record(choice, candidate, std::move(results));
    if (!listed) {
      unlisted_ = std::move(product);
      return SearchStep::Next;
    }
    if (lighter) unlisted_.reset();
    listing_.Add(choice);
    result_.passing.push_back(std::move(product));
    return SearchStep::Next;
  }

  void ExplainFailure() {
    DesignRun run = run_;
    run.searching = false;
    const Candidate candidate = MakeCandidate(run, rules_, *strongest_);
    MemberDesignData results;
    CheckMemberDesign(run, rules_, candidate, results);
    result_.closest = Record(*strongest_, candidate, std::move(results));
  }

  const WMember& member_;
  const DesignSettings& settings_;
  const DesignRun& run_;
  const DesignRules& rules_;
  Listing listing_;
  SearchResult result_;
  std::optional<CatalogueChoice> strongest_;
  float strength_ = 0, lightest_ = INFINITY;
  std::optional<WProduct> unlisted_;  // the lightest, where the limits of the list leave it out
};

}  // namespace

SearchResult SearchSection(const WMember& member, const DesignSettings& settings, const DesignRun& run) {
  return Search(member, settings, run).Run();
}
