#pragma once
// Generates the loads of an open building and designs it, with everything that belongs to a run: copies of the project
// before and after it, questions, logs and messages to the user. No window is needed.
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
  std::string baseName;  // path of the logs: that of the project without its extension
  // Opens a window that shows the progress of a run. The run closes this window before it asks a
  // question. Empty: nobody watches the run.
  std::function<std::unique_ptr<WProgress>(const std::string& title)> openProgress = {};
  std::string path = {};  // path of the project, which logs name; empty: never saved
  // True: copies of the building before and after the run are kept. After a crash, the last copies
  // may be all that is left of the building.
  bool keepsCopies = true;
};

// Returns the input for the design of the building.
DesignInput MakeDesignInput(const LayoutContent& content, RunExtent extent);

struct RunReport {
  LateralOutcome outcome = LateralOutcome::Cancelled;
  bool passed = false;                     // true: a design has passed
  std::string message = {};                // message to the user after the run; empty: the user cancelled
  std::vector<ConfirmedEntry> asNew = {};  // default values in the message that the user may confirm
};

// Replaces the generated loads by new ones, as the stored preferences require. If the run is cancelled or refused, the
// building and its results stay as they were.
RunReport GenerateLayoutLoads(LayoutEditor& editor, const LayoutRunPlace& place);
// Generates loads like GenerateLayoutLoads, but first deletes all generated loads of the requested kinds,
// including those on other levels and sides.
RunReport GenerateLayoutLoadsAnew(LayoutEditor& editor, const LayoutRunPlace& place);
// Designs all walls. If the run is cancelled or refused, the building and its results stay as they were.
RunReport RunLayoutDesign(LayoutEditor& editor, const LayoutRunPlace& place);
// Confirms default values: neither this design nor later ones warn of them, unless they change.
void ConfirmEntries(LayoutEditor& editor, const std::vector<ConfirmedEntry>& entries);
// Returns the design of the shear walls as the building is now: the last design, or a new
// one without messages. Null without loads.
std::shared_ptr<const BuildingDesignResults> FindWallDesign(const LayoutEditor& editor);
// Updates the forces in lines and walls that the views show. Does nothing if they are up to date.
void UpdateForces(LayoutEditor& editor);
// Writes the logs of the last runs again after the building got another name. `formerBase`: path of its logs until now.
// Logs at the new path belong to a former building, so they are removed.
void WriteRunLogs(const LayoutResults& results, const LayoutRunPlace& place, const std::string& formerBase);
// Does the same for the results of the building as it is in its file. The logs get the time of this file: if they were
// newer, ReadRunLogs would take them for logs of loads that were never saved.
void WriteLogsOfFile(const LayoutResults& results, const LayoutRunPlace& place, const std::string& formerBase);
// Removes the logs that the runs with these results have written, unless somebody else has replaced them.
// `generated`, `designed`: removes the logs of load generation, and those of the design.
void RemoveRunLogs(const LayoutResults& results, const LayoutRunPlace& place, bool generated, bool designed);
