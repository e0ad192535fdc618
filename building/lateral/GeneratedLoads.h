#pragma once
// Whether the loads that were generated for a building are all there, and still those of its settings.
#include "building/lateral/RunFinding.h"
#include "building/structure/WStructure.h"

struct LayoutDesignSettings;

std::string GetLoadKindName(WLoadType kind);

// Lateral loads follow the codes: those of another edition no longer fit.
bool AreLoadsOutdated(const WStructure& structure, const LayoutDesignSettings& settings);
// A number that changes with the storeys, blocks and roofs, on which the loads stand. Walls may move.
int GetLoadShape(const WStructure& structure);
bool HasShapeChanged(const WStructure& structure);  // since loads were generated
// Whether what wind or earthquakes do at the site, as loads of this kind have it, was changed since then. `direction`:
// of seismic loads.
bool HasSiteChanged(const WStructure& structure, WLoadType kind, int direction = BothDirections);
// ASCE 7-16 figure 28.3-1 has load cases with torsion too. None are made: light frames of one or two storeys do
// without.
bool NeedsWindTorsion(const WStructure& structure);
// Notes which codes the loads of a building follow from now on.
void RecordLoadCodes(LastGeneration& generation, const LayoutDesignSettings& settings);

// What a design has to tell of them: a Failure each.
RunFindings CheckGeneratedLoads(const WStructure& structure, const LayoutDesignSettings& settings);
