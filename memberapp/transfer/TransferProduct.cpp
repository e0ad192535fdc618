// Reads and writes material, species, grade and sizes of a member.
#include <algorithm>

#include "common/base/SetRevert.h"
#include "common/edition/EditionRules.h"
#include "common/edition/EditionTraits.h"
#include "member/model/EditionMembers.h"
#include "member/model/joist/DepthProfile.h"
#include "member/texts/SizeTexts.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/ProductChoice.h"
#include "memberapp/choices/TaperInput.h"
#include "memberapp/transfer/TransferSubjects.h"
#include "platform/core/Text.h"

namespace {

using Range = WMemberChoices::Range;

struct ProductKeys {
  const char *species, *grade;
};

ProductKeys GetProductKeys(const WMember& member) {
  if (IsPemroseLamMember(member)) return {"Grade", "Comb'n"};
  if (EditionHas(EditionTrait::OwnPanels) && member.IsCLT()) return {"Grade", "Product"};
  if (EditionHas(EditionTrait::OwnJoistNames) && member.GetMaterialType() == MaterialType::IJoist)
    return {"Series", "Product"};
  return member.IsSteel() ? ProductKeys{"Strength", "Shape"} : ProductKeys{"Species", "Grade"};
}

std::string ReadName(TransferFields& fields, const char* key) {
  std::string name;
  fields.Text(key, name);
  return Trim(name);
}

// Reads the names of species and grade. If a name is empty, the design chooses.
void ReadSpeciesAndGrade(TransferFields& fields, WMember& member, bool withGrade) {
  auto [speciesKey, gradeKey] = GetProductKeys(member);
  // A request may also have the names of the standard edition.
  if (!fields.Has(gradeKey) && fields.Has("Species")) speciesKey = "Species";
  if (!fields.Has(gradeKey) && !EqualNoCase(speciesKey, "Grade")) gradeKey = "Grade";
  if (!fields.Has(speciesKey)) speciesKey = "Species";
  const std::string species = ReadName(fields, speciesKey);
  const std::string grade = withGrade ? ReadName(fields, gradeKey) : "";
  if (!species.empty() && !member.SetSpecies(species))
    fields.Refuse(speciesKey, TransferProblem::NotInCatalogue);
  else if (!grade.empty() && species.empty())
    fields.Refuse(speciesKey, TransferProblem::Missing);
  else if (!grade.empty() && !member.SetGrade(grade))
    fields.Refuse(gradeKey, TransferProblem::NotInCatalogue);
}

// Reads and writes the two fields for the range of a size: width, depth or wall thickness. Steel beams have their
// nominal depth and mass there, hollow steel sections the names of their wall thicknesses, all others actual sizes.
class SizeFields {
 public:
  SizeFields(TransferFields& fields, WMember& member, SizeKind kind)
      : fields_(fields), member_(member), kind_(kind), range_(GetSizeRange(member, kind)) {
    const char* name = kind == SizeKind::Wall ? "Wall Thickness"
                       : IsSteelBeam(member)  ? (IsWidth() ? "Depth" : "Mass")
                                              : (IsWidth() ? "Width" : "Depth");
    fromKey_ = Format("%s From", name);
    toKey_ = Format("%s To", name);
  }

  void Write() {
    fields_.Set(fromKey_, ToText(range_.from));
    fields_.Set(toKey_, ToText(range_.to));
  }

  void Read() {
    range_.from = ReadSize(fromKey_);
    range_.to = fields_.Has(toKey_) ? ReadSize(toKey_) : range_.from;
    const bool twoEnds = !IsWidth() && HasChangingDepth(member_);  // one depth for each end
    if (!twoEnds && range_.to > 0 && range_.to < range_.from - DefaultTolerance)
      fields_.Refuse(toKey_, TransferProblem::OutOfRange);
    if (kind_ == SizeKind::Wall) return;
    const bool single = AreEqual(range_.from, range_.to);
    const SizeForm form = IsSteelBeam(member_) ? SizeForm::SteelMetric : SizeForm::Actual;
    if (!(IsWidth() ? member_.SetWidth(range_.from, form) : member_.SetDepth(range_.from, form))) return;
    if (form != SizeForm::Actual || !single) return;
    // Replaces the requested size by the one that the catalogue lists: 88.9 mm is listed as 89.
    range_.from = range_.to = IsWidth() ? member_.GetWidthValue() : member_.GetDepthValue();
  }

