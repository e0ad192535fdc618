#pragma once
#include "platform/core/Archive.h"
#include "platform/core/File.h"
#include "platform/ui/App.h"
#include "platform/ui/Controls.h"
#include "platform/ui/DataExchange.h"
#include "platform/ui/Form.h"
#include "tests/Folders.h"

// A small program with documents. A beam has a form and a drawing next to each other. There are also notes.

class BeamDocument : public CDocument {
 public:
  std::string name = "Beam";
  float span = 4;
  int supports = 0;
  std::vector<float> loads;  // positions along the span

  void Serialize(CArchive& archive) override {
    archive& name& span& supports;
    loads.resize(archive.Count(loads.size(), sizeof(float)));
    for (float& load : loads) archive& load;
  }
  void DeleteContents() override {
    name = "Beam";
    span = 4;
    supports = 0;
    loads.clear();
  }
  void Change(CView* sender) {
    SetModifiedFlag();
    UpdateAllViews(sender);
  }
};

class BeamForm : public CFormView {
 public:
  BeamForm() : CFormView(100) {
    for (int field : {101, 102}) On(field, Notify::FocusLost, &BeamForm::OnEdited);
    On(103, Notify::Selected, &BeamForm::OnEdited);
    OnCommand(33000, &BeamForm::OnAddLoad, &BeamForm::CanAddLoad);
    OnCommand(33001, &BeamForm::OnRemoveLoads, &BeamForm::HasLoads);
  }
  BeamDocument& GetBeam() const { return static_cast<BeamDocument&>(*GetDocument()); }
  void OnUpdate(CView*, int, CObject*) override {
    UpdateData(false);
    SetDlgItemText(104, Format("%d loads", GetBeam().loads.size()));
  }

 protected:
  void DoDataExchange(CDataExchange& exchange) override {
    exchange.Text(101, GetBeam().name, 15);
    exchange.Number(102, GetBeam().span, {0, 30});
    exchange.Index(103, GetBeam().supports);
  }

 private:
  void OnEdited() {
    BeamDocument& beam = GetBeam();
    const auto before = std::tuple(beam.name, beam.span, beam.supports);
    if (UpdateData() && before != std::tuple(beam.name, beam.span, beam.supports)) beam.Change(this);
  }
  bool CanAddLoad() const { return GetBeam().span > 0; }
  void OnAddLoad() {
    GetBeam().loads.push_back(GetBeam().span / 2);
    GetBeam().Change(nullptr);
  }
  bool HasLoads() const { return !GetBeam().loads.empty(); }
  void OnRemoveLoads() {
    GetBeam().loads.clear();
    GetBeam().Change(nullptr);
  }
};

// Draws a beam on a window, on paper or in a recording.
inline void DrawBeam(CDC& dc, const BeamDocument& beam, bool dimensions) {
  const double left = 100, right = 900, axis = 260;
  dc.SetPen({.width = 8, .color = Rgb(140, 90, 40)});
  dc.MoveTo(left, axis);
  dc.LineTo(right, axis);
  dc.SetPen({.color = Rgb(60, 70, 80)});
  dc.SetBrush({beam.supports ? BrushStyle::RisingLines : BrushStyle::Solid, Rgb(120, 130, 140)});
  for (double support : {left, right})
    dc.Polygon({{support, axis - 4}, {support - 25, axis - 50}, {support + 25, axis - 50}});
  dc.SetFont({.points = 9});
  for (double load : beam.loads) {
    const double x = left + (right - left) * load / beam.span;
    dc.SetPen({.color = Rgb(190, 40, 40)});
    dc.MoveTo(x, axis + 120);
    dc.LineTo(x, axis + 6);
    dc.SetBrush({BrushStyle::Solid, Rgb(190, 40, 40)});
    dc.Polygon({{x, axis + 4}, {x - 7, axis + 25}, {x + 7, axis + 25}});
  }
  dc.SetTextAlign(AlignX::Center, AlignY::Bottom);
  dc.TextOut(500, 420, beam.name);
  if (!dimensions) return;
  dc.SetPen({.style = PenStyle::Dash, .color = Rgb(60, 70, 80)});
  dc.MoveTo(left, 150);
  dc.LineTo(right, 150);
  dc.TextOut(500, 155, Format("%.2f m", beam.span));
}

// Describes the beam in words. A click shows the drawing again.
class BeamWords : public CView {
 public:
  int updates = 0;
  void OnUpdate(CView*, int, CObject*) override { ++updates; }

 protected:
  void OnLButtonDown(const MousePress&) override;
};

