#pragma once
// A laid-out report is a stack of strips. A strip is a line of text, a row of a table, or a picture, and pages are cut
// between strips. Units are pixels of 1/96 inch; y is the distance from the top of the strip, downwards.
#include <string>
#include <vector>

#include "platform/ui/DC.h"

namespace SheetColour {
inline constexpr Color Frame = Rgb(60, 70, 82), Rule = Rgb(170, 178, 188), Shade = Rgb(234, 239, 245),
                       Heading = Rgb(35, 71, 110), Warning = Rgb(190, 0, 0), Caution = Rgb(170, 95, 0);
}

struct PageStrip {
  struct Text {
    CPoint corner;
    std::string text;
    CFont font;
    Color colour = 0;
  };
  struct Line {
    CPoint from, to;
    Color colour = SheetColour::Rule;
  };
  struct Logo {
    CPicture picture;
    CRect area;
  };
  double height = 0;
  std::vector<Text> texts = {};
  std::vector<Line> lines = {};
  std::vector<Logo> logos = {};
  std::vector<CRect> shades = {};
  CRect picture = {};  // area of a picture that the view paints itself; empty: none

  bool opensPanel = false;
  bool keptWithNext = false;       // true: stays on the same page as the next strip, like a heading
  std::vector<int> headings = {};  // strips that are repeated above this one if it begins a page
  bool onlyRepeated = false;       // true: shown only at the top of later pages, as in "..., continued"
  bool onNewPage = false;
  double leastRoom = 0;  // ratio of the page height; if less is left, the strip begins a new page
  bool isGap = false;    // blank space, left out at the top and at the bottom of a page
  double ruleWidth = 0;  // width of the line that closes a table if the page ends here; 0: none
};

// Draws a strip with its upper left corner at `corner`. Leaves its area `picture` empty.
void DrawStrip(CDC& dc, CPoint corner, const PageStrip& strip);

// Breaks a text into lines that are no wider than `width` in the font of the context.
// Also breaks a word that is wider than that.
std::vector<std::string> WrapWords(const CDC& dc, const std::string& text, double width);
// Like WrapWords, but breaks the text after semicolons where possible.
std::vector<std::string> WrapPhrases(const CDC& dc, const std::string& text, double width);

// The strips on one page, as indices in the list of all strips of the report.
using StripPage = std::vector<int>;
// Distributes the strips to pages. The strips from one with `opensPanel` up to the next one form a panel, such as a
// diagram with its texts. If little of a page is left, a panel that fits on one page moves to the next page as a whole.
// If a table is cut, its headings are repeated on the next page.
std::vector<StripPage> CutIntoPages(const std::vector<PageStrip>& strips, double firstHeight, double laterHeight);
