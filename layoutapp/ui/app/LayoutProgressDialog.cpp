#include "layoutapp/ui/app/LayoutProgressDialog.h"

#include "common/units/NumberText.h"
#include "common/units/Units.h"
#include "layoutapp/document/LayoutTexts.h"
#include "layoutapp/ui/app/WLApp.h"
#include "layoutapp/ui/app/WLMainFrame.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

constexpr int Total = 1000;

}  // namespace

LayoutProgressDialog::LayoutProgressDialog(const std::string& title) : dialog_(title, &WLApp::Get().GetMainFrame()) {
  step_ = LoadText(LayoutText::RunSteps + static_cast<int>(RunStage::Initiating));
  dialog_.Open(Total, step_);
}

void LayoutProgressDialog::Show(RunStage stage, int level) {
  if (dialog_.IsCancelled()) stage = RunStage::Cancelling;
  step_ = LoadText(LayoutText::RunSteps + static_cast<int>(stage));
  if (level > 0) step_ = Format("Level %d: ", level) + step_;
  dialog_.SetText(step_ + redundancy_);
}

void LayoutProgressDialog::ShowRedundancy(const std::array<float, 2>& factors) {
  if (IsCanada()) return;
  redundancy_ = "\nRho (NS) = " + FormatNumber(factors[0], 1) + ", Rho (EW) = " + FormatNumber(factors[1], 1);
  dialog_.SetText(step_ + redundancy_);
}

bool LayoutProgressDialog::Advance(float share) {
  done_ += share;
  return dialog_.SetPosition(static_cast<int>(done_ * Total));
}
