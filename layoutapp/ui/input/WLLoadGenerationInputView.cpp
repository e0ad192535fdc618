#include "layoutapp/ui/input/WLLoadGenerationInputView.h"

#include "layoutapp/editor/DeleteGeneratedLoads.h"
#include "layoutapp/editor/LayoutCommands.h"
#include "layoutapp/ui/app/WLApp.h"
#include "layoutapp/ui/app/WLDocument.h"
#include "layoutapp/ui/app/WLMainFrame.h"

namespace {
constexpr int Form = 20176;
}  // namespace

WLLoadGenerationInputView::WLLoadGenerationInputView() : LayoutInputView(Form) {}

void WLLoadGenerationInputView::BindSubjects() {
  On(GenerationForm::Generate, Notify::Clicked, [this] { GetDoc().GenerateLoads(); });
  On(GenerationForm::GenerateAnew, Notify::Clicked, [this] { GetDoc().GenerateLoads(/*anew=*/true); });
  On(GenerationForm::Delete, Notify::Clicked, [this] { DeleteLoads(); });
  On(GenerationForm::ShowLoads, Notify::Clicked, [this] { PostCommand(LayoutCommand::Loads); });
  Bind(DescribeGeneration,
       [this](LayoutInput& input, const FieldEntry& entry) { return ApplyGeneration(input, choices_, entry); });
  AddPrompt(GenerationForm::FirstLevel, 21645);
  AddPrompt(GenerationForm::LastLevel, 21645);
  AddPrompt(GenerationForm::WindDirection, 21646);
  AddPrompt(GenerationForm::Faces, 21647);
  AddPrompt(GenerationForm::WeightLoad, 21650);
}

void WLLoadGenerationInputView::DeleteLoads() {
  if (CommitInput())
    GetDoc().Change(LayoutHint::LoadsChanged,
                    [](LayoutContent& content) -> Refusal { return DeleteGeneratedLoads(content) ? Refusal() : ""; });
}
