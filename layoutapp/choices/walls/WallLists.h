#pragma once
// What the lists of the wall form offer.
#include <algorithm>
#include <functional>
#include <string>
#include <vector>

#include "layoutapp/choices/walls/WallInput.h"
#include "layoutapp/choices/walls/WallRules.h"

// An entry of a list: which walls have it, and how one gets it.
struct WallOption {
  std::string text;
  std::function<bool(const WShearWall&)> isChosen;
  std::function<void(WShearWall&)> choose;
};

// The walls that the form shows. The first one is the reference: lists offer what goes with it.
struct ShownWalls {
  std::vector<const WShearWall*> walls;
  std::vector<int> sides;  // those that an entry concerns

  ShownWalls(const LayoutInput& input, const WallFormChoices& choices);
  explicit operator bool() const { return !walls.empty(); }
  const WShearWall& First() const { return *walls.front(); }
  const SheathingSide& Side() const { return First().sides[sides.front()]; }
  bool All(const std::function<bool(const WShearWall&)>& test) const {
    return std::ranges::all_of(walls, [&](const WShearWall* wall) { return test(*wall); });
  }
  bool Any(const std::function<bool(const WShearWall&)>& test) const {
    return std::ranges::any_of(walls, [&](const WShearWall* wall) { return test(*wall); });
  }
  // All of them have the same there.
  template <class Get>
  bool Share(Get get) const {
    return All([&](const WShearWall& wall) { return get(wall) == get(First()); });
  }
};

// Empty, or ticked by half, where the walls don't share it.
FieldState ShowSharedQuantity(int control, const QuantityField& field, const ShownWalls& shown,
                              const std::function<float(const WShearWall&)>& get);
FieldState ShowSharedCheck(int control, const ShownWalls& shown, const std::function<bool(const WShearWall&)>& get);

std::vector<WallOption> ListWallOptions(const LayoutInput& input, const WallFormChoices& choices,
                                        const ShownWalls& shown, int control);

// A text that is none of the entries, as the lists of sizes and spacings take it. Null where nothing may be typed.
struct TypedWallSize {
  QuantityField field;
  std::function<float(const WShearWall&)> get;
  std::function<void(WShearWall&, float)> set;
  bool inInches = false;  // in every unit system, as the list has it
  std::function<Refusal(const WShearWall&, float)> check = {};
  std::function<std::string(float)> getRemark = {};  // on what was taken

  std::string Write(const WShearWall& wall) const;  // empty where nothing was typed
  Refusal Take(const FieldEntry& entry, const WShearWall& wall, float& value) const;
  // What was typed is this size, or that of another text, as exactly as sizes are shown.
  bool IsAbout(const FieldEntry& entry, float size) const;
  bool IsAbout(const FieldEntry& entry, const std::string& text) const;

 private:
  ParsedNumber Read(const std::string& text) const;  // whatever the limits
};
std::optional<TypedWallSize> GetTypedSize(const LayoutInput& input, const ShownWalls& shown, int control);
