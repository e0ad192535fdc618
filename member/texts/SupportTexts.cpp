#include "member/texts/SupportTexts.h"

#include <algorithm>
#include <span>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/edition/EditionTraits.h"
#include "common/units/Lengths.h"
#include "common/units/Tolerances.h"
#include "platform/core/Text.h"

namespace {

// A text that stands for a code. If a code has several texts, all are understood, and the first one is written.
struct Word {
  const char* text;
  float code;
};
constexpr Word lengthWords[] = {{"", BearingLength::Unknown},
                                {"Column width", BearingLength::SupportWidth},
                                {"Panel width", BearingLength::SupportWidth},
                                {"Stud thickness", BearingLength::SupportWidth},
                                {"Column depth", BearingLength::SupportDepth},
                                {"Panel depth", BearingLength::SupportDepth}};
constexpr Word widthWords[] = {{"Same as beam", SameWidthAsMember},
                               {"Same as joist", SameWidthAsMember},
                               {"Same as panel", SameWidthAsMember},
                               {"Same as column", SameWidthAsMember}};
constexpr Word pointWidthWords[] = {{"Same as beam", SameWidthAsMember},
                                    {"Same as joist", SameWidthAsMember},
                                    {"Same as wall stud", SameWidthAsMember},
                                    {"Other dimension", SameWidthAsMember},
                                    {"Same as panel", SameWidthAsMember}};
constexpr Word pointLengthWords[] = {{">= 2 x Lb", BearingLength::PointContinuous},
                                     {"Continuous", BearingLength::PointContinuous},
                                     {"= Lb", BearingLength::PointSame},
                                     {"1/2 Lb", BearingLength::PointHalf},
                                     {"None", BearingLength::PointNone}};

std::string Write(std::span<const Word> words, float value, int imperialPrecision, bool label = false) {
  if (value <= 0)
    for (const Word& word : words)
      if (word.code == value) return word.text;
  return FormatLength(value, {.length = 1, .precision = IsMetric() ? 0 : imperialPrecision, .label = label});
}

template <class Set>
ParsedNumber Read(std::span<const Word> words, const std::string& text, Set&& set) {
  for (const Word& word : words) {
    if (!EqualNoCase(word.text, Trim(text))) continue;
    set(word.code);
    return {word.code, {}, false};
  }
  ParsedNumber length = ParseLength(text, 1);
  if (length && length.value < 0) length = {0, "A bearing length or width cannot be negative.", false};
  if (length) set(length.value);
  return length;
}

void AddWithPlies(std::vector<float>& widths, float width, bool builtUp) {
  for (int plies = 1; plies <= (builtUp ? 5 : 1); ++plies) widths.push_back(width * static_cast<float>(plies));
}

std::vector<float> GetWidthsOfSupport(const WSupportingMember& support) {
  std::vector<float> widths;
  if (support.support.type == SupportType::Hanger) {
    for (float inches : {1.5f, 1.75f, 2.0f, 2.25f, 2.0625f, 2.5f, 2.625f, 2.75f, 3.0f, 3.25f, 3.5f, 4.0f, 4.5f, 5.0f,
                         5.25f, 6.0f, 6.5f})
      widths.push_back(Inches(inches));
    return widths;
  }
  const GradeEntry* grade = support.GetGrade();
  if (!grade || !support.IsDesignableSupport()) return widths;
  const bool builtUp = support.GetMaterial()->multiPly != 0;
  const auto addDepths = [&](const WidthEntry& width) {
    for (const SectionEntry& section : width.sections) widths.push_back(section.d);
  };
  for (const WidthEntry& width : grade->GetWidths()) {
    switch (support.support.type) {
      case SupportType::Beam:
        AddWithPlies(widths, width.actual, builtUp);
        if (support.IsSteel())
          for (const SectionEntry& section : width.sections) widths.push_back(section.b);
        break;
      case SupportType::Column:
        AddWithPlies(widths, width.actual, builtUp);
        addDepths(width);
        break;
      case SupportType::SillPlate: return addDepths(width), widths;
      case SupportType::FloorPanel: break;  // its thickness is no bearing length
      default: addDepths(width);
    }
  }
  return widths;
}

// Bearing lengths for which the resistance of an I-joist is listed: the least, the greatest
// and one between them. `between` 0: none.
struct JoistBearings {
  float lower = 0, between = 0, upper = 0;
};
JoistBearings GetJoistBearings(const WMember& joist, SupportPlace place) {
  const GradeEntry* grade = joist.GetGrade();
  const SectionEntry* section = joist.GetSection();
  const CustomerOptions& customer = GetEdition();
  BearingLengths lengths{};
  if (grade)
    lengths = grade->bearingLength;
  else
    lengths = {
        {{Millimetres(customer.shortestJoistBearingInterior), 0, Millimetres(customer.longestJoistBearingInterior)},
         {Millimetres(customer.shortestJoistBearingAtEnds), 0, Millimetres(customer.longestJoistBearingAtEnds)}}};
  if (customer.longestInteriorBearing > 0 && section && section->d >= Inches(17.999f))
    lengths[0][2] = Millimetres(customer.longestInteriorBearing);
  const auto& [interior, exterior] = lengths;
  // The bearing lengths are listed for a whole series of joists, but the resistances for each joist of the series.
  // False if the table has no resistance for this joist on the least of these lengths.
  const bool carriesOnLeast = !section || !IsNearZero(section->bearingTable[1][0][0]);
  const bool hasBetween = !IsNearZero(exterior[1]);
  const float leastExterior = hasBetween && !carriesOnLeast ? exterior[1] : exterior[0];
  const float between = hasBetween && carriesOnLeast ? exterior[1] : 0;
  switch (place) {
    case SupportPlace::Interior: return {interior[0], between, interior[2]};
    case SupportPlace::Exterior: return {leastExterior, between, exterior[2]};
    default: return {std::max(interior[0], leastExterior), between, std::min(interior[2], exterior[2])};
  }
}

}  // namespace

