#pragma once
// The choices that the lists of the wall form offer.
#include <algorithm>
#include <functional>
#include <string>
#include <vector>

#include "layoutapp/choices/walls/WallInput.h"
#include "layoutapp/choices/walls/WallRules.h"

// An entry of a list: a test whether a wall has this value, and a function that sets it.
struct WallOption {
  std::string text;
  std::function<bool(const WShearWall&)> isChosen;
  std::function<void(WShearWall&)> choose;
};

// The walls that the form shows. The lists of the form offer what suits the first of these walls.
struct ShownWalls {
  std::vector<const WShearWall*> walls;
  std::vector<int> sides;  // the sides that an entry changes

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
  // True if all walls have the same value.
  template <class Get>
  bool Share(Get get) const {
    return All([&](const WShearWall& wall) { return get(wall) == get(First()); });
  }
};

// Show a value that the selected walls have in common. If their values differ, the field
// is empty, or its check box is half ticked.
FieldState ShowSharedQuantity(int control, const QuantityField& field, const ShownWalls& shown,
                              const std::function<float(const WShearWall&)>& get);
FieldState ShowSharedCheck(int control, const ShownWalls& shown, const std::function<bool(const WShearWall&)>& get);

std::vector<WallOption> ListWallOptions(const LayoutInput& input, const WallFormChoices& choices,
                                        const ShownWalls& shown, int control);

// A size or spacing that the user may type, although the list of the field doesn't contain it. GetTypedSize returns
// nothing for fields that accept only listed values.
struct TypedWallSize {
  QuantityField field;
  std::function<float(const WShearWall&)> get;
  std::function<void(WShearWall&, float)> set;
  bool inInches = false;  // true: the size is shown and typed in inches, whatever the display units
  std::function<Refusal(const WShearWall&, float)> check = {};
  std::function<std::string(float)> getRemark = {};  // returns a remark for the user on the entered value

  // Returns the thickness, length, diameter or spacing of this wall that the field shows, as text. Returns an
  // empty text if the design chooses the value.
  std::string Write(const WShearWall& wall) const;
  Refusal Take(const FieldEntry& entry, const WShearWall& wall, float& value) const;
  // Return true if the user has entered the same size as `size` or `text`, within the precision that the form shows.
  bool IsAbout(const FieldEntry& entry, float size) const;
  bool IsAbout(const FieldEntry& entry, const std::string& text) const;

 private:
  ParsedNumber Read(const std::string& text) const;  // reads a typed size, even one outside the limits of the field
};
std::optional<TypedWallSize> GetTypedSize(const LayoutInput& input, const ShownWalls& shown, int control);
