// Reports tension and compression at the ends of walls, and the resistance of hold-downs and bottom plates.
#include <algorithm>
#include <cmath>
#include <map>
#include <tuple>

#include "building/framing/ServiceFactors.h"
#include "building/lateral/Overstrength.h"
#include "building/structure/Restraints.h"
#include "common/units/QuantityText.h"
#include "common/units/RatioText.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "layoutapp/report/ResultsCsv.h"
#include "layoutapp/report/sections/CanadianSeismicNotes.h"
#include "layoutapp/report/sections/ReportRows.h"
#include "layoutapp/report/sections/StudNotes.h"
#include "platform/core/Text.h"

namespace {

using enum CellAlign;
using Missing = HolddownResult::Check::Missing;

namespace HolddownMark {
enum : unsigned {
  Exceeded = 0x1,
  NoCapacity = 0x2,
  SmallPost = 0x4,
  NoProduct = 0x8,
  PlateExceeded = 0x10,
  EndUnknown = 0x20,
  WindGoverns = 0x40,
  SeismicGoverns = 0x80,
  StudsExceeded = 0x100,
  LightWood = 0x200,
};
}

std::vector<MarkNote> GetMarkNotes() {
  using namespace HolddownMark;
  return {{Exceeded, "*", "WARNING - The capacity of the hold-down is exceeded.", true},
          {PlateExceeded, "*",
           "WARNING - Force under end studs exceeds the perpendicular-to-grain compressive capacity of the bottom "
           "plate.",
           true},
          {StudsExceeded, "*", "WARNING - Force on end studs exceeds their strength as columns.", true},
          {NoCapacity, "!",
           "WARNING - This hold-down has no capacity in your list of hold-downs. Enter its capacity there, or choose "
           "another hold-down.",
           true},
          {EndUnknown, "!",
           "WARNING - The strength of these end studs as columns is not known: their height is more than 50 times "
           "their depth, or they have no known grade. Choose deeper studs or another grade.",
           true},
          {SmallPost, "^",
           "WARNING - This hold-down does not have design capacities for the thickness of end studs selected, so "
           "additional jack studs or blocking required.",
           true},
          {LightWood, "^^",
           "WARNING - This hold-down has no design capacity for studs of S-P-F and other wood that is lighter than "
           "Douglas fir. Choose another hold-down, or studs of Douglas fir.",
           true},
          {NoProduct, "**", "WARNING - There is no hold-down at this end.", true},
          {WindGoverns, "W", "Wind governs."},
          {SeismicGoverns, "S", "Seismic force governs."}};
}

// --- rows of the table ---

struct HolddownRow {
  std::string level, line, wall, position;
  std::string windCase = {};
  const HolddownResult* end = nullptr;
  bool compression = false;
  unsigned marks = 0;

  const HolddownResult::Check& GetCheck() const { return compression ? end->compression : end->tension; }
  // Returns -1 in rows for compression, since forces that compress are stored as
  // negative values, but shown as positive ones.
  float GetSign() const { return compression ? -1.0f : 1.0f; }
  float GetTotal() const { return GetSign() * end->GetForce(); }
  float GetShear() const { return GetSign() * (end->shear + end->carried + end->GetForce() - end->total); }
  float GetVertical() const { return GetSign() * end->vertical; }
  bool HasFailed() const { return GetCheck().status == CheckStatus::Failed; }
};

std::string GetPosition(const HolddownResult& end) {
  if (end.lintel) return Format("On Op%d", end.opening + 1);
  if (end.end == WEndSide::Unset || end.end == WEndSide::NotApplicable) return "Post";
  const char* side = end.end == WEndSide::Near ? "L " : "R ";
  return side + (end.opening < 0 ? std::string("End") : Format("Op%d", end.opening + 1));
}

class HolddownRows {
 public:
  HolddownRows(const BuildingReportInput& input, const ReportPlace& place) : input_(input), place_(place) {}

  // Returns the rows by level, line and place.
  std::vector<HolddownRow> Make(bool tension, bool compression) {
    std::map<Key, std::vector<const HolddownResult*>> ends;
    for (const HolddownResult& end : input_.design->holddowns)
      if (IsOfPass(end)) ends[GetKey(end)].push_back(&end);
    for (const auto& [key, results] : ends) {
      if (tension) AddWorst(results, false);
      if (compression) AddWorst(results, true);
    }
    return std::move(rows_);
  }

