#include "platform/ui/FontDialog.h"

#include <QFontDatabase>
#include <QFontDialog>
#include <QFontInfo>

#include "platform/ui/qt/DialogPlace.h"

std::string GetFixedPitchFace(const std::string& face) {
  Toolkit();
  const QFontInfo found{QFont(Q(face))};
  const bool isInstalled = found.family().compare(Q(face), Qt::CaseInsensitive) == 0;
  if (isInstalled || found.fixedPitch()) return face;
  return S(QFontInfo(QFontDatabase::systemFont(QFontDatabase::FixedFont)).family());
}

bool ChooseFont(CFont& font, bool fixedPitchOnly, CWnd* parent) {
  Toolkit();
  QFont start(QFontInfo(QFont(Q(font.face))).family());  // the replacement if the font is not installed
  start.setPointSizeF(font.points);
  start.setWeight(QFont::Weight(font.weight));
  start.setItalic(font.italic);
  start.setUnderline(font.underline);
  bool chosen = false;
  const QFont now =
      QFontDialog::getFont(&chosen, start, parent ? parent->GetWidget() : FindDialogOwner(), "Font",
                           fixedPitchOnly ? QFontDialog::MonospacedFonts | QFontDialog::DontUseNativeDialog
                                          : QFontDialog::FontDialogOptions());
  if (!chosen) return false;
  font.face = S(now.family());
  font.points = now.pointSizeF();
  font.weight = now.weight();
  font.italic = now.italic();
  font.underline = now.underline();
  return true;
}
