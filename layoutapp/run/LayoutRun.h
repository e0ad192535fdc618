#pragma once
// Load generation and design of an open building, with all that belongs to a run: copies of the project before and
// after, the questions, the logs, and what the user is told. No window is needed.
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "building/lateral/RunInput.h"
#include "building/lateral/WProgress.h"
#include "building/lateral/results/BuildingDesignResults.h"
#include "layoutapp/editor/LayoutEditor.h"
#include "layoutapp/files/LayoutWorkspace.h"

struct LayoutRunPlace {
  const LayoutWorkspace& workspace;
  std::string baseName;  // of the logs: the project's path without its extension
  // Opened for each run and closed before anything is asked. None: nobody watches.
  std::function<std::unique_ptr<WProgress>(const std::string& title)> openProgress = {};
  std::string path = {};  // of the project's file, which logs name; empty for one that was never saved
  // Whether copies of the building before and after the run are kept. After a crash the last ones of a window may be
  // all that is left of it.
  bool keepsCopies = true;
};

// What a design of the building is told.
DesignInput MakeDesignInput(const LayoutContent& content, RunExtent extent);

struct RunReport {
  LateralOutcome outcome = LateralOutcome::Cancelled;
  bool passed = false;                     // a design
  std::string message = {};                // for the user, once he sees the results; empty when he gave up
  std::vector<ConfirmedEntry> asNew = {};  // that the message lists, and that he may confirm
};

// Replaces the generated loads by new ones, as the stored preferences ask for them. Cancelled or refused, it leaves the
// building and what was found about it as they were.
RunReport GenerateLayoutLoads(LayoutEditor& editor, const LayoutRunPlace& place);
// All loads of the kinds that are asked for go first, also those of other levels and sides.
RunReport GenerateLayoutLoadsAnew(LayoutEditor& editor, const LayoutRunPlace& place);
// The same for the design of all walls.
RunReport RunLayoutDesign(LayoutEditor& editor, const LayoutRunPlace& place);
// Neither this design nor later ones tell of these any more, as long as they stay as they are.
void ConfirmEntries(LayoutEditor& editor, const std::vector<ConfirmedEntry>& entries);
// The shear walls of a building as it is now: the last design, or one that nobody is told of. Null without loads.
std::shared_ptr<const BuildingDesignResults> FindWallDesign(const LayoutEditor& editor);
// The forces in lines and walls, which the views show as soon as there are loads. Nothing where they are up to date.
void UpdateForces(LayoutEditor& editor);
// Writes the logs of the last runs once more, for a building that got another name. `formerBase`: of its logs until
// now; what lies at another place tells of the building that stood there before.
void WriteRunLogs(const LayoutResults& results, const LayoutRunPlace& place, const std::string& formerBase);
