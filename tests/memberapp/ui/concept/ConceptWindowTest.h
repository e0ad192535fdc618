#pragma once
// Draws a new concept with mouse and keys in the complete Membrix. Gridpoints have names such as "B.2".
#include "memberapp/concept/edit/Gridlines.h"
#include "memberapp/concept/editor/ConceptBarFields.h"
#include "memberapp/document/MemberWorkspace.h"
#include "memberapp/ui/concept/ConceptCommands.h"
#include "memberapp/ui/concept/WSConceptBar.h"
#include "memberapp/ui/concept/WSConceptDoc.h"
#include "memberapp/ui/concept/WSConceptView.h"
#include "platform/core/File.h"
#include "platform/ui/FileDialog.h"
#include "tests/Folders.h"
#include "tests/PdfText.h"
#include "tests/memberapp/ui/MembrixTest.h"

class ConceptWindowTest : public MembrixTest {
 protected:
  explicit ConceptWindowTest(REGION region = REGION::USA) : MembrixTest(region) {
    app_->GetWorkspace().viewOptions.WorkAreaX = Bays(4);
    app_->GetWorkspace().viewOptions.WorkAreaY = Bays(2);
    Window().Press("Alt+O");
  }

  WSConceptDoc& Concept() { return *WSConceptDoc::Find(); }
  const ConceptPlan& Plan() { return Concept().GetContent().plan; }
  Driver Mouse() { return Window().In(*Concept().GetPlanView()); }
  Driver Bar() { return Window().In(WSConceptBar::Get()); }
  std::string Prompt() { return app_->GetMainFrame().GetMessageText(); }
  std::string LastMessage() { return GetLastMessage(user_); }
  // Leaves out the message about the grade of new design groups, since nearly every new plan causes it.
  static std::string GetLastMessage(const ScriptedUser& user) {
    for (auto question = user.asked.rbegin(); question != user.asked.rend(); ++question)
      if (!question->text.starts_with("SELECT STRUCTURAL")) return question->text;
    return "";
  }

  // Saves the active view in the build folder, so that it can be looked at, and returns the text of its pages.
  std::string Print(const std::string& name) {
    const std::string path = BuildPath() + name + ".pdf";
    RemoveFile(path);
    ScriptedFiles files{path};
    Window().Choose(MembrixCommand::SaveAsPdf);
    return ReadPdfText(path);
  }

  // A bay is 12 ft or 3.6 m.
  float Bays(float count) const { return count * (region_ == REGION::USA ? 144 : 3600); }
  CPoint At(float baysEast, float baysNorth) {
    return Concept().GetPlanView()->GetWindow().ToPixel({Bays(baysEast), Bays(baysNorth)});
  }
  GRIDPOINT Point(const std::string& name) { return ParseGridpointList(Plan(), name, 1, 1).value().front(); }
  CPoint At(const std::string& name) {
    return Concept().GetPlanView()->GetWindow().ToPixel(Plan().GetGridPoint(Point(name)));
  }
  void Click(std::initializer_list<const char*> points) {
    for (const char* point : points) Mouse().ClickAt(At(point));
  }
  void Drag(const char* from, const char* to) { Mouse().DragFromTo(At(from), At(to)); }

  // Draws the gridlines A, B and C at distances of one bay, and the gridlines 1 and
  // 2 at a distance of one and a third bays.
  void DrawGrid() { Mouse().ClickAt(At(0, 0)).ClickAt(At(1, 4 / 3.0f)).ClickAt(At(2, -0.1f)); }
  // Draws a wall on gridline A, beams between columns on gridlines B and C, and joists perpendicular to them.
  void DrawFraming() {
    Window().Press("Ctrl+W");
    Drag("A.1", "A.2");
    Window().Press("Ctrl+C");
    Click({"B.1", "B.2", "C.1", "C.2"});
    Window().Press("Ctrl+B");
    Drag("B.1", "B.2");
    Drag("C.1", "C.2");
    Window().Press("Ctrl+J");
    Click({"A.1", "B.1", "B.2", "A.2", "B.1", "C.1", "C.2", "B.2"});
  }
  void ChooseLoad(const char* type, const char* distribution, const std::string& magnitude) {
    Window().Press("Ctrl+L");
    Bar().Choose(ConceptBarForm::LoadType, type).Choose(ConceptBarForm::Distribution, distribution);
    Bar().Type(ConceptBarForm::Magnitude, magnitude);
  }
  void DrawAreaLoad(const char* type, const std::string& magnitude) {
    ChooseLoad(type, "Area", magnitude);
    Click({"A.1", "C.1", "C.2", "A.2"});
  }
};
