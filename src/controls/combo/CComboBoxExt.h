// A list to choose from or to type into, in capitals. Each item has a second text, such as an instrument's name, and a
// value of the owner's.
//
//   underlyings.AddItem("TCH", "TENCENT");
//   connect(&underlyings, &QComboBox::activated, this, [this](int i) { showName(underlyings.GetItemTip(i)); });
//
// `activated` tells what the user chooses; `currentIndexChanged` also what the program does.
#pragma once

#include <QComboBox>
#include <QStandardItem>

#include <memory>
#include <vector>

class CComboBoxExt : public QComboBox {
 public:
  explicit CComboBoxExt(QWidget* parent = nullptr);

  // The index of the new item.
  int AddItem(const QString& text, const QString& tip = {}, int flag = 1) { return InsertItem(-1, text, tip, flag); }
  int InsertItem(int index, const QString& text, const QString& tip = {}, int flag = 1);  // -1: at the end

  // An index that names no item changes nothing, and answers with an empty text, 0 or -1.
  void SetItemTip(int index, const QString& tip, int flag);
  QString GetItemTip(int index) const;
  void SetItemTipFlag(int index, int flag);
  int GetItemTipFlag(int index) const;
  void SetItemValue(int index, qintptr value);
  qintptr GetItemValue(int index) const;

  // Whatever their case, from behind `start` on. -1: there is none.
  int FindTipContaining(int start, const QString& text) const;
  int FindTipExact(int start, const QString& text) const;
  int SelectTipContaining(int start, const QString& text);

  // Takes an item out until the list has been open and closed again; it then stands last.
  void HideItem(int index);
  void clear();  // hidden items, too

  void showPopup() override;
  void hidePopup() override;

 private:
  using CItemData = QStandardItem;  // an item with all that is kept for it

  void ShowItem(std::unique_ptr<CItemData> item);
  void FitDropDownHeight();
  void chooseNone(const QString& typed);

  std::vector<std::unique_ptr<CItemData>> hidden_;
};
