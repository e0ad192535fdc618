#pragma once
// Checks whether the generated loads of a building are complete, and still fit its shape, site and settings.
#include "building/lateral/RunFinding.h"
#include "building/structure/WStructure.h"

struct LayoutDesignSettings;

std::string GetLoadKindName(WLoadType kind);

bool HasGenerated(const WStructure& structure, WLoadType kind);
bool HasEntered(const WStructure& structure, WLoadType kind);

// The version of the rules by which loads are generated. Raise this number when generation gives greater loads than
// before, and add a row to RuleChanges with the affected kinds and buildings. Files with a lower number then ask for
// new loads; generate those of the examples again.
constexpr int LoadRules = 22;
bool AreOfOlderRules(const WStructure& structure, WLoadType kind, int rules);
// Returns the names of the load kinds that need new loads since they follow older rules; empty if there are none.
std::string NameLoadsOfOlderRules(const WStructure& structure);
// Returns the names of the load kinds of which the user has deleted or changed some loads.
std::string NameThinnedLoads(const WStructure& structure);

// Records that the user has deleted or changed this load in the list of loads.
void NoteTouchedLoad(WStructure& structure, const WLoad& load);

// True if entered wind relieves the building. Leeward suction acts the way the wind blows, so it has to be positive:
// users who enter it with a minus reduce the wind, as do those who enter a minus for winds from both sides.
bool ActsAgainstWind(const WLoad& load);
// True if any entered wind relieves the building, which older versions permitted.
bool HasEnteredAgainstWind(const WStructure& structure);
// True if a minus makes an entered load relieve the building. Lists of truss reactions write uplift with a
// minus, which would hold walls down here. Some users enter the second direction of an earthquake with a
// minus, which would reduce the first one.
bool IsNegativeUplift(const WLoad& load);
bool IsNegativeEarthquake(const WLoad& load);

// A flag of wind loads in addition to those of WLoadFlag. US: a load by an edition before ASCE 7-10, which
// is too small for the load factor of 0.6.
constexpr unsigned WindOfAllowableStress = 0x1000;
// Returns all wind loads of the building, including those on single walls, joist areas, beams and columns.
std::vector<WLoad*> FindWindLoads(const WStructure& structure);
template <class Structure>
void VisitLoadLists(Structure& structure, const auto& visit) {
  visit(structure.loads);
  for (auto* wall : structure.walls) visit(wall->loads);
  for (auto* area : structure.joistAreas) visit(area->loads);
  for (auto* members : {&structure.beams, &structure.columns})
    for (auto* member : *members) visit(member->data.loads);
}

// True if lateral loads were generated for another edition of the codes.
bool AreOfOtherCode(const WStructure& structure, const LayoutDesignSettings& settings);
// True if loads were generated for another edition or another choice in the settings.
bool AreLoadsOutdated(const WStructure& structure, const LayoutDesignSettings& settings);
// Returns a number that changes with the storeys, blocks, roofs and exterior walls, since loads
// depend on them. Interior walls may move.
int GetLoadShape(const WStructure& structure);
std::vector<LastGeneration::RoofMeasures> GetRoofMeasures(const WStructure& structure);
bool HasShapeChanged(const WStructure& structure);  // true: the shape isn't that for which loads were generated
// True if the site has changed since loads of this kind were generated, in a way that
// changes them. `direction`: of seismic loads.
bool HasSiteChanged(const WStructure& structure, WLoadType kind, int direction = BothDirections);
// True if only the irregularities of the site have changed, which decide whether SDS is limited.
bool HasRegularityChanged(const WStructure& structure);
// True if only the method for wind loads has changed since they were generated, not the site itself.
bool HasOnlyWindMethodChanged(const WStructure& structure);
// Returns for each direction whether SDS was limited for the seismic loads, as ASCE
// 7 12.8.1.3 permits for regular buildings.
std::array<bool, 2> FindLimitedSds(const LastGeneration& generation);
// Returns the site that the generated loads were made for, even if it was changed afterwards. Entries that only the
// design reads have their present values. If all loads were entered, returns the present site.
WBuildingSite GetLoadedSite(const WStructure& structure);
// True if the building needs the wind load cases with torsion of ASCE 7-16 figure 28.3-1, which are never generated.
// Light frames of one or two storeys don't need them.
bool NeedsWindTorsion(const WStructure& structure);
// True if wind also has a partial load case. ASCE 7-16 27.3.5: light frames of one or two
// storeys don't need one. NBC from 2020: 4.1.7.9.
bool NeedsPartialWind(const WStructure& structure, const LayoutDesignSettings& settings);
// Records the codes that newly generated loads follow.
void RecordLoadCodes(LastGeneration& generation, const LayoutDesignSettings& settings);

// Adds a Failure for each level whose walls reach beyond the blocks. Wind and weight are generated for blocks, which
// can be moved and deleted without their walls.
void FindWallsBeyondBlocks(const WStructure& structure, RunFindings& findings);

// Returns what is wrong with the generated loads: a Failure each.
RunFindings CheckGeneratedLoads(const WStructure& structure, const LayoutDesignSettings& settings);
