#pragma once
// Searches the section of a member, or checks the given one.
#include "member/design/CandidateCheck.h"

inline constexpr size_t MostListed = 30;       // the most sections that a report lists
inline constexpr int MostListedOfSpecies = 5;  // of one species and number of plies, if the user left the species open

struct SearchTask {
  const WMember& member;
  const DesignSettings& settings;
  bool searching = false;
  std::function<DesignRun&(const CatalogueChoice&)> runFor;  // returns the member as analysed for this section
  // True if too little of a section is left after a fire, so that it needs no analysis.
  std::function<bool(const CatalogueChoice&)> burnsThrough;
  // Designs the connectors between the plies of a built-up section. If these are bolts, the section is then
  // checked again, since their holes weaken it.
  std::function<FasteningResults(const DesignRun&, const Candidate&)> joinPlies{};
  std::optional<WProduct> customSize{};  // the given size if the catalogue lacks it
  std::vector<WProduct> excluded{};
  // Designs a section with its own bearing lengths, and returns it with its results, or nothing if it doesn't pass.
  // This function is empty if the design doesn't depend on bearing lengths.
  std::function<std::optional<WProduct>(const CatalogueChoice&)> designAlone{};
  // True if the bearing lengths that the given section needs move supports or loads. Then the member is analysed again
  // before the other checks. This function is empty if the design doesn't depend on bearing lengths.
  std::function<bool(const BearingResults&)> needsAnotherAnalysis{};
};

struct SearchResult {
  std::vector<WProduct> passing;  // in the order of the catalogue; includes the lightest one
  std::optional<WProduct> given;  // the given section, whether it passes or not
  bool givenPasses = false;
  std::optional<WProduct> closest;          // if no section passes: the strongest one, with all its failures
  std::optional<CatalogueChoice> lightest;  // the lightest one of `passing`
  bool lacksMessages = false;               // true: ListOtherSections has to add the messages of the lightest one
  WeakPlaces weakPlaces;
  // What was wrong with the connectors between the plies, if a section failed only because of them. If there were
  // several such sections, this is the fault of the last one.
  FasteningStatus connectorFault = FasteningStatus::Good;

  const WProduct* GetBest() const { return given ? &*given : passing.empty() ? nullptr : FindLightestProduct(passing); }
};

// Finds only the lightest section.
SearchResult SearchSection(const SearchTask& task);
// Returns a section that is lighter than the found one and passes with its own bearings,
// although it failed with those of the found one.
std::optional<WProduct> FindLighterSection(const SearchTask& task, SearchResult& result);
// Adds the other sections that a report offers. Each one goes through all checks, so
// this takes much longer than SearchSection.
void ListOtherSections(const SearchTask& task, SearchResult& result);
// True if the manufacturer excludes this product for the member, whatever its loads are.
bool IsBarredByMaker(const WMember& member, const CatalogueChoice& choice);
