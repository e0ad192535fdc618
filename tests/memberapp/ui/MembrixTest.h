#pragma once
// A test in the US; for Canada, the class passes REGION::Canada to the constructor of MembrixTest:
//   class BeamForm : public MembrixTest {};
//   TEST_F(BeamForm, ...) { NewBeam(); Input().Type(SpanForm::Length, "12\n"); Window().Press("Ctrl+R"); }
#include "common/units/UnitConversion.h"
#include "memberapp/ui/app/MembrixCommands.h"
#include "memberapp/ui/app/WSApp.h"
#include "memberapp/ui/app/WSMainFrame.h"
#include "memberapp/ui/app/WSMemberDoc.h"
#include "memberapp/ui/app/WSMemberFrame.h"
#include "platform/core/Text.h"
#include "tests/ProgramTest.h"

class MembrixTest : public ProgramTest<WSApp> {
 protected:
  explicit MembrixTest(REGION region = REGION::USA, OXRCustomer edition = OXRCustomer::Standard)
      : ProgramTest(region, edition) {
    Start();
  }

  // Starts the program so that a Run doesn't ask whether to save.
  void Start(std::vector<std::string> arguments = {}) {
    Launch(std::move(arguments));
    app_->GetSettings().preferences.SaveMode = SaveBeforeRun::Never;
    app_->GetMainWnd()->MoveWindow(CRect(0, 0, 1360, 900));  // the screen of tests is smaller than any user's
    Window().Settle();
  }

  WSMemberDoc& NewBeam() { return New(DocumentKind::Beam); }
  WSMemberDoc& NewColumn() { return New(DocumentKind::Column); }
  // Creates a beam or column of 12 ft under a dead load of 80 plf or 2000 lb, whose section is found by a Run.
  WSMemberDoc& NewLoaded(DocumentKind kind = DocumentKind::Beam);

  WSMemberDoc& Doc() { return *app_->GetCurrentMemberDocument(); }
  WMember& Member() { return Doc().GetMember(); }
  Driver Input() { return Window().In(Doc().GetFrame()->GetInputPane()); }  // the form, or the docked load input
  CView& ActiveView() { return *app_->GetMainFrame().MDIGetActive()->GetActiveView(); }

 private:
  WSMemberDoc& New(DocumentKind kind) {
    Window().Run([&] { app_->NewDocumentOfKind(kind); });
    return Doc();
  }
};

// The base class of tests that run for both countries, with TEST_P and
// INSTANTIATE_TEST_SUITE_P(Countries, Name, BothCountries).
class MembrixCountryTest : public MembrixTest, public testing::WithParamInterface<REGION> {
 protected:
  MembrixCountryTest() : MembrixTest(GetParam()) {}
};
inline const auto BothCountries = testing::Values(REGION::USA, REGION::Canada);

inline WSMemberDoc& MembrixTest::NewLoaded(DocumentKind kind) {
  WSMemberDoc& document = New(kind);
  const bool column = kind == DocumentKind::Column;
  WMember& member = document.GetMember();
  member.BuildSupportList({0, ToInternalLength(12, Imperial, Scale::Foot)}, 1, Cantilevers::None);
  member.CreateSupportingMembers();
  WLoad& load = *member.AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
  load.SetMemberLoadType(WMemberLoadType::Dead);
  load.SetDistribution(column ? WDistribution::Point : WDistribution::Line);
  load.SetFullLength(!column);
  if (column) load.SetOrientation(WLoadOrientation::Axial);
  load.SetMagnitudes(column ? ToInternalForce(2000, Imperial, Scale::Pound)
                            : ToInternalForcePerLength(80, Imperial, Scale::Pound, Scale::Foot));
  document.ContentChanged(nullptr, MemberHint::MemberReplaced);
  return document;
}
