#include "common/connections/IjtvObj.h"
#include "connection/module/ui/DetailsPanel.h"
#include "platform/core/File.h"
#include "platform/ui/DC.h"
#include "platform/ui/Form.h"
#include "platform/ui/driver/Driver.h"
#include "tests/Folders.h"
#include "tests/connection/module/PurlinJob.h"

namespace {

const std::string USFile = BuildPath("installed/USA/Bindero/JTV/TJxbs.so");
const std::string CanadaFile = BuildPath("installed/Canada/Bindero/JTV/Jxbs.so");
constexpr char USClass[] = "{0002945F-0000-0000-C000-000000000046}";
constexpr char CanadaClass[] = "{00029450-0000-0000-C000-000000000046}";

// The window that Bindero provides for a connector: with space for its drawing and its panel, and a line for hints.
class HostWindow : public CDialog {
 public:
  enum : int { Picture = 10, Details, Hint };
  explicit HostWindow(IjtvObj& connector) : CDialog(1), canvas_(connector) {
    resources_.LoadText(
        "form 1 \"Host\"\n  row\n    area 10 width 100 lines 40\n    column\n      area 11 width 80 lines 22\n"
        "      space\n  text 12 \"\"\n",
        "host");
    Create();
    canvas_.CreateCanvas(*GetDlgItem(Picture));
    connector.CreateDetailsPanels(*GetDlgItem(Details), GetDlgItem(Hint));
    ShowWindow();
  }
  ~HostWindow() override { canvas_.connector.DestroyDetailsPanels(); }

