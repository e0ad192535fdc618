#include <gtest/gtest.h>
#include <sys/stat.h>

#include <cmath>
#include <cstdlib>
#include <filesystem>

#include "platform/core/AskUser.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "platform/core/Text.h"
#include "platform/ui/App.h"
#include "platform/ui/Dialog.h"
#include "platform/ui/RectTracker.h"
#include "platform/ui/Region.h"
#include "platform/ui/driver/Driver.h"
#include "platform/ui/driver/Pictures.h"
#include "platform/ui/driver/RandomUser.h"
#include "tests/ExpectedDefects.h"
#include "tests/Folders.h"
#include "tests/platform/core/TestFolder.h"

namespace {

constexpr double width = 600, height = 800;

const std::string pattern = BuildPath("pattern.ppm");

// Draws one of each kind of object, with y upwards.
void DrawAll(CDC& dc) {
  dc.SetPen({.width = 3, .color = Rgb(20, 20, 120)});
  dc.SetBrush({BrushStyle::Solid, Rgb(230, 230, 250)});
  dc.Rectangle({50, 750, 250, 650});
  dc.Ellipse({300, 750, 500, 650});
  dc.SetPen({.color = Rgb(150, 0, 0)});
  const BrushStyle hatches[] = {BrushStyle::Horizontal,  BrushStyle::Vertical, BrushStyle::FallingLines,
                                BrushStyle::RisingLines, BrushStyle::Cross,    BrushStyle::DiagonalCross};
  double x = 50;
  for (BrushStyle hatch : hatches) {
    dc.SetBrush({hatch, Rgb(0, 100, 0)});
    dc.Polygon({{x, 560}, {x + 60, 560}, {x + 70, 620}, {x + 10, 620}});
    x += 85;
  }
  x = 500;
  for (PenStyle style : {PenStyle::Solid, PenStyle::Dash, PenStyle::Dot, PenStyle::DashDot}) {
    dc.SetPen({.style = style, .width = 2});
    dc.MoveTo(50, x);
    dc.LineTo(550, x);
    x -= 15;
  }
  dc.SetPen({.width = 2});
  dc.Arc({50, 420, 150, 320}, {150, 370}, {100, 420});  // the upper right quarter of a circle
  dc.SetTextColor(Rgb(120, 60, 0));
  dc.SetFont({.face = "Liberation Sans", .height = 24, .weight = 700});
  dc.SetTextAlign(AlignX::Left, AlignY::Baseline);
  dc.TextOut(200, 380, "38 x 235 No. 2");
  dc.SetFont({.face = "Liberation Sans", .height = 20, .rotation = 90});
  dc.SetTextAlign(AlignX::Center, AlignY::Bottom);
  dc.TextOut(450, 350, "turned");
  {
    const CSavedDC saved(dc);
    dc.IntersectClipRect({50, 250, 150, 200});
    dc.FillRect({0, 300, 100, 0}, Rgb(0, 120, 160));
  }
  dc.FillRect({200, 250, 300, 200}, Rgb(90, 90, 90));
  dc.SetPen({.style = PenStyle::None});
  dc.SetBrush({.style = BrushStyle::Pattern, .pattern = pattern});
  dc.Rectangle({50, 150, 200, 50});
  dc.DrawPicture(CPicture(pattern), {250, 150, 350, 50});
  dc.DrawPicture(CPicture(SourcePath("resources/tabwright/icons/used.svg")), {400, 150, 500, 50});
  dc.SetFont({.face = "Liberation Sans", .height = 16});
  dc.DrawText("A text that is broken into lines where it has to be", {320, 280, 480, 180}, DT_WORDBREAK);
}

class AllView : public CScrollView {
 public:
  Drawing drawn;
  int pages = 1, previewPages = 1;
  std::function<void(CDC&)> draw = DrawAll;
  std::vector<int> printed;  // page numbers

 protected:
  bool OnPreparePrinting(CPrintInfo& info) override {
    info.lastPage = pages;
    info.previewPages = previewPages;
    return true;
  }
  void OnPrint(CDC& dc, CPrintInfo& info) override {
    printed.push_back(info.currentPage);
    CScrollView::OnPrint(dc, info);
  }
  void OnCreate() override { SetScaleToFitSize({width, -height}); }
  void OnDraw(CDC& dc) override {
    drawn.clear();
    dc.Record(&drawn);
    draw(dc);
  }
};

class DrawingApp : public CWinApp {
 public:
  DrawingApp() : CWinApp("Drawing") {}
  AllView* view = nullptr;

