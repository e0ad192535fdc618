#include <gtest/gtest.h>

#include <QImage>
#include <QPainter>
#include <cstdlib>

#include "platform/core/File.h"
#include "platform/ui/App.h"
#include "platform/ui/RectTracker.h"
#include "platform/ui/Region.h"
#include "platform/ui/driver/Driver.h"

namespace {

constexpr double width = 600, height = 800;

// One of everything that can be drawn, in units that grow upwards.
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
  dc.Arc({50, 420, 150, 320}, {150, 370}, {100, 420});  // the upper right quarter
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
  dc.SetFont({.face = "Liberation Sans", .height = 16});
  dc.DrawText("A text that is broken into lines where it has to be", {320, 280, 480, 180}, DT_WORDBREAK);
}

class AllView : public CScrollView {
 public:
  Drawing drawn;

 protected:
  void OnCreate() override { SetScaleToFitSize({width, -height}); }
  void OnDraw(CDC& dc) override {
    drawn.clear();
    dc.Record(&drawn);
    DrawAll(dc);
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

// How dark each small square of a picture is: lines that lie half a pixel apart count as the same.
std::vector<int> Darkness(const QImage& picture) {
  const QImage small = picture.convertToFormat(QImage::Format_Grayscale8)
                           .scaled(int(width) / 10, int(height) / 10, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
  std::vector<int> cells;
  for (int y = 0; y < small.height(); ++y)
    for (int x = 0; x < small.width(); ++x) cells.push_back(255 - qGray(small.pixel(x, y)));
  return cells;
}

TEST(Drawing, IsTheSameOnAWindowInAPdfPageAndInTheRecording) {
  DrawingApp app;
  ASSERT_TRUE(app.Start({}));
  Driver user(*app.GetMainWnd());
  // The view takes the shape of the page.
  const double around = app.GetMainWnd()->GetClientRect().Height() - app.view->GetClientRect().Height();
  const double tall = std::round(width * (297 - 24) / (210 - 24));
  app.GetMainWnd()->MoveWindow({0, 0, width, tall + around});
  const std::string window = BINARY_DIR "/drawing-window.png", pdf = BINARY_DIR "/drawing.pdf";
  user.In(*app.view).Grab(window);
  const std::string onWindow = Describe(app.view->drawn);

  ASSERT_TRUE(SaveViewAsPdf(*app.view, pdf));
  EXPECT_EQ(Describe(app.view->drawn), onWindow);

  CRecordingDC recording;
  recording.SetMapMode(MapMode::Anisotropic);
  recording.SetWindowExt({width, height});
  recording.SetViewportExt({width, -tall});
  DrawAll(recording);
  EXPECT_EQ(Describe(recording.items), onWindow);
  EXPECT_TRUE(onWindow.find("text 200,380 '38 x 235 No. 2'\n") != onWindow.npos) << onWindow;

  // Another program reads the page.
  ASSERT_EQ(system("pdftoppm -r 96 -png -singlefile " BINARY_DIR "/drawing.pdf " BINARY_DIR "/drawing-page"), 0);
  const QImage page(BINARY_DIR "/drawing-page.png");
  const QImage shown(QString::fromStdString(window));
  ASSERT_FALSE(page.isNull() || shown.isNull());
  const QRect inside = page.rect().adjusted(45, 45, -45, -45);  // the margins of 12 mm
  const std::vector<int> expected = Darkness(shown), found = Darkness(page.copy(inside));
  int different = 0;
  for (size_t i = 0; i < expected.size(); ++i) different += std::abs(expected[i] - found[i]) > 60;
  EXPECT_LT(different, int(expected.size()) / 100);
}

}  // namespace
