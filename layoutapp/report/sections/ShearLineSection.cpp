// Lists the shear lines with their walls, and the parts of these that resist forces.
#include <algorithm>

#include "building/bracing/JudgeBracing.h"
#include "building/capacity/DesignGroups.h"
#include "building/lateral/PieceEnds.h"
#include "building/lateral/SheathedLength.h"
#include "building/lines/LineQueries.h"
#include "building/structure/PieceRulesOnLine.h"
#include "building/walls/WallPieces.h"
#include "common/edition/Program.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "layoutapp/report/ReportSections.h"
#include "layoutapp/report/sections/ReportRows.h"
#include "platform/core/Text.h"

namespace {

using enum CellAlign;
constexpr const char* Dash = "-";

struct ListedWall {
  int direction = 0;
  std::string line;
  int level = 0;
  std::string label = {};
  std::string type = {}, holddowns = {}, groups = {};
  std::optional<float> location = {};
  std::optional<LineExtent> extent = {};
  std::optional<float> sheathed = {}, aspect = {}, height = {};
  std::array<std::string, 2> studs{Dash, Dash};
};

std::string GetTypeText(const WShearWall& wall) {
  const bool open = !wall.openings.empty();
  switch (wall.type) {
    case WallType::Segmented: return "Seg";
    case WallType::Perforated: return "Prf";
    case WallType::ForceTransfer: return open ? "FT" : "Seg";
    case WallType::Proprietary: return wall.proprietary.notDesigned ? "ND" : "NW";
    default: return "NSW";
  }
}

std::string GetHolddownText(const WShearWall& wall) {
  if (!wall.IsShearWall() || wall.IsProprietary()) return GetTypeText(wall);
  switch (wall.holddownArrangement) {
    case HolddownArrangement::None: return "None";
    case HolddownArrangement::AllSegments: return "All";
    case HolddownArrangement::WallEnds:
    case HolddownArrangement::LineEnds: return "S&E";
    case HolddownArrangement::WhereRequired: return "WR";
    default: return "UNK";
  }
}

class WallList {
 public:
  explicit WallList(const BuildingReportInput& input)
      : input_(input), structure_(input.structure), category_(GetWallCategory(structure_.site, input.settings.design)) {
    if (IsForBracedWalls()) bracing_ = CheckBracedBands(structure_, input.settings);
  }

  std::vector<ListedWall> Make() {
    for (int direction : {0, 1})
      for (const int line : GetLinesInOrder(structure_, direction))
        for (int level = input_.lastLevel; level >= input_.firstLevel; --level) AddLevel(direction, line, level);
    return std::move(rows_);
  }
  bool CountsLessInEarthquakes() const { return countsLess_; }
  bool HasWallUpToShedRoof() const { return reachesShedRoof_; }

 private:
  void AddLevel(int direction, int line, int level) {
    const std::vector<int> walls = GetWallsInOrder(structure_, line, level);
    if (walls.empty()) return;
    where_ = {.direction = direction, .line = structure_.lines[line].name, .level = level};
    line_ = line;
    rules_.emplace(GetPieceRules(structure_, input_.settings.design, category_, line, level));
    if (bracing_) return AddBands(line, level, walls);
    if (walls.size() > 1) AddLine(line, level, walls);
    for (const int wall : walls) AddWall(wall);
  }

  // Adds each braced wall band with its walls, and then the walls outside all bands.
  void AddBands(int line, int level, std::vector<int> walls) {
    if (level <= BracedBandResults::MostLevels && !bracing_->tooManyLevels) {
      const BracedBandResults::Bands& bands = bracing_->lines[line][level - 1];
      for (size_t band = 0; band < bands.size(); ++band) {
        std::vector<int> own;
        std::ranges::copy_if(walls, std::back_inserter(own), [&](int wall) {
          const WShearWall& each = *structure_.walls.GetAt(wall);
          return each.GetStart() < bands[band].end.along && each.GetEnd() > bands[band].start.along;
        });
        if (own.empty()) continue;
        std::erase_if(walls, [&](int wall) { return std::ranges::find(own, wall) != own.end(); });
        if (!IsSpecialWall(*structure_.walls.GetAt(own.front()))) AddBand(line, bands, band, own);
        for (const int wall : own) AddWall(wall);
      }
    }
    for (const int wall : walls) AddWall(wall);
  }

