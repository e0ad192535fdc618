#include "connection/module/details/DetailsChoices.h"

#include "connection/module/host/IMethod.h"
#include "connection/module/host/JointReport.h"
#include "connection/module/host/ModuleNumbers.h"
#include "connection/module/topology/IBeamToBeamSloped.h"

namespace ChoicesText {
enum : int { Unknown = 10, ThicknessHint = 143, Thickness = 1100, Grade };
}

const std::string& GetUnknownText() {
  return ModuleText(ChoicesText::Unknown);
}

const ConnectorFormats& DetailsChoices::GetFormats() const {
  return method_.GetSettings().formats;
}

bool DetailsChoices::HasJoint() const {
  return method_.joint.girder.depth > 0;
}

DetailsLine DetailsChoices::DescribeNamed(DetailsField field, int caption, int hint, float value,
                                          std::vector<DetailsChoice> choices) const {
  choices.insert(choices.begin(), {GetUnknownText(), 0});
  DetailsLine line{field, ModuleText(caption), {}, ModuleText(hint), std::move(choices)};
  for (const DetailsChoice& choice : line.choices)
    if (IsSameSize(choice.value, value)) line.shown = choice.text;
  return line;
}

DetailsLine DetailsChoices::DescribeCounts(DetailsField field, int caption, int hint, int count,
                                           std::span<const int> counts) const {
  std::vector<DetailsChoice> choices;
  for (const int offered : counts) choices.push_back({Format("%d", offered), static_cast<float>(offered)});
  DetailsLine line = DescribeNamed(field, caption, hint, 0, std::move(choices));
  if (count != 0) line.shown = Format("%d", count);
  return line;
}

DetailsLine DetailsChoices::DescribeLengths(DetailsField field, int caption, int hint, float length,
                                            std::span<const float> lengths, JointQuantity quantity) const {
  const auto text = [&](float mm) { return GetFormats().BareLength(mm, quantity, FormatUse::Input); };
  std::vector<DetailsChoice> choices;
  for (const float offered : lengths)
    if (choices.empty() || choices.back().text != text(offered)) choices.push_back({text(offered), offered});
  DetailsLine line = DescribeNamed(field, caption, hint, 0, std::move(choices));
  if (!IsNil(length)) line.shown = text(length);
  line.unit = GetFormats().GetLengthUnit();
  line.typing = DetailsLine::Typing::Length;
  return line;
}

DetailsLine DetailsChoices::DescribeThickness() const {
  return DescribeLengths(DetailsField::Thickness, ChoicesText::Thickness, ChoicesText::ThicknessHint,
                         method_.GetDetails().plateThickness,
                         GetPlateThicknesses(method_.GetSettings(), GetFormats().units), JointQuantity::PlateThickness);
}

DetailsLine DetailsChoices::DescribeGrade() const {
  const ModuleSettings& settings = method_.GetSettings();
  DetailsLine line{DetailsField::Grade, ModuleText(ChoicesText::Grade)};
  line.hint = ModuleText(Choose(CodeTexts::SteelGradeHint, settings));
  for (const PlateSteel& steel : GetPlateSteels(settings)) line.choices.push_back({steel.name, steel.key});
  line.shown = FindPlateSteel(method_.GetDetails().steelGrade, settings).name;
  return line;
}
