#include "memberapp/transfer/TransferKeys.h"

#include <algorithm>

#include "memberapp/transfer/TransferFields.h"
#include "platform/core/OneLine.h"
#include "platform/core/Text.h"

namespace {

// Names of the fields that describe a product (the material of a member or a support), separated by semicolons.
constexpr const char* productKeys = "Type; Material; Species; Grade; Strength; Shape; Series; Product; Comb'n";
constexpr const char* viewKeys =
    "BeamId; ColumnId; Description; Width From; Width To; Depth From; Depth To; Mass From; Mass To; "
    "Wall Thickness From; Wall Thickness To; Ridge Location; Ridge Height; Built-up Plies From; Built-up Plies To; "
    "Repetitive Member; Load Sharing; Service Condition; Temperature; Treatment; Incising Factor; "
    "Incising Factor MOE; Incising Factor Strength; Fire-Retardant Factor; Deflection Limit Live; "
    "Deflection Limit Total; Permanent Deflection Limit; Total Deflection Factor; "
    "Disregard Immediate Long-Term Deflection; Absolute Deflection Limit; Sustained Live Load; Cambered; "
    "Lamination Width; Laminations of Member Width; Laminations Not Edge Bonded; Wane; "
    "Fire Bearing Exposed; Unknown Bearing Length; Bearing Length Increment; Outer Layer Orientation; "
    "Crosslam Nonstructural Vibration Increase; Fire Side B; Fire Side B2; Fire Side D; Fire Side D2; "
    "Fire Exposed Sides; Fire Duration; Fire Protection; Fire Membrane; Fire Membrane Plies; "
    "Fire Membrane Thickness; Fire Insulation; Fire Lath; Fire Plaster Finish; Fire Exterior Wall; "
    "Fire Concrete Topping; Fire NonLoad Bearing Wall; Fire Wire Mesh; Fire Metal Lath Strips; "
    "Fire Resilient Metal Channel Spacing";
constexpr const char* loadingKeys =
    "Load Combination Code; Pattern Load Check; Self-Weight Automatically Included; Importance Category and Factor; "
    "Live and Snow Loads Come From Exterior Surface; Wind on Components and Cladding; ASCE 7 Edition; "
    "Live Loads Are Construction Loads; Roof Live Loads Are Construction Loads; Half Live Load in Combinations; "
    "Load Duration Factor Dead; Load Duration Factor Live; Load Duration Factor Snow; "
    "Load Duration Factor Construction; Load Duration Factor Wind; Load Duration Factor Impact";
struct SectionKeys {
  const char *section, *keys;
};
constexpr SectionKeys sections[] = {
    {"Command", "Mode; CommandId; Program name; Save folder; Save file"},
    {"ProjectSetup",
     "Unit System; Company Information Line 1; Company Information Line 2; Company Information Line 3; "
     "Company Information Line 4; Project Information Line 1; Project Information Line 2; "
     "Project Information Line 3; Project Information Line 4; Ignore Cantilever Deflections in Design; "
     "Sawn Lumber KL; KB if MfMr less than; Design Method"},
    {"BeamView", productKeys},
    {"BeamView", viewKeys},
    {"BeamView",
     "No of Spans; Span Length; Span Type; Cantilevers; Slope; Pitch; Oblique Angle; Lateral Support Spacing Top; "
     "Lateral Support Spacing Bottom; Joist Spacing; Subfloor; Subfloor Thickness; Subfloor Attachment; "
     "Subfloor Composite Action; Topping; Topping Panel; Topping Thickness; Subfloor Panel Width; Lateral Bracing; "
     "Gypsum Ceiling; Multi-span Fixity; End Notches At; End Notches Ends; Notches Depth; Notch/Unsupported Length; "
     "Tapered Notches; Other Notches; Assumed Floor"},
    {"ColumnView", productKeys},
    {"ColumnView", viewKeys},
    {"ColumnView",
     "Height; Connection; End Condition Base; End Condition Top; Lateral Support Spacing In Width; "
     "Lateral Support Spacing In Depth; Ke-Width; Ke-Depth; Panel Length; Stud Spacing; Sheathed on Both Sides"},
    {"Support", productKeys},
    {"Support",
     "Support Number; Same as Wall Stud; Service Condition; Incising Factor; Fire-Retardant Factor; Bearing Length; "
     "Bearing Width; Lower Support; Point Load Bearing Length; "
     "Point Load Bearing Width; Fasteners from Bottom; Fasteners from Top; Web Stiffeners; Bearing at Support End; "
     "Laterally Supported at Support; "
     "Simpson Hanger Width; Simpson Hanger Depth; Simpson Hanger Style; Simpson Hanger Model; "
     "Simpson Hanger Fastener; Simpson Hanger Ledger; Simpson Hanger Nailer; Design Connection; "
     "Includes Duration Factor; Factored Total Or Unfactored Wood Capacity; Steel Capacity; Has Steel; "
     "Short Term Capacity; Standard Term Capacity; Long Term Capacity"},
    {"BeamLoading", loadingKeys},
    {"BeamLoading",
     "Add Concentrated Live Load; Moving Load Type; Moving Load Width; Moving Load Intensity; "
     "Area Load on Continuous Support; Continuous Joists Area Load Percentage; "
     "Line and Area Loads over Design Span Only"},
    {"ColumnLoading", loadingKeys},
    {"ColumnLoading", "Load Face Selection; Eccentricity"},
    {"Load",
     "Type; Name; Distribution; Orientation; Start Intensity of Load; End Intensity of Load; Start Location of Load; "
     "End Location of Load; Located from Member End; Area Load Tributary Width; Full Length; Exterior Surface; "
     "Pattern Load Check; Eccentricity"}};
constexpr const char* repeatedKey = "Span Length";  // occurs once for each span

// True if the field has both an attribute "value" and an attribute "VALUE", with different texts. Answers have one of
// them, and a caller who changes an answer may have added the other.
bool HasTwoValues(XmlNode field) {
  const std::string first = Trim(field.FindAttribute("value").value_or(""));
  return std::ranges::any_of(field.GetAttributes(), [&](const auto& attribute) {
    return EqualNoCase(attribute.first, "value") && !EqualNoCase(Trim(attribute.second), first);
  });
}

}  // namespace

