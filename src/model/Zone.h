// One of the two halves of the program: Hong Kong with the mainland, and the global markets. A window that exists in
// both takes its zone as a value, and asks it for all that differs. Its colours are in controls/ZoneColours.h.
#pragma once

#include <QString>

#include <array>
#include <optional>

class CAccountType;

class Zone {
 public:
  static const Zone HongKong, Global;
  static constexpr std::array<Zone, 2> both() { return {Zone(false), Zone(true)}; }
  // Empty for a name that is neither.
  static std::optional<Zone> named(QStringView name);

  constexpr bool isHongKong() const { return !isGlobal_; }
  constexpr bool isGlobal() const { return isGlobal_; }
  constexpr Zone other() const { return Zone(!isGlobal_); }
  template <class Value>
  constexpr Value pick(Value hongKong, Value global) const {
    return isGlobal_ ? global : hongKong;
  }

  // The server's name for the zone. Records and storages use that name, so a zone converts to it.
  const QString& name() const;
  operator const QString&() const { return name(); }

  // The account that its windows work with. Null when the user has none there, and while the accounts are loading.
  const CAccountType* tradingAccount() const;
  constexpr int priceDecimals() const { return pick(3, 4); }
  QString currency() const;
  QString mainExchange() const { return pick(QStringLiteral("HKG"), QStringLiteral("USEX")); }

  // The action that a key runs in the zone, and the key of an action, "(F2)" for a caption. Empty when none is bound.
  QString keyAction(const QString& key) const;
  QString keyText(const QString& action, bool asCaption = false) const;

  // The name of a server setting that exists for each zone: "HV_X" and "HV_X_GLOBAL".
  QString settingKey(const char* stem) const;
  // The name of a setting on this computer that exists for each zone: "Order Modify-ZoneA" and "Order Modify-ZoneB".
  QString profileKey(const char* stem) const;

  friend constexpr bool operator==(Zone, Zone) = default;
  friend bool operator==(Zone zone, const QString& name) { return zone.name() == name; }

 private:
  constexpr explicit Zone(bool isGlobal) : isGlobal_(isGlobal) {}

  bool isGlobal_;
};

inline constexpr Zone Zone::HongKong{false};
inline constexpr Zone Zone::Global{true};
