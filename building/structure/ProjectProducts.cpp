#include "building/structure/ProjectProducts.h"

#include <algorithm>

#include "building/anchorage/HolddownProducts.h"
#include "building/structure/Restraints.h"
#include "common/text/NameList.h"
#include "platform/core/Archive.h"
#include "platform/core/Text.h"

namespace {

template <class T>
int Adopt(std::vector<T>& products, const T& product) {
  if (const auto known = std::ranges::find(products, product.name, &T::name); known != products.end()) return known->id;
  const bool taken = std::ranges::count(products, product.id, &T::id) > 0;
  const int id = taken ? std::ranges::max(products, {}, &T::id).id + 1 : product.id;
  products.push_back(product);
  products.back().id = id;
  return id;
}

// Returns the data of a product as a file stores them, without its number.
template <class T>
std::vector<uint8_t> GetData(T product) {
  std::vector<uint8_t> data;
  CArchive archive(data);
  product.id = 0;
  product.Serialize(archive);
  return data;
}
bool HaveSameData(const WHolddown& a, const WHolddown& b) {
  return a.alwaysAtCapacity == b.alwaysAtCapacity && GetData(a) == GetData(b);
}
bool HaveSameData(const WTiedownComponents& a, const WTiedownComponents& b) {
  return GetData(a) == GetData(b);
}

template <class T>
const T* FindByName(const std::vector<T>& products, const std::string& name) {
  const auto found = std::ranges::find(products, name, &T::name);
  return found == products.end() ? nullptr : &*found;
}

template <class T, class Test>
void AddDiffering(const std::vector<T>& products, const std::vector<T>& catalogue, std::string& names, Test&& counts) {
  for (const T& product : products) {
    const T* standard = FindByName(catalogue, product.name);
    if (standard && counts(product) && !HaveSameData(product, *standard)) AppendName(names, product.name);
  }
}

// Returns a name in a form that is the same for all names that look alike to a reader. Upper and lower case, soft
// hyphens, and the number and kind of blanks make no difference.
std::string GetNameAsSeen(const std::string& name) {
  std::string seen;
  for (const std::string& word : Split(ReplaceAll(ReplaceAll(name, "\u00A0", " "), "\u00AD", ""), ' '))
    if (!word.empty()) seen += (seen.empty() ? "" : " ") + word;
  return ToLower(seen);
}

template <class T, class Test>
void AddForeign(const std::vector<T>& products, const std::vector<T>& catalogue, ForeignProducts& names,
                Test&& counts) {
  for (const T& product : products) {
    if (!counts(product)) continue;
    bool isListed = false, isSame = false;
    for (const T& standard : catalogue) {
      if (GetNameAsSeen(standard.name) != GetNameAsSeen(product.name)) continue;
      isListed = true;
      T renamed = standard;
      renamed.name = product.name;
      isSame |= HaveSameData(product, renamed);
    }
    if (!isSame) AppendName(isListed ? names.differing : names.unlisted, product.name);
  }
}

template <class T, class Test>
void TakeData(std::vector<T>& products, const std::vector<T>& catalogue, Test&& mayChange) {
  for (T& product : products) {
    const T* standard = FindByName(catalogue, product.name);
    if (!standard || !mayChange(product)) continue;
    const int id = product.id;
    product = *standard;
    product.id = id;
  }
}

template <class T>
void PutFirst(std::vector<T>& products, const T& product) {
  const auto copy = std::ranges::find(products, Adopt(products, product), &T::id);
  std::rotate(products.begin(), copy, copy + 1);
}

template <class Test>
bool HasSide(const WStructure& structure, const Test& isSo) {
  return std::ranges::any_of(structure.walls, [&](const WShearWall* wall) {
    return std::ranges::any_of(wall->ends, isSo) || std::ranges::any_of(wall->openings, [&](const WOpening& opening) {
             return std::ranges::any_of(opening.sides, isSo);
           });
  });
}
bool IsChosen(const WStructure& structure, const WHolddown& holddown) {
  return HasSide(structure, [&](const WOpeningSide& side) { return side.holddown == holddown.id; });
}
// True if a wall or opening uses this hold-down, either by its number or as the default.
bool IsInUse(const WStructure& structure, const WHolddown& holddown) {
  return HasSide(structure, [&](const WOpeningSide& side) {
    return side.restraint == EndRestraint::Holddown && FindHolddown(structure, side.holddown) == &holddown;
  });
}
bool IsChosen(const WStructure& structure, const WTiedownComponents& tiedown) {
  return HasSide(structure, [&](const WOpeningSide& side) {
    return side.restraint == EndRestraint::Tiedown &&
           FindTiedownComponents(structure, side.tiedownComponents) == &tiedown;
  });
}

template <class T>
std::string FindFormerDefault(const WStructure& structure, const std::vector<T>& products, const T& usual) {
  if (products.empty()) return {};
  const T& former = products.front();
  const bool stays = IsChosen(structure, former) || HaveSameData(former, usual);
  return former.name == usual.name && stays ? std::string() : ShowName(former.name);
}

// Changes the hold-down products, and adjusts how they are attached. A hold-down that now has an anchor bolt
// goes through the floor to a second one below, as if the user had just chosen it. A hold-down that no
// longer has one doesn't go through any more.
template <class Change>
void ChangeHolddowns(WStructure& structure, Change&& change) {
  struct Held {
    WOpeningSide* side;
    int level, code;
  };
  std::vector<Held> held;
  for (WShearWall* wall : structure.walls) {
    const auto add = [&](WOpeningSide& side) {
      held.push_back({&side, wall->level, GetAttachmentCode(structure, side.holddown, wall->level)});
    };
    std::ranges::for_each(wall->ends, add);
    for (WOpening& opening : wall->openings) std::ranges::for_each(opening.sides, add);
  }
  change();
  for (const auto& [side, level, former] : held)
    if (const int code = GetAttachmentCode(structure, side->holddown, level); code != former)
      side->attachmentCode = code;
}

// Applies edits of the catalogue to the building's products. Names have to stay unique: a product keeps its
// old name if another one has the new name.
template <class T>
void Follow(std::vector<T>& products, const std::vector<T>& before, const std::vector<T>& edited) {
  std::vector<std::string> own;
  for (const T& product : products) own.push_back(product.name);
  for (T& product : products) {
    const T* old = FindByName(before, product.name);
    // Look for the product by its number, since the user may have renamed it in the catalogue.
    const auto now = std::ranges::find(edited, old ? old->id : NoRestraint, &T::id);
    if (!old || now == edited.end() || !HaveSameData(product, *old)) continue;
    const int id = product.id;
    product = *now;
    product.id = id;
  }
  const auto isTaken = [&](size_t i) {
    return products[i].name != own[i] && std::ranges::count(products, products[i].name, &T::name) > 1;
  };
  for (size_t i = 0; i < own.size();) {
    if (isTaken(i))
      products[i].name = own[i], i = 0;  // start again: another product may have taken this name
    else
      ++i;
  }
}

}  // namespace

