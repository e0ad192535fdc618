#pragma once
// A laid-out report is a stack of strips, each a line of text, a row of a table or a picture; pages are cut between
// them. Units are pixels of 1/96 inch, y downwards from the strip's own top.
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
  CRect picture = {};  // that the view itself paints; empty: none

  bool opensPanel = false;
  bool keptWithNext = false;       // a heading
  std::vector<int> headings = {};  // strips that are repeated above this one at the head of a page
  bool onlyRepeated = false;       // such a strip that stands nowhere else: "..., continued"
  bool onNewPage = false;
  double leastRoom = 0;  // of a page: on a new one where less is left
  bool isGap = false;    // left out at the head and the foot of a page
  double ruleWidth = 0;  // of a line below it where a page ends here: of a table that goes on
};

void DrawStrip(CDC& dc, CPoint corner, const PageStrip& strip);  // all but its picture

// Lines no wider than `width` in the context's font; a word that is wider than that is broken.
std::vector<std::string> WrapWords(const CDC& dc, const std::string& text, double width);
std::vector<std::string> WrapPhrases(const CDC& dc, const std::string& text, double width);  // behind semicolons first

// The strips of each page. A panel that a page can hold stays whole; others are cut, below the heading of their table.
using StripPage = std::vector<int>;
std::vector<StripPage> CutIntoPages(const std::vector<PageStrip>& strips, double firstHeight, double laterHeight);
