#pragma once
// The depth of an I-joist that rises from both ends to a crest. The five values hang together: when one is set, another
// is solved so that both slopes meet in the crest, if possible one that was not set lately.
#include <array>
#include <optional>
#include <span>

class WTaperedJoist {
 public:
  enum Variable {
    LeftTaperedEnd,
    LeftTaper,
    TaperCrest,
    RightTaper,
    RightTaperedEnd
  };  // depth, slope, place, slope, depth
  enum class Outcome {
    Done = 0,
    OutOfRange = 1,  // and not taken
    Unsolved = 2     // taken, but the slopes do not meet
  };
  struct Limits {
    float leastDepth = 0, greatestDepth = 0, leastSlope = 0, greatestSlope = 0;
  } limits;

  WTaperedJoist() { Reset(); }
  void Reset();  // the limits stay

  float GetValue(Variable variable) const { return values_[variable]; }
  Outcome SetValue(Variable variable, float value);
  void StoreValue(Variable variable, float value) { values_[variable] = value; }  // as it is
  void SetFixed(Variable variable, bool fixed) { fixed_[variable] = fixed; }      // never solved
  bool IsConsistent() const;
  bool IsInRange(Variable variable, float value) const;

  float GetLength() const { return length_; }
  void SetLengthValue(float length) { length_ = length; }
  void ChangeLength(float length);  // the crest moves with it

 private:
  struct Recent {  // set last, and before it
    std::optional<Variable> last, before;
  };
  std::optional<float> Solve(Variable variable) const;
  bool IsCrestAcceptable() const;
  void Propagate(Variable changed);

  std::array<float, 5> values_{};
  std::array<bool, 5> fixed_{};
  float length_ = 0;
  Recent recent_, order_;  // order_: by which the candidates were last arranged
};
