// Reads and writes the supports of a member, which are Support elements in the file.
#include <algorithm>
#include <cmath>

#include "common/units/Lengths.h"
#include "member/model/wmember/MemberLimits.h"
#include "member/results/WDesign.h"
#include "member/texts/SupportTexts.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/supports/Fasteners.h"
#include "memberapp/choices/supports/SupportProduct.h"
#include "memberapp/document/SuggestedSections.h"
#include "memberapp/transfer/TransferSubjects.h"
#include "platform/core/Text.h"

namespace {

constexpr const char *supportTag = "Support", *numberKey = "Support Number";
constexpr TransferWord typeWords[] = {{"Beam", SupportType::Beam},
                                      {"Column", SupportType::Column},
                                      {"Wall", SupportType::Wall},
                                      {"Sill Plate", SupportType::SillPlate},
                                      {"Hanger", SupportType::Hanger},
                                      {"Non-wood", SupportType::OtherNonWood},
                                      {"Floor Slab", SupportType::FloorPanel},
                                      {"Floor Panel", SupportType::FloorPanel},
                                      {"Simpson Hanger", SupportType::TableHanger},
                                      {"Wall Panel", SupportType::WallPanel},
                                      {"Connection", SupportType::Connection}};
enum HangerNailing : int { NoNailing = 0, FaceNailing, SideNailing, TopNailing };
constexpr TransferWord hangerStyleWords[] = {{"FACE", FaceNailing}, {"SIDE", SideNailing}, {"TOP", TopNailing}};
// The mounting style for each of the words in hangerStyleWords, in the same order.
constexpr HangerStyle mountings[] = {HangerStyle::FaceMount, HangerStyle::Any, HangerStyle::TopFlange};

// Returns where the hanger is nailed: at its face or top if its style says so, otherwise as stored with its model. If
// neither style nor model is chosen, a stored FaceNailing or TopNailing is left from a former model, and doesn't count.
// A stored SideNailing counts: there is no style for it, so this is how a request for it is stored.
int GetHangerNailing(const WHangerChoice& hanger) {
  switch (hanger.style) {
    case HangerStyle::FaceMount: return FaceNailing;
    case HangerStyle::TopFlange: return TopNailing;
    case HangerStyle::Any: break;
  }
  return hanger.model.empty() && hanger.words[1] != SideNailing ? NoNailing : hanger.words[1];
}

// A size of a bearing in the file, and the functions that convert it to text and back. The text is a length or one
// of the words that the forms offer instead.
struct BearingField {
  const char* key;
  float WSupportingMemberData::*value;
  std::string (*getText)(const WSupportingMember&);
  ParsedNumber (*setText)(WSupportingMember&, const std::string&);
};
std::string GetPointLengthText(const WSupportingMember& support) {
  return GetPointLoadBearingLengthText(support, false);
}
using Data = WSupportingMemberData;
constexpr BearingField bearingLength{"Bearing Length", &Data::bearingLength, GetBearingLengthText,
                                     SetBearingLengthText};
constexpr BearingField lowerSupport{"Lower Support", &Data::pointLoadBearingLength, GetPointLengthText,
                                    SetPointLoadBearingLengthText};
constexpr BearingField bearingWidth{"Bearing Width", &Data::bearingWidth, GetBearingWidthText, SetBearingWidthText};
constexpr BearingField pointLoadWidth{"Point Load Bearing Width", &Data::pointLoadBearingWidth,
                                      GetPointLoadBearingWidthText, SetPointLoadBearingWidthText};
constexpr BearingField beamFields[] = {
    {"Point Load Bearing Length", &Data::pointLoadBearingLength, GetPointLengthText, SetPointLoadBearingLengthText},
    bearingWidth,
    pointLoadWidth};

void ExchangeBearing(TransferFields& fields, WSupportingMember& support, const BearingField& field) {
  if (!fields.IsReading()) {
    const float size = support.support.*field.value;
    return fields.Set(field.key, size > 0 ? FormatTransferNumber(size / GetShortLengthUnit()) : field.getText(support));
  }
  const std::string text = Trim(fields.Find(field.key).value_or(""));
  const float before = support.support.*field.value;
  if (text.empty() || field.setText(support, text))
    return fields.Note(field.key, support.support.*field.value > 0 && !AreEqual(support.support.*field.value, before));
  double number = 0;
  fields.Refuse(field.key, ParseNumber(text, number) ? TransferProblem::OutOfRange : TransferProblem::NoNumber);
}

void ExchangeHanger(TransferFields& fields, WHangerChoice& hanger) {
  const auto inches = [&](const char* key, double& size) {
    const float unit = FromInternalLength(GetShortLengthUnit(), Imperial, Scale::Inch);
    float value = static_cast<float>(size);
    if (fields.Number(key, value, NotNegative, unit)) size = value;
  };
  inches("Simpson Hanger Width", hanger.supportingWidth);
  inches("Simpson Hanger Depth", hanger.supportingDepth);
  int nailing = GetHangerNailing(hanger);
  if (fields.Choice("Simpson Hanger Style", nailing, hangerStyleWords)) {
    hanger.words[1] = nailing;
    hanger.style = mountings[nailing - 1];
  }
  fields.Text("Simpson Hanger Model", hanger.model);
  fields.Text("Simpson Hanger Fastener", hanger.fasteners);
  fields.Flag("Simpson Hanger Ledger", hanger.ledger);
  fields.Flag("Simpson Hanger Nailer", hanger.nailer);
}

void ExchangeConnection(TransferFields& fields, WConnectionCapacity& connection) {
  const auto flag = [&](const char* key, bool& set) {
    if (fields.IsReading())
      fields.Flag(key, set);
    else
      fields.Set(key, set ? "1" : "0");
  };
  // Reads or writes a force. The file has forces in stored units, not in display units.
  const auto force = [&](const char* key, float& capacity) { fields.Number(key, capacity, NotNegative); };
  flag("Design Connection", connection.design);
  flag("Includes Duration Factor", connection.includesDuration);
  force("Factored Total Or Unfactored Wood Capacity", connection.woodCapacity);
  force("Steel Capacity", connection.steelCapacity);
  flag("Has Steel", connection.hasSteel);
  force("Short Term Capacity", connection.shortTerm);
  force("Standard Term Capacity", connection.standardTerm);
  force("Long Term Capacity", connection.longTerm);
}

// Reads the material of a support. Wood that carries the member is checked too, so the
// request has to name its species and grade.
void ReadSupportMaterial(TransferFields& fields, WSupportingMember& support, const WMember& member) {
  if (support.support.sameAsWallStud) {
    // The support has the material of the stud, so these fields aren't needed. The program's answers contain them all
    // the same, and a caller may send an answer back as a request. So the fields count as read, and cause no message.
    for (const char* key : {"Material", "Species", "Grade"}) fields.Note(key, false);
    return TakeProductOfStud(support, member);
  }
  const bool hanger = support.support.type == SupportType::TableHanger;
  if (hanger && Trim(fields.Find("Material").value_or("")).empty()) return;
  ExchangeProductNames(fields, support, !hanger);
  // Nails don't hold in steel. A hanger on a steel beam is nailed to the wood on top of it, which is the header.
  if (hanger && support.IsSteel()) fields.Refuse("Material", TransferProblem::NotForThisMember);
  if (hanger)
    support.SetGrade(member.data.product.GetGradeName());
  else if (support.GetMaterial() && support.data.product.GetGradeName().empty())
    fields.Refuse(support.data.product.GetSpeciesName().empty() ? "Species" : "Grade", TransferProblem::Missing);
}

// Reads or writes the service conditions and treatment of the supporting wood. If a request leaves out one of
// these values, that of the member applies.
void ExchangeService(TransferFields& fields, WSupportingMember& support, const WMember& member) {
  constexpr const char *moistureKey = "Service Condition", *incisedKey = "Incising Factor",
                       *retardantKey = "Fire-Retardant Factor";
  std::optional<WSupportService>& stored = support.support.service;
  if (!fields.Offer(support.IsDesignableSupport(), {moistureKey, incisedKey, retardantKey})) return;
  const bool isGiven = fields.Has(moistureKey) || fields.Has(incisedKey) || fields.Has(retardantKey);
  if (fields.IsReading() ? !isGiven : !stored) return;
  WSupportService service = stored.value_or(GetServiceOf(member));
  fields.Choice(moistureKey, service.dry, DryServiceWords);
  fields.Flag(incisedKey, service.incised);
  fields.Number(retardantKey, service.fireRetardantFactor, MemberLimits::StrengthReduction);
  if (!fields.IsReading()) return;
  if (service.fireRetardantFactor == 0) service.fireRetardantFactor = 1;
  // Canada: the design has one treatment factor, KT, either for incised or for fire-retardant wood. So a request with
  // both is refused.
  if (IsCanada() && service.incised && service.fireRetardantFactor != 1)
    fields.Refuse(fields.Has(retardantKey) ? retardantKey : incisedKey, TransferProblem::NotForThisMember);
  stored = service;
}

// Reads or writes where the fasteners of a connection are in the depth of the member. The member stores these distances
// as the depth and the length of a notch. Older answers have them in the fields for notches at the ends.
void ExchangeFasteners(TransferFields& fields, WMember& member, int node) {
  constexpr const char *bottomKey = "Fasteners from Bottom", *topKey = "Fasteners from Top";
  if (!fields.Offer(member.IsConnection(node), {bottomKey, topKey})) return;
  float below = member.GetNotchDepthAt(node), above = member.GetNotchLengthAt(node);
  const bool hasBelow = fields.Number(bottomKey, below, NotNegative, GetShortLengthUnit());
  const bool hasAbove = fields.Number(topKey, above, NotNegative, GetShortLengthUnit());
  if (!fields.IsReading()) return;
  // I-joists, panels and steel beams don't need the distance of the fasteners: their published
  // shear resistances hold for the whole depth.
  const bool isSolid = !HasMaterial(member, {MaterialType::IJoist, MaterialType::CLT, MaterialType::Steel});
  if (below <= 0 && isSolid) return fields.Refuse(bottomKey, TransferProblem::Missing);
  if (hasBelow || hasAbove) SetFastenerDistances(member, node, below, above);
}

// Reads which side of a column, stud or wall panel lies along the wood below it. This is the width, unless the request
// says otherwise; for studs, and for panels on a sill plate, it always is. The form has the same rule.
void ReadBaseLength(TransferFields& fields, WSupportingMember& base, const WMember& member) {
  const float length = base.support.bearingLength;
  if (member.IsSlab()) {
    if (base.support.type == SupportType::SillPlate || length == BearingLength::Unknown)
      base.SetBearingLength(BearingLength::SupportWidth);
    return;
  }
  // The member has a listed size, which may differ slightly from the one in the request.
  const auto isAbout = [&](float size) { return std::fabs(length - size) < Millimetres(1); };
  const float width = member.GetWidthValue() * static_cast<float>(std::max(member.data.product.plies, 1));
  const bool isWidth = length == BearingLength::SupportWidth || isAbout(width);
  const bool isDepth = length == BearingLength::SupportDepth || (!isWidth && isAbout(member.GetDepthValue()));
  const bool takesDepth = isDepth && !member.IsWallStud();
  // A column bears with its whole section, so other lengths have no effect.
  if (length != BearingLength::Unknown && !isWidth && !takesDepth)
    fields.Tell(bearingLength.key, TransferDoubt::NoEffect);
  base.SetBearingLength(takesDepth ? BearingLength::SupportDepth : BearingLength::SupportWidth);
}

void ExchangeSupport(TransferFields& fields, WSupportingMember& support, const WMember& member) {
  const bool reading = fields.IsReading();
  WSupportingMemberData& data = support.support;
  SupportType type = data.type;
  fields.UseValueAttribute(TransferFields::LowerValue);
  if (fields.Choice("Type", type, typeWords)) support.SetSupportType(type);
  const bool hanger = type == SupportType::TableHanger;
  const bool hasMaterial = support.IsDesignableSupport() || hanger;
  if (hasMaterial && !reading) ExchangeProductNames(fields, support, !hanger);

  fields.UseValueAttribute(TransferFields::UpperValue);
  if (hasMaterial && member.IsWallStud()) fields.Flag("Same as Wall Stud", data.sameAsWallStud);
  if (hasMaterial && reading) ReadSupportMaterial(fields, support, member);
  ExchangeService(fields, support, member);
  if (hanger) ExchangeHanger(fields, data.hanger);

  fields.UseValueAttribute(TransferFields::LowerValue);
  ExchangeBearing(fields, support, bearingLength);
  if (reading && !member.beam) ReadBaseLength(fields, support, member);
  if (reading || member.beam)
    for (const BearingField& field : beamFields) ExchangeBearing(fields, support, field);
  if (!reading && !member.beam && data.bearingWidth > 0) ExchangeBearing(fields, support, bearingWidth);
  if (!reading && !member.beam && data.pointLoadBearingWidth > 0) ExchangeBearing(fields, support, pointLoadWidth);
  if (reading || !member.beam) ExchangeBearing(fields, support, lowerSupport);
  // Canada: only below a column there may be no lower support. Beams of wood are always checked for loads above their
  // supports, O86 6.5.6.3. The form has the same rule.
  const bool isOfWood = !HasMaterial(member, {MaterialType::IJoist, MaterialType::Steel});
  if (reading && member.beam && IsCanada() && isOfWood && data.pointLoadBearingLength == BearingLength::PointNone)
    fields.Refuse(fields.Has(lowerSupport.key) ? lowerSupport.key : beamFields[0].key,
                  TransferProblem::NotForThisMember);

  fields.UseValueAttribute(TransferFields::UpperValue);
  if (member.GetMaterialType() == MaterialType::IJoist) fields.Integer("Web Stiffeners", data.webStiffeners, {0, 2});
  if (type == SupportType::Connection) ExchangeConnection(fields, data.connection);
  bool atEnd = data.bearingAtEnd != 0;
  if (fields.Flag("Bearing at Support End", atEnd)) data.bearingAtEnd = atEnd;
  if (member.beam) fields.Flag("Laterally Supported at Support", data.laterallySupported);
}

constexpr const char* braceKeys[] = {"Lateral Support Spacing Top", "Lateral Support Spacing Bottom"};

// Sets the interior supports to give no lateral support, before they are read: they brace the member only if the
// request says so, for each support or for an edge of the member. The form has the same rule.
void StartInteriorBracing(const TransferFields& view, WMember& member) {
  const auto holdsAtSupports = [&](const char* key) {
    const std::string spacing = Trim(view.Find(key).value_or(""));
    return EqualNoCase(spacing, "At Supports") || spacing == "-1";
  };
  if (member.GetSupportCount() <= 2 || std::ranges::any_of(braceKeys, holdsAtSupports)) return;
  for (int node = 1; node < member.GetSpanCount(); ++node)
    if (WSupportingMember* at = member.GetSupportAt(node)) at->support.laterallySupported = false;
}

}  // namespace

