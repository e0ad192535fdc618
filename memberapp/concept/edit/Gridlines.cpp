#include "memberapp/concept/edit/Gridlines.h"

#include "memberapp/concept/ConceptTexts.h"
#include "memberapp/concept/PlanSupports.h"

namespace {

constexpr int MostGridlines = 260, Letters = 26, MostRaisedPoints = 100;

bool IsLetter(char c) {
  return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z');
}
bool IsDigit(char c) {
  return c >= '0' && c <= '9';
}

// Reads the number of a gridline from its name: each character is a digit in a number system with this base. Returns
// nothing if a character is invalid, or if the number is too high. `getDigit`: returns -1 for an invalid character.
template <class GetDigit>
std::optional<int> ParseNumber(std::string_view text, int base, GetDigit&& getDigit) {
  int number = 0;
  for (const char c : text) {
    const int digit = getDigit(c);
    if (digit < 0) return std::nullopt;
    number = base * number + digit;
    if (number > MostGridlines) return std::nullopt;
  }
  return number > 0 ? std::optional(number) : std::nullopt;
}
// Reads letters as the number of a gridline: A to Z are 1 to 26, and AA is 27.
std::optional<int> ParseLetters(std::string_view text) {
  return ParseNumber(text, Letters, [](char c) { return !IsLetter(c) ? -1 : (c >= 'a' ? c - 'a' : c - 'A') + 1; });
}
std::optional<int> ParseDigits(std::string_view text) {
  return ParseNumber(text, 10, [](char c) { return IsDigit(c) ? c - '0' : -1; });
}

int FindGridline(const ConceptPlan& plan, GridAxis axis, int number) {
  return plan.gridlines.Find([&](const GRIDLINE& line) { return line.axis == axis && line.number == number; });
}

template <class Test>
std::string_view TakeWhile(std::string_view& text, Test test) {
  const std::string_view taken(text.begin(), std::ranges::find_if_not(text, test));
  text.remove_prefix(taken.size());
  return taken;
}

bool HaveOverlap(const ConceptPlan& plan, int slot, float leastDistance) {
  const GRIDLINE& moved = plan.gridlines[slot];
  return plan.gridlines.Find([&](const GRIDLINE& other) {
    return &other != &moved && other.axis == moved.axis &&
           std::fabs(other.position - moved.position) < std::max(leastDistance * 0.999f, GetPlanResolution());
  }) != NoSlot;
}

// Makes a change unless it causes a fault. If the plan has a fault already, every change is accepted,
// so that it can be corrected step by step.
PlanEdit TakeIfSound(ConceptPlan& plan, ConceptPlan changed, int pattern) {
  UpdatePlanSupports(changed);
  if (const auto fault = ValidateConceptPlan(changed); fault && !ValidateConceptPlan(plan))
    return PlanEdit::Refused(fault->Describe(changed, pattern));
  plan = std::move(changed);
  return PlanEdit::Done();
}

// True if a line or point load lies on this gridline. The user calculated such a load for a certain width of floor, and
// the load keeps its magnitude when the gridline moves. So the user is told to check it.
bool HasLoadAlong(const ConceptPlan& plan, int line) {
  return std::ranges::any_of(plan.GetSlots(PlanItemKind::Load), [&](int slot) {
    const std::span<const GRIDPOINT> points = plan.GetPoints({PlanItemKind::Load, slot});
    return points.size() <= 2 && std::ranges::all_of(points, [&](GRIDPOINT point) {
             return point.northSouth == line || point.eastWest == line;
           });
  });
}

}  // namespace

std::string GetGridlineName(const GRIDLINE& line) {
  if (line.axis == GridAxis::EastWest) return std::to_string(line.number);
  std::string name;
  for (int rest = line.number; rest > 0; rest = (rest - 1) / Letters)
    name.insert(0, 1, static_cast<char>('A' + (rest - 1) % Letters));
  return name;
}

std::string GetGridpointName(const ConceptPlan& plan, GRIDPOINT point) {
  return GetGridlineName(plan.gridlines[point.northSouth]) + "." + GetGridlineName(plan.gridlines[point.eastWest]);
}

std::optional<int> ParseGridlineName(std::string_view name, GridAxis axis) {
  return axis == GridAxis::NorthSouth ? ParseLetters(Trim(name)) : ParseDigits(Trim(name));
}

int NextFreeGridlineNumber(const ConceptPlan& plan, GridAxis axis) {
  for (int number = 1; number <= MostGridlines; ++number)
    if (FindGridline(plan, axis, number) == NoSlot) return number;
  return NoSlot;
}

int FindGridlineByName(const ConceptPlan& plan, std::string_view name, GridAxis axis) {
  const auto number = ParseGridlineName(name, axis);
  return number ? FindGridline(plan, axis, *number) : NoSlot;
}

int FindGridlineNear(const ConceptPlan& plan, GridAxis axis, float position, float within) {
  const auto distance = [&](const GRIDLINE& line) { return std::fabs(line.position - position); };
  const std::vector<int> near =
      plan.gridlines.Slots([&](const GRIDLINE& line) { return line.axis == axis && distance(line) < within; });
  return near.empty() ? NoSlot : std::ranges::min(near, {}, [&](int slot) { return distance(plan.gridlines[slot]); });
}