 private:
  struct Canvas : CWnd {
    explicit Canvas(IjtvObj& connector) : connector(connector) {}
    void OnPaint(CDC& dc) override {
      dc.FillRect(GetClientRect(), Rgb(255, 255, 255));
      connector.DrawPicture(dc, {4, 4, 100, 100});
      connector.DrawConnection(dc, GetClientRect(), false);
    }
    IjtvObj& connector;
  };
  const CResources& GetResources() const override { return resources_; }
  CResources resources_;
  Canvas canvas_;
};

struct Module : USJointTest {
  static Counted<IjtvObj> Make(const char* id) {
    Counted<IClassFactory> factory;
    IUnknown* made = nullptr;
    EXPECT_EQ(GetClassFactory(USFile, USClass, factory), ModuleResult::Ok);
    EXPECT_EQ(factory->CreateInstance(nullptr, id, made), ModuleResult::Ok);
    return Counted<IjtvObj>(static_cast<IjtvObj*>(made));
  }
  bool Design(IjtvObj& connector) {
    path = BuildPath("a.b/../ModuleTest.tmp");
    CreateFolders(BuildPath("a.b"));
    return connector.Design(path, job, false, ConnectionReportOption::SteelDesign);
  }
  static std::vector<std::string> GetTexts(const Drawing& drawing) {
    std::vector<std::string> texts;
    for (const DrawnItem& item : drawing)
      if (item.kind == DrawnItem::Kind::Text) texts.push_back(item.text);
    return texts;
  }
  std::string path;
};

TEST_F(Module, EachModuleWorksOnlyInItsOwnCountry) {
  Counted<IClassFactory> factory;
  EXPECT_EQ(GetClassFactory(USFile, CanadaClass, factory), ModuleResult::ClassNotKnown);
  EXPECT_EQ(GetClassFactory(CanadaFile, CanadaClass, factory), ModuleResult::ClassNotKnown);
  ASSERT_EQ(GetClassFactory(USFile, USClass, factory), ModuleResult::Ok);
  IUnknown* made = nullptr;
  EXPECT_EQ(factory->CreateInstance(nullptr, ConnectorId::TimberRivets, made), ModuleResult::NoInterface);
  EXPECT_EQ(factory->CreateInstance(factory.Get(), ConnectorId::Bolts, made), ModuleResult::NoAggregation);
  EXPECT_EQ(Make(ConnectorId::Bolts)->QueryInterface(ConnectorId::LagScrews, made), ModuleResult::NoInterface);
  const RegionScope canada(REGION::Canada);
  EXPECT_EQ(GetClassFactory(CanadaFile, CanadaClass, factory), ModuleResult::Ok);
}

TEST_F(Module, ADesignWritesItsFileAndARefusalReportsItsReason) {
  const Counted<IjtvObj> screws = Make(ConnectorId::LagScrews);
  EXPECT_TRUE(screws->IsBoltConnector() && screws->IsLagScrewConnector());
  ASSERT_TRUE(Design(*screws.Get()));
  EXPECT_TRUE(path.ends_with("/ModuleTest.rlt"));
  EXPECT_TRUE(Holds(ReadTextFile(path), "Lag Screw Hanger Connection"));
  EXPECT_EQ(screws->GetResultSize().lines, std::ranges::count(ReadTextFile(path), '\n'));

  job.GirderItem().slopeAngle = 80;
  EXPECT_FALSE(Design(*screws.Get()));
  EXPECT_EQ(screws->GetDesignMessage().headline, "Invalid Input");
  EXPECT_TRUE(Holds(screws->GetDesignMessage().detail, "75 degrees"));
  CRecordingDC dc;
  screws->DrawConnection(dc, {0, 0, 800, 600}, false);
  EXPECT_TRUE(dc.items.empty());
}

TEST_F(Module, TheDrawingFitsItsAreaAndAgreesWithTheReport) {
  for (const char* id : {ConnectorId::Bolts, ConnectorId::LagScrews, ConnectorId::ShearPlates})
    for (const float slope : {3, 30, 65})
      for (const UNIT_SYSTEM units : {Imperial, Metric}) {
        const Counted<IjtvObj> connector = Make(id);
        connector->SetUnits(units);
        job.GirderItem().slopeAngle = slope;
        job.PurlinItem().offset = 4 * Inch;
        job.SetPounds(3000, 1200);
        ASSERT_TRUE(Design(*connector.Get()));
        CRecordingDC dc;
        dc.SetMapMode(MapMode::LoMetric);  // y is upwards, as on a page
        connector->DrawConnection(dc, {100, -200, 2100, -1600}, false);
        for (const DrawnItem& item : dc.items)
          for (const CPoint point : item.points)
            ASSERT_TRUE(CRect(100, -1600, 2100, -200).PtInRect(point)) << item.text;

        const std::vector<std::string> drawn = GetTexts(dc.items);
        int sizes = 0;
        for (const std::string& line : ReadTextLines(path)) {
          if (!line.starts_with("      2 ") && !line.starts_with("      1 Bearing")) continue;
          for (const std::string& part : Split(line.substr(line.find(':') + 1), 'x')) {
            const std::string size = Split(Trim(part), ' ').front();
            const auto shows = [&](const std::string& text) {
              const std::vector<std::string> words = Split(text, ' ');
              return std::ranges::find(words, size) != words.end();
            };
            EXPECT_TRUE(std::ranges::any_of(drawn, shows)) << size << " of" << line;
            ++sizes;
          }
        }
        EXPECT_EQ(sizes, 9);
      }
}

TEST_F(Module, AFailedDesignIsNotPrinted) {
  const Counted<IjtvObj> bolts = Make(ConnectorId::Bolts);
  job.SetPounds(40000, 0);
  ASSERT_TRUE(Design(*bolts.Get()));
  CRecordingDC dc;
  bolts->DrawConnection(dc, {0, 0, 800, 600}, true);
  ASSERT_EQ(dc.items.size(), 3);
  EXPECT_EQ(dc.items[0].text, "Diagram not available for a failed design.");
}

TEST_F(Module, DrawingAndPanelAreCompletelyVisible) {
  const struct {
    const char *name, *id;
    float slope, offset, gravity, pullout;
    float girder[2] = {5.125f, 24}, purlin[2] = {3.125f, 12};  // breadth and depth in inches
  } joints[] = {{"bolts", ConnectorId::Bolts, 30, 0, 3000, 0},
                {"heavy", ConnectorId::Bolts, 12, 3, 9000, 5000},
                {"screws", ConnectorId::LagScrews, 20, -2, 4000, 1500},
                {"shear-plates", ConnectorId::ShearPlates, 10, 6, 13500, 4000},
                {"steep", ConnectorId::Bolts, 65, 6, 4000, 1000},
                {"steepest", ConnectorId::LagScrews, 75, 12, 1500, 0, {6.75f, 36}},
                {"tiny", ConnectorId::Bolts, 5, 0, 150, 50, {1.5f, 5.5f}, {1.5f, 3.5f}},
                {"huge", ConnectorId::Bolts, 8, 4, 45000, 20000, {14.25f, 84}, {10.75f, 60}},
                {"hanging", ConnectorId::Bolts, 10, 16, 2500, 1000},
                {"raised", ConnectorId::ShearPlates, 40, -6, 7000, 0}};
  for (const auto& joint : joints) {
    const Counted<IjtvObj> connector = Make(joint.id);
    job.GirderItem().slopeAngle = joint.slope;
    job.PurlinItem().offset = joint.offset * Inch;
    for (const auto& [material, size] :
         {std::pair(&job.Girder(), joint.girder), std::pair(&job.Purlin(), joint.purlin)}) {
      material->width = size[0] * Inch;
      material->depth = size[1] * Inch;
    }
    job.SetPounds(joint.gravity, joint.pullout);
    ASSERT_TRUE(Design(*connector.Get())) << connector->GetDesignMessage().detail;
    HostWindow window(*connector.Get());
    connector->TransferResultsToDetails();
    Driver user(window);
    EXPECT_EQ(user.Settle().FindClipped(), std::vector<std::string>());
    user.In(*window.GetDlgItem(HostWindow::Picture)).Grab(Format(BuildPath("hanger-%s.png"), joint.name));
    user.In(*window.GetDlgItem(HostWindow::Details)).Grab(Format(BuildPath("hanger-%s-details.png"), joint.name));
  }
}

TEST_F(Module, DetailsOfADesignCanBeFixedInThePanel) {
  const Counted<IjtvObj> unused = Make(ConnectorId::Bolts);
  HostWindow window(*unused.Get());
  unused->DestroyDetailsPanels();
  IConnector bolts(GetConnectorKind(JointFastener::Bolt));
  DetailsPanel panel(bolts, window.GetDlgItem(HostWindow::Hint));
  panel.CreateInside(*window.GetDlgItem(HostWindow::Details));
  Driver user(panel);
  EXPECT_FALSE(user.Settle().IsEnabled(DetailsForm::Size));  // there are no members yet
  ASSERT_FALSE(bolts.CheckInput(job));
  panel.Refresh();
  EXPECT_FALSE(bolts.IsDetailsChanged());
  EXPECT_FALSE(user.IsShown(DetailsForm::Length) || user.IsShown(DetailsForm::EndDistance));

  user.Choose(DetailsForm::Size, "3/4\"").Choose(DetailsForm::Rows, "1").Choose(DetailsForm::PerRow, "2");
  user.Type(DetailsForm::SpacingPar, "3.25");
  EXPECT_TRUE(Holds(window.GetDlgItemText(HostWindow::Hint), "Spacing within rows"));
  EXPECT_EQ(user.Text(DetailsForm::SpacingPar), "3.25");
  user.Choose(DetailsForm::Thickness, "5/16");
  EXPECT_EQ(user.Text(DetailsForm::SpacingPar), "3-1/4");
  EXPECT_EQ(user.Text(DetailsForm::Thickness + DetailsForm::Side), "5/16");
  EXPECT_FALSE(user.IsShown(DetailsForm::Refitted));

  user.Type(DetailsForm::SpacingPar, "4,5\t");  // not a number, though it begins with one
  EXPECT_EQ(user.Text(DetailsForm::SpacingPar), "3-1/4");
  user.Type(DetailsForm::SpacingPerp + DetailsForm::Side, "0.1\t");  // too close: replaced by the least spacing
  EXPECT_EQ(user.Text(DetailsForm::SpacingPerp + DetailsForm::Side), "21/32");
  EXPECT_TRUE(user.IsShown(DetailsForm::Refitted));

  // While the user types, the panel shows the effect of each key. Only the last text may have one.
  const std::vector<float> details = bolts.GetDetailsValues();
  const int longest = DetailsForm::MaxPlateLength + DetailsForm::Side;
  const std::string length = user.Text(longest);
  user.Type(longest, "1").Type(longest, length + "\t");
  EXPECT_EQ(bolts.GetDetailsValues(), details);

  ASSERT_FALSE(bolts.Design(job));
  EXPECT_TRUE(bolts.GetFaceGroup().outcome.checkOnly);
  EXPECT_TRUE(Holds(bolts.WriteResults({}), "spacing in row:  3-1/4\""));
}

}  // namespace
