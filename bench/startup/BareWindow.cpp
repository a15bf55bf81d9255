#include <QApplication>
#include <QMainWindow>

int main(int argc, char** argv) {
  QApplication application(argc, argv);
  QMainWindow window;
  window.resize(400, 520);  // about the size of the logon dialog
  window.show();
  return application.exec();
}