  void AddBand(int line, const BracedBandResults::Bands& bands, size_t index, const std::vector<int>& walls) {
    ListedWall row = where_;
    const WBracedWallBand& band = bands[index];
    const WShearWall& first = *structure_.walls.GetAt(walls.front());
    const float corner = input_.settings.buildingDefaults.wallThickness;
    row.label = "Band " + GetBandName(structure_, line, bands, index);
    row.type = row.holddowns = GetFramingText(walls.front());
    row.location = band.start.across;
    row.extent = {band.start.along + corner, band.end.along - corner};
    row.sheathed = band.panelLength;
    row.height = first.GetHeight(WHeightOf::Lower);
    rows_.push_back(std::move(row));
  }

  // Returns the kind or grade of a wall's panels and the number of sides that have them, as in WSP-A-2.
  std::string GetFramingText(int index) const {
    const WShearWall& wall = *structure_.walls.GetAt(index);
    if (IsSpecialWall(wall)) return "Found.";
    if (!wall.IsShearWall()) return "None";
    const std::string& text = bracing_->tooManyLevels ? Dash : bracing_->walls[index].text;
    if (text.empty() || text == Dash) return Dash;
    return text + "-" + std::to_string(CountBracedSides(wall, structure_.site.general.bracedByLength));
  }

  void AddLine(int line, int level, const std::vector<int>& walls) {
    ListedWall row = where_;
    const WShearWall& first = *structure_.walls.GetAt(walls.front());
    row.label = "Line " + row.line;
    const auto isAlike = [&](std::string (*getText)(const WShearWall&)) {
      const std::string text = getText(first);
      const bool alike =
          std::ranges::all_of(walls, [&](int wall) { return getText(*structure_.walls.GetAt(wall)) == text; });
      return alike ? text : Dash;
    };
    row.type = isAlike(GetTypeText);
    row.holddowns = isAlike(GetHolddownText);
    if (input_.design) row.groups = JoinGroups(CollectDesignGroups(*input_.design, line, level));
    row.location = GetLocation(walls);
    row.extent = GetWallExtent(structure_.lines[line], structure_.walls, level, false);
    row.sheathed = 0;
    for (const int wall : walls) *row.sheathed += GetSheathed(wall);
    row.height = GetResistingHeight(first, *rules_);
    rows_.push_back(std::move(row));
  }

  // Returns the mean coordinate of the walls of a line, weighted by their lengths.
  float GetLocation(const std::vector<int>& walls) const {
    double sum = 0, length = 0;
    for (const int wall : walls) {
      const WShearWall& own = *structure_.walls.GetAt(wall);
      sum += static_cast<double>(own.GetPlaneCoordinate()) * own.GetLength();
      length += own.GetLength();
    }
    return length > 0 ? static_cast<float>(sum / length) : structure_.walls.GetAt(walls.front())->GetPlaneCoordinate();
  }

  // Returns the greater of the values for wind and seismic force. If the building has
  // only one of these loads, its value counts.
  template <class Get>
  float GetMost(Get get) {
    const float wind = get(WForceGroup::Wind), seismic = get(WForceGroup::Seismic);
    const bool hasWind = input_.HasLoads(WLoadType::WindShear), hasSeismic = input_.HasLoads(WLoadType::Seismic);
    if (hasWind != hasSeismic) return hasWind ? wind : seismic;
    countsLess_ |= hasSeismic && seismic < wind - DefaultTolerance;
    return std::max(wind, seismic);
  }
  // Returns the sheathed length that resists forces: from the design or, before the first design, from the drawing.
  float GetSheathed(int index) {
    return GetMost([&](WForceGroup group) {
      if (!input_.design) return GetEffectiveLength(*structure_.walls.GetAt(index), group, *rules_);
      float length = 0;
      for (const SegmentResults& segment : input_.design->walls[index].segments)
        length += GetStored(segment, group).GetCountedLength();
      return length;
    });
  }
  static const SegmentCase& GetStored(const SegmentResults& segment, WForceGroup group) {
    // Segments have the same length and aspect ratio for both kinds of diaphragm.
    return segment.cases(GetRows(group).front(), WDiaphragmMode::Flexible);
  }
  // Returns the designed segment for a part of a wall, or null. Walls that resist
  // forces as a whole are designed as one segment.
  const SegmentResults* FindSegment(int wall, int piece) const {
    const auto type = structure_.walls.GetAt(wall)->type;
    if (!input_.design || type == WallType::Perforated || type == WallType::ForceTransfer) return nullptr;
    const std::vector<SegmentResults>& segments = input_.design->walls[wall].segments;
    return piece < std::ssize(segments) ? &segments[piece] : nullptr;
  }

