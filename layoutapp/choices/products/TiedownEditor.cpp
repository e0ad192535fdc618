#include "layoutapp/choices/products/TiedownEditor.h"

#include <algorithm>

#include "common/text/UnknownControl.h"
#include "common/units/Tolerances.h"
#include "layoutapp/choices/products/ProductList.h"
#include "platform/data/Recordset.h"

using namespace TiedownForm;

namespace {

namespace Text {
enum : int {
  NameMissing = 20649,
  RodDoesNotFit = 20652,
  PlateNotListed = 20653,
  MadeInvalid = 20654,
  ComponentUsed = 20655,
  ComponentMissing = 20656,
  ValuesMissing = 20657,
  NameTaken = 20658,
  PartIsGone = 20660
};
}

template <class Component>
struct ValueRow {
  float Component::*value;
  QuantityField (*field)() = ProductLimits::Size;
  bool needed = true;
};

// What the editor needs for each kind of component (device, rod or plate): the numbers of its
// controls, and the values that the user enters.
template <class Component>
struct Kind;
template <>
struct Kind<ITakeupDevice> {
  static constexpr int list = Devices, add = AddDevice, remove = DeleteDevice, first = FirstOfDevice, place = 0;
  static constexpr auto component = ProductDatabase::Component::TakeupDevice;
  static constexpr ValueRow<ITakeupDevice> values[] = {
      {&ITakeupDevice::minRodDiameter},
      {&ITakeupDevice::maxRodDiameter},
      {&ITakeupDevice::width, ProductLimits::Size, false},
      {&ITakeupDevice::length, ProductLimits::Size, false},
      {&ITakeupDevice::maxShrinkageCompensation, ProductLimits::Size, false},
      {&ITakeupDevice::allowableLoad, ProductLimits::Strength},
      {&ITakeupDevice::seatingIncrement, ProductLimits::Size, false},
      {&ITakeupDevice::deflection}};
};
template <>
struct Kind<ITiedownRod> {
  static constexpr int list = Rods, add = AddRod, remove = DeleteRod, first = FirstOfRod, place = 1;
  static constexpr auto component = ProductDatabase::Component::Rod;
  static constexpr ValueRow<ITiedownRod> values[] = {{&ITiedownRod::rodDiameter},
                                                     {&ITiedownRod::tensionCapacity, ProductLimits::Strength}};
};
template <>
struct Kind<IBearingPlate> {
  static constexpr int list = Plates, add = AddPlate, remove = DeletePlate, first = FirstOfPlate, place = 2;
  static constexpr auto component = ProductDatabase::Component::BearingPlate;
  static constexpr ValueRow<IBearingPlate> values[] = {{&IBearingPlate::width},
                                                       {&IBearingPlate::length},
                                                       {&IBearingPlate::thickness},
                                                       {&IBearingPlate::holeDiameter},
                                                       {&IBearingPlate::allowableLoadDF, ProductLimits::Strength},
                                                       {&IBearingPlate::allowableLoadSP, ProductLimits::Strength},
                                                       {&IBearingPlate::allowableLoadHF, ProductLimits::Strength},
                                                       {&IBearingPlate::allowableLoadSPF, ProductLimits::Strength}};
};
// The numbers of the controls for the model and the abbreviation of a component.
template <class Component>
constexpr int ModelOf = Kind<Component>::first + ToModel;
template <class Component>
constexpr int AbbreviationOf = Kind<Component>::first + 11;

template <class Component>
bool IsAbout(int control) {
  using K = Kind<Component>;
  const bool value = control >= K::first && control < K::first + 20;
  return value || control == K::list || control == K::add || control == K::remove;
}

template <class Component>
bool IsComplete(const Component& component) {
  const auto& values = Kind<Component>::values;
  return !Trim(component.modelNumber).empty() && std::ranges::all_of(values, [&](const ValueRow<Component>& row) {
    return !row.needed || component.*row.value > 0;
  });
}

bool Fits(const WTiedownComponents& tiedown) {
  const float rod = tiedown.rod.rodDiameter, slack = DefaultTolerance;
  return rod >= tiedown.takeupDevice.minRodDiameter - slack && rod <= tiedown.takeupDevice.maxRodDiameter + slack &&
         rod <= tiedown.bearingPlate.holeDiameter + slack;
}

template <class Component>
const NumberedComponent<Component>* Find(const std::vector<NumberedComponent<Component>>& all, int id) {
  const auto found = std::ranges::find(all, id, &NumberedComponent<Component>::id);
  return found == all.end() || id == UnsavedProduct ? nullptr : &*found;  // an unsaved component can't be used
}

template <class Component>
int FindNumber(const std::vector<NumberedComponent<Component>>& all, const Component& component) {
  for (const auto& each : all)
    if (each.component.modelNumber == component.modelNumber) return each.id;
  return UnsavedProduct;
}

template <class Component>
FieldState ShowModels(int control, const std::vector<NumberedComponent<Component>>& all, int chosen) {
  ChoiceList models;
  for (const auto& each : all)
    if (IsComplete(each.component)) models.Add(each.component.modelNumber, each.id == chosen);
  return ShowChoices(control, std::move(models));
}

template <class Component>
int ChooseModel(const std::vector<NumberedComponent<Component>>& all, const std::string& model, int before) {
  for (const auto& each : all)
    if (each.component.modelNumber == model) return each.id;
  return before;
}

}  // namespace

