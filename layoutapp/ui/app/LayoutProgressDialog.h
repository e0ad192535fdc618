#pragma once
#include "building/lateral/WProgress.h"
#include "platform/ui/Progress.h"

// How far a run is: its step, the level, and US the redundancy factors. The user may stop it.
class LayoutProgressDialog : public WProgress {
 public:
  explicit LayoutProgressDialog(const std::string& title);

  void Show(RunStage stage, int level) override;
  void ShowRedundancy(const std::array<float, 2>& factors) override;
  bool Advance(float share) override;

 private:
  CProgressDialog dialog_;
  float done_ = 0;  // of the run
  std::string step_, redundancy_;
};
