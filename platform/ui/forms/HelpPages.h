#pragma once
#include <QLineEdit>
#include <QTextBrowser>
#include <functional>
#include <string>

// The help window: a page, with a line above it that finds words in this page, then in all others.
class HelpPages : public QTextBrowser {
 public:
  HelpPages();
  // Sets the folders to search, in this order. `firstPage` comes before all other pages.
  void SetFolders(const QStringList& folders, const QString& firstPage);
  // Marks the next paragraph or cell with all these words. False if no page has one.
  bool Find(const QString& words);

  // Returns the text of a page in the spelling of the country; empty: pages are shown as written.
  static inline std::function<std::string(std::string)> spell;

 protected:
  QVariant loadResource(int type, const QUrl& name) override;
  void resizeEvent(QResizeEvent* event) override;

 private:
  void PreparePage(const QUrl& url);
  QStringList ListPages() const;
  QStringList folders_;
  QString firstPage_;
  QLineEdit* line_;
};
