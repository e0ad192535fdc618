#include <QScrollArea>
#include <QScrollBar>
#include <QSplitter>
#include <numeric>

#include "platform/ui/Document.h"
#include "platform/ui/Frame.h"

CSplitterWnd& CSplitterWnd::CreateStatic(CFrameWnd& frame, int rows, int columns) {
  auto splitter = std::make_unique<CSplitterWnd>();
  CSplitterWnd& made = *splitter;
  made.rows_ = rows;
  made.columns_ = columns;
  made.views_.resize(size_t(rows) * columns);
  auto* below = new QSplitter(Qt::Vertical, frame.GetWidget());
  below->setChildrenCollapsible(false);
  for (int row = 0; row < rows; ++row) {
    auto* beside = new QSplitter(Qt::Horizontal);
    beside->setChildrenCollapsible(false);
    for (int column = 0; column < columns; ++column) beside->addWidget(new QWidget);
    below->addWidget(beside);
  }
  made.Attach(below, true);
  frame.SetClient(std::move(splitter));
  return made;
}

CView& CSplitterWnd::SetView(int row, int column, std::unique_ptr<CView> view, CDocument* document) {
  std::unique_ptr<CView>& place = views_.at(size_t(row) * columns_ + column);
  auto* line = static_cast<QSplitter*>(static_cast<QSplitter*>(GetWidget())->widget(row));
  const QList<int> sizes = line->sizes();
  QWidget* standing = line->widget(column);
  auto* frame = dynamic_cast<CFrameWnd*>(GetParent());
  const bool wasActive = place && frame->GetActiveView() == place.get();
  std::unique_ptr<CView> former = std::move(place);
  if (former) former->LeaveDocument();
  place = std::move(view);
  place->Create(*this, nullptr, document);
  line->insertWidget(column, place->GetOuterWidget());
  standing->setParent(nullptr);
  place->ShowWindow();
  // A form keeps the width that it needs, a drawing takes the rest.
  const auto isForm = [&](int pane) { return dynamic_cast<CFormView*>(views_[size_t(row) * columns_ + pane].get()); };
  line->setStretchFactor(column, isForm(column) ? 0 : 1);
  bool drawing = false;
  for (int pane = 0; pane < columns_; ++pane) drawing |= !isForm(pane);
  static_cast<QSplitter*>(GetWidget())->setStretchFactor(row, drawing ? 1 : 0);
  if (former) {
    line->setSizes(sizes);
    DeleteLater(std::move(former));
  } else {
    delete standing;
  }
  if (wasActive || !frame->GetActiveView()) frame->SetActiveView(place.get());
  return *place;
}

CView* CSplitterWnd::GetView(int row, int column) const {
  if (row < 0 || row >= rows_ || column < 0 || column >= columns_) return nullptr;
  return views_[size_t(row) * columns_ + column].get();
}

namespace {

void SetSize(QSplitter& splitter, int index, int size) {
  splitter.widget(index)->setVisible(size > 0);
  QList<int> sizes = splitter.sizes();
  const int total = std::max(std::accumulate(sizes.begin(), sizes.end(), 0), size * 2);
  for (int i = 0; i < sizes.size(); ++i)
    sizes[i] = i == index ? size : std::max<int>((total - size) / std::max<qsizetype>(sizes.size() - 1, 1), 1);
  splitter.setSizes(sizes);
  splitter.setStretchFactor(index, 0);
  for (int i = 0; i < sizes.size(); ++i)
    if (i != index) splitter.setStretchFactor(i, 1);
}

}  // namespace

void CSplitterWnd::SetColumnWidth(int column, int pixels) {
  auto* below = static_cast<QSplitter*>(GetWidget());
  for (int row = 0; row < rows_; ++row) SetSize(*static_cast<QSplitter*>(below->widget(row)), column, pixels);
}
void CSplitterWnd::FitColumn(int column) {
  // Least width of a column with forms, in characters. If several forms alternate in a pane, they then have the same
  // width, and the drawing next to them doesn't jump.
  constexpr int usualCharacters = 62;
  int needed = 0;
  for (int row = 0; row < rows_; ++row)
    if (const CView* view = GetView(row, column))
      if (const auto* form = dynamic_cast<const QScrollArea*>(view->GetOuterWidget()))
        needed =
            std::max(needed, form->widget()->minimumSizeHint().width() + form->verticalScrollBar()->sizeHint().width());
  const int usual = GetWidget()->fontMetrics().averageCharWidth() * usualCharacters;
  if (needed > 0) SetColumnWidth(column, std::max(needed, usual));
}
