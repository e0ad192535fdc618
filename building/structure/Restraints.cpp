#include "building/structure/Restraints.h"

#include <algorithm>

namespace {

// Returns the product with this number. The first product of a building is its default.
template <class Product>
const Product* FindById(const std::vector<Product>& products, int id) {
  if (id == DefaultRestraint && !products.empty()) return &products.front();
  const auto found = std::find_if(products.begin(), products.end(), [&](const Product& each) { return each.id == id; });
  return id == NoRestraint || found == products.end() ? nullptr : &*found;
}

void ForEverySide(WStructure& structure, const std::function<void(const WShearWall&, WOpeningSide&)>& change) {
  for (WShearWall* wall : structure.walls) {
    for (WOpeningSide& end : wall->ends) change(*wall, end);
    for (WOpening& opening : wall->openings) {
      for (WOpeningSide& side : opening.sides) change(*wall, side);
    }
  }
}

}  // namespace

const WHolddown* FindHolddown(const WStructure& structure, int id) {
  return FindById(structure.holddowns, id);
}
const WTiedownComponents* FindTiedownComponents(const WStructure& structure, int id) {
  return FindById(structure.tiedownComponents, id);
}

std::function<bool(int)> KnowsAnchorBolts(const WStructure& structure) {
  return [&structure](int id) {
    const WHolddown* holddown = FindHolddown(structure, id);
    return holddown && holddown->anchor == HolddownAnchor::Bolt;
  };
}

int GetAttachmentCode(const WStructure& structure, int holddown, int level) {
  return level > 1 && KnowsAnchorBolts(structure)(holddown) ? 2 : 1;
}

void FitRestraintsToLevel(const WStructure& structure, WShearWall& wall) {
  const auto fit = [&](WOpeningSide& side) {
    side.attachmentCode = std::max(side.attachmentCode, GetAttachmentCode(structure, side.holddown, wall.level));
    side.tiedown.bottomExtension = WTiedownConfiguration(wall.level).bottomExtension;
  };
  std::ranges::for_each(wall.ends, fit);
  for (WOpening& opening : wall.openings) std::ranges::for_each(opening.sides, fit);
}

void ReplaceHolddown(WStructure& structure, int id, int other) {
  ForEverySide(structure, [&](const WShearWall&, WOpeningSide& side) {
    if (side.holddown == id) side.holddown = other;
  });
}

void ReplaceTiedownComponents(WStructure& structure, int id, int other) {
  ForEverySide(structure, [&](const WShearWall&, WOpeningSide& side) {
    if (side.tiedownComponents == id) side.tiedownComponents = other;
  });
}

void SettleRestraints(WStructure& structure, bool keepsNone) {
  ForEverySide(structure, [&](const WShearWall& wall, WOpeningSide& side) {
    const auto mayBe = [&](int id, bool used) {
      return id == NoRestraint && (keepsNone || wall.IsProprietary() || !used);
    };
    if (!FindHolddown(structure, side.holddown) && !mayBe(side.holddown, true)) side.holddown = DefaultRestraint;
    const bool tied = side.restraint == EndRestraint::Tiedown;
    if (!FindTiedownComponents(structure, side.tiedownComponents) && !mayBe(side.tiedownComponents, tied))
      side.tiedownComponents = DefaultRestraint;
  });
}
