#pragma once
// Loads on only one side of an opening, which is the worst case for the web next to it.
#include <array>
#include <vector>

#include "analysis/Combination.h"

enum class LoadedSide { Left, Right };

// Which loads act on only one side of the opening, apart from permanent loads, which always act on the whole member.
// GravityLoads: wind, earthquakes and applied moments act on the whole member, too. Live loads and snow that lift the
// member act on the other side of the opening, where they add to the shear.
enum class OneSidedLoads { All, GravityLoads };

// Returns the loads if the span with the opening is loaded only on this side of it. These loads reach from this side to
// the far edge of the opening, and the spans beyond are loaded too.
std::vector<LOAD> GetPartialLoads(const AnalysisInput& input, const LOAD& opening, LoadedSide side,
                                  OneSidedLoads oneSided = OneSidedLoads::All);

int SpanOf(const BEAM& beam, const LOAD& opening);

// A shear or moment next to an opening, in one direction.
struct ForceAtOpening {
  bool isShear = false;
  // The greatest force in the combinations so far, and the greatest force divided by the factor for load duration.
  double force = 0, demand = 0;
  // For each load type: the most that loads on one side of the opening add to the force, without load factors. Those
  // that press down and those that lift the member may act on different sides.
  std::array<double, LoadTypeCount> pressing{}, lifting{};
};
struct ForcesAtOpening {
  std::vector<ForceAtOpening> all;
  // False if the analyses have results at different places next to the opening, so that their forces can't be compared.
  bool areComparable = true;
};

// Canada: returns those combinations of the code in which snow acts with live load, and one of them is the companion
// load. A companion load counts less in the load duration factor KD, so the wood may be weaker than under all loads.
std::vector<Combination> SelectCombosWithCompanions(const AnalysisInput& input, const std::vector<Combination>& ofCode);

// Returns combinations of all loads together, followed by those without the loads of shorter duration, named after
// their loads. Pattern loads are on each choice of spans that contains the span of the opening. At the end are the
// combinations without loads that relieve the member next to the opening, since any of several loads may be absent,
// and those of `withCompanions` that exceed them.
std::vector<Combination> PartialLoadCombos(const AnalysisInput& input, const LoadsPresent& loads,
                                           const Arrangement& arrangement, const LOAD& opening,
                                           const std::vector<Combination>& withCompanions, ForcesAtOpening& forces);

// Returns those combinations of the code in which a load on the whole member may add to the shear that loads on one
// side of an opening cause, without pattern loading.
std::vector<Combination> SelectCombosWithWholeLoads(const AnalysisInput& input, const LoadsPresent& loads,
                                                    const std::vector<Combination>& ofCode);
// True if one of these combinations may exceed the earlier ones next to the opening. `arrangement`: with all loads on
// the whole member.
bool MayGovern(const std::vector<Combination>& combinations, const AnalysisInput& input, const Arrangement& arrangement,
               const LOAD& opening, ForcesAtOpening& forces);
// Returns those of these combinations that exceed the earlier ones, with their pattern loads.
std::vector<Combination> ChooseGoverning(std::vector<Combination> combinations, const AnalysisInput& input,
                                         const LoadsPresent& loads, const Arrangement& arrangement, const LOAD& opening,
                                         ForcesAtOpening& forces);
