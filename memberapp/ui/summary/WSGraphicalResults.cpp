#include "memberapp/ui/summary/WSGraphicalResults.h"

#include <algorithm>

#include "common/edition/CustomerOptions.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/ui/diagrams/MemberPicture.h"
#include "memberapp/ui/summary/SummaryFonts.h"
#include "memberapp/ui/summary/TableLayout.h"

namespace {

double GetPanelMargin(double points) {
  return 0.8 * points;
}

Color ColourOf(const ReportStyle& style) {
  if (style.colour == ReportColour::Warning) return SheetColour::Warning;
  if (style.colour == ReportColour::Caution) return SheetColour::Caution;
  return style.font == ReportFont::Heading ? SheetColour::Heading : 0;
}

// Returns the number of a numbered note, as in "12.", or an empty text.
std::string GetNoteNumber(const std::string& text) {
  const size_t digits = text.find_first_not_of("0123456789");
  return digits > 0 && digits <= 2 && text.compare(digits, 2, ". ") == 0 ? text.substr(0, digits + 1) : "";
}

// Splits a text, so that each item of a list is on its own line. Items begin with a dash.
std::vector<std::string> SplitIntoItems(const std::string& text) {
  std::vector<std::string> parts;
  size_t itemIndent = 0;  // indent of the list item that is being read; 0 outside of lists
  for (const std::string& line : Split(text, '\n')) {
    const size_t indent = std::min(line.find_first_not_of(' '), line.size());
    const bool isItem = line.compare(indent, 2, "- ") == 0;
    if (parts.empty() || isItem || indent < itemIndent)
      parts.push_back(line);
    else
      parts.back() += " " + line;
    if (isItem || indent < itemIndent) itemIndent = isItem ? indent : 0;
  }
  return parts;
}

std::string WithoutLastBlanks(const std::string& text) {
  return text.substr(0, text.find_last_not_of(' ') + 1);
}

PageStrip LayOutNotice(CDC& dc, const std::string& notice, double width, double points) {
  const CFont font = GetSummaryFont(ReportFont::Caption, points);
  dc.SetFont(font);
  const double line = dc.GetTextMetrics().height, margin = GetPanelMargin(points);
  PageStrip strip{.height = margin, .opensPanel = true};
  for (const std::string& part : WrapWords(dc, notice, width - 2 * margin))
    strip.texts.push_back(
        {{margin, std::exchange(strip.height, strip.height + line) - margin / 2}, part, font, SheetColour::Warning});
  return strip;
}

const SummaryTable* FindSupportTable(const SummarySheet& sheet) {
  for (const SummaryPanel& panel : sheet)
    for (const auto& block : panel.blocks)
      if (const auto* table = std::get_if<SummaryTable>(&block); table && !table->places.empty()) return table;
  return nullptr;
}

}  // namespace

// Lays out one panel of the summary as strips. A strip is a part of the page over its whole
// width; the strips lie below one another.
class WSGraphicalResults::PanelLayout {
 public:
  PanelLayout(WSGraphicalResults& page, CDC& dc, const SummaryPanel& panel)
      : page_(page), dc_(dc), panel_(panel), strips_(page.strips_), points_(page.points_) {}

  void AddStrips() {
    if (panel_.kind == SummaryPanelKind::TitleBlock)
      return AddWhole(LayOutTitleBlock(dc_, page_.title_, page_.width_, points_));
    if (panel_.kind == SummaryPanelKind::CompanyAndProject)
      return AddWhole(LayOutCompanyAndProject(dc_, page_.title_, 0, page_.width_, points_));
    if (Continues())
      strips_.back().keptWithNext = true;
    else
      strips_.push_back({.height = GetPanelMargin(points_) / 2, .opensPanel = true, .keptWithNext = true});
    FitListingFont();
    for (const auto& block : panel_.blocks) std::visit([this](const auto& each) { Add(each); }, block);
    if (panel_.kind == SummaryPanelKind::AdditionalData) SetLastListingsSideBySide();
    strips_.back().height += GetPanelMargin(points_) / 2;
  }

 private:
  // True if the panel follows the one above without a gap. The reactions stand directly below the picture of the
  // member, and the list of failed criteria directly below the description of the member's section.
  bool Continues() const {
    const bool belowPicture = !strips_.back().picture.IsRectEmpty();
    return (panel_.kind == SummaryPanelKind::Reactions && belowPicture) || panel_.kind == SummaryPanelKind::ResultNotes;
  }