template <>
std::vector<NumberedComponent<ITakeupDevice>>& TiedownEditor::GetComponents() {
  return products_.takeupDevices;
}
template <>
std::vector<NumberedComponent<ITiedownRod>>& TiedownEditor::GetComponents() {
  return products_.rods;
}
template <>
std::vector<NumberedComponent<IBearingPlate>>& TiedownEditor::GetComponents() {
  return products_.bearingPlates;
}
template <class Component>
const std::vector<NumberedComponent<Component>>& TiedownEditor::GetComponents() const {
  // Calls the version of GetComponents() that isn't const, since it returns the same components.
  return const_cast<TiedownEditor*>(this)->GetComponents<Component>();
}
template <class Component>
int TiedownEditor::GetPlace() const {
  const int last = static_cast<int>(GetComponents<Component>().size()) - 1;
  return std::min(places_[Kind<Component>::place], last);
}

TiedownEditor::TiedownEditor(ProductDatabase& file, HolddownProducts products)
    : file_(file), products_(std::move(products)) {
  Show(products_.defaultTiedown);
}

// Shows the tie-down with this number, or a new one if there is none.
void TiedownEditor::Show(int id) {
  const WTiedownComponents* found = products_.FindTiedown(id);
  shown_ = found ? *found : WTiedownComponents();
  if (!found) shown_.id = UnsavedProduct;
  parts_ = {};
  if (!found) return;
  parts_ = {FindNumber(products_.takeupDevices, shown_.takeupDevice), FindNumber(products_.rods, shown_.rod),
            FindNumber(products_.bearingPlates, shown_.bearingPlate)};
}

HolddownProducts TiedownEditor::GetProducts() const {
  HolddownProducts products = products_;
  const auto dropNew = [](auto& all) {
    std::erase_if(all, [](const auto& each) { return each.id == UnsavedProduct; });
  };
  dropNew(products.takeupDevices);
  dropNew(products.rods);
  dropNew(products.bearingPlates);
  return products;
}

// --- describing the fields of the editor ---

std::string TiedownEditor::GetFault() const {
  if (Trim(shown_.name).empty()) return LoadText(Text::NameMissing);
  // A saved tie-down lacks a component only if the file no longer has that component.
  if (!HasParts()) return LoadText(shown_.id == UnsavedProduct ? Text::ComponentMissing : Text::PartIsGone);
  return Fits(shown_) ? std::string() : LoadText(Text::RodDoesNotFit);
}

std::string TiedownEditor::GetWarning() const {
  if (!std::ranges::all_of(products_.tiedowns, Fits)) return LoadText(Text::MadeInvalid);
  const bool listed = !shown_.takeupDevice.checkCompatibility || products_.IsCompatible(parts_.device, parts_.plate);
  return listed ? std::string() : LoadText(Text::PlateNotListed);
}

FieldStates TiedownEditor::Describe() const {
  const std::string fault = GetFault();
  FieldStates fields{ShowProducts(Tiedowns, products_.tiedowns, shown_),
                     ShowControl(Add).EnabledIf(fault.empty()),
                     ShowControl(Delete).EnabledIf(shown_.id != UnsavedProduct || !products_.tiedowns.empty()),
                     ShowText(Name, shown_.name),
                     ShowText(ShortName, shown_.shortName),
                     ShowIsDefault(Default, shown_.id, products_.defaultTiedown),
                     ShowModels(Device, products_.takeupDevices, parts_.device),
                     ShowModels(Rod, products_.rods, parts_.rod),
                     ShowModels(Plate, products_.bearingPlates, parts_.plate),
                     ShowText(Status, fault.empty() ? GetWarning() : fault)};
  for (FieldStates part :
       {DescribeComponents<ITakeupDevice>(), DescribeComponents<ITiedownRod>(), DescribeComponents<IBearingPlate>()})
    std::ranges::move(part, std::back_inserter(fields));
  return fields;
}

