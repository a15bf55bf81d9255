// The least that a logon dialog is: two edits, a list and a bold button, in the program's two fonts. Its words are
// those of the program's dialog, since each character takes time to load.
#include <QApplication>
#include <QComboBox>
#include <QDialog>
#include <QFormLayout>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>

int main(int argc, char** argv) {
  QApplication application(argc, argv);
  QFont font(QStringList{"Roboto", "Noto Sans CJK HK"});
  font.setPixelSize(12);
  QApplication::setFont(font);

  QDialog dialog;
  auto* rows = new QFormLayout(&dialog);
  auto* notice = new QLabel("為配合金融監管機構實施雙重認證以加強網絡安全，客戶必須登記用作登入網上交易戶口的裝置");
  notice->setWordWrap(true);
  rows->addRow(notice);
  auto* servers = new QComboBox;
  servers->addItem("trade1.halvex.example:443");
  rows->addRow("伺服器", servers);
  rows->addRow("登入名稱", new QLineEdit);
  rows->addRow("登入密碼", new QLineEdit);
  rows->addRow("用戶指南", new QLabel("客戶服務熱線: +852 0000 0000"));
  auto* logOn = new QPushButton("登入");
  font.setBold(true);
  font.setPixelSize(17);
  logOn->setFont(font);
  rows->addRow(logOn);
  dialog.resize(400, 520);
  dialog.show();
  return application.exec();
}
