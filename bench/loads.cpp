// Measures the functions for lists of loads in large buildings. Fails if 10,000 loads take a tenth of a second, or if
// four times as many take much more than four times as long.
#include <cstdio>
#include <ctime>
#include <random>

#include "common/loads/LoadOrder.h"

namespace {

WLoadArray MakeLoads(int count) {
  WLoadArray loads;
  std::mt19937 random(7);
  const auto within = [&](int limit) { return static_cast<int>(random() % limit); };
  for (int i = 0; i < count; ++i) {
    WLoad* load = loads.AddNew();
    load->SetName("Line " + std::to_string(within(200)));
    load->SetLoadType(static_cast<WLoadType>(within(7)));
    load->SetLevel(1 + within(6));
    load->SetFace(static_cast<WFaceIndex>(within(4)));
    load->SetStart(static_cast<float>(within(50000)));
    load->SetEnd(load->GetStart() + static_cast<float>(1 + within(20000)));
    load->SetMagnitudes(static_cast<float>(within(100)), static_cast<float>(within(100)));
  }
  return loads;
}

template <class Run>
double Measure(const char* what, int count, Run run) {
  const std::clock_t start = std::clock();  // processor time of this process only
  const int result = run();
  const double time = 1000.0 * static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
  std::printf("%6d loads %-22s %8.2f ms (%d)\n", count, what, time, result);
  return time;
}

double MeasureAll(int count) {
  WLoadArray loads = MakeLoads(count);
  double total = Measure("sorted by 8 columns", count, [&] {
    SortByAttributes(loads, {}, {});
    return loads[0]->GetLevel();
  });
  total += Measure("searched by 20 keys", count, [&] {
    int found = 0;
    for (int i = 0; i < 20; ++i) found += loads.FindByStorey(i % 6).FindByLoadType(WLoadType(i % 7)).GetSize();
    return found;
  });
  total += Measure("merged into a profile", count, [&] { return loads.MergeOverlappingLoads().GetSize(); });
  return total;
}

}  // namespace

int main() {
  MeasureAll(1000);  // not counted: fills the caches
  const double first = MeasureAll(10000), second = MeasureAll(40000);
  const bool fast = first < 100 && second < 8 * first;
  std::printf("%s\n", fast ? "fast enough" : "TOO SLOW");
  return fast ? 0 : 1;
}