template <class Component>
FieldStates TiedownEditor::DescribeComponents() const {
  using K = Kind<Component>;
  const auto& all = GetComponents<Component>();
  const int place = GetPlace<Component>();
  ChoiceList list;
  for (const auto& each : all) {
    std::string line = each.component.modelNumber;
    for (const auto& row : K::values) line += "\t" + row.field().Write(each.component.*row.value);
    list.Add(line, std::ssize(list.texts) == place);
  }
  const bool any = place >= 0;
  const Component chosen = any ? all[static_cast<size_t>(place)].component : Component();
  const bool allComplete = std::ranges::all_of(all, [](const auto& each) { return IsComplete(each.component); });
  FieldStates fields{ShowChoices(K::list, std::move(list)), ShowControl(K::add).EnabledIf(allComplete),
                     ShowControl(K::remove).EnabledIf(any),
                     ShowText(ModelOf<Component>, chosen.modelNumber).EnabledIf(any),
                     ShowText(AbbreviationOf<Component>, chosen.abbreviation).EnabledIf(any)};
  for (int row = 0; row < static_cast<int>(std::size(K::values)); ++row)
    fields.push_back(ShowQuantity(K::first + row, K::values[row].field(), chosen.*K::values[row].value).EnabledIf(any));
  if constexpr (std::is_same_v<Component, ITakeupDevice>)
    fields.push_back(ShowCheck(ChecksPlates, chosen.checkCompatibility).EnabledIf(any));
  return fields;
}

// --- taking what the user enters, and adding and deleting products ---

Refusal TiedownEditor::Apply(const FieldEntry& entry) {
  const HolddownProducts before = products_;
  const WTiedownComponents shown = shown_;
  const Parts parts = parts_;
  Refusal refusal;
  try {
    refusal = IsAbout<ITakeupDevice>(entry.control)   ? ApplyToComponent<ITakeupDevice>(entry)
              : IsAbout<ITiedownRod>(entry.control)   ? ApplyToComponent<ITiedownRod>(entry)
              : IsAbout<IBearingPlate>(entry.control) ? ApplyToComponent<IBearingPlate>(entry)
                                                      : ApplyToTiedown(entry);
  } catch (const SuiteError& error) {
    refusal = file_.Explain(error);
  }
  if (refusal) {
    products_ = before;
    shown_ = shown;
    parts_ = parts;
  }
  return refusal;
}

Refusal TiedownEditor::ApplyToTiedown(const FieldEntry& entry) {
  switch (entry.control) {
    case Tiedowns:
      if (entry.index < 0 || entry.index >= std::ssize(products_.tiedowns)) return {};
      if (const std::string fault = GetFault(); !fault.empty())
        return HasParts() ? fault : LoadText(Text::ComponentMissing);
      Show(products_.tiedowns[static_cast<size_t>(entry.index)].id);
      return {};
    case Add: Show(UnsavedProduct); return {};
    case Delete: return DeleteTiedown();
    case Default:
      file_.SetDefaultTiedown(shown_.id);
      products_.defaultTiedown = shown_.id;
      return {};
    case Name: {
      const auto getName = [](const WTiedownComponents& tiedown) { return tiedown.name; };
      if (const Refusal refusal =
              TakeProductName(entry, products_.tiedowns, shown_.id, getName, Text::NameTaken, shown_.name))
        return refusal;
      break;
    }
    case ShortName:
      if (const Refusal refusal = TakeText(entry, shown_.shortName, 20)) return refusal;
      break;
    case Device: parts_.device = ChooseModel(products_.takeupDevices, entry.text, parts_.device); break;
    case Rod: parts_.rod = ChooseModel(products_.rods, entry.text, parts_.rod); break;
    case Plate: parts_.plate = ChooseModel(products_.bearingPlates, entry.text, parts_.plate); break;
    default: return ReportUnknownControl(entry.control);
  }
  TakeParts();
  return {};
}

// Updates the shown tie-down from its components, and saves it once they fit together.
void TiedownEditor::TakeParts() {
  if (const auto* device = Find(products_.takeupDevices, parts_.device)) shown_.takeupDevice = device->component;
  if (const auto* rod = Find(products_.rods, parts_.rod)) shown_.rod = rod->component;
  if (const auto* plate = Find(products_.bearingPlates, parts_.plate)) shown_.bearingPlate = plate->component;
  if (GetFault().empty()) Write();
}