  void AddWall(int index) {
    const WShearWall& wall = *structure_.walls.GetAt(index);
    ListedWall row = where_;
    row.label = "  Wall " + wall.GetBaseName();
    row.type = GetTypeText(wall);
    row.holddowns = GetHolddownText(wall);
    if (bracing_) row.type = row.holddowns = GetFramingText(index);
    if (input_.design) {
      std::vector<int> groups;
      for (const WallDesign& design : input_.design->walls[index].designs)
        if (design.group >= 0 && std::ranges::find(groups, design.group) == groups.end())
          groups.push_back(design.group);
      // Walls that resist no shear are designed for the wind pressure on them.
      const int cladding = input_.design->walls[index].cladding.group;
      if (cladding >= 0) groups.push_back(cladding);
      row.groups = JoinGroups(groups);
    }
    row.location = wall.GetPlaneCoordinate();
    row.extent = {wall.GetStart(), wall.GetEnd()};
    row.sheathed = GetSheathed(index);
    row.height = GetResistingHeight(wall, *rules_);
    reachesShedRoof_ |= *row.height > wall.GetHeight(WHeightOf::Lower) + DefaultTolerance;
    if (wall.openings.empty() && wall.GetLength() > 0) row.aspect = *row.height / wall.GetLength();
    if (!wall.IsProprietary())
      for (size_t end : {0u, 1u}) row.studs[end] = FormatInteger(CountEndStuds(wall.ends[end]));
    rows_.push_back(row);
    if (!wall.openings.empty()) AddPieces(index, row);
  }

  void AddPieces(int index, const ListedWall& whole) {
    const WShearWall& wall = *structure_.walls.GetAt(index);
    const bool cut = wall.type != WallType::ForceTransfer && wall.type != WallType::Perforated && !wall.IsProprietary();
    const std::vector<WallPiece> pieces = GetPieces(wall);
    for (size_t i = 0; i < pieces.size(); ++i) {
      const WallPiece& piece = pieces[i];
      if (piece.length > DefaultTolerance) AddPiece(index, whole, piece, static_cast<int>(i), cut);
      if (const WPier* pier = FindPier(index, i)) rows_.back().aspect = pier->GetAspectRatio();
      if (piece.openingAfter >= 0) AddOpening(wall, piece.openingAfter, cut);
    }
  }

  // Returns the part of a force-transfer wall next to an opening. There the height of the
  // opening counts as the height of the wall.
  const WPier* FindPier(int wall, size_t piece) const {
    if (!input_.design) return nullptr;
    const WWallPiers& piers = input_.design->walls[wall].piers;
    const int pier = piece < piers.GetSegments().size() ? piers.GetSegments()[piece].fullHeight : NoPier;
    return pier == NoPier ? nullptr : &piers.GetPiers()[pier];
  }

  void AddPiece(int index, const ListedWall& whole, const WallPiece& piece, int i, bool cut) {
    const WShearWall& wall = *structure_.walls.GetAt(index);
    const SegmentResults* segment = FindSegment(index, i);
    ListedWall row = where_;
    row.label = Format("    Segment %d", i + 1);
    row.location = whole.location;
    row.extent = {piece.start, piece.end};
    row.height = GetResistingHeight(wall, piece, *rules_);
    row.aspect = segment ? GetStored(*segment, WForceGroup::Wind).aspectRatio : *row.height / piece.length;
    const auto getCounted = [&](WForceGroup group) {
      return segment ? GetStored(*segment, group).GetCountedLength() : GetEffectiveLength(wall, piece, group, *rules_);
    };
    if (wall.IsShearWall())
      row.sheathed = whole.sheathed <= 0                    ? 0
                     : wall.type == WallType::ForceTransfer ? piece.length
                                                            : GetMost(getCounted);
    if (cut) {
      const WOpeningSide& start = piece.openingBefore < 0 ? wall.ends[0] : wall.openings[piece.openingBefore].sides[1];
      const WOpeningSide& end = piece.openingAfter < 0 ? wall.ends[1] : wall.openings[piece.openingAfter].sides[0];
      row.studs = {FormatInteger(CountEndStuds(start)), FormatInteger(CountEndStuds(end))};
    }
    rows_.push_back(std::move(row));
  }

  void AddOpening(const WShearWall& wall, int index, bool cut) {
    const WOpening& opening = wall.openings[index];
    ListedWall row = where_;
    row.label = Format("    Opening %d", index + 1);
    row.location = wall.GetPlaneCoordinate();
    row.extent = {opening.GetStart(), opening.GetEnd()};
    row.height = opening.GetHeight(WHeightOf::Lower);
    if (cut)
      row.studs = {FormatInteger(CountEndStuds(opening.sides[0])), FormatInteger(CountEndStuds(opening.sides[1]))};
    rows_.push_back(std::move(row));
  }

