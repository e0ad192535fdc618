// An open-web joist: chords, diagonals, and the posts and plates of a plated
// truss. All sizes follow from the drawn chord.
#include <algorithm>
#include <cmath>

#include "memberapp/ui/diagrams/member/MemberElevation.h"

namespace {

class OpenWeb {
 public:
  OpenWeb(Sketch& sketch, const MemberElevation& elevation)
      : sketch_(sketch),
        e_(elevation),
        plated_(!e_.IsPinnedTruss()),
        chord_(e_.GetDrawnFlange()),
        web_(1.4 * chord_),
        joint_(2 * web_ + (plated_ ? chord_ : 0)),
        first_(2 * chord_),
        last_(e_.length * e_.scale - first_) {
    // Horizontal length of a diagonal over its height, in trusses with pinned joints.
    constexpr double pinnedRun = 0.58377;
    constexpr long mostPanels = 200;
    const double run = 2 * (plated_ ? 1 : pinnedRun) * (e_.DrawnDepthAt(0) - 2 * chord_);
    if (run > 0) panels_ = static_cast<int>(std::clamp(std::lround((last_ - first_) / (joint_ + run)), 0L, mostPanels));
    if (panels_ > 0) panel_ = (last_ - first_) / panels_;
    if (panel_ <= joint_) panels_ = 0;
    shifted_ = e_.member.GetProductCode() == ProductCode::PinnedRidged && panel_ / 2 > joint_;
  }

  void Draw() {
    for (int i = 0; panels_ > 0 && i < panels_ + shifted_; ++i) DrawPanel(TopJoint(i), TopJoint(i + 1));
    DrawChords();
    if (e_.member.GetProductCode() == ProductCode::PlatedTrussEndPosts) DrawEndPosts();
    if (!plated_ || panels_ == 0) return;
    for (int i = 0; i < panels_; ++i) DrawPlatesOfPost(first_ + (i + 0.5) * panel_);
    for (int i = 0; i <= panels_; ++i) DrawTopPlate(i);
  }

 private:
  // Converts a distance in the sketch, measured from the start of the joist, to a stored length.
  float Along(double x) const { return static_cast<float>(x / e_.scale); }
  // These functions return a point at the distance `x` from the start, and `up` above the inner face of a chord.
  CPoint OnBottom(double x, double up = 0) const { return e_.Bottom(Along(x), chord_ + up); }
  CPoint OnTop(double x, double up = 0) const { return e_.Top(Along(x), up - chord_); }
  void Fill(std::vector<CPoint> corners, Color colour) {
    const bool filled = IsPictureFilled(sketch_, e_.settings);
    sketch_.AddPolygon(std::move(corners), sketch_.Pen(), SolidBrush(filled ? colour : PictureColour::White));
  }

  double TopJoint(int i) const { return std::clamp(first_ + (i - (shifted_ ? 0.5 : 0)) * panel_, first_, last_); }

  // Draws two diagonals that meet on the bottom chord. A plated truss has a post between them.
  void DrawPanel(double start, double end) {
    const Color colour = plated_ ? PictureColour::Tan : PictureColour::Grey;
    const double middle = (start + end) / 2;
    const auto strip = [&](double top, double bottom, double width) {
      Fill({OnBottom(bottom), OnTop(top), OnTop(top + width), OnBottom(bottom + width)}, colour);
    };
    strip(start, middle - joint_ / 2, web_);
    strip(end - web_, middle + joint_ / 2 - web_, web_);
    if (plated_) strip(middle - chord_ / 2, middle - chord_ / 2, chord_);
  }

