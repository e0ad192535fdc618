#include "layoutapp/ui/input/WLMemberVerticesDlg.h"

#include "layoutapp/editor/FramingTools.h"
#include "layoutapp/ui/app/WLApp.h"
#include "layoutapp/ui/app/WLDocument.h"
#include "layoutapp/ui/app/WLMainFrame.h"
#include "platform/core/AskUser.h"

WLMemberVerticesDlg::WLMemberVerticesDlg(CWnd* parent, const LayoutInput& input, const FramingPart& part)
    : CDialog(VerticesForm::Form, parent), editor_(input.editor), vertices_(input, part) {
  fields_.Add({.describe = [this] { return vertices_.Describe(); },
               .apply = [this](const FieldEntry& entry) { return vertices_.Apply(entry); }});
}

bool WLMemberVerticesDlg::OnInitDialog() {
  fields_.Show();
  return CDialog::OnInitDialog();
}

void WLMemberVerticesDlg::OnOK() {
  if (!fields_.Commit()) return;
  const Refusal refusal = vertices_.PutInto(editor_);
  if (refusal && !refusal->empty()) return TellUser(*refusal);
  CDialog::OnOK();
}

void EditVertices(WLDocument& document) {
  const std::vector<FramingPart> parts = GetSelectedParts(document.GetEditor().GetSelection());
  if (parts.size() != 1) return;
  const LayoutSettings settings = document.GetSettings();
  const AppliedSettings units(settings);
  const LayoutInput input{document.GetEditor(), settings, GetLayoutFeatures()};
  WLMemberVerticesDlg(&WLApp::Get().GetMainFrame(), input, parts.front()).DoModal();
}