 private:
  bool IsWidth() const { return kind_ == SizeKind::Width; }
  bool IsNamed() const { return kind_ == SizeKind::Wall || IsSteelBeam(member_); }

  // The nominal sizes of a steel beam, such as 8 in for 200 mm, are in the list of its grade. If the request leaves the
  // grade open, this returns the product with the first grade that may be meant.
  WProduct GetProductWithSizes() const {
    WProduct product = member_.data.product;
    if (!IsSteelBeam(member_) || product.GetGrade() || !product.GetMaterial()) return product;
    for (const SpeciesEntry& species : product.GetMaterial()->GetSpecies())
      if (!species.grades.empty() && (!product.GetSpecies() || product.GetSpecies() == &species)) {
        product.SetSpecies(species.name);
        product.SetGrade(species.grades.front().name);
        break;
      }
    return product;
  }

  std::string ToText(float size) const {
    if (IsNearZero(size)) return {};
    const SetRevert noFractions(Formats.FractionFormat, FRACTION_FORMAT::Decimal);
    const SetRevert listed(member_.data.product, GetProductWithSizes());
    return IsNamed() ? Trim(FormatSize(member_, kind_, size)) : FormatTransferNumber(size / GetShortLengthUnit());
  }

  float ReadSize(const std::string& key) {
    float size = 0;
    if (!fields_.Number(key.c_str(), size, {0, 1e5}) || size == 0) return 0;
    const SetRevert listed(member_.data.product, GetProductWithSizes());
    return IsNamed() ? ParseSize(member_, kind_, FormatTransferNumber(size)).value : size * GetShortLengthUnit();
  }

