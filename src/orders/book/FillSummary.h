// What has been traded today: the latest fills in a list, and the amounts bought and sold.
#pragma once

#include <QWidget>

class CColorStatic;
class CMultiCombo;
class FormTexts;

class FillSummary : public QWidget {
 public:
  FillSummary(const QString& zone, FormTexts& texts);

  void SetZoomType(int type);
  // From the stored fills.
  void FillFillSummary();

 private:
  CColorStatic* addTotal(FormTexts& texts, int sideText);

  const QString zone_;
  CMultiCombo* fills_;
  CColorStatic* bought_;
  CColorStatic* sold_;
  QStringList shown_;
};
