#include "memberapp/report/checks/ColumnDirections.h"

#include "member/results/MemberDesignData.h"

std::vector<ColumnDirection> GetColumnDirections(const CheckedSection& checked) {
  const ReportInput& input = checked.input;
  const AxialResults& axial = checked.data.axial;
  if (!checked.HasCompression() || (checked.IsCheckedByForces() && !checked.IsPanelColumn())) return {};

  std::vector<ColumnDirection> directions;
  const auto add = [&](AxialMode mode, const char* checkLabel, const char* factorSuffix) {
    const AxialResults::Direction& results = axial.direction[static_cast<size_t>(mode)];
    if (results.resistance != InvalidSlenderness)
      directions.push_back({checkLabel, factorSuffix, results, mode == axial.governing});
  };
  if (!input.IsBuiltUp()) {
    add(AxialMode::FullWidth, " Axial b", "b");
  } else {
    if (input.member.data.builtUpFastener != BuiltUpFastener::NotConnected)
      add(AxialMode::FullWidth, " Axial b full", "b full");
    add(AxialMode::SinglePly, " Axial b nx1ply", "b 1-ply");
  }
  add(AxialMode::Depth, " Axial d", "d");
  return directions;
}