// Reads the supports; returns false if the request has none. A request has to describe all supports or none: if the
// program invented a missing one, the member could pass although it fails on the real support.
bool ReadSupports(const TransferFields& view, WMember& member) {
  if (member.GetSpanCount() == 0) return true;
  member.CreateSupportingMembers();
  StartInteriorBracing(view, member);
  const std::vector<XmlNode> elements = view.GetElements(supportTag);
  auto& supports = member.data.supportingMembers;
  if (elements.empty()) return false;
  if (elements.size() != supports.size()) {
    view.Refuse(supportTag, TransferProblem::SupportCountDiffers);
    return true;
  }

  std::vector<std::pair<int, TransferFields>> numbered;
  for (XmlNode element : elements) {
    const int next = static_cast<int>(numbered.size()) + 1;
    TransferFields fields = TransferFields::Reading(element, view.GetLog(), Format("%s %d", supportTag, next));
    int number = 0;
    fields.Integer(numberKey, number, {0, MaxSupports});
    if (number == 0) number = next;
    if (std::ranges::count(numbered, number, [](const auto& entry) { return entry.first; }) != 0)
      fields.Refuse(numberKey, TransferProblem::SupportNumber);
    numbered.emplace_back(number, fields);
  }
  std::ranges::stable_sort(numbered, {}, [](const auto& entry) { return entry.first; });
  const bool rolls = member.beam && !member.IsSlab() && member.GetMaterialType() != MaterialType::IJoist;
  for (size_t i = 0; i < supports.size(); ++i) {
    TransferFields& fields = numbered[i].second;
    ExchangeSupport(fields, *supports[i], member);
    const int node = static_cast<int>(i) + member.HasStartCantilever();
    ExchangeFasteners(fields, member, node);
    if (rolls && !supports[i]->support.laterallySupported && MustBrace(member, node))
      fields.Refuse("Laterally Supported at Support", TransferProblem::NotForThisMember);
  }
  return true;
}