 protected:
  bool InitInstance() override {
    SetMainFrame(std::make_unique<CFrameWnd>());
    CFrameWnd& frame = *GetMainWnd();
    frame.LoadFrame(999);
    auto made = std::make_unique<AllView>();
    view = made.get();
    frame.SetClientView(std::move(made), nullptr);
    frame.ActivateFrame();
    return true;
  }
};

// Saves a picture of a single colour in the shortest possible form.
std::string SaveLargeBitmap(uint32_t across, uint32_t high) {
  std::vector<uint8_t> file{'B', 'M'};
  const auto add = [&](uint32_t value) {
    for (int i = 0; i < 4; ++i) file.push_back(static_cast<uint8_t>(value >> 8 * i));
  };
  constexpr uint32_t plane = 1, bits = 8, packed = 1, colours = 2, start = 54 + 4 * colours;
  for (const uint32_t value :
       {start + 2, 0u, start, 40u, across, high, plane | bits << 16, packed, 2u, 0u, 0u, colours, 0u, 0xFFFFFFu, 0u})
    add(value);
  file.insert(file.end(), {0, 1});
  const std::string path = BuildPath("sheet.bmp");
  SaveFile(path, file);
  return path;
}

TEST(Pictures, LargeOnesAreReducedToWhatAViewCanShow) {
  const CSize size = CPicture(SaveLargeBitmap(6000, 4000)).GetSize();
  EXPECT_NEAR(size.cx * size.cy, 2e7, 1e4);
  EXPECT_NEAR(size.cx / size.cy, 1.5, 0.001);
  // In black and white, a pixel takes only one bit.
  const std::string path = BuildPath("sheet.pbm"), pixels(8000 / 8 * 4000, '\x0F');
  SaveTextFile(path, "P4 8000 4000\n" + pixels);
  const CSize sheet = CPicture(path).GetSize();
  EXPECT_NEAR(sheet.cx * sheet.cy, 2e7, 1e4);
}

// A document type may contain comments with quotes. What follows them is counted all the same.
TEST(Pictures, NothingHidesTheAttributesOfADrawing) {
  const TestFolder folder;
  std::string many = "<rect";
  for (int i = 0; i < 201; ++i) many += Format(" a%d=\"1\"", i);
  const std::string start = "<svg xmlns=\"http://www.w3.org/2000/svg\">", end = "/></svg>";
  for (const char* before :
       {"", "<!DOCTYPE svg [<!-- ' -->]>", "<!DOCTYPE svg [<!ENTITY x \"<a '\">]>", "<!-- ' -->", "\n"}) {
    SaveTextFile(folder / "plan.svg", before + start + many + end);
    EXPECT_NE(CPicture(folder / "plan.svg").GetRefusal().find("200 attributes"), std::string::npos) << before;
  }
}

TEST(Pictures, AreRegularFilesOfReasonableSize) {
  const TestFolder folder;
  const std::string pipe = folder / "plan.png", huge = folder / "huge.png";
  ASSERT_EQ(mkfifo(pipe.c_str(), 0666), 0);  // a pipe that nobody writes to
  for (const std::string& path : {pipe, folder / "link.svg"}) {
    if (path != pipe) std::filesystem::create_symlink(pipe, path);
    EXPECT_TRUE(CPicture(path).IsEmpty());
    EXPECT_NE(CPicture(path).GetRefusal(), "");
  }
  SaveTextFile(huge, "");
  std::filesystem::resize_file(huge, 3072 * Megabyte);  // uses no disk space
  const std::string refusal = CPicture(huge).GetRefusal();
  EXPECT_TRUE(refusal.find(huge) != refusal.npos && refusal.find("1024 MB") != refusal.npos) << refusal;
  EXPECT_EQ(CPicture(folder / "none.png").GetRefusal(), "");
}

namespace {

std::string DrawingWith(const std::string& parts) {
  return R"(<svg xmlns="http://www.w3.org/2000/svg" xmlns:x="http://www.w3.org/1999/xlink" width="40" height="20">)" +
         parts + "</svg>";
}
std::string Base64(std::string text) {
  constexpr char digits[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
  const size_t size = text.size();
  text.resize((size + 2) / 3 * 3);
  std::string coded;
  for (size_t at = 0; at < text.size(); at += 3) {
    const unsigned bits = uint8_t(text[at]) << 16 | uint8_t(text[at + 1]) << 8 | uint8_t(text[at + 2]);
    for (const int shift : {18, 12, 6, 0}) coded += digits[bits >> shift & 63];
  }
  return coded.replace(coded.size() - (text.size() - size), std::string::npos, text.size() - size, '=');
}

}  // namespace

// A drawing must not load other files. They could be anywhere, and reading a pipe would never end. Invalid image data
// must not be taken for a file name either.
TEST(Pictures, ADrawingLoadsNoOtherFile) {
  const TestFolder folder;
  const std::string pipe = folder / "pipe", data = "data:image/png;base64,",
                    broken = data + Base64("\x89PNG\r\n\x1A\n");
  ASSERT_EQ(mkfifo(pipe.c_str(), 0666), 0);
  const std::filesystem::path before = std::filesystem::current_path();
  std::filesystem::current_path(folder.path);
  std::filesystem::create_directory("data:image");
  for (const std::string& name : {std::string("data:pipe"), broken}) ASSERT_EQ(mkfifo(name.c_str(), 0666), 0) << name;
  const auto picture = [](const std::string& address) {
    return R"(<image width="9" height="9" x:href=")" + address + R"("/>)";
  };
  const std::string rest = R"(<rect width="40" height="20" fill="red"/>)";
  for (const std::string& part : {picture(pipe), picture("data:pipe"), picture(broken),
                                  picture("data:image/svg+xml;base64," + Base64(DrawingWith(picture(pipe)))),
                                  R"(<?xml-stylesheet type="text/css" href=")" + pipe + R"("?>)"})
    for (const char* name : {"plan.svg", "plan.png"}) {
      SaveTextFile(folder / name, DrawingWith(part + rest));
      const CSize size = CPicture(folder / name).GetSize();
      EXPECT_TRUE(size.cx == 40 && size.cy == 20) << name << part;
    }
  std::filesystem::current_path(before);
}

TEST(Pictures, ADrawingThatWouldTakeTooLongIsRefused) {
  const TestFolder folder;
  const auto repeat = [](int count, const std::string& text) {
    std::string all;
    for (int i = 0; i < count; ++i) all += text;
    return all;
  };
  const auto styles = [&](const std::string& rules) { return "<style>" + rules + "</style>"; };
  const auto attributes = [](int count) {
    std::string part = "<g";
    for (int i = 0; i < count; ++i) part += Format(" a%d='1'", i);
    return part + "/>";
  };
  const auto gradient = [&](int stops) { return "<linearGradient>" + repeat(stops, "<stop/>") + "</linearGradient>"; };
  const struct {
    std::string parts, reason;
  } cases[] = {{styles(repeat(1000, ".a{fill:red}")) + "<g/>", ""},
               {styles(repeat(1001, ".a{fill:red}")), "1000 style rules"},
               {repeat(1001, styles(".a{fill:red}")), "1000 style rules"},
               {styles(repeat(1001, ".a,") + ".b{fill:red}"), "1000 style rules"},
               {styles(repeat(1000, ".a{fill:red}")) + repeat(60000, "<g/>"), "50000000"},
               {attributes(200), ""},
               {attributes(201), "200 attributes"},
               {repeat(300, R"(<g xmlns="http://www.w3.org/2000/svg"/>)"), ""},
               {gradient(1000), ""},
               {gradient(1001), "1000 colour stops"},
               {repeat(3, gradient(500)), ""},
               {gradient(1000) + repeat(2000, "<radialGradient/>"), "comparisons"}};
  for (const char* name : {"plan.svg", "plan.png"})
    for (const auto& [parts, reason] : cases) {
      SaveTextFile(folder / name, DrawingWith(parts));
      const CPicture picture(folder / name);
      EXPECT_EQ(picture.IsEmpty(), !reason.empty()) << reason;
      EXPECT_NE(picture.GetRefusal().find(reason), std::string::npos) << picture.GetRefusal();
    }
}

TEST(Drawing, IsTheSameOnAWindowInAPdfPageAndInTheRecording) {
  std::string squares = "P3 16 16 255\n";  // a picture in text form
  for (int i = 0; i < 16 * 16; ++i) squares += i % 16 < 8 && i / 16 < 8 ? "128 48 0\n" : "255 255 255\n";
  SaveTextFile(pattern, squares);
  DrawingApp app;
  ASSERT_TRUE(app.Start({}));
  Driver user(*app.GetMainWnd());
  // Gives the view the proportions of the page, so that both pictures can be compared.
  const double around = app.GetMainWnd()->GetClientRect().Height() - app.view->GetClientRect().Height();
  SetPaperSize(PaperSize::A4);
  const CSize page = GetPrintableSize(96);
  const CSize ownMargins = GetPrintableSize(96, PageMargins{12.5, 13, 12.5, 15});
  EXPECT_NEAR(ownMargins.cx, (210 - 25) / 25.4 * 96, 1);
  EXPECT_NEAR(ownMargins.cy, (297 - 28) / 25.4 * 96, 1);
  const double tall = std::round(width * page.cy / page.cx);
  app.GetMainWnd()->MoveWindow({0, 0, width, tall + around});
  const std::string window = BuildPath("drawing-window.png"), pdf = BuildPath("drawing.pdf");
  user.In(*app.view).Grab(window);
  const std::string onWindow = Describe(app.view->drawn);
  EXPECT_PRED_FORMAT2(testing::IsSubstring, "38 x 235 No. 2\nturned\n", ReadPaintedText(*app.GetMainWnd()));

  ASSERT_TRUE(SaveViewAsPdf(*app.view, pdf));
  EXPECT_EQ(Describe(app.view->drawn), onWindow);

  CRecordingDC recording;
  recording.SetMapMode(MapMode::Anisotropic);
  recording.SetWindowExt({width, height});
  recording.SetViewportExt({width, -tall});
  DrawAll(recording);
  EXPECT_EQ(Describe(recording.items), onWindow);
  EXPECT_TRUE(onWindow.find("text 200,380 '38 x 235 No. 2'\n") != onWindow.npos) << onWindow;

  // Another program converts the page to a picture.
  ASSERT_EQ(system(("pdftoppm -r 96 -png -singlefile " + pdf + " " + BuildPath("drawing-page")).c_str()), 0);
  constexpr int margin = 38;  // 0.4 in at 96 pixels per inch
  EXPECT_LT(ComparePictures(window, BuildPath("drawing-page.png"), margin), 0.01);
}

TEST(Drawing, IsPrintedToAFileWithQuotesInItsName) {
  const std::string path = BuildPath("Wall 8\" by 12\".pdf");
  RemoveFile(path);
  DrawingApp app;
  ASSERT_TRUE(app.Start({}));
  Driver user(*app.GetMainWnd());
  user.InPrintDialog("").InFileDialog(GetFolder(path) + "/Wall 8\" by 12\"").Run([&] { PrintView(*app.view); });
  EXPECT_TRUE(FileExists(path));
}

TEST(Drawing, PrintsOnlyPagesThatExist) {
  const std::string path = BuildPath("pages.pdf");
  DrawingApp app;
  ASSERT_TRUE(app.Start({}));
  app.view->pages = 3;
  Driver user(*app.GetMainWnd());
  const struct {
    int first, last;
    std::vector<int> printed;
  } cases[] = {{0, 0, {1, 2, 3}}, {2, 2, {2}}, {3, 9, {3}}, {4, 9, {}}};
  for (const auto& [first, last, printed] : cases) {
    RemoveFile(path);
    app.view->printed.clear();
    ScriptedUser told;
    user.InPrintDialog(path, first, last).Run([&] { PrintView(*app.view); });
    EXPECT_EQ(app.view->printed, printed) << first;
    EXPECT_EQ(FileExists(path), !printed.empty()) << first;
    EXPECT_EQ(told.asked.size(), printed.empty() ? 1 : 0) << first;
  }
}

TEST(PageSetup, TakesCommaAndPointAsDecimalMark) {
  DrawingApp app;
  ASSERT_TRUE(app.Start({}));
  const struct {
    const char* typed;
    double margin;
  } cases[] = {{"25.4", 25.4}, {"12,7", 12.7}};
  for (const auto& [typed, margin] : cases) {
    Driver(*app.GetMainWnd()).InPageSetup(typed).Run([] { ChoosePageSetup(); });
    EXPECT_NEAR(GetPageSheet().margins.left, margin, 0.01) << typed;
  }
}

TEST(Drawing, SurvivesDistantPointsAndReportsInvalidOnes) {
  DrawingApp app;
  ASSERT_TRUE(app.Start({}));
  app.view->draw = [](CDC& dc) {
    dc.SetBrush({BrushStyle::Cross});
    dc.Polygon({{0, 0}, {1e30, 0}, {0, 100}});
    dc.Polyline({{0, 0}, {NAN, 0}});
  };
  const ExpectedDefects defects;
  ReadPaintedText(*app.GetMainWnd());
  EXPECT_EQ(defects.reported, std::vector<std::string>{"A point that is no number is drawn"});
}

TEST(Drawing, IsPreviewedPageByPage) {
  DrawingApp app;
  ASSERT_TRUE(app.Start({}));
  app.view->pages = 3;
  Driver user(*app.GetMainWnd());
  user.InDialog([](Driver& preview) {
    enum { previous = 11, next, page };
    EXPECT_EQ(preview.Text(page), "Page 1 of 3");
    EXPECT_FALSE(preview.IsEnabled(previous));
    preview.Click(next).Click(next);
    EXPECT_EQ(preview.Text(page), "Page 3 of 3");
    EXPECT_FALSE(preview.IsEnabled(next));
    preview.Grab(BuildPath("preview.png"));
    preview.Click(IDCANCEL);
  });
  user.Run([&] { PreviewView(*app.view); });
}

TEST(Drawing, APreviewCanBeginWithTwoPages) {
  DrawingApp app;
  ASSERT_TRUE(app.Start({}));
  app.view->pages = 5;
  app.view->previewPages = 2;
  Driver user(*app.GetMainWnd());
  user.InDialog([](Driver& preview) {
    enum { previous = 11, next, page, whole = 16 };
    preview.Settle().Grab(BuildPath("preview-pair.png"));
    EXPECT_EQ(preview.Text(page), "Pages 1-2 of 5");
    preview.Click(next);
    EXPECT_EQ(preview.Text(page), "Pages 3-4 of 5");
    preview.Click(next).Settle().Grab(BuildPath("preview-last.png"));
    EXPECT_EQ(preview.Text(page), "Page 5 of 5");
    EXPECT_FALSE(preview.IsEnabled(next));
    preview.Click(whole).Click(previous).Settle().Grab(BuildPath("preview-whole.png"));
    EXPECT_EQ(preview.Text(page), "Page 4 of 5");
    preview.Click(IDCANCEL);
  });
  user.Run([&] { PreviewView(*app.view); });
}

// Draws a rubber-band line several times.
class RubberView : public CView {
 public:
  int times = 0;
  RasterMode mode = RasterMode::NotXor;
  Color color = 0;

 protected:
  void OnDraw(CDC& dc) override {
    dc.FillRect({0, 0, 200, 200}, Rgb(200, 220, 240));
    dc.SetPen({.width = 12, .color = color});
    dc.SetRasterMode(mode);
    for (int i = 0; i < times; ++i) {
      dc.MoveTo(20, 100);
      dc.LineTo(280, 100);
    }
  }
};

TEST(Drawing, RubberLinesVanishWhenTheyAreDrawnTwice) {
  CFrameWnd frame;
  frame.LoadFrame(0);
  auto made = std::make_unique<RubberView>();
  RubberView& view = *made;
  frame.SetClientView(std::move(made), nullptr);
  frame.ActivateFrame();
  const auto grab = [&](int times) {
    const std::string file = Format(BuildPath("rubber-%d.png"), times);
    view.times = times;
    view.Invalidate();
    Driver(view).Grab(file);
    return file;
  };
  for (const auto& [mode, color] :
       {std::pair(RasterMode::Xor, 0xffffffu), {RasterMode::NotXor, 0}, {RasterMode::Invert, 0}}) {
    view.mode = mode;
    view.color = color;
    const std::string plain = grab(0);
    EXPECT_GT(ComparePictures(plain, grab(1)), 0);
    EXPECT_EQ(ComparePictures(plain, grab(2)), 0);
  }
}

TEST(Drawing, MapsLogicalUnitsToTheDevice) {
  CMeasureDC dc({800, 600}, 96);
  const std::tuple<MapMode, CPoint> inch[] = {{MapMode::Text, {1, 1}},
                                              {MapMode::LoMetric, {96 / 254.0, -96 / 254.0}},
                                              {MapMode::HiEnglish, {.096, -.096}},
                                              {MapMode::Twips, {96 / 1440.0, -96 / 1440.0}}};
  for (const auto& [mode, pixels] : inch) {
    dc.SetMapMode(mode);
    EXPECT_NEAR(dc.LPtoDP(CPoint(1, 1)).x, pixels.x, 1e-9);
    EXPECT_NEAR(dc.LPtoDP(CPoint(1, 1)).y, pixels.y, 1e-9);
  }
  // With equal units in both directions, the height determines the scale. Here y
  // runs upwards from the lower left corner.
  dc.SetMapMode(MapMode::Isotropic);
  dc.SetWindowExt({100, 100});
  dc.SetViewportExt({800, -600});
  dc.SetViewportOrg({0, 600});
  EXPECT_EQ(dc.LPtoDP(CPoint(50, 50)), CPoint(300, 300));
  EXPECT_EQ(dc.DPtoLP(CPoint(300, 0)), CPoint(50, 100));
  const CSize one = dc.GetTextExtent("38 x 235");
  CRecordingDC cut;
  cut.DrawText("A name that is much too long", {0, 0, 100, 20}, DT_END_ELLIPSIS);
  EXPECT_TRUE(cut.items[0].text.starts_with("A name") && cut.items[0].text.ends_with("…")) << cut.items[0].text;
  EXPECT_LE(cut.GetTextExtent(cut.items[0].text).cx, 100);
  const int saved = dc.SaveDC();
  dc.SetFont({.points = 18});
  EXPECT_NEAR(dc.GetTextExtent("38 x 235").cx, 2 * one.cx, 1e-6);
  dc.IntersectClipRect({10, 20, 30, 10});
  EXPECT_EQ(dc.GetClipBox(), CRect(10, 10, 30, 20));
  dc.RestoreDC(saved);
  EXPECT_EQ(dc.GetTextExtent("38 x 235"), one);
}

TEST(Tracker, ResizesByItsHandlesAndMovesByItsMiddle) {
  CRectTracker tracker;
  tracker.rect = {100, 100, 200, 160};
  EXPECT_EQ(tracker.HitTest({300, 300}), CRectTracker::Hit::Nothing);
  // Each drag has a start, an end and the resulting rectangle. The last one moves the left side beyond the
  // right side, so the two sides change places.
  const std::tuple<CPoint, CPoint, CRect> drags[] = {{{150, 130}, {160, 135}, {110, 105, 210, 165}},
                                                     {{214, 169}, {224, 159}, {110, 105, 220, 155}},
                                                     {{106, 130}, {236, 130}, {220, 105, 240, 155}}};
  for (const auto& [from, to, expected] : drags) {
    ASSERT_TRUE(tracker.BeginDrag(from));
    tracker.DragTo(to);
    EXPECT_TRUE(tracker.EndDrag());
    EXPECT_EQ(tracker.rect, expected);
  }
  ASSERT_TRUE(tracker.BeginDrag({230, 130}));
  EXPECT_FALSE(tracker.EndDrag());  // a click without a drag changes nothing
}

TEST(Region, IsCombinedFromPolygons) {
  const CRgn square({{0, 0}, {100, 0}, {100, 100}, {0, 100}}), hole({{40, 40}, {60, 40}, {60, 60}, {40, 60}});
  const CRgn frame = square - hole;
  EXPECT_TRUE(frame.PtInRegion({10, 50}));
  EXPECT_FALSE(frame.PtInRegion({50, 50}));
  EXPECT_EQ(frame.GetRgnBox(), CRect(0, 0, 100, 100));
  EXPECT_EQ(frame | hole, square);
  EXPECT_TRUE((frame & hole).IsEmpty());
}

}  // namespace