  const BuildingReportInput& input_;
  const WStructure& structure_;
  const int category_;
  std::optional<BracedBandResults> bracing_;
  std::optional<PieceRules> rules_;  // rules for the segments of walls on the level that is being listed
  ListedWall where_;                 // values that all rows of this level have in common
  int line_ = -1;                    // index of the shear line that is being listed
  bool countsLess_ = false, reachesShedRoof_ = false;
  std::vector<ListedWall> rows_;
};

// Lists several storeys of a line only once, if their walls have the same places and construction.
std::vector<ListedWall> JoinLevels(const std::vector<ListedWall>& rows,
                                   const std::vector<ReportColumn<ListedWall>>& columns, bool severalLevels) {
  struct Storey {
    std::vector<ListedWall> rows = {};
    std::string text = {}, levels = {};
  };
  std::vector<Storey> storeys;
  for (const ListedWall& row : rows) {
    const bool goesOn = !storeys.empty() && storeys.back().rows.back().line == row.line &&
                        storeys.back().rows.back().level == row.level;
    if (!goesOn) storeys.push_back({.levels = std::to_string(row.level)});
    storeys.back().rows.push_back(row);
    for (const std::string& cell : GetCells(columns, row)) storeys.back().text += cell + '\n';
  }
  std::vector<ListedWall> joined;
  for (size_t i = 0; i < storeys.size(); ++i) {
    Storey& storey = storeys[i];
    if (storey.rows.empty()) continue;
    for (size_t other = i + 1; other < storeys.size(); ++other)
      if (!storeys[other].rows.empty() && storeys[other].rows.front().line == storey.rows.front().line &&
          storeys[other].text == storey.text) {
        storey.levels = storeys[other].levels + "," + storey.levels;
        storeys[other].rows.clear();
      }
    if (severalLevels)
      storey.rows.front().label +=
          (storey.levels.find(',') == std::string::npos ? ", level " : ", levels ") + storey.levels;
    joined.insert(joined.end(), storey.rows.begin(), storey.rows.end());
  }
  return joined;
}

// Returns the columns of the table. `designed`: false if the program designs no
// walls, so that only their places are listed.
std::vector<ReportColumn<ListedWall>> GetColumns(int direction, bool designed) {
  const auto length = [](std::optional<float> ListedWall::*value) {
    return [value](const ListedWall& row) { return row.*value ? FormatLength(*(row.*value), {.precision = 2}) : Dash; };
  };
  const auto extent = [](auto get) {
    return [get](const ListedWall& row) { return FormatLength(get(*row.extent), {.precision = 2}); };
  };
  const bool northSouth = direction == 0, canada = IsCanada(), braced = IsForBracedWalls();
  std::vector<ReportColumn<ListedWall>> columns{
      InWords<ListedWall>(
          {braced ? "%1\nWall lines" : "%1\nShearlines", 19, Left, [](const ListedWall& row) { return row.label; }}),
      {braced   ? "Framing\nType"
       : canada ? "Hold\ndowns"
                : "Type\n",
       braced || canada ? 8 : 6, Centre, [canada](const ListedWall& row) { return canada ? row.holddowns : row.type; }},
      {"Wall\nGroup|", 8, Centre, [](const ListedWall& row) { return row.groups; }},
      {northSouth ? "Location\nX [%L]" : "Location\nY [%L]", 9, Right, length(&ListedWall::location)},
      {"Extent [%L]\nStart", canada ? 8 : 9, Right, extent([](const LineExtent& range) { return range.start; })},
      {"<\nEnd", canada ? 8 : 9, Right, extent([](const LineExtent& range) { return range.end; })},
      {"Length\n[%L]", 9, Right, extent([](const LineExtent& range) { return range.GetLength(); })},
      {"FHS\n[%L]|", 9, Right, length(&ListedWall::sheathed)},
      {"Aspect\nRatio", 8, Right,
       [](const ListedWall& row) { return row.aspect ? Format("%.2f", *row.aspect) : Dash; }},
      {"Height\n[%L]", 8, Right, length(&ListedWall::height)},
      {northSouth ? "Studs\nS" : "Studs\nW", 3, Right, [](const ListedWall& row) { return row.studs[0]; }},
      {northSouth ? "<\nN" : "<\nE", 3, Right, [](const ListedWall& row) { return row.studs[1]; }}};
  if (braced || !designed) columns.erase(columns.end() - 2, columns.end());
  if (!designed) {
    std::erase_if(columns, [](const ReportColumn<ListedWall>& column) {
      const char* ofDesign[] = {"Hold\n", "Type\n", "Wall\nGroup", "FHS\n", "Aspect\n"};
      return std::ranges::any_of(ofDesign, [&](const char* start) { return column.heading.starts_with(start); });
    });
  }
  return columns;
}

void AddBracingLegend(const BuildingReportInput& input, DocumentSection& section) {
  const bool byLength = input.structure.site.general.bracedByLength;
  section.AddNote(std::string("Legend: Framing Type - ") + (byLength ? "kind" : "grade") +
                  " of the panels, on 1 or 2 sides of the wall; Found. - foundation. Wall Group - refer to the tables "
                  "of materials. FHS - length of full-height sheathing. Aspect Ratio - height over length.");
}

bool HasReducedPiece(const std::vector<ListedWall>& rows) {
  return std::ranges::any_of(rows, [](const ListedWall& row) {
    return row.aspect && row.sheathed.value_or(0) > 0 && *row.sheathed < 0.999f * row.extent->GetLength();
  });
}

// True if some wall has different designs for flexible and rigid diaphragms, which a setting makes possible.
bool HasWallOfTwoDesigns(const BuildingDesignResults& design) {
  return std::ranges::any_of(design.walls, [](const WallResults& wall) {
    return std::ranges::any_of(DesignRows, [&](DesignRow row) {
      const int flexible = wall.designs(row, WDiaphragmMode::Flexible).group;
      const int rigid = wall.designs(row, WDiaphragmMode::Rigid).group;
      return flexible >= 0 && rigid >= 0 && flexible != rigid;
    });
  });
}

}  // namespace

