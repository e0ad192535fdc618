#include "layoutapp/drawing/HolddownSymbols.h"

#include <cmath>

#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "common/units/Units.h"
#include "layoutapp/drawing/KeySigns.h"
#include "platform/core/Text.h"

namespace {

using enum ItemColour;

constexpr ItemStyle ForceStyle{Blue, Shade::Dark}, FailsStyle{Red};

std::string Write(const char* sign, float force) {
  return sign + Trim(FormatForce(std::abs(force)));
}
bool ReadsZero(float force) {
  return FormatForce(force).find_first_of("123456789") == std::string::npos;
}

bool AreAtOnePlace(const HolddownResult& a, const HolddownResult& b) {
  const bool named = a.end == WEndSide::Near || a.end == WEndSide::Far;
  return a.level == b.level && a.line == b.line && a.wall == b.wall && a.opening == b.opening && a.end == b.end &&
         a.lintel == b.lintel && (named || (AreEqual(a.x, b.x) && AreEqual(a.y, b.y)));
}

// True if this is the largest force at its place from either side, or the first of equal ones. Forces from one side
// lift an end of a wall, and those from the other side compress it.
bool IsLargestFromEitherSide(const DrawingInput& input, LoadDisplay::Group group, const HolddownResult& holddown) {
  const float force = GetShownForce(input, group, holddown);
  bool isBefore = true;
  for (const HolddownResult& other : input.results->holddowns) {
    if (&other == &holddown) isBefore = false;
    if (&other == &holddown || GetGroup(other.row) != GetGroup(holddown.row) || other.diaphragm != holddown.diaphragm ||
        !AreAtOnePlace(other, holddown))
      continue;
    const float its = GetShownForce(input, group, other);
    if ((its < 0) != (force < 0)) continue;
    if (std::abs(its) > std::abs(force) || (its == force && isBefore)) return false;
  }
  return true;
}

bool ShowsLine(const DrawingInput& input, LoadDisplay::Group group, int line) {
  return line < 0 ||
         input.MakeFilter(group).ShowsLines(input.content.structure.lines[static_cast<size_t>(line)].GetOrientation());
}

// True if a force is at least as large as the other one. Ignores differences due to rounding.
bool IsAsLarge(float force, float other) {
  return std::abs(force) >= 0.99f * std::abs(other);
}

// Returns the side of the wall that faces the inside of the building, as the names of walls stand outside.
TextSide GetTextSide(const WShearWall& wall) {
  const bool upright = wall.GetOrientation() == WLineOrientation::ConstantX;
  if (upright) return wall.faceIndex == WFaceIndex::East ? TextSide::Left : TextSide::Right;
  return wall.faceIndex == WFaceIndex::North ? TextSide::Below : TextSide::Above;
}

}  // namespace

bool HasFailed(const HolddownResult& holddown) {
  return holddown.tension.status == CheckStatus::Failed || holddown.compression.status == CheckStatus::Failed;
}

float GetShownForce(const DrawingInput& input, LoadDisplay::Group group, const HolddownResult& holddown) {
  const bool strong = group != LoadDisplay::Plan || input.options.plan[PlanSwitch::Overstrength];
  return strong ? holddown.GetForce() : holddown.total;
}

bool IsBalanced(float force) {
  return ReadsZero(force);
}

bool PointsForwards(float force, DesignRow row) {
  return (force > 0) == (GetSide(row) == WWindSide::Side1);
}

bool IsAtPieceStart(const HolddownResult& holddown) {
  return (holddown.end == WEndSide::Near) == (holddown.opening < 0);
}

bool IsShownHolddown(const DrawingInput& input, LoadDisplay::Group group, const HolddownResult& holddown) {
  const bool parts = input.Shows(group, LoadOption::HolddownParts);
  if (!parts && !input.Shows(group, LoadOption::CombinedHolddowns)) return false;
  const float force = GetShownForce(input, group, holddown);
  if (IsBalanced(force) && !parts) return false;
  if (force < 0 && !input.Shows(group, LoadOption::Compression)) return false;
  const ShownCase shown = FindShownCase(input, group, holddown.line, holddown.level);
  if (holddown.diaphragm != shown.diaphragm || !ShowsLine(input, group, holddown.line)) return false;
  if (input.ShowsEitherSide(group))
    return GetGroup(holddown.row) == GetGroup(shown.row) && IsLargestFromEitherSide(input, group, holddown);
  return holddown.row == shown.row;
}