 private:
  using Key = std::tuple<int, int, float, int, float, bool, int, int, int, bool>;

  bool IsOfPass(const HolddownResult& end) const {
    if (end.diaphragm != place_.diaphragm || !input_.IsShown(end.level)) return false;
    return place_.part == ReportPart::Governing || IsSeismic(end.row) == place_.IsSeismic();
  }
  // Returns the key that combines the forces of both directions at one end, even
  // if they act at slightly different places.
  Key GetKey(const HolddownResult& end) const {
    const WShearLine& line = input_.structure.lines[end.line];
    const bool alongY = line.GetOrientation() == WLineOrientation::ConstantX;
    const bool named = end.end == WEndSide::Near || end.end == WEndSide::Far;
    const bool startsHere = end.end == WEndSide::Near;  // true: listed after a wall that ends at the same place
    return {end.level, alongY ? 0 : 1, line.GetConstant(),        end.line,  GetAlong(end, named, alongY), startsHere,
            end.wall,  end.opening,    static_cast<int>(end.end), end.lintel};
  }
  float GetAlong(const HolddownResult& end, bool named, bool alongY) const {
    if (!named || end.wall < 0) return alongY ? end.y : end.x;
    const WShearWall& wall = *input_.structure.walls.GetAt(end.wall);
    if (end.opening < 0) return end.end == WEndSide::Near ? wall.GetStart() : wall.GetEnd();
    const WOpening& opening = wall.openings[end.opening];
    return end.end == WEndSide::Near ? opening.GetStart() : opening.GetEnd();
  }

  void AddWorst(const std::vector<const HolddownResult*>& results, bool compression) {
    const HolddownResult* worst = nullptr;
    const auto getForce = [&](const HolddownResult& end) {
      const float force = end.GetForce();
      return compression ? -force : force;
    };
    // A tie-down rod may fail from forces of the levels above, even if the wall end itself isn't lifted.
    const auto isFailedRod = [&](const HolddownResult& end) {
      return !compression && end.tension.status == CheckStatus::Failed && end.tension.demand > 0;
    };
    const auto rank = [&](const HolddownResult& end) {
      const float force = getForce(end), ratio = (compression ? end.compression : end.tension).ratio;
      const bool byRatio = force >= -LeastForce && (place_.part == ReportPart::Governing || !compression);
      return std::tuple(isFailedRod(end), byRatio ? ratio : 0, force);
    };
    for (const HolddownResult* end : results)
      if (!worst || rank(*end) > rank(*worst)) worst = end;
    // If dead load balances the overturning force, rounding errors remain. Forces below `least` count as 0.
    const float force = getForce(*worst);
    const float parts = std::abs(worst->shear + worst->carried) + std::abs(worst->dead);
    const float least = std::max(LeastForce, 1e-3f * parts);
    const bool failed = worst->compression.status == CheckStatus::Failed && force > LeastForce;
    // Ends of walls stay in the table even if they are never lifted. The table then says that they need no hold-down.
    const bool isOfWall = worst->wall >= 0 && !worst->lintel && !worst->ofPost;
    if (compression ? force > least || failed : force > -least || isFailedRod(*worst) || isOfWall)
      Add(*worst, compression);
  }

  void Add(const HolddownResult& end, bool compression) {
    HolddownRow row{.level = GetLevelTitle(end.level),
                    .line = "Line " + input_.structure.lines[end.line].name,
                    .wall = end.wall < 0 ? "-" : input_.structure.walls.GetAt(end.wall)->GetBaseName(),
                    .position = GetPosition(end),
                    .end = &end,
                    .compression = compression};
    if (!IsSeismic(end.row)) {
      const LineLevelResults& line = input_.design->At(end.line, end.level);
      row.windCase = Trim(GetCornerText(line.forceCase(end.row, end.diaphragm)) + " " +
                          GetWindCaseText(input_, line, end.row, end.diaphragm));
    }
    row.marks = GetMarks(row);
    if (place_.part == ReportPart::Governing && (row.GetCheck().capacity > 0 || row.HasFailed()))
      row.marks |= IsSeismic(end.row) ? HolddownMark::SeismicGoverns : HolddownMark::WindGoverns;
    rows_.push_back(std::move(row));
  }

