// The window where the user can apply for services, as other windows see it.
#pragma once

class CServices;
class QString;

class ServicesWindow {
 public:
  virtual ~ServicesWindow() = default;
  virtual void choose(const QString& serviceId) = 0;
};

// Brings the list of services to the front, with this one selected.
void openServices(const CServices& service);
