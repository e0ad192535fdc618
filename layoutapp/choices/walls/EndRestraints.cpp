#include "layoutapp/choices/walls/EndRestraints.h"

#include <algorithm>

#include "building/structure/ProjectProducts.h"
#include "building/structure/Restraints.h"
#include "building/walls/WallLimits.h"
#include "common/units/UnitConversion.h"

namespace {

// Adds products to a list of the form: first the building's own products that the user's list
// lacks, then all products of the user's list.
template <class Product>
void AddProducts(std::vector<RestraintEntry>& list, const std::vector<Product>& own, const std::vector<Product>* known,
                 const Product* RestraintEntry::*pointer) {
  const auto find = [](const std::vector<Product>& products, const Product& wanted) {
    return std::ranges::find(products, wanted.name, &Product::name);
  };
  for (const Product& each : own)
    if (!known || find(*known, each) == known->end()) list.push_back({.name = each.name, .id = each.id});
  if (!known) return;
  for (const Product& each : *known) {
    RestraintEntry& entry = list.emplace_back();
    entry.name = each.name;
    if (const auto used = find(own, each); used != own.end())
      entry.id = used->id;
    else
      entry.*pointer = &each;
  }
}

// Returns the text for the default product, with the product's name if it is known.
std::string NameDefault(const HolddownProducts* products, EndRestraint kind) {
  const WHolddown* usual = products && kind == EndRestraint::Holddown ? products->GetDefaultHolddown() : nullptr;
  return usual && !usual->name.empty() ? "Default (" + usual->name + ")" : "Default";
}

}  // namespace

std::vector<RestraintEntry> ListRestraints(const WStructure& structure, const HolddownProducts* products,
                                           EndRestraint kind) {
  std::vector<RestraintEntry> list{{.name = NameDefault(products, kind), .id = DefaultRestraint},
                                   {.name = "None", .id = NoRestraint}};
  if (kind == EndRestraint::Holddown)
    AddProducts(list, structure.holddowns, products ? &products->holddowns : nullptr, &RestraintEntry::holddown);
  else
    AddProducts(list, structure.tiedownComponents, products ? &products->tiedowns : nullptr, &RestraintEntry::tiedown);
  return list;
}

bool IsChosen(const RestraintEntry& entry, const WOpeningSide& side) {
  const bool isOwn = !entry.holddown && !entry.tiedown;
  return isOwn && entry.id == (side.restraint == EndRestraint::Holddown ? side.holddown : side.tiedownComponents);
}

int TakeRestraint(WStructure& structure, const RestraintEntry& entry) {
  if (entry.holddown) return AdoptProduct(structure.holddowns, *entry.holddown);
  if (entry.tiedown) return AdoptProduct(structure.tiedownComponents, *entry.tiedown);
  return entry.id;
}

void SetRestraint(const WStructure& structure, int level, WOpeningSide& side, EndRestraint kind, int id) {
  side.restraint = kind;
  (kind == EndRestraint::Holddown ? side.holddown : side.tiedownComponents) = id;
  side.attachmentCode = GetAttachmentCode(structure, side.holddown, level);
}

void SetRestraintKind(const WStructure& structure, int level, WOpeningSide& side, EndRestraint kind) {
  if (side.restraint != kind) SetRestraint(structure, level, side, kind, DefaultRestraint);
}

int GetMostEndStuds(float pieceLength) {
  const float stud = ToInternalLength(1.5f, Imperial, Scale::Inch);
  return std::clamp(static_cast<int>(pieceLength / 2 / stud), 5, WallLimits::MostEndStuds);
}