  static unsigned GetMarks(const HolddownRow& row) {
    using namespace HolddownMark;
    if (!row.HasFailed()) return 0;
    switch (row.GetCheck().missing) {
      case Missing::None: return !row.compression ? Exceeded : row.end->StudsGovern() ? StudsExceeded : PlateExceeded;
      case Missing::SmallPost:
      case Missing::ShallowPost: return SmallPost;
      case Missing::LightWood: return LightWood;
      case Missing::NoCapacity: return row.compression ? EndUnknown : NoCapacity;
      default: return row.compression ? EndUnknown : NoProduct;
    }
  }

  static constexpr float LeastForce = 0.001f;  // pounds or newtons; smaller forces count as 0

  const BuildingReportInput& input_;
  const ReportPlace& place_;
  std::vector<HolddownRow> rows_;
};

// --- texts of the cells ---

std::string GetModel(const HolddownRow& row) {
  const HolddownResult& end = *row.end;
  if (end.lintel) return row.compression ? "Lintel (down)" : "Lintel (up)";
  if (row.compression) return "Compression";
  if (!end.held) return "Anchorage";
  if (end.tension.demand <= 0) return "Not required";  // the force is negligible
  if (end.tension.missing == Missing::NoWall || end.tension.missing == Missing::NoProduct) return "None";
  return end.model.empty() ? "By others" : end.model;
}

// Returns the number of the note that says why this end needs a hold-down. Empty if dead load prevents the uplift.
std::string GetNoteNumber(const HolddownRow& row) {
  if (!row.end->lintel && row.end->tension.demand <= 0) return "";
  if (row.end->lintel) return row.end->note == AnchorageNote::WallCapacity ? "7" : "8";
  switch (row.end->note) {
    case AnchorageNote::PulledFromAbove: return "1";
    case AnchorageNote::ThickNails: return "2";
    case AnchorageNote::CloseNails: return "3";
    case AnchorageNote::NoShearValue: return "4";
    case AnchorageNote::StrongWall: return "5";
    case AnchorageNote::NotAboveAnEnd: return "6";
    default: return "";
  }
}

// True if the ratio in this row is that of one part of a tie-down rod, which resists another force than the
// row shows. The row then shows no capacity.
bool IsOfRodPart(const HolddownRow& row) {
  const HolddownResult::Check& check = row.GetCheck();
  return !row.compression && check.capacity > 0 && !RelativeEqual(check.demand, row.GetTotal(), 0.001f);
}
std::string WriteCapacity(const HolddownRow& row) {
  const HolddownResult::Check& check = row.GetCheck();
  return check.capacity > 0 && !IsOfRodPart(row) ? FormatExactForce(check.capacity) : "-";
}
std::string WriteRatio(const HolddownRow& row, const std::vector<MarkNote>& marks) {
  const HolddownResult::Check& check = row.GetCheck();
  return (check.capacity > 0 ? Trim(FormatRatio(check.ratio)) : "-") + GetSigns(row.marks, marks);
}

using Column = ReportColumn<HolddownRow>;

// True if seismic forces include a vertical effect, which is so in the US except with the UBC.
bool HasVerticalEffect(const BuildingReportInput& input, const ReportPlace& place) {
  return place.part != ReportPart::Wind && input.settings.design.HasAsceEarthquakes();
}

std::vector<Column> GetColumns(const ReportPlace& place, const std::vector<MarkNote>& marks, bool withVertical) {
  const bool wind = place.part != ReportPart::Seismic, seismic = place.part != ReportPart::Wind;
  const auto force = [](float (HolddownRow::*get)() const) {
    return [get](const HolddownRow& row) { return FormatExactForce((row.*get)()); };
  };
  const auto place2 = [](float HolddownResult::*coordinate) {
    return [coordinate](const HolddownRow& row) { return FormatLength(row.end->*coordinate, {.precision = 2}); };
  };
  std::vector<Column> columns{
      InWords<HolddownRow>({"\nLine-\nWall|", 8, Left, [](const HolddownRow& row) { return row.wall; }}),
      Joining(InWords<HolddownRow>({"\n\nPosit'n", 8, Left, [](const HolddownRow& row) { return row.position; }})),
      Joining<HolddownRow>({"\nLocation [%L]\nX", 7, Right, place2(&HolddownResult::x)}),
      Joining<HolddownRow>({"\n<\nY|", 7, Right, place2(&HolddownResult::y)})};
  if (IsUSA() && wind)
    columns.push_back(
        Joining<HolddownRow>({"\nLoad\nCase|", 8, Centre, [](const HolddownRow& row) { return row.windCase; }}));
  if (IsCanada()) columns.push_back({"\n\nNote|", 5, Centre, GetNoteNumber});
  columns.push_back({std::string(seismic ? "Hold-down, Compression" : "Hold-down or Compression") +
                         (seismic ? "\nor Lintel Force [%F]\n" : "\nForce [%F]\n") + (IsUSA() ? "T or C" : "Shear"),
                     8, Right, force(&HolddownRow::GetShear)});
  columns.push_back({"<\n<\nDead", 7, Right, [](const HolddownRow& row) { return FormatExactForce(row.end->dead); }});
  if (wind)
    columns.push_back(
        {"<\n<\nUplift", 7, Right, [](const HolddownRow& row) { return FormatExactForce(row.end->uplift); }});
  if (withVertical) columns.push_back({"<\n<\nEv", 7, Right, force(&HolddownRow::GetVertical)});
  columns.push_back({"<\n<\nCmb'd|", 8, Right, force(&HolddownRow::GetTotal)});
  columns.push_back(InWords<HolddownRow>({"\nHold-down Model\nor Force Type", 16, Left, GetModel}));
  columns.push_back({"\nCap\n[%F]", 8, Right, WriteCapacity});
  Column ratio{"\nCrit\nResp.", 7, Right, [&marks](const HolddownRow& row) {
                 return WriteRatio(row, marks) + (row.compression && row.end->StudsGovern() ? "c" : "");
               }};
  ratio.warning = &HolddownRow::HasFailed;
  columns.push_back(ratio);
  return columns;
}

bool PrintsOverturningFactor(const BuildingReportInput& input, const ReportPlace& place) {
  return IsCanada() && place.part != ReportPart::Wind && input.settings.design.IsNbcAtLeast(2015);
}

// Canada: returns the reduction factor for seismic overturning, as a title above the lines to which it applies.
std::string GetFactorTitle(const HolddownRow& row, const std::vector<HolddownRow>& rows, bool withFactor) {
  if (!withFactor) return {};
  const auto found = std::ranges::find_if(rows, [&](const HolddownRow& each) {
    return each.line == row.line && each.level == row.level && IsSeismic(each.end->row);
  });
  return found == rows.end() ? "Without Jx" : Format("Jx = %.3f", found->end->overturningFactor);
}

// --- notes below the table ---

// Describes which height is used for the overturning force, in sentences that end with a space.
std::string GetHeightRemark(const BuildingReportInput& input) {
  const auto hasGable = [](const WBlock* block) {
    return !block->IsFlatRoof() && std::ranges::any_of(block->panels, &WRoofPanel::IsVertical);
  };
  const int top = input.structure.GetLevelCount();
  const bool hasAttic = std::ranges::any_of(input.structure.blocks, [](const WBlock* b) { return !b->IsFlatRoof(); });
  const bool endsBelowAttic =
      hasAttic && std::ranges::any_of(input.structure.walls, [&](const WShearWall* wall) {
        return wall->level == top && wall->IsShearWall() && wall->interior == WFrameInterior::Interior;
      });
  std::string remark =
      input.settings.holddowns.addJoistDepth ? "The height includes the depth of the floor above. " : "";
  const bool gables = std::ranges::any_of(input.structure.blocks, hasGable);
  if (gables) remark += "Below a gable, the height is the average height up to the roof. ";
  if (endsBelowAttic)
    remark += std::string("The height of interior walls") + (gables ? " that are not below a gable" : "") +
              " ends at the ceiling. ";
  return remark;
}

// True for a perforated wall with a wide opening. Half of its dead load counts at each end, but next to a
// garage door the real load may be much lower.
bool CountsWeightBeyondDoors(const WShearWall& wall) {
  const float wide = ToInternalLength(8, Imperial, Scale::Foot);
  return wall.type == WallType::Perforated &&
         std::ranges::any_of(wall.openings, [&](const WOpening& opening) { return opening.GetSpan() >= wide; });
}

// Returns the note on rows that stand for two wall ends, if the table at the beginning of `section` has such rows.
std::string ExplainLists(const DocumentSection& section) {
  const auto* table = std::get_if<ReportTable>(&section.blocks.front());
  return table && table->listsPlaces
             ? "If a row is for two ends, each column lists the values of the ends in the same order. "
             : "";
}

void AddUsLegend(const BuildingReportInput& input, const ReportPlace& place, DocumentSection& section) {
  const LayoutDesignSettings& settings = input.settings.design;
  const bool withFloors = input.settings.holddowns.addJoistDepth;
  std::string legend = Format(
      "Legend: T or C - tension or compression from overturning: ASD shear force x height / distance between the "
      "tension and the compression force, plus the forces from the levels above. %s",
      GetHeightRemark(input));
  if (!withFloors && input.structure.GetLevelCount() > 1)
    legend +=
        "Because of the Hold-down settings, the depth of the floors is not included in the height for forces from "
        "above. The real tension at the ends of lower levels is higher than listed. To include the floors, tick "
        "\"Include the joist depth in the height that overturns\" (Settings > Settings > Hold-downs). ";
  const WWallArray& walls = input.structure.walls;
  if (std::any_of(walls.begin(), walls.end(),
                  [](const WShearWall* wall) { return wall->type == WallType::Perforated && !wall->openings.empty(); }))
    legend +=
        "For perforated walls, the shear force is divided by Co. The distance between the tension and the compression "
        "force is V / v from the shear results, less the distance of each force from the end of the wall. Perforated "
        "walls above also cause a uniform uplift of vmax along their full-height segments (LTRP 4.3.6.4.2.1), which is "
        "added to the tension only. ";
  if (std::ranges::any_of(walls, [](const WShearWall* wall) { return CountsWeightBeyondDoors(*wall); }))
    legend +=
        "Half of the dead load on the whole perforated wall resists uplift at each end. Beside a wide opening, the "
        "real dead load at the end of a wall is often lower: check the hold-down there with the real dead load. ";
  if (place.part != ReportPart::Seismic)
    legend +=
        "Load Case - the corner from which the governing wind comes, and its load case. " +
        Format("Dead - dead load x %.2f against wind uplift, x 1.00 with compression. Uplift - wind uplift x %.2f. ",
               settings.deadLoadFactor.wind, settings.windLoadFactor);
  if (place.part != ReportPart::Wind)
    legend += Format("Dead - dead load x %.2f against seismic uplift, x 1.00 with compression. ",
                     settings.deadLoadFactor.seismic);
  if (HasVerticalEffect(input, place))
    legend += Format("Ev - vertical seismic load effect, %.2f x 0.2 SDS x dead load. ", settings.seismicLoadFactor);
  section.AddNote(legend + ExplainLists(section));
}

void AddCanadianLegend(const BuildingReportInput& input, const ReportPlace& place, DocumentSection& section) {
  const LayoutDesignSettings& settings = input.settings.design;
  const bool wind = place.part != ReportPart::Seismic, seismic = place.part != ReportPart::Wind;
  std::string legend =
      "Legend: Shear - overturning force: factored shear force x height / distance between the tension and the "
      "compression force, plus the forces from the levels above";
  if (seismic && IsAnchorageRaised(input)) {
    legend += wind ? ", the seismic one" : ",";
    legend += std::string(" multiplied by 1.2 because ") + GetHighSeismicText(settings, true);
  }
  if (PrintsOverturningFactor(input, place)) legend += ", with the overturning reduction factor Jx";
  legend += ". " + GetHeightRemark(input);
  if (wind)
    legend +=
        Format("Dead - dead load x %.2f against wind uplift, x 1.25 with compression. Uplift - wind uplift x %.2f.",
               settings.deadLoadFactor.wind, settings.windLoadFactor);
  else
    legend += "Dead - dead load.";
  section.AddNote(legend + " " + ExplainLists(section));
  if (seismic && IsAnchorageRaised(input) && settings.nbcEdition == 2010 &&
      settings.holddownBasis == ForceBasis::WallCapacity)
    section.AddText(
        "Shear overturning component. Based on capacity of shearwall unless otherwise noted below.\nIf the force on "
        "the wall, multiplied as above, exceeds this capacity, the force is used instead.");
  if (wind)
    section.AddText(
        std::string("Factored for load combination 4 from NBC Table 4.1.3.2A, without companion loads for maximum "
                    "effect.") +
        (settings.IsEnvelope() ? " Worst case of low-rise wind loads used." : ""));
  if (seismic) section.AddText("Dead and seismic factors = 1.0 per load combination 5, NBC Table 4.1.3.2.A.");
}

std::string DescribeUsLintels(const BuildingReportInput& input, const ReportPlace& place) {
  return Format(
      "Lintel (up), Lintel (down), Post - force at the end of a wall that does not continue below: T or C with the "
      "overstrength factor of %.1f in place of rho (ASCE 7 12.3.3.3). Design the lintel and the post for this force. "
      "If there is a wall below that does not resist shear, the program checks the ends of that wall for this force.",
      GetOverstrengthFactor(input.structure.site.seismic.system, place.diaphragm));
}

void AddNumberedNotes(const BuildingReportInput& input, const std::vector<HolddownRow>& rows,
                      DocumentSection& section) {
  const char* clause = input.settings.design.IsO86AtLeast(2014) ? " (O86 11.4.5)" : "";
  const char* forces = input.settings.design.IsNbcAtLeast(2015) ? "NBC 4.1.8.15" : "NBC 4.1.8.15.(4)";
  const std::pair<const char*, std::string> notes[] = {
      {"1", "Hold-down required: the force from above exceeds the dead load that resists it."},
      {"2", Format("Hold-down required: the nails are thicker than permitted for walls without hold-downs%s.", clause)},
      {"3", Format("Hold-down required: the nail spacing is smaller than permitted for walls without hold-downs%s.",
                   clause)},
      {"4", "Hold-down required: there are no tabulated shear values for the panels and nails of the wall."},
      {"5", Format("Hold-down required: without a hold-down, the wall is too weak, or it is stronger or higher than "
                   "permitted for walls without hold-downs%s.",
                   clause)},
      {"6", "Hold-down required: this end of the wall is not above the end of a wall or opening below."},
      {"7", Format("The force on the lintel is based on the capacity of the shearwall above (%s).", forces)},
      {"8", Format("The force on the lintel comes from the hold-down above it (%s).", forces)}};
  for (const auto& [number, note] : notes)
    if (std::ranges::any_of(rows, [&](const HolddownRow& row) { return GetNoteNumber(row) == number; }))
      section.AddText(std::string(number) + " " + note);
  const auto bearsShearWall = [](const HolddownRow& row) {
    return row.end->ofPost && row.GetCheck().missing != Missing::NoWall;
  };
  if (std::ranges::any_of(rows, bearsShearWall))
    section.AddText(
        Format("If a shearwall ends above a non-shearwall, the end of the non-shearwall is checked for the force from "
               "the capacity of the shearwall (%s).",
               forces));
}

bool StandsAlone(const WStructure& structure, const HolddownResult& end) {
  const WShearWall* wall = structure.walls[end.wall];
  if (!wall || !end.held || end.lintel) return false;
  const size_t at = end.end == WEndSide::Near ? 0 : 1;
  const WOpeningSide& side = end.opening < 0 ? wall->ends[at] : wall->openings[end.opening].sides[at];
  return side.restraint == EndRestraint::Holddown &&
         side.attachmentCode < GetAttachmentCode(structure, side.holddown, wall->level);
}

// Lists the hold-downs above a floor that have no second hold-down below the floor. In buildings from earlier versions
// of the program all hold-downs are single by default, even if nobody chose that.
void AddSingleHolddowns(const BuildingReportInput& input, const std::vector<HolddownRow>& rows,
                        DocumentSection& section) {
  std::string names, level, wall;
  for (const HolddownRow& row : rows) {
    if (row.compression || !StandsAlone(input.structure, *row.end) || (row.level == level && row.wall == wall))
      continue;
    names += row.level == level ? ", " : (names.empty() ? "" : "; ") + row.level + ": ";
    names += wall = row.wall;
    level = row.level;
  }
  if (names.empty() || !input.settings.design.calculateDeflection) return;
  section.AddText(
      "Hold-downs without a second hold-down below the floor: " + names +
      ". If a hold-down is bolted to a second hold-down below the floor, tick \"Bolt through the floor\" for the upper "
      "hold-down: the displacement of both is then included, and the drift of the wall increases." +
      (IsCanada() ? " Without a connection through the floor, the shear resistance of the walls below is reduced (Jhd)."
                  : ""));
}

std::string DescribeSum(const BuildingReportInput& input, const ReportPlace& place) {
  const char* uplift = place.part == ReportPart::Seismic ? "" : " + Uplift";
  const char* vertical = HasVerticalEffect(input, place) ? " + Ev" : "";
  const char* shear = IsCanada() ? "Shear" : "T or C";
  return Format("Cmb'd - tension: %s - Dead%s%s; compression: %s + Dead%s%s.", shear, uplift, vertical, shear, vertical,
                *uplift ? ", without Uplift, because the wind may also act without uplift" : "");
}

std::string DescribeCapacities(const LayoutDesignSettings& settings) {
  const float service = GetServiceFactorOfHolddowns(settings);
  return Format(
      "Crit Resp. - Cmb'd / Cap. Cap for tension - capacity of the hold-down product on these end studs%s. Cap for "
      "compression - perpendicular-to-grain bearing capacity of the bottom plate under the end studs, or (c) the "
      "capacity of these studs as columns if it is lower, with the height of the wall and %s.",
      service < 1 ? Format(", multiplied by %.2f for the moisture and temperature of the wood", service) : "",
      IsUSA() ? "CD = 1.6" : "KD = 1.15");
}

// A note that is written below the table if any row needs it.
struct RowNote {
  bool (*needsIt)(const HolddownRow&);
  std::string text;
};

std::vector<RowNote> GetFigureNotes(const BuildingReportInput& input, const ReportPlace& place) {
  using Row = HolddownRow;
  const auto any = [](const Row&) { return true; };
  return {{[](const Row& row) { return !row.compression && row.GetCheck().demand <= 0 && row.end->dead > 0; },
           "If the dead load exceeds the overturning force, the column Dead shows only the part of the dead load that "
           "balances this force. The rest of the dead load is distributed along the wall."},
          {any, DescribeSum(input, place)},
          {any, DescribeCapacities(input.settings.design)},
          {[](const Row& row) { return row.end->tight; },
           "The force at some wall ends is greater before the wood shrinks and the hold-downs take up their slack, "
           "and these ends are designed for the greater force."},
          {IsOfRodPart,
           "Rows with a Crit Resp. but no Cap give the ratio of the most heavily used part of the tie-down rod, from "
           "the table of the rods."},
          {[](const Row& row) { return row.compression && !row.end->lintel; },
           "Check the end studs and the plates under them again for the loads that are not included in Cmb'd: live "
           "load, snow, wind on the face of the wall, and dead load of floors and roofs that was not entered on the "
           "walls. Also check end studs with hold-downs for tension."},
          {[](const Row& row) { return row.GetCheck().missing == Missing::NoWall; },
           "Post - there is no shear wall below: design a post for the force."},
          {[](const Row& row) { return IsUSA() && (row.end->lintel || row.end->ofPost); },
           DescribeUsLintels(input, place)}};
}

std::vector<RowNote> GetModelNotes() {
  using Row = HolddownRow;
  return {{[](const Row& row) { return IsCanada() && !row.compression && !row.end->held; },
           "Anchorage - dead load and the nails of the wall resist the uplift at this end, without a hold-down."},
          {[](const Row& row) { return IsCanada() && !row.compression && LiftsBottomPlate(*row.end); },
           "At ends with Anchorage, the uplift acts on the bottom plate. Near an end with Anchorage, the fastening of "
           "the bottom plate also has to resist at least Cmb'd."},
          {[](const Row& row) { return !row.compression && GetModel(row).starts_with("Generic"); },
           "Generic hold-downs are not products that you can buy. Specify a manufacturer's hold-down with at least the "
           "listed capacity on the same end studs, and with at most the same displacement."}};
}

void AddRowNotes(const std::vector<HolddownRow>& rows, const std::vector<RowNote>& notes, DocumentSection& section) {
  for (const RowNote& note : notes)
    if (std::ranges::any_of(rows, note.needsIt)) section.AddText(note.text);
}

// Adds notes on products whose capacity depends on the end studs.
void AddPostNotes(const std::vector<HolddownRow>& rows, DocumentSection& section) {
  std::vector<std::string> told;
  for (const HolddownRow& row : rows) {
    if (row.compression || row.end->post.note.empty()) continue;
    std::string note = DescribePostNote(row.end->model, row.end->post);
    if (std::ranges::find(told, note) != told.end()) continue;
    section.AddText(note);
    told.push_back(std::move(note));
  }
}

void AddNotes(const BuildingReportInput& input, const ReportPlace& place, const std::vector<HolddownRow>& rows,
              const std::vector<MarkNote>& marks, DocumentSection& section) {
  unsigned found = 0;
  for (const HolddownRow& row : rows) found |= row.marks;
  AddMarkNotes(section, found, marks);
  IsCanada() ? AddCanadianLegend(input, place, section) : AddUsLegend(input, place, section);
  AddRowNotes(rows, GetFigureNotes(input, place), section);
  const std::string entry = ExplainForcesInMembrix(input, place);
  section.AddText((entry.empty() ? "If you enter the forces in Membrix, leave out Dead" : entry + " Leave out Dead") +
                  ": enter dead load separately, without load factors.");
  if (IsCanada()) AddNumberedNotes(input, rows, section);
  AddRowNotes(rows, GetModelNotes(), section);
  AddPostNotes(rows, section);
  AddSingleHolddowns(input, rows, section);
  if (std::ranges::any_of(rows, [](const HolddownRow& row) { return !row.compression; }))
    AddHolddownSpeciesNote(input, section);
}

}  // namespace

