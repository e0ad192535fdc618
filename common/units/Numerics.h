#pragma once
#include <functional>
#include <span>
#include <vector>

enum class Rounding { Nearest = 0, Up = 1, Down = 2 };
double RoundToPower(double x, int power, Rounding mode = Rounding::Nearest);  // at 10^power; halves away from zero
inline double RoundToDecimals(double x, int decimals) {
  return RoundToPower(x, -decimals);
}
int DecimalsNeeded(double x);  // 0 to 4; a twentieth of the last one shown is no reason for another
double RoundUpToMultiple(double a, double b);

// The signed number of steps that reach |x| within the tolerance, which grows with every step if `growing`. Without a
// hit below `maximum` steps: the whole steps in x.
int StepCount(float x, float step, float tolerance, bool growing, int maximum);

// Where there are no values: 1e10, 0, 1e10, -1e10.
float MinAbs(std::span<const float> values);
float MaxAbs(std::span<const float> values);
float MinValue(std::span<const float> values);
float MaxValue(std::span<const float> values);

// Between the points of a table, whose x ascend; beyond its ends the first or last y.
enum class TableScale { Linear, LogLog };
float InterpolateTable(float x, std::span<const float> xs, std::span<const float> ys,
                       TableScale scale = TableScale::Linear);

// Area between a and b under the polyline through points of ascending x, and the place that halves it.
struct PolylineArea {
  bool found = false;  // a lies within the points
  float area = 0;
  float halfPosition = 0;
};
PolylineArea AreaUnderPolyline(float a, float b, std::span<const float> x, std::span<const float> y);

// Newton's iteration from x; true when the last change was below the tolerance.
bool SolveNewton(double& x, const std::function<double(double)>& function,
                 const std::function<double(double)>& derivative, double tolerance, int maximumIterations,
                 bool nonNegative);

// One ascending list out of two. Of two values equal within the tolerance (0: relatively equal) the second list's
// stays.
std::vector<float> MergeSortedValues(std::span<const float> first, std::span<const float> second, float tolerance,
                                     bool secondInInches);

float DegreesToRadians(float degrees);
