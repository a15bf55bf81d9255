#include "orders/trader/TraderHands.h"

#include <QToolTip>

#include "controls/edit/CFloatEdit.h"
#include "core/AppMessages.h"
#include "model/options/GeneralSettings.h"
#include "model/requests/Requests.h"
#include "platform/UsersTurn.h"
#include "platform/windows/KeyboardPlace.h"
#include "shell/dialogs/MessageDialog.h"
#include "shell/windows/Broadcast.h"

using namespace std::chrono_literals;
using namespace Qt::StringLiterals;

TraderHands::TraderHands(const QString& logonId) : market(logonId) {
  for (Account& account : market.market.accounts.all())
    for (auto& [currency, balance] : account.cash) balance.ledger = 1e9;
  for (Account& account : market.market.accounts.all())
    for (const Instrument& one : market.market.instruments.all())
      if (one.isAmerican() == account.isGlobal && !one.isOption())
        account.holdings[{one.exchange, one.symbol}].ledger = 1e7;
  app.m_features.keep<OrderOpeners>(app);
  registerOrders(app);
  const Account* chosen[2] = {};
  for (const Account* account : market.market.accounts.ofClient(market.market.users.findByLogonId(logonId)->clientCode))
    if (!chosen[account->isGlobal]) chosen[account->isGlobal] = account;
  app.m_strUserID = chosen[0]->id;
  auto& accounts = const_cast<std::vector<CEAccount>&>(app.GetEAccountList());  // as if chosen at the logon
  for (const Account* account : chosen) {
    CEAccount& one = accounts.emplace_back();
    one.AccountID = account->id;
    one.AccountType = account->type;
    one.IsGlobal = account->isGlobal;
  }
  loadAll();
  hearAll();
  app.m_features.startSession();
}

void TraderHands::loadAll() {
  const auto& [local, global] = std::tie(app.GetEAccountList()[0], app.GetEAccountList()[1]);
  app.m_mainStorage.Ask(BuildGeneralSettingsListRequest(usedGeneralSettings()));
  app.m_mainStorage.RequestAll(app.GetUserID());
  app.m_mainStorage.Ask(
      BuildAccountTypeListRequest(local.AccountID, local.AccountType, global.AccountID, global.AccountType));
}

void TraderHands::loseLink(int ms) {
  note(u"the link breaks for %1 ms"_s.arg(ms));
  market.cut();
  byItself([this] {
    broadcastToChildren(app.mainFrame().desktop(), WM_APP_API_DISCONNECTED);
    platform::send(app.mainFrame().targetId(), WM_APP_API_DISCONNECTED);
  });
  pass(ms);
  byItself([this] {
    market.isCut = false;
    app.m_mainStorage.Clear();
    loadAll();
  });
}

void TraderHands::hearAll() {
  while (market.nextAnswerAt()) {
    const platform::Turn byItself(platform::Turn::Others);
    app.m_router.OnApiReplyMessage(market.takeAnswer());
    ShellFixture::settle();
  }
}

void TraderHands::forgetShares() {
  app.m_mainStorage.symbols.Clear();
  app.m_mainStorage.symbols.RequestAll();
  hearAll();
}

void TraderHands::note(const QString& line) {
  story << u"%1  %2"_s.arg(platform::steadyNow().count() % 10'000'000, 8).arg(line);
}

void TraderHands::settle() {
  struct : platform::MessageTarget {
    bool isHere = false;
    qintptr onMessage(platform::Message&) override { return isHere = true; }
  } last;
  platform::post(last.targetId(), 1);
  EXPECT_TRUE(Script::waits([&] { return last.isHere; }));
}

void TraderHands::byItself(std::function<void()> work) {
  QMetaObject::invokeMethod(qApp, std::move(work), Qt::QueuedConnection);
  settle();
}

void TraderHands::pass(int ms) {
  const auto until = platform::steadyNow() + std::chrono::milliseconds(ms);
  for (;;) {
    const auto answer = market.nextAnswerAt();
    const bool isDue = answer && *answer <= until;
    const auto wait = (isDue ? *answer : until) - platform::steadyNow();
    if (wait > 0ms) byItself([this, wait] { clock_.advance(wait); });
    if (!isDue) return;
    byItself([this] {
      const CApiReplyData reply = market.takeAnswer();
      note(u"        %1 answered: %2"_s.arg(reply.API, reply.element.xml().left(60)));
      const platform::Turn others(platform::Turn::Others);
      reply.isPush ? app.m_router.OnApiPushMessage(reply) : app.m_router.OnApiReplyMessage(reply);
    });
  }
}

bool TraderHands::eventFilter(QObject* object, QEvent* event) {
  if (event->type() != QEvent::Show) return false;
  const auto* widget = qobject_cast<QWidget*>(object);
  if (widget && widget->windowType() == Qt::ToolTip && platform::isUserActing()) {
    note(u"    ! "_s + QToolTip::text());
    onTip(QToolTip::text());
  }
  auto* dialog = qobject_cast<QDialog*>(object);
  if (!dialog || (isAwaited(*dialog) && platform::isUserActing())) return false;  // it may also come back by itself
  if (!toldAt_) toldAt_ = platform::steadyNow();
  if (dynamic_cast<COrderConfirm*>(object)) return false;
  const auto* message = qobject_cast<MessageDialog*>(object);
  const QString text = message ? message->GetPlainText() : QString::fromLatin1(object->metaObject()->className());
  note(u"    ! "_s + text);
  onMessage(text);
  return false;
}

