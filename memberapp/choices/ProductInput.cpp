// The lists of material, species and grade.
#include <algorithm>

#include "common/edition/EditionTraits.h"
#include "common/text/UnknownControl.h"
#include "member/model/WSupportingMember.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/ProductChoice.h"
#include "memberapp/choices/SpacingInput.h"
#include "memberapp/choices/floors/EditionFloors.h"
#include "memberapp/document/DefaultMembers.h"
#include "memberapp/document/MemberServices.h"

namespace {

enum ProductText : int {
  Product = 834,
  Grade = 836,
  Species = 837,
  ProductOptions = 839,
  Combination = 840,
  Shape = 4018,
  Strength = 4024,
  UnknownSCL = 27105,
  NotInstalled = 27109
};

// The names in the list of materials, species or grades. `chosen` is empty if the design is to choose.
struct NameList {
  std::vector<std::string> offered;
  std::string chosen;
  bool mayBeOpen = false;

  bool IsMissing() const { return !chosen.empty() && std::ranges::find(offered, chosen) == offered.end(); }

  std::vector<std::string> GetNames() const {
    std::vector<std::string> names = offered;
    if (mayBeOpen || chosen.empty()) names.insert(names.begin(), "");
    if (IsMissing()) names.push_back(chosen);
    return names;
  }

