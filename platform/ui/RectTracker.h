#pragma once
#include "platform/ui/DC.h"
#include "platform/ui/Wnd.h"

// A rectangle that the user moves and resizes by its eight handles, or draws anew. It is state of a view: the view
// hands it the mouse and draws it last, on top of its painting. All points are pixels of the view.
class CRectTracker {
 public:
  enum class Hit { Nothing = -1, TopLeft, TopRight, BottomRight, BottomLeft, Top, Right, Bottom, Left, Middle };

  CRect rect;

  void Draw(CDC& dc) const;  // sets the mapping to pixels for itself
  Hit HitTest(CPoint point) const;
  bool SetCursor(CWnd& view, CPoint point) const;  // false: the point misses it

  bool BeginDrag(CPoint point);  // false: the point misses it
  void DragTo(CPoint point);
  bool EndDrag();  // true when the rectangle is another one now
  bool IsDragging() const { return hit_ != Hit::Nothing; }

 private:
  CRect before_;
  CPoint from_;
  Hit hit_ = Hit::Nothing;
};
