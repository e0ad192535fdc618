#include "memberapp/concept/edit/PlanNames.h"

#include <unordered_set>

#include "common/text/NameList.h"
#include "memberapp/concept/ConceptTexts.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

struct KindNames {
  int text;
  const char* prefix;
};
constexpr KindNames names[] = {  // one row for each PlanItemKind
    {ConceptText::Column, "c"},
    {ConceptText::Wall, "w"},
    {ConceptText::Beam, "b"},
    {ConceptText::Joist, "j"},
    {ConceptText::Load, "Load"}};

}  // namespace

std::string GetKindText(PlanItemKind kind) {
  return std::string(Trim(LoadText(names[static_cast<int>(kind)].text)));
}

std::string MakePlanItemName(const ConceptPlan& plan, PlanItemKind kind, std::string_view prefix) {
  const bool vertical = kind == PlanItemKind::Column || kind == PlanItemKind::Wall;
  const std::vector<int> own = plan.GetSlots(kind), listed = vertical ? plan.verticals.Slots() : own;
  if (std::ssize(listed) >= MostPlanRecords) return {};
  std::unordered_set<std::string_view> taken;
  for (int slot : listed) taken.insert(plan.GetName({kind, slot}));
  if (prefix.empty()) prefix = names[static_cast<int>(kind)].prefix;
  for (size_t number = own.size();; ++number) {
    std::string name = std::string(prefix) + std::to_string(number % MostPlanRecords + 1);
    if (!taken.contains(name)) return name;
  }
}

std::string JoinNames(const std::vector<std::string>& names) {
  constexpr int MostNames = 20;
  std::string list;
  for (int count = 0; const std::string& name : names)
    if (++count <= MostNames + 1) AppendName(list, count > MostNames ? "..." : name);
  return list;
}
