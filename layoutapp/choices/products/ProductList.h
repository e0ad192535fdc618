#pragma once
// What the editors of hold-downs and tie-downs share: a list of products, of which one is shown. A new
// product joins the list when it is complete.
#include <algorithm>
#include <vector>

#include "building/anchorage/ProductLimits.h"
#include "common/text/FieldState.h"
#include "common/units/FieldLimits.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

inline constexpr int UnsavedProduct = -1;

template <class Product>
FieldState ShowProducts(int control, const std::vector<Product>& all, const Product& shown) {
  ChoiceList names;
  for (const Product& each : all) names.Add(each.name, each.id == shown.id);
  if (shown.id == UnsavedProduct) names.Add(shown.name.empty() ? "(new)" : shown.name, true);
  return ShowChoices(control, std::move(names));
}

inline FieldState ShowIsDefault(int control, int shown, int usual) {
  return ShowCheck(control, shown != UnsavedProduct && shown == usual)
      .EnabledIf(shown != UnsavedProduct && shown != usual);
}

// Takes the name of a product, and refuses a name that another product has. `taken`:
// the number of the text for that refusal.
template <class Product, class GetName>
Refusal TakeProductName(const FieldEntry& entry, const std::vector<Product>& all, int id, GetName getName, int taken,
                        std::string& name) {
  constexpr int missing = 20649, mostCharacters = 60;
  const std::string entered = Trim(entry.text);
  if (entered.empty()) return LoadText(missing);
  for (const Product& other : all)
    if (other.id != id && EqualNoCase(getName(other), entered)) return Format(LoadText(taken), getName(other));
  return TakeText({.text = entered}, name, mostCharacters);
}

template <class Product>
void KeepProduct(std::vector<Product>& all, const Product& product, bool isNew) {
  if (isNew)
    all.push_back(product);
  else
    *std::ranges::find(all, product.id, &Product::id) = product;
}

// Removes a product and returns the number of the next one, which will be shown in its place.
template <class Product>
int RemoveProduct(std::vector<Product>& all, int id) {
  const auto next = all.erase(std::ranges::find(all, id, &Product::id));
  return all.empty() ? UnsavedProduct : next == all.end() ? all.front().id : next->id;
}

// Asks the user before something is deleted: it is removed from the file at once, and can't be restored.
inline bool MayDelete(const std::string& name) {
  constexpr int deletes = 20673;
  return AskUser({Format(LoadText(deletes), name), Severity::Question, Buttons::YesNo}) == Answer::Yes;
}

// Asks the user before a product is deleted. If it is the default product, the question names the next default: walls
// and openings with the default will change to that product, which may have another strength.
template <class Product>
bool MayDelete(const Product& product, bool isDefault, const std::vector<Product>& left, int next) {
  constexpr int defaultGoes = 20661;
  const auto successor = std::ranges::find(left, next, &Product::id);
  if (!isDefault || successor == left.end()) return MayDelete(product.name);
  return AskUser({Format(LoadText(defaultGoes), product.name, successor->name), Severity::Question, Buttons::YesNo}) ==
         Answer::Yes;
}
