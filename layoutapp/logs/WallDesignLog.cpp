#include "layoutapp/logs/WallDesignLog.h"

#include "common/edition/Program.h"
#include "common/units/Units.h"
#include "layoutapp/logs/DragStrutLog.h"
#include "layoutapp/logs/LogHeader.h"
#include "layoutapp/logs/NailedWallsLog.h"

std::string WriteWallDesignLog(const LogInput& input) {
  if (GetProgramId() == ProgramId::ShearWalls) return {};
  const std::string walls = IsCanada() ? WriteNailedWalls(input) : WriteDragStrutTrials(input);
  return walls.empty() ? walls : WriteLogHeader(LogKind::WallDesign, input) + walls;
}
