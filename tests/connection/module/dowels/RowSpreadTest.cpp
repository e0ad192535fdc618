#include "DowelJoints.h"
#include "connection/module/dowels/RowSpread.h"

namespace {

using RowSpread = DowelTest;

// Perpendicular to the grain, fasteners may restrain up to 10 in of dry glulam and 5
// in of sawn lumber. Plywood doesn't shrink.
TEST_F(RowSpread, IsCheckedPerpendicularToTheGrainOfEachMember) {
  using enum MaterialType;
  const struct {
    MaterialType main, side;
    float degrees, rowSpread, rowLength;
    DowelJointForm form;
    bool glulamWarning, sawnWarning;
  } cases[] = {
      {Glulam, Sawn, 0, 9, 4, {}, false, false},
      {Glulam, Sawn, 0, 12, 4, {}, true, false},
      {Glulam, Sawn, 0, 12, 6, {}, true, true},
      {Sawn, Sawn, 0, 6, 6, {.twoLoadedEnds = true}, false, false},
      {Sawn, Plywood, 0, 6, 4, {.twoLoadedEnds = true}, false, true},
      {Plywood, Plywood, 0, 12, 12, {}, false, false},
      {Sawn, Sawn, 90, 6, 4, {}, false, false},
      {Sawn, Sawn, 90, 6, 4, {.reversesRows = true}, false, true},
      {Glulam, Sawn, 60, 9, 22, {.angled = true}, true, false},
  };
  const ModuleSettings settings = ReadModuleSettings("");
  for (const auto& c : cases) {
    SCOPED_TRACE(&c - cases);
    IMember main = GlulamMember(5, 30), side = main;
    main.materialType = c.main;
    side.materialType = c.side;
    side.parallelLoad = 1;
    DowelTask task{
        .settings = settings, .member = main, .load = 1, .angle = c.degrees / 90 * RightAngle, .form = c.form};
    task.form.woodSideMember = &side;
    task.form.checksBothMembers = true;
    JointReport report(settings);
    ReportRowSpread(report, task,
                    {.rows = 2, .perRow = 2, .rowSpacing = c.rowSpread * Inch, .spacing = c.rowLength * Inch});
    EXPECT_EQ(bool(Says(report.GetText(), "rows\n                exceeds the maximum")), c.glulamWarning);
    EXPECT_EQ(bool(Says(report.GetText(), "rows\n                exceeds 5\"")), c.sawnWarning);
  }
}

}  // namespace
