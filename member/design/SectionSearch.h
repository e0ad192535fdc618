#pragma once
// The search for a section, or the check of the given one.
#include "member/design/CandidateCheck.h"

inline constexpr size_t MostListed = 30;       // sections that the report offers
inline constexpr int MostListedOfSpecies = 5;  // of one number of plies, while the species is open

struct SearchTask {
  const WMember& member;
  const DesignSettings& settings;
  bool searching = false;
  std::function<const DesignRun&(const CatalogueChoice&)> runFor;  // the member as analysed for this section
  // How the plies of built-up sections are joined. Bolts weaken them.
  std::function<FasteningResults(const DesignRun&, const Candidate&)> joinPlies{};
  std::optional<WProduct> customSize{};  // to be checked: the catalogue does not list it
  std::vector<WProduct> excluded{};
  // Both are empty where the design does not depend on bearings.
  // A section as it is designed when the user chooses it; none when it does not pass then.
  std::function<std::optional<WProduct>(const CatalogueChoice&)> designAlone{};
  // The bearings of the given section move supports or loads: its other checks wait for that analysis.
  std::function<bool(const BearingResults&)> needsAnotherAnalysis{};
};

struct SearchResult {
  std::vector<WProduct> passing;  // in the order of the catalogue, the lightest always among them
  std::optional<WProduct> given;  // checked, whether it passes or not
  bool givenPasses = false;
  std::optional<WProduct> closest;          // when nothing passes: the strongest section, with all that fails
  std::optional<CatalogueChoice> lightest;  // of `passing`, as the search met it
  WeakPlaces weakPlaces;
  FasteningStatus connectorFault = FasteningStatus::Good;  // of the last section that passed but for its connectors

  const WProduct* GetBest() const { return given ? &*given : passing.empty() ? nullptr : FindLightestProduct(passing); }
};

// Finds the lightest section alone.
SearchResult SearchSection(const SearchTask& task);
// A still lighter one, as it is designed alone, where the bearings of the lightest kept it out.
std::optional<WProduct> FindLighterSection(const SearchTask& task, SearchResult& result);
// Adds those that a report offers beside it. Each goes through all checks, which takes many times as long.
void ListOtherSections(const SearchTask& task, SearchResult& result);
// What the makers of some products rule out whatever the loads.
bool IsBarredByMaker(const WMember& member, const CatalogueChoice& choice);