void WriteHolddowns(const BuildingReportInput& input, const ReportPlace& place, DocumentSection& section) {
  const std::vector<HolddownRow> rows =
      HolddownRows(input, place).Make(input.Shows(LoadOption::Tension), input.Shows(LoadOption::Compression));
  if (rows.empty()) return;
  const std::vector<MarkNote> marks = GetMarkNotes();
  const bool withFactor = PrintsOverturningFactor(input, place);
  AddTable<HolddownRow>(
      section, GetColumns(place, marks, HasVerticalEffect(input, place)), rows,
      {{GroupOpens::Title, [](const HolddownRow& row) { return row.level; }, LeastRoom},
       {GroupOpens::Title, [&, withFactor](const HolddownRow& row) { return GetFactorTitle(row, rows, withFactor); }},
       {GroupOpens::Rule, [](const HolddownRow& row) { return row.line; }}});
  AddNotes(input, place, rows, marks, section);
}

void WriteHolddownsCsv(const BuildingReportInput& input, const ReportPlace& place, std::string& text) {
  const std::vector<MarkNote> marks = GetMarkNotes();
  const auto ofEnd = [](float HolddownResult::*value) {
    return [=](const HolddownRow& row) { return FormatExactForce(row.end->*value); };
  };
  std::vector<CsvColumn<HolddownRow>> columns{
      {"Level", &HolddownRow::level},
      {" Line", &HolddownRow::line},
      {" Wall", &HolddownRow::wall},
      {" Posit'n", &HolddownRow::position},
      {" Location X", [](const HolddownRow& row) { return FormatLength(row.end->x, {.precision = 2}); }},
      {" Location Y", [](const HolddownRow& row) { return FormatLength(row.end->y, {.precision = 2}); }}};
  if (IsUSA() && !place.IsSeismic()) columns.push_back({"Load Case", &HolddownRow::windCase});
  if (IsCanada()) columns.push_back({"Note", GetNoteNumber});
  columns.push_back({"Shear", [](const HolddownRow& row) { return FormatExactForce(row.GetShear()); }});
  columns.push_back({" Dead", ofEnd(&HolddownResult::dead)});
  if (!place.IsSeismic())
    columns.push_back({"Uplift", ofEnd(&HolddownResult::uplift)});
  else if (IsUSA())  // other programs expect the heading Jx, even above values of Ev
    columns.push_back({"Jx", [](const HolddownRow& row) { return FormatExactForce(row.GetVertical()); }});
  else
    columns.push_back({"Jx", [](const HolddownRow& row) { return Format("%.3f", row.end->overturningFactor); }});
  columns.push_back({"Cmb'd", [](const HolddownRow& row) { return FormatExactForce(row.GetTotal()); }});
  columns.push_back({" Hold-down", GetModel});
  columns.push_back({" Cap", WriteCapacity});
  columns.push_back({" Crit Resp.", [&](const HolddownRow& row) { return WriteRatio(row, marks); }});
  AddCsvTable(text, "Hold-Down Design " + GetCsvQualifier(place), columns, HolddownRows(input, place).Make(true, true));
}