  void AddWhole(PageStrip strip) {
    strip.opensPanel = true;
    strips_.push_back(std::move(strip));
  }

  static bool IsListing(const ReportRow& row) {
    return row.kind == ReportRow::Kind::Cells && (row.cells.empty() || row.cells[0].style.font == ReportFont::Table);
  }

  // Finds the font for lines in columns. They can't be wrapped, so the font shrinks until the longest line fits.
  void FitListingFont() {
    size_t longest = 1;
    for (const auto& block : panel_.blocks)
      if (const auto* row = std::get_if<ReportRow>(&block); row && IsListing(*row))
        longest = std::max(longest, CharacterCount(WithoutLastBlanks(row->GetText())));
    listingFont_ = GetSummaryFont(ReportFont::Table, points_);
    dc_.SetFont(listingFont_);
    listingFont_.points *= std::min(1.0, (right_ - left_) / (dc_.GetTextExtent("0").cx * static_cast<double>(longest)));
  }

  double MeasureWidth(size_t first, size_t end) const {
    double width = 0;
    for (size_t i = first; i < end; ++i) {
      if (!strips_[i].lines.empty()) return right_;  // a ruled line crosses the whole page
      for (const PageStrip::Text& text : strips_[i].texts) {
        dc_.SetFont(text.font);
        width = std::max(width, text.corner.x - left_ + dc_.GetTextExtent(text.text).cx);
      }
    }
    return width;
  }

  // Places the calculations next to the critical combinations if the page is wide enough for both.
  void SetLastListingsSideBySide() {
    if (subheadings_.size() < 2) return;
    const size_t first = subheadings_.end()[-2], second = subheadings_.back();
    const double spare = right_ - left_ - MeasureWidth(first, second) - MeasureWidth(second, strips_.size());
    if (spare < points_) return;
    const double shift = MeasureWidth(first, second) + std::max(spare / 2, points_);
    std::vector<PageStrip> beside(strips_.begin() + second, strips_.end());
    strips_.resize(second);
    strips_.resize(std::max(second, first + beside.size()));
    for (size_t i = 0; i < beside.size(); ++i) {
      PageStrip& strip = strips_[first + i];
      strip.height = beside[i].texts.empty() ? std::max(strip.height, beside[i].height) : beside[i].height;
      for (PageStrip::Text& text : beside[i].texts) {
        text.corner.x += shift;
        strip.texts.push_back(std::move(text));
      }
    }
  }

  void Add(const SummaryTable& table) { TableLayout(dc_, table, left_, right_, points_).AddStrips(strips_); }

  void Add(const ReportRow& row) {
    if (row.kind == ReportRow::Kind::Picture) return AddMemberPicture();
    if (row.kind == ReportRow::Kind::Rule) return AddRule();
    if (IsListing(row)) return AddListingLine(WithoutLastBlanks(row.GetText()));
    ReportStyle style = row.cells[0].style;
    const bool subheading = row.kind == ReportRow::Kind::Cells;
    if (subheading && style.font == ReportFont::Body) style.font = ReportFont::Caption;
    if (subheading) {
      strips_.back().height += 0.3 * points_;
      subheadings_.push_back(strips_.size());
    }
    AddParagraph(Trim(row.GetText()), style, row.centred);
    if (subheading) strips_.back().keptWithNext = true;
  }

  void AddRule() {
    const double height = 0.4 * points_;
    strips_.push_back({.height = height, .lines = {{{left_, height / 2}, {right_, height / 2}}}});
  }

  void AddListingLine(const std::string& text) {
    dc_.SetFont(listingFont_);
    const double height = dc_.GetTextMetrics().height;
    if (text.empty())
      strips_.push_back({.height = height / 3});
    else
      strips_.push_back({.height = height, .texts = {{{left_, 0}, text, listingFont_}}});
  }

  void AddParagraph(const std::string& text, const ReportStyle& style, bool centred) {
    const CFont font = GetSummaryFont(style.font, points_);
    dc_.SetFont(font);
    const double height = dc_.GetTextMetrics().height;
    const bool note = panel_.kind == SummaryPanelKind::DesignNotes && style.font == ReportFont::Body;
    const std::string number = note ? GetNoteNumber(text) : "";
    const double left = left_ + (note ? dc_.GetTextExtent("00. ").cx : 0);
    if (style.font == ReportFont::Heading && !strips_.back().keptWithNext) strips_.back().height += 0.3 * height;
    const size_t first = strips_.size();
    for (const std::string& part : SplitIntoItems(text.substr(number.size())))
      for (const std::string& line : (centred ? WrapPhrases : WrapWords)(dc_, part, right_ - left)) {
        const double x = centred ? (left + right_ - dc_.GetTextExtent(line).cx) / 2 : left;
        strips_.push_back({.height = height, .texts = {{{x, 0}, line, font, ColourOf(style)}}});
      }
    if (strips_.size() == first) return;
    if (auto& texts = strips_[first].texts; !number.empty())
      texts.insert(texts.begin(), {{left - dc_.GetTextExtent(number + " ").cx, 0}, number, font});
    if (style.font != ReportFont::Heading) return;
    strips_.back().height += 0.15 * height;
    strips_.back().keptWithNext = true;
  }

