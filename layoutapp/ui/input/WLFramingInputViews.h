#pragma once
#include "layoutapp/choices/framing/StandardFraming.h"
#include "layoutapp/ui/input/LayoutInputView.h"
#include "memberapp/ui/inputbase/ExposedSidesSketch.h"

// The forms of beams, columns and joist areas: their place, and what they consist of.
class FramingInputView : public LayoutInputView {
 public:
  FramingInputView(int form, FramingKind kind) : LayoutInputView(form), kind_(kind) {}
  bool EditsLibrary() const override { return choices_.draft.has_value(); }
  std::any GetChoices() const override { return choices_; }
  void SetChoices(const std::any& choices) override { choices_ = std::any_cast<FramingChoices>(choices); }

 protected:
  void BindSubjects() override;

 private:
  const FramingKind kind_;
  FramingChoices choices_;
  ExposedSidesSketch exposedSides_;
};

class WLBeamInputView : public FramingInputView {
 public:
  WLBeamInputView() : FramingInputView(20873, FramingKind::Beam) {}
};
class WLColumnInputView : public FramingInputView {
 public:
  WLColumnInputView() : FramingInputView(20597, FramingKind::Column) {}
};
class WLJoistInputView : public FramingInputView {
 public:
  WLJoistInputView() : FramingInputView(20876, FramingKind::JoistArea) {}
};
