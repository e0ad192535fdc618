#include "building/anchorage/WHolddown.h"

#include <algorithm>
#include <array>

#include "common/settings/SettingsArchive.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

const CRuntimeClass& classRecord = RegisterClass({"WHolddown", 3, nullptr, nullptr});
const CRuntimeClass& displacementRecord = RegisterClass({"WHolddownDisplacement", 3, nullptr, nullptr});
constexpr float nothingFound = 10000;  // larger than any difference between two post sizes

const std::array<std::string, 2> anchorTexts{"No anchor bolt", "Has anchor bolt"};

float PostTolerance() {
  return IsMetricBasis() ? 2.0f : 0.04f;
}

}  // namespace

void WHolddownDisplacement::Serialize(CArchive& archive) {
  const int schema = SettingsSchema(archive, displacementRecord);
  archive& studWidth& studDepth& capacity;
  if (IsUSA()) archive& displacementAtStrength;
  if (IsCanada() || schema >= 3)
    archive& displacement;
  else
    displacement = displacementAtStrength;
  archive& note;
  if (schema >= 2) archive& capacitySPF;
  if (!IsUSA() || schema >= 3) return;
  constexpr int OneCapacityForAllLumber = 20194;
  if (capacitySPF <= 0) NoteConversion(archive, LoadText(OneCapacityForAllLumber));
  capacitySPF = capacitySPF > 0 ? std::min(capacitySPF, capacity) : capacity;
}

void WHolddown::Serialize(CArchive& archive) {
  const int schema = SettingsSchema(archive, classRecord);
  WOverturningRestraint::Serialize(archive);
  archive& anchor& compensatesShrinkage& slippageIncluded& boltFasteners;
  archive& fastenerDiameter& fastenerCount& boltMaximumLength;
  if (schema >= 2) archive& boltDiameter;
  if (archive.IsStoring()) {
    float inUse = GetBoltCentreLine();
    archive& inUse;
  } else if (schema >= 3) {
    archive& boltCentreLine;
  }
  archive& displacements;
}

float WHolddown::GetBoltCentreLine() const {
  if (anchor == HolddownAnchor::NoBolt) return 0;
  return IsNearZero(boltCentreLine) ? ToInternalLength(1, Imperial, Scale::Inch) : boltCentreLine;
}

// Returns the row whose post is nearest in size to the given one, but no larger. If there is
// none, rows that need a deeper post count too.
WHolddown::Choice WHolddown::FindDisplacement(float postDepth, float postWidth, DisplacementKind kind, bool spf) const {
  const float tolerance = PostTolerance();
  Choice choice;
  for (bool deeper : {false, true}) {
    float nearestDepth = nothingFound, nearestWidth = nothingFound;
    for (const WHolddownDisplacement& row : displacements) {
      if (deeper && row.studDepth - tolerance > postDepth) postDepth = row.studDepth;
      const float depth = postDepth - row.studDepth, wider = postWidth - row.studWidth;
      // By how much the given post is wider than the post for which `row` has the displacement. If
      // the given post is narrower by a rounding difference, both count as equally wide: two studs
      // of 38 mm are meant to be a post of 3 in.
      const float width = std::max(wider, 0.0f);
      if (depth < -tolerance || wider < -tolerance || depth > nearestDepth + DefaultTolerance) continue;
      const bool nearer = width < nearestWidth - DefaultTolerance ||
                          (AreEqual(width, nearestWidth) && depth < nearestDepth - DefaultTolerance);
      if (!nearer) continue;
      nearestDepth = depth;
      nearestWidth = width;
      choice.row = &row;
      choice.deeperPost = deeper;
    }
    if (choice.row) break;
  }
  if (!choice.row) return choice;
  choice.capacity = spf ? choice.row->capacitySPF : choice.row->capacity;
  choice.displacement =
      kind == DisplacementKind::AtStrength && IsUSA() ? choice.row->displacementAtStrength : choice.row->displacement;
  return choice;
}

std::string DescribePostNote(const std::string& holddown, const WHolddownDisplacement& post) {
  constexpr int noteForPost = 20548, noteForDepth = 20549;
  constexpr NumberStyle size{.length = 1, .label = true};
  const std::string depth = FormatLength(post.studDepth, size);
  if (post.studWidth <= 0) return Format(LoadText(noteForDepth), holddown, depth, post.note);
  return Format(LoadText(noteForPost), holddown, depth, FormatLength(post.studWidth, size), post.note);
}

std::string GetAnchorText(HolddownAnchor anchor) {
  const auto index = static_cast<size_t>(anchor);
  return index < anchorTexts.size() ? anchorTexts[index] : "None";
}

int FindAnchor(std::string_view text) {
  for (size_t i = 0; i < anchorTexts.size(); ++i) {
    if (EqualNoCase(anchorTexts[i], text)) return static_cast<int>(i);
  }
  return -1;
}
