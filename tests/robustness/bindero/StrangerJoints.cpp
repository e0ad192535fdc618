// In the file of a joint that fails, one number is changed, as if the file came from a stranger. If the joint then
// passes, the results must show the reason: in the data of the joint and its connector.
#include "connection/app/shell/CKrovelApp.h"
#include "connection/app/views/CKrovelDoc.h"
#include "platform/core/Archive.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "platform/core/Text.h"
#include "tests/Folders.h"
#include "tests/robustness/ChangedNumber.h"
#include "tests/robustness/PlantedChange.h"
#include "tests/robustness/ProgramInRounds.h"

namespace {

class StrangerJoints : ProgramInRounds<CKrovelApp> {
 public:
  StrangerJoints(REGION region, MessageBoxes boxes) : ProgramInRounds(region, boxes) {
    StartAfresh();
    const std::string example = IsUSA() ? "bolted-hanger-usa.con" : "riveted-hanger-canada.des";
    const FileBytes file = ReadFile(SourcePath("examples/bindero/") + example);
    SaveFile(Name(), file);
    const auto& document = static_cast<CKrovelDoc&>(*Open(AbsolutePath(Name())));
    ConnectionDesign design(document.GetDesign().GetSettings());
    CArchive archive{std::span(file)};
    design.Load(archive);
    for (int connector = 0; connector < std::ssize(design.GetTopology()->connectors); ++connector) {
      design.Choose(design.GetChoice().WithConnector(connector));
      SaveFile(Name(), Store(design));
      CloseAll();
      AddFailing(static_cast<CKrovelDoc&>(*Open(AbsolutePath(Name()))));
    }
    CloseAll();
    if (joints_.empty()) throw SuiteError("No joint fails");
  }

  void ChangeNumbers(Round& round) {
    constexpr int ChangesInARound = 20;
    for (int change = 0; change < ChangesInARound; ++change) ChangeNumber(round);
  }

  // Puts a joint with smaller loads in place of the one that fails, and takes the input out of what the results list.
  void HideNumbers(Round& round) {
    listsInput_ = false;
    for (const FailingJoint& joint : joints_) Judge(joint, round.Write(Name(), joint.lighter), 0);
  }

 private:
  struct FailingJoint {
    FileBytes file, lighter;  // the joint that fails, and the same joint with the loads of the example
    std::string lists;
  };

  static FileBytes Store(ConnectionDesign& design) {
    FileBytes file;
    CArchive stored(file);
    design.Store(stored);
    return file;
  }

  // Accepts the design of the joint, and increases its loads until the joint fails.
  void AddFailing(CKrovelDoc& document) {
    ConnectionDesign& design = document.GetDesign();
    document.UpdateDesign();
    if (!design.IsDesigned()) return;
    document.AcceptDesign();  // from now on, the details of the joint count as entered
    const FileBytes lighter = Store(design);
    const auto addLoad = [&] {
      for (const auto& member : design.GetWorksheet().members)
        if (CPointLoad* load = member->GetPointLoad()) load->force1 *= 1.03f, load->force2 *= 1.03f;
      design.MarkOutOfDate();
      document.UpdateDesign();
    };
    for (int times = 0; times < 200 && design.IsAdequate(); ++times) addLoad();
    addLoad();  // a clear failure, not one by the last digit
    // Joints with lag screws are refused instead.
    if (design.IsDesigned() && !design.IsAdequate()) joints_.push_back({Store(design), lighter, ListInput(design)});
  }

  static std::string Name() { return IsUSA() ? "Joint.con" : "Joint.des"; }

  // Returns the results from the data of the joint up to the checks of its fasteners.
  static std::string ListInput(const ConnectionDesign& design) {
    std::string text;
    for (const std::string& line : design.GetResultLines()) text += line + "\n";
    const size_t from = text.find("Connection Data:"), to = text.find("Design Results using");
    if (from == text.npos || to == text.npos) throw SuiteError("The results don't list the input");
    return text.substr(from, to - from);
  }

  void ChangeNumber(Round& round) {
    size_t place = 0;
    const FailingJoint& joint = round.Pick(joints_);
    const FileBytes changed = ChangeNumberIn(joint.file, round, place);
    if (changed != joint.file) Judge(joint, round.Write(Name(), changed), place);
  }

  void Judge(const FailingJoint& joint, const std::string& path, size_t place) {
    const int toldBefore = user->messages;
    auto* document = static_cast<CKrovelDoc*>(Open(path));
    if (!document) return CountOutcome("refused");
    document->UpdateDesign();
    const ConnectionDesign& design = document->GetDesign();
    if (!design.IsDesigned()) {
      CountOutcome("not designed");
    } else if (!design.IsAdequate()) {
      CountOutcome("fails");
    } else if (user->messages > toldBefore) {
      CountOutcome("passes, and the user is told");
    } else if (listsInput_ && ListInput(design) != joint.lists) {
      CountOutcome("passes by what the results list");
    } else {
      ReportFault(Format("the joint passes by a hidden number at %d", place));
      CountOutcome("passes in silence");
    }
    CloseAll();
  }

  std::vector<FailingJoint> joints_;  // the example with each of its connectors
  bool listsInput_ = true;
};

using StrangerJoint = testing::TestWithParam<REGION>;
INSTANTIATE_TEST_SUITE_P(, StrangerJoint, EachCountry, NameCountry);

TEST_P(StrangerJoint, Numbers) {
  RunRoundsOf(&StrangerJoints::ChangeNumbers, GetParam(), {.usa = 1, .canada = 1});
}

TEST(StrangerJointsPlanted, HiddenNumbersAreFound) {
  ExpectFound([] { RunRoundsOf(&StrangerJoints::HideNumbers, REGION::USA, {.usa = 1}); });
}

}  // namespace
