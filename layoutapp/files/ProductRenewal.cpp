#include "layoutapp/files/ProductRenewal.h"

#include <algorithm>

#include "common/edition/LayoutFeatures.h"
#include "common/text/NameList.h"
#include "layoutapp/files/ProductFields.h"
#include "platform/core/Text.h"

namespace {

// Writes the values of a product as text, except numbers of other products. Values that were converted to
// other units and back give the same text.
struct ToText {
  std::string& text;
  void operator()(const char*, const std::string& value) { text += value + "\n"; }
  void operator()(const char*, float value) { text += Format("%.5g\n", value); }
  void operator()(const char*, int value) { text += Format("%d\n", value); }
};

std::string Describe(const WHolddown& holddown) {
  std::string text = GetAnchorText(holddown.anchor) + "\n";
  Columns(holddown, ToText{text});
  for (const WHolddownDisplacement& row : holddown.displacements) Columns(row, ToText{text});
  return text;
}
template <class Component>
std::string Describe(const NumberedComponent<Component>& component) {
  std::string text;
  Columns(component.component, ToText{text});
  return text;
}
// Writes a tie-down as text, with only the names of its components: the values
// of the components are compared separately.
std::string Describe(const WTiedownComponents& tiedown) {
  std::string text;
  for (const std::string& each : {tiedown.name, tiedown.shortName, tiedown.takeupDevice.modelNumber,
                                  tiedown.rod.modelNumber, tiedown.bearingPlate.modelNumber})
    text += each + "\n";
  return text;
}

const std::string& GetName(const WOverturningRestraint& product) {
  return product.name;
}
template <class Component>
const std::string& GetName(const NumberedComponent<Component>& component) {
  return component.component.modelNumber;
}

template <class Product>
const Product* FindSame(const std::vector<Product>& products, const Product& wanted) {
  const auto found =
      std::ranges::find_if(products, [&](const Product& each) { return EqualNoCase(GetName(each), GetName(wanted)); });
  return found == products.end() ? nullptr : &*found;
}

template <class Product>
bool IsSame(const Product* a, const Product& b) {
  return a && Describe(*a) == Describe(b);
}

void Add(std::string& names, const std::string& name) {
  AppendToList(names, name);
}

template <class Product>
void Compare(const std::vector<Product>& mine, const std::vector<Product>& before, const std::vector<Product>& now,
             ProductChanges<Product>& changes, RenewedNames& names) {
  constexpr int unsaved = -1;
  for (const Product& product : now) {
    const Product *own = FindSame(mine, product), *old = FindSame(before, product);
    // Skips products that the user already has with the same values, or has deleted.
    if (own ? IsSame(own, product) : old != nullptr) continue;
    if (!own || IsSame(old, *own)) {
      changes.write.push_back(product);
      changes.write.back().id = own ? own->id : unsaved;
      if (own) Add(names.corrected, GetName(product));
    } else if (!IsSame(old, product)) {
      Add(names.kept, GetName(product));
    }
  }
  for (const Product& old : before) {
    const Product* own = FindSame(mine, old);
    if (!IsSame(own, old) || FindSame(now, old)) continue;
    changes.withdraw.push_back(own->id);
    Add(names.withdrawn, GetName(old));
  }
}

std::string Describe(const HolddownProducts& products) {
  std::string text;
  const auto add = [&](const auto& list) {
    for (const auto& each : list) text += Describe(each);
    text += "\n";
  };
  add(products.holddowns);
  add(products.tiedowns);
  add(products.takeupDevices);
  add(products.rods);
  add(products.bearingPlates);
  for (const auto& [device, plate] : products.compatible) text += Format("%d %d\n", device, plate);
  return text;
}

}  // namespace

ProductRenewal FindRenewal(const HolddownProducts& mine, const HolddownProducts& before, const HolddownProducts& now) {
  ProductRenewal found;
  RenewedNames unseen;  // names of tie-downs that aren't reported, since the program offers no tie-downs
  RenewedNames& ofTiedowns = GetLayoutFeatures().tiedowns ? found.names : unseen;
  Compare(mine.holddowns, before.holddowns, now.holddowns, found.holddowns, found.names);
  Compare(mine.tiedowns, before.tiedowns, now.tiedowns, found.tiedowns, ofTiedowns);
  Compare(mine.takeupDevices, before.takeupDevices, now.takeupDevices, found.takeupDevices, ofTiedowns);
  Compare(mine.rods, before.rods, now.rods, found.rods, ofTiedowns);
  Compare(mine.bearingPlates, before.bearingPlates, now.bearingPlates, found.bearingPlates, ofTiedowns);
  return found;
}

bool AreAlike(const HolddownProducts& a, const HolddownProducts& b) {
  return Describe(a) == Describe(b);
}
