#pragma once
#include <functional>
#include <span>
#include <vector>

enum class Rounding { Nearest = 0, Up = 1, Down = 2 };
// Rounds to a multiple of 10^power. Halves are rounded away from zero.
double RoundToPower(double x, int power, Rounding mode = Rounding::Nearest);
inline double RoundToDecimals(double x, int decimals) {
  return RoundToPower(x, -decimals);
}
// Returns how many decimals a number needs, from 0 to 4. If the rest is below a twentieth of the last
// decimal's unit, no further decimal is needed.
int DecimalsNeeded(double x);
double RoundUpToMultiple(double a, double b);

// Returns how many steps add up to x within the tolerance. The number is negative if x and `step`
// have different signs. `growing`: the tolerance grows with each step. If no number below `maximum`
// fits, returns the number of whole steps in x.
int StepCount(float x, float step, float tolerance, bool growing, int maximum);

// MinAbs and MaxAbs return the least and the greatest magnitude, MinValue and MaxValue the least and the greatest
// value. Without values, the four functions return 1e10, 0, 1e10 and -1e10.
float MinAbs(std::span<const float> values);
float MaxAbs(std::span<const float> values);
float MinValue(std::span<const float> values);
float MaxValue(std::span<const float> values);

// The scales on which values between the points of a table are interpolated.
enum class TableScale { Linear, LogLog };
// Returns the y that belongs to `x`, interpolated between the points of a table with ascending `xs`.
// Outside the table, returns the first or last y.
float InterpolateTable(float x, std::span<const float> xs, std::span<const float> ys,
                       TableScale scale = TableScale::Linear);

// The area between a and b under a polyline through points of ascending x, and the position that halves this area.
struct PolylineArea {
  bool found = false;  // false: a lies outside the points
  float area = 0;
  float halfPosition = 0;
};
PolylineArea AreaUnderPolyline(float a, float b, std::span<const float> x, std::span<const float> y);

// Solves an equation by Newton's method, starting from x. Returns true if the
// last change was smaller than the tolerance.
bool SolveNewton(double& x, const std::function<double(double)>& function,
                 const std::function<double(double)>& derivative, double tolerance, int maximumIterations,
                 bool nonNegative);

// Merges two ascending lists. If two values are equal within the tolerance, only that of the second list is kept. With
// tolerance 0, values are compared relative to their size.
std::vector<float> MergeSortedValues(std::span<const float> first, std::span<const float> second, float tolerance,
                                     bool secondInInches);

float DegreesToRadians(float degrees);
