#include "layoutapp/files/StandardWallsFile.h"

#include <algorithm>

#include "common/edition/Program.h"
#include "common/settings/layout/BuildingDefaults.h"
#include "layoutapp/document/LayoutTexts.h"
#include "platform/core/AskUser.h"
#include "platform/core/File.h"
#include "platform/core/LineFiles.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

StandardWallsFile::StandardWallsFile(const std::string& folder) {
  const ProgramId program = GetProgramId();
  if (folder.empty()) return;
  path_ = JoinPath(folder, program == ProgramId::Strutwell    ? "BracedWalls.qsl"
                           : program == ProgramId::ShearWalls ? "Members.qsl"
                                                              : "Walls.qsl");
}

StandardWalls StandardWallsFile::Load(int o86Edition) const {
  if (GetFileTime(path_) == 0) return StandardWalls::MakeBuiltIn(o86Edition);
  try {
    return StandardWalls::Read(ReadFile(path_));
  } catch (const SuiteError& reason) {  // if it stayed there, the next change would replace it
    try {
      TellUser(Format(LoadText(LayoutText::DamagedStandardWalls), reason.what(), SetAside(path_)), Severity::Warning);
    } catch (const FileError& error) {
      TellUser(error.what(), Severity::Warning);
    }
  }
  return StandardWalls::MakeBuiltIn(o86Edition);
}

void StandardWallsFile::Save(const StandardWalls& library) const {
  SaveFile(path_, library.Write());
}

WallModels MakeWallModels(const StandardWalls& library, const BuildingDefaults& defaults) {
  // Numbers of the built-in standard walls from which new walls are made. For braced walls there are only two.
  const bool braced = IsForBracedWalls();
  const int exterior = 0, interior = braced ? 1 : 3, interiorOther = braced ? 1 : 4;
  const auto find = [&](const std::string& chosen, int usual) {
    int found = chosen.empty() ? -1 : library.Find(chosen);
    if (found == -1) found = std::max(library.Find(LoadText(GetStandardWallText(usual))), 0);
    WShearWall model = library.walls.IsEmpty() ? WShearWall() : *library.walls.GetAt(found);
    // New walls join the design group of their standard wall, if it has one.
    if (model.standardWall != -1) model.standardWallName = model.name;
    return model;
  };
  const bool ownTop = IsCanada() && !braced && library.Find(defaults.topStoreyWall) != -1;
  return {.exterior = find(defaults.standardWalls[0], exterior),
          .interior = find(defaults.standardWalls[1], interior),
          .skew = find("", interiorOther),
          .topStorey = ownTop ? std::optional(find(defaults.topStoreyWall, exterior)) : std::nullopt};
}
