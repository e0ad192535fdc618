#pragma once
// Shows and prints a text of plain lines, such as a report or a log.
#include <string>
#include <vector>

#include "common/settings/FormatSettings.h"
#include "common/ui/PageHeader.h"
#include "platform/ui/Print.h"
#include "platform/ui/View.h"

class TextView : public CScrollView {
 protected:
  // The paper in pixels of 1/96 in. `header`: height of the page header.
  struct Paper {
    double width = 0, height = 0, header = 0;
  };
  struct Pages {
    int count = 1;
    bool tooWide = false;
  };
  TextView() { EnablePrinting(); }

  virtual std::string GetText() const = 0;
  virtual WFormatSettings GetFormat() const = 0;
  virtual PageHeader MakePrintHeader() const = 0;
  virtual int CountTitleLines() const { return 0; }  // lines that the page header replaces on paper

  virtual void UpdateScrollSizes();  // reads the text again
  virtual Pages LayOutPages(CDC& dc, const Paper& paper, double points);

  void OnUpdate(CView*, int, CObject*) override { UpdateScrollSizes(); }
  void OnDraw(CDC& dc) override;
  void OnPrint(CDC& dc, CPrintInfo& info) override;
  bool OnPreparePrinting(CPrintInfo& info) override;
  void OnBeginPrinting(CDC& dc, CPrintInfo& info) override;
  bool OnKeyDown(const KeyPress& press) override;

  double GetPoints(WFormatSettings::Medium medium) const;
  const PageHeader& GetPageHeader() const { return header_; }  // of the present print job
  int CountLines() const { return static_cast<int>(lines_.size()); }

 private:
  Pages FitToPaper(CDC& dc);

  std::vector<std::string> lines_;
  size_t longestLine_ = 0;
  CFont screenFont_, printFont_;
  PageHeader header_;
  std::vector<std::vector<int>> pages_;  // the lines on each printed page
  double printLeft_ = 0;
};
