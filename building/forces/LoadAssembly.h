#pragma once
// Assigns the loads of a building to its faces and shear lines, and merges them into profiles.
#include "building/lateral/LateralRun.h"

// Assigns the loads of the model to faces and shear lines. FindLineOfLoad returns the line at the load, else the
// nearest one, or -1 if there are no lines.
void AssignLoadsTo(RunLoads& loads, const WStructure& structure, const LayoutDesignSettings& settings,
                   RunFindings& findings);
int FindLineOfLoad(const WStructure& structure, const WLoad& load);

// The loads that AssembleLoads merges: those of one level, force kind and stage.
struct LoadAssembly {
  int level = 0;
  WForceKind forceKind = WForceKind::Intensity;
  WLoadStage from = WLoadStage::Given, to = WLoadStage::Assembled;
  WDiaphragmMode diaphragm = WDiaphragmMode::Both;  // merges the loads for this diaphragm; Both: all loads
};
// Merges loads into profiles that don't overlap: one for each type, side, case, pattern, diaphragm and group.
// These are added to the list as loads of the next stage, and replace the earlier loads of that stage. Dead loads and
// uplift belong to the group Both, since they act in every case.
void AssembleLoads(WLoadArray& loads, const LoadAssembly& what);
