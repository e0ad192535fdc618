#pragma once
// What the details panel of one fastener group offers and what a choice changes, without a window.
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "connection/module/host/ConnectorFormats.h"

class IMethod;

// In the order of the panel's lines.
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
  std::string shown = {};  // the record's value
  enum class Typing { None, Length, Count } typing = Typing::None;
  bool enabled = true;
};

// A fastener adds its lines and rules; plate thickness and steel grade are the same for all.
class DetailsChoices {
 public:
  explicit DetailsChoices(IMethod& method) : method_(method) {}
  virtual ~DetailsChoices() = default;

  virtual std::vector<DetailsLine> Describe() const = 0;
  // Takes a value and makes unknown what no longer fits beside it. A typed value may be the beginning of another.
  virtual void Set(DetailsField field, float value, bool typed) = 0;
  // After the joint has changed.
  virtual void FitToJoint() = 0;
  // Face plates: the side plates' panel only shows thickness and grade.
  virtual bool OwnsPlateSteel() const { return false; }

 protected:
  const ConnectorFormats& GetFormats() const;
  bool HasJoint() const;  // before the first one there are no limits to ask for

  // Each begins with "(unknown)". Texts are numbers of the string table.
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
