#pragma once
#include "building/lateral/WProgress.h"
#include "platform/ui/Progress.h"

// Shows the progress of a run: its step, the level and, in the US, the redundancy factors. The user may cancel the run.
class LayoutProgressDialog : public WProgress {
 public:
  explicit LayoutProgressDialog(const std::string& title);

  void Show(RunStage stage, int level) override;
  void ShowRedundancy(const std::array<float, 2>& factors) override;
  bool Advance(float share) override;

 private:
  CProgressDialog dialog_;
  float done_ = 0;  // completed share of the run
  std::string step_, redundancy_;
};
