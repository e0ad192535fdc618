#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "platform/ui/View.h"

class CDialogBar;
class CDocTemplate;
class CMDIFrameWnd;
struct FrameParts;

// What a frame is made for.
struct CreateContext {
  CDocument* document = nullptr;
  std::function<std::unique_ptr<CView>()> makeView;
};

enum class DockSide { Top, Bottom, Left, Right };

// A window with menu, toolbars and status bar around the views of a document.
class CFrameWnd : public CWnd {
 public:
  CFrameWnd();
  ~CFrameWnd() override;

  // Makes the window: menu, toolbar and keys have the number `resource` where the resources hold them.
  void LoadFrame(int resource, const CreateContext& context = {});
  int GetResource() const { return resource_; }

  // The frame's inside: a view, a splitter, or any other window.
  void SetClient(std::unique_ptr<CWnd> client);
  void SetClientView(std::unique_ptr<CView> view, CDocument* document);  // one that stood there leaves its document
  CView* GetActiveView() const { return activeView_; }
  void SetActiveView(CView* view);
  virtual CDocument* GetActiveDocument() const;
  // All views inside, in reading order.
  std::vector<CView*> GetViews() const;
  void InitialUpdateFrame(bool visible = true);

  // The message line, and the panes to its right. A wider text widens its pane.
  void SetMessageText(std::string_view text);
  std::string GetMessageText() const;
  void SetMessageLines(int count);   // more than one: a long message wraps, and the bar keeps its height
  CWnd* GetStatusBarWindow() const;  // the message line, for those who only know windows; null in a child frame
  void SetPaneCount(int count);
  void SetPaneText(int pane, std::string_view text, int widthInCharacters = 0);  // panes count from 1
  std::string GetPaneText(int pane) const;

  // Replaces the frame's own toolbar, and its menu, by others of the resources.
  void SetToolbar(int resource);
  void SetMenu(int resource);
  // Puts a bar made from a form at a side; the frame keeps it.
  CDialogBar& AddDialogBar(std::unique_ptr<CDialogBar> bar, DockSide side = DockSide::Top);
  // Opens a menu of the resources at a point of the screen; the chosen command goes the usual way.
  void TrackPopupMenu(int menu, CPoint screenPoint);

  virtual void UpdateFrameTitle();
  virtual void ActivateFrame();  // shows it, in front
  void CloseWindow();            // as the close box does: asks, then closes
  bool IsZoomed() const;
  bool IsIconic() const;
  void SetZoomed(bool maximised);
  void SetIconic(bool minimised);
  // Where the window stands when it is neither minimised nor maximised.
  CRect GetNormalRect() const;
  void SetNormalRect(const CRect& area);  // or the nearest place that a screen has for it

 protected:
  virtual void OnCreate() {}  // after menu and bars, before the client
  // Fills the inside; the base puts the context's view there.
  virtual bool OnCreateClient(const CreateContext& context);
  virtual void OnActivate(bool /*active*/) {}
  virtual void OnDropFiles(const std::vector<std::string>& paths);  // the base opens them
  // False keeps the frame open. The base asks for the document when this is its last frame.
  virtual bool OnClose();
  virtual void DestroyFrame();  // closes without a question
  virtual QWidget* CreateFrameWidget();
  // The two halves of the title: what the frame shows, and, in a main frame, the program.
  virtual std::string GetContentTitle(const CDocument& document) const;
  virtual std::string GetProgramTitle() const;

  CCmdTarget* GetFirstTarget() override { return activeView_; }
  CCmdTarget* GetNextTarget() override;

 private:
  friend class CView;
  friend class CDocument;
  friend class CDocTemplate;
  friend class CMDIFrameWnd;
  friend class CMDIChildWnd;
  friend class CSplitterWnd;
  friend class FrameWidget;
  friend class CommandWatch;
  void AddBarCommand(int id, QWidget* (*bar)(const FrameParts& parts));
  void ForgetView(const CView& view);
  void FocusView(CView* view);
  void UpdateCommands();
  void SetKeys(int resource);

