#include "layoutapp/choices/pictures/PictureInput.h"

#include "common/text/UnknownControl.h"
#include "platform/core/AskUser.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

enum PictureText : int {
  ClickFirstPoint = 22048,
  EnterPlace = 22049,
  ClickSecondPoint = 22050,
  EnterDistance = 22051,
  ChooseFirstLevel = 29052,
  SameAsBelow = 29053,
  SomeLevelsWithout = 29056,
  ChoosePictures = 62073,
};

const QuantityField Place{.kind = Quantity::Length}, TrueDistance{.kind = Quantity::Length, .above = 0};

std::string GetInstruction(const PictureImport& import) {
  using enum PictureImport::Step;
  if (import.level == 0) return LoadText(ChoosePictures);
  switch (import.step) {
    case FirstPoint: return LoadText(ClickFirstPoint);
    case PictureImport::Step::Place: return LoadText(EnterPlace);
    case SecondPoint: return LoadText(ClickSecondPoint);
    case PictureImport::Step::Distance: return LoadText(EnterDistance);
  }
  return {};
}

// Ends the import. The user can now draw the blocks over the pictures.
Refusal EndImport(LayoutInput& input, PictureImport& import) {
  import = {};
  const Refusal refusal = input.editor.ChangeBeside(LayoutHint::PictureChanged, [](LayoutContent& content) -> Refusal {
    FillUpperLevels(content);
    content.progress.pictureImported = true;
    return {};
  });
  return refusal ? refusal : input.editor.SetAction(LayoutAction::Blocks);
}

Refusal GoOn(LayoutInput& input, PictureImport& import) {
  if (import.step == PictureImport::Step::Place) {
    import.step = PictureImport::Step::SecondPoint;
    return {};
  }
  if (import.distance <= 0) return LoadText(EnterDistance);
  const int level = import.level;
  const Refusal refusal = input.editor.ChangeBeside(LayoutHint::PictureChanged, [&](LayoutContent& content) {
    WLLevelPicture placed = content.pictures.at(level - 1);
    const Refusal fault = CalibratePicture(placed, import);
    if (!fault) ReplacePicture(content, level, placed);
    return fault;
  });
  if (refusal) return refusal;
  import.Begin(0);
  return FindLevelWithoutPicture(input.GetContent(), import) == 0 ? EndImport(input, import) : Refusal();
}

}  // namespace

FieldStates DescribePictures(const LayoutInput& input, const PictureImport& import) {
  using Step = PictureImport::Step;
  const std::vector<WLLevelPicture>& pictures = input.GetContent().pictures;
  const bool placing = import.level != 0, hasFirst = pictures.front().IsGiven();
  ChoiceList levels{.selected = import.levels - 1};
  for (int level = 1; level <= PictureForm::MostLevels; ++level) levels.texts.push_back(Format("%d", level));
  FieldStates fields{
      ShowChoices(PictureForm::Levels, levels).EnabledIf(!placing),
      ShowControl(PictureForm::Start).EnabledIf(!placing && hasFirst),
      ShowText(PictureForm::Heading, placing ? Format("Level %d", import.level) : "").ShownIf(placing),
      ShowText(PictureForm::Instruction, GetInstruction(import)),
      ShowQuantity(PictureForm::PlaceX, Place, import.place.x).ShownIf(placing && import.step == Step::Place),
      ShowQuantity(PictureForm::PlaceY, Place, import.place.y).ShownIf(placing && import.step == Step::Place),
      ShowText(PictureForm::Distance, import.distance > 0 ? TrueDistance.Write(import.distance) : "")
          .WithUnit(TrueDistance.GetUnit())
          .ShownIf(placing && import.step == Step::Distance),
      ShowControl(PictureForm::Next).EnabledIf(placing && !import.IsPicking()),
      ShowControl(PictureForm::Back).EnabledIf(placing && import.step != Step::FirstPoint)};
  for (int i = 0; i < PictureForm::MostLevels; ++i) {
    // Until the first point is placed, the user may still choose another file for this level.
    const bool isNew = import.level == i + 1 && import.step == Step::FirstPoint;
    const bool shown = i < import.levels, enabled = isNew || (!placing && (i == 0 || hasFirst));
    fields.push_back(ShowText(PictureForm::LevelRow + i, Format("Level %d", i + 1)).ShownIf(shown));
    fields.push_back(ShowControl(PictureForm::Choose + i).EnabledIf(enabled).ShownIf(shown));
    const bool isOfLevelBelow = i > 0 && pictures[i].IsGiven() && pictures[i] == pictures[i - 1];
    fields.push_back(
        ShowText(PictureForm::FileName + i, isOfLevelBelow ? LoadText(SameAsBelow) : GetFileName(pictures[i].fileName))
            .ShownIf(shown));
  }
  return fields;
}

Refusal ApplyPictures(LayoutInput& input, PictureImport& import, const FieldEntry& entry) {
  switch (entry.control) {
    case PictureForm::Levels: import.levels = entry.index + 1; return {};
    case PictureForm::PlaceX: return TakeQuantity(entry, Place, import.place.x);
    case PictureForm::PlaceY: return TakeQuantity(entry, Place, import.place.y);
    case PictureForm::Distance: return TakeQuantity(entry, TrueDistance, import.distance);
    case PictureForm::Back: import.GoBack(); return {};
    case PictureForm::Next: return GoOn(input, import);
    case PictureForm::Start: {
      if (!input.GetContent().pictures.front().IsGiven()) return LoadText(ChooseFirstLevel);
      const bool complete = FindLevelWithoutPicture(input.GetContent(), import) == 0;
      if (!complete && AskUser({LoadText(SomeLevelsWithout), Severity::Question, Buttons::YesNo}) == Answer::Yes)
        return {};
      return EndImport(input, import);
    }
    default: return ReportUnknownControl(entry.control);
  }
}

Refusal TakePicture(LayoutInput& input, PictureImport& import, int level, const WLLevelPicture& picture) {
  import.Begin(level);
  return input.editor.ChangeBeside(LayoutHint::PictureChanged, [&](LayoutContent& content) -> Refusal {
    ReplacePicture(content, level, picture);
    content.level = level;
    return {};
  });
}