void TraderHands::attend() {
  if (!toldAt_ || platform::steadyNow() - *toldAt_ < std::chrono::milliseconds(reaction)) return;
  throw Interrupted();
}

// Here no window system hands the keyboard on when a window comes or goes, and a note beside the work takes it.
void TraderHands::takeKeyboard() {
  settle();
  const auto front = []() -> QWidget& {
    QWidget* dialog = platform::frontDialog();
    return dialog ? *dialog : theApp().mainFrame();
  };
  if (QGuiApplication::focusWindow() == front().window()->windowHandle()) return;
  byItself([&] { front().activateWindow(); });
  EXPECT_TRUE(Script::waits([&] { return QGuiApplication::focusWindow() == front().window()->windowHandle(); }));
}

TraderHands::Pause::Pause(TraderHands& hands, int ms) {
  if (ms == 0) return;
  hands.note(u"the program stands still for %1 ms"_s.arg(ms));
  hands.pass(ms);  // whatever has come in is heard before the key or click
  hands::late = std::chrono::milliseconds(ms);
}

bool TraderHands::press(int key, const QString& text, Qt::KeyboardModifiers held) {
  pass(1 + chance(2 * pace));
  attend();
  takeKeyboard();
  const bool isForWindow = !platform::frontDialog();
  for (const QEvent::Type type : {QEvent::KeyPress, QEvent::KeyRelease})
    byItself([=] {
      QKeyEvent event(type, key, type == QEvent::KeyPress ? held : Qt::NoModifier, text);
      hands::stamp(event);
      if (QWindow* window = QGuiApplication::focusWindow()) QCoreApplication::sendEvent(window, &event);
    });
  return isForWindow;
}

void TraderHands::type(const QString& text) {
  note(u"types "_s + text);
  Qt::KeyboardModifiers held;
  const int habit = chance(20);
  QWidget* field = QApplication::focusWidget();
  const auto* number = qobject_cast<const CFloatEdit*>(field);
  const bool isDollar = text.front() == u'4' && number && number->decimals() > 0;  // with Shift, before an amount
  if (habit == 1) {
    note(u"by habit after Ctrl+Space, whose Ctrl is still down at the first character"_s);
    press(Qt::Key_Control);
    press(Qt::Key_Space, u" "_s, Qt::ControlModifier);
    held = Qt::ControlModifier;
  } else if (habit == 2 && text.front().isDigit() && !isDollar && dynamic_cast<SelectAllEdit*>(field)) {
    note(u"by habit after Shift, which is still down at the first digit"_s);
    held = Qt::ShiftModifier;
  }
  for (const QChar c : text) {
    const QChar written = held == Qt::ShiftModifier ? u")!@#$%^&*("[c.digitValue()] : c;
    press(written.toUpper().unicode(), held == Qt::ControlModifier ? QString() : written, held);
    if (held == Qt::ControlModifier) press(Qt::Key_Control);  // it goes up
    held = {};
  }
}

bool TraderHands::click(QWidget& widget) {
  pass(300 + chance(2 * pace + 1));  // the hand goes to the mouse
  attend();
  takeKeyboard();
  settle();  // what has grown with its contents moves its neighbours
  const QPoint at = widget.mapToGlobal(widget.rect().center());
  const QWidget* there = QApplication::widgetAt(at);
  if (auto* aside = there ? qobject_cast<QDialog*>(there->window()) : nullptr; aside && !aside->isModal()) {
    note(u"closes the note that lies there"_s);
    byItself([aside] { aside->close(); });
    there = QApplication::widgetAt(at);
  }
  if (there != &widget)
    note(u"can't see what they click on, but "_s + (there ? there->metaObject()->className() : "nothing"));
  const bool isReached = there == &widget && !platform::frontDialog();
  byItself([at] { hands::click(at); });
  return isReached;
}

void TraderHands::act(const std::function<void()>& byHand) {
  pass(300 + chance(2 * pace + 1));
  attend();
  if (platform::frontDialog()) throw Interrupted();  // nothing else can be reached
  if (QWidget* list = QApplication::activePopupWidget()) byItself([list] { list->close(); });  // by the click
  takeKeyboard();
  byItself([byHand] {
    const platform::Turn user(platform::Turn::User);
    byHand();
  });
}

void TraderHands::confirm() {
  toldAt_.reset();
  press(Qt::Key_Return, u"\r"_s);
  const auto* next = qobject_cast<QDialog*>(platform::frontDialog());
  if (next && !isAwaited(*next)) toldAt_ = platform::steadyNow();
}

void TraderHands::closeMessages() {
  while (QWidget* dialog = platform::frontDialog()) {
    toldAt_.reset();
    pass(900 + chance(1500));
    if (platform::frontDialog() != dialog) continue;
    const auto* form = qobject_cast<QDialog*>(dialog);
    const bool asks = confirmation() || (form && isAwaited(*form));
    const int key = asks || chance(3) == 0 ? Qt::Key_Escape : Qt::Key_Return;
    toldAt_.reset();
    try {
      press(key);
    } catch (const Interrupted&) {  // by the next one
    }
    pass(50);
    if (platform::frontDialog() == dialog) note(u"the message stays"_s);
  }
  toldAt_.reset();
}

void TraderHands::setOption(const char* name, const QString& value) {
  app.m_mainStorage.accounts.SetSetting(QLatin1String(name), value);
  app.m_mainStorage.options.LoadFromSettings();
}
