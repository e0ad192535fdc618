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

PlacesInSpans::PlacesInSpans(const WMember& member)
    : bearings_(member.GetBearingLengths()), last_(member.GetSpanCount() - 1), spans_(GetSpans(member)) {
  loads_.AppendCopies(member.data.loads);
}

PlacesInSpans::Spans PlacesInSpans::GetSpans(const WMember& member) const {
  const PerSupport supports = member.ComputeSupportLocations();
  Spans spans;
  float between = 0;
  for (int i = 0; i <= last_; ++i) {
    if (i > 0 && member.data.spanType == SpanType::Clear) between += bearings_[i];
    spans.starts[i] = supports[i] + between;
    spans.ends[i] = supports[i + 1] + between;
  }
  return spans;
}

void PlacesInSpans::Follow(WMember& member) const {
  const Spans now = GetSpans(member);
  for (int i = 0; i < loads_.GetSize(); ++i) {
    const WLoad& entered = *loads_.GetAt(i);
    if (entered.IsFullLength() || entered.GetMemberLoadType() == WMemberLoadType::ConcentratedLive) continue;
    const bool isOpening = entered.GetMemberLoadType() >= WMemberLoadType::WebHole;
    const auto follow = [&](float place) { return Follow(place, now, isOpening); };
    WLoad& load = *member.data.loads.GetAt(i);
    load.SetStart(follow(entered.GetStart()));
    load.SetEnd(follow(entered.GetEnd()));
    if (!entered.HasInitialStart()) continue;
    load.SetInitialStart(follow(entered.GetInitialStart()));
    load.SetInitialEnd(follow(entered.GetInitialEnd()));
  }
}

float PlacesInSpans::Follow(float place, const Spans& now, bool isOpening) const {
  int span = 0;
  while (span < last_ && place >= spans_.starts[span + 1]) ++span;
  const float start = spans_.starts[span], end = spans_.ends[span], before = end - start;
  // If a load lies on a bearing, or beyond the last span, it moves with the end of the span before it.
  if (place > end || !(before > 0)) return place - end + now.ends[span];
  const float scale = (now.ends[span] - now.starts[span]) / before, part = isOpening ? std::min(scale, 1.0f) : scale;
  return place - start <= end - place ? now.starts[span] + part * (place - start)
                                      : now.ends[span] - part * (end - place);
}

WMember MakeTrial(const WMember& member, const CatalogueChoice& choice) {
  WMember trial = WithSection(member, choice);
  const PlacesInSpans places(trial);
  trial.data.spanType = SpanType::Clear;
  places.Follow(trial);
  return trial;
}

bool GenerateTable(WMember& member, const DesignSettings& settings, const TableProgress& progress,
                   const std::function<bool(const CatalogueChoice&, WProduct&)>& fill) {
  if (HasChangingDepth(member)) return false;  // a row of the table has room for one depth only
  int total = 0, done = 0;
  ForEachChoice(member, settings, [&](const CatalogueChoice&) { return ++total, CatalogueStep::Next; });
  std::vector<WProduct> table;
  bool anything = false, ended = false;
  ForEachChoice(member, settings, [&](const CatalogueChoice& choice) {
    WProduct product = choice.MakeProduct();
    anything |= fill(choice, product);
    AddByDepth(table, std::move(product));
    ended = progress && !progress(++done, total);
    return ended ? CatalogueStep::Stop : CatalogueStep::Next;
  });
  if (ended || !anything) table.clear();
  member.results.candidates = std::move(table);
  return anything && !ended;
}