std::optional<std::vector<GRIDPOINT>> ParseGridpointList(const ConceptPlan& plan, std::string_view text, int minimum,
                                                         int maximum) {
  const auto skip = [&](std::string_view characters) {
    return TakeWhile(text, [&](char c) { return characters.find(c) != std::string_view::npos; });
  };
  std::vector<GRIDPOINT> points;
  for (skip(" \t"); !text.empty() && std::ssize(points) < maximum; skip(" \t")) {
    if (!points.empty() && skip("_,").empty() && std::ssize(points) < minimum) return std::nullopt;
    skip(" \t");
    GRIDPOINT point{FindGridlineByName(plan, TakeWhile(text, IsLetter), GridAxis::NorthSouth)};
    if (skip(". \t").empty()) return std::nullopt;
    point.eastWest = FindGridlineByName(plan, TakeWhile(text, IsDigit), GridAxis::EastWest);
    if (point.northSouth == NoSlot || point.eastWest == NoSlot || std::ranges::count(points, point))
      return std::nullopt;
    points.push_back(point);
  }
  return std::ssize(points) >= minimum ? std::optional(points) : std::nullopt;
}

PlanEdit AddGridline(ConceptPlan& plan, GridAxis axis, float position, float leastDistance) {
  if (FindGridlineNear(plan, axis, position, std::max(leastDistance, GetPlanResolution())) != NoSlot)
    return PlanEdit::Refused(ConceptText::GridlineTooNear);
  const int number = NextFreeGridlineNumber(plan, axis);
  if (number == NoSlot) return PlanEdit::Refused(ConceptText::NoName, LoadText(ConceptText::Grid));
  const int slot = plan.gridlines.Add({number, position, axis});
  if (plan.beams.GetCount() > 1) UpdatePlanSupports(plan);  // beams at an angle may cross at a new gridpoint
  return PlanEdit::Done(slot);
}

PlanEdit RenameGridline(ConceptPlan& plan, int slot, std::string_view name) {
  GRIDLINE& line = plan.gridlines[slot];
  const auto number = ParseGridlineName(name, line.axis);
  if (!number) return PlanEdit::Refused(ConceptText::ValidGridlineNames);
  if (*number != line.number && FindGridline(plan, line.axis, *number) != NoSlot)
    return PlanEdit::Refused(ConceptText::NameNotUnique, LoadText(ConceptText::Grid));
  line.number = *number;
  return PlanEdit::Done(slot);
}

PlanEdit MoveGridlines(ConceptPlan& plan, const std::map<int, float>& positions, std::array<float, 2> leastDistance) {
  ConceptPlan moved = plan;
  for (const auto& [slot, position] : positions) moved.gridlines[slot].position = position;
  if (std::ssize(positions) < plan.gridlines.GetCount()) {
    for (const auto& [slot, position] : positions) {
      if (position < -GetPlanResolution()) return PlanEdit::Refused(ConceptText::GridlineBelowZero);
      if (positions.size() > 1 && IsGridlineInUse(plan, slot))
        return PlanEdit::Refused(ConceptText::SeveralGridlinesInUse);
      if (HaveOverlap(moved, slot, leastDistance[static_cast<size_t>(plan.gridlines[slot].axis)]))
        return PlanEdit::Refused(ConceptText::GridlinesOverlap);
    }
  }
  PlanEdit edit = TakeIfSound(plan, std::move(moved), ConceptText::GridlineMoveInvalid);
  if (edit && positions.size() == 1 && HasLoadAlong(plan, positions.begin()->first))
    edit.notice =
        Format(LoadText(ConceptText::LoadsKeepSize), GetGridlineName(plan.gridlines[positions.begin()->first]));
  return edit;
}

bool IsGridlineInUse(const ConceptPlan& plan, int line) {
  using enum PlanItemKind;
  for (PlanItemKind kind : {Column, Wall, Beam, JoistArea, Load})
    for (int slot : plan.GetSlots(kind))
      for (GRIDPOINT point : plan.GetPoints({kind, slot}))
        if (point.northSouth == line || point.eastWest == line) return true;
  return false;
}

PlanEdit DeleteGridline(ConceptPlan& plan, int slot) {
  if (IsGridlineInUse(plan, slot))
    return PlanEdit::Refused(ConceptText::GridlineInUse, GetGridlineName(plan.gridlines[slot]));
  plan.gridlines.Remove(slot);
  const auto isOnLine = [&](const GRIDPOINTELEV& one) {
    return one.point.northSouth == slot || one.point.eastWest == slot;
  };
  for (int raised : plan.elevations.Slots(isOnLine)) plan.elevations.Remove(raised);
  return PlanEdit::Done();
}

// Sets the elevation of a gridpoint, even if members lose their supports: the user has to make a slope point by point.
PlanEdit SetGridpointElevation(ConceptPlan& plan, GRIDPOINT point, int level, float elevation) {
  if (!(elevation >= GetPlanResolution())) return PlanEdit::Refused(ConceptText::InvalidElevation);
  float offset = elevation - plan.levels.at(level);
  if (std::fabs(offset) < GetPlanResolution() / 2) offset = 0;
  int slot = plan.elevations.Find([&](const GRIDPOINTELEV& one) { return one.point == point; });
  if (slot == NoSlot && offset != 0 && plan.elevations.GetCount() >= MostRaisedPoints)
    return PlanEdit::Refused(ConceptText::TooManyElevations, MostRaisedPoints);
  if (slot == NoSlot) slot = plan.elevations.Add({point});
  plan.elevations[slot].offsets[level] = offset;
  if (plan.elevations[slot].offsets == GRIDPOINTELEV().offsets) plan.elevations.Remove(slot);
  UpdatePlanSupports(plan, level);
  return PlanEdit::Done();
}
