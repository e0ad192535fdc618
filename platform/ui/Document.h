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

// What the user of a program opens, changes and saves. Each document belongs to its template.
class CDocument : public CCmdTarget {
 public:
  const std::string& GetTitle() const { return title_; }
  virtual void SetTitle(std::string_view title);
  // Returns the title without the extension of the file. The title of a document without a file may contain a point,
  // such as Beam 2.5, but has no extension.
  std::string GetTitleWithoutExtension() const;
  const std::string& GetPathName() const { return path_; }  // empty: the document was never saved
  // Also takes the file name as title, and adds the path to the recent files.
  virtual void SetPathName(const std::string& path, bool addToRecent = true);
  bool OpenFile(const std::string& path);  // called by the template, which then sets the path
  bool IsModified() const { return modified_; }
  virtual void SetModifiedFlag(bool modified = true);
  CDocTemplate* GetDocTemplate() const { return template_; }

  const std::vector<CView*>& GetViews() const { return views_; }
  // Reports a change to all views except `sender`; null: to all views.
  void UpdateAllViews(CView* sender, int hint = 0, CObject* object = nullptr);

  virtual bool OnNewDocument();  // empties the document
  // Reads the file into an empty document, and shows a message if that fails. The base reads an archive.
  virtual bool OnOpenDocument(const std::string& path);
  virtual bool OnSaveDocument(const std::string& path);
  virtual void OnCloseDocument();  // closes the frames, and deletes the document without a question
  virtual void DeleteContents() {}
  // Asks whether changes should be saved, and saves them. False if the user cancelled, or if saving failed.
  virtual bool SaveModified();
  // Called when the user opens the file of this document again. Returns true if the file has to be read again:
  // somebody else has changed it, or the user wants to give up the changes in this window.
  bool GivesWayToFile();
  // True if somebody else has changed or removed the file since this document was last read or saved.
  bool HasFileChanged() const { return GetFileStamp(path_) != stamp_; }
  // Saves to `path`, or asks for a path if it is empty. Without `replace`, the document keeps its own path.
  virtual bool DoSave(const std::string& path, bool replace = true);
  bool DoFileSave();  // saves to the file of the document

 protected:
  CDocument();

 private:
  friend class CView;
  friend class CDocTemplate;
  void ShowTitle();

  std::string title_, path_;
  FileStamp stamp_;  // of the file when it was last read or saved
  bool modified_ = false;
  CDocTemplate* template_ = nullptr;
  std::vector<CView*> views_;
};

// The names of a kind of document for the user, and the extensions of its files.
struct DocumentType {
  std::string title;                    // of new documents, with a number, as in "Beam1"; empty: "Untitled"
  std::string name;                     // shown if the user chooses among several kinds
  std::string filter;                   // "Beam files (*.qzb)"
  std::vector<std::string> extensions;  // ".qzb"; new files get the first one

  // Reads a text such as "window title\ntitle\nname\nfilter\n.ext1;.ext2\n…".
  static DocumentType FromText(std::string_view text);
};

// Connects a kind of document with the frame and the view that show it.
class CDocTemplate {
 public:
  using MakeDocument = std::function<std::unique_ptr<CDocument>()>;
  using MakeFrame = std::function<std::unique_ptr<CFrameWnd>()>;
  using MakeView = std::function<std::unique_ptr<CView>()>;
  CDocTemplate(int resource, DocumentType kind, MakeDocument document, MakeFrame frame, MakeView view);
  virtual ~CDocTemplate();

  const int resource;  // number of the frame's menu, toolbar and keys
  const DocumentType kind;

  // Opens a file, or a new document without a title if `path` is empty. Null if
  // that failed; the user has got a message.
  virtual CDocument* OpenDocumentFile(const std::string& path, bool visible = true) = 0;
  // Returns how well the file fits the template: 0: not at all; 1: perhaps; 2: it has the right extension.
  virtual int MatchDocType(const std::string& path) const;
  const std::vector<std::unique_ptr<CDocument>>& GetDocuments() const { return documents_; }
  CDocument* FindDocument(const std::string& path) const;

  // Creates another frame for the same document.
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

// Shows one document at a time, in the main frame.
class CSingleDocTemplate : public CDocTemplate {
 public:
  using CDocTemplate::CDocTemplate;
  CDocument* OpenDocumentFile(const std::string& path, bool visible = true) override;
};

// Shows any number of documents, each in a child frame of its own.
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
