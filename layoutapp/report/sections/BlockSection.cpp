// Reports the position of each block of the building, and the planes of its roof.
#include <array>

#include "common/report/ReportTables.h"
#include "common/units/QuantityText.h"
#include "layoutapp/report/ReportSections.h"
#include "platform/core/Text.h"

namespace {

using enum CellAlign;

struct BlockRow {
  std::string block, what;
  std::array<float, 2> values;
  const WRoofPanel* panel;
};

std::string WriteLength(float length) {
  return FormatLength(length, {.precision = 2});
}

std::string DescribeBlock(const WBlock& block) {
  return Format("%s:  %d %s,  %s Ridge%s", block.name, block.GetTopStoreyIndex(), GetStoreyWord(),
                block.ridge == WRidge::AlongX ? "E-W" : "N-S",
                block.coversOpenGround ? ",  also covers open ground" : "");
}

std::vector<BlockRow> GetBlockRows(const WBlockArray& blocks) {
  std::vector<BlockRow> rows;
  for (const WBlock* block : blocks) {
    const std::string name = DescribeBlock(*block);
    const WPoint corner = block->GetOrigin();
    const char* ridge = block->ridge == WRidge::AlongX ? "Ridge Y Location, Offset" : "Ridge X Location, Offset";
    rows.push_back({name, "Location X,Y =", {corner.x, corner.y}, &block->panels[0]});
    rows.push_back({name, "Extent X,Y =", {block->GetWidthX(), block->GetDepthY()}, &block->panels[2]});
    rows.push_back({name, ridge, {block->GetRidgeCoordinate(), block->ridgeOffset}, &block->panels[1]});
    rows.push_back({name, "Ridge Elevation, Height", {block->GetRidgeElevation(), block->rise}, &block->panels[3]});
  }
  return rows;
}

std::string GetFace(const BlockRow& row) {
  constexpr const char* Faces[] = {"North", "East", "South", "West"};
  return row.panel->side == Side::None ? "" : Faces[static_cast<size_t>(row.panel->side)];
}
std::string GetPanelType(const BlockRow& row) {
  switch (row.panel->type) {
    case WRoofPanelType::None: return "Flat";
    case WRoofPanelType::Gable: return "Gable";
    case WRoofPanelType::Hip: return "Hip";
    case WRoofPanelType::Joined: return "Joined";
    default: return "Side";
  }
}
// Returns the slope of a roof panel, or a dash if the roof continues over a neighbouring block on this side.
std::string GetSlope(const BlockRow& row) {
  return row.panel->type == WRoofPanelType::Joined ? "-" : Format("%.1f", row.panel->slope);
}

}  // namespace

void WriteBlocks(const BuildingReportInput& input, const ReportPlace&, DocumentSection& section) {
  const auto value = [](size_t index) {
    return [index](const BlockRow& row) { return WriteLength(row.values[index]); };
  };
  std::vector<ReportColumn<BlockRow>> columns{
      {"Block\nDimensions [%L]", 24, Left, [](const BlockRow& row) { return row.what; }},
      {"", 13, Right, value(0)},
      {"|", 12, Right, value(1)},
      {"Roof Panels\nFace", 11, Centre, GetFace},
      {"<\nType", 13, Centre, GetPanelType},
      {"<\nSlope [deg]", 13, Right, GetSlope},
      {"<\nOverhang [%L]", 14, Right, [](const BlockRow& row) { return WriteLength(row.panel->overhang); }}};
  for (const size_t plain : {0, 3, 4}) columns[plain].face = CellFace::Plain;
  AddTable(section, columns, GetBlockRows(input.structure.blocks),
           {{GroupOpens::Title, [](const BlockRow& row) { return row.block; }}});
}
