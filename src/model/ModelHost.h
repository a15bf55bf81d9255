// What the model asks of the program around it. The application implements it; tests have a fake.
//
// Requests leave through CApiProcessor's gate. Everything else the model has to say leaves here as an event; it never
// knows who listens.
#pragma once

#include <QString>

class ModelHost {
 public:
  virtual ~ModelHost() = default;

  // What it needs to know
  virtual int GetLanguage() const = 0;                        // 0 English, 1 Traditional, 2 Simplified Chinese
  virtual const QString& GetText(int id) const = 0;
  virtual const QString& GetErrorText(const QString& code) const = 0;
  virtual QString GetUserID() const = 0;
  virtual QString GetZone() const = 0;                        // the zone on screen: "ZoneA" or "ZoneB"
  virtual bool isClosing() const = 0;

  // What it tells
  virtual void onLoaded() = 0;                                // the whole start-up load is in, once a load
  virtual void onZoneReloaded(const QString& zone) = 0;
};
