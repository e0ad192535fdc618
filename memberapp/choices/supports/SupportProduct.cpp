#include "memberapp/choices/supports/SupportProduct.h"

#include <algorithm>

#include "common/units/QuantityField.h"
#include "common/units/UnitConversion.h"
#include "member/texts/SupportTexts.h"
#include "platform/core/Text.h"

namespace {

constexpr std::string_view JoistMark = " Joist";
constexpr int MostHeaderPlies = 4;

bool IsHeader(const WSupportingMember& support) {
  return support.support.type == SupportType::TableHanger;
}

std::string PickOffered(const std::vector<std::string>& offered, const std::string& wanted) {
  if (std::ranges::count(offered, wanted) > 0) return wanted;
  return offered.empty() ? "" : offered.front();
}

// Sets the material of the beam or joist that carries a hanger. Materials for beams and for joists may have equal
// names: the list has a mark behind those for joists.
void SetHeaderMaterial(WSupportingMember& header, const std::string& text) {
  header.data.databaseType = DatabaseType::BeamAndJoist;
  if (header.SetMaterial(text) || !text.ends_with(JoistMark)) return;
  header.data.databaseType = DatabaseType::Joist;
  header.SetMaterial(text.substr(0, text.size() - JoistMark.size()));
}

void FitHeader(WSupportingMember& header) {
  const std::vector<HeaderSize> sizes = FillHeaderSizeList(header);
  const auto same = std::ranges::find(sizes, GetHeaderSize(header).GetText(), &HeaderSize::GetText);
  if (!sizes.empty()) SetHeaderSize(header, same == sizes.end() ? sizes.front() : *same);
}

}  // namespace

bool IsMadeOfProduct(const WSupportingMember& support) {
  return support.IsDesignableSupport() || IsHeader(support);
}

std::string GetSupportMaterialText(const WSupportingMember& support) {
  const std::string& name = support.data.product.GetMaterialName();
  if (!IsHeader(support)) return name;
  const std::vector<std::string> offered = GetMaterialNames(SupportType::TableHanger);
  const std::string marked = name + std::string(JoistMark);
  const bool ofJoists = support.data.databaseType == DatabaseType::Joist || std::ranges::count(offered, name) == 0;
  return ofJoists && std::ranges::count(offered, marked) > 0 ? marked : name;
}

std::vector<std::string> ListSupportSpecies(const WSupportingMember& support) {
  if (!support.GetMaterial()) return {};
  std::vector<std::string> names = support.GetMaterial()->GetSpeciesNames();
  if (IsHeader(support)) std::erase(names, "Northern");  // hangers have no capacity for this species
  return names;
}

void ApplySupportMaterial(WSupportingMember& support, const std::string& material) {
  const std::string species = support.data.product.GetSpeciesName(), grade = support.data.product.GetGradeName();
  const std::string text = PickOffered(GetMaterialNames(support.support.type), material);
  support.data.product.ResetMaterial();
  if (IsHeader(support))
    SetHeaderMaterial(support, text);
  else
    support.SetMaterial(text);
  support.support.hanger.ledger = support.support.hanger.nailer = false;
  ApplySupportSpecies(support, species);
  if (support.GetSpecies()) ApplySupportGrade(support, grade);
}

void ApplySupportSpecies(WSupportingMember& support, const std::string& species) {
  const std::string grade = support.data.product.GetGradeName();
  support.data.product.ResetSpecies();
  if (support.SetSpecies(PickOffered(ListSupportSpecies(support), species))) ApplySupportGrade(support, grade);
}

void ApplySupportGrade(WSupportingMember& support, const std::string& grade) {
  support.data.product.ResetGrade();
  if (support.GetSpecies()) support.SetGrade(PickOffered(support.GetSpecies()->GetGradeNames(), grade));
  if (IsHeader(support)) FitHeader(support);
}

std::string HeaderSize::GetText() const {
  const QuantityField size{.kind = Quantity::ShortLength,
                           .style = {.precision = IsMetric() ? 0 : 3,
                                     .fractions = FRACTION_FORMAT::Decimal,
                                     .truncation = TRUNCATION_STYLE::RemoveZeros}};
  return (plies > 1 ? Format("%d- ", plies) : "") + size.Write(width) + " x " + size.Write(depth);
}

std::vector<HeaderSize> FillHeaderSizeList(const WSupportingMember& header) {
  std::vector<HeaderSize> sizes;
  if (!header.GetSpecies() || header.GetSpecies()->grades.empty()) return sizes;
  for (int plies = 1; plies <= (header.GetMaterial()->multiPly ? MostHeaderPlies : 1); ++plies)
    for (const WidthEntry& width : header.GetSpecies()->grades.front().GetWidths())
      for (const SectionEntry& section : width.sections) sizes.push_back({width.actual, section.d, plies});
  return sizes;
}

HeaderSize GetHeaderSize(const WSupportingMember& header) {
  const WHangerChoice& hanger = header.support.hanger;
  if (header.GetSection()) return {header.GetWidthValue(), header.GetDepthValue(), hanger.headerPlies};
  const auto stored = [](double inches) { return ToInternalLength(static_cast<float>(inches), Imperial, Scale::Inch); };
  return {stored(hanger.supportingWidth), stored(hanger.supportingDepth), hanger.headerPlies};
}

void SetHeaderSize(WSupportingMember& header, const HeaderSize& size) {
  header.ClearWidth();
  header.SetWidth(size.width, SizeForm::Actual);
  header.SetDepth(size.depth, SizeForm::Actual);
  WHangerChoice& hanger = header.support.hanger;
  hanger.supportingWidth = FromInternalLength(size.width, Imperial, Scale::Inch);
  hanger.supportingDepth = FromInternalLength(size.depth, Imperial, Scale::Inch);
  hanger.headerPlies = size.plies;
}

void ForgetHangerModel(WSupportingMember& support) {
  support.support.hanger.model.clear();
  support.support.hanger.fasteners.clear();
  support.SetBearingLength(BearingLength::Unknown);
}