  int resource_ = 0;
  std::unique_ptr<FrameParts> parts_;
  std::unique_ptr<CWnd> client_;
  CView* activeView_ = nullptr;
};

// A frame inside the main one.
class CMDIChildWnd : public CFrameWnd {
 public:
  CMDIFrameWnd* GetMDIFrame() const;
  void UpdateFrameTitle() override;
  void ActivateFrame() override;

 protected:
  // What its tab says; empty: its title.
  virtual std::string GetTabTitle() const { return {}; }
  QWidget* CreateFrameWidget() override;
  void DestroyFrame() override;

 private:
  friend class CMDIFrameWnd;
};

// The main frame of a program with several documents.
class CMDIFrameWnd : public CFrameWnd {
 public:
  CMDIFrameWnd();
  ~CMDIFrameWnd() override;

  // Takes a frame of any class, with any view of a document; InitialUpdateFrame shows it.
  CMDIChildWnd& AddChild(std::unique_ptr<CMDIChildWnd> child, const CreateContext& context, int resource);
  CMDIChildWnd* MDIGetActive() const;
  void MDIActivate(CMDIChildWnd& child);
  // Side by side, or below one another, all to be seen; a maximised child brings the tabs back. With `only`, the others
  // become icons.
  void MDITile(bool horizontally, const std::vector<const CFrameWnd*>& only = {});
  void MDICascade();
  const std::vector<std::unique_ptr<CMDIChildWnd>>& GetChildren() const { return children_; }
  CDocument* GetActiveDocument() const override;

 protected:
  bool OnCreateClient(const CreateContext& context) override;
  bool OnClose() override;
  CCmdTarget* GetFirstTarget() override;
  // Another child frame is active, or none; the base shows its menu, toolbar and keys.
  virtual void OnChildActivated(CMDIChildWnd* child);

 private:
  friend class CDocTemplate;
  friend class CMDIChildWnd;
  void RemoveChild(CMDIChildWnd& child);
  void LeaveTabs();
  void NameTabs();
  void OnNewWindow();

  std::vector<std::unique_ptr<CMDIChildWnd>> children_;
  CMDIChildWnd* active_ = nullptr;
};

// A small frame that stays in front of its owner: a view with input beside the drawing that it is for.
class CPopupFrame : public CFrameWnd {
 public:
  // Shows the context's view; keys have the number `resource` where the resources hold them.
  void Create(CFrameWnd& owner, const CreateContext& context, int resource = 0);
  void FitToView();  // as large as its form needs, at the right of its owner

 protected:
  QWidget* CreateFrameWidget() override;
};

// Panes side by side or below one another, whose borders the user moves.
class CSplitterWnd : public CWnd {
 public:
  // Inside a frame; the frame owns it from then on.
  static CSplitterWnd& CreateStatic(CFrameWnd& frame, int rows, int columns);

  // Puts a view into a pane. One that stood there is deleted once its handlers have ended.
  CView& SetView(int row, int column, std::unique_ptr<CView> view, CDocument* document);
  CView* GetView(int row, int column) const;
  void SetColumnWidth(int column, int pixels);
  void FitColumn(int column);  // as wide as its forms need
  int GetRowCount() const { return rows_; }

 private:
  friend class CFrameWnd;
  int rows_ = 0, columns_ = 0;
  std::vector<std::unique_ptr<CView>> views_;
};

// A bar made from a form. Its buttons are commands, and follow their update handlers.
class CDialogBar : public CWnd {
 public:
  explicit CDialogBar(int form) : formNumber_(form) {}

 protected:
  virtual void OnCreate() {}
  bool SendsClick(int) const override { return true; }
  CCmdTarget* GetNextTarget() override { return GetInnermost(GetParent()); }  // the active view before the frame

 private:
  friend class CFrameWnd;
  void UpdateCommands();
  int formNumber_;
};
