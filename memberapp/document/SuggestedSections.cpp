#include "memberapp/document/SuggestedSections.h"

#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "common/errors/MError.h"
#include "common/units/Lengths.h"
#include "common/units/UnitConversion.h"
#include "member/model/EdgeBonding.h"
#include "member/model/WSupportingMember.h"
#include "memberapp/document/MemberContent.h"
#include "memberapp/document/Run.h"
#include "platform/core/Text.h"

namespace {

constexpr size_t MostSuggestions = 30;

std::string Size(float stored) {
  const float size = FromInternalLength(stored, DisplayUnitSystem, Scale::Inch);  // inches or millimetres
  const bool whole = IsMetric() || std::fabs(size - std::round(size)) <= 0.001f;
  return Format("%.*f", whole ? 0 : 3, size);
}

std::string Named(const std::string& name) {
  return name.empty() || EqualNoCase(name, "N/A") ? "" : name + " ";
}

std::string DescribeSteel(const WMember& member, const WProduct& product) {
  const SectionEntry& section = *product.GetSection();
  const std::string names = Named(product.GetGradeName()) + Named(product.GetSpeciesName());
  if (member.IsColumnLike()) return names + Size(section.b) + "x" + Size(section.d) + "x" + Size(section.listedT);
  const WidthEntry& group = *product.GetWidthRecord();
  return Trim(names) + (IsMetric() ? Format("%sx%.0f", Size(group.groupD), section.nominalMass)
                                   : Format("%.0fx%.0f", group.groupNominalD, section.nominalWeight));
}

// Returns how many sections of the same size are listed before this one, such as panels with other layers. A file
// needs this number to identify the section.
int CountTwinsBefore(const WProduct& product) {
  const SectionEntry& section = *product.GetSection();
  if (product.HasCustomSection() || product.GetMaterial()->materialType == MaterialType::Steel) return 0;
  int twins = 0;
  for (const SectionEntry& listed : product.GetWidthRecord()->sections) {
    if (&listed == &section) break;
    twins += AreEqual(listed.d, section.d);
  }
  return twins;
}

void FollowProduct(WMember& member) {
  ResetEdgeBonding(member);
  for (const auto& at : member.data.supportingMembers)
    if (at->support.sameAsWallStud) TakeProductOfStud(*at, member);
}

}  // namespace

std::vector<WProduct> CollectSuggestedSections(const WMember& designed) {
  std::vector<WProduct> sections;
  for (const WProduct& candidate : designed.results.candidates)
    if (sections.size() < MostSuggestions && candidate.GetSection() && candidate.GetWidthRecord())
      sections.emplace_back(static_cast<const IProduct&>(candidate));
  return sections;
}

std::vector<WProduct> FindSuggestedSectionsAgain(const MemberContent& content, const WSSettings& application) {
  MemberContent same = content;
  if (GetRunKind(same) != RunKind::Search) return {};
  MErrorArray told;
  const RunResults results = RunMember(same, application, {}, told);
  return results.HasResults() ? CollectSuggestedSections(*results.member) : std::vector<WProduct>();
}

std::string DescribeSuggestedSection(const WMember& member, const WProduct& product) {
  const SectionEntry& section = *product.GetSection();
  const MaterialType type = product.GetMaterial()->materialType;
  if (type == MaterialType::Steel) return DescribeSteel(member, product);
  const std::string names = Named(product.GetGradeName()) + Named(product.GetSpeciesName());
  const std::string plies = product.plies > 1 ? Format("%d-", product.plies) : "";
  if (type == MaterialType::IJoist && GetEdition().joistsNamedByDepth)
    return Trim(plies + Size(section.d) + " " + product.GetMaterialName() + " " + names);
  if (type != MaterialType::CLT) return names + plies + Size(section.b) + "x" + Size(section.d);
  // CLT is made in millimetres, but its US size is named in sixteenths of an inch.
  const auto size = [](float actual, float nominal) { return Size(IsMetric() ? actual : Inches(nominal)); };
  return names + Format("%d-layer ", section.cltLayers) + plies + size(section.b, section.nominalB) + "x" +
         size(section.d, section.nominalD);
}

void TakeProductOfStud(WSupportingMember& plate, const WMember& stud) {
  plate.data.product.ResetMaterial();
  plate.SetMaterial(stud.data.product.GetMaterialName());
  if (stud.GetSpecies()) plate.SetSpecies(stud.data.product.GetSpeciesName());
  if (stud.GetGrade()) plate.SetGrade(stud.data.product.GetGradeName());
}

void TakeSuggestedSection(WMember& member, const WProduct& product) {
  const SectionEntry& section = *product.GetSection();
  const bool steelBeam = member.IsSteel() && !member.IsColumnLike();
  const float width = steelBeam ? product.GetWidthRecord()->groupD : product.GetActualWidth();
  const float depth = steelBeam ? section.nominalMass : section.d;
  member.data.product = product;
  member.data.width = {width, width};
  member.data.depth = {depth, depth};
  if (member.IsSteel() && !steelBeam) member.data.third = {section.listedT, section.listedT};
  member.data.plies = {product.plies, product.plies};
  member.data.sectionOccurrence = CountTwinsBefore(product);
  member.data.customSize = product.HasCustomWidth() || product.HasCustomSection();
  FollowProduct(member);
}

void ReopenSection(WMember& member) {
  member.data.product.ResetSpecies();
  member.data.width = member.data.depth = member.data.third = {};
  member.data.plies = {AnyPlies, AnyPlies};
  member.data.sectionOccurrence = 0;
  member.data.customSize = false;
  FollowProduct(member);
}
