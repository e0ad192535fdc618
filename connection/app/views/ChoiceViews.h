#pragma once
// The views in which the user chooses a topology, and then a connector, by its picture.
#include "connection/app/hosting/ConnectorCatalogue.h"
#include "platform/ui/View.h"

// Pictures in a grid, each with a radio button and its name. A click, or the arrow keys and Enter, choose one.
class PictureGridView : public CScrollView {
 public:
  void OnUpdate(CView* sender, int hint, CObject* object) override;
  void OnActivateView(bool activate, CView* activated, CView* left) override;
  CRect GetCellRect(int picture) const;

 protected:
  struct Picture {
    ConnectionChoice choice;
    std::string name, prompt;
  };
  virtual std::vector<Picture> ListPictures() const = 0;
  virtual void DrawPicture(CDC& dc, const ConnectionChoice& choice, const CRect& area) const = 0;
  virtual int GetHeadingText() const = 0;

  void OnDraw(CDC& dc) override;
  void OnSize(CSize) override { LayoutCells(); }
  void OnLButtonDown(const MousePress& press) override;
  void OnMouseMove(const MousePress& press) override;
  bool OnKeyDown(const KeyPress& press) override;

 private:
  void LayoutCells();
  CSize GetCellSize() const;
  int FindPictureAt(CPoint point) const;  // returns -1 if there is none
  void DrawCell(CDC& dc, int picture) const;
  void PointAt(int picture);
  void Choose(int picture);

  std::vector<Picture> pictures_;
  int columns_ = 1;
  int pointedAt_ = 0;  // picture that was last pointed at, with the mouse or the arrow keys
};

class CGeneralView : public PictureGridView {
 protected:
  std::vector<Picture> ListPictures() const override;
  void DrawPicture(CDC& dc, const ConnectionChoice& choice, const CRect& area) const override;
  int GetHeadingText() const override;
};

class CMethodView : public PictureGridView {
 protected:
  std::vector<Picture> ListPictures() const override;
  void DrawPicture(CDC& dc, const ConnectionChoice& choice, const CRect& area) const override;
  int GetHeadingText() const override;
};