  // Returns the length of the gap between the support and the bottom chord of a joist that hangs on its top chord. The
  // gap ends before the first joint. For other joists it is 0.
  double GetBottomChordGap(const MemberElevation::Bearing& end) const {
    if (e_.member.IsFreeEnd(end.node) || e_.GetEndPostHeight() >= e_.DrawnDepthAt(0)) return 0;
    const double gap = std::max(7 * chord_, (end.to - end.from) * e_.scale + chord_);
    const double firstJoint = (first_ + TopJoint(1) - joint_) / 2 - 2 * chord_;
    return panels_ > 0 ? std::clamp(firstJoint, 0.0, gap) : 0;
  }

  void DrawChords() {
    std::vector<CPoint> top = e_.TopLine();
    const std::vector<CPoint> under = e_.TopLine(-chord_);
    top.insert(top.end(), under.rbegin(), under.rend());
    Fill(top, PictureColour::Tan);
    const double from = GetBottomChordGap(e_.nodes.front()), to = last_ + first_ - GetBottomChordGap(e_.nodes.back());
    Fill({OnBottom(from, -chord_), OnBottom(from), OnBottom(to), OnBottom(to, -chord_)}, PictureColour::Tan);
  }

  void DrawEndPosts() {
    for (const double from : {0.0, last_})
      Fill(e_.Panel(Along(from), Along(from + first_), e_.DrawnDepthAt(Along(from)) - e_.GetEndPostHeight(), chord_),
           PictureColour::Tan);
  }

  // Sizes of a plate: it covers 0.8 of its chord, and the web for 2.5 times the chord's thickness.
  double OverChord() const { return 0.8 * chord_; }
  double OverWeb() const { return std::min(2.5 * chord_, (e_.DrawnDepthAt(0) - 2 * chord_) / 2.5); }

  void DrawPlatesOfPost(double middle) {
    const double narrow = 0.7 * chord_, wide = joint_ / 2 + 2 * chord_;
    Fill({OnTop(middle - narrow, OverChord()), OnTop(middle + narrow, OverChord()), OnTop(middle + narrow, -OverWeb()),
          OnTop(middle - narrow, -OverWeb())},
         PictureColour::Grey);
    Fill({OnBottom(middle - wide, OverWeb()), OnBottom(middle + wide, OverWeb()), OnBottom(middle + wide, -OverChord()),
          OnBottom(middle - wide, -OverChord())},
         PictureColour::Grey);
  }

  // Draws the plate of a joint on the top chord. At the ends of the joist the plate holds only one diagonal, and
  // without end posts it is parallel to this diagonal.
  void DrawTopPlate(int joint) {
    const double x = first_ + joint * panel_, half = web_ + 2.2 * chord_;
    if (joint > 0 && joint < panels_)
      return Fill({OnTop(x - half, OverChord()), OnTop(x + half, OverChord()), OnTop(x + half, -OverWeb()),
                   OnTop(x - half, -OverWeb())},
                  PictureColour::Grey);
    const double inwards = joint == 0 ? 1 : -1, outer = -1.6 * chord_, inner = 2.4 * chord_ + web_;
    const double lean = e_.member.GetProductCode() == ProductCode::PlatedTruss ? chord_ : 0;
    const auto at = [&](double offset, double up) { return OnTop(x + inwards * offset, up); };
    Fill({at(outer + lean, OverChord()), at(inner + 3 * lean, OverChord()), at(inner + 3 * lean, -OverWeb()),
          at(outer + 4 * lean, -OverWeb())},
         PictureColour::Grey);
  }

  Sketch& sketch_;
  const MemberElevation& e_;
  const bool plated_;
  // Thickness of a chord, width of a diagonal, and width of all members that meet in a joint.
  const double chord_, web_, joint_;
  const double first_, last_;  // where the panels of the truss begin and end
  int panels_ = 0;
  double panel_ = 0;
  // True if the joints of the top chord are shifted by half a panel: the top chord of a truss with a
  // ridge begins and ends with half a panel.
  bool shifted_ = false;
};

}  // namespace

void DrawOpenWeb(Sketch& sketch, const MemberElevation& elevation) {
  OpenWeb(sketch, elevation).Draw();
}