std::string DescribeHolddown(const DrawingInput& input, LoadDisplay::Group group, const HolddownResult& holddown) {
  const float total = GetShownForce(input, group, holddown),
              shear = holddown.shear + holddown.carried + total - holddown.total;
  if (input.Shows(group, LoadOption::CombinedHolddowns)) return Write(total < 0 ? "C " : "", total);
  std::string text;
  const auto add = [&](const char* sign, float force) {
    if (!ReadsZero(force)) text += (text.empty() ? "" : "\n") + Write(sign, force);
  };
  add(shear < 0 ? "C " : "T ", shear);
  add("D ", holddown.dead);
  add("U ", holddown.uplift);
  add("Ev ", holddown.vertical);
  return text;
}

KeyBlock ExplainHolddownParts(bool seismic, ItemStyle letters, ItemStyle texts) {
  KeyBlock block;
  const auto add = [&](const char* letter, const std::string& part) {
    block.entries.push_back({.sign = KeySign::Letter(letter, letters),
                             .signWidth = KeySign::Width,
                             .text = part + " (" + GetForceUnitLabel() + ")",
                             .style = texts});
  };
  add("T", "Tens. overturning");
  add("C", "Comp. overturning");
  if (IsUSA() && seismic)
    add("Ev", "Vert. earthquake");
  else if (!seismic)
    add("U", "Wind uplift");
  add("D", "Dead");
  return block;
}

std::optional<DesignRow> FindShownRow(const DrawingInput& input, LoadDisplay::Group group,
                                      const DragStrutResult& strut) {
  const ShownCase shown = FindShownCase(input, group, strut.line, strut.level);
  if (strut.diaphragm != shown.diaphragm || !ShowsLine(input, group, strut.line)) return {};
  const auto force = [&](DesignRow row) { return std::abs(strut.force[static_cast<size_t>(row)]); };
  const DesignRow opposite = GetOpposite(shown.row);
  const DesignRow row = input.ShowsEitherSide(group) && force(opposite) > force(shown.row) ? opposite : shown.row;
  return ReadsZero(force(row)) ? std::nullopt : std::optional(row);
}

std::string FindLargerKind(const DrawingInput& input, LoadDisplay::Group group, const std::vector<int>& walls) {
  if (!input.results || !input.Shows(group, LoadOption::Governing)) return {};
  const auto name = [](WForceGroup shown) { return shown == WForceGroup::Seismic ? "wind" : "seismic loads"; };
  for (const HolddownResult& holddown : input.results->holddowns) {
    if (!std::ranges::count(walls, holddown.wall)) continue;
    const ShownCase shown = FindShownCase(input, group, holddown.line, holddown.level);
    const float force = GetShownForce(input, group, holddown);
    if (holddown.diaphragm != shown.diaphragm || GetGroup(holddown.row) == GetGroup(shown.row) || ReadsZero(force) ||
        (force < 0 && !input.Shows(group, LoadOption::Compression)))
      continue;
    const auto covers = [&](const HolddownResult& other) {
      const float its = GetShownForce(input, group, other);
      return GetGroup(other.row) == GetGroup(shown.row) && other.diaphragm == shown.diaphragm &&
             AreAtOnePlace(other, holddown) && (its < 0) == (force < 0) && IsAsLarge(its, force);
    };
    if (std::ranges::none_of(input.results->holddowns, covers)) return name(GetGroup(shown.row));
  }
  if (!input.Shows(group, LoadOption::DragStruts)) return {};
  for (const DragStrutResult& strut : input.results->dragStruts) {
    const std::optional<DesignRow> row = FindShownRow(input, group, strut);
    if (!row || !std::ranges::count(walls, strut.wall)) continue;
    const auto isCovered = [&](DesignRow other) {
      return IsAsLarge(strut.force[static_cast<size_t>(*row)], strut.force[static_cast<size_t>(other)]);
    };
    if (!std::ranges::all_of(DesignRows, isCovered)) return name(GetGroup(*row));
  }
  return {};
}

