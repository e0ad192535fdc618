#pragma once
#include "platform/ui/DC.h"
#include "platform/ui/Wnd.h"

// A rectangle that the user can move, and resize by its eight handles. It belongs to a view, which passes the mouse
// events to it and draws it on top of everything else. All points are pixels of the view.
class CRectTracker {
 public:
  enum class Hit { Nothing = -1, TopLeft, TopRight, BottomRight, BottomLeft, Top, Right, Bottom, Left, Middle };

  CRect rect;

  void Draw(CDC& dc) const;  // uses pixels as coordinates, whatever the mapping of `dc`
  Hit HitTest(CPoint point) const;
  // Shows how a drag from `point` would change the rectangle; false if it wouldn't.
  bool SetCursor(CWnd& view, CPoint point) const;

  bool BeginDrag(CPoint point);  // false: the point isn't on the rectangle
  void DragTo(CPoint point);
  bool EndDrag();  // true if the rectangle has changed
  bool IsDragging() const { return hit_ != Hit::Nothing; }

 private:
  CRect before_;
  CPoint from_;
  Hit hit_ = Hit::Nothing;
};
