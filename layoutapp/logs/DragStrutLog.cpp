#include "layoutapp/logs/DragStrutLog.h"

#include <algorithm>

#include "layoutapp/logs/LogTable.h"

namespace {

constexpr std::string_view Legend =
    "PERFORATED SHEARWALL DRAG STRUT FORCE CALCULATION\n\n"
    "V – Total shear line force (lbs)\n"
    "Vw – Total force on perforated shear wall (lbs)\n"
    "V / L – Diaphragm shear force (plf)\n"
    "v – Unit shear wall force (plf)\n"
    "vmax – Perforated shear wall force = Vw / Co / sum(bi) (plf)\n"
    "sum(bi) – Sum of wall segment lengths adjusted for narrow segments (ft)\n"
    "FHS – Sum of full-height segment lengths on wall (ft)\n"
    "L – Length of shear line, including gaps and openings (ft)\n"
    "Co – perforated wall shear capacity adjustment factor\n"
    "Seg w / vmax – Wall segment for which v is set to vmax.\n"
    "Other v – Force on the other wall segments = (Vw – vmax * bs) / (FHS – bs)\n"
    "Drag strut force at – Sum of (V / L – v) * di  along shear line (lbs), where di is the length of\n"
    "segments, openings or gaps. Locations shown are from start of shear line.\n"
    "Critical force – Largest drag strut force at each location derived from setting v = vmax on each\n"
    "segment independently (lbs)\n";

const char* GetCaseTitle(DesignRow row) {
  switch (row) {
    case DesignRow::SeismicSide1: return "W->E and S->N seismic design";
    case DesignRow::WindSide1: return "W->E and S->N wind design";
    case DesignRow::WindSide0: return "E->W and N->S wind design";
    case DesignRow::SeismicSide0: return "E->W and N->S seismic design";
  }
  return "";
}

// Returns the walls of a line on a level, sorted by their start.
std::vector<int> GetWalls(const WStructure& structure, const WShearLine& line, int level) {
  std::vector<int> walls;
  for (const int wall : line.walls)
    if (structure.walls.GetAt(wall)->level == level) walls.push_back(wall);
  std::ranges::stable_sort(walls, {}, [&](int wall) { return structure.walls.GetAt(wall)->GetStart(); });
  return walls;
}

// Writes the trials for one wall under one force. In each trial, another segment has the greatest unit shear.
class WallTrials {
 public:
  WallTrials(const BuildingDesignResults& results, int wall, DesignRow row, WDiaphragmMode diaphragm)
      : results_(results),
        wall_(*results.structure->walls.GetAt(wall)),
        design_(results.walls[wall].designs(row, diaphragm)),
        row_(row),
        diaphragm_(diaphragm),
        line_(FindLineOfWall(results.structure->lines, wall)),
        pieces_(GetPieces(wall_)) {
    for (const DragStrutResult& strut : results.dragStruts)
      if (strut.wall == wall && strut.diaphragm == diaphragm && strut.trials[Index()].size() == design_.trials.size())
        struts_.push_back(&strut);
    std::ranges::sort(struts_, {}, [&](const DragStrutResult* strut) { return GetPosition(*strut); });
  }

  std::string Write() const {
    if (struts_.empty() || design_.trials.empty()) return {};
    float fullHeight = 0;
    for (const PerforatedTrial& trial : design_.trials) fullHeight += GetLength(trial);
    // Drag struts may be designed for more than the force on their line, for example because the walls are stronger
    // than needed. All forces in this log are multiplied by the factor of that increase.
    const float factor = struts_.front()->factor[Index()];
    const float flow = results_.At(line_, wall_.level).diaphragmShear(row_, diaphragm_);
    const float counted = results_.walls[struts_.front()->wall].segments.front().cases(row_, diaphragm_).length;
    std::string text = Format("\n\nShear wall %s, Level %d\n%s, %s diaphragm\n", wall_.GetBaseName(), wall_.level,
                              GetCaseTitle(row_), diaphragm_ == WDiaphragmMode::Rigid ? "rigid" : "flexible");
    text += Format("vmax = %s, V/L = %s, Co = %.3f, FHS = %s, sum (bi) = %s\n",
                   WriteShear(design_.trials.front().maximum * factor), WriteShear(std::abs(flow) * factor),
                   design_.perforationFactor, WriteLength(fullHeight), WriteLength(counted));
    text += "Seg w/  Seg   Other     Drag strut force at\nvmax   Length   v    ";
    for (const DragStrutResult* strut : struts_)
      text += Format(" %8s", units_.WriteLength(GetPosition(*strut) - results_.At(line_, wall_.level).start));
    text += "\n";
    for (size_t trial = 0; trial < design_.trials.size(); ++trial) {
      const PerforatedTrial& each = design_.trials[trial];
      text += Format(" %d      %5s  %5s", static_cast<int>(trial) + 1, units_.WriteLength(GetLength(each)),
                     units_.WriteLineLoad(each.others * factor));
      for (const DragStrutResult* strut : struts_)
        text += Format(" %8s", units_.WriteForce(strut->trials[Index()][trial]));
      text += "\n";
    }
    text += "Critical force:      ";
    for (const DragStrutResult* strut : struts_) text += Format(" %8s", units_.WriteForce(strut->force[Index()]));
    return text + "\n";
  }

 private:
  size_t Index() const { return static_cast<size_t>(row_); }
  float GetPosition(const DragStrutResult& strut) const {
    return results_.structure->lines[line_].GetOrientation() == WLineOrientation::ConstantX ? strut.y : strut.x;
  }
  float GetLength(const PerforatedTrial& trial) const { return pieces_.at(static_cast<size_t>(trial.segment)).length; }
  std::string WriteShear(float shear) const {
    return units_.WriteLineLoad(shear) + " " + units_.GetForce() + "/" + units_.GetLength();
  }
  std::string WriteLength(float length) const { return units_.WriteLength(length) + " " + units_.GetLength(); }

  const BuildingDesignResults& results_;
  const WShearWall& wall_;
  const WallDesign& design_;
  const DesignRow row_;
  const WDiaphragmMode diaphragm_;
  const int line_;
  const std::vector<WallPiece> pieces_;
  std::vector<const DragStrutResult*> struts_;
  const LogUnits units_;
};

}  // namespace

std::string WriteDragStrutTrials(const LogInput& input) {
  const BuildingDesignResults& results = *input.results.design;
  std::string text;
  for (int level = static_cast<int>(results.storeys.size()); level >= 1; --level)
    for (const int direction : {0, 1})
      for (const WShearLine& line : results.structure->lines) {
        if (GetDirection(line.GetOrientation()) != direction) continue;
        const std::vector<int> walls = GetWalls(*results.structure, line, level);
        for (const WDiaphragmMode diaphragm : Diaphragms)
          for (const DesignRow row : DesignRows)
            for (const int wall : walls) text += WallTrials(results, wall, row, diaphragm).Write();
      }
  if (text.empty()) return text;
  const LogUnits units;
  const std::string lineLoad = GetForcePerLengthUnitLabel(units.system, {units.force, units.length});
  std::string legend(Legend);
  for (const auto& [imperial, unit] :
       {std::pair("(lbs)", units.GetForce()), {"(plf)", lineLoad}, {"(ft)", units.GetLength()}})
    legend = ReplaceAll(std::move(legend), imperial, "(" + unit + ")");
  return "\n" + legend + text;
}