class BeamDrawing : public CScrollView {
 public:
  BeamDrawing() {
    EnablePrinting();
    OnCommand(33002, &BeamDrawing::OnDimensions, &BeamDrawing::UpdateDimensions);
    OnCommandRange(33003, 33005, &BeamDrawing::OnScale, &BeamDrawing::UpdateScale);
  }
  Drawing lastDrawn;

 protected:
  void OnCreate() override { SetScaleToFitSize({1000, -500}); }
  // Replaces this view by another one, while its handler for the click is still running.
  void OnLButtonDblClk(const MousePress&) override {
    CSplitterWnd& panes = static_cast<CSplitterWnd&>(*GetParent());
    panes.SetView(0, 1, std::make_unique<BeamWords>(), GetDocument()).OnInitialUpdate();
    GetDocument()->UpdateAllViews(this);
  }
  void OnDraw(CDC& dc) override {
    lastDrawn.clear();
    dc.Record(&lastDrawn);
    DrawBeam(dc, static_cast<BeamDocument&>(*GetDocument()), dimensions_);
  }

 private:
  void OnDimensions() {
    dimensions_ = !dimensions_;
    Invalidate();
  }
  void UpdateDimensions(CCmdUI& ui) { ui.SetCheck(dimensions_); }
  // Chooses one of three scales. The largest one is only for long beams.
  void OnScale(int id) { scale_ = id - 33003; }
  void UpdateScale(CCmdUI& ui) {
    ui.SetRadio(ui.id - 33003 == scale_);
    if (ui.id == 33004) ui.SetText(scale_ == 1 ? "&Half size (now)" : "&Half size");
    ui.Show(ui.id < 33005 || static_cast<BeamDocument&>(*GetDocument()).span > 10);
  }
  int scale_ = 0;
  bool dimensions_ = true;
};

inline void BeamWords::OnLButtonDown(const MousePress&) {
  static_cast<CSplitterWnd&>(*GetParent()).SetView(0, 1, std::make_unique<BeamDrawing>(), GetDocument());
}

class BeamFrame : public CMDIChildWnd {
 protected:
  bool OnCreateClient(const CreateContext& context) override {
    CSplitterWnd& panes = CSplitterWnd::CreateStatic(*this, 1, 2);
    panes.SetView(0, 0, std::make_unique<BeamForm>(), context.document);
    panes.SetView(0, 1, std::make_unique<BeamDrawing>(), context.document);
    return true;
  }
};

class NoteDocument : public CDocument {
 public:
  std::string text;
  void Serialize(CArchive& archive) override { archive& text; }
  void DeleteContents() override { text.clear(); }
};

class NoteView : public CFormView {
 public:
  NoteView() : CFormView(200) {
    On(201, Notify::Changed, &NoteView::OnChanged);
    // Shows the text again after each key, as a form does that stores each of them.
    On(202, Notify::Changed, [this] { SetDlgItemText(202, GetDlgItemText(202)); });
  }

 protected:
  void DoDataExchange(CDataExchange& exchange) override {
    exchange.Text(201, static_cast<NoteDocument&>(*GetDocument()).text);
  }

 private:
  void OnChanged() {
    if (UpdateData()) GetDocument()->SetModifiedFlag();
  }
};

class MiniApp : public CWinApp {
 public:
  MiniApp() : CWinApp("Mini") {
    OnCommand(ID_FILE_NEW, [this] { beams_->OpenDocumentFile(""); });
    OnCommand(33010, [this] { notes_->OpenDocumentFile(""); });
    OnCommand(ID_FILE_OPEN, &CWinApp::OnFileOpen);
  }

 protected:
  bool InitInstance() override {
    static const bool loaded = [] {
      for (const char* file : {"mini.commands", "mini.form"})
        CResources::Program().LoadText(ReadTextFile(SourcePath("tests/platform/ui/") + file), file);
      return true;
    }();
    beams_ = &AddDocTemplate(MakeDocTemplate<CMultiDocTemplate, BeamDocument, BeamFrame, BeamForm>(
        3, {"Beam", "Beam", "Beams (*.tbm)", {".tbm"}}));
    notes_ = &AddDocTemplate(MakeDocTemplate<CMultiDocTemplate, NoteDocument, CMDIChildWnd, NoteView>(
        2, {"Note", "Note", "Notes (*.tnt)", {".tnt"}}));
    SetMainFrame(std::make_unique<CMDIFrameWnd>());
    GetMainWnd()->LoadFrame(2);
    GetMainWnd()->ActivateFrame();
    return loaded;
  }

 private:
  CDocTemplate* beams_ = nullptr;
  CDocTemplate* notes_ = nullptr;
};
