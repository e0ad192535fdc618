#include "connection/module/plates/FacePull.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace {

constexpr float Infinite = std::numeric_limits<float>::infinity();

// The lower part of the face plate presses on the wood and balances the pull at the top. Returns the height of the
// middle of this zone, if the pull acts at `height`.
float FindPivot(float height, float moment, const PlateFoot& foot) {
  const float besideSeat = std::max(0.0f, moment - foot.seatEnd * height);
  return (height - std::sqrt(std::max(0.0f, height * height - 2 * besideSeat / foot.strip))) / 2;
}

// The forces on a row of fasteners that are pulled off the girder. Each force is proportional to the fastener's height
// above the pivot about which the plate rotates.
struct RowPull {
  float onUppermost, sum;
};
RowPull PullRow(const PulledRow& row, float pivot, float moment, float pullout) {
  float sum = 0, squares = 0;
  for (int i = 0; i < row.count; ++i) {
    const float height = std::max(0.0f, row.GetHeight(i) - pivot);
    sum += height;
    squares += height * height;
  }
  const float perHeight = (moment + pullout * (row.GetMiddle() - pivot)) / squares;
  return {perHeight * (row.GetHeight(row.count - 1) - pivot), perHeight * sum};
}

// Returns the pull on the uppermost fastener if the whole plate is lifted off the girder, down to its lower end. If the
// plate extends far below the load, its lowest fasteners may not be pulled at all. They are then left out, and the
// fasteners above them share the pull.
float PullLiftedRow(const PulledRow& row, float moment, float pullout) {
  const float count = static_cast<float>(row.count);
  const float share = pullout / count, lean = 6 * moment / (count * (count + 1) * row.spacing);
  if (row.count == 1) return share;
  if (lean <= share) return share + lean;
  return PullLiftedRow({row.count - 1, row.lowest + row.spacing, row.spacing}, moment - pullout * row.spacing / 2,
                       pullout);
}

// Returns the pull on the uppermost fastener under the pull-out load that just lifts the lower end of
// the plate off the girder. A larger load may cause less pull there, if it acts below the upper
// fasteners. So this pull has to be checked too.
float PullRowAtLifting(const PulledRow& row, float moment) {
  const RowPull ofMoment = PullRow(row, 0, moment, 0), perPullout = PullRow(row, 0, 0, 1);
  if (perPullout.sum >= 1) return 0;
  return ofMoment.onUppermost + ofMoment.sum / (1 - perPullout.sum) * perPullout.onUppermost;
}

// Returns the pull on the uppermost fastener. The plate rotates about a pivot, the middle of the zone in which it
// presses on the wood, and each fastener is pulled in proportion to its height above this pivot. The given `pivot`
// is an estimate that is a little too high, and a few steps correct it. A large pull-out load lifts the plate off
// the wood, so that there is no such zone.
float PullUppermost(const PulledRow& row, float pivot, float moment, float pullout, const PlateFoot& foot) {
  constexpr int Steps = 4;
  for (int i = 0; i < Steps && pivot > 0; ++i) {
    const float pressure = PullRow(row, pivot, moment, pullout).sum - pullout;
    pivot = std::clamp((pressure - foot.seatEnd) / (2 * foot.strip), 0.0f, pivot);
  }
  const RowPull pull = PullRow(row, pivot, moment, pullout);
  if (pull.sum >= pullout || row.count == 1) return pull.onUppermost;
  return std::max(PullLiftedRow(row, moment, pullout), PullRowAtLifting(row, moment));
}

// Computes the pull if the pull-out load doesn't act below the middle of the fasteners. `above`: its height above that.
FacePull PullAtTop(const PulledRow& row, float moment, float pullout, const PlateFoot& foot, float above) {
  const float height = row.GetPullHeight();
  if (moment <= 0 && pullout <= 0) return {{row.count}};
  if (row.count == 0) return {{0, Infinite, Infinite}, Infinite};
  if (moment <= 0) return {{row.count, pullout / static_cast<float>(row.count)}, pullout};
  if (height <= 0) return {{row.count, Infinite, Infinite}, Infinite, moment, 0};
  const float both = moment + pullout * std::max(0.0f, row.GetMiddle() + above - height);
  const float pivot = FindPivot(height, both, foot), arm = height - pivot;
  return {.onFasteners = {row.count, PullUppermost(row, pivot, moment + pullout * above, pullout, foot),
                          PullUppermost(row, FindPivot(height, moment, foot), moment, 0, foot)},
          .onPlate = pullout + both / arm,
          .atFoot = both / arm,
          .footResistance = (foot.seatEnd + foot.strip * height / 2) * height / arm};
}

}  // namespace

float PulledRow::GetPullHeight() const {
  float sum = 0, squares = 0;
  for (int i = 0; i < count; ++i) {
    const float height = std::max(0.0f, GetHeight(i));
    sum += height;
    squares += height * height;
  }
  return sum > 0 ? squares / sum : 0;
}

// Computes the pull on the plate and its fasteners. A pull-out load that acts below the middle of the fasteners turns
// the plate the other way than the moment of the gravity load does: the lowest fastener is pulled most, and the upper
// end of the plate presses on the wood. The gravity load may be much smaller when the pull-out load acts, so neither
// relieves the other. The greater pull counts.
FacePull ComputeFacePull(const PulledRow& row, float moment, float pullout, const PlateFoot& foot,
                         const PulloutPlace& place) {
  FacePull pull = PullAtTop(row, moment, pullout, foot, std::max(0.0f, place.above));
  if (place.above >= 0 || pullout <= 0 || row.count == 0) return pull;
  const PulledRow fromTop{row.count, place.toTop, row.spacing};
  const FacePull turned = PullAtTop(fromTop, -place.above * pullout, pullout, {0, foot.strip}, 0);
  pull.onFasteners.all = std::max(pull.onFasteners.all, turned.onFasteners.all);
  pull.onPlate = std::max(pull.onPlate, turned.onPlate);
  if (turned.GetFootRatio() > pull.GetFootRatio()) {
    pull.atFoot = turned.atFoot;
    pull.footResistance = turned.footResistance;
    pull.pressesAtTop = true;
  }
  return pull;
}