void WriteShearLines(const BuildingReportInput& input, const ReportPlace&, DocumentSection& section) {
  WallList list(input);
  const std::vector<ListedWall> rows = list.Make();
  for (int direction : {0, 1}) {
    std::vector<ListedWall> own;
    std::ranges::copy_if(rows, std::back_inserter(own),
                         [&](const ListedWall& row) { return row.direction == direction; });
    if (own.empty()) continue;
    const std::vector<ReportColumn<ListedWall>> columns = GetColumns(direction, input.features.design);
    AddTable<ListedWall>(
        section, columns, JoinLevels(own, columns, input.structure.GetLevelCount() > 1),
        {{GroupOpens::Headings, [](const ListedWall& row) { return std::string(GetDirectionName(row.direction)); },
          LeastRoom},
         {GroupOpens::Rule, [](const ListedWall& row) { return row.line + "/" + std::to_string(row.level); }}});
  }
  if (section.blocks.empty() || !input.features.design) return;
  if (IsForBracedWalls()) return AddBracingLegend(input, section);
  std::set<std::string> words;
  for (const ListedWall& row : rows) words.insert(IsCanada() ? row.holddowns : row.type);
  const std::string terms = ExplainTerms({{"All", "at the ends of all segments"},
                                          {"S&E", "at the ends of the wall or the shear line"},
                                          {"WR", "where required"},
                                          {"None", "anchored by dead load alone"},
                                          {"Seg", "segmented"},
                                          {"Prf", "perforated"},
                                          {"FT", "force transfer around openings"},
                                          {"NW", "proprietary, with entered capacities"},
                                          {"ND", "not designed; the rigidity was entered"},
                                          {"NSW", "no shear wall"}},
                                         words);
  const std::string legend = std::string("Legend: ") + (IsCanada() ? "Hold-downs - " : "Type - ") + terms + ".";
  const bool transfers = std::ranges::any_of(input.structure.walls, [](const WShearWall* wall) {
    return wall->type == WallType::ForceTransfer && !wall->openings.empty();
  });
  section.AddNote(legend +
                  " Wall Group - refer to the tables of materials. FHS - length of full-height sheathing that resists "
                  "shear" +
                  (transfers ? "; for walls with force transfer around openings, the whole length" : "") +
                  (HasReducedPiece(rows) ? "; in perforated walls, the length of segments more than twice as high as "
                                           "long is multiplied by 2 / aspect ratio"
                                         : "") +
                  (list.CountsLessInEarthquakes() ? "; for seismic forces, some walls have less than listed" : "") +
                  ". Aspect Ratio - height over length" +
                  (transfers ? "; beside openings with force transfer, height of the opening over length" : "") +
                  (list.HasWallUpToShedRoof() ? "; below a shed roof, the height is measured up to the roof" : "") +
                  ". Studs - number of studs at each end.");
  if (input.design && HasWallOfTwoDesigns(*input.design))
    section.AddText(
        "A wall with two numbers under Wall Group was designed twice, for a flexible and for a rigid diaphragm, as "
        "chosen in the Design settings. Each design was checked for its own diaphragm only. The Shear Results show "
        "which number belongs to which diaphragm.");
}
