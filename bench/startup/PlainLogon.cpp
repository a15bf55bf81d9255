// The least that a logon dialog is: two edits, a list and a bold button, in the program's two fonts.
#include <QApplication>
#include <QComboBox>
#include <QDialog>
#include <QFormLayout>
#include <QLineEdit>
#include <QPushButton>

int main(int argc, char** argv) {
  QApplication application(argc, argv);
  QFont font(QStringList{"Roboto", "Noto Sans CJK HK"});
  font.setPixelSize(12);
  QApplication::setFont(font);

  QDialog dialog;
  auto* rows = new QFormLayout(&dialog);
  rows->addRow("登入名稱", new QLineEdit("DEMO"));
  rows->addRow("密碼", new QLineEdit);
  auto* servers = new QComboBox;
  servers->addItem("Server 1");
  rows->addRow("伺服器", servers);
  auto* logOn = new QPushButton("登入");
  font.setBold(true);
  logOn->setFont(font);
  rows->addRow(logOn);
  dialog.resize(400, 520);
  dialog.show();
  return application.exec();
}
