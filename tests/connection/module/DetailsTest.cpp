#include <algorithm>

#include "connection/module/details/DetailsEditor.h"
#include "connection/module/details/FastenerDetails.h"
#include "platform/core/Archive.h"
#include "tests/connection/module/PurlinJob.h"

namespace {

using enum DetailsField;
constexpr PlateRole Face = PlateRole::Face, Side = PlateRole::Side;

struct EditedConnector : IConnector {
  EditedConnector(JointFastener fastener, const CWorksheet& job) : IConnector(GetConnectorKind(fastener)) {
    CheckInput(job);
  }
  DetailsLine Line(PlateRole role, DetailsField field) const {
    const std::vector<DetailsLine> lines = editor.Describe(role);
    return lines.at(std::ranges::find(lines, field, &DetailsLine::field) - lines.begin());
  }
  std::vector<std::string> Offered(PlateRole role, DetailsField field) const {
    std::vector<std::string> texts;
    for (const DetailsChoice& choice : Line(role, field).choices) texts.push_back(choice.text);
    return texts;
  }
  void Choose(PlateRole role, DetailsField field, const std::string& text) {
    const std::vector<std::string> texts = Offered(role, field);
    const auto found = std::ranges::find(texts, text);
    ASSERT_NE(found, texts.end()) << text << " is not among " << testing::PrintToString(texts);
    editor.Choose(role, field, static_cast<int>(found - texts.begin()));
  }
  std::vector<uint8_t> Store() {
    std::vector<uint8_t> bytes;
    CArchive archive(bytes);
    SerializeDetails(archive);
    return bytes;
  }
  void Load(std::span<const uint8_t> bytes) {
    CArchive archive(bytes);
    SerializeDetails(archive);
  }
  DetailsEditor editor{*this};
};

using Texts = std::vector<std::string>;
using Details = USJointTest;

TEST_F(Details, RecordsHaveTheirStoredSizes) {
  const auto size = [](IDetails&& details) {
    std::vector<uint8_t> bytes;
    CArchive archive(bytes);
    details.Serialize(archive, {});
    return bytes.size();
  };
  EXPECT_EQ(size(IBoltDetails()), 30);
  EXPECT_EQ(size(ILagScrewDetails()), 34);
  EXPECT_EQ(size(IRivetDetails()), 32);
  EXPECT_EQ(size(IShearPlateDetails()), 38);
}

TEST_F(Details, ATinyStoredLengthCountsAsNotEntered) {
  IBoltDetails stored, read;
  stored.diameter = 1e-40f;
  std::vector<uint8_t> bytes;
  CArchive storing(bytes);
  stored.Serialize(storing, {});
  CArchive loading{std::span<const uint8_t>(bytes)};
  read.Serialize(loading, {});
  EXPECT_EQ(read.diameter, 0);
}

TEST_F(Details, StoredSizesOfRivetsMayBeRoundedToInches) {
  IRivetDetails stored, read;
  stored.rivetLength = 2.5625f * Inch, stored.spacingPar = 19 * Inch / 32, stored.spacingPerp = 1.25f * Inch;
  std::vector<uint8_t> bytes;
  CArchive storing(bytes);
  stored.Serialize(storing, {});
  CArchive loading{std::span<const uint8_t>(bytes)};
  read.Serialize(loading, {});
  EXPECT_EQ(std::tuple(read.rivetLength, read.spacingPar, read.spacingPerp), std::tuple(65, 15, 32));
}

TEST_F(Details, ASingleLineOfFastenersIsCompleteWithoutItsSpacing) {
  const DetailsNeeds across{.edgeDistance = true};
  IRivetDetails rivets;
  rivets.rowsPerPlate = 4, rivets.perRow = 1, rivets.plateThickness = 6, rivets.rivetLength = 65;
  EXPECT_FALSE(rivets.IsComplete(across));
  rivets.edgeEndDistance = 50;
  EXPECT_TRUE(rivets.IsComplete(across));
  EXPECT_FALSE(rivets.IsComplete({.direction = LoadDirection::Parallel}));

  IShearPlateDetails plates;
  plates.perRow = 1, plates.plateSize = 2, plates.plateThickness = 6, plates.edgeDistance = 70;
  EXPECT_TRUE(plates.IsComplete(across));
  plates.perRow = 2, plates.rowsPerPlate = 1;
  EXPECT_FALSE(plates.IsComplete(across));
  plates.spacingPerp = 130;
  EXPECT_TRUE(plates.IsComplete(across));
}

TEST_F(Details, BoltsAndScrewsAreCompleteWhenAllTheirSizesAreGiven) {
  ILagScrewDetails screws;
  IBoltDetails bolts;
  for (IBoltDetails* details : {static_cast<IBoltDetails*>(&screws), &bolts}) {
    const DetailsNeeds along{.direction = LoadDirection::Parallel};
    details->rowsPerPlate = 1, details->perRow = 2;
    details->plateThickness = 6, details->spacingPar = 50, details->diameter = 12;
    screws.lagScrewLength = 100;
    EXPECT_TRUE(details->IsComplete(along));
    EXPECT_FALSE(details->IsComplete({.direction = LoadDirection::Parallel, .endDistance = true}));
    for (float* size : {&details->plateThickness, &details->spacingPar, &details->diameter}) {
      const SetRevert<float> open(*size, 0);
      EXPECT_FALSE(details->IsComplete(along));
    }
  }
  screws.lagScrewLength = 0;
  EXPECT_FALSE(screws.IsComplete({.direction = LoadDirection::Parallel}));
}

TEST_F(Details, AreReadBackFromAFileAndADamagedFileChangesNothing) {
  job.SetPounds(2000, 800);
  EditedConnector first(JointFastener::LagScrew, job), second(JointFastener::LagScrew, job);
  ASSERT_FALSE(first.Design(job));
  EXPECT_FALSE(first.IsDetailsChanged() || first.IsDesignChanged());
  ASSERT_TRUE(first.TransferResultsToDetails());
  EXPECT_TRUE(first.IsDetailsChanged() && first.IsDesignChanged());
  std::vector<uint8_t> bytes = first.Store();
  EXPECT_EQ(bytes.size(), 34 + 2 + 30);
  EXPECT_FALSE(first.IsDetailsChanged());

  second.Load(bytes);
  EXPECT_FALSE(second.IsDetailsChanged() || second.IsDesignChanged());
  EXPECT_EQ(second.Store(), bytes);
  second.editor.Type(Side, MaxPlateLength, "11");
  EXPECT_TRUE(second.IsDetailsChanged());

  const std::vector<uint8_t> sound = first.Store();
  bytes[1] = 0xff;  // an impossible number of rows
  EXPECT_THROW(first.Load(bytes), ArchiveError);
  EXPECT_THROW(first.Load(std::span(bytes).first(12)), ArchiveError);
  EXPECT_EQ(first.Store(), sound);
}

TEST_F(Details, ListsOfferOnlyValuesThatFit) {
  job.SetPounds(3000, 1000);
  EditedConnector bolts(JointFastener::Bolt, job);
  bolts.Choose(Face, Size, "1/4\"");
  bolts.Choose(Face, PerRow, bolts.Offered(Face, PerRow).back());
  bolts.Choose(Face, Size, "3/4\"");
  EXPECT_EQ(bolts.Line(Face, PerRow).shown, "(unknown)");

  bolts.Choose(Face, PerRow, "2");
  Texts spacings = bolts.Offered(Face, SpacingPar);
  spacings.pop_back();
  EXPECT_EQ(spacings, (Texts{"(unknown)", "2-1/4", "3"}));
  bolts.Choose(Face, SpacingPar, "3");
  bolts.Choose(Face, PerRow, "1");
  EXPECT_EQ(bolts.Line(Face, SpacingPar).shown, "(unknown)");
  EXPECT_FALSE(bolts.Line(Face, SpacingPar).enabled);

  bolts.Choose(Side, Size, "3/4\"");
  EXPECT_EQ(bolts.Offered(Side, EndDistance),
            (Texts{"(unknown)", "3.5", "4.0", "4.5", "5.0", "5.5", "6.0", "6.5", "7.0"}));
  bolts.Choose(Side, EndDistance, "7.0");
  // A length of 1 in is too short, and may be only the first digit of 12. So it isn't accepted.
  bolts.editor.Type(Side, MaxPlateLength, "1");
  EXPECT_EQ(bolts.Line(Side, MaxPlateLength).shown, "12");
  bolts.editor.Type(Side, MaxPlateLength, "4");  // leaves an end distance of 3 in
  EXPECT_EQ(bolts.Offered(Side, EndDistance), (Texts{"(unknown)", "3.5", "4.0"}));
  EXPECT_EQ(bolts.Line(Side, EndDistance).shown, "(unknown)");
}

// For 2350 lb, a bolt of 3/4 in needs an end distance of 4.93 in, which is 6.6 diameters. The list has steps of half a
// diameter, so it shows 7 diameters. This entry stays, although a plate of 6 in has room for only 5 in.
TEST_F(Details, AnEnteredEndDistanceStaysWhileItIsPossible) {
  job.SetPounds(3000, 2350);
  EditedConnector bolts(JointFastener::Bolt, job);
  bolts.Choose(Side, Size, "3/4\"");
  bolts.Choose(Side, Rows, "1");
  bolts.Choose(Side, PerRow, "1");
  bolts.editor.Type(Side, MaxPlateLength, "6");
  ASSERT_FALSE(bolts.Design(job));
  EXPECT_TRUE(bolts.IsSelectionAdequate());
  bolts.TransferResultsToDetails();
  EXPECT_FALSE(bolts.editor.FitToJoint());
  EXPECT_EQ(bolts.Line(Side, EndDistance).shown, "7.0");

  // Full strength needs 5 diameters in heavy hardwoods, and 7 in all other wood.
  IMember& purlin = bolts.GetJoint().purlin;
  purlin.G = 0.6f;
  EXPECT_FALSE(bolts.editor.FitToJoint());
  purlin.isHardwood = true;
  EXPECT_TRUE(bolts.editor.FitToJoint());
  bolts.Choose(Side, EndDistance, "2.5");
  purlin.G = 0.55f;
  EXPECT_TRUE(bolts.editor.FitToJoint());
  EXPECT_EQ(bolts.Line(Side, EndDistance).shown, "(unknown)");
}

TEST_F(Details, ThicknessAndSteelApplyToAllPlates) {
  EditedConnector bolts(JointFastener::Bolt, job);
  bolts.Choose(Side, Grade, "CSA G40.21M 350W");
  for (const auto& [typed, inches] : {std::pair("0.325", 0.3125f), {"0.3", 0.3f}}) {  // both appear as 5/16
    bolts.editor.Type(Side, Thickness, typed);
    EXPECT_NEAR(bolts.GetFaceGroup().GetDetails().plateThickness / Inch, inches, 1e-5f);
  }
  bolts.editor.Type(Side, Thickness, "0.375");
  for (const char* nonsense : {"thick", "-2", "99999999"}) bolts.editor.Type(Face, Thickness, nonsense);
  EXPECT_EQ(bolts.Line(Face, Thickness).shown, "3/8");
  ASSERT_FALSE(bolts.Design(job));
  EXPECT_FLOAT_EQ(bolts.GetHanger()->side.thickness, 9.525f);
  EXPECT_TRUE(Holds(bolts.WriteResults({}), "Grade: CSA G40.21M 350W"));
}

// A screw of 2-1/2 in has 1.94 in in the wood without its tip, which is less than four diameters. A screw of 6 in
// doesn't come out at the back below a plate of 1 in.
TEST_F(Details, OfferedLagScrewsPenetrateEnoughButNotThroughTheMember) {
  EditedConnector screws(JointFastener::LagScrew, job);
  screws.Choose(Face, Size, "1/2");
  EXPECT_EQ(screws.Offered(Face, Length), (Texts{"(unknown)", "3", "4", "5", "6"}));
  screws.Choose(Face, Thickness, "1/4");
  EXPECT_EQ(screws.Offered(Face, Length), (Texts{"(unknown)", "3", "4", "5"}));
  screws.Choose(Face, Length, "3");
  screws.Choose(Face, Size, "1");
  EXPECT_EQ(screws.Line(Face, Length).shown, "(unknown)");
  EXPECT_FALSE(screws.Line(Side, Thickness).enabled);

  screws.Choose(Face, Length, "5");
  job.Girder().width = 3.125f * Inch;
  screws.CheckInput(job);
  screws.editor.FitToJoint();
  EXPECT_EQ(screws.Line(Face, Size).shown, "1/2");
  EXPECT_EQ(screws.Line(Face, Length).shown, "(unknown)");
}

TEST_F(Details, ThePanelKeepsTheResultsOfADesign) {
  int designs = 0;
  for (const JointFastener fastener : {JointFastener::Bolt, JointFastener::LagScrew})
    for (const float slope : {5, 30, 50, 70})
      for (const float offset : {-3, 0, 10})
        for (const auto& [gravity, pullout] : {std::pair(800, 0), std::pair(4000, 1500), std::pair(7000, 5000)}) {
          job.GirderItem().slopeAngle = slope;
          job.PurlinItem().offset = offset * Inch;
          job.SetPounds(gravity, pullout);
          EditedConnector connector(fastener, job);
          if (connector.Design(job)) continue;
          ++designs;
          connector.TransferResultsToDetails();
          const std::vector<float> face = connector.GetFaceGroup().GetDetails().GetValues();
          const std::vector<float> side = connector.GetSideGroup().GetDetails().GetValues();
          connector.editor.FitToJoint();
          SCOPED_TRACE(Format("%d: %g degrees, offset %g, %d lb", fastener, slope, offset, gravity));
          EXPECT_EQ(connector.GetFaceGroup().GetDetails().GetValues(), face);
          EXPECT_EQ(connector.GetSideGroup().GetDetails().GetValues(), side);
        }
  EXPECT_GT(designs, 40);
}

}  // namespace
