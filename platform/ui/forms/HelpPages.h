#pragma once
#include <QLineEdit>
#include <QTextBrowser>
#include <functional>
#include <string>

// The help window: a page, and above it a line that finds words in this page and then in all others.
class HelpPages : public QTextBrowser {
 public:
  HelpPages();
  // The folders whose pages are searched, in this order. Pages named first come before the others.
  void SetFolders(const QStringList& folders, const QString& firstPage);
  // Marks the next paragraph or cell that has all these words. False where no page has one.
  bool Find(const QString& words);

  // Returns the text of a page in the spelling of the country; empty: pages are shown as they are written.
  static inline std::function<std::string(std::string)> spell;

 protected:
  QVariant loadResource(int type, const QUrl& name) override;
  void resizeEvent(QResizeEvent* event) override;

 private:
  void PreparePage();
  QStringList ListPages() const;
  QStringList folders_;
  QString firstPage_;
  QLineEdit* line_;
};