std::string GetBearingLengthText(const WSupportingMember& support) {
  return Write(lengthWords, support.support.bearingLength, 2);
}
bool MayStandOnNarrowerWood(const WMember& upright, SupportType type) {
  const bool isOffered =
      upright.data.usage == Usage::Column || (upright.data.usage == Usage::WallPanel && upright.IsCLT());
  return isOffered && (type == SupportType::Beam || type == SupportType::SillPlate);
}
std::string GetBearingWidthText(const WSupportingMember& support) {
  return Write(widthWords, support.support.bearingWidth, 3);
}
std::string GetPointLoadBearingWidthText(const WSupportingMember& support) {
  return Write(pointWidthWords, support.support.pointLoadBearingWidth, 3);
}
std::string GetPointLoadBearingLengthText(const WSupportingMember& support, bool label) {
  return Write(pointLengthWords, support.support.pointLoadBearingLength, 2, label);
}

std::string GetLowerSupportText(const WSupportingMember& support, bool longForm) {
  const float length = support.support.pointLoadBearingLength;
  if (length == BearingLength::PointContinuous) return longForm ? "continuous lower support" : "Continuous";
  if (length == BearingLength::PointNone) return longForm ? "no lower support" : "None";
  const std::string text = GetPointLoadBearingLengthText(support, longForm);
  return longForm ? ReplaceAll("lower support = " + text, "= =", "=") : text;
}

std::string GetServiceText(const WSupportService& service) {
  std::string text = service.dry ? "dry" : "wet";
  if (service.incised) text += IsUSA() ? ", incised" : ", preservative";
  if (service.fireRetardantFactor != 1) text += Format(", fire-retardant (factor %.2f)", service.fireRetardantFactor);
  return text;
}

ParsedNumber SetBearingLengthText(WSupportingMember& support, const std::string& text) {
  return Read(lengthWords, text, [&](float length) { support.SetBearingLength(length); });
}
ParsedNumber SetBearingWidthText(WSupportingMember& support, const std::string& text) {
  return Read(widthWords, text, [&](float width) { support.support.bearingWidth = width; });
}
ParsedNumber SetPointLoadBearingWidthText(WSupportingMember& support, const std::string& text) {
  return Read(pointWidthWords, text, [&](float width) { support.support.pointLoadBearingWidth = width; });
}
ParsedNumber SetPointLoadBearingLengthText(WSupportingMember& support, const std::string& text) {
  return Read(pointLengthWords, text, [&](float length) { support.support.pointLoadBearingLength = length; });
}

std::vector<float> GetBearingWidthChoices(const WSupportingMember& support, SupportPlace place,
                                          const WMember& supported) {
  std::vector<float> widths = GetWidthsOfSupport(support);
  if (UsesEditionIJoistData(supported.GetMaterialType())) {
    const JoistBearings joist = GetJoistBearings(supported, place);
    for (float length : {joist.lower, joist.between, joist.upper})
      if (!IsNearZero(length)) widths.push_back(length);
    if (!IsNearZero(joist.lower))
      std::erase_if(widths, [&](float width) { return width < joist.lower - DefaultTolerance; });
  }
  std::ranges::sort(widths);
  const float same = Millimetres(1);
  const auto rest = std::ranges::unique(widths, [&](float a, float b) { return b - a <= same; });
  widths.erase(rest.begin(), rest.end());
  return widths;
}

std::vector<std::string> GetMaterialNames(SupportType type) {
  const DatabaseType list = WSupportingMember::GetDatabaseType(type);
  const bool hanger = list == DatabaseType::BeamAndJoist;
  std::vector<std::string> names;
  const auto add = [&](DatabaseType from, bool markRepeated) {
    bool isRepeated = false;  // true once a material of joists had the same name as one of beams
    for (const MaterialEntry* material : GetMaterialData().GetMaterialsInOrder(from)) {
      const MaterialType kind = material->materialType;
      isRepeated |= markRepeated && std::ranges::find(names, material->name) != names.end();
      if (EditionHas(EditionTrait::OwnGlulam) && ((kind == MaterialType::Glulam && material->edition == 0) ||
                                                  (type == SupportType::FloorPanel && kind != MaterialType::CLT)))
        continue;
      if (hanger ? kind == MaterialType::Steel : kind == MaterialType::IJoist) continue;
      names.push_back(isRepeated && kind != MaterialType::IJoist ? material->name + " Joist" : material->name);
    }
  };
  if (!hanger) return add(list, false), names;
  add(DatabaseType::Beam, false);
  if (!EditionHas(EditionTrait::HeadersOfBeamsOnly)) add(DatabaseType::Joist, true);
  return names;
}
