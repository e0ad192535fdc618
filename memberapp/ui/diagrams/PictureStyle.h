#pragma once
// What all pictures of a member share: fills, symbols of supports, and how lengths are written.
#include <string>

#include "common/settings/WSSettings.h"
#include "common/ui/Sketch.h"

class WMember;

namespace PictureColour {
inline constexpr Color Black = 0, White = Rgb(255, 255, 255), Tan = Rgb(211, 166, 121), Grey = Rgb(160, 160, 160),
                       LightGrey = Rgb(192, 192, 192), Guide = Rgb(90, 90, 90);
}
inline CBrush SolidBrush(Color colour) {
  return {BrushStyle::Solid, colour};
}

// While this object exists, numbers are written as in pictures: in the units of the settings, and 0 as a number.
// Elsewhere a text may stand in place of 0.
class PictureFormats {
 public:
  explicit PictureFormats(const WSSettings& settings);

 private:
  AppliedSettings applied_;
};
// Writes a distance along the member for a picture. `label`: false leaves out the unit if it is metric. Feet and inches
// always have their marks.
std::string FormatDistance(float length, bool label = true);
// Writes the size of a bearing, notch or opening, with its unit.
std::string FormatPictureSize(float length);
float InchesAsStored(double inches);

double GetPicturePoints(const CDC& dc, const WSSettings& settings);
// True if members are filled with textures. There is one preference for the screen, and one for printing.
bool IsPictureFilled(const Sketch& sketch, const WSSettings& settings);

enum class Grain { Level, Upright };
// Returns the brush for the material of the member, with the grain of wood in the direction `grain`. The
// brush is white if the picture isn't filled.
CBrush MakeGrainBrush(const WMember& member, Grain grain, bool filled);
// Returns the brush for end grain. It fills the layers of a panel that the picture cuts across their grain.
CBrush MakeMemberFillBrush(bool filled);
CBrush MakeWebBrush(bool filled);

// Returns the number of plies side by side, or 1 if the plies or their size aren't chosen yet.
int CountFixedPlies(const WMember& member);
// Returns the drawn depth of a member as a share of its drawn length. The member
// must neither vanish nor fill the picture.
double GetDrawnDepthShare(float depth, float length);

// Draws the triangle of a hinge, or of a roller, with its tip at `apex`. `away`: unit
// vector from the member into the support.
void DrawSupportSymbol(Sketch& sketch, CPoint apex, CSize away, double size, bool roller = false);
void DrawFixedSupport(Sketch& sketch, CPoint face, CSize away, double width);
