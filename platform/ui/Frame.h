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

// What a new frame will show.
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

  // Creates the window. It gets the menu, toolbar and keys with the number `resource`, if the resources have them.
  void LoadFrame(int resource, const CreateContext& context = {});
  int GetResource() const { return resource_; }

  // Sets the content of the frame: a view, a splitter, or another window.
  void SetClient(std::unique_ptr<CWnd> client);
  void SetClientView(std::unique_ptr<CView> view, CDocument* document);  // a former view leaves its document
  CView* GetActiveView() const { return activeView_; }
  void SetActiveView(CView* view);
  virtual CDocument* GetActiveDocument() const;
  // Returns all views in the frame, in reading order.
  std::vector<CView*> GetViews() const;
  void InitialUpdateFrame(bool visible = true);

  // Shows a message in the status bar at the lower edge of the frame. To the right of the message there can be panes,
  // which become wider if their texts need more room.
  void SetMessageText(std::string_view text);
  std::string GetMessageText() const;
  void SetMessageLines(int count);   // above 1: long messages are wrapped, and the bar keeps its height
  CWnd* GetStatusBarWindow() const;  // the window of the message line; null in a child frame
  void SetPaneCount(int count);
  void SetPaneText(int pane, std::string_view text, int widthInCharacters = 0);  // the first pane is 1
  std::string GetPaneText(int pane) const;

  // Replace the toolbar and the menu of the frame by others from the resources.
  void SetToolbar(int resource);
  void SetMenu(int resource);
  // Adds a bar that is made from a form. The frame owns it.
  CDialogBar& AddDialogBar(std::unique_ptr<CDialogBar> bar, DockSide side = DockSide::Top);
  // Opens a menu from the resources at a point of the screen. The chosen command is handled like any other.
  void TrackPopupMenu(int menu, CPoint screenPoint);

  virtual void UpdateFrameTitle();
  // Returns the title of what the frame prints, which is also the name that is suggested for a file. If a document has
  // several windows, each needs its own title, so that no file replaces another. The base returns the document's name.
  virtual std::string GetJobTitle() const;
  virtual void ActivateFrame();  // shows the frame in front of others
  void CloseWindow();            // like the close button: asks, then closes
  bool IsZoomed() const;
  bool IsIconic() const;
  void SetZoomed(bool maximised);
  void SetIconic(bool minimised);
  // Returns the place of the window while it is neither minimised nor maximised.
  CRect GetNormalRect() const;
  void SetNormalRect(const CRect& area);  // moves the window onto a screen if `area` isn't on one

 protected:
  virtual void OnCreate() {}  // called when the menu and the bars exist, but not yet the content of the frame
  // Creates the content. The base shows the view of the context.
  virtual bool OnCreateClient(const CreateContext& context);
  virtual void OnActivate(bool /*active*/) {}
  // Opens files that the user has dropped on the frame.
  virtual void OnDropFiles(const std::vector<std::string>& paths);
  // False keeps the frame open. The base asks whether to save the document if this is its last frame.
  virtual bool OnClose();
  virtual void DestroyFrame();  // closes without asking
  virtual QWidget* CreateFrameWidget();
  // Return the two parts of the title: what the frame shows, and the program. Only a main frame shows the second part.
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

// A frame inside the main frame.
class CMDIChildWnd : public CFrameWnd {
 public:
  CMDIFrameWnd* GetMDIFrame() const;
  void UpdateFrameTitle() override;
  void ActivateFrame() override;

 protected:
  // Returns the text of the frame's tab; empty if the tab shows the title.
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

  // Adds a frame of any class, with any view of a document. InitialUpdateFrame then shows it.
  CMDIChildWnd& AddChild(std::unique_ptr<CMDIChildWnd> child, const CreateContext& context, int resource);
  CMDIChildWnd* MDIGetActive() const;
  void MDIActivate(CMDIChildWnd& child);
  // Shows all frames side by side, or below one another. The tabs come back when the user maximises a frame.
  // With `only`, all other frames are minimised.
  void MDITile(bool horizontally, const std::vector<const CFrameWnd*>& only = {});
  void MDICascade();
  const std::vector<std::unique_ptr<CMDIChildWnd>>& GetChildren() const { return children_; }
  CDocument* GetActiveDocument() const override;

 protected:
  bool OnCreateClient(const CreateContext& context) override;
  bool OnClose() override;
  CCmdTarget* GetFirstTarget() override;
  // Called when another child frame, or none, has become active. The base shows
  // the menu, toolbar and keys of that frame.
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

// A small frame that stays in front of its owner. It has a view for input, next to the drawing that the input is for.
class CPopupFrame : public CFrameWnd {
 public:
  // Shows the view that `context` makes. The frame gets the keys with the
  // number `resource`, if the resources have them.
  void Create(CFrameWnd& owner, const CreateContext& context, int resource = 0);
  void FitToView();  // as large as its form needs, at the right of its owner

 protected:
  QWidget* CreateFrameWidget() override;
};

// Panes side by side or below one another. The user can move the borders between them.
class CSplitterWnd : public CWnd {
 public:
  // Creates a splitter inside a frame, which owns it.
  static CSplitterWnd& CreateStatic(CFrameWnd& frame, int rows, int columns);

  // Puts a view into a pane. A former view is deleted once its handlers have ended.
  CView& SetView(int row, int column, std::unique_ptr<CView> view, CDocument* document);
  CView* GetView(int row, int column) const;
  void SetColumnWidth(int column, int pixels);
  void FitColumn(int column);  // as wide as the forms in it need
  int GetRowCount() const { return rows_; }

 private:
  friend class CFrameWnd;
  int rows_ = 0, columns_ = 0;
  std::vector<std::unique_ptr<CView>> views_;
};

// A bar that is made from a form. Its buttons send commands, and are shown as the update handlers say.
class CDialogBar : public CWnd {
 public:
  explicit CDialogBar(int form) : formNumber_(form) {}

 protected:
  virtual void OnCreate() {}
  bool SendsClick(int) const override { return true; }
  CCmdTarget* GetNextTarget() override { return GetInnermost(GetParent()); }  // the active view gets commands first

 private:
  friend class CFrameWnd;
  void UpdateCommands();
  int formNumber_;
};
