#include "orders/BookFixture.h"

#include "controls/tab/CEnTabCtrl.h"
#include "model/ModelChanges.h"

BookFixture::BookFixture() {
  file("ORDERTYPE_LISTALL", "<ANSWERS><ROW OrdType='EL' Exchange='HKG' IsPriceRequired='Y'/></ANSWERS>");
  file("SYMBOL_LISTSINGLE", gate.answers["SYMBOL_LISTSINGLE"]);
}

OrderBookView* BookFixture::openBook(Zone zone) {
  if (book) book->GetParentFrame()->closeFrame();
  CWindowPool& books = *zone.pick(&app.m_orderBooksHK, &app.m_orderBooksGlobal);
  books.CreateSlotSet(2, zone.pick(WindowKind::OrderBookHKG, WindowKind::OrderBookGlobalView));
  book = dynamic_cast<OrderBookView*>(books.OpenWindow()->GetActiveView());
  grid = book->findChild<CGridOrderBook*>();
  settleAll();
  gate.requests.clear();
  return book;
}

void BookFixture::addOrder(int number, char side, int status, const QByteArray& more) {
  QByteArray attributes;
  const std::pair<const char*, QByteArray> usual[] = {
      {"AccountID", "H1"},     {"AccountType", "M"},   {"Exchange", "HKG"}, {"Symbol", "00728"},
      {"Currency", "HKD"},     {"OrdType", "LL"},      {"Price", "41.25"},  {"OrderQty", "2000"},
      {"LeaveQty", "2000"},    {"TimeInForce", "DAY"}, {"VersionNo", "1"},  {"BSOrderRef", QByteArray::number(number)},
      {"ControlFlag", "NNNN"}, {"Channel", "1"}};
  for (const auto& [name, value] : usual)
    if (!more.contains(QByteArray(name) + '=')) attributes += QByteArray(" ") + name + "='" + value + "'";
  file("ORDERS_LISTBYACCOUNTID", "<ANSWERS><ROW OrderNo='" + QByteArray::number(number) + "' Side='" + side +
                                     "' Status='" + QByteArray::number(status) + "'" + attributes + " " + more +
                                     "/></ANSWERS>");
}

// The storage takes pushed orders of the session's accounts only, and there is no session here.
void BookFixture::placeOrder(int number, char side, int status, const QByteArray& more) {
  addOrder(number, side, status, more);
  app.m_mainStorage.changes = {.orders = {&order(number)}};
  app.m_mainStorage.tellChanges();
}

void BookFixture::pushOrder(const char* name, int number, const QByteArray& attributes) {
  push(name, "<ANSWER OrderNo='" + QByteArray::number(number) + "' VersionNo='" + QByteArray::number(++version_) +
                 "' " + attributes + "/>");
}

std::string BookFixture::shown() const {
  QStringList numbers;
  for (int row = 0; row < grid->model()->rowCount(); ++row) numbers << grid->record(row)->OrderNo;
  return numbers.join(u' ').toStdString();
}

void BookFixture::select(std::initializer_list<int> numbers) {
  grid->clearSelection();
  for (const int number : numbers)
    grid->selectionModel()->select(grid->model()->index(grid->rowOf(order(number)), 0),
                                   QItemSelectionModel::Select | QItemSelectionModel::Rows);
}

void BookFixture::clickCell(int number, int column) {
  const QModelIndex cell = grid->model()->index(grid->rowOf(order(number)), book->FindColumn(column) - 1);
  static_cast<QTableView*>(grid)->scrollTo(cell);
  QTest::mouseClick(grid->viewport(), Qt::LeftButton, {}, grid->visualRect(cell).center());
}

QPushButton& BookFixture::button(const char* word) const {
  for (QPushButton* button : book->findChildren<QPushButton*>())
    if (button->text().section(u'\r', 0, 0) == QLatin1String(word)) return *button;
  throw std::runtime_error(word);
}

void BookFixture::clickButton(const char* word) { QTest::mouseClick(&button(word), Qt::LeftButton); }

void BookFixture::clickTab(int tab) {
  auto* tabs = book->findChild<CEnTabCtrl*>();
  QTest::mouseClick(tabs, Qt::LeftButton, {}, tabs->tabRect(tab).center());
}

bool BookFixture::isPaintedAfter(const std::function<void()>& event) {
  struct : QObject {
    bool isPainted = false;
    bool eventFilter(QObject*, QEvent* event) override { return isPainted |= event->type() == QEvent::Paint, false; }
  } watch;
  settle();
  grid->viewport()->installEventFilter(&watch);
  event();
  return waitFor([&] { return watch.isPainted; });
}

std::string BookFixture::takeRequest(const char* name) {
  const std::string request = lastRequest(name).toStdString();
  gate.requests.clear();
  return request;
}
