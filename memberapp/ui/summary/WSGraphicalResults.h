#pragma once
// The design summary of a checked member. Its layout is made once, for a width and a font size. Then it is
// drawn on the screen, or page by page on paper, and drawing doesn't change the layout. The drawing surface
// has units of 1/96 inch, with y downwards.
#include <memory>

#include "common/settings/WSSettings.h"
#include "memberapp/report/summary/SummarySheet.h"
#include "memberapp/ui/summary/TitleBlock.h"

class WMember;

class WSGraphicalResults {
 public:
  // `settings`: those with which the member was designed.
  WSGraphicalResults(std::shared_ptr<const WMember> member, const WSSettings& settings, TitleBlock title);

  void LayOut(CDC& dc, double width, double points);
  CSize GetSize() const;
  bool Passes() const;
  // Returns one line that says whether the member passes, or that the results are outdated.
  const std::string& GetVerdict() const { return verdict_; }
  const std::vector<PageStrip>& GetStrips() const { return strips_; }

  // Draws the strips of one page (see PageStrips.h) with their frame, starting at `corner`.
  void DrawPage(CDC& dc, CPoint corner, const StripPage& page) const;

 private:
  class PanelLayout;
  void DrawWithPicture(CDC& dc, CPoint corner, const PageStrip& strip) const;

  std::shared_ptr<const WMember> member_;
  WSSettings settings_;
  TitleBlock title_;
  SummarySheet sheet_;
  std::string verdict_;

  double width_ = 0, points_ = 0;
  // Space before and after the member in its picture, such that each support is above
  // its reactions. -1: a tenth of the width.
  double memberStart_ = -1, memberEndMargin_ = -1;
  std::vector<PageStrip> strips_;
};
