#include <QTabBar>

#include "core/ChineseText.h"
#include "core/Deployment.h"
#include "practice/MarketThread.h"
#include "quotes/information/InformationFixture.h"
#include "quotes/vendor/VendorPage.h"

namespace {

class VendorLists : public InformationFixture {
 protected:
  VendorLists() { Deployment::use(Deployment::load(market.deploymentFile())); }
  ~VendorLists() override { Deployment::use({}); }

  static void chooseTab(const QWidget& view, int tab) {
    QTabBar& tabs = *view.findChild<QTabBar*>();
    QTest::mouseClick(&tabs, Qt::LeftButton, {}, tabs.tabRect(tab).center());
  }
  static bool beginsWith(const QWidget& view, const QString& cells) {
    return waitFor([&] { return rowsOf(view).value(0).startsWith(cells); });
  }
  void publish(const char* path, const QByteArray& page) {
    market.run([&](PracticeMarket& m) { m.web.put(path, page); });
  }

  MarketThread market;
};

TEST_F(VendorLists, EachRegionHasItsIndices) {
  const auto index = [](const QString& code, const QString& region) {
    return "<Indices><IndCode>" + code + "</IndCode><IndCont>" + region + "</IndCont><IndName>" + code +
           "</IndName><IndValue>1,000.5</IndValue><IndPerChange>-1.2345</IndPerChange></Indices>";
  };
  publish("/vendor/GlobalMarket/xml_WorldIndices.asp",
          WideToBig5("<IndicesData UpTime='10:15'>" + index("A", "Asia Pacific2") + index("B", "北美") +
                     index("NASDAQ", "North America") + index("C", "North America") + "</IndicesData>"));
  const QWidget& view = openView(WindowKind::GlobalIndicesView);
  ASSERT_TRUE(beginsWith(view, "|A|1,000.5||-1.23"));
  EXPECT_TRUE(shows(view, "15 minutes delay 10:15"));
  chooseTab(view, 2);
  ASSERT_TRUE(beginsWith(view, "|C|"));
  EXPECT_EQ(rowsOf(view).size(), 1);
  speak(1);
  EXPECT_TRUE(beginsWith(view, "|B|"));
  publish("/vendor/GlobalMarket/xml_WorldIndices.asp",
          WideToBig5("<IndicesData UpTime='10:30'>" + index("D", "北美") + "</IndicesData>"));
  chooseTab(view, 2);
  EXPECT_TRUE(beginsWith(view, "|D|")) << "the same tab once more";
}

TEST_F(VendorLists, FamiliesAreFoundInAllThreeLanguages) {
  const QWidget& view = openView(WindowKind::LocalIndicesView);
  const QStringList names = {"Harbour", "海港", "海港"};
  for (int language = 0; language < 3; ++language) {
    speak(language);
    for (const int tab : {1, 2, 3, 4, 0}) {
      chooseTab(view, tab);
      EXPECT_TRUE(beginsWith(view, names[language])) << language << ' ' << tab;
    }
  }
  EXPECT_TRUE(beginsWith(view, "海港指数|"));
}

TEST_F(VendorLists, TheTopTenAreThoseOfTheTabChosenLast) {
  market.run([](PracticeMarket& m) {
    m.prices.move(*m.instruments.find("HKG", "00005"), toPrice(49.3));
    m.prices.move(*m.instruments.find("HKG", "00001"), toPrice(87.0));
  });
  const QWidget& view = openView(WindowKind::TopTenView);
  ASSERT_TRUE(beginsWith(view, "00001|KINGSWAY TRADING|87.000|"));
  chooseTab(view, 3);
  chooseTab(view, 1);
  ASSERT_TRUE(waitFor([&] { return !rowsOf(view).isEmpty(); }));
  EXPECT_TRUE(rowsOf(view)[0].startsWith("00005|") && rowsOf(view)[0].contains("|98.600|-50.00|"));

  publish("/vendor/MarketData/xml_MostActiveStock.asp", "<html>Sorry</html>");
  speak(0);
  EXPECT_TRUE(waitFor([&] { return shows(view, "could not be loaded"); }));
  EXPECT_EQ(rowsOf(view), QStringList());
}

TEST(VendorPage, NoEntityIsFetched) {
  const auto page =
      readVendorPage("<!DOCTYPE a [<!ENTITY x SYSTEM 'file:///etc/passwd'>]><a><r><f>&x;</f></r></a>", {"a", "r"});
  ASSERT_TRUE(page && page->rows.size() == 1);
  EXPECT_EQ(page->rows[0]["f"], "&x;");
}

}  // namespace