  TransferFields& fields_;
  WMember& member_;
  SizeKind kind_;
  Range& range_;
  std::string fromKey_, toKey_;
};

// Reads or writes the width of a panel of cross-laminated timber. This is always the width of the strip that is
// designed: a width in the request has no effect.
void ExchangeStripWidth(TransferFields& fields, WMember& member) {
  if (!fields.IsReading()) {
    const std::string strip = FormatTransferNumber(GetUnitWidth(IsCanada()) / GetShortLengthUnit());
    for (const char* key : {"Width From", "Width To"}) fields.Set(key, strip);
    return;
  }
  for (const char* key : {"Width From", "Width To"}) {
    float width = GetUnitWidth(IsCanada());
    fields.Number(key, width, AnyNumber, GetShortLengthUnit());
  }
  if (member.GetGrade() && !member.GetGrade()->GetWidths().empty()) {
    member.SetWidth(member.GetGrade()->GetWidths().front().actual, SizeForm::Actual);
    member.data.width = {member.GetWidthValue(), member.GetWidthValue()};
  }
}

// Reads or writes the sizes of a hollow steel section. For a square section, the width or the depth is enough.
void ExchangeHollowSection(TransferFields& fields, WMember& member) {
  if (!fields.Offer(IsSteelColumn(member), {"Wall Thickness From", "Wall Thickness To"})) return;
  SizeFields wall(fields, member, SizeKind::Wall);
  if (!fields.IsReading()) return wall.Write();
  Range &width = member.data.width, &depth = member.data.depth;
  if (HasOneOuterSize(member)) (IsNearZero(width.from) ? width : depth) = IsNearZero(width.from) ? depth : width;
  // Finds the wall thicknesses that the catalogue lists for hollow sections of this outer size.
  ResolveSizes(member);
  wall.Read();
  ResolveSizes(member);
}

// Reads or writes the location and the height of the ridge of a pitched joist. Without these
// fields, the top is straight from end to end.
void ExchangeRidge(TransferFields& fields, WMember& member) {
  constexpr const char *placeKey = "Ridge Location", *heightKey = "Ridge Height";
  if (fields.IsReading()) member.data.ridgeLocation = member.data.ridgeDepth = 0;
  if (!fields.Offer(member.data.pitched, {placeKey, heightKey})) return;
  fields.Number(placeKey, member.data.ridgeLocation, NotNegative, GetLongLengthUnit());
  fields.Number(heightKey, member.data.ridgeDepth, NotNegative, GetShortLengthUnit());
}

constexpr const char* plyKeys[] = {"Built-up Plies From", "Built-up Plies To"};

// True if the design finds the number of plies of a request that doesn't contain it, as in the form. Lumber that may be
// built up always has several plies, since single pieces are a material of their own. Composite lumber that the request
// gives with its size has one ply.
bool IsNumberOfPliesOpen(const WMember& member) {
  const MaterialEntry* material = member.GetMaterial();
  if (!material || material->multiPly == 0) return false;
  return material->materialType == MaterialType::Sawn ||
         (material->materialType == MaterialType::SCL && member.IsSectionUnknown());
}

void ReadPlies(TransferFields& fields, WMember& member) {
  constexpr NumberRange plyRange{0, 99};
  WMemberData& data = member.data;
  if (data.plies[0] == AnyPlies) data.plies = {1, 1};
  if (data.plies == std::array{1, 1} && IsNumberOfPliesOpen(member)) data.plies = {AnyPlies, AnyPlies};
  for (size_t i = 0; i < data.plies.size(); ++i) {
    const std::optional<std::string> text = fields.Find(plyKeys[i]);
    if (!text) {
      if (i > 0 && fields.Has(plyKeys[0])) data.plies[i] = data.plies[0];
    } else if (*text == std::to_string(AnyPlies) || !fields.Integer(plyKeys[i], data.plies[i], plyRange) ||
               data.plies[i] == 0) {
      data.plies[i] = AnyPlies;
    }
  }
  if (!member.GetMaterial()) return;
  if (member.GetMaterial()->multiPly == 0) {
    for (size_t i = 0; i < data.plies.size(); ++i)
      if (data.plies[i] > 1 && data.plies[i] != AnyPlies && fields.Has(plyKeys[i])) {
        fields.Refuse(plyKeys[i], TransferProblem::NotForThisMember);
        break;
      }
    data.plies = {1, 1};
    data.builtUpFastener = BuiltUpFastener::NoPlies;
  } else if (data.builtUpFastener == BuiltUpFastener::NoPlies) {
    data.builtUpFastener = BuiltUpFastener::Nailed;
  }
  const int fewest = member.GetMinimumPlies();
  if (!fields.Has(plyKeys[0])) data.plies = {std::max(data.plies[0], fewest), std::max(data.plies[1], fewest)};
  const auto [from, to] = data.plies;  // numbers of plies; a search skips those that aren't made
  if (from != AnyPlies && (from > GetMostOfferedPlies(member) || to < fewest))
    fields.Refuse(plyKeys[0], TransferProblem::OutOfRange);
  else if (from != AnyPlies && to < from)
    fields.Refuse(plyKeys[1], TransferProblem::OutOfRange);
  data.product.plies = data.plies[0] == data.plies[1] && data.plies[0] != AnyPlies ? data.plies[0] : 0;
}

void WritePlies(TransferFields& fields, const WMember& member) {
  for (size_t i = 0; i < member.data.plies.size(); ++i)
    fields.Set(plyKeys[i], member.data.plies[i] == AnyPlies ? "" : std::to_string(member.data.plies[i]));
}

}  // namespace

void ExchangeProductNames(TransferFields& fields, WMember& member, bool withGrade) {
  WProduct& product = member.data.product;
  if (!fields.IsReading()) {
    const ProductKeys keys = GetProductKeys(member);
    fields.Set("Material", product.GetMaterialName());
    fields.Set(keys.species, product.GetSpeciesName());
    if (withGrade) fields.Set(keys.grade, product.GetGradeName());
    return;
  }
  product.ResetMaterial();
  const std::string material = ReadName(fields, "Material");
  if (member.SetMaterial(material))
    ReadSpeciesAndGrade(fields, member, withGrade);
  else
    fields.Refuse("Material", material.empty() ? TransferProblem::Missing : TransferProblem::NotInCatalogue);
}

void ExchangeSizes(TransferFields& fields, WMember& member) {
  if (fields.IsReading()) TakeShapeOfMaterial(member);
  ExchangeRidge(fields, member);
  for (SizeKind kind : {SizeKind::Width, SizeKind::Depth}) {
    SizeFields size(fields, member, kind);
    if (kind == SizeKind::Width && member.IsSlab() && member.IsCLT())
      ExchangeStripWidth(fields, member);
    else
      fields.IsReading() ? size.Read() : size.Write();
  }
  ExchangeHollowSection(fields, member);
  if (!fields.IsReading()) return WritePlies(fields, member);
  const WProduct& product = member.data.product;
  member.data.customSize = member.GetGrade() && (product.HasCustomWidth() || product.HasCustomSection());
  ReadPlies(fields, member);
}
