#pragma once
// The search for a fastener layout. Its levels are nested choices, the outermost first. The
// first layout that suffices ends the search.
#include <functional>
#include <limits>
#include <optional>
#include <vector>

enum class SearchStep { Try, Skip, End };

// One level of the search, such as the number of rows. The function writes choice number `index` (0, 1, ...) of this
// level into a trial, which already has the choices of the outer levels.
template <class Layout>
using SearchLevel = std::function<SearchStep(Layout& trial, int index)>;

template <class Layout>
struct SearchOutcome {
  std::optional<Layout> layout;  // the first that suffices, or else the strongest; nothing: none resists any load
  float ratio = std::numeric_limits<float>::infinity();  // load over resistance of this layout
  bool anythingTried = false;
  bool IsAdequate() const { return ratio <= 1; }
};

// Tries the choices of all levels until a layout suffices, and writes the best layout into `outcome`. A level is one
// choice of the search, such as the number of rows (see SearchLevel). `getRatio(layout)`: returns the greatest ratio of
// load to resistance; infinite for a layout that resists nothing.
template <class Layout, class Rate>
void SearchLayouts(const std::vector<SearchLevel<Layout>>& levels, const Layout& chosen, const Rate& getRatio,
                   SearchOutcome<Layout>& outcome, size_t depth = 0) {
  if (depth == levels.size()) {
    constexpr float NoticeablyLess = 0.99999f;
    const float ratio = getRatio(chosen);
    outcome.anythingTried = true;
    if (ratio <= 1 || ratio < outcome.ratio * NoticeablyLess) outcome = {chosen, ratio, true};
    return;
  }
  for (int index = 0; !outcome.IsAdequate(); ++index) {
    Layout trial = chosen;
    const SearchStep step = levels[depth](trial, index);
    if (step == SearchStep::End) return;
    if (step == SearchStep::Try) SearchLayouts(levels, trial, getRatio, outcome, depth + 1);
  }
}

// Returns a level of the search that chooses one field of the layout from a
// list. It tries `values` one after the other.
template <class Layout, class Value>
SearchLevel<Layout> EachOf(Value Layout::*field, std::vector<Value> values) {
  return [field, values = std::move(values)](Layout& trial, int index) {
    if (index >= std::ssize(values)) return SearchStep::End;
    trial.*field = values[index];
    return SearchStep::Try;
  };
}

// Returns a level of the search that chooses a number, such as that of rows, which is stored in `field`. It tries 1, 2,
// 3 and so on, as long as the layout fits. If the user has set the number, only that is tried.
template <class Layout, class Fits>
SearchLevel<Layout> CountUp(int Layout::*field, int most, Fits fits) {
  return [=](Layout& trial, int index) {
    const bool isGiven = trial.*field != 0;
    if (index >= (isGiven ? 1 : most)) return SearchStep::End;
    if (!isGiven) trial.*field = index + 1;
    return fits(trial) ? SearchStep::Try : SearchStep::End;
  };
}
