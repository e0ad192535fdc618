#pragma once
// The depth of an I-joist that rises from both ends to a crest. Its five values depend on one another:
// when one is set, another is adjusted so that both slopes meet at the crest. If possible, the adjusted
// value is one that the user hasn't set recently.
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
  };  // depth and slope at the left, position of the crest, slope and depth at the right
  enum class Outcome {
    Done = 0,
    OutOfRange = 1,  // the value was rejected
    Unsolved = 2     // the value was accepted, but the slopes don't meet
  };
  struct Limits {
    float leastDepth = 0, greatestDepth = 0, leastSlope = 0, greatestSlope = 0;
  } limits;

  WTaperedJoist() { Reset(); }
  void Reset();  // resets the length and the five values, but neither the limits nor which values are fixed

  float GetValue(Variable variable) const { return values_[variable]; }
  Outcome SetValue(Variable variable, float value);
  void StoreValue(Variable variable, float value) { values_[variable] = value; }  // adjusts no other value
  // The five values depend on each other: SetValue adjusts another one to the new value, but none that is fixed.
  void SetFixed(Variable variable, bool fixed) { fixed_[variable] = fixed; }
  bool IsConsistent() const;
  bool IsInRange(Variable variable, float value) const;

  float GetLength() const { return length_; }
  void SetLengthValue(float length) { length_ = length; }
  void ChangeLength(float length);  // also moves the crest

 private:
  struct Recent {  // the variables that were set last and before last
    std::optional<Variable> last, before;
  };
  std::optional<float> Solve(Variable variable) const;
  bool IsCrestAcceptable() const;
  void Propagate(Variable changed);

  std::array<float, 5> values_{};
  std::array<bool, 5> fixed_{};
  float length_ = 0;
  // When the user sets a variable, another one is adjusted to it. `order_` has the two variables that were set last:
  // these are adjusted only if no other can be. `recent_` has them too, but Reset() clears it. The next variable that
  // is set after Reset() replaces both records; until then `order_` still spares the former variables.
  Recent recent_, order_;
};
