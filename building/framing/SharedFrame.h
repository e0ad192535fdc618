#pragma once
// Several framed planes edited together: what they have in common. A value is empty where they differ, and what the
// user sets goes back to each of them.
#include <optional>

#include "building/framing/WFrame.h"

template <class T>
using Shared = std::optional<T>;

struct SharedSide {
  Shared<SheathingMaterial> material;
  Shared<float> thickness, underlayThickness;
  Shared<int> spanRating, plies, legacyPanelMark, panelMark;
  Shared<SheathingOrientation> orientation;
  Shared<bool> variant;
  Shared<FastenerKind> fastener;
  Shared<bool> alternateDiameters, blocked;
  Shared<int> fastenerSize;
  Shared<float> customDiameter, customLength, edgeSpacing, fieldSpacing;

  // Visits each shared value beside the one of a side.
  template <class Self, class Side, class Visit>
  static void Pairs(Self& shared, Side& side, Visit&& visit) {
    visit(shared.material, side.sheathing.material);
    visit(shared.thickness, side.sheathing.thickness);
    visit(shared.underlayThickness, side.sheathing.underlayThickness);
    visit(shared.spanRating, side.sheathing.spanRating);
    visit(shared.plies, side.sheathing.plies);
    visit(shared.legacyPanelMark, side.sheathing.legacyPanelMark);
    visit(shared.panelMark, side.sheathing.panelMark);
    visit(shared.orientation, side.sheathing.orientation);
    visit(shared.variant, side.sheathing.variant);
    visit(shared.fastener, side.fastening.kind);
    visit(shared.alternateDiameters, side.fastening.alternateDiameters);
    visit(shared.blocked, side.fastening.blocked);
    visit(shared.fastenerSize, side.fastening.size);
    visit(shared.customDiameter, side.fastening.customDiameter);
    visit(shared.customLength, side.fastening.customLength);
    visit(shared.edgeSpacing, side.fastening.edgeSpacing);
    visit(shared.fieldSpacing, side.fastening.fieldSpacing);
  }
};

// For every record with such a list of Pairs.
template <class SharedRecord, class Record>
void TakeShared(SharedRecord& shared, const Record& first) {
  SharedRecord::Pairs(shared, first, [](auto& common, const auto& value) { common = value; });
}
template <class SharedRecord, class Record>
void KeepShared(SharedRecord& shared, const Record& other) {
  SharedRecord::Pairs(shared, other, [](auto& common, const auto& value) {
    if constexpr (std::is_same_v<std::remove_cvref_t<decltype(value)>, float>) {
      if (common && !AreEqual(*common, value)) common.reset();
    } else {
      if (common && *common != value) common.reset();
    }
  });
}
template <class SharedRecord, class Record>
void ApplyShared(const SharedRecord& shared, Record& record) {
  SharedRecord::Pairs(shared, record, [](const auto& common, auto& value) {
    if (common) value = *common;
  });
}

struct SharedFrame {
  explicit SharedFrame(const WFrame& first);
  void Keep(const WFrame& other);
  void ApplyTo(WFrame& frame) const;

  std::optional<CommonProperties> member;  // what stands for the framing; none without such a member
  Shared<WFrameInterior> interior;
  Shared<float> spacing;
  std::array<SharedSide, 2> sides;

  template <class Self, class Frame, class Visit>
  static void Pairs(Self& shared, Frame& frame, Visit&& visit) {
    visit(shared.interior, frame.interior);
    visit(shared.spacing, frame.spacing);
  }
};
