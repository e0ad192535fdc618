#include "layoutapp/ui/input/WLFramingInputViews.h"

#include "layoutapp/choices/framing/FramingInput.h"
#include "layoutapp/ui/app/WLApp.h"
#include "layoutapp/ui/app/WShowOnceMessageBox.h"
#include "member/model/ModelMembers.h"
#include "memberapp/choices/InputControls.h"
#include "platform/core/AskUser.h"

void FramingInputView::BindSubjects() {
  LayoutWorkspace& workspace = WLApp::Get().GetWorkspace();
  choices_.library = &workspace.standardWalls;
  choices_.current = kind_ == FramingKind::Beam     ? &CurrentStandardBeamIndex
                     : kind_ == FramingKind::Column ? &CurrentStandardColumnIndex
                                                    : &workspace.standardJoistArea;
  choices_.drawnAngle = kind_ == FramingKind::Beam ? &workspace.beamAngle : &workspace.areaAngle;
  choices_.saveLibrary = [&workspace] { TellFailures([&] { workspace.SaveStandardWalls(); }); };
  choices_.tellGroup = [this, &workspace](const std::string& text) {
    workspace.standardWallsChanged = true;
    WShowOnceMessageBox(text, this).ShowOnce(workspace.framingNoticesToCome[static_cast<size_t>(kind_)]);
  };
  Bind([this](const LayoutInput& input) { return DescribePlace(input, kind_, choices_); },
       [this](LayoutInput& input, const FieldEntry& entry) { return ApplyPlace(input, kind_, choices_, entry); });
  Bind([this](const LayoutInput& input) { return DescribeStandards(input, kind_, choices_); },
       [this](LayoutInput& input, const FieldEntry& entry) { return ApplyStandards(input, kind_, choices_, entry); });
  if (CWnd* place = GetDlgItem(FireForm::Sketch)) exposedSides_.CreateCanvas(*place);
  Bind(
      [this](const LayoutInput& input) {
        const WMember* member = GetShownMember(input, kind_, choices_);
        exposedSides_.Show(member ? *member : WMember());
        return DescribeMembers(input, kind_, choices_);
      },
      [this](LayoutInput& input, const FieldEntry& entry) { return ApplyToMembers(input, kind_, choices_, entry); });
}