void TiedownEditor::Write() {
  const bool isNew = shown_.id == UnsavedProduct;
  shown_.id = file_.Save(shown_, parts_.device, parts_.rod, parts_.plate);
  KeepProduct(products_.tiedowns, shown_, isNew);
  // The first tie-down becomes the default.
  if (!products_.FindTiedown(products_.defaultTiedown)) products_.defaultTiedown = shown_.id;
}

// Deletes the shown tie-down. The next one is shown, and becomes the default if the deleted one was.
Refusal TiedownEditor::DeleteTiedown() {
  if (shown_.id == UnsavedProduct) {
    Show(products_.defaultTiedown);
    return {};
  }
  const bool isDefault = shown_.id == products_.defaultTiedown;
  std::vector<WTiedownComponents> left = products_.tiedowns;
  const int id = RemoveProduct(left, shown_.id);
  if (!MayDelete(shown_, isDefault, left, id)) return "";
  file_.DeleteTiedown(shown_.id);
  products_.tiedowns = std::move(left);
  if (isDefault && id != UnsavedProduct) file_.SetDefaultTiedown(id);
  if (isDefault) products_.defaultTiedown = id;
  Show(id);
  return {};
}

template <class Component>
bool TiedownEditor::IsUsed(int id) const {
  const auto* component = Find(GetComponents<Component>(), id);
  const auto hasIt = [&](const WTiedownComponents& tiedown) {
    const std::string& model = component->component.modelNumber;
    if constexpr (std::is_same_v<Component, ITakeupDevice>) return tiedown.takeupDevice.modelNumber == model;
    if constexpr (std::is_same_v<Component, ITiedownRod>) return tiedown.rod.modelNumber == model;
    return tiedown.bearingPlate.modelNumber == model;
  };
  return component && (hasIt(shown_) || std::ranges::any_of(products_.tiedowns, hasIt));
}

template <class Component>
Refusal TiedownEditor::ApplyToComponent(const FieldEntry& entry) {
  using K = Kind<Component>;
  auto& all = GetComponents<Component>();
  int& place = places_[K::place];
  if (entry.control == K::list) {
    place = entry.index;
    return {};
  }
  if (entry.control == K::add) {
    place = static_cast<int>(all.size());
    all.push_back({.id = UnsavedProduct});
    return {};
  }
  place = GetPlace<Component>();
  if (place < 0) return {};
  NumberedComponent<Component>& own = all[static_cast<size_t>(place)];
  if (entry.control == K::remove) {
    if (own.id != UnsavedProduct && IsUsed<Component>(own.id)) return LoadText(Text::ComponentUsed);
    if (own.id != UnsavedProduct) {
      if (!MayDelete(own.component.modelNumber)) return "";
      file_.DeleteComponent(K::component, own.id);
    }
    all.erase(all.begin() + place);
    place = std::max(place - 1, 0);
    return {};
  }
  const Component before = own.component;
  Refusal refusal;
  if (entry.control == ModelOf<Component>) {
    const auto getModel = [](const auto& each) { return each.component.modelNumber; };
    refusal = TakeProductName(entry, all, own.id, getModel, Text::NameTaken, own.component.modelNumber);
  } else if (entry.control == AbbreviationOf<Component>) {
    refusal = TakeText(entry, own.component.abbreviation, 20);
  } else if (entry.control == ChecksPlates) {
    if constexpr (std::is_same_v<Component, ITakeupDevice>) own.component.checkCompatibility = entry.checked;
  } else if (entry.control - K::first < static_cast<int>(std::size(K::values))) {
    const ValueRow<Component>& row = K::values[entry.control - K::first];
    refusal = TakeQuantity(entry, row.field(), own.component.*row.value);
  } else {
    return ReportUnknownControl(entry.control);
  }
  if (refusal) return refusal;
  // A new component may lack values for a while, but a saved one has to keep all values.
  if (!IsComplete(own.component)) return own.id == UnsavedProduct ? Refusal() : LoadText(Text::ValuesMissing);
  for (WTiedownComponents& tiedown : products_.tiedowns) {
    const auto follow = [&](Component& part) {
      if (part.modelNumber == before.modelNumber && !before.modelNumber.empty()) part = own.component;
    };
    if constexpr (std::is_same_v<Component, ITakeupDevice>) follow(tiedown.takeupDevice);
    if constexpr (std::is_same_v<Component, ITiedownRod>) follow(tiedown.rod);
    if constexpr (std::is_same_v<Component, IBearingPlate>) follow(tiedown.bearingPlate);
  }
  own.id = file_.Save(own);
  TakeParts();
  return {};
}