  // Returns the list as the form shows it. If the catalogue no longer has the chosen name,
  // the name stays in the list, with a note.
  FieldState Show(int control) const {
    ChoiceList choices;
    for (const std::string& name : GetNames()) {
      const bool missing = name == chosen && IsMissing();
      choices.Add(name.empty() ? ZeroText() : missing ? Format(LoadText(NotInstalled), name) : name, name == chosen);
    }
    const bool hasChoice = choices.texts.size() > 1;
    return ShowChoices(control, std::move(choices)).EnabledIf(hasChoice);
  }
};

NameList ListNames(const MemberInput& input, int control) {
  const WMember& member = input.GetMember();
  const WProduct& product = member.data.product;
  NameList list;
  if (control == ProductForm::Material) {
    for (const MaterialEntry* material : ListMaterials(member.data.usage)) list.offered.push_back(material->name);
    list.chosen = product.GetMaterialName();
  } else if (control == ProductForm::Species) {
    if (member.GetMaterial()) list.offered = member.GetMaterial()->GetSpeciesNames();
    list.chosen = product.GetSpeciesName();
    list.mayBeOpen = list.offered.size() > 1 && !(IsCanada() && HasProduct(member, {ProductCode::TessalineLVL}));
  } else {
    list = {ListGrades(input), product.GetGradeName()};
    list.mayBeOpen = list.offered.size() > 1;
  }
  return list;
}

struct ProductCaptions {
  std::string species = LoadText(Species), grade = LoadText(Grade);
};

ProductCaptions GetGlulamCaptions(const MemberInput& input) {
  const WMember& member = input.GetMember();
  ProductCaptions captions{.grade = EditionHas(EditionTrait::LongCaptions) ? "Stress Grade" : LoadText(Combination)};
  if (HasLayups(member) || (HasTrussForm() && !HasEditionProductFlag(member.GetMaterial(), false)))
    captions = {"Species Group", GetLayup(input) == Layup::Combination ? "Combination" : "Stress Class"};
  if (IsPemroseLamMember(member)) captions.species = LoadText(Grade);
  return captions;
}

ProductCaptions GetIJoistCaptions() {
  const CustomerOptions& customer = GetEdition();
  ProductCaptions captions;
  if (!customer.speciesCaption.empty()) captions.species = customer.speciesCaption;
  if (!customer.saysApplication)
    captions.grade = customer.gradeCaption.empty() ? LoadText(Product) : customer.gradeCaption;
  return captions;
}

ProductCaptions GetCaptions(const MemberInput& input) {
  const WMember& member = input.GetMember();
  switch (member.GetMaterialType()) {
    case MaterialType::Glulam: return GetGlulamCaptions(input);
    case MaterialType::IJoist: return GetIJoistCaptions();
    case MaterialType::Steel: return {LoadText(Strength), LoadText(Shape)};
    case MaterialType::CLT:
      if (member.GetMaterial()->edition == static_cast<int>(OXRCustomer::Pemrose))  // the material is Pemrose's own
        return {LoadText(Grade), LoadText(Product)};
      return {};
    default: return {};
  }
}

FieldStates DescribeProduct(const MemberInput& input) {
  using ProductForm::Material;
  const WMember& member = input.GetMember();
  const ProductCaptions captions = GetCaptions(input);
  const bool listsLayups = IsUSA() && !GetEdition().noLayupsOfGlulam && !EditionHas(EditionTrait::NoLayupChoice) &&
                           !HidesGlulamInputs(member);
  const auto showLayup = [&](int control, Layup layup) {
    const bool chosen = std::max(GetLayup(input), Layup::StressClass) == layup;
    return ShowCheck(control, chosen).EnabledIf(CanChooseLayup(member)).ShownIf(listsLayups);
  };
  FieldState material = ListNames(input, Material).Show(Material);
  if (GetEdition().saysApplication) material.caption = LoadText(ProductOptions);
  return {material,
          ListNames(input, ProductForm::Species).Show(ProductForm::Species).WithCaption(captions.species),
          ShowControl(ProductForm::LayupRow).EnabledIf(CanChooseLayup(member)).ShownIf(listsLayups),
          showLayup(ProductForm::StressClass, Layup::StressClass),
          showLayup(ProductForm::Combination, Layup::Combination),
          ListNames(input, ProductForm::Grade).Show(ProductForm::Grade).WithCaption(captions.grade)};
}

// I-joists have default loads of their own. In a new document, replaces the default loads if the material has changed
// to or from I-joists. If the user has entered, changed or deleted any load, or if there are no default loads for the
// new material, all loads stay.
void RenewDefaultLoads(MemberInput& input) {
  if (!input.isNewDocument || !input.defaults || !input.former) return;
  WMember& member = input.GetMember();
  const auto getDefaults = [&](const WMember& each) {
    const WMember* source = input.defaults->GetMember(member.data.usage, WDefaultMembers::GetLoadSet(each));
    return source ? source->GetAllLoads() : WLoadArray();
  };
  const WLoadArray loads = member.GetAllLoads(), usual = getDefaults(member);
  if (WDefaultMembers::GetLoadSet(member) == WDefaultMembers::GetLoadSet(*input.former) || usual.IsEmpty() ||
      loads.GetSize() != getDefaults(*input.former).GetSize() || !std::ranges::all_of(loads, &WLoad::HasDefaultMark))
    return;
  if (member.HasConcentratedLiveLoad()) RemoveConcentratedLoad(input);
  CopyDefaultLoads(*input.content, *input.defaults);
  MatchTributaryWidths(member);
  member.PrepareLoads({.markedOnly = true});
}

Refusal ApplyProduct(MemberInput& input, const FieldEntry& entry) {
  const auto chosen = [&] { return ListNames(input, entry.control).GetNames().at(entry.index); };
  switch (entry.control) {
    case ProductForm::Material:
      ChooseMaterial(input, chosen());
      RenewDefaultLoads(input);
      break;
    case ProductForm::Species: ChooseSpecies(input, chosen()); break;
    case ProductForm::Grade: ChooseGrade(input, chosen()); break;
    case ProductForm::StressClass: ChooseLayup(input, Layup::StressClass); break;
    case ProductForm::Combination: ChooseLayup(input, Layup::Combination); break;
    default: return ReportUnknownControl(entry.control);
  }
  return {};
}

bool HangsAsUnknownSCL(const WMember& member) {
  const auto isHanger = [](const auto& at) { return at->support.type == SupportType::TableHanger; };
  return GetEdition().hangerLibrary && HasMaterial(member, {MaterialType::SCL}) &&
         HasProduct(member, {ProductCode::None}) && std::ranges::any_of(member.data.supportingMembers, isHanger);
}

// Sets the species and the grade with which new members start in some editions.
void StartProduct(MemberInput& input) {
  const auto listedAt = [&](int control, int place) {
    const std::vector<std::string> names = ListNames(input, control).offered;
    return place >= 0 && place < std::ssize(names) ? names[place] : "";
  };
  if (const std::string species = listedAt(ProductForm::Species, GetEdition().defaultSpeciesIndex); !species.empty())
    ChooseSpecies(input, species);
  if (const std::string grade = listedAt(ProductForm::Grade, GetEdition().defaultGradeIndex); !grade.empty())
    ChooseGrade(input, grade);
}

void FollowProduct(MemberInput& input) {
  if (input.HasChanged(MemberChange::NewMember)) StartProduct(input);
  // Stores which list of grades the form shows, since a search takes its grades from this list.
  if (input.HasChanged(MemberChange::Grade) && HasLayups(input.GetMember()))
    input.settings.preferences.GlulamGradeType = static_cast<int>(GetLayup(input));
  if (input.HasChanged(MemberChange::Material) && HangsAsUnknownSCL(input.GetMember()))
    input.Tell(LoadText(UnknownSCL));
}

}  // namespace

const InputSubject ProductInput{DescribeProduct, ApplyProduct, FollowProduct};
