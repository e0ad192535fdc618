// Describes a floor assembly in words.
#include <algorithm>
#include <vector>

#include "common/edition/CustomerOptions.h"
#include "common/units/QuantityText.h"
#include "member/model/joist/WFloor.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

constexpr std::string_view panelKinds[] = {"CS Plywood", "DF Plywood", "OSB"};
constexpr std::string_view fastenings[] = {"nailed", "nailed and glued"};
constexpr std::string_view bracingTypes[] = {"none", "blocking", "bridging"};

std::string Size(float length, bool label = true) {
  return FormatLength(length, {.length = 1,
                               .precision = 1,
                               .fractions = FRACTION_FORMAT::Fractions,
                               .denominator = 32,
                               .truncation = TRUNCATION_STYLE::RemoveZeros,
                               .label = label});
}

// Joins texts to a list, as in "a; b and c".
std::string Enumerate(const std::vector<std::string>& texts) {
  std::string all;
  for (size_t i = 0; i < texts.size(); ++i)
    all += (i == 0 ? "" : i + 1 == texts.size() ? LoadText(4239) : "; ") + texts[i];
  return all;
}

}  // namespace

std::string WSubfloor::Describe(bool withKind, bool sheathing, bool withThickness) const {
  std::string text = withThickness ? Size(thickness) + " " : "";
  text += fastenings[std::clamp(static_cast<int>(fastening), 0, 1)];
  if (withKind) text += " " + std::string(panelKinds[std::clamp(static_cast<int>(kind), 0, 2)]);
  const CustomerOptions& customer = GetEdition();
  if (sheathing || customer.noTopping) return text + LoadText(4224);
  if (!customer.strappingAtBracing) return text + LoadText(4225);
  return kind == SubfloorKind::OSB ? text : text + " " + ToLower(LoadText(4281));
}

std::string WBracing::Describe(float joistDepth) const {
  if (type == BracingType::None) return {};
  const std::string number = (doubleRow ? LoadText(4230) : "") + LoadText(rows < 2 ? 4232 : 4231);
  const std::string depth = endOffset == 0 ? "" : Size(joistDepth - endOffset) + " ";
  return Format(LoadText(4233), rows, number, depth, bracingTypes[std::clamp(static_cast<int>(type), 0, 2)]);
}

std::string WConcrete::Describe() const {
  return thickness == 0 ? "" : Size(thickness) + LoadText(4226);
}

std::string WStrapping::Describe(bool atBracing, BracingType bracingType) const {
  if (!present && !atBracing) return {};
  const std::string& braces = LoadText(bracingType == BracingType::Blocking ? 4228 : 4229);
  if (!present) return Format(LoadText(4273), "strapping", braces);
  const IProduct strap = GetProduct();
  const bool actual = IsMetric() && strap.GetSection();
  const std::string b = actual ? Size(strap.GetSection()->b, false) : Format("%g", width);
  const std::string d = actual ? Size(strap.GetSection()->d, false) : Format("%g", depth);
  const std::string text = Format(LoadText(4234), b, d, Size(spacing));
  return atBracing ? text + " " + Format(LoadText(4273), "and", braces) : text;
}

std::string WCeiling::Describe() const {
  if (thickness == 0) return {};
  const int plies = GetPlyCount();
  return (plies == 2 ? "2-ply " : "") + Format(LoadText(4235), Size(thickness / plies));
}

std::string WFloor::GetNameHead() const {
  const size_t blank = name.find(' ');
  return blank == std::string::npos ? "" : name.substr(0, blank);
}

std::string WFloor::GetNameTail() const {
  const size_t blank = name.find(' ');
  return blank == std::string::npos ? name : name.substr(blank + 1);
}

std::string WFloor::Describe(float joistDepth, bool multiLine) const {
  const std::string head = standard ? "Floor assembly " + GetNameHead() + ": " : multiLine ? "Floor assembly: " : "";
  std::string text = (GetEdition().saysYesAndNo ? "" : " Vibration: ") + head + subfloor.Describe(true, false, true);

  const std::string braces = bracing.Describe(joistDepth);
  const std::string straps = strapping.Describe(bracing.strapping && !braces.empty(), bracing.type);
  const std::string concrete = topping.Describe(), gypsum = ceiling.Describe();
  std::vector<std::string> parts{braces, straps, concrete, gypsum};
  std::erase(parts, "");
  if (parts.empty()) return text;
  if (!multiLine) return text + LoadText(4238) + Enumerate(parts);
  const std::string indent = "\n" + std::string(23 + (standard ? GetNameHead().size() + 1 : 0), ' ');
  for (const std::string& part : parts) text += indent + part;
  return text;
}
