// A combo box into which the user can type, in capitals. Each item has a second text, such as an instrument's name, and
// a value for its owner.
//
//   underlyings.AddItem("TCH", "TENCENT");
//   connect(&underlyings, &QComboBox::activated, this, [this](int i) { showName(underlyings.GetItemTip(i)); });
//
// `activated` is sent when the user chooses an item, `currentIndexChanged` also when the program does.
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

  // With an index that has no item, these change nothing, and return an empty text, 0 or -1.
  void SetItemTip(int index, const QString& tip, int flag);
  QString GetItemTip(int index) const;
  void SetItemTipFlag(int index, int flag);
  int GetItemTipFlag(int index) const;
  void SetItemValue(int index, qintptr value);
  qintptr GetItemValue(int index) const;

  // Upper and lower case are the same. The search begins behind `start`. -1: no item has such a text.
  int FindTipContaining(int start, const QString& text) const;
  int FindTipExact(int start, const QString& text) const;
  int SelectTipContaining(int start, const QString& text);

  // Removes an item until the list has been opened and closed again. Then it comes back as the last one.
  void HideItem(int index);
  void clear();  // removes hidden items, too

  void showPopup() override;
  void hidePopup() override;

 private:
  using CItemData = QStandardItem;  // an item with all that is kept for it

  void ShowItem(std::unique_ptr<CItemData> item);
  void FitDropDownHeight();
  void chooseNone(const QString& typed);

  std::vector<std::unique_ptr<CItemData>> hidden_;
};
