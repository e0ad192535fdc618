#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "platform/core/File.h"
#include "platform/ui/CmdTarget.h"

class CDocTemplate;
class CFrameWnd;
class CView;

// What a program's user opens, changes and saves. A document is owned by its template.
class CDocument : public CCmdTarget {
 public:
  const std::string& GetTitle() const { return title_; }
  virtual void SetTitle(std::string_view title);
  const std::string& GetPathName() const { return path_; }  // empty: never saved
  // Also puts the file name into the title, and the path into the list of recent files.
  virtual void SetPathName(const std::string& path, bool addToRecent = true);
  bool OpenFile(const std::string& path);  // for the template, which then gives it the path
  bool IsModified() const { return modified_; }
  virtual void SetModifiedFlag(bool modified = true);
  CDocTemplate* GetDocTemplate() const { return template_; }

  const std::vector<CView*>& GetViews() const { return views_; }
  // The sender is left out; with none, all views are told.
  void UpdateAllViews(CView* sender, int hint = 0, CObject* object = nullptr);

  virtual bool OnNewDocument();  // empties it
  // Reads the file into an emptied document, and shows a message when that fails. The base reads an archive.
  virtual bool OnOpenDocument(const std::string& path);
  virtual bool OnSaveDocument(const std::string& path);
  virtual void OnCloseDocument();  // closes its frames and ends it; asks nothing
  virtual void DeleteContents() {}
  // Asks whether changes are to be saved, and saves them; false when the user went back, or the saving failed.
  virtual bool SaveModified();
  // The user opens the file of this document once more. True: he gives up what he has changed, and wants it read.
  bool GivesWayToFile();
  // Saves to `path`, or asks for one when it is empty. Without `replace` the document keeps its own path.
  virtual bool DoSave(const std::string& path, bool replace = true);
  bool DoFileSave();  // where it came from

 protected:
  CDocument();

 private:
  friend class CView;
  friend class CDocTemplate;
  void ShowTitle();

  std::string title_, path_;
  FileStamp stamp_;  // of the file as it was read or last saved
  bool modified_ = false;
  CDocTemplate* template_ = nullptr;
  std::vector<CView*> views_;
};

// How a kind of document is named to the user, and which files hold it.
struct DocumentType {
  std::string title;                    // of new documents, numbered: "Beam1"; empty: "Untitled"
  std::string name;                     // as the choice among several kinds shows it
  std::string filter;                   // "Beam files (*.qzb)"
  std::vector<std::string> extensions;  // ".qzb"; the first is that of new files

  // "window title\ntitle\nname\nfilter\n.ext1;.ext2\n…"
  static DocumentType FromText(std::string_view text);
};

// Joins a kind of document with the frame and the view that show it.
class CDocTemplate {
 public:
  using MakeDocument = std::function<std::unique_ptr<CDocument>()>;
  using MakeFrame = std::function<std::unique_ptr<CFrameWnd>()>;
  using MakeView = std::function<std::unique_ptr<CView>()>;
  CDocTemplate(int resource, DocumentType kind, MakeDocument document, MakeFrame frame, MakeView view);
  virtual ~CDocTemplate();

  const int resource;  // menu, toolbar and keys of the frame
  const DocumentType kind;

  // Without a path a new, untitled document. Null when it could not be opened, which the user was told.
  virtual CDocument* OpenDocumentFile(const std::string& path, bool visible = true) = 0;
  // How sure this template is that the file is one of its own: 0 not, 1 it may be, 2 its extension says so.
  virtual int MatchDocType(const std::string& path) const;
  const std::vector<std::unique_ptr<CDocument>>& GetDocuments() const { return documents_; }
  CDocument* FindDocument(const std::string& path) const;

  // Another frame on the same document.
  virtual CFrameWnd* CreateNewFrame(CDocument& document);

 protected:
  CDocument& CreateNewDocument();
  void RemoveDocument(CDocument& document);
  friend class CDocument;
  MakeFrame makeFrame_;

 private:
  MakeDocument makeDocument_;
  MakeView makeView_;
  std::vector<std::unique_ptr<CDocument>> documents_;
};

// One document at a time, in the main frame.
class CSingleDocTemplate : public CDocTemplate {
 public:
  using CDocTemplate::CDocTemplate;
  CDocument* OpenDocumentFile(const std::string& path, bool visible = true) override;
};

// Any number of documents, each in a child frame of its own.
class CMultiDocTemplate : public CDocTemplate {
 public:
  using CDocTemplate::CDocTemplate;
  CDocument* OpenDocumentFile(const std::string& path, bool visible = true) override;

 private:
  int untitled_ = 0;
};

template <class Template, class Document, class Frame, class View>
std::unique_ptr<CDocTemplate> MakeDocTemplate(int resource, DocumentType kind) {
  return std::make_unique<Template>(
      resource, std::move(kind), [] { return std::make_unique<Document>(); }, [] { return std::make_unique<Frame>(); },
      [] { return std::make_unique<View>(); });
}