  void AddMemberPicture() {
    const std::string heading =
        GetEdition().narrowReactionTables ? GetReactionsHeading(*page_.member_, page_.settings_) : "";
    AddParagraph(heading, {ReportFont::Heading}, false);
    const double height = GetSummaryPictureHeight(
        dc_, page_.width_, {*page_.member_, page_.settings_, points_, page_.memberStart_, page_.memberEndMargin_});
    strips_.push_back({.height = height, .picture = {0, 0, page_.width_, height}});
  }

  WSGraphicalResults& page_;
  CDC& dc_;
  const SummaryPanel& panel_;
  std::vector<PageStrip>& strips_;
  const double points_;
  const double left_ = GetPanelMargin(points_), right_ = page_.width_ - left_;
  CFont listingFont_;
  std::vector<size_t> subheadings_;  // indices of the strips with subheadings
};

WSGraphicalResults::WSGraphicalResults(std::shared_ptr<const WMember> member, const WSSettings& settings,
                                       TitleBlock title)
    : member_(std::move(member)), settings_(settings), title_(std::move(title)) {
  const ReportInput input(*member_, settings_, RunKind::Check, ReportMedium::Page);
  sheet_ = BuildSummarySheet(input, !title_.notice.empty());
  verdict_ = title_.notice.empty() ? DescribeVerdict(input) : title_.notice;
}

bool WSGraphicalResults::Passes() const {
  return member_->results.passed && title_.notice.empty();
}

void WSGraphicalResults::LayOut(CDC& dc, double width, double points) {
  const CSavedDC saved(dc);
  width_ = width;
  points_ = points;
  strips_.clear();
  if (const SummaryTable* reactions = FindSupportTable(sheet_)) {
    const TableLayout table(dc, *reactions, GetPanelMargin(points), width - GetPanelMargin(points), points);
    memberStart_ = table.GetMemberStart();
    memberEndMargin_ = width - table.GetMemberEnd();
  }
  if (!title_.notice.empty()) strips_.push_back(LayOutNotice(dc, title_.notice, width, points));
  for (const SummaryPanel& panel : sheet_) PanelLayout(*this, dc, panel).AddStrips();
}

CSize WSGraphicalResults::GetSize() const {
  CSize size(width_, 0);
  for (const PageStrip& strip : strips_) size.cy += strip.height;
  return size;
}

void WSGraphicalResults::DrawWithPicture(CDC& dc, CPoint corner, const PageStrip& strip) const {
  DrawStrip(dc, corner, strip);
  const CRect& picture = strip.picture;
  if (!picture.IsRectEmpty())
    DrawMemberPicture(dc, CRect(CPoint(corner.x + picture.left, corner.y + picture.top), picture.Size()),
                      {*member_, settings_, points_, memberStart_, memberEndMargin_});
}

void WSGraphicalResults::DrawPage(CDC& dc, CPoint corner, const StripPage& page) const {
  const CSavedDC saved(dc);
  const CRect visible = dc.GetClipBox();
  const CPen frame{.width = dc.IsPrinting() ? 0.9 : 0, .color = SheetColour::Frame};
  const double spare = GetPanelMargin(points_);
  double y = corner.y;
  for (const int index : page) {
    const PageStrip& strip = strips_[index];
    if (index == page.front() && !strip.opensPanel) y += spare / 2;
    if (dc.IsPrinting() || (y <= visible.bottom + spare && y + strip.height >= visible.top - spare))
      DrawWithPicture(dc, {corner.x, y}, strip);
    dc.SetPen(frame);
    if (strip.opensPanel) dc.Polyline({{corner.x, y}, {corner.x + width_, y}});
    y += strip.height;
  }
  dc.SetBrush({});
  dc.Rectangle({corner.x, corner.y, corner.x + width_, y});
}
