#pragma once
#include <array>

#include "common/loads/LoadCodes.h"
#include "platform/core/Object.h"

class CArchive;

// What each of these fields holds when several walls are edited together and differ there.
namespace Mixed {
inline constexpr int Code = -1, FastenerSize = -2;
inline constexpr float Length = -1;
}  // namespace Mixed

// The fastening of a sheathed side. Lengths in the country's unit: inches or millimetres.
struct INailing {
  static constexpr int PowerDriven = 5;

  int kind = -1;  // row of the fastener kinds
  int alternateDiameters = 0;
  int size = -2;             // US: pennyweight; Canada: index of the length; 0 unknown, -2 unset
  float customDiameter = 0;  // of power-driven nails, and without a size
  float customLength = 0;
  bool blocked = false;                  // panel edges
  std::array<float, 2> spacing{-1, -1};  // edges and field; 0: the design chooses it

  static const CRuntimeClass& Class();  // its schema stands at the head of documents
  void Serialize(CArchive& archive);
  bool operator==(const INailing& other) const;
  void KeepCommonValues(const INailing& other);  // what differs becomes Mixed
  void ApplySetValues(const INailing& common);   // takes what is not Mixed
  bool IsComplete() const;
};

// With what the wall design chose where the user left it open.
struct ISideNailing : INailing {
  std::array<float, 2> designValues{};
  float withdrawalCapacity = 0;
  int designedSize = 0;
  std::array<float, 2> designedSpacing{};

  ISideNailing() = default;
  ISideNailing(int wallKind, int side, bool powerDriven);  // of a new wall; `powerDriven`: O86 of 2014 and later
  bool IsSameDesignedNailing(const ISideNailing& other) const;
};

enum class SheathingClass : int { None = 0, WoodPanel = 1, Fibreboard = 2, Gypsum = 3, Lumber = 4 };

struct ISheathing {
  static constexpr int NoSheathing = -2;

  int material = -1;  // row of the country's materials, -1 unset
  float thickness = -1;
  float underlayThickness = 0;  // a layer between sheathing and framing
  int spanRating = -1;          // US
  int orientation = -1;
  int legacyPanelMark = -1;  // Canada
  int plies = 1;             // row: 0 none, else 3 and more
  int variant = 0;           // US: OSB, staggered lath
  int panelMark = -1;        // Canada: OSB grade mark

  static const CRuntimeClass& Class();
  void Serialize(CArchive& archive);
  bool operator==(const ISheathing& other) const;
  SheathingClass GetDesignClass() const;
  bool IsPlaster() const;
};

// One side of a framed plane.
struct ISheathingSide {
  ISheathing sheathing;
  ISideNailing fastening;
  std::array<std::array<float, 2>, 2> designTable{};
  std::array<float, 2> constructionPair{};
  float factor = 1;
  std::array<float, 2> factorPair{1, 1};

  ISheathingSide() = default;
  ISheathingSide(int wallKind, int side, bool powerDriven);  // of a new wall
  bool operator==(const ISheathingSide& other) const {
    return fastening == other.fastening && sheathing == other.sheathing;
  }
  bool IsSameConstruction(const ISheathingSide& other) const;
  void KeepCommonValues(const ISheathingSide& other);
  void ApplySetValues(const ISheathingSide& common);
  bool IsComplete() const;
  bool HasSheathing() const { return sheathing.material != ISheathing::NoSheathing; }
  bool IsBlockedWoodPanel() const;
};
using SheathingSide = ISheathingSide;
