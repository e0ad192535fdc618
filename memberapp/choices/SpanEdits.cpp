#include "memberapp/choices/SpanEdits.h"

namespace {

Cantilevers CantileversAt(bool start, bool end) {
  return static_cast<Cantilevers>((start ? 1 : 0) + (end ? 2 : 0));
}

std::vector<float> GetSpanLengths(const WMember& beam) {
  std::vector<float> lengths;
  for (int span = 0; span < beam.GetSpanCount(); ++span) lengths.push_back(beam.GetSpanLength(span));
  return lengths;
}

void SetSpans(WMember& beam, const std::vector<float>& lengths, Cantilevers cantilevers) {
  PerSupport locations{};
  for (size_t span = 0; span < lengths.size(); ++span) locations[span + 1] = locations[span] + lengths[span];
  beam.BuildSupportList(locations, static_cast<int>(lengths.size()), cantilevers);
  for (WNotch& notch : beam.beam->notches)
    if (notch.support >= 0 && notch.support < MaxSupports) notch.position1 = notch.position2 = locations[notch.support];
}

// Returns a copy of `model` as the support at an end of the member. End supports
// always restrain the member against rotation.
std::unique_ptr<WSupportingMember> MakeEndSupport(const WSupportingMember& model) {
  auto support = std::make_unique<WSupportingMember>(model);
  support->support.laterallySupported = true;
  return support;
}

// Adds missing supports: members of old files and of concepts may have none.
void CompleteSupports(WMember& beam, const WSupportingMember& model) {
  auto& supports = beam.data.supportingMembers;
  const size_t count = beam.GetSpanCount() > 0 ? beam.GetSupportCount() : 0;
  while (supports.size() < count) supports.push_back(MakeEndSupport(model));
  supports.resize(count);
}

// Clears the lateral support at interior nodes if there are only two supports. Two supports always restrain the
// member, so the form doesn't ask about them. If the user adds supports later, an interior one must not count as
// restraining before the user has said so.
void ReleaseInteriorSupports(WMember& beam) {
  if (beam.GetSupportCount() > 2) return;
  for (int node = 1; node < beam.GetSpanCount(); ++node)
    if (WSupportingMember* at = beam.GetSupportAt(node)) at->support.laterallySupported = false;
}

}  // namespace

void InsertSpan(WMember& beam, int after, float length, const WSupportingMember& model) {
  CompleteSupports(beam, model);
  ReleaseInteriorSupports(beam);
  std::vector<float> lengths = GetSpanLengths(beam);
  if (!lengths.empty()) {
    WSupportingMember interior = model;
    interior.support.laterallySupported = false;
    // The support at the start of the beam stays where it is. So a new first span (`after` is
    // -1) gets its new support at its right end.
    const int before = std::max(after, 0);
    beam.InsertSpanSupport(before, interior);
    for (WNotch& notch : beam.beam->notches)
      if (notch.support > before) ++notch.support;
  }
  lengths.insert(lengths.begin() + (after + 1), length);
  SetSpans(beam, lengths, beam.GetCantilevers());
  CompleteSupports(beam, model);
}

void ResizeSpan(WMember& beam, int span, float length) {
  std::vector<float> lengths = GetSpanLengths(beam);
  lengths.at(span) = length;
  SetSpans(beam, lengths, beam.GetCantilevers());
}

void RemoveSpan(WMember& beam, int span, const WSupportingMember& model) {
  CompleteSupports(beam, model);
  const int count = beam.GetSpanCount();
  const SpanKind kind = beam.GetSpanKind(span);
  const bool wasOnlyBackSpan =
      kind == SpanKind::Ordinary && count - beam.HasStartCantilever() - beam.HasEndCantilever() == 1;
  if (wasOnlyBackSpan) SetCantilevers(beam, Cantilevers::None, model);

  const int goneNode = kind == SpanKind::StartCantilever ? 0
                       : kind == SpanKind::EndCantilever ? count
                                                         : std::min(span + 1, count - 1);
  beam.RemoveSpanSupport(span);
  beam.RemoveNotchAtSupport(goneNode, true);
  if (count == 1) beam.beam->notches.clear();

  std::vector<float> lengths = GetSpanLengths(beam);
  lengths.erase(lengths.begin() + span);
  SetSpans(beam, lengths,
           CantileversAt(beam.HasStartCantilever() && kind != SpanKind::StartCantilever,
                         beam.HasEndCantilever() && kind != SpanKind::EndCantilever));
}

void SetCantilevers(WMember& beam, Cantilevers cantilevers, const WSupportingMember& model) {
  CompleteSupports(beam, model);
  ReleaseInteriorSupports(beam);
  auto& supports = beam.data.supportingMembers;
  const bool wasFreeAtStart = beam.HasStartCantilever(), wasFreeAtEnd = beam.HasEndCantilever();
  SetSpans(beam, GetSpanLengths(beam), cantilevers);
  if (wasFreeAtStart && !beam.HasStartCantilever()) supports.insert(supports.begin(), MakeEndSupport(model));
  if (wasFreeAtEnd && !beam.HasEndCantilever()) supports.push_back(MakeEndSupport(model));
  if (!wasFreeAtStart && beam.HasStartCantilever()) {
    supports.erase(supports.begin());
    beam.RemoveNotchAtSupport(0, false);
  }
  if (!wasFreeAtEnd && beam.HasEndCantilever()) {
    supports.pop_back();
    beam.RemoveNotchAtSupport(beam.GetSpanCount(), false);
  }
}
