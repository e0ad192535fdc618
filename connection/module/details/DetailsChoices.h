#pragma once
// The choices in the details panel of one fastener group, and the effects of each choice, without any window.
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "connection/module/host/ConnectorFormats.h"

class IMethod;

// The values in a details panel, in the order of its lines.
enum class DetailsField {
  Size,
  Length,
  Rows,
  PerRow,
  SpacingPerp,
  SpacingPar,
  Thickness,
  Grade,
  MaxPlateLength,
  EndDistance,
  EdgeDistance,
};

struct DetailsChoice {
  std::string text;
  float value = 0;
};

struct DetailsLine {
  DetailsField field;
  std::string caption, unit = {}, hint = {};
  std::vector<DetailsChoice> choices = {};
  std::string shown = {};  // current value, as the window shows it
  enum class Typing { None, Length, Count } typing = Typing::None;
  bool enabled = true;
};

// The lines in the part of the window where users enter details of the fasteners. Each kind of fastener adds its own
// lines and rules; plate thickness and steel grade are the same for all.
class DetailsChoices {
 public:
  explicit DetailsChoices(IMethod& method) : method_(method) {}
  virtual ~DetailsChoices() = default;

  virtual std::vector<DetailsLine> Describe() const = 0;
  // Sets a value, and clears or adjusts other values that no longer fit it. `typed`: the user is
  // still typing, so the value may be only the beginning of another one, like the 1 of 12. Then some
  // of the other values aren't adjusted yet.
  virtual void Set(DetailsField field, float value, bool typed) = 0;
  // Has to be called after the joint has changed. Clears the values that no longer fit it, or
  // replaces them by the nearest ones that fit.
  virtual void FitToJoint() = 0;
  // True for face plates that set thickness and steel grade for the side plates too. The part of the window for the
  // side plates then only shows these values.
  virtual bool OwnsPlateSteel() const { return false; }

 protected:
  const ConnectorFormats& GetFormats() const;
  bool HasJoint() const;  // false: the members aren't known yet, so nothing limits the values

  // These functions return the line of the window in which the user chooses a count, a length or a named value. The
  // list of choices begins with "(unknown)". `caption`, `hint`: numbers of the text in front of the field, and of its
  // explanation in the status bar.
  DetailsLine DescribeCounts(DetailsField field, int caption, int hint, int count, std::span<const int> counts) const;
  DetailsLine DescribeLengths(DetailsField field, int caption, int hint, float length, std::span<const float> lengths,
                              JointQuantity quantity) const;
  DetailsLine DescribeNamed(DetailsField field, int caption, int hint, float value,
                            std::vector<DetailsChoice> choices) const;
  DetailsLine DescribeThickness() const;
  DetailsLine DescribeGrade() const;

 private:
  IMethod& method_;
};

const std::string& GetUnknownText();
