#include "member/checks/shared/Columns.h"

#include <algorithm>
#include <cmath>

#include "common/units/Lengths.h"
#include "common/units/Units.h"
#include "member/model/BucklingLength.h"

namespace {

ColumnLengths GetLengths(const DesignedMember& member, int span, float depthFactor, float widthFactor) {
  const auto find = [&](float spacing, float factor) {
    return FindBucklingLength(spacing, factor, member.spans[span].length, member.endConditions).GetProduct();
  };
  const float depth = find(member.lateral.depth, depthFactor), width = find(member.lateral.width, widthFactor);
  return {depth, IsGlulamWall(member.service) ? std::max(depth, width) : width};
}

}  // namespace

bool IsGlulamWall(const ServiceConditions& service) {
  return service.usage == Usage::WallPanel && service.IsTurned();
}

ColumnLengths GetColumnLengths(const DesignedMember& member, int span) {
  return GetLengths(member, span, member.lateral.depthLengthFactor, member.lateral.widthLengthFactor);
}

ColumnLengths GetUnbracedColumnLengths(const DesignedMember& member, int span) {
  return GetLengths(member, span, 1, 1);
}

float GetPanelBucklingLength(const DesignedMember& member, int span) {
  const ColumnLengths lengths = GetColumnLengths(member, span);
  return member.service.usage == Usage::Column ? std::max(lengths.depth, lengths.width) : lengths.depth;
}

float ShareOfTopMoment(float part, EndConditions ends) {
  switch (ends) {
    case EndConditions::Pinned: return part;
    case EndConditions::FixedBase: return 1.5f * part - 0.5f;
    case EndConditions::FixedBaseFreeTop: break;
  }
  return 1;
}

DesignRun TurnToOtherFace(const DesignRun& run) {
  DesignRun turned = run;
  bool& weak = turned.member.service.bendsAboutWeakAxis;
  weak = !weak;
  return turned;
}

void RecordBuckling(int entry, float ratio, float moment, CombinedResults& results) {
  if (ratio > results.eulerRatio) {
    results.eulerRatio = ratio;
    results.eulerEntry = entry;
  }
  if (ratio >= 1) results.eulerMarginOk = false;
  if (std::ssize(results.moments) <= entry) results.moments.resize(entry + 1);
  float& largest = results.moments[entry];
  if (std::fabs(moment) > std::fabs(largest)) largest = moment;
}

bool ArePliesTooThin(float thickness) {
  return thickness < Millimetres(37.4f);  // sizes are typed to the whole millimetre
}

BuiltUpFastener GetCountedFastener(const ServiceConditions& service, const Candidate& candidate) {
  const bool joined = candidate.plies > 1 && service.fastener != BuiltUpFastener::NoPlies;
  return joined && ArePliesTooThin(candidate.AsBuilt().PlyWidth()) ? BuiltUpFastener::NotConnected : service.fastener;
}

bool TurnsPlyByPly(const DesignRun& run, const Candidate& candidate) {
  const ServiceConditions& service = run.member.service;
  return run.gravity.BuiltupSinglePlyKL ||
         (service.IsVertical() && GetCountedFastener(service, candidate) == BuiltUpFastener::NotConnected);
}

float GetBuiltUpColumnFactor(BuiltUpFastener fastener) {
  switch (fastener) {
    case BuiltUpFastener::Nailed: return 0.6f;
    case BuiltUpFastener::Bolted: return 0.75f;
    case BuiltUpFastener::SplitRing: return IsCanada() ? 0.8f : 0.6f;  // TQR 15.3 has no factor for split rings
    default: return 1;
  }
}
