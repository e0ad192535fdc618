#pragma once
// Lateral loads as a user enters them.
#include "building/structure/WStructure.h"

struct FaceLoad {
  WLoadType type = WLoadType::Seismic;
  WFaceIndex face = WFaceIndex::South;
  float start = 0, end = 0;
  float atStart = 0, atEnd = 0;
  int level = 1;
  WWindSide side = WWindSide::Both;
  WLateralCase slot = WLateralCase::None;
  WLoadPattern pattern = WLoadPattern::None;
};

inline WLoad& AddFaceLoad(WStructure& structure, const FaceLoad& load) {
  WLoad& made = *structure.loads.Add(std::make_unique<WLoad>(WLoadOrigin::Entered));
  const bool alongX = load.face == WFaceIndex::South || load.face == WFaceIndex::North;
  made.SetLoadType(load.type);
  made.SetMemberLoadType(load.type == WLoadType::Seismic ? WMemberLoadType::Seismic : WMemberLoadType::Wind);
  made.SetDistribution(load.end > load.start ? WDistribution::Line : WDistribution::Point);
  made.SetExtentKind(WExtentKind::BuildingFace);
  made.SetFace(load.face);
  made.SetLevel(load.level);
  made.SetWindSide(load.type == WLoadType::Seismic ? WWindSide::None : load.side);
  made.SetCaseSlot(load.slot);
  made.SetPattern(load.pattern);
  made.SetMagnitudes(load.atStart, load.atEnd);
  made.GetLine().Set(alongX ? WLineOrientation::ConstantY : WLineOrientation::ConstantX, 0, load.start, load.end);
  return made;
}

inline WLoad& AddLineForce(WStructure& structure, WLoadType type, WLineOrientation line, float constant, float force,
                           int level = 1) {
  WLoad& made = *structure.loads.Add(std::make_unique<WLoad>(WLoadOrigin::Entered));
  made.SetLoadType(type);
  made.SetMemberLoadType(type == WLoadType::Seismic ? WMemberLoadType::Seismic : WMemberLoadType::Wind);
  made.SetForceKind(WForceKind::LineForce);
  made.SetDistribution(WDistribution::Point);
  made.SetExtentKind(WExtentKind::ShearLine);
  made.SetWindSide(type == WLoadType::Seismic ? WWindSide::None : WWindSide::Both);
  made.SetLevel(level);
  made.SetMagnitudes(force);
  made.GetLine().Set(line, constant, 0, 0);
  return made;
}