int AdoptProduct(std::vector<WHolddown>& products, const WHolddown& product) {
  return Adopt(products, product);
}
int AdoptProduct(std::vector<WTiedownComponents>& products, const WTiedownComponents& product) {
  return Adopt(products, product);
}

void AdoptDefault(WStructure& structure, const WHolddown& usual) {
  ChangeHolddowns(structure, [&] { PutFirst(structure.holddowns, usual); });
}
void AdoptDefault(WStructure& structure, const WTiedownComponents& usual) {
  PutFirst(structure.tiedownComponents, usual);
}

std::string FindOtherDefault(const WStructure& structure, const WHolddown& usual) {
  const bool inUse = HasSide(structure, [](const WOpeningSide& side) {
    return side.restraint == EndRestraint::Holddown && side.holddown == DefaultRestraint;
  });
  return inUse ? FindFormerDefault(structure, structure.holddowns, usual) : std::string();
}
std::string FindOtherDefault(const WStructure& structure, const WTiedownComponents& usual) {
  const bool inUse = HasSide(structure, [](const WOpeningSide& side) {
    return side.restraint == EndRestraint::Tiedown && side.tiedownComponents == DefaultRestraint;
  });
  return inUse ? FindFormerDefault(structure, structure.tiedownComponents, usual) : std::string();
}

std::string FindDifferingProducts(const WStructure& structure, const HolddownProducts& catalogue) {
  std::string names;
  AddDiffering(structure.holddowns, catalogue.holddowns, names,
               [&](const WHolddown& product) { return IsInUse(structure, product); });
  AddDiffering(structure.tiedownComponents, catalogue.tiedowns, names,
               [&](const WTiedownComponents& product) { return IsChosen(structure, product); });
  return names;
}

ForeignProducts FindForeignProducts(const WStructure& structure, const HolddownProducts& catalogue) {
  ForeignProducts names;
  AddForeign(structure.holddowns, catalogue.holddowns, names,
             [&](const WHolddown& product) { return IsInUse(structure, product); });
  AddForeign(structure.tiedownComponents, catalogue.tiedowns, names,
             [&](const WTiedownComponents& product) { return IsChosen(structure, product); });
  return names;
}

void TakeCatalogueData(WStructure& structure, const HolddownProducts& catalogue, FollowingProducts which) {
  const auto mayChange = [&](const auto& product) {
    return which == FollowingProducts::All || !IsChosen(structure, product);
  };
  ChangeHolddowns(structure, [&] { TakeData(structure.holddowns, catalogue.holddowns, mayChange); });
  TakeData(structure.tiedownComponents, catalogue.tiedowns, mayChange);
}

void FollowCatalogue(WStructure& structure, const HolddownProducts& before, const HolddownProducts& edited) {
  ChangeHolddowns(structure, [&] { Follow(structure.holddowns, before.holddowns, edited.holddowns); });
  Follow(structure.tiedownComponents, before.tiedowns, edited.tiedowns);
}