void AddForce(const ForceOnWall& force, ShownArrow arrow, ShownText text, ShownPicture& picture) {
  arrow.item = text.item = ShownItem::Load;
  arrow.index = text.index = force.wall;
  arrow.from = arrow.to = text.anchor = force.at;
  arrow.style = text.style = force.style;
  picture.Add(std::move(arrow));
  picture.Add(std::move(text));
}

void ShowPlanHolddowns(const DrawingInput& input, ShownPicture& picture) {
  const LayoutContent& content = input.content;
  if (content.action != LayoutAction::Loads || !input.results) return;
  for (const HolddownResult& holddown : input.results->holddowns) {
    if (holddown.level != content.level || holddown.wall < 0) continue;
    if (!IsShownHolddown(input, LoadDisplay::Plan, holddown)) continue;
    const WShearWall& wall = *content.structure.walls.GetAt(holddown.wall);
    // The symbol stands away from the corner of the building, since the other wall
    // at the corner may have a symbol there too.
    const float inwards = IsAtPieceStart(holddown) ? 1 : -1;
    const bool upright = wall.GetOrientation() == WLineOrientation::ConstantX;
    AddForce({holddown.wall, {holddown.x, holddown.y}, HasFailed(holddown) ? FailsStyle : ForceStyle},
             {.headTo = GetShownForce(input, LoadDisplay::Plan, holddown) < 0 ? ArrowHead::Dot : ArrowHead::Corner,
              .size = SymbolSize::Greater},
             {.text = DescribeHolddown(input, LoadDisplay::Plan, holddown),
              .side = GetTextSide(wall),
              .offset = upright ? ShownOffset{0, inwards} : ShownOffset{1.5f * inwards, 0},
              .needed = true},
             picture);
  }
}

void ShowPlanPosts(const DrawingInput& input, ShownPicture& picture) {
  if (input.content.action != LayoutAction::Loads || !input.results || !input.options.plan[PlanSwitch::Columns]) return;
  for (const PostResult& post : input.results->posts) {
    if (post.level != input.content.level) continue;
    const WPoint at(post.x, post.y);
    picture.Add(ShownArrow{.index = post.wall,
                           .from = at,
                           .to = at,
                           .headTo = ArrowHead::Square,
                           .size = SymbolSize::Greater,
                           .style = ForceStyle});
  }
}

// Shows drag strut forces at the edges of walls and openings, as arrows along the line.
void ShowPlanDragStruts(const DrawingInput& input, ShownPicture& picture) {
  const LayoutContent& content = input.content;
  if (content.action != LayoutAction::Loads || !input.results) return;
  if (!input.Shows(LoadDisplay::Plan, LoadOption::DragStruts)) return;
  for (const DragStrutResult& strut : input.results->dragStruts) {
    if (strut.level != content.level) continue;
    const std::optional<DesignRow> row = FindShownRow(input, LoadDisplay::Plan, strut);
    if (!row) continue;
    const float force = strut.force[static_cast<size_t>(*row)];
    const bool upright = content.structure.lines[strut.line].GetOrientation() == WLineOrientation::ConstantX;
    const float reach = PointsForwards(force, *row) ? 1.2f : -1.2f;
    const ShownOffset along = upright ? ShownOffset{0, reach} : ShownOffset{reach, 0};
    AddForce({strut.wall, {strut.x, strut.y}, ForceStyle}, {.headFrom = ArrowHead::Dot, .offsetTo = along},
             {.text = Write("DS ", force), .side = upright ? TextSide::Left : TextSide::Below, .offset = along * 0.5f},
             picture);
  }
}