std::vector<std::string> GetTransferKeys(const std::string& section) {
  std::vector<std::string> keys;
  for (const SectionKeys& known : sections)
    if (EqualNoCase(known.section, section))
      for (const std::string& key : Split(known.keys, ';')) keys.push_back(Trim(key));
  return keys;
}

bool IsTransferKey(const std::string& section, const std::string& key) {
  return std::ranges::any_of(GetTransferKeys(section), [&](const std::string& each) { return EqualNoCase(each, key); });
}

std::vector<std::string> CheckTransferKeys(XmlNode section, TransferLog& log) {
  std::vector<std::string> unknown;
  const bool isKnown =
      std::ranges::any_of(sections, [&](const auto& each) { return EqualNoCase(each.section, section.GetName()); });
  std::vector<std::pair<std::string, std::string>> seen;
  for (XmlNode child : section.GetChildren()) {
    const std::string key = ToOneLine(child.FindAttribute("name").value_or(""));
    if (!EqualNoCase(child.GetName(), "Field")) {
      for (const std::string& name : CheckTransferKeys(child, log))
        if (std::ranges::find(unknown, name) == unknown.end()) unknown.push_back(name);
      continue;
    }
    const std::optional<std::string> given = child.FindAttribute("value");
    const bool counts = given && IsTransferKey(section.GetName(), key);
    if (!counts && std::ranges::find(unknown, key) == unknown.end()) unknown.push_back(key);
    if (isKnown && HasTwoValues(child)) TransferFields::Reading(section, log).Refuse(key, TransferProblem::TwoValues);
    const std::string value = Trim(given.value_or(""));
    const auto first = std::ranges::find_if(seen, [&](const auto& one) { return EqualNoCase(one.first, key); });
    if (first == seen.end())
      seen.emplace_back(key, value);
    else if (isKnown && !EqualNoCase(first->second, value) && !EqualNoCase(key, repeatedKey))
      TransferFields::Reading(section, log).Refuse(key, TransferProblem::GivenTwice);
  }
  return unknown;
}