// Returns the hanger that the design chose, if the user chose none. Empty after a search,
// which takes another hanger for each section.
static std::string GetFoundHanger(const WMember& member, const WSupportingMember& support) {
  const MemberDesignData* design = member.GetDesignResults(WDesignResults::Governing);
  if (!design || member.results.designMode || support.support.type != SupportType::TableHanger) return {};
  for (int i = 0; i < std::ssize(design->bearing.supports); ++i)
    if (member.GetSupportAt(i) == &support) return design->bearing.supports[i].hanger;
  return {};
}

void WriteSupports(TransferFields& view, WMember& member) {
  view.RemoveElements(supportTag);
  int number = 0;
  for (const auto& support : member.data.supportingMembers) {
    TransferFields fields = TransferFields::Writing(view.GetElement().AppendChild(supportTag));
    ExchangeSupport(fields, *support, member);
    ExchangeFasteners(fields, member, number + member.HasStartCantilever());
    if (const std::string found = GetFoundHanger(member, *support);
        support->support.hanger.model.empty() && !found.empty()) {
      fields.UseValueAttribute(TransferFields::UpperValue);
      fields.Set("Simpson Hanger Model", found);
      fields.UseValueAttribute(TransferFields::LowerValue);
    }
    fields.Set(numberKey, std::to_string(++number));
  }
}
