#include "member/design/tables/TableProducts.h"

#include <algorithm>
#include <cmath>

#include "common/units/UnitConversion.h"
#include "member/model/joist/DepthProfile.h"

namespace {

void AddByDepth(std::vector<WProduct>& table, WProduct product) {
  const float tolerance = ToInternalLength(1, Metric, Scale::Millimetre);
  const auto last = std::find_if(table.rbegin(), table.rend(), [&](const WProduct& other) {
    return std::fabs(other.GetSection()->d - product.GetSection()->d) <= tolerance;
  });
  table.insert(last == table.rend() ? table.end() : last.base(), std::move(product));
}

}  // namespace

WMember MakeTrial(const WMember& member, const CatalogueChoice& choice) {
  WMember trial = WithSection(member, choice);
  trial.data.spanType = SpanType::Clear;
  return trial;
}

bool GenerateTable(WMember& member, const DesignSettings& settings, const TableProgress& progress,
                   const std::function<bool(const CatalogueChoice&, WProduct&)>& fill) {
  if (HasChangingDepth(member)) return false;  // a row stands for one depth
  int total = 0, done = 0;
  ForEachChoice(member, settings, [&](const CatalogueChoice&) { return ++total, SearchStep::Next; });
  std::vector<WProduct> table;
  bool anything = false, ended = false;
  ForEachChoice(member, settings, [&](const CatalogueChoice& choice) {
    WProduct product = choice.MakeProduct();
    anything |= fill(choice, product);
    AddByDepth(table, std::move(product));
    ended = progress && !progress(++done, total);
    return ended ? SearchStep::Stop : SearchStep::Next;
  });
  if (ended || !anything) table.clear();
  member.results.candidates = std::move(table);
  return anything && !ended;
}
