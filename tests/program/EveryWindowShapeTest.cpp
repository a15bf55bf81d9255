// Every kind of window in each language and size, with a day's data in it: nothing is cut, nothing covers anything, a
// small screen has room for it, and it wears the colours of its zone.
#include <QCheckBox>
#include <QLabel>

#include "controls/edit/CFloatEdit.h"
#include "controls/grid/CGridListCtrlQuorvin.h"
#include "program/Journey.h"
#include "program/ShapeFaults.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CMdiBackground.h"
#include "shell/views/CProcessorView.h"
#include "support/MarketOrders.h"

using namespace Qt::StringLiterals;

namespace {

constexpr QSize kSmallScreen{1366, 768};

struct Language {
  const char* name;
  int index;
  friend void PrintTo(const Language& language, std::ostream* out) { *out << language.name; }
};

bool wears(CChildFrame& frame, const QColor& band) {
  constexpr int kPartOfARow = 300;
  const QImage image = frame.grab().toImage().convertToFormat(QImage::Format_RGB32);
  int pixels = 0;
  for (int y = 0; y < image.height(); ++y) {
    const auto* line = reinterpret_cast<const QRgb*>(image.constScanLine(y));
    pixels += int(std::count(line, line + image.width(), band.rgb()));
  }
  return pixels >= kPartOfARow;
}

TEST(ShapeFaults, NamesWhatAnEyeWouldFind) {
  QWidget form;
  form.resize(400, 300);
  const auto put = [&form](QWidget* control, const QRect& place) {
    control->setParent(&form);
    control->setGeometry(place);
  };
  const std::vector<QString> sums{u"1,234,567.89"_s};
  auto* list = new CGridListCtrlQuorvin<QString>;
  list->setColumns({{.id = 0, .title = u"Sum"_s, .width = 40, .align = Qt::AlignRight, .text = [](const QString& sum) {
                       return sum;
                     }}});
  put(new QLabel(u"Projected Net Asset Value"_s), {0, 0, 60, 20});
  put(new QCheckBox(u"All or Nothing"_s), {0, 30, 50, 20});
  put(new QLineEdit(u"1,000,000,000"_s), {0, 60, 40, 20});
  put(new QPushButton(u"Buy"_s), {100, 100, 80, 30});
  put(new QPushButton(u"Sell"_s), {170, 100, 80, 30});
  put(list, {0, 150, 300, 100});
  list->setValues(sums);
  form.show();
  const QString faults = shapeFaults(form).join(u'\n');
  for (const char* fault : {"\"Projected Net Asset Value\" is cut", "\"All or Nothing\" is cut",
                            "\"1,000,000,000\" is cut", "lies on", "too narrow for \"1,234,567.89\""})
    EXPECT_TRUE(faults.contains(QLatin1String(fault))) << fault << " in\n" << faults.toStdString();
  EXPECT_EQ(faults.count(u'\n'), 4);
}

class EveryWindowShape : public JourneyFixture, public testing::WithParamInterface<Language> {};

TEST_P(EveryWindowShape, ShowsEverythingAtEverySize) {
  market.run([](PracticeMarket& m) {
    m.orders.place(demoOrder(m, 'B', "02331", 1200000, 7.8));
    m.orders.place(demoOrder(m, 'S', "01186", 400, 1070));
    m.orders.place(demoUsOrder(m, 'B', "NRTH", 1500, 599));
  });
  registerFor(u"DEMO"_s);
  Program program;
  program.run([&] {
    program.logOn(u"888888"_s);
    program.acceptRisks();
    program.alerts.answers = true;
    CMainFrame& main = program.app().mainFrame();
    program.app().m_pLogonInfo->Language = GetParam().index;
    main.RefreshLanguage();
    main.CloseAllChildren();
    main.resize(kSmallScreen);
    std::vector<QPointer<CChildFrame>> frames;
    for (const WindowRow& row : WindowCatalogue::rows())
      if (CChildFrame* frame = program.app().m_windows.open(row.kind)) frames.emplace_back(frame);
    awaitAnswers();

    std::erase_if(frames, [](const auto& frame) { return !frame || frame->isClosed() || !frame->GetActiveView(); });
    EXPECT_GT(frames.size(), 60u);

    for (const QPointer<CChildFrame>& frame : frames)
      for (CFloatEdit* number : frame->findChildren<CFloatEdit*>())
        if (number->isEnabled() && !number->isReadOnly()) number->SetValue(123450);

    QStringList faults;
    int inZoneB = 0;
    for (const char* size : {"S", "M", "L"}) {
      const int zoom = int(std::string_view("SML").find(size));
      if (zoom > 0) std::erase_if(frames, [](const auto& f) { return !f->GetActiveView()->captionButtons.zoom; });
      for (const QPointer<CChildFrame>& frame : frames) {
        frame->show();
        frame->GetActiveView()->SetZoomType(zoom);
        frame->GetActiveView()->ApplyZoom();
        frame->adaptToContent();
      }
      Script::waits([] { return false; }, 300);
      for (const QPointer<CChildFrame>& frame : frames) {
        const QString name = u"%1 %2 (%3)"_s.arg(QLatin1String(frame->row().positionKey), frame->title(), size);
        for (const QString& fault : shapeFaults(*frame)) faults << name + u": "_s + fault;
        const bool isB = frame->colours().band == look::kZoneB.band;
        if (wears(*frame, isB ? look::kZoneA.band : look::kZoneB.band))
          faults << name + u": wears the other zone's colour"_s;
        inZoneB += isB && wears(*frame, look::kZoneB.band);
        const QSize needed = frame->isSizable() ? frame->smallestSize() : frame->place().size();
        if (needed.boundedTo(main.desktop().sight().size()) != needed)
          faults << u"%1: needs %2 x %3"_s.arg(name).arg(needed.width()).arg(needed.height());
      }
    }
    EXPECT_TRUE(faults.isEmpty()) << faults.join(u'\n').toStdString();
    EXPECT_GT(inZoneB, 5) << "there is next to nothing to see";
  });
}

INSTANTIATE_TEST_SUITE_P(Languages, EveryWindowShape,
                         testing::Values(Language{"English", 0}, Language{"Traditional", 1}, Language{"Simplified", 2}),
                         [](const auto& info) { return std::string(info.param.name); });

}  // namespace
